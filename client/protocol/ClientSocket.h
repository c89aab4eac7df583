#pragma once
#include <string>

#include "client/protocol/Long.h"
#include "client/protocol/SocketEvent.h"
#include "runtime/TextSocket.h"

namespace zantalia {

class MessageHandler;
using runtime::Callback;

// One game-server connection as a message handler sees it. The first "info" socket owns the connection that all others
// of its kind share: they receive what it receives and send through it. "town" and "tool" sockets own theirs.
class ClientSocket : public runtime::TextSocket {
public:
    static constexpr const char* ACCEPTED = "accepted";
    static constexpr const char* kTypeInfo = "info";
    static constexpr const char* kTypeTown = "town";
    static constexpr const char* kTypeTool = "tool";

    // Set when the same player signed in elsewhere: connections that open from then on stay unused.
    static inline bool fBlockConnect = false;
    static inline bool kTraceSocketData = true;

    // One number a run, by which the server links the client's connections.
    static Long idConnectionLinking();
    static void reset();
    static std::uint32_t getTotalBytesSent();
    static std::uint32_t getTotalBytesReceived();
    static std::uint32_t getNumInfoSockets();
    // A socket on the shared connection, or none when there is no such connection. The handler may receive its first
    // message before this returns: it attaches when it is set up.
    static Ref<ClientSocket> cloneInfoSocket(MessageHandler& handler);
    // Who owns the shared connection, for all who have something to say there and no handler of their own.
    static MessageHandler& info();
    static bool sendInfoSocketMessage(Message& message);
    template <class Record>
    static bool sendInfoSocketMessage(MsgTag kind, const Record& record) {
        return sendInfoSocketMessage(*messageWith(kind, record));
    }
    // The socket that owns the shared connection, or none.
    static ClientSocket* getInfoMaster();
    // Told whenever a connection is gone, with its kind: what was asked on it will not be answered any more.
    static void addLostListener(const Callback<void(const std::string& type)>& listener);
    // Lost, and not back yet: the server accepts the player, and in the town he has his room again.
    static bool isAway(const std::string& type);
    // How many messages have come on connections of that kind since he signed in.
    static int heard(const std::string& type);

    ClientSocket();
    ~ClientSocket() override;

    void loadPolicyFile(const std::string& /*host*/, int /*port*/) {}  // browsers only
    void init(const std::string& host, int port, MessageHandler& handler, std::string type = {});
    void connect(const std::string& host, int port);
    void reconnect(int port = 0);
    void close();
    void quit();

    bool isConnected() const { return fConnected_; }
    // Connected, and the player is back: what is sent arrives, and is heard.
    bool hasWay() const;
    const std::string& getState() const { return state_; }
    const std::string& getHost() const { return host_; }
    int getPort() const { return port_; }
    const std::string& getType() const { return type_; }
    bool isSocketOwner() const { return !owner_; }
    std::string toString() const;

    // Both are false when there is no open connection: nothing was sent then.
    bool sendMessage(Message& message);
    bool send(const std::string& text);

private:
    struct Shared;
    static Shared& shared();
    ClientSocket& owner() { return owner_ ? *owner_ : *this; }
    const ClientSocket& owner() const { return owner_ ? *owner_ : *this; }
    bool isMaster() const;

    void onConnect();
    void onData(runtime::DataEvent& event);
    void onClosed();
    void onError(const char* name, const char* state, runtime::Event& event);
    void onIoError(runtime::Event& event) { onError("ioErrorHandler: ", "ioError ", event); }
    void onSecurityError(runtime::Event& event) { onError("securityErrorHandler: ", "securityError ", event); }
    void setListening(bool fOn);

    void attach();
    void enterAccepted();
    void setState(std::string state);
    void setUnconnected();
    void tellLost();
    Ref<Message> readFrame(const std::string& text);
    static bool talksTooMuch(const Message& message);
    void deliver(Message& message);
    void deliverToListeners(Message& message, bool fAccepts);
    void noteReturn(MsgTag kind);

    std::string state_ = "launch";
    runtime::Weak<MessageHandler> handler_;
    std::string host_;
    int port_ = 0;
    std::string type_;
    bool fConnected_ = false;
    bool fJoins_ = false;      // the shared connection, as soon as that is accepted
    bool fTellLost_ = false;   // something may wait for an answer on this connection
    Ref<ClientSocket> owner_;  // of the shared connection; none when it is this one's own
};

}  // namespace zantalia
