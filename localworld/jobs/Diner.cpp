// The diner's guests sit down, order, eat and clear their plates. Without a player, Gus serves.
#include <algorithm>
#include <ranges>

#include "localworld/World.h"
#include "localworld/jobs/Workplace.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"

namespace localworld {

using runtime::Chance;

namespace {

using runtime::Clock;

constexpr int kCoinsForPlate = 5;
enum Line { kHereItComes = 2, kLooksGood = 6, kGivesUp = 13, kAllEaten = 15 };

class Diner : public Workplace {
public:
    using Workplace::Workplace;

protected:
    struct Order {
        int guest;
        std::string food;
        double since, left;  // the latter: to the players, who may begin with it, or have
        int reports = 0;
        bool fServed = false;
    };

    void onCame(Guest& guest) override {
        guest.wants = "food";
        seatToOrder(guest);
    }

    void onLookedRound(int newcomer) override {
        for (const auto& [plate, order] : orders_) {
            if (!here(order.guest) || here(order.guest)->fPlayer) continue;
            const std::string what = std::to_string(plate) + ":" + order.food,
                              whom = ":Foruser:" + std::to_string(newcomer);
            if (order.fServed) {
                echo(order.guest, "PlaceDeliverdOrder:" + what + ":0" + whom);
            } else {
                const int fading = -int((Clock::now() - order.since) / kReddensEvery);
                echo(order.guest,
                     "PlaceOldOrder:" + what + ":0:DonNotShowOnCounter" + whom + ":" + std::to_string(fading));
            }
        }
    }

    void onSecond() override {
        std::erase_if(orders_, [&](const auto& order) { return !here(order.second.guest); });
        const auto waiting = std::ranges::count_if(orders_, [](const auto& order) { return !order.second.fServed; });
        const int player = playerAtWork();
        if (player) {
            bring(kGuestsAtOnce * players_.size());
            for (Guest& guest : guests_) {
                const bool fSits = guest.seat >= 0 && !here(guest.id)->isMoving();
                if (!fSits || guest.wants != "food" || waiting >= handsAtWork()) continue;
                guest.wants = Chance::oneOf(menu_)["name"];
                echo(guest.id, "PlaceOrder:" + std::to_string(guest.seat) + ":" + guest.wants);
                echo(guest.id, "StartFading:" + std::to_string(guest.seat));
                break;
            }
        }
        for (const Guest& guest : guests_) remind(guest);
        if (player && !gus()) helpOut();
        if (gus() && !fServing_) serve();
    }

    // The colleague stays as long as a player works.
    bool wantsColleague() const override { return Workplace::wantsColleague() || playerAtWork(); }

    void onEcho(int user, const Words& words) override {
        if (words.size() < 2) return;
        if ((words[0] == "CounterFoodItem" || words[0] == "WearGloves") && !isColleague(user)) {
            for (auto& [plate, order] : orders_) {
                if (order.food == words.back()) order.left = Clock::now();
            }
        }
        const int plate = std::atoi(words[1].c_str());
        if (plate < 0 || plate >= int(room_.slots().size())) return;
        if (words[0] == "PlaceOrder" && words.size() > 2) orders_[plate] = {user, words[2], Clock::now(), Clock::now()};
        if (words[0] == "TimeoutOrder" || words[0] == "RemoveServedOrder") orders_.erase(plate);
        const auto order = orders_.find(plate);
        if (words[0] != "ArrivedOrder" || order == orders_.end() || order->second.fServed || !isAtWork(user)) return;
        order->second.fServed = true;
        inARow_ = isColleague(user) ? inARow_ + 1 : 0;
        if (!isColleague(user)) players_[user].brought = Clock::now();
        served(user, kCoinsForPlate);
        Guest* guest = guestOf(order->second.guest);
        if (!guest) return;
        guest->wants.clear();
        say(*here(guest->id), kLooksGood);
        after(kEats, [this, id = guest->id, plate] {
            const Person* fed = here(id);
            if (!fed) return;
            say(*fed, kAllEaten);
            echo(id, "RemoveServedOrder:" + std::to_string(plate));
            sendAway(id, 3000);
        });
    }

