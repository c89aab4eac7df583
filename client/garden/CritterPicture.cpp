#include "client/garden/CritterPicture.h"

#include "client/boot/Interface.h"
#include "client/core/web/URLHelper.h"
#include "client/garden/Hatchling.h"
#include "client/ui/ClipHelper.h"

namespace zantalia {

using namespace runtime;

static void fit(DisplayObject& picture, double width, double height) {
    const Rect area = picture.localBounds();
    if (area.isEmpty()) return;
    const double scale = std::min(width / area.width, height / area.height);
    picture.setScale(scale);
    picture.setPosition(-area.center().x * scale, -area.center().y * scale);
}

CritterPicture::CritterPicture(const Hatchling& hatchling, double width, double height)
    : width_(width), height_(height), loader_(hatchling.loadImage2({this, &CritterPicture::onLoaded})) {
    setTouchable(false);
}

void CritterPicture::onLoaded() {
    addChild(loader_);
    ClipHelper::stopRecursive(loader_->content(), 1);
    fit(*loader_, width_, height_);
}

CritterGardenLogo::CritterGardenLogo() {
    setTouchable(false);
    graphics().beginFill(0, 0);
    graphics().drawRect(0, 0, kWidth, kHeight);
    listen("complete", this, [this](Event&) { ClipHelper::stopRecursive(content(), 1); });
    load(URLHelper::urlWithVersion(Interface::imagePathOffset() + kLogoURL + ".svg"));
}

GardenPicture::GardenPicture(const std::string& url, double size) {
    setTouchable(false);
    listen("complete", this, [this, size](Event&) {
        ClipHelper::stopRecursive(content(), 1);
        const Point at = position();
        fit(*content(), size, size);
        setPosition(at.x, at.y);
    });
    load(URLHelper::urlWithVersion(url));
}

}  // namespace zantalia
