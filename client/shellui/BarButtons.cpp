#include "client/shellui/BarButtons.h"

#include "client/core/helpers/SystemLink.h"
#include "client/shellui/SpriteBottomBar.h"

namespace zantalia {

using namespace runtime;

BarButton::BarButton(const std::string& art, Btncontrol::Function onClick) : ShapedButton(art, std::move(onClick)) {
    setName(art);
    setY((SpriteBottomBar::kHeight - childAt(0)->height()) / 2 + 1);
}

AddFriendsButton::AddFriendsButton()
    : BarButton("AddFriendsButton",
                Btncontrol::Function([](MouseEvent&) { SystemLink::navigateTo("profile/friends.invite"); })) {}

LiveHelpButton::LiveHelpButton(Btncontrol::Function onClick) : BarButton("LiveHelpButton", std::move(onClick)) {}

CameraButton::CameraButton(Btncontrol::Function onClick) : BarButton("CameraButton", std::move(onClick)) {}

}  // namespace zantalia
