#include "client/slots/JackpotPhoto.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/core/text/StringUtils.h"
#include "client/core/web/URLHelper.h"
#include "client/mail/album/AlbumMessages.h"
#include "client/mail/album/DialogFBPhotoMessage.h"
#include "client/model/PhotoCache.h"
#include "client/shell/social/SocialHelper.h"
#include "client/slots/DialogJackpotShare.h"
#include "client/ui/SplashScreen.h"
#include "client/world/WorldClientInterface.h"
#include "runtime/Bitmap.h"
#include "runtime/Pictures.h"
#include "runtime/PixelTools.h"

namespace zantalia {

using namespace runtime;

static constexpr int kHall = 166;

JackpotPhoto::JackpotPhoto(WorldClientInterface& world, const std::string& machine, double winnings)
    : world_(world), machine_(machine), winnings_(winnings) {}

void JackpotPhoto::take(const DisplayObject& cabinet, const Rect& area) {
    photo_ = std::make_shared<Pixels>(int(area.width), int(area.height), 0xFF000000);
    PixelTools::draw(*photo_, cabinet, Matrix{1, 0, 0, 1, -area.x, -area.y});
    const auto stamp = [photo = photo_](const Ref<DisplayObject>& logo) {
        const Rect size = logo->localBounds();
        const double x = photo->width() - size.width - 5 - size.x, y = photo->height() - size.height - 4 - size.y;
        PixelTools::draw(*photo, *logo, Matrix{1, 0, 0, 1, x, y});
        photo->touch();
    };
    KlogoWorld::watermark.load({this, stamp});
}

void JackpotPhoto::keepForLater() { PhotoCache::instance().addPicture(make<Bitmap>(photo_), kHall); }

std::string JackpotPhoto::words() const {
    return LS("slotmachine.share.message", StringUtils::formatInteger(winnings_), machine_).toString();
}

void JackpotPhoto::saveSnapshot() {
    constexpr int kJpeg = 2, kQuality = 80;
    const NewPhoto photo{.format = kJpeg, .image = encodeJpeg(*photo_, kQuality), .caption = words()};
    world_.keep(MsgTag::kTagMessageSavePhotos, SavePhotos{.photo = photo});
}

void JackpotPhoto::shareJackpot() {
    SocialHelper::publishTouch(
        {.trackingTag = "jackpot",
         .title = LS("slotmachine.share.title").toString(),
         .description = words(),
         .imgUrl = Interface::imagePathOffset() + URLHelper::urlWithVersion("i/qv/partners/shared/jackpot.png"),
         .action = LS("spin.share.dialog.confirmation").toString()});
}

// Only to who has connected the program with the network.
void JackpotPhoto::offerToShare() {
    if (!SocialHelper::isConnected()) return;
    const auto post = [this] { DialogFBPhotoMessage::postPhotos({photo_}, {words()}, "jackpotPhoto"); };
    make<DialogJackpotShare>(photo_, DialogJackpotShare::Function(this, post),
                             DialogJackpotShare::Function(this, &JackpotPhoto::shareJackpot))
        ->showModal();
}

}  // namespace zantalia
