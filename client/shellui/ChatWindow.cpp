#include "client/shellui/ChatWindow.h"

#include "client/boot/ComponentFactory.h"
#include "client/boot/Interface.h"
#include "client/model/Pcache.h"
#include "client/protocol/MyByteArray.h"

namespace zantalia {

using namespace runtime;

static std::string chatModuleAddress() { return Interface::cdnPathOffset() + "games/info/chatmodule"; }

ChatWindow::ChatWindow() : fFailed_(!ComponentFactory::isRegistered(chatModuleAddress())) {}

void ChatWindow::load(Loaded onLoaded) {
    loaded_ = std::move(onLoaded);
    if (fFailed_) return;
    ComponentFactory::createComponent(
        chatModuleAddress(), nullptr, {this, &ChatWindow::onLoaded}, nullptr,
        {this, [this] {
             fFailed_ = true;
             waiting_.clear();
         }});
}

void ChatWindow::unload() {
    display_.reset();
    module_ = nullptr;
    fReady_ = false;
    waiting_.clear();
}

void ChatWindow::onLoaded(const Ref<DisplayObject>& module) {
    module_ = dynamic_cast<IChatModule*>(module.get());
    fFailed_ = !module_;
    if (fFailed_) return waiting_.clear();
    display_ = module;
    loaded_();
    // The window can't tell the player's own lines from others before it knows him.
    Pcache::waitForPlayerMe({this, &ChatWindow::deliver});
}

void ChatWindow::handleMessage(Message& message) {
    if (fFailed_) return;
    if (fReady_) return module_->chatModuleHandleMessage(message);
    MyByteArray bytes;
    message.writeMessage(bytes);
    bytes.setPosition(0);
    auto copy = make<Message>();
    if (copy->readMessage(bytes)) waiting_.push_back(copy);
}

void ChatWindow::deliver() {
    fReady_ = module_;
    for (const Ref<Message>& message : std::exchange(waiting_, {})) {
        if (module_) module_->chatModuleHandleMessage(*message);
    }
}

}  // namespace zantalia
