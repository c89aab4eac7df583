#pragma once
#include <string>

#include "client/protocol/ServerLine.h"
#include "runtime/EventDispatcher.h"

namespace zantalia {

class ClientSocket;

// Base of everything that talks to the game server: it receives each message of its connection and sends its own.
class MessageHandler : public runtime::EventDispatcher, public ServerLine {
public:
    // Whether a closed connection may be opened again by itself. The shell sets it by the place the player is in.
    static inline bool fAllowAutoReconnect = false;

    ~MessageHandler() override;
    // Without a connection: refuses all.
    static MessageHandler& nobody();

    ClientSocket* getSocket() const { return socket_.get(); }
    void setSocket(Ref<ClientSocket> socket);
    // Hears and says things on the player's own connection, if there is one, until it closes.
    void joinLine();
    void close();
    void setNextMessageHandler(MessageHandler* handler) { nextMessageHandler_ = handler; }
    const std::string& getType() const { return type_; }

    // Whether this handler consumed the message. Handlers ask their base first and stop when it did.
    virtual bool receivedMessage(Message& message);
    // A message went out on the connection this handler owns, whoever sent it.
    virtual void sentMessage(Message&) {}
    virtual void onClose();
    // Only one handler of a class listens on the shared connection, unless it says so here.
    virtual bool fSeveral() const { return false; }

    const std::string& getLastError() const { return lastError_; }
    void clearLastError() { lastError_.clear(); }
    void setLastError(std::string text) { lastError_ = std::move(text); }

    using ServerLine::keep, ServerLine::send, ServerLine::report;
    void keep(Message& deed) override;
    [[nodiscard]] bool send(Message& deed) override;
    void report(Message& news) override;
    [[nodiscard]] bool canSend() const override;

    // Whether this can go out now: the server has accepted the player, and in the town he has his room.
    virtual bool hasWay(const Message& message) const;

    // For questions that wait for the connection.
    bool sendQuestion(Message& question) { return sendMessage(question); }

    // Tells the server how long something took. No answer comes.
    void sendLogMessage(std::string_view text, std::string_view statType, std::int32_t timingVal);

protected:
    explicit MessageHandler(Ref<ClientSocket> socket = nullptr);

    static Ref<Message> createMessage(MsgTag type, int sender = 0) { return Message::makeMessage(type, sender); }
    // True when there is a next handler, whatever it made of the message.
    bool passToNextHandler(Message& message);
    // False when the message could not go out; it is dropped then.
    virtual bool sendMessage(Message& message);
    // Until there is a way again. What goes out on the player's own connection waits in the shell.
    virtual void hold(Message& deed);
    // For what changes nothing: asked again when the connection is lost before the answer, which is of the same kind,
    // and this handler still there.
    void ask(Message& question);
    template <class Record = Nothing>
    void ask(MsgTag kind, const Record& record = {}, int source = 0) {
        ask(*messageWith(kind, record, source));
    }

    std::string type_ = "info";  // the kind of connection, or "town"
    bool showAlertOnDisconnect_ = false;

private:
    Ref<ClientSocket> socket_;
    runtime::Weak<MessageHandler> nextMessageHandler_;
    std::string lastError_;
};

}  // namespace zantalia
