// The music of a room: one event holds the song that plays, another those that wait. The server knows how long each has
// been going on, and tells all who are there when it is over.
#include <map>

#include "localworld/World.h"
#include "localworld/answers/answers.h"
#include "runtime/Clock.h"
#include "runtime/Timer.h"

namespace localworld {
namespace {

using runtime::Clock;

enum Status { kRuns = 1, kStarted = 2, kEnded = 3 };
constexpr int kIDs = 2;
constexpr std::size_t kLongestEvent = 4000;
constexpr const char* kStop = "stop";

struct TimedEvent {
    int owner, duration;
    std::string text;
    double since;
    Ref<runtime::Timer> end;

    int time() const { return int(std::min(Clock::now() - since, double(duration))); }
    // Silence lasts until somebody starts a song, whoever comes.
    bool fLasts() const { return text == kStop; }
};

class TimedEvents : public runtime::Shared {
public:
    void start(const Person& person, const Message& asked) {
        const int id = asked.getInteger(Tag::kTagID), duration = asked.getInteger(Tag::kTagDuration);
        const MessageBody* details = asked.getChildByTag(Tag::kTagDetails);
        const std::string text = details ? details->getString(Tag::kTagDescription) : "";
        if (!person.room() || id < 1 || id > kIDs || duration <= 0 || text.size() > kLongestEvent) return;
        const Room* room = person.room();
        const runtime::Listener ended(this, [this, room, id] { end(*room, id); });
        TimedEvent& event = events_[room][id];
        event = {person.id(), duration, text, Clock::now(), runtime::make<runtime::Timer>(duration, 1, ended)};
        event.end->start();
        auto news = Message::makeMessage(MsgTag::kTagMessageTimedEvent);
        describe(*news, id, event, kStarted);
        room->tell(*news);
    }

    void tellAll(Connection& by, const Message& asked) const {
        auto reply = by.reply(asked);
        const auto room = events_.find(by.person()->room());
        if (room != events_.end()) {
            for (const auto& [id, event] : room->second) describe(*reply, id, event, kRuns);
        }
        by.send(*reply);
    }

    // A room without players forgets its music.
    void left(const Room& room) {
        if (std::ranges::none_of(room.people(), [](const Ref<Person>& one) { return one->fPlayer; })) {
            events_.erase(&room);
        }
    }

private:
    static void describe(Message& message, int id, const TimedEvent& event, Status status) {
        MessageBody& body = message.createChild(Tag::kTagEvent);
        body.addInteger(Tag::kTagID, id);
        body.addInteger(Tag::kTagOwner, event.owner);
        body.addInteger(Tag::kTagDuration, event.duration);
        body.addInteger(Tag::kTagTime, status == kEnded ? event.duration : event.fLasts() ? 0 : event.time());
        body.addInteger(Tag::kTagStatus, int(status));
        body.createChild(Tag::kTagDetails).addString(Tag::kTagDescription, event.text);
    }

    void end(const Room& room, int id) {
        const TimedEvent event = events_[&room][id];
        if (event.fLasts()) return;
        events_[&room].erase(id);
        auto news = Message::makeMessage(MsgTag::kTagMessageTimedEvent);
        describe(*news, id, event, kEnded);
        room.tell(*news);
    }

    std::map<const Room*, std::map<int, TimedEvent>> events_;
};

}  // namespace

void addTimedEvents(World& world) {
    const auto events = runtime::make<TimedEvents>();
    world.on(MsgTag::kTagMessageStartTimed,
             [events](Connection& by, const Message& asked) { events->start(*by.person(), asked); });
    world.on(MsgTag::kTagMessageTimedEvent,
             [events](Connection& by, const Message& asked) { events->tellAll(by, asked); });
    world.onDeparture([events](Person&, Room& room) { events->left(room); });
}

}  // namespace localworld
