#include "client/garden/DialogNestShop.h"

#include <algorithm>
#include <stdexcept>

#include "client/assets/ArtLibrary.h"
#include "client/assets/LoaderItem.h"
#include "client/condo/CondoGarden.h"
#include "client/condo/HomeMessages.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/text/Parsing.h"
#include "client/core/text/StringUtils.h"
#include "client/garden/CritterPicture.h"
#include "client/garden/Hatchling.h"
#include "client/garden/Tutorial.h"
#include "client/model/Kcurrency.h"
#include "client/model/Mcache.h"
#include "client/model/Pcache.h"
#include "client/shopping/HelperBuyItem.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteMoney.h"
#include "client/ui/TextHelper.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

// --- a nest's worth ---

NestStat::NestStat(const Item& nest) {
    const std::vector<std::string> parts = Parsing::parseVerbNoun(nest.action_);
    const char last = nest.getBaseURL().empty() ? '0' : nest.getBaseURL().back();
    if (parts.size() < 5 || nest.parseActionVerb() != "nest") {
        throw std::runtime_error("Invalid nest action string: " + nest.action_);
    }
    const auto percent = [&](std::size_t i) { return std::atof(parts[i].c_str()) / 100; };
    pctRegular = percent(1);
    pctBlack = percent(2);
    pctWhite = percent(3);
    pctMutant = percent(4);
    level = last >= '0' && last <= '9' ? last - '0' : 0;
    salebonus = level < int(std::size(kSaleBonus)) ? kSaleBonus[level] : 0;
}

static int wholePercent(double part) { return int(part * 100 + 1e-6); }

// --- a better nest ---

namespace {

class SreqUpgradeItem : public SreqFor<SretvalOf<NestUpgrade>> {
public:
    SreqUpgradeItem(int from, int rank, int to) : SreqFor(MsgTag::kTagMessageUpgradeItem, Ksocket::Info) {
        write(NestUpgradeWish{{{from, rank}, {to}}});
    }
};

}  // namespace

void HelperUpgradeItem::upgradeItem(const Ref<Item>& from, int rank, const Ref<Item>& to, const Function& onDone) {
    const Kcurrency& currency = to->getKcurrencyToBuy();
    const int price = to->getPrice(Kprice::Buy);
    const auto send = [=] {
        const auto answered = [=](SretvalOf<NestUpgrade>& reply) {
            onDone({rank, from->getItemID(), to, reply.status});
            if (reply.status.fSuccess()) return;
            const bool fPoor = reply.status == Kserror::InsufficientMoney;
            inform(LS("condo.hatch.upgrade.title"),
                   LS(!fPoor         ? "condo.hatch.upgrade.error"
                      : to->isGems() ? "quickshop.buying.not_enough_gems"
                                     : "quickshop.buying.not_enough_coins"));
        };
        const auto failed = [=](WaitBox::End) { onDone({rank, from->getItemID(), to, Kserror::BadConnection}); };
        WaitBox::send(make<SreqUpgradeItem>(from->getItemID(), rank, to->getItemID()),
                      Callback<void(SretvalOf<NestUpgrade>&)>(to, answered), {.failed = {to, failed}});
    };
    ask(LS("condo.hatch.upgrade.title"),
        LS("condo.hatch.upgrade.text", from->getName(), to->getName(), StringUtils::formatInteger(price),
           currency.getString(price)),
        {to, send});
}

// --- the eggs ---

namespace {

constexpr int kListMargin = 8, kListHeight = 380, kListTop = 90;  // the corners below have leaves

class SpriteBuyEggs : public SpriteBuyItems {
public:
    using SpriteBuyItems::SpriteBuyItems;

