#include "client/shopping/trade/SpriteManageTradeOffers.h"

#include <algorithm>

#include "client/core/text/StringUtils.h"
#include "client/core/web/SystemLink.h"
#include "client/inventory/list/ListboxItems.h"
#include "client/model/Mcache.h"
#include "client/model/Pcache.h"
#include "client/profile/SpriteProfileContent.h"
#include "client/shell/IShell.h"
#include "client/shopping/HelperBuyItem.h"
#include "client/shopping/trade/SpriteOfferPanel.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelpText.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

static constexpr int kSellingColumn = 230, kColumnHead = 28;

// Letters are larger on phones, and so are the lines.
static double linePitch() { return std::max(18.0, TextHelper::legible(12) * 1.2); }
static double groupRow() { return 16 + 3 * linePitch(); }
static double thingRow() { return 8 + 2 * linePitch(); }

SpriteManageTradeOffers::SpriteManageTradeOffers(int width, int height) : width_(width), height_(height) {
    setName("trades");
    waiting_ = WaitBox::open({.fGame = false, .fTells = false});
    load();
}

void SpriteManageTradeOffers::load() {
    messenger_ = make<SMessengerItemTrading>();
    messenger_->requestTradeOffers({this, &SpriteManageTradeOffers::onReceivedTradeOffers});
}

void SpriteManageTradeOffers::onReceivedTradeOffers(ParamsRequestTradeOffers* answer) {
    if (const Ref<WaitBox> waiting = std::exchange(waiting_, nullptr)) {
        waiting->end(answer ? WaitBox::End::Answered : WaitBox::End::ConnectionLost);
    }
    if (answer) Pcache::playerMe()->resetNumTradeOffersUnseen();
    if (!answer || (offers_ && std::ranges::equal(*offers_, answer->rgtradeoffer, &fSame))) return;
    offers_ = answer->rgtradeoffer;
    buildTradeOfferGroups(answer->rgtradeoffer);
    std::vector<int> wanted;
    for (const Ref<Tradeoffer>& offer : answer->rgtradeoffer) {
        for (const auto& things : {offer->selling, offer->offering}) {
            for (const Tradeoffer::Thing& thing : things) wanted.push_back(thing.itemid);
        }
    }
    if (wanted.empty()) return buildUI();
    Mcache::getItemInfo(
        wanted, {this, [this](ParamsGetItemInfo* params) {
                     if (params) mpitemid_item_ = params->mpitemid_item();
                     Item::List known;
                     for (const auto& [id, item] : mpitemid_item_) {
                         if (item) known.push_back(item);
                     }
                     Mcache::populateMarketPrices(known, false, {this, &SpriteManageTradeOffers::buildUI});
                 }});
}

SpriteManageTradeOffers::Things SpriteManageTradeOffers::sorted(const std::vector<Tradeoffer::Thing>& things) {
    Things all;
    for (const Tradeoffer::Thing& thing : things) all.emplace_back(thing.itemid, thing.rank);
    std::ranges::sort(all);
    return all;
}

bool SpriteManageTradeOffers::fSame(const Ref<Tradeoffer>& one, const Ref<Tradeoffer>& other) {
    return one->offerid == other->offerid && one->ccoinOffer == other->ccoinOffer &&
           askedFor(*one) == askedFor(*other) && sorted(one->offering) == sorted(other->offering);
}

// Those that ask for the same things belong together, in whatever order they name them.
void SpriteManageTradeOffers::buildTradeOfferGroups(const Offers& offers) {
    groups_.clear();
    for (const Ref<Tradeoffer>& offer : offers) {
        const auto group = std::ranges::find_if(
            groups_, [&](const Offers& one) { return askedFor(*one.front()) == askedFor(*offer); });
        if (group == groups_.end()) {
            groups_.push_back({offer});
        } else {
            group->push_back(offer);
        }
    }
}

// The chosen group stays so when the offers come anew.
std::size_t SpriteManageTradeOffers::selected() const {
    const auto chosen = std::ranges::find(groups_, selected_, [](const Offers& one) { return askedFor(*one.front()); });
    return chosen == groups_.end() ? 0 : std::size_t(chosen - groups_.begin());
}

Ref<Item> SpriteManageTradeOffers::itemOf(const Tradeoffer::Thing& thing) const {
    const auto known = mpitemid_item_.find(thing.itemid);
    if (known == mpitemid_item_.end() || !known->second) return nullptr;
    Ref<Item> item = known->second->clone();
    item->rank_ = thing.rank;
    return item;
}

