#include "client/condo/FurnitureObject.h"

#include <numbers>
#include <stdexcept>

#include "client/assets/ImageLoadHelper.h"
#include "client/assets/SADLoader.h"
#include "client/condo/AudioBehavior.h"
#include "client/condo/DoorBehavior.h"
#include "client/condo/JukeboxInterface.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/text/HelperString.h"
#include "client/core/tweening/ValueTween.h"
#include "client/core/web/URLHelper.h"
#include "client/diag/Output.h"
#include "client/rooms/RoomActionDefinition.h"
#include "client/ui/ClipHelper.h"
#include "client/world/WorldCamera.h"
#include "client/world/WorldClientInterface.h"
#include "runtime/Bitmap.h"
#include "runtime/Timer.h"

namespace zantalia {

using namespace runtime;

// Flat pieces such as rugs lie behind everything that is nearer than this.
static constexpr int kDepthOfFlat = 5000;
static constexpr double kFallTime = 250;
// The picture's origin, where a description gives no other.
static constexpr int kPivotY = -100;

FurnitureEvent::FurnitureEvent(FurnitureObject* object, int state)
    : Event(CHANGED_STATE), fobj_(object), state_(state) {}
std::unique_ptr<Event> FurnitureEvent::clone() const { return std::make_unique<FurnitureEvent>(fobj_.get(), state_); }

FurnitureObject::FurnitureObject(std::string url) : url_(std::move(url)) {
    static int made = 0;
    setName("furniture" + std::to_string(++made));
    setMouseEnabled(true);
    setMouseChildren(false);
}

FurnitureObject::~FurnitureObject() = default;

// --- what the description says ---

void FurnitureObject::readFromXML(const Xml& xml, const Ref<WorldClientInterface>& world) {
    const std::vector<Xml> parts = xml.children("part");
    if (parts.size() > 2) throw std::runtime_error("Error: do not support more than 2 parts");
    if (!parts.empty()) readPivot(parts[0]);
    placement_ = xml.integer("placement");
    functionCursor_ = xml["cursor"];
    for (const Xml& part : parts) readPart(part);
    readBehavior(xml, world);
    readActions(xml);
    if (boundingBox_) removeChild(boundingBox_);
    boundingBox_ = make<BoundingBox>();
    boundingBox_->readFromXML(xml, scale_);
    boundingBox_->setVisible(false);
    addChild(boundingBox_);
    setHitArea(boundingBox_);
    updateBoundingBox();
}

void FurnitureObject::readPivot(const Xml& part) {
    pivot_ = {double(part.integer("x")), double(kPivotY + part.integer("y"))};
}

void FurnitureObject::become(std::string url, const Xml& xml) {
    url_ = std::move(url);
    frames_.clear();
    readPivot(xml.child("part"));
    readPart(xml.child("part"));
    view_ = 0;
    loadAllViews(0);
}

// Side views are drawn a little from the front.
static double angleOf(const Xml& view, int index) {
    const std::string text = view["angle"];
    double degrees = text.empty() ? index * 45 : view.integer("angle");
    if (!text.empty() && degrees == 90) degrees = 80;
    if (!text.empty() && degrees == 270) degrees = 280;
    return degrees * std::numbers::pi / 180;
}

void FurnitureObject::readPart(const Xml& part) {
    if (part.has("scale")) {
        const double scale = part.number("scale", 0);
        defaultScale_ *= std::isfinite(scale) && scale != 0 ? scale : 1;
        scale_ = defaultScale_;
    }
    stopFrame_ = part.integer("stopframe");
    const bool fMask = part["type"] == "mask";
    const std::vector<Xml> views = part.children("view");
    for (std::size_t i = 0; i < views.size(); ++i) {
        const bool fAll = views[i]["angle"] == "all";
        if (fAll && views.size() > 1) throw std::runtime_error("multiple views illegal when use all");
        if (frames_.size() <= i) frames_.resize(i + 1);
        FurnitureFrame& frame = frames_[i];
        frame.view = int(i);
        frame.angle = fAll ? 0 : angleOf(views[i], int(i));
        const std::string address = URLHelper::urlWithVersion(url_ + "/" + views[i]["source"]) + views[i]["urlvars"];
        (fMask ? frame.urlMask : frame.urlImage) = address;
    }
    if (fMask && !mask_) {
        mask_ = make<Sprite>();
        mask_->setTouchable(false);
    }
}

void FurnitureObject::readBehavior(const Xml& xml, const Ref<WorldClientInterface>& world) {
    if (xml.child("door")) {
        setBehavior(make<DoorBehavior>(xml), world);
        functionCursor_ = "door";
    } else if (xml.child("Jukebox")) {
        setBehavior(make<JukeboxInterface>(xml), world);
        functionCursor_ = "music";
    } else if (xml.child("sounds")) {
        setBehavior(make<AudioBehavior>(xml, url_), world);
    }
}

void FurnitureObject::setBehavior(Ref<IFurnitureBehavior> behavior, const Ref<WorldClientInterface>& world) {
    behavior_ = std::move(behavior);
    behavior_->init(this, world);
}

// In its actions a piece goes by the item's name; here it has one of its own.
void FurnitureObject::readActions(const Xml& xml) {
    const std::string itemName = xml["name"];
    for (const Xml& action : xml.child("Actions").children("Action")) {
        std::string text = action.write();
        if (!itemName.empty()) text = HelperString::replaceAll(text, itemName, name());
        addAction(make<RoomActionDefinition>(Xml::parse(text)));
    }
}

FurnitureFrame* FurnitureObject::frame(int view) {
    const bool fHas = view >= 0 && view < int(frames_.size()) && frames_[std::size_t(view)].view >= 0;
    return fHas ? &frames_[std::size_t(view)] : nullptr;
}
const FurnitureFrame* FurnitureObject::frame(int view) const { return const_cast<FurnitureObject*>(this)->frame(view); }

// --- pictures ---

void FurnitureObject::start(int view) {
    const FurnitureFrame* wanted = view == kAllViews ? nullptr : frame(view);
    if (view == kAllViews) return loadAllViews(0);
    if (!wanted || wanted->urlImage.empty()) {
        Output::info("Error: no asset for view " + std::to_string(view) + ". " + toString());
        wanted = frame(0);
    }
    if (!wanted) return;
    loadMask(*frame(wanted->view));
    load({wanted->urlImage});
}

void FurnitureObject::load(std::vector<std::string> urls) {
    fLoading_ = true;
    const auto loaded = [this](ImageLoadHelper& loader, int index) {
        if (loader.getContent(index)) onPicture(loader.getURL(index), loader.getContent(index));
    };
    loader_ = make<ImageLoadHelper>(std::move(urls), ImageLoadHelper::Loaded(this, loaded),
                                    ImageLoadHelper::Complete(this, [this] { onPictures(); }));
    loader_->load();
}

void FurnitureObject::loadAllViews(int first) {
    std::vector<std::string> urls;
    const auto add = [&](const FurnitureFrame& f) {
        const bool fNew = std::ranges::find(urls, f.urlImage) == urls.end();
        if (!f.urlImage.empty() && !f.image && fNew) urls.push_back(f.urlImage);
    };
    if (const FurnitureFrame* wanted = frame(first)) add(*wanted);
    for (FurnitureFrame& f : frames_) {
        add(f);
        loadMask(f);
    }
    if (!urls.empty()) load(std::move(urls));
}

void FurnitureObject::loadMask(FurnitureFrame& frame) {
    if (frame.urlMask.empty() || frame.mask) return;
    frame.mask = make<SADLoader>();
    frame.mask->load(frame.urlMask);
}

void FurnitureObject::onPicture(const std::string& url, const Ref<DisplayObject>& content) {
    Ref<DisplayObject> picture = content;
    if (auto bitmap = as<Bitmap>(content)) picture = trimBitmap(bitmap->pixels());
    auto clip = as<Clip>(picture);
    if (clip && clip->totalFrames() > 1) clip->gotoAndStop(1);
    picture->setPosition(picture->x() + pivot_.x, picture->y() + pivot_.y);
    for (FurnitureFrame& f : frames_) {
        if (f.urlImage != url) continue;  // some sides look alike
        f.image = picture;
        if (view_ < 0) view_ = f.view;
    }
    enableCamera();
    if (const FurnitureFrame* wanted = frame(view_); !shown_ || (wanted && wanted->image == picture)) show(picture);
}

void FurnitureObject::onPictures() {
    fLoading_ = false;
    loader_ = nullptr;
    dispatchEvent(Event("complete"));
    const FurnitureFrame* wanted = frame(view_);
    if (wanted && wanted->image) rotateTo(view_);  // else it failed, and is asked for when the piece is turned
}

void FurnitureObject::deleteExtraViews(double delay) {
    if (frames_.empty()) return;
    if (delay > 0) {
        if (!deleteTimer_) {
            deleteTimer_ = make<Timer>(delay, 1, Listener(this, [this](Event&) { deleteExtraViews(); }));
        }
        deleteTimer_->reset();
        deleteTimer_->setDelay(delay);
        return deleteTimer_->start();
    }
    for (FurnitureFrame& f : frames_) {
        if (f.view != view_ && f.image != shown_) f.image = nullptr;
    }
}

void FurnitureObject::loadMissing() {
    const FurnitureFrame* wanted = frame(view_);
    if (wanted && !wanted->image) rotateTo(view_);
}

void FurnitureObject::stopDeleteTimer() {
    if (deleteTimer_) deleteTimer_->stop();
}

// --- turning ---

double FurnitureObject::getAngleForView(int view) const {
    const FurnitureFrame* wanted = frame(view);
    return wanted ? wanted->angle : 0;
}

void FurnitureObject::rotateLeft() { rotateTo((view_ + kNumViews - 1) % kNumViews); }
void FurnitureObject::rotateRight() { rotateTo((view_ + 1) % kNumViews); }

void FurnitureObject::rotateTo(int view) {
    stopDeleteTimer();
    const FurnitureFrame* wanted = frame(view);
    if (!wanted) return;
    view_ = view;
    if (wanted->image) {
        show(wanted->image);
    } else if (!fLoading_) {
        loadAllViews(view);  // the present picture stays until it comes
    }
    showMask();
    updateBoundingBox();
}

void FurnitureObject::show(const Ref<DisplayObject>& picture) {
    if (picture == shown_) return;
    if (shown_) {
        stopAnimation();
        shown_->removeFromParent();
    }
    shown_ = addChildAt(picture, 0);
    if (stopFrame_ == 0) {
        playAnimation(false, true);
    } else {
        stopAnimation(stopFrame_);
    }
    if (behavior_) behavior_->onShown();
}

void FurnitureObject::showMask() {
    if (!mask_) return;
    mask_->removeChildren();
    FurnitureFrame* shown = frame(view_);
    if (!shown || !shown->mask) return;
    shown->mask->setPosition(pivot_.x, pivot_.y);
    mask_->addChild(shown->mask);
}

DisplayObject* FurnitureObject::getMask() const { return mask_.get(); }

// --- where it stands ---

void FurnitureObject::setPosition(const Position& position) {
    RoomObject3D::setPosition(position);
    depth_ = int(position.b);
    updateBoundingBox();
}

void FurnitureObject::moveTo(double c) {
    const auto step = [this](double height) { setPosition(Position(getPosition().a, getPosition().b, height)); };
    const auto end = [this, step](double height) {
        movesTo_.reset();
        step(height);
    };
    movesTo_ = c;
    mover_ = make<ValueTween>(
        ValueTween::Function(this, step), ValueTween::Function(this, end), getPosition().c, c, kFallTime);
    mover_->setEasing(Easing::quadraticIn);
}

void FurnitureObject::endMove() {
    mover_ = nullptr;
    movesTo_.reset();
}

Position FurnitureObject::getGoal() const {
    const Position& here = getPosition();
    return Position(here.a, here.b, movesTo_.value_or(here.c));
}

void FurnitureObject::project(const Camera3D& camera) {
    const Point point = camera.getScreenCoords(getPosition());
    DisplayObject::setScale(camera.getDistanceRatio(getPosition().b) * scale_);
    DisplayObject::setPosition(point.x, point.y);
    placeMask();
}

void FurnitureObject::placeMask() {
    if (!mask_ || !mask_->parent() || !parent()) return;
    const Point at = mask_->parent()->globalToLocal(localToGlobal({}));
    mask_->setPosition(at.x, at.y);
    mask_->setScale(scaleX(), scaleY());
}

void FurnitureObject::updateBoundingBox() {
    if (!boundingBox_) return;
    update();
    if (scaleX() <= 0) return;
    // As the drawings are seen: from the middle of the room.
    const Position middle(0, getPosition().b, getPosition().c);
    const Camera3D& camera = *WorldCamera::getCam();
    boundingBox_->setPosition(middle);
    boundingBox_->rotate(-getAngle());
    boundingBox_->project(camera);
    const Point seen = camera.getScreenCoords(middle);
    boundingBox_->setPosition(-seen.x / scaleX(), -seen.y / scaleY());
    boundingBox_->setScale(1 / scaleX(), 1 / scaleY());
    setChildIndex(boundingBox_.get(), numChildren() - 1);
}

void FurnitureObject::showBoundingBox(bool fShow) {
    boundingBox_->setVisible(fShow);
    for (const auto& element : boundingBox_->getElements()) element->showSides(fShow);
}

double FurnitureObject::getDepth() const {
    if (boundingBox_ && boundingBox_->getMax().c <= 0) return kDepthOfFlat;
    if (!stackedOn_) return depth_;
    return std::min<double>(depth_, stackedOn_->getDepth() - 1);  // before what carries it
}

int FurnitureObject::getHeight() {
    if (scaleY() == 0) update();
    return int((boundingBox_->getMax().c - boundingBox_->getMin().c) * scaleY() / scale_);
}

Rect FurnitureObject::getFootprintBounds() const {
    Rect whole;
    for (const auto& element : boundingBox_->getElements()) whole = whole.united(element->getFootprintUnrotated());
    Poly footprint = Poly::fromRect(whole);
    footprint.rotate(-getAngle());
    return footprint.getBoundingRect();
}

bool FurnitureObject::intersects(const FurnitureObject& other) const {
    if ((placement_ == kStackWall) != (other.placement_ == kStackWall)) return false;
    if (placement_ == kStackWall && view_ != other.view_) return false;
    const auto shape = [](const FurnitureObject& piece, const BoundingBoxElement& element) {
        Poly footprint = element.getFootprint();
        footprint.offset(piece.getPosition().a, piece.getPosition().b);
        return footprint;
    };
    for (const auto& mine : boundingBox_->getElements()) {
        const int low = int(getPosition().c + mine->getMin().c), high = int(getPosition().c + mine->getMax().c);
        for (const auto& its : other.boundingBox_->getElements()) {
            const int itsLow = int(other.getPosition().c + its->getMin().c);
            const int itsHigh = int(other.getPosition().c + its->getMax().c);
            if (itsHigh < low || itsLow > high) continue;
            if (Poly::intersects(shape(*this, *mine), shape(other, *its))) return true;
        }
    }
    return false;
}

// On the screen it may still lie behind or before the carrier: what counts is where its top would be met.
bool FurnitureObject::isOnTopOf(const FurnitureObject& carrier, bool fContainsFully) const {
    const Camera3D& camera = *WorldCamera::getCam();
    const Point seen = camera.getScreenCoords(getPosition()) - camera.getFocalPoint();
    const Position lo = carrier.boundingBox_->getMin(), hi = carrier.boundingBox_->getMax();
    const Position& there = carrier.getPosition();
    const Position at = camera.get3DPositionForC(seen.x, seen.y, there.c + hi.c);
    Rect top = Rect::fromEdges(lo.a, lo.b, hi.a, hi.b);
    if (fContainsFully) {
        const Position own = boundingBox_->getMax(), low = boundingBox_->getMin();
        const int da = int((own.a - low.a) / 4), db = int((own.b - low.b) / 4);
        top = Rect::fromEdges(top.x + da, top.y + db, top.right() - da, top.bottom() - db);
    }
    Poly area = Poly::fromRect(top);
    area.rotate(-carrier.getAngle());
    area.offset(there.a, there.b);
    return area.contains(at.a, at.b);
}

// --- size ---

void FurnitureObject::setScale(double scale) {
    scale_ = std::clamp(scale, defaultScale_ / 2, defaultScale_ * 2);
    boundingBox_->setScale(scale_);
    updateBoundingBox();
}

// --- what it does ---

void FurnitureObject::onPlaced(bool fEdit) {
    if (behavior_) behavior_->onPlaced(fEdit);
    listen("removedFromStage", this, &FurnitureObject::onStageLeft);
}

void FurnitureObject::onStageLeft() {
    removeEventListener("removedFromStage", {this, &FurnitureObject::onStageLeft});
    onRemoved();
}

void FurnitureObject::onRemoved() {
    if (behavior_) behavior_->onRemoved();
}

void FurnitureObject::setState(int state) {
    if (behavior_) behavior_->setState(state);
}
int FurnitureObject::getState() const { return behavior_ ? behavior_->getState() : 0; }

void FurnitureObject::destroy() {
    Ref<FurnitureObject> keep(this);
    stopDeleteTimer();
    if (Ref<ImageLoadHelper> loader = std::exchange(loader_, nullptr)) loader->stop();
    removeFromParent();
    if (mask_) mask_->removeFromParent();
    RoomObject::destroy();
}

}  // namespace zantalia
