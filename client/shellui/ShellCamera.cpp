#include "client/shellui/ShellCamera.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/boot/Plat.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/text/HelperString.h"
#include "client/core/time/Delayer.h"
#include "client/core/web/SystemLink.h"
#include "client/model/PhotoCache.h"
#include "client/quests/QuestHint.h"
#include "client/shell/Places.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellResources.h"
#include "client/shell/ShellSettings.h"
#include "client/ui/Colors.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/SplashScreen.h"
#include "runtime/Bitmap.h"
#include "runtime/InputEvents.h"
#include "runtime/Log.h"
#include "runtime/PixelTools.h"
#include "runtime/Pixels.h"

namespace zantalia {

using namespace runtime;

static constexpr double kBlinkTime = 100, kShrinkTime = 700;
static constexpr Point kAlbum{405, 15};  // in the top bar: there the picture flies
static constexpr double kMarkRight = 5, kMarkBottom = 4;
static constexpr double kVolume = 0.15;

static int currentPlaceID() {
    Ref<Place> place = Places::currentPlace();
    return place ? place->getID() : 0;
}

ShellCamera::ShellCamera(Shell& shell)
    : shell_(shell),
      button_(make<CameraButton>(Btncontrol::Function(
          this,
          [this](MouseEvent& event) {
              event.stopPropagation();
              onClickCamera();
          }))),
      viewer_(make<Sprite>()) {
    setName("camera");
    setMouseEnabled(false);
    button_->setVisible(false);
    viewer_->setTouchable(false);
    viewer_->listen("escape", this, &ShellCamera::deactivate);
    drawViewer(kPictureWidth, kPictureHeight);
}

ShellCamera::~ShellCamera() = default;

void ShellCamera::drawViewer(double width, double height, bool fBlink) {
    Graphics& g = viewer_->graphics();
    g.clear();
    if (fBlink) g.beginFill(Colors::White);
    g.lineStyle(kPictureFrameWidth, Colors::White, 0.7);
    g.drawRect(0, 0, width, height);
    if (fBlink) g.endFill();
}

void ShellCamera::showMessage(const char* titleKey, const char* messageKey) {
    if (DisplayObject* before = stage2d()->childByName("popup")) stage2d()->removeChild(before);
    auto box = make<DialogMessageBox>(LString(titleKey), LString(messageKey));
    box->setName("popup");
    box->showModal();
}

// --- aiming ---

void ShellCamera::onClickCamera() {
    const bool fAims = isActive() && !flash_ && !shrink_;
    if (isActive()) deactivate();
    if (fAims) return;  // else the last picture flies, and he wants the next one
    if (!fEnabled_) return showMessage("shell.camera.disabledtitle", "shell.camera.disabledmsg");
    if (PhotoCache::instance().isFull()) return showMessage("shell.camera.fulltitle", "shell.camera.fullmsg");
    activate();
}

void ShellCamera::activate() {
    drawViewer(kPictureWidth, kPictureHeight);
    viewer_->setScale(1);
    stage2d()->addChild(viewer_);
    // No finger is there yet: the frame waits in the middle.
    aim(Plat::current().fSupportsTouchInput()
            ? Point{stage2d()->width(), stage2d()->height()} * 0.5
            : Point{stage2d()->mouseX(), stage2d()->mouseY()});
    // Whatever is on the screen can be taken.
    const auto fPicture = [this](const DisplayObject& pressed) { return !button_->contains(&pressed); };
    hand_ = make<InHand>(InHand::Function(this, &ShellCamera::aim), InHand::Function(this, &ShellCamera::onTakePicture),
                         InHand::Takes(this, fPicture));
    if (!sound_) sound_ = ShellResources::getSound(ShellSettings::kSoundCamera);
    sound_->load(this);
    if (!mark_) KlogoWorld::watermark.load({this, [this](Ref<DisplayObject> mark) { mark_ = std::move(mark); }});
}

// The frame stays on the screen. It hangs at the mouse by its lower right corner; a finger points at what it means.
void ShellCamera::aim(Point at) {
    const double part = Plat::current().fSupportsTouchInput() ? 0.5 : 1;
    const Rect window = SpriteStage2d::window();
    viewer_->setPosition(std::clamp(at.x - part * kPictureWidth, window.x, window.right() - kPictureWidth),
                         std::clamp(at.y - part * kPictureHeight, 0.0, stage2d()->height() - kPictureHeight));
}

void ShellCamera::deactivate() {
    if (hand_) hand_->stop();
    hand_.reset();
    if (flash_) std::exchange(flash_, nullptr)->cancel();
    if (shrink_) std::exchange(shrink_, nullptr)->stop();
    viewer_->removeFromParent();
    shell_.updateAlbum();
}

void ShellCamera::onTakePicture() {
    hand_->stop();
    if (!capturePicture({viewer_->x(), viewer_->y(), kPictureWidth, kPictureHeight})) return deactivate();
    if (!sound_->fLoadComplete()) return;
    sound_->setVolume(kVolume);
    sound_->play(this);
}

// --- the picture ---

bool ShellCamera::capturePicture(const Rect& part) {
    if (!fEnabled_) return false;
    Ref<Bitmap> picture;
    if (!guarded("Camera", [&] { picture = develop(part); })) {
        showMessage("shell.camera.errortitle", "shell.camera.errormsg");
        return false;
    }
    PhotoCache::instance().addPicture(picture, currentPlaceID());
    blink(part);
    SystemLink::questEvent("photo(" + std::to_string(currentPlaceID()) + ", shoot)");
    QuestHint::update(this);
    return true;
}

Ref<Bitmap> ShellCamera::develop(const Rect& part) const {
    constexpr double s = kPictureScale;
    auto pixels = std::make_shared<Pixels>(int(part.width * s), int(part.height * s), 0xFFFFFFFF);
    PixelTools::draw(*pixels, shell_, Matrix::scaling(s, s) * Matrix::translation(-part.x, -part.y));
    const Ref<DisplayObject> mark = mark_ ? mark_ : ArtLibrary::create(KlogoWorld::watermark.art());
    const Rect size = mark->localBounds();
    PixelTools::draw(
        *pixels, *mark,
        Matrix::translation(
            kPictureWidth * s - kMarkRight - size.right() * s, kPictureHeight * s - kMarkBottom - size.bottom() * s) *
            Matrix::scaling(s, s));
    return make<Bitmap>(pixels, true);
}

// A flash, then the picture flies to the album.
void ShellCamera::blink(const Rect& part) {
    start_ = {part.x, part.y};
    drawViewer(part.width, part.height, true);
    viewer_->setScale(1);
    viewer_->setPosition(part.x, part.y);
    stage2d()->addChild(viewer_);
    flash_ = Delayer::call(kBlinkTime, {this, [this] {
                                            flash_.reset();
                                            drawViewer(kPictureWidth, kPictureHeight);
                                            shrink_ = make<ValueTween>(
                                                ValueTween::Function(this, &ShellCamera::shrink),
                                                ValueTween::Function(this,
                                                                     [this](double value) {
                                                                         shrink(value);
                                                                         if (stage()) deactivate();
                                                                     }),
                                                1, 0, kShrinkTime);
                                        }});
}

void ShellCamera::shrink(double value) {
    viewer_->setScale(std::max(value, 0.1));
    viewer_->setPosition(start_.x * value + kAlbum.x * (1 - value), start_.y * value + kAlbum.y * (1 - value));
}

// --- quests ---

// "photo(12,save)": a picture of that place, 0 for any.
bool ShellCamera::placeHint(const Ref<DisplayObject>& hint, const std::string& text) {
    const std::size_t open = text.find('('), close = text.rfind(')');
    if (open == text.npos || close == text.npos || close < open || !button_->parent()) return false;
    const std::vector<std::string> words = HelperString::split(text.substr(open + 1, close - open - 1), ',');
    const int place = int(HelperString::toWholeNumber(words[0]).value_or(0));
    if (words.size() > 1 && words[1] == "save") {
        const PhotoCache& photos = PhotoCache::instance();
        if (place ? photos.containsPictureFromPlace(place) : !photos.isEmpty()) return false;
    }
    if (place && place != currentPlaceID()) return false;
    button_->parent()->addChild(hint);
    hint->setPosition(button_->x() + button_->width() / 2, button_->y() - 12);
    return true;
}

}  // namespace zantalia
