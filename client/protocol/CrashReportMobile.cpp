#include "client/protocol/CrashReportMobile.h"

#include <deque>

#include "client/boot/Version.h"
#include "client/diag/Output.h"
#include "client/protocol/SreqCrashReport.h"
#include "runtime/Clock.h"
#include "runtime/DeviceServices.h"
#include "runtime/Json.h"

namespace zantalia {

using runtime::Json;

static constexpr std::size_t longestText = 65535;

namespace {

struct CrashTrail {
    bool fOn = false;
    double start = 0;
    std::deque<std::string> entries;  // as JSON
    std::size_t size = 0;
};

CrashTrail& crashTrail() {
    static CrashTrail trail;
    return trail;
}

void addToTrail(Json entry) {
    CrashTrail& trail = crashTrail();
    if (!trail.fOn) return;
    entry.set("memory", std::to_string(int(runtime::DeviceServices::memoryInUse())) + " mbs");
    entry.set("seconds_playing", int((runtime::Clock::now() - trail.start) / 1000));
    // Links may carry what nobody else should read.
    trail.entries.push_back(Output::withoutSecrets(entry.write()));
    trail.size += trail.entries.back().size() + 1;
    while (trail.size > longestText - 200 && !trail.entries.empty()) {
        trail.size -= trail.entries.front().size() + 1;
        trail.entries.pop_front();
    }
}

}  // namespace

void CrashReportMobile::start() { crashTrail() = {true, runtime::Clock::now(), {}, 0}; }

void CrashReportMobile::reset() { crashTrail() = CrashTrail(); }

void CrashReportMobile::writeEntryTimer(const std::string& room, int count) {
    addToTrail(Json::object({{"event", "timer"}, {"room", room}, {"player_count", count}}));
}

void CrashReportMobile::writeEntryRoomSwitch(const std::string& room) {
    addToTrail(Json::object({{"event", "room_switch"}, {"room", room}}));
}

void CrashReportMobile::writeEntrySystemLink(const std::string& link) {
    addToTrail(Json::object({{"event", "system_link"}, {"link", link}}));
}

void CrashReportMobile::writeCrashWarning(const std::string& room, int ms) {
    if (!crashTrail().fOn) return;
    addToTrail(Json::object({{"event", "crash_warning"}, {"room", room}, {"frameTimeMs", ms}}));
    runtime::make<SreqCrashReport>(json())->send();
    crashTrail().fOn = false;
}

std::string CrashReportMobile::json() {
    std::string entries;
    for (const std::string& entry : crashTrail().entries) entries += (entries.empty() ? "" : ",") + entry;
    return "{\"version\":" + Json(Version::getVersion()).write() + ",\"entries\":[" + entries + "]}";
}

}  // namespace zantalia
