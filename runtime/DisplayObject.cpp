#include "runtime/DisplayObject.h"

#include <cxxabi.h>

#include <numbers>
#include <typeinfo>

#include "runtime/Clock.h"
#include "runtime/DisplayObjectExtras.h"
#include "runtime/FrameEvent.h"
#include "runtime/Log.h"
#include "runtime/Prefetch.h"
#include "runtime/Recorder.h"
#include "runtime/Stage.h"

namespace runtime {

namespace {

constexpr double kDegrees = 180 / std::numbers::pi;

// Objects in the order in which they came; they may come and go during a walk.
class TickList {
public:
    void set(DisplayObject* object, bool fIn) {
        if (fIn) return objects_.push_back(object);
        auto found = std::find(objects_.begin(), objects_.end(), object);
        if (found != objects_.end()) *found = nullptr;
    }
    template <class F>
    void walk(F&& function) {
        std::size_t end = objects_.size();
        for (std::size_t i = 0; i < end; ++i) {
            if (objects_[i]) function(Ref<DisplayObject>(objects_[i]));
        }
        std::erase(objects_, nullptr);
    }

private:
    std::vector<DisplayObject*> objects_;
};

TickList& enterFrameList() {
    static TickList& list = *new TickList;  // statics of the program may hold objects until the very end
    return list;
}

TickList& tickingList() {
    static TickList& list = *new TickList;
    return list;
}

const EventType kEnterFrame = "enterFrame";

}  // namespace

DisplayObject::DisplayObject() = default;

DisplayObject::~DisplayObject() {
    if (fInFrameList_) enterFrameList().set(this, false);
    if (fInTickList_) tickingList().set(this, false);
    if (extras_ && extras_->mask) --extras_->mask->maskUsers_;
}

std::string DisplayObject::className() const {
    int status = 0;
    std::unique_ptr<char, void (*)(void*)> name(
        abi::__cxa_demangle(typeid(*this).name(), nullptr, nullptr, &status), std::free);
    std::string text = name ? name.get() : typeid(*this).name();
    std::size_t colon = text.rfind("::");
    return colon == std::string::npos ? text : text.substr(colon + 2);
}

void DisplayObject::removeFromParent(bool fDispose) {
    if (parent_) parent_->removeChild(this, fDispose);
}

DisplayObject::Extras& DisplayObject::extras() {
    if (!extras_) extras_ = std::make_unique<Extras>();
    return *extras_;
}

bool& DisplayObject::looseMaskChanged() {
    static bool fChanged = false;
    return fChanged;
}

void DisplayObject::changed() {
    fChanged_ = true;
    DisplayObject* top = this;
    for (; top->parent_ && !top->parent_->fChanged_; top = top->parent_) top->parent_->fChanged_ = true;
    if (top->maskUsers_ > 0) looseMaskChanged() = true;
}

// --- place ---

Point DisplayObject::position() const { return matrix_ * pivot(); }

void DisplayObject::setPosition(double x, double y) {
    const Point now = position();
    if (!std::isfinite(x) || !std::isfinite(y) || (x == now.x && y == now.y)) return;
    if (pivot() == Point()) {
        matrix_.tx = x;
        matrix_.ty = y;
    } else {
        matrix_.tx += x - now.x;
        matrix_.ty += y - now.y;
    }
    changed();
}

Point DisplayObject::pivot() const { return extras_ ? extras_->pivot : Point(); }

void DisplayObject::setPivot(Point pivot) {
    if (pivot == this->pivot()) return;
    const Point at = position();
    extras().pivot = pivot;
    setPosition(at.x, at.y);
}

void DisplayObject::setScale(double x, double y) {
    if (!std::isfinite(x) || !std::isfinite(y) || (x == scaleX_ && y == scaleY_)) return;
    scaleX_ = x;
    scaleY_ = y;
    updateMatrix();
}

void DisplayObject::setRotation(double degrees) {
    if (!std::isfinite(degrees)) return;
    if (std::abs(degrees) > 180) degrees -= 360 * std::round(degrees / 360);
    if (degrees == rotation_) return;
    rotation_ = degrees;
    updateMatrix();
}

void DisplayObject::updateMatrix() {
    const Point at = position();
    if (rotation_ == 0 && skew_ == 0) {
        matrix_.a = scaleX_;
        matrix_.d = scaleY_;
        matrix_.b = matrix_.c = 0;
    } else {
        const Direction x = Direction::of(rotation_);
        const Direction y = skew_ == 0 ? x : Direction::of(rotation_ + skew_ * kDegrees);
        matrix_.a = x.cos * scaleX_;
        matrix_.b = x.sin * scaleX_;
        matrix_.c = -y.sin * scaleY_;
        matrix_.d = y.cos * scaleY_;
    }
    if (extras_) {
        const Point moved = position();
        matrix_.tx += at.x - moved.x;
        matrix_.ty += at.y - moved.y;
    }
    changed();
}

void DisplayObject::setMatrix(const Matrix& m) {
    matrix_ = m;
    double angle = std::atan2(m.b, m.a);
    scaleX_ = std::hypot(m.a, m.b);
    scaleY_ = std::hypot(m.c, m.d);
    if (m.determinant() < 0) scaleY_ = -scaleY_;
    rotation_ = angle * kDegrees;
    skew_ = scaleY_ == 0 ? 0 : std::remainder(std::atan2(-m.c / scaleY_, m.d / scaleY_) - angle, 2 * std::numbers::pi);
    if (std::abs(skew_) < 1e-9) skew_ = 0;
    changed();
}

void DisplayObject::setAlpha(double alpha) {
    if (alpha == alpha_ || std::isnan(alpha)) return;
    alpha_ = alpha;
    changed();
}

void DisplayObject::setVisible(bool fVisible) {
    if (fVisible == fVisible_) return;
    fVisible_ = fVisible;
    changed();
}

double DisplayObject::width() const { return boundsIn(matrix_).width; }
double DisplayObject::height() const { return boundsIn(matrix_).height; }

void DisplayObject::setWidth(double width) {
    double now = DisplayObject::width();
    if (now == 0 && scaleX_ == 0) {
        setScaleX(1);  // an object of scale 0 still knows how wide it would be
        now = DisplayObject::width();
    }
    if (now > 0) setScaleX(scaleX_ * width / now);
}

void DisplayObject::setHeight(double height) {
    double now = DisplayObject::height();
    if (now == 0 && scaleY_ == 0) {
        setScaleY(1);
        now = DisplayObject::height();
    }
    if (now > 0) setScaleY(scaleY_ * height / now);
}

// --- look ---

const ColorTransform& DisplayObject::colorTransform() const {
    static const ColorTransform none;
    return extras_ ? extras_->color : none;
}

void DisplayObject::setColorTransform(const ColorTransform& transform) {
    if (transform == colorTransform()) return;
    extras().color = transform;
    changed();
}

BlendMode DisplayObject::blendMode() const { return extras_ ? extras_->blend : BlendMode::Normal; }

void DisplayObject::setBlendMode(BlendMode mode) {
    if (mode == blendMode()) return;
    extras().blend = mode;
    changed();
}

const std::vector<Filter>& DisplayObject::filters() const {
    static const std::vector<Filter> none;
    return extras_ ? extras_->filters : none;
}

void DisplayObject::setFilters(std::vector<Filter> filters) {
    if (filters == this->filters()) return;
    extras().filters = std::move(filters);
    changed();
}

const Rect* DisplayObject::clip() const { return extras_ && extras_->clip ? &*extras_->clip : nullptr; }

std::optional<Rect> DisplayObject::scrollRect() const {
    return extras_ && extras_->fScrolls ? extras_->clip : std::nullopt;
}

void DisplayObject::setScrollRect(std::optional<Rect> rect) {
    if (!rect && !scrollRect()) return;
    if (rect && rect == scrollRect()) return;
    extras().clip = rect;
    extras().fScrolls = rect.has_value();
    changed();
}

std::optional<Rect> DisplayObject::clipRect() const {
    return extras_ && !extras_->fScrolls ? extras_->clip : std::nullopt;
}

void DisplayObject::setClipRect(std::optional<Rect> rect) {
    if (!rect && !clipRect()) return;
    if (rect && rect == clipRect()) return;
    extras().clip = rect;
    extras().fScrolls = false;
    changed();
}

DisplayObject* DisplayObject::mask() const { return extras_ ? extras_->mask.get() : nullptr; }

void DisplayObject::setMask(const Ref<DisplayObject>& mask, MaskKind kind) {
    if (!mask && !extras_) return;
    Extras& e = extras();
    if (e.mask) {
        --e.mask->maskUsers_;
        e.mask->changed();
    }
    e.mask = mask;
    e.maskKind = kind;
    if (mask) {
        ++mask->maskUsers_;
        mask->changed();
    }
    changed();
}

double DisplayObject::rotationX() const { return extras_ ? extras_->rotationX : 0; }
double DisplayObject::rotationY() const { return extras_ ? extras_->rotationY : 0; }
double DisplayObject::z() const { return extras_ ? extras_->z : 0; }

void DisplayObject::setRotationX(double degrees) {
    extras().rotationX = degrees;
    changed();
}

void DisplayObject::setRotationY(double degrees) {
    extras().rotationY = degrees;
    changed();
}

void DisplayObject::setZ(double z) {
    extras().z = z;
    changed();
}

DisplayObject* DisplayObject::hitArea() const { return extras_ ? extras_->hitArea.get() : nullptr; }
void DisplayObject::setHitArea(const Ref<DisplayObject>& area) { extras().hitArea = area; }

ContextMenu* DisplayObject::contextMenu() const { return extras_ ? extras_->contextMenu.get() : nullptr; }
void DisplayObject::setContextMenu(const Ref<ContextMenu>& menu) { extras().contextMenu = menu; }

// --- properties by name ---

namespace {

struct Property {
    std::string_view name;
    double (*get)(const DisplayObject&);
    void (*set)(DisplayObject&, double);
};

#define ZANTALIA_PROPERTY(name, setter) \
    {#name, [](const DisplayObject& o) { return double(o.name()); }, [](DisplayObject& o, double v) { o.setter(v); }}

const Property kProperties[] = {
    ZANTALIA_PROPERTY(x, setX),
    ZANTALIA_PROPERTY(y, setY),
    ZANTALIA_PROPERTY(z, setZ),
    ZANTALIA_PROPERTY(alpha, setAlpha),
    ZANTALIA_PROPERTY(width, setWidth),
    ZANTALIA_PROPERTY(height, setHeight),
    ZANTALIA_PROPERTY(scaleX, setScaleX),
    ZANTALIA_PROPERTY(scaleY, setScaleY),
    ZANTALIA_PROPERTY(rotation, setRotation),
    ZANTALIA_PROPERTY(rotationX, setRotationX),
    ZANTALIA_PROPERTY(rotationY, setRotationY),
    ZANTALIA_PROPERTY(visible, setVisible),
};
#undef ZANTALIA_PROPERTY

const Property* findProperty(std::string_view name) {
    auto found =
        std::find_if(std::begin(kProperties), std::end(kProperties), [&](const Property& p) { return p.name == name; });
    return found == std::end(kProperties) ? nullptr : found;
}

}  // namespace

std::optional<double> DisplayObject::get(std::string_view property) const {
    const Property* p = findProperty(property);
    return p ? std::optional(p->get(*this)) : std::nullopt;
}

bool DisplayObject::set(std::string_view property, double value) {
    const Property* p = findProperty(property);
    if (p) p->set(*this, value);
    return p;
}

// --- spaces and bounds ---

Matrix DisplayObject::contentMatrix() const {
    if (!extras_ || !extras_->fScrolls) return matrix_;
    return matrix_ * Matrix::translation(-extras_->clip->x, -extras_->clip->y);
}

Matrix DisplayObject::matrixTo(const DisplayObject* space) const {
    Matrix up;
    for (const DisplayObject* o = this; o != space; o = o->parent_) {
        up = o->contentMatrix() * up;
        if (!o->parent_) {  // `space` lies in another branch: down from the common root
            return space ? space->matrixTo(nullptr).inverse() * up : up;
        }
    }
    return up;
}

Rect DisplayObject::boundsIn(const Matrix& to) const {
    if (!extras_ || !extras_->clip) return ownBounds(to);
    const Rect& clip = *extras_->clip;
    return to * (extras_->fScrolls ? Rect{0, 0, clip.width, clip.height} : clip);
}

Rect DisplayObject::bounds(const DisplayObject* space) const {
    if (space == this) return boundsIn(Matrix());
    Matrix to = parent_ ? parent_->matrixTo(space) : space ? space->matrixTo(nullptr).inverse() : Matrix();
    return boundsIn(to * matrix_);
}

bool DisplayObject::hits(Point local) const { return ownHit(local); }

bool DisplayObject::hitTestPoint(Point global, bool fShape) const {
    if (!fShape) return bounds(nullptr).contains(global);
    return hits(globalToLocal(global));
}

double DisplayObject::mouseX() const { return stage_ ? globalToLocal(stage_->pointer()).x : 0; }
double DisplayObject::mouseY() const { return stage_ ? globalToLocal(stage_->pointer()).y : 0; }

// --- events and ticks ---

EventDispatcher* DisplayObject::eventParent() const { return parent_; }

void DisplayObject::listening(EventType type, bool fAny) {
    if (type == kEnterFrame && fAny != std::exchange(fInFrameList_, fAny)) enterFrameList().set(this, fAny);
}

void DisplayObject::setTicking(bool fTicking) {
    if (fTicking != std::exchange(fInTickList_, fTicking)) tickingList().set(this, fTicking);
}

void DisplayObject::tickAll() {
    static double last = 0;
    const double passed = std::max(0.0, (Clock::now() - last) / 1000);
    last = Clock::now();
    const auto isStopped = [](const DisplayObject& o) { return o.stage_ && o.stage_->isStopped(o); };
    enterFrameList().walk([&](const Ref<DisplayObject>& object) {
        if (!isStopped(*object)) object->dispatchEvent(FrameEvent(passed));
    });
    tickingList().walk([&](const Ref<DisplayObject>& object) {
        if (!isStopped(*object)) guarded("Tick", [&] { object->tick(); });  // the others go on
    });
}

void DisplayObject::setStage(Stage* stage) { stage_ = stage; }

void DisplayObject::raiseStageEvent(bool fAdded) {
    static const EventType added = "addedToStage", removed = "removedFromStage";
    if (stage_) dispatchEvent(Event(fAdded ? added : removed));
}

// --- recording ---

void DisplayObject::record(Recorder& recorder, const Matrix& matrix) const {
    const Recorder before = recorder;
    const std::size_t count = recorder.count();
    try {
        const_cast<DisplayObject*>(this)->beforeDraw();
        if (recorder.purpose_ == Recorder::Screen) fChanged_ = false;
        const bool fShown = fVisible_ || recorder.fHidden_;
        recorder.fHidden_ = false;
        if (!fShown || isMask()) return;
        if (extras_ && (extras_->rotationX != 0 || extras_->rotationY != 0 || extras_->z != 0)) {
            recordTurned(recorder, matrix);
        } else {
            recordFlat(recorder, matrix);
        }
    } catch (const std::exception& error) {  // the others are drawn all the same
        logError(std::string("Drawing: ") + error.what());
        recorder.goBackTo(before, count);
    }
}

// By quarters of a pixel, as the picture of a filtered layer: what lies in it keeps its distances.
static void moveAsOne(DrawList& list, std::size_t layer, std::size_t vertex) {
    const Matrix at = list.commands[layer].matrix;
    const Point by{std::round(at.tx * 4) / 4 - at.tx, std::round(at.ty * 4) / 4 - at.ty};
    for (std::size_t i = layer + 1; i < list.commands.size(); ++i) {
        list.commands[i].matrix.tx += by.x;
        list.commands[i].matrix.ty += by.y;
    }
    for (; vertex < list.vertices.size(); ++vertex) list.vertices[vertex].at = list.vertices[vertex].at + by;
}

void DisplayObject::recordFlat(Recorder& recorder, const Matrix& matrix) const {
    const Matrix parentMatrix = recorder.matrix_;
    recorder.matrix_ = parentMatrix * matrix;
    const Extras* e = extras_.get();
    if (!e && alpha_ == 1) {  // most objects
        draw(recorder);
        recorder.matrix_ = parentMatrix;
        return;
    }
    const ColorTransform parentColor = recorder.color_;
    const int parentIndex = recorder.colorIndex_;
    const bool fLayer = e && (e->blend != BlendMode::Normal || !e->filters.empty());
    if (alpha_ != 1 || (e && !e->color.isIdentity())) {
        ColorTransform own = colorTransform();
        own.alpha *= alpha_;
        recorder.color_ = parentColor * own;
        recorder.colorIndex_ = Recorder::kUnknown;
    }
    int ends = 0;
    const std::size_t commands = recorder.list_.commands.size(), vertices = recorder.list_.vertices.size();
    if (fLayer) {
        DrawCommand& layer = recorder.add(DrawCommand::Layer, recorder.matrix_);
        layer.blend = e->blend;
        layer.source = boundsIn(recorder.matrix_);
        layer.first = std::uint32_t(recorder.list_.filters.size());
        layer.count = std::uint32_t(e->filters.size());
        for (const Filter& filter : e->filters) recorder.list_.filters.push_back(filter.scaled(recorder.unit_));
        recorder.color_ = {};
        recorder.colorIndex_ = Recorder::kUnknown;
        ++ends;
    }
    if (e && e->clip) {
        if (e->fScrolls) recorder.matrix_ = recorder.matrix_ * Matrix::translation(-e->clip->x, -e->clip->y);
        recorder.add(DrawCommand::Clip, recorder.matrix_).source = *e->clip;
        ++ends;
    }
    if (e && e->mask) {
        recordMask(recorder, *e->mask, e->maskKind);
        ++ends;
    }
    draw(recorder);
    if (fLayer && e->filters.empty()) moveAsOne(recorder.list_, commands, vertices);
    while (ends-- > 0) recorder.end();
    recorder.matrix_ = parentMatrix;
    recorder.color_ = parentColor;
    recorder.colorIndex_ = parentIndex;
}

// A mask in the tree shows where it stands; one outside it lies in this object's space.
void DisplayObject::recordMask(Recorder& recorder, DisplayObject& mask, MaskKind kind) const {
    recorder.add(DrawCommand::Mask, {}).fAlphaMask = kind == MaskKind::Alpha;
    const Matrix matrix = recorder.matrix_;
    const ColorTransform color = std::exchange(recorder.color_, {});
    const int colorIndex = std::exchange(recorder.colorIndex_, Recorder::kUnknown);
    const int users = std::exchange(mask.maskUsers_, 0);
    const bool fShape = std::exchange(recorder.fShapeMask_, kind == MaskKind::Shape);
    if (mask.parent_) recorder.matrix_ = matrix * mask.parent_->matrixTo(this);
    mask.record(recorder, mask.matrix_);
    recorder.fShapeMask_ = fShape;
    mask.maskUsers_ = users;
    recorder.matrix_ = matrix;
    recorder.color_ = color;
    recorder.colorIndex_ = colorIndex;
    recorder.add(DrawCommand::MaskEnd, {});
}

DrawCommand& Recorder::add(DrawCommand::Kind kind, const Matrix& matrix) {
    DrawCommand& command = list_.commands.emplace_back();
    willWrite(command, 16);
    command.kind = kind;
    command.matrix = matrix;
    if (kind <= DrawCommand::Triangles || kind == DrawCommand::Layer) command.color = color();
    return command;
}

int Recorder::color() {
    if (colorIndex_ == kUnknown) {
        colorIndex_ = color_.isIdentity() ? -1 : int(list_.colors.size());
        if (colorIndex_ >= 0) list_.colors.push_back(color_);
    }
    return colorIndex_;
}

void Recorder::picture(const Pixels& pixels, const Rect& source, const Matrix& matrix, bool fSmooth) {
    DrawCommand& command = add(DrawCommand::Picture, matrix_ * matrix);
    command.pixels = &pixels;
    command.source = source;
    command.fSmooth = fSmooth;
}

void Recorder::picture(const Pixels& pixels, const Matrix& matrix, bool fSmooth) {
    picture(pixels, {0, 0, double(pixels.width()), double(pixels.height())}, matrix, fSmooth);
}

void Recorder::picture(const PixelsPtr& pixels, const Matrix& matrix) {
    picture(*pixels, matrix);
    list_.kept.push_back(pixels);
}

void Recorder::copy(const PixelsPtr& pixels, int x, int y) {
    DrawCommand& command = add(DrawCommand::Picture, Matrix::translation(x, y));
    command.pixels = pixels.get();
    command.source = Rect{0, 0, double(pixels->width()), double(pixels->height())};
    command.fSmooth = false;
    list_.kept.push_back(pixels);
}

void Recorder::shape(const Drawing& drawing, const Matrix& matrix) {
    add(DrawCommand::Shape, matrix_ * matrix).drawing = &drawing;
}

void Recorder::triangles(const Pixels& pixels, const std::vector<Vertex>& vertices, bool fSmooth) {
    DrawCommand& command = add(DrawCommand::Triangles, {});
    command.pixels = &pixels;
    command.fSmooth = fSmooth;
    command.first = std::uint32_t(list_.vertices.size());
    command.count = std::uint32_t(vertices.size());
    for (Vertex v : vertices) {
        v.at = matrix_ * v.at;
        list_.vertices.push_back(v);
    }
}

}  // namespace runtime
