#include "client/shopping/store/SpriteShop.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Future.h"
#include "client/boot/Interface.h"
#include "client/inventory/EventCategorySelectionChanged.h"
#include "client/model/Desnr.h"
#include "client/model/ItemList.h"
#include "client/model/Player.h"
#include "client/shopping/stampbook/CacheStampitem.h"
#include "client/ui/Colors.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteCombobox.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

SpriteShop::SpriteShop(const StoreSettings& store, const Ref<Player>& player, int width, int height, OwnedTest owned,
                       ItemTest has, ItemTest worn)
    : store_(store),
      has_(std::move(has)),
      worn_(std::move(worn)),
      player_(player),
      width_(width),
      dyHead_(TextHelper::isOnPhone() ? 54 : 38),
      head_(addChild(make<Sprite>())),
      iddesigner_(store.iddesignerDefault) {
    const Kstore& kstore = store_.kstore;
    for (const Kstore::Tree tree : store_.rgtree) {
        roots_.push_back(make<Catg>(tree(), nullptr, *kstore.kcatvis, Future::fEnabled()));
    }
    StoreItems::changed().registerObserver({this, &SpriteShop::showAgain});
    if (kstore.fMarketplace()) true_.emplace(*this, StaysTrue::Load(this, &SpriteShop::showAgain));
    showAgain();
    categories_ = make<ScrollableTabPane>(
        width, height - dyHead_,
        ScrollableTabPane::Options{
            .fScroll = true, .topMargin = 4, .alpha = 0, .styScroll = StyScrollBar::Profile3ScrollBar()});
    auto tiles = make<SpriteCategories>(
        roots_, width - 20, player->isMale(),
        SpriteCategories::Options{.alphaInactive = 1, .fProfile3 = true, .largestLink = 17});
    tiles->listen(EventCategorySelectionChanged::SELECTION_CHANGED, this, [this](EventCategorySelectionChanged& event) {
        showCategory(event.catg);
    });
    categories_->insert(tiles);
    categories_->updateScrollBar(int(tiles->height()) + 10);
    categories_->setY(dyHead_);

    const StyListboxItems sty{
        .fCombineItems = true,
        .fIncludeAddToCart = true,
        .fLineSelection = true,
        .fShowOwnedIndicator = true,
        .fIncludeTryOnTakeOff = true,
        .fMarketplace = kstore.fMarketplace(),
        .fAddToWishlistButton = !kstore.kgift && !kstore.fMarketplace(),
        .colorBackground = Colors::PlumDeep,
        .kpriceToShow = Kprice::Buy};
    list_ = make<ListboxItems>(sty, player, width, height - dyHead_, std::move(owned));
    list_->setY(dyHead_);
    if (kstore.kgift) list_->buttonAdd = LS("profile.send_gift.button_buy");
    for (const char* type : {EventAddToCart::EVENT, EventTryOnTakeOff::EVENT}) {
        list_->listen(type, this, [this](Event& event) { dispatchEvent(*event.clone()); });
    }
    if (store_.fForStampbook) {
        CacheStampitem::getStampItems({this, [this](const std::vector<Stampitem>& stamps) {
                                           for (const Stampitem& stamp : stamps)
                                               stamps_.insert(Interface::imagePathOffset() + stamp.url);
                                           fShown_ = false;
                                           showGoods();
                                       }});
    }
    showCategory(firstCategory());
}

// For the stamp book that of the months.
Ref<Catg> SpriteShop::firstCategory() const {
    const std::string wanted = store_.fForStampbook ? "mont" : store_.kstore.firstSubtype;
    Ref<Catg> first;
    for (const Ref<Catg>& root : roots_) {
        root->recurseChildren([&](Catg& catg) {
            if (!first && (wanted.empty() ? catg.fNewCategory : catg.dbSubtype == wanted)) first = &catg;
        });
    }
    if (first) return first;
    return roots_.front()->fHasChildren() ? roots_.front()->rgcatgChild.front() : roots_.front();
}

// --- designers ---

// One can choose among those who have something on this shelf. Elsewhere the choice waits.
void SpriteShop::offerDesigners(const Item::List& goods) {
    constexpr int kWidth = 170;
    std::vector<int> ids = store_.rgiddesigner;
    if (store_.kstore.fIncludeCrewDesigner && player_->crewID) ids.push_back(StoreSettings::kCrewDesigner);
    std::erase_if(ids, [&](int id) { return !std::ranges::count(goods, id, &Item::getDesigner); });
    if (ids.size() < 2 || store_.kstore.fAllDesignersOnly) ids.clear();
    if (std::exchange(offered_, ids) == ids) return;
    if (designers_) std::exchange(designers_, nullptr)->removeFromParent();
    if (ids.empty()) return;
    designers_ = make<SpriteCombobox>(kWidth, SpriteCombobox::Options{.dyBoxHeight = dyHead_ - 14});
    designers_->setName("designers");
    designers_->addTextItem(LS("store.select_designer.all_designers"), StoreSettings::kAllDesigners);
    for (const int id : ids) {
        auto emblem = ArtLibrary::create("Emblem_" + std::to_string(id));
        emblem->setScale(0.5);
        emblem->setPosition(kWidth - 28, 8);
        designers_->addImageItem(FS(Item::s_getDesignerName(id)), id, emblem);
    }
    if (std::ranges::count(ids, iddesigner_)) designers_->selectItemByValue(iddesigner_);
    designers_->listen(SpriteCombobox::SELECTED_ITEM_CHANGED, this, [this] {
        iddesigner_ = int(designers_->getSelectedValue().number().value_or(0));
        fShown_ = false;
        showGoods();
        dispatchEvent(Event(DESIGNER_CHANGED));
    });
    addToHead(designers_, width_ - kWidth - 4);
}

