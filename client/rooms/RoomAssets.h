#pragma once
#include <map>
#include <string>
#include <vector>

#include "client/world/RoomObject.h"
#include "runtime/Xml.h"

namespace zantalia {

class PolygonObject;
class Room;
class RoomLayers;
class RoomPointer;

// Makes the things that a room's description lists, and knows how many of them are still to come.
class RoomAssets : public runtime::Shared {
public:
    using Complete = runtime::Callback<void()>;

    RoomAssets(Room& room, RoomLayers& layers, RoomPointer& pointer, Complete onComplete);

    // "/i/..." is below the images, "/..." below the content, anything else in the room's own folder.
    static std::string addressOf(const std::string& roomURL, const std::string& file);

    void createAssets(const runtime::Xml& room);
    void createShapes(const runtime::Xml& room);
    void createPlanes(const runtime::Xml& room);
    // Nothing more will be made: from now on it can be complete.
    void close();
    double getProgress() const;
    // The modules that a party of this item brings along.
    void createPartyModules();
    // Gives an add-on its handle to the world.
    void callWorldClientInit(runtime::DisplayObject& object);

    // What quest hints can point at.
    const std::map<std::string, Ref<PolygonObject>>& getHintShapes() const { return hintShapes_; }
    void destroy();

private:
    struct Placement;
    void createAsset(const runtime::Xml& asset);
    void createSequence(const runtime::Xml& asset, int layer);
    Ref<RoomObject> makeObject(const runtime::Xml& asset, int layer) const;
    void fill(const Ref<RoomObject>& object, const runtime::Xml& asset);
    void finish(const Ref<RoomObject>& object, const runtime::Xml& asset, int layer);
    void await(const Ref<RoomObject>& object, const runtime::Xml& asset);
    void onComplete(runtime::Event& event);
    void keepModule(RoomObject& object) const;
    void checkComplete();

    Room* room_;
    RoomLayers& layers_;
    RoomPointer& pointer_;
    Complete complete_;
    std::vector<Ref<RoomObject>> awaited_;
    std::map<std::string, Ref<PolygonObject>> hintShapes_;
    int missing_ = 0;
    bool fClosed_ = false;
};

}  // namespace zantalia
