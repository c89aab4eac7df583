#include "localworld/Relations.h"

#include "localworld/World.h"

namespace localworld {

bool areFriends(World& world, int a, int b) {
    return !world.store().one("SELECT 1 FROM friends WHERE a = ? AND b = ?", {a, b}).isNull();
}

std::vector<int> friendsOf(World& world, int user) {
    std::vector<int> friends;
    for (const auto& [id] : world.store().rows<int>("SELECT b FROM friends WHERE a = ? ORDER BY b", {user})) {
        friends.push_back(id);
    }
    return friends;
}

bool isBlocked(World& world, int user, int by) {
    return !world.store().one("SELECT 1 FROM blocks WHERE a = ? AND b = ?", {by, user}).isNull();
}

bool isHelping(World& world, int a, int b) {
    return !world.store()
                .one("SELECT 1 FROM helping WHERE (helper = ?1 AND asker = ?2) OR (helper = ?2 AND asker = ?1)", {a, b})
                .isNull();
}

static bool hides(const Account& account) { return account.property(Tag::kDBFlags).integer() & 1; }

bool isSeenOnline(World& world, const Account& account) { return world.person(account.id) && !hides(account); }

bool isSeenOnline(World& world, const Account& account, int viewer) {
    const Person *person = world.person(account.id), *other = world.person(viewer);
    const bool fTogether = person && other && person->room() == other->room();
    return fTogether || (isSeenOnline(world, account) && !isBlocked(world, viewer, account.id));
}

static bool lets(World& world, int user, int other, Setting::Permission permission) {
    const Account* account = world.account(user);
    const int right = account ? account->right(permission) : Account::kEverybody;
    return user == other || right >= Account::kEverybody ||
           (right >= Account::kFriends && areFriends(world, user, other));
}

Kserror mayReach(World& world, int from, int to, Way way) {
    using enum Setting::Permission;
    if (from == to || (way == Way::Talk && isHelping(world, from, to))) return Kserror::Success;
    const bool fHostOnly = way == Way::Visit;
    if (isBlocked(world, from, to) || (!fHostOnly && isBlocked(world, to, from))) return Kserror::Blocked;
    const bool fMay =
        way == Way::Talk ? lets(world, to, from, kPermissionChatLevel) && lets(world, from, to, kPermissionChatLevel)
        : way == Way::Befriend ? lets(world, to, from, kPermissionInstantFriend)
        : way == Way::Visit    ? lets(world, to, from, kPermissionEnterCondo)
                               : true;
    return fMay ? Kserror::Success : Kserror::InsufficientPrivilege;
}

bool maySeeProfile(World& world, int viewer, int user) {
    return lets(world, user, viewer, Setting::kPermissionViewProfile);
}

}  // namespace localworld
