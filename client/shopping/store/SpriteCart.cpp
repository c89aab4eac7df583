#include "client/shopping/store/SpriteCart.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/PlayerReset.h"
#include "client/core/text/HelperString.h"
#include "client/core/web/SystemLink.h"
#include "client/inventory/list/SpriteItem.h"
#include "client/model/CacheSystemInfo.h"
#include "client/model/Kcart.h"
#include "client/model/Mcache.h"
#include "client/model/Player.h"
#include "client/shopping/Buyer.h"
#include "client/shopping/HelperBuyItem.h"
#include "client/shopping/HelperBuyItemDialogs.h"
#include "client/shopping/MessageHandlerBuyItem.h"
#include "client/ui/Colors.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "client/ui/Unfinished.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

static constexpr int kWearingHeight = 190, kWearingHead = 26;

// What lies in the cart of each kind of store: whoever leaves to get coins, or by mistake, finds it there again. So he
// does the next day, or when his phone has ended the program.
static std::map<const Kstore*, Item::List>& kept() {
    static auto& carts = *new std::map<const Kstore*, Item::List>;
    return carts;
}
static const PlayerReset::Entry kForgetCarts([] { kept().clear(); });

SpriteCart::SpriteCart(const StoreSettings& store, const Ref<Player>& player, const Ref<Outft>& outft, int width,
                       int height)
    : store_(store),
      player_(player),
      outft_(outft),
      list_(addChild(make<ListboxItems>(
          StyListboxItems{.fIncludeDeleteItem = true,
                          .fLineSelection = true,
                          .colorBackground = Colors::PlumDeep,
                          .kpriceToShow = Kprice::Buy},
          player, width, height - (store.kstore.fIncludeWearingList ? kWearingHeight : 0)))),
      empty_(addChild(TextHelper::buildCenteredLabel(
          TextHelper::setFormat(16, Klocalefont::NORMAL, Colors::Cream), LS(store_.cartEmpty), width))) {
    empty_->setPosition(0, 120);
    // The thing leaves the cart at once: he may pay, or go, before it has faded.
    const auto takeOut = [this](Event& event) {
        const auto* cell = event.targetAs<SpriteItem>();
        if (!cell) return;  // a part of it
        std::erase(items_, cell->itemSelected());
        empty_->setVisible(items_.empty());
        updateWearingList();
        tellTotal();
    };
    list_->addEventListener(SpriteItem::DELETE_CLICK, {this, takeOut}, true);
    list_->listen(EventTryOnTakeOff::EVENT, this, [this](Event& event) { dispatchEvent(*event.clone()); });
    if (store_.kstore.fIncludeWearingList) buildWearingList(width, height - kWearingHeight);
    items_ = kept()[&store_.kstore];
    items_.empty() ? lookForOlder() : showItems();
}

std::string SpriteCart::unfinished() const { return std::string("cart ") + store_.kstore.stkeyPopupTitle; }

void SpriteCart::lookForOlder() {
    std::vector<int> chosen;
    for (const std::string& itemid : HelperString::split(Unfinished::read(unfinished()), ',')) {
        if (const int id = std::atoi(itemid.c_str())) chosen.push_back(id);
    }
    if (!chosen.empty()) Mcache::getItemInfo(chosen, {this, &SpriteCart::fillAgain});
}

// Some things may be sold no longer.
void SpriteCart::fillAgain(ParamsGetItemInfo& chosen) {
    for (const Ref<Item>& item : chosen.rgitem) {
        if (item && item->isForSale()) items_.push_back(item->clone());
    }
    showItems();
}

void SpriteCart::buildWearingList(int width, int top) {
    auto heading = TextHelper::addDialogText(
        *this, LS("store.cart.wearing"), 8, top, TextHelper::setFormat(14, Klocalefont::BOLD, Colors::Lilac));
    heading->setY(top + kWearingHead - heading->height());
    wearing_ = addChild(make<ListboxItems>(
        StyListboxItems{.fIncludeAddToCart = true,
                        .fIncludeTryOnTakeOff = true,
                        .colorBackground = Colors::PlumDeep,
                        .kpriceToShow = Kprice::Buy},
        player_, width, kWearingHeight - kWearingHead));
    wearing_->setY(top + kWearingHead);
    wearing_->listen(EventAddToCart::EVENT, this, [this](EventAddToCart& event) { add(event.item); });
    wearing_->listen(EventTryOnTakeOff::EVENT, this, [this](Event& event) { dispatchEvent(*event.clone()); });
}

