// The store that has everything: shelves, a figure that tries things on, and a cart.
#include "client/shopping/store/SpriteStore.h"
#include "client/avatar/ClothingManager.h"
#include "client/avatar/SpriteAvatar.h"
#include "client/core/helpers/StringUtils.h"
#include "client/inventory/list/LibAsset.h"
#include "client/model/Pcache.h"
#include "client/protocol/ClientSocket.h"
#include "client/shell/IShell.h"
#include "client/shell/ShellDialogs.h"
#include "client/shopping/Buyer.h"
#include "client/shopping/store/SpriteCart.h"
#include "client/shopping/store/SpriteShop.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteHelpText.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/SpriteModal.h"
#include "client/ui/SpriteStage2d.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

namespace {

constexpr int kStoreWidth = 900, kStoreHeight = 560, kFigureWidth = 320, kShelfTop = 52, kBarHeight = 44, kBorder = 14,
              kFeet = 420;
constexpr std::uint32_t kStoreGround = 0x35245F, kStoreBar = 0x241745, kStoreCream = 0xFFF4DF;

class SpriteStore : public SpriteModal {
public:
    SpriteStore(const Kstore& kstore, Ref<Player> playerGiftTo)
        : kstore_(kstore),
          player_(Pcache::playerMe()),
          playerGiftTo_(playerGiftTo ? std::move(playerGiftTo) : Ref<Player>(Pcache::playerMe())) {
        DrawUtils::fillRoundRect(graphics(), 0, 0, kStoreWidth, kStoreHeight, kStoreGround, 16);
        DrawUtils::drawRoundRect(graphics(), 0, 0, kStoreWidth, kStoreHeight, 0xFFC145, 16, 1, 2);
        addChild(text(LS(kstore.stkeyPopupTitle), 24))->setPosition(kBorder + 4, 12);
        auto close =
            addChild(make<SpriteButton>(Kbutton::DialogCloseX(), Btncontrol::Function(this, [this] { leave(); })));
        close->setName("closeStore");
        close->setPosition(kStoreWidth - close->width() - 10, 10);
        buildFigure();
        buildPanels();
        buildBar();
        showCart(false);
    }

private:
    static Ref<LocaleTextField> text(const FString& words, double size) {
        return TextHelper::buildDialogText(words, TextHelper::setFormat(size, "FFF_LT65Bold", kStoreCream));
    }

    // --- the figure ---

    void buildFigure() {
        auto stage = addChild(make<Sprite>());
        stage->setPosition(kStoreWidth - kFigureWidth - kBorder, kShelfTop);
        DrawUtils::fillRoundRect(stage->graphics(), 0, 0, kFigureWidth, kStoreHeight - kShelfTop - kBorder, 0x4A3580,
                                 12);
        avatar_ = make<SpriteAvatar>(*stage, 0, 0, player_->getUserID());
        const Listener place(this, [this, stage] { placeFigure(*stage); });
        avatar_->addEventListener(SpriteAvatar::PERSON_LOADED, place);
        addEventListener("addedToStage", place);
        auto reset =
            stage->addChild(make<SpriteButtonText>(Kbutton::Standard(), LS("store.button_wear_old"),
                                                   Btncontrol::Function(this, [this] { wearOldOutfit(); }), 130));
        reset->setName("resetOutfit");
        reset->setPosition((kFigureWidth - reset->width()) / 2,
                           kStoreHeight - kShelfTop - kBorder - reset->height() - 10);
    }

    void placeFigure(Sprite& stage) {
        if (!this->stage()) return;
        const Point feet = SpriteStage2d::mapCoordToGlobal(&stage, {kFigureWidth / 2.0, kFeet});
        avatar_->setXY(feet.x, feet.y, false);
    }

    ClothingManager& clothes() { return *avatar_->clothingmanager(); }

    // What can't be worn is shown large in a bubble.
    void onTryOn(EventTryOnTakeOff& event) {
        if (bubble_) std::exchange(bubble_, nullptr)->removeFromParent();
        if (!event.item->isClothes()) {
            if (event.fTryOn) showBubble(*event.item);
            return;
        }
        if (event.fTryOn) {
            clothes().wearItem(event.item, false, true);
        } else {
            clothes().removeItem(event.item, true, true);
        }
        shop_->updateWearingIndicators();
    }

    void showBubble(const Item& item) {
        constexpr int kBubble = 200;
        bubble_ = addChild(make<Sprite>());
        bubble_->setTouchable(false);
        bubble_->setPosition(kStoreWidth - kBorder - (kFigureWidth + kBubble) / 2, kShelfTop + 20);
        DrawUtils::fillCircle(bubble_->graphics(), kBubble / 2, kBubble / 2, kBubble / 2, kStoreCream);
        bubble_->addChild(make<SpriteLoader>(kBubble - 60, kBubble - 60, item.getInventoryImageURL()))
            ->setPosition(30, 30);
    }

    void wearOldOutfit() {
        clothes().wearClothesFromServer();
        shop_->updateWearingIndicators();
    }

    // --- shelves and cart ---

    void buildPanels() {
        const int width = kStoreWidth - kFigureWidth - 3 * kBorder,
                  height = kStoreHeight - kShelfTop - kBarHeight - 2 * kBorder;
        shop_ = make<SpriteShop>(kstore_, playerGiftTo_, width, height,
                                 [this](int itemid) { return std::ranges::count(owned_, itemid) > 0; });
        cart_ = make<SpriteCart>(player_, width, height);
        for (Sprite* panel : {static_cast<Sprite*>(shop_.get()), static_cast<Sprite*>(cart_.get())}) {
            panel->setPosition(kBorder, kShelfTop);
            panel->addEventListener(EventTryOnTakeOff::EVENT,
                                    {this, [this](EventTryOnTakeOff& event) { onTryOn(event); }});
        }
        shop_->addEventListener(EventAddToCart::EVENT, {this, [this](EventAddToCart& event) {
                                                            if (kstore_.fUseShoppingCart) return cart_->add(event.item);
                                                            buyAtOnce(event.item);
                                                        }});
        cart_->addEventListener(SpriteCart::CART_CHANGED, {this, [this] { showTotals(); }});
        cart_->addEventListener(EventBuyItems::BUY_COMPLETE, {this, [this] { onBought(); }});
    }

