#pragma once
#include "client/model/Evochoice.h"
#include "client/protocol/PlainMessages.h"
#include "client/protocol/Sreq.h"

namespace zantalia {

using SretvalEvolveNotifications = SretvalOf<EvolvedThings>;

class SreqEvolveNotifications : public SreqFor<SretvalEvolveNotifications> {
public:
    enum Action { KactionAsk = 1, KactionClear = 2 };
    explicit SreqEvolveNotifications(Action kaction)
        : SreqFor(MsgTag::kTagMessageEvolveNotifications, Ksocket::Info,
                  kaction == KactionAsk ? Repeat::AfterReconnect : Repeat::UntilSent) {
        write(EvolveNotifications(int(kaction)));
    }
};

using SretvalGetEvolveChoice = SretvalOf<EvochoiceList>;

class SreqGetEvolveChoice : public SreqFor<SretvalGetEvolveChoice> {
public:
    SreqGetEvolveChoice() : SreqFor(MsgTag::kTagMessageGetEvolveChoice, Ksocket::Info, Repeat::AfterReconnect) {}
};

}  // namespace zantalia
