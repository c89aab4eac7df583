#pragma once
#include "client/core/helpers/Kenum.h"
#include "client/model/Kpartyset.h"
#include "client/protocol/Fields.h"
#include "client/protocol/Sreq.h"

namespace zantalia {

// What is asked about the party sets of one's home.
class Ksuiteact : public Kenum {
public:
    using Kenum::Kenum;
    static const Ksuiteact GetThemes, SwitchTheme;
    int value() const { return int(number()); }
};
inline constinit const Ksuiteact Ksuiteact::GetThemes{1};
inline constinit const Ksuiteact Ksuiteact::SwitchTheme{2};

RECORD(PartyThemeWish, (int, action, kTagAction), (std::optional<int>, theme, kDBPartyTheme))
RECORD(PartyTheme, (int, theme, kDBPartyTheme))  // a value of Kpartyset
RECORD(PartyThemesReply, (Kserror, kserror, kTagStatus), (std::vector<PartyTheme>, unlocked, kDBPartyTheme, anyTag))
using SretvalChangePartyTheme = SretvalOf<PartyThemesReply>;

class SreqChangePartyTheme : public SreqFor<SretvalChangePartyTheme> {
public:
    explicit SreqChangePartyTheme(const Ksuiteact& action, int dbvalue = 0)
        : SreqFor(MsgTag::kTagMessageChangePartyTheme, Ksocket::Info, repeatIf(action == Ksuiteact::GetThemes)) {
        PartyThemeWish wish{action.value()};
        if (action == Ksuiteact::SwitchTheme) wish.theme = dbvalue;
        write(wish);
    }
};

}  // namespace zantalia
