#pragma once
#include <cstdlib>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <source_location>
#include <stdexcept>
#include <string>
#include <vector>

#include "localworld/Connection.h"
#include "localworld/Person.h"
#include "localworld/Store.h"
#include "runtime/HttpRequest.h"

namespace runtime {
enum class Reach;
class Server;
class Timer;
}  // namespace runtime

namespace zantalia {
class Kworld;
struct PlayerDetails;
}  // namespace zantalia

namespace localworld {

class Asked;
class Catalogue;
class Homes;
class Inhabitants;
class Market;
class Shop;
class Texts;
class Wagers;
class Words;

// The other half of the program: game server, web server, content server and mobile server in one, as a library. It
// takes messages of connections and gives messages to connections; its time is the runtime's clock.
class World : public runtime::Shared {
public:
    // The sister world is another program by its looks, and the same by its answers. Newcomers are rich there.
    enum class Town { Zantalia, Dazmora };
    // `content` is what it serves; `memory` the file in which players are kept, or nothing to forget them; `page` the
    // address of the page that has it inside, for one player alone.
    explicit World(std::string content, const std::string& memory = {}, Town town = Town::Zantalia,
                   std::string page = {});
    ~World() override;

    // A test talks to it directly, or puts it behind addresses of its own process.
    Ref<Connection> connect(Connection::Line line);
    runtime::HttpReply answer(const runtime::HttpQuery& query);
    // On 127.0.0.1 only, but for the web server of a world with `fWeb`. Throws when a port is taken.
    void serve(runtime::Reach reach, int webPort = kWebPort, int gamePort = kGamePort);
    // Before the program ends: everybody goes, so games pay what they owe, and what he hasn't heard is kept for him.
    void end();
    static constexpr int kWebPort = 8090, kGamePort = 8091, kDazmoraPort = 8092;

    // A feature enters itself, once, beside what it answers:
    //
    //     static const World::Entry kPoolAnswers([](World& world) { world.on(kind, &dive); });
    struct Entry {
        using Function = void (*)(World& world);
        Entry(Function add, const std::source_location& place = std::source_location::current());
    };