    Weak<GameState> rules;

protected:
    FString noteFor(const Item& item) const override {
        if (item.isGems()) {
            return LS("condo.hatch.shop.gemeggnote", rules ? rules->getExpForEgg(item.getItemID()) : 0);
        }
        return LS("condo.hatch.shop.eggnote", Hatchling::formatDuration(unsigned(item.getDurationInSeconds() / 60)),
                  item.getSellPriceCoins());
    }
    // What hatches from an egg for gems moves into the wardrobe.
    void buy(const Item& item) override {
        if (!item.isGems() || !CondoGarden::isClothingInventoryFull) return SpriteBuyItems::buy(item);
        const auto go = [this, egg = item.clone()](EventDlbClick&) { SpriteBuyItems::buy(*egg); };
        make<DialogMessageBox>(
            LS("store.cart.message.inventory_full.title"), LS("condo.hatch.invfull"),
            DialogBase2::Dlbs{
                make<Dlb>(LS("dialog.button_continue"), Dlb::Function(this, go)), DialogBase2::createDlbCancel()})
            ->showFor(*this);
    }
};

Ref<LocaleTextField> words(const FString& text, double size, std::uint32_t color = Colors::Cream, bool fBold = false) {
    return TextHelper::buildDialogText(
        text, TextHelper::setFormat(size, fBold ? Klocalefont::BOLD : Klocalefont::NORMAL, color));
}

// --- beside them: the next better nest ---

class SpriteUpgrade : public Sprite {
public:
    SpriteUpgrade(int rank, const Ref<Item>& from, const Ref<Item>& to, HelperUpgradeItem::Function onDone)
        : rank_(rank), from_(from), to_(to), onDone_(std::move(onDone)) {
        const Ref<DisplayObject> background = addChild(ArtLibrary::create("NestStore_UpgradeSidebar"));
        const double middle = background->width() / 2;
        const NestStat stat(*to);
        double y = 22;
        const auto add = [&](const Ref<DisplayObject>& row, double gap) {
            row->setPosition(int(middle - row->width() / 2), int(y));
            addChild(row);
            y += row->height() + gap;
        };
        const auto fit = [&](const FString& text, double size, bool fBold, double gap) {
            auto row = words(text, size, fBold ? Colors::GoldLight : Colors::Cream, fBold);
            TextHelper::scaleToSize(*row, background->width() - 24);
            add(row, gap);
        };
        fit(LS("condo.hatch.shop.upgradeto"), 15, true, 6);
        auto picture = addChild(make<GardenPicture>(to->getInventoryImageURL(), 84));
        picture->setPosition(middle, y + 42);
        y += 92;
        fit(LS("condo.hatch.shop.levelname", stat.level, to->getName()), 13, false, 6);
        add(ArtLibrary::create("NestStore_UpgradeDivider"), 8);
        fit(LS("condo.hatch.shop.sellfor"), 12, false, 0);
        fit(LS("condo.hatch.shop.sellfor2", wholePercent(stat.salebonus)), 16, true, 6);
        fit(LS("condo.hatch.shop.chance"), 12, false, 0);
        fit(LS("condo.hatch.shop.percent", wholePercent(stat.pctRare())), 16, true, 6);
        if (stat.level == 3 || stat.level == 4) {
            fit(LS(stat.level == 3 ? "condo.hatch.shop.aura" : "condo.hatch.shop.superaura"), 13, false, 0);
        }
        y = background->height() - 74;
        add(make<SpriteButtonText>(Kbutton::Standard(), LS("condo.hatch.shop.upgradenest"),
                                   Btncontrol::Function(this, [this] { upgrade(); }), 120, 28),
            6);
        add(make<SpriteMoney>(to->getPrice(Kprice::Buy), to->getKcurrencyToBuy(), 14, Colors::Cream, true), 0);
    }

private:
    void upgrade() { HelperUpgradeItem::upgradeItem(from_, rank_, to_, onDone_); }

    int rank_;
    Ref<Item> from_, to_;
    HelperUpgradeItem::Function onDone_;
};

// How far it is to the next new egg.
class SpriteUnlockEgg : public Sprite {
public:
    SpriteUnlockEgg(double width, const DialogNestShop::Options& options) {
        auto egg = addChild(make<GardenPicture>(options.nextEggURL, 34));
        egg->setPosition(22, 20);
        auto text = addChild(words(options.nextEgg, 11));
        text->setPosition(48, std::min(1.0, 19 - text->height()));
        const double barWidth = width - 90;
        auto bar = addChild(ArtLibrary::create("Unlock_prog_bar_bg"));
        bar->setPosition(48, 19);
        bar->setWidth(barWidth);
        auto fill = addChild(ArtLibrary::create("Unlock_prog_bar_fill"));
        fill->setPosition(49, 20);
        fill->setWidth((barWidth - 2) * std::min(1.0, options.progress));
    }
};

}  // namespace

// --- the dialog ---

DialogNestShop::DialogNestShop(std::vector<int> eggs) : SpriteModal(true), eggs_(std::move(eggs)) {
    auto background = addChild(ArtLibrary::create("NestStore_Background"));
    background->setWidth(background->width() + 20);
    auto heading = addChild(words(LS("condo.hatch.shop.selectegg"), 14, Colors::GoldLight, true));
    heading->setPosition(16, std::min(kListTop - 22.0, kListTop - heading->height()));
    auto close =
        addChild(make<SpriteButton>(Kbutton::CloseX(), Btncontrol::Function(this, [this] { onClickClose(); })));
    close->setPosition(background->width() - close->width() + 6, -6);
}

void DialogNestShop::shop(const Options& options) {
    if (!dialogSingleton || dialogSingleton->eggs_ != options.eggs) {
        if (dialogSingleton) dialogSingleton->close();
        dialogSingleton = make<DialogNestShop>(options.eggs);
    }
    dialogSingleton->open(options);
}

