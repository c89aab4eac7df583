#pragma once
#include <deque>

#include "client/model/Item.h"
#include "client/protocol/Kserror.h"
#include "client/protocol/MessageHandler.h"
#include "runtime/DisplayObject.h"

namespace zantalia {

class SADLoader;

// The same egg for nest after nest: while it is on, a tap on a prepared nest buys one, and the pointer shows it.
class EggShop {
public:
    using Bought = runtime::Callback<void(const Ref<Item>&)>;
    using Failed = runtime::Callback<void()>;

    // Over the room it says what a tap buys, and for how much: a finger has no pointer to look at.
    static void enableBuyOnClick(const Ref<Item>& egg, runtime::Container* overRoom = nullptr);
    static void disableBuyOnClick();
    // False: nothing was asked for. One of the functions is called once the server has answered.
    static bool buyEgg(const Bought& onBought, const Failed& onFailed);
    // The picture of an egg; without one, of the one that is selected.
    static Ref<SADLoader> loadEggImage(const Ref<Item>& egg = nullptr, const runtime::Listener& onLoaded = nullptr);

    static inline Ref<Item> selectedEggItem_;
    static inline bool buyOnClick_ = false;

private:
    static void showCursor();
    static void onClickAnywhere(runtime::Event& event);
    static void onError(Kserror kserror);

    static inline Ref<SADLoader> eggCursor_;
    static inline Ref<runtime::DisplayObject> sign_;
};

// Buys eggs one by one on the player's own connection. The server answers in the order in which it was asked.
class FastBuyEggHelper : public MessageHandler {
public:
    struct Purchase {
        Ref<Item> egg;
        EggShop::Bought onBought;
        EggShop::Failed onFailed;
    };
    using ErrorCallback = void (*)(Kserror);

    FastBuyEggHelper();
    static void buyEgg(Purchase purchase, ErrorCallback onError);
    static void close();
    bool receivedMessage(Message& message) override;

private:
    void receivedBuyItems(const PurchaseReply& reply);
    void onLost(const std::string& connectionType);
    void fail(Kserror kserror);
    void leave();

    std::deque<Purchase> eggItems_;  // not yet answered
    ErrorCallback errorCallback_ = nullptr;
    bool canClose_ = false;
    static inline Ref<FastBuyEggHelper> instance_;
};

}  // namespace zantalia
