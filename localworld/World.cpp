#include "localworld/World.h"

#include <algorithm>
#include <filesystem>

#include "client/boot/Kworld.h"
#include "client/poker/PokerRoomData.h"
#include "client/roomgames/races/RaceMessages.h"
#include "localworld/Asked.h"
#include "localworld/Catalogue.h"
#include "localworld/Economy.h"
#include "localworld/Homes.h"
#include "localworld/Inhabitants.h"
#include "localworld/Market.h"
#include "localworld/Shop.h"
#include "localworld/Texts.h"
#include "localworld/Words.h"
#include "localworld/answers/Crews.h"
#include "localworld/answers/Meetings.h"
#include "localworld/answers/Settings.h"
#include "localworld/answers/Talk.h"
#include "localworld/answers/answers.h"
#include "localworld/games/PokerTable.h"
#include "localworld/games/Wagers.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"
#include "runtime/Files.h"
#include "runtime/Log.h"
#include "runtime/Loop.h"
#include "runtime/Network.h"
#include "runtime/Timer.h"

namespace localworld {

using runtime::Chance;
using runtime::Clock;
using zantalia::RaceMessages;

namespace {

constexpr double kHeartbeat = 30000;
constexpr double kPatience = 160000;  // for as long as his program tries to come back, and the last heartbeat before
constexpr int kMostStrangers = 300;   // connections that haven't said who they are
constexpr double kNeverAway = 30000;  // whose program is back by then
constexpr double kAwayAfter = 5 * 60000;
constexpr double kSmallTalk = 15000;  // nobody minds what a townsperson said before

// What a player does himself. Programs ask and answer much on their own.
constexpr MsgTag kSignsOfLife[] = {
    MsgTag::kTagMessageMoveRequest,
    MsgTag::kTagMessageChat,
    MsgTag::kTagMessageWhisperChat,
    MsgTag::kTagMessageGameChat,
    MsgTag::kTagMessageSendGroupChat,
    MsgTag::kTagMessageRoomChat,  // what he says at work
    MsgTag::kTagMessageSlotChange,
    MsgTag::kTagMessageBuyItems,
    MsgTag::kTagMessageTriggerItem,
    MsgTag::kTagMessageInvite,
    MsgTag::kTagMessageJoinGroup,
    MsgTag::kTagMessageDanceOffStatus,
    MsgTag::kTagMessageDanceOffMove,
    MsgTag::kTagMessagePlaySlotMachine,
    MsgTag::kTagMessageCustomGame1,  // cards and races: what he does at his turn
    MsgTag::kTagMessageInstantFriendAsk,
    MsgTag::kTagMessageUpdateFurniture,
    MsgTag::kTagMessageInstantFriendResponse,
    MsgTag::kTagMessageSendInboxMessage,
};

// By file and line, or their order would be the linker's.
auto& entries() {
    static auto& all = *new std::map<std::pair<std::string, unsigned>, World::Entry::Function>;
    return all;
}

}  // namespace

World::Entry::Entry(Function add, const std::source_location& place) {
    entries()[{place.file_name(), place.line()}] = add;
}

// All that follows counts with them.
static std::string withNumbers(std::string content) {
    readNumbers(content);
    return content;
}

static const zantalia::Kworld& editionOf(World::Town town) {
    return town == World::Town::Dazmora ? zantalia::Kworld::Dazmora : zantalia::Kworld::Zantalia;
}

World::World(std::string content, const std::string& memory, Town town)
    : town_(town),
      content_(withNumbers(std::move(content))),
      folder_(std::filesystem::path(memory).parent_path().string()),
      store_(memory),
      catalogue_(std::make_unique<Catalogue>(content_, int(coinsHere(*this, 1)))),
      accounts_(std::make_unique<Accounts>(store_, *catalogue_)),
      texts_(std::make_unique<Texts>(content_, editionOf(town_).stringPrefix())),
      words_(std::make_unique<Words>(content_)),
      homes_(std::make_unique<Homes>(*this)),
      shop_(std::make_unique<Shop>(*this)),
      market_(std::make_unique<Market>(*this)) {
    catalogue_->sellFor(isDazmora());
    if (isDazmora()) accounts_->newcomersCoins = numbers().newcomers.sisterCoins;
    if (Clock::isTestTime()) Chance::begin(1);  // the same in every world, whatever ran before
    wagers_ = std::make_unique<Wagers>(*this);
    asked_ = std::make_unique<Asked>(*this);
    on(MsgTag::kTagMessageChangeRoom, [this](Connection& by, const Question<RoomWish>& asked) { arrive(by, asked); });
    for (const auto& [place, add] : entries()) add(*this);
    inhabitants_ = std::make_unique<Inhabitants>(*this);
    wagers_->giveBack();
    store_.run("CREATE TABLE IF NOT EXISTS heard (player INTEGER PRIMARY KEY, program INTEGER, last INTEGER)");
    store_.run("CREATE TABLE IF NOT EXISTS unheard (player INTEGER, frame TEXT)");
    for (const Row& row : store_.rows("SELECT player, frame FROM unheard ORDER BY rowid")) {
        unheard_[int(row[0].number())].push_back({row[1].text()});
    }
    store_.run("DELETE FROM unheard");
    heartbeat_ = runtime::make<runtime::Timer>(kHeartbeat, 0, runtime::Listener(this, &World::checkAlive));
    heartbeat_->start();
}

void World::end() {
    for (const auto& [id, person] : std::map(people_)) signedOut(id);
    store_.together([this] {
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

World::~World() {
    for (const auto& [id, person] : people_) person->room_ = nullptr;  // rooms and their people hold each other
    for (const Ref<Connection>& connection : connections_) {
        connection->line_ = {};
        connection->person_ = nullptr;
    }
}

const runtime::Json& World::plan(const std::string& name) const {
    const auto known = plans_.find(name);
    if (known != plans_.end()) return known->second;
    const std::string text = runtime::Files::readAnywhere(content_ + "/" + name + ".json").value_or("");
    return plans_.emplace(name, runtime::Json::parse(text)).first->second;
}

void World::serve(runtime::Reach reach, int webPort, int gamePort) {
    servers_.push_back(runtime::Server::text(reach, "127.0.0.1", gamePort, [this](Ref<runtime::TextPeer> peer) {
        const Ref<Connection> connection =
            connect({[peer](std::string_view frame) { peer->send(frame); }, [peer] { peer->close(); }});
        peer->listen(
            "data", connection.get(), [c = connection.get()](runtime::DataEvent& event) { c->received(event.text()); });
        peer->listen("close", connection.get(), &Connection::closed);
    }));
    gamePort_ = servers_.back()->port();
    servers_.push_back(runtime::Server::http(
        reach, "127.0.0.1", webPort,
        [this](const runtime::HttpQuery& query, const runtime::HttpAnswer& reply) { reply(answer(query)); }));
    webPort_ = servers_.back()->port();
}

const Texts& World::texts(int reader) const {
    const Account* account = accounts_->find(reader);
    if (!account) return *texts_;
    const std::string chosen = account->facts["property.kDBLocale"].text();
    const auto own = translated_.find(chosen.empty() ? account->facts[Account::kLanguage].text() : chosen);
    return own == translated_.end() ? *texts_ : *own->second;
}

void World::translate(const std::string& language, const std::string& properties) {
    if (properties.empty()) return;
    auto texts = std::make_unique<Texts>(*texts_);
    texts->read(properties);
    translated_[language] = std::move(texts);
}

const char* World::firstRoom() const { return editionOf(town_).firstRoom(); }

bool World::obey(Person& person, const std::string& line) const {
    if (!fDeveloper || !line.starts_with("/")) return false;
    const std::size_t blank = std::min(line.find(' '), line.size());
    const auto command = commands_.find(line.substr(1, blank - 1));
    if (command == commands_.end()) return false;
    command->second(person, line.substr(std::min(blank + 1, line.size())));
    return true;
}

Ref<Connection> World::connect(Connection::Line line) {
    // Refusing new ones would keep others out, too.
    const auto fStrange = [](const Ref<Connection>& one) { return one->isOpen() && !one->person(); };
    if (std::ranges::count_if(connections_, fStrange) >= kMostStrangers) {
        const Ref<Connection> oldest = *std::ranges::find_if(connections_, fStrange);
        oldest->end("");
    }
    auto connection = runtime::make<Connection>(*this, std::move(line));
    connection->heard_ = Clock::now();
    connections_.push_back(connection);
    return connection;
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

// What comes about without a message: one change, too.
static void happen(Store& store, const std::function<void()>& what) {
    runtime::guarded("World", [&] { store.together(what); });
}

void World::checkAlive() {
    const auto question = Message::makeMessage(MsgTag::kTagMessageCheckAlive);
    const std::vector<Ref<Connection>> all = connections_;
    for (const Ref<Connection>& connection : all) {
        if (Clock::now() - connection->heard_ > kPatience) {
            keepUnread(*connection);
            dismiss(*connection);  // without a word: a phone that slept comes back by itself
        } else if (connection->person()) {
            connection->send(*question);
        }
    }
    for (const auto& [id, person] : people_) {
        if (person->fPlayer && person->hasBeenStill(kAwayAfter)) person->setAway(true);
    }
    for (const auto& beat : heartbeats_) happen(store_, beat);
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
    if (fByHimself && std::ranges::find(kSignsOfLife, kind) != std::end(kSignsOfLife)) by.person()->stir();
    const Answer* answer = answerTo(by, kind);
    if (!answer) return unanswered(by, message);
    try {
        store_.together([&] { (*answer)(by, message); });
    } catch (const std::exception&) {
        // Whoever waits hears that nothing came of it.
        by.answer(message, StatusReply{Kserror::UnexpectedError});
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

// But for what one had to see in that moment, or what is known anew by now.
static void tellMissed(const World& world, Connection& connection, const std::vector<Connection::News>& missed) {
    constexpr MsgTag kKnown[] = {MsgTag::kTagMessageAcceptedConnection, MsgTag::kTagMessageCheckAlive,
                                 MsgTag::kTagMessagePeopleStatus, MsgTag::kTagMessageTownStatus};
    const Room* room = connection.person()->room();
    const bool fCards = room && room->path() == "card_game";  // his program asks how the hand stands
    for (const Connection::News& one : missed) {
        const Ref<Message> message = messageOf(one.frame);
        const MsgTag kind = message ? message->getTag() : MsgTag::kTagMessageCheckAlive;
        const bool fThrown =
            kind == MsgTag::kTagMessageEcho && readRecord<zantalia::Echo>(*message).text.starts_with("throw");
        const bool fPlayed = fCards && kind == MsgTag::kTagMessageCustomGame1;
        // The list of people tells of who is still there.
        const bool fOther = kind == MsgTag::kTagMessagePlayerInfo &&
                            readRecord<zantalia::AboutUser>(*message).userid != connection.person()->id();
        // All at once, what the town said in a minute covers what his friends said.
        const bool fOld = kind == MsgTag::kTagMessageChat && one.at < Clock::now() - kSmallTalk;
        const Person* speaker = fOld ? world.person(readRecord<zantalia::AboutUser>(*message).userid) : nullptr;
        const bool fSmallTalk = speaker && !speaker->fPlayer;
        if (std::ranges::count(kKnown, kind) == 0 && !fThrown && !fPlayed && !fOther && !fSmallTalk)
            connection.sendFrame(one.frame);
    }
}

// By somebody else, to him alone or to his group.
static bool isWhisperTo(int user, const Message& message) {
    const MsgTag kind = message.getTag();
    return (kind == MsgTag::kTagMessageWhisperChat || kind == MsgTag::kTagMessageReceivedGroupChat) &&
           readRecord<zantalia::AboutUser>(message).userid != user;
}

void World::welcome(Connection& connection, const Handshake& hello) {
    Account* account = accounts_->signedIn(hello.session);
    if (!account) return connection.end(texts().text("boot.stop.signIn"));
    connection.program_ = hello.program.to64();
    connection.welcomed_ = Clock::now();
    connection.fTown_ = hello.wish.type != "info";
    connection.sent_ = connection.arrived_ = hello.heard;
    auto& [latest, earlier] = lastHeard_[{account->id, connection.fTown_}];
    const std::int64_t asked = hello.before == Long() ? connection.program_ : hello.before.to64();
    if (!latest.program && !connection.fTown_) {  // he hasn't been here since the world began anew
        // Should it end by force, that would be too old.
        constexpr char kTake[] = "DELETE FROM heard WHERE player = ? RETURNING program, last";
        for (const Row& row : store_.rows(kTake, {account->id})) latest = {row[0].number(), int(row[1].number())};
    }
    const bool fAnew = hello.heard && !latest.program;  // the room's line only: the world has begun anew under him
    const bool fAgain = latest.program == connection.program_;  // it may not have heard the reply to its first hello
    if (latest.program == asked) connection.lastBefore_ = latest.last;
    if (fAgain && earlier.program == asked) connection.lastBefore_ = earlier.last;
    if (!fAgain) earlier = std::exchange(latest, {connection.program_});

    Ref<Person> person(this->person(account->id));
    // His own line first: how all that he leaves in his room ends, the new program tells him.
    for (const Ref<Connection>& other : linesOf(account->id)) {
        if (other->program_ != connection.program_) {
            if (other->isOpen()) keepUnread(*other);
            other->end(texts(account->id).text("error.anotherbrowser"));
        }
        const bool fBefore = other->fTown_ == connection.fTown_;
        if (fBefore && hello.heard) other->arrived_ = hello.heard;
        // Until the world gives up a dead line he was never away. A computer that slept had no heartbeat. Whoever would
        // have to hear too much at once had better begin anew, too.
        const bool fTooMuch = fBefore && other->arrived_ < other->forgotten_;
        if (fTooMuch || Clock::now() - other->heard_ > kPatience + kHeartbeat) dismiss(*other);
    }
    const bool fNew = !this->person(account->id);
    if (fNew) people_[account->id] = person = runtime::make<Person>(*account, true);
    const Ref<Connection> before(std::exchange(connection.fTown_ ? person->town : person->info, &connection));
    connection.person_ = person.get();
    // When his line broke nobody knew which of it he had heard. A program that begins anew doesn't know, either.
    const auto hasHeard = [&](const Connection::News& one) {
        return hello.heard && one.program == connection.program_ ? one.number <= hello.heard : one.fRead;
    };
    // What stands unread on his screen goes with his new line: somebody else may yet close his window.
    const auto keepShown = [&](const Connection::News& one, double at) {
        if (one.program != connection.program_ || !hasHeard(one)) return;
        const Ref<Message> message = messageOf(one.frame);
        if (!message || !isWhisperTo(account->id, *message)) return;
        connection.remember(one.frame);
        connection.news_.back().at = at;
    };
    if (!connection.fTown_) {
        std::vector<Connection::News>& waiting = unheard_[account->id];
        for (const Connection::News& one : waiting) {
            if (one.fUnseen) keepShown(one, Clock::now());
        }
        std::erase_if(waiting, hasHeard);
        for (Connection::News& one : waiting) one = {std::move(one.frame)};
    }
    std::vector<Connection::News> missed;
    if (before) {
        missed = before->news();
        for (const Connection::News& one : missed) keepShown(one, one.at);
        std::erase_if(missed, hasHeard);
        before->person_ = nullptr;
        before->end("");
    }
    if (fNew) {
        for (const Presence& heard : presence_) heard(*person, true);
    }
    if (connection.fTown_) {
        const Room* room = person->room();
        if (!before || !room || person->fLanding || roomFor(*person, hello.wish) != room) {
            arrive(connection, hello.wish);
            if (fAnew) person->room()->tellKept(connection);
            return;
        }
        tellRoom(connection, *room);
        connection.send(*room->peopleList());
    } else {
        admit(connection);
        if (before) tellMeter(*this, *person, true);  // the program may have begun anew
        if (person->room()) tellWaiting(*person);  // else once it shows one
    }
    tellMissed(*this, connection, missed);
}

// The same program that is back within half a minute was never away.
void World::lost(Connection& connection) {
    const Ref<Person> person(connection.person_);
    if (!person) return gone(connection);
    // Somebody else may have closed his window, or switched the PC off.
    if (person->hasBeenStill(Person::kLeftAfter)) keepUnread(connection);
    const auto go = [this, keep = Ref<Connection>(&connection)] { gone(*keep); };
    runtime::Loop::get().callAt(Clock::now() + kNeverAway, {this, go});
}

// What somebody else whispers, and what the town tells him alone.
static bool isForHimAlone(int user, const std::string& frame) {
    const Ref<Message> message = messageOf(frame);
    return message && (isWhisperTo(user, *message) || message->getTag() == MsgTag::kTagMessageToast);
}

void World::tellLater(int user, const Connection::News& news) const {
    if (!isForHimAlone(user, news.frame)) return;
    constexpr std::size_t kMostWaiting = 100;  // he may be away for good
    std::vector<Connection::News>& waiting = unheard_[user];
    if (waiting.size() == kMostWaiting) waiting.erase(waiting.begin());
    waiting.push_back(news);
}

// Who goes on elsewhere may have left this device long ago, or it has fallen asleep. What was whispered to him there
// since he last did something, he hasn't read.
void World::keepUnread(Connection& left, std::optional<double> since) const {
    const Person* person = left.person();
    if (!person) return;
    for (Connection::News& one : left.news_) {
        if (one.at < since.value_or(person->stirred_)) continue;
        const Ref<Message> message = messageOf(one.frame);
        one.fUnseen = message && isWhisperTo(person->id(), *message);
    }
}

// Whoever said something to him meanwhile believes that he has heard it: so he does, once he is back.
void World::gone(Connection& connection) {
    const Ref<Connection> keep(&connection);
    Ref<Person> person(std::exchange(connection.person_, nullptr));
    std::erase(connections_, &connection);
    if (!person) return;
    if (person->town == &connection) {
        person->town = nullptr;
        happen(store_, [&] { leave(*person); });
    }
    if (person->info == &connection) {
        person->info = nullptr;
        for (const Connection::News& one : connection.news()) tellLater(person->id(), one);
    }
    if (person->town || person->info) return;
    people_.erase(person->id());
    happen(store_, [&] {
        for (const Presence& heard : presence_) heard(*person, false);
    });
}

// His "Good night!" may be on its way yet: his program ends its lines behind it.
void World::signsOut(int user, double since, std::int64_t heard) {
    constexpr double kOnItsWay = 10000, kLook = 100;
    const std::vector<Ref<Connection>> lines = linesOf(user);
    const bool fOpen = std::ranges::any_of(lines, [](const auto& line) { return line->isOpen(); });
    if (!fOpen || Clock::now() >= since + kOnItsWay) return signedOut(user, since, heard);
    const auto look = [=, this] {
        if (linesOf(user) == lines) signsOut(user, since, heard);  // else he is back
    };
    runtime::Loop::get().callAt(Clock::now() + kLook, {this, look});
}

void World::signedOut(int user, std::optional<double> since, std::int64_t heard) {
    constexpr double kUnread = 1000;
    // His sister may have taken the tablet from where he left it, and signs him out to play.
    const Person* person = this->person(user);
    const bool fByAnother = person && person->hasLeftDevice();
    for (const Ref<Connection>& line : linesOf(user)) {
        if (line->isOpen()) line->arrived_ = line->sent_;
        if (heard > 0 && !line->fTown_) line->arrived_ = heard;
        // Nor has he read a "Good night!" that came as he was about to sign out.
        keepUnread(*line, fByAnother ? std::nullopt : std::optional(since.value_or(Clock::now()) - kUnread));
        dismiss(*line);
    }
}

void World::tellWaiting(const Person& person) {
    if (!person.info) return;
    const auto waiting = unheard_.extract(person.id());
    if (waiting.empty()) return;
    for (const Connection::News& one : waiting.mapped()) {
        person.info->sendFrame(one.frame);
        // Programs take a friend who whispers for online.
        const Ref<Message> message = messageOf(one.frame);
        if (!message || !isWhisperTo(person.id(), *message)) continue;
        const int from = readRecord<zantalia::AboutUser>(*message).userid;
        if (!this->person(from) && areFriends(*this, person.id(), from))
            person.info->send(*messageWith(MsgTag::kTagMessageOnOffline, zantalia::OnOffline{from, false}));
    }
}

// Nobody waits until he is back on it.
void World::dismiss(Connection& connection) {
    const Ref<Connection> keep(&connection);
    gone(connection);
    connection.end("");
}

// His own first: what his departure brings about he hears when he is back.
std::vector<Ref<Connection>> World::linesOf(int user) const {
    const Person* person = this->person(user);
    std::vector<Ref<Connection>> lines;
    for (Connection* line : {person ? person->info : nullptr, person ? person->town : nullptr}) {
        if (line) lines.emplace_back(line);
    }
    return lines;
}

Ref<Room> World::roomFor(const Person& person, const RoomWish& wish) {
    const RoomDetails details = isForTwo(*this, wish.room) ? tableOf(*this, person)
                                : wish.room == "card_game"  ? cardTableOf(*this, person, wish.details)
                                                            : wish.details;
    return room(wish.room, wish.owner.value_or(0), details);
}

// What his program sent after that has not arrived: it says the rest again.
void World::admit(Connection& connection) {
    connection.send(*messageWith(
        MsgTag::kTagMessageAcceptedConnection, Welcome{connection.person()->id(), connection.lastBefore_}));
}

void World::tellRoom(Connection& connection, const Room& room) {
    admit(connection);
    connection.send(*messageWith(
        MsgTag::kTagMessageTownStatus, TownStatus{room.path(), nameOf(room), room.owner(), room.details()}));
}

// Programs look before they ask, but need not.
bool isWelcome(World& world, const Person& guest, int owner) {
    const Kserror refused = mayReach(world, guest.id(), owner, Way::Visit);
    if (refused == Kserror::Blocked) return false;
    if (isInvited(world, guest, owner)) return true;
    if (world.account(owner)) return refused.fSuccess();
    return !isCrew(world, owner) || crewMember(world, guest.id()).crew == owner ||
           std::ranges::count(world.asked().open(Asked::Crew, 0, guest.id()), owner, &Asked::Question::about) > 0;
}

// The program asks for a room once it has loaded it, and shows it when it hears all three replies.
void World::arrive(Connection& connection, const RoomWish& wish) {
    Person& person = *connection.person();
    const std::string from = person.room() ? person.room()->path() : "";
    if (!from.empty()) person.stir();
    person.answer = wish.details.getInteger(Tag::kDBAnswer);
    person.machine = 0;
    Ref<Room> room = roomFor(person, wish);
    const int owner = room ? room->owner() : 0;
    if (owner && room.get() != person.room() && !isWelcome(*this, person, owner)) {
        const Account* host = account(owner);
        tellUnheard(*this, person.id(), "shell.condo.locked2", host ? nameOf(*host) : crewName(*this, owner));
        room = Ref<Room>(person.room());
    }
    if (!room) room = this->room(firstRoom());
    if (const std::string other = insteadOf(*this, person.id(), *room); !other.empty()) {
        // Who has just been voted out is nowhere, and knows why.
        if (!from.empty()) tellUnheard(*this, person.id(), "talk.sent_away");
        room = from.empty() ? this->room(other) : Ref<Room>(person.room());
    }
    tellRoom(connection, *room);
    enter(person, room, from);
    for (const Arrival& heard : arrivals_) heard(person);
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

void World::tell(int user, const Message& message) const {
    const Person* person = this->person(user);
    // On his way to the first room, what waits for him comes before what is said now.
    const auto waiting = unheard_.find(user);
    const bool fBehind = waiting != unheard_.end() && !waiting->second.empty() && isForHimAlone(user, frameOf(message));
    if (person && person->info && (person->room() || !fBehind)) return person->info->send(message);
    if (person && person->fPlayer) tellLater(user, {frameOf(message)});
}

// By what rooms of the same place differ. Few places come in several kinds; everywhere else all meet in one room.
static RoomDetails kindOf(const std::string& path, const RoomDetails& details) {
    constexpr std::string_view kInKinds[] = {
        "card_game", "chat", "districts/soho/catwalk", "love_hotel", "pool_game", "sideshow", "videopoker"};
    const bool fRaces = path == RaceMessages::kPlace;
    if (!fRaces && std::ranges::find(kInKinds, path) == std::end(kInKinds)) return {};
    constexpr std::size_t kLongest = 1000;  // those of programs are a few numbers and short names
    std::size_t length = 0;
    for (const zantalia::MessageField& field : details) length += toText(field.value).size();
    if (length > kLongest) return {};
    // Behind a door is the first of the tracks or card tables, and names none.
    const auto tells = [&](Tag field) {
        using Tables = zantalia::PokerRoomData;
        const auto& tracks = RaceMessages::FlagItemIDs;
        const int value = details.getInteger(field);
        if (fRaces)
            return field == RaceMessages::kCustomTagFlag && value != tracks[0] && std::ranges::count(tracks, value) > 0;
        if (path == "card_game" && field == Tag::kTagCustomGame2)
            return value != Tables::ZT_TUNA_STAKES_ID && value != Tables::QV_SMALL_STAKES_ID;
        return field != Tag::kDBAnswer;  // that is the guest's own
    };
    RoomDetails kind;
    for (const zantalia::MessageField& field : details) {
        if (tells(field.tag)) kind.add(field);
    }
    return kind;
}

std::string World::nameOf(const Room& room) {
    if (const Account* owner = account(room.owner())) {
        return texts_->text("shell.place.userscondo_multi", {nameOf(*owner)});
    }
    if (isCrew(*this, room.owner())) return texts_->text("shell.place.clubhouse", {crewName(*this, room.owner())});
    return texts_->placeName(room.path());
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
    const RoomDetails kind = kindOf(path, details);
    std::string key = path + "," + std::to_string(owner);
    for (const zantalia::MessageField& field : kind) key += "," + field.toString();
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
    return rooms_[key] = runtime::make<Room>(std::move(plan), owner, kind);
}

void World::enter(Person& person, const Ref<Room>& room, const std::string& from) {
    leave(person);
    person.put(room->plan().entry(from));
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
    for (const Departure& heard : departures_) heard(person, *room);
}

}  // namespace localworld
