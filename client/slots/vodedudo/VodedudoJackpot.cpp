#include "client/slots/vodedudo/VodedudoJackpot.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/slots/DataSlotMachine.h"
#include "client/slots/SlotMachineSpinOverlay.h"
#include "client/slots/vodedudo/VodedudoBonusGame.h"
#include "client/slots/vodedudo/VodedudoBonusSafeCracker.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

const SlotTheme& VodedudoJackpot::look() {
    using K = KposType;
    static const std::string sounds = "i/world/slotmachine/vodedudo/sounds/";
    static const SlotTheme theme{
        .gameID = 304,
        .name = "vodedudo",
        .displayName = "Vodedudo Jackpot",
        .classIcon = "SlotMachine_Icon_Vodedudo",
        .art = "Vodedudo_",
        .width = 695,
        .height = 522,
        .parts = {},
        .classReelBackground = "Vodedudo_Reel_Background_2",
        .dxSymbol = 96,
        .dySymbol = 86,
        .gap = 7,
        .symbols = {{&K::Scatter, "Vodedudo_Pos_Scatter"},
                    {&K::Jackpot, "Vodedudo_Pos_Jackpot"},
                    {&K::Wild, "Vodedudo_Pos_Wild"},
                    {&K::DoubleWild, "Vodedudo_Pos_Wild"},
                    {&K::Ace, "Vodedudo_Pos_RingRed2"},
                    {&K::King, "Vodedudo_Pos_RingGreen"},
                    {&K::Queen, "Vodedudo_Pos_RingBlue2"},
                    {&K::Jack, "Vodedudo_Pos_RingPurple"},
                    {&K::Ten, "Vodedudo_Pos_RingYellow"},
                    {&K::A, "Vodedudo_Pos_Crown2"},
                    {&K::B, "Vodedudo_Pos_Necklace"},
                    {&K::C, "Vodedudo_Pos_Bracelet"},
                    {&K::D, "Vodedudo_Pos_Earrings"},
                    {&K::Retention, "Vodedudo_Pos_Retention"},
                    {&K::BonusGame, "Vodedudo_Pos_Bonus"}},
        .lineColors = {0xD4C900, 0x0D8899, 0x038A4B, 0x92068B, 0xDC1E09, 0x92068B, 0x038A4B, 0x0D8899, 0xD4C900},
        .classDialogBackground = "Vodedudo_Dialog_Box",
        .colorDialogTitle = 0x33CCCC,
        .colorTitle = 0xAAE7E7,
        .colorText = 0xFFFFFF,
        .jackpots = {20, 100, 400, 2000},
        .words = {{&K::Wild,
                   "slotmachine.paytable.wild",
                   {"slotmachine.paytable.wild.text.main", "slotmachine.paytable.wild.jackpot",
                    "slotmachine.paytable.wild.bonusgame", "slotmachine.paytable.wild.scatter"}},
                  {&K::BonusGame, "slotmachine.paytable.bonusgame", {"slotmachine.paytable.bonusgame.vodedudo"}},
                  {&K::Retention,
                   "slotmachine.paytable.scatter",
                   {"slotmachine.paytable.scatter.safecracker"},
                   SlotMachineDetails::kPearlsForSafe},
                  {nullptr, "slotmachine.paytable.rules", {"slotmachine.paytable.rules.text.bonus"}}},
        .fFreeSpins = true,
        .volume = 0.5,
        .sndSpin = sounds + "spin_button.mp3",
        .sndSpinning = sounds + "jj_spin.mp3",
        .sndMusic = sounds + "music.mp3",
        .sndLockIn = sounds + "jj_no_match.mp3",
        .sndWin = {sounds + "win_small.mp3", sounds + "win_medium.mp3", sounds + "win_large.mp3"},
        .sndBonus = {sounds + "jj_bonus_1.mp3", sounds + "jj_bonus_2.mp3", sounds + "jj_bonus_3.mp3"},
        .sndRBMeter = sounds + "jj_rb_meter.mp3",
        .sndRBEarned = sounds + "jj_rb_earned.mp3"};
    return theme;
}

VodedudoJackpot::VodedudoJackpot() : ThemedMachine(look()) {
    btnJSpin_ = addButton("SpinJ", "jackpot", {this, [this] { pressSpin(true); }});
    btnJSpin_->setName("jackpotSpin");
    tokensLeft_ = btnJSpin_->addChild(
        TextHelper::buildDialogText(FS(""), TextHelper::setFormat(13, Klocalefont::BOLD, 0xFFFF00)));
    tokensLeft_->setTouchable(false);
    btnBuy_ = addButton("JackpotBuy", "jackpot", {this, [this] { onConfirmTokenBuy(); }});
    btnBuy_->setName("buyTokens");

    spinOverlay_ = make<SlotMachineSpinOverlay>("Vodedudo_Spin_overlay");
    spinOverlay_->setY(427);
    bonusgame_ = make<VodedudoBonusGame>();
    lotteryBonusGame_ = make<VodedudoBonusSafeCracker>();
    setUIEnabled(false);
    updateUI();
}

// The button that sells tokens becomes the one that plays them.
void VodedudoJackpot::updateUI() {
    const int tokens = getJackpotTokens();
    btnJSpin_->setVisible(tokens > 0 && takesTokens());
    btnBuy_->setVisible(tokens == 0 && takesTokens());
    SpriteHelper::getByName(background(), "jackpotWell")->setVisible(takesTokens());
    tokensLeft_->setText(FS(std::to_string(tokens)));
    constexpr double kMiddleOfPlate = 45;
    const Point size = ArtLibrary::size("Vodedudo_Btn_SpinJ_Default");
    tokensLeft_->setPosition((size.x - tokensLeft_->width()) / 2, kMiddleOfPlate - tokensLeft_->height() / 2);
}

void VodedudoJackpot::playWinSound(double winnings) {
    const double times = winnings / getBet();
    sndWin_[times >= 100 ? 2 : times >= 20 ? 1 : 0]->play();
}

void VodedudoJackpot::setRetentionBonus(int count) {
    auto* meter = SpriteHelper::getByName<Clip>(background(), "VodedUdo_Pearls");
    if (!meter) return;
    const int full = SlotMachineDetails::kPearlsForSafe, empty = 1;
    meter->gotoAndStop(empty + std::clamp(count, 0, full) * (meter->totalFrames() - empty) / full);
}

static const DataSlotMachine::Entry<VodedudoJackpot> kVodedudoJackpotMachine("vodedudo");

}  // namespace zantalia
