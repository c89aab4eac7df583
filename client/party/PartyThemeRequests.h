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

class SretvalChangePartyTheme : public Sretval {
public:
    SretvalChangePartyTheme(Sreq& sreq, const MessageBody& body) : Sretval(sreq), kserror(body.getKserror()) {
        for (const MessageBody* child : body.children()) {
            rgkpartysetUnlocked.push_back(&Kpartyset::fromValue(child->getInteger(Tag::kDBPartyTheme)));
        }
    }
    const Kserror kserror;
    std::vector<const Kpartyset*> rgkpartysetUnlocked;
};

class SreqChangePartyTheme : public SreqFor<SretvalChangePartyTheme> {
public:
    explicit SreqChangePartyTheme(const Ksuiteact& action, int dbvalue = 0)
        : SreqFor(MsgTag::kTagMessageChangePartyTheme, Ksocket::Info, repeatIf(action == Ksuiteact::GetThemes)) {
        msg().addInteger(Tag::kTagAction, action.value());
        if (action == Ksuiteact::SwitchTheme) msg().addInteger(Tag::kDBPartyTheme, dbvalue);
    }
};

}  // namespace zantalia
