#pragma once
#include "client/model/CacheSystemInfo.h"
#include "client/model/GoldenKeyPrize.h"
#include "client/rooms/addons/AddOnBubble.h"
#include "client/rooms/addons/RoomAddOn.h"

namespace zantalia {

// A cellar below Gloaming Hill, with four chests. Whoever brings the key that belongs there opens one of them and sees
// what was in the others. Other keys open the door to the next cellar. Only residents may stay.
class Dungeon : public RoomAddOn {
public:
    Dungeon();
    ~Dungeon() override;

protected:
    void onStart() override;
    void onReveal() override;
    void onEntry(int userid) override;
    void onAction(const std::string& target) override;
    void onMessage(const Message& message) override;

private:
    struct Door;

    void onServerTime(ParamsEnsureSystemInfo* answer);
    void openDoor(const Door& door);
    void walkTo(const Door& door);
    void showChests();
    void onPrize(const ChestOpened& reply);
    void showPrize(const GoldenKeyPrize& prize, RoomObject& chest);
    void showOtherPrizes(const Ref<GoldenKeyPrize>& won);
    void showPrizeDialog(const GoldenKeyPrize& prize);
    void onClickNpc(runtime::Event& event);

    std::string name_;  // of the room: it tells whose cellar it is
    int npc_ = 0;
    const char* line_ = nullptr;  // of the one who lives here
    runtime::Weak<RoomObject> clicked_;
    bool fClaimed_ = false;
    Ref<AddOnBubble> bubble_;
    Ref<runtime::Sprite> won_;  // its picture, until that has loaded
};

}  // namespace zantalia
