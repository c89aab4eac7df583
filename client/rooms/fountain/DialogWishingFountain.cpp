#include "client/rooms/fountain/DialogWishingFountain.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/core/text/StringUtils.h"
#include "client/core/time/Delayer.h"
#include "client/core/time/Time.h"
#include "client/model/Mcache.h"
#include "client/model/Pcache.h"
#include "client/rooms/addons/Soho.h"
#include "client/signin/HelperLoginData.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Kmoneylock.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"
#include "client/ui/prizePicture.h"
#include "runtime/Clock.h"

namespace zantalia {

using runtime::make;
using runtime::Sprite;
using runtime::TextFormat;

static constexpr double kFormWidth = 418, kFormHeight = 318;

static double coinsOfMe() {
    const Player* me = Pcache::playerMe();
    return me ? me->money.toNumber() : 0;
}

static TextFormat formText(double size, std::uint32_t color = Colors::Ink) {
    return {.font = Klocalefont::BLACK, .size = size, .color = color};
}

static Ref<LocaleTextField> addText(Sprite& parent, const FString& text, double size, double xMiddle, double y) {
    auto field = parent.addChild(TextHelper::buildDialogText(text, formText(size)));
    field->setPosition(xMiddle - field->width() / 2, y);
    return field;
}

static void addPanel(Sprite& form, double x, double y, double width, double height) {
    DrawUtils::fillRoundRect(form.graphics(), x, y, width, height, Colors::VioletLight, 16, 0.16);
}

// --- the form ---

static double mostToThrow() {
    constexpr double kShare = 0.05, kMost = 2e9;
    return std::min(kShare * coinsOfMe(), kMost);
}

FountainForm::FountainForm(const LotteryStatus& status) : most_(mostToThrow()) {
    graphics().beginFill(0, 0);
    graphics().drawRect(0, 0, kFormWidth, kFormHeight);
    addCountdown(status);
    addPrizes();
    addBought(status);
    addSlider();
}

void FountainForm::addCountdown(const LotteryStatus& status) {
    constexpr double kHalf = (kFormWidth - 4) / 2, kHeight = 60;
    addPanel(*this, 0, 0, kHalf, kHeight);
    addPanel(*this, kHalf + 4, 0, kHalf, kHeight);
    addText(*this, LS("lottery.soho.countdown"), 13, kHalf / 2, 6);
    addText(*this, FString(Time::formatTimeLeft(status.getMillisecondsLeft(), false)), 20, kHalf / 2, 26);
    addText(*this, LS("lottery.soho.coin_total"), 13, kFormWidth - kHalf / 2, 6);
    auto coin = addChild(ArtLibrary::create("Coin_Med"));
    coin->setPosition(kFormWidth - kHalf + 56, 28);
}

void FountainForm::addBought(const LotteryStatus& status) {
    constexpr double kWidest = 130;
    const FString coins(StringUtils::formatInteger(status.coinTotalBought));
    auto bought = addChild(TextHelper::buildDialogText(coins, formText(20)));
    TextHelper::scaleToSize(*bought, kWidest);
    bought->setPosition(kFormWidth - 116, 26);
}

// Each with its picture above its name, as soon as that is there.
static void addPrize(Sprite& form, const std::string& url, const FString& name, double xMiddle, double y) {
    constexpr int kSize = 76;
    auto picture = form.addChild(prizePicture(url, kSize));
    picture->setPosition(xMiddle - kSize / 2.0, y);
    addText(form, name, 13, xMiddle, y + kSize + 2);
}

void FountainForm::addPrizes() {
    constexpr double kTop = 64, kHeight = 150;
    addPanel(*this, 0, kTop, kFormWidth, kHeight);
    addText(*this, LS("lottery.soho.win"), 14, kFormWidth / 2, kTop + 6);
    addText(*this, LS("lottery.soho.or"), 14, kFormWidth / 2, kTop + 64);
    addText(*this, LS("lottery.soho.plus"), 13, kFormWidth / 2, kTop + kHeight - 22);
    addPrize(*this, Interface::imagePathOffset() + "i/world/districts/soho/coin_pile.svg", LS("lottery.soho.coins"),
             kFormWidth * 0.76, kTop + 26);
    Mcache::getItemInfo({Soho::itemidFountainPet},
                        {this, [this](ParamsGetItemInfo* answer) {
                             const Ref<Item> pet = answer ? answer->item() : nullptr;
                             if (!pet) return;
                             addPrize(*this, pet->getInventoryImageURL(), pet->getName(), kFormWidth * 0.24, kTop + 26);
                         }});
}

void FountainForm::addSlider() {
    constexpr double kTop = 218, kHeight = 100;
    addPanel(*this, 0, kTop, kFormWidth, kHeight);
    addText(*this, LS("lottery.soho.throw"), 14, kFormWidth / 2, kTop + 6);
    slider_ = addChild(make<SpriteSlider>());
    slider_->setScale(1.4);
    slider_->resetValue(0);
    slider_->setPosition(30, kTop + 42);
    slider_->listen("change", this, &FountainForm::onSlide);
    auto coin = addChild(ArtLibrary::create("Coin_Big"));
    coin->setScale(0.8);
    coin->setPosition(slider_->x() + slider_->width() + 14, kTop + 36);
    amount_ = addChild(TextHelper::buildDialogText(FString("0"), formText(22)));
    amount_->setPosition(coin->x() + coin->width() + 8, kTop + 42);
}

void FountainForm::onSlide() {
    constexpr double kWidest = 94;
    coins_ = int(slider_->getValue() * most_);
    amount_->setScale(1);
    amount_->setText(StringUtils::formatInteger(coins_));
    if (amount_->width() > kWidest) amount_->setScale(kWidest / amount_->width());
    dispatchEvent(runtime::Event("change"));
}

// --- the dialog ---

struct DialogWishingFountain::Content {
    const char* refusal;  // or the form
    Ref<FountainForm> form;

