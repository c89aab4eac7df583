#include "client/directory/CoverFlow3D.h"

#include "client/boot/Interface.h"
#include "client/directory/SpriteCondoDisplay.h"
#include "client/rooms/Camera3D.h"
#include "client/rooms/PlaneObject3D.h"
#include "client/ui/Colors.h"
#include "runtime/Meant.h"

namespace zantalia {

using namespace runtime;

static constexpr double kLeft = 254, kTop = -44, kWidth = 638, kHeight = 500;
static constexpr double kPlaneWidth = 330, kPlaneHeight = 165;

// A picture that stands in the row. It turns about its upright axis, and leans back a little when it is in front.
class CoverFlowPlane : public PlaneObject3D {
public:
    struct Place {
        double x, z, turn, tilt;  // degrees

        Place towards(const Place& to, double part) const {
            const auto between = [part](double a, double b) { return a + (b - a) * part; };
            return {between(x, to.x), between(z, to.z), between(turn, to.turn), between(tilt, to.tilt)};
        }
    };

    CoverFlowPlane(const std::string& url, Ref<Camera3D> camera, const Place& place)
        : PlaneObject3D({}, kPlaneWidth, kPlaneHeight, {}), camera_(std::move(camera)), at_(place), to_(place) {
        setVisible(false);
        setMouseEnabled(true);
        setButtonMode(true);
        highlight(false);
        show(Interface::imagePathOffset() + "i/world/condos/condo_default.svg", 0);
        show(url, 1);
        listen("rollOver", this, [this] { highlight(true); });
        listen("rollOut", this, [this] { highlight(false); });
        place_(place);
    }

    void setTarget(const Place& to) {
        from_ = at_;
        to_ = to;
    }
    void move(double part) { place_(from_.towards(to_, part)); }

    void update() override { project(*camera_); }

private:
    // Homes are photographed 400 wide; their upper and lower edges stay out of the picture.
    void show(const std::string& url, int layer) {
        constexpr double kScale = kPlaneWidth / 400, kPhotoHeight = 266 * kScale;
        addTexture(url, kScale, kScale, kPlaneWidth / 2, (kPlaneHeight - kPhotoHeight) / 2, layer, kEverywhere);
    }

    void place_(const Place& place) {
        constexpr double kRadians = M_PI / 180;
        at_ = place;
        PlaneObject3D::setPosition(Position(place.x, place.z, -kPlaneHeight / 2));
        setPlaneAngle({place.tilt * kRadians, place.turn * kRadians});
    }

    void highlight(bool fOn) {
        setFilters({fOn ? Filter::glow(Colors::GoldLight, 1, 8, 8, 2) : Filter::glow(Colors::Ink, 0.6, 6, 6, 1)});
    }

    Ref<Camera3D> camera_;
    Place at_, from_{}, to_;
};

CoverFlow3D::CoverFlow3D()
    : CoverFlowPages(1, kLeft, int(kWidth), "directory.nofriends"),
      paperBase_(addChildAt(make<Sprite>(), 0)),
      camera_(make<Camera3D>()),
      spCondoDisplay_(addChildAt(make<SpriteCondoDisplay>(), 1)) {
    paperBase_->setPosition(kLeft, kTop);
    paperBase_->setClipRect(Rect{0, 0, kWidth, kHeight});
    addDragArea(*paperBase_);
    // The picture in front shows in its own size.
    camera_->setPosition(0, -1000, -40);
    camera_->setFocalLength(820);
    camera_->setFocalPoint(kWidth / 2, 283);
    spCondoDisplay_->setVisible(false);
    spCondoDisplay_->listen(CoverFlowEvent::ITEM_CLICK, this, [this](CoverFlowEvent& event) { dispatchEvent(event); });
}

CoverFlow3D::~CoverFlow3D() = default;

// New ones come from behind the row, those at its end from before it.
void CoverFlow3D::renderPlane(int position) {
    const double z = (dataProvider()->total() / 2.0 - position) * 10;
    auto plane = make<CoverFlowPlane>(entry(position).imageUrl, camera_, CoverFlowPlane::Place{0, z, 0, 0});
    setMeant(*plane, Meant::Covered);
    plane->setName("home." + std::to_string(position + 1));
    plane->listen("click", this, [this, position] { onClick(position); });
    planes_[position] = paperBase_->addChild(plane);
}

void CoverFlow3D::removePlane(int position) {
    if (const auto plane = planes_.extract(position)) plane.mapped()->removeFromParent();
    if (planes_.empty()) spCondoDisplay_->setVisible(false);
}

void CoverFlow3D::onClick(int position) {
    if (position != this->position()) return setPosition(position);
    dispatchEvent(CoverFlowEvent(CoverFlowEvent::ITEM_CLICK, position));
}

// Until all around it have come, the one in front stays.
void CoverFlow3D::shiftToItem(int position, bool fThere) {
    constexpr double PLANE_ANGLE = 92, PLANE_SEPARATION = 47, PLANE_OFFSET = 100, SELECT_PLANE_Z = -180;
    constexpr double kLean = -3, TWEEN_TIME = 800;
    constexpr int kSeen = 6;
    if (!fThere) return;
    for (const auto& [i, plane] : planes_) {
        const int away = std::abs(i - position), side = i < position ? -1 : 1;
        plane->setTarget(away ? CoverFlowPlane::Place{side * (PLANE_SEPARATION * (away + 1) + PLANE_OFFSET), 0,
                                                      -side * PLANE_ANGLE, 0}
                              : CoverFlowPlane::Place{0, SELECT_PLANE_Z, 0, kLean});
        if (away <= kSeen) plane->setVisible(true);
    }
    // The nearer to the one in front, the further in front.
    std::vector<int> order;
    for (const auto& [i, plane] : planes_) order.push_back(i);
    std::ranges::stable_sort(order, std::greater(), [&](int i) { return std::abs(i - position); });
    for (int i : order) paperBase_->addChild(planes_[i]);

    if (moving_) moving_->stop();
    moving_ = make<ValueTween>(ValueTween::Function(this, &CoverFlow3D::move),
                               ValueTween::Function(this, &CoverFlow3D::move), 0, 1, TWEEN_TIME);
    moving_->setEasing(Easing::out(&Easing::exponentialIn));
    spCondoDisplay_->setData(entry(position));
    spCondoDisplay_->setVisible(true);
}

void CoverFlow3D::move(double part) {
    for (const auto& [i, plane] : planes_) plane->move(part);
}

}  // namespace zantalia
