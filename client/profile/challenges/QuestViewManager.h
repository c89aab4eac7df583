#pragma once
#include <array>

#include "client/profile/SpriteProfileContent.h"
#include "client/profile/challenges/QuestDataManager.h"
#include "client/ui/ScrollableTabPane.h"

namespace zantalia {

class ChallengeItem;
class SpriteCheckbox;

// A list of quests, one of which may be open to show its steps.
class ChallengeItemTab : public ScrollableTabPane {
public:
    ChallengeItemTab(int width, int height, QuestDataManager& data);

    void updateChallenges(QuestDataManager::Quests quests, const Ref<Quest>& activeQuest = nullptr);
    void refresh();
    void openQuest(const Quest& quest);
    Quest* getSelectedQuest() const;

private:
    Ref<ChallengeItem> itemOf(const Ref<Quest>& quest);
    bool isFollowed(const Quest* quest) const { return quest == active_.get(); }
    void toggle(ChallengeItem& item);
    void showEmpty();
    void stack();

    QuestDataManager& data_;
    QuestDataManager::Quests quests_;
    Ref<Quest> active_;
    std::vector<Ref<ChallengeItem>> items_;
    Ref<ChallengeItem> selected_;
};

// Challenges: one's own quests as a page of the profile: those that are open, and those that are done.
class QuestViewManager : public SpriteProfileContent {
public:
    QuestViewManager();

    void visit(const Ref<Npath>& npath, const Npath* from) override;
    void term() override { quests_->close(); }
    bool fResizeable() const override { return false; }
    std::vector<TabItem> getTabMap() override { return {{features_}}; }
    bool fUsesSubNav() const override { return true; }
    ProfileSubnav::Items getSubNavMap() override;
    void handleSubNavClick(EventSubnavClick& event) override;
    Ref<runtime::DisplayObject> getTitle() override;

private:
    enum View { Open, Complete };
    void addFeatures();
    void syncCheckbox();
    void show();
    void refresh();

    static inline View view_ = Open;  // also of the next page
    bool fOpensActive_ = true;
    Ref<QuestDataManager> quests_;
    std::array<Ref<ChallengeItemTab>, 2> lists_;
    Ref<runtime::Sprite> features_;
    Ref<SpriteCheckbox> hints_, heads_;
};

}  // namespace zantalia
