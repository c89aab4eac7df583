/*
 * Passes log lines to a list of delegates, which starts out with one that writes to the main log.
 * A line is filtered by its level, prefixed with the short source name and handed to the delegates
 * in turn. Errors may first go to the error box with a stack trace, and may end in an exception;
 * faults reported through Assert::log come in as errors too.
 */
#include "client/gpu/core/Output.h"

#include <stdexcept>
#include <vector>

#include "client/core/helpers/Assert.h"
#include "client/diag/Debugging.h"
#include "client/diag/Output.h"

namespace zantalia::gpu {

namespace {

void writeToMainLog(OutputLevel level, std::string_view text) {
    using Main = zantalia::OutputLevel;
    // Indexed by the GPU side's level, so the order must follow that enum: Error is 2 and picks
    // the third entry. Quiet shares Trace's target.
    static constexpr Main main[] = {Main::Trace, Main::Trace, Main::Error, Main::Warn, Main::Debug, Main::Info};
    zantalia::Output::write(main[int(level)], text);
}

struct GpuOutputState {
    std::vector<Output::Delegate> delegates{writeToMainLog};
    std::function<void(std::string_view)> errorDialog;
    bool fErrorDialog = true;
    bool fShow[6] = {true, true, true, true, true, true};
};

GpuOutputState& gpuOutputState() {
    static GpuOutputState state;
    return state;
}

void tellDelegates(OutputLevel level, std::string_view source, std::string_view text) {
    if (!Output::fShow(level)) return;
    std::string line = std::string(shortName(source)) + ": " + std::string(text);
    for (const Output::Delegate& delegate : gpuOutputState().delegates) delegate(level, line);
}

// Exists for its initializer, which routes Assert::log here without a setup call.
[[maybe_unused]] const bool kHearsFaults = [] {
    Assert::log = [](std::string_view source, std::string_view text) { Output::error(source, text); };
    return true;
}();

}  // namespace

void Output::trace(std::string_view source, std::string_view text) { tellDelegates(OutputLevel::Trace, source, text); }

void Output::warn(std::string_view source, std::string_view text, bool) {
    tellDelegates(OutputLevel::Warn, source, text);
}

void Output::error(std::string_view source, std::string_view text) {
    GpuOutputState& s = gpuOutputState();
    std::string full(text);
    if (s.errorDialog && s.fErrorDialog) {
        full = std::string(shortName(source)) + ":  " + full + "\n" + HelperStackTrace::getStacktTrace();
        s.errorDialog(full);
    }
    tellDelegates(OutputLevel::Error, source, full);
    // Comes last, so the box and the delegates have the text before the throw. Hiding the Error
    // level also stops the exception.
    if (fShow(OutputLevel::Error) && Debugging::fThrowExceptionOnOutputError()) throw std::logic_error(full);
}

void Output::addDelegate(Delegate delegate) { gpuOutputState().delegates.push_back(std::move(delegate)); }
void Output::setErrorDialog(std::function<void(std::string_view)> show) {
    gpuOutputState().errorDialog = std::move(show);
}
bool Output::fEnableErrorDialog() { return gpuOutputState().fErrorDialog; }
void Output::setFEnableErrorDialog(bool fEnable) { gpuOutputState().fErrorDialog = fEnable; }
bool Output::fShow(OutputLevel level) { return gpuOutputState().fShow[int(level)]; }
void Output::setFShow(OutputLevel level, bool fShow) { gpuOutputState().fShow[int(level)] = fShow; }
// Also drops added delegates and the box, leaving just the main log with every level shown.
void Output::reset() { gpuOutputState() = GpuOutputState(); }

}  // namespace zantalia::gpu
