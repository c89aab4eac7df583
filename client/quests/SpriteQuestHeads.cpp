#include "client/quests/SpriteQuestHeads.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/model/Pcache.h"
#include "client/quests/ChallengeMenu.h"
#include "client/quests/QuestCache.h"
#include "client/quests/QuestEvent.h"
#include "client/shell/EdgeColumn.h"
#include "client/ui/Colors.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/RoundHead.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ToolTip.h"
#include "client/ui/TouchButtonHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr double kHead = 19, kPitch = 52, kDetailsX = 56;
static constexpr std::uint32_t kActiveRing = Colors::Gold, kOtherRing = Colors::VioletLight;

SpriteQuestHeads::SpriteQuestHeads() : heads_(addChild(make<Sprite>())) {
    setName("questheads");
    setMouseEnabled(false);
    EdgeColumn::add(*heads_);
}

void SpriteQuestHeads::askToDrop(const Quest& quest, DisplayObject& owner, const Callback<void()>& onYes) {
    const bool fRestart = quest.isAutoStart();
    const DialogBase2::DlbFunction yes(&owner, [onYes](EventDlbClick&) { onYes(); });
    const DialogBase2::Dlbs buttons = {
        DialogBase2::createDlbYes(yes), DialogBase2::createDlbNegative(LS("profile.button.cancel"))};
    make<DialogMessageBox>(
        LS(fRestart ? "profile.challenge.restart" : "profile.challenge.delete"),
        LS(fRestart ? "profile.challenge.restartconfirm" : "profile.challenge.deleteconfirm", FS(quest.getTitle())),
        buttons)
        ->showFor(owner);
}

void SpriteQuestHeads::raise(const char* type, int param, int questID) {
    const Ref<SpriteQuestHeads> hold(this);
    dispatchEvent(QuestEvent(type, param, questID));
}

void SpriteQuestHeads::update() {
    std::vector<Quest*> quests;
    QuestCache::getInstance(Interface::getUserID())->forEachQuest([&](Quest& quest) {
        if (quest.isInProgress() && quest.hasDetails()) quests.push_back(&quest);
    });
    std::ranges::stable_sort(quests, {}, [&](Quest* quest) { return active_ == quest ? 0 : 1; });
    if (quests.size() > kMost) quests.resize(kMost);
    showHeads(quests);
    if (shown_ && !shown_->isInProgress()) return close();
    if (shown_) fill(*shown_);
    if (autoShowDetails && active_ && active_->hasDetails() && active_->isInProgress()) {
        autoShowDetails = false;
        showDetailsForQuest(*active_);
    }
}

// Those that are right already stay: somebody may be pressing one.
void SpriteQuestHeads::showHeads(const std::vector<Quest*>& quests) {
    std::vector<std::tuple<Quest*, bool, bool>> heads;
    for (Quest* quest : quests) heads.emplace_back(quest, quest == active_, quest->isCompleteExceptReward());
    if (std::exchange(shownHeads_, heads) == heads) return;
    heads_->removeChildren();
    double y = kHead + 2;
    for (Quest* quest : quests) {
        heads_->addChild(makeHead(*quest))->setPosition(kHead + 2, y);
        y += kPitch;
    }
}

Ref<DisplayObject> SpriteQuestHeads::makeHead(Quest& quest) {
    auto head = make<RoundHead>(kHead);
    head->setRing(active_ == &quest ? kActiveRing : kOtherRing);
    Pcache::ensurePlayer(
        {quest.getGiver()}, {head.get(), [head = head.get(), giver = quest.getGiver()](ParamsGetPlayerInfo*) {
                                 const Ref<Player> npc(Pcache::getPlayer(giver));
                                 if (npc) head->show(RoundHead::urlOf(*npc), npc);
                             }});
    auto button = make<Sprite>();
    button->setName("quest" + std::to_string(quest.getID()));
    button->setButtonMode(true);
    button->setMouseChildren(false);
    button->addChild(head);
    if (quest.isCompleteExceptReward()) {
        auto gift = button->addChild(ArtLibrary::create("Icon_Gifting"));
        SpriteHelper::scaleToFit(*gift, 18, 18);
        gift->setPosition(13, 12);
    }
    TouchButtonHelper::addClickSound(button.get());
    button->listen("click", this, [this, quest = &quest](Event& event) {
        event.stopPropagation();  // the floor has no part in it
        toggle(*quest);
    });
    button->listen("mouseDown", this, [](Event& event) { event.stopPropagation(); });
    return button;
}

