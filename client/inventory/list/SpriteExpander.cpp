#include "client/inventory/list/SpriteExpander.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/text/StringUtils.h"
#include "client/inventory/list/Itemmetrics.h"
#include "client/inventory/list/LibAsset.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr int kButtonWidth = 96, kButtonGap = 6;

// --- looks and actions ---

SpriteExpanderRegular::SpriteExpanderRegular(const ItemCellContent& content, const Ref<Item>& itemShown, int width,
                                             const Actions& actions) {
    if (content.looks.rgitem.size() > 1) addLooks(content, *itemShown, width);
    if (content.sty.fIncludeAddToCart && content.fSold(itemShown)) makeButtonsAdd(content, itemShown, actions);
    makeButtonsUse(content.sty, *itemShown, actions);
    addRow({buttonEquip, buttonExecute, buttonEvolve});
    addRow({buttonAddToCartCoin, buttonAddToCartGem});
}

int SpriteExpanderRegular::dyButtonsAdd() const {
    return buttonAddToCartCoin || buttonAddToCartGem ? Itemmetrics::dyButton() + kButtonGap : 0;
}

void SpriteExpanderRegular::addLooks(const ItemCellContent& content, const Item& itemShown, int width) {
    const int size = TextHelper::isOnPhone() ? 60 : 40;
    Layr::List tiles;
    const Item::List& looks = content.looks.rgitem;
    for (std::size_t i = 0; i < looks.size(); ++i) {
        const Ref<Item>& look = looks[i];
        auto tile = make<Sprite>();
        tile->setName("look" + std::to_string(i + 1));
        const bool fShown = look.get() == &itemShown;
        DrawUtils::fillRoundRect(tile->graphics(), 0, 0, size, size, Colors::PlumLight, 8);
        if (fShown) DrawUtils::drawRoundRect(tile->graphics(), 1, 1, size - 2, size - 2, Colors::Gold, 7, 1, 2);
        auto picture = i < content.rgdob.size()
                           ? content.rgdob[i]
                           : Ref<DisplayObject>(make<SpriteLoader>(size - 8, size - 8, look->getStoreImageURL()));
        tile->addChild(picture)->setPosition(4, 4);
        tile->setMouseChildren(false);
        tile->setButtonMode(true);
        tile->listen("click", this, [this, look](Event& event) {
            event.stopPropagation();
            dispatchEvent(EventItemColorVariationClick(look));
        });
        tiles.insert(tiles.end(), {tile, kButtonGap});
    }
    Layr::flowH(kButtonGap, height_ + kButtonGap, width - kButtonGap, kButtonGap, tiles, false, this);
    height_ = int(tiles[tiles.size() - 2].dob()->y()) + size;
}

// What it costs, and room for the words that follow.
static Ref<DisplayObject> makeTag(const Ref<DisplayObject>& icon, int price, const TextFormat& format) {
    auto tag = make<Sprite>();
    const Layr::List row = {icon, 3, TextHelper::buildDialogText(FS(StringUtils::formatInteger(price)), format)};
    Layr::listH(Layr::Left, 0, row, tag.get());
    Layr::alignY(Layr::Center, Itemmetrics::dyButton() / 2, row);
    DrawUtils::fillRect(tag->graphics(), 0, 0, tag->width() + 5, Itemmetrics::dyButton(), 0, 0);
    return tag;
}

void SpriteExpanderRegular::makeButtonsAdd(const ItemCellContent& content, const Ref<Item>& itemShown,
                                           const Actions& actions) {
    constexpr int kAir = 22;
    const FString label = content.buttonAdd.value_or(LS("store.item_display.button.add"));
    const Ref<KbuttonBase> look = Kbutton::Positive();
    const int dxWords = int(TextHelper::buildDialogText(label, *look->textformat)->width());
    const auto button = [&](const char* name, const Ref<Item>& item, const Ref<DisplayObject>& icon,
                            const Btncontrol::Function& action) {
        const auto tag = makeTag(icon, SpriteItemLine::priceOf(content, item).price, *look->textformat);
        auto made = make<SpriteButtonIcon>(
            look, tag, "", &label, false, action, int(tag->width()) + dxWords + kAir, Itemmetrics::dyButton());
        made->setName(name);
        return made;
    };
    if (const Ref<Item> gem = content.looks.itemGem(itemShown)) {
        buttonAddToCartGem = button("forGems", gem, LibAsset::createIconGem(), actions.addGem);
    }
    if (const Ref<Item> coin = content.looks.itemCoin(itemShown)) {
        buttonAddToCartCoin = button("forCoins", coin, LibAsset::createIconCoin(), actions.addCoin);
    }
}

