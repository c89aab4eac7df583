#include "client/chat/ChatLog.h"

#include "client/chat/SpriteChatUI.h"
#include "client/core/localization/LString.h"
#include "client/shell/ShellPlayers.h"

namespace zantalia {

// Names are looked up now: later on their owners may have left, or be called otherwise.
void ChatLog::logChat(int fromUserID, int toUserID, const std::string& chat, const ChatType& type, int,
                      const Mark& mark) {
    std::string text = mark ? mark(chat) : chat;
    std::erase(text, '\x1B');  // marks of names
    std::string name = ShellPlayers::getPlayerName(fromUserID);
    if (type == ChatType::CHAT_WHISPER) {
        name = LS("shell.chat.whisper", name, ShellPlayers::getPlayerName(toUserID)).toString();
    }
    lines_.push_back(name.empty() ? text : name + ": " + text);
    if (lines_.size() > ChatLineList::kMaxLines) lines_.pop_front();
    view_->addLine(fromUserID, name, text, type);
}

std::string ChatLog::getLog() const {
    std::string log;
    for (const std::string& line : lines_) log += line + "\n";
    return log;
}

}  // namespace zantalia