    // What a feature answers: messages of that kind, pages of that path. Throws when another one does already.
    using Answer = std::function<void(Connection& by, const Message& asked)>;
    void on(MsgTag kind, Answer answer) {
        addAnswer(answers_, kind.getValue(), std::move(answer), kind.toDebugString());
    }
    using Function = void (*)(World& world, Connection& by, const Message& asked);
    void on(MsgTag kind, Function answer) { on(kind, bound(answer)); }
    // The same for a function that takes a `const Question<Record>&`.
    template <class Typed>
        requires(!std::is_convertible_v<Typed, Answer> && !std::is_convertible_v<Typed, Function>)
    void on(MsgTag kind, Typed answer) {
        on(kind, reading(std::function(answer)));
    }
    template <class Typed>
        requires(!std::is_convertible_v<Typed, Answer> && !std::is_convertible_v<Typed, Function>)
    void on(const std::string& room, MsgTag kind, Typed answer) {
        on(room, kind, reading(std::function(answer)));
    }
    // The same for a feature's method.
    template <class Feature, class Asked>
    void on(MsgTag kind, const Ref<Feature>& feature, void (Feature::*answer)(Connection&, const Asked&)) {
        on(kind, [feature, answer](Connection& by, const Asked& asked) { (*feature.*answer)(by, asked); });
    }
    // Only from people in that room, in place of the answer for all: the messages of games mean something else in each.
    void on(const std::string& room, MsgTag kind, Answer answer) {
        addAnswer(roomAnswers_, {room, kind.getValue()}, std::move(answer), kind.toDebugString() + " in " + room);
    }
    void on(const std::string& room, MsgTag kind, Function answer) { on(room, kind, bound(answer)); }
    template <class Feature, class Asked>
    void on(const std::string& room, MsgTag kind, const Ref<Feature>& feature,
            void (Feature::*answer)(Connection&, const Asked&)) {
        on(room, kind, [feature, answer](Connection& by, const Asked& asked) { (*feature.*answer)(by, asked); });
    }
    // All kinds that somebody answers, with the room, if it is only there.
    std::vector<std::pair<std::string, MsgTag>> heardKinds() const;
    using Page = std::function<runtime::HttpReply(const runtime::HttpQuery&)>;
    void on(const std::string& path, Page page) { addAnswer(pages_, path, std::move(page), path); }
    std::vector<std::string> pages() const;
    // Players who come into the world or go. Whose line breaks for a moment does neither, and leaves no room.
    using Presence = std::function<void(Person&, bool fHere)>;
    void onPresence(Presence heard) { presence_.push_back(std::move(heard)); }
    // Players who have come into a room.
    using Arrival = std::function<void(Person&)>;
    void onArrival(Arrival heard) { arrivals_.push_back(std::move(heard)); }
    // For what each day brings once. Called with each arrival and heartbeat, so that it comes at midnight, too, to who
    // stays in his room: the feature looks whether he has had today's.
    void onDay(const Arrival& heard);
    // Players who have left a room, in whatever way.
    using Departure = std::function<void(Person&, Room&)>;
    void onDeparture(Departure heard) { departures_.push_back(std::move(heard)); }
    // What is told of a player, to himself or to others. Each feature adds its part, and sets no field of another one.
    using Details = std::function<void(zantalia::PlayerDetails&, const Account&, bool fOwn)>;
    void onDetails(Details part) { details_.push_back(std::move(part)); }
    void describe(zantalia::PlayerDetails& details, const Account& account, bool fOwn) const {
        for (const Details& part : details_) part(details, account, fOwn);
    }
    // All who go to a place meet in one room there, but for some places: which room is his who wishes this?
    using WhichRoom = std::function<RoomDetails(const Person&, const RoomDetails& wished)>;
    void onRoom(std::string place, WhichRoom which) { whichRoom_[std::move(place)] = std::move(which); }
    static RoomDetails asWished(const Person&, const RoomDetails& wished) { return wished; }  // each set is a room
    // Where a player goes on whose program begins anew, if not where he wishes: only some features know who waits for
    // him. He arrives there once it has loaded that room.
    using Begin = std::function<Ref<Room>(const Person&, const Room& wished)>;
    void onBegin(Begin where) { begins_.push_back(std::move(where)); }
    // Some wishes name a party in place of a room: the feature knows where its host is. None: the room that they name.
    using Lead = std::function<Ref<Room>(const Person&, const RoomWish& wish)>;
    void onWish(Lead where) { leads_.push_back(std::move(where)); }
    // Whose door stays shut to that guest, who then stays where he is; 0: he may come in.
    using Door = std::function<int(const Person& guest, const Room& room)>;
    void onDoor(Door shutBy) { doors_.push_back(std::move(shutBy)); }
    int shutBy(const Person& guest, const Room& room) const;
    // Where somebody goes who has been sent away from that room. Empty: he may come.
    using Instead = std::function<std::string(const Person&, const Room& room)>;
    void onSentAway(Instead where) { sentAway_.push_back(std::move(where)); }
    // Players whose own line is back after a moment: their program may have begun anew.
    void onReturn(Arrival heard) { returns_.push_back(std::move(heard)); }
    // What players do, for features that wait for it: "throw(12)", "dance()", "say(hello)".
    using Deed = std::function<void(Person&, const std::string& deed)>;
    void onDeed(Deed heard) { deeds_.push_back(std::move(heard)); }
    // Those of one kind, and what they are about: "12" for a throw.
    void onDeed(const std::string& kind, const Deed& heard) {
        onDeed([begin = kind + "(", heard](Person& person, const std::string& deed) {
            if (deed.starts_with(begin)) heard(person, deed.substr(begin.size(), deed.size() - begin.size() - 1));
        });
    }
    // The same where that is the number of a thing or person.
    using NumberedDeed = std::function<void(Person&, int about)>;
    void onDeed(const std::string& kind, const NumberedDeed& heard) {
        onDeed(kind, [heard](Person& person, const std::string& about) { heard(person, std::atoi(about.c_str())); });
    }
    void did(Person& person, const std::string& deed) const {
        for (const Deed& heard : deeds_) heard(person, deed);
    }

    // A feature answers for an inhabitant, who hears it anywhere in his room. With nothing to say to that, he speaks as
    // always.
    using Talk = std::function<std::string(const Person& speaker, const std::string& text)>;
    void onTalk(int inhabitant, Talk talk) { talks_[inhabitant] = std::move(talk); }
    std::string answerFor(int inhabitant, const Person& speaker, const std::string& text) const {
        const auto talk = talks_.find(inhabitant);
        return talk == talks_.end() ? "" : talk->second(speaker, text);
    }

