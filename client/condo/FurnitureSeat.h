#pragma once
#include <array>
#include <optional>

#include "client/rooms/Position.h"
#include "runtime/Ref.h"
#include "runtime/Xml.h"

namespace zantalia {

class SittableFurnitureObject;
using runtime::Ref;

// One place to sit on a piece of furniture. The server knows seats by the room's slots: each seat holds one, and nobody
// else in the room has the same.
class FurnitureSeat : public runtime::Shared {
public:
    static constexpr double kMinimumSeatHeight = 110;

    // Without an element: in front of the piece.
    static Ref<FurnitureSeat> readFromXML(const SittableFurnitureObject& piece, const runtime::Xml& seat);
    static void reset();
    static FurnitureSeat* getSeatForSlot(int slot);

    void assignToSlot(int slot);
    void assignNextAvailableSlot();
    void freeSlot();
    int getSlot() const { return slot_; }  // -1: none
    bool isOccupied() const { return isOccupied_; }
    void setOccupied(bool fOccupied) { isOccupied_ = fOccupied; }

    // From the piece's own place, as it stands now. None: nobody can sit there in this view.
    std::optional<Position> getSeatPosition(const SittableFurnitureObject& piece) const;
    double getSeatAngle(int view) const;  // the way people look, radians
    bool canSit(const SittableFurnitureObject& piece) const;

private:
    static constexpr int kViews = 8;
    void readListed(const runtime::Xml& seat);
    void placeOttoman(const SittableFurnitureObject& piece, const Position& base);
    void placeBed(const SittableFurnitureObject& piece, const Position& base, bool fSidesOnly);
    void placePlain(const SittableFurnitureObject& piece, const Position& base);

    int slot_ = -1;
    std::array<std::optional<Position>, kViews> positions_;
    std::array<double, kViews> seatAngles_{};
    bool isOccupied_ = false;
};

}  // namespace zantalia
