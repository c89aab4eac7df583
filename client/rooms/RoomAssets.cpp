#include "client/rooms/RoomAssets.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/ComponentFactory.h"
#include "client/boot/Future.h"
#include "client/boot/Interface.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/text/HelperString.h"
#include "client/core/web/URLHelper.h"
#include "client/diag/Output.h"
#include "client/model/Props.h"
#include "client/rooms/PlaneObject3D.h"
#include "client/rooms/PolygonObject.h"
#include "client/rooms/Room.h"
#include "client/rooms/RoomLayers.h"
#include "client/rooms/RoomObjectSequence.h"
#include "client/rooms/RoomPointer.h"
#include "client/rooms/RoomWorld.h"
#include "client/ui/TouchButtonHelper.h"
#include "client/world/WorldCamera.h"

namespace zantalia {

using namespace runtime;

// Modules that are worth keeping from one visit to the next.
static constexpr char kKeptModule[] = "condos/condo";

static std::map<std::string, Ref<DisplayObject>>& keptModules() {
    static std::map<std::string, Ref<DisplayObject>> modules;
    return modules;
}

static int layerOf(const Xml& asset) {
    const std::string layer = asset["layer"];
    if (layer == "ui") return RoomObject::UI_LAYER;
    return layer == "none" ? RoomObject::NO_LAYER : asset.integer("layer");
}

static double scaleOf(const Xml& asset) {
    const double scale = asset.number("scale", 1);
    return std::isfinite(scale) && scale != 0 ? scale : 1;
}

static bool isModuleType(const std::string& type) {
    return type == "app" || type == "condo" || type == "store" || type == "game";
}

RoomAssets::RoomAssets(Room& room, RoomLayers& layers, RoomPointer& pointer, Complete onComplete)
    : room_(&room), layers_(layers), pointer_(pointer), complete_(std::move(onComplete)) {}

std::string RoomAssets::addressOf(const std::string& roomURL, const std::string& file) {
    std::string address = roomURL + "/" + file;
    if (file.starts_with("/i/")) {
        address = Interface::imagePathOffset() + file.substr(1);
    } else if (file.starts_with("/")) {
        address = Interface::cdnPathOffset() + file.substr(1);
    }
    return HelperString::removeDotsFromPath(URLHelper::urlWithVersion(address));
}

// --- making ---

void RoomAssets::createAssets(const Xml& room) {
    for (const Xml& section : room.children("Assets")) {
        for (const Xml& asset : section.children("Asset")) createAsset(asset);
    }
    if (layers_.ui().visible()) return;
    for (const char* name : {"exit_button", "in_room_slots"}) {
        if (RoomObject* object = room_->getItemByName(name)) object->setVisible(false);
    }
}

void RoomAssets::createAsset(const Xml& asset) {
    const int layer = layerOf(asset);
    if (asset["file"] == "sequence") return createSequence(asset, layer);
    Ref<RoomObject> object = makeObject(asset, layer);
    fill(object, asset);
    finish(object, asset, layer);
    if (layer == RoomObject::UI_LAYER) object->setX(object->x() + SpriteStage2d::designWidth / 2);
    if (asset["name"] == "exit_button") {
        object->setMouseEnabled(true);
        TouchButtonHelper::addClickSound(object.get());
    }
    const std::string blend = asset["blendmode"];
    if (!blend.empty() && blend != "none") object->setBlendMode(blendModeFromName(blend));
}

// A place on the screen, and how deep it lies there, or a place in the room.
Ref<RoomObject> RoomAssets::makeObject(const Xml& asset, int layer) const {
    const double x = asset.number("x", 0), y = asset.number("y", 0), scale = scaleOf(asset);
    const bool fScreen = !asset.has("coords") || asset["coords"] == "screen";
    if (!fScreen) return make<RoomObject3D>(Position(x, y, asset.number("z", 0)), scale);
    if (layer != RoomObject::SORTED_LAYER) {
        auto object = make<RoomObject>(scale);
        object->setPosition(x, y);
        return object;
    }
    const WorldCamera& camera = *WorldCamera::getCam();
    const Point focus = camera.getFocalPoint();
    const double depth = asset.number("depth", 0), ratio = camera.getDistanceRatio(depth);
    const bool fScales = asset["scale"] != "none" && ratio > 0;
    auto object =
        make<RoomObject3D>(camera.get3DPosition(x - focus.x, y - focus.y, depth), fScales ? scale / ratio : scale);
    object->enableScaling(fScales);
    return object;
}

void RoomAssets::createSequence(const Xml& asset, int layer) {
    const bool fScreen = !asset.has("coords") || asset["coords"] == "screen";
    const WorldCamera& camera = *WorldCamera::getCam();
    const Point focus = camera.getFocalPoint();
    Position position(asset.number("x", 0), asset.number("y", 0), asset.number("z", 0));
    double scale = scaleOf(asset);
    if (fScreen) {
        const double depth = asset.number("depth", 0), ratio = camera.getDistanceRatio(depth);
        position = camera.get3DPosition(position.a - focus.x, position.b - focus.y, depth);
        if (ratio > 0) scale /= ratio;
    }
    auto sequence = make<RoomObjectSequence>(position, scale);
    std::vector<std::string> frames;
    for (const Xml& frame : asset.children("sequence")) {
        frames.push_back(
            HelperString::removeDotsFromPath(URLHelper::urlWithVersion(room_->getURL() + "/" + frame["file"])));
    }
    await(sequence, asset);
    sequence->loadAssets(frames);
    finish(sequence, asset, layer);
    if (layer == RoomObject::UI_LAYER || layer == RoomObject::NO_LAYER) room_->addChild(sequence);
}

void RoomAssets::fill(const Ref<RoomObject>& object, const Xml& asset) {
    const std::string symbol = asset["symbol"], type = asset["type"];
    if (!symbol.empty() && !ArtLibrary::has(symbol)) {
        return Output::warn("Unable to find class definition: " + symbol + " in room: " + room_->getURL());
    }
    if (!symbol.empty()) {
        object->add(ArtLibrary::create(symbol));
        if (layerOf(asset) != RoomObject::UI_LAYER) object->enableCamera();
        return;
    }
    const std::string address = addressOf(room_->getURL(), asset["file"]);
    if (auto kept = keptModules().find(address); kept != keptModules().end()) {
        object->add(kept->second);
        return callWorldClientInit(*kept->second);
    }
    await(object, asset);
    const int stopFrame = asset.integer("stopFrame", asset.integer("stopframe", type == "game" ? 0 : 1));
    if (!isModuleType(type) || !ComponentFactory::isRegistered(address)) {
        object->loadAssets({address}, stopFrame);
        return;
    }
    if (type == "condo" && Future::fEnabled()) layers_.ui().setVisible(Props::Cheats::fShowCondoUi());
    object->loadComponent(address, stopFrame);
}

void RoomAssets::finish(const Ref<RoomObject>& object, const Xml& asset, int layer) {
    object->setLayer(layer);
    object->setName(asset["name"]);
    object->setVisible(asset.flag("visible", true));
    object->setCursor(asset["cursor"]);
    if (!object->getCursor().empty()) object->setMouseEnabled(true);
    pointer_.watch(*object);
    layers_.place(object);
    object->update();
}

void RoomAssets::createShapes(const Xml& room) {
    for (const Xml& section : room.children("Shapes")) {
        for (const Xml& element : section.children("Shape")) {
            auto shape = PolygonObject::readFromXML(element);
            if (shape->getCursor().empty()) shape->setCursor(room_->getDefaultCursor());
            shape->setMouseEnabled(true);
            if (!element["hint"].empty()) hintShapes_[element["hint"]] = shape;
            pointer_.watch(*shape);
            room_->addChild(shape);
            shape->update();
            shape->enableCamera();
        }
    }
}

void RoomAssets::createPlanes(const Xml& room) {
    for (const Xml& section : room.children("Planes")) {
        for (const Xml& element : section.children("Plane")) {
            auto plane = PlaneObject3D::readFromXML(element, room_->getURL());
            plane->listen("complete", this, &RoomAssets::onComplete);
            room_->addChild(plane);
            plane->update();
        }
    }
}

void RoomAssets::createPartyModules() {
    for (const MessageField& field : room_->getDetails()) {
        if (field.tag != Tag::kDBItemID || room_->getDetails().getInteger(Tag::kDBItemID) <= 0) continue;
        const std::string address = Interface::imagePathOffset() + "i/qv/world/charm_party/charmparty";
        if (!ComponentFactory::isRegistered(address)) return;
        const auto add = [this](const Ref<DisplayObject>& module) {
            callWorldClientInit(*module);
            layers_.ui().addChild(module);
        };
        ComponentFactory::createComponent(address, nullptr, {this, add});
    }
}

void RoomAssets::callWorldClientInit(DisplayObject& object) {
    if (auto* addOn = dynamic_cast<IWorldClientInit*>(&object)) {
        if (Ref<WorldClientInterface> world = room_->getWorld()->getInterface()) addOn->worldClientInit(world);
    } else {
        Output::warn(
            object.name() + " " + object.className() + " doesn't implement IWorldClientInit and probably should.",
            true);
    }
}

// --- loading ---

void RoomAssets::await(const Ref<RoomObject>& object, const Xml& asset) {
    object->listen("complete", this, &RoomAssets::onComplete);
    if (!asset.flag("required", true)) return;
    awaited_.push_back(object);
    ++missing_;
}

void RoomAssets::onComplete(Event& event) {
    Ref<RoomObject> object = event.targetAs<RoomObject>();
    if (!object || !room_) return;
    object->removeEventListener("complete", {this, &RoomAssets::onComplete});
    if (object->parent() == &layers_.ui()) object->disableCamera();
    for (const Ref<DisplayObject>& child : std::vector(object->children())) {
        if (dynamic_cast<IWorldClientInit*>(child.get())) {
            callWorldClientInit(*child);
        } else if (object->getLayer() != RoomObject::UI_LAYER) {
            object->setMouseChildren(false);
        }
    }
    keepModule(*object);
    if (std::find(awaited_.begin(), awaited_.end(), object) == awaited_.end()) return;
    --missing_;
    checkComplete();
}

void RoomAssets::keepModule(RoomObject& object) const {
    if (Future::fEnabled() || object.numChildren() != 1 || object.getURLs().empty()) return;
    const std::string& address = object.getURLs().front();
    const bool fAddOn = dynamic_cast<IWorldClientInit*>(object.children().front().get());
    if (!fAddOn || address.find(kKeptModule) == std::string::npos) return;
    Output::debug("Caching " + address);
    keptModules()[address] = object.children().front();
}

void RoomAssets::close() {
    fClosed_ = true;
    checkComplete();
}

void RoomAssets::checkComplete() {
    if (fClosed_ && missing_ == 0 && room_) std::exchange(complete_, nullptr)();
}

double RoomAssets::getProgress() const {
    if (!fClosed_) return 0;
    if (missing_ == 0) return 1;
    double sum = 0;
    for (const Ref<RoomObject>& object : awaited_) sum += object->getProgress();
    return std::min(sum / double(awaited_.size()), 0.999);
}

void RoomAssets::destroy() {
    room_ = nullptr;
    for (const Ref<RoomObject>& object : awaited_) {
        object->removeEventListener("complete", {this, &RoomAssets::onComplete});
        object->destroy();
    }
    awaited_.clear();
    hintShapes_.clear();
}

}  // namespace zantalia
