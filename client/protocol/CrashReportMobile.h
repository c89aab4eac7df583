#pragma once
#include <string>

namespace zantalia {

// What happened before a crash: rooms, links, how many people, how much memory. One trail goes out a run.
class CrashReportMobile {
public:
    static void start();  // keeps entries from now on
    static void writeEntryTimer(const std::string& room, int count);
    static void writeEntryRoomSwitch(const std::string& room);
    static void writeEntrySystemLink(const std::string& link);
    static void writeCrashWarning(const std::string& room, int ms);  // and sends the trail

    // The trail as the server gets it; the oldest entries go until a text field can hold it.
    static std::string json();
    static void reset();
};

}  // namespace zantalia
