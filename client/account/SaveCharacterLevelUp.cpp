// What a new level brings in the sister world, shown with some ceremony. Then a guest can save what he has.
#include "client/account/SaveCharacter.h"
#include "client/ads/HelperAdPixels.h"
#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/catalog/CasinoGame.h"
#include "client/core/audio/Ksound.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/text/StringUtils.h"
#include "client/core/time/Delayer.h"
#include "client/core/tweening/Tweener.h"
#include "client/model/CacheGames.h"
#include "client/model/Pcache.h"
#include "client/protocol/PlainMessages.h"
#include "client/protocol/Sreq.h"
#include "client/shell/social/SocialHelper.h"
#include "client/shell/social/SocialShare.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Kmoneylock.h"
#include "client/ui/MoneyMeUI.h"
#include "client/ui/Palette.h"
#include "client/ui/ShellAddCoinsAnimation.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "client/ui/WaitBox.h"

namespace zantalia {

using namespace runtime;

// A class of its own instead of an alias, because the header declares it forward and an alias
// can't be declared that way.
class SretvalLevelUpDazmora : public SretvalOf<CoinsOfLevel> {
    using SretvalOf::SretvalOf;
};
class SreqLevelUpDazmora : public SreqFor<SretvalLevelUpDazmora> {
public:
    // The level asked for is the one being reached, not the one the player still has in Pcache.
    explicit SreqLevelUpDazmora(int level) : SreqFor(MsgTag::kTagMessageLevelUp, Ksocket::Info) {
        write(LevelUpWish(level));
    }
};

// Stands in for the amount until onLevelup puts the number there.
static constexpr const char* kMysteryCoins = "? ? ? ? ?";
// addGameFrames and showGames both count with kFrame, which keeps each icon in the middle of its
// frame.
static constexpr double kFrame = 184, kFade = 300;

// --- before the server has answered ---

void SaveCharacter::prepareLevelUp() {
    // Taken before anything else: a second after the news, onLevelup adds the coins to the counter
    // only if this lock is still held.
    Kmoneylock::DazmoraLevelUp.lock(this);
    levelUpTo = Pcache::playerMe()->level + 1;
    constexpr double kSmaller = 0.92;
    setScale(kSmaller);
    setPanelText("labelTitle", "label", LS("save_character.labelTitle.levelUp", levelUpTo))
        ->setTextColor(Colors::Cream);
    // showPanels passes over the title, so it has to be made visible by hand.
    part("labelTitle")->setVisible(true);
    labelLevel_ = setPanelText("boxLevelUp", "labelHeader", LS("save_character.labelTitle.levelUpWait", levelUpTo));
    labelCoins_ = setPanelText("boxLevelUp", "labelCoins", FS(std::string(kMysteryCoins) + " ?"));
    // Has to follow the line that sets labelCoins_, since showCoins uses that field without a
    // check.
    showCoins(false);
    showPanels({"boxLevelUp"});
    Ksound::mk("i/qv/world/level-up/level_up_cue.mp3")->play(this);
    // The request waits for the list of games, because onPreparedLevelUp looks the unlocked ones
    // up by id. If the wait for the answer fails, the card raises "close" and nothing of the new
    // level is shown.
    CacheGames::ensure({this, [this](const std::vector<int>&) {
                            const auto gone = [this](WaitBox::End) { dispatchEvent(Event("close")); };
                            WaitBox::send(make<SreqLevelUpDazmora>(levelUpTo),
                                          {this, &SaveCharacter::onPreparedLevelUp}, {.failed = {this, gone}});
                        }});
}

void SaveCharacter::showCoins(bool fVisible) {
    for (const char* name : {"coinStack", "coinImage"}) part(name)->setVisible(fVisible);
    labelCoins_->setVisible(fVisible);
}

// Gathers what the answer brings, builds the rest of the card around it and tells the news in the
// same call. initLevelUp must come before onLevelup, which writes into bubble_ and enables the
// buttons made there.
void SaveCharacter::onPreparedLevelUp(SretvalLevelUpDazmora& retval) {
    constexpr int kLevelOfTwo = 16;
    HelperAdPixels::run(Interface::userID());
    // Parked on the player until onLevelup reads the amount and clears it.
    Pcache::playerMe()->coinEarnedForLevel = retval.coins;
    for (const AboutGame& game : retval.games) {
        // An id without a game here is skipped, so the layout and the texts count the games found:
        // with three ids and one unknown, two frames are drawn and the text is the one for several
        // games.
        if (CasinoGame* opened = CasinoGame::getCasinoGameByID(game.gameID)) rgcasinogameToUnlock.push_back(opened);
    }
    // At this level only the first two games are kept, in the order of the answer; fewer than
    // three stay as they are.
    if (levelUpTo == kLevelOfTwo && rgcasinogameToUnlock.size() > 2) rgcasinogameToUnlock.resize(2);
    if (rgcasinogameToUnlock.empty()) {
        // Without games the coins themselves are the prize, and onLevelup lets them fly from this
        // stack.
        showCoins(true);
    } else {
        addGameFrames();
    }
    makeUI();
    initLevelUp();
    onLevelup();
}

// --- everything there, and nothing told yet ---

void SaveCharacter::addGameFrames() {
    // Up to two games stand in one column, more in two. From five on the gap shrinks from 20 to
    // 10.
    const int count = int(rgcasinogameToUnlock.size()), columns = count > 2 ? 2 : 1;
    const double gap = count > 4 ? 10 : 20, step = kFrame + gap;
    gameGrid_ = dynamic_cast<Container&>(*part("boxLevelUp")).addChild(make<Sprite>());
    for (int i = 0; i < count; ++i) {
        // A last row that isn't full is centred. With three games the step is 204 and row 1 holds
        // one frame, so it moves right by (2 - 1) * 204 / 2 = 102 and lands at 102, 204.
        const int row = i / columns, inRow = std::min(columns, count - row * columns);
        auto frame = gameGrid_->addChild(make<Sprite>());
        frame->graphics().lineStyle(2, Palette::here(Colors::Violet), 0.7);
        frame->graphics().drawRoundRect(0, 0, kFrame, kFrame, 20, 20);
        auto mark = frame->addChild(
            TextHelper::buildDialogText(FS("?"), TextHelper::setFormat(60, Klocalefont::BOLD, Colors::Cream)));
        mark->setPosition((kFrame - mark->width()) / 2, (kFrame - mark->height()) / 2);
        frame->setPosition((i % columns) * step + (columns - inRow) * step / 2, row * step);
        // The dark ground is painted on the grid and not on the frame, because showGames fades the
        // frame out and the ground has to remain behind the icon.
        DrawUtils::fillRoundRect(gameGrid_->graphics(), frame->x(), frame->y(), kFrame, kFrame, Colors::Ink, 20);
    }
    constexpr Rect kArea{90, 150, 400, 240};
    // Shrinks the grid until it fits the area in both directions; only a single frame may grow.
    // Leaving the outline aside, one frame gets 1.25 and is 230 high, while two in a column are
    // 388 high and get 240 / 388, about 0.62.
    const double scale =
        std::min({count == 1 ? 1.25 : 1.0, kArea.width / gameGrid_->width(), kArea.height / gameGrid_->height()});
    gameGrid_->setScale(scale);
    // The size is read again here, after scaling, so that the grid is centred as it will be seen.
    gameGrid_->setPosition(
        kArea.x + (kArea.width - gameGrid_->width()) / 2, kArea.y + (kArea.height - gameGrid_->height()) / 2);
}

void SaveCharacter::initLevelUp() {
    const std::size_t count = rgcasinogameToUnlock.size();
    labelLevel_->setText(LS(
        count == 0   ? "save_character.levelUp.coinsOnly"
        : count == 1 ? "save_character.levelUp.gameUnlocked"
                     : "save_character.levelUp.gamesUnlocked",
        levelUpTo));
    // With games the amount stays hidden in the bubble, and onLevelup sets the same text again
    // with the number. Without games the other bubble is used and its text doesn't change.
    bubble_ =
        count
            ? setPanelText("bubbleWelcome", "label", LS("save_character.bubbleLevelUp", levelUpTo, kMysteryCoins), true)
            : setPanelText("bubbleBenefits", "label", LS("save_character.bubbleLevelUp.coinsOnly", levelUpTo));
    const auto close = [this] { dispatchEvent(Event("close")); };
    // A guest may leave without saving or go on to the form. A registered player can share, if he
    // is connected, or continue.
    if (Pcache::playerMe()->isGuest) {
        addLevelButton(Kbutton::Clear(), "save_character.button.levelUp.NoSave", close);
        addLevelButton(Kbutton::BigOrange(), "save_character.button.levelUp.Save", [this] { onLevelUpSave(); });
    } else {
        if (SocialHelper::isConnected()) {
            addLevelButton(Kbutton::BigBlue(), "share.facebook.full", [this] { onFacebookShare(); });
        }
        addLevelButton(Kbutton::BigOrange(), "save_character.button.levelUp.Coninue", close);
    }
    // Centres the row in a width of 580, with buttons 200 wide and 20 apart: two start at 80 and
    // 300, a single one at 190. Either branch above adds at least one button, which the unsigned
    // size() - 1 relies on.
    double x = (580 - 200 * double(levelButtons_.size()) - 20 * double(levelButtons_.size() - 1)) / 2;
    for (const auto& button : levelButtons_) {
        button->setPosition(x, 402);
        x += 220;
    }
    // Disabled like the level buttons, and onLevelup enables them together.
    close_->setFEnabled(false);
    showPanels({"boxLevelUp", count ? "bubbleWelcome" : "bubbleBenefits"});
}

// Buttons stand from left to right in the order of these calls, and each is dead until onLevelup
// enables it.
void SaveCharacter::addLevelButton(const Ref<Kbutton>& skin, const char* key, std::function<void()> click) {
    const Ref<Kbutton> large = skin->clone();  // the card is shown smaller than it is
    large->textformat->size = 24;
    auto button = make<SpriteButtonText>(large, LS(key), Btncontrol::Function(this, std::move(click)), 200, 56);
    button->setFEnabled(false);
    dynamic_cast<Container&>(*part("boxLevelUp")).addChild(button);
    levelButtons_.push_back(button);
}

// --- the news ---

void SaveCharacter::onLevelup() {
    Player& me = *Pcache::playerMe();
    // Read before the field is cleared below; the delayed call carries its own copy.
    const int coins = int(me.coinEarnedForLevel.toNumber());
    const std::string amount = StringUtils::formatInteger(coins);
    Ksound::mk("i/qv/world/level-up/level_up_award.mp3")->play(this);
    const bool fGames = !rgcasinogameToUnlock.empty();
    // The coins fly from the middle of whatever tells of them, measured on the stage because the
    // card itself is scaled.
    const Rect from = part(fGames ? "bubbleWelcome" : "coinStack")->bounds(stage2d());
    ShellAddCoinsAnimation::start(
        {from.x + from.width / 2, from.y + from.height / 2}, 100, 1000,
        fGames ? ShellAddCoinsAnimation::kPathLinear : ShellAddCoinsAnimation::kPathSineRandom, 2, 60, fGames ? 1 : 1.8,
        20);
    if (fGames) {
        bubble_->setText(LS("save_character.bubbleLevelUp", levelUpTo, amount));
        showGames();
    } else {
        labelCoins_->setText(FS(amount));
    }
    Delayer::call(1000, {this, [coins] {
                             // The lock may have gone during that second, and then the counter is
                             // left as it is.
                             if (Kmoneylock::fLockedBy(Kmoneylock::DazmoraLevelUp)) {
                                 MoneyMeUI::coin().addValue(&Kmoneylock::DazmoraLevelUp, coins);
                             }
                         }});
    for (const auto& button : levelButtons_) button->setFEnabled(true);
    close_->setFEnabled(true);
    // What has been told is cleared from the player. This card's own list of games stays, since
    // the frames and icons were made from it.
    me.coinEarnedForLevel = Long();
    me.rgcasinoameUnlockedForLevel.clear();
}

void SaveCharacter::showGames() {
    for (std::size_t i = 0; i < rgcasinogameToUnlock.size(); ++i) {
        // Only the frames were added to the grid before, and the icons go in behind them, so child
        // i is still frame i in every round.
        const Ref<DisplayObject> frame(gameGrid_->childAt(int(i)));
        // Run at once and also handed to makeIcon, so it may work on the same icon twice. The
        // middle was copied beforehand, so both runs aim at the same point: 92, 92 for a frame at
        // 0, 0, with at most 160 each way.
        const auto fit = [at = Point{frame->x() + kFrame / 2, frame->y() + kFrame / 2}](const Ref<Sprite>& icon) {
            constexpr double kMost = kFrame - 24;
            SpriteHelper::scaleToFit(*icon, kMost, kMost, true);
            SpriteHelper::centerUsingImageBounds(*icon, at.x, at.y);
        };
        auto icon = gameGrid_->addChild(rgcasinogameToUnlock[i]->makeIcon({this, fit}));
        fit(icon);
        // Icon and frame fade over the same time, so the question mark gives way to the picture.
        Tweener::mk(nullptr, icon.get(), kFade)->tweenFromTo("alpha", 0, 1)->start();
        Tweener::mk(nullptr, frame.get(), kFade)->tweenTo("alpha", 0)->start();
    }
}

void SaveCharacter::onFacebookShare() {
    // Sharing is the first button added for a registered player, so front() is the one that was
    // clicked. It goes away and the place of the other stays.
    levelButtons_.front()->setVisible(false);
    SocialShare::shareLevelUp(1);
}

void SaveCharacter::onLevelUpSave() {
    // There is no grid when the level brought coins only.
    if (gameGrid_) gameGrid_->setVisible(false);
    // emailState is shared with the ordinary way in, and showPanels wouldn't hide the title.
    part("labelTitle")->setVisible(false);
    emailState();
}

}  // namespace zantalia
