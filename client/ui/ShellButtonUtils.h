#pragma once
#include <functional>

#include "client/ui/ButtonUtils.h"

namespace zantalia {

// Shows one of three objects, as the pointer says, or one that is held.
class ShellButtonBase : public runtime::Sprite {
public:
    static constexpr char ST_STATE_UP[] = "up", ST_STATE_OVER[] = "over", ST_STATE_DOWN[] = "down";
    ShellButtonBase(Ref<DisplayObject> up, Ref<DisplayObject> over, Ref<DisplayObject> down = nullptr);

    void setState(std::string_view state);
    void holdState(std::string_view state);  // none: lets go
    void setWidth(double width) override;
    void setHeight(double height) override;

private:
    Ref<DisplayObject> up_, over_, down_;
    bool fHeld_ = false;
};

// The shell's small buttons.
class ShellButtonUtils {
public:
    using DisplayObject = runtime::DisplayObject;
    // Makes a fresh picture at every call.
    using ImageSource = std::function<Ref<DisplayObject>()>;
    static ImageSource art(const std::string& name);  // a name of the art library

    // Into the holder of each look.
    static void setButtonImage(ArtButton& button, const ImageSource& image, double scale = 1);
    static Ref<ShellButtonBase> makeExpanderButton();
    static Ref<ShellButtonBase> makeGroupBreakButton();
    static Ref<runtime::Sprite> makeArrowButton(int width, int height);  // points up
    static Ref<runtime::Sprite> makeActionButton(const Ref<DisplayObject>& icon = nullptr);
    static Ref<ArtButton> makeMiniProfileButton(const ImageSource& image = nullptr, double scale = 1);
    static Ref<runtime::Sprite> makeMovesButton(const Ref<DisplayObject>& icon);
    static void holdState(runtime::DisplayObject* sprite, std::string_view state);
};

}  // namespace zantalia
