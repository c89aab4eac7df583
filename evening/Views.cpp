#include "evening/Views.h"

#include <algorithm>
#include <set>
#include <sstream>
#include <string_view>
#include <vector>

#include "client/avatar/ClothingManager.h"
#include "client/avatar/WorldPerson.h"
#include "client/model/CacheFriends.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/ShellWorld.h"
#include "client/world/WorldClient.h"
#include "localworld/Catalogue.h"
#include "localworld/Relations.h"
#include "localworld/World.h"
#include "localworld/answers/Clothes.h"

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

constexpr std::string_view kForRoom = "for the room";

std::string dressed(int user, const std::vector<int>& things, bool fSits, const std::set<std::string>& forRoom = {}) {
    std::string text = listed((std::to_string(user) + (fSits ? " sits and" : "") + " wears").c_str(), things);
    if (forRoom.empty()) return text;
    text.replace(text.size() - 2, 1, ",").append(kForRoom);
    for (const std::string& thing : forRoom) text += " " + thing;
    return text + "; ";
}

// What a view says of somebody, or nothing.
std::string partAbout(int user, const std::string& view) {
    const std::size_t before = view.find("; " + std::to_string(user) + " ");
    return before == view.npos ? "" : view.substr(before + 2, view.find("; ", before + 2) - before);
}

// What nobody sees: all that he wears below another shape, his face below a beard, his own hair below what a shop has
// sold him.
bool isHidden(const localworld::Item& item, const std::vector<localworld::Owned>& worn) {
    return std::ranges::any_of(worn, [&](const localworld::Owned& other) {
        const std::string& place = other.item->location;
        if (place == "all") return item.location != "all";
        return item.category == "s" && ((item.location == "head" && place == "bear") ||
                                        (item.location == "hair" && place == "hair" && other.item != &item));
    });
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
        std::set<std::string> forRoom;
        if (person) {
            for (const auto& thing : person->getClothingManager()->getClothes()) {
                if (!thing->isWorn()) continue;
                if (thing->getItemID() > 0) {
                    things.push_back(thing->getItemID());
                } else if (!thing->isUnderwear()) {
                    forRoom.insert(thing->getURL().substr(thing->getURL().rfind('/') + 1));
                }
            }
        }
        const bool fSits = person && person->isSitting() && isHome(shell->getWorld().getCurrentRoom());
        text += dressed(user, things, fSits, forRoom);
    }
    return text;
}

std::string realView(localworld::World& world, int player, const std::string& shown) {
    const localworld::Person* me = world.person(player);
    if (!me || !me->room()) return "";
    std::string text = listed("friends", localworld::friendsOf(world, player));
    text += "a group of " + std::to_string(me->fellows) + " others; in " + me->room()->path() + "; ";
    std::vector<int> people;
    for (const auto& person : me->room()->people()) {
        if (person->fPlayer) people.push_back(person->id());
    }
    std::ranges::sort(people);
    const std::string first = shownView();
    for (int user : people) {
        // An apron, or a cup in his hand: only the screens know of it, and all must show what the first one does.
        const std::string seen = partAbout(user, partAbout(user, first).empty() ? shown : first);
        if (seen.find(kForRoom) != seen.npos) {
            text += seen;
            continue;
        }
        std::vector<int> things;
        const auto worn = localworld::wornBy(world, *world.account(user));
        for (const auto& thing : worn) {
            if (!isHidden(*thing.item, worn)) things.push_back(thing.item->id);
        }
        text += dressed(user, things, std::ranges::count(me->room()->slots(), user) > 0 && isHome(me->room()->path()));
    }
    return text;
}