// --- two columns ---

static SpriteListbox::Options columnOptions() {
    return {.topMargin = 0, .bottomMargin = 0, .color = 0, .alpha = 0.3, .roundedRadius = 12};
}

void SpriteManageTradeOffers::buildUI() {
    removeChildren();
    const TextFormat head = TextHelper::setFormat(15, Klocalefont::BOLD, Colors::Cream);
    if (groups_.empty()) {
        const auto none = SpriteProfileContent::buildEmpty("Trades_Empty", LS("profile.trades.no_offers"), width_);
        addChild(none)->setPosition(0, 50);
        return;
    }
    addChild(TextHelper::buildDialogText(LS("profile.trades.for_trade"), head))->setPosition(8, 6);
    addChild(TextHelper::buildDialogText(LS("profile.trades.offers_from"), head))->setPosition(kSellingColumn + 13, 6);
    const int columnHeight = height_ - kColumnHead - 4;
    const int scrolled = asked_ ? asked_->getScrollPosition() : 0;
    asked_ = addChild(make<SpriteListbox>(kSellingColumn, columnHeight, columnOptions()));
    asked_->setPosition(4, kColumnHead);
    for (std::size_t i = 0; i < groups_.size(); ++i) addGroup(*asked_, i);
    asked_->scrollTo(scrolled);
    const int read = offered_ ? offered_->getScrollPosition() : 0;
    offered_ = addChild(make<SpriteListbox>(width_ - kSellingColumn - 13, columnHeight, columnOptions()));
    offered_->setPosition(kSellingColumn + 9, kColumnHead);
    for (const Ref<Tradeoffer>& offer : groups_[selected()]) {
        offered_->addItem(makeOffer(offer, offered_->getWidth() - offered_->getScrollbarWidth()));
    }
    offered_->scrollTo(read);
}

static Ref<Sprite> rowFor(double width, double height, double alpha) {
    auto row = make<Sprite>();
    DrawUtils::fillRect(row->graphics(), 0, 0, width, height, 0, 0);
    DrawUtils::fillRoundRect(row->graphics(), 3, 3, width - 6, height - 6, Colors::White, 10, alpha);
    return row;
}

// A plus while there is something to see, then a minus.
static Ref<DisplayObject> openingSign(bool fOpen) {
    constexpr double kArm = 7, kThick = 3;
    auto sign = make<Sprite>();
    DrawUtils::fillCircle(sign->graphics(), 0, 0, 13, Colors::Violet);
    DrawUtils::fillRect(sign->graphics(), -kArm, -kThick / 2, 2 * kArm, kThick, Colors::Cream);
    if (!fOpen) DrawUtils::fillRect(sign->graphics(), -kThick / 2, -kArm, kThick, 2 * kArm, Colors::Cream);
    return sign;
}

static void addItemWords(Sprite& row, const Item& item, double y) {
    const auto line = [&](const FString& words, double size, const char* font, std::uint32_t color, double at) {
        row.addChild(TextHelper::buildDialogText(
                         words, TextHelper::setFormat(size, font, color), std::nullopt, 1, kSellingColumn - 80))
            ->setPosition(56, at);
    };
    row.addChild(make<SpriteLoader>(36, 36, item.getInventoryImageURL()))->setPosition(12, y + 5);
    line(item.getName(), 14, Klocalefont::BOLD, Colors::White, y);
    line(LS("store.item_display.level", item.getMinimumLevel()), 12, Klocalefont::NORMAL, Colors::Cream,
         y + linePitch());
}