    DialogRows rows() const { return refusal ? DialogRows(LS(refusal, LotteryStatus::kLeastCoins)) : DialogRows{form}; }
    Dlbs buttons() const {
        if (refusal) return {createDlbClose()};
        return {make<Dlb>(LS("lottery.soho.wish"), nullptr, false), createDlbClose()};
    }
};

DialogWishingFountain::Content DialogWishingFountain::contentFor(const LotteryStatus& status) {
    const Player* me = Pcache::playerMe();
    if (status.fClosed && me && !me->canGamble()) {  // unless he has said his age since then
        return {HelperLoginData::canBeSaved(*me) ? "lottery.soho.closed.guest" : "lottery.soho.closed", nullptr};
    }
    if (!status.isOpen()) return {"lottery.soho.too_late", nullptr};
    if (coinsOfMe() < LotteryStatus::kLeastCoins) return {"lottery.soho.not_enough", nullptr};
    return {nullptr, make<FountainForm>(status)};
}

DialogWishingFountain::DialogWishingFountain(Ref<ParamsLotteryStatus> status, Ref<RoomObject> splash,
                                             Ref<WorldClientInterface> world)
    : DialogWishingFountain(status, std::move(splash), std::move(world), contentFor(*status)) {}

DialogWishingFountain::DialogWishingFountain(Ref<ParamsLotteryStatus> status, Ref<RoomObject> splash,
                                             Ref<WorldClientInterface> world, Content content)
    : DialogMessageBox(LS("lottery.soho.fountain"), content.rows(), content.buttons(), 450),
      status_(std::move(status)),
      splash_(std::move(splash)),
      world_(std::move(world)),
      form_(content.form) {
    if (!form_) return;
    rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, &DialogWishingFountain::onWish);
    form_->listen("change", this, &DialogWishingFountain::enableWish);
    enableWish();
}

void DialogWishingFountain::enableWish() {
    if (rgdlb[0]->button) rgdlb[0]->button->setFEnabled(form_->getCoins() > 0);
}

void DialogWishingFountain::onWish() {
    if (form_->getCoins() == 0) return;
    const int coins = form_->getCoins();
    ask(LS("dialog.title_confirm"),
        coins == 1 ? LS("lottery.soho.confirm.one") : LS("lottery.soho.confirm", StringUtils::formatInteger(coins)),
        {this, &DialogWishingFountain::throwCoins}, this);
}

void DialogWishingFountain::throwCoins() {
    if (form_->getCoins() > coinsOfMe()) {
        inform(LS("dialog.title_error"), LS("lottery.soho.error.coin"));
        return;
    }
    keep_ = Ref<DialogWishingFountain>(this);  // until the wish is over
    close();
    Kmoneylock::WishingFountain.lock();
    SMessengerKV::buyLotteryTickets(form_->getCoins(), Klotto::WishFountain, {this, &DialogWishingFountain::onBought});
}

void DialogWishingFountain::onBought(ParamsBuyLotteryTickets* result) {
    if (!result || !result->kserror.fSuccess()) {
        const auto keep = std::exchange(keep_, nullptr);
        Kmoneylock::WishingFountain.unlock();
        if (!result) {
            WaitBox::tell(WaitBox::End::ConnectionLost);
            return onUnheard();
        }
        const Kserror why = result->kserror;
        inform(LS("dialog.title_error"),
               LS(why == Kserror::TooLate                 ? "lottery.soho.too_late"
                  : why == Kserror::InsufficientPrivilege ? "lottery.soho.closed"
                                                          : "lottery.soho.error.coin"));
        return;
    }
    status_->coinTotalBought += result->coinTotal;
    if (onThrown) onThrown(result->coinTotal);
    if (splash_) splash_->playAnimation();
    world_->playSound("sound_splash");
    constexpr double kSplash = 2000;
    Delayer::call(kSplash, {this, [this, coins = result->coinTotal] { showTickets(coins); }});
}

void DialogWishingFountain::showTickets(int coins) {
    Kmoneylock::WishingFountain.unlock();
    Dlbs buttons{createDlbClose()};
    if (splash_ && splash_->stage()) {  // he is still there
        const Dlb::Function again(this, [this](EventDlbClick&) { onAgain(); });
        buttons.insert(buttons.begin(), make<Dlb>(LS("lottery.soho.again"), again));
    }
    auto received = make<DialogReceivedBuyTickets>(coins, status_->coinTotalBought, std::move(buttons));
    received->listen("close", this, [this] { keep_ = nullptr; });
    received->showModal();
}

DialogReceivedBuyTickets::DialogReceivedBuyTickets(int coins, int tickets, Dlbs buttons)
    : DialogMessageBox(
          LS("lottery.soho.received.title"),
          LS(coins == 1 ? "lottery.soho.received.one" : "lottery.soho.received.text", StringUtils::formatInteger(coins),
             StringUtils::formatInteger(tickets)),
          std::move(buttons)) {}

}  // namespace zantalia
