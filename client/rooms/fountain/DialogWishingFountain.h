#pragma once
#include "client/rooms/fountain/SMessengerKV.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/SpriteSlider.h"
#include "client/world/RoomObject.h"
#include "client/world/WorldClientInterface.h"

namespace zantalia {

// What the player sees before he throws coins: how long he may, what he can win, and how much he throws.
class FountainForm : public runtime::Sprite {
public:
    explicit FountainForm(const LotteryStatus& status);

    int getCoins() const { return coins_; }

private:
    void addCountdown(const LotteryStatus& status);
    void addPrizes();
    void addSlider();
    void addBought(const LotteryStatus& status);
    void onSlide();

    const double most_;
    int coins_ = 0;
    Ref<SpriteSlider> slider_;
    Ref<LocaleTextField> amount_;
};

class DialogWishingFountain : public DialogMessageBox {
public:
    DialogWishingFountain(Ref<ParamsLotteryStatus> status, Ref<RoomObject> splash, Ref<WorldClientInterface> world);

    runtime::Callback<void(int)> onThrown;  // how many coins
    runtime::Callback<void()> onUnheard;    // nobody knows whether they lie in the water
    runtime::Callback<void()> onAgain;      // he has another wish

private:
    struct Content;
    DialogWishingFountain(Ref<ParamsLotteryStatus> status, Ref<RoomObject> splash, Ref<WorldClientInterface> world,
                          Content content);
    static Content contentFor(const LotteryStatus& status);

    void enableWish();  // for a coin at least
    void onWish();
    void throwCoins();
    void onBought(ParamsBuyLotteryTickets* result);
    void showTickets(int coins);

    Ref<ParamsLotteryStatus> status_;
    Ref<RoomObject> splash_;
    Ref<WorldClientInterface> world_;
    Ref<FountainForm> form_;
    Ref<DialogWishingFountain> keep_;  // while it is closed and a wish is on its way
};

// After the splash.
class DialogReceivedBuyTickets : public DialogMessageBox {
public:
    DialogReceivedBuyTickets(int coins, int tickets, Dlbs buttons);
};

}  // namespace zantalia
