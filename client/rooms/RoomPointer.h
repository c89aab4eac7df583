#pragma once
#include <string>

#include "runtime/EventDispatcher.h"

namespace runtime {
class Container;
class DisplayObject;
class MouseEvent;
class Timer;
}  // namespace runtime

namespace zantalia {

using runtime::Ref;

class Room;
class RoomObject;

// The pointer in a room: what it looks like over things and floor, and what a tap starts.
class RoomPointer : public runtime::Shared {
public:
    RoomPointer(Room& room, runtime::Container& ui);
    ~RoomPointer() override;

    void start();
    void watch(RoomObject& object);  // shows a cursor that it changes under the pointer
    void unwatch(RoomObject& object);
    void destroy();

private:
    void setListening(runtime::EventDispatcher& to, bool fOn);
    void onOver(runtime::MouseEvent& event);
    void onOut(runtime::MouseEvent& event);
    void onMove(runtime::MouseEvent& event);
    void onClick(runtime::MouseEvent& event);
    void onCursorUpdate(runtime::Event& event);
    void updateWalkCursor();
    void showCursor(const std::string& name);  // empty: the device's
    RoomObject* objectOf(runtime::DisplayObject* target) const;

    Room* room_;
    runtime::Container& ui_;
    Ref<runtime::Timer> timer_;
    bool fSet_ = false;
};

}  // namespace zantalia