    void buyAtOnce(const Ref<Item>& item) {
        buyer_->buy(item,
                    {.kshoppingmethod = kstore_.kshoppingmethod, .kgift = kstore_.kgift, .playerTo = playerGiftTo_},
                    {this, [this](bool fBought) {
                         if (!fBought) return;
                         if (kstore_.kgift) return leave();
                         tellInventory();
                         shop_->showAgain();
                     }});
    }

    static void tellInventory() {
        if (IShell* shell = ShellSingleton::instance()) shell->updateInventory();
    }

    void showCart(bool fCart) {
        fCart_ = fCart;
        shop_->removeFromParent();
        cart_->removeFromParent();
        addChild(fCart ? Ref<Sprite>(cart_) : Ref<Sprite>(shop_));
        showTotals();
    }

    // --- the bar below them ---

    void buildBar() {
        bar_ = addChild(make<Sprite>());
        bar_->setPosition(kBorder, kStoreHeight - kBarHeight - kBorder);
    }

    void showTotals() {
        if (!kstore_.fUseShoppingCart) return;
        const int width = kStoreWidth - kFigureWidth - 3 * kBorder;
        bar_->removeChildren();
        bar_->graphics().clear();
        DrawUtils::fillRoundRect(bar_->graphics(), 0, 0, width, kBarHeight, kStoreBar, 10);
        double x = 12;
        const auto add = [&](const Ref<DisplayObject>& part, double gap) {
            bar_->addChild(part)->setPosition(x, (kBarHeight - part->height()) / 2);
            x += part->width() + gap;
        };
        add(text(LS("store.cart_total"), 15), 10);
        add(Asset::createIconCoin(), 4);
        add(text(FS(StringUtils::formatInteger(cart_->computeTotalCoins())), 16), 12);
        add(LibAsset::createIconGem(), 4);
        add(text(FS(StringUtils::formatInteger(cart_->computeTotalGems())), 16), 0);
        x = width - 8;
        const auto button = [&](const char* key, const char* name, std::function<void()> what, int buttonWidth) {
            auto made = bar_->addChild(make<SpriteButtonText>(
                Kbutton::Standard(), LS(key), Btncontrol::Function(this, [what] { what(); }), buttonWidth));
            made->setName(name);
            x -= made->width();
            made->setPosition(x, (kBarHeight - made->height()) / 2);
            x -= 6;
        };
        if (fCart_) {
            button(
                "store.navigation.button_back_to_shop", "backToShop", [this] { showCart(false); }, 90);
            button(
                "store.cart.button_buy_now", "buyNow", [this] { cart_->buy(); }, 110);
        } else {
            button(
                "store.navigation.button_checkout", "checkOut", [this] { showCart(true); }, 110);
        }
    }

    // What was tried on and is his now stays on.
    void onBought() {
        for (const Ref<Item>& item : cart_->items()) {
            owned_.push_back(item->getItemID());
            if (!item->isClothes() || !clothes().isWearing(item->m_URL)) continue;
            clothes().wearItem(item);
            if (ClothingItem* record = clothes().getClothingItemForItem(*item)) record->setRank(item->getRank());
            item->setStatus(Item::kStatusWorn);
        }
        if (Ref<Message> update = clothes().makeUpdateMessage(player_->getUserID())) {
            update->addBoolean(Tag::kTagClothes, true);
            ClientSocket::sendInfoSocketMessage(*update);
        }
        tellInventory();
        shop_->updateOwnedIndicators();
        showCart(false);
        make<DialogMessageBox>(LS("quickshop.buying.title"), LS("store.cart.success"))->showModal();
    }

    void leave() {
        avatar_->destroy();
        close();
    }

    const Kstore& kstore_;
    const Ref<Player> player_, playerGiftTo_;
    const Ref<Buyer> buyer_ = make<Buyer>();
    Ref<Sprite> bubble_;
    Ref<SpriteAvatar> avatar_;
    Ref<SpriteShop> shop_;
    Ref<SpriteCart> cart_;
    Ref<Sprite> bar_;
    std::vector<int> owned_;
    bool fCart_ = false;
};

template <const Kstore& kstore>
Ref<DisplayObject> openStore(Shell&, int) {
    make<SpriteStore>(kstore, nullptr)->showModal();
    return nullptr;
}
const ShellDialogs::Entry kStores[] = {{"shop.omni", &openStore<Kstore::Omni>},
                                       {"shop.marketplace", &openStore<Kstore::Market>},
                                       {"shop.clothing", &openStore<Kstore::Clothing>},
                                       {"shop.furniture", &openStore<Kstore::Furniture>},
                                       {"shop.enchantment", &openStore<Kstore::Enchantment>},
                                       {"shop.tattoo", &openStore<Kstore::Tattoo>}};

}  // namespace

void showGiftStore(const Kgift& kgift, Player& playerTo) {
    const Kstore& kstore = kgift == Kgift::Profile ? Kstore::GiftClothing : Kstore::GiftFurniture;
    make<SpriteStore>(kstore, Ref<Player>(&playerTo))->showModal();
}

}  // namespace zantalia
