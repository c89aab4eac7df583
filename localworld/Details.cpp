#include "localworld/Details.h"

#include "localworld/Relations.h"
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

void tellOthers(World& world, const Person& person, bool fNewLevel) {
    zantalia::PersonInfo info = person.asSeen();
    info.tokens = person.account.tokens();
    info.fLevelUp = fNewLevel;
    const Ref<Message> news = messageWith(MsgTag::kTagMessagePlayerInfo, info);
    const Room* room = person.room();
    if (room) {
        room->tell(*news);
    } else {
        world.tell(person.id(), *news);
    }
    if (!isSeenOnline(world, person.account)) return;
    for (int id : friendsOf(world, person.id())) {
        if (!room || !room->person(id)) world.tell(id, *news);
    }
}

}  // namespace localworld
