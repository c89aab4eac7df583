#include "client/rooms/RoomHints.h"

#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/text/Parsing.h"
#include "client/quests/QuestHint.h"
#include "client/rooms/PolygonObject.h"
#include "client/rooms/Room.h"
#include "client/rooms/RoomPerson.h"
#include "client/rooms/RoomWorld.h"
#include "client/ui/Colors.h"
#include "client/ui/FilterHelper.h"
#include "runtime/InputEvents.h"

namespace zantalia {

using runtime::DisplayObject;
using runtime::make;
using runtime::Point;
using runtime::Rect;
using runtime::Sprite;

static constexpr double kEdge = 10;
static constexpr double kArrowY = 360;
static constexpr double kAboveHead = 20;
static constexpr int kHintThreshold = 200;

static Ref<Sprite> makeEdgeArrow() {
    auto arrow = make<Sprite>();
    runtime::Graphics& g = arrow->graphics();
    g.beginFill(0, 0);
    g.drawRect(-5, -15, 25, 30);
    g.beginFill(Colors::White);
    g.moveTo(0, -12);
    for (Point p : {Point{14, 0}, Point{0, 12}, Point{4, 0}, Point{0, -12}}) g.lineTo(p.x, p.y);
    g.endFill();
    FilterHelper::setFiltersFor(arrow, {runtime::Filter::dropShadow(0)});
    return arrow;
}

bool RoomHints::placeHint(const Ref<DisplayObject>& hint, const std::string& text) {
    if (!room_ || !room_->stage()) return false;
    removeArrow();
    fWaiting_ = false;
    goal_.reset();
    std::vector<std::string> arguments = Parsing::parseVerbNoun(text);
    if (!arguments.empty()) arguments.erase(arguments.begin());
    std::erase(arguments, "");

    bool fPlaced = false;
    if (auto shape = shapes_.find(text); shape != shapes_.end()) {
        const Point middle = shape->second->localBounds().center();
        shape->second->addChild(hint)->setPosition(middle.x, middle.y);
        goal_ = shape->second->getPosition();
        fPlaced = true;
    } else if (text.starts_with(kHintNPC)) {
        fPlaced = !arguments.empty() && placeOnPeople(*hint, arguments[0]);
    } else if (QuestHint::isMatch(QuestHint::kHintItem, text)) {
        fPlaced = !arguments.empty() && placeOnItem(hint, arguments);
    }
    if (fPlaced) placeAtEdge(hint);
    return fPlaced;
}

bool RoomHints::placeOnPeople(DisplayObject& hint, const std::string& who) {
    for (RoomPerson* person : room_->getWorld()->getPeople()) {
        if (person->getName() != who && std::to_string(person->getUserID()) != who) continue;
        auto* avatar = dynamic_cast<runtime::Container*>(&person->display());
        if (!avatar || avatar->parent() != &room_->getSorted()) continue;
        const std::optional<Rect> head = person->getHeadBounds(avatar);
        avatar->addChild(&hint);
        hint.setVisible(head.has_value());
        hint.setPosition(0, head ? head->y - kAboveHead : -500);
        goal_ = person->getPosition();
        return true;
    }
    return false;
}

bool RoomHints::placeOnItem(const Ref<DisplayObject>& hint, const std::vector<std::string>& arguments) {
    if (arguments.size() > 1 && arguments[1] != std::to_string(room_->getID())) return false;
    for (RoomObject* object : room_->getItems()) {
        if (object->parent() != &room_->getSorted()) continue;
        if (!object->isFrom(arguments[0])) continue;
        const Point middle = object->localBounds().center();
        object->addChild(hint)->setPosition(middle.x, middle.y);
        if (auto* placed = dynamic_cast<RoomObject3D*>(object)) goal_ = placed->getPosition();
        return true;
    }
    fWaiting_ = true;
    return false;
}

// What lies beside the window is pointed at from its edge; a tap there brings it into view.
void RoomHints::placeAtEdge(const Ref<DisplayObject>& hint) {
    const double x = SpriteStage2d::mapCoordToGlobal(hint.get(), {}).x;
    const Rect window = SpriteStage2d::window();
    const bool fLeft = x < window.x + kEdge;
    if (!fLeft && x <= window.right() - kEdge) return;
    if (!arrow_) arrow_ = makeEdgeArrow();
    runtime::Container& view = room_->getWorld()->getApp();
    view.addChild(hint)->setScale(1);
    hint->setPosition(fLeft ? window.x + hint->width() + 18 : window.right() - hint->width() - 15, kArrowY);
    view.addChild(arrow_)->setPosition(hint->x() + (fLeft ? -18 : 18), kArrowY);
    arrow_->setScaleX(fLeft ? -1 : 1);
    hint_ = hint;
    arrow_->listen("click", this, &RoomHints::onClick);
    hint->listen("click", this, &RoomHints::onClick);
}

void RoomHints::onClick(runtime::Event& event) {
    if (!room_ || !arrow_->parent() || !goal_) return;
    room_->scroll(*goal_, kHintThreshold);
    event.stopPropagation();
}

void RoomHints::removeArrow() {
    if (arrow_) arrow_->removeFromParent();
    if (hint_) hint_->removeEventListener("click", {this, &RoomHints::onClick});
    hint_ = nullptr;
}

void RoomHints::destroy() {
    removeArrow();
    room_ = nullptr;
}

}  // namespace zantalia
