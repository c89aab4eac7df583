#include "client/rooms/PlaneObject3D.h"

#include <cmath>

#include "client/assets/ArtFile.h"
#include "client/core/web/URLHelper.h"
#include "client/rooms/Plane3D.h"
#include "client/rooms/RoomGrid.h"
#include "client/rooms/RoomPlaces.h"
#include "client/ui/SpriteHelper.h"
#include "runtime/PixelTools.h"
#include "runtime/Recorder.h"

namespace zantalia {

using runtime::Bitmap;
using runtime::Matrix;
using runtime::Rect;
using runtime::Vertex;

struct PlaneObject3D::Texture : runtime::Shared {
    std::string url;
    Ref<ArtFile> file;
    runtime::PixelsPtr picture;  // none until it has come
    double scaleX, scaleY, offsetX, offsetY;
    int layer, placement;
    std::vector<Vertex> vertices;
};

static runtime::PixelsPtr pixelsOf(const runtime::DisplayObject& content) {
    auto* bitmap = dynamic_cast<const Bitmap*>(&content);
    return bitmap ? bitmap->pixels() : SpriteHelper::buildBitmapdata(content);
}

PlaneObject3D::PlaneObject3D(const Position& middle, double width, double height, const Position& angle)
    : RoomObject3D(middle), width_(width), height_(height), angle_(angle) {
    enableScaling(false);
    // Changes no colour. What has a filter is drawn apart, so that masks cut the plane only, and kept: perspective is
    // dear.
    setFilters({runtime::Filter::colorMatrix({1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0})});
}

PlaneObject3D::~PlaneObject3D() = default;

Ref<PlaneObject3D> PlaneObject3D::readFromXML(const runtime::Xml& xml, const std::string& roomURL) {
    const Position angle(readAngle(xml, "tilt"), readAngle(xml, "turn"));
    auto plane =
        runtime::make<PlaneObject3D>(readPosition(xml), xml.number("width", 0), xml.number("height", 0), angle);
    plane->setName(xml["name"]);
    plane->setLayer(xml.integer("layer"));
    if (!xml["file"].empty()) plane->loadAssets({URLHelper::urlWithVersion(roomURL + "/" + xml["file"])});
    return plane;
}

void PlaneObject3D::setPlaneWidth(double width) {
    width_ = width;
    update();
}

void PlaneObject3D::setPlaneAngle(const Position& angle) {
    angle_ = angle;
    update();
}

void PlaneObject3D::setPicture(runtime::PixelsPtr picture) {
    picture_ = std::move(picture);
    update();
}

PVMatrix3D PlaneObject3D::getTransform() const {
    const double ct = std::cos(angle_.a), st = std::sin(angle_.a);
    const double c = std::cos(angle_.b), s = std::sin(angle_.b);
    PVMatrix3D transform{c, -s * ct, -s * st, 0, s, c * ct, c * st, 0, 0, -st, ct, 0};
    transform.setPosition(getPosition());
    return transform;
}

Position PlaneObject3D::at(double x, double y) const {
    return getTransform() * Position(x - width_ / 2, 0, height_ / 2 - y);
}

// --- what covers it ---

PlaneObject3D::Texture* PlaneObject3D::texture(const std::string& url) const {
    auto found = std::ranges::find(textures_, url, [](const Ref<Texture>& t) { return t->url; });
    return found == textures_.end() ? nullptr : found->get();
}

bool PlaneObject3D::hasTexture(const std::string& url) const { return texture(url); }

void PlaneObject3D::addTexture(const std::string& url, double scaleX, double scaleY, double offsetX, double offsetY,
                               int layer, int placement) {
    removeTexture(url);
    auto texture = runtime::make<Texture>();
    texture->url = url;
    texture->scaleX = scaleX;
    texture->scaleY = scaleY;
    texture->offsetX = offsetX;
    texture->offsetY = offsetY;
    texture->layer = layer;
    texture->placement = placement;
    auto above = std::ranges::find_if(textures_, [&](const Ref<Texture>& other) { return other->layer > layer; });
    textures_.insert(above, texture);
    texture->file = ArtFile::get(url);
    texture->file->listen("complete", this, &PlaneObject3D::onTexture);
    if (texture->file->isReady()) onTexture();
}

void PlaneObject3D::onTexture() {
    for (const Ref<Texture>& texture : textures_) {
        if (texture->picture || !texture->file->isReady()) continue;
        if (const Ref<DisplayObject> content = texture->file->create()) texture->picture = pixelsOf(*content);
    }
    update();
}

void PlaneObject3D::removeTexture(const std::string& url) {
    if (std::erase_if(textures_, [&](const Ref<Texture>& t) { return t->url == url; })) changed();
}

void PlaneObject3D::scaleTexture(const std::string& url, double scaleX, double scaleY) {
    Texture* found = texture(url);
    if (!found) return;
    found->scaleX = scaleX;
    found->scaleY = scaleY;
    update();
}

void PlaneObject3D::addOverlay(const Ref<DisplayObject>& object, double x, double y) {
    if (!overlays_) overlays_ = addChild(runtime::make<Sprite>());
    overlays_->setTouchable(false);
    object->setPosition(x, y);
    overlays_->addChild(object);
}

void PlaneObject3D::addMask(const Ref<DisplayObject>& mask) {
    if (!masks_) {
        masks_ = addChildAt(runtime::make<Sprite>(), 0);
        masks_->setTouchable(false);
        masks_->setBlendMode(runtime::BlendMode::Erase);
    }
    masks_->addChild(mask);
}

void PlaneObject3D::removeMask(const Ref<DisplayObject>& mask) {
    if (masks_ && mask->parent() == masks_.get()) masks_->removeChild(mask);
}

// --- how it is seen ---

void PlaneObject3D::project(const Camera3D& camera) {
    RoomObject3D::project(camera);
    const Point origin = camera.getScreenCoords(getPosition());
    outline_.clear();
    for (const Position& p : {at(0, 0), at(width_, 0), at(width_, height_), at(0, height_)}) {
        outline_.push_back(camera.getScreenCoords(p) - origin);
    }
    vertices_.clear();
    if (picture_)
        addQuad(
            camera, vertices_, {0, 0, width_, height_}, {0, 0, double(picture_->width()), double(picture_->height())});
    for (const Ref<Texture>& texture : textures_) layTiles(camera, *texture);
    changed();
}

void PlaneObject3D::addQuad(const Camera3D& camera, std::vector<Vertex>& vertices, const Rect& area,
                            const Rect& picture) const {
    const Point origin = camera.getScreenCoords(getPosition());
    Vertex corners[4];
    for (int i = 0; i < 4; ++i) {
        const bool fRight = i == 1 || i == 2, fLower = i > 1;
        const Position p = at(fRight ? area.right() : area.x, fLower ? area.bottom() : area.y);
        corners[i] = {camera.getScreenCoords(p) - origin,
                      {fRight ? picture.right() : picture.x, fLower ? picture.bottom() : picture.y},
                      camera.getDistanceRatio(p.b)};
        if (corners[i].q <= 0) return;
    }
    for (int i : {0, 1, 2, 0, 2, 3}) vertices.push_back(corners[i]);
}

void PlaneObject3D::layTiles(const Camera3D& camera, Texture& texture) const {
    texture.vertices.clear();
    if (!texture.picture) return;
    const double w = texture.picture->width() * texture.scaleX, h = texture.picture->height() * texture.scaleY;
    const bool fRow = texture.placement != kEverywhere;
    const double top = texture.placement == kLowerRow ? height_ - h : texture.offsetY;
    const double middle = width_ / 2 + texture.offsetX;
    const Rect plane{0, 0, width_, height_};
    for (double y = top; y < (fRow ? top + 1 : height_); y += h) {
        for (double x = middle - w * std::ceil(middle / w); x < width_; x += w) {
            const Rect part = plane.intersected({x, y, w, h});
            if (part.isEmpty()) continue;
            addQuad(camera, texture.vertices, part,
                    {(part.x - x) / texture.scaleX, (part.y - y) / texture.scaleY, part.width / texture.scaleX,
                     part.height / texture.scaleY});
        }
    }
}

void PlaneObject3D::onLoadAsset(ImageLoadHelper&, int, const Ref<DisplayObject>& content) {
    const double width = content->width(), height = content->height();
    if (dynamic_cast<const Bitmap*>(content.get()) || width < 1 || height < 1) return setPicture(pixelsOf(*content));
    auto pixels = std::make_shared<runtime::Pixels>(int(width), int(height));
    runtime::PixelTools::drawLater(
        content, pixels, Matrix::scaling(int(width) / width, int(height) / height), {this, &PlaneObject3D::setPicture});
}

void PlaneObject3D::onLoadComplete() {
    RoomObject3D::onLoadComplete();
    removeChildren();  // the picture is drawn by the plane itself
    if (masks_) addChild(masks_);
    if (overlays_) addChild(overlays_);
}

// What lies under an opaque wallpaper needs no drawing.
bool PlaneObject3D::isCovered() const {
    return std::ranges::any_of(textures_, [](const Ref<Texture>& texture) {
        return texture->picture && texture->picture->isOpaque() && texture->placement == kEverywhere;
    });
}

void PlaneObject3D::draw(runtime::Recorder& recorder) const {
    if (!vertices_.empty() && !isCovered()) recorder.triangles(*picture_, vertices_);
    for (const Ref<Texture>& texture : textures_) {
        if (!texture->vertices.empty()) recorder.triangles(*texture->picture, texture->vertices);
    }
    RoomObject3D::draw(recorder);
}

Rect PlaneObject3D::ownBounds(const Matrix& to) const { return boundsOf(outline_, to); }

bool PlaneObject3D::ownHit(Point local) const {
    return !outline_.empty() && RoomGrid::isPointInPoly(local.x, local.y, outline_);
}

}  // namespace zantalia