bool SpriteShop::fWanted(const Item& item) const {
    if (store_.fGemItemsOnly && !item.isGems()) return false;
    return !store_.fForStampbook || (stamps_.contains(item.getBaseURL()) && !has_(item));
}

bool SpriteShop::fOfChosenDesigner(const Item& item) const {
    if (std::ranges::count(offered_, iddesigner_)) return item.getDesigner() == iddesigner_;
    // A room may show some of them only.
    const bool fKnown = Desnr::desnrFromId(Desnr::rgdesnrAllDefinitions(), item.getDesigner());
    return store_.fPopup || !fKnown || std::ranges::count(store_.rgiddesigner, item.getDesigner()) ||
           item.getDesigner() == StoreSettings::kCrewDesigner;
}

// --- categories and goods ---

void SpriteShop::showAgain() {
    goods_ = make<StoreItems>(player_, store_);
    goods_->listen(StoreItems::RECEIVED, this, &SpriteShop::showGoods);
    fShown_ = false;
    if (catg_) showGoods();
}

static Ref<DisplayObject> headline(const FString& text) {
    return TextHelper::buildDialogText(text, TextHelper::setFormat(18, Klocalefont::BOLD, Colors::Cream));
}

void SpriteShop::addToHead(const Ref<DisplayObject>& part, double x) {
    head_->addChild(part)->setPosition(x, dyHead_ / 2 - 1 - part->height() / 2);
}

void SpriteShop::showCategories() {
    catg_ = nullptr;
    list_->removeFromParent();
    if (note_) std::exchange(note_, nullptr)->removeFromParent();
    head_->removeChildren();
    addToHead(headline(LS("store.filter_category.show2")), 8);
    addChild(categories_);
}

void SpriteShop::showCategory(const Ref<Catg>& catg) {
    if (!catg) return;
    catg_ = catg;
    const Catg* root = catg.get();
    while (root->catgParent) root = root->catgParent;
    if (std::exchange(tree_, root->xmlCategory) != tree_) dispatchEvent(Event(TREE_CHANGED));
    fShown_ = false;
    categories_->removeFromParent();
    head_->removeChildren();
    const auto back = make<SpriteButtonText>(
        Kbutton::SmallLowerCase(), LS("store.filter_category.show2"),
        Btncontrol::Function(this, &SpriteShop::showCategories), 70, dyHead_ - 14);
    back->setName("allCategories");
    addToHead(back, 4);
    const FString name = catg->fNewCategory ? FString(LS("store.shop_category_new.new")) : catg->label;
    addToHead(headline(name), back->width() + 16);
    designers_ = nullptr;
    offered_.clear();
    if (note_) std::exchange(note_, nullptr)->removeFromParent();
    list_->removeAllItems();
    shown_.clear();
    addChild(list_);
    showGoods();
}

void SpriteShop::showGoods() {
    if (!catg_ || fShown_) return;
    std::optional<Item::List> goods = goods_->itemsOf(*catg_);
    fShown_ = goods.has_value();
    if (!goods && (note_ || !shown_.empty())) return;  // until they have come
    if (goods) {
        std::erase_if(*goods, [this](const Ref<Item>& item) { return !fWanted(*item); });
        offerDesigners(*goods);
        std::erase_if(*goods, [this](const Ref<Item>& item) { return !fOfChosenDesigner(*item); });
        noteWorn(*goods);
    }
    if (!shown_.empty() && goods && ItemList::fSame(*goods, shown_)) return;
    if (note_) std::exchange(note_, nullptr)->removeFromParent();
    shown_ = goods.value_or(Item::List());
    if (!shown_.empty()) return list_->showItems(Itg::rgitgBuild(shown_, store_.kstore.fMarketplace()));
    list_->removeAllItems();
    note_ = addChild(TextHelper::buildCenteredLabel(
        TextHelper::setFormat(16, Klocalefont::NORMAL, Colors::Cream),
        LS(goods ? "store.empty" : "dialog.loading_text"), width_));
    note_->setPosition(0, 120);
}

// What he wears may be a copy of his own.
void SpriteShop::noteWorn(const Item::List& goods) const {
    for (const Ref<Item>& item : goods) {
        if (worn_(*item) != item->isWorn()) item->isWorn() ? item->carryItem() : item->wearItem();
    }
}

void SpriteShop::updateWearingIndicators() {
    noteWorn(list_->getItems());
    list_->updateWearingIndicators();
}

}  // namespace zantalia
