#pragma once
#include <deque>
#include <functional>
#include <string>

#include "client/chat/ChatType.h"
#include "runtime/Ref.h"

namespace zantalia {

using runtime::Ref;
class SpriteChatUI;

// What was said since the player came, as many of the newest lines as the window shows.
class ChatLog : public runtime::Shared {
public:
    // May change a line on its way into the log.
    using Mark = std::function<std::string(const std::string& chat)>;

    explicit ChatLog(Ref<SpriteChatUI> view) : view_(std::move(view)) {}

    void logChat(int fromUserID, int toUserID, const std::string& chat, const ChatType& type, int category = 0,
                 const Mark& mark = nullptr);
    std::string getLog() const;  // a line each

private:
    Ref<SpriteChatUI> view_;
    std::deque<std::string> lines_;
};

}  // namespace zantalia
