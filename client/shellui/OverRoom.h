#pragma once
#include "runtime/DisplayObject.h"
#include "runtime/Timer.h"

namespace zantalia {

using runtime::Ref;

class ShellUIBase;

// Who may stand over the room, where and when. What comes by itself has one place each: notices at the upper right, the
// small offer at the lower right. There it keeps off panels, buttons and doors, and it waits while a window is open, a
// game needs the whole screen or the room isn't seen, as when somebody calls. What stands at the left edge (EdgeColumn)
// makes way for them, too. What friends say stands above the bar, also before a window, and beside all buttons. The
// meter, which sticks out of the bar, hides where a window reaches down to it, and the player's moves rest: nobody
// dances or throws unseen.
class OverRoom : public runtime::Shared {
public:
    explicit OverRoom(ShellUIBase& screen);
    bool isRoomFree() const;  // it is seen, and no game needs the whole screen

private:
    enum class Ground {
        Free,
        Taken,    // by something in the room that people press
        Played,   // by the buttons of a game that fills the room, or by words, while one answers on a phone
        Chat,     // by the chat's window
        Covered,  // by a window, a menu, or the picture on the way to another room
        Pressed,  // by their buttons
    };

    void look();  // some times a second
    bool isRoomSeen() const;
    Ground at(const runtime::Rect& box, Ground enough = Ground::Covered) const;  // looks no further then
    Ground at(runtime::Point point) const;
    bool isSaid(runtime::Point point) const;
    bool isUsed(const runtime::Rect& box) const;
    bool hides(const runtime::Rect& box, int user) const;
    void placeColumns();
    void place(runtime::DisplayObject& column, runtime::Point usual) const;
    void placeWhispers(bool fAnew, bool fDue);
    void placeNotices();
    void placeOffer();
    void placeMeter();
    void restMoves();

    ShellUIBase& screen_;
    Ref<runtime::Timer> timer_;
    bool fSeen_ = false;  // the room, when the columns were placed
    double columnsPlaced_ = 0, rowSearched_ = 0;
};

}  // namespace zantalia
