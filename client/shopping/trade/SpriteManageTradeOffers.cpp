#include "client/shopping/trade/SpriteManageTradeOffers.h"

#include <algorithm>

#include "client/core/helpers/StringUtils.h"
#include "client/model/Mcache.h"
#include "client/model/Pcache.h"
#include "client/shell/IShell.h"
#include "client/shopping/HelperBuyItem.h"
#include "client/shopping/trade/SpriteOfferPanel.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

static constexpr int kSellingColumn = 230, kColumnHead = 28, kGroupRow = 64, kOfferRow = 84;

SpriteManageTradeOffers::SpriteManageTradeOffers(int dxWidth, int dyHeight) : width_(dxWidth), height_(dyHeight) {
    setName("trades");
    Pcache::playerMe()->resetNumTradeOffersUnseen();
    load();
}

void SpriteManageTradeOffers::load() {
    waiting_ = WaitBox::open();
    messenger_ = make<SMessengerItemTrading>();
    messenger_->requestTradeOffers({this, &SpriteManageTradeOffers::onReceivedTradeOffers});
}

void SpriteManageTradeOffers::onReceivedTradeOffers(ParamsRequestTradeOffers* answer) {
    if (!waiting_->end(answer ? WaitBox::End::Answered : WaitBox::End::ConnectionLost) || !answer) return;
    buildTradeOfferGroups(answer->rgtradeoffer);
    std::vector<int> wanted;
    for (const Ref<Tradeoffer>& offer : answer->rgtradeoffer) {
        for (const auto& things : {offer->rgSelling, offer->rgOffering}) {
            for (const Tradeoffer::Thing& thing : things) wanted.push_back(thing.itemid);
        }
    }
    if (wanted.empty()) return buildUI();
    Mcache::getItemInfo(wanted, {this, [this](ParamsGetItemInfo* params) {
                                     if (params) mpitemid_item_ = params->mpitemid_item();
                                     buildUI();
                                 }});
}

// Those that ask for the same things belong together, in whatever order they name them.
void SpriteManageTradeOffers::buildTradeOfferGroups(const Offers& offers) {
    const auto askedFor = [](const Ref<Tradeoffer>& offer) {
        std::vector<std::pair<int, int>> things;
        for (const Tradeoffer::Thing& thing : offer->rgSelling) things.emplace_back(thing.itemid, thing.rank);
        std::ranges::sort(things);
        return things;
    };
    groups_.clear();
    for (const Ref<Tradeoffer>& offer : offers) {
        const auto group =
            std::ranges::find_if(groups_, [&](const Offers& one) { return askedFor(one.front()) == askedFor(offer); });
        if (group == groups_.end()) {
            groups_.push_back({offer});
        } else {
            group->push_back(offer);
        }
    }
    selected_ = std::min(selected_, groups_.empty() ? 0 : groups_.size() - 1);
}

Ref<Item> SpriteManageTradeOffers::itemOf(const Tradeoffer::Thing& thing) const {
    const auto known = mpitemid_item_.find(thing.itemid);
    if (known == mpitemid_item_.end() || !known->second) return nullptr;
    Ref<Item> item = known->second->clone();
    item->m_Rank = thing.rank;
    return item;
}

// --- two columns ---

void SpriteManageTradeOffers::buildUI() {
    removeChildren();
    const TextFormat head = TextHelper::setFormat(15, "FFF_LT65Bold", Colors::Cream);
    if (groups_.empty()) {
        auto none = TextHelper::buildCenteredLabel(head, LS("profile.trades.no_offers"), width_);
        none->setPosition(0, height_ / 2);
        addChild(none);
        return;
    }
    addChild(TextHelper::buildDialogText(LS("profile.trades.for_trade"), head))->setPosition(8, 6);
    addChild(TextHelper::buildDialogText(LS("profile.trades.offers_from"), head))->setPosition(kSellingColumn + 13, 6);
    for (std::size_t i = 0; i < groups_.size(); ++i) addGroup(i, kColumnHead + double(i) * kGroupRow);
    double y = kColumnHead;
    for (const Ref<Tradeoffer>& offer : groups_[selected_]) {
        addOffer(offer, y);
        y += kOfferRow;
    }
}

void SpriteManageTradeOffers::addGroup(std::size_t index, double y) {
    const Offers& group = groups_[index];
    auto row = addChild(make<Sprite>());
    row->setPosition(4, y);
    row->setButtonMode(true);
    row->setMouseChildren(false);
    DrawUtils::fillRoundRect(row->graphics(), 0, 0, kSellingColumn - 8, kGroupRow - 4, Colors::White, 10,
                             index == selected_ ? 0.25 : 0.12);
    const auto& asked = group.front()->rgSelling;
    const Ref<Item> first = asked.empty() ? nullptr : itemOf(asked[0]);
    if (first) row->addChild(make<SpriteLoader>(40, 40, first->getInventoryImageURL()))->setPosition(8, 10);
    const FString name = asked.size() > 1 ? FString(LS("profile.trades.offers_many"))
                         : first          ? first->getName()
                                          : FString::Empty;
    row->addChild(TextHelper::buildDialogText(name, TextHelper::setFormat(14, "FFF_LT65Bold", Colors::White),
                                              std::nullopt, 1, kSellingColumn - 70))
        ->setPosition(56, 10);
    row->addChild(TextHelper::buildDialogText(LS("profile.trades.offer_num", group.size()),
                                              TextHelper::setFormat(13, "FFF_LT55", Colors::Lilac)))
        ->setPosition(56, 32);
    row->addEventListener("click", {this, [this, index] {
                                        selected_ = index;
                                        buildUI();
                                    }});
}

