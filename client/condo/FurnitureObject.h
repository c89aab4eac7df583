#pragma once
#include <optional>
#include <vector>

#include "client/condo/BoundingBox.h"
#include "client/condo/FurnitureFrame.h"
#include "client/condo/IFurnitureObject.h"
#include "client/core/localization/LString.h"
#include "client/world/RoomObject3D.h"

namespace runtime {
class Timer;
}

namespace zantalia {

class ValueTween;

// One piece of furniture as it stands in a room: drawn from up to eight sides, with a solid box, perhaps with something
// that it does. Raises "complete" when its pictures are there. Make it with create(): what it is stands in the item's
// description, which each class reads for itself.
class FurnitureObject : public RoomObject3D, public IFurnitureObject {
public:
    enum Placement {
        kStackNone,
        kStackTop,     // may stand on a carrier
        kStackBottom,  // a carrier, such as a table
        kStackTopOrBottom,
        kStackWall,
        kDoor,
    };
    enum View {
        kViewFront,
        kViewFrontRight,
        kViewRight,
        kViewBackRight,
        kViewBack,
        kViewbackLeft,
        kViewLeft,
        kViewFrontLeft,
        kNumViews
    };
    static constexpr int kAllViews = -1;
    // How much larger than the drawings things are in a room, unless the description says more.
    static constexpr double kScale = 3;

    template <class T>
    static Ref<T> create(const std::string& url, const runtime::Xml& description, int view = kAllViews,
                         const Ref<WorldClientInterface>& world = nullptr) {
        auto object = runtime::make<T>(url);
        object->readFromXML(description, world);
        static_cast<FurnitureObject&>(*object).start(view);
        return object;
    }
    explicit FurnitureObject(std::string url);
    ~FurnitureObject() override;

    virtual void readFromXML(const runtime::Xml& description, const Ref<WorldClientInterface>& world);
    void destroy() override;
    const std::string& getURL() const override { return url_; }
    bool isFrom(std::string_view part) const override { return url_.find(part) != std::string::npos; }
    std::string toString() const override { return "[FurnitureObject url: " + url_ + "]"; }

    // --- where it stands ---
    void setPosition(const Position& position) override;
    using RoomObject3D::setPosition;
    void moveTo(double c);     // falls or rises there
    void endMove();            // where it is
    Position getGoal() const;  // its place once it has fallen
    void project(const Camera3D& camera) override;
    double getDepth() const override;
    virtual int getHeight();
    int getTop() const { return int(getPosition().c + boundingBox_->getMax().c); }  // where others stand on it
    int getPlacement() const { return placement_; }
    void setPlacement(int placement) { placement_ = placement; }
    FurnitureObject* getStackedOn() const { return stackedOn_.get(); }  // what carries it
    void setStackedOn(FurnitureObject* carrier) { stackedOn_ = carrier; }
    virtual bool isOnTopOf(const FurnitureObject& carrier, bool fContainsFully = false) const;
    virtual bool intersects(const FurnitureObject& other) const;
    virtual runtime::Rect getFootprintBounds() const;
    const Ref<BoundingBox>& getBoundingBox() const { return boundingBox_; }
    virtual void showBoundingBox(bool fShow);

    // --- views ---
    virtual void rotateLeft();
    virtual void rotateRight();
    virtual void rotateTo(int view);
    int getView() const { return view_; }
    double getAngle() const { return getAngleForView(view_); }
    double getAngleForView(int view) const;
    virtual int getNumViews() const { return int(frames_.size()); }
    // The pictures of other views, at once or after some milliseconds. Turning the piece brings them back.
    virtual void deleteExtraViews(double delay = 0);
    void stopDeleteTimer();
    void loadMissing();                       // the picture of this view, if it failed
    runtime::DisplayObject* getMask() const;  // what it cuts out of the wall behind it

    // --- size ---
    double getScale() const override { return scale_; }
    void setScale(double scale) override;
    virtual void adjustScale(double by) { setScale(scale_ + by); }
    double kDefaultScale() const { return defaultScale_; }

    // --- what it does ---
    void onPlaced(bool fEdit);
    virtual void onRemoved();
    virtual void setState(int state);
    virtual int getState() const;
    IFurnitureBehavior* getBehavior() const { return behavior_.get(); }
    bool hasBehavior() const { return bool(behavior_); }
    virtual std::string getFunctionCursor() const { return functionCursor_; }
    virtual FString lostWhenPutAway() const { return {}; }  // none for most

protected:
    virtual void start(int view);  // loads that view, or all
    virtual void onPicture(const std::string& url, const Ref<DisplayObject>& content);
    virtual void onPictures();
    virtual void updateBoundingBox();
    // The same piece, in the looks of another item: its present picture stays until the new one has come.
    void become(std::string url, const runtime::Xml& description);
    void setBehavior(Ref<IFurnitureBehavior> behavior, const Ref<WorldClientInterface>& world);
    FurnitureFrame* frame(int view);
    const FurnitureFrame* frame(int view) const;

    double defaultScale_ = kScale, scale_ = kScale;
    int view_ = -1;
    int stopFrame_ = 0;
    std::string functionCursor_;

private:
    void readPivot(const runtime::Xml& part);
    void readPart(const runtime::Xml& part);
    void readBehavior(const runtime::Xml& description, const Ref<WorldClientInterface>& world);
    void readActions(const runtime::Xml& description);
    void load(std::vector<std::string> urls);
    void loadAllViews(int first);
    void loadMask(FurnitureFrame& frame);
    void show(const Ref<DisplayObject>& picture);
    void showMask();
    void onStageLeft();
    void placeMask();

    std::string url_;
    std::vector<FurnitureFrame> frames_;
    Ref<BoundingBox> boundingBox_;
    Point pivot_;
    int placement_ = kStackNone;
    runtime::Weak<FurnitureObject> stackedOn_;
    int depth_ = 0;
    Ref<runtime::Timer> deleteTimer_;
    Ref<runtime::Sprite> mask_;
    Ref<DisplayObject> shown_;
    Ref<IFurnitureBehavior> behavior_;
    Ref<ImageLoadHelper> loader_;
    Ref<ValueTween> mover_;
    std::optional<double> movesTo_;
    bool fLoading_ = false;
};

}  // namespace zantalia
