#include "client/protocol/ErrorReporter.h"

#include <algorithm>

#include "client/boot/Interface.h"
#include "client/boot/Plat.h"
#include "client/boot/Prompt.h"
#include "client/core/helpers/HelperStackTrace.h"
#include "client/core/helpers/stageGlobal.h"
#include "client/core/text/Utf.h"
#include "client/diag/Output.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/WebserverRequest.h"
#include "runtime/Codec.h"
#include "runtime/Loop.h"
#include "runtime/Sound.h"

namespace zantalia {

using runtime::Callback;
using runtime::Ref;

namespace {

enum class ReportType { Maintenance = 1, Disconnect = 2, NoAnswer = 3, System = 4 };

struct ReporterState : runtime::Shared {
    Ref<runtime::HttpRequest> maintenance;
    std::string reason, details;
    bool fDialog = false;

    void onMaintenance() { showDisconnect(maintenance->isComplete(), maintenance->text()); }
    void showDisconnect(bool fAnswered, std::string text);
    void show(ReportType type, const char* titleKey, const FString& text, const std::string& description);
    void onDialogClosed() {
        fDialog = false;
        runtime::Loop::get().quit();
    }
};

Ref<ReporterState>& reporterState() {
    static Ref<ReporterState> state = runtime::make<ReporterState>();
    return state;
}

void ReporterState::showDisconnect(bool fAnswered, std::string text) {
    maintenance = nullptr;
    std::erase_if(text, [](unsigned char c) { return c <= ' '; });
    if (fAnswered && text == "maintenance=true") {
        return show(ReportType::Maintenance, "flashMaintenance", LS("flashScheduledMaintenance", reason), details);
    }
    const char* key = Plat::current().fTablet() ? "flashServerInaccessible.tablet" : "flashServerInaccessible";
    show(fAnswered ? ReportType::Disconnect : ReportType::NoAnswer, "flashConnectionLost",
         reason.empty() ? FString(LS(key, reason)) : FS(reason), details);
}

void ReporterState::show(ReportType type, const char* titleKey, const FString& text, const std::string& description) {
    WebserverRequest::kReportConnectionEvent.send(
        {{"eventtype", std::to_string(int(type))}, {"description", description}, {"dialog", titleKey}});
    if (std::exchange(fDialog, true)) return;
    runtime::SoundMixer::setVolume(0);  // it is over here, and he may have gone to his other device
    prompt(LS(titleKey), text, LS("boot.ok"), {this, &ReporterState::onDialogClosed});
}

}  // namespace

void ErrorReporter::reset() { reporterState() = runtime::make<ReporterState>(); }

void ErrorReporter::disconnectError(const std::string& reason, const std::string& details) {
    ReporterState& s = *reporterState();
    Output::warn("Disconnected: " + reason + " " + details);
    if (!reason.empty() && reason == LS("error.anotherbrowser").toString()) ClientSocket::fBlockConnect = true;
    if (s.maintenance) return;
    s.reason = reason;
    s.details = reason.empty() ? details : reason;
    s.maintenance = runtime::make<runtime::HttpRequest>(Interface::hostPathOffset() + "maintenance.txt");
    s.maintenance->setTimeout(15000);
    for (const char* end : {"complete", "ioError", "securityError"}) {
        s.maintenance->listen(end, &s, &ReporterState::onMaintenance);
    }
    s.maintenance->start();
}

void ErrorReporter::systemError(const std::string& error) {
    char code[16];
    std::snprintf(code, sizeof(code), "%08X", runtime::crc32(error));
    Output::warn("System error " + std::string(code) + ": " + error);
    reporterState()->show(ReportType::System, "dialog.title_error", LS("boot.error.system", error, code),
                          code + (" " + error) + "\n" + HelperStackTrace::getStacktTrace());
}

}  // namespace zantalia
