// The bakery's guests sit down, think of a cake, and wear it once they have it. Without a player, Odo bakes.
#include <algorithm>

#include "localworld/World.h"
#include "localworld/jobs/Workplace.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"

namespace localworld {

using runtime::Chance;

namespace {

using runtime::Clock;

constexpr int kCoinsForCake = 8;
enum Line { kHereYouAre = 1, kMyCake = 2, kNoCake = 3 };

class Bakery : public Workplace {
public:
    using Workplace::Workplace;

protected:
    struct Order {
        std::string cake;  // shape:colour
        double since;
        int reports = 0;
    };

    bool wantsColleague() const override { return Workplace::wantsColleague() || hasPlayerWaited(0); }

    bool isBusy() const override { return fBaking_ || !orders_.empty(); }

    void onCame(Guest& guest) override {
        guest.wants = "cake";
        seatToOrder(guest);
    }

    void onSecond() override {
        forgetWhoLeft();
        if (worker() && !isColleague(worker())) {
            bring();
            // One wish at a time: else somebody always waits for too long. But what somebody has left behind is for
            // the next one: else the baker pays for that cake with a minute.
            for (Guest& guest : guests_) {
                const bool fSits = guest.seat >= 0 && !here(guest.id)->isMoving();
                if (fSits && guest.wants == "cake" && (orders_.empty() || !left_.empty())) choose(guest);
            }
        }
        for (const Guest& guest : guests_) remind(guest);
        constexpr double kPatience = 65000;  // there is still time for Odo to bake it
        if (const int baker = worker(); isAsleep(baker) && hasPlayerWaited(kPatience)) {
            const int slot = jobOf(baker);
            room_.freeSlot(slot, *here(baker));
            fetchColleague(slot);
        }
        if (isColleague(worker()) && !orders_.empty() && !fBaking_) bake();
    }

    void onClosed() override { orders_.clear(); }

    void onEcho(int user, const Words& words) override {
        if (words[0] == "PlaceOrder" && words.size() > 2) orders_[user] = {words[1] + ":" + words[2], Clock::now()};
        if (words[0] == "RemoveOrder") orders_.erase(user);
        if (words[0] == "RequestOrderInfo") tellOrders(user);
        if (words[0] != "OrderDelivered" || words.size() < 2 || user != worker()) return;
        const int customer = std::atoi(words[1].c_str());
        if (!orders_.erase(customer)) return;
        served(user, kCoinsForCake);
        Guest* guest = guestOf(customer);
        if (!guest) return;
        guest->wants.clear();
        say(*here(customer), kMyCake);
        sendAway(customer, Chance::between(10000, 30000));
    }

    void onLeft(int slot, int user) override {
        fBaking_ = false;
        Person* odo = colleague();
        if (odo) user == odo->id() ? goBack(user) : walk(*odo, room_.plan().slots[std::size_t(slot)].at);
        for (const Guest& guest : guests_) {
            if (!guest.wants.empty()) giveUp(guest.id);
        }
    }

private:
    // Whether a player has waited for his cake so long or longer.
    bool hasPlayerWaited(double milliseconds) const {
        return std::ranges::any_of(orders_, [&](const auto& order) {
            const Person* who = here(order.first);
            return who && who->fPlayer && Clock::now() >= order.second.since + milliseconds;
        });
    }

    void forgetWhoLeft() {
        for (const auto& [user, order] : orders_) {
            if (!here(user)) left_ = order.cake;
        }
        std::erase_if(orders_, [&](const auto& order) { return !here(order.first); });
    }

    void choose(Guest& guest) {
        const runtime::Xml cake = Chance::oneOf(menu_);  // in the colour of its costume
        guest.wants = left_.empty() ? cake["name"] + ":" + cake["fcolor"] : std::exchange(left_, "");
        echo(guest.id, "PlaceOrder:" + guest.wants);
    }

    auto firstInLine() const {
        return std::ranges::min_element(orders_, {}, [](const auto& order) { return order.second.since; });
    }

