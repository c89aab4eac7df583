/*
 * Builds the cards on which a quest giver offers quests and a rewarder hands out what was earned.
 * Buttons do not change a quest's progress directly: they dispatch a QuestEvent with the quest's
 * id, and listeners do the rest. After a reward is chosen, the same card can be refilled with what
 * was received and with follow-up quests. Both cards are placed by one function that keeps them on
 * the stage and off the person they belong to.
 */
#include "client/quests/ChallengeMenu.h"

#include <algorithm>
#include <set>

#include "client/assets/ArtLibrary.h"
#include "client/core/audio/Ksound.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/time/Delayer.h"
#include "client/quests/NpcProperties.h"
#include "client/quests/Quest.h"
#include "client/quests/QuestEvent.h"
#include "client/ui/ShellAddCoinsAnimation.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr double kMenuWidth = 340, kTopEdge = 44, kBottomEdge = 54, kSideEdge = 8;

// The card comes to the right of the point, or where it would lie on it, to the left: somebody stands there.
static void placeCard(QuestCard& card, Point at) {
    constexpr double kBeside = 36;  // half of him
    const Point stage = SpriteStage2d::mapCoordToGlobal(card.parent(), at);
    const double right = SpriteStage2d::designWidth - kSideEdge - card.width();
    const double bottom = SpriteStage2d::designHeight - kBottomEdge - card.height();
    // True if the card, pushed back from the right edge, would cover the point. With right at 600
    // and a card 340 wide, a point at 600 gives 636 > 600 and 600 < 940, so the card goes to the
    // left, at 600 - 36 - 340 = 224.
    const bool fOnIt = stage.x + kBeside > right && stage.x < right + card.width();
    // The upper bounds are raised to the lower ones where a card is larger than the room for it,
    // because std::clamp is undefined when its bounds are crossed.
    const Point corner = {
        std::clamp(fOnIt ? stage.x - kBeside - card.width() : stage.x + kBeside, kSideEdge, std::max(kSideEdge, right)),
        std::clamp(stage.y - card.height() / 2, kTopEdge, std::max(kTopEdge, bottom))};
    const Point local = SpriteStage2d::mapCoordToLocal(card.parent(), corner);
    // The qualified call goes past the setPosition(Point) of the cards, which would lead straight
    // back into this function.
    card.DisplayObject::setPosition(local.x, local.y);
}

// There must be at least one quest, since the first one's giver becomes the speaker for the whole
// card.
ChallengeMenu::ChallengeMenu(const Quests& quests) : QuestCard(kMenuWidth), npc_(quests.at(0)->getGiver()) {
    setName("challengemenu");
    setSpeaker(npc_, NpcProperties::getName(npc_));
    addCloseButton();
    update(quests);
}

// Can be called again with other quests, as the old rows are cleared first. A single quest is
// shown in full with its buttons at the end of the card; several get short entries, each with a
// button of its own.
void ChallengeMenu::update(const Quests& quests) {
    clearRows();
    const bool fAlone = quests.size() == 1;
    for (const Ref<Quest>& quest : quests) {
        if (quest != quests.front()) addLine();
        addQuest(*quest, fAlone);
    }
    if (fAlone) {
        addButton(LS("quest.later"), "stop");
        const int id = quests.front()->getID();
        addButton(LS("quest.accept"), Btncontrol::Function(this, [this, id] { start(id); }));
    }
    resize();
}

void ChallengeMenu::addQuest(Quest& quest, bool fAlone) {
    constexpr double kIcon = 40;
    auto row = make<Sprite>();
    row->addChild(makeQuestIcon(ArtLibrary::has(quest.getTitleImage()) ? quest.getTitleImage() : "Quest_Hint", kIcon));
    // The 82 taken off are the button's 74 and a gap of 8. With an inner width of 320 the text
    // gets 320 - 48 - 82 = 190, or 272 when the quest is alone.
    const double left = kIcon + 8, width = inner() - left - (fAlone ? 0 : 82);
    auto addLineOf = [&](const FString& text, double size, const char* face, std::uint32_t color, double y) {
        auto field = make<LocaleTextField>();
        field->setDefaultTextFormat({.font = face, .size = size, .color = color});
        field->setMultiline(true);
        field->setWordWrap(true);
        field->setAutoSize(TextField::AutoSize::Left);
        field->setWidth(width);
        field->setMouseEnabled(false);
        field->setText(text);
        row->addChild(field)->setPosition(left, y);
        // Returns the lower edge of the text, which is known only after wrapping, so that the
        // description can follow a title of any number of lines.
        return y + field->height();
    };
    const double below = addLineOf(quest.getTitle(), 15, Klocalefont::BOLD, kInk, -3);
    addLineOf(quest.getDescription(), TextHelper::isOnPhone() ? 14 : 12.5, Klocalefont::NORMAL, kPaleInk, below - 4);
    if (!fAlone) {
        const int id = quest.getID();
        auto button = make<SpriteButtonText>(
            Kbutton::ZTStandard(), LS("quest.accept"), Btncontrol::Function(this, [this, id] { start(id); }), 74, 30);
        button->setPosition(inner() - 74, 6);
        row->addChild(button);
    }
    addRow(row);
    if (!fAlone) return;
    if (const std::string intro = quest.getIntro(); !intro.empty()) addText(intro);
    if (quest.getNumRewards() == 0) return;
    addLine();
    addText(LS("quest.rewards"), 12, kPaleInk);
    for (const Ref<QuestReward>& reward : quest.getRewards()) addRow(make<QuestRewardRow>(*reward, inner()), 4);
}

