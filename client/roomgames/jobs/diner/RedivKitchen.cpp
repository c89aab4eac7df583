#include <algorithm>

#include "client/roomgames/jobs/diner/Rediv.h"
#include "client/world/RoomObject.h"

namespace zantalia {

using runtime::make;

// What a server says who has taken it: 9 for the first food, and so on.
static constexpr int kFirstFoodLine = 9;

// A tap on a machine or on what stands before it.
void Rediv::onMachine(const std::string& food) {
    if (!isServer(myId())) return;
    if (!machines_[food].fReady) {
        if (isItemOrdered(food)) sendEcho("CounterFoodItem:" + food);
        return;
    }
    const auto take = [this, food](int) {
        if (!isHere() || !machines_[food].fReady || !isServer(myId())) return;  // a colleague was quicker
        sendEcho("WearGloves:CounterItem:" + food);
        sendEcho("RemoveCounterItem:CounterItem:" + food);
        const auto item = std::ranges::find(foods_, food, &FoodItem::name);
        sendRoomChat(kFirstFoodLine + int(item - foods_.begin()));
    };
    world().walkTo(myId(), spot("take" + food), {this, take});
}

bool Rediv::isWorkedWith(const runtime::Rect& box, const DisplayObject& space) const {
    return std::ranges::any_of(foods_, [&](const FoodItem& food) {
        std::string thing = food.name;
        thing[0] = char(std::tolower(thing[0]));
        const RoomObject* machine = world().getItemInRoom(thing);
        return machine && !machine->bounds(&space).intersected(box).isEmpty();
    });
}

void Rediv::prepareFoodItem(const std::string& food) {
    constexpr double kTakes = 2000;
    const FoodItem* item = foodNamed(food);
    if (!item || machines_[food].fWorks || machines_[food].fReady) return;
    machines_[food].fWorks = true;
    world().playSound("ding");
    playClip(machines_[food].lamp, item->machine, nullptr);
    Delayer::call(kTakes, {this, [this, food] {
                               if (!isHere()) return;
                               machines_[food].fWorks = false;
                               machines_[food].lamp->removeChildren();
                               if (isItemOrdered(food)) showPreparedFoodItem(food);
                               updateKitchen();
                           }});
}

void Rediv::showPreparedFoodItem(const std::string& food) {
    constexpr double kDishScale = 0.5;
    Machine& machine = machines_[food];
    if (std::exchange(machine.fReady, true)) return;
    loadPicture(foodNamed(food)->dish, {this, [this, food](const Ref<DisplayObject>& picture) {
                                            if (machines_[food].fReady)
                                                machines_[food].dish->addChild(picture)->setScale(kDishScale);
                                        }});
}

void Rediv::removePreparedFoodItem(const std::string& food) {
    if (!foodNamed(food)) return;  // others may say anything
    machines_[food].fReady = false;
    machines_[food].dish->removeChildren();
}

// Machines blink while somebody waits for what they make. What nobody wants any more goes.
void Rediv::updateKitchen() {
    for (const FoodItem& food : foods_) {
        Machine& machine = machines_[food.name];
        const bool fWanted = isItemOrdered(food.name);
        if (!fWanted && machine.fReady) removePreparedFoodItem(food.name);
        if (machine.fWorks) continue;
        if (!fWanted) machine.lamp->removeChildren();
        if (fWanted && machine.lamp->numChildren() == 0) {
            machine.lamp->addChild(make<runtime::Sprite>());  // until it is loaded
            loadPicture(food.blinking, {this, [this, name = food.name](const Ref<DisplayObject>& picture) {
                                            Machine& there = machines_[name];
                                            if (isItemOrdered(name) && !there.fWorks) there.lamp->addChild(picture);
                                        }});
        }
        machine.dish->setTouchable(isServer(myId()));
    }
    for (const Ref<Plate>& plate : plates_) {
        const bool fBrings = isServer(myId()) && inHandOf(myId()) == plate->food();
        plate->enableThought(fBrings || plate.get() == myPlate(), fBrings);
    }
}

}  // namespace zantalia
