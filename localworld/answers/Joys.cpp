// What the townspeople are glad about with a player.
#include "localworld/Catalogue.h"
#include "localworld/Inhabitants.h"
#include "localworld/World.h"
#include "localworld/answers/answers.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"

namespace localworld {
namespace {

// Once he has seen himself in it.
void admire(World& world, int player) {
    constexpr double kDressing = 2000;
    runtime::Loop::get().callAt(
        runtime::Clock::now() + kDressing,
        {&world, [&world, player] {
             const Person* here = world.person(player);
             if (here && here->room()) world.inhabitants().rejoice(*here, "new clothes");
         }});
}

}  // namespace

static const World::Entry kJoysAnswers([](World& world) {
    world.onDeed("save", [&world](Person& player, const std::string&) {
        world.inhabitants().rejoice(player, "saved", world.inhabitants().lamplighter());
    });
    world.onDeed("buy", [&world](Person& player, const std::string& bought) {
        const Item* item = world.catalogue().item(std::atoi(bought.c_str()));
        if (item && item->fClothes()) admire(world, player.id());
    });
});

}  // namespace localworld
