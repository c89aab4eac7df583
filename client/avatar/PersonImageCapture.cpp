#include "client/avatar/PersonImageCapture.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "client/avatar/AnimationManager.h"
#include "client/avatar/OutfitRequests.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/model/Pcache.h"
#include "client/protocol/PlainMessages.h"
#include "client/shell/ShellLocalStorage.h"
#include "client/ui/SpriteHeadshot.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"
#include "runtime/Pictures.h"
#include "runtime/PixelTools.h"

namespace zantalia {

using namespace runtime;

static constexpr int kFramesToPose = 4;
static constexpr double kPatience = 15000;  // for clothes that don't come
static constexpr double kSideways = 35 * std::numbers::pi / 180;
static constexpr double kGlow = 20;  // what filters add at each side

namespace {

// The same picture twice does no harm, so it may wait for a lost connection.
class SreqSnapshot : public SreqFor<SretvalOutfitStatus> {
public:
    SreqSnapshot(const std::string& fileName, const std::string& bytes, bool fMaster)
        : SreqFor(MsgTag::kTagMessageCharacterThumbnail, Ksocket::Info, Repeat::AfterReconnect) {
        constexpr int kPng = 1;
        write(CharacterThumbnail({}, fileName, bytes, kPng, !fMaster, fMaster));
    }
};

}  // namespace

void Person::saveImageToServer(const Callback<void()>& done) const {
    make<PersonImageCapture>()->saveImageToServer(*this, done);
}

static constexpr char kDue[] = "picturesDue";
bool PersonImageCapture::isDue() { return ShellLocalStorage::read(kDue).flag(); }
void PersonImageCapture::setDue(bool fDue) {
    if (fDue != isDue()) ShellLocalStorage::write(kDue, fDue, true);
}

// --- the copy and its poses ---

void PersonImageCapture::setSize(int width, int height) {
    width_ = width;
    height_ = height;
}

void PersonImageCapture::cleanup() { body_ = head_ = nullptr; }

void PersonImageCapture::saveImageToServer(const Person& person, const Callback<void()>& done) {
    done_ = done;
    scale_ = kBodyScaleDefault;
    captureBitmap(person);
}

void PersonImageCapture::captureBitmap(const Person& person, bool fSendToServer) {
    if (!angle_) angle_ = (Chance::below(3) - 1) * kSideways;
    if (figure_) figure_->destroy();
    figure_ = make<PersonSnapshot>(person);
    figure_->setFilters(person.filters());
    figure_->forceEyesOpen(true);
    shownScale_ = person.scaleY();
    fSend_ = fSendToServer;
    userid_ = Pcache::useridMe();
    fSuccess_ = false;
    uploads_.clear();
    pose_ = Pose::Body;
    pose(*angle_, make<AnimationManager>(*figure_)->poseInClothes());  // in a room he breathes, and stands in his car
    takenAt_ = Clock::now();
    giveUpAt_ = takenAt_ + kPatience;
    self_ = this;
    EnterFrameHelper::addListener({this, &PersonImageCapture::onFrame}, false);
}

void PersonImageCapture::pose(double angle, const std::string& animation) {
    frames_ = pose_ == Pose::Body ? kFramesToPose : 1;
    figure_->setCameraAngle(angle);
    figure_->startAnimation(animation, false, false, true);
    figure_->forceRedraw();
}

bool PersonImageCapture::isPosed() const { return figure_->isAllWornItemsLoaded() && figure_->isSettled(); }

// One picture a frame: nobody shall notice.
void PersonImageCapture::onFrame() {
    if (--frames_ > 0) return;
    if (!isPosed()) {
        if (Clock::now() > giveUpAt_) finish();
        return;
    }
    if (pose_ == Pose::Body) {
        if (!drawBody()) return finish();
        pose_ = Pose::Head;
        pose(0, "static");
    } else if (pose_ == Pose::Head) {
        drawHead(53, 70);
        pose_ = Pose::LargeHead;
    } else {
        drawHead(212, 280);
        fSuccess_ = true;
        finish();
    }
}

void PersonImageCapture::finish() {
    pose_ = Pose::Done;
    EnterFrameHelper::removeListener({this, &PersonImageCapture::onFrame}, false);
    fPasses_ = figure_->hasEffects();
    figure_->destroy();
    figure_ = nullptr;
    dispatchEvent(Event(COMPLETE));
    if (fSend_ && fSuccess_) {
        upload();
    } else {
        end();
    }
}

void PersonImageCapture::end() {
    std::exchange(done_, nullptr)();
    self_ = nullptr;
}

// --- drawing ---

// The feet are at (0, 0) of the figure, and in the middle of the picture.
bool PersonImageCapture::drawBody() {
    Rect body = figure_->localBounds();
    const std::optional<Rect> head = figure_->getHeadBounds(figure_.get());
    if (!head || body.isEmpty()) return false;
    fAllCostume_ = head->width == body.width && head->height == body.height;
    if (!figure_->filters().empty()) {
        const double glow = kGlow * scale_;
        body = {body.x - glow, body.y - glow, body.width + 2 * glow, body.height + glow};
    }
    headBounds_ = {
        scale_ * (head->x - body.x), scale_ * (head->y - body.y), scale_ * head->width, scale_ * head->height};
    if (width_ && height_) {
        drawInto(width_, height_, body);
    } else {
        drawTrimmed(body, *head);
    }
    if (fSend_) uploads_.push_back({fileName_, body_});
    return true;
}

void PersonImageCapture::drawInto(int width, int height, const Rect& body) {
    constexpr double kBelow = 2;
    auto picture = std::make_shared<Pixels>(width, height);
    const Point move{width / 2.0, height - body.bottom() * scale_ - kBelow};
    PixelTools::draw(*picture, *figure_, Matrix{scale_, 0, 0, scale_, move.x, move.y});
    headBounds_.x += body.x * scale_ + move.x;
    headBounds_.y += body.y * scale_ + move.y;
    body_ = picture;
}

// Two pixels carry numbers for those who place the picture: half of one, as how opaque a grey is.
static void writeNumber(Pixels& picture, int y, double number) {
    const auto value = std::uint32_t(std::max(0.0, number));
    PixelTools::set(picture, 0, y, (value & 0xFE) << 23 | 0x7F7F7F);
}

void PersonImageCapture::drawTrimmed(const Rect& body, const Rect& head) {
    const double half = std::max(-body.x, body.right());
    const int width = std::max(1, int(std::ceil(2 * half * scale_)));
    const int height = std::max(1, int(std::ceil(body.height * scale_)));
    Pixels all(width, height);
    PixelTools::draw(all, *figure_, Matrix{scale_, 0, 0, scale_, half * scale_, -body.y * scale_});
    const Rect seen = PixelTools::visibleArea(all);
    // As much on both sides, so that the feet stay in the middle.
    const int margin = seen.isEmpty() ? 0 : int(std::min(seen.x, width - seen.right()));
    auto picture = std::make_shared<Pixels>(width - 2 * margin, seen.isEmpty() ? height : int(seen.height));
    PixelTools::copy(*picture, all, seen, {seen.x - margin, 0});
    const double top = scale_ / (shownScale_ ? shownScale_ : 1) * (head.y - body.y) - seen.y;
    writeNumber(*picture, 0, top);
    writeNumber(*picture, 1, body.bottom() * scale_);  // below the feet
    headBounds_.x += picture->width() / 2.0 + body.x * scale_;
    headBounds_.y += picture->height() - body.height * scale_;
    body_ = picture;
}

void PersonImageCapture::drawHead(int width, int height) {
    constexpr double kSides = 10, kLift = 5;
    head_ = nullptr;
    const std::optional<Rect> head = figure_->getHeadBounds(figure_.get());
    if (!head || head->isEmpty()) return;
    const double scale =
        fAllCostume_ ? std::min(width / head->width, height / head->height) : (width - kSides) / head->width;
    const double lift = fAllCostume_ ? 0 : kLift;
    const Point middle = head->center();
    auto picture = std::make_shared<Pixels>(width, height);
    PixelTools::draw(
        *picture, *figure_,
        Matrix{scale, 0, 0, scale, width / 2.0 - middle.x * scale, height / 2.0 - lift - middle.y * scale});
    head_ = picture;
    if (fSend_) uploads_.push_back({pose_ == Pose::Head ? "head.png" : "head2.png", head_});
}

// --- to the server ---

void PersonImageCapture::upload() {
    auto files = std::make_shared<std::vector<std::string>>();
    const auto encode = [files, uploads = uploads_] {
        for (const Upload& upload : uploads) files->push_back(encodePng(*upload.picture));
    };
    Loop::get().work(encode, [keep = Ref<PersonImageCapture>(this), files] {
        // He has signed out, and the next one on this device has pictures of her own.
        if (keep->userid_ != Pcache::useridMe()) return keep->end();
        const Player* me = Pcache::playerMe();
        keep->versionBefore_ = me ? me->imageVersion : 0;
        keep->headsOnTheirWay_ = int(files->size()) - 1;
        keep->fHeadsSaved_ = true;
        for (std::size_t i = 0; i < files->size(); ++i) keep->send(keep->uploads_[i], (*files)[i]);
        if (keep->headsOnTheirWay_ == 0) keep->end();
    });
}

void PersonImageCapture::send(const Upload& upload, const std::string& bytes) {
    const bool fMaster = upload.fileName == fileName_;
    const auto answered = [this](SretvalOutfitStatus* reply) { onHeadSaved(reply && reply->kserror.fSuccess()); };
    make<SreqSnapshot>(upload.fileName, bytes, fMaster)
        ->send(fMaster ? SreqSnapshot::Function() : SreqSnapshot::Function(this, answered));
}

// The address of a picture has its version: it changes when all of them are there.
void PersonImageCapture::onHeadSaved(bool fSaved) {
    fHeadsSaved_ = fHeadsSaved_ && fSaved;
    if (--headsOnTheirWay_ > 0) return;
    if (fHeadsSaved_) {
        if (Player* me = Pcache::playerMe()) {
            me->imageVersion = std::max(me->imageVersion, versionBefore_ + int(uploads_.size()) - 1);
        }
        if (lastChoice <= takenAt_) setDue(fPasses_);
        SpriteHeadshot::updateAllHeadshots();
        dispatchEvent(Event(UPLOAD_FINISHED));
    }
    end();
}

}  // namespace zantalia
