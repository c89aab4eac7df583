#pragma once
#include "client/protocol/MessageBody.h"
#include "client/protocol/PlainMessages.h"
#include "client/protocol/Sreq.h"

namespace zantalia {

class SretvalCrashReport : public Sretval {
public:
    SretvalCrashReport(Sreq& sreq, MessageBody& body) : Sretval(sreq), kserror(body.getKserror()) {}
    const Kserror kserror;
};

class SreqCrashReport : public SreqFor<SretvalCrashReport> {
public:
    explicit SreqCrashReport(std::string_view json) : SreqFor(MsgTag::kTagMessageCrashReport, Ksocket::Info) {
        write(CrashReport(std::string(json)));
    }
};

}  // namespace zantalia