// What one offer asks for. Of several things, a tap lists them all, and the next one puts them away.
void SpriteManageTradeOffers::addGroup(SpriteListbox& list, std::size_t index) {
    const Offers& group = groups_[index];
    const auto& asked = group.front()->selling;
    const Things things = askedFor(*group.front());
    const bool fChosen = index == selected(), fSeveral = asked.size() > 1, fExpanded = expanded_.contains(things);
    const double width = list.getWidth() - list.getScrollbarWidth();
    const double below = fSeveral && fExpanded ? double(asked.size()) * thingRow() : 0;
    auto row = rowFor(width, groupRow() + below, fChosen ? 0.3 : 0.14);
    row->setButtonMode(true);
    row->setMouseChildren(false);
    if (fSeveral) {
        row->addChild(openingSign(fExpanded))->setPosition(28, groupRow() / 2);
        row
            ->addChild(TextHelper::buildDialogText(
                LS("profile.trades.offers_many"), TextHelper::setFormat(14, Klocalefont::BOLD, Colors::White)))
            ->setPosition(56, 12);
    } else if (const Ref<Item> item = asked.empty() ? nullptr : itemOf(asked[0])) {
        addItemWords(*row, *item, 7);
    }
    row->addChild(TextHelper::buildDialogText(LS("profile.trades.offer_num", group.size()),
                                              TextHelper::setFormat(12, Klocalefont::NORMAL, Colors::GoldLight)))
        ->setPosition(56, fSeveral ? 34 : 7 + 2 * linePitch());
    double y = groupRow();
    for (const Tradeoffer::Thing& thing : below > 0 ? asked : std::vector<Tradeoffer::Thing>()) {
        if (const Ref<Item> item = itemOf(thing)) addItemWords(*row, *item, y);
        y += thingRow();
    }
    row->listen("click", this, [this, things, fSeveral, fExpanded] {
        if (std::exchange(selected_, things) != things) offered_ = nullptr;
        if (fSeveral && !fExpanded) expanded_.insert(things);
        if (fExpanded) expanded_.erase(things);
        buildUI();
    });
    list.addItem(row);
}

Ref<Sprite> SpriteManageTradeOffers::makeOffer(const Ref<Tradeoffer>& offer, int width) {
    constexpr int kHead = 40, kMargin = 12;
    Layr::List things;
    for (const Tradeoffer::Thing& thing : offer->offering) {
        const Ref<Item> item = itemOf(thing);
        if (item) {
            things.emplace_back(ListboxItems::createSingleItemDisplay(
                Ref<Player>(Pcache::playerMe()), item, width - 42, Kprice::MarketAverage, true));
        }
    }
    if (offer->ccoinOffer > 0) {
        auto coins = make<Sprite>();
        const TextFormat format = TextHelper::setFormat(14, Klocalefont::NORMAL, Colors::Cream);
        const Ref<DisplayObject> coin = Asset::createIconCoin();
        SpriteHelper::scaleToFit(*coin, 14, 14, true);
        Layr::listH(Layr::Left, 0,
                    {TextHelper::buildDialogText(LS("tradeitem.dialog.coins_offered"), format), 6, coin, 4,
                     TextHelper::buildDialogText(StringUtils::formatInteger(offer->ccoinOffer), format)},
                    coins.get());
        Layr::centerY(coins->height() / 2, {coin});
        things.emplace_back(coins);
    }
    auto row = rowFor(width, kHead + Layr::dyRglayp(things) + kMargin, 0.14);
    row->addChild(TextHelper::buildDialogText(LS("profile.trades.user_offering", offer->nameOffering),
                                              TextHelper::setFormat(14, Klocalefont::BOLD, Colors::White)))
        ->setPosition(kMargin, 12);
    Layr::listV(Layr::Top, kHead, things, row.get());
    Layr::alignX(Layr::Left, kMargin, things);
    double right = width - 20;
    const auto button = [&](const char* key, const char* name, bool fAccept) {
        auto made = make<SpriteButtonText>(
            Kbutton::Small(), LS(key), Btncontrol::Function(this, [this, offer, fAccept] { confirm(offer, fAccept); }),
            80);
        made->setName(name);
        right -= made->width();
        made->setPosition(right, 10);
        right -= 10;
        row->addChild(made);
    };
    button("profile.trades.accept", "acceptTrade", true);
    button("profile.trades.deny", "denyTrade", false);
    return row;
}

// --- answering ---

