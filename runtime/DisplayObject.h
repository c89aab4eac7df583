#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/DrawList.h"
#include "runtime/EventDispatcher.h"
#include "runtime/Geometry.h"

namespace runtime {

class Container;
class ContextMenu;
class Recorder;
class Stage;

// Something that can be shown: it has a place in its parent, takes input and draws itself. Everything works off stage
// too. Sizes and places are right at once after a change.
class DisplayObject : public EventDispatcher {
public:
    DisplayObject();
    ~DisplayObject() override;

    const std::string& name() const { return name_; }
    void setName(std::string name) { name_ = std::move(name); }
    std::string className() const;
    Container* parent() const { return parent_; }
    Stage* stage() const { return stage_; }
    void removeFromParent(bool fDispose = false);
    // Ends what the object holds beside the tree. May be called twice.
    virtual void dispose() {}

    double x() const { return extras_ ? position().x : matrix_.tx; }
    double y() const { return extras_ ? position().y : matrix_.ty; }
    double scaleX() const { return scaleX_; }
    double scaleY() const { return scaleY_; }
    double rotation() const { return rotation_; }  // degrees, clockwise, -180 to 180
    double alpha() const { return alpha_; }
    bool visible() const { return fVisible_; }
    Point position() const;  // of the pivot in the parent
    void setX(double x) { setPosition(x, y()); }
    void setY(double y) { setPosition(x(), y); }
    void setPosition(double x, double y);
    void setScaleX(double scale) { setScale(scale, scaleY_); }
    void setScaleY(double scale) { setScale(scaleX_, scale); }
    void setScale(double x, double y);
    void setScale(double both) { setScale(both, both); }
    void setRotation(double degrees);
    void setAlpha(double alpha);
    void setVisible(bool fVisible);
    // The point of this object that stands at its position and around which it turns and scales; (0, 0) unless set.
    Point pivot() const;
    void setPivot(Point pivot);
    // To the parent's space; scale and rotation are read off a matrix that is set.
    const Matrix& matrix() const { return matrix_; }
    void setMatrix(const Matrix& matrix);
    // What is inside to the parent's space, the scroll rectangle's shift included.
    Matrix contentMatrix() const;

    // Of the bounds in the parent's space. Setting scales, and changes nothing on an empty object.
    virtual double width() const;
    virtual double height() const;
    virtual void setWidth(double width);
    virtual void setHeight(double height);

    const ColorTransform& colorTransform() const;  // without alpha()
    void setColorTransform(const ColorTransform& transform);
    BlendMode blendMode() const;
    void setBlendMode(BlendMode mode);
    const std::vector<Filter>& filters() const;
    void setFilters(std::vector<Filter> filters);
    std::optional<Rect> scrollRect() const;  // cuts drawing, hits and bounds; its corner is moved to (0, 0)
    void setScrollRect(std::optional<Rect> rect);
    std::optional<Rect> clipRect() const;  // cuts the same, and moves nothing; an object has one of the two
    void setClipRect(std::optional<Rect> rect);
    // Another object, anywhere or nowhere in the tree, that says where this one shows. It is not drawn itself.
    enum class MaskKind { Shape, Alpha };
    DisplayObject* mask() const;
    void setMask(const Ref<DisplayObject>& mask, MaskKind kind = MaskKind::Shape);
    bool isMask() const { return maskUsers_ > 0; }
    // Turns out of the plane, in degrees, and depth; seen in the projection of the container
    // (Container::setProjection).
    double rotationX() const;
    double rotationY() const;
    double z() const;
    void setRotationX(double degrees);
    void setRotationY(double degrees);
    void setZ(double z);

    // Properties by name, for tweens and descriptions: "x", "alpha", "width" ... Overridden setters count.
    virtual std::optional<double> get(std::string_view property) const;
    virtual bool set(std::string_view property, double value);

    Matrix matrixTo(const DisplayObject* space) const;  // none: the root's space
    Point localToGlobal(Point p) const { return matrixTo(nullptr) * p; }
    Point globalToLocal(Point p) const { return matrixTo(nullptr).inverse() * p; }
    // Around everything drawn, hidden and transparent children included.
    Rect bounds(const DisplayObject* space) const;
    Rect localBounds() const { return boundsIn(Matrix()); }
    // A point of the root's space, against the bounds or what is really drawn.
    bool hitTestPoint(Point global, bool fShape = false) const;
    double mouseX() const;
    double mouseY() const;

    bool mouseEnabled() const { return fMouseEnabled_; }  // off: children still take the pointer
    void setMouseEnabled(bool fEnabled) { fMouseEnabled_ = fEnabled; }
    bool touchable() const { return fTouchable_; }  // off: the pointer goes through this object and its children
    void setTouchable(bool fTouchable) { fTouchable_ = fTouchable; }
    bool buttonMode() const { return fButtonMode_; }  // hand cursor
    void setButtonMode(bool fButton) { fButtonMode_ = fButton; }
    DisplayObject* hitArea() const;  // takes the pointer in this object's place, even hidden
    void setHitArea(const Ref<DisplayObject>& area);
    // Opens on a press with the second button, or a long touch, on this object or what it holds.
    ContextMenu* contextMenu() const;
    void setContextMenu(const Ref<ContextMenu>& menu);
    bool tabEnabled() const { return fTabEnabled_; }
    void setTabEnabled(bool fEnabled) { fTabEnabled_ = fEnabled; }
    int tabIndex() const { return tabIndex_; }
    void setTabIndex(int index) { tabIndex_ = index; }

