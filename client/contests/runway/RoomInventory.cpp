#include "client/contests/runway/RoomInventory.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/core/tweening/Tweener.h"
#include "client/model/Pcache.h"
#include "client/protocol/MsgSource.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/FilterHelper.h"
#include "client/ui/Popover.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ask.h"
#include "client/world/WorldDataStore.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

static TextFormat barText(double size, std::uint32_t color = Colors::Cream, bool fBold = false) {
    return {.font = fBold ? Klocalefont::BOLD : Klocalefont::NORMAL, .size = size, .color = color};
}

static Ref<DisplayObject> buyKind(const RoomItem& item) {
    return ArtLibrary::create(item.fBuyForAll ? "buyForRoom_icon" : "buyForSelf_icon");
}

// --- a row ---

class RoomInventoryPane : public Sprite {
public:
    static constexpr int kHeight = 45;

    explicit RoomInventoryPane(const Ref<RoomItem>& thing) : item(thing) {
        setName(thing->art);
        setButtonMode(true);
        icon_ = addChild(make<Sprite>());
        icon_->setName("throw." + thing->art);
        auto picture = icon_->addChild(ArtLibrary::create(thing->art));
        picture->setPosition(-picture->width() / 2, -picture->height() / 2);
        icon_->setPosition(26, kHeight / 2.0);
        icon_->setMouseChildren(false);
        icon_->listen("mouseDown", this, [this](Event& event) {
            event.stopPropagation();
            if (item->count > 0) dispatchEvent(Event(RoomInventory::kEventUseItem));
        });
        more_ = make<Sprite>();
        constexpr double kQuantity = 13, kLargest = 16;  // else two digits reach the button
        const double size = std::min(TextHelper::legible(kQuantity), kLargest);
        quantity_ = TextHelper::addDialogText(*more_, FString::Empty, 50, 11 - (size - kQuantity) / 2, barText(size));
        auto buy = more_->addChild(make<SpriteButton>(
            Kbutton::Small(),
            Btncontrol::Function(this, [this] { dispatchEvent(Event(RoomInventory::kEventBuyItem)); }), 54, 30));
        buy->setName("buy." + thing->art);
        buy->setPosition(108, 7);
        price_ = TextHelper::addDialogText(*buy, FS(std::to_string(thing->priceInGems)), 8, 5, barText(15));
        price_->setTouchable(false);
        auto gem = buy->addChild(ArtLibrary::create("Gem"));
        gem->setScale(0.35);
        gem->setPosition(27, 7);
        gem->setTouchable(false);
        auto kind = more_->addChild(buyKind(*thing));
        kind->setPosition(buy->x() - kind->width() - 5, buy->y() + 8);
    }

    void show(bool fExpanded) {
        if (fExpanded) {
            addChild(more_);
        } else {
            more_->removeFromParent();
        }
    }

    void updateQuantity() {
        if (item->count > shown_) pop();
        shown_ = item->count;
        quantity_->setText("x " + std::to_string(shown_));
        icon_->setAlpha(shown_ ? 1 : 0.4);
        FilterHelper::setFiltersFor(icon_, shown_ ? std::vector<Filter>() : std::vector{Filter::dropShadow(0)});
    }

    const Ref<RoomItem> item;

private:
    void pop() {
        constexpr double kGrow = 200;
        Tweener::mk(nullptr, icon_.get(), kGrow)
            ->tweenFromTo("scaleX", 1, 1.2)
            ->tweenFromTo("scaleY", 1, 1.2)
            ->setPingPong(true)
            ->start();
    }

    Ref<Sprite> icon_, more_;
    Ref<LocaleTextField> quantity_, price_;
    int shown_ = 0;
};

// --- the bar ---

RoomInventory::RoomInventory()
    : bkgExpanded_(ArtLibrary::create("sidePanel_expanded")),
      bkgMinimized_(ArtLibrary::create("SidePanel")),
      highlight_(ArtLibrary::create("item_rollover")) {
    setName("roomInventory");
    highlight_->setTouchable(false);
    addChild(bkgMinimized_);
    auto title = addChild(
        TextHelper::buildCenteredLabel(barText(15, Colors::Cream, true), LS("catwalk.throw"), bkgMinimized_->width()));
    title->setY(4);
    title->setTouchable(false);
    buymore_ = TextHelper::buildDialogText(LS("catwalk.buymore"), barText(14, Colors::Gold, true));
    buymore_->setPosition(bkgExpanded_->width() - 8 - buymore_->width(), 4);
    listen("rollOver", this, [this] { show(true); });
    listen("rollOut", this, &RoomInventory::onRollOut);
}

// A finger that was lifted here leaves it open until the next press elsewhere.
void RoomInventory::onRollOut() {
    if (!hitTestPoint(stage()->pointer(), true)) return show(false);
    held_ = make<Popover>(*this, *this, Popover::Function(this, &RoomInventory::showMinimized));
}

RoomInventory::~RoomInventory() = default;

