#include "client/profile/inventory/SpriteOutfits.h"

#include "client/assets/ArtLibrary.h"
#include "client/avatar/ClothingManager.h"
#include "client/avatar/Person.h"
#include "client/boot/Kworld.h"
#include "client/core/web/SystemLink.h"
#include "client/inventory/outfits/SpriteOutfitSlots.h"
#include "client/model/Player.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/ScrollableTabPane.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr int kTabWidth = 87, kTabHeight = 25, kBelowTabs = 3, kAtFoot = 9;

SpriteOutfits::SpriteOutfits(int width, int height, Player& player, const Ref<ClothingManager>& clothes,
                             const Ref<Person>& person, bool fProfileLook)
    : clothes_(clothes) {
    const int beyond = fProfileLook ? 6 : 0;
    DrawUtils::fillRect(graphics(), -beyond, 0, width + 2 * beyond, height, 0, fProfileLook ? 0.25 : 0);
    active_ = addChild(ArtLibrary::create("Outfit_Tab_Active"));
    active_->setTouchable(false);
    active_->setHeight(height);
    addTab(Wearing, "profile.outfit.wearing", 0);
    addTab(Outfits, "profile.outfit.outfits", width - kTabWidth);
    auto remove = addChild(make<SpriteButtonText>(Kbutton::SmallLowerCase(), LS("profile.outfit.button_remove"),
                                                  Btncontrol::Function(this, &SpriteOutfits::takeAllOff), 150));
    remove->setPosition((width - remove->width()) / 2, height - remove->height() - kAtFoot);
    double foot = remove->y() - kAtFoot;
    if (Kworld::current().fDazmora()) {
        auto shop = addChild(make<SpriteButtonText>(
            Kbutton::SmallLowerCase(), LS("profile.path.go.shopping"),
            Btncontrol::Function(this, [] { SystemLink::navigateTo("dialog/shop.dazmora"); }), 150));
        shop->setPosition((width - shop->width()) / 2, foot - shop->height());
        foot = shop->y() - kAtFoot;
    }
    const int top = kTabHeight + kBelowTabs + (TextHelper::isOnPhone() ? 5 : 0), room = int(foot) - top;
    wearing_ = make<SpriteSimpleItemList>(width - 5, room, true, 0, 0);
    wearing_->setPosition(5, top);
    wearing_->listen(
        EventClickItem::CLICK_ITEM, this, [this](EventClickItem& event) { dispatchEvent(*event.clone()); });
    const int open = std::min(player.getNumOutfitSlots(), kOutfitsOnProfile);
    slots_ = make<SpriteOutfitSlots>(SpriteOutfitSlots::Options{
        .width = width,
        .height = room,
        .cslotAvailable = open,
        .cslotLocked = kOutfitsOnProfile - open,
        .player = Ref<Player>(&player),
        .outfitter = make<ClothesOutfitter>(clothes, player.getUserID()),
        .person = person});
    slots_->setPosition(0, top);
    show(Wearing);
}

SpriteOutfits::~SpriteOutfits() = default;

// --- tabs ---

void SpriteOutfits::addTab(Tab tab, const char* key, int x) {
    const Ref<Kbutton> look = make<Kbutton>(
        "Outfit_Tab_Default", "Outfit_Tab_Mouseover", "Outfit_Tab_Mouseover",
        TextHelper::setFormat(14, Klocalefont::BOLD, Colors::Lilac));
    auto button = addChild(make<SpriteButtonText>(
        look, LS(key), Btncontrol::Function(this, [this, tab] { show(tab); }), kTabWidth, kTabHeight));
    button->setX(x);
    buttons_[tab] = button;
    auto label = TextHelper::buildDialogText(LS(key), TextHelper::setFormat(14, Klocalefont::BOLD, Colors::Cream));
    label->setPosition(x + (kTabWidth - label->width()) / 2, (kTabHeight - label->height()) / 2);
    label->setTouchable(false);
    labels_[tab] = label;
}

// The drawing marks the left one, and mirrored the right one.
void SpriteOutfits::show(Tab tab) {
    for (const Ref<DisplayObject>& part : {Ref<DisplayObject>(wearing_), Ref<DisplayObject>(slots_)}) {
        part->removeFromParent();
    }
    for (Tab one : {Wearing, Outfits}) {
        buttons_[one]->setVisible(one != tab);
        labels_[one]->removeFromParent();
    }
    const double width = active_->width();
    active_->setScaleX(std::abs(active_->scaleX()) * (tab == Outfits ? -1 : 1));
    active_->setX(tab == Outfits ? width : 0);
    addChild(labels_[tab]);
    addChild(tab == Wearing ? Ref<DisplayObject>(wearing_) : slots_);
}

// --- what he wears ---

void SpriteOutfits::updateWearing(const ItemList* list, const Item::List& running) {
    Item::List worn;
    if (list) {
        std::ranges::copy_if(list->items(), std::back_inserter(worn), [](const Ref<Item>& item) {
            return item->isClothes() && item->isWorn() && !item->isUnderwear();
        });
        std::ranges::copy_if(running, std::back_inserter(worn), [this](const Ref<Item>& item) {
            const ClothingItem* record = clothes_->getClothingItemForRank(item->getRank());
            return record && record->isWorn();
        });
    }
    wearing_->showItems(worn);
}

void SpriteOutfits::takeAllOff() {
    clothes_->removeOutfit(true, true);
    updateWearing(nullptr);
    dispatchEvent(Event("change"));
}

}  // namespace zantalia
