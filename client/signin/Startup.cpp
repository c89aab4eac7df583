#include "client/signin/Startup.h"

#include "client/boot/Future.h"
#include "client/boot/Interface.h"
#include "client/core/helpers/stageGlobal.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/localization/ResourceBundle.h"
#include "client/core/time/Delayer.h"
#include "client/core/time/Time.h"
#include "client/core/web/URLHelper.h"
#include "client/diag/Output.h"
#include "client/model/NativeProperties.h"
#include "client/protocol/ErrorReporter.h"
#include "client/protocol/ServerRequest.h"
#include "client/shell/ConnectionNotice.h"
#include "client/ui/SocketMonitor.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"

namespace zantalia {

using runtime::Clock;

static constexpr double connectTime = 40000;
static constexpr double firstConnectEnd = kMinutes;
static constexpr double firstConnectPause = 1000;
static constexpr int mostLoads = 3;
// Over two minutes: the servers keep the place of a phone that is out of the network for nearly as long.
static constexpr int mostReconnects = 18;

namespace {

// What all sequences of the program share.
struct ConnectQueue {
    std::vector<Startup*> waiting;
    std::optional<HostDescription> host;
    bool fFirstOver = false;  // the first attempt of the process is the shell's
};

ConnectQueue& connectQueue() {
    static ConnectQueue queue;
    return queue;
}

}  // namespace

std::string Startup::getHost() { return connectQueue().host ? connectQueue().host->gameserver : ""; }
int Startup::getPort() { return connectQueue().host ? connectQueue().host->port : 0; }
runtime::Xml Startup::getHostXML() { return connectQueue().host ? connectQueue().host->xml : runtime::Xml(); }

void Startup::reset() {
    connectQueue().waiting.clear();
    resetHostURL();
}

void Startup::forgetAll() { connectQueue() = ConnectQueue(); }

void Startup::resetHostURL() { connectQueue().host.reset(); }

Startup::Startup(MessageHandler* handler, Needs needs)
    : handler_(handler),
      needs_(std::move(needs)),
      reconnector_(runtime::make<Reconnector>(mostReconnects, Callback<void()>(this, &Startup::tryAgain))) {
    connectQueue().waiting.push_back(this);
    if (!handler->getSocket()) handler->setSocket(runtime::make<ClientSocket>());
    ClientSocket* socket = handler->getSocket();
    socket->listen(SocketEvent::ACCEPTED, this, &Startup::onAccepted);
    for (const char* event : {"ioError", "securityError", "close"}) {
        socket->addEventListener(event, {this, &Startup::onSocketError}, false, -1);
    }
    if (runtime::Stage* stage = stageGlobal()) stage->listen("foreground", this, &Startup::onForeground);
    load();
}

Startup::~Startup() {
    reconnector_->stop();
    leaveQueue();
}

void Startup::leaveQueue() { std::erase(connectQueue().waiting, this); }

// --- files ---

void Startup::load() {
    stage_ = Stage::Loading;
    if (!NativeProperties::fLoaded()) NativeProperties::load();  // nobody waits for it
    std::vector<std::string> urls;
    fHostAsked_ = !connectQueue().host;
    if (fHostAsked_) urls.push_back(HostDescription::address(needs_.placeID, needs_.ownerID));
    if (!fToldLoaded_) {
        for (const std::string& file : needs_.configFiles) {
            urls.push_back(URLHelper::urlWithVersion(Interface::cdnPathOffset() + file));
        }
    }
    if (urls.empty()) {
        runtime::Loop::get().post(Callback<void()>(this, &Startup::allThere));
        return;
    }
    loads_ = 1;
    // An answer for an older fetch goes nowhere: nobody holds its loader any more.
    loader_ = runtime::make<LoadHelper>(urls, LoadHelper::Complete(this, &Startup::onLoaded));
}

void Startup::onLoaded(LoadHelper& loader) {
    if (loader.hadErrors() && loads_++ < mostLoads) return loader.restart();
    if (loader.hadErrors()) {
        stage_ = Stage::Ended;
        leaveQueue();
        ErrorReporter::disconnectError({}, "nothing came from " + Interface::hostPathOffset());
        return connectNext();
    }
    if (fHostAsked_ && !readHost(loader.getText(0))) return connectNext();
    allThere();
}

bool Startup::readHost(const std::string& text) {
    HostDescription host;
    std::string fault = host.read(text);
    if (!fault.empty()) {
        stage_ = Stage::Ended;
        leaveQueue();
        ErrorReporter::systemError(fault);
        return false;
    }
    if (std::string port = host.portFault(); !port.empty()) ErrorReporter::systemError(port);
    if (host.fFuture) Future::setFEnabled(true);
    Future::fix();
    connectQueue().host = host;
    return true;
}

void Startup::allThere() {
    if (!needs_.stringBundle.empty() && !bundle_) {
        bundle_ = runtime::make<ResourceBundleZip>();
        for (const char* end : {"complete", "error"}) bundle_->listen(end, this, &Startup::allThere);
        return bundle_->getBundle(needs_.stringBundlePath + needs_.stringBundle);
    }
    GlobalStringResources::ensureStringsAndFontsLoaded({this, &Startup::ready});
}

void Startup::ready() {
    if (stage_ != Stage::Loading) return;
    if (!std::exchange(fToldLoaded_, true) && needs_.onLoadComplete) {
        if (!loader_) loader_ = runtime::make<LoadHelper>(std::vector<std::string>(), nullptr);
        needs_.onLoadComplete(*loader_);
    }
    stage_ = Stage::Ready;
    connectNext();
}

// --- connecting ---

// The player's own connection comes first: others join it, and what he does in a room is answered there, too.
bool Startup::canConnect() const {
    if (stage_ != Stage::Ready || !handler_) return false;
    const ClientSocket* master = ClientSocket::getInfoMaster();
    return !master || master == handler_->getSocket() || master->getState() == ClientSocket::ACCEPTED;
}

void Startup::connectNext() {
    std::vector<Startup*>& waiting = connectQueue().waiting;
    if (std::any_of(waiting.begin(), waiting.end(), [](Startup* s) { return s->stage_ == Stage::Connecting; })) return;
    for (Startup* next : waiting) {
        if (next->canConnect()) return next->connect();
    }
}

void Startup::connect(bool fSecondPort) {
    Ref<Startup> keep(this);
    Ref<MessageHandler> handler = handler_.lock();
    const std::optional<HostDescription>& host = connectQueue().host;
    if (!handler) return giveUp();
    if (!host) return load();  // somebody else wants a new one, too
    stage_ = Stage::Connecting;
    if (firstTry_ == 0) firstTry_ = Clock::now();
    bool fRepeater = !host->repeaterHost.empty() && host->repeaterPort > 0;
    std::string address = fRepeater ? host->repeaterHost : host->gameserver;
    int port = fRepeater ? host->repeaterPort : fSecondPort ? host->port2 : host->port;
    ClientSocket& socket = *handler->getSocket();
    socket.loadPolicyFile(address, port);
    socket.setTimeout(connectTime);
    if (socket.isConnected()) socket.close();
    SocketMonitor::instance().startMonitor(socket);
    socket.init(address, port, *handler);
}

void Startup::onAccepted() {
    if (stage_ == Stage::Accepted) return;
    stage_ = Stage::Accepted;
    connectQueue().fFirstOver = true;
    firstTry_ = 0;
    fSecondPort_ = false;
    reconnector_->reset();
    leaveQueue();
    connectNext();
}

void Startup::onSocketError() {
    if (stage_ != Stage::Connecting) return;
    Ref<Startup> keep(this);
    Ref<MessageHandler> handler = handler_.lock();
    // The server said why it does not want this player.
    if (handler && !handler->getLastError().empty()) return giveUp(handler->getLastError());
    if (!connectQueue().fFirstOver) {
        if (Clock::now() - firstTry_ >= firstConnectEnd) return giveUp();
        Delayer::call(firstConnectPause, {this, &Startup::tryFirstAgain});
        return;
    }
    stage_ = Stage::Waiting;
    const runtime::Stage* stage = stageGlobal();
    if (!reconnector_->wait(stage && stage->isInBackground())) return giveUp();
    connectNext();
}

void Startup::tryFirstAgain() {
    if (stage_ != Stage::Connecting) return;
    fSecondPort_ = !fSecondPort_;
    connect(fSecondPort_);
}

void Startup::tryAgain() {
    if (stage_ != Stage::Waiting) return;
    stage_ = Stage::Ready;
    connectNext();
}

// Perhaps he has agreed, in his browser, to the terms of a hotel whose network took the last try and said nothing.
void Startup::onForeground() {
    const bool fTries = stage_ == Stage::Connecting && connectQueue().fFirstOver;
    if (!fTries && stage_ != Stage::Waiting) return;
    reconnector_->stop();
    stage_ = Stage::Ready;
    connectNext();
}

void Startup::giveUp(const std::string& details) {
    stage_ = Stage::Ended;
    connectQueue().fFirstOver = true;
    leaveQueue();
    ConnectionNotice::hide();  // a dialog tells more
    for (const char* type : {ClientSocket::kTypeInfo, ClientSocket::kTypeTown}) ServerRequestQueue::givenUp(type);
    ErrorReporter::disconnectError(details);
    connectNext();
}

void Startup::reconnect(bool fUpdateHost) {
    leaveQueue();
    connectQueue().waiting.push_back(this);
    reconnector_->reset();
    firstTry_ = 0;
    Ref<MessageHandler> handler = handler_.lock();
    if (handler && handler->getSocket()->isConnected()) handler->getSocket()->close();
    if (fUpdateHost) resetHostURL();
    if (!connectQueue().host) return load();
    stage_ = Stage::Ready;
    connectNext();
}

}  // namespace zantalia
