#pragma once
#include <string>
#include <vector>

#include "client/assets/LoadHelper.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MessageHandler.h"
#include "client/protocol/Reconnector.h"
#include "client/signin/HostDescription.h"

namespace zantalia {

class ResourceBundle;

// Brings a message handler to an accepted connection: fetches the host description and the files it needs, waits for
// its turn (one connects at a time), connects, and tries again. Whoever made it keeps it until the handler closes.
class Startup : public runtime::Shared {
public:
    struct Needs {
        std::vector<std::string> configFiles;  // below the content path
        Callback<void(LoadHelper&)> onLoadComplete;
        std::string stringBundle, stringBundlePath;
        int placeID = 0, ownerID = 0;
    };
    Startup(MessageHandler* handler, Needs needs);
    explicit Startup(MessageHandler* handler) : Startup(handler, Needs()) {}
    ~Startup() override;

    // Never the repeater's. None and 0 before the first connecting.
    static std::string getHost();
    static int getPort();
    static runtime::Xml getHostXML();
    // To the end of the queue. With the flag, the host description is fetched anew: it may name another server.
    void reconnect(bool fUpdateHost);
    static void reset();
    static void resetHostURL();
    static void forgetAll();  // as when the process began

private:
    enum class Stage { Loading, Ready, Connecting, Waiting, Accepted, Ended };

    void load();
    void onLoaded(LoadHelper& loader);
    void allThere();
    void ready();
    bool readHost(const std::string& text);
    bool canConnect() const;
    void connect(bool fSecondPort = false);
    void onAccepted();
    void onSocketError();
    void tryFirstAgain();
    void tryAgain();
    void onForeground();
    void giveUp(const std::string& details = {});
    void leaveQueue();
    static void connectNext();

    runtime::Weak<MessageHandler> handler_;
    Needs needs_;
    Stage stage_ = Stage::Loading;
    Ref<LoadHelper> loader_;
    Ref<ResourceBundle> bundle_;
    Ref<Reconnector> reconnector_;
    int loads_ = 0;
    bool fHostAsked_ = false;
    bool fToldLoaded_ = false;
    bool fSecondPort_ = false;
    double firstTry_ = 0;
};

}  // namespace zantalia
