#include "client/protocol/ClientSocket.h"

#include <map>
#include <set>
#include <stdexcept>
#include <typeinfo>

#include "client/boot/Interface.h"
#include "client/core/helpers/HelperStackTrace.h"
#include "client/core/text/Utf.h"
#include "client/core/time/Delayer.h"
#include "client/diag/Output.h"
#include "client/protocol/Deeds.h"
#include "client/protocol/MessageHandler.h"
#include "client/protocol/MessageLog.h"
#include "client/protocol/MyByteArray.h"
#include "client/protocol/Questions.h"
#include "client/protocol/ServerRequest.h"
#include "runtime/Clock.h"
#include "runtime/Codec.h"
#include "runtime/LoadEvents.h"

namespace zantalia {

namespace {
constexpr std::string_view kFrameStart = "<m>", kFrameEnd = "</m>";
constexpr std::size_t kShortestFrame = 8;

// Whose words a message brings; 0 when it brings none.
int speakerOf(const Message& message) {
    static constexpr MsgTag lines[] = {
        MsgTag::kTagMessageChat, MsgTag::kTagMessageRoomChat, MsgTag::kTagMessageWhisperChat,
        MsgTag::kTagMessageGameChat, MsgTag::kTagMessageReceivedGroupChat};
    const MsgTag kind = message.getTag();
    const bool fEcho = kind == MsgTag::kTagMessageEcho &&  // by others one sees furniture move
                       (message.fHasField(Tag::kTagChat) || message.getString(Tag::kTagText).starts_with("chat"));
    return fEcho || std::ranges::count(lines, kind) ? message.getInteger(Tag::kTagUser) : 0;
}
}  // namespace

struct ClientSocket::Shared {
    struct Entry {
        runtime::Weak<MessageHandler> handler;  // goes when nobody else holds it
        const std::type_info* type;
        Ref<ClientSocket> socket;
    };

