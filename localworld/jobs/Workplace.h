#pragma once
#include <functional>
#include <list>
#include <set>

#include "client/roomgames/jobs/JobMessages.h"
#include "localworld/Room.h"
#include "runtime/Json.h"
#include "runtime/Timer.h"
#include "runtime/Xml.h"

namespace localworld {

class World;

// The life of a room in which people work. Guests come and go, a colleague steps in when nobody else works, and whoever
// has worked is paid. All of them speak in the messages of a player's program.
class Workplace : public RoomLife {
public:
    // The plan is the room's part of content/jobs.json.
    Workplace(World& world, Room& room, const runtime::Json& plan);
    ~Workplace() override;

    void heard(const Message& message) final;
    virtual void cameIn(Person& player);
    void say(const Person& who, int line) const;  // one of those for that number
    bool isAtWork(int user) const { return shifts_.contains(user); }
    virtual void hideBean(int /*barista*/, int /*cup*/) {}  // under that one, from 0: the café's game begins

protected:
    using Words = std::vector<std::string>;
    struct Guest {
        int id;
        std::string wants;  // as the room has it; empty once he has it
        int seat = -1;
        double came = 0;
    };

    // --- what happens ---
    virtual void onSecond() {}  // while players are here
    virtual void onClosed() {}  // the last one has left
    // Somebody who has come in sees the room now: his program learns what went on before.
    virtual void onLookedRound(int /*newcomer*/) {}
    virtual void onCame(Guest&) {}  // through the door
    virtual void onEcho(int /*user*/, const Words& /*words*/) {}
    virtual void onEchoMessage(const Message& /*echo*/) {}  // the same, with all that it says
    virtual void onStart(const WorkStarted& /*game*/) {}
    virtual void onHired(int /*slot*/, int /*user*/) {}
    virtual void onLeft(int /*slot*/, int /*user*/) {}
    virtual void toWork(Person& colleague, int slot);
    virtual void onThing(int /*slot*/, int /*user*/, bool /*fTaken*/) {}  // a slot that is no job
    virtual void onSeated(Guest&) {}
    virtual bool wantsColleague() const;           // a player sits, and nobody works
    virtual bool isBusy() const { return false; }  // the colleague, with something that a player waits for

    // --- what it can do ---
    void after(double milliseconds, const std::function<void()>& what);
    void echo(int user, const std::string& text) const;
    void walk(Person& who, const Spot& to, const std::function<void()>& onThere = {}, int speed = 5000);
    static constexpr std::size_t kGuestsAtOnce = 4;  // of one who works
    // The next one who has time. False when there are enough.
    bool bring(std::size_t enough = kGuestsAtOnce);
    void seat(Guest& guest);
    void seatToOrder(Guest& guest);  // he says nothing else: his words would lie on the dish that he dreams of
    void leaveSeat(Guest& guest);
    void sendAway(int guest, double afterMilliseconds = 0);
    Guest* guestOf(int id);
    Person* here(int user) const { return room_.person(user); }
    Spot spot(const std::string& name) const;
    int numberOf(const std::string& spots) const;  // with a number behind that name, from 1

    bool isJob(int slot) const;
    int slotOf(const std::string& type) const;  // the first one
    int holderOf(int slot) const { return slot < 0 ? 0 : room_.slots()[std::size_t(slot)]; }
    int worker() const;  // somebody who works; 0: nobody
    int playerAtWork() const;
    int jobOf(int user) const;      // his slot; -1: none
    bool isAsleep(int user) const;  // a player who has done and said nothing for a minute
    bool colleagueServes() const;   // it is his shift, or a player's who sleeps while another one sits there
    bool fetchColleague(int slot);  // he comes, wherever he is, and takes that job
    bool isColleague(int user) const;
    Person* colleague() const { return here(colleague_); }
    int skillOf(int user) const;  // how many guests he can serve at once
    void served(int user, int coins);

    World& world_;
    Room& room_;
    const runtime::Json plan_;
    const runtime::Xml description_;  // of the room, as the programs know it
    std::list<Guest> guests_;
    int colleague_ = 0;  // the usual one, or who stands in for him

private:
    struct Shift {
        int paid = 0, things = 0;
        bool fToldOfEnd = false;  // of the day's wages
    };
    void tick();
    void close();
    void slotChanged(int slot, int user, bool fTaken);
    void thank(int user, const Shift& shift);
    void staff();
    bool makesWay() const;
    void welcome();
    bool callColleague(const Spot& place);
    void forgetGone();

    std::map<int, Shift> shifts_;
    Ref<runtime::Timer> clock_;
    int unattended_ = 0;                              // seconds
    double lastGuest_ = 0, lastSat_ = 0, since_ = 0;  // the last: that the colleague works
};

using WorkplaceMaker = Ref<Workplace> (*)(World& world, Room& room, const runtime::Json& plan);
Ref<Workplace> makeCafe(World& world, Room& room, const runtime::Json& plan);
Ref<Workplace> makeBakery(World& world, Room& room, const runtime::Json& plan);
Ref<Workplace> makeDiner(World& world, Room& room, const runtime::Json& plan);
Ref<Workplace> makeBooth(World& world, Room& room, const runtime::Json& plan);
Ref<Workplace> makeBar(World& world, Room& room, const runtime::Json& plan);
Ref<Workplace> makeGarage(World& world, Room& room, const runtime::Json& plan);
Ref<Workplace> makeLounge(World& world, Room& room, const runtime::Json& plan);

}  // namespace localworld
