#include "localworld/World.h"

#include <algorithm>

#include "client/boot/Kworld.h"
#include "client/core/text/HelperString.h"
#include "client/mail/Letter.h"
#include "localworld/Crews.h"
#include "localworld/Plan.h"
#include "localworld/Texts.h"
#include "runtime/Clock.h"
#include "runtime/Log.h"
#include "runtime/Network.h"

namespace localworld {

using runtime::Clock;

namespace {

// Answers say in several ways that nothing came of it. Whoever waits reads his.
RECORD(Refusal, (Kserror, kserror, kTagStatus), (bool, fInvalid, kTagInvalid), (int, result, kTagResult, ifSet),
       (std::string, text, kTagText, ifSet), (int, to, kTagToPlayer, ifSet), (bool, fPrivate, kTagEmail, ifSet))

constexpr char kTryAgain[] = "profile.album.dialog_crew_move.unexpected.message";

Refusal refusalOf(const Message& message, const Texts& texts) {
    const MsgTag kind = message.getTag();
    const bool fName = kind == MsgTag::kTagMessageChangeName, fCoupon = kind == MsgTag::kTagMessageCoupon;
    const bool fTold = fCoupon || kind == MsgTag::kTagMessageSavePhotos;  // elsewhere a text is what somebody says
    Refusal no{fName || fCoupon ? Kserror::Success : Kserror::UnexpectedError,  // no code there
               true, fName, fTold ? texts.text(kTryAgain) : ""};
    if (kind == MsgTag::kTagMessageSendInboxMessage) {  // which letter, or whose page
        const auto letter = readRecord<zantalia::WrittenLetter>(message);
        no.to = letter.to;
        no.fPrivate = letter.fPrivate;
    }
    return no;
}

// By file and line, or their order would be the linker's.
auto& entries() {
    static auto& all = *new std::map<std::pair<std::string, unsigned>, World::Entry::Function>;
    return all;
}

}  // namespace

World::Entry::Entry(Function add, const std::source_location& place) {
    // What stands before the folder is as the compiler got it: another text for files that are built apart.
    const std::string file = place.file_name();
    const std::size_t folder = file.rfind("localworld/");
    entries()[{file.substr(folder == file.npos ? 0 : folder), place.line()}] = add;
}

void World::enterFeatures() {
    for (const auto& [place, add] : entries()) add(*this);
}

void World::end() {
    for (const auto& [id, person] : std::map(people_)) signedOut(id);
    store_.together([this] {
        store_.run("DELETE FROM unheard");
        for (const auto& [line, programs] : lastHeard_) {
            const auto& [user, fTown] = line;
            const Heard& latest = programs.first;
            if (!fTown) store_.run("REPLACE INTO heard VALUES (?, ?, ?)", {user, latest.program, latest.last});
        }
        for (const auto& [user, waiting] : std::exchange(unheard_, {})) {
            for (const auto& one : waiting) {
                if (!one.fRead) store_.run("INSERT INTO unheard VALUES (?, ?)", {user, one.frame});
            }
        }
    });
}

const runtime::Json& World::plan(const std::string& name) const {
    const auto known = plans_.find(name);
    if (known != plans_.end()) return known->second;
    return plans_.emplace(name, readPlan(content_ + "/" + name + ".json")).first->second;
}

void World::serve(runtime::Reach reach, int webPort, int gamePort) {
    servers_.clear();
    const runtime::TextService game = [this](Ref<runtime::TextPeer> peer) {
        const Ref<Connection> connection =
            connect({[peer](std::string_view frame) { peer->send(frame); }, [peer] { peer->close(); }, peer->from()});
        peer->listen(
            "data", connection.get(), [c = connection.get()](runtime::DataEvent& event) { c->received(event.text()); });
        peer->listen("close", connection.get(), &Connection::closed);
    };
    servers_.push_back(runtime::Server::text(reach, "127.0.0.1", gamePort, game));
    gamePort_ = servers_.back()->port();
    servers_.push_back(runtime::Server::http(
        reach, fWeb ? runtime::Server::kWholeNetwork : "127.0.0.1", webPort,
        web ? web : [this](const runtime::HttpQuery& query, const runtime::HttpAnswer& reply) { reply(answer(query)); },
        {"/line", game}));
    webPort_ = servers_.back()->port();
}

const Texts& World::texts(int reader) const {
    const Account* account = accounts_->find(reader);
    if (!account) return *texts_;
    const auto own = translated_.find(account->language());
    return own == translated_.end() ? *texts_ : *own->second;
}

const Texts& World::texts(const runtime::HttpQuery& query) {
    if (const Account* reader = visitor(query)) return texts(reader->id);
    const std::string locale = query.variable("locale");
    const auto own = translated_.find(locale.substr(0, locale.find('_')));
    return own == translated_.end() ? *texts_ : *own->second;
}

void World::translate(const std::string& language, const std::string& properties) {
    if (properties.empty()) return;
    auto texts = std::make_unique<Texts>(*texts_);
    texts->read(properties);
    translated_[language] = std::move(texts);
}

const zantalia::Kworld& World::edition() const {
    return isDazmora() ? zantalia::Kworld::Dazmora : zantalia::Kworld::Zantalia;
}

const char* World::firstRoom() const { return edition().firstRoom(); }

bool World::obey(const Connection& by, const std::string& line) const {
    if (!isDeveloper(by) || !line.starts_with("/")) return false;
    const std::size_t blank = std::min(line.find(' '), line.size());
    const auto command = commands_.find(line.substr(1, blank - 1));
    if (command == commands_.end()) return false;
    command->second(*by.person(), line.substr(std::min(blank + 1, line.size())));
    return true;
}

// Pages and pictures of players come from where the web edition does. None of them runs anything, shows itself in a
// page of somebody else, or tells others where one comes from; forms still say it to us. Only a portrait and a thing as
// it is drawn are there for other people's pages.
static void tellBrowser(const std::string& path, runtime::HttpReply& reply) {
    const bool fForOthers = path.ends_with("/promo.png") || path.ends_with("/item512x512.png");
    const std::pair<const char*, const char*> headers[] = {
        {"Content-Security-Policy",
         "default-src 'none'; img-src 'self' data:; style-src 'unsafe-inline'; form-action 'self'; base-uri 'none'; "
         "frame-ancestors 'none'"},
        {"Cross-Origin-Resource-Policy", fForOthers ? "cross-origin" : "same-origin"},
        {"Referrer-Policy", "same-origin"},
        {"X-Content-Type-Options", "nosniff"}};
    for (const auto& [name, value] : headers) {
        if (reply.header(name).empty()) reply.setHeader(name, value);
    }
}

runtime::HttpReply World::answer(const runtime::HttpQuery& query) {
    const std::string path = query.path();
    // The page of that very path, else the one of the nearest folder.
    std::string folder = path;
    auto page = pages_.find(folder);
    while (page == pages_.end()) {
        folder.resize(folder.rfind('/', folder.size() < 2 ? 0 : folder.size() - 2) + 1);
        page = pages_.find(folder.empty() ? "/" : folder);
    }
    runtime::HttpReply reply(500, "");
    runtime::guarded("World, " + path, [&] {
        runtime::HttpReply made(500, "");
        store_.together([&] { made = page->second(query); });
        reply = std::move(made);
    });
    tellBrowser(path, reply);
    return reply;
}

Account* World::visitor(const runtime::HttpQuery& query) {
    std::string session = query.header("Cookie");
    if (session.starts_with("loginid=")) {
        session.erase(0, session.find('=') + 1);
        session.resize(std::min(session.size(), session.find(';')));
    } else {
        session.clear();
        for (const auto& [name, value] : query.variables()) {
            if (name == "sessionID") session = value;
        }
    }
    return accounts_->signedIn(session);
}

// All that a message brings about is one change: with a kill or a full disk in between, nothing has happened, and
// nobody has heard of it.
void World::received(Connection& by, const Message& message) {
    const MsgTag kind = message.getTag();
    if (!by.person()) {
        if (kind != MsgTag::kTagMessageInitializeConnection) return by.end(texts().text("boot.stop.unknown"));
        try {
            return store_.together([&] { welcome(by, readRecord<Handshake>(message)); });
        } catch (const std::exception&) {
            dismiss(by);  // his program tries again
            throw;
        }
    }
    lastHeard_[{by.person()->id(), by.fTown_}].first.last = message.getHeader().getMessageID();
    if (kind == MsgTag::kTagMessageAlive) return;
    // What a program says first, it says by itself.
    const bool fByHimself = Clock::now() - by.welcomed_ >= 1000;
    if (fByHimself && kind.is(MsgTag::SignOfLife)) by.person()->stir();
    const Answer* answer = answerTo(by, kind);
    if (!answer) return unanswered(by, message);
    try {
        store_.together([&] { (*answer)(by, message); });
    } catch (const std::exception&) {
        const int user = by.person()->id();
        if (kind.is(MsgTag::Said)) {
            tellUnheard(*this, user, kTryAgain);
        } else {
            by.answer(message, refusalOf(message, texts(user)));
        }
        throw;
    }
}

const World::Answer* World::answerTo(const Connection& by, MsgTag kind) const {
    if (const Room* room = by.person()->room()) {
        const auto own = roomAnswers_.find({room->path(), kind.getValue()});
        if (own != roomAnswers_.end()) return &own->second;
    }
    const auto answer = answers_.find(kind.getValue());
    return answer == answers_.end() ? nullptr : &answer->second;
}

std::vector<std::pair<std::string, MsgTag>> World::heardKinds() const {
    std::vector<std::pair<std::string, MsgTag>> kinds;
    for (const auto& [kind, answer] : answers_) kinds.emplace_back("", MsgTag::makeTag(kind));
    for (const auto& [where, answer] : roomAnswers_) kinds.emplace_back(where.first, MsgTag::makeTag(where.second));
    return kinds;
}

std::vector<std::string> World::pages() const {
    std::vector<std::string> paths;
    for (const auto& [path, page] : pages_) paths.push_back(path);
    return paths;
}

// Whoever waits for a reply would wait for ever, and take the next one for his own.
void World::unanswered(Connection& by, const Message& message) {
    if (message.getSender()) by.answer(message, StatusReply{Kserror::NotPossible});
}

Ref<Room> World::roomFor(const Person& person, const RoomWish& wish) {
    const int owner = wish.owner.value_or(0);
    const auto which = whichRoom_.find(wish.room);
    if (which == whichRoom_.end()) return room(wish.room, owner);
    constexpr std::size_t kLongest = 1000;  // those of programs are a few numbers and short names
    RoomDetails wished = wish.details;
    wished.remove(Tag::kDBAnswer);  // that is the guest's own
    std::size_t length = 0;
    for (const zantalia::MessageField& field : wished) length += toText(field.value).size();
    if (length > kLongest) wished = {};
    return room(wish.room, owner, which->second(person, wished));
}

void World::tellRoom(Connection& connection, const Room& room) {
    admit(connection);
    connection.send(*messageWith(
        MsgTag::kTagMessageTownStatus, TownStatus{room.path(), nameOf(room), room.owner(), room.details()}));
}

int World::shutBy(const Person& guest, const Room& room) const {
    for (const Door& door : doors_) {
        if (const int host = door(guest, room)) return host;
    }
    return 0;
}

// The program asks for a room once it has loaded it, and shows it when it hears all three replies.
void World::arrive(Connection& connection, const RoomWish& wish) {
    Person& person = *connection.person();
    const std::string from = person.room() ? person.room()->path() : "";
    if (!from.empty()) person.stir();
    person.answer = wish.details.getInteger(Tag::kDBAnswer);
    person.machine = 0;
    Ref<Room> room;
    for (const Lead& where : leads_) {
        if (!room) room = where(person, wish);
    }
    if (!room) room = roomFor(person, wish);
    // Whose program begins anew, or who goes on in another one, is there already.
    const bool fThere = room && (room.get() == person.room() || room == person.left);
    if (const int host = room && !fThere ? shutBy(person, *room) : 0) {
        const Account* known = account(host);
        tellUnheard(*this, person.id(), "shell.condo.locked2", known ? nameOf(*known) : crewName(*this, host));
        // Programs know rooms by their paths: who was in another talk would believe himself in this one.
        const bool fFromTalk = !room->owner() && room->path() == from;
        room = fFromTalk ? nullptr : Ref<Room>(person.room());
    }
    if (!room) room = this->room(firstRoom());
    const bool fBegins = from.empty() && connection.arrived_ == 0;
    for (const Begin& where : begins_) {
        const Ref<Room> other = fBegins ? where(person, *room) : nullptr;
        if (!other) continue;
        if (other->path() != wish.room) return tellRoom(connection, *other);  // his program loads that, and asks for it
        room = other;
    }
    for (const Instead& where : sentAway_) {
        const std::string other = where(person, *room);
        if (other.empty()) continue;
        // Who has just been voted out is nowhere, and knows why.
        if (!from.empty()) tellUnheard(*this, person.id(), "talk.sent_away");
        room = from.empty() ? this->room(other) : Ref<Room>(person.room());
        break;
    }
    tellRoom(connection, *room);
    // Whose line breaks before he says where he stands, stays in his room.
    if (!person.fLanding || room.get() != person.room()) enter(person, room, from);
    for (const Arrival& heard : arrivals_) heard(person);
    person.left = nullptr;
    tellWaiting(person);
}

void World::onDay(const Arrival& heard) {
    onArrival(heard);
    onHeartbeat([this, heard] {
        const std::map<int, Ref<Person>> people = people_;
        for (const auto& [id, person] : people) {
            if (person->fPlayer && person->room()) heard(*person);
        }
    });
}

Person* World::person(int id) const {
    auto found = people_.find(id);
    return found == people_.end() ? nullptr : found->second.get();
}

const Account* World::account(int id) {
    const Person* here = person(id);
    return here ? &here->account : accounts_->find(id);
}

void World::add(Ref<Person> person) {
    const int id = person->id();
    people_[id] = std::move(person);
}

std::string World::nameOf(const Room& room) {
    if (const Account* owner = account(room.owner())) {
        return texts_->text("shell.place.userscondo_multi", {nameOf(*owner)});
    }
    if (isCrew(*this, room.owner())) return texts_->text("shell.place.clubhouse", {crewName(*this, room.owner())});
    return texts_->placeName(room.path(), room.details().getString(Tag::kTagCategory));
}

std::string World::nameOf(const Account& account) const {
    constexpr std::size_t kShownDigits = 3;
    if (!account.isGuest()) return account.name;
    return texts_->text("shell.guest") + account.name.substr(account.name.size() - kShownDigits);
}

std::string World::nameToSay(const Account& account) const {
    return account.isGuest() ? texts_->text("quest.guest") : account.name;
}

Whereabouts World::whereabouts(const Room& room) {
    return {.fOnline = true,
            .fJoin = true,
            .room = room.path(),
            .name = nameOf(room),
            .owner = room.owner(),
            .details = room.details()};
}

Ref<Room> World::room(const std::string& path, int owner, const RoomDetails& details) {
    if (!path.starts_with("condos/")) owner = 0;  // only homes have one
    std::string key = path + "," + std::to_string(owner);
    for (const zantalia::MessageField& field : details) key += "," + field.toString();
    if (auto found = rooms_.find(key); found != rooms_.end()) return found->second;
    auto plan = RoomPlan::read(content_, path);
    if (!plan) return nullptr;
    // Rooms go once nobody is there, nor on the way: whoever leaves one may send others home first.
    for (auto& [name, room] : rooms_) {
        if (!room->people().empty()) continue;
        const runtime::Weak<Room> held(std::exchange(room, nullptr));
        room = held.lock();
    }
    std::erase_if(rooms_, [](const auto& entry) { return !entry.second; });
    return rooms_[key] = runtime::make<Room>(std::move(plan), owner, details);
}

// Inhabitants are always somewhere: an error as one leaves doesn't hold him up.
void World::enter(Person& person, const Ref<Room>& room, const std::string& from) {
    const RoomPlan& plan = room->plan();
    if (person.fPlayer) {
        leave(person);
    } else {
        runtime::guarded("World, " + person.account.name, [&] { leave(person); });
    }
    person.put(plan.entry(from));
    person.room_ = room;
    room->add(Ref<Person>(&person));
    person.fLanding = true;
    room->peopleChanged();
}

void World::leave(Person& person) {
    const Ref<Room> room = std::exchange(person.room_, nullptr);
    if (!room) return;
    room->remove(person);
    if (!person.fPlayer) return;
    if (person.fGoesOn) person.left = room;
    for (const Departure& heard : departures_) heard(person, *room);
}

void tellUnheard(const World& world, int writer, const std::string& why, const std::string& name) {
    const std::string plain = zantalia::HelperString::escapeHtml(name);  // notices may hold markup
    world.tell(
        writer, *messageWith(MsgTag::kTagMessageToast, TextNews{.text = world.texts(writer).text(why, {plain})}));
}

}  // namespace localworld