void DialogNestShop::open(const Options& options) {
    onEgg_ = options.onEgg;
    onUpgrade_ = options.onUpgrade;
    rules_ = options.rules;
    showNextEgg(options);
    fillList();
    if (upgrade_) upgrade_->removeFromParent();
    upgrade_ = nullptr;
    if (!parent()) showModal();
    requestNest(options.nestItem);
    showUpgrade(options.nestRank, options.nestItem, options.upgradeItem);
    garden::Tutorial::registerTarget(garden::Tutorial::kTargetEggShop, this);
}

// Anew each time: it begins at the top, and prices may have changed.
void DialogNestShop::fillList() {
    if (list_) list_->removeFromParent();
    Player* me = Pcache::playerMe();
    if (!me) return;
    const auto list = make<SpriteBuyEggs>(
        int(ArtLibrary::size("NestStore_Background").x) + 20 - 2 * kListMargin, kListHeight, LS("condo.hatch.shop.buy"),
        *me, eggs_, false, Purchase{.fShowSuccess = false});
    list->rules = rules_;
    list_ = list;
    list_->listen(EventBuyItemComplete::BUY_ITEM_COMPLETE, this, &DialogNestShop::onEggPurchase);
    list_->setPosition(kListMargin, kListTop);
    addChild(list_);
}

// What comes late about the nest before finds its place gone. So it is with the upgrade.
void DialogNestShop::requestNest(int nestItem) {
    if (title_) title_->removeFromParent();
    title_ = addChild(make<Sprite>());
    Mcache::getItemInfo({nestItem}, {title_.get(), [this](ParamsGetItemInfo* info) {
                                         if (info && info->item()) buildNestTitle(info->item());
                                     }});
}

void DialogNestShop::buildNestTitle(const Ref<Item>& nest) {
    const NestStat stat(*nest);
    auto picture = title_->addChild(make<GardenPicture>(nest->getInventoryImageURL(), 56));
    picture->setPosition(44, 36);
    title_->addChild(words(FS(nest->getName()), 17, Colors::Cream, true))->setPosition(82, 6);
    title_
        ->addChild(words(LS("condo.hatch.shop.nestinfo", wholePercent(stat.salebonus), wholePercent(stat.pctRare())),
                         12, Colors::LilacLight))
        ->setPosition(82, 28);
}

void DialogNestShop::showNextEgg(const Options& options) {
    if (nextEgg_) nextEgg_->removeFromParent();
    nextEgg_ = nullptr;
    if (options.nextEggURL.empty()) return;
    const double width = ArtLibrary::size("NestStore_Background").x + 20 - 2 * kListMargin;
    nextEgg_ = addChild(make<SpriteUnlockEgg>(width, options));
    nextEgg_->setPosition(kListMargin, kListTop + kListHeight + 2);
}

// At the left of the dialog, which makes room for it.
void DialogNestShop::showUpgrade(int rank, int nestItem, int upgradeItem) {
    if (upgrade_) upgrade_->removeFromParent();
    upgrade_ = nullptr;
    if (upgradeItem == 0) return;
    upgrade_ = addChild(make<Sprite>());
    const auto show = [=, this](ParamsGetItemInfo* info) {
        Item *from = info ? info->getItem(nestItem) : nullptr, *to = info ? info->getItem(upgradeItem) : nullptr;
        if (!from || !to) return;
        upgrade_->addChild(make<SpriteUpgrade>(rank, Ref<Item>(from), Ref<Item>(to), onUpgrade_));
        const Point size = ArtLibrary::size("NestStore_Background");
        upgrade_->setPosition(-upgrade_->width() - 4, (size.y - upgrade_->height()) / 2);
        setX(int((stage2d()->width() - size.x * scaleX() + upgrade_->width() * scaleX()) / 2));
    };
    Mcache::getItemInfo({nestItem, upgradeItem}, {upgrade_.get(), show});
}

void DialogNestShop::updateNest(int rank, int nestItem, int upgradeItem) {
    if (!dialogSingleton) return;
    dialogSingleton->requestNest(nestItem);
    dialogSingleton->showUpgrade(rank, nestItem, upgradeItem);
}

void DialogNestShop::leave() {
    if (dialogSingleton) dialogSingleton->close();
}

void DialogNestShop::onEggPurchase(EventBuyItemComplete& event) {
    if (HelperBuyItem::isUnsure(event.kserror)) return onClickClose();  // it may lie in the nest
    if (!event.kserror.fSuccess() || event.rgitem.empty()) return;
    const Ref<DialogNestShop> keep(this);
    const Bought onEgg = onEgg_;
    close();
    onEgg(event.rgitem[0]);
    garden::Tutorial::objectiveMet(garden::Tutorial::kObjectiveBuy, this);
}

void DialogNestShop::onClickClose() {
    garden::Tutorial::cancel();
    close();
}

}  // namespace zantalia
