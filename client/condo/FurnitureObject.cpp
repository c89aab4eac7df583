#include "client/condo/FurnitureObject.h"

#include <numbers>
#include <stdexcept>

#include "client/assets/ImageLoadHelper.h"
#include "client/assets/SADLoader.h"
#include "client/condo/AudioBehavior.h"
#include "client/condo/DoorBehavior.h"
#include "client/condo/JukeboxInterface.h"
#include "client/core/helpers/HelperString.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/helpers/URLHelper.h"
#include "client/core/tweening/ValueTween.h"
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

FurnitureEvent::FurnitureEvent(FurnitureObject* object, std::int32_t state)
    : Event(CHANGED_STATE), m_fobj(object), m_state(state) {}
std::unique_ptr<Event> FurnitureEvent::clone() const { return std::make_unique<FurnitureEvent>(m_fobj.get(), m_state); }

FurnitureObject::FurnitureObject(std::string url) : m_url(std::move(url)) {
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
    m_placement = xml.integer("placement");
    m_functionCursor = xml["cursor"];
    for (const Xml& part : parts) readPart(part);
    readBehavior(xml, world);
    readActions(xml);
    if (m_boundingBox) removeChild(m_boundingBox);
    m_boundingBox = make<BoundingBox>();
    m_boundingBox->readFromXML(xml, m_scale);
    m_boundingBox->setVisible(false);
    addChild(m_boundingBox);
    setHitArea(m_boundingBox);
    updateBoundingBox();
}

void FurnitureObject::readPivot(const Xml& part) {
    m_pivot = {double(part.integer("x")), double(kPivotY + part.integer("y"))};
}

void FurnitureObject::become(std::string url, const Xml& xml) {
    m_url = std::move(url);
    m_frames.clear();
    readPivot(xml.child("part"));
    readPart(xml.child("part"));
    m_view = 0;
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
        m_defaultScale *= std::isfinite(scale) && scale != 0 ? scale : 1;
        m_scale = m_defaultScale;
    }
    m_stopFrame = part.integer("stopframe");
    const bool fMask = part["type"] == "mask";
    const std::vector<Xml> views = part.children("view");
    for (std::size_t i = 0; i < views.size(); ++i) {
        const bool fAll = views[i]["angle"] == "all";
        if (fAll && views.size() > 1) throw std::runtime_error("multiple views illegal when use all");
        if (m_frames.size() <= i) m_frames.resize(i + 1);
        FurnitureFrame& frame = m_frames[i];
        frame.view = int(i);
        frame.angle = fAll ? 0 : angleOf(views[i], int(i));
        const std::string address = URLHelper::urlWithVersion(m_url + "/" + views[i]["source"]) + views[i]["urlvars"];
        (fMask ? frame.urlMask : frame.urlImage) = address;
    }
    if (fMask && !m_mask) {
        m_mask = make<Sprite>();
        m_mask->setTouchable(false);
    }
}

void FurnitureObject::readBehavior(const Xml& xml, const Ref<WorldClientInterface>& world) {
    if (xml.child("door")) {
        setBehavior(make<DoorBehavior>(xml), world);
        m_functionCursor = "door";
    } else if (xml.child("Jukebox")) {
        setBehavior(make<JukeboxInterface>(xml), world);
        m_functionCursor = "music";
    } else if (xml.child("sounds")) {
        setBehavior(make<AudioBehavior>(xml, m_url), world);
    }
}

void FurnitureObject::setBehavior(Ref<IFurnitureBehavior> behavior, const Ref<WorldClientInterface>& world) {
    m_behavior = std::move(behavior);
    m_behavior->init(this, world);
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
    const bool fHas = view >= 0 && view < int(m_frames.size()) && m_frames[std::size_t(view)].view >= 0;
    return fHas ? &m_frames[std::size_t(view)] : nullptr;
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
    m_fLoading = true;
    const auto loaded = [this](ImageLoadHelper& loader, int index) {
        if (loader.getContent(index)) onPicture(loader.getURL(index), loader.getContent(index));
    };
    m_loader = make<ImageLoadHelper>(std::move(urls), ImageLoadHelper::Loaded(this, loaded),
                                     ImageLoadHelper::Complete(this, [this] { onPictures(); }));
    m_loader->load();
}

