#include "client/shellui/BarButtons.h"

#include "client/core/web/SystemLink.h"
#include "client/menus/ShellToolTips.h"
#include "client/model/Pcache.h"
#include "client/shell/ShellConnection.h"
#include "client/shellui/ShellSaveCharacter.h"
#include "client/shellui/SpriteBottomBar.h"
#include "client/world/WorldClientInterface.h"

namespace zantalia {

using namespace runtime;

BarButton::BarButton(const std::string& art, Btncontrol::Function onClick) : ShapedButton(art, std::move(onClick)) {
    setName(art);
    setY((SpriteBottomBar::kHeight - childAt(0)->height()) / 2 + 1);
    ShellToolTips::register_(this, LS("shell.tip." + art), ToolTip::kAlignBotCenter, {width() / 2, 0});
}

void AddFriendsButton::meetSomebody(const std::string& link) {
    const Player* me = Pcache::playerMe();
    WorldCommands* world = ShellConnection::world();
    WorldClientInterface* room = world ? world->worldInterface() : nullptr;
    if (me && me->isGuest) return ShellSaveCharacter::save();  // nobody finds him again before that
    if (!me || !room || !room->introduceSomebody()) SystemLink::navigateTo(link);
}

AddFriendsButton::AddFriendsButton()
    : BarButton("AddFriendsButton", Btncontrol::Function([](MouseEvent&) { meetSomebody("profile/friends.invite"); })) {
}

OpenCloseButton::OpenCloseButton(Btncontrol::Function onClick, Ref<DisplayObject> window)
    : BarButton("OpenCloseButton", std::move(onClick)), window_(std::move(window)) {
    for (const char* change : {"addedToStage", "removedFromStage"}) {
        window_->listen(change, this, [this, fOpen = std::string_view(change) == "addedToStage"] {
            setLabelSuffix(fOpen ? "close" : "");
        });
    }
}

LiveHelpButton::LiveHelpButton(Btncontrol::Function onClick) : BarButton("LiveHelpButton", std::move(onClick)) {}

CameraButton::CameraButton(Btncontrol::Function onClick) : BarButton("CameraButton", std::move(onClick)) {}

}  // namespace zantalia
