#include "client/avatar/ClothingManager.h"
#include "client/core/web/SystemLink.h"
#include "client/roomgames/jobs/bakery/CakeMenu.h"
#include "client/roomgames/jobs/bakery/ViraVarur.h"
#include "client/world/WorldCharacter.h"

namespace zantalia {

using runtime::make;

enum OrderLine { kHereYouAre = 1, kMyCake = 2 };

const CakeShape* ViraVarur::shapeNamed(const std::string& name) const {
    const auto found = std::ranges::find(shapes_, name, &CakeShape::name);
    return found == shapes_.end() ? nullptr : &*found;
}

// --- the card ---

bool ViraVarur::openMenu() {
    if (isBaker() || orders_.contains(myId())) return false;
    if (menu_ && menu_->parent()) return closeMenu(), true;
    if (games_) games_->showPlayGameMenu(false);
    menu_ = make<CakeMenu>(*this, shapes_, runtime::Callback<void(int)>(this, &ViraVarur::order));
    menu_->listen("escape", this, &ViraVarur::closeMenu);
    constexpr double kX = 400, kY = 130;
    putOnScreen(menu_, kX, kY, CakeMenu::kRow);
    return true;
}

// Whatever he does to the room.
void ViraVarur::onAction(const std::string&) {
    constexpr double kX = 360, kY = 200;
    if (!GameMenu::fHasGames()) return;
    closeMenu();
    if (!games_) putOnScreen(games_ = make<GameMenu>(), kX, kY);
    games_->showPlayGameMenu(true);
}

void ViraVarur::closeMenu() {
    if (const Ref<runtime::Sprite> menu = std::exchange(menu_, nullptr)) menu->removeFromParent();
}

void ViraVarur::order(int shape) {
    closeMenu();
    const CakeShape& cake = shapes_[std::size_t(shape)];
    sendEcho("PlaceOrder:" + cake.name + ":" + cake.menuColor);
    sendVeskInformationToServer(0, "placeOrder");
    SystemLink::questEvent("do(119,order)");
}

// --- who waits for what ---

void ViraVarur::showOrder(int userid, const std::string& shape, const std::string& color, double offset) {
    const CakeShape* cake = shapeNamed(shape);
    const CakeShape::Frosted* frosted = cake ? cake->inColor(color) : nullptr;
    if (!frosted || orders_.contains(userid) || !world().getCharacter(userid)) return;
    CakeOrder& order = orders_[userid];
    order = {shape, color,
             make<OrderBubble>(
                 *this, userid, OrderBubble::Look{frosted->leftBubble, frosted->rightBubble, kReddensEvery, 1})};
    order.bubble->show();
    order.bubble->startFading(offset);
    if (isMe(userid)) {
        order.reports = make<runtime::Timer>(kReportsEvery, kWaitsForCake / kReportsEvery);
        order.reports->listen("timer", this, [this, timer = order.reports.get()] {
            const int waited = kReportsEvery * timer->currentCount();
            if (waited >= kFirstReport) sendEcho("PenalizeBaker:" + std::to_string(waited / 1000));
        });
        order.reports->start();
        order.lapse = Delayer::call(kWaitsForCake, {this, [this] { sendEcho("RemoveOrder"); }});
    }
    if (fReady_) armBubbles();
    onControls();
}

void ViraVarur::removeOrder(int userid) {
    const auto order = orders_.find(userid);
    if (order == orders_.end()) return;
    order->second.destroy();
    orders_.erase(order);
    onControls();
}

void ViraVarur::onExit(int userid) {
    visible_.erase(userid);
    removeOrder(userid);
    JobRoom::onExit(userid);
}

// A newcomer asks once for what the others wait for.
void ViraVarur::onMyEntry() {
    constexpr double kLooksAround = 1000;
    orderInfo_ = Delayer::call(kLooksAround, {this, [this] { sendEcho("RequestOrderInfo"); }});
}

void ViraVarur::answerOrderInfo(int requester) {
    const auto mine = orders_.find(myId());
    if (isMe(requester) || mine == orders_.end()) return;
    const CakeOrder& order = mine->second;
    sendEcho("ShowOrder:" + std::to_string(requester) + ":" + order.ShapeName + ":" + order.FrostingColor + ":" +
             std::to_string(int(order.bubble->ColorOffSet())));
}

// --- the baker brings it ---

int ViraVarur::armBubbles() {
    int waiting = 0;
    for (const auto& [userid, order] : orders_) {
        if (!order.isFor(frosted_, color_)) continue;
        order.bubble->arm({this, [this, userid = userid] { deliverTo(userid); }});
        glow(order.bubble.get(), true);
        ++waiting;
    }
    return waiting;
}

void ViraVarur::disarmBubbles() {
    fReady_ = false;
    for (const auto& [userid, order] : orders_) {
        order.bubble->arm(nullptr);
        glow(order.bubble.get(), false);
    }
}

void ViraVarur::deliverTo(int customer) {
    constexpr double kBehindHim = 150;
    const std::optional<Position> at = world().getCharacterLocation(customer);
    if (!at || fBrings_) return;
    const Slot* seat = slotOf(customer, "seat");
    const Position beside = seat ? seat->BesidePosition() : Position(at->a, at->b + kBehindHim);
    bringTo(beside, {this, [this, customer] {
                         if (!fReady_ || !orders_.contains(customer)) return;
                         sendRoomChat(kHereYouAre);
                         sendEcho("OrderDelivered:" + std::to_string(customer));
                     }});
}

void ViraVarur::onDelivered(int baker, int customer) {
    constexpr int kWearsIt = 15 * kMinutes;
    const auto order = orders_.find(customer);
    const CakeShape* cake = order == orders_.end() ? nullptr : shapeNamed(order->second.ShapeName);
    removeOrder(customer);
    holdInHand(baker, "");
    if (isMe(baker)) {
        disarmBubbles();
        ++completed_;
        sendVeskInformationToServer(0, "serverOrder");
    }
    const Ref<WorldCharacter> eater = cake ? world().getCharacter(customer) : nullptr;
    if (!eater) return;
    const std::string costume = fileOf(cake->CostumeURL(world().isFemale(customer)));
    if (isMe(customer)) {
        world().wearSpecialItem(customer, costume, "cost", kWearsIt);
        sendRoomChat(kMyCake);
    } else if (eater->isInhabitant()) {  // nobody else dresses an inhabitant
        world().wearItem(customer, costume, "cost");
    }
}

// Who gets another cake takes off the one before, and the others may hear of that first.
void ViraVarur::dressAfterCake(int userid) {
    constexpr double kPutsOnNext = 1000;
    Delayer::call(kPutsOnNext, {this, [this, userid] {
                                    const auto isWorn = [&](const CakeShape& cake) {
                                        const std::string& costume = cake.CostumeURL(world().isFemale(userid));
                                        return world().isWearingItem(userid, fileOf(costume));
                                    };
                                    if (isHere() && std::ranges::none_of(shapes_, isWorn)) requestClothes(userid);
                                }});
}

// Nothing else is worn around a cake. The server's answer brings it back once the cake is gone.
void ViraVarur::takeOffAroundCake(int userid) {
    static const std::set<std::string> kInItsWay = {
        "scar", "hats", "hdec", "belt", "tail", "wing", "mask", "neck", "wril", "wrir", "hand"};
    const Ref<WorldCharacter> eater = world().getCharacter(userid);
    const ClothingManager* clothes = eater ? eater->getClothingManager_ZT() : nullptr;
    if (!clothes) return;
    for (const Ref<ClothingItem>& worn : ClothingManager::Records(clothes->getClothes())) {
        const bool fInItsWay = worn->isWorn() && !worn->isSpecial() && kInItsWay.contains(worn->location_);
        if (fInItsWay) world().removeItem(userid, worn->url_);
    }
}

}  // namespace zantalia
