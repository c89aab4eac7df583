#include "client/shopping/store/SpriteStore.h"

#include <cmath>
#include <numbers>

#include "client/core/text/StringUtils.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/inventory/list/LibAsset.h"
#include "client/inventory/list/SpriteItem.h"
#include "client/model/Pcache.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MessageHandler.h"
#include "client/shell/IShell.h"
#include "client/shopping/Buyer.h"
#include "client/shopping/store/SpriteCart.h"
#include "client/shopping/store/SpriteShop.h"
#include "client/ui/Colors.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ask.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

static constexpr int kBarHeight = 44, kBarGap = 6;

SpriteStore::SpriteStore(StoreHost& host, StoreSettings store, Ref<Player> playerReceiving, Ref<Outft> outft)
    : host_(host),
      store_(std::move(store)),
      player_(Pcache::playerMe()),
      playerReceiving_(std::move(playerReceiving)),
      outft_(std::move(outft)),
      buyer_(make<Buyer>()) {
    DrawUtils::fillRect(graphics(), 0, 0, kWidth, kHeight, 0, 0);
    setClipRect(Rect(0, 0, kWidth, kHeight));
    buildPanels();
    if (store_.fUseCart) buildBar();
}

SpriteStore::~SpriteStore() { EnterFrameHelper::removeListener({this, &SpriteStore::slide}, false); }

void SpriteStore::buildPanels() {
    const int height = store_.fUseCart ? kHeight - kBarHeight - kBarGap : kHeight;
    shop_ = addChild(make<SpriteShop>(
        store_, playerReceiving_, kWidth, height, [outft = outft_](int itemid) { return outft->fItemOwnedGet(itemid); },
        [outft = outft_](const Item& item) { return outft->hasSame(item); },
        [outft = outft_](const Item& item) { return outft->isTryingOn(item); }));
    shop_->listen(SpriteShop::TREE_CHANGED, this, [this] { host_.onTreeChanged(*shop_->tree()); });
    shop_->listen(SpriteShop::DESIGNER_CHANGED, this, [this] { host_.onDesnrChanged(shop_->iddesigner()); });
    shop_->listen(EventAddToCart::EVENT, this, &SpriteStore::onAdd);
    shop_->listen(EventTryOnTakeOff::EVENT, this, &SpriteStore::onTryOn);
    host_.onTreeChanged(*shop_->tree());
    if (!store_.fUseCart) return;
    cart_ = addChild(make<SpriteCart>(store_, player_, outft_, kWidth, height));
    cart_->setX(kWidth);
    cart_->listen(EventTryOnTakeOff::EVENT, this, &SpriteStore::onTryOn);
    cart_->listen(SpriteCart::CART_CHANGED, this, &SpriteStore::showTotals);
    cart_->listen(SpriteCart::PRICES_CHANGED, shop_, &SpriteShop::showAgain);
    cart_->listen(SpriteCart::BOUGHT, this, &SpriteStore::onBought);
}

// --- shelves and cart ---

void SpriteStore::switchMode(Kmode kmode) {
    if (kmode == kmode_) return;
    kmode_ = kmode;
    if (kmode == Kmode::Cart) cart_->showWearingList();
    shop_->updateWearingIndicators();
    showTotals();
    lastStep_ = Clock::now();
    EnterFrameHelper::addListener({this, &SpriteStore::slide}, false);
}

// The two pages stand side by side. Who changes his mind turns them back where they are.
void SpriteStore::slide() {
    constexpr double kDuration = 700;
    const double now = Clock::now(), step = (now - lastStep_) / kDuration;
    lastStep_ = now;
    shownOfCart_ = std::clamp(shownOfCart_ + (kmode_ == Kmode::Cart ? step : -step), 0.0, 1.0);
    const double eased = (1 + std::sin(std::numbers::pi * (shownOfCart_ - 0.5))) / 2;
    shop_->setX(std::round(-kWidth * eased));
    cart_->setX(shop_->x() + kWidth);
    const bool fEnded = shownOfCart_ == (kmode_ == Kmode::Cart ? 1 : 0);
    shop_->setVisible(shownOfCart_ < 1);
    cart_->setVisible(shownOfCart_ > 0);
    if (fEnded) EnterFrameHelper::removeListener({this, &SpriteStore::slide}, false);
}

