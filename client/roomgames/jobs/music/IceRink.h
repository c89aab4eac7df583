#pragma once
#include <set>

#include "client/roomgames/jobs/JobRoom.h"

namespace zantalia {

class AddOnBubble;

// The lounge's ice. Whoever wears skates may go there, and is fast; a robot stops all others.
class IceRink : public runtime::Sprite {
public:
    explicit IceRink(JobRoom& room);
    ~IceRink() override;

    void checkWearingSkates(int userid);
    void forget(int userid) { skaters_.erase(userid); }
    void end();

private:
    bool isOnIce(const Position& at) const;
    void onFrame();
    void onClick(runtime::MouseEvent& event);
    bool drinkCocoa();

    JobRoom& room_;
    std::vector<RoomSpot> ice_;
    std::set<int> skaters_;
    Ref<AddOnBubble> robotChatBubble_;
    int line_ = 0;
};

}  // namespace zantalia
