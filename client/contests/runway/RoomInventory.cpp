#include "client/contests/runway/RoomInventory.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/core/tweening/Tweener.h"
#include "client/model/Pcache.h"
#include "client/protocol/MsgSource.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/FilterHelper.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "client/world/WorldDataStore.h"

namespace zantalia {

using namespace runtime;

static TextFormat barText(double size, std::uint32_t color = Colors::Cream, bool fBold = false) {
    return {.font = fBold ? "FFF_LT65Bold" : "FFF_LT55", .size = size, .color = color};
}

static Ref<DisplayObject> buyKind(const RoomItem& item) {
    return ArtLibrary::create(item.fBuyForAll ? "buyForRoom_icon" : "buyForSelf_icon");
}

void RoomItem::readFromMessage(const MessageBody& body) {
    priceInGems = body.getInteger(Tag::kDBGemsBuyPrice);
    url = Interface::imagePathOffset() + body.getString(Tag::kDBItemURL);
}

// --- a row ---

class RoomInventory::Pane : public Sprite {
public:
    static constexpr int kHeight = 45;

    explicit Pane(const Ref<RoomItem>& thing) : item(thing) {
        setName(thing->art);
        setButtonMode(true);
        icon_ = addChild(make<Sprite>());
        icon_->setName("throw." + thing->art);
        auto picture = icon_->addChild(ArtLibrary::create(thing->art));
        picture->setPosition(-picture->width() / 2, -picture->height() / 2);
        icon_->setPosition(26, kHeight / 2.0);
        icon_->setMouseChildren(false);
        icon_->addEventListener("mouseDown", {this, [this](Event& event) {
                                                  event.stopPropagation();
                                                  if (item->count > 0) dispatchEvent(Event(USE_ITEM));
                                              }});
        more_ = make<Sprite>();
        quantity_ = TextHelper::addDialogText(*more_, FString::Empty, 50, 11, barText(13));
        auto buy = more_->addChild(make<SpriteButton>(
            Kbutton::Small(), Btncontrol::Function(this, [this] { dispatchEvent(Event(BUY_ITEM)); }), 54, 30));
        buy->setName("buy." + thing->art);
        buy->setPosition(108, 7);
        price_ = TextHelper::addDialogText(*buy, FS(std::to_string(thing->priceInGems)), 8, 6, barText(13));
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
        TextHelper::buildCenteredLabel(barText(12, Colors::Cream, true), LS("catwalk.throw"), bkgMinimized_->width()));
    title->setY(4);
    title->setTouchable(false);
    buymore_ = TextHelper::buildDialogText(LS("catwalk.buymore"), barText(12, Colors::Gold, true));
    buymore_->setPosition(bkgExpanded_->width() - 8 - buymore_->width(), 4);
    addEventListener("rollOver", {this, [this] { show(true); }});
    addEventListener("rollOut", {this, [this] { show(false); }});
}

RoomInventory::~RoomInventory() = default;

void RoomInventory::addItems(const std::vector<Ref<RoomItem>>& items) {
    for (const Ref<RoomItem>& item : items) {
        if (std::ranges::any_of(panes_, [&](const Ref<Pane>& pane) { return pane->item->id == item->id; })) continue;
        auto pane = make<Pane>(item);
        panes_.push_back(pane);
        pane->addEventListener(USE_ITEM, {this, [this, item] { onUseItem(item); }});
        pane->addEventListener(BUY_ITEM, {this, [this, item] { onBuyItem(item); }});
        pane->addEventListener("rollOver", {this, [this, row = pane.get()] {
                                                if (!fExpanded_) return;
                                                addChildAt(highlight_, 1);
                                                highlight_->setPosition(2, row->y() + 2);
                                            }});
        pane->addEventListener("rollOut", {this, [this] { highlight_->removeFromParent(); }});
    }
    refresh();
}

void RoomInventory::refresh() {
    for (std::size_t i = 0; i < panes_.size(); ++i) {
        addChild(panes_[i])->setPosition(5, 25 + Pane::kHeight * double(i));
        panes_[i]->show(fExpanded_);
        panes_[i]->updateQuantity();
    }
}

void RoomInventory::show(bool fExpanded) {
    if (std::exchange(fExpanded_, fExpanded) == fExpanded) return;
    (fExpanded ? bkgMinimized_ : bkgExpanded_)->removeFromParent();
    addChildAt(fExpanded ? bkgExpanded_ : bkgMinimized_, 0);
    if (fExpanded) {
        addChild(buymore_);
    } else {
        SpriteHelper::removeIfPresent({buymore_, highlight_});
    }
    for (const Ref<Pane>& pane : panes_) pane->show(fExpanded);
}

void RoomInventory::onUseItem(const Ref<RoomItem>& item) {
    selected_ = item;
    dispatchEvent(Event(USE_ITEM));
}

void RoomInventory::onBuyItem(const Ref<RoomItem>& item) {
    selected_ = item;
    if (int(Pcache::playerMe()->getGems()) < item->priceInGems) {
        make<DialogMessageBox>(LS("catwalk.not_enough_gems.title"),
                               LS("catwalk.not_enough_gems.text", item->getNamePlural()))
            ->showModal();
        return;
    }
    make<BuyConfirmDialog>(*item, Dlb::Function(this, [this] { dispatchEvent(Event(BUY_ITEM)); }))->showModal();
}

static DialogRows confirmText(const RoomItem& item) {
    auto content = make<Sprite>();
    auto kind = content->addChild(buyKind(item));
    kind->setScale(2);
    auto who = TextHelper::addDialogText(*content, LS(item.fBuyForAll ? "catwalk.foreveryone" : "catwalk.forme"),
                                         kind->width() + 10, 2, barText(16, Colors::VioletDeep, true));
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
        int gems;
    };
    for (const Kind& kind :
         {Kind{kTomatoItemID, "tomato_btn", "tomato", 1}, Kind{kRoseItemID, "rose_btn", "rose", 5},
          Kind{kPopcornItemID, "popcorn_btn", "popcorn", 5}, Kind{kHeartsItemID, "heart_btn", "hearts", 5}}) {
        auto item = make<RoomItem>();
        item->id = kind.id;
        item->art = kind.art;
        item->namePlural = std::string("catwalk.") + kind.key + ".plural";
        item->buyConfirmText = std::string("catwalk.") + kind.key + ".text";
        item->priceInGems = kind.gems;
        items_.push_back(item);
    }
}

