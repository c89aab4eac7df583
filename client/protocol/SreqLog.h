#pragma once
#include "client/protocol/PlainMessages.h"
#include "client/protocol/Sreq.h"

namespace zantalia {

class SretvalLog : public Sretval {
public:
    SretvalLog(Sreq& sreq, MessageBody&) : Sretval(sreq) {}
};

// A line for the server's log, with a measured time if there is one.
class SreqLog : public SreqFor<SretvalLog> {
public:
    explicit SreqLog(std::string_view log, std::string_view timeStat = {}, int dtickStat = 0)
        : SreqFor(MsgTag::kTagMessageLog, Ksocket::Info, Repeat::Unheard) {
        write(LogLine(std::string(log), std::string(timeStat), dtickStat));
    }
};

}  // namespace zantalia
