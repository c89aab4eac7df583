#pragma once
#include <string>

#include "client/protocol/Message.h"

namespace zantalia {

class MessageHandler;

// What message handlers ask and read the answers of themselves. Each question is kept until an answer of its kind has
// come, and asked again when the connection was lost before, in order, while its handler is there.
namespace Questions {

void ask(MessageHandler& asker, Message& question);

// The connections call these.
void answered(const std::string& connectionType, const Message& message);
void lost(const std::string& connectionType);
void connected(const std::string& connectionType);

}  // namespace Questions
}  // namespace zantalia