void SpriteStore::buildBar() {
    bar_ = addChild(make<Sprite>());
    bar_->setY(kHeight - kBarHeight);
    showTotals();
}

void SpriteStore::showTotals() {
    if (!bar_) return;
    bar_->removeChildren();
    bar_->graphics().clear();
    DrawUtils::fillRoundRect(bar_->graphics(), 0, 0, kWidth, kBarHeight, Colors::PlumDeep, 10);
    const auto text = [](const FString& words) {
        return TextHelper::buildDialogText(words, TextHelper::setFormat(16, Klocalefont::BOLD, Colors::Cream));
    };
    totalCoins_ = text(FS(StringUtils::formatInteger(cart_->computeTotalCoins())));
    totalGems_ = text(FS(StringUtils::formatInteger(cart_->computeTotalGems())));
    const Layr::List totals = {
        text(LS("store.cart_total")),
        10,
        LibAsset::createIconCoin(),
        3,
        totalCoins_,
        12,
        LibAsset::createIconGem(),
        3,
        totalGems_};
    Layr::listH(Layr::Left, 12, totals, bar_.get());
    Layr::alignY(Layr::Center, kBarHeight / 2, totals);
    const auto button = [&](const char* key, const char* name, std::function<void()> what, int width) {
        auto made = make<SpriteButtonText>(
            name == std::string("backToShop") ? Kbutton::Standard() : Kbutton::Positive(), LS(key),
            Btncontrol::Function(this, [what](MouseEvent&) { what(); }), width, 32);
        made->setName(name);
        made->setFEnabled(name != std::string("buyNow") || !cart_->items().empty());
        return made;
    };
    Layr::List buttons;
    if (kmode_ == Kmode::Cart) {
        buttons = {
            button(
                "store.cart.button_buy_now", "buyNow", [this] { cart_->buy(); }, 110),
            6, button("store.navigation.button_back_to_shop", "backToShop", [this] { switchMode(Kmode::Shop); }, 90)};
    } else {
        buttons = {button("store.navigation.button_checkout", "checkOut", [this] { switchMode(Kmode::Cart); }, 110)};
    }
    Layr::listH(Layr::Right, kWidth - 8, buttons, bar_.get());
    Layr::alignY(Layr::Center, kBarHeight / 2, buttons);
}

// --- looking at things ---

// The side from which one sees it.
static std::optional<double> angleFor(const Item& item, bool fTryOn) {
    constexpr double kBehind = std::numbers::pi, kAside = std::numbers::pi / 2;
    const std::string &place = item.getLocation(), &type = item.type_;
    if (type == "tatt") {
        if (place == "ta02" || place == "ta09" || place == "ta10") return kBehind;
        if (place == "ta05" || place == "ta07") return kAside;
        return place == "ta06" || place == "ta08" ? -kAside : 0;
    }
    if (!fTryOn) return std::nullopt;
    if (type == "bags") return kBehind;
    if (type == "bagl") return -kAside;
    if (place == "holl") return -kAside;
    return place == "hand" && item.subtype_ == "hold" ? std::optional(kAside) : std::nullopt;
}

