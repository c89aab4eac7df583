#pragma once
#include "client/protocol/Fields.h"

namespace zantalia {
inline namespace messages {

// What goes on in a room for a while: a song, or the list of those that wait. Times are milliseconds.
enum class TimedStatus { Runs = 1, Started, Ended };
RECORD(TimedDetails, (std::string, text, kTagDescription))
RECORD(StartTimed, (int, id, kTagID), (bool, fReplace, kTagReplace), (int, duration, kTagDuration),
       (TimedDetails, details, kTagDetails))
RECORD(StopTimed, (int, id, kTagID))
struct TimedNews {
    int id = 0, owner = 0, duration = 0, time = 0;
    TimedStatus status = {};
    std::optional<TimedDetails> details = {};
    bool isOn() const { return status == TimedStatus::Runs || status == TimedStatus::Started; }
    void fields(const auto& field) {
        field(Tag::kTagID, id, Tag::kTagOwner, owner, Tag::kTagDuration, duration, Tag::kTagTime, time);
        field(Tag::kTagStatus, status, Tag::kTagDetails, details);
    }
};
RECORD(TimedList, (std::vector<TimedNews>, events, kTagEvent, anyTag))

}  // namespace messages
}  // namespace zantalia
