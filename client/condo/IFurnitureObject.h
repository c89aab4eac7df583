#pragma once
#include <string>

#include "runtime/Event.h"

namespace zantalia {

class FurnitureObject;
class WorldClientInterface;
using runtime::Ref;

// Anything that an owner puts into his home: a piece that stands there, a wallpaper, a view, a theme, a record.
class IFurnitureObject {
public:
    virtual ~IFurnitureObject() = default;
    virtual void destroy() = 0;
    virtual const std::string& getURL() const = 0;  // its folder
    virtual bool isBackground() const { return false; }
    virtual bool isTexture() const { return false; }
};

// What a piece does: a door leads somewhere, a jukebox plays. Its state is kept with the piece.
class IFurnitureBehavior {
public:
    virtual ~IFurnitureBehavior() = default;
    virtual void init(FurnitureObject* object, const Ref<WorldClientInterface>& world) = 0;
    virtual void onPlaced(bool fEdit) = 0;  // fEdit: the owner holds it still
    virtual void onRemoved() = 0;
    virtual void onShown() {}  // with another picture: it has come, or the piece has turned
    virtual void setState(int state) = 0;
    virtual int getState() const = 0;
};

// A piece's state has changed by itself: the home keeps the new one.
class FurnitureEvent : public runtime::Event {
public:
    static constexpr char CHANGED_STATE[] = "changedState";

    explicit FurnitureEvent(FurnitureObject* object, int state = 0);
    std::unique_ptr<Event> clone() const override;
    FurnitureObject* getFurnitureObject() const { return fobj_.get(); }
    int getState() const { return state_; }

private:
    Ref<FurnitureObject> fobj_;
    int state_;
};

}  // namespace zantalia
