// The music of a room: one event holds the song that plays, another those that wait. The server knows how long each has
// been going on, and tells all who are there when it is over.
#include <map>

#include "client/model/TimedEvents.h"
#include "localworld/World.h"
#include "runtime/Clock.h"
#include "runtime/Timer.h"

namespace localworld {
namespace {

using runtime::Clock;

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
    void start(const Person& person, const StartTimed& asked) {
        const int id = asked.id, duration = asked.duration;
        const std::string& text = asked.details.text;
        if (!person.room() || id < 1 || id > kIDs || duration <= 0 || text.size() > kLongestEvent) return;
        const Room* room = person.room();
        const runtime::Listener ended(this, [this, room, id] { end(*room, id); });
        TimedEvent& event = events_[room][id];
        event = {person.id(), duration, text, Clock::now(), runtime::make<runtime::Timer>(duration, 1, ended)};
        event.end->start();
        tell(*room, id, event, TimedStatus::Started);
    }

    void tellAll(Connection& by, const Message& asked) const {
        TimedList list;
        const auto room = events_.find(by.person()->room());
        if (room != events_.end()) {
            for (const auto& [id, event] : room->second) list.events.push_back(news(id, event, TimedStatus::Runs));
        }
        by.answer(asked, list);
    }

    // A room without players forgets its music.
    void left(const Room& room) {
        if (std::ranges::none_of(room.people(), [](const Ref<Person>& one) { return one->fPlayer; })) {
            events_.erase(&room);
        }
    }

private:
    static TimedNews news(int id, const TimedEvent& event, TimedStatus status) {
        const int time = status == TimedStatus::Ended ? event.duration : event.fLasts() ? 0 : event.time();
        return {id, event.owner, event.duration, time, status, TimedDetails{event.text}};
    }
    static void tell(const Room& room, int id, const TimedEvent& event, TimedStatus status) {
        room.tell(*messageWith(MsgTag::kTagMessageTimedEvent, TimedList{{news(id, event, status)}}));
    }

    void end(const Room& room, int id) {
        const TimedEvent event = events_[&room][id];
        if (event.fLasts()) return;
        events_[&room].erase(id);
        tell(room, id, event, TimedStatus::Ended);
    }

    std::map<const Room*, std::map<int, TimedEvent>> events_;
};

}  // namespace

static const World::Entry kTimedEventsAnswers([](World& world) {
    const auto events = runtime::make<TimedEvents>();
    world.on(MsgTag::kTagMessageStartTimed,
             [events](Connection& by, const Question<StartTimed>& asked) { events->start(*by.person(), asked); });
    world.on(
        MsgTag::kTagMessageTimedEvent, [events](Connection& by, const Message& asked) { events->tellAll(by, asked); });
    world.onDeparture([events](Person&, Room& room) { events->left(room); });
});

}  // namespace localworld
