#include "client/model/MessageHandlerCaches.h"

#include "client/boot/Interface.h"
#include "client/core/PlayerReset.h"
#include "client/model/CacheFriends.h"
#include "client/model/CacheReplies.h"
#include "client/model/CacheSystemInfo.h"
#include "client/model/Pcache.h"
#include "client/protocol/InfoMessageHandler.h"
#include "client/protocol/MsgSource.h"

namespace zantalia {

namespace {

struct CachesHandler {
    Ref<MessageHandlerCaches> handler;
    int useridMe = 0;
};

CachesHandler& cachesHandler() {
    static auto& state = *new CachesHandler;
    return state;
}

const PlayerReset::Entry kForgetCachesHandler(&MessageHandlerCaches::destroy);

// With the first accepted connection of a player.
void startCaches() {
    MessageHandlerCaches::instance();
    Pcache::ensureInit();
    CacheSystemInfo::ensureInit();
    CacheFriends::ensureInit();
}
const bool kStarted = (InfoMessageHandler::addAcceptedStep(&startCaches), true);

}  // namespace

MessageHandlerCaches::MessageHandlerCaches() {
    m_type = ClientSocket::kTypeInfo;
}

MessageHandlerCaches& MessageHandlerCaches::instance() {
    CachesHandler& state = cachesHandler();
    if (!state.handler) {
        state.handler = runtime::make<MessageHandlerCaches>();
        state.useridMe = Interface::userID();
        ClientSocket::addLostListener({state.handler, &MessageHandlerCaches::onLost});
    }
    const Ref<MessageHandlerCaches> handler = state.handler;
    if (!handler->getSocket() || !handler->getSocket()->isConnected()) handler->attach();
    return *handler;
}

// Not yet possible while there is no shared connection.
void MessageHandlerCaches::attach() {
    if (Ref<ClientSocket> socket = ClientSocket::cloneInfoSocket(*this)) setSocket(socket);
    if (fReady_) ServerRequestQueue::connected(ClientSocket::kTypeInfo);
}

void MessageHandlerCaches::giveUp() {
    ServerRequestQueue::givenUp(ClientSocket::kTypeInfo);
}

void MessageHandlerCaches::destroy() {
    giveUp();
    CachesHandler& state = cachesHandler();
    state.useridMe = 0;
    if (const Ref<MessageHandlerCaches> handler = std::exchange(state.handler, nullptr)) handler->close();
}

int MessageHandlerCaches::useridMe() {
    return cachesHandler().useridMe;
}

void MessageHandlerCaches::close() {
    if (getSocket()) getSocket()->quit();
    fReady_ = false;
}

void MessageHandlerCaches::onLost(const std::string& type) {
    if (type == ClientSocket::kTypeInfo) fReady_ = false;
}

bool MessageHandlerCaches::receivedMessage(Message& message) {
    if (message.getTag() != MsgTag::kTagMessageAcceptedConnection) return handOnToCaches(message);
    fReady_ = true;
    if (getSocket()) ServerRequestQueue::connected(ClientSocket::kTypeInfo);
    return false;
}

// Before the server has accepted the connection, requests wait in their queues.
bool MessageHandlerCaches::sendMessage(Message& message) {
    return fReady_ && MessageHandler::sendMessage(message);
}

bool MessageHandlerCaches::askFor(Message& question) {
    question.addInteger(Tag::kTagSource, MsgSource::kSourceCaches);
    return instance().sendMessage(question);
}

}  // namespace zantalia