// Of the store's goods, and not in the cart yet.
void SpriteCart::updateWearingList() {
    if (!wearing_) return;
    std::vector<ItemLooks> worn;
    for (const auto& [itemid, item] : seen_) {
        const bool fInCart =
            std::ranges::any_of(items_, [&](const Ref<Item>& one) { return isSameThing(*one, *item); });
        const bool fOwned = outft_->fItemOwnedGet(itemid) || outft_->hasSame(*item);
        if (!fInCart && !fOwned && outft_->isTryingOn(*item)) worn.push_back({{item}});
    }
    wearing_->showLooks(worn);
    empty_->setText(LS(worn.empty() ? store_.cartEmpty : "store.cart.empty_wearing"));
}

void SpriteCart::showWearingList() {
    updateWearingList();
    const Item::List worn = wearing_ && items_.empty() ? wearing_->getItems() : Item::List();
    if (!worn.empty()) wearing_->selectItem(worn.front().get());
}

SpriteCart::~SpriteCart() {
    if (handler_) handler_->term();
}

bool SpriteCart::add(const Ref<Item>& item) {
    const FString title = LS("quickshop.buying.title");
    if (const int most = Kcart::Shopping.citemMax(); std::ssize(items_) >= most) {
        inform(title, LS("store.cart.full", most));
        return false;
    }
    if (item->getMinimumLevel() > int(player_->level)) {
        inform(title, LS("quickshop.buying.level_too_low", item->getMinimumLevel()));
        return false;
    }
    items_.push_back(item->clone());
    showItems();
    return true;
}

void SpriteCart::showItems() {
    std::vector<ItemLooks> looks;
    for (const Ref<Item>& item : items_) looks.push_back({{item}});
    list_->showLooks(looks);
    empty_->setVisible(items_.empty());
    updateWearingList();
    tellTotal();
}

void SpriteCart::tellTotal() {
    kept()[&store_.kstore] = items_;
    std::string chosen;
    for (const Ref<Item>& item : items_) chosen += std::to_string(item->getItemID()) + ",";
    Unfinished::keep(unfinished(), chosen);
    read_ = {computeTotalCoins(), computeTotalGems()};
    dispatchEvent(Event(CART_CHANGED));
}

int SpriteCart::computeTotalCoins() const {
    int coins = 0;
    for (const Ref<Item>& item : items_) coins += item->isGems() ? 0 : item->getBuyPriceCoins(true);
    return coins;
}

int SpriteCart::computeTotalGems() const {
    int gems = 0;
    for (const Ref<Item>& item : items_) gems += item->getBuyPriceGems(true);
    return gems;
}

// --- paying ---

// What is cheaper today only, the server's clock knows.
void SpriteCart::buy() {
    if (items_.empty() || paying_) return;
    if (std::ranges::none_of(items_, [](const Ref<Item>& item) { return item->fHasSaleDiscount(); })) return check();
    CacheSystemInfo::ensureSystemInfo(WaitBox::until<ParamsEnsureSystemInfo>({this, &SpriteCart::check}));
}

void SpriteCart::check() {
    // The server would refuse all of them for one whose month is over.
    const auto unsold = std::ranges::stable_partition(items_, [](const Ref<Item>& item) { return item->isForSale(); });
    std::vector<std::string> names;
    for (const Ref<Item>& item : unsold) names.push_back(item->getName());
    items_.erase(unsold.begin(), unsold.end());
    if (!names.empty() || read_ != std::pair(computeTotalCoins(), computeTotalGems())) {
        showItems();
        dispatchEvent(Event(PRICES_CHANGED));
        const LString changed = names.empty() ? LS("store.cart.prices_changed")
                                              : LS("store.cart.sold_no_longer", HelperString::join(names, ", "));
        inform(LS("quickshop.buying.title"), changed);
        return;
    }
    outft_->lookAnew({this, [this] { askAbout(0); }});  // a friend may have given him the same meanwhile
}

// One after the other.
void SpriteCart::askAbout(std::size_t first) {
    for (std::size_t i = first; i < items_.size(); ++i) {
        const Item& item = *items_[i];
        const Callback<void()> next(this, [this, i] { askAbout(i + 1); });
        const auto question = HelperBuyItem::question(item, *player_, &outft_->invcap());
        if (question) return ask(question->title, question->text, next);
        if (!isEnoughOnce(item)) continue;
        const auto before = std::count_if(items_.begin(), items_.begin() + std::ptrdiff_t(i), [&](const auto& one) {
            return isSameThing(*one, item);
        });
        if (before == 0 && outft_->hasSame(item)) {
            return ask(LS("store.shopping.warning_already_owned.title"),
                       LS(textAboutAnother("store.shopping.warning_already_owned", item), item.getName()), next);
        }
        if (before == 1) {
            return ask(
                LS("store.cart.twice.title"), LS(textAboutAnother("store.cart.twice", item), item.getName()), next);
        }
    }
    pay();
}