void SpriteExpanderRegular::makeButtonsUse(const StyListboxItems& sty, const Item& itemShown, const Actions& actions) {
    const auto button = [](const char* key, const Btncontrol::Function& action) {
        return make<SpriteButtonText>(Kbutton::Standard(), LS(key), action, kButtonWidth, Itemmetrics::dyButton());
    };
    const bool fHidden = sty.fHideEquipRemoveForEnchantments && itemShown.isEnchantment();
    if (sty.fShowEquipRemove && !itemShown.isExecutable() && !fHidden) {
        buttonEquip = button("store.item_display.button.equip", actions.equip);
    }
    if (sty.fShowExecute && itemShown.isExecutable())
        buttonExecute = button("store.item_display.button.use", actions.execute);
    if (sty.fShowEvolveButton && itemShown.isEvolvingItem())
        buttonEvolve = button("store.item_display.button.evolve", actions.evolve);
}

void SpriteExpanderRegular::addRow(const std::vector<Ref<DisplayObject>>& buttons) {
    int x = kButtonGap;
    for (const Ref<DisplayObject>& button : buttons) {
        if (!button) continue;
        // What a button does is not choosing the entry.
        button->addEventListener("click", [](Event& event) { event.stopPropagation(); });
        addChild(button)->setPosition(x, height_ + kButtonGap);
        x += int(button->width()) + kButtonGap;
    }
    if (x == kButtonGap) return;
    height_ += Itemmetrics::dyButton() + kButtonGap;
    dxLastRow_ = x;
}

// --- offers ---

SpriteExpanderMarket::SpriteExpanderMarket(int width, const Item::List& rgitem,
                                           const std::optional<FString>& buttonAdd) {
    for (const Ref<Item>& item : rgitem) addOffer(item, width, buttonAdd);
}

void SpriteExpanderMarket::addOffer(const Ref<Item>& item, int width, const std::optional<FString>& buttonAdd) {
    const int least = Itemmetrics::dyButton() + 4;
    const bool fTrade = item->marketpost && item->marketpost->ksaletype == &Ksaletype::Trade;

    const FString label = LS(fTrade ? "store.item_display.make_offer" : "store.button_buy");
    auto buy = make<SpriteButtonText>(
        Kbutton::Standard(), buttonAdd.value_or(label),
        Btncontrol::Function(this, [this, item] { dispatchEvent(EventBuyMarketClick(item)); }), fTrade ? 120 : 70,
        Itemmetrics::dyButton() - 6);
    buy->addEventListener("click", [](Event& event) { event.stopPropagation(); });
    Layr::alignX(Layr::Right, width - 2 * kButtonGap, buy, this);
    Layr::List price;
    if (item->marketpost && !fTrade) {
        price = {LibAsset::createIconCoin(),
                 TextHelper::buildDialogText(FS(StringUtils::formatInteger(item->getBuyPriceCoins())),
                                             Styles::textformatStore2ItemPriceAndLevel, Colors::Cream)};
        Layr::listH(Layr::Right, buy->x() - 10, price, this);
    }
    const int left = 2 * kButtonGap, right = int(price.empty() ? buy->x() : price.front().dob()->x()) - 8;
    const std::string& owner = item->shopFields().ownerName_;
    const std::string wish = fTrade ? item->marketpost->tradeDescription : "";
    const FString who =
        wish.empty() || owner.empty() ? FS(owner + wish) : FString(LS("store.item_display.wish", owner, wish));
    auto seller = TextHelper::buildWrappedText(Styles::textformatDialogText, who, right - left);
    seller->setTextColor(Colors::Cream);
    seller->setX(left);
    const int row = std::max(least, int(seller->height()) + kButtonGap), middle = height_ + kButtonGap / 2 + row / 2;
    DrawUtils::fillRoundRect(
        graphics(), kButtonGap, middle - row / 2, width - 2 * kButtonGap, row - 2, Colors::Plum, 7);
    price.insert(price.end(), {buy, seller});
    Layr::centerY(middle - 1, price, this);
    height_ += row;
}

}  // namespace zantalia
