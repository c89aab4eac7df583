// The shops that are open from everywhere, with what each is good for.
#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/core/helpers/SystemLink.h"
#include "client/menus/NavMenu.h"
#include "client/shell/ShellDialogs.h"
#include "client/shell/ShellMenus.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/TextHelper.h"
#include "client/ui/TouchButtonHelper.h"

namespace zantalia {

using namespace runtime;

namespace {

struct ShopRow {
    const char *link, *name, *description, *icon;

    // It has a dialog or a menu of its own.
    bool isOpen() const { return ShellDialogs::find("shop." + std::string(link)) || ShellMenus::fReady(link); }
};
// Stores for one kind of goods stand side by side above the others.
struct StoreTile {
    const char *dialog, *title, *art;
};
constexpr StoreTile kStoreTiles[] = {{"shop.clothing", "store.popup_title.clothing", "ShopMenu_Clothes"},
                                     {"shop.furniture", "store.popup_title.furniture", "ShopMenu_Furniture"},
                                     {"shop.enchantment", "store.popup_title.enchantment", "ShopMenu_Potions"}};
constexpr ShopRow kShops[] = {{"marketplace", "shell.shop.market.name", "shell.shop.market.desc", "mp_icon"},
                              {"omni", "shell.shop.omni.name", "shell.shop.omni.desc", "ss_icon"},
                              {"auction", "shell.shop.auctions", "shell.shop.auctions.desc", "auctions"},
                              {"platinum", "store.zoeclub.title", "store.zoeclub.intro", "devuzavi"}};

constexpr double kShopWidth = 594, kShopHeight = 76, kShopsTop = 46, kShopsMargin = 14;

class ShopMenu : public NavMenu {
public:
    ShopMenu() : NavMenu(kShopWidth + 2 * kShopsMargin, kShopsTop, Background::Popup, Align::Center) {
        addChild(TextHelper::buildDialogText(LS("shell.shop.title"), kTitleTextFormat))->setPosition(kShopsMargin, 12);
        double y = kShopsTop, x = kShopsMargin;
        for (const StoreTile& store : kStoreTiles) {
            if (!ShellDialogs::find(store.dialog)) continue;
            addStore(store, x);
            x += kStoreTile + 12;
            y = kShopsTop + kStoreTileHeight + 12;
        }
        for (const ShopRow& row : kShops) {
            if (!row.isOpen()) continue;
            addShop(row, y);
            y += kShopHeight + 8;
        }
        resize(kShopWidth + 2 * kShopsMargin, y + kShopsMargin);
    }

private:
    static constexpr double kStoreTile = 190, kStoreTileHeight = 146;
    void addStore(const StoreTile& store, double x) {
        auto tile = addChild(make<Sprite>());
        tile->setName(store.dialog);
        tile->setButtonMode(true);
        tile->setMouseChildren(false);
        tile->setPosition(x, kShopsTop);
        DrawUtils::fillRoundRect(tile->graphics(), 0, 0, kStoreTile, kStoreTileHeight, 0xFFFFFF, 12, 0.08);
        tile->addChild(ArtLibrary::create(store.art));
        auto name = TextHelper::buildCenteredLabel(TextHelper::setFormat(16, "FFF_LT65Bold", 0xFFFFFF), LS(store.title),
                                                   kStoreTile);
        name->setY(121);
        tile->addChild(name);
        TouchButtonHelper::addClickSound(tile.get());
        tile->addEventListener("click", {this, [this, dialog = store.dialog](Event& event) {
                                             event.stopPropagation();
                                             close();
                                             SystemLink::navigateTo("dialog/" + std::string(dialog));
                                         }});
    }

    void addShop(const ShopRow& row, double y) {
        auto tile = addChild(make<Sprite>());
        tile->setName("shop." + std::string(row.link));
        tile->setButtonMode(true);
        tile->setMouseChildren(false);
        tile->setPosition(kShopsMargin, y);
        DrawUtils::fillRoundRect(tile->graphics(), 0, 0, kShopWidth, kShopHeight, 0xFFFFFF, 12, 0.08);
        tile->addChild(
                make<SpriteLoader>(60, 60, Interface::imagePathOffset() + "i/world/shared/assets/" + row.icon + ".svg"))
            ->setPosition(14, 8);
        tile->addChild(TextHelper::buildDialogText(LS(row.name), TextHelper::setFormat(18, "FFF_LT65Bold", 0xFFFFFF)))
            ->setPosition(96, 10);
        auto words = make<LocaleTextField>();
        words->setDefaultTextFormat(TextHelper::setFormat(13, "FFF_LT55", 0xE6DAF7));
        words->setMultiline(true);
        words->setWordWrap(true);
        words->setWidth(kShopWidth - 110);
        words->setText(LS(row.description));
        words->setHeight(words->textHeight() + 4);
        tile->addChild(words)->setPosition(96, 36);
        TouchButtonHelper::addClickSound(tile.get());
        tile->addEventListener("click", {this, [this, link = row.link](Event& event) {
                                             event.stopPropagation();
                                             close();
                                             SystemLink::navigateTo("shop/" + std::string(link));
                                         }});
    }
};

const ShellMenus::Entry kShopMenu("shop", {.make = [](Shell&) -> Ref<NavMenu> { return make<ShopMenu>(); },
                                           .fReady = [] { return std::ranges::any_of(kShops, &ShopRow::isOpen); },
                                           .fMadeAnew = true});

}  // namespace

}  // namespace zantalia