// Shows who hasn't enough gems the way to more of them; it comes back to this cart.
static void showGemUpsell() {
    constexpr int kWidth = 570, kHeight = 340;
    const auto get = make<Dlb>(
        LS("store.upsell.gems.button_buy_gems"), [](EventDlbClick&) { SystemLink::navigateTo("payment/buygems"); });
    auto dialog = make<DialogBase2>(
        kWidth, kHeight, DialogBase2::Dlbs{get, DialogBase2::createDlbCancel()}, LS("store.upsell.gems.title"));
    dialog->setName("gemUpsell");
    const auto line = [](const char* key) {
        return TextHelper::buildDialogText(
            LS(key), TextHelper::setFormat(18, Klocalefont::BOLD, *Styles::textformatDialogText.color));
    };
    const Layr::List rows = {ArtLibrary::create("Store_GemUpsell"), 20, line("store.upsell.gems.requires_gems"), 4,
                             line("store.upsell.gems.add_to_account")};
    Layr::listV(Layr::Center, dialog->yCenter() - 10, rows, dialog.get());
    Layr::alignX(Layr::Center, dialog->xCenter(), rows);
    dialog->showModal();
}

void SpriteCart::pay() {
    const int gems = computeTotalGems(), promised = HelperBuyItem::gemTotemPartyCommitment;
    if (gems > int(player_->getGems())) return showGemUpsell();
    if (gems && gems > int(player_->getGems()) - promised) {
        inform(LS("quickshop.buying.title"), LS("totem_party.bouncer.message.not_enough_gems", promised));
        return;
    }
    if (computeTotalCoins() > player_->money.to64()) {
        return HelperBuyItemDialogs::showNeedCoinsDialog(LS("quickshop.buying.not_enough_coins"));
    }
    had_.clear();
    for (const Ref<Item>& item : outft_->inventory()) had_.insert(item->getRank());
    paying_ = WaitBox::open({.failed = {this, [this](WaitBox::End) {
                                            paying_ = nullptr;
                                            fUnsure_ = true;
                                        }}});
    // Only the newest handler of its kind hears the answers: others have bought something meanwhile.
    handler_ = make<MessageHandlerBuyItem>();
    handler_->listen(EventBuyItems::BUY_COMPLETE, this, &SpriteCart::onAnswer);
    const bool fSent = handler_->buyItemsFromStore(store_.kstore.kshoppingmethod(store_.fPopup), items_);
    if (fSent) Unfinished::keep(unfinished(), "");  // should the program end now, he doesn't pay twice
}

void SpriteCart::onAnswer(EventBuyItems& event) {
    const Ref<WaitBox> box = std::exchange(paying_, nullptr);
    if (!box && !fUnsure_) return;
    fUnsure_ = false;
    if (box) box->end(WaitBox::End::Answered);
    if (event.kserror.fSuccess()) return take({event.items.rbegin(), event.items.rend()}, bool(box));
    tellTotal();  // the device keeps it again
    inform(LS("quickshop.buying.title"), HelperBuyItem::getErrorMessage(event.kserror));
}

// The answer got lost, and he is back: what he has paid for lies among his things, and must not be paid again.
void SpriteCart::lookForBought() {
    if (paying_ || !std::exchange(fUnsure_, false)) return;
    std::vector<OwnedThing> came;
    for (const Ref<Item>& item : outft_->inventory()) {
        if (!had_.contains(item->getRank())) came.push_back({item->getItemID(), item->getRank()});
    }
    take(std::move(came), false);
}

// Each has a number of its own now.
void SpriteCart::take(std::vector<OwnedThing> bought, bool fAll) {
    const auto isBought = [&bought, fAll](const Ref<Item>& item) {
        const auto found = std::ranges::find(bought, item->getItemID(), &OwnedThing::itemid);
        if (found == bought.end()) return fAll;
        item->setRank(found->rank);
        bought.erase(found);
        return true;
    };
    const auto others = std::ranges::stable_partition(items_, isBought);
    Item::List left(others.begin(), others.end());
    items_.erase(others.begin(), others.end());
    if (!items_.empty()) dispatchEvent(Event(BOUGHT));
    items_ = std::move(left);
    showItems();
}

}  // namespace zantalia
