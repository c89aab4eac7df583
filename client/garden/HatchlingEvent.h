#pragma once
#include "runtime/Event.h"

namespace zantalia {

// What becomes of an egg. The numbers are kept with the critter.
struct HatchlingState {
    enum Value {
        kEgg,
        kEggCracked,
        kReadyToHatch,
        kHatched,
        kEscaped,  // nobody came in time
        kRemoved,
        kHatched2,  // without its shell
        kHatching,
    };
};

// What nests and eggs ask for. Eggs raise HATCH, ESCAPE and UPDATE, nests all others and HATCH.
class HatchlingEvent : public runtime::Event {
public:
    static constexpr char ADD_EGG_TO_NEST[] = "addEggToNest";
    static constexpr char HATCH[] = "hatch";
    static constexpr char ESCAPE[] = "escape";
    static constexpr char UPDATE[] = "update";  // some time has passed
    static constexpr char SELL[] = "sell";
    static constexpr char BUY[] = "buy";
    static constexpr char BUY_CLICK[] = "buyClick";  // one more of the same egg is on its way
    static constexpr char PREPARE_CLICK[] = "prepareClick";

    using Event::Event;
    std::unique_ptr<Event> clone() const override { return std::make_unique<HatchlingEvent>(type()); }
};

}  // namespace zantalia
