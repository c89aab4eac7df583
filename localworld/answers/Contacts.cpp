// Mail to the world outside, which never leaves this machine: people who live here get it into their boxes, and whoever
// is still on his way may be asked to come. Everybody has an address, "indigo.swift@lanterns.example".
#include "localworld/answers/Contacts.h"

#include "client/core/text/HelperString.h"
#include "client/core/text/StringUtils.h"
#include "client/core/text/Utf.h"
#include "client/mail/Letter.h"
#include "client/mail/album/AlbumMessages.h"
#include "client/profile/ProfileEvents.h"
#include "localworld/Catalogue.h"
#include "localworld/Economy.h"
#include "localworld/Inhabitants.h"
#include "localworld/Letters.h"
#include "localworld/Relations.h"
#include "localworld/Texts.h"
#include "localworld/Words.h"
#include "localworld/World.h"
#include "localworld/answers/Belongings.h"
#include "localworld/answers/Crews.h"
#include "localworld/answers/Friends.h"
#include "localworld/answers/Tally.h"
#include "runtime/Clock.h"
#include "runtime/Json.h"
#include "runtime/Loop.h"

namespace localworld {

using runtime::HttpQuery;
using runtime::HttpReply;
using runtime::Json;
using zantalia::HelperString;

namespace {

std::string nameIn(const std::string& address) {
    std::string name = address.substr(0, address.find('@'));
    std::ranges::replace(name, '.', ' ');
    return name;
}

// Of players, inhabitants and those who are on their way. For as many questions as one request has.
class Addresses {
public:
    explicit Addresses(World& world) : store_(world.store()) {
        for (const auto& [id, person] : world.people()) {
            if (!person->fPlayer) known_.try_emplace(person->account.picture + std::string(kMailsHere), id);
            known_.try_emplace(mailAddress(person->account), id);
        }
        for (const Account& one : world.inhabitants().travellers()) known_.try_emplace(mailAddress(one), one.id);
    }

