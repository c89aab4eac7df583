#pragma once
#include <string>

#include "client/core/helpers/Kenum.h"

namespace zantalia {

// Whether the machines stand in the world, or are all there is: then they have a small screen for themselves.
class Ksubgame : public Kenum {
public:
    constexpr Ksubgame(std::string_view key, bool fMain) : Kenum(key), fMain_(fMain) {}
    static const Ksubgame Main, Slots;

    static const Ksubgame& fromString(std::string_view key);
    static const Ksubgame& current();
    static void set(std::string_view key);

    std::string value() const { return text(); }
    bool fSupportsJackpotPhoto() const { return fMain_; }
    bool fSupportsCoinMachine() const { return fMain_; }
    int nSlotPaytablePanelsPerScreen() const { return fMain_ ? 4 : 1; }
    double nSlotPaytablePanelScale() const { return fMain_ ? 1 : 2; }

private:
    bool fMain_;
};

}  // namespace zantalia