    bool isBusy() const override { return fServing_; }

    void onHired(int, int user) override {
        if (isColleague(user)) return;
        hired_ = Clock::now();
        players_[user] = {hired_, hired_};
        inARow_ = 0;
    }

    // Nobody brings anything to an empty table.
    void onThing(int slot, int, bool fTaken) override {
        if (!fTaken) orders_.erase(slot);
    }

    void toWork(Person&, int slot) override {
        fServing_ = true;
        changeClothes(room_.plan().slots[std::size_t(slot)].at);
    }

    void onLeft(int, int user) override {
        players_.erase(user);
        if (isColleague(user)) {
            hired_ = Clock::now();  // he doesn't come back at once
            here(user) ? changeClothes(spot("aside")) : void(fServing_ = false);
        }
        if (worker()) return;
        for (const Guest& guest : guests_) {
            if (!guest.wants.empty()) giveUp(guest);
        }
    }

private:
    static constexpr double kEats = 40000;

    // How many guests they can serve at once, so that each has something to do.
    int handsAtWork() const {
        int hands = 0;
        for (int slot = 0; slot < int(room_.slots().size()); ++slot) {
            if (holderOf(slot) && isJob(slot)) hands += isColleague(holderOf(slot)) ? 1 : skillOf(holderOf(slot));
        }
        return hands;
    }

    // At work, or who stands in for him; 0: nobody.
    int gus() const { return jobOf(colleague_) >= 0 ? colleague_ : 0; }

    // A beginner has the first guests for himself.
    void helpOut() {
        constexpr double kAlone = 45000;
        if (Clock::now() < hired_ + kAlone) return;
        for (int slot = 0; slot < int(room_.slots().size()); ++slot) {
            if (isJob(slot) && !holderOf(slot)) return void(fetchColleague(slot));
        }
    }

    void remind(const Guest& guest) {
        const auto order = orders_.find(guest.seat);
        if (order == orders_.end() || order->second.guest != guest.id || order->second.fServed || !worker()) return;
        const double waited = Clock::now() - order->second.since;
        if (waited > kWaitsForFood) return giveUp(guest);
        const int due = int(waited / kReportsEvery), seconds = due * kReportsEvery / 1000;
        if (due <= order->second.reports || due * kReportsEvery < kFirstReport) return;
        order->second.reports = due;
        // Who has brought nothing for longest, not who does the work of two, or has only just come to help.
        auto known =
            players_ |
            std::views::filter([](const auto& one) { return Clock::now() >= one.second.began + kFirstReport; });
        const auto idlest = std::ranges::min_element(known, {}, [](const auto& one) { return one.second.brought; });
        if (idlest == known.end()) return;
        echo(guest.id, "PenalizeServer:" + std::to_string((*idlest).first) + ":" + std::to_string(seconds));
    }

    void giveUp(const Guest& guest) {
        if (orders_.contains(guest.seat)) echo(guest.id, "TimeoutOrder:" + std::to_string(guest.seat));
        if (const Person* who = here(guest.id)) say(*who, kGivesUp);
        sendAway(guest.id, Chance::between(2000, 8000));
    }

    // --- Gus at work ---

    // Gus changes behind the kitchen door, as the players do. Their programs dress him at his words.
    void changeClothes(const Spot& then) {
        constexpr double kTakes = 3000;
        const int gus = colleague()->id(), change = ++change_;
        const auto goOn = [this, gus, change] { return change == change_ && here(gus); };
        walk(*colleague(), spot("kitchen"), [this, gus, then, goOn] {
            if (!goOn()) return;
            echo(gus, "onWalkArrivedBehindDoor");
            after(kTakes, [this, gus, then, goOn] {
                if (!goOn()) return;
                echo(gus, "OpenDoor");
                walk(*here(gus), then, [this, gus, goOn] {
                    if (!goOn()) return;
                    echo(gus, "onWalkArrivedOutsideDoor");
                    fServing_ = false;
                });
            });
        });
    }

