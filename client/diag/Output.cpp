#include "client/diag/Output.h"

#include <cstdio>
#include <map>
#include <set>
#include <stdexcept>
#include <unordered_set>

#include "client/boot/Future.h"
#include "client/core/helpers/HelperStackTrace.h"
#include "runtime/Hash.h"
#include "runtime/Terminal.h"

namespace zantalia {

namespace {

struct OutputState {
    bool fOn[5] = {true, true, true, true, false};
    bool fForceThrow = false;
    bool fDisableThrow = false;
    std::unordered_set<std::uint64_t> once;  // hashes of the texts that show only once
    std::set<std::string, std::greater<>> secrets;
    std::map<std::uint64_t, Output::Sink> sinks;
    std::uint64_t lastSink = 0;
    std::function<void(OutputLevel, std::string_view)> alertBox;
    bool fWriting = false;
    std::string raised;  // logged when it was raised; whoever catches it says nothing new
};

OutputState& outputState() {
    static OutputState state;
    return state;
}

bool isRepeated(std::string_view text, bool fShowOnlyOnce) {
    const std::uint64_t hash = (runtime::Hash() << text).value();
    return !outputState().once.insert(hash).second && fShowOnlyOnce;
}

// False when nothing was written.
bool report(OutputLevel level, std::string_view text, bool fShowAlertBox, bool fShowOnlyOnce, bool fStackTrace) {
    if (!Output::isOn(level) || isRepeated(text, fShowOnlyOnce)) return false;
    std::string trace = fStackTrace ? HelperStackTrace::getStacktTrace() : "";
    Output::write(level, trace.empty() ? std::string(text) : std::string(text) + "\n" + trace);
    if (fShowAlertBox && Future::fEnabled() && outputState().alertBox) outputState().alertBox(level, text);
    return true;
}

}  // namespace

void Output::trace(std::string_view text, bool fShowOnlyOnce) {
    report(OutputLevel::Trace, text, false, fShowOnlyOnce, false);
}

void Output::error(std::string_view text, bool fShowAlertBox, bool fShowOnlyOnce, bool fStackTrace) {
    if (!report(OutputLevel::Error, text, fShowAlertBox, fShowOnlyOnce, fStackTrace)) return;
    OutputState& s = outputState();
    if ((Future::fEnabled() || s.fForceThrow) && !s.fDisableThrow) {
        s.raised = text;
        throw std::runtime_error(std::string(text));
    }
}

void Output::warn(std::string_view text, bool fShowAlertBox, bool fShowOnlyOnce, bool fStackTrace) {
    report(OutputLevel::Warn, text, fShowAlertBox, fShowOnlyOnce, fStackTrace);
}

void Output::info(std::string_view text) { report(OutputLevel::Info, text, false, false, false); }

void Output::debug(std::string_view text) { report(OutputLevel::Debug, text, false, false, false); }

bool Output::isOn(OutputLevel level) { return outputState().fOn[int(level)]; }
void Output::setOn(OutputLevel level, bool fOn) { outputState().fOn[int(level)] = fOn; }
bool Output::fForceThrowExceptionOnError() { return outputState().fForceThrow; }
void Output::setFForceThrowExceptionOnError(bool fForce) { outputState().fForceThrow = fForce; }
bool Output::fDisableAllExceptionOnError() { return outputState().fDisableThrow; }
void Output::setFDisableAllExceptionOnError(bool fDisable) { outputState().fDisableThrow = fDisable; }

void Output::hide(std::string_view secret) {
    if (secret.size() >= 4) outputState().secrets.emplace(secret);
}

std::string Output::withoutSecrets(std::string text) {
    // Longer ones first: a secret may begin like another.
    for (const std::string& secret : outputState().secrets) {
        for (std::size_t at = 0; (at = text.find(secret, at)) != std::string::npos;) {
            text.replace(at, secret.size(), "(hidden)");
            at += 8;
        }
    }
    return text;
}

std::uint64_t Output::addSink(Sink sink) {
    OutputState& s = outputState();
    s.sinks.emplace(++s.lastSink, std::move(sink));
    return s.lastSink;
}

void Output::removeSink(std::uint64_t sink) { outputState().sinks.erase(sink); }

void Output::write(OutputLevel level, std::string_view text) {
    OutputState& s = outputState();
    std::string line = withoutSecrets(std::string(text));
    std::replace(line.begin(), line.end(), '\r', ' ');  // a break for boxes; on a terminal it would hide the line
    if (s.fWriting || s.sinks.empty()) {                // a sink that logs must not call itself
        static const Sink terminal = terminalSink(false);
        terminal(level, line);
        return;
    }
    s.fWriting = true;
    auto sinks = s.sinks;
    for (auto& [id, sink] : sinks) {
        try {
            sink(level, line);
        } catch (const std::exception& error) {
            std::fprintf(stderr, "A log sink failed: %s\n", error.what());
        }
    }
    s.fWriting = false;
}

void Output::setAlertBox(std::function<void(OutputLevel, std::string_view)> show) {
    outputState().alertBox = std::move(show);
}

void Output::install() {
    runtime::setLogSink([](runtime::LogLevel level, std::string_view text) {
        OutputState& s = outputState();
        std::string raised = std::exchange(s.raised, "");
        if (!raised.empty() && text.ends_with(raised)) return;
        OutputLevel own = OutputLevel(int(level));
        if (isOn(own)) write(own, text);
    });
}

void Output::reset() { outputState() = OutputState(); }

Output::Sink terminalSink(bool fEverything) {
    return [fEverything](OutputLevel level, std::string_view line) {
        bool fFault = level == OutputLevel::Error || level == OutputLevel::Warn;
        if (fEverything || fFault) runtime::writeToTerminal(runtime::LogLevel(int(level)), line);
    };
}

}  // namespace zantalia
