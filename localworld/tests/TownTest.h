#pragma once
#include "localworld/tests/TestClock.h"
#include "localworld/tests/Visitor.h"
#include "runtime/Files.h"

namespace localworld {

// The base of tests of the town, on a clock that they set. Visitors belong to the test or its fixture: they leave
// first.
struct TownTest : TestClock {
    explicit TownTest(World::Town town = World::Town::Zantalia) : world(makeTown({}, town)) {}
    ~TownTest() override { world.reset(); }

    // Without a memory it forgets everybody.
    static Ref<World> makeTown(const std::string& memory = {}, World::Town town = World::Town::Zantalia,
                               const std::string& page = {}) {
        return runtime::make<World>(runtime::Files::shippedFolder() + "/../content", memory, town, page);
    }
    // New guests, in the street.
    static void welcome(std::initializer_list<Visitor*> visitors) {
        for (Visitor* one : visitors) {
            one->signIn();
            one->enter();
        }
    }
    static void step(double milliseconds) { runtime::Loop::get().step(milliseconds); }
    Account& account(const Visitor& of) { return *world->accounts().find(of.id); }

    Ref<World> world;
};

}  // namespace localworld
