// What the townspeople are glad about with a player.
#include <set>

#include "localworld/Catalogue.h"
#include "localworld/Inhabitants.h"
#include "localworld/World.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"

namespace localworld {
namespace {

using Players = std::shared_ptr<std::set<int>>;

// A player is glad once he has seen himself in it, and in whatever else he has just bought.
void admire(World& world, int player, const Players& dressing) {
    constexpr double kDressing = 2000;
    if (!dressing->insert(player).second) return;
    runtime::Loop::get().callAt(
        runtime::Clock::now() + kDressing,
        {&world, [&world, player, dressing] {
             dressing->erase(player);
             const Person* here = world.person(player);
             if (here && here->room()) world.inhabitants().rejoice(*here, "new clothes");
         }});
}

}  // namespace

static const World::Entry kJoysAnswers([](World& world) {
    world.onDeed("save", [&world](Person& player, const std::string&) {
        world.inhabitants().rejoice(player, "saved", world.inhabitants().lamplighter());
    });
    const auto dressing = std::make_shared<std::set<int>>();
    world.onDeed("buy", [&world, dressing](Person& player, int bought) {
        const Item* item = world.catalogue().item(bought);
        if (item && item->fClothes()) admire(world, player.id(), dressing);
    });
});

}  // namespace localworld
