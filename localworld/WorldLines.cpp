// What concerns the lines between programs and the world: who is on them, what becomes of one that breaks, and what was
// told on it meanwhile.
#include <algorithm>

#include "client/model/FriendMessages.h"
#include "localworld/Relations.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "runtime/Clock.h"
#include "runtime/Log.h"
#include "runtime/Loop.h"

namespace localworld {

using runtime::Clock;

namespace {

constexpr double kPatience = 160000;  // for as long as his program tries to come back, and the last heartbeat before
constexpr int kMostStrangers = 300;   // connections that haven't said who they are
constexpr double kNeverAway = 30000;  // whose program is back by then
constexpr double kAwayAfter = 5 * kMinutes;
constexpr double kSmallTalk = 15000;  // nobody minds what a townsperson said before

}  // namespace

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

// What comes about without a message: one change, too.
static void happen(Store& store, const std::function<void()>& what) {
    runtime::guarded("World", [&] { store.together(what); });
}

void World::checkAlive() {
    const auto question = Message::makeMessage(MsgTag::kTagMessageCheckAlive);
    // As a closed computer does, or a page that nobody looks at: it heard nobody meanwhile.
    const bool fSlept = Clock::now() - std::exchange(lastBeat_, Clock::now()) > 2 * kHeartbeat;
    const std::vector<Ref<Connection>> all = connections_;
    for (const Ref<Connection>& connection : all) {
        if (fSlept) connection->heard_ = Clock::now();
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

// Leaves out what one had to see in that moment, and what is known anew by now.
static void tellMissed(const World& world, Connection& connection, const std::vector<Connection::News>& missed) {
    constexpr MsgTag kKnown[] = {MsgTag::kTagMessageAcceptedConnection, MsgTag::kTagMessageCheckAlive,
                                 MsgTag::kTagMessagePeopleStatus, MsgTag::kTagMessageTownStatus};
    const Room* room = connection.person()->room();
    const bool fCards = room && room->path() == "card_game";  // his program asks how the hand stands
    std::map<int, const Connection::News*> lastWalk;
    for (const Connection::News& one : missed) {
        const Ref<Message> message = messageOf(one.frame);
        if (message && message->getTag() == MsgTag::kTagMessageMove)
            lastWalk[readRecord<zantalia::AboutUser>(*message).userid] = &one;
    }
    for (const Connection::News& one : missed) {
        const Ref<Message> message = messageOf(one.frame);
        const MsgTag kind = message ? message->getTag() : MsgTag::kTagMessageCheckAlive;
        if (kind == MsgTag::kTagMessageMove) {  // nobody walks once more where he has been
            auto walk = readRecord<zantalia::MoveNews>(*message);
            walk.time += int((Clock::now() - one.at) / 100);
            if (lastWalk[walk.userid] == &one) connection.send(*messageWith(kind, walk));
            continue;
        }
        const bool fThrown =
            kind == MsgTag::kTagMessageEcho && readRecord<zantalia::Echo>(*message).text.starts_with("throw");
        const bool fDived = kind == MsgTag::kTagMessageStartAnimation &&
                            readRecord<zantalia::StartAnimation>(*message).animation.find("dive_") != std::string::npos;
        const bool fPlayed = fCards && kind == MsgTag::kTagMessageCustomGame1;
        // The list of people tells of who is still there.
        const bool fOther = kind == MsgTag::kTagMessagePlayerInfo &&
                            readRecord<zantalia::AboutUser>(*message).userid != connection.person()->id();
        // All at once, what the town said in a minute covers what his friends said.
        const bool fOld = kind == MsgTag::kTagMessageChat && one.at < Clock::now() - kSmallTalk;
        const Person* speaker = fOld ? world.person(readRecord<zantalia::AboutUser>(*message).userid) : nullptr;
        const bool fSmallTalk = speaker && !speaker->fPlayer;
        if (std::ranges::count(kKnown, kind) == 0 && !fThrown && !fDived && !fPlayed && !fOther && !fSmallTalk)
            connection.sendFrame(one.frame);
    }
}

// Who else whispers that to him, or tells it his group; 0 for nobody.
static int whisperer(int user, const std::string& frame) {
    const Ref<Message> message = messageOf(frame);
    const MsgTag kind = message ? message->getTag() : MsgTag::kTagMessageCheckAlive;
    if (kind != MsgTag::kTagMessageWhisperChat && kind != MsgTag::kTagMessageReceivedGroupChat) return 0;
    const int from = readRecord<zantalia::AboutUser>(*message).userid;
    return from == user ? 0 : from;
}

// What he hasn't read of that. His program knows how much has arrived; one that begins anew doesn't, nor did anybody
// when his line broke. What stands unread on his screen goes with his new line: somebody else may yet close his window.
std::vector<Connection::News> World::unread(std::vector<Connection::News> told, Connection& now, std::int64_t heard) {
    std::erase_if(told, [&](const Connection::News& one) {
        const bool fSame = one.program == now.program_;
        const bool fRead = heard && fSame ? one.number <= heard : one.fRead;
        if (fRead && fSame && whisperer(now.person()->id(), one.frame)) {
            now.remember(one.frame);
            if (!one.fUnseen) now.news_.back().at = one.at;
        }
        return fRead;
    });
    return told;
}

// The last message from the program that he names, if it was the last one to have such a line, or the one before.
std::optional<int> World::lastFrom(const Handshake& hello, int user, const Connection& now) {
    auto& [latest, earlier] = lastHeard_[{user, now.fTown_}];
    const std::int64_t asked = hello.before == Long() ? now.program_ : hello.before.to64();
    if (!latest.program && !now.fTown_) {  // he hasn't been here since the world began anew
        // Should it end by force, that would be too old.
        constexpr char kTake[] = "DELETE FROM heard WHERE player = ? RETURNING program, last";
        for (const auto& [program, heard] : store_.rows<std::int64_t, int>(kTake, {user})) latest = {program, heard};
    }
    const bool fAgain = latest.program == now.program_;  // it may not have heard the reply to its first hello
    std::optional<int> last;
    if (latest.program == asked) last = latest.last;
    if (fAgain && earlier.program == asked) last = earlier.last;
    if (!fAgain) earlier = std::exchange(latest, {now.program_});
    return last;
}

// Ends the lines of his other programs, and those that are too old to go on with.
void World::endOthers(const Connection& now, int user, std::int64_t heard) {
    // His own line comes first: how all that he leaves in his room ends, the new program tells him.
    for (const Ref<Connection>& other : linesOf(user)) {
        if (other->program_ != now.program_) {
            if (other->isOpen()) keepUnread(*other);
            other->person()->fGoesOn = true;
            other->end(texts(user).text("error.anotherbrowser"));
        }
        const bool fBefore = other->fTown_ == now.fTown_;
        if (fBefore && heard) other->arrived_ = heard;
        // Until the world gives up a dead line he was never away. A computer that slept had no heartbeat. Whoever would
        // have to hear too much at once had better begin anew, too.
        const bool fTooMuch = fBefore && other->arrived_ < other->forgotten_;
        if (fTooMuch || Clock::now() - other->heard_ > kPatience + kHeartbeat) dismiss(*other);
    }
}

void World::welcome(Connection& connection, const Handshake& hello) {
    Account* account = accounts_->signedIn(hello.session);
    if (!account) return connection.end(texts().text("boot.stop.signIn"));
    connection.program_ = hello.program.to64();
    connection.welcomed_ = Clock::now();
    connection.fTown_ = hello.wish.type != "info";
    connection.sent_ = connection.arrived_ = hello.heard;
    const bool fAnew = hello.heard && !lastHeard_.contains({account->id, connection.fTown_});  // the world, under him
    connection.lastBefore_ = lastFrom(hello, account->id, connection);
    const Ref<Person> last(this->person(account->id));
    endOthers(connection, account->id, hello.heard);

    const bool fNew = !this->person(account->id);
    if (fNew) people_[account->id] = runtime::make<Person>(*account, true);
    const Ref<Person> person(this->person(account->id));
    if (fNew && last && last->fGoesOn) person->left = last->left ? last->left : room(firstRoom());
    const Ref<Connection> before(std::exchange(connection.fTown_ ? person->town : person->info, &connection));
    connection.person_ = person.get();
    if (before) before->person_ = nullptr;  // he may go before that line does, if anything fails here
    if (!connection.fTown_) {
        std::vector<Connection::News>& waiting = unheard_[account->id];
        waiting = unread(std::move(waiting), connection, hello.heard);
        for (Connection::News& one : waiting) one = {std::move(one.frame)};
    }
    std::vector<Connection::News> missed;
    if (before) {
        missed = unread(before->news(), connection, hello.heard);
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
        if (before) {
            for (const Arrival& heard : returns_) heard(*person);
        }
        if (person->room()) tellWaiting(*person);  // else once it shows one
    }
    tellMissed(*this, connection, missed);
}

// The same program that is back within half a minute was never away.
void World::lost(Connection& connection) {
    const Ref<Person> person(connection.person_);
    if (!person) return gone(connection);
    person->lineEnded = Clock::now();
    // Somebody else may have closed his window, or switched the PC off.
    if (person->hasBeenStill(Person::kLeftAfter)) keepUnread(connection);
    const auto go = [this, keep = Ref<Connection>(&connection)] { gone(*keep); };
    runtime::Loop::get().callAt(Clock::now() + kNeverAway, {this, go});
}

// What somebody else whispers, and what the town tells him alone.
static bool isForHimAlone(int user, const std::string& frame) {
    if (whisperer(user, frame)) return true;
    const Ref<Message> message = messageOf(frame);
    return message && message->getTag() == MsgTag::kTagMessageToast;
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
        if (one.at >= since.value_or(person->stirred_)) one.fUnseen = whisperer(person->id(), one.frame) != 0;
    }
}

// Whoever said something to him meanwhile believes that he has heard it: so he does, once he is back.
void World::gone(Connection& connection) {
    const Ref<Connection> keep(&connection);
    Ref<Person> person(std::exchange(connection.person_, nullptr));
    std::erase(connections_, &connection);
    if (!person) return;
    if (connection.isOpen()) person->lineEnded = Clock::now();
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
    if (!person.info || !unheard_.contains(person.id())) return;
    store_.putsBack(unheard_);
    const auto waiting = unheard_.extract(person.id());
    store_.run("DELETE FROM unheard WHERE player = ?", {person.id()});  // kept until now: the world may end by force
    for (const Connection::News& one : waiting.mapped()) {
        person.info->sendFrame(one.frame);
        // Programs take a friend who whispers for online.
        const int from = whisperer(person.id(), one.frame);
        if (from && !this->person(from) && areFriends(*this, person.id(), from))
            person.info->send(*messageWith(MsgTag::kTagMessageOnOffline, zantalia::OnOffline{from, false}));
    }
}

// Nobody waits any more until he is back on that line.
void World::dismiss(Connection& connection) {
    const Ref<Connection> keep(&connection);
    gone(connection);
    connection.end("");
}

// His own line comes first: what his departure brings about he hears when he is back.
std::vector<Ref<Connection>> World::linesOf(int user) const {
    const Person* person = this->person(user);
    std::vector<Ref<Connection>> lines;
    for (Connection* line : {person ? person->info : nullptr, person ? person->town : nullptr}) {
        if (line) lines.emplace_back(line);
    }
    return lines;
}

// What his program sent after that has not arrived: it says the rest again.
void World::admit(Connection& connection) {
    connection.send(*messageWith(
        MsgTag::kTagMessageAcceptedConnection, Welcome{connection.person()->id(), connection.lastBefore_}));
}

void World::tell(int user, const Message& message) const {
    const Person* person = this->person(user);
    // On his way to the first room, what waits for him comes before what is said now.
    const auto waiting = unheard_.find(user);
    const bool fBehind = waiting != unheard_.end() && !waiting->second.empty() && isForHimAlone(user, frameOf(message));
    if (person && person->info && (person->room() || !fBehind)) return person->info->send(message);
    if (person && person->fPlayer) tellLater(user, {frameOf(message)});
}

}  // namespace localworld
