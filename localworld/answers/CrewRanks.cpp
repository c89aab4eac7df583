// What the members of a crew may do: by ranks, each with a name and rights.
#include <iterator>
#include <set>
#include <sstream>

#include "localworld/Texts.h"
#include "localworld/Words.h"
#include "localworld/answers/Crews.h"
#include "localworld/answers/Mail.h"
#include "localworld/answers/answers.h"

namespace localworld {
namespace {

constexpr const char* kCrewRights[] = {CrewRanks::INVITE,        CrewRanks::EDIT_ABOUT,     CrewRanks::CHANGE_IMAGE,
                                       CrewRanks::DELETE_PHOTOS, CrewRanks::MOVE_FURNITURE, CrewRanks::PROMOTE,
                                       CrewRanks::DEMOTE,        CrewRanks::BOOT_MEMBERS,   CrewRanks::SEND_PHOTOS};
constexpr std::size_t kLongestRank = 16;

void setCrewRank(CrewRanks& ranks, int rank, const std::string& name, const std::string& may) {
    std::istringstream words(may);
    const std::set<std::string> rights{std::istream_iterator<std::string>(words), {}};
    ranks.setStringProperty(rank, CrewRanks::RANK_NAME, name);
    for (const char* right : kCrewRights) ranks.setBooleanProperty(rank, right, rights.contains(right));
}

std::string rightsOf(const CrewRanks& ranks, int rank) {
    std::string may;
    for (const char* right : kCrewRights) {
        if (ranks.getBooleanProperty(rank, right)) may += std::string(may.empty() ? "" : " ") + right;
    }
    return may;
}

// Every rank has a name of its own that can be read aloud. Who leads keeps all rights.
bool isGoodTable(World& world, const CrewRanks& table) {
    std::set<std::string> names;
    for (int rank = CrewMember::kLeads; rank <= CrewMember::kNewest; ++rank) {
        const std::string name = table.getStringProperty(rank, CrewRanks::RANK_NAME);
        const bool fGood = name.find_first_not_of(' ') != name.npos && name.size() <= kLongestRank;
        if (!fGood || !world.words().markedForAll(name).empty() || !names.insert(name).second) return false;
    }
    return table.getNumRanks() == CrewMember::kNewest;
}

Kserror saveCrewRanks(World& world, int player, const CrewRanks& table) {
    const CrewMember me = crewMember(world, player);
    if (!me.crew || me.crew != table.crewID || me.rank != CrewMember::kLeads) return Kserror::InsufficientPrivilege;
    if (!isGoodTable(world, table)) return Kserror::NotPossible;
    const Ref<CrewRanks> before = crewRanks(world, me.crew);
    world.store().together([&] {
        for (int rank = CrewMember::kLeads; rank <= CrewMember::kNewest; ++rank) {
            world.store().run("INSERT OR REPLACE INTO crewRanks VALUES (?, ?, ?, ?)",
                              {me.crew, rank, table.getStringProperty(rank, CrewRanks::RANK_NAME),
                               rightsOf(rank == CrewMember::kLeads ? *before : table, rank)});
        }
    });
    return Kserror::Success;
}

void tellCrewRanks(World& world, Connection& by, const Question<CrewRanksWish>& asked) {
    enum { kTable = 1, kSave, kOwnRank };
    const int action = asked.action, me = by.person()->id();
    const CrewMember member = crewMember(world, me);
    const int crew = action == kOwnRank ? member.crew : asked.userid;
    auto reply = by.reply(asked);
    reply->addInteger(Tag::kTagSource, asked.source);
    reply->addInteger(Tag::kTagAction, action);
    reply->addInteger(Tag::kTagUser, crew);
    if (action == kSave) {
        const Kserror status = saveCrewRanks(world, me, *CrewRanks::parseCrewRanks(asked.message.getBody()));
        reply->addInteger(Tag::kTagStatus, status.code());
    } else if (isCrew(world, crew)) {
        crewRanks(world, crew)->buildMessage(*reply, action == kOwnRank ? member.rank : 0);
    }
    by.send(*reply);
}

// --- members ---

void listCrewMembers(World& world, Connection& by, const Message& asked) {
    const int crew = asked.getInteger(Tag::kTagUser);
    const std::vector<CrewMember> members = crewMembers(world, crew);
    auto reply = by.reply(asked);
    reply->addInteger(Tag::kTagUser, crew);
    reply->addInteger(Tag::kTagTotal, int(members.size()));
    MessageBody& list = reply->createChild(Tag::kDBCrew);
    for (const CrewMember& member : asked.getBoolean(Tag::kTagTotal) ? std::vector<CrewMember>() : members) {
        if (const Account* account = world.account(member.player)) addCrewMember(list, world, *account, member);
    }
    by.send(*reply);
}

void tellIfHere(World& world, int player) {
    const Person* person = world.person(player);
    if (person && person->fPlayer) tellOwnDetails(world, *person);
}

// A crew has one leader: who makes somebody else it comes second.
void changeCrewRank(World& world, Connection& by, const Question<CrewChangeRank>& asked) {
    const CrewMember me = crewMember(world, by.person()->id()), other = crewMember(world, asked.userid);
    const int rank = asked.rank;
    const bool fOurs = me.crew && other.crew == me.crew && other.player != me.player;
    const std::vector<int> possible =
        fOurs ? crewRanks(world, me.crew)->getPromotableRanks(me.rank, other.rank) : std::vector<int>();
    const bool fMay = std::ranges::count(possible, rank) > 0;
    if (fMay) {
        constexpr std::string_view kSetRank = "UPDATE crewMembers SET rank = ? WHERE player = ?";
        world.store().run(kSetRank, {rank, other.player});
        if (rank == CrewMember::kLeads) world.store().run(kSetRank, {CrewMember::kSecond, me.player});
    }
    by.answer(asked, StatusReply{fMay ? Kserror::Success : Kserror::InsufficientPrivilege});
    if (fMay) tellIfHere(world, other.player);
}

// Anybody but the leader, who would leave a crew that nobody can hand on.
void bootCrewMember(World& world, Connection& by, const Question<AboutUser>& asked) {
    const int me = by.person()->id(), player = asked.userid;
    const CrewMember other = crewMember(world, player);
    const bool fMay = other.crew && player != me && other.rank != CrewMember::kLeads &&
                      mayInCrew(world, me, other.crew, CrewRanks::BOOT_MEMBERS);
    if (fMay) {
        world.store().run("DELETE FROM crewMembers WHERE player = ?", {player});
        sendLetter(world, {.to = player,
                           .from = me,
                           .subject = world.texts().text("profile.generated_email.crew_boot.subject"),
                           .text = world.texts().text("profile.generated_email.crew_boot.message",
                                                      {crewName(world, other.crew)}),
                           .meta = "<meta><boot/></meta>",
                           .kind = Letter::kNotice});
    }
    auto reply = by.reply(asked);
    reply->addInteger(Tag::kTagUser, player);
    reply->addInteger(Tag::kTagStatus, (fMay ? Kserror::Success : Kserror::InsufficientPrivilege).code());
    by.send(*reply);
    if (fMay) tellIfHere(world, player);
}

}  // namespace

Ref<CrewRanks> crewRanks(World& world, int crew) {
    auto ranks = runtime::make<CrewRanks>();
    ranks->crewID = crew;
    const runtime::Json& usual = crewContent(world)["ranks"];
    runtime::Json names;
    for (const runtime::Json& one : crewContent(world)["crews"]) {
        if (one["id"].integer() == crew) names = one["ranks"];
    }
    for (std::size_t i = 0; i < usual.size(); ++i) {
        const std::string name = (names.size() ? names[i] : usual[i]["name"]).text();
        setCrewRank(*ranks, int(i) + 1, name, usual[i]["may"].text());
    }
    for (const Row& row : world.store().rows("SELECT rank, name, may FROM crewRanks WHERE crew = ?", {crew})) {
        setCrewRank(*ranks, int(row[0].number()), row[1].text(), row[2].text());
    }
    ranks->numRanks = int(usual.size());
    return ranks;
}

bool mayInCrew(World& world, int player, int crew, const char* right) {
    const CrewMember member = crewMember(world, player);
    return crew && member.crew == crew && crewRanks(world, crew)->getBooleanProperty(member.rank, right);
}

void addCrewMember(MessageBody& list, World& world, const Account& account, const CrewMember& member) {
    MessageBody& entry = list.createChild(Tag::kDBUsers);
    entry.addInteger(Tag::kDBUserId, account.id);
    entry.addString(Tag::kDBName, account.name);
    entry.addInteger(Tag::kDBImageVersion, account.pictureVersion);
    entry.addBoolean(Tag::kDBOnline, world.person(account.id));
    entry.addString(Tag::kDBThumbnailURL, account.picture);
    entry.addInteger(Tag::kDBLevel, account.level);
    entry.addLong(Tag::kDBTotalPopularity, Long::from64(popularity(world, account.id)));
    entry.addBoolean(Tag::kDBMemberIsCurrent, account.isResident());
    entry.addBoolean(Tag::kDBIsPlatinumResident, account.isInClub());
    entry.addInteger(Tag::kDBGemsThisMonth, gemsOfMonth(world, account));
    entry.addInteger(Tag::kDBRank, member.rank);
    entry.addInteger(Tag::kDBCrew, member.crew);
}

static const World::Entry kCrewRanksAnswers([](World& world) {
    world.store().run(
        "CREATE TABLE IF NOT EXISTS crewRanks (crew INTEGER, rank INTEGER, name TEXT, may TEXT, PRIMARY KEY (crew, "
        "rank))");
    world.on(MsgTag::kTagMessageCrewRanks, &tellCrewRanks);
    world.on(MsgTag::kTagMessageCrewMembers, &listCrewMembers);
    world.on(MsgTag::kTagMessageCrewChangeRank, &changeCrewRank);
    world.on(MsgTag::kTagMessageBootCrewMember, &bootCrewMember);
});

}  // namespace localworld
