#include "client/profile/challenges/QuestDataManager.h"

#include "client/boot/Interface.h"
#include "client/quests/QuestEvent.h"
#include "client/shell/ServerNews.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellWorld.h"
#include "client/world/WorldClient.h"

namespace zantalia {

using namespace runtime;

static Weak<QuestDataManager>& current() {
    static auto& one = *new Weak<QuestDataManager>;
    return one;
}

static const ServerNews::Entry kQuestNews(MsgTag::kTagMessageQuestEvent, [](Shell&, const MessageBody&) {
    if (const Ref<QuestDataManager> quests = current().lock()) quests->update();
});

QuestDataManager::QuestDataManager() : cache_(QuestCache::getInstance(Interface::userID())) { current() = this; }

void QuestDataManager::close() {
    if (current().get() == this) current() = nullptr;
}

void QuestDataManager::update() {
    Quests known;
    cache_->forEachQuest([&](Quest& quest) { known.emplace_back(&quest); });
    make<SreqRequestQuestStatus>(true, known, QuestKind::Tasks)->send({this, &QuestDataManager::onStatus});
}

void QuestDataManager::onStatus(SretvalRequestQuestStatus* reply) {
    if (!reply) return;
    for (const Ref<Quest>& quest : reply->rgquest) {
        if (!cache_->getQuest(quest->getID())) cache_->addQuest(quest);
        if (quest->hasDetails()) continue;
        make<SreqAsk<QuestDescriptions>>(MsgTag::kTagMessageQuestDetails, QuestDetails(quest->getID()), Ksocket::Town)
            ->send({this, [this, quest](SretvalOf<QuestDescriptions>* reply) {
                        if (!reply || reply->quests.empty()) return;
                        quest->readFromMessage(reply->quests[0]);
                        dispatchEvent(Event("change"));
                    }});
    }
    dispatchEvent(Event("change"));
}

// --- which ones ---

QuestDataManager::Quests QuestDataManager::getOpenQuests() const {
    Quests open;
    cache_->forEachQuest([&](Quest& quest) {
        if (quest.isInProgress()) open.emplace_back(&quest);
    });
    return open;
}

QuestDataManager::Quests QuestDataManager::getCompletedQuests() const {
    Quests done;
    cache_->forEachQuest([&](Quest& quest) {
        if (quest.isDone()) done.emplace_back(&quest);
    });
    return done;
}

Quest* QuestDataManager::getActiveQuest() const {
    Quest* active = cache_->getActiveQuest();
    return active && active->isInProgress() ? active : nullptr;
}

// --- what he does with them ---

void QuestDataManager::act(const char* action, int questID) {
    Shell* shell = ShellSingleton::shell();
    auto* world = shell ? dynamic_cast<WorldClient*>(shell->getWorld().worldClient()) : nullptr;
    if (world) world->actOnQuest(questID, action);
    update();
}

void QuestDataManager::activateQuest(int questID) { act(QuestEvent::ACTIVATE, questID); }
void QuestDataManager::dropQuest(int questID) { act(QuestEvent::DELETE_, questID); }

}  // namespace zantalia
