#include "client/shopping/store/DialogStore.h"

#include <numbers>

#include "client/assets/ArtLibrary.h"
#include "client/avatar/ClothingManager.h"
#include "client/avatar/PersonView.h"
#include "client/avatar/SpriteAvatar.h"
#include "client/boot/Kworld.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/model/Pcache.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellDialogs.h"
#include "client/shell/ShellMessageHandler.h"
#include "client/shopping/HelperBuyItem.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/TextHelper.h"
#include "client/world/PlayerActivity.h"

namespace zantalia {

using namespace runtime;

static constexpr int kMargin = 14, kHead = 48, kPreviewWidth = 270, kPreviewHeight = SpriteStore::kHeight,
                     kWidth = SpriteStore::kWidth + kPreviewWidth + 3 * kMargin,
                     kHeight = kHead + kPreviewHeight + kMargin, kFeet = 420;

DialogStore::DialogStore(const StoreSettings& store, Ref<Player> playerGiftTo)
    : store_(store),
      player_(Pcache::playerMe()),
      receiver_(playerGiftTo ? std::move(playerGiftTo) : Ref<Player>(Pcache::playerMe())) {
    DrawUtils::fillRoundRect(graphics(), 0, 0, kWidth, kHeight, Colors::Plum, 16);
    DrawUtils::drawRoundRect(graphics(), 0, 0, kWidth, kHeight, Colors::Gold, 16, 1, 2);
    TextHelper::addDialogText(*this, LS(store_.kstore.stkeyPopupTitle), kMargin + 4, 11,
                              TextHelper::setFormat(24, Klocalefont::BOLD, Colors::Cream));
    auto close =
        addChild(make<SpriteButton>(Kbutton::DialogCloseX(), Btncontrol::Function(this, [this] { leaveStore(); })));
    close->setName("closeStore");
    close->setPosition(kWidth - close->width() - 10, 8);
    buildFigure();
    outft_ = make<Outft>(*receiver_, [this] { return avatar_->clothingmanager(); });
    window_ = addChild(make<SpriteStore>(*this, store_, receiver_, outft_));
    window_->setPosition(kMargin, kHead);
    window_->listen(EventBuyItemComplete::BUY_ITEM_COMPLETE, this, [this](EventBuyItemComplete& event) {
        dispatchEvent(*event.clone());
    });
    if (receiver_ == player_) {
        outft_->followInventory(store_.kstore.kinventory, {this, [this] { window_->updateIndicators(); }});
    }
}

// --- who tries things on ---

void DialogStore::buildFigure() {
    preview_ = addChild(make<Sprite>());
    preview_->setPosition(kWidth - kPreviewWidth - kMargin, kHead);
    preview_->addChild(ArtLibrary::create("Store_FittingRoom"));
    avatar_ = make<SpriteAvatar>(*preview_, 0, 0, receiver_->getUserID());
    const Listener place(this, &DialogStore::placeFigure);
    avatar_->addEventListener(SpriteAvatar::PERSON_LOADED, place);
    addEventListener("addedToStage", place);

    constexpr int kBubble = 220, kButtonsTop = kPreviewHeight - 54;
    bubble_ = preview_->addChild(make<ItemBubble>(Point{kPreviewWidth / 2.0, 262}, kBubble));
    const Ref<SpriteButton> left = makeSpinButton("Left", Btncontrol::Function(this, [this] { turn(-1); })),
                            right = makeSpinButton("Right", Btncontrol::Function(this, [this] { turn(1); }));
    preview_->addChild(left)->setPosition(12, kButtonsTop);
    preview_->addChild(right)->setPosition(kPreviewWidth - right->width() - 12, kButtonsTop);
    bubble_->setArrows(left, right);
    bubble_->setNote(LS("store.bubble_note"));
    arrows_ = {left, right};
    const auto reset = make<SpriteButtonText>(
        Kbutton::Standard(), LS(receiver_ == player_ ? "store.button_wear_old" : "store.button_wear_theirs"),
        Btncontrol::Function(this, [this] { window_->resetOutfit(); }), 120);
    reset->setName("resetOutfit");
    reset->narrowTo(right->x() - left->x() - left->width() - 8);
    reset_ = preview_->addChild(reset);
    reset_->setPosition((kPreviewWidth - reset_->width()) / 2, kButtonsTop + 6);
    showTree();
}

void DialogStore::placeFigure() {
    if (!stage()) return;
    const Point feet = SpriteStage2d::mapCoordToGlobal(preview_.get(), {kPreviewWidth / 2.0, kFeet});
    avatar_->setXY(feet.x, feet.y, false);
}

void DialogStore::turn(int by) {
    if (!fWorn_) return bubble_->rotate(by);
    avatar_->spritePerson->rotateTo(avatar_->spritePerson->getView().angle() + by * std::numbers::pi / 4);
}

void DialogStore::rotatePlayer(double angle) { avatar_->spritePerson->rotateTo(angle); }

// --- what is on the shelves ---

void DialogStore::onTreeChanged(const CategoryDef& tree) {
    fWorn_ = Kstore::fWorn(tree);
    showTree();
}

void DialogStore::showTree() {
    avatar_->setVisible(fWorn_);
    reset_->setVisible(fWorn_);
    bubble_->setVisible(!fWorn_);
    if (!fWorn_) return bubble_->showArrows();
    for (const Ref<SpriteButton>& arrow : arrows_) arrow->setVisible(true);
}

// Until its clothes have come, a set is a picture.
void DialogStore::showSet(const Item& set) {
    constexpr int kSize = 230;
    if (set_) set_->removeFromParent();
    avatar_->setVisible(false);
    set_ = preview_->addChild(make<Sprite>());
    set_->addChild(make<SpriteLoader>(kSize, kSize, set.getStorePreviewImageURL()))
        ->setPosition((kPreviewWidth - kSize) / 2, 90);
    set_
        ->addChild(TextHelper::buildCenteredLabel(
            TextHelper::setFormat(16, Klocalefont::NORMAL, Colors::Cream), LS("dialog.loading_text"), kPreviewWidth))
        ->setY(90 + kSize + 20);
    for (const char* type : {ClothingManager::CLOTHING_CHANGE_COMPLETE, ClothingManager::CLOTHING_CHANGE_ERROR}) {
        avatar_->clothingmanager()->listen(type, this, &DialogStore::hideSet);
    }
}

void DialogStore::hideSet() {
    if (!set_ || !avatar_->spritePerson->isAllWornItemsLoaded()) return;
    avatar_->setVisible(fWorn_);
    make<TweenHelper>(std::exchange(set_, nullptr), "alpha", 1, 0, 600)->start(0, true);
}

void DialogStore::leaveStore() {
    avatar_->destroy();
    close();
}

// --- the doors ---

// Meanwhile the others see that one shops.
static Ref<DisplayObject> open(Shell& shell, const StoreSettings& settings) {
    auto store = make<DialogStore>(settings, nullptr);
    const auto tell = [&shell](const PlayerActivity& activity) {
        shell.getMessageHandler().sendPlayerActivity(activity);
    };
    store->listen("removedFromStage", &shell, [tell] { tell(PlayerActivity::kNone); });
    store->showModal();
    tell(PlayerActivity::kShopping);
    return store;
}
template <const Kstore& kstore>
static Ref<DisplayObject> openStore(Shell& shell, int) {
    return open(shell, StoreSettings(kstore));
}
static Ref<DisplayObject> openForStampbook(Shell& shell, int) {
    StoreSettings market(Kstore::Market);
    market.fForStampbook = true;
    market.rgtree = {&CategoryDefs::xmlClothing};  // where all stamps are
    return open(shell, market);
}
static const ShellDialogs::Entry kStores[] = {
    {"shop.omni", &openStore<Kstore::Omni>},
    {"shop.marketplace", &openStore<Kstore::Market>},
    {"shop.marketplace_stampbook", &openForStampbook},
    {"shop.clothing", &openStore<Kstore::Clothing>},
    {"shop.furniture", &openStore<Kstore::Furniture>},
    {"shop.garden", &openStore<Kstore::Garden>},
    {"shop.dazmora", &openStore<Kstore::DazmoraClothing>}};

void showGiftStore(const Kgift& kgift, Player& playerTo, const Callback<void(const Ref<Item>&)>& sent) {
    const Kstore& toWear = Kworld::current().fDazmora() ? Kstore::DazmoraGiftClothing : Kstore::GiftClothing;
    const Kstore& kstore =
        kgift == Kgift::Profile ? toWear
        : kgift == Kgift::Condo
            ? Kstore::GiftFurniture
            : Kstore::GiftGarden;
    StoreSettings settings(kstore);
    settings.fGemItemsOnly = !Kworld::fAllowCoinItemGifts();
    const auto open = [settings, sent, userid = playerTo.getUserID()](auto&&...) {
        Player* receiver = Pcache::getPlayer(userid);
        if (!receiver || !Pcache::playerMe()) return;
        auto store = make<DialogStore>(settings, Ref<Player>(receiver));
        store->listen(EventBuyItemComplete::BUY_ITEM_COMPLETE, store, [sent](EventBuyItemComplete& event) {
            sent(event.rgitem[0]);
        });
        store->showModal();
    };
    // The program may know little yet of somebody in the room.
    Pcache::ensurePlayer({playerTo.getUserID()}, {ShellSingleton::shell(), open});
}

}  // namespace zantalia
