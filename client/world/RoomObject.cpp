#include "client/world/RoomObject.h"

#include "client/assets/ImageLoadHelper.h"
#include "client/boot/ComponentFactory.h"
#include "client/core/helpers/NamedValues.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/time/Delayer.h"
#include "client/diag/Output.h"
#include "client/rooms/RoomActionDefinition.h"
#include "client/ui/ClipHelper.h"
#include "client/world/WorldCamera.h"
#include "runtime/Clip.h"
#include "runtime/PixelTools.h"

namespace zantalia {

using namespace runtime;

static constexpr int kFaintAlpha = 16;
// How far beside a thin thing a finger may come down on it.
static constexpr double kReach = 6;
// Cut-outs stay sharp on screens with more pixels than the design has.
static constexpr double kOverlaySharpness = 2;

static bool isMoving(const DisplayObject* object) {
    auto* clip = dynamic_cast<const Clip*>(object);
    return clip && clip->totalFrames() > 1;
}

RoomObject::RoomObject(double scale, int kind) : scale_(scale), kind_(kind) { setMouseEnabled(false); }

RoomObject::~RoomObject() = default;

void RoomObject::stopClip(DisplayObject* object) { ClipHelper::stopRecursive(object); }

void RoomObject::playClip(DisplayObject* object) {
    if (isMoving(object)) static_cast<Clip*>(object)->play();
    if (auto* container = dynamic_cast<Container*>(object)) {
        for (const Ref<DisplayObject>& child : std::vector(container->children())) playClip(child.get());
    }
}

Ref<RoomObject> RoomObject::clone() const {
    auto copy = make<RoomObject>(1, kind_);
    copy->DisplayObject::setPosition(x(), y());
    copyTo(*copy);
    return copy;
}

void RoomObject::copyTo(RoomObject& copy) const {
    copy.cursor_ = cursor_;
    copy.shiftCursor_ = shiftCursor_;
    copy.layer_ = layer_;
    copy.actions_ = actions_;
    copy.setName(name());
    if (!urls_.empty()) copy.loadAssets(urls_, stopFrame_);
}

void RoomObject::add(const Ref<DisplayObject>& object) { addChild(object)->setScale(scale_); }

void RoomObject::remove(DisplayObject* object) {
    if (object && object->parent() == this) removeChild(object);
}

void RoomObject::destroy() {
    Ref<RoomObject> keep(this);
    actions_ = nullptr;
    if (Ref<ImageLoadHelper> loader = std::exchange(loader_, nullptr)) {
        loader->removeEventListener("progress", {this, &RoomObject::onProgress});
        loader->removeEventListener("complete", {this, &RoomObject::onLoadComplete});
        loader->unloadAndStop();
    }
    if (fAnimating_) stopAnimation();
    disableCamera();
    removeChildren();
    while (!components_.empty()) {
        Ref<DisplayObject> component = components_.back();
        components_.pop_back();
        ComponentFactory::unloadComponent(component.get());
    }
    progress_ = 0;
}

// --- loading ---

bool RoomObject::isFrom(std::string_view part) const {
    return std::ranges::any_of(urls_, [part](const std::string& url) { return url.find(part) != std::string::npos; });
}

const Ref<ImageLoadHelper>& RoomObject::loadAssets(std::vector<std::string> urls, int stopFrame) {
    progress_ = 0;
    stopFrame_ = stopFrame;
    urls_ = std::move(urls);
    loader_ = make<ImageLoadHelper>(urls_, ImageLoadHelper::Loaded(this, [this](ImageLoadHelper& loader, int index) {
                                        onLoadAsset(loader, index, loader.getContent(index));
                                    }));
    loader_->listen("progress", this, &RoomObject::onProgress);
    loader_->listen("complete", this, &RoomObject::onLoadComplete);
    loader_->load();
    return loader_;
}

void RoomObject::onProgress() {
    if (progress_ < 1 && loader_) progress_ = std::min(loader_->getProgress(), 0.99);
}

void RoomObject::onLoadComplete() {
    Ref<RoomObject> keep(this);
    Ref<ImageLoadHelper> loader = loader_;
    for (int i = 0; i < loader->getTotal(); ++i) {
        if (loader->getContent(i)) place(loader->getContent(i));
    }
    update();
    enableCamera();
    loader->removeEventListener("progress", {this, &RoomObject::onProgress});
    loader->removeEventListener("complete", {this, &RoomObject::onLoadComplete});
    dispatchEvent(Event("complete"));
    if (loader_) progress_ = 1;
}

void RoomObject::place(const Ref<DisplayObject>& content) {
    Ref<DisplayObject> placed = content;
    content->setPosition(0, 0);
    if (dynamic_cast<Clip*>(content.get()) && stopFrame_ != 0) {
        ClipHelper::stopRecursive(content.get());
        static_cast<Clip*>(content.get())->gotoAndStop(stopFrame_);
    } else if (auto bitmap = as<Bitmap>(content)) {
        placed = trimBitmap(bitmap->pixels());
    }
    placed->setScale(scale_);
    addChild(placed);
}

void RoomObject::loadComponent(const std::string& url, int stopFrame) {
    progress_ = 0;
    stopFrame_ = stopFrame;
    urls_ = {url};
    const auto finish = [this] {
        progress_ = 1;
        dispatchEvent(Event("complete"));
    };
    if (!ComponentFactory::isRegistered(url)) {
        Output::warn("There is no module " + url);
        return Delayer::nextFrame({this, finish});
    }
    const auto loaded = [this, finish](const Ref<DisplayObject>& module) {
        add(module);
        if (urls_.front().find("DanceGame") == std::string::npos) components_.push_back(module);
        finish();
    };
    const auto progress = [this](double loaded, double total) {
        if (progress_ < 1 && total > 0) progress_ = std::min(loaded / total, 0.99);
    };
    const auto failed = [finish](const std::string& text) {
        Output::warn("A module of a room can't start: " + text);
        finish();
    };
    ComponentFactory::createComponent(url, make<NamedValues>(), {this, loaded}, {this, progress}, {this, failed});
}

// --- animation ---

void RoomObject::gotoAnimationFrame(int frame, bool fStopChildren) {
    for (const Ref<DisplayObject>& child : std::vector(children())) {
        auto clip = as<Clip>(child);
        if (!clip) continue;
        clip->gotoAndStop(frame);
        if (!fStopChildren) continue;
        for (const Ref<DisplayObject>& inner : std::vector(clip->children())) {
            if (auto nested = as<Clip>(inner)) nested->stop();
        }
    }
    fAnimating_ = false;
}

void RoomObject::setAnimating(bool fAnimating, bool fLoop, bool fReverse) {
    fAnimating_ = fAnimating;
    if (!fAnimating) return;
    fLooping_ = fLoop;
    fReverse_ = fReverse;
}

void RoomObject::playAnimation(bool fReverse, bool fLoop, int startFrame) {
    setVisible(true);
    auto first = numChildren() > 0 ? as<Clip>(children().front()) : nullptr;
    if (!first) return;
    setAnimating(true, fLoop, fReverse);
    if (startAnimation(first.get(), fReverse, fLoop, startFrame)) return;
    for (const Ref<DisplayObject>& child : std::vector(first->children())) {
        startAnimation(child.get(), fReverse, fLoop, startFrame);
    }
}

bool RoomObject::startAnimation(DisplayObject* object, bool fReverse, bool fLoop, int startFrame) {
    if (!isMoving(object)) return false;
    auto* clip = static_cast<Clip*>(object);
    const int end = fLoop ? 0 : fReverse ? 1 : clip->totalFrames();
    const auto ended = [this, clip = Weak<Clip>(clip)] {
        if (clip) stopClip(clip.get());
        fAnimating_ = false;
    };
    ClipHelper::Function onEnd;
    if (!fLoop) onEnd = {this, ended};
    ClipHelper::play(clip, startFrame, end, fReverse ? -1 : 1, onEnd, true);
    return true;
}

void RoomObject::stopAnimation(int frame) {
    fAnimating_ = false;
    if (numChildren() == 0) return;
    auto first = as<Clip>(children().front());
    if (!first || stopAnimation2(first.get(), frame)) return;
    const auto nested = first->children();
    for (auto child = nested.rbegin(); child != nested.rend(); ++child) stopAnimation2(child->get(), frame);
}

bool RoomObject::stopAnimation2(DisplayObject* object, int frame) {
    if (!isMoving(object)) return false;
    ClipHelper::stop(static_cast<Clip*>(object), std::max(frame, 1), true);
    return true;
}

void RoomObject::updateAnimation() {
    if (!fAnimating_ || !fLooping_) return;
    if (isOnScreen()) {
        playAnimation(fReverse_, true);
    } else {
        stopAnimation();
        fAnimating_ = true;
    }
}

bool RoomObject::isOnScreen() const {
    const Rect area = bounds(stage2d()), window = SpriteStage2d::window();
    return area.right() > window.x && area.x < window.right();
}

// --- place and looks ---

void RoomObject::onCameraChange() {
    update();
    updateAnimation();
}

void RoomObject::enableCamera() { WorldCamera::getCam()->listen("onCameraChange", this, &RoomObject::onCameraChange); }
void RoomObject::disableCamera() {
    WorldCamera::getCam()->removeEventListener("onCameraChange", {this, &RoomObject::onCameraChange});
}

void RoomObject::setScreenPosition(int x, int y) {
    DisplayObject::setPosition(x, y);
    update();
}

void RoomObject::setScale(double scale) {
    scale_ = scale;
    for (const Ref<DisplayObject>& child : children()) child->setScale(scale);
    update();
}

void RoomObject::setCursor(const std::string& cursor) {
    if (std::exchange(cursor_, cursor) != cursor) dispatchEvent(Event(CURSOR_UPDATE));
}
void RoomObject::setShiftCursor(const std::string& cursor) {
    if (std::exchange(shiftCursor_, cursor) != cursor) dispatchEvent(Event(CURSOR_UPDATE));
}

void RoomObject::addAction(const Ref<RoomActionDefinition>& definition) {
    if (!actions_) actions_ = std::make_shared<std::map<std::string, Actions>>();
    const std::string& trigger = definition->getTriggerEventType();
    if (trigger.empty()) return;
    (*actions_)[trigger].push_back(definition);
    if (trigger == "click" || trigger.starts_with("mouse") || trigger.starts_with("roll")) {
        setMouseEnabled(true);
        setMouseChildren(true);
    }
}

const RoomObject::Actions& RoomObject::getActions(const std::string& trigger) const {
    static const Actions none;
    if (!actions_) return none;
    auto found = actions_->find(trigger);
    return found == actions_->end() ? none : found->second;
}

bool RoomObject::ownHit(Point local) const {
    if (Sprite::ownHit(local)) return true;
    if (getActions("click").empty() || scaleX() <= 0) return false;
    const double reach = kReach / scaleX();
    if (!localBounds().grown(reach).contains(local)) return false;
    static constexpr Point kAround[] = {{1, 0}, {0, 1}, {-1, 0}, {0, -1}, {.7, .7}, {-.7, .7}, {.7, -.7}, {-.7, -.7}};
    return std::any_of(std::begin(kAround), std::end(kAround), [&](Point direction) {
        const Point global = localToGlobal(local + direction * reach);
        return std::any_of(children().begin(), children().end(), [&](const Ref<DisplayObject>& child) {
            return child->hitTestPoint(global, true);
        });
    });
}

Ref<Bitmap> RoomObject::trimBitmap(std::shared_ptr<Pixels> pixels) const {
    if (pixels->isOpaque()) return make<Bitmap>(pixels);
    Rect area = PixelTools::visibleArea(*pixels, kFaintAlpha);
    area.width = std::max(area.width, 2.0);
    area.height = std::max(area.height, 2.0);
    auto trimmed = std::make_shared<Pixels>(int(area.width), int(area.height));
    PixelTools::copy(*trimmed, *pixels, area, {});
    PixelTools::clearFaint(*trimmed, kFaintAlpha);
    auto bitmap = make<Bitmap>(trimmed);
    bitmap->setPosition(area.x * scale_, area.y * scale_);
    return bitmap;
}

void RoomObject::makeOverlayFromMask(const DisplayObject& source) {
    const Rect box = localBounds();
    if (box.isEmpty() || scaleX() <= 0 || scaleY() <= 0) return;
    const Matrix toPicture = Matrix::scaling(kOverlaySharpness * scaleX(), kOverlaySharpness * scaleY()) *
                             Matrix::translation(-box.x, -box.y);
    const Rect size = toPicture * box;
    auto picture = std::make_shared<Pixels>(int(std::ceil(size.width)), int(std::ceil(size.height)));
    Pixels shape(picture->width(), picture->height());
    PixelTools::draw(*picture, source, toPicture * matrix().inverse() * source.matrix());
    PixelTools::draw(shape, *this, toPicture);
    PixelTools::copyAlpha(*picture, shape, {0, 0, double(shape.width()), double(shape.height())}, {});
    auto overlay = trimBitmap(picture);
    const Point trimmed = scale_ > 0 ? overlay->position() * (1 / scale_) : Point();
    overlay->setMatrix(toPicture.inverse() * Matrix::translation(trimmed.x, trimmed.y));
    removeChildren();
    addChild(overlay);
}

}  // namespace zantalia
