#pragma once
#include "client/rooms/addons/RoomAddOn.h"

namespace zantalia {

// The sign in The Playhouse: a tap on a category leads to its stage. Inside a theatre it only moves under the pointer.
class SideshowSelect : public RoomAddOn {
protected:
    void onStart() override;

private:
    void setText(DisplayObject* art, const std::string& field, const char* font, double size, const FString& text);
    void prepareButton(int number);
    void choose(int number);
    void animate(bool fMoves);

    Ref<DisplayObject> sign_;
};

}  // namespace zantalia