    // Beside a player, Gus leaves him the fresh orders and what he is about to bring.
    bool isForPlayers(const Order& order) const {
        constexpr double kTheirTurn = 20000;
        return playerAtWork() && Clock::now() <= order.left + kTheirTurn;
    }

    void serve() {
        // Now and then he brings one beside a player, never enough to dismiss him, unless another player is hungry.
        constexpr int kMostInARow = kTooManyInARow - 2;
        const bool fEnough = playerAtWork() && inARow_ >= kMostInARow;
        const auto order = std::ranges::find_if(orders_, [&](const auto& one) {
            const bool fWaits = !one.second.fServed && !isForPlayers(one.second);
            return fWaits && (!fEnough || here(one.second.guest)->fPlayer);
        });
        if (order == orders_.end()) return;
        const std::string food = order->second.food;
        const int gus = this->gus(), plate = order->first, slot = jobOf(gus);
        fServing_ = true;
        // Until Gus is there he makes way for a player who has begun with it, too.
        const auto isHis = [this, plate, began = Clock::now()] {
            const auto order = orders_.find(plate);
            return order != orders_.end() && !order->second.fServed && order->second.left <= began;
        };
        const auto step = [&, way = ++way_](double at, const std::function<void()>& what) {
            after(at, [this, gus, slot, isHis, way, what] {
                if (!fServing_ || way != way_ || jobOf(gus) < 0) return;
                isHis() ? what() : putAway(gus, slot);
            });
        };
        step(1000, [this, gus, food] { echo(gus, "CounterFoodItem:" + food); });
        step(3500, [this, gus, food] { walk(*here(gus), spot("take" + food)); });
        step(6500, [this, gus, food] {
            echo(gus, "WearGloves:CounterItem:" + food);
            echo(gus, "RemoveCounterItem:CounterItem:" + food);
            walk(*here(gus), spot("counterEnd"));
        });
        step(11000, [this, gus, plate, slot, isHis] {
            walk(*here(gus), spot("serve" + std::to_string(plate + 1)), [this, gus, plate, slot, isHis] {
                fServing_ = false;
                if (jobOf(gus) < 0) return;
                if (!isHis()) return putAway(gus, slot);
                say(*here(gus), kHereItComes);
                echo(gus, "ArrivedOrder:" + std::to_string(plate));
                goBack(gus, slot);
            });
        });
    }

    // The guest of that plate has gone, or a player brings it.
    void putAway(int gus, int slot) {
        fServing_ = false;
        echo(gus, "WearGloves:CounterItem:");
        goBack(gus, slot);
    }

    void goBack(int gus, int slot) {
        walk(*here(gus), spot("counterEnd"), [this, gus, slot] {
            if (jobOf(gus) >= 0) walk(*here(gus), room_.plan().slots[std::size_t(slot)].at);
        });
    }

    const std::vector<runtime::Xml> menu_ = description_.child("FoodMenu").children("MenuItem");
    std::map<int, Order> orders_;  // by the plate, which has its seat's number
    bool fServing_ = false;
    int way_ = 0, change_ = 0;  // with a plate, and of clothes: each ends the one before
    int inARow_ = 0;            // plates that Gus has brought since a player brought one
    double hired_ = 0;
    struct AtWork {
        double began, brought;  // the last plate, or none yet
    };
    std::map<int, AtWork> players_;
};

}  // namespace

Ref<Workplace> makeDiner(World& world, Room& room, const runtime::Json& plan) {
    return runtime::make<Diner>(world, room, plan);
}

}  // namespace localworld
