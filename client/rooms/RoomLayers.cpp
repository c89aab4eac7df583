#include "client/rooms/RoomLayers.h"

#include <algorithm>
#include <cmath>

#include "client/rooms/Dusk.h"
#include "client/world/RoomObject.h"
#include "runtime/Meant.h"

namespace zantalia {

using runtime::Container;
using runtime::DisplayObject;
using runtime::make;
using runtime::Meant;
using runtime::Sprite;

static constexpr int kFrontScenery = 70;
static constexpr int kFrontLayer = 60;  // of what is close to the viewer, and of cards and dialogs

RoomLayers::RoomLayers(Container& room)
    : room_(room),
      sorted_(make<Sprite>()),
      shadows_(make<Sprite>()),
      names_(make<Sprite>()),
      bubbles_(make<Sprite>()),
      ui_(make<Sprite>()),
      dusk_(make<Dusk>()) {
    sorted_->setName("sorted");
    sorted_->setMouseEnabled(false);
    shadows_->setName("shadows");
    shadows_->setTouchable(false);
    names_->setName("names");
    names_->setTouchable(false);
    bubbles_->setName("bubbles");
    bubbles_->setMouseEnabled(false);
    for (const Ref<Sprite>& layer : {sorted_, names_, bubbles_}) setMeant(*layer, Meant::Loose);
    ui_->setName("ui");
    ui_->setMouseEnabled(false);
    room_.addChild(shadows_);
    room_.addChild(sorted_);
    room_.addChild(dusk_);
    room_.addChild(names_);
    room_.addChild(bubbles_);
}

void RoomLayers::setGridDrawing(const Ref<Sprite>& drawing) {
    if (grid_) room_.removeChild(grid_);
    grid_ = drawing;
    room_.addChildAt(grid_, room_.childIndex(shadows_.get()));
}

void RoomLayers::place(const Ref<RoomObject>& object) {
    switch (object->getLayer()) {
        case RoomObject::NO_LAYER:
            break;
        case RoomObject::UI_LAYER:
            ui_->addChild(object);
            break;
        case RoomObject::SORTED_LAYER:
            sorted_->addChild(object);
            break;
        default:
            room_.addChild(object);
    }
}

// A picture that does nothing.
static bool isScenery(const RoomObject& object) {
    const auto isPicture = [](const std::string& url) { return url.find(".svg") != url.npos; };
    return object.getLayer() == kFrontScenery && !object.hasActions() && !object.getURLs().empty() &&
           std::ranges::all_of(object.getURLs(), isPicture);
}

void RoomLayers::restack() {
    std::vector<Ref<RoomObject>> things;
    std::vector<Ref<DisplayObject>> others;
    for (const Ref<DisplayObject>& child : std::vector(room_.children())) {
        auto object = runtime::as<RoomObject>(child);
        if (object && object->getLayer() == RoomObject::SORTED_LAYER) {
            sorted_->addChild(object);
        } else if (object) {
            things.push_back(object);
        } else if (child != sorted_ && child != shadows_ && child != names_ && child != bubbles_ && child != dusk_ &&
                   child != grid_) {
            others.push_back(child);
        }
    }
    for (const Ref<DisplayObject>& child : std::vector(sorted_->children())) {
        auto object = runtime::as<RoomObject>(child);
        if (object && object->getLayer() != RoomObject::SORTED_LAYER) things.push_back(object);
    }
    std::stable_sort(things.begin(), things.end(), [](auto& a, auto& b) { return a->compareLayer(*b) < 0; });
    // Cards lie above the pictures of all that is close, too.
    std::stable_partition(things.begin(), things.end(), [](auto& object) {
        return object->getLayer() < kFrontLayer || !object->getURLs().empty();
    });
    std::vector<Ref<DisplayObject>> order(things.begin(), things.end());
    const auto first = [&](auto&& isIt) {
        return order.begin() + (std::ranges::find_if(things, isIt) - things.begin());
    };
    // Plants at the front hide people, but not who they are and what they say.
    const auto isCard = [](auto& object) { return object->getLayer() >= kFrontLayer && !isScenery(*object); };
    for (const Ref<Sprite>& layer : {bubbles_, names_, Ref<Sprite>(dusk_)}) order.insert(first(isCard), layer);
    std::vector<Ref<DisplayObject>> people = {shadows_, sorted_};
    if (grid_) people.insert(people.begin(), grid_);
    const auto isBefore = [](auto& object) { return object->getLayer() > RoomObject::SORTED_LAYER; };
    order.insert(first(isBefore), people.begin(), people.end());
    order.insert(order.end(), others.begin(), others.end());
    for (const Ref<DisplayObject>& child : order) room_.addChild(child);
    sortByDepth();
}

// Every frame: a list in order costs one pass. Equally deep ones keep their order.
void RoomLayers::sortByDepth() {
    const auto& children = sorted_->children();
    std::vector<std::pair<double, DisplayObject*>> order;
    order.reserve(children.size());
    for (const Ref<DisplayObject>& child : children) {
        auto* thing = dynamic_cast<IDepth*>(child.get());
        const double depth = thing ? thing->getDepth() : 0;
        order.emplace_back(std::isnan(depth) ? 0 : depth, child.get());
    }
    const auto deeper = [](const auto& a, const auto& b) { return a.first > b.first; };
    if (std::is_sorted(order.begin(), order.end(), deeper)) return;
    std::stable_sort(order.begin(), order.end(), deeper);
    for (int i = 0; i < int(order.size()); ++i) {
        if (sorted_->childAt(i) != order[i].second) sorted_->setChildIndex(order[i].second, i);
    }
}

std::vector<RoomObject*> RoomLayers::objects() const {
    std::vector<RoomObject*> all;
    for (const Container* holder : {&room_, static_cast<Container*>(sorted_.get())}) {
        for (const Ref<DisplayObject>& child : holder->children()) {
            if (auto* object = dynamic_cast<RoomObject*>(child.get())) all.push_back(object);
        }
    }
    return all;
}

void RoomLayers::destroy() {
    for (Container* holder : {static_cast<Container*>(ui_.get()), static_cast<Container*>(sorted_.get()), &room_}) {
        for (const Ref<DisplayObject>& child : std::vector(holder->children())) {
            if (auto object = runtime::as<RoomObject>(child)) object->destroy();
        }
        holder->removeChildren();
    }
    ui_->removeFromParent();
    grid_ = nullptr;
}

}  // namespace zantalia
