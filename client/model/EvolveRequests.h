#pragma once
#include "client/model/Evochoice.h"
#include "client/protocol/MessageBody.h"
#include "client/protocol/PlainMessages.h"
#include "client/protocol/Sreq.h"

namespace zantalia {

// Which owned items have changed by themselves.
class SretvalEvolveNotifications : public Sretval {
public:
    SretvalEvolveNotifications(Sreq& sreq, MessageBody& body) : Sretval(sreq), kserror(body.getKserror()) {
        for (const MessageBody* child : body.children()) {
            if (kserror.fSuccess() && child->getTag() == Tag::kDBItems) {
                rgrank.push_back(child->getInteger(Tag::kDBRank));
            }
        }
    }
    const Kserror kserror;
    std::vector<std::int32_t> rgrank;
};

class SreqEvolveNotifications : public SreqFor<SretvalEvolveNotifications> {
public:
    enum Action { KactionAsk = 1, KactionClear = 2 };
    explicit SreqEvolveNotifications(Action kaction)
        : SreqFor(MsgTag::kTagMessageEvolveNotifications, Ksocket::Info, repeatIf(kaction == KactionAsk)) {
        write(EvolveNotifications(int(kaction)));
    }
};

class SretvalGetEvolveChoice : public Sretval {
public:
    SretvalGetEvolveChoice(Sreq& sreq, MessageBody& body) : Sretval(sreq) {
        for (const MessageBody* item : body.children()) {
            if (item->getTag() != Tag::kDBItems) continue;
            auto choice = runtime::make<Evochoice>(item->getInteger(Tag::kDBItemID), item->getInteger(Tag::kDBRank),
                                                   item->getString(Tag::kDBItemURL));
            for (const MessageBody* fee : item->children()) {
                if (fee->getTag() != Tag::kTagFee) continue;
                choice->addChoice(fee->getInteger(Tag::kDBItemID), fee->getInteger(Tag::kDBGems),
                                  fee->getString(Tag::kDBItemURL), fee->getString(Tag::kDBSubType));
            }
            rgevochoice.push_back(choice);
        }
    }
    Evochoice::List rgevochoice;
};

class SreqGetEvolveChoice : public SreqFor<SretvalGetEvolveChoice> {
public:
    SreqGetEvolveChoice() : SreqFor(MsgTag::kTagMessageGetEvolveChoice, Ksocket::Info, Repeat::AfterReconnect) {}
};

}  // namespace zantalia
