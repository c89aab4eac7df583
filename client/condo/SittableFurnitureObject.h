#pragma once
#include <span>
#include <vector>

#include "client/condo/FurnitureObject.h"
#include "client/condo/FurnitureSeat.h"

namespace zantalia {

// Furniture that people sit on.
class SittableFurnitureObject : public FurnitureObject {
public:
    static inline int maxSlotIndex_ = -1;  // the room's last one; -1: not known yet
    static void resetSlots() { FurnitureSeat::reset(); }

    using FurnitureObject::FurnitureObject;
    ~SittableFurnitureObject() override;
    void readFromXML(const runtime::Xml& description, const Ref<WorldClientInterface>& world) override;
    const Ref<BoundingBox>& getUnscaledBoundingBox() const { return boundingBoxNotScaled_; }

    int getNumSeats() const { return int(seats_.size()); }
    // The slot of the seat that is nearest to a point of the stage, or -1.
    int getClosestSeat(Point stage);
    bool hasSlot(int slot) const { return seatOf(slot); }
    std::vector<int> getAssignedSlots() const;
    void freeSlots();
    // Fresh ones, as far as the room has them: what is left without one is no seat. Gives how many there are.
    int assignSlots();
    int assignSlots(std::span<const int> slots);

    bool isAllSlotsTaken() const { return allSlotsTaken_; }
    void setAllSlotsTaken(bool fTaken) { allSlotsTaken_ = fTaken || seats_.empty(); }
    bool canSit() const;
    std::string getFunctionCursor() const override { return canSit() ? "chair" : ""; }

    // Where somebody sits, and which way he looks.
    std::optional<Position> getPositionForSeat(int slot) const;
    double getAngleForSeat(int slot) const;
    void sit(int userid, int slot, WorldClientInterface& world);
    void unsit(int userid, int slot, WorldClientInterface& world);

    void showSeatPositions(bool fShow);
    void showBoundingBox(bool fShow) override;

    // The slots of all seats in one number.
    void setState(int state) override;
    int getState() const override;

private:
    FurnitureSeat* seatOf(int slot) const;
    Point seenFromPiece(const Position& offset) const;  // on the screen

    std::vector<Ref<FurnitureSeat>> seats_;
    bool allSlotsTaken_ = false;
    bool isCustom_ = false;  // only its own server could show how one sits: people stand there
    Ref<BoundingBox> boundingBoxNotScaled_;
    Ref<runtime::Sprite> seatLocations_;
};

}  // namespace zantalia
