#pragma once
#include "client/model/UserEvent.h"
#include "client/rooms/addons/RoomAddOn.h"
#include "runtime/TextField.h"

namespace zantalia {

class SpriteButton;

// What a talk is about, with the answers to its question, each in its colour.
class SpriteChatRoomUI : public runtime::Sprite {
public:
    SpriteChatRoomUI(const UserEvent& event, double width);

private:
    double addLine(const FString& text, const runtime::TextFormat& format, double x, double y, double width);
    double addAnswers(const std::vector<UserEvent::Answer>& answers, double y);

    const double width_;
};

// The Salon, the room of a talk that somebody gives. Who comes without one goes on at once.
class ChatRoom : public RoomAddOn {
protected:
    void onReveal() override;
    void onMyEntry() override;
    void onMyExit() override;

private:
    void onUserEventManageReply(SretvalUserEventManage* reply);
    void buildUI(const UserEvent& event);
    void stayInPlace();
    void show();

    bool fRevealed_ = false;
    Ref<SpriteChatRoomUI> panel_;
    Ref<SpriteButton> change_, exit_;
};

}  // namespace zantalia
