#include "client/slots/ziziruraz/ZizirUraz.h"

#include "client/assets/ArtLibrary.h"
#include "client/slots/DataSlotMachine.h"
#include "client/slots/ziziruraz/ZizirUrazBonusGameMobile.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/Colors.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static const std::string kSounds = "i/world/slotmachine/ziziruraz/sounds/",
                         kSisterSounds = "i/qv/world/slotmachine/ziziruraz/sounds/";

const SlotTheme& ZizirUraz::look() {
    using K = KposType;
    static const SlotTheme theme{
        .gameID = 296,
        .name = "ziziruraz",
        .displayName = "Zizir Uraz!",
        .classIcon = "SlotMachine_Icon_Sushi",
        .art = "ZizirUraz_",
        .width = 642,
        .height = 482,
        .parts = {{"Logo", "logo"}, {"Bet_UI", "tray"}, {"Jackpot_Upsell", "upsell"}},
        .classReelBackground = "ZizirUraz_Reel2",
        .dxSymbol = 94,
        .dySymbol = 85,
        .gap = 4,
        .symbols = {{&K::Scatter, "ZizirUraz_Pos_Bonus2"},
                    {&K::Jackpot, "ZizirUraz_Pos_LuckyCat2"},
                    {&K::Wild, "ZizirUraz_Pos_Sake2"},
                    {&K::Ace, "ZizirUraz_Pos_Tuna2"},
                    {&K::King, "ZizirUraz_Pos_Salmon2"},
                    {&K::Queen, "ZizirUraz_Pos_Octopus2"},
                    {&K::Jack, "ZizirUraz_Pos_Shrimp2"},
                    {&K::Ten, "ZizirUraz_Pos_Egg2"},
                    {&K::A, "ZizirUraz_Pos_Roe2"},
                    {&K::B, "ZizirUraz_Pos_CaliRoll2"},
                    {&K::C, "ZizirUraz_Pos_TunaRoll2"},
                    {&K::D, "ZizirUraz_Pos_Miso2"},
                    {&K::BonusGame, "ZizirUraz_Pos_Game"}},
        .lineColors = {0x0083FF, 0xFFFF00, 0xFFFF00, 0xAAAAAA, 0xAAAAAA, 0xFF7E62, 0xFF7E62, 0x9DFFFF, 0x9DFFFF},
        .colorOutline = Colors::VioletDeep,
        .classDialogBackground = "ZizirUraz_Dialog_Background",
        .colorDialogTitle = Colors::VioletDeep,
        .colorTitle = Colors::VioletDeep,
        .colorText = 0x000000,
        .jackpots = {10, 50, 500, 2500},
        .words = {{&K::Wild,
                   "slotmachine.paytable.wild",
                   {"slotmachine.paytable.wild.text.main", "slotmachine.paytable.wild.jackpot"}},
                  {nullptr, "slotmachine.paytable.rules", {"slotmachine.paytable.rules.text"}}},
        .fFreeSpins = false,
        .volume = 1,
        .sndSpin = kSounds + "button_press.mp3",
        .sndSpinning = kSounds + "spinning.mp3",
        .sndMusic = kSisterSounds + "music.mp3",
        .sndLockIn = kSounds + "reel_lock_in.mp3",
        .sndWin = {kSisterSounds + "max2.mp3", kSisterSounds + "max3.mp3", kSisterSounds + "max4.mp3",
                   kSisterSounds + "jackpot.mp3"}};
    return theme;
}

