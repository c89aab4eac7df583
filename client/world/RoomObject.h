#pragma once
#include <map>
#include <string>
#include <vector>

#include "client/world/IDepth.h"
#include "runtime/Bitmap.h"
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Point;
using runtime::Ref;

class ImageLoadHelper;
class RoomActionDefinition;

// Anything a room draws beside the people. It loads its pictures, clips or module, and knows its layer, its cursors and
// the room actions that it triggers. Raises "complete" and "cursorUpdate".
class RoomObject : public runtime::Sprite, public IDepth {
public:
    using DisplayObject = runtime::DisplayObject;
    using Actions = std::vector<Ref<RoomActionDefinition>>;

    static constexpr char CURSOR_UPDATE[] = "cursorUpdate";
    static constexpr int SORTED_LAYER = 50;  // among the people; below: behind them, above: in front
    static constexpr int UI_LAYER = 2147483647;
    static constexpr int NO_LAYER = -2147483647;
    enum Kind { kTypeNormal = 0, kTypeSequence = 2 };

    explicit RoomObject(double scale = 1, int kind = kTypeNormal);
    ~RoomObject() override;

    static void stopClip(DisplayObject* object);
    static void playClip(DisplayObject* object);

    // Loads the same files; shares the actions.
    virtual Ref<RoomObject> clone() const;
    virtual void add(const Ref<DisplayObject>& object);
    void remove(DisplayObject* object);
    virtual void destroy();

    // One after another. Clips stop at `stopFrame`; 0 lets them play.
    const Ref<ImageLoadHelper>& loadAssets(std::vector<std::string> urls, int stopFrame = 0);
    void loadComponent(const std::string& url, int stopFrame = 0);
    double getProgress() const { return progress_; }  // 1 once everything stands in its place
    const std::vector<std::string>& getURLs() const { return urls_; }
    virtual bool isFrom(std::string_view part) const;  // of the address of one of its files
    void setStopFrame(int frame) { stopFrame_ = frame; }

    void gotoAnimationFrame(int frame, bool fStopChildren = false);
    virtual void playAnimation(bool fReverse = false, bool fLoop = false, int startFrame = 0);
    virtual void stopAnimation(int frame = 0);
    bool isAnimating() const { return fAnimating_; }
    // A looping animation rests while it is off the screen.
    void updateAnimation();
    bool isOnScreen() const;

    // After every change of place or camera.
    virtual void update() {}
    void setScreenPosition(int x, int y);
    void enableCamera();
    void disableCamera();

    // Of what it holds; its own scale is the camera's affair.
    virtual double getScale() const { return scale_; }
    virtual void setScale(double scale);
    int getLayer() const { return layer_; }
    void setLayer(int layer) { layer_ = layer; }
    int compareLayer(const RoomObject& other) const { return (layer_ > other.layer_) - (layer_ < other.layer_); }
    double getDepth() const override { return 0; }

    const std::string& getCursor(bool fShift = false) const { return fShift ? shiftCursor_ : cursor_; }
    void setCursor(const std::string& cursor);  // empty: none
    void setShiftCursor(const std::string& cursor);

    void addAction(const Ref<RoomActionDefinition>& definition);
    const Actions& getActions(const std::string& trigger) const;  // "click", "mouseOver" ...
    bool hasActions() const { return bool(actions_); }

    // Shows the piece of the source that lies under it, cut to its own shape.
    void makeOverlayFromMask(const DisplayObject& source);
    virtual std::string toString() const { return "[RoomObject " + name() + "]"; }

protected:
    virtual void onLoadAsset(ImageLoadHelper&, int /*index*/, const Ref<DisplayObject>& /*content*/) {}
    virtual void onLoadComplete();
    virtual bool startAnimation(DisplayObject* object, bool fReverse, bool fLoop, int startFrame);
    virtual bool stopAnimation2(DisplayObject* object, int frame);
    bool ownHit(Point local) const override;
    void setAnimating(bool fAnimating, bool fLoop = false, bool fReverse = false);
    // Without its clear borders.
    Ref<runtime::Bitmap> trimBitmap(std::shared_ptr<runtime::Pixels> pixels) const;

private:
    void onProgress();
    void onCameraChange();
    void place(const Ref<DisplayObject>& content);
    void copyTo(RoomObject& copy) const;
    friend class RoomObject3D;

    int layer_ = 0;
    double scale_;
    int kind_;
    double progress_ = 0;
    int stopFrame_ = 0;
    bool fAnimating_ = false, fLooping_ = false, fReverse_ = false;
    std::string cursor_, shiftCursor_;
    std::shared_ptr<std::map<std::string, Actions>> actions_;
    Ref<ImageLoadHelper> loader_;
    std::vector<std::string> urls_;
    std::vector<Ref<DisplayObject>> components_;
};

}  // namespace zantalia