void RoomInventory::addItems(const std::vector<Ref<RoomItem>>& items) {
    for (const Ref<RoomItem>& item : items) {
        if (std::ranges::any_of(panes_, [&](const auto& pane) { return pane->item->id == item->id; })) continue;
        auto pane = make<RoomInventoryPane>(item);
        panes_.push_back(pane);
        pane->listen(kEventUseItem, this, [this, item] { onUseItem(item); });
        pane->listen(kEventBuyItem, this, [this, item] { onBuyItem(item); });
        pane->listen("rollOver", this, [this, row = pane.get()] {
            if (!fExpanded_) return;
            addChildAt(highlight_, 1);
            highlight_->setPosition(2, row->y() + 2);
        });
        pane->listen("rollOut", this, [this] { highlight_->removeFromParent(); });
    }
    refresh();
}

void RoomInventory::refresh() {
    for (std::size_t i = 0; i < panes_.size(); ++i) {
        addChild(panes_[i])->setPosition(5, 25 + RoomInventoryPane::kHeight * double(i));
        panes_[i]->show(fExpanded_);
        panes_[i]->updateQuantity();
    }
}

void RoomInventory::show(bool fExpanded) {
    held_ = nullptr;
    if (std::exchange(fExpanded_, fExpanded) == fExpanded) return;
    (fExpanded ? bkgMinimized_ : bkgExpanded_)->removeFromParent();
    addChildAt(fExpanded ? bkgExpanded_ : bkgMinimized_, 0);
    if (fExpanded) {
        addChild(buymore_);
    } else {
        SpriteHelper::removeIfPresent({buymore_, highlight_});
    }
    for (const auto& pane : panes_) pane->show(fExpanded);
}

void RoomInventory::onUseItem(const Ref<RoomItem>& item) {
    selected_ = item;
    dispatchEvent(Event(kEventUseItem));
}

void RoomInventory::onBuyItem(const Ref<RoomItem>& item) {
    selected_ = item;
    if (int(Pcache::playerMe()->getGems()) < item->priceInGems) {
        inform(LS("catwalk.not_enough_gems.title"), LS("catwalk.not_enough_gems.text", item->getNamePlural()));
        return;
    }
    make<BuyConfirmDialog>(*item, Dlb::Function(this, [this] { dispatchEvent(Event(kEventBuyItem)); }))->showModal();
}

static DialogRows confirmText(const RoomItem& item) {
    auto content = make<Sprite>();
    auto kind = content->addChild(buyKind(item));
    kind->setScale(2);
    auto who = TextHelper::addDialogText(
        *content, LS(item.fBuyForAll ? "catwalk.foreveryone" : "catwalk.forme"), kind->width() + 10, 2,
        barText(16, Colors::VioletDeep, true));
    auto text =
        content->addChild(TextHelper::buildWrappedText(barText(13, Colors::Ink), LString(item.buyConfirmText), 268));
    text->setY(34);
    who->setTouchable(false);
    return DialogRows{DialogRows::Row(Ref<DisplayObject>(content))};
}

BuyConfirmDialog::BuyConfirmDialog(const RoomItem& item, const Dlb::Function& onBuy)
    : DialogMessageBox(LS("catwalk.buyconfirm.title", item.minBuyQuantity, item.getNamePlural()), confirmText(item),
                       Dlbs{make<Dlb>(LS("quickshop.buying.button_buy"), onBuy), createDlbCancel()}) {}

// --- what people throw at the entrants ---

CatwalkInventory::CatwalkInventory() {
    struct Kind {
        int id;
        const char *art, *key;
    };
    for (const Kind& kind :
         {Kind{kTomatoItemID, "tomato_btn", "tomato"}, Kind{kRoseItemID, "rose_btn", "rose"},
          Kind{kPopcornItemID, "popcorn_btn", "popcorn"}, Kind{kHeartsItemID, "heart_btn", "hearts"}}) {
        auto item = make<RoomItem>();
        item->id = kind.id;
        item->art = kind.art;
        item->namePlural = std::string("catwalk.") + kind.key + ".plural";
        item->buyConfirmText = std::string("catwalk.") + kind.key + ".text";
        if (const auto kept = WorldDataStore::getItem(item->id).number()) item->count = int(*kept);
        items_.push_back(item);
    }
}

Ref<RoomItem> CatwalkInventory::getItemByID(int id) const {
    const auto found = std::ranges::find(items_, id, [](const Ref<RoomItem>& item) { return item->id; });
    return found == items_.end() ? nullptr : *found;
}

void CatwalkInventory::onBuyItem(const Ref<RoomItem>& item) {
    if (canBuy_) RoomInventory::onBuyItem(item);
}

ItemsWish CatwalkInventory::itemInfoWish() const {
    ItemsWish wish{.source = MsgSource::kSourceCatwalk, .which = 2};
    for (const Ref<RoomItem>& item : items_) wish.items.push_back({item->id});
    return wish;
}

void CatwalkInventory::readItemInfo(const Goods& goods) {
    for (const ItemRecord& told : goods.items) {
        const Ref<RoomItem> item = getItemByID(told.itemID_);
        if (!item) continue;
        item->priceInGems = told.buyPriceGems_;
        item->url = Interface::imagePathOffset() + told.url_;
    }
    addItems(items_);
    canBuy_ = true;
}

void CatwalkInventory::change(RoomItem& item, int howMany) {
    item.add(howMany);
    save();
    refresh();
}

void CatwalkInventory::save() const {
    for (const Ref<RoomItem>& item : items_) WorldDataStore::addItem(item->id, item->count);
}

}  // namespace zantalia
