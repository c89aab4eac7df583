#pragma once
#include "runtime/Sprite.h"

namespace zantalia {

class Player;

using runtime::Ref;

// The door to everything that is sold for money: holds the payment center, or the older wizard, and opens it on a tab.
// There is one for the player's own purchases, which stays; presents get one of their own.
class DialogPayment : public runtime::Sprite {
public:
    static constexpr int ktabResidency = 0, ktabGems = 1, ktabDevuZavi = 2, ktabNone = -1;

    // Before the first purchase: what takes a while to load.
    static void init();
    // On top of everything. Returns what is shown.
    static Ref<runtime::DisplayObject> showModal(int ktab = ktabNone, const Player* playerGiftPayment = nullptr,
                                                 bool fIgnoreCountryOverride = false);
    static Ref<runtime::DisplayObject> showWithIgnoreCountry(
        bool fIgnoreCountryOverride = false, int ktab = ktabResidency, const Player* playerGiftPayment = nullptr) {
        return showModal(ktab, playerGiftPayment, fIgnoreCountryOverride);
    }
    static void close();
    static void notifyServerOfGemUpdate();
    static bool fPlayerSavedCC();

    explicit DialogPayment(const Player* playerGiftPayment = nullptr, bool fIgnoreCountryOverride = false);
    void setTab(int ktab);

private:
    void onModule(const Ref<runtime::DisplayObject>& module);

    Ref<runtime::DisplayObject> module_;
    int ktab_ = ktabNone;
};

// What the dialog wants of a module besides its event "close".
class IPaymentModule {
public:
    virtual ~IPaymentModule() = default;
    virtual void setTab(const std::string& name) = 0;  // "resident", "gems" or "devuzavi"
};

}  // namespace zantalia
