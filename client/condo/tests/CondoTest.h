#pragma once
#include "client/condo/Condo.h"
#include "client/condo/CondoEditor.h"
#include "client/protocol/InfoMessageHandler.h"
#include "client/world/WorldCamera.h"
#include "client/world/tests/WorldClientTest.h"
#include "localworld/Catalogue.h"
#include "localworld/Homes.h"

namespace zantalia {

// Keeps for all what waits for the connection, as the shell does.
struct OwnConnection : InfoMessageHandler {
    bool receivedMessage(Message& message) override {
        if (message.getTag() == MsgTag::kTagMessageAcceptedConnection) {
            for (const Ref<Message>& deed : std::exchange(held, {})) sendMessage(*deed);
        }
        return InfoMessageHandler::receivedMessage(message);
    }
    void hold(Message& deed) override { held.emplace_back(&deed); }
    std::vector<Ref<Message>> held;
};

// At home, with the local world behind it.
struct CondoTest : WorldClientTest {
    Condo& visit(int owner, const std::string& room = "condos/condo1") {
        world->requestRoom(room + "," + std::to_string(owner));
        step(8000);
        condo = find(*world);
        if (!condo) throw std::runtime_error("no home");
        return *condo;
    }
    static Condo* find(Container& parent) {
        for (const Ref<DisplayObject>& child : parent.children()) {
            if (auto* found = dynamic_cast<Condo*>(child.get())) return found;
            auto* container = dynamic_cast<Container*>(child.get());
            if (Condo* found = container ? find(*container) : nullptr) return found;
        }
        return nullptr;
    }
    Ref<FurnitureItem> item(const std::string& name, int number = 0) const {
        for (const Ref<FurnitureItem>& one : condo->getFurniture()) {
            if (one->getBaseURL().ends_with("/" + name) && number-- == 0) return one;
        }
        return nullptr;
    }
    FurnitureObject* piece(const std::string& name, int number = 0) const {
        const Ref<FurnitureItem> record = item(name, number);
        return record ? dynamic_cast<FurnitureObject*>(condo->getEditor()->getFurnitureObjectForItem(*record))
                      : nullptr;
    }
    localworld::Piece kept(int owner, int rank) const {
        const auto pieces = server->homes().piecesOf(owner);
        const auto found = std::ranges::find(pieces, rank, &localworld::Piece::rank);
        return found == pieces.end() ? localworld::Piece() : *found;
    }
    // Where a place of the room, or one so high above it, shows in the window.
    Point seen(Position place, double above = 0) const {
        place.c += above;
        return world->getRoom()->localToGlobal(WorldCamera::getCam()->getScreenCoords(place));
    }
    void tap(Point at) {
        stage->pointerMoved(at);
        step(50);
        stage->pointerPressed(at);
        stage->pointerReleased(at);
        step(600);
    }
    Condo* condo = nullptr;
    // The shell's connection, of which homes have a share.
    Ref<InfoMessageHandler> info = make<OwnConnection>();
    Ref<Startup> startup = make<Startup>(info.get());
};

}  // namespace zantalia
