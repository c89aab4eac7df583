#include "client/protocol/MessageLog.h"

#include <cstdio>
#include <deque>

#include "client/diag/Output.h"
#include "client/protocol/Message.h"
#include "runtime/Clock.h"

namespace zantalia {

namespace {

constexpr std::size_t kKeptMessages = 500;

struct LoggedMessage {
    double time;
    MessageLog::Way way;
    std::string connection;
    Ref<Message> message;
};

std::deque<LoggedMessage>& loggedMessages() {
    static std::deque<LoggedMessage> messages;
    return messages;
}

// A line for each body, with the names of all tags.
std::string describe(const MessageBody& body, const std::string& name, const std::string& indent = "") {
    std::string text = name;
    for (const MessageField& field : body.getFields()) {
        text += " " + field.tag.toDebugString() + "=" + field.valueText();
    }
    text += "\n";
    const std::string inner = indent + "    ";
    for (const MessageBody* child : body.children()) {
        text += inner + describe(*child, child->getTag().toDebugString(), inner);
    }
    return text;
}

}  // namespace

void MessageLog::add(Way way, const std::string& connection, Message& message) {
    std::deque<LoggedMessage>& all = loggedMessages();
    all.push_back({runtime::Clock::now(), way, connection, Ref<Message>(&message)});
    if (all.size() > kKeptMessages) all.pop_front();
}

std::string MessageLog::text() {
    std::string text;
    for (const LoggedMessage& m : loggedMessages()) {
        char time[32];
        std::snprintf(time, sizeof(time), "%9.3f s ", m.time / 1000);
        text += time + std::string(m.way == Way::Sent ? "to " : "from ") + m.connection + ": " +
                describe(m.message->getBody(), m.message->getTag().toDebugString());
    }
    return Output::withoutSecrets(std::move(text));
}

void MessageLog::clear() { loggedMessages().clear(); }

}  // namespace zantalia
