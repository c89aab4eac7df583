#pragma once
#include "client/core/audio/Ksound.h"
#include "client/core/time/Delayer.h"
#include "client/core/tweening/ValueTween.h"
#include "client/quests/IQuestHintDisplay.h"
#include "client/shellui/BarButtons.h"
#include "client/ui/InHand.h"

namespace runtime {
class Bitmap;
}

namespace zantalia {

class Shell;

// Takes pictures of the screen: the player moves a frame about and lets go where the picture is. They wait in the photo
// cache until he puts them into his album.
class ShellCamera : public runtime::Sprite, public IQuestHintDisplay {
public:
    static constexpr double kPictureWidth = 384, kPictureHeight = 288, kPictureFrameWidth = 4, kPictureScale = 1.65;

    explicit ShellCamera(Shell& shell);
    ~ShellCamera() override;

    void enable(bool fOn) { fEnabled_ = fOn; }
    bool isEnabled() const { return fEnabled_; }
    const Ref<CameraButton>& getButton() const { return button_; }
    void onClickCamera();
    bool isActive() const { return viewer_->parent(); }
    // False when there is none: the camera is off, or it failed.
    bool capturePicture(const runtime::Rect& part);
    bool placeHint(const Ref<DisplayObject>& hint, const std::string& text) override;

private:
    void activate();
    void deactivate();
    void aim(runtime::Point at);
    void onTakePicture();
    void drawViewer(double width, double height, bool fBlink = false);
    Ref<runtime::Bitmap> develop(const runtime::Rect& part) const;
    void blink(const runtime::Rect& part);
    void shrink(double value);
    void showMessage(const char* titleKey, const char* messageKey);

    Shell& shell_;
    Ref<CameraButton> button_;
    Ref<runtime::Sprite> viewer_;
    Ref<InHand> hand_;
    Ref<Ksound> sound_;
    Ref<DisplayObject> mark_;  // in the corner of each picture
    Ref<Cancellable> flash_;   // of the last picture, before it flies
    Ref<ValueTween> shrink_;
    runtime::Point start_;  // of the last picture
    bool fEnabled_ = false;
};

}  // namespace zantalia
