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
    // Begins anew with what the player has now.
    void reset(const LotteryStatus& status);

private:
    void addCountdown(const LotteryStatus& status);
    void addPrizes();
    void addSlider();
    void showBought(int coins);
    void onSlide();

    double most_ = 0;
    int coins_ = 0;
    Ref<SpriteSlider> slider_;
    Ref<LocaleTextField> amount_, bought_;
};

class DialogWishingFountain : public DialogMessageBox {
public:
    DialogWishingFountain(Ref<ParamsLotteryStatus> status, Ref<RoomObject> splash, Ref<WorldClientInterface> world);

    runtime::Callback<void(int)> onThrown;  // how many coins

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
    void wishAgain();

    Ref<ParamsLotteryStatus> status_;
    Ref<RoomObject> splash_;
    Ref<WorldClientInterface> world_;
    Ref<FountainForm> form_;
    Ref<DialogWishingFountain> keep_;  // while it is closed and a wish is on its way
};

// After the splash.
class DialogReceivedBuyTickets : public DialogMessageBox {
public:
    DialogReceivedBuyTickets(int coins, int tickets, const Ref<Dlb>& again);
};

}  // namespace zantalia
