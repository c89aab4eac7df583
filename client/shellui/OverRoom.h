#pragma once
#include <optional>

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
    // What lies at a point over the room. Each who stands there says what of it he keeps off.
    enum Ground : unsigned {
        Free = 0,
        Door = 1,      // or what else people press in the room
        Needed = 2,    // the buttons of a game that fills the room; words, while one answers on a phone
        Chat = 4,      // its window
        Window = 8,    // or a menu, or the picture on the way to another room
        Buttons = 16,  // of those
    };
    static constexpr unsigned kWindows = Window | Buttons, kAnything = Door | Needed | Chat | kWindows;
    static constexpr unsigned kUsed = Needed | Chat | Buttons;  // where he plays, writes or chooses

    class Search;

    void look();  // some times a second
    bool isRoomSeen() const;
    Ground at(runtime::Point point) const;
    bool isSaid(runtime::Point point) const;
    bool hides(const runtime::Rect& box, int userid) const;
    void placeColumns();
    void place(runtime::DisplayObject& column, runtime::Point usual) const;
    void placeWhispers(bool fAnew, bool fDue);
    void placeNotices();
    std::optional<double> placeInRow(const Search& search, const runtime::Rect& last) const;
    void placeOffer();
    void placeMeter();
    void restMoves();

    ShellUIBase& screen_;
    Ref<runtime::Timer> timer_;
    bool fSeen_ = false;  // the room, when the columns were placed
    double columnsPlaced_ = 0, rowSearched_ = 0;
};

}  // namespace zantalia
