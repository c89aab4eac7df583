#include "client/shopping/special/SpecialShop.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/model/Mcache.h"
#include "client/model/Pcache.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr int kShopHeader = 40;

SpecialShop::SpecialShop(const Look& look)
    : look_(look), clock_(make<Timer>(kMinutes, 0, Listener(this, &SpecialShop::everyMinute))) {
    setName(look.words);
    DrawUtils::fillRoundRect(graphics(), 0, 0, look.width, look.height, Colors::Plum, 16);
    DrawUtils::drawRoundRect(graphics(), 0, 0, look.width, look.height, Colors::Gold, 16, 1, 2);
    auto title = addChild(TextHelper::buildDialogText(
        LS(std::string(look.words) + ".title"), TextHelper::setFormat(18, Klocalefont::BOLD, Colors::White)));
    title->setPosition(14, 9);
    if (look.badge) {
        constexpr int kBadge = 28;
        auto badge = addChild(ArtLibrary::create(look.badge));
        SpriteHelper::scaleToFit(*badge, kBadge, kBadge);
        SpriteHelper::centerUsingImageBounds(
            *badge, title->x() + title->width() + 4 + kBadge / 2, title->y() + title->height() / 2);
    }
    auto close = make<SpriteButton>(Kbutton::X(), Btncontrol::Function(this, [this] {
                                        clock_->stop();
                                        dispatchEvent(Event("close"));
                                    }));
    close->setName("closeShop");
    close->setScale(0.9);
    close->setPosition(look.width - close->width() - 8, 3);
    addChild(close);
    splash_ = addChild(make<Sprite>());
    splash_->setPosition(5, kShopHeader);
    splash_->addChild(ArtLibrary::create(look.splash));
    if (look.fSubtext) {
        auto subtext = TextHelper::buildCenteredLabel(
            TextHelper::setFormat(15, Klocalefont::BOLD, Colors::GoldLight), LS(std::string(look.words) + ".subtext"),
            look.width - 10);
        subtext->setPosition(0, TextHelper::isOnPhone() ? 256 : 237);  // on the shelf, or below it
        splash_->addChild(subtext);
    }
    listen("addedToStage", this, [this] {
        player_ = Pcache::playerMe();
        if (player_) ask();
    });
}

void SpecialShop::showGoods(const Item::List& goods) {
    const auto known = make<ParamsGetItemInfo>();
    for (const Ref<Item>& item : goods) known->rgitemid.push_back(item->getItemID());
    known->rgitem = goods;
    rgitemid_ = known->rgitemid;
    onItems(known.get());
}

void SpecialShop::showOffers(std::vector<Ref<Mys>> rgmys) {
    rgitemid_.clear();
    rgmys_ = std::move(rgmys);
    for (const Ref<Mys>& mys : rgmys_) rgitemid_.push_back(mys->itemid);
    Mcache::getItemInfo(rgitemid_, {this, &SpecialShop::onItems});
}

// Sold out first, then what has the least time left, then what comes.
static auto orderOf(const Ref<Item>& item) {
    static constexpr Kmys kOrder[] = {Kmys::SoldOut, Kmys::TooLate, Kmys::ForSale, Kmys::ComingSoon};
    const Mys* mys = item->shopFields().mys.get();
    return mys ? std::pair(std::ranges::find(kOrder, mys->kmys) - kOrder, mys->dminute)
               : std::pair(std::ptrdiff_t(0), 0);
}

void SpecialShop::onItems(ParamsGetItemInfo* params) {
    if (!params) return;
    Item::List items;
    for (int itemid : rgitemid_) {
        const Item* known = params->getItem(itemid);
        if (!known) continue;
        const Ref<Item> item = known->clone();
        item->detachShopFields();  // each offer has its own
        const auto mys = std::ranges::find(rgmys_, itemid, &Mys::itemid);
        if (mys != rgmys_.end()) {
            item->shopFields().mys = *mys;
            if (const auto* offer = dynamic_cast<MysPlatinum*>(mys->get())) offer->applyItemFieldOverrides(*item);
        }
        items.push_back(item);
    }
    std::ranges::stable_sort(items, {}, &orderOf);
    if (!list_) makeList();
    list_->showItems(Itg::rgitgBuild(items, false, fCombines()));
    if (!fEntered_) showDoor();
}

void SpecialShop::makeList() {
    const bool fMys = look_.fOffers;
    const StyListboxItems sty{
        .fCombineItems = fCombines(),
        .fIncludeAddToCart = true,
        .fLineSelection = true,
        .fMysteryMart = fMys,
        .fAddToWishlistButton = !fMys,
        .kpriceToShow = Kprice::Buy,
        .fSingleColumnPricing = true};
    list_ = make<ListboxItems>(sty, player_, look_.width - 10, look_.height - kShopHeader - 10);
    list_->buttonAdd = LS("store.button_buy");
    list_->setPosition(5, kShopHeader);
    list_->listen(EventAddToCart::EVENT, this, [this](EventAddToCart& event) { buy(event.item); });
}

void SpecialShop::showDoor() {
    constexpr double kFade = 700, kLater = 500;
    if (buttonShop_) return;
    const double width = look_.width - 10;
    auto intro = TextHelper::buildCenteredLabel(
        TextHelper::setFormat(15, Klocalefont::NORMAL, Colors::White), LS(std::string(look_.words) + ".intro"), 300);
    intro->setPosition((width - 300) / 2, TextHelper::isOnPhone() ? 280 : 265);
    splash_->addChild(intro);
    buttonShop_ = make<SpriteButtonText>(
        Kbutton::BigOrange(), LS(std::string(look_.words) + ".button_enter"),
        Btncontrol::Function(this, &SpecialShop::enter), 260);
    buttonShop_->setName("enterShop");
    buttonShop_->setPosition((look_.width - buttonShop_->width()) / 2, look_.height - 90);
    addChild(buttonShop_);
    make<TweenHelper>(intro.get(), "alpha", 0, 1, kFade)->start();
    make<TweenHelper>(buttonShop_.get(), "alpha", 0, 1, kFade)->start(kLater);
}

void SpecialShop::enter() {
    constexpr double kFade = 1000;
    constexpr int kScroll = 1000, kLater = 1500;
    if (std::exchange(fEntered_, true)) return;
    buttonShop_->removeFromParent();
    addChildAt(list_, 0);
    list_->scrollIn(kScroll, kLater);
    splash_->setTouchable(false);
    make<TweenHelper>(splash_.get(), "alpha", 1, 0, kFade)->start(0, true);
    clock_->start();
}

void SpecialShop::everyMinute() {
    if (stage() && !buyer_->isBusy()) ask();
}

void SpecialShop::buy(const Ref<Item>& item) {
    buyer_->buy(item, {.kshoppingmethod = look_.kshoppingmethod},
                {this, [this] {
                     if (look_.fOffers) ask();
                 }});
}

}  // namespace zantalia
