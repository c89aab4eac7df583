#pragma once
#include <string>

#include "client/core/helpers/Kenum.h"
#include "runtime/Callback.h"

namespace zantalia {

class Player;

// What players can like of the world on the outside social network.
class Klike : public Kenum {
public:
    using Kenum::Kenum;
    static const Klike MultiplayerGame, FanPage;
    std::string openGraphName() const { return text(); }
};
inline constexpr Klike Klike::MultiplayerGame{std::string_view("multiplayer_game")};
inline constexpr Klike Klike::FanPage{std::string_view("fan_page")};

// The narrow face of the link to the outside social network, for records of players.
class IFacebook {
public:
    virtual ~IFacebook() = default;
    virtual bool fLoggedIn() const = 0;
    virtual void linkAccount(const std::string& socialID, const runtime::Callback<void()>& callback) = 0;
    // Fills the record's `fbPicUrl`, perhaps later, when the player is among the social friends.
    virtual void setFacebookPic(Player& player) = 0;
    virtual bool fLikes(const Klike& klike) const = 0;
    virtual bool fLikesId(const std::string& id) const = 0;
    virtual void like(const Klike& klike) = 0;
    virtual std::string urlGoMobile() const = 0;
};

class FacebookSingleton {
public:
    // None before the link has begun.
    static inline IFacebook* instance = nullptr;
};

}  // namespace zantalia
