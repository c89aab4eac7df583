#include "client/world/seasons/SeasonPlaces.h"

#include "client/rooms/Room.h"
#include "client/rooms/RoomGridComplex.h"
#include "runtime/Chance.h"

namespace zantalia {

using runtime::Chance;

static constexpr char kSquare[] = "arcadia-boardwalk-exterior", kPier[] = "pier",
                      kSparkLane[] = "districts/electric_avenue/exterior", kMeadow[] = "districts/wonderland/exterior",
                      kVelvetHill[] = "districts/soho/exterior", kGloamingHill[] = "districts/nevermore/exterior",
                      kDrumRow[] = "districts/beat_street/exterior", kCasinos[] = "districts/dazmora/exterior";

const std::vector<BasketLocation>& kBasketLocations = *new std::vector<BasketLocation>{
    {kSquare, {-800, 2080, 0}, 96001},    {kPier, {4900, 1780, 0}, 96011},      {kPier, {-1200, 1870, 0}, 96010},
    {kSparkLane, {6920, 3100, 0}, 96009}, {kMeadow, {-3000, 3400, 900}, 96013}, {kDrumRow, {300, 2600, 0}, 96023}};

const std::vector<EggLocation>& kEggLocations = *new std::vector<EggLocation>{
    {kSquare, {-5550, 1500, 0}},       {kSquare, {-3400, 2000, 0}},       {kSquare, {-1950, 2000, 0}},
    {kSquare, {2480, 1200, 730}},      {kSquare, {1900, 900, 0}},         {kPier, {6400, 2500, 150}},
    {kPier, {1350, 2220, 0}},          {kPier, {-6760, 1550, 0}},         {kPier, {-2650, 2000, 75}},
    {kPier, {-1870, 2000, 155}},       {kSparkLane, {7180, 1870, 0}},     {kSparkLane, {6770, 3100, 0}},
    {kSparkLane, {-110, 3350, 0}},     {kSparkLane, {-6450, 2470, 0}},    {kSparkLane, {-4200, 2700, 1580}},
    {kMeadow, {-425, 3300, 900}},      {kMeadow, {-8400, 3100, 0}},       {kMeadow, {-7230, 3000, 1450}},
    {kMeadow, {2560, 4000, 1400}},     {kMeadow, {7900, 3400, 0}},        {kMeadow, {-4650, 3200, 1500}},
    {kMeadow, {-6500, 2800, 3800}},    {kVelvetHill, {-6880, 2850, 0}},   {kVelvetHill, {1995, 2100, 262}},
    {kVelvetHill, {5870, 2200, -465}}, {kVelvetHill, {-4140, 2600, 0}},   {kVelvetHill, {-1740, 1300, 25}},
    {kGloamingHill, {-3100, 1350, 0}}, {kGloamingHill, {-3250, 5000, 0}}, {kGloamingHill, {830, 1350, 0}},
    {kGloamingHill, {2760, 1100, 0}},  {kGloamingHill, {-1080, 1800, 0}}, {kDrumRow, {-5120, 2500, 0}},
    {kDrumRow, {-3400, 2800, 900}},    {kDrumRow, {-1190, 2720, 0}},      {kDrumRow, {3340, 1740, 0}},
    {kDrumRow, {5180, 2600, 0}},       {kCasinos, {100, 1550, 0}},        {kCasinos, {5600, 1800, 0}},
    {kCasinos, {-3800, 600, 0}}};

std::vector<const EggLocation*> EggLocation::chooseRandomLocations() {
    std::vector<const EggLocation*> chosen, street;
    for (const EggLocation& egg : kEggLocations) {
        if (!street.empty() && street.back()->room != egg.room) {
            chosen.push_back(Chance::oneOf(street));
            street.clear();
        }
        street.push_back(&egg);
    }
    chosen.push_back(Chance::oneOf(street));
    return chosen;
}

Position nearestFloor(const Room& room, const Position& position) {
    return room.getGrids().getClosestLegalPosition(position, position).value_or(room.getMiddle());
}

}  // namespace zantalia