    // An inhabitant has a task for him, or a reward.
    using Task = std::function<bool(int inhabitant, const Person& player)>;
    void onTask(Task task) { task_ = std::move(task); }
    bool hasTask(int inhabitant, const Person& player) const { return task_ && task_(inhabitant, player); }

    // Twice a minute, for what goes on by itself.
    void onHeartbeat(std::function<void()> beat) { heartbeats_.push_back(std::move(beat)); }

    bool isDazmora() const { return town_ == Town::Dazmora; }
    const char* firstRoom() const;  // where players begin
    // One player has it for himself: nobody else ever comes here, and no letter goes out.
    bool isAlone() const { return !page_.empty(); }
    const std::string& page() const { return page_; }  // where others find one of their own

    // What developers type into the chat, in a world that runs for them: "/resident 30".
    using Command = std::function<void(Person&, const std::string& argument)>;
    void onCommand(std::string name, Command command) { commands_[std::move(name)] = std::move(command); }
    bool obey(const Connection& by, const std::string& line) const;  // false: it is none
    bool fDeveloper = false;
    // Others of the network may play, and nothing else.
    bool isDeveloper(const Connection& by) const { return fDeveloper && by.from.empty(); }
    bool fWeb = false;                // they may, in a browser
    std::string pageFolder;           // the folder with the program for it
    std::function<int()> sisterPort;  // where the other town's web server is; 0: nowhere

    runtime::HttpService web;  // asks answer(), where that can't be done at once

    const std::string& content() const { return content_; }
    // What designers have written down in NAME.json there. Throws when that is broken.
    const runtime::Json& plan(const std::string& name) const;
    const std::string& folder() const { return folder_; }  // for files beside the memory; empty when it forgets
    Store& store() { return store_; }
    Accounts& accounts() { return *accounts_; }
    const Catalogue& catalogue() const { return *catalogue_; }
    const Texts& texts() const { return *texts_; }
    // In the language of whoever reads them, as far as players have translated it.
    const Texts& texts(int reader) const;
    const Texts& texts(const runtime::HttpQuery& query);  // who opens a page in a browser may only name his language
    void translate(const std::string& language, const std::string& properties);
    const Words& words() const { return *words_; }
    Inhabitants& inhabitants() { return *inhabitants_; }
    Homes& homes() { return *homes_; }
    const Shop& shop() const { return *shop_; }
    Market& market() { return *market_; }
    Wagers& wagers() { return *wagers_; }
    Asked& asked() { return *asked_; }
    int webPort() const { return webPort_; }
    int gamePort() const { return gamePort_; }

    // Players and inhabitants who are here.
    Person* person(int id) const;
    const std::map<int, Ref<Person>>& people() const { return people_; }
    // Whoever it is, here or not; none for nobody.
    const Account* account(int id);
    void add(Ref<Person> person);
    // On the connection for the player's own affairs, if he is here.
    void tell(int user, const Message& message) const;
    // He has asked to go, or he is gone: nobody waits for him. `heard`: so many messages on his own line have reached
    // him, if his program says so.
    void signsOut(int user, double since, std::int64_t heard = 0);
    void signedOut(int user, std::optional<double> since = std::nullopt, std::int64_t heard = 0);
    // The player whose session the request names, in its cookie or variables.
    Account* visitor(const runtime::HttpQuery& query);

