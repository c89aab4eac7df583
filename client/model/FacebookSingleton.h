#pragma once
#include "runtime/Ref.h"

namespace zantalia {

class Player;

// The link to an outside social network.
class FacebookSingleton : public runtime::Shared {
public:
    // None while no link is installed.
    static inline runtime::Ref<FacebookSingleton> instance;

    virtual bool fLoggedIn() const = 0;
    // Fills the record's `fbPicUrl`, perhaps later, when the player is among the social friends.
    virtual void setFacebookPic(Player& player) = 0;
};

}  // namespace zantalia
