#include "client/rooms/PlaneObject3D.h"

#include <cmath>
#include <numbers>

#include "client/core/helpers/Camera3D.h"
#include "client/core/helpers/URLHelper.h"
#include "client/rooms/RoomGrid.h"
#include "client/rooms/RoomPlaces.h"
#include "client/ui/SpriteHelper.h"
#include "runtime/Recorder.h"

namespace zantalia {

using runtime::Bitmap;
using runtime::Matrix;
using runtime::Rect;
using runtime::Vertex;

PlaneObject3D::PlaneObject3D(const Position& middle, double width, double height, const Position& angle)
    : RoomObject3D(middle), width_(width), height_(height), angle_(angle) {
    enableScaling(false);
}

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

void PlaneObject3D::setPicture(runtime::PixelsPtr picture) {
    picture_ = std::move(picture);
    changed();
}

Position PlaneObject3D::at(double x, double y) const {
    const double across = x - width_ / 2, up = height_ / 2 - y;
    const double height = up * std::cos(angle_.m_a), depth = up * std::sin(angle_.m_a);
    const Position& middle = getPosition();
    return {middle.m_a + across * std::cos(angle_.m_b) - depth * std::sin(angle_.m_b),
            middle.m_b + across * std::sin(angle_.m_b) + depth * std::cos(angle_.m_b), middle.m_c + height};
}

void PlaneObject3D::project(const Camera3D& camera) {
    RoomObject3D::project(camera);
    const Point origin = camera.getScreenCoords(getPosition());
    corners_.clear();
    for (const Position& p : {at(0, 0), at(width_, 0), at(width_, height_), at(0, height_)}) {
        corners_.push_back({camera.getScreenCoords(p) - origin, camera.getDistanceRatio(p.m_b)});
    }
    changed();
}

void PlaneObject3D::onLoadAsset(ImageLoadHelper&, int, const Ref<DisplayObject>& content) {
    auto bitmap = runtime::as<Bitmap>(content);
    setPicture(bitmap ? bitmap->pixels() : SpriteHelper::buildBitmapdata(*content));
}

void PlaneObject3D::onLoadComplete() {
    RoomObject3D::onLoadComplete();
    removeChildren();  // the picture is drawn by the plane itself
}

void PlaneObject3D::draw(runtime::Recorder& recorder) const {
    bool fSeen = picture_ && corners_.size() == 4;
    for (const Corner& corner : corners_) fSeen = fSeen && corner.ratio > 0;
    if (fSeen) {
        const double w = picture_->width(), h = picture_->height();
        const Point texture[] = {{0, 0}, {w, 0}, {w, h}, {0, h}};
        std::vector<Vertex> vertices;
        for (int i : {0, 1, 2, 0, 2, 3}) vertices.push_back({corners_[i].at, texture[i], corners_[i].ratio});
        recorder.triangles(*picture_, vertices);
    }
    RoomObject3D::draw(recorder);
}

Rect PlaneObject3D::ownBounds(const Matrix& to) const {
    Rect box;
    for (std::size_t i = 0; i < corners_.size(); ++i) {
        const Point p = to * corners_[i].at;
        if (i == 0) box = {p.x, p.y, 0, 0};
        box = Rect::fromEdges(std::min(box.x, p.x), std::min(box.y, p.y), std::max(box.right(), p.x),
                              std::max(box.bottom(), p.y));
    }
    return box;
}

bool PlaneObject3D::ownHit(Point local) const {
    std::vector<Point> outline;
    for (const Corner& corner : corners_) outline.push_back(corner.at);
    return !outline.empty() && RoomGrid::isPointInPoly(local.x, local.y, outline);
}

}  // namespace zantalia
