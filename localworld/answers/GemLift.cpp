// The gem lift: what a crew, or a player's friends, bring together in a month lifts them from prize to prize.
#include "localworld/answers/GemLift.h"

#include "client/model/Friend.h"
#include "client/profile/crew/GemLift.h"
#include "localworld/Catalogue.h"
#include "localworld/Crews.h"
#include "localworld/Dates.h"
#include "localworld/Economy.h"
#include "localworld/Letters.h"
#include "localworld/Relations.h"
#include "localworld/answers/Crews.h"
#include "localworld/games/PrizeGoods.h"

namespace localworld {
namespace {

using runtime::Json;

// The two lifts: by the name that their floors and what was given have.
constexpr const char *kCrewLift = "crew", *kFriendsLift = "friends";

std::vector<CrewMember> passengers(World& world, const std::string& lift, int owner) {
    if (lift == kCrewLift) return crewMembers(world, owner);
    std::vector<CrewMember> friends;
    for (int id : friendsOf(world, owner)) friends.push_back({id});
    return friends;
}

// Of this month or the last one. Inhabitants earn one to four a day.
int gemsIn(int month, const World& world, const Account& account) {
    const Person* person = world.person(account.id);
    const int ago = monthNow() - month;
    if (!person || person->fPlayer) return account.gemsIn(month);
    const std::chrono::year_month_day lastOfBefore{
        std::chrono::sys_days(calendarDay()) - std::chrono::days(dayOfMonth())};
    const int days = ago ? int(unsigned(lastOfBefore.day())) : dayOfMonth();
    int gems = 0;
    for (int day = 1; day <= days; ++day) gems += 1 + (account.id * 3 + day * day) % 4;
    return gems;
}

// What the rows of the program's list show, together.
int gemsOfLift(World& world, const std::string& lift, int owner, int month = monthNow()) {
    int gems = 0;
    for (const CrewMember& one : passengers(world, lift, owner)) {
        const Account* account = world.account(one.player);
        if (!account) continue;
        const FriendRecord record{
            .fMember = account->isResident(),
            .fPlatinum = account->isInClub(),
            .gemsThisMonth = gemsIn(month, world, *account)};
        gems += record.gemsForCrew();
    }
    return gems;
}

const Item* prizeOf(const World& world, const Json& prize, const std::string& lift, int month) {
    const Json& items = prize["items"];
    const int turn = 2 * month + (lift == kCrewLift);
    return world.catalogue().item(int(items[std::size_t(turn) % items.size()].integer()));
}

void listFloors(World& world, Connection& by, const Question<AboutUser>& asked) {
    const char* lift = asked.message.getTag() == MsgTag::kTagMessageCrewPrizes ? kCrewLift : kFriendsLift;
    const Json& content = world.plan("crews")["lift"];
    zantalia::GemLift reply{asked.userid, gemsOfLift(world, lift, asked.userid)};
    for (std::size_t i = 0; i < content["prizes"].size(); ++i) {
        const Json& prize = content["prizes"][i];
        const Item* item = prizeOf(world, prize, lift, monthNow());
        if (!item) continue;
        reply.rgcrewprize.push_back({item->name, int(i) + 1, item->id, int(prize["count"].integer(1)),
                                     int(content[lift][i].integer()), item->url});
    }
    by.answer(asked, reply);
}

void keepFloor(World& world, Account& account, const std::string& lift, int month, int floor) {
    world.accounts().change(account, [&](Account& changed) {
        changed.facts.set("lift." + lift, Json::object({{"month", month}, {"floor", floor}}));
    });
}

// Each floor once a month for a player, whatever crews he was in.
void giveFloors(World& world, Account& account, const std::string& lift, int owner, int month) {
    const Json& content = world.plan("crews")["lift"];
    const Json& reached = account.facts["lift." + lift];
    int floor = reached["month"].integer() == month ? int(reached["floor"].integer()) : 0;
    const int gems = gemsOfLift(world, lift, owner, month);
    for (; floor < int(content[lift].size()) && gems >= content[lift][floor].integer(); ++floor) {
        const Json& prize = content["prizes"][floor];
        const Item* item = prizeOf(world, prize, lift, month);
        if (!item) continue;
        const std::string about = std::string(lift == kCrewLift ? "crewprize" : "invitedprize");
        world.store().together([&] {
            giveWon(world, account, {.item = item, .count = int(prize["count"].integer(1))});
            keepFloor(world, account, lift, month, floor + 1);
            sendLetter(world, {.to = account.id,
                               .system = 1,
                               .meta = "<meta><" + about + " itemid=\"" + std::to_string(item->id) + "\"/></meta>",
                               .kind = Letter::kNotice});
        });
    }
}

// With the first look in a month he also gets what the lift had reached when the last one ended: he may have been away.
void giveFloors(World& world, Account& account, const std::string& lift, int owner) {
    const int month = monthNow();
    const std::int64_t began = dayBegan() - (dayOfMonth() - 1) * kDays;
    if (account.created < began && account.facts["lift." + lift]["month"].integer() != month) {
        if (owner) giveFloors(world, account, lift, owner, month - 1);
        keepFloor(world, account, lift, month, 0);  // also without a crew: the next one's last month isn't his
    }
    if (owner) giveFloors(world, account, lift, owner, month);
}

void giveFloorsToAll(World& world) {
    for (const auto& [id, person] : world.people()) {
        if (!person->fPlayer) continue;
        giveFloors(world, person->account, kCrewLift, crewMember(world, id).crew);
        giveFloors(world, person->account, kFriendsLift, id);
    }
}

}  // namespace

int gemsOfCrew(World& world, int crew) { return gemsOfLift(world, kCrewLift, crew); }

int gemsOfMonth(World& world, const Account& account) { return gemsIn(monthNow(), world, account); }

static const World::Entry kGemLiftsAnswers([](World& world) {
    world.on(MsgTag::kTagMessageCrewPrizes, &listFloors);
    world.on(MsgTag::kTagMessageInvitedFriendsPrizes, &listFloors);
    world.on(MsgTag::kTagMessageInvitedFriends, [](World& world, Connection& by, const Message& asked) {
        const int owner = by.person()->id();
        const std::vector<FriendRecord> friends = recordsOf(world, passengers(world, kFriendsLift, owner), owner);
        by.answer(asked, CrewMembers{owner, int(friends.size()), {friends}});
    });
    world.onHeartbeat([&world] { giveFloorsToAll(world); });
});

}  // namespace localworld
