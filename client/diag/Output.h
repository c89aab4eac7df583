#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "runtime/Log.h"

namespace zantalia {

enum class OutputLevel { Trace = 0, Error = 1, Warn = 2, Info = 3, Debug = 4 };

// The program's main log. Lines go to every sink and to the file log; secrets are taken out of them first.
class Output {
public:
    static void trace(std::string_view text, bool fShowOnlyOnce = false);
    // Raises the text as an error in developer mode, which ends the caller's step.
    static void error(std::string_view text, bool fShowAlertBox = false, bool fShowOnlyOnce = false,
                      bool fStackTrace = true);
    static void warn(std::string_view text, bool fShowAlertBox = false, bool fShowOnlyOnce = false,
                     bool fStackTrace = false);
    static void info(std::string_view text);
    static void debug(std::string_view text);

    static bool isOn(OutputLevel level);
    static void setOn(OutputLevel level, bool fOn);
    static bool fForceThrowExceptionOnError();
    static void setFForceThrowExceptionOnError(bool fForce);
    static bool fDisableAllExceptionOnError();
    static void setFDisableAllExceptionOnError(bool fDisable);

    // From now on every line has "(hidden)" in place of this text: passwords, digests, session and device ids.
    // Fewer than 4 characters are no secret.
    static void hide(std::string_view secret);
    static std::string withoutSecrets(std::string text);

    using Sink = std::function<void(OutputLevel, std::string_view)>;
    static std::uint64_t addSink(Sink sink);
    static void removeSink(std::uint64_t sink);
    // Puts a line to the sinks as it is: never raises, counts no repetition.
    static void write(OutputLevel level, std::string_view text);
    // Shows the boxes that developer mode asks for.
    static void setAlertBox(std::function<void(OutputLevel, std::string_view)> show);

    // Takes over what the runtime logs: errors that it caught, too.
    static void install();
    static void reset();
};

// Writes warnings and errors, or everything, to the terminal.
Output::Sink terminalSink(bool fEverything);

}  // namespace zantalia
