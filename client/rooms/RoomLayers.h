#pragma once
#include <vector>

#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

class Dusk;
class RoomObject;

// In which order a room draws what it holds: things behind the people, shadows, people among
// things, the dusk beside the stage, names and words, things in front.
class RoomLayers {
public:
    explicit RoomLayers(runtime::Container& room);

    runtime::Container& sorted() const { return *sorted_; }
    runtime::Container& shadows() const { return *shadows_; }
    Dusk& dusk() const { return *dusk_; }
    // Above all that stands about, below cards and dialogs.
    runtime::Container& names() const { return *names_; }
    runtime::Container& bubbles() const { return *bubbles_; }
    runtime::Container& ui() const { return *ui_; }  // above the room; neither scrolls nor zooms with it
    void setGridDrawing(const Ref<runtime::Sprite>& drawing);

    void place(const Ref<RoomObject>& object);  // by its layer
    void restack();
    void sortByDepth();
    void destroy();

    std::vector<RoomObject*> objects() const;  // of the room, then of the sorted ones

private:
    runtime::Container& room_;
    Ref<runtime::Sprite> sorted_, shadows_, names_, bubbles_, ui_, grid_;
    Ref<Dusk> dusk_;
};

}  // namespace zantalia
