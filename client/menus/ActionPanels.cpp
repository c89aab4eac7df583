#include "client/menus/ActionPanels.h"

#include <algorithm>

#include "client/boot/Interface.h"
#include "client/boot/Plat.h"
#include "client/core/PlayerReset.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/web/SystemLink.h"
#include "client/menus/SpriteTopBar.h"
#include "client/model/ActionItemCache.h"
#include "client/model/Kcurrency.h"
#include "client/protocol/ServerLine.h"
#include "client/shell/ShellPlayers.h"
#include "client/shellui/SpriteBottomBar.h"
#include "client/ui/Colors.h"
#include "client/ui/SpriteMoney.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ask.h"
#include "client/world/WorldInput.h"
#include "runtime/InputEvents.h"

namespace zantalia {

static const PlayerReset::Entry kForgetPurchase([] { ActionPanel::canBuy = true; });

using namespace runtime;

static constexpr double kGap = 8, kPrice = 24;

static bool isForFingers() { return Plat::current().fSupportsTouchInput(); }
static double tileSize() { return TextHelper::isOnPhone() ? 66 : 44; }
// A price takes more height for fingers: one that misses it doesn't mean the next row.
static double priceHeight() { return isForFingers() ? kPrice + 12 : kPrice; }

ActionPanel::ActionPanel(double width, const char* event) : width_(width), event_(event) {
    setMouseEnabled(false);
    listen("removedFromStage", this, [this] { shown_.clear(); });
}

std::vector<int> ActionPanel::state() const {
    std::vector<int> state{canBuy};
    for (const Ref<ActionItem>& item : ActionItemCache::cachedItems()) {
        if (!lists(*item)) continue;
        state.push_back(item->getItemID());
        state.push_back(item->getCount());
    }
    return state;
}

bool ActionPanel::needsRefresh() const { return shown_ != state(); }

bool ActionPanel::canAddToFavorites(const ActionItem& item) const {
    return lists(item) && item.getCount() > 0 && ActionItem::shouldDisplay(item);
}

int ActionPanel::getTotalItemCount() const {
    return int(std::ranges::count_if(
        ActionItemCache::cachedItems(), [this](const auto& item) { return canAddToFavorites(*item); }));
}

void ActionPanel::refresh() {
    if (shown_.empty() || !stage()) forSale_.clear();
    shown_ = state();
    prices_.clear();
    removeChildren();
    std::vector<Ref<ActionItem>> use, sale;
    bool fUsedUp = false;  // some may be, and get a price then
    for (const Ref<ActionItem>& item : ActionItemCache::cachedItems()) {
        if (!lists(*item) || !ActionItem::shouldDisplay(*item)) continue;
        const bool fHas = item->getCount() > 0;
        if (!fHas && !item->isBuyable() && !forSale_.contains(item->getItemID())) continue;
        const bool fSale = forSale_.emplace(item->getItemID(), !fHas).first->second;
        (fSale ? sale : use).push_back(item);
        fUsedUp = fUsedUp || (!fSale && item->hasFiniteQuantity() && item->isBuyable());
    }
    constexpr double kBesideScrollBar = 24;
    const double column = tileSize() + kGap, width = isForFingers() ? width_ - kBesideScrollBar : width_;
    const int columns = std::max(1, int((width + kGap) / column));
    double y = 0;
    for (auto* group : {&use, &sale}) {
        std::ranges::sort(*group, {}, [](const auto& item) { return item->getItemID(); });
        const double row = group == &use && !fUsedUp ? column : tileSize() + priceHeight();
        for (std::size_t i = 0; i < group->size(); ++i) {
            addItem((*group)[i], i % columns * column, y + i / columns * row);
        }
        y += (group->size() + columns - 1) / columns * row;
    }
    height_ = std::max(y, column);
    updatePrices();
}

void ActionPanel::addItem(const Ref<ActionItem>& item, double x, double y) {
    const double size = tileSize();
    auto button = addChild(make<ActionButton>(item, size));
    button->setPosition(x, y);
    button->listen("click", this, [this, item] { onTap(item); });
    if (press_) button->addEventListener("mouseDown", press_);
    if (item->getCount() > 0 || !item->isBuyable()) return;
    const bool fGems = item->getBuyPriceGems() > 0;
    auto price = make<SpriteMoney>(fGems ? item->getBuyPriceGems() : item->getBuyPriceCoins(),
                                   fGems ? Kcurrency::Gem : Kcurrency::Coin, 12, Colors::Cream, true);
    const double widest = size + 4;
    if (price->width() > widest) price->setScale(widest / price->width());
    price->setPosition(x + (size - price->width()) / 2, y + size + 1);
    price->setMouseChildren(false);
    price->listen("click", this, [this, item] { onTap(item); });
    prices_.emplace_back(item, addChild(price));
}

static bool isInReach(const ActionItem& item) {
    const Ref<Player> me = ShellPlayers::getMe();
    return item.getBuyPriceGems() <= int(me->getGems()) && item.getBuyPriceCoins() <= me->money.to64();
}

void ActionPanel::updatePrices() {
    for (const auto& [item, price] : prices_) price->setAlpha(canBuy && isInReach(*item) ? 1 : 0.5);
}

void ActionPanel::enableButtonDrag(const Listener& onPress, const Listener&) {
    press_ = onPress;
    for (const Ref<DisplayObject>& child : children()) {
        if (!as<ActionButton>(child)) continue;
        child->removeEventListener("mouseDown", onPress);
        child->addEventListener("mouseDown", onPress);
    }
}

void ActionPanel::onTap(const Ref<ActionItem>& item) {
    if (ActionButton::isLocked(*item)) return;
    if (item->getCount() > 0) {
        use(*item);
    } else if (item->isBuyable()) {
        buy(*item);
    }
}

void ActionPanel::buy(const ActionItem& item) {
    if (!isInReach(item)) {
        SystemLink::navigateTo(item.getBuyPriceGems() > 0 ? "dialog/needgems" : "dialog/needcoins");
        return;
    }
    if (!canBuy) return;
    const int itemid = item.getItemID();
    const Callback<void()> yes(this, [this, itemid] {
        if (std::exchange(canBuy, false)) dispatchEvent(ActionEvent(ActionEvent::BUY, {}, itemid));
    });
    if (!isForFingers()) return yes();
    // The finger may have been on its way elsewhere, or he wanted to see what this is.
    const bool fGems = item.getBuyPriceGems() > 0;
    const int price = fGems ? item.getBuyPriceGems() : item.getBuyPriceCoins(), count = item.getBuyQuantity();
    const LString currency = (fGems ? Kcurrency::Gem : Kcurrency::Coin).getString(price);
    const char* question = count > 1 ? "shell.moves.buy" : "shell.moves.buy_one";
    ask(FS(item.getItem()->getName()), LS(question, count, price, currency), yes);
}

void ActionPanel::use(const ActionItem& item) { dispatchEvent(ActionEvent(event_, item.getURL(), item.getItemID())); }

// --- of clothes and crews ---

void MovesWindow::updateClothingSpecificItems(const std::vector<OutfitEntry>& clothes) {
    ofClothes_.clear();
    for (const OutfitEntry& item : clothes) {
        if (!item.move.empty()) ofClothes_.insert(item.move);
    }
    lendMoves();
}

void MovesWindow::lendMoves() {
    for (const Ref<ActionItem>& item : ActionItemCache::cachedItems()) {
        if (!item->isMove()) continue;
        const std::string& url = item->getURL();
        const bool fLent = ofClothes_.contains(url.substr(url.rfind('/') + 1));
        if (fLent && item->getCount() <= 0) {
            item->setCount(ActionItem::kUnlimited);
            lent_.insert(item->getItemID());
        } else if (!fLent && lent_.erase(item->getItemID())) {
            item->setCount(0);
        }
    }
}

bool EmotesWindow::updateCrewEmoticon() {
    const Ref<Player> me = ShellPlayers::getMe();
    const std::pair crew(me->crewID, me->getCrewName());  // the name comes a little later
    if (std::exchange(crew_, crew) == crew) return false;
    ActionItemCache::removeItemFromCache(ActionItem::kCrewLogoEmoticon);
    if (crew.first <= 0) return true;
    auto sign = make<Item>(ActionItem::kCrewLogoEmoticon);
    sign->setNameBase(crew.second);
    sign->setURL(Interface::imagePathOffset() + "i/emotes/crew");
    ActionItemCache::addActionItemToCache(make<ActionItem>(sign, 0));
    return true;
}

// --- throwing ---

// What is in hand goes back by a second tap.
void ThrowWindow::startThrow(const ActionItem& item) {
    const bool fInHand = thrown_ && thrown_->getItemID() == item.getItemID();
    cancelThrow();
    if (fInHand) return;
    thrown_ = Ref<ActionItem>(const_cast<ActionItem*>(&item));
    inHand_ = make<ActionButton>(thrown_, 36);
    inHand_->setTouchable(false);
    stage2d()->addChild(inHand_);
    follow({stage2d()->mouseX(), stage2d()->mouseY()});
    inHand_->listen("escape", this, &ThrowWindow::cancelThrow);
    hand_ = make<InHand>(InHand::Function(this, &ThrowWindow::follow), InHand::Function(this, &ThrowWindow::release),
                         &WorldInput::isInRoom);
}

void ThrowWindow::cancelThrow() {
    if (hand_) hand_->stop();
    hand_.reset();
    if (inHand_) inHand_->removeFromParent();
    inHand_.reset();
    thrown_.reset();
}

void ThrowWindow::follow(Point at) {
    if (inHand_) inHand_->setPosition(at.x - 18, at.y - 18);
}

void ThrowWindow::release(Point at) {
    const Ref<ActionItem> item = thrown_;
    cancelThrow();
    // On the bars nothing lands.
    if (!item || at.y < SpriteTopBar::kHeight || at.y > stage2d()->height() - SpriteBottomBar::kHeight) return;
    dispatchEvent(ActionEvent(ActionEvent::THROW, item->getURL(), item->getItemID(), at));
    if (!item->hasFiniteQuantity() || ServerLine::isJustRefused()) return;
    item->add(-1);
    dispatchEvent(ActionEvent(ActionEvent::COUNT_CHANGED, {}, item->getItemID()));
}

}  // namespace zantalia
