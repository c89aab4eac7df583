#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/web/SystemLink.h"
#include "client/roomgames/jobs/Menu.h"
#include "client/roomgames/jobs/diner/Rediv.h"
#include "client/world/RoomObject.h"

namespace zantalia {

using runtime::make;

enum DinerLine { kHereItComes = 2, kItLooksGood = 6, kStillWaiting = 14, kAllEaten = 15 };

Plate* Rediv::plateOf(const std::string& number) const {
    const std::size_t index = std::size_t(std::atoi(number.c_str()));
    return index < plates_.size() ? plates_[index].get() : nullptr;
}
Plate* Rediv::myPlate() const {
    const Slot* seat = slotOf(myId(), "seat");
    return seat ? plateOf(std::to_string(seat->SlotNum())) : nullptr;
}
const FoodItem* Rediv::foodNamed(const std::string& name) const {
    const auto found = std::ranges::find(foods_, name, &FoodItem::name);
    return found == foods_.end() ? nullptr : &*found;
}
bool Rediv::isItemOrdered(const std::string& food) const {
    return std::ranges::any_of(plates_, [&](const auto& one) { return one->IsOrderPending() && one->food() == food; });
}

// --- the menu ---

// Whoever waits has chosen already.
bool Rediv::openMenu(const std::string& card) {
    constexpr double kWidth = 170, kRow = 36, kBeside = 30, kAbove = 150, kRoom = 990;
    const Plate* mine = myPlate();
    if (!mine) return false;
    if (mine->IsOrderPending()) return true;
    if (menu_) return closeMenu(), true;
    std::vector<HoverList::Row> rows;
    for (const FoodItem& food : foods_) {
        std::string key = food.name;
        key[0] = char(std::tolower(key[0]));
        rows.push_back({LS("vinyl." + key)});
    }
    const auto menu = make<Menu>(HoverList::Look{kWidth, kRow, 15}, rows, HoverList::Chosen(this, &Rediv::order));
    menu->addTitle(LS("vinyl.menu"), {this, &Rediv::closeMenu});
    menu->listen("escape", this, &Rediv::closeMenu);
    menu_ = menu;
    const runtime::Rect at = world().getItemInRoom(card)->bounds(stage2d());
    const bool fLeft = at.right() + kBeside + kWidth > kRoom;
    putOnScreen(menu_, fLeft ? at.x - kBeside - kWidth : at.right() + kBeside, at.y - kAbove, kRow);
    SystemLink::questEvent("do(113, order)");
    return true;
}

void Rediv::closeMenu() {
    if (const Ref<runtime::Sprite> menu = std::exchange(menu_, nullptr)) menu->removeFromParent();
}

void Rediv::order(int food) {
    closeMenu();
    const Plate* plate = myPlate();
    if (!plate) return;
    sendEcho("PlaceOrder:" + std::to_string(plate->SlotNum()) + ":" + foods_[std::size_t(food)].name);
    sendVeskInformationToServer(0, "placeOrder");
}

// --- what guests and servers say: every program does the same ---

void Rediv::onOrderEcho(int userid, const Words& words) {
    const std::string& verb = words[0];
    if (verb == "CounterFoodItem") return prepareFoodItem(words[1]);
    if (verb == "WearGloves" && words.size() > 2) {
        holdInHand(userid, words[2]);
        return updateKitchen();
    }
    if (verb == "RemoveCounterItem" && words.size() > 2) return removePreparedFoodItem(words[2]);
    Plate* plate = plateOf(words[1]);
    if (!plate) return;
    const FoodItem* food = words.size() > 2 ? foodNamed(words[2]) : nullptr;
    const bool fForMe = words.size() > 6 && isMe(std::atoi(words[6].c_str())) && !isMe(userid);
    if (verb == "PlaceOrder" && food && slotAt(plate->SlotNum())->UserID() == userid) {
        plate->showOrder(*food, userid);
        onPlate(*plate);
    }
    if (verb == "StartFading") plate->startFading();
    if (verb == "ArrivedOrder" && isServer(userid)) onArrivedOrder(*plate, userid);
    if (verb == "TimeoutOrder" && plate->UserID() == userid) {
        if (isServer(myId())) ++missed_;
        plate->clear();
    }
    if ((verb == "CancelOrder" || verb == "RemoveServedOrder") && plate->UserID() == userid) plate->clear();
    if (verb == "PlaceOldOrder" && food && fForMe) {
        plate->showOrder(*food, userid);
        if (holderOf("server")) plate->startFading(words.size() > 7 ? std::atof(words[7].c_str()) : 0);
        onPlate(*plate);
        if (words[4] == "showOnCounter") showPreparedFoodItem(food->name);
    }
    if (verb == "PlaceDeliverdOrder" && food && words.size() > 5 && isMe(std::atoi(words[5].c_str()))) {
        plate->showFoodDelivered(*food, userid, std::atoi(words[3].c_str()));
        onPlate(*plate);
    }
    onControls();
}

// A tap: the server brings what he carries, the guest looks at what he has.
void Rediv::onPlate(Plate& plate) {
    plate.arm({this, [this, &plate] {
                   if (isServer(myId())) {
                       const Slot* way = slotAt(firstSlot("plate")->SlotNum() + plate.SlotNum());
                       if (way && !fBrings_ && bringsFor(plate)) request(*way, true);
                   } else if (&plate == myPlate()) {
                       sendRoomChat(plate.isServed() ? kAllEaten : kStillWaiting);
                       if (plate.isServed()) sendEcho("RemoveServedOrder:" + std::to_string(plate.SlotNum()));
                   }
               }});
}

bool Rediv::bringsFor(const Plate& plate) const { return plate.IsOrderPending() && inHandOf(myId()) == plate.food(); }

// The waiter is at the seat. What he still holds may be for somebody else.
void Rediv::serve(int seat) {
    const Plate* plate = plateOf(std::to_string(seat));
    if (plate && bringsFor(*plate)) sendEcho("ArrivedOrder:" + std::to_string(seat));
    for (int i = 0; const Slot* slot = slotAt(i); ++i) {
        if (slot->Type() == "plate" && isMe(slot->UserID())) request(*slot, false);
    }
}

void Rediv::onArrivedOrder(Plate& plate, int server) {
    constexpr double kTastes = 500, kKeepsTasting = 100, kBetweenBites = 10000;
    constexpr int kBites = 5;
    const FoodItem* food = foodNamed(plate.food());
    if (!food || !plate.IsOrderPending()) return;
    const int guest = plate.UserID();
    world().playSound("clink");
    plate.showFoodDelivered(*food, guest, server);
    onPlate(plate);
    holdInHand(server, "");
    noteDelivery(server);
    if (isMe(server)) {
        sendRoomChat(kHereItComes);
        sendVeskInformationToServer(0, "serverOrder");
    }
    if (!isMe(guest)) return;
    sendRoomChat(kItLooksGood);
    sendVeskInformationToServer(kTastes);
    eating_ = make<runtime::Timer>(kBetweenBites, kBites);
    eating_->listen("timer", this, [this, points = kKeepsTasting] { sendVeskInformationToServer(points); });
    eating_->start();
}

// While somebody serves, the player's own program counts how long he waits: each server hears of it, and in the end
// the player gives up.
void Rediv::timeMyOrder() {
    const Plate* plate = myPlate();
    const bool fWaits = plate && plate->IsOrderPending() && holderOf("server");
    if (!fWaits) {
        if (const Ref<Cancellable> lapse = std::exchange(lapse_, nullptr)) lapse->cancel();
        return serverTimers_.clear();
    }
    const std::string number = std::to_string(plate->SlotNum());
    if (!lapse_) {
        lapse_ = Delayer::call(kWaitsForFood, {this, [this, number] { sendEcho("TimeoutOrder:" + number); }});
        sendEcho("StartFading:" + number);
    }
    std::erase_if(serverTimers_, [&](const auto& timer) { return !isServer(timer.first); });
    for (int i = 0; const Slot* slot = slotAt(i); ++i) {
        const int server = slot->UserID();
        if (slot->Type() != "server" || !server || serverTimers_.contains(server)) continue;
        const Ref<runtime::Timer> timer = serverTimers_[server] =
            make<runtime::Timer>(kReportsEvery, kWaitsForFood / kReportsEvery);
        timer->listen("timer", this, [this, server, timer = timer.get()] {
            const int waited = kReportsEvery * timer->currentCount();
            if (waited < kFirstReport) return;
            sendEcho("PenalizeServer:" + std::to_string(server) + ":" + std::to_string(waited / 1000));
        });
        timer->start();
    }
}

void Rediv::tellMyOrder(int newcomer) {
    const Plate* plate = myPlate();
    if (!plate || plate->food().empty()) return;
    const std::string what = std::to_string(plate->SlotNum()) + ":" + plate->food() + ":",
                      whom = ":Foruser:" + std::to_string(newcomer);
    if (plate->isServed()) return sendEcho("PlaceDeliverdOrder:" + what + std::to_string(plate->DeliveredBy()) + whom);
    const bool fReady = machines_[plate->food()].fReady;
    sendEcho("PlaceOldOrder:" + what + "0:" + (fReady ? "showOnCounter" : "DonNotShowOnCounter") + whom + ":" +
             std::to_string(int(plate->ColorOffSet())));
}

}  // namespace zantalia