    // What a player's own program does for him. But whoever lets somebody go first waits only from then on.
    void remind(const Guest& guest) {
        const auto order = orders_.find(guest.id);
        if (order == orders_.end()) return;
        if (hasPlayerWaited(0) || firstInLine()->first != guest.id) order->second.since = Clock::now();
        const double waited = Clock::now() - order->second.since;
        if (waited > kWaitsForCake) return giveUp(guest.id);
        const int due = int(waited / kReportsEvery), seconds = due * kReportsEvery / 1000;
        if (due <= order->second.reports || due * kReportsEvery < kFirstReport) return;
        order->second.reports = due;
        echo(guest.id, "PenalizeBaker:" + std::to_string(seconds));
    }

    void giveUp(int guest) {
        if (orders_.contains(guest)) echo(guest, "RemoveOrder");
        if (const Person* who = here(guest)) say(*who, kNoCake);
        if (Guest* known = guestOf(guest)) known->wants.clear();  // nor does he ask the next baker on his way out
        sendAway(guest, Chance::between(2000, 8000));
    }

    void tellOrders(int newcomer) const {
        for (const auto& [user, order] : orders_) {
            const Person* who = here(user);
            if (!who || who->fPlayer) continue;
            const int fading = -int((Clock::now() - order.since) / kReddensEvery);
            echo(user, "ShowOrder:" + std::to_string(newcomer) + ":" + order.cake + ":" + std::to_string(fading));
        }
    }

    // --- Odo at work: the steps of a baker, with the times that they take ---

    void bake() {
        const auto next = firstInLine();
        const std::string shape = next->second.cake.substr(0, next->second.cake.find(':')),
                          colour = next->second.cake.substr(shape.size() + 1);
        fBaking_ = true;
        const int odo = worker();
        const auto step = [&](double at, const std::string& text, const std::string& place) {
            after(at, [this, odo, text, place] {
                if (!fBaking_ || worker() != odo) return;
                if (!place.empty()) walk(*here(odo), spot(place));
                if (!text.empty()) echo(odo, text);
            });
        };
        step(1000, "TryOnBakerClothes", "");
        step(2500, "PrepareCake:" + shape, "oven");
        step(9000, "PickUpCake:" + shape, "frostingStation");
        step(12000, "StartFrosting:" + colour, "");
        step(18000, "PickUpFrostedCake", "counterEnd");
        after(21000, [this, odo, began = Clock::now()] { handOut(odo, began); });
    }

    // One cake at a time takes too long for a company of players: all who have waited since he began get theirs.
    void handOut(int odo, double began, bool fFirst = true) {
        forgetWhoLeft();
        const auto next = firstInLine();
        if (!fBaking_ || worker() != odo || next == orders_.end() || next->second.since > began) {
            fBaking_ = false;
            return goBack(odo);
        }
        const auto& [customer, order] = *next;
        if (!fFirst) echo(odo, "PickUpCake:" + order.cake.substr(0, order.cake.find(':')));
        walk(*here(odo), besideOf(*here(customer)), [this, odo, began, customer] {
            if (worker() == odo && orders_.contains(customer)) {
                say(*here(odo), kHereYouAre);
                echo(odo, "OrderDelivered:" + std::to_string(customer));
            }
            handOut(odo, began, false);
        });
    }

    // Odo goes back, too, once his work is done, unless somebody else works there.
    void goBack(int odo) {
        const auto isHisPlaceFree = [this, odo] { return here(odo) && (!worker() || worker() == odo); };
        if (!isHisPlaceFree()) return;
        const auto goIn = [this, odo, isHisPlaceFree] {
            if (isHisPlaceFree()) walk(*here(odo), spot("baker"));
        };
        const bool fInside = room_.plan().spots.at("behindCounter").holds(here(odo)->at());
        fInside ? goIn() : walk(*here(odo), spot("counterEnd"), goIn);
    }

    // A place where one sees the guest, too.
    Spot besideOf(const Person& guest) const {
        constexpr double kBehind = 150;
        const auto held = std::ranges::find(room_.slots(), guest.id());
        if (held != room_.slots().end()) return room_.plan().slots[std::size_t(held - room_.slots().begin())].beside;
        return {guest.at().x, guest.at().y + kBehind, guest.at().z};
    }

    const std::vector<runtime::Xml> menu_ = description_.child("CakeMenu").children("CakeShape");
    std::map<int, Order> orders_;
    std::string left_;  // the cake that somebody wanted who has gone
    bool fBaking_ = false;
};

}  // namespace

Ref<Workplace> makeBakery(World& world, Room& room, const runtime::Json& plan) {
    return runtime::make<Bakery>(world, room, plan);
}

}  // namespace localworld
