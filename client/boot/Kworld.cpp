/*
 * Keeps the rows of the two worlds and two pointers, to the world that has been set and to the one
 * expected until then. current prefers the first, so expect has no visible effect after set. The
 * lookups differ on unknown input: fromValue gives null, fromImageExtension throws and fromName
 * falls back to Zantalia.
 */
#include "client/boot/Kworld.h"

#include <stdexcept>

#include "client/boot/Interface.h"
#include "client/boot/Plat.h"
#include "client/core/text/Utf.h"

namespace zantalia {

constinit const Kworld Kworld::Zantalia{1, "Zantalia", "zt", "", false};
constinit const Kworld Kworld::Dazmora{4, "Dazmora", "qv", "qv.", true};

static const Kworld *runningWorld = nullptr, *expectedWorld = &Kworld::Zantalia;

const Kworld& Kworld::current() { return runningWorld ? *runningWorld : *expectedWorld; }

void Kworld::expect(const Kworld& world) { expectedWorld = &world; }

void Kworld::set(const Kworld& world) {
    // Setting the same world again is allowed, so several callers may each set it.
    if (runningWorld && runningWorld != &world) throw std::logic_error("You can't change the world");
    runningWorld = &world;
}

void Kworld::reset() {
    runningWorld = nullptr;
    expectedWorld = &Zantalia;
}

const Kworld* Kworld::fromValue(int value) {
    // Null until set has run, although current already gives the expected world by then.
    if (value == 5) return runningWorld;
    for (const Kworld* world : {&Zantalia, &Dazmora}) {
        if (world->value_ == value) return world;
    }
    return nullptr;
}

const Kworld& Kworld::fromImageExtension(std::string_view text) {
    std::string extension = lowerCase(text);
    for (const Kworld* world : {&Zantalia, &Dazmora}) {
        if (world->imageExtension_ == extension) return *world;
    }
    throw std::invalid_argument("Invalid image extension");
}

const Kworld& Kworld::fromName(std::string_view name) {
    return lowerCase(name) == lowerCase(Dazmora.name()) ? Dazmora : Zantalia;
}

bool Kworld::hasQuickBuyEnabled() { return current().fDazmora_ && !Plat::fSupportsAppStorePayment(); }

std::string Kworld::popupBlockSupportURL() const { return Interface::hostPathOffset() + "help/popups"; }

}  // namespace zantalia
