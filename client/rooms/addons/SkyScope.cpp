#include "client/rooms/addons/SkyScope.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/boot/ComponentFactory.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/rooms/addons/LayerSelect.h"
#include "client/rooms/addons/SkySpot.h"
#include "client/ui/Drag.h"
#include "client/ui/ShellButtonUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using runtime::make;
using runtime::MouseEvent;
using runtime::Point;
using runtime::Rect;
using runtime::Sprite;

static constexpr double kCenterX = 0, kCenterY = 310, kRadius = 200, kStep = 10;

SkyScope::SkyScope() = default;
SkyScope::~SkyScope() = default;

void SkyScope::onStart() {
    description_ = world().getRoomXML().child("Skyscope");
    if (!description_) return;
    buildView();
    showLayer(0);
    EnterFrameHelper::addListener({this, &SkyScope::onFrame}, false);
}

void SkyScope::onMyExit() {
    EnterFrameHelper::removeListener({this, &SkyScope::onFrame}, false);
    side_ = Side::None;
}

void SkyScope::onAction(const std::string& target) {
    if (target == "telescope" && scope_) addChild(scope_);
}

// --- the view ---

void SkyScope::buildView() {
    scope_ = addChild(make<Sprite>());
    auto hole = scope_->addChild(make<Sprite>());
    hole->setClipRect(Rect{kCenterX - kRadius, kCenterY - kRadius, 2 * kRadius, 2 * kRadius});
    map_ = hole->addChild(make<Sprite>());
    map_->setName("downworldmap");
    Drag::follow(*map_, {.begin = {this, &SkyScope::onDrag}, .move = {this, &SkyScope::onMove}, .reach = Drag::kReach});
    scope_->addChild(ArtLibrary::create("Eyepiece"))->setPosition(-500, 0);

    addArrow(Side::Left, -250, 310, -90);
    addArrow(Side::Right, 262, 310, 90);
    addArrow(Side::Up, 0, 64, 0);
    addArrow(Side::Down, 0, 572, 180);
    std::vector<std::string> names;
    for (const runtime::Xml& background : description_.children("Background")) names.push_back(background["name"]);
    if (names.size() > 1) {
        auto select = scope_->addChild(make<LayerSelect>(names, LayerSelect::Chosen(this, &SkyScope::showLayer)));
        const auto place = [select = select.get()] {
            select->setPosition(440, TextHelper::isOnPhone() ? 552 : 585);  // there the bar below is higher
        };
        place();
        stageGlobal()->listen("resize", select, place);
    }
    const auto leave = [this] { scope_->removeFromParent(); };
    scope_->listen("escape", this, leave);
    auto close = scope_->addChild(make<SpriteButton>(Kbutton::CloseX(), Btncontrol::Function(this, leave)));
    close->setPosition(440, 56);
    notes_ = scope_->addChild(make<Sprite>());
}

void SkyScope::addArrow(Side side, double x, double y, double rotation) {
    constexpr int kWidth = 34, kHeight = 22;
    auto holder = scope_->addChild(make<Sprite>());
    holder->setPosition(x, y);
    holder->setRotation(rotation);
    auto arrow = holder->addChild(ShellButtonUtils::makeArrowButton(kWidth, kHeight));
    arrow->setPosition(-kWidth / 2.0, -kHeight / 2.0);
    Drag::follow(
        *holder, {.begin = {this, [this, side] { side_ = side; }}, .end = {this, [this] { side_ = Side::None; }}});
}

void SkyScope::showLayer(int layer) {
    const std::vector<runtime::Xml> backgrounds = description_.children("Background");
    if (backgrounds.empty()) return;
    layer_ = std::clamp(layer, 0, int(backgrounds.size()) - 1);
    map_->removeChildren();
    notes_->removeChildren();
    loadPicture(backgrounds[std::size_t(layer_)]["file"],
                {this, [this, shown = layer_](const Ref<DisplayObject>& picture) { onPicture(shown, picture); }});
}

void SkyScope::onPicture(int layer, const Ref<DisplayObject>& picture) {
    if (layer != layer_) return;
    const Point corner(kCenterX - picture->width() / 2, kCenterY - picture->height() / 2);
    picture->setPosition(corner.x, corner.y);
    picture->setTouchable(true);
    map_->addChild(picture);
    const std::vector<runtime::Xml> lists = description_.children("Spots");
    if (layer >= int(lists.size())) return;
    for (const runtime::Xml& row : lists[std::size_t(layer)].children("Spot")) {
        auto spot = map_->addChild(make<SkySpot>(LS(row["title"]), LS(row["Description"]), *notes_));
        spot->setPosition(corner.x + row.integer("x"), corner.y + row.integer("y"));
    }
}

// --- moving it ---

// As far as the picture reaches over the hole on all sides.
Point SkyScope::reach() const {
    return {std::max(map_->width() / 2 - kRadius, 0.0), std::max(map_->height() / 2 - kRadius, 0.0)};
}

void SkyScope::onFrame() {
    if (side_ == Side::None) return;
    const double x = side_ == Side::Left ? kStep : side_ == Side::Right ? -kStep : 0;
    const double y = side_ == Side::Up ? kStep : side_ == Side::Down ? -kStep : 0;
    pull({map_->x() + x, map_->y() + y});
}

void SkyScope::pull(Point to) {
    const Point end = reach(), at(std::clamp(to.x, -end.x, end.x), std::clamp(to.y, -end.y, end.y));
    if (at == map_->position()) return;
    map_->setPosition(at.x, at.y);
    notes_->removeChildren();  // their spots are elsewhere now
}

void SkyScope::onDrag(MouseEvent& press) {
    grabbed_ = Point(map_->x(), map_->y()) - stage2d()->globalToLocal(press.stagePosition());
}

void SkyScope::onMove(MouseEvent& event) { pull(grabbed_ + stage2d()->globalToLocal(event.stagePosition())); }

static const Components::Entry<SkyScope> kSkyScopeModule("skyscope");

}  // namespace zantalia