void SpriteManageTradeOffers::addOffer(const Ref<Tradeoffer>& offer, double y) {
    const int width = width_ - kSellingColumn - 13;
    auto row = addChild(make<Sprite>());
    row->setPosition(kSellingColumn + 5, y);
    DrawUtils::fillRoundRect(row->graphics(), 0, 0, width, kOfferRow - 4, Colors::White, 10, 0.12);
    row->addChild(TextHelper::buildDialogText(LS("profile.trades.user_offering", offer->nameOffering),
                                              TextHelper::setFormat(14, "FFF_LT65Bold", Colors::White)))
        ->setPosition(10, 6);
    double x = 10;
    for (const Tradeoffer::Thing& thing : offer->rgOffering) {
        const Ref<Item> item = itemOf(thing);
        if (item) row->addChild(make<SpriteLoader>(44, 44, item->getInventoryImageURL()))->setPosition(x, 30);
        x += 52;
    }
    if (offer->ccoinOffer > 0) {
        row->addChild(
               TextHelper::buildDialogText(LS("tradeitem.panel.total", StringUtils::formatInteger(offer->ccoinOffer)),
                                           TextHelper::setFormat(14, "FFF_LT55", Colors::Gold)))
            ->setPosition(x, 44);
    }
    const auto button = [&](const char* key, const char* name, bool fAccept, double top) {
        auto made =
            make<SpriteButtonText>(Kbutton::Small(), LS(key),
                                   Btncontrol::Function(this, [this, offer, fAccept] { confirm(offer, fAccept); }), 90);
        made->setName(name);
        made->setPosition(width - made->width() - 10, top);
        row->addChild(made);
    };
    button("profile.trades.accept", "acceptTrade", true, 10);
    button("profile.trades.deny", "denyTrade", false, 44);
}

// --- answering ---

void SpriteManageTradeOffers::confirm(const Ref<Tradeoffer>& offer, bool fAccept) {
    const Callback<void()> yes(this, [this, offer, fAccept] { answer(offer, fAccept); });
    if (!fAccept) return ask(LS("profile.trades.deny"), LS("profile.trades.deny_confirmation"), yes);
    constexpr int kPanel = 380, kPanelHeight = 280;
    auto both = make<Sprite>();
    const auto panel = [&](const std::vector<Tradeoffer::Thing>& things, const FString& title, int ccoin, double x) {
        Item::List items;
        for (const Tradeoffer::Thing& thing : things) {
            if (const Ref<Item> item = itemOf(thing)) items.push_back(item);
        }
        both->addChild(
                make<SpriteOfferPanel>(Ref<Player>(Pcache::playerMe()), kPanel, kPanelHeight,
                                       SpriteOfferPanel::Options{.stTitle = title, .rgitem = items, .ccoin = ccoin}))
            ->setX(x);
    };
    panel(offer->rgSelling, LS("tradeitem.dialog.panel_me.title"), 0, 0);
    panel(offer->rgOffering, LS("tradeitem.dialog.panel_them.title", offer->nameOffering), offer->ccoinOffer,
          kPanel + 12);
    const auto accept = make<Dlb>(LS("profile.trades.accept"), Dlb::Function(this, [yes] { yes(); }));
    make<DialogMessageBox>(LS("profile.trades.confirmation"), DialogRows{both},
                           DialogBase2::Dlbs{accept, DialogBase2::createDlbCancel()}, 2 * kPanel + 50)
        ->showModal();
}

void SpriteManageTradeOffers::answer(const Ref<Tradeoffer>& offer, bool fAccept) {
    waiting_ = WaitBox::open();
    messenger_->sendUpdateTradeOffer(
        offer, fAccept, {this, [this, offer, fAccept](ParamsAcceptTradeOffer* reply) {
                             if (!waiting_->end(reply ? WaitBox::End::Answered : WaitBox::End::ConnectionLost)) return;
                             if (!reply) return;
                             const bool fDone = reply->kserror.fSuccess();
                             make<DialogMessageBox>(LS(fDone ? "sellitem.dialog.trade_success.title"
                                                             : "tradeitem.dialog_offer_fail.title"),
                                                    !fDone    ? HelperBuyItem::getErrorMessage(reply->kserror)
                                                    : fAccept ? LS("profile.trades.success", offer->nameOffering)
                                                              : LS("profile.trades.deny_success"),
                                                    std::nullopt, 400)
                                 ->showModal();
                             if (IShell* shell = ShellSingleton::instance()) shell->updateInventory();
                             load();
                         }});
}

}  // namespace zantalia
