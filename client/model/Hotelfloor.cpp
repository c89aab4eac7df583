#include "client/model/Hotelfloor.h"

#include <algorithm>
#include <map>

#include "client/assets/LoadHelper.h"
#include "client/boot/Future.h"
#include "client/boot/Interface.h"
#include "client/boot/Kworld.h"
#include "client/core/time/Delayer.h"
#include "client/model/Props.h"
#include "client/protocol/InfoMessageHandler.h"

namespace zantalia {

namespace {

struct Hotel {
    std::map<int, std::unique_ptr<Hotelfloor>> known;  // whoever holds a floor keeps it
    Hotelfloor::List floors;
    runtime::Ref<LoadHelper> loading;
    std::vector<runtime::Callback<void()>> waiting;
    bool fCalled = false, fCompleted = false, fFuture = false;
};

Hotel& hotel() {
    static auto& hotel = *new Hotel;
    return hotel;
}

}  // namespace

void Hotelfloor::reset() {
    Hotel& all = hotel();
    for (auto& [value, floor] : all.known) *floor = Hotelfloor(value);
    all.floors.clear();
    all.loading = nullptr;
    all.waiting.clear();
    all.fCalled = all.fCompleted = false;
}

Hotelfloor& Hotelfloor::fromDbvalue(int dbvalue) {
    auto& floor = hotel().known[dbvalue];
    if (!floor) floor = std::make_unique<Hotelfloor>(dbvalue);
    if (!hotel().fCompleted && !std::ranges::count(hotel().floors, floor.get())) hotel().floors.push_back(floor.get());
    return *floor;
}

bool Hotelfloor::fInitCalled() { return hotel().fCalled; }
bool Hotelfloor::fInitCompleted() { return hotel().fCompleted; }
const Hotelfloor::List& Hotelfloor::rghotelfloor() { return hotel().floors; }

static void onFloorsFile(LoadHelper& file) {
    if (file.isLoaded(0)) Hotelfloor::read(file.getXML(0), hotel().fFuture);
    for (const auto& waiting : std::exchange(hotel().waiting, {})) {
        if (waiting) Delayer::nextFrame(waiting);
    }
}

void Hotelfloor::init(bool fFuture, const runtime::Callback<void()>& onComplete) {
    hotel().fCalled = true;
    if (hotel().fCompleted) return onComplete ? Delayer::nextFrame(onComplete) : void();
    hotel().fFuture = fFuture;
    hotel().waiting.push_back(onComplete);
    if (hotel().waiting.size() > 1) return;
    hotel().loading = runtime::make<LoadHelper>(
        std::vector<std::string>{Interface::imagePathOffset() + kFloorsFile}, &onFloorsFile, nullptr, true);
}

void Hotelfloor::read(const runtime::Xml& floors, bool fFuture) {
    List found;
    for (const runtime::Xml& element : floors.children("floor")) {
        if (element["future"] == "true" && !fFuture) continue;
        Hotelfloor& floor = fromDbvalue(element.integer("dbvalue"));
        floor.fValid_ = true;
        floor.coinRequired_ = std::atof(element["coins"].c_str());
        floor.url_ = element["url"];
        floor.name_ = LS(Props::Shell::stkeyHotelFloorName(std::to_string(floor.dbvalue_)));
        found.push_back(&floor);
    }
    std::ranges::sort(found, {}, &Hotelfloor::dbvalue_);
    for (std::size_t i = 0; i < found.size(); ++i) found[i]->level_ = int(i) + 1;
    hotel().floors = found;
    hotel().fCompleted = true;
}

static const bool kRead =
    (InfoMessageHandler::addAcceptedStep([] {
         if (Kworld::current().fDazmora()) Hotelfloor::init(Future::fEnabled());
     }),
     true);

Hotelfloor* Hotelfloor::lowestValid() {
    auto found = std::ranges::find_if(rghotelfloor(), &Hotelfloor::fValid);
    return found == rghotelfloor().end() ? nullptr : *found;
}

Hotelfloor* Hotelfloor::getHighestFloorForCoin(double coinPlayer) {
    Hotelfloor* highest = nullptr;
    for (Hotelfloor* floor : rghotelfloor()) {
        if (floor->coinRequired_ >= coinPlayer) break;
        highest = floor;
    }
    return highest;
}

Hotelfloor* Hotelfloor::next(int step) const {
    const List& floors = rghotelfloor();
    auto at = std::ranges::find(floors, this);
    if (at == floors.end()) return nullptr;
    for (std::ptrdiff_t i = at - floors.begin() + step; i >= 0 && i < std::ssize(floors); i += step) {
        if (floors[i]->fValid_) return floors[i];
    }
    return nullptr;
}

}  // namespace zantalia