    // 0 for anybody else.
    int livesAt(const std::string& address) const {
        const std::string wanted = zantalia::lowerCase(address);
        if (const auto known = known_.find(wanted); known != known_.end()) return known->second;
        // Names first: anybody may have saved himself with an address that is another's here.
        const Cell saved = store_.one(
            "SELECT id FROM players WHERE email = ?1 OR (?2 <> '' AND name = ?2 COLLATE NOCASE) ORDER BY name = ?2 "
            "COLLATE NOCASE DESC",
            {wanted, wanted.ends_with(kMailsHere) ? nameIn(wanted) : ""});
        return int(saved.number());
    }

private:
    Store& store_;
    std::map<std::string, int> known_;
};

// --- photos and invitations by mail ---

struct Mail {
    Account& from;
    std::string message, photos;  // pictures as markup
    std::string crewPass;
    const Item* gift;
};

std::string photosIn(World& world, const Account& from, const std::string& ids) {
    std::vector<std::string> chosen = HelperString::split(ids, ',');
    chosen.resize(std::min<std::size_t>(chosen.size(), zantalia::kUsualAlbum));
    std::string pictures;
    for (const std::string& id : chosen) {
        const int owner =
            int(world.store().one("SELECT player FROM photos WHERE id = ?", {std::atoll(id.c_str())}).number());
        if (owner <= 0 || !maySeeProfile(world, from.id, owner)) continue;
        pictures += "<br><img align=\"middle\" width=\"187\" height=\"140\" src=\"http://127.0.0.1:" +
                    std::to_string(world.webPort()) + "/image/photos/players/" + std::to_string(owner) + "/" +
                    std::to_string(std::atoll(id.c_str())) + ".jpg\"><br>\n";
    }
    return pictures;
}

// One of a kind for everybody.
void givePresent(World& world, const Mail& mail, int to) {
    const Person* from = world.person(mail.from.id);
    if (!mail.gift || mail.gift->subtype != "gift" || !mail.gift->fPrize || !from || to == mail.from.id) return;
    const auto fThat = [&](const Owned& thing) { return thing.item == mail.gift; };
    if (std::ranges::any_of(world.accounts().owned(to), fThat)) return;
    noteGift(world, *from, to, world.accounts().give(to, *mail.gift));
}

void deliver(World& world, const Mail& mail, const std::string& address, int to) {
    const Person* resident = world.person(to);
    if (world.inhabitants().isOnHisWay(to)) {
        inviteTraveller(world, mail.from.id, to, mail.crewPass);
        return didPerhapsAway(world, mail.from.id, "letter()");
    }
    const bool fMay = to && mayReach(world, mail.from.id, to, Way::Talk).fSuccess();
    if (!fMay || hasWrittenEnough(world, mail.from.id, to)) {
        sendLetter(world, {.to = mail.from.id,
                           .from = postman(world),
                           .subject = world.texts(mail.from.id).text("letter.returned.subject"),
                           .text = world.inhabitants().lineFor(to ? "not taken" : "no such address", address) +
                                   "\n\n* * *\n\n" + mail.message});
        return;
    }
    if (!mail.crewPass.empty()) useCrewPass(world, mail.crewPass, mail.from.id, to);
    Letter letter{.to = to,
                  .from = mail.from.id,
                  .subject = world.texts(to).text("letter.invited.subject"),
                  .text = mail.message};
    if (!mail.photos.empty()) {
        letter.subject = world.texts(to).text("letter.photos.subject");
        letter.text = HelperString::escapeHtml(mail.message) + mail.photos;
        letter.fHtml = true;
        letter.meta = "<meta><photos/></meta>";  // only of such letters it is believed that they are markup
    }
    didPerhapsAway(world, mail.from.id, "letter()");
    if (resident && !resident->fPlayer) {
        if (const Person* from = world.person(mail.from.id)) world.inhabitants().wroteTo(to, *from, letter);
        return;
    }
    sendLetter(world, letter);
    givePresent(world, mail, to);
}

HttpReply photoMail(World& world, const HttpQuery& query) {
    constexpr std::size_t kMostAddresses = 100;
    constexpr int kLongestName = 40;
    Account* from = world.visitor(query);
    if (!from) return {403, ""};
    std::string message = upTo(zantalia::kLongestLetter, query.variable("message"));
    const std::string name = upTo(kLongestName, query.variable("fromName"));  // what friends call him elsewhere
    if (!name.empty()) message += "\n\n" + name;
    if (!world.words().marked(message).empty()) return {200, ""};
    const Mail mail{
        *from, message, photosIn(world, *from, query.variable("photoIDs")), query.variable("crew_invitation_id"),
        world.catalogue().item(std::atoi(query.variable("gift_id").c_str()))};
    std::vector<std::string> addresses = HelperString::split(query.variable("to"), ',');
    addresses.resize(std::min(addresses.size(), kMostAddresses));
    const Addresses known(world);
    for (std::string& address : addresses) {
        address = HelperString::trim(address);
        deliver(world, mail, address, known.livesAt(address));
    }
    return {200, ""};
}

// --- address books ---

// Only our own provider shows its books; the password isn't looked at and not kept.
HttpReply lookUpContacts(World& world, const HttpQuery& query) {
    const auto json = [](const Json& answer) { return HttpReply(200, answer.write(), "application/json"); };
    if (!world.visitor(query)) return json(Json::object({{"error", "Login failed"}}));
    if (!zantalia::lowerCase(query.variable("email")).ends_with(kMailsHere)) {
        return json(Json::object({{"error", "No provider"}}));
    }
    Json contacts = Json::list();
    const auto add = [&](const Account& account) {
        contacts.append(Json::object({{"name", account.name}, {"email", mailAddress(account)}}));
    };
    for (const auto& [id, person] : world.people()) {
        if (!person->fPlayer) add(person->account);
    }
    for (const Account& one : world.inhabitants().travellers()) add(one);
    return json(Json::object({{"contacts", contacts}}));
}

// Who of them plays already.
void matchContacts(World& world, Connection& by, const Question<zantalia::AddressBook>& asked) {
    const Addresses addresses(world);
    zantalia::KnownContacts known;
    for (const auto& [address, name] : asked.contacts) {
        const int id = addresses.livesAt(address);
        const Account* account = id && id != by.person()->id() ? world.account(id) : nullptr;
        if (!account) continue;
        known.accounts.push_back({account->name, account->picture, account->id, address});
    }
    by.answer(asked, known);
}

}  // namespace

// Whoever asked him first has earned something, and the others read why they haven't.
static void welcome(World& world, Account& host, int traveller, bool fFirst) {
    constexpr int kGems = 10, kCoins = 5000;
    const bool fCoins = world.isDazmora();
    if (fFirst) changePurse(world, host, fCoins ? kCoins : 0, fCoins ? 0 : kGems, "friends");
    const char* thanks = !fFirst ? "letter.arrived.later" : fCoins ? "letter.arrived.coins" : "letter.arrived.gems";
    sendLetter(
        world,
        {.to = host.id,
         .from = traveller,
         .subject = world.texts(host.id).text("letter.arrived.subject"),
         .text =
             world.inhabitants().lineFor("arrived", host) + "\n\n" +
             world.texts(host.id).text(thanks, {zantalia::StringUtils::formatInteger(fCoins ? kCoins : kGems, ",")})});
}

static void arrive(World& world, std::int64_t journey) {
    const auto [traveller, player, pass] =
        world.store()
            .rows<int, int, std::string>("SELECT traveller, player, crewPass FROM journeys WHERE id = ?", {journey})
            .at(0);
    const bool fFirst = world.inhabitants().isOnHisWay(traveller);
    world.store().together([&] {
        world.store().run("DELETE FROM journeys WHERE id = ?", {journey});
        world.inhabitants().arrive(traveller);
        const bool fKnown = areFriends(world, player, traveller);  // he has asked twice
        befriend(world, player, traveller);
        Account* host = world.accounts().find(player);
        if (host && !fKnown) welcome(world, *host, traveller, fFirst);
        if (!pass.empty()) useCrewPass(world, pass, player, traveller);
    });
}

constexpr std::int64_t kJourney = 3 * kMinutes;

static void expect(World& world, std::int64_t journey, std::int64_t arrives) {
    const std::int64_t left = std::clamp<std::int64_t>(arrives - runtime::Clock::date(), 0, kJourney);
    runtime::Loop::get().callAt(
        runtime::Clock::now() + double(left), {&world, [&world, journey] { arrive(world, journey); }});
}

void inviteTraveller(World& world, int player, int traveller, const std::string& crewPass) {
    if (!world.inhabitants().isOnHisWay(traveller)) return;
    const std::int64_t arrives = runtime::Clock::date() + kJourney;
    world.store().run("INSERT INTO journeys (traveller, player, crewPass, arrives) VALUES (?, ?, ?, ?)",
                      {traveller, player, crewPass, arrives});
    expect(world, world.store().lastId(), arrives);
}

static const World::Entry kContactsAnswers([](World& world) {
    world.store().run(
        "CREATE TABLE IF NOT EXISTS journeys"
        " (id INTEGER PRIMARY KEY, traveller INTEGER, player INTEGER, crewPass TEXT, arrives INTEGER)");
    for (const auto& [journey, arrives] :
         world.store().rows<std::int64_t, std::int64_t>("SELECT id, arrives FROM journeys")) {
        expect(world, journey, arrives);
    }
    world.on("/ext/photo_mail", [&world](const HttpQuery& query) { return photoMail(world, query); });
    world.on("/ext/contacts_lookup", [&world](const HttpQuery& query) { return lookUpContacts(world, query); });
    world.on(MsgTag::kTagMessageAddressBook, &matchContacts);
});

}  // namespace localworld
