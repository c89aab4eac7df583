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
#include "client/world/WorldDataStore.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

static TextFormat barText(double size, std::uint32_t color = Colors::Cream, bool fBold = false) {
    return {.font = fBold ? "FFF_LT65Bold" : "FFF_LT55", .size = size, .color = color};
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
        m_icon = addChild(make<Sprite>());
        m_icon->setName("throw." + thing->art);
        auto picture = m_icon->addChild(ArtLibrary::create(thing->art));
        picture->setPosition(-picture->width() / 2, -picture->height() / 2);
        m_icon->setPosition(26, kHeight / 2.0);
        m_icon->setMouseChildren(false);
        m_icon->listen("mouseDown", this, [this](Event& event) {
            event.stopPropagation();
            if (item->count > 0) dispatchEvent(Event(RoomInventory::kEventUseItem));
        });
        m_more = make<Sprite>();
        constexpr double kQuantity = 13, kLargest = 16;  // else two digits reach the button
        const double size = std::min(TextHelper::legible(kQuantity), kLargest);
        m_quantity = TextHelper::addDialogText(*m_more, FString::Empty, 50, 11 - (size - kQuantity) / 2, barText(size));
        auto buy = m_more->addChild(make<SpriteButton>(
            Kbutton::Small(),
            Btncontrol::Function(this, [this] { dispatchEvent(Event(RoomInventory::kEventBuyItem)); }), 54, 30));
        buy->setName("buy." + thing->art);
        buy->setPosition(108, 7);
        m_price = TextHelper::addDialogText(*buy, FS(std::to_string(thing->priceInGems)), 8, 5, barText(15));
        m_price->setTouchable(false);
        auto gem = buy->addChild(ArtLibrary::create("Gem"));
        gem->setScale(0.35);
        gem->setPosition(27, 7);
        gem->setTouchable(false);
        auto kind = m_more->addChild(buyKind(*thing));
        kind->setPosition(buy->x() - kind->width() - 5, buy->y() + 8);
    }

    void show(bool fExpanded) {
        if (fExpanded) {
            addChild(m_more);
        } else {
            m_more->removeFromParent();
        }
    }

    void updateQuantity() {
        if (item->count > m_shown) pop();
        m_shown = item->count;
        m_quantity->setText("x " + std::to_string(m_shown));
        m_icon->setAlpha(m_shown ? 1 : 0.4);
        FilterHelper::setFiltersFor(m_icon, m_shown ? std::vector<Filter>() : std::vector{Filter::dropShadow(0)});
    }

    const Ref<RoomItem> item;

private:
    void pop() {
        constexpr double kGrow = 200;
        Tweener::mk(nullptr, m_icon.get(), kGrow)
            ->tweenFromTo("scaleX", 1, 1.2)
            ->tweenFromTo("scaleY", 1, 1.2)
            ->setPingPong(true)
            ->start();
    }

    Ref<Sprite> m_icon, m_more;
    Ref<LocaleTextField> m_quantity, m_price;
    int m_shown = 0;
};

// --- the bar ---

RoomInventory::RoomInventory()
    : m_bkgExpanded(ArtLibrary::create("sidePanel_expanded")),
      m_bkgMinimized(ArtLibrary::create("SidePanel")),
      m_highlight(ArtLibrary::create("item_rollover")) {
    setName("roomInventory");
    m_highlight->setTouchable(false);
    addChild(m_bkgMinimized);
    auto title = addChild(
        TextHelper::buildCenteredLabel(barText(15, Colors::Cream, true), LS("catwalk.throw"), m_bkgMinimized->width()));
    title->setY(4);
    title->setTouchable(false);
    m_buymore = TextHelper::buildDialogText(LS("catwalk.buymore"), barText(14, Colors::Gold, true));
    m_buymore->setPosition(m_bkgExpanded->width() - 8 - m_buymore->width(), 4);
    listen("rollOver", this, [this] { show(true); });
    listen("rollOut", this, &RoomInventory::onRollOut);
}

