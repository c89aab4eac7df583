#include "client/shopping/HelperBuyItem.h"

#include <map>

#include "client/catalog/Eqtotem.h"
#include "client/condo/HomeMessages.h"
#include "client/core/PlayerReset.h"
#include "client/core/time/Delayer.h"
#include "client/core/web/SystemLink.h"
#include "client/inventory/list/SpriteItemDetails.h"
#include "client/model/CacheFriends.h"
#include "client/model/CacheSystemInfo.h"
#include "client/model/ItemEvents.h"
#include "client/model/Kcurrency.h"
#include "client/model/Mys.h"
#include "client/model/Pcache.h"
#include "client/protocol/ServerLine.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellDialogs.h"
#include "client/shopping/Buyer.h"
#include "client/shopping/CanBuyFlowers.h"
#include "client/shopping/CharmLuck.h"
#include "client/shopping/HelperBuyItemDialogs.h"
#include "client/shopping/MessageHandlerBuyItem.h"
#include "client/shopping/PurchaseConfirmation.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"
#include "runtime/Clock.h"

namespace zantalia {

static const PlayerReset::Entry kForgetPromises([] {
    HelperBuyItem::gemTotemPartyCommitment = 0;
    CharmLuck::coinJackpot = CharmLuck::jackpotUserId = 0;
    CharmLuck::jackpotId = 0;
});

using namespace runtime;

static constexpr double kShortestSending = 1000;  // nobody reads what is gone sooner

HelperBuyItem::HelperBuyItem() = default;
HelperBuyItem::~HelperBuyItem() = default;

void HelperBuyItem::buyItem(const Item& item, Player& player, Purchase purchase) {
    self_ = this;
    item_ = item.clone();
    player_ = &player;
    purchase_ = std::move(purchase);
    // What is cheaper today only, the server's clock knows.
    if (!item_->fHasSaleDiscount()) return Delayer::nextFrame({this, &HelperBuyItem::lookAtReceiver});
    CacheSystemInfo::ensureSystemInfo({this, [this](ParamsEnsureSystemInfo*) { lookAtReceiver(); }});
}

// What somebody else may have, his newest record knows.
void HelperBuyItem::lookAtReceiver() {
    if (!fGift()) return lookForSame();
    Pcache::ensurePlayer({playerTo().getUserID()}, {this, [this](ParamsGetPlayerInfo*) { lookForSame(); }}, true);
}

// Only its owner takes a wish off the list: he may have the thing by now.
bool HelperBuyItem::isWantedOnce() const {
    const KshoppingMethod method = purchase_.kshoppingmethod;
    const bool fWish = method == KshoppingMethod::Wishlist || method == KshoppingMethod::WishlistGift;
    return !playerTo().isCrew() && (fWish || isEnoughOnce(*item_));
}

void HelperBuyItem::lookForSame() {
    if (!isWantedOnce()) return verify();
    const auto onTheirs = [this](ParamsInventory& theirs) {
        const bool fUsed = item_->parseActionVerb() == "inv" && question(*item_, playerTo(), &theirs.invcap);
        if (fUsed || isAmong(theirs.rgitem->items(), *item_)) {
            purchase_.rgitemidOwnedByPlayerShowWarning = {item_->getItemID()};
        }
        verify();
    };
    theirs_->requestInventory(
        inventoryFor(*item_), false, playerTo().getUserID(),
        WaitBox::until<ParamsInventory>(
            {this, onTheirs}, {.failed = {this, [this](WaitBox::End) { end(Event(BUY_ITEM_INITIAL_ERROR)); }}}));
}

// The larger one counts.
static double discountOn(const Item& item, const Purchase& purchase) {
    return std::max(purchase.pctDiscount, item.getPctSaleDiscount());
}
int HelperBuyItem::coins() const { return discounted(item_->getBuyPriceCoins(), discountOn(*item_, purchase_)); }
int HelperBuyItem::gems() const { return discounted(item_->getBuyPriceGems(), discountOn(*item_, purchase_)); }

LString HelperBuyItem::title() const {
    if (fGift()) return LS("profile.send_gift.sending.title");
    const int percent = int(discountOn(*item_, purchase_) * 100 + 0.5);
    return percent > 0 ? LS("quickshop.buying.title_discount", percent) : LS("quickshop.buying.title");
}

// --- before anything is sent ---

void HelperBuyItem::verify() {
    if (showRefusal()) return end(Event(BUY_ITEM_INITIAL_ERROR));
    std::optional<Notice> notice = question(*item_, playerTo());
    if (!notice && std::ranges::count(purchase_.rgitemidOwnedByPlayerShowWarning, item_->getItemID())) {
        const std::string key = std::string("store.shopping.warning_already_owned") + (fGift() ? ".gift" : "");
        notice = Notice{LS(key + ".title", playerTo().getName()),
                        LS(textAboutAnother(key, *item_), item_->getName(), playerTo().getName())};
    }
    if (!notice || notice->text.toString() == asked_) return confirm();
    asked_ = notice->text.toString();
    ask(*notice, LS("dialog.button_yes"), &HelperBuyItem::confirm);
}

static bool refuse(const FString& title, const FString& text) {
    inform(title, text);
    return true;
}

bool HelperBuyItem::checkPlayerTransactionAuthorization(const Player& playerFrom, bool fCheckSendGifts) {
    const bool fMayGive = !fCheckSendGifts || playerFrom.getCanSendGifts() == Player::kCanSendGiftsYes;
    if (playerFrom.canPerformTransactions() && fMayGive) return true;
    refuse(LS("quickshop.gift.not_available.title"),
           LS(playerFrom.canPerformTransactions() ? "quickshop.buying.need_to_spend_money"
                                                  : "quickshop.gift.not_available.message"));
    return false;
}

// What stands between two people.
bool HelperBuyItem::showPersonalRefusal() const {
    const int to = purchase_.useridSelling ? purchase_.useridSelling : playerTo().getUserID();
    if (to == player_->getUserID()) return false;
    if (CacheFriends::fBlockingMe(to)) return refuse(title(), LS("quickshop.gift.blocked.1"));
    if (purchase_.useridSelling && !player_->canPerformTransactions()) {
        return refuse(
            LS("quickshop.transaction.not_available.title"), LS("quickshop.transaction.not_available.message"));
    }
    if (!checkPlayerTransactionAuthorization(*player_, fGift())) return true;
    if (player_->isIpVerified() || !ShellDialogs::find("ipnotverified")) return false;
    SystemLink::navigateTo("dialog/ipnotverified");
    return true;
}

bool HelperBuyItem::showRefusal() const {
    if (showPersonalRefusal()) return true;
    if (!item_->isProperGenderForPurchase(playerTo().getBodyType())) {
        return refuse(LS("store.shopping.error_gender.title"),
                      LS(playerTo().isMale() ? "store.shopping.error_gender.message_boy"
                                             : "store.shopping.error_gender.message_girl"));
    }
    if (purchase_.kgift == &Kgift::Garden && item_->subtype_ == "flwr" && !CanBuyFlowers::fBuyable) {
        return refuse(LS("quickshop.dialog_flower_max.title"), LS("quickshop.dialog_flower_max.message", kMostFlowers));
    }
    if (!playerTo().isCrew() && item_->getMinimumLevel() > int(playerTo().level)) {
        return refuse(
            title(), LS(fGift() ? "profile.send_gift.sending.receiver_level_too_low" : "quickshop.buying.level_too_low",
                        item_->getMinimumLevel()));
    }
    if (purchase_.useridSelling) {
        return item_->marketpost && item_->marketpost->ccoinAskingPrice > player_->money.to64() &&
               refuse(title(), LS("quickshop.buying.not_enough_coins"));
    }
    const bool fSpecial = purchase_.kshoppingmethod == KshoppingMethod::BuyCritters ||
                          (purchase_.kshoppingmethod == KshoppingMethod::MysteryMart && item_->isSpecial_);
    if (!item_->isForSale() && !fSpecial) return refuse(title(), LS("quickshop.buying.item_not_for_sale"));
    if (gems() > int(player_->getGems())) return showNeedGemsDialog(title(), fGift()), true;
    if (gems() && gems() > int(player_->getGems()) - gemTotemPartyCommitment) {
        return refuse(title(), LS("totem_party.bouncer.message.not_enough_gems", gemTotemPartyCommitment));
    }
    if (coins() > player_->money.to64()) {
        HelperBuyItemDialogs::showNeedCoinsDialog(
            LS(fGift() ? "profile.send_gift.sending.not_enough_coins" : "quickshop.buying.not_enough_coins"));
        return true;
    }
    return false;
}

void HelperBuyItem::showNeedGemsDialog(const FString& title, bool fGift) {
    HelperBuyItemDialogs::showNeedGemsDialog(
        title, LS(fGift ? "profile.send_gift.sending.not_enough_gems" : "quickshop.buying.not_enough_gems"));
}

// Larger rooms for things name their kind and their size: inv(clothing, 200).
static std::optional<HelperBuyItem::Notice> roomIsLarger(const Item& item, const Invcap& invcap) {
    const std::vector<std::string> nouns = item.parseActionNouns();
    if (nouns.size() < 2) return std::nullopt;
    const std::tuple<const char*, int, const char*> kinds[] = {
        {"clothing", invcap.citemPersonalMax, "personal"},
        {"furniture", invcap.citemCondoMax, "condo"},
        {"album", invcap.cphotoMax, "album"}};
    for (const auto& [kind, has, name] : kinds) {
        if (nouns[0] != kind || std::atoi(nouns[1].c_str()) > has) continue;
        const std::string key = std::string("store.shopping.error_") + name + "_inventory.";
        return HelperBuyItem::Notice{LS(key + "title"), LS(key + "message", has)};
    }
    return std::nullopt;
}

std::optional<HelperBuyItem::Notice> HelperBuyItem::staysShut(const Item& item, const Player& me) {
    if (!item.isAnniversaryBox()) return std::nullopt;
    const std::string key = "profile.inventory.dialog.use_anniversary_box_error.";
    const int months = item.getAnniversaryBoxMonthRequirement(), month = months + 1;
    if (me.isMember && me.consecutiveMonthsAsResident() >= months) return std::nullopt;
    const std::string renews = me.getHasRecurringSubscription() ? "recurring." : "non_recurring.";
    const std::string why =
        me.isMember  ? renews + (month == 1 ? "singular" : "multiple")
        : month == 1 ? "never_member"
                     : "non_member";
    return Notice{LS(key + "title"), LS(key + "message." + why, month)};
}

std::optional<HelperBuyItem::Notice> HelperBuyItem::question(
    const Item& item, const Player& playerTo, const Invcap* invcap) {
    const bool fForMe = playerTo.getUserID() == Pcache::useridMe();
    if (item.isTotem() && fForMe && !playerTo.canGamble()) return Notice{LS("charms.chips.title"), LS("charms.chips")};
    if (item.isTotem() && fForMe && !Eqtotem::instance().wouldBringLuck(item)) {
        return Notice{LS("charms.full.title"), LS("charms.full", Eqtotem::ctotemMax)};
    }
    if (const auto shut = fForMe ? staysShut(item, playerTo) : std::nullopt) {
        return Notice{shut->title, LS("store.shopping.warning_stays_shut", shut->text.toString())};
    }
    const std::string verb = item.parseActionVerb();
    if (verb == "inv" && invcap) return roomIsLarger(item, *invcap);
    if (!playerTo.isMember || (verb != "resident" && verb != "unlock")) return std::nullopt;
    const std::string name = verb == "resident" ? "resident_pass" : "layer_unlock";
    const std::string key = "store.shopping.error_" + name + (fForMe ? "." : ".gift.");
    return Notice{LS(key + "title", playerTo.getName()), LS(key + "message", playerTo.getName())};
}

void HelperBuyItem::confirm() {
    if (!purchase_.fConfirm) return send();
    const bool fGems = item_->isGems() && !purchase_.useridSelling;
    const auto priceNow = [this, fGems] {
        return purchase_.useridSelling && item_->marketpost ? item_->marketpost->ccoinAskingPrice
               : fGems                                      ? gems()
                                                            : coins();
    };
    const int price = priceNow();
    if (agreed_ == price) return send();
    const int before = purchase_.useridSelling ? price : fGems ? item_->getBuyPriceGems() : item_->getBuyPriceCoins();
    const DialogVisualPurchaseConformation::Answer answered(this, [this, price, priceNow](bool fYes) {
        if (!fYes) return end(Event(BUY_ITEM_USER_CANCEL));
        if (price != priceNow()) return verify();  // the sale has ended while he thought about it
        agreed_ = price;
        fGift() ? lookForSame() : send();  // on her birthday she may have had it from others meanwhile
    });
    make<DialogVisualPurchaseConformation>(
        item_, purchase_.fIsCharmTotem ? LS("dialog.buy_totems_direct.confirmation.title") : title(),
        DialogVisualPurchaseConformation::Price{fGems ? Kcurrency::Gem : Kcurrency::Coin, price, before},
        DialogVisualPurchaseConformation::Charm{
            purchase_.fIsCharmTotem, purchase_.f2for1Charm, purchase_.coinJackpotBonus},
        answered)
        ->showModal();
}

// The item's picture beside a question. Whatever closes the box but yes ends the purchase.
void HelperBuyItem::ask(const Notice& notice, const LString& yes, void (HelperBuyItem::*onYes)()) {
    constexpr int kWidth = 360, kPicture = 72, kText = kPicture + 16;
    auto shown = make<Sprite>();
    auto picture = shown->addChild(make<SpriteLoader>(kPicture, kPicture, item_->getInventoryImageURL()));
    auto text = TextHelper::addDialogText(*shown, notice.text, kText, 0, Styles::textformatDialogText);
    text->setMultiline(true);
    text->setWordWrap(true);
    text->setWidth(kWidth - 32 - kText);
    Layr::alignY(Layr::Center, std::max(kPicture, int(text->height())) / 2, {text});

    fYes_ = false;
    const DialogBase2::Dlbs buttons{
        make<Dlb>(yes, Dlb::Function(this, [this] { fYes_ = true; })), DialogBase2::createDlbCancel()};
    auto box = make<DialogMessageBox>(notice.title, DialogRows{shown}, buttons, kWidth);
    box->listen("close", this, [this, onYes] {
        if (!fYes_) return end(Event(BUY_ITEM_USER_CANCEL));
        (this->*onYes)();
    });
    box->showModal();
}

// --- the purchase ---

static FString wordsOfSending(bool fGift) {
    return LS(fGift ? "profile.send_gift.dialog.sending" : "quickshop.buying.purchasing");
}

void HelperBuyItem::send() {
    tickSent_ = Clock::now();
    sending_ = WaitBox::open(
        {.text = wordsOfSending(fGift()),
         .failed = {this, [this] { finish(Kserror::BadConnection); }},
         .fAtOnce = true});
    handler_ = make<MessageHandlerBuyItem>();
    handler_->listen(EventBuyItems::BUY_COMPLETE, this, &HelperBuyItem::onReply);
    const auto* offer = dynamic_cast<MysPlatinum*>(item_->shopFields().mys.get());
    const int receiver = &playerTo() == player_.get() ? 0 : playerTo().getUserID();
    const bool fSent =
        offer                     ? handler_->buyItemsFromPlatinum(*item_, *offer)
        : purchase_.useridSelling ? handler_->buyItemFromMarket(*item_, purchase_.useridSelling)
        : item_->isTotem() && !item_->isDazmoraFoodBox() && !receiver
            ? handler_->buyTotemFromStore(*item_)
            : handler_->buyItemsFromStore(purchase_.kshoppingmethod, {item_}, receiver,
                                          {Long::from64(purchase_.jackpotId), purchase_.jackpotUserId});
    if (!fSent) sending_->end(WaitBox::End::ConnectionLost);
    if (fSent) purchase_.onCharmPurchased();
}

// The shell has taken over the balance from the same message.
void HelperBuyItem::onReply(EventBuyItems& reply) {
    if (!sending_->end(WaitBox::End::Answered)) return;
    // The box stands a little longer, whatever becomes of the connection.
    sending_ = WaitBox::open({.text = wordsOfSending(fGift()), .fGame = false, .fAtOnce = true});
    const auto bought = std::ranges::find(reply.items, item_->getItemID(), &OwnedThing::itemid);
    if (bought != reply.items.end()) item_->rank_ = bought->rank;
    // Other charms have a purchase of their own.
    if (reply.kserror.fSuccess() && item_->isDazmoraFoodBox() && !fGift()) {
        for (const OwnedThing& charm : reply.items) Eqtotem::instance().wear(charm.rank, true);
    }
    const Kserror kserror = reply.kserror;
    Delayer::call(
        std::max(tickSent_ + kShortestSending - Clock::now(), 0.0), {this, [this, kserror] { showResult(kserror); }});
}

void HelperBuyItem::showResult(Kserror kserror) {
    sending_->end(WaitBox::End::Answered);
    const bool fDone = kserror.fSuccess();
    updateOffer(kserror);
    if (fDone && !purchase_.fShowSuccess) return finish(kserror);
    const LString success =
        fGift() ? LS(playerTo().isCrew() ? "profile.send_gift.dialog.success_crew" : purchase_.kgift->stkeySuccess,
                     playerTo().getName())
        : item_->isTotem() ? LS("charms.bought")
        : item_->getDurationInSeconds() > 0
            ? LS("quickshop.buying.dialog.lasts", SpriteItemDetails::lasting(*item_))
            : LS(isForHome(*item_) ? "quickshop.buying.dialog.success_home" : "quickshop.buying.dialog.success");
    auto box = make<DialogMessageBox>(
        fDone ? title() : LS("store.market.buy_error.title"),
        fDone     ? success
        : fGift() ? refusalOfPresent(kserror, playerTo())
                  : getErrorMessage(kserror));
    box->listen("close", this, [this, kserror] { finish(kserror); });
    box->showModal();
}

// What lies with who would get it is said of him.
LString HelperBuyItem::refusalOfPresent(Kserror kserror, const Player& to) {
    const char* key =
        kserror == Kserror::InsufficientInventorySpace ? "profile.send_gift.sending.no_room"
        : kserror == Kserror::InvalidStats             ? "profile.send_gift.refused.level"
        : kserror != Kserror::NotPossible              ? nullptr
        : to.isCrew()                                  ? "profile.send_gift.refused.crew"
                                                       : "profile.send_gift.refused.body";
    return key ? LS(key, to.getName()) : getErrorMessage(kserror);
}

// The shop that lists the club's offer sees at once how many are left.
void HelperBuyItem::updateOffer(Kserror kserror) {
    auto* offer = dynamic_cast<MysPlatinum*>(item_->shopFields().mys.get());
    if (!offer) return;
    if (kserror.fSuccess()) --offer->citemForSale;
    if (kserror == Kserror::ItemAlreadySold) offer->citemForSale = 0;
    if (offer->citemForSale <= 0) offer->kmys = Kmys::SoldOut;
}

void HelperBuyItem::finish(Kserror kserror) {
    handler_->term();
    end(EventBuyItemComplete({item_}, kserror));
}

void HelperBuyItem::end(Event&& event) {
    const Ref<HelperBuyItem> keep = std::exchange(self_, nullptr);
    dispatchEvent(event);
}

bool HelperBuyItem::isUnsure(Kserror kserror) {
    return kserror == Kserror::BadConnection && !ServerLine::isJustRefused();
}

LString HelperBuyItem::getErrorMessage(Kserror kserror, bool fTradingItemsBetweenPlayers) {
    struct Texts {
        const char *buying, *trading = nullptr;  // where it has words of its own
    };
    static const std::map<int, Texts> texts = {
        {Kserror::ItemAlreadySold.code(), {"store.market.buy_error.message_sold"}},
        {Kserror::InsufficientMoney.code(),
         {"store.market.buy_error.message_insufficient_coins",
          "store.market.buy_error.message_insufficient_coins.trading"}},
        {Kserror::InsufficientInventorySpace.code(),
         {"store.market.buy_error.message_inventory", "store.market.buy_error.message_inventory.trading"}},
        {Kserror::TooSoon.code(), {"store.buy_error.message_too_soon"}},
        {Kserror::TooLate.code(), {"store.buy_error.message_too_late"}},
        {Kserror::BadConnection.code(), {"store.buy_error.message_bad_connection"}},
        {Kserror::VIPOnly.code(), {"store.buy_error.message_vip_only"}},
        {Kserror::WrongWorld.code(), {"store.buy_error.message_wrong_world"}},
        {Kserror::InvalidStats.code(),
         {"store.buy_error.message_invalid_stats", "store.buy_error.message_invalid_stats.trading"}},
        {Kserror::TradeItemNotFound.code(), {"store.buy_error.message_no_trade"}},
        {Kserror::BuyingItemYouListed.code(), {"store.buy_error.message_you_listed"}},
        {Kserror::ListingPriceTooLow.code(),
         {"store.buy_error.message_listing_price_low.selling", "store.buy_error.message_listing_price_low.trading"}},
        {Kserror::ListingPriceTooHigh.code(),
         {"store.buy_error.message_listing_price_high.selling", "store.buy_error.message_listing_price_high.trading"}},
        {Kserror::AlreadyHas.code(), {"store.buy_error.message_better_trade_offer"}},
        {Kserror::Full.code(), {"store.market.buy_error.message_unexpected", "store.buy_error.message_full"}},
        {Kserror::Blocked.code(), {"store.buy_error.message_blocked.1"}},
        {Kserror::Missing.code(), {"store.buy_error.message_too_late"}},
        {Kserror::InvalidPrice.code(), {"store.buy_error.message_price"}},
        {Kserror::WrongType.code(), {"store.buy_error.message_for_trade"}},
        {Kserror::InsufficientPrivilege.code(), {"dialog_ip_not_verified.message_need_email"}},
    };
    if (kserror == Kserror::NotPossible) {  // it was cut for others
        if (fTradingItemsBetweenPlayers) return LS("store.buy_error.message_wrong_gender.trading");
        const Player* me = Pcache::playerMe();
        return LS(me && me->isMale() ? "store.buy_error.message_wrong_gender.player_is_male"
                                     : "store.buy_error.message_wrong_gender.player_is_female");
    }
    const auto found = texts.find(kserror.code());
    if (found == texts.end()) return LS("store.market.buy_error.message_unexpected");
    const bool fOwnWords = fTradingItemsBetweenPlayers && found->second.trading;
    return LS(fOwnWords ? found->second.trading : found->second.buying);
}

}  // namespace zantalia
