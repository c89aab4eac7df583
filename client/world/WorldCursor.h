#pragma once
#include <map>
#include <set>
#include <string>

#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

// The pointer's picture, by name; the device draws it. Where nobody has a pointer this does nothing.
class WorldCursor : public runtime::Shared {
public:
    static constexpr char ST_CURSOR[] = "cursor";
    static constexpr char ST_CURSOR_IBEAM[] = "ibeam";
    static constexpr char ST_CURSOR_HAND[] = "hand";
    static constexpr char ST_CURSOR_ARROW[] = "arrow";
    static constexpr char ST_CURSOR_BUTTON[] = "button";
    static constexpr char ST_CURSOR_AUTO[] = "auto";
    static constexpr char ST_CURSOR_DOOR[] = "door";
    static constexpr char ST_CURSOR_BLUE_HAND[] = "bluehand";
    static constexpr char ST_CURSOR_CONTROLLER[] = "controller";
    static constexpr char ST_CURSOR_WRENCH[] = "wrench";
    static constexpr char ST_CURSOR_POINTER[] = "pointer";
    static constexpr char ST_CURSOR_COFFEECUP[] = "coffeecup";
    static constexpr char ST_CURSOR_WAITER[] = "waiter";
    static constexpr char ST_CURSOR_CHAIR[] = "chair";
    static constexpr char ST_CURSOR_RESIZE[] = "resize";
    static constexpr char ST_CURSOR_RESIZE_VERTICAL[] = "resize";
    static constexpr char ST_CURSOR_RESIZE_HORIZONTAL[] = "hresize";
    static constexpr char ST_CURSOR_RESIZE_DIAGONAL[] = "dresize";
    static constexpr char ST_CURSOR_MUSIC[] = "music";
    static constexpr char ST_CURSOR_NO_WALK[] = "nowalk";
    static constexpr char ST_CURSOR_PHONE[] = "phone";
    static constexpr char ST_CURSOR_H_SCROLL[] = "hscroll";

    static void init();
    static WorldCursor* getInstance();  // none before init
    static Ref<runtime::Sprite> makeResizeCursor();
    static void reset();

    // The given one, else the current one. A name without a picture hides it.
    void show(const std::string& name = {});
    void hide();  // back to the device's own
    void setCustomCursor(const Ref<runtime::DisplayObject>& picture, const std::string& name);
    const std::string& getCurrentCursor() const { return current_; }  // empty: hidden
    // Whatever is asked for, the present one stays.
    void freeze(bool fFreeze) { override_ = fFreeze ? current_ : ""; }

private:
    runtime::DisplayObject* picture(const std::string& name);

    std::string current_, override_;
    std::map<std::string, Ref<runtime::DisplayObject>> pictures_;
    std::set<std::string> registered_;  // with the device
};

}  // namespace zantalia
