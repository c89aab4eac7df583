#pragma once
#include <string>

#include "client/protocol/PlainMessages.h"
#include "client/protocol/Sreq.h"

namespace zantalia {

struct FoundFriend {
    std::string name;
    int userid = 0;  // 0: nobody has that name
    void fields(const auto& field) { field(Tag::kTagName, name, Tag::kTagUser, userid); }
};
using SretvalFindFriend = SretvalOf<FoundFriend>;

// Looks somebody up by his name.
class FriendFinder : public SreqFor<SretvalFindFriend> {
public:
    explicit FriendFinder(const std::string& name)
        : SreqFor(MsgTag::kTagMessageFindFriend, Ksocket::Info, Repeat::AfterReconnect) {
        write(FindFriend(name));
    }
};

}  // namespace zantalia
