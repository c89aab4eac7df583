#include "localworld/Details.h"

#include "localworld/World.h"

namespace localworld {

zantalia::PlayerDetails detailsOf(const World& world, const Account& account, bool fOwn) {
    zantalia::PlayerDetails details;
    world.describe(details, account, fOwn);
    return details;
}

zantalia::DetailsOf ownDetails(const World& world, const Person& person) {
    return {person.id(), detailsOf(world, person.account, true)};
}

void tellOwnDetails(const World& world, const Person& person) {
    world.tell(person.id(), *messageWith(MsgTag::kTagMessageMyDetails, ownDetails(world, person)));
}

}  // namespace localworld
