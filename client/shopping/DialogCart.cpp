#include "client/shopping/DialogCart.h"

#include "client/assets/ArtLibrary.h"
#include "client/inventory/list/CartDialogs.h"
#include "client/model/CacheCart.h"
#include "client/model/ItemList.h"
#include "client/model/Pcache.h"
#include "client/model/UIFlag.h"
#include "client/shell/ShellDialogs.h"
#include "client/shell/ShellPlayers.h"
#include "client/shopping/ItemVariations.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteRadio.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ask.h"
#include "runtime/LastTap.h"

namespace zantalia {

using namespace runtime;

static constexpr int kCartWidth = 490, kCartHeight = 500, kSwitchHeight = 30;

static bool isMe(const Player& player) {
    return Pcache::playerMe() && player.getUserID() == Pcache::playerMe()->getUserID();
}

static DialogBase2::Dlbs cartButtons(bool fMe) {
    if (!fMe) return {DialogBase2::createDlbClose()};
    return {DialogBase2::createDlbUp(), DialogBase2::createDlbDown(), DialogBase2::createDlbClose()};
}

static FString titleOf(const Kcart& kcart, const Player& whose) {
    const std::string key = &kcart == &Kcart::Wishlist ? "wishlist.title" : "bragbag.title";
    return isMe(whose) ? LS(key + ".mine") : LS(key, whose.getName());
}

DialogCart::DialogCart(const Kcart& kcart, Player& whose)
    : DialogBase2(kCartWidth, kCartHeight, cartButtons(isMe(whose)), titleOf(kcart, whose)),
      kcart_(kcart),
      whose_(&whose) {
    if (isMe(whose)) {
        up_ = rgdlb[0];
        down_ = rgdlb[1];
        up_->listen(EventDlbClick::DLB_CLICK, this, [this] { move(true); });
        down_->listen(EventDlbClick::DLB_CLICK, this, [this] { move(false); });
        for (const Ref<Dlb>& step : {up_, down_}) countEachTap(*buttonFromDlb(step.get()));
        updateButtons();
    }
    addLoadingText(*this);
    load();
}

// Unless he has put them in another order, which nobody else knows yet.
void DialogCart::load() {
    if (!fMoved_) CacheCart::ensureCart(kcart_, whose_->getUserID(), {this, &DialogCart::onCart});
}

void DialogCart::onCart(ParamsEnsureCart* cart) {
    if (fMoved_) return;
    if (!cart || !cart->kserror.fSuccess()) return shown_ ? void() : showThings(nullptr);
    const bool fOwnBag = &kcart_ == &Kcart::BragBag && isMe(*whose_);
    if (fOwnBag && !shown_) addAutoPopulate();
    Item::List items = cart->rgitem;
    std::ranges::stable_sort(items, {}, [](const Ref<Item>& item) { return item->position_; });
    if (shown_ && ItemList::fSame(*shown_, items)) return;
    shown_ = items;
    std::vector<int> ids;
    for (const Ref<Item>& item : items) ids.push_back(item->getItemID());
    variations_ = make<ItemVariations>(ids, !fOwnBag, ItemVariations::Ready(this, &DialogCart::showThings));
}

// There is one entry for each thing, in all its looks; the first is the one that was wished for or kept. One's own bag
// has no others: the look that an entry shows is saved with the order.
void DialogCart::showThings(const std::vector<ItemLooks>* things) {
    removeLoadingText(*this);
    if (!things) {
        shown_.reset();
        if (list_ || words_) return;
        words_ = TextHelper::addDialogText(*this, LS("list.failed"), xLeft(), yTop(), Styles::textformatDialogText);
        return;
    }
    if (things->empty()) return showEmpty();
    if (list_) return list_->showLooks(*things);
    if (words_) {
        std::exchange(words_, nullptr)->removeFromParent();
        showOrder(true);
        changeHeight(kCartHeight);
    }
    const bool fMe = isMe(*whose_), fBragBag = &kcart_ == &Kcart::BragBag;
    const StyListboxItems sty{
        .fCombineItems = true,
        .fIncludeAddToCart = true,
        .fLineSelection = true,
        .fAddToWishlistButton = !(fMe && fBragBag),
        .fRemoveWishlistButton = fMe && !fBragBag,
        .fRemoveBragButton = fMe && fBragBag,
        .kpriceToShow = Kprice::Buy,
        .fSingleColumnPricing = true};
    const int foot = fBragBag && fMe ? kSwitchHeight : 0;
    list_ = make<ListboxItems>(sty, Ref<Player>(Pcache::playerMe()), dxWidthInner(), dyHeightInner() - foot);
    list_->setPosition(xLeft(), yTop());
    list_->buttonAdd = LS(fBragBag ? "store.button_buy" : "profile.button.buy");
    list_->listen(EventAddToCart::EVENT, this, &DialogCart::onAddToCart);
    list_->listen(ListboxItems::EVENT_SELECTION_CHANGED, this, &DialogCart::onSelection);
    list_->showLooks(*things);
    addChild(list_);
}

void DialogCart::onSelection() { list_ && list_->itemCount() ? updateButtons() : showEmpty(); }

void DialogCart::showOrder(bool fShow) {
    for (const Ref<Dlb>& button : {up_, down_}) {
        if (button) showDlb(button.get(), fShow);
    }
}

// Its middle stays where it is.
void DialogCart::changeHeight(int height) {
    const int before = dyHeight;
    resize(-1, height, false);
    setY(y() + (before - dyHeight) / 2 * scaleY());
}

void DialogCart::showEmpty() {
    if (list_) std::exchange(list_, nullptr)->removeFromParent();  // the last one was removed
    if (words_) words_->removeFromParent();
    const auto empty = addChild(make<Sprite>());
    words_ = empty;
    const bool fOwnBag = &kcart_ == &Kcart::BragBag && isMe(*whose_);
    auto words = make<LocaleTextField>();
    TextFormat format = Styles::textformatDialogText;
    format.size = TextHelper::legible(15);
    words->setDefaultTextFormat(format);
    words->setMultiline(true);
    words->setWordWrap(true);
    words->setWidth(dxWidthInner() - 40);
    words->setText(LS(fOwnBag                      ? "bragbag.intro.message"
                      : &kcart_ == &Kcart::BragBag ? "bragbag.empty"
                                                   : "wishlist.message_empty"));
    words->setHeight(words->textHeight() + 4);
    words->setPosition(xLeft() + 20, yTop() + 40);
    empty->addChild(words);
    showOrder(false);
    if (!fOwnBag) return changeHeight(int(words->height()) + 150);  // no more than the words need
    auto heading = TextHelper::buildCenteredLabel(
        TextHelper::setFormat(16, Klocalefont::BOLD, *Styles::textformatDialogText.color), LS("bragbag.intro.title"),
        dxWidthInner());
    heading->setPosition(xLeft(), yTop() + 8);
    empty->addChild(heading);
    auto demo = empty->addChild(ArtLibrary::create("BragBag_Demo"));
    demo->setPosition(xCenter() - demo->width() / 2,
                      std::min(words->y() + words->height() + 16, yBottom() - kSwitchHeight - demo->height()));
    const std::pair<const char*, FString> labels[] = {
        {"buttonText", LS("bragbag.button_add")}, {"profileText", titleOf(kcart_, *whose_)}};
    for (const auto& [name, label] : labels) {
        if (auto* field = SpriteHelper::getByName<TextField>(demo.get(), name)) field->setText(label.toString());
    }
}

// New rare things come into the bag by themselves, unless he says no.
void DialogCart::addAutoPopulate() {
    auto box = make<SpriteCheckbox>(LS("bragbag.autoadd"), !UIFlag::DisableBragBagAutoPopulate.fEnabled());
    box->listen(SpriteCheckbox::CHECK_STATE_CHANGED, this, [box = box.get()] {
        UIFlag::DisableBragBagAutoPopulate.setFEnabled(!box->fChecked());
    });
    box->setScale(std::min(1.0, dxWidthInner() / box->width()));
    box->setPosition(xLeft(), yBottom() - kSwitchHeight + 4);
    addChild(box);
}

// --- buying ---

void DialogCart::onAddToCart(EventAddToCart& event) {
    const Ref<Item> item = event.item->clone();
    if (&kcart_ == &Kcart::Wishlist && !isMe(*whose_)) return askForWhom(item);
    buy(item, {.kshoppingmethod = &kcart_ == &Kcart::BragBag ? KshoppingMethod::BragBag : KshoppingMethod::Wishlist});
}

void DialogCart::askForWhom(const Ref<Item>& item) {
    const auto forMe = make<Dlb>(
        LS("quickshop.dialog_wishlist_decision.button_buy_for_me"),
        Dlb::Function(this, [this, item] { buy(item, {.kshoppingmethod = KshoppingMethod::Wishlist}); }));
    const auto asPresent = make<Dlb>(LS("quickshop.dialog_wishlist_decision.button_buy_gift_for", whose_->getName()),
                                     Dlb::Function(this, [this, item] { buyPresent(item); }));
    make<DialogMessageBox>(
        LS("quickshop.dialog_wishlist_decision.title"),
        LS("quickshop.dialog_wishlist_decision.message", whose_->getName()), Dlbs{forMe, asPresent, createDlbClose()},
        450)
        ->showModal();
}

void DialogCart::buyPresent(const Ref<Item>& item) {
    if (!item->isGems() && !Kworld::fAllowCoinItemGifts()) {
        inform(LS("quickshop.dialog_gift_error.title"), LS("quickshop.dialog_gift_error.message"));
        return;
    }
    buy(item, {.kshoppingmethod = KshoppingMethod::WishlistGift, .kgift = &Kgift::Profile, .playerTo = whose_});
}

void DialogCart::buy(const Ref<Item>& item, Purchase purchase) {
    buyer_->buy(item, std::move(purchase), {this, [this](Buyer::End end) {
                                                if (end == Buyer::End::Bought) close();
                                            }});
}

// --- the order ---

void DialogCart::move(bool fUp) {
    if (!list_) return;
    fMoved_ = true;
    fUp ? list_->moveSelectedItemUp() : list_->moveSelectedItemDown();
    updateButtons();
}

void DialogCart::updateButtons() {
    if (!up_) return;
    const int at = list_ ? list_->getSelectedItemIndex() : -1;
    enableDlb(up_.get(), at > 0);
    enableDlb(down_.get(), at >= 0 && at < list_->itemCount() - 1);
}

void DialogCart::close() {
    if (std::exchange(fMoved_, false) && list_) {
        Item::List items = list_->getSelectedItems();
        for (std::size_t i = 0; i < items.size(); ++i) items[i]->position_ = int(i) + 1;
        CacheCart::setCart(kcart_, items);
    }
    DialogBase2::close();
}

// --- by name ---

template <const Kcart& kcart>
static Ref<SpriteModal> makeCartDialog(Player& whose) {
    return make<DialogCart>(kcart, whose);
}
static const CartDialogs::Entry kCarts[] = {
    {Kcart::Wishlist, &makeCartDialog<Kcart::Wishlist>}, {Kcart::BragBag, &makeCartDialog<Kcart::BragBag>}};

template <const Kcart& kcart>
static Ref<DisplayObject> showCart(Shell&, int userid) {
    const Ref<Player> whose = userid ? ShellPlayers::getPlayer(userid) : Ref<Player>(Pcache::playerMe());
    if (whose) make<DialogCart>(kcart, *whose)->showModal();
    return nullptr;
}
static const ShellDialogs::Entry kCartsByName[] = {
    {"wishlist", &showCart<Kcart::Wishlist>}, {"bragbag", &showCart<Kcart::BragBag>}};

}  // namespace zantalia
