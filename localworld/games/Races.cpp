// The three tracks of the crab races, and what players ask of them.
#include "localworld/Catalogue.h"
#include "localworld/World.h"
#include "localworld/games/RaceTrack.h"

namespace localworld {
namespace {

class Races : public runtime::Shared {
public:
    explicit Races(World& world) : plan_(world.plan("races")) {
        for (const int flag : RaceMessages::FlagItemIDs)
            tracks_.push_back(runtime::make<RaceTrack>(world, *world.catalogue().item(flag), plan_));
    }

    // The track of the room's details, or else the first.
    RaceTrack& trackOf(const Room& room) const {
        const int flag = room.details().getInteger(RaceMessages::kCustomTagFlag);
        const auto found = std::ranges::find(RaceMessages::FlagItemIDs, flag);
        return *tracks_[found == RaceMessages::FlagItemIDs.end()
                            ? 0
                            : std::size_t(found - RaceMessages::FlagItemIDs.begin())];
    }

private:
    const runtime::Json plan_;
    std::vector<Ref<RaceTrack>> tracks_;
};

}  // namespace

static const World::Entry kRacesAnswers([](World& world) {
    const auto races = runtime::make<Races>(world);
    const auto isThere = [](const Room* room) { return room && room->path() == RaceMessages::kPlace; };
    // Behind the door is the first track, and names none.
    world.onRoom(RaceMessages::kPlace, [](const Person&, const RoomDetails& wished) {
        const auto& flags = RaceMessages::FlagItemIDs;
        const int flag = wished.getInteger(RaceMessages::kCustomTagFlag);
        if (flag == flags[0] || std::ranges::count(flags, flag) == 0) return RoomDetails();
        return RoomDetails{{RaceMessages::kCustomTagFlag, zantalia::Types::INTEGER, flag}};
    });
    world.onArrival([=](Person& player) {
        if (isThere(player.room())) races->trackOf(*player.room()).arrived(Ref<Room>(player.room()));
    });
    world.onDeparture([=](Person&, Room& room) {
        if (isThere(&room)) races->trackOf(room).left();
    });
    // The track has a clock of its own: that a program thinks it is time only makes it say how things stand.
    for (const MsgTag kind : {RaceMessages::kCustomMessageRaceStatus, RaceMessages::kCustomMessageRaceStart,
                              RaceMessages::kCustomMessageRaceFinish}) {
        world.on(RaceMessages::kPlace, kind, [races](Connection& by, const Message&) {
            races->trackOf(*by.person()->room()).tellStatus(*by.person());
        });
    }
    // From now on he may play for coins, or no longer.
    world.onDeed("save", [=](const Person& player, const std::string&) {
        if (isThere(player.room())) races->trackOf(*player.room()).tellStatus(player);
    });
    // What went well, everybody has heard.
    using Wish = Question<RaceWish>;
    const auto refuse = [](Connection& by, const Wish& asked, Kserror status) {
        if (status == Kserror::Success) return;
        by.answer(asked, FlagPlaced{by.person()->id(), asked.lane, status, RaceTrack::kFreezeTime});
    };
    world.on(RaceMessages::kPlace, RaceMessages::kCustomMessagePlaceFlag, [=](Connection& by, const Wish& asked) {
        RaceTrack& track = races->trackOf(*by.person()->room());
        refuse(by, asked, track.placeFlag(*by.person(), asked.lane));
    });
    world.on(RaceMessages::kPlace, RaceMessages::kCustomMessageFreeze, [=](Connection& by, const Wish& asked) {
        RaceTrack& track = races->trackOf(*by.person()->room());
        refuse(by, asked, track.freeze(by.person()->id(), asked.lane));
    });
});

}  // namespace localworld
