#include "client/profile/achievements/AchievementSource.h"

#include "client/boot/Kworld.h"
#include "client/core/PlayerReset.h"
#include "client/core/text/StringUtils.h"
#include "client/profile/achievements/AchievementGames.h"
#include "client/protocol/PlainMessages.h"
#include "client/quests/QuestMessages.h"
#include "client/shell/ServerNews.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellScreen.h"
#include "client/shell/Toast.h"

namespace zantalia {

using runtime::make;

namespace {

class SreqGetAchievements : public SreqFor<SretvalOf<AchievementList>> {
public:
    enum Mode { Quests, Records };
    explicit SreqGetAchievements(Mode mode)
        : SreqFor(MsgTag::kTagMessageGetAchievements, Ksocket::Info, Repeat::AfterReconnect) {
        write(GetAchievements(mode));
    }
};

// --- the main world keeps them as quests ---

std::vector<Ref<Quest>>& rgquestAchievementList() {  // asked for once
    static auto& list = *new std::vector<Ref<Quest>>;
    return list;
}
const PlayerReset::Entry kForgetAchievements([] {
    rgquestAchievementList().clear();
    Quest::questidMostRecentAchievement = -1;
});

class QuestAchievements : public AchievementSource {
public:
    void load(Function function) override {
        if (!rgquestAchievementList().empty()) return loadStatus(std::move(function));
        make<SreqGetAchievements>(SreqGetAchievements::Quests)
            ->send({this, [this, function](const SretvalOf<AchievementList>* reply) {
                        if (!reply) return function({});
                        auto& all = rgquestAchievementList();
                        all.clear();
                        for (const QuestDescription& told : reply->quests) {
                            all.push_back(make<Quest>(told.id_, 0));
                            all.back()->readFromMessage(told);
                        }
                        loadStatus(function);
                    }});
    }
    std::vector<const CasinoGameCat*> cardCategories() const override {
        return {&CasinoGameCat::kSolitaire(), &CasinoGameCat::kPoker(), &CasinoGameCat::kBlackjack()};
    }
    bool fListsCategoriesAtOnce() const override { return true; }
    const char* currentTitleLabel() const override { return "profile.achieve.title_current"; }

private:
    void loadStatus(Function function) {
        make<SreqRequestQuestStatus>(true, rgquestAchievementList(), QuestKind::Achievements)
            ->send({this, [function](SretvalRequestQuestStatus* reply) {
                        Entries entries;
                        if (reply) {
                            for (const Ref<Quest>& quest : reply->rgquest) add(entries, *quest);
                        }
                        function(entries);
                    }});
    }

    static void add(Entries& entries, const Quest& quest) {
        AchievementEntry entry{
            .id = quest.getID(), .game = AchievementGames::getCasinoGameAchievement(quest.getGameID(), false)};
        if (!entry.game) return;
        const int status = quest.getStatus();
        entry.title = quest.getTitle();
        entry.fAchieved = status == QuestStatus::kAchieved || status == QuestStatus::kCompleted;
        entry.cAchieved = entry.fAchieved;
        entry.fLocked = status < QuestStatus::kReceived;
        entry.fNewest = quest.getID() == Quest::questidMostRecentAchievement;
        if (!entry.fLocked && quest.getNumLegs()) entry.about = quest.getLeg(0)->getDescription();
        const QuestLeg* leg = quest.getCurrentLeg();
        if (!leg && quest.getNumLegs()) leg = quest.getLeg(0);
        entry.reward = leg ? leg->getCoinReward() : 0;
        if (!entry.fAchieved && entry.reward != 0) entry.coins = entry.reward;
        const auto& all = rgquestAchievementList();
        const auto before = std::ranges::find(all, quest.questidPreceding(), &Quest::getID);
        if (entry.fLocked && before != all.end()) entry.toUnlock = (*before)->getTitle();
        entries.push_back(entry);
    }
};

// --- the sister world has records, and ids of those that are reached ---

class RecordAchievements : public AchievementSource {
public:
    void load(Function function) override {
        make<SreqGetAchievements>(SreqGetAchievements::Records)
            ->send({this, [function](const SretvalOf<AchievementList>* reply) {
                        function(reply ? entriesOf(*reply) : Entries());
                    }});
    }
    std::vector<const CasinoGameCat*> cardCategories() const override {
        return {&CasinoGameCat::kSolitaire(), &CasinoGameCat::kPoker(), &CasinoGameCat::kPokerGpu(),
                &CasinoGameCat::kBlackjack()};
    }
    bool fListsCategoriesAtOnce() const override { return false; }
    const char* currentTitleLabel() const override { return "profile.achieve.btn_title"; }

private:
    static Entries entriesOf(const AchievementList& list) {
        const auto& all = list.records;
        const auto reached = [&](int id) { return int(std::ranges::count(list.reached, id)); };
        Entries entries;
        for (const Achievement& one : all) {
            AchievementEntry entry{.id = one.id, .game = AchievementGames::getCasinoGameAchievement(one.gameID, true)};
            if (!entry.game) continue;
            // Whatever can't be shown locks nothing.
            const auto before = std::ranges::find(all, one.unlockID, &Achievement::id);
            const bool fHasBefore = before != all.end();
            const bool fActive = !fHasBefore || !AchievementGames::getCasinoGameAchievement(before->gameID, true) ||
                                 reached(before->id) > 0;
            entry.title = LS(one.title).toString();
            entry.cAchieved = reached(one.id);
            entry.fAchieved = entry.cAchieved > 0;
            entry.fLocked = !fActive;
            if (entry.fAchieved || fActive) {
                entry.about = LS(one.summary, StringUtils::formatInteger(one.times)).toString();
            }
            entry.reward = one.coinReward;
            if (!entry.fAchieved && fActive) entry.coins = entry.reward;
            if (!entry.fAchieved && fHasBefore) entry.toUnlock = LS(before->title).toString();
            entries.push_back(entry);
        }
        return entries;
    }
};

}  // namespace

static void announce(Shell& shell, const AchievementEntry& reached) {
    Quest::questidMostRecentAchievement = reached.id;
    shell.showToasterMessage(
        {.text = LS("toaster.achievement", reached.title),
         .icon = "Profile_Icon_Template",
         .link = "profile/achievements",
         .priority = 1,
         .coinReward = std::to_string(reached.reward)});
    AchievementSource::changed().notifyObservers();
}

// The news of any task that has to do with a game ends in these words, too.
static const ServerNews::Entry kReached(MsgTag::kTagMessageQuestEvent, [](Shell& shell, const MessageBody& body) {
    const auto news = readRecord<QuestNews>(body);
    if (!news.gameID || news.action != QuestAction::kCompleted) return;
    const Ref<AchievementSource> source = AchievementSource::create();
    source->load({&shell, [&shell, source, id = news.id](const AchievementSource::Entries& all) {
                      const auto reached = std::ranges::find(all, id, &AchievementEntry::id);
                      if (reached != all.end()) announce(shell, *reached);
                  }});
});

Subject& AchievementSource::changed() {
    static auto& subject = *new Subject;
    return subject;
}

Ref<AchievementSource> AchievementSource::create() {
    if (Kworld::current().fDazmora()) return make<RecordAchievements>();
    return make<QuestAchievements>();
}

}  // namespace zantalia
