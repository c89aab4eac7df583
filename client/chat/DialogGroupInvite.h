#pragma once
#include "client/chat/WorldChatBubble.h"
#include "client/core/localization/LString.h"

namespace zantalia {

// The question in a bubble whether the player comes along with somebody's group.
class DialogGroupInvite : public runtime::Shared {
public:
    explicit DialogGroupInvite(WorldChatBubble::Answer answer) : answer_(std::move(answer)) {}
    void show(const Ref<GroupInvite>& invite, ChatBubble& bubble);
    Ref<GroupInvite> takeBack();  // none when there was an answer

    // Whoever has asked is out of sight, his question stays: over his picture on the friends bar, or in a box.
    static void askFromElsewhere(const Ref<GroupInvite>& open);
    static LString questionOf(const GroupInvite& invite, const std::string& name);
    // A question with Yes and No, answered by "button:yes" and "button:no", or closed.
    static void ask(ChatBubble& bubble, const std::string& question, const runtime::Callback<void()>& closed = nullptr);

private:
    void onAnswer(runtime::Event& event);
    void answer(bool fYes);

    WorldChatBubble::Answer answer_;
    Ref<GroupInvite> invite_;
    runtime::Weak<ChatBubble> bubble_;
};

}  // namespace zantalia
