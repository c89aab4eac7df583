#pragma once
#include "client/core/time/EnterFrameHelper.h"
#include "client/rooms/addons/RoomAddOn.h"
#include "runtime/InputEvents.h"

namespace zantalia {

class LayerSelect;

// The Long Look, the view through a telescope: a large picture behind a round hole, which arrows and the pointer move,
// with spots that tell what one sees. There may be several pictures. Whoever closes it stands in the room, where the
// window opens it again.
class SkyScope : public RoomAddOn {
public:
    SkyScope();
    ~SkyScope() override;

protected:
    void onStart() override;
    void onMyExit() override;
    void onAction(const std::string& target) override;

private:
    enum class Side { None, Left, Right, Up, Down };

    void buildView();
    void addArrow(Side side, double x, double y, double rotation);
    void showLayer(int layer);
    void onPicture(int layer, const Ref<DisplayObject>& picture);
    void onFrame();
    void pull(runtime::Point to);
    void onDrag(runtime::MouseEvent& press);
    void onMove(runtime::MouseEvent& event);
    runtime::Point reach() const;

    runtime::Xml description_;
    int layer_ = 0;
    Ref<runtime::Sprite> scope_;  // all that is closed together
    Ref<runtime::Sprite> map_;    // moves behind the hole
    Ref<runtime::Sprite> notes_;  // of the spots, over the frame
    Side side_ = Side::None;
    runtime::Point grabbed_;
};

}  // namespace zantalia
