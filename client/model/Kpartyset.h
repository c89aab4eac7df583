#pragma once
#include <array>
#include <vector>

#include "client/core/helpers/Kenum.h"

namespace zantalia {

// The theme that a casino-world player gives his home and parties.
class Kpartyset : public Kenum {
public:
    using Charms = std::array<int, 12>;
    constexpr Kpartyset(int dbvalue, int levelUnlocked, std::string_view file, std::string_view name,
                        Charms charms = {})
        : Kenum(std::int64_t(dbvalue)), levelUnlocked_(levelUnlocked), file_(file), name_(name), charms_(charms) {}
    static const Kpartyset None, Holiday, Toga, Girls_Night, Stag_Party, Red_Carpet, Rock_Star, Sock_Hop;
    static const Kpartyset& fromValue(int dbvalue);
    // The player's home must be loaded anew, though he is there.
    static inline bool fPartySetChange = false;

    int dbvalue() const { return int(number()); }
    std::string name() const { return std::string(name_); }
    int levelUnlocked() const { return levelUnlocked_; }
    // Its own food, as the edition serves it; without a set the usual one.
    std::vector<int> rgitemidCharm() const;
    std::string getFilepathMovie(bool fMiniatureIcon = false) const;
    std::string getFilepathGarland() const;  // for the back wall of a home

private:
    std::string path(std::string_view kind) const;
    int levelUnlocked_;
    std::string_view file_, name_;
    Charms charms_;
};

}  // namespace zantalia
