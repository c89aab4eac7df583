#pragma once
#include "client/boot/Component.h"
#include "client/boot/Startup.h"
#include "client/core/localization/LString.h"
#include "client/protocol/InfoMessageHandler.h"
#include "runtime/Clip.h"

namespace zantalia {

// Takes the shell's place while there is none: connects the player, says so, and lets him sign out.
class ConnectedPage : public runtime::Sprite, public IComponentParams, public IShellPreloader {
public:
    bool initComponent(const Ref<NamedValues>& params) override;
    void restart() override;

private:
    void say(const FString& text);
    void onAccepted();
    void onClose();

    Ref<runtime::Clip> art_;
    Ref<InfoMessageHandler> handler_;
    Ref<Startup> startup_;
    bool fAccepted_ = false;
};

}  // namespace zantalia
