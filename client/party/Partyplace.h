#pragma once
#include <string>
#include <vector>

namespace zantalia {

// A place in town where a party can be.
struct Partyplace {
    int placeid;
    bool fMajor = false;   // stands out in the list; the others belong to the one before
    bool fFuture = false;  // for developers only

    // Those of the running world. What the map lacks is not offered.
    static const std::vector<Partyplace>& rgpartyplaceWorld();
    static std::string urlIcon(int placeid);  // empty for a home
};

}  // namespace zantalia
