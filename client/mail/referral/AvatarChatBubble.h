#pragma once
#include "client/ui/DialogBase2.h"

namespace zantalia {

// What the postman says, perhaps with a picture before it.
class AvatarChatBubble : public runtime::Sprite {
public:
    static constexpr int WIDTH = 185, PADDING = 5, MINHEIGHT = 50;
    void show(const std::string& sttext, const Ref<runtime::DisplayObject>& dob = nullptr);
};

// Friends may not know the name that the player has here.
class DialogGetNameIRL : public DialogBase2 {
public:
    explicit DialogGetNameIRL(const runtime::Callback<void(const std::string& name)>& onNameReceived);

private:
    void onContinue();

    const runtime::Callback<void(const std::string& name)> received_;
    Ref<LocaleTextField> name_;
};

}  // namespace zantalia
