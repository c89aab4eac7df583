#pragma once
#include <utility>
#include <vector>

#include "runtime/EventDispatcher.h"

namespace zantalia {

// The players of one tab, in the order in which they came. Raises "playerAdded" and "playerRemoved".
class PlayerList : public runtime::EventDispatcher {
public:
    using Users = std::vector<int>;

    // Makes the list hold these players; tells who came and who went.
    std::pair<Users, Users> updatePlayerList(const Users& rguseridNew);
    void addPlayer(int userid);
    void removePlayer(int userid);
    bool verifyPlayer(int userid) const;
    void rebuildPlayerList();  // raises "playerAdded" for each, for who listens anew
    const Users& rguserid() const { return users_; }
    bool fIsEmpty() const { return users_.empty(); }
    void close() { users_.clear(); }

private:
    Users users_;
};

}  // namespace zantalia