Ref<RoomItem> CatwalkInventory::getItemByID(int id) const {
    const auto found = std::ranges::find(items_, id, [](const Ref<RoomItem>& item) { return item->id; });
    return found == items_.end() ? nullptr : *found;
}

void CatwalkInventory::onBuyItem(const Ref<RoomItem>& item) {
    if (fCanBuy_) RoomInventory::onBuyItem(item);
}

Ref<Message> CatwalkInventory::makeItemInfoMessage() const {
    auto message = Message::makeMessage(MsgTag::kTagMessageItemInfo);
    message->addInteger(Tag::kTagFields, 2);
    message->addInteger(Tag::kTagSource, MsgSource::kSourceCatwalk);
    for (const Ref<RoomItem>& item : items_) message->createChild(Tag::kTagItems).addInteger(Tag::kTagID, item->id);
    return message;
}

void CatwalkInventory::readItemInfoMessage(const Message& message) {
    for (const MessageBody* child : message.children()) {
        if (const Ref<RoomItem> item = getItemByID(child->getInteger(Tag::kDBItemID))) item->readFromMessage(*child);
    }
    for (const Ref<RoomItem>& item : items_) {
        if (const auto kept = WorldDataStore::getItem(item->id).number()) item->count = int(*kept);
    }
    addItems(items_);
    fCanBuy_ = true;
}

void CatwalkInventory::save() const {
    for (const Ref<RoomItem>& item : items_) WorldDataStore::addItem(item->id, item->count);
}

}  // namespace zantalia