void FurnitureObject::loadAllViews(int first) {
    std::vector<std::string> urls;
    const auto add = [&](const FurnitureFrame& f) {
        const bool fNew = std::ranges::find(urls, f.urlImage) == urls.end();
        if (!f.urlImage.empty() && !f.image && fNew) urls.push_back(f.urlImage);
    };
    if (const FurnitureFrame* wanted = frame(first)) add(*wanted);
    for (FurnitureFrame& f : m_frames) {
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
    picture->setPosition(picture->x() + m_pivot.x, picture->y() + m_pivot.y);
    for (FurnitureFrame& f : m_frames) {
        if (f.urlImage != url) continue;  // some sides look alike
        f.image = picture;
        if (m_view < 0) m_view = f.view;
    }
    enableCamera();
    if (const FurnitureFrame* wanted = frame(m_view); !m_shown || (wanted && wanted->image == picture)) show(picture);
}

void FurnitureObject::onPictures() {
    m_fLoading = false;
    m_loader = nullptr;
    dispatchEvent(Event("complete"));
    const FurnitureFrame* wanted = frame(m_view);
    if (wanted && wanted->image) rotateTo(m_view);  // else it failed, and is asked for when the piece is turned
}

void FurnitureObject::deleteExtraViews(double delay) {
    if (m_frames.empty()) return;
    if (delay > 0) {
        if (!m_deleteTimer) {
            m_deleteTimer = make<Timer>(delay, 1, Listener(this, [this](Event&) { deleteExtraViews(); }));
        }
        m_deleteTimer->reset();
        m_deleteTimer->setDelay(delay);
        return m_deleteTimer->start();
    }
    for (FurnitureFrame& f : m_frames) {
        if (f.view != m_view && f.image != m_shown) f.image = nullptr;
    }
}

void FurnitureObject::loadMissing() {
    const FurnitureFrame* wanted = frame(m_view);
    if (wanted && !wanted->image) rotateTo(m_view);
}

void FurnitureObject::stopDeleteTimer() {
    if (m_deleteTimer) m_deleteTimer->stop();
}

// --- turning ---

double FurnitureObject::getAngleForView(int view) const {
    const FurnitureFrame* wanted = frame(view);
    return wanted ? wanted->angle : 0;
}

void FurnitureObject::rotateLeft() { rotateTo((m_view + kNumViews - 1) % kNumViews); }
void FurnitureObject::rotateRight() { rotateTo((m_view + 1) % kNumViews); }

void FurnitureObject::rotateTo(int view) {
    stopDeleteTimer();
    const FurnitureFrame* wanted = frame(view);
    if (!wanted) return;
    m_view = view;
    if (wanted->image) {
        show(wanted->image);
    } else if (!m_fLoading) {
        loadAllViews(view);  // the present picture stays until it comes
    }
    showMask();
    updateBoundingBox();
}

void FurnitureObject::show(const Ref<DisplayObject>& picture) {
    if (picture == m_shown) return;
    if (m_shown) {
        stopAnimation();
        m_shown->removeFromParent();
    }
    m_shown = addChildAt(picture, 0);
    if (m_stopFrame == 0) {
        playAnimation(false, true);
    } else {
        stopAnimation(m_stopFrame);
    }
    if (m_behavior) m_behavior->onShown();
}

void FurnitureObject::showMask() {
    if (!m_mask) return;
    m_mask->removeChildren();
    FurnitureFrame* shown = frame(m_view);
    if (!shown || !shown->mask) return;
    shown->mask->setPosition(m_pivot.x, m_pivot.y);
    m_mask->addChild(shown->mask);
}

DisplayObject* FurnitureObject::getMask() const { return m_mask.get(); }

// --- where it stands ---

void FurnitureObject::setPosition(const Position& position) {
    RoomObject3D::setPosition(position);
    m_depth = int(position.m_b);
    updateBoundingBox();
}

void FurnitureObject::moveTo(double c) {
    const auto step = [this](double height) { setPosition(Position(getPosition().m_a, getPosition().m_b, height)); };
    const auto end = [this, step](double height) {
        m_movesTo.reset();
        step(height);
    };
    m_movesTo = c;
    m_mover = make<ValueTween>(
        ValueTween::Function(this, step), ValueTween::Function(this, end), getPosition().m_c, c, kFallTime);
    m_mover->setEasing(Easing::quadraticIn);
}

void FurnitureObject::endMove() {
    m_mover = nullptr;
    m_movesTo.reset();
}

Position FurnitureObject::getGoal() const {
    const Position& here = getPosition();
    return Position(here.m_a, here.m_b, m_movesTo.value_or(here.m_c));
}

void FurnitureObject::project(const Camera3D& camera) {
    const Point point = camera.getScreenCoords(getPosition());
    DisplayObject::setScale(camera.getDistanceRatio(getPosition().m_b) * m_scale);
    DisplayObject::setPosition(point.x, point.y);
    placeMask();
}

void FurnitureObject::placeMask() {
    if (!m_mask || !m_mask->parent() || !parent()) return;
    const Point at = m_mask->parent()->globalToLocal(localToGlobal({}));
    m_mask->setPosition(at.x, at.y);
    m_mask->setScale(scaleX(), scaleY());
}

void FurnitureObject::updateBoundingBox() {
    if (!m_boundingBox) return;
    update();
    if (scaleX() <= 0) return;
    // As the drawings are seen: from the middle of the room.
    const Position middle(0, getPosition().m_b, getPosition().m_c);
    const Camera3D& camera = *WorldCamera::getCam();
    m_boundingBox->setPosition(middle);
    m_boundingBox->rotate(-getAngle());
    m_boundingBox->project(camera);
    const Point seen = camera.getScreenCoords(middle);
    m_boundingBox->setPosition(-seen.x / scaleX(), -seen.y / scaleY());
    m_boundingBox->setScale(1 / scaleX(), 1 / scaleY());
    setChildIndex(m_boundingBox.get(), numChildren() - 1);
}

void FurnitureObject::showBoundingBox(bool fShow) {
    m_boundingBox->setVisible(fShow);
    for (const auto& element : m_boundingBox->getElements()) element->showSides(fShow);
}

double FurnitureObject::getDepth() const {
    if (m_boundingBox && m_boundingBox->getMax().m_c <= 0) return kDepthOfFlat;
    if (!m_stackedOn) return m_depth;
    return std::min<double>(m_depth, m_stackedOn->getDepth() - 1);  // before what carries it
}

int FurnitureObject::getHeight() {
    if (scaleY() == 0) update();
    return int((m_boundingBox->getMax().m_c - m_boundingBox->getMin().m_c) * scaleY() / m_scale);
}

Rect FurnitureObject::getFootprintBounds() const {
    Rect whole;
    for (const auto& element : m_boundingBox->getElements()) whole = whole.united(element->getFootprintUnrotated());
    Poly footprint = Poly::fromRect(whole);
    footprint.rotate(-getAngle());
    return footprint.getBoundingRect();
}

bool FurnitureObject::intersects(const FurnitureObject& other) const {
    if ((m_placement == kStackWall) != (other.m_placement == kStackWall)) return false;
    if (m_placement == kStackWall && m_view != other.m_view) return false;
    const auto shape = [](const FurnitureObject& piece, const BoundingBoxElement& element) {
        Poly footprint = element.getFootprint();
        footprint.offset(piece.getPosition().m_a, piece.getPosition().m_b);
        return footprint;
    };
    for (const auto& mine : m_boundingBox->getElements()) {
        const int low = int(getPosition().m_c + mine->getMin().m_c), high = int(getPosition().m_c + mine->getMax().m_c);
        for (const auto& its : other.m_boundingBox->getElements()) {
            const int itsLow = int(other.getPosition().m_c + its->getMin().m_c);
            const int itsHigh = int(other.getPosition().m_c + its->getMax().m_c);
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
    const Position lo = carrier.m_boundingBox->getMin(), hi = carrier.m_boundingBox->getMax();
    const Position& there = carrier.getPosition();
    const Position at = camera.get3DPositionForC(seen.x, seen.y, there.m_c + hi.m_c);
    Rect top = Rect::fromEdges(lo.m_a, lo.m_b, hi.m_a, hi.m_b);
    if (fContainsFully) {
        const Position own = m_boundingBox->getMax(), low = m_boundingBox->getMin();
        const int da = int((own.m_a - low.m_a) / 4), db = int((own.m_b - low.m_b) / 4);
        top = Rect::fromEdges(top.x + da, top.y + db, top.right() - da, top.bottom() - db);
    }
    Poly area = Poly::fromRect(top);
    area.rotate(-carrier.getAngle());
    area.offset(there.m_a, there.m_b);
    return area.contains(at.m_a, at.m_b);
}

// --- size ---

void FurnitureObject::setScale(double scale) {
    m_scale = std::clamp(scale, m_defaultScale / 2, m_defaultScale * 2);
    m_boundingBox->setScale(m_scale);
    updateBoundingBox();
}

// --- what it does ---

void FurnitureObject::onPlaced(bool fEdit) {
    if (m_behavior) m_behavior->onPlaced(fEdit);
    listen("removedFromStage", this, &FurnitureObject::onStageLeft);
}

void FurnitureObject::onStageLeft() {
    removeEventListener("removedFromStage", {this, &FurnitureObject::onStageLeft});
    onRemoved();
}

void FurnitureObject::onRemoved() {
    if (m_behavior) m_behavior->onRemoved();
}

void FurnitureObject::setState(std::int32_t state) {
    if (m_behavior) m_behavior->setState(state);
}
std::int32_t FurnitureObject::getState() const { return m_behavior ? m_behavior->getState() : 0; }

void FurnitureObject::destroy() {
    Ref<FurnitureObject> keep(this);
    stopDeleteTimer();
    if (Ref<ImageLoadHelper> loader = std::exchange(m_loader, nullptr)) loader->stop();
    removeFromParent();
    if (m_mask) m_mask->removeFromParent();
    RoomObject::destroy();
}

}  // namespace zantalia
