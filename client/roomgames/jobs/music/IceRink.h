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
    void forget(int userid) { m_skaters.erase(userid); }
    void end();

private:
    bool isOnIce(const Position& at) const;
    void onFrame();
    void onClick(runtime::MouseEvent& event);
    bool drinkCocoa();

    JobRoom& m_room;
    std::vector<RoomSpot> m_ice;
    std::set<int> m_skaters;
    Ref<AddOnBubble> m_robotChatBubble;
    int m_line = 0;
};

}  // namespace zantalia
