#pragma once
#include "client/gpu/ui/SpriteX.h"

namespace runtime {
class GpuTouchEvent;
}

namespace zantalia {

class Dropdown;
struct Dropvalue;
class Scrollbar;

// The open list of a dropdown, a row for each value. One that is longer than the screen scrolls, by finger and by its
// bar.
class SpriteDroplist : public SpriteX {
public:
    SpriteDroplist(Autocleaner* autocleaner, Txman& txman, Dropdown& dropdown);
    void rebuild();
    void dispose() override;

private:
    void addBackground(double width, double height);
    void addRow(const Dropvalue& dropvalue, double y);
    double heightAvailable() const;
    void addScrollbar(double heightView, double heightRows);
    void scrollRows();
    void onTouch(runtime::GpuTouchEvent& event);

    struct Drag {
        int touch;
        double yFrom, uScroll;
    };
    Dropdown* dropdown_;  // holds this
    Ref<runtime::GpuSprite> rows_;
    Ref<Scrollbar> scrollbar_;  // when it scrolls
    std::optional<Drag> drag_;
};

}  // namespace zantalia
