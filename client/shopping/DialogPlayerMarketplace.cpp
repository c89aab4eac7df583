// What somebody sells on the marketplace, and what he would trade. Each purchase closes it, a refused one, too: what is
// there has changed.
#include "client/assets/ArtLibrary.h"
#include "client/inventory/list/ListboxItems.h"
#include "client/model/CacheCart.h"
#include "client/model/Mcache.h"
#include "client/model/Pcache.h"
#include "client/shell/ShellDialogs.h"
#include "client/shell/ShellPlayers.h"
#include "client/shopping/Buyer.h"
#include "client/ui/Colors.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

namespace {

class DialogPlayerMarketplace : public DialogBase2 {
public:
    explicit DialogPlayerMarketplace(Player& player)
        : DialogBase2(550, 500, {createDlbClose()}, titleFor(player)), player_(&player) {
        setName("playerMarketplace");
        load();
    }

private:
    static DialogRows titleFor(const Player& player) {
        auto row = make<Sprite>();
        auto words = TextHelper::buildDialogText(
            LS("profile.marketplace.title", player.getName()),
            TextHelper::setFormat(20, "FFF_LT65Bold", Colors::Cream));
        auto icon = row->addChild(ArtLibrary::create("Icon_Marketplace"));
        SpriteHelper::centerUsingImageBounds(*icon, 14, int(words->height() / 2));
        row->addChild(words)->setX(34);
        return DialogRows{Ref<DisplayObject>(row)};
    }

    void load() {
        addLoadingText(*this);
        CacheCart::ensureCart(Kcart::Marketplace, player_->getUserID(), {this, &DialogPlayerMarketplace::onListing});
    }

    void onListing(ParamsEnsureCart* cart) {
        removeLoadingText(*this);
        if (list_) std::exchange(list_, nullptr)->removeFromParent();
        if (cart && cart->kserror == Kserror::Blocked) {
            make<DialogMessageBox>(LS("dialog.title_error"), LS("profile.crush.error.1"))->showModal();
            return close();
        }
        if (!cart || cart->rgitem.empty()) {
            const FString words =
                cart ? FString(LS("profile.marketplace.none")) : FString(LS("store.buy_error.message_bad_connection"));
            TextHelper::addDialogText(*this, words, xLeft(), yTop(), Styles::textformatDialogText);
            return;
        }
        for (const Ref<Item>& item : cart->rgitem) {
            item->shopFields().m_OwnerID = player_->getUserID();
            item->shopFields().m_OwnerName = player_->getName();
            item->configurePricesForMarket();
        }
        Mcache::populateMarketPrices(cart->rgitem, false, {this, [this, items = cart->rgitem] { buildUI(items); }});
    }

    void buildUI(const Item::List& items) {
        const StyListboxItems sty{
            .fIncludeAddToCart = true, .fLineSelection = true, .fMarketplace = true, .kpriceToShow = Kprice::Buy};
        list_ = make<ListboxItems>(sty, Ref<Player>(Pcache::playerMe()), dxWidthInner(), dyHeightInner());
        list_->stButtonAdd = LS("store.button_buy");
        list_->setPosition(xLeft(), yTop());
        list_->showItems(Itg::rgitgBuild(items, true, false));
        list_->listen(EventAddToCart::EVENT, this, [this](EventAddToCart& event) {
            buyer_->buy(event.item, {.kshoppingmethod = KshoppingMethod::BragBag},
                        {this, [this](Buyer::End end) {
                             if (end != Buyer::End::GivenUp) close();
                         }});
        });
        addChild(list_);
        if (items.size() == 1) list_->selectItem(items[0].get());
    }

    const Ref<Player> player_;
    const Ref<Buyer> buyer_ = make<Buyer>();
    Ref<ListboxItems> list_;
};

const ShellDialogs::Entry kPlayerMarketplace("playermarket", [](Shell&, int user) -> Ref<DisplayObject> {
    const Ref<Player> player = ShellPlayers::getPlayer(user);
    if (player && player != Pcache::playerMe()) make<DialogPlayerMarketplace>(*player)->showModal();
    return nullptr;
});

}  // namespace

}  // namespace zantalia
