#include "evening/Views.h"

#include <algorithm>
#include <sstream>
#include <vector>

#include "client/avatar/ClothingManager.h"
#include "client/avatar/WorldPerson.h"
#include "client/model/CacheFriends.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/ShellWorld.h"
#include "client/world/WorldClient.h"
#include "localworld/Catalogue.h"
#include "localworld/World.h"
#include "localworld/answers/Clothes.h"
#include "localworld/answers/answers.h"

namespace {

constexpr int kTownspeople = 90000;  // their numbers begin there

std::string listed(const char* name, std::vector<int> ids) {
    std::ranges::sort(ids);
    std::ostringstream text;
    text << name;
    for (int id : ids) text << " " << id;
    text << "; ";
    return text.str();
}

std::string dressed(int user, const std::vector<int>& things, bool fSits) {
    return listed((std::to_string(user) + (fSits ? " sits and" : "") + " wears").c_str(), things);
}

// Elsewhere people have other places, too.
bool isHome(const std::string& room) { return room.starts_with("condos/"); }

}  // namespace

std::string shownView() {
    using namespace zantalia;
    const Shell* shell = ShellSingleton::shell();
    const auto* world = shell ? dynamic_cast<const WorldClient*>(shell->getWorld().worldClient()) : nullptr;
    if (!world || !world->isRoomShown()) return "";
    std::vector<int> friends;
    for (const auto& one : CacheFriends::myFriends()) friends.push_back(one->getUserID());
    std::string text = listed("friends", friends);
    text += "a group of " + std::to_string(ShellPlayers::getGroup().size()) + " others; ";
    text += "in " + shell->getWorld().getCurrentRoom() + "; ";
    std::vector<int> people = ShellPlayers::getPlayersInRoom();
    std::erase_if(people, [](int user) { return user >= kTownspeople; });
    std::ranges::sort(people);
    for (int user : people) {
        const WorldPerson* person = world->getPerson(user);
        std::vector<int> things;
        if (person) {
            for (const auto& thing : person->getClothingManager()->getClothes()) {
                if (thing->isWorn() && thing->getItemID() > 0) things.push_back(thing->getItemID());
            }
        }
        text += dressed(user, things, person && person->isSitting() && isHome(shell->getWorld().getCurrentRoom()));
    }
    return text;
}

std::string realView(localworld::World& world, int player) {
    const localworld::Person* me = world.person(player);
    if (!me || !me->room()) return "";
    std::string text = listed("friends", localworld::friendsOf(world, player));
    text += "a group of " + std::to_string(me->fellows) + " others; in " + me->room()->path() + "; ";
    std::vector<int> people;
    for (const auto& person : me->room()->people()) {
        if (person->fPlayer) people.push_back(person->id());
    }
    std::ranges::sort(people);
    for (int user : people) {
        std::vector<int> things;
        for (const auto& thing : localworld::wornBy(world, *world.account(user))) things.push_back(thing.item->id);
        text += dressed(user, things, std::ranges::count(me->room()->slots(), user) > 0 && isHome(me->room()->path()));
    }
    return text;
}
