// What covers the planes of a room, lies behind them and hangs all over it.
#include "client/condo/BackgroundFurnitureObject.h"
#include "client/condo/CondoEditor.h"
#include "client/condo/CondoTheme.h"
#include "client/condo/TextureFurnitureObject.h"
#include "client/world/WorldClientInterface.h"

namespace zantalia {

using namespace runtime;

template <class T>
std::vector<Ref<T>> CondoEditor::registered() const {
    std::vector<Ref<T>> found;
    for (const Entry& entry : furniture_) {
        if (auto object = as<T>(entry.object)) found.push_back(object);
    }
    return found;
}

void CondoEditor::applyBackground(BackgroundFurnitureObject& background) {
    for (const auto& object : condoElements_) {
        if (!object || object->getLayer() != 0) continue;
        for (const auto& before : registered<BackgroundFurnitureObject>()) {
            const auto fMine = [&](const Ref<DisplayObject>& child) { return before->removeImage(child.get()); };
            const auto children = object->children();
            const bool fShown = std::ranges::count_if(children, fMine) > 0;
            if (fShown && before != &background) report(CondoEditorEvent::REMOVED, before);
        }
        for (const Ref<DisplayObject>& picture : object->children()) ownView_.emplace_back(object, picture);
        object->removeChildren();
        background.add(*object);
    }
    report(CondoEditorEvent::PLACED, &background);
}

// The one that came with the room.
void CondoEditor::showOwnView() {
    for (const Entry& entry : furniture_) {
        auto view = as<BackgroundFurnitureObject>(entry.object);
        if (view && entry.item && entry.item->rank_ < 0) return applyBackground(*view);
    }
    for (const auto& [object, picture] : std::exchange(ownView_, {})) {
        if (object) object->addChild(picture);
    }
}

static bool isAt(const PlaneObject3D& plane, const std::string& location) {
    return plane.name().find(location) != std::string::npos;
}

bool CondoEditor::removeTexture(TextureFurnitureObject& texture, const std::string& location) {
    bool fAny = false;
    for (PlaneObject3D* plane : planes()) {
        if (!isAt(*plane, location) || !texture.hasTexture(*plane)) continue;
        texture.removeTexture(*plane);
        fAny = true;
    }
    return fAny;
}

void CondoEditor::applyTexture(TextureFurnitureObject& texture, const FurnitureItem& item) {
    for (const auto& other : registered<TextureFurnitureObject>()) {
        if (other == &texture || other->getLayer() != texture.getLayer()) continue;
        if (removeTexture(*other, item.location_)) report(CondoEditorEvent::REMOVED, other);
    }
    for (PlaneObject3D* plane : planes()) {
        if (isAt(*plane, item.location_)) texture.applyTexture(*plane);
    }
    const double scale = TextureFurnitureObject::kDefaultScale + item.getScaleAdjust();
    texture.setScale(scale, scale);
    selectedTexture_ = &texture;
    report(CondoEditorEvent::PLACED, &texture);
}

void CondoEditor::removeThemes() {
    for (const auto& theme : registered<CondoTheme>()) {
        if (theme->remove(*worldInterface_)) report(CondoEditorEvent::REMOVED, theme);
    }
}

void CondoEditor::applyTheme(CondoTheme& theme) {
    removeThemes();
    theme.add(*worldInterface_, plane("back_wall"));
    report(CondoEditorEvent::PLACED, &theme);
}

}  // namespace zantalia
