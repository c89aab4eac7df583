#pragma once
#include "client/protocol/PlainMessages.h"
#include "client/protocol/Sreq.h"
#include "client/quests/QuestCache.h"

namespace zantalia {

class SretvalRequestQuestStatus;

// How far the player has come. The reply fills in the quests that were given, and adds those that he has beside them.
class SreqRequestQuestStatus : public SreqFor<SretvalRequestQuestStatus> {
public:
    SreqRequestQuestStatus(bool fDoneToo, std::vector<Ref<Quest>> quests, QuestKind kind)
        : SreqFor(MsgTag::kTagMessageQuestStatus, kind == QuestKind::Tasks ? Ksocket::Town : Ksocket::Info,
                  Repeat::AfterReconnect),
          rgquest(std::move(quests)) {
        write(QuestProgressWish{.fDoneToo = fDoneToo, .kind = kind});
    }
    const std::vector<Ref<Quest>> rgquest;
};

class SretvalRequestQuestStatus : public Sretval {
public:
    SretvalRequestQuestStatus(Sreq& sreq, const MessageBody& body)
        : Sretval(sreq), rgquest(static_cast<SreqRequestQuestStatus&>(sreq).rgquest) {
        for (const QuestProgress& progress : readRecord<QuestProgressReply>(body).quests) {
            auto quest = std::ranges::find(rgquest, progress.id, [](const Ref<Quest>& one) { return one->getID(); });
            if (quest == rgquest.end()) quest = rgquest.insert(quest, runtime::make<Quest>(progress.id, 0));
            (*quest)->readStatusFromMessage(progress);
        }
    }
    std::vector<Ref<Quest>> rgquest;
};

}  // namespace zantalia
