#pragma once
#include "client/protocol/PlainMessages.h"
#include "client/protocol/Sreq.h"

namespace zantalia {

using SretvalCrashReport = SretvalOf<StatusReply>;

class SreqCrashReport : public SreqFor<SretvalCrashReport> {
public:
    explicit SreqCrashReport(std::string_view json)
        : SreqFor(MsgTag::kTagMessageCrashReport, Ksocket::Info, Repeat::Unheard) {
        write(CrashReport(std::string(json)));
    }
};

}  // namespace zantalia
