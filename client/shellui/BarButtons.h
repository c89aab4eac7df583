#pragma once
#include "client/ui/TileButton.h"

namespace zantalia {

// The keys of the bottom bar. They stand in its middle.
class BarButton : public ShapedButton {
public:
    BarButton(const std::string& art, Btncontrol::Function onClick);
    double width() const override { return 36; }
};

class AddFriendsButton : public BarButton {
public:
    AddFriendsButton();
    // Introduces the nearest stranger; where nobody is, the link leads to who may be invited.
    static void meetSomebody(const std::string& link);
};

// Opens and closes a window above the bar.
class OpenCloseButton : public BarButton {
public:
    OpenCloseButton(Btncontrol::Function onClick, Ref<DisplayObject> window);

private:
    Ref<DisplayObject> window_;
};

// Asks for help: for new players.
class LiveHelpButton : public BarButton {
public:
    explicit LiveHelpButton(Btncontrol::Function onClick);
};

// The camera's; the shell's camera owns it.
class CameraButton : public BarButton {
public:
    explicit CameraButton(Btncontrol::Function onClick);
};

}  // namespace zantalia