// A finger that was lifted here leaves it open until the next press elsewhere.
void RoomInventory::onRollOut() {
    if (!hitTestPoint(stage()->pointer(), true)) return show(false);
    m_held = make<Popover>(*this, *this, Popover::Function(this, &RoomInventory::showMinimized));
}

RoomInventory::~RoomInventory() = default;

void RoomInventory::addItems(const std::vector<Ref<RoomItem>>& items) {
    for (const Ref<RoomItem>& item : items) {
        if (std::ranges::any_of(m_panes, [&](const auto& pane) { return pane->item->id == item->id; })) continue;
        auto pane = make<RoomInventoryPane>(item);
        m_panes.push_back(pane);
        pane->listen(kEventUseItem, this, [this, item] { onUseItem(item); });
        pane->listen(kEventBuyItem, this, [this, item] { onBuyItem(item); });
        pane->listen("rollOver", this, [this, row = pane.get()] {
            if (!m_fExpanded) return;
            addChildAt(m_highlight, 1);
            m_highlight->setPosition(2, row->y() + 2);
        });
        pane->listen("rollOut", this, [this] { m_highlight->removeFromParent(); });
    }
    refresh();
}

void RoomInventory::refresh() {
    for (std::size_t i = 0; i < m_panes.size(); ++i) {
        addChild(m_panes[i])->setPosition(5, 25 + RoomInventoryPane::kHeight * double(i));
        m_panes[i]->show(m_fExpanded);
        m_panes[i]->updateQuantity();
    }
}

void RoomInventory::show(bool fExpanded) {
    m_held = nullptr;
    if (std::exchange(m_fExpanded, fExpanded) == fExpanded) return;
    (fExpanded ? m_bkgMinimized : m_bkgExpanded)->removeFromParent();
    addChildAt(fExpanded ? m_bkgExpanded : m_bkgMinimized, 0);
    if (fExpanded) {
        addChild(m_buymore);
    } else {
        SpriteHelper::removeIfPresent({m_buymore, m_highlight});
    }
    for (const auto& pane : m_panes) pane->show(fExpanded);
}

void RoomInventory::onUseItem(const Ref<RoomItem>& item) {
    m_selected = item;
    dispatchEvent(Event(kEventUseItem));
}

void RoomInventory::onBuyItem(const Ref<RoomItem>& item) {
    m_selected = item;
    if (int(Pcache::playerMe()->getGems()) < item->priceInGems) {
        make<DialogMessageBox>(
            LS("catwalk.not_enough_gems.title"), LS("catwalk.not_enough_gems.text", item->getNamePlural()))
            ->showModal();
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
        m_items.push_back(item);
    }
}

Ref<RoomItem> CatwalkInventory::getItemByID(int id) const {
    const auto found = std::ranges::find(m_items, id, [](const Ref<RoomItem>& item) { return item->id; });
    return found == m_items.end() ? nullptr : *found;
}

void CatwalkInventory::onBuyItem(const Ref<RoomItem>& item) {
    if (m_canBuy) RoomInventory::onBuyItem(item);
}

ItemsWish CatwalkInventory::itemInfoWish() const {
    ItemsWish wish{.source = MsgSource::kSourceCatwalk, .which = 2};
    for (const Ref<RoomItem>& item : m_items) wish.items.push_back({item->id});
    return wish;
}

void CatwalkInventory::readItemInfo(const Goods& goods) {
    for (const ItemRecord& told : goods.items) {
        const Ref<RoomItem> item = getItemByID(told.m_ItemID);
        if (!item) continue;
        item->priceInGems = told.m_BuyPriceGems;
        item->url = Interface::imagePathOffset() + told.m_URL;
    }
    addItems(m_items);
    m_canBuy = true;
}

void CatwalkInventory::change(RoomItem& item, int howMany) {
    item.add(howMany);
    save();
    refresh();
}

void CatwalkInventory::save() const {
    for (const Ref<RoomItem>& item : m_items) WorldDataStore::addItem(item->id, item->count);
}

}  // namespace zantalia
