#pragma once
#include <string>
#include <vector>

namespace zantalia {

// A place in town where a party can be.
struct Partyplace {
    int placeid;
    bool fMajor = false;  // stands out in the list; the others belong to the one before
    std::string urlIcon = {};
    bool fFuture = false;  // for developers only

    // Those of the running world.
    static const std::vector<Partyplace>& rgpartyplaceWorld();
    static const Partyplace* getPartyPlace(int placeid);  // none when it is no such place
};

}  // namespace zantalia