    std::string nameOf(const Room& room);
    std::string nameOf(const Account& account) const;     // as programs show it
    std::string nameToSay(const Account& account) const;  // guests have none yet
    // None when there is no such place.
    Ref<Room> room(const std::string& path, int owner = 0, const RoomDetails& details = {});
    Ref<Room> roomFor(const Person& person, const RoomWish& wish);  // where that leads him
    Whereabouts whereabouts(const Room& room);                      // for who wants to go there
    void enter(Person& person, const Ref<Room>& room, const std::string& from = {});
    void leave(Person& person);

private:
    friend class Connection;
    template <class Answers>
    void addAnswer(Answers& answers, const typename Answers::key_type& asked, typename Answers::mapped_type answer,
                   const std::string& name) {
        // Once the world stands, a test may answer in a feature's place.
        if (!heartbeat_ && answers.contains(asked)) throw std::logic_error("Two features answer " + name);
        answers[asked] = std::move(answer);
    }
    Answer bound(Function answer) {
        return [this, answer](Connection& by, const Message& asked) { answer(*this, by, asked); };
    }
    template <class Record>
    Answer reading(std::function<void(Connection&, const Question<Record>&)> answer) {
        return [answer](Connection& by, const Message& asked) { answer(by, {readRecord<Record>(asked), asked}); };
    }
    template <class Record>
    Answer reading(std::function<void(World&, Connection&, const Question<Record>&)> answer) {
        return [this, answer](Connection& by, const Message& asked) {
            answer(*this, by, {readRecord<Record>(asked), asked});
        };
    }
    const zantalia::Kworld& edition() const;
    void enterFeatures();
    const Answer* answerTo(const Connection& by, MsgTag kind) const;
    void received(Connection& by, const Message& message);
    std::vector<Ref<Connection>> linesOf(int user) const;
    void lost(Connection& connection);
    void gone(Connection& connection);
    void tellLater(int user, const Connection::News& news) const;
    void keepUnread(Connection& left, std::optional<double> since = {}) const;
    void tellWaiting(const Person& person);
    void dismiss(Connection& connection);
    static std::vector<Connection::News> unread(std::vector<Connection::News> told, Connection& now,
                                                std::int64_t heard);
    std::optional<int> lastFrom(const Handshake& hello, int user, const Connection& now);
    void endOthers(const Connection& now, int user, std::int64_t heard);
    void welcome(Connection& connection, const Handshake& hello);
    void arrive(Connection& connection, const RoomWish& wish);
    void admit(Connection& connection);
    void tellRoom(Connection& connection, const Room& room);
    void unanswered(Connection& by, const Message& message);
    void checkAlive();

    const Town town_;
    const std::string page_;
    std::string content_, folder_;
    mutable std::map<std::string, runtime::Json> plans_;
    Store store_;
    std::unique_ptr<Catalogue> catalogue_;
    std::unique_ptr<Accounts> accounts_;
    std::unique_ptr<Texts> texts_;
    std::map<std::string, std::unique_ptr<Texts>> translated_;  // by language
    std::unique_ptr<Words> words_;
    std::unique_ptr<Homes> homes_;
    std::unique_ptr<Shop> shop_;
    std::unique_ptr<Market> market_;
    std::unique_ptr<Wagers> wagers_;
    std::unique_ptr<Asked> asked_;
    std::map<int, Answer> answers_;
    std::map<std::pair<std::string, int>, Answer> roomAnswers_;
    std::map<std::string, Page> pages_;
    std::vector<Presence> presence_;
    std::vector<Arrival> arrivals_;
    std::vector<Departure> departures_;
    std::vector<Details> details_;
    std::map<std::string, WhichRoom> whichRoom_;
    std::vector<Begin> begins_;
    std::vector<Lead> leads_;
    std::vector<Door> doors_;
    std::vector<Instead> sentAway_;
    std::vector<Arrival> returns_;
    std::vector<Deed> deeds_;
    std::map<int, Talk> talks_;
    Task task_;
    std::vector<std::function<void()>> heartbeats_;
    std::map<std::string, Command> commands_;
    std::map<int, Ref<Person>> people_;
    // A program, and the number of the last message that came from it.
    struct Heard {
        std::int64_t program = 0;
        int last = 0;
    };
    // The one that each player had last, and the one before; on either line.
    std::map<std::pair<int, bool>, std::pair<Heard, Heard>> lastHeard_;
    mutable std::map<int, std::vector<Connection::News>> unheard_;  // by the player who was away when it came
    std::map<std::string, Ref<Room>> rooms_;
    std::vector<Ref<Connection>> connections_;
    std::unique_ptr<Inhabitants> inhabitants_;
    std::vector<Ref<runtime::Server>> servers_;
    static constexpr double kHeartbeat = 30000;
    Ref<runtime::Timer> heartbeat_;
    double lastBeat_ = 0;
    int webPort_ = kWebPort, gamePort_ = kGamePort;
};

// Whoever writes to nobody is told, with a text of that name.
void tellUnheard(const World& world, int writer, const std::string& why, const std::string& name = {});

}  // namespace localworld
