#pragma once
#include <functional>
#include <vector>

#include "client/chat/IChatModule.h"
#include "runtime/DisplayObject.h"

namespace zantalia {

using runtime::Ref;

// The place of the chat window module: loads it, and keeps for it what comes before it is ready.
class ChatWindow : public runtime::Shared {
public:
    using Loaded = runtime::Callback<void()>;
    ChatWindow();

    // Without such a module the chat bar stays the place to type.
    void load(Loaded onLoaded);
    void unload();
    // What has to wait is copied: the shell changes the message later on.
    void handleMessage(Message& message);
    IChatModule* module() const { return module_; }  // none before it has loaded
    const Ref<runtime::DisplayObject>& display() const { return display_; }

private:
    void onLoaded(const Ref<runtime::DisplayObject>& module);
    void deliver();

    Loaded loaded_;
    Ref<runtime::DisplayObject> display_;
    IChatModule* module_ = nullptr;
    bool fFailed_, fReady_ = false;
    std::vector<Ref<Message>> waiting_;
};

}  // namespace zantalia