void SpriteStore::onTryOn(EventTryOnTakeOff& event) {
    const Ref<Item> item = event.item;
    if (cart_) cart_->noteSeen(item);
    if (ItemBubble* bubble = host_.itemBubble()) {
        bubble->showItem(item);
    } else if (item->isClothes() || item->isSkin() || item->isClothingSetBox()) {
        const Callback<void()> done(this, [this] {
            setMouseChildren(true);
            showWorn();
        });
        if (event.fTryOn) {
            setMouseChildren(false);  // until it is on
            if (item->isClothingSetBox() && SpriteItem::fCanWearClothingSetBoxes()) host_.showSet(*item);
            outft_->tryOnItem(item, done);
        } else {
            outft_->removeItem(item);
            done();
        }
        host_.onChangingClothes();
    }
    if (const auto angle = angleFor(*item, event.fTryOn)) host_.rotatePlayer(*angle);
    ClientSocket::info().report(MsgTag::kTagMessageNotAFK);
}

void SpriteStore::resetOutfit() {
    outft_->wearOldOutfit();
    shop_->clearSelection();
    showWorn();
}

void SpriteStore::updateIndicators() {
    shop_->updateOwnedIndicators();
    showWorn();
    if (cart_) cart_->lookForBought();
}

void SpriteStore::showWorn() {
    shop_->updateWearingIndicators();
    if (cart_) cart_->updateWearingList();
}

// --- buying ---

void SpriteStore::onAdd(EventAddToCart& event) {
    if (!store_.fUseCart) return buyAtOnce(event.item);
    if (!cart_->add(event.item) || !event.dobItemToAnimate) return;
    flyToCart(*event.item, *event.dobItemToAnimate, event.fCoin ? *totalCoins_ : *totalGems_);
}

// The thing's picture goes to what the cart comes to, and shrinks on its way.
void SpriteStore::flyToCart(const Item& item, const DisplayObject& picture, const DisplayObject& total) {
    constexpr double kFlight = 500, kLeft = 0.2;
    const Rect from = picture.bounds(this);
    const Point to = total.bounds(this).center();
    auto flying = addChild(make<SpriteLoader>(int(from.width), int(from.height), item.getInventoryImageURL()));
    flying->setTouchable(false);
    // Up first, then down: an arc.
    make<TweenHelper>(flying, "x", from.x, to.x, kFlight)->start(0, true);
    make<TweenHelper>(flying, "y", from.y, to.y, kFlight, &Easing::cubicIn)->start();
    make<TweenHelper>(flying, "scaleX", 1, kLeft, kFlight)->start();
    make<TweenHelper>(flying, "scaleY", 1, kLeft, kFlight)->start();
}

void SpriteStore::buyAtOnce(const Ref<Item>& item) {
    buyer_->buy(
        item,
        {.kshoppingmethod = store_.kstore.kshoppingmethod(store_.fPopup),
         .kgift = store_.kstore.kgift,
         .playerTo = playerReceiving_},
        {this, [this, item](Buyer::End end) {
             if (end != Buyer::End::Bought) return;
             if (store_.kstore.kgift) {
                 dispatchEvent(EventBuyItemComplete({item}, Kserror::Success));
                 return host_.leaveStore();
             }
             outft_->setItemOwned(*item, true);
             if (IShell* shell = ShellSingleton::instance()) shell->updateInventory();
             shop_->showAgain();
         }});
}

// What was tried on and is his now stays on. All else that he has on goes back, so that he doesn't leave without his
// own.
void SpriteStore::onBought() {
    Item::List worn;
    for (const Ref<Item>& item : cart_->items()) {
        outft_->setItemOwned(*item, true);
        if (outft_->isTryingOn(*item)) worn.push_back(item);
    }
    if (!worn.empty()) {
        outft_->wearBought(worn);
        host_.onOwnClothes();
    }
    if (IShell* shell = ShellSingleton::instance()) shell->updateInventory();
    shop_->updateOwnedIndicators();
    switchMode(Kmode::Shop);
    const bool fHome =
        std::ranges::any_of(cart_->items(), [](const Ref<Item>& item) { return HelperBuyItem::isForHome(*item); });
    const std::string usual = fHome ? "store.cart.success_home" : "store.cart.success";
    inform(LS("quickshop.buying.title"), LS(store_.bought.empty() ? usual : store_.bought));
}

}  // namespace zantalia
