// Crews: founded for gems, joined by invitation. The program knows one as a player of the crew kind.
#include "client/condo/CondoRoomInfo.h"
#include "localworld/World.h"
#include "localworld/answers/answers.h"

namespace localworld {

namespace {

using zantalia::CondoRoomInfo;

constexpr int kFound = 1, kGems = 50, kFirstCrew = 5000000, kFounderFrom = 25;
constexpr std::size_t kLongestName = 16;
constexpr const char* kCrew = "crew";

std::string crewName(World& world, int crew) {
    return world.store().one("SELECT name FROM crews WHERE id = ?", {crew}).text();
}

bool fNameFree(World& world, const std::string& name) {
    for (const auto& [id, person] : world.people()) {
        if (person->account.name == name) return false;  // inhabitants, too
    }
    return !world.accounts().findByName(name) &&
           world.store().one("SELECT 1 FROM crews WHERE name = ? COLLATE NOCASE", {name}).isNull();
}

void checkName(World& world, Connection& by, const Message& asked) {
    const std::string name = asked.getString(Tag::kTagName);
    auto reply = by.reply(asked);
    const bool fFree = !name.empty() && name.size() <= kLongestName && fNameFree(world, name);
    reply->addInteger(Tag::kTagStatus, fFree ? 0 : Kserror::AlreadyHas.code());
    for (int number = 2; !fFree && number < 10; ++number) {
        const std::string other = name.substr(0, kLongestName - 2) + " " + std::to_string(number);
        if (name.empty() || !fNameFree(world, other)) continue;
        reply->addString(Tag::kTagName, other);
        break;
    }
    by.send(*reply);
}

void setCrew(World& world, Account& account, int crew) {
    account.facts.set(kCrew, crew);
    world.accounts().save(account);
}

Kserror found(World& world, Account& account, const std::string& name) {
    if (account.facts[kCrew].integer()) return Kserror::AlreadyHas;
    if (account.level < kFounderFrom) return Kserror::InsufficientPrivilege;
    if (name.empty() || name.size() > kLongestName || !fNameFree(world, name)) return Kserror::NotPossible;
    if (account.gems < kGems) return Kserror::InsufficientMoney;
    world.store().together([&] {
        const int last = int(world.store().one("SELECT max(id) FROM crews").number());
        const int crew = std::max(kFirstCrew, last + 1);
        world.store().run("INSERT INTO crews VALUES (?, ?, ?)", {crew, name, account.id});
        account.gems -= kGems;
        setCrew(world, account, crew);
    });
    return Kserror::Success;
}

void administer(World& world, Connection& by, const Message& asked) {
    Account& account = by.person()->account;
    const int action = asked.getInteger(Tag::kTagAction);
    const Kserror status =
        action == kFound ? found(world, account, asked.getString(Tag::kTagName)) : Kserror(Kserror::NotPossible);
    auto reply = by.reply(asked);
    reply->addInteger(Tag::kTagAction, action);
    reply->addInteger(Tag::kTagStatus, status.code());
    reply->addInteger(Tag::kTagUser, int(account.facts[kCrew].integer()));
    by.send(*reply);
    if (status.fSuccess()) tellOwnDetails(world, *by.person());
}

void invite(World& world, Connection& by, const Message& asked) {
    const int crew = int(by.person()->account.facts[kCrew].integer());
    if (!crew) return;
    auto invitation = Message::makeMessage(MsgTag::kTagMessageJoinCrew);
    invitation->addInteger(Tag::kTagUser, by.person()->id());
    invitation->addInteger(Tag::kDBCrew, crew);
    invitation->addString(Tag::kDBCrewName, crewName(world, crew));
    world.tell(asked.getInteger(Tag::kTagUser), *invitation);
}

// Only whose inviter is of that crew may join it.
void join(World& world, Connection& by, const Message& asked) {
    if (!asked.getBoolean(Tag::kTagStatus)) return;
    Account& account = by.person()->account;
    const int crew = asked.getInteger(Tag::kDBCrew), inviter = asked.getInteger(Tag::kTagUser);
    const Account* member = world.account(inviter);
    const bool fMay = crew && member && member->facts[kCrew].integer() == crew;
    const Kserror status = !fMay                            ? Kserror(Kserror::InsufficientPrivilege)
                           : account.facts[kCrew].integer() ? Kserror(Kserror::AlreadyHas)
                                                            : Kserror(Kserror::Success);
    if (status.fSuccess()) {
        setCrew(world, account, crew);
        tellOwnDetails(world, *by.person());
    }
    auto news = Message::makeMessage(MsgTag::kTagMessageAcceptCrew);
    news->addInteger(Tag::kTagUser, account.id);
    news->addInteger(Tag::kDBCrew, crew);
    news->addInteger(Tag::kTagStatus, status.code());
    world.tell(inviter, *news);
}

}  // namespace

void addCrewTo(MessageBody& details, const Account& account, World& world) {
    const int crew = int(account.facts[kCrew].integer());
    if (!crew) return;
    details.addInteger(Tag::kDBCrew, crew);
    details.addString(Tag::kDBCrewName, crewName(world, crew));
}

void addCrewDetails(Message& message, int crew, World& world) {
    const std::string name = crewName(world, crew);
    if (name.empty()) return;
    MessageBody& details = message.createChild(Tag::kDBUsers);
    details.addString(Tag::kDBName, name);
    details.addInteger(Tag::kDBPlayerType, 1);
    details.addInteger(Tag::kDBCondo, CondoRoomInfo::kMondoLivingRoom.m_bit);
}

void addCrews(World& world) {
    world.store().run("CREATE TABLE IF NOT EXISTS crews (id INTEGER PRIMARY KEY, name TEXT, founder INTEGER)");
    world.on(MsgTag::kTagMessageIsAvatarNameOK,
             [&world](Connection& by, const Message& asked) { checkName(world, by, asked); });
    world.on(MsgTag::kTagMessageCrewAdmin,
             [&world](Connection& by, const Message& asked) { administer(world, by, asked); });
    world.on(MsgTag::kTagMessageJoinCrew, [&world](Connection& by, const Message& asked) { invite(world, by, asked); });
    world.on(MsgTag::kTagMessageAcceptCrew, [&world](Connection& by, const Message& asked) { join(world, by, asked); });
    world.on(MsgTag::kTagMessageLeaveCrew, [&world](Connection& by, const Message& asked) {
        setCrew(world, by.person()->account, 0);
        auto reply = by.reply(asked);
        reply->addInteger(Tag::kTagStatus, 0);
        by.send(*reply);
    });
}

}  // namespace localworld
