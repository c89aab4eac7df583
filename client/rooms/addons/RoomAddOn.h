#pragma once
#include <vector>

#include "client/boot/Component.h"
#include "client/core/time/Delayer.h"
#include "client/protocol/Message.h"
#include "client/rooms/RoomSpot.h"
#include "client/world/WorldClientInterface.h"
#include "runtime/Sprite.h"

namespace zantalia {

class ImageLoadHelper;

// What gives a single room its behaviour. Derive from it, override what the room needs, and register the class under
// the name that the room's description has for it (Components::Entry). It lies over the room as a child of its object;
// taps on what it shows lead nobody there. Nothing is called any more once the player has left.
class RoomAddOn : public runtime::Sprite, public IWorldClientInit {
public:
    RoomAddOn();
    ~RoomAddOn() override;
    void worldClientInit(const Ref<WorldClientInterface>& wci) final;

    // --- what it can do, for itself and for the parts that it is made of ---
    WorldClientInterface& world() const { return *world_; }
    bool isHere() const { return fHere_; }  // for what comes late: between onStart and onMyExit
    int myId() const { return myId_; }
    bool isMe(int userid) const { return userid == myId_; }
    // Where the room's description puts it, or else the usual place.
    RoomSpot spot(const std::string& name, const RoomSpot& usual = {}) const;
    bool hasSpot(const std::string& name) const;
    int numberOf(const std::string& spots) const;  // with a number behind that name, from 1
    // Another event of the world (WorldEvent), until the player leaves.
    void hear(runtime::EventType type, const runtime::Listener& listener);
    // Everybody in the room gets it, the player too.
    void sendEcho(const std::string& text);
    // A file of the room's folder, once it is there.
    using PictureLoaded = runtime::Callback<void(const Ref<DisplayObject>& picture)>;
    void loadPicture(const std::string& file, const PictureLoaded& onLoaded);

protected:
    // --- what happens, in this order ---
    virtual void onStart() {}   // the room's things have their names and places
    virtual void onLoaded() {}  // and their pictures
    virtual void onReveal() {}
    virtual void onMyEntry() {}  // the player's avatar is dressed; before or after the room is revealed
    virtual void onReturn() {}   // after a short loss of the connection, in which nothing else has changed
    virtual void onMyExit() {}   // the last call

    virtual void onEntry(int /*userid*/) {}  // anybody, the player too
    virtual void onExit(int /*userid*/) {}
    virtual void onAction(const std::string& /*target*/) {}  // the player did something to a thing of the room
    virtual void onMessage(const Message& /*message*/) {}    // after the world's own handling

    // For onMyEntry, which is called again once he is known: on a slow line his avatar may stand here first.
    bool knowsMe();
    // The player, as soon as he can walk: first he gets where he is going, or has done celebrating or digging.
    void walkMe(const Position& to, const runtime::Callback<void()>& onThere = nullptr, int tries = 100);
    Ref<Cancellable> way_;  // he can't yet

private:
    void onWorldEvent(runtime::Event& event);
    void end();

    Ref<WorldClientInterface> world_;
    runtime::Xml xml_;
    int myId_ = 0;
    bool fHere_ = false;
    std::vector<std::pair<runtime::EventType, runtime::Listener>> listeners_;
    std::vector<Ref<ImageLoadHelper>> pictures_;
};

}  // namespace zantalia
