#include "client/slots/Ksubgame.h"

namespace zantalia {

constinit const Ksubgame Ksubgame::Main{"main", true};
constinit const Ksubgame Ksubgame::Slots{"slots", false};

const Ksubgame& Ksubgame::fromString(std::string_view key) { return lookup<Ksubgame>(key, {&Main, &Slots}); }

static const Ksubgame*& currentSubgame() {
    static const Ksubgame* current = &Ksubgame::Main;
    return current;
}

const Ksubgame& Ksubgame::current() { return *currentSubgame(); }

void Ksubgame::set(std::string_view key) { currentSubgame() = &fromString(key); }

}  // namespace zantalia
