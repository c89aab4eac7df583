#pragma once
#include "client/core/localization/LString.h"
#include "client/model/CacheInventory.h"
#include "client/model/Item.h"
#include "client/model/Kinventory.h"
#include "client/model/KshoppingMethod.h"
#include "client/protocol/Kserror.h"
#include "client/shopping/Kgift.h"
#include "runtime/EventDispatcher.h"

namespace zantalia {

class WaitBox;
class EventBuyItems;
class MessageHandlerBuyItem;

// The server answered a purchase. Only with success was something bought.
class EventBuyItemComplete : public runtime::Event {
public:
    static constexpr char BUY_ITEM_COMPLETE[] = "buy_item_complete";
    EventBuyItemComplete(Item::List items, Kserror status)
        : Event(BUY_ITEM_COMPLETE), rgitem(std::move(items)), kserror(status) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventBuyItemComplete>(rgitem, kserror); }

    Item::List rgitem;
    Kserror kserror;
};

// How a purchase is made, beside what is bought.
struct Purchase {
    KshoppingMethod kshoppingmethod = KshoppingMethod::DirectItemBuy;
    double pctDiscount = 0;                                  // of the price, 0 to 1
    std::vector<int> rgitemidOwnedByPlayerShowWarning = {};  // asks again before one of these
    bool fShowSuccess = true;                                // says that it went well
    bool fConfirm = true;                                    // asks before it pays
    const Kgift* kgift = nullptr;                            // it is a present ...
    Ref<Player> playerTo = {};                               // ... for him
    int useridSelling = 0;                                   // whose offer on the marketplace it is

    // Of charms. What they bring beside luck is shown before one pays.
    bool fIsCharmTotem = false, f2for1Charm = false;
    int coinJackpotBonus = 0;
    std::int64_t jackpotId = 0;  // the jackpot that has made it cheaper, and who won that
    int jackpotUserId = 0;
    runtime::Callback<void()> onCharmPurchased = {};  // once it was sent
};

// Buys one item for the player himself or as a present, from a store or from somebody: says why not when it can tell,
// asks, sends, and shows how it went. Raises exactly one of its events, on a later frame, and lives until then. One
// purchase at a time.
class HelperBuyItem : public runtime::EventDispatcher {
public:
    static constexpr char BUY_ITEM_INITIAL_ERROR[] = "buy_item_initial_error";  // nothing was sent
    static constexpr char BUY_ITEM_USER_CANCEL[] = "buy_item_user_cancel";      // nor then

    // Gems that the player has promised at the door of a party: he keeps them until it begins.
    static inline int gemTotemPartyCommitment = 0;
    static void resetTotemPartyCommitment() { gemTotemPartyCommitment = 0; }

    HelperBuyItem();
    ~HelperBuyItem() override;
    void buyItem(const Item& item, Player& player, Purchase purchase);

    // What is left of a price.
    static int discounted(int price, double pctDiscount) { return price - int(price * pctDiscount); }
    // What is for the home waits there, and isn't among his things.
    static bool isForHome(const Item& item) {
        return item.isFurniture() || item.getCategory() == Item::kCategoryExecutableFurniture;
    }
    // The answer got lost: he was told to look whether it worked, and no shop hides that from him.
    static bool isUnsure(Kserror kserror);
    static LString getErrorMessage(Kserror kserror, bool fTradingItemsBetweenPlayers = false);
    static LString refusalOfPresent(Kserror kserror, const Player& to);
    static void showNeedGemsDialog(const FString& title, bool fGift = false);
    struct Notice {
        LString title, text;
    };
    // What should be asked before somebody gets it; with the room that he has, whether it would make that larger.
    static std::optional<Notice> question(const Item& item, const Player& playerTo, const Invcap* invcap = nullptr);
    // Why he can't open that box yet.
    static std::optional<Notice> staysShut(const Item& item, const Player& me);
    // Whether the player may trade, and give; says why not.
    static bool checkPlayerTransactionAuthorization(const Player& playerFrom, bool fCheckSendGifts);

private:
    void lookAtReceiver();
    bool isWantedOnce() const;
    void lookForSame();
    void verify();
    bool showRefusal() const;
    bool showPersonalRefusal() const;
    bool fGift() const { return purchase_.kgift; }
    Player& playerTo() const { return purchase_.playerTo ? *purchase_.playerTo : *player_; }
    void ask(const Notice& notice, const LString& yes, void (HelperBuyItem::*onYes)());
    void confirm();
    void send();
    void onReply(EventBuyItems& reply);
    void showResult(Kserror kserror);
    void updateOffer(Kserror kserror);
    void finish(Kserror kserror);
    void end(runtime::Event&& event);
    int coins() const;
    int gems() const;
    LString title() const;

    Ref<HelperBuyItem> self_;  // until it has raised its event
    Ref<Item> item_;
    Ref<Player> player_;
    Purchase purchase_;
    const Ref<CacheInventory> theirs_ = runtime::make<CacheInventory>();
    Ref<MessageHandlerBuyItem> handler_;
    Ref<WaitBox> sending_;
    double tickSent_ = 0;
    bool fYes_ = false;          // the answer in the open box
    std::string asked_;          // the question that he has said yes to
    std::optional<int> agreed_;  // the price that he has said yes to
};

}  // namespace zantalia
