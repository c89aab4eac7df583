#pragma once
#include <string>

namespace zantalia {

// Tells player and server that the connection is lost for good, or that something broke. One dialog at a time.
class ErrorReporter {
public:
    // Asks the web server whether there is maintenance, and says so or not. Closing the dialog ends the program.
    // `reason` is what the server told the player; the details are for log and server only.
    static void disconnectError(const std::string& reason = {}, const std::string& details = {});
    static void systemError(const std::string& error);
    static void reset();
};

}  // namespace zantalia
