// What somebody sells on the marketplace, and what he would trade. Each purchase closes it, a refused one, too: what is
// there has changed.
#include "client/assets/ArtLibrary.h"
#include "client/inventory/list/ListboxItems.h"
#include "client/model/CacheCart.h"
#include "client/model/ItemList.h"
#include "client/model/Mcache.h"
#include "client/model/Pcache.h"
#include "client/shell/ShellDialogs.h"
#include "client/shell/ShellPlayers.h"
#include "client/shopping/Buyer.h"
#include "client/ui/Colors.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/StaysTrue.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

namespace {

class DialogPlayerMarketplace : public DialogBase2 {
public:
    explicit DialogPlayerMarketplace(Player& player)
        : DialogBase2(550, 500, {createDlbClose()}, titleFor(player)), player_(&player) {
        setName("playerMarketplace");
        addLoadingText(*this);
        load();
    }

private:
    static DialogRows titleFor(const Player& player) {
        auto row = make<Sprite>();
        auto words = TextHelper::buildDialogText(
            LS("profile.marketplace.title", player.getName()),
            TextHelper::setFormat(20, Klocalefont::BOLD, Colors::Cream));
        auto icon = row->addChild(ArtLibrary::create("Icon_Marketplace"));
        SpriteHelper::centerUsingImageBounds(*icon, 14, int(words->height() / 2));
        row->addChild(words)->setX(34);
        return DialogRows{Ref<DisplayObject>(row)};
    }

    void load() {
        CacheCart::ensureCart(Kcart::Marketplace, player_->getUserID(), {this, &DialogPlayerMarketplace::onListing});
    }

    void onListing(ParamsEnsureCart* cart) {
        removeLoadingText(*this);
        if (cart && cart->kserror == Kserror::Blocked) {
            inform(LS("dialog.title_error"), LS("profile.crush.error.1"));
            return close();
        }
        if (!cart && shown_) return;  // he looks again soon
        for (const Ref<Item>& item : cart ? cart->rgitem : Item::List()) {
            item->shopFields().ownerID_ = player_->getUserID();
            item->shopFields().ownerName_ = player_->getName();
            item->configurePricesForMarket();
        }
        if (cart && shown_ && ItemList::fSame(*shown_, cart->rgitem)) return;
        if (cart && cart->rgitem.empty() && !shown_) {
            make<DialogMessageBox>(titleFor(*player_), LS("profile.marketplace.none"), std::nullopt, 550)->showModal();
            return close();
        }
        if (none_) std::exchange(none_, nullptr)->removeFromParent();
        if (cart && !cart->rgitem.empty()) {
            shown_ = cart->rgitem;
            return Mcache::populateMarketPrices(*shown_, false, {this, &DialogPlayerMarketplace::showGoods});
        }
        shown_ = cart ? std::optional(Item::List()) : std::nullopt;
        if (list_) std::exchange(list_, nullptr)->removeFromParent();
        const FString words = cart ? FString(LS("profile.marketplace.none")) : FString(LS("list.failed"));
        none_ = TextHelper::addDialogText(*this, words, xLeft(), yTop(), Styles::textformatDialogText);
    }

    void showGoods() {
        if (shown_->empty()) return;  // sold meanwhile
        const bool fFirst = !list_;
        if (fFirst) buildList();
        list_->showItems(Itg::rgitgBuild(*shown_, true, false));
        if (fFirst && shown_->size() == 1) list_->selectItem(shown_->front().get());
    }

    void buildList() {
        const StyListboxItems sty{
            .fIncludeAddToCart = true, .fLineSelection = true, .fMarketplace = true, .kpriceToShow = Kprice::Buy};
        list_ = make<ListboxItems>(sty, Ref<Player>(Pcache::playerMe()), dxWidthInner(), dyHeightInner());
        list_->setPosition(xLeft(), yTop());
        list_->listen(EventAddToCart::EVENT, this, [this](EventAddToCart& event) {
            buyer_->buy(event.item, {.kshoppingmethod = KshoppingMethod::BragBag},
                        {this, [this](Buyer::End end) {
                             if (end != Buyer::End::GivenUp) close();
                         }});
        });
        addChild(list_);
    }

    const Ref<Player> player_;
    const Ref<Buyer> buyer_ = make<Buyer>();
    Ref<ListboxItems> list_;
    Ref<DisplayObject> none_;          // says so
    std::optional<Item::List> shown_;  // none until it is known
    StaysTrue true_{*this, {this, &DialogPlayerMarketplace::load}};
};

const ShellDialogs::Entry kPlayerMarketplace("playermarket", [](Shell&, int userid) -> Ref<DisplayObject> {
    const Ref<Player> player = ShellPlayers::getPlayer(userid);
    if (player && player != Pcache::playerMe()) make<DialogPlayerMarketplace>(*player)->showModal();
    return nullptr;
});

}  // namespace

}  // namespace zantalia