    // Records this object, with its place in the parent when `matrix` says so.
    void record(Recorder& recorder, const Matrix& matrix) const;
    // As if just made: its colours, its blend mode and whether it is hidden don't count.
    void recordAlone(Recorder& recorder, const Matrix& matrix) const;

    // One frame tick: "enterFrame" to every object that listens, on stage or not, then the clips move on.
    static void tickAll();
    // Something visible changed since the stage was last drawn.
    bool isChanged() const { return fChanged_; }

protected:
    // What a class draws itself, in its own space.
    virtual void draw(Recorder&) const {}
    virtual Rect ownBounds(const Matrix& /*to*/) const { return {}; }  // under the matrix, as tight as possible
    virtual bool ownHit(Point /*local*/) const { return false; }
    // Whether the pointer can be on this object; else it is on its parent (pictures and shapes).
    virtual bool isInteractive() const { return false; }
    // Called before each drawing, for objects that lay themselves out late.
    virtual void beforeDraw() {}
    // A frame tick, for classes that called setTicking(true).
    virtual void tick() {}
    void setTicking(bool fTicking);

    // Says that the picture of this object changed.
    void changed();
    // A mask that hangs nowhere changed: nobody above it can be told.
    static bool& looseMaskChanged();

    EventDispatcher* eventParent() const override;
    void listening(EventType type, bool fAny) override;

    virtual Rect boundsIn(const Matrix& to) const;
    virtual bool hits(Point local) const;
    virtual void setStage(Stage* stage);
    virtual void raiseStageEvent(bool fAdded);

private:
    friend class Container;
    friend class Recorder;
    friend class Stage;
    struct Extras;  // what few objects have

    Extras& extras();
    const Rect* clip() const;  // what of its own space shows, or none
    void updateMatrix();
    void recordFlat(Recorder& recorder, const Matrix& matrix) const;
    void recordTurned(Recorder& recorder, const Matrix& matrix) const;
    bool isContentChanged() const;  // what it shows, not where
    void recordMask(Recorder& recorder, DisplayObject& mask, MaskKind kind) const;

    Matrix matrix_;
    double scaleX_ = 1;
    double scaleY_ = 1;
    double rotation_ = 0;
    double skew_ = 0;  // radians between the axes, beyond the right angle
    double alpha_ = 1;
    Container* parent_ = nullptr;
    Stage* stage_ = nullptr;
    std::unique_ptr<Extras> extras_;
    std::string name_;
    int tabIndex_ = -1;
    int maskUsers_ = 0;
    bool fVisible_ = true;
    bool fMouseEnabled_ = true;
    bool fTouchable_ = true;
    bool fButtonMode_ = false;
    bool fTabEnabled_ = true;
    bool fInTickList_ = false;
    bool fInFrameList_ = false;
    mutable bool fChanged_ = true;
};

// An object with children, later ones on top.
class Container : public DisplayObject {
public:
    ~Container() override;

    int numChildren() const { return int(children_.size()); }
    const std::vector<Ref<DisplayObject>>& children() const { return children_; }
    DisplayObject* childAt(int index) const;  // none out of range
    DisplayObject* childByName(std::string_view name) const;
    int childIndex(const DisplayObject* child) const;  // -1: no child of this one
    bool contains(const DisplayObject* object) const;  // itself included

    // Adding what is a child already only moves it in the order. The child comes back.
    template <class T>
    Ref<T> addChild(const Ref<T>& child) {
        insert(child, numChildren());
        return child;
    }
    template <class T>
    Ref<T> addChildAt(const Ref<T>& child, int index) {
        insert(child, index);
        return child;
    }
    void addChild(DisplayObject* child) { insert(Ref<DisplayObject>(child), numChildren()); }
    void removeChild(DisplayObject* child, bool fDispose = false);
    void removeChild(const Ref<DisplayObject>& child, bool fDispose = false) { removeChild(child.get(), fDispose); }
    void removeChildAt(int index, bool fDispose = false) { removeChild(childAt(index), fDispose); }
    void removeChildren(int begin = 0, int end = 0x7FFFFFFF, bool fDispose = false);
    void setChildIndex(DisplayObject* child, int index);

    bool mouseChildren() const { return fMouseChildren_; }  // off: this one takes the pointer for its children
    void setMouseChildren(bool fEnabled) { fMouseChildren_ = fEnabled; }
    bool tabChildren() const { return fTabChildren_; }
    void setTabChildren(bool fEnabled) { fTabChildren_ = fEnabled; }
    // Every object drawn at a point of the root's space, topmost first.
    std::vector<DisplayObject*> objectsUnderPoint(Point global) const;

    // How objects that are turned out of the plane or moved in depth are seen: this container itself, then with the
    // centre in its parent's space, and what it holds, unless that has a projection of its own.
    struct Projection {
        double fieldOfView = 55;  // degrees, across `width`
        Point center;
        double width = 990;
    };
    const std::optional<Projection>& projection() const { return projection_; }
    void setProjection(std::optional<Projection> projection);

protected:
    bool isInteractive() const override { return true; }
    void draw(Recorder& recorder) const override;
    Rect boundsIn(const Matrix& to) const override;
    bool hits(Point local) const override;
    void setStage(Stage* stage) override;
    void raiseStageEvent(bool fAdded) override;

private:
    friend class Stage;
    void insert(Ref<DisplayObject> child, int index);

    std::vector<Ref<DisplayObject>> children_;
    std::optional<Projection> projection_;
    bool fMouseChildren_ = true;
    bool fTabChildren_ = true;
};

}  // namespace runtime
