#include "client/profile/challenges/QuestViewManager.h"

#include "client/boot/Kworld.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/web/SystemLink.h"
#include "client/model/UIFlag.h"
#include "client/profile/ProfilePages.h"
#include "client/profile/ProfileSettings.h"
#include "client/profile/challenges/ChallengeItem.h"
#include "client/quests/NpcTalks.h"
#include "client/quests/QuestEvent.h"
#include "client/quests/QuestHint.h"
#include "client/ui/Layr.h"
#include "client/ui/SpriteRadio.h"

namespace zantalia {

using namespace runtime;

static const ProfilePages::Entry kChallengePage("challenge", [](Profile&) -> Ref<IProfileContent> {
    return make<QuestViewManager>();
});

// --- a list ---

ChallengeItemTab::ChallengeItemTab(int width, int height, QuestDataManager& data)
    : ScrollableTabPane(
          width, height, {.fScroll = true, .topMargin = 0, .bottomMargin = 0, .color = Colors::Ink, .alpha = 0.35}),
      data_(data) {
    refresh();
}

void ChallengeItemTab::updateChallenges(QuestDataManager::Quests quests, const Ref<Quest>& activeQuest) {
    quests_ = std::move(quests);
    active_ = activeQuest;
    if (!quests_.empty() && quests_.front()->isDone()) {
        std::ranges::stable_sort(quests_, std::greater(), &Quest::getTimeCompleted);
    }
}

// An item is kept as long as its quest is in the list.
Ref<ChallengeItem> ChallengeItemTab::itemOf(const Ref<Quest>& quest) {
    const auto made = std::ranges::find(items_, quest.get(), &ChallengeItem::getQuest);
    if (made != items_.end()) return *made;
    auto item = make<ChallengeItem>(quest, getWidth() - 4);
    item->listen(ChallengeItem::TOGGLE, this, [this, item = item.get()] { toggle(*item); });
    const int id = quest->getID();
    item->listen(QuestEvent::ACTIVATE, this, [this, id] { data_.activateQuest(id); });
    item->listen(QuestEvent::DELETE_, this, [this, id] { data_.dropQuest(id); });
    return item;
}

void ChallengeItemTab::refresh() {
    clear();
    std::vector<Ref<ChallengeItem>> items;
    for (const Ref<Quest>& quest : quests_) {
        if (!quest->hasDetails()) continue;
        items.push_back(itemOf(quest));
        items.back()->update(!isFollowed(quest.get()));
        insert(items.back());
    }
    items_ = items;
    if (!std::ranges::count(items_, selected_)) selected_ = nullptr;
    if (items_.empty()) return showEmpty();
    stack();
}

void ChallengeItemTab::showEmpty() {
    const int width = getWidth() * 2 / 3;
    const bool fSister = Kworld::current().fDazmora();  // nobody gives tasks there
    const auto empty = SpriteProfileContent::buildEmpty(
        "Challenges_Empty", LS(fSister ? "profile.challenge.emptymsg.sister" : "profile.challenge.emptymsg"), width);
    empty->setPosition((getWidth() - width) / 2, 50);
    insert(empty);
    updateScrollBar(0);
}

void ChallengeItemTab::stack() {
    double y = 0;
    for (const Ref<ChallengeItem>& item : items_) {
        item->setPosition(2, y);
        y += item->height();
    }
    updateScrollBar(int(y));
}

void ChallengeItemTab::toggle(ChallengeItem& item) {
    const Ref<ChallengeItem> before = std::exchange(selected_, nullptr);
    if (before) before->hideDropDown();
    if (before != &item) {
        selected_ = &item;
        item.showDropDown(!isFollowed(item.getQuest()));
    }
    stack();
}

void ChallengeItemTab::openQuest(const Quest& quest) {
    const auto item = std::ranges::find(items_, &quest, &ChallengeItem::getQuest);
    if (item != items_.end() && *item != selected_) toggle(**item);
}

Quest* ChallengeItemTab::getSelectedQuest() const { return selected_ ? selected_->getQuest() : nullptr; }

// --- the page ---

QuestViewManager::QuestViewManager()
    : SpriteProfileContent("profile.path.challenge"), quests_(make<QuestDataManager>()), features_(make<Sprite>()) {
    const int margin = getMargin();
    for (Ref<ChallengeItemTab>& list : lists_) {
        list = addChild(make<ChallengeItemTab>(
            ProfileSettings::kContentWidth - 2 * margin, ProfileSettings::contentHeight() - 2 * margin, *quests_));
        list->setPosition(margin, margin);
    }
    addFeatures();
    quests_->listen("change", this, &QuestViewManager::refresh);
}

void QuestViewManager::addFeatures() {
    const TextFormat format = TextHelper::setFormat(13, Klocalefont::NORMAL, Colors::Cream);
    hints_ = make<SpriteCheckbox>(LS("profile.challenge.enable_hint"), false, format, Colors::Cream);
    heads_ = make<SpriteCheckbox>(LS("profile.challenge.show_heads"), false, format, Colors::Cream);
    Layr::listH(Layr::Left, 0, {hints_, 20, heads_}, features_.get());
    hints_->listen(SpriteCheckbox::CHECK_STATE_CHANGED, this, [this] {
        QuestHint::setEnabled(hints_->fChecked());
        UIFlag::HideQuestHintHelp.setFEnabled(!hints_->fChecked());
    });
    heads_->listen(SpriteCheckbox::CHECK_STATE_CHANGED, this, [this] {
        UIFlag::HideQuestHeads.setFEnabled(!heads_->fChecked());
        if (NpcTalks::current) NpcTalks::current->showQuestHeads(heads_->fChecked());
    });
}

void QuestViewManager::syncCheckbox() {
    hints_->setFChecked(QuestHint::enabled());  // also those of a challenge that he has just taken
    heads_->setFChecked(!UIFlag::HideQuestHeads.fEnabled());
}

void QuestViewManager::visit(const Ref<Npath>&, const Npath*) {
    SystemLink::questEvent("profile(visit, challenge)");
    view_ = Open;
    fOpensActive_ = true;
    show();
    refresh();
    quests_->update();
}

void QuestViewManager::show() {
    for (int view : {Open, Complete}) lists_[std::size_t(view)]->setVisible(view == view_);
}

void QuestViewManager::refresh() {
    syncCheckbox();
    Quest* active = quests_->getActiveQuest();
    lists_[Open]->updateChallenges(quests_->getOpenQuests(), Ref<Quest>(active));
    lists_[Complete]->updateChallenges(quests_->getCompletedQuests());
    for (const Ref<ChallengeItemTab>& list : lists_) list->refresh();
    // News leave open what the player reads.
    if (!active || !fOpensActive_) return;
    lists_[Open]->openQuest(*active);
    fOpensActive_ = lists_[Open]->getSelectedQuest() != active;
}

// --- its two parts ---

static constexpr const char* kTitles[] = {"questtree.open.title", "questtree.complete.title"};

ProfileSubnav::Items QuestViewManager::getSubNavMap() {
    return {{.itemId = Open, .title = kTitles[Open], .selected = view_ == Open},
            {.itemId = Complete, .title = kTitles[Complete], .selected = view_ == Complete}};
}

void QuestViewManager::handleSubNavClick(EventSubnavClick& event) {
    view_ = View(event.subnavItem.itemId);
    show();
}

Ref<DisplayObject> QuestViewManager::getTitle() {
    auto line = make<Sprite>();
    Layr::listH(
        Layr::Left, 0, {buildTitleText(title), 5, buildTitleText("-"), 5, buildTitleText(kTitles[view_])}, line.get());
    return line;
}

}  // namespace zantalia
