#include "client/inventory/boxes/DialogDoItemEvolve.h"

#include "client/boot/Interface.h"
#include "client/model/Kcurrency.h"
#include "client/model/Pcache.h"
#include "client/shopping/HelperBuyItem.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/SpriteMoney.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "client/ui/TouchButtonHelper.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

static constexpr int kChoice = 96;

DialogDoItemEvolve::DialogDoItemEvolve(Ref<Item> item, Replaced onReplace, Chosen onChoice)
    : DialogBase2(490, 430, {}, LS("evolving_item.title"), {.fCloseX = true}),
      item_(std::move(item)),
      replaced_(std::move(onReplace)),
      chosen_(std::move(onChoice)) {
    layout();
    constexpr int kLarge = 190;
    auto picture = addChild(make<SpriteLoader>(kLarge, kLarge, item_->getStorePreviewImageURL(),
                                               SpriteLoader::Options{.urlAlternative = item_->getStoreImageURL()}));
    picture->setPosition(xCenter() - kLarge / 2, yTop() + 4);
    auto name = TextHelper::buildDialogText(
        item_->getName(), Styles::textformatMysteryItemCaption, Styles::colorStoreTitle, 1, dxWidthInner());
    Layr::centerX(xCenter(), name, this);
    name->setY(yTop() + kLarge + 6);
    CacheEvolveItems::getEvochoice({this, &DialogDoItemEvolve::showChoices}, true);  // forms become free with time
}

void DialogDoItemEvolve::showChoices(ParamsGetEvolveChoice* params) {
    std::vector<Evoform> forms;
    for (const Evochoice& one : params ? params->rgevochoice : std::vector<Evochoice>()) {
        if (one.itemid == item_->getItemID() && one.rank == item_->getRank()) forms = one.forms;
    }
    if (forms.empty()) {
        auto wait = TextHelper::buildCenteredLabel(
            TextHelper::setFormat(15, Klocalefont::NORMAL, Styles::colorStoreTitle),
            LS("profile.magic_box.dialog.message"), dxWidthInner() - 40);
        Layr::centerX(xCenter(), wait, this);
        wait->setY(yBottom() - kChoice / 2 - wait->height() / 2);
        return;
    }
    Layr::List tiles;
    for (const Evoform& form : forms) {
        if (!tiles.empty()) tiles.push_back(12);
        tiles.push_back(makeChoice(form));
    }
    Layr::listH(Layr::Center, xCenter(), tiles, this);
    Layr::alignY(Layr::Bottom, yBottom(), tiles);
}

Ref<Sprite> DialogDoItemEvolve::makeChoice(const Evoform& form) {
    constexpr int kPicture = 64, kMargin = (kChoice - kPicture) / 2;
    const int itemid = form.itemid, gems = form.gems;
    auto tile = make<Sprite>();
    DrawUtils::fillRoundRect(tile->graphics(), 0, 0, kChoice, kChoice, Colors::VioletDeep, 9);
    const std::string url = Item::s_getInventoryImageURL(Interface::imagePathOffset() + form.url);
    tile->addChild(make<SpriteLoader>(kPicture, kPicture, url))->setPosition(kMargin, 4);
    Ref<DisplayObject> price;
    if (gems > 0) {
        price = make<SpriteMoney>(gems, Kcurrency::Gem, 14, Colors::Cream, true);
    } else {
        price = TextHelper::buildDialogText(LS("evolving_item.free"), Styles::textformatDialogHeadingWhite);
    }
    Layr::centerX(kChoice / 2, price, tile.get());
    Layr::alignY(Layr::Bottom, kChoice - 5, {price});
    tile->setButtonMode(true);
    tile->setMouseChildren(false);
    TouchButtonHelper::addClickAndHighlight(
        tile.get(), TouchButtonHelper::Function(this, [this, itemid, gems] { choose(itemid, gems); }));
    return tile;
}

void DialogDoItemEvolve::choose(int itemid, int gems) {
    if (gems == 0) return change(itemid, false);
    const Player* me = Pcache::playerMe();
    if (me && int(me->getGems()) < gems) return HelperBuyItem::showNeedGemsDialog(LS("evolving_item.title"));
    ask(LS("evolving_item.title"), LS("evolving_item.confirm", gems, Kcurrency::Gem.getString(gems)),
        {this, [this, itemid] { change(itemid, true); }});
}

void DialogDoItemEvolve::change(int itemid, bool fForGems) {
    HelperEvolveItem::changeInto(item_, itemid, fForGems, {this, [this, fForGems](const auto& result) {
                                                               if (!result.fSuccess) return;
                                                               close();
                                                               if (fForGems) {
                                                                   chosen_({result.itemOld, result.itemNew});
                                                               } else {
                                                                   replaced_({result.itemOld, result.itemNew});
                                                               }
                                                           }});
}

}  // namespace zantalia