    std::uint32_t bytesSent = 0, bytesReceived = 0, infoSockets = 0;
    Ref<ClientSocket> master;
    std::vector<Entry> listeners;
    std::vector<Callback<void(const std::string&)>> lostListeners;
    std::set<std::string> away;
    std::map<std::string, int> heard;
    std::map<int, double> talks;  // until when somebody's lines would last if he took his time
};

ClientSocket::Shared& ClientSocket::shared() {
    static Shared& shared = *new Shared;  // outlives every other static object
    return shared;
}

Long ClientSocket::idConnectionLinking() {
    static const Long id = Long::from64(runtime::Clock::date());
    return id;
}

void ClientSocket::reset() {
    Shared& s = shared();
    s.bytesSent = s.bytesReceived = s.infoSockets = 0;
    s.listeners.clear();
    s.away.clear();
    s.heard.clear();
    s.talks.clear();
    Deeds::reset();
    s.master = nullptr;
}

std::uint32_t ClientSocket::getTotalBytesSent() { return shared().bytesSent; }
std::uint32_t ClientSocket::getTotalBytesReceived() { return shared().bytesReceived; }
std::uint32_t ClientSocket::getNumInfoSockets() { return shared().infoSockets; }

Ref<ClientSocket> ClientSocket::cloneInfoSocket(MessageHandler& handler) {
    const Ref<ClientSocket> master = shared().master;
    if (!master) return nullptr;
    auto socket = runtime::make<ClientSocket>();
    socket->init(master->host_, master->port_, handler, kTypeInfo);
    return socket;
}

ClientSocket* ClientSocket::getInfoMaster() { return shared().master.get(); }

MessageHandler& ClientSocket::info() {
    const Ref<ClientSocket> master = shared().master;
    return master && master->handler_ ? *master->handler_ : MessageHandler::nobody();
}

bool ClientSocket::sendInfoSocketMessage(Message& message) {
    const Ref<ClientSocket> master = shared().master;
    return master && master->fConnected_ && master->sendMessage(message);
}

void ClientSocket::addLostListener(const Callback<void(const std::string&)>& listener) {
    auto& listeners = shared().lostListeners;
    std::erase_if(listeners, [](const auto& one) { return !one; });
    if (std::find(listeners.begin(), listeners.end(), listener) == listeners.end()) listeners.push_back(listener);
}

bool ClientSocket::isAway(const std::string& type) { return shared().away.contains(type); }

int ClientSocket::heard(const std::string& type) { return shared().heard[type]; }

ClientSocket::ClientSocket() = default;
ClientSocket::~ClientSocket() = default;

bool ClientSocket::hasWay() const { return fConnected_ && owner().fConnected_ && owner().isOpen() && !isAway(type_); }

bool ClientSocket::isMaster() const { return shared().master == this; }

std::string ClientSocket::toString() const {
    return "[ClientSocket " + host_ + ":" + std::to_string(port_) + " " + (isMaster() ? "Master" : "") + "]";
}

void ClientSocket::init(const std::string& host, int port, MessageHandler& handler, std::string type) {
    Shared& s = shared();
    const std::string name = readableName(typeid(handler).name());
    std::erase_if(s.listeners, [&](const Shared::Entry& entry) {
        if (!entry.handler) return true;
        if (*entry.type != typeid(handler)) return false;
        if (handler.fSeveral()) {
            Output::trace("ALLOWED DUPLICATE HANDLER OF IDENTICAL TYPE " + name);
            return false;
        }
        Output::trace("WARNING: REMOVED OLD HANDLER OF IDENTICAL TYPE " + name);
        return true;
    });

    handler_ = &handler;
    fConnected_ = false;
    type_ = type.empty() ? handler.getType() : std::move(type);
    owner_ = nullptr;
    if (type_ == kTypeInfo) {
        if (s.master && !isMaster()) {
            Output::info("ClientSocket connecting to existing info socket");
            owner_ = s.master;
            s.listeners.push_back({&handler, &typeid(handler), Ref<ClientSocket>(this)});
        } else {
            Output::info("ClientSocket connecting master info socket");
            s.master = Ref<ClientSocket>(this);
        }
    } else if (type_ != kTypeTown && type_ != kTypeTool) {
        throw std::invalid_argument("Invalid Socket Type: " + type_);
    }
    connect(host, port);
}

void ClientSocket::connect(const std::string& host, int port) {
    host_ = host;
    port_ = port;
    if (fConnected_) throw std::logic_error("Connect called but already connected");
    if (owner_) return attach();
    Output::trace(toString() + " connect");
    setListening(true);
    TextSocket::connect(host, port);
    setState("connecting");
    dispatchEvent(SocketEvent(SocketEvent::CONNECTING));
}

// Joins the shared connection in the state it is in.
void ClientSocket::attach() {
    fJoins_ = !owner_->fConnected_;
    if (fJoins_) return setState(owner_->state_);
    fConnected_ = true;
    setState("connected");
    dispatchEvent(runtime::Event("connect"));
    if (owner_->state_ != ACCEPTED) return;
    const Ref<Message> message = Message::makeMessage(MsgTag::kTagMessageAcceptedConnection);
    deliver(*message);
    enterAccepted();
    Delayer::queue([] { Questions::connected(kTypeInfo); });  // what its handler has asked before
}

void ClientSocket::setListening(bool fOn) {
    const std::pair<const char*, runtime::Listener> listeners[] = {
        {"connect", {this, &ClientSocket::onConnect}},
        {"data", {this, &ClientSocket::onData}},
        {"close", {this, &ClientSocket::onClosed}},
        {"ioError", {this, &ClientSocket::onIoError}},
        {"securityError", {this, &ClientSocket::onSecurityError}},
    };
    for (const auto& [type, listener] : listeners) {
        if (fOn) {
            addEventListener(type, listener);
        } else {
            removeEventListener(type, listener);
        }
    }
}

void ClientSocket::setState(std::string state) {
    Output::info(toString() + " Changing state from " + state_ + " to " + state);
    state_ = std::move(state);
}

void ClientSocket::enterAccepted() {
    setState(ACCEPTED);
    dispatchEvent(SocketEvent(SocketEvent::ACCEPTED));
}

void ClientSocket::onConnect() {
    Output::trace(toString() + " onConnect");
    if (fBlockConnect) {
        Output::warn("Blocking onConnect because another broswer is connected to the same player");
        return;
    }
    if (fConnected_) throw std::logic_error("got CONNECT event when already connected");
    fConnected_ = fTellLost_ = true;
    setState("connected");
    const Ref<Message> message = Message::makeMessage(MsgTag::kTagMessageNewConnection);
    deliver(*message);
}

Ref<Message> ClientSocket::readFrame(const std::string& text) {
    const bool fTrace = kTraceSocketData && Output::isOn(OutputLevel::Debug);
    shared().bytesReceived += std::uint32_t(text.size());
    if (fTrace) Output::debug("Length is " + std::to_string(text.size()));
    if (text.size() < kShortestFrame) {
        Output::error("invalid data length " + std::to_string(text.size()));
        return nullptr;
    }
    std::string_view payload = text;
    while (payload.starts_with(kFrameStart)) payload.remove_prefix(kFrameStart.size());
    const std::size_t end = payload.find(kFrameEnd);
    std::optional<std::string> decoded;
    if (end != std::string_view::npos) decoded = runtime::base64Decode(payload.substr(0, end));
    if (!decoded) throw EndOfData();

    // A secret would not be found in the Base64 text.
    auto readable = [&] { return Output::withoutSecrets(validUtf8(*decoded)); };
    auto frame = [&] { return readable() == validUtf8(*decoded) ? text : "(hidden)"; };
    if (fTrace) {
        Output::debug("--------new data received-----------");
        Output::debug(frame());
        Output::debug("-------- end of new data -----------");
        Output::debug("-------- decoded bytes are -----------");
        Output::debug(readable());
        Output::debug("-------- end of bytes -----------");
    }
    MyByteArray bytes(*decoded);
    auto message = runtime::make<Message>();
    if (!message->readMessage(bytes)) {
        Output::error("--------------BAD MESSAGE------------");
        Output::error(message->toString());
        Output::error("sData: " + frame());
        Output::error("decoded: " + readable());
    }
    return message;
}

// Nobody reads 200 lines of one person at once, or 20 a second. A program that shows more stands still meanwhile.
bool ClientSocket::talksTooMuch(const Message& message) {
    constexpr double kLine = 50, kAtOnce = 200 * kLine;
    const int speaker = speakerOf(message);
    if (!speaker || speaker == Interface::userID()) return false;
    const double now = runtime::Clock::now();
    double& until = shared().talks[speaker];
    until = std::max(until, now) + kLine;
    const bool fTooMuch = until > now + kAtOnce;
    if (fTooMuch) until -= kLine;
    return fTooMuch;
}

// An error ends the handling of this frame; the event's dispatcher logs it.
void ClientSocket::onData(runtime::DataEvent& event) {
    ++shared().heard[type_];
    const Ref<Message> message = readFrame(event.text());
    if (!message || talksTooMuch(*message)) return;
    MessageLog::add(MessageLog::Way::Received, type_, *message);
    const bool fAccepts = state_ != ACCEPTED && message->getTag() == MsgTag::kTagMessageAcceptedConnection;
    const int sender = message->getHeader().getSender();
    if (sender > 0) message->addInteger(Tag::kTagSource, sender);
    noteReturn(message->getTag());
    Questions::answered(type_, *message);
    deliver(*message);
    if (isMaster()) deliverToListeners(*message, fAccepts);
    if (fAccepts) enterAccepted();
    dispatchEvent(SocketEvent(SocketEvent::RECEIVE, message));
    Deeds::received(type_, *message);
}

// What waits for it goes out once everybody has heard this message.
void ClientSocket::noteReturn(MsgTag kind) {
    if (kind != (type_ == kTypeTown ? MsgTag::kTagMessageTownStatus : MsgTag::kTagMessageAcceptedConnection)) return;
    shared().away.erase(type_);
    Delayer::queue([type = type_] {
        ServerRequestQueue::connected(type);
        Questions::connected(type);
    });
}

void ClientSocket::deliver(Message& message) {
    if (Ref<MessageHandler> handler = handler_.lock()) handler->receivedMessage(message);
}

void ClientSocket::deliverToListeners(Message& message, bool fAccepts) {
    std::vector<std::pair<Ref<MessageHandler>, Ref<ClientSocket>>> present;
    for (const Shared::Entry& entry : shared().listeners) {
        Ref<MessageHandler> handler = entry.handler.lock();
        if (fAccepts && std::exchange(entry.socket->fJoins_, false)) entry.socket->fConnected_ = true;
        if (handler && entry.socket->fConnected_) present.emplace_back(handler, entry.socket);
    }
    for (const auto& [handler, socket] : present) {
        handler->receivedMessage(message);
        if (!fAccepts) continue;
        const auto& listeners = shared().listeners;
        const bool fStill = std::any_of(
            listeners.begin(), listeners.end(), [&](const Shared::Entry& entry) { return entry.socket == socket; });
        if (fStill) socket->enterAccepted();
    }
    shared().infoSockets = std::uint32_t(present.size() + 1);
}

void ClientSocket::onClosed() {
    setState("the server at " + host_ + " has terminated the connection.\n");
    setUnconnected();
    if (isMaster()) Output::trace("INFO socket has been closed");
    if (Ref<MessageHandler> handler = handler_.lock()) handler->onClose();
}

void ClientSocket::onError(const char* name, const char* state, runtime::Event& event) {
    const auto* error = dynamic_cast<const runtime::ErrorEvent*>(&event);
    const std::string text = error ? error->text() : event.type().text();
    tellLost();
    Output::error(name + text);
    setState(state + text);
}

void ClientSocket::setUnconnected() {
    fConnected_ = false;
    tellLost();
}

void ClientSocket::tellLost() {
    if (!std::exchange(fTellLost_, false)) return;
    const bool fKnown = !shared().away.insert(type_).second;  // a try to come back has failed
    Questions::lost(type_);
    Deeds::lost(type_);
    if (fKnown) return;
    const auto listeners = shared().lostListeners;
    for (const auto& listener : listeners) {
        runtime::guarded("Lost connection", [&] { listener(type_); });
    }
}

bool ClientSocket::sendMessage(Message& message) {
    const MessageBody& body = message.getBody();
    if (body.fHasField(Tag::kTagSource)) message.setSender(body.getInteger(Tag::kTagSource));
    message.getHeader() = MessageHeader::makeHeader(message.getSender());  // numbers rise in the order of sending
    MyByteArray buffer;
    if (!message.writeMessage(buffer)) throw std::runtime_error("Error writing message to byte array");
    std::string text(kFrameStart);
    text += runtime::base64Encode(buffer.bytes());
    text += kFrameEnd;
    const bool fSent = send(text);
    if (!fSent) return false;
    MessageLog::add(MessageLog::Way::Sent, type_, message);
    Deeds::sent(type_, message);
    const Ref<ClientSocket> owner(&this->owner());
    if (Ref<MessageHandler> handler = owner->handler_.lock()) handler->sentMessage(message);
    owner->dispatchEvent(SocketEvent(SocketEvent::SEND, Ref<Message>(&message)));
    return true;
}

bool ClientSocket::send(const std::string& text) {
    if (owner_) return owner_->send(text);
    if (!fConnected_ || !isOpen()) {
        Output::warn("Waring: called Send but not connected");
        return false;
    }
    TextSocket::send(text);
    shared().bytesSent += std::uint32_t(text.size());
    return true;
}

void ClientSocket::close() {
    if (!owner_) TextSocket::close();
    setState("login");
    setUnconnected();
}

void ClientSocket::quit() {
    if (!fConnected_ && !fJoins_) return;
    const Ref<ClientSocket> keep(this);
    Output::info(toString() + " Called quit() method to shut down connection");
    if (!owner_) setListening(false);
    close();
    Shared& s = shared();
    if (isMaster()) s.master = nullptr;
    std::erase_if(s.listeners, [this](const Shared::Entry& entry) { return entry.socket == this; });
}

void ClientSocket::reconnect(int port) {
    if (owner_) throw std::logic_error("can't reconnect -- not a real socket");
    close();
    connect(host_, port ? port : port_);
    Output::trace(toString() + " Reconnecting");
}

}  // namespace zantalia