ZizirUraz::ZizirUraz() : ThemedMachine(look()) {
    const auto text = [](const FString& words, double size) {
        return TextHelper::buildDialogText(words, TextHelper::setFormat(size, Klocalefont::BOLD, Colors::White));
    };
    btnMaxBet_ = addButton("Max", "max", {this, [this] { pressMaxBet(); }});
    btnMaxBet_->setName("max");
    label(btnMaxBet_, text(LS("slotmachine.max"), 14));

    btnJSpin_ = addButton("SpinJ", "spin", {this, [this] { pressSpin(true); }});
    btnJSpin_->setName("jackpotSpin");
    tokensLeft_ = btnJSpin_->addChild(text(FS(""), 12));
    tokensLeft_->setTouchable(false);
    btnBuy_ = addButton("Blue", "buy", {this, [this] { onConfirmTokenBuy(); }});
    btnBuy_->setName("buyTokens");
    auto price = make<Sprite>();
    auto gem = ArtLibrary::create("Gem");
    gem->setScale(15 / gem->height());
    Layr::listH(Layr::Left, 0, {text(LS("slotmachine.tokens.buy", TOKENS_PER_GEM), 15), 2, gem, 2, text(FS("1"), 15)},
                price.get());
    Layr::alignY(Layr::Center, 8, {price->childAt(0), price->childAt(1), price->childAt(2)});
    label(btnBuy_, price);

    bonusgame_ = make<ZizirUrazBonusGameMobile>();
    const auto clip = [](const char* art) {
        auto clip = ArtLibrary::create<Clip>(art);
        clip->gotoAndStop(1);
        clip->setTouchable(false);
        clip->setY(40);
        return clip;
    };
    animationWinBig_ = clip("ZizirUraz_RiceBomb");
    animationWinHuge_ = clip("ZizirUraz_WasaBee");
    sndAnimationBigWin_ = sound(kSounds + "rice_bomb.mp3");
    sndAnimationHugeWin_ = sound(kSounds + "wasabee.mp3");
    setUIEnabled(false);
    updateUI();
}

void ZizirUraz::setUIEnabled(bool fEnabled) {
    ThemedMachine::setUIEnabled(fEnabled);
    btnMaxBet_->setFEnabled(btnSpin_->fEnabled());
}

// While he has tokens, the spin button plays for the jackpot.
void ZizirUraz::updateUI() {
    const int tokens = getJackpotTokens();
    btnJSpin_->setVisible(tokens > 0 && takesTokens());
    btnSpin_->setVisible(!btnJSpin_->visible());
    btnBuy_->setVisible(takesTokens());
    tokensLeft_->setText(tokens == 1 ? LS("slotmachine.tokens.one") : LS("slotmachine.tokens.left", tokens));
    constexpr double kPlate = 110, kMargin = 7;
    const Point size = ArtLibrary::size("ZizirUraz_Btn_SpinJ_Default");
    tokensLeft_->setScale(1);
    TextHelper::scaleToSize(*tokensLeft_, kPlate - 2 * kMargin);  // beside its plate a digit can't be seen
    tokensLeft_->setPosition((size.x - tokensLeft_->width()) / 2, size.y / 2);
}

// By the longest line.
void ZizirUraz::playWinSound(double) {
    if (maxPayoutLength_ >= 2 && maxPayoutLength_ <= 5) sndWin_[std::size_t(maxPayoutLength_) - 2]->play();
}

void ZizirUraz::onChipAnimationComplete(double winnings) {
    const bool fHuge = winnings >= double(HUGE_WIN) * getBet();
    if (!fHuge && winnings < double(BIG_WIN) * getBet()) return;
    const auto start = [this, fHuge] {
        const Ref<Clip>& clip = addChild(fHuge ? animationWinHuge_ : animationWinBig_);
        ClipHelper::playRealtime(
            clip.get(), 1, clip->totalFrames(), 24, {}, {clip, [clip = clip.get()] { clip->removeFromParent(); }});
        (fHuge ? sndAnimationHugeWin_ : sndAnimationBigWin_)->play();
    };
    clip_ = Delayer::call(1000, {this, start});  // once the coins have been counted
}

void ZizirUraz::stopAllAnimation() {
    ThemedMachine::stopAllAnimation();
    if (clip_) clip_->cancel();
    for (const Ref<Clip>& clip : {animationWinBig_, animationWinHuge_}) {
        ClipHelper::stopRealtime(clip.get());
        clip->removeFromParent();
    }
    sndAnimationBigWin_->stop();
    sndAnimationHugeWin_->stop();
}

static const DataSlotMachine::Entry<ZizirUraz> kZizirUrazMachine("ziziruraz");

}  // namespace zantalia
