#pragma once
#include "client/protocol/PlainMessages.h"
#include "client/protocol/Sreq.h"
#include "client/quests/QuestCache.h"

namespace zantalia {

class SretvalRequestQuestStatus;

// How far the player has come. The reply fills in the quests that were given, and adds those that he has beside them.
class SreqRequestQuestStatus : public SreqFor<SretvalRequestQuestStatus> {
public:
    enum Kind { Tasks = 0, Achievements = 2 };
    SreqRequestQuestStatus(bool fDoneToo, std::vector<Ref<Quest>> quests, Kind kind)
        : SreqFor(MsgTag::kTagMessageQuestStatus, kind == Tasks ? Ksocket::Town : Ksocket::Info,
                  Repeat::AfterReconnect),
          rgquest(std::move(quests)) {
        msg().addBoolean(Tag::kTagTotal, fDoneToo);
        if (kind != Tasks) msg().addInteger(Tag::kTagType, int(kind));
    }
    const std::vector<Ref<Quest>> rgquest;
};

class SretvalRequestQuestStatus : public Sretval {
public:
    SretvalRequestQuestStatus(Sreq& sreq, const MessageBody& body)
        : Sretval(sreq), rgquest(static_cast<SreqRequestQuestStatus&>(sreq).rgquest) {
        for (const MessageBody* child : body.children()) {
            if (child->getTag() != Tag::kTagQuest) continue;
            const int id = child->getInteger(Tag::kDBQuestID);
            auto quest = std::ranges::find(rgquest, id, [](const Ref<Quest>& one) { return one->getID(); });
            if (quest == rgquest.end()) quest = rgquest.insert(quest, runtime::make<Quest>(id, 0));
            (*quest)->readStatusFromMessage(*child);
        }
    }
    std::vector<Ref<Quest>> rgquest;
};

// What a quest is about, with its words, legs and rewards.
class SretvalQuestDetails : public Sretval {
public:
    SretvalQuestDetails(Sreq& sreq, const MessageBody& body)
        : Sretval(sreq), details(body.getChildByTag(Tag::kTagQuest)) {}
    const MessageBody* details;  // while the callback runs; none for an unknown quest
};
class SreqQuestDetails : public SreqFor<SretvalQuestDetails> {
public:
    explicit SreqQuestDetails(int questid)
        : SreqFor(MsgTag::kTagMessageQuestDetails, Ksocket::Town, Repeat::AfterReconnect) {
        write(QuestDetails(questid));
    }
};

}  // namespace zantalia
