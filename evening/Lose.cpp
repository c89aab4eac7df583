#include "evening/Lose.h"

#include <algorithm>

#include "client/core/localization/LString.h"
#include "client/protocol/ServerRequest.h"
#include "evening/Copies.h"
#include "evening/Two.h"
#include "runtime/Inspector.h"
#include "runtime/Loop.h"
#include "runtime/player/Workers.h"

static bool isToldIn(const std::string& tree) {
    constexpr const char* kTellings[] = {
        "wait.lost",
        "paymentchoice.checkout_error.unknown",
        "paymentchoice.checkout_error.unreached",
        "slotmachine.noanswer",
        "upload.error_generic",
        "profile.album.fbtherewasaproblem",
        "profile.friends.dialog.import_addresses.message.problem",
        "store.buy_error.message_bad_connection"};
    return std::ranges::any_of(kTellings, [&tree](const char* key) {
        const std::string words = zantalia::LS(key).toString();
        return tree.find(words.substr(0, words.find('.'))) != std::string::npos;
    });
}

bool isTold() { return isToldIn(runtime::Inspector::text("tree")); }

bool isTold(Companion& companion) { return isToldIn(companion.text("tree")); }

bool playLosing(const Day::Settings& settings, std::int64_t date, const std::string& script, int every, bool fDeeds) {
    runtime::Workers::stayAlone();
    Day day(settings, date);
    Copies copies(day, settings.folder, script, every, "without the answer to question");
    if (fDeeds) {
        // Who breaks the connection himself waits for that.
        day.losesAnswer = [&copies](const std::string& deed) {
            return deed.find(" Text=/drop") == deed.npos && copies.begin(deed);
        };
    } else {
        zantalia::beforeQuestion = [&](const std::string& type) {
            // What was sent before it is heard, and answered.
            if (day.isConnected(type) && copies.begin("question"))
                runtime::Loop::get().post([&day, type] { day.breakConnection(type); });
        };
    }
    const std::string fault = day.play(script);
    zantalia::beforeQuestion = nullptr;
    if (copies.isCopy()) !fault.empty() && isTold() ? copies.endAnyhow() : copies.end(fault);
    if (!fault.empty()) std::fprintf(stderr, "%s\n", fault.c_str());
    return copies.allEndAs(day.belongings()) && fault.empty();
}
