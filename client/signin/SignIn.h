#pragma once
#include <functional>
#include <string>

#include "client/signin/BootRequest.h"

namespace zantalia {

// Who plays: asks the web server to sign a player or a guest in, and puts the ids where everybody finds them.
class SignIn : public runtime::Shared {
public:
    enum class Figure { Female, Male };
    // Empty when somebody is signed in, else what to tell the player.
    using Done = Callback<void(const std::string& message)>;

    explicit SignIn(Done done) : done_(std::move(done)) {}

    void asPlayer(const std::string& email, const std::string& password, bool fRemember);
    // The one who was here before.
    void asGuest(int id);
    // "female1" is one of those among whom newcomers choose; without one, chance does.
    void asNewGuest(Figure body, const std::string& figure = {});
    static void signOut();

private:
    void send(const std::string& url, runtime::FormVariables variables);
    bool onReply(const std::string& reply);
    void accepted(int userid, const std::string& sessionID);

    Done done_;
    Ref<BootRequest> request_;
    std::function<void()> remember_;
    bool fGuest_ = false;
    bool fRemembered_ = false;  // his password is that of the last time
    int guest_ = 0;             // who was here before
};

}  // namespace zantalia