void ChallengeMenu::start(int questID) {
    // A listener may let go of the card while the event is dispatched, so this reference keeps it
    // alive until close() is done.
    const Ref<ChallengeMenu> hold(this);
    dispatchEvent(QuestEvent(QuestEvent::START, 0, questID));
    close();
}

void ChallengeMenu::setPosition(Point at) { placeCard(*this, at); }

// --- rewards ---

static void celebrate(const QuestCard& card, const Quest::Rewards& rewards) {
    constexpr double kFlight = 1500;
    static const Ref<Ksound> sound = Ksound::mk("i/audio/rewards/quest_done.mp3");
    sound->play(sound.get());
    int coins = 0;
    // Only rewards of category "m" count as coins. If there are none, the sound plays without the
    // animation.
    for (const Ref<QuestReward>& reward : rewards) coins += reward->getCategory() == "m" ? reward->getCount() : 0;
    // The height is divided by the scale to get back to the card's own coordinates: 300 on screen
    // at a scale of 1.5 is 200, so the middle lies at 100.
    const Point middle = SpriteStage2d::mapCoordToGlobal(&card, {card.inner() / 2, card.height() / card.scaleY() / 2});
    if (coins) ShellAddCoinsAnimation::start(middle, coins, kFlight, ShellAddCoinsAnimation::kPathSine, 5, 80, 0.3);
}

static void showLarge(QuestCard& card, const QuestReward& thing) {
    constexpr int kSize = 96;
    auto row = make<Sprite>();
    row->addChild(make<SpriteLoader>(kSize, kSize, thing.getURL()))->setX((card.inner() - kSize) / 2);
    card.addRow(row);
}

// Rewards with the same id belong together and are taken as one. The ids 1, 1, 2 make two groups
// to choose from, while 4, 4 make one group with a single button below.
void addRewardsTo(QuestCard& card, const Quest& quest, const Callback<void(int)>& whenChosen) {
    // The callback holds its own reference to the quest, as it runs long after this function has
    // returned. The cast is needed because Ref takes a non-const pointer. Celebrating comes first,
    // since whenChosen may change the card from whose middle the coins fly.
    const Callback<void(int)> onChosen(
        &card, [&card, whenChosen, quest = Ref<Quest>(const_cast<Quest*>(&quest))](int id) {
            celebrate(card, quest->getRewardsByID(id));
            whenChosen(id);
        });
    card.addText(quest.getThanks());
    for (const Ref<QuestReward>& reward : quest.getRewards()) {
        if (!reward->getURL().empty()) showLarge(card, *reward);
    }
    std::set<int> ids;
    for (const Ref<QuestReward>& reward : quest.getRewards()) ids.insert(reward->getID());
    const bool fChoice = ids.size() > 1;
    for (int id : ids) {
        const Quest::Rewards group = quest.getRewardsByID(id);
        for (const Ref<QuestReward>& reward : group) {
            auto row = make<Sprite>();
            row->addChild(make<QuestRewardRow>(*reward, card.inner() - 80));
            // Only the first row of a group carries the button, which takes the whole group.
            if (fChoice && reward == group.front()) {
                row->addChild(
                       make<SpriteButtonText>(Kbutton::ZTStandard(), LS("quest.takereward"),
                                              Btncontrol::Function(&card, [onChosen, id] { onChosen(id); }), 74, 28))
                    ->setX(card.inner() - 74);
            }
            card.addRow(row, 4);
        }
        if (fChoice) card.addLine();
    }
    if (fChoice) return;
    // A quest without rewards is still completed through the button, with the id 0.
    const int only = ids.empty() ? 0 : *ids.begin();
    card.addButton(LS("quest.takereward"), Btncontrol::Function(&card, [onChosen, only] { onChosen(only); }));
}

ChallengeReward::ChallengeReward(Ref<Quest> quest) : QuestCard(kMenuWidth), quest_(std::move(quest)) {
    setName("challengereward");
    // quest_ is already set by the initializer list when getNPC() reads it.
    setSpeaker(getNPC(), quest_->getTitle());
    addRewardsTo(*this, *quest_, {this, &ChallengeReward::choose});
    resize();
}

int ChallengeReward::getNPC() const { return quest_->getRewarder(); }

// The choice is stored before the event goes out, so listeners find it in the quest. The card
// stays open, ready for waitForNewQuests().
void ChallengeReward::choose(int rewardID) {
    const Ref<ChallengeReward> hold(this);
    quest_->selectReward(rewardID);
    dispatchEvent(QuestEvent(QuestEvent::REWARD, rewardID, quest_->getID()));
}

void ChallengeReward::waitForNewQuests(double milliseconds, const ChallengeMenu::Quests& quests) {
    // This also removes the reward buttons, so a second choice is no longer possible.
    clearRows();
    addText(quest_->getThanks());
    for (const Ref<QuestReward>& reward : quest_->getSelectedRewards()) addRow(make<QuestRewardRow>(*reward, inner()));
    if (!quests.empty()) addText(LS("quest.more"), 13, kPaleInk);
    for (const Ref<Quest>& quest : quests) {
        const int id = quest->getID();
        addRow(make<SpriteButtonText>(
                   Kbutton::ZTStandard(), quest->getTitle(),
                   Btncontrol::Function(this,
                                        [this, id] {
                                            const Ref<ChallengeReward> hold(this);
                                            dispatchEvent(QuestEvent(QuestEvent::START, 0, id));
                                            close();
                                        }),
                   int(inner()), 32),
               6);
    }
    resize();
    // The card does not close itself here; it only dispatches "stop" when the time is up, and
    // leaves the rest to its listeners.
    Delayer::call(milliseconds, {this, [this] { dispatchEvent(Event("stop")); }});
}

void ChallengeReward::setPosition(Point at) { placeCard(*this, at); }

}  // namespace zantalia
