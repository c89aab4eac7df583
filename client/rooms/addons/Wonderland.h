#pragma once
#include "client/core/localization/LString.h"
#include "client/model/RoomMessages.h"
#include "client/rooms/addons/RoomAddOn.h"

namespace zantalia {

class ChatBubble;
class Lift;
class MysteryStore;
class WorldEvent;

// Mossbell Meadow: a lift up to the terrace, and a shop that is open one day a week. On the other days a bird digs for
// it and tells how long that takes.
class Wonderland : public RoomAddOn {
public:
    Wonderland();
    ~Wonderland() override;

protected:
    void onStart() override;
    void onMyEntry() override;
    void onExit(int userid) override;
    void onMyExit() override;
    void onAction(const std::string& target) override;
    void onMessage(const Message& message) override;

private:
    void onEcho(int userid, const std::string& text);
    void onMove(const MoveNews& move);
    void onWalkStop(WorldEvent& event);
    void askForHours();
    void onHours(int minutes);

    void wakeBird();
    void dig();
    void onClickBird(runtime::Event& event);
    FString nextLine();
    void say(const FString& text);

    Ref<Lift> lift_;
    std::vector<int> strollers_;  // who came to another floor without the lift's actions
    Ref<MysteryStore> store_;
    runtime::Weak<RoomObject> bird_;
    Ref<ChatBubble> bubble_;
    double opens_ = 0;  // on the program's clock
    int line_ = 0;
};

}  // namespace zantalia