void SpriteManageTradeOffers::confirm(const Ref<Tradeoffer>& offer, bool fAccept) {
    const Callback<void()> yes(this, [this, offer, fAccept] { answer(offer, fAccept); });
    if (!fAccept) return ask(LS("profile.trades.deny"), LS("profile.trades.deny_confirmation"), yes);
    if (!Pcache::playerMe()->isIpVerified()) {
        SystemLink::navigateTo("dialog/ipnotverified");
        return;
    }
    constexpr int kPanel = 380;
    auto both = make<Sprite>();
    const auto panel = [&](const std::vector<Tradeoffer::Thing>& things, const FString& title, int ccoin, double x) {
        Item::List items;
        for (const Tradeoffer::Thing& thing : things) {
            if (const Ref<Item> item = itemOf(thing)) items.push_back(item);
        }
        both->addChild(
                make<SpriteOfferPanel>(Ref<Player>(Pcache::playerMe()), kPanel,
                                       SpriteOfferPanel::Options{.title = title, .rgitem = items, .ccoin = ccoin}))
            ->setX(x);
    };
    panel(offer->selling, LS("tradeitem.dialog.panel_me.title"), 0, 0);
    panel(
        offer->offering, LS("tradeitem.dialog.panel_them.title", offer->nameOffering), offer->ccoinOffer, kPanel + 12);
    const auto accept = make<Dlb>(LS("profile.trades.accept"), Dlb::Function(this, [yes] { yes(); }));
    make<DialogMessageBox>(LS("profile.trades.confirmation"), DialogRows{both},
                           DialogBase2::Dlbs{accept, DialogBase2::createDlbCancel()}, 2 * kPanel + 50)
        ->showModal();
}

void SpriteManageTradeOffers::answer(const Ref<Tradeoffer>& offer, bool fAccept) {
    const auto onReply = [this, offer, fAccept](ParamsAcceptTradeOffer& reply) {
        tellAnswered(*offer, fAccept, reply.kserror);
        if (reply.kserror == Kserror::TradeItemNotFound) return load();
        if (!reply.kserror.fSuccess()) return;
        if (IShell* shell = ShellSingleton::instance()) shell->updateInventory();
        waiting_ = WaitBox::open({.fGame = false, .fTells = false});
        load();
    };
    // Without an answer the trade may be done all the same: the list tells.
    messenger_->sendUpdateTradeOffer(
        offer, fAccept,
        WaitBox::until<ParamsAcceptTradeOffer>({this, onReply}, {.failed = {this, &SpriteManageTradeOffers::load}}));
}

void SpriteManageTradeOffers::tellAnswered(const Tradeoffer& offer, bool fAccept, Kserror status) const {
    const bool fDone = status.fSuccess();
    const FString title = LS(fDone ? "sellitem.dialog.trade_success.title" : "tradeitem.dialog_offer_fail.title");
    const DialogRows words =
        status == Kserror::TradeItemNotFound ? DialogRows(LS("profile.trades.over"))
        : !fDone                             ? DialogRows(HelperBuyItem::getErrorMessage(status, true))
        : fAccept                            ? DialogRows{summaryOf(offer)}
                                             : DialogRows(LS("profile.trades.deny_success"));
    make<DialogMessageBox>(title, words, std::nullopt, 400)->showModal();
}

// What came, and what went.
Ref<DisplayObject> SpriteManageTradeOffers::summaryOf(const Tradeoffer& offer) const {
    constexpr int kWidth = 340;
    auto summary = make<Sprite>();
    double y = 0;
    const auto write = [&](const FString& words, const char* font, double size, std::uint32_t color, double left) {
        auto line = summary->addChild(
            TextHelper::buildWrappedText(TextHelper::setFormat(size, font, color), words, kWidth - left));
        line->setPosition(left, y);
        y += line->height() + 2;
    };
    const auto list = [&](const char* key, const std::vector<Tradeoffer::Thing>& things, int coins) {
        y += 8;
        write(LS(key), Klocalefont::BOLD, 14, Colors::VioletDeep, 0);
        if (coins > 0)
            write(LS("shell.prize2", StringUtils::formatInteger(coins)), Klocalefont::NORMAL, 14, Colors::Ink, 12);
        std::map<int, int> counts;
        for (const Tradeoffer::Thing& thing : things) ++counts[thing.itemid];
        for (const auto& [id, count] : counts) {
            const Ref<Item> item = itemOf({.itemid = id});
            if (!item) continue;
            write(item->getName() + (count > 1 ? " x " + std::to_string(count) : ""), Klocalefont::NORMAL, 14,
                  Colors::Ink, 12);
        }
    };
    write(LS("profile.trades.success", offer.nameOffering), Klocalefont::BOLD, 16, Colors::Ink, 0);
    list("profile.trades.gained", offer.offering, offer.ccoinOffer);
    list("profile.trades.lost", offer.selling, 0);
    return summary;
}

}  // namespace zantalia
