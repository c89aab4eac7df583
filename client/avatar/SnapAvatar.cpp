#include "client/avatar/SnapAvatar.h"

#include "client/avatar/ClothingManager.h"
#include "client/avatar/SpriteAvatar.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/diag/Output.h"
#include "client/model/Pcache.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MessageHandler.h"
#include "client/protocol/PlainMessages.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "runtime/Pictures.h"

namespace zantalia {

using namespace runtime;

static constexpr char kFilenameBody[] = "body.png", kFilenameHead[] = "head.png";

SnapAvatar::SnapAvatar() {
    DrawUtils::fillRect(graphics(), 0, 0, SpriteStage2d::designWidth, SpriteStage2d::designHeight, Colors::Plum);
    next();
}

SnapAvatar::~SnapAvatar() = default;

void SnapAvatar::wait(double ms, void (SnapAvatar::*then)()) {
    if (waiting_) waiting_->cancel();
    waiting_ = Delayer::call(ms, {this, then});
}

void SnapAvatar::next() {
    if (avatar_) {
        avatar_->removeFromParent();
        avatar_->destroy();
        avatar_ = nullptr;
    }
    if (userid_ == kMaxUserID) {
        Output::trace("Finished rendering all users");
        return removeFromParent();
    }
    ++userid_;
    Pcache::ensurePlayer({userid_}, {this, &SnapAvatar::dress});
}

void SnapAvatar::dress() {
    constexpr double kPatience = kMinutes;
    if (!Pcache::getPlayer(userid_)) return next();
    avatar_ = make<SpriteAvatar>(*this, SpriteStage2d::designWidth / 2 - 92, 100, userid_);
    avatar_->listen(SpriteAvatar::PERSON_LOADED, this, [this] {
        // There are no clothes where nobody lives.
        if (avatar_->clothingmanager()->isOutfitEmpty()) return wait(1, &SnapAvatar::next);
        avatar_->setXY(SpriteStage2d::designWidth / 2, 600, false);
        wait(2000, &SnapAvatar::capture);
    });
    wait(kPatience, &SnapAvatar::next);  // somebody whose clothes don't come is passed over
}

void SnapAvatar::capture() {
    wait(2000, &SnapAvatar::next);
    camera_ = make<PersonImageCapture>();
    camera_->setAngle(0);
    camera_->listen(PersonImageCapture::COMPLETE, this, [this] {
        if (!camera_->success()) return;
        sendPNG(camera_->head(), kFilenameHead);
        sendPNG(camera_->body(), kFilenameBody);
    });
    camera_->captureBitmap(*avatar_->spritePerson, false);
}

void SnapAvatar::sendPNG(const PixelsPtr& picture, const std::string& fileName) const {
    ClientSocket::info().report(
        MsgTag::kTagMessageImage,
        Portrait{encodePng(*picture), "png-binary", userid_, fileName, fileName == kFilenameBody});
}

}  // namespace zantalia
