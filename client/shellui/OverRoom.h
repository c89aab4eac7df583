#pragma once
#include "runtime/DisplayObject.h"
#include "runtime/Timer.h"

namespace zantalia {

using runtime::Ref;

class ShellUIBase;

// Who may stand over the room, where and when. What comes by itself has one place each: notices at the upper right, the
// small offer at the lower right. There it keeps off panels, buttons and doors, and it waits while a window is open or
// the room isn't seen, as when somebody calls. What stands at the left edge (EdgeColumn) makes way for them, too. The
// meter, which sticks out of the bar, hides where a window reaches down to it, and the player's moves rest: nobody
// dances or throws unseen.
class OverRoom : public runtime::Shared {
public:
    explicit OverRoom(ShellUIBase& screen);
    bool isRoomSeen() const;

private:
    enum class Ground {
        Free,
        Taken,    // by something in the room that people press
        Played,   // by the buttons of a game that fills the room
        Chat,     // by the chat's window
        Covered,  // by a window, a menu, or the picture on the way to another room
    };

    void look();                                                                 // some times a second
    Ground at(const runtime::Rect& box, Ground enough = Ground::Covered) const;  // looks no further then
    Ground below(runtime::Point top, double height, Ground enough = Ground::Covered) const;
    Ground at(runtime::Point point) const;
    void placeColumns();
    void place(runtime::DisplayObject& column, runtime::Point usual) const;
    void placeWhispers(bool fAnew, bool fDue);
    void placeNotices();
    void placeOffer();
    void placeMeter();
    void restMoves();

    ShellUIBase& screen_;
    Ref<runtime::Timer> timer_;
    double columnsPlaced_ = 0;  // when; 0 while the room isn't seen
    double rowSearched_ = 0;
};

}  // namespace zantalia
