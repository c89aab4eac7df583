#pragma once
#include <algorithm>
#include <functional>
#include <iterator>

namespace zantalia {

// Something that a player chooses in his account: a row of Settings.def.
struct Setting {
    enum Access { kAccessNone = 1, kAccessBestFriends, kAccessFriends, kAccessFriendsOfFriends, kAccessAll };
    // The numbers by which the server is told of a changed right.
    enum Permission : int {
#define SETTING(name, number, ...) kPermission##name = number,
#include "client/model/Settings.def"
    };
    enum Kind {
        Fixed,     // the server says it, and nobody chooses it yet
        WhoMay,    // one of Access
        YesNo,     // any other value is a no
        UnlessNo,  // any other value is a yes
    };

    static const Setting rows[];
    static constexpr const Setting* find(int number);  // none without a row
    static constexpr const Setting& of(Permission permission) { return *find(permission); }

    constexpr bool isYes(int value) const { return kind == UnlessNo ? value != no : value == yes; }
    constexpr int valueOf(bool fYes) const { return fYes ? yes : no; }
    // Where a player's record holds it: the first ones in fields of their own, the others in CanDo, the last ones there
    // as single bits.
    constexpr bool hasField() const { return permission <= kPermissionChangePermission; }
    constexpr bool isBit() const { return permission >= kPermissionShowAdvancedCharmUI; }
    constexpr bool fits() const { return !isBit() || (kind == YesNo && yes == 1 && no == 0); }

    Permission permission;
    int first;
    Kind kind;
    int yes = 0, no = 0;
};

inline constexpr Setting Setting::rows[] = {
#define SETTING(name, number, ...) {kPermission##name, __VA_ARGS__},
#include "client/model/Settings.def"
};

constexpr const Setting* Setting::find(int number) {
    const auto row = std::ranges::find(rows, Permission(number), &Setting::permission);
    return row == std::end(rows) ? nullptr : row;
}

static_assert(std::ranges::adjacent_find(Setting::rows, std::greater_equal(), &Setting::permission) ==
                  std::end(Setting::rows),
              "Two settings have the same number, or they don't stand in order");
static_assert(std::ranges::all_of(Setting::rows, &Setting::fits),
              "A single bit says yes by 1 and no by 0. Who may do something has the numbers 9 and 10 left");

}  // namespace zantalia
