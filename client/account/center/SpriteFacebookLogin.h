#pragma once
#include "client/core/helpers/Kenum.h"
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Callback;

// Why somebody comes in through the social network.
class Kfacebooklogin : public Kenum {
public:
    using Kenum::Kenum;
    static const Kfacebooklogin FrontPageReg, GuestReg, LoginOnly;
    std::string login() const { return text(); }
};

// A button in the colours of the social network. With a kind, it first signs the player in there, if need be; then it
// calls the function, or hands him over to the program's page there. Without one, the function does it all.
class SpriteFacebookLogin : public runtime::Sprite {
public:
    SpriteFacebookLogin(double x, double y, double w, double h, const Kfacebooklogin* facebooklogin,
                        Callback<void()> onLogin, const std::string& stkey);

private:
    void showOver(bool fOver);
    void onClick();
    void proceed(const std::string& signedRequest, const std::string& accessToken);

    const double w_, h_;
    const Kfacebooklogin* const facebooklogin_;
    const Callback<void()> onLogin_;
};

}  // namespace zantalia
