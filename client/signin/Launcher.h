#pragma once
#include <string>
#include <utility>
#include <vector>

#include "client/signin/BootRequest.h"
#include "client/signin/Config.h"
#include "client/signin/MobileServer.h"
#include "client/signin/SuperShellMobile.h"

namespace zantalia {

// What the command line says about the start.
struct LaunchOptions {
    std::string server;  // address of the mobile server, if he plays in somebody else's town
    std::string world;   // the same of the program's own world, if it isn't where config.xml says
    std::string device;
    std::vector<std::pair<std::string, std::string>> parameters;
    bool fMouse = true;     // there is a mouse and no touch screen
    bool fAskWho = false;   // another program is open on this device, and somebody may play there
    bool fDazmora = false;  // the sister world, as far as one knows before its server has said so
    std::string word;       // of the program in whose place this one begins
};

// The road from the process to the sign-in: finds the world through the mobile server, reads its parameters, and makes
// the mobile shell.
class Launcher : public runtime::Shared {
public:
    Launcher(runtime::Stage* stage, LaunchOptions options);
    ~Launcher() override;
    void start();
    SuperShellMobile* superShell() const { return superShell_.get(); }

private:
    void askMobileServer();
    bool onMobileReply(const std::string& text);
    void fetchParameters();
    bool onParameters(const std::string& text);
    void onUpdate();
    void onKey(runtime::KeyboardEvent& event);

    runtime::Stage* stage_;
    LaunchOptions options_;
    Config config_;
    std::string server_;  // that it asks where the world is
    MobileServer::Reply reply_;
    Ref<BootRequest> request_;
    Ref<runtime::Clip> splash_;
    Ref<SuperShellMobile> superShell_;
    std::vector<std::uint64_t> sinks_;
};

}  // namespace zantalia