void SpriteQuestHeads::setActiveQuest(Quest* quest) {
    active_ = quest;
    update();
}

// --- details ---

void SpriteQuestHeads::toggle(Quest& quest) {
    if (shown_ == &quest) return close();
    showDetailsForQuest(quest);
}

Ref<DisplayObject> SpriteQuestHeads::showDetailsForQuest(Quest& quest) {
    constexpr double kWidth = 310, kOnPhones = 420;  // there larger letters made it higher than the room
    close();
    shown_ = &quest;
    card_ = make<QuestCard>(TextHelper::isOnPhone() ? kOnPhones : kWidth);
    card_->setPosition(heads_->x() + kDetailsX, 0);
    card_->addCloseButton();
    card_->listen("stop", this, &SpriteQuestHeads::close);
    fill(quest);
    return addChild(card_);
}

void SpriteQuestHeads::close() {
    shown_.reset();
    if (card_) std::exchange(card_, nullptr)->close();
}

static Ref<DisplayObject> makeLegRow(const QuestCard& card, const QuestLeg& leg, bool fCurrent) {
    auto row = make<Sprite>();
    const bool fDone = leg.isDone();
    auto text = make<LocaleTextField>();
    const std::uint32_t color = fCurrent ? QuestCard::kInk : QuestCard::kPaleInk;
    text->setDefaultTextFormat(
        {.font = fCurrent ? Klocalefont::BOLD : Klocalefont::NORMAL, .size = card.legible(13.5), .color = color});
    text->setMultiline(true);
    text->setWordWrap(true);
    text->setAutoSize(TextField::AutoSize::Left);
    text->setWidth(card.inner() - 24);
    text->setText(FString(leg.getDescription()));
    row->addChild(text)->setX(22);
    Graphics& g = row->graphics();
    DrawUtils::fillCircle(g, 9, 11, 8, fDone ? Colors::Leaf : fCurrent ? Colors::Gold : Colors::LilacLight);
    if (fDone) {
        g.lineStyle(2.2, Colors::White);
        g.moveTo(5.5, 11);
        g.lineTo(8.2, 14);
        g.lineTo(13, 8);
    }
    return row;
}

void SpriteQuestHeads::fill(Quest& quest) {
    card_->clearRows();
    card_->setSpeaker(quest.getGiver(), quest.getTitle());
    const int id = quest.getID();
    if (quest.isCompleteExceptReward()) {
        addRewardsTo(*card_, quest, {this, [this, id](int reward) {
                                         close();
                                         raise(QuestEvent::REWARD, reward, id);
                                     }});
        return card_->resize();
    }
    card_->addText(FString(quest.getDescription()));
    for (const Ref<QuestLeg>& leg : quest.getLegs()) {
        card_->addRow(makeLegRow(*card_, *leg, leg == quest.getCurrentLeg()), 4);
    }
    if (quest.getNumRewards()) {
        card_->addLine();
        for (const Ref<QuestReward>& reward : quest.getRewards()) {
            card_->addRow(make<QuestRewardRow>(*reward, card_->inner()), 4);
        }
    }
    card_->addButton(LS("quest.drop"), Btncontrol::Function(this, [this, id, quest = Ref<Quest>(&quest)] {
                         askToDrop(*quest, *card_, {this, [this, id] {
                                                        close();
                                                        raise(QuestEvent::DELETE_, 0, id);
                                                    }});
                     }));
    if (active_ == &quest) {
        card_->addButton(LS("quest.ok"), Btncontrol::Function(this, &SpriteQuestHeads::close));
    } else {
        card_->addButton(LS("quest.activate"), Btncontrol::Function(this, [this, id] {
                             close();
                             raise(QuestEvent::ACTIVATE, 0, id);
                         }));
    }
    card_->resize();
}

}  // namespace zantalia
