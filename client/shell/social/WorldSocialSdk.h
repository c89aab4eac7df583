#pragma once
#include "client/shell/social/SocialSdk.h"
#include "client/ui/PeopleChoice.h"

namespace zantalia {

class NamedValues;

// The network of a world that brings its own: its address stands in the launch parameters. It asks questions in boxes
// of the program.
class WorldSocialSdk : public SocialSdk {
public:
    // Nothing happens when the world has none.
    static void install(const NamedValues& parameters);

    WorldSocialSdk(std::string url, std::string name) : url_(std::move(url)), name_(std::move(name)) {}

    std::string name() const override { return name_; }
    std::string appID() const override { return "1"; }
    std::string appName() const override { return "zantalia"; }
    std::string urlApp() const override { return url_ + "app/"; }
    std::string urlGraph() const override { return url_ + "graph"; }

    void init(const LoginFunction& callback) override;
    void login(const std::vector<std::string>& permissions, const LoginFunction& callback) override;
    void logout(const Callback<void()>& callback) override;
    void onStatusChange(const Callback<void(const std::string&)>&) override {}  // it never does
    void graph(const std::string& path, const Answer& callback, const runtime::FormVariables& parameters,
               runtime::HttpMethod method) override;
    void dialog(const std::string& name, const Json& parameters, const Answer& callback) override;
    void upload(const std::string& albumID, const std::vector<Photo>& photos,
                const Callback<void(bool fAll)>& callback) override;

private:
    void send(const Ref<runtime::HttpRequest>& request, const Answer& callback);
    void post(const std::string& page, const runtime::FormVariables& variables, const Answer& callback);
    void onLogin(const Json& answer, const LoginFunction& callback);
    void askToPay(const std::string& order, const Answer& callback);
    void askFriends(const Json& parameters, const Answer& callback);
    void chooseFriends(const Json& parameters, const std::vector<PeopleChoice::Person>& people, const Answer& callback);
    void uploadNext(const std::string& albumID, std::vector<Photo> photos, const Callback<void(bool fAll)>& callback);

    std::string url_, name_, token_;
};

}  // namespace zantalia
