#pragma once
#include "client/model/RoomMessages.h"
#include "localworld/Accounts.h"
#include "localworld/Dates.h"
#include "localworld/Room.h"

namespace localworld {

class Connection;

// Somebody who is in the world now: a player with his connections, or an inhabitant.
class Person : public runtime::Shared {
public:
    Person(Account& account, bool fPlayer);

    int id() const { return account.id; }
    Room* room() const { return room_.get(); }

    // Where the person is now, on the way or not.
    Spot at() const;
    Spot destination() const { return to_; }
    bool isMoving() const;
    void put(const Spot& spot);
    // Everybody in the room hears of the walk, the walker too: his avatar goes by itself, add-ons wait for it.
    void walk(const Spot& to, int speed = zantalia::kWalkingSpeed);

    // The room sees who is away: who says so, and who has done nothing for a while.
    void setAway(bool fAway);
    bool isAway() const { return fAway_; }
    void tellAway() const;
    void stir();  // a sign of life
    bool hasBeenStill(double milliseconds) const;
    // Most likely: he has done nothing for a minute, or nothing since he came.
    static constexpr double kLeftAfter = kMinutes;
    bool hasLeftDevice() const;

    zantalia::PersonInfo asSeen() const;
    // Says something to the room.
    void chat(const std::string& text, const std::string& format = {}) const;
    // Plays an animation that everybody sees.
    void animate(const std::string& animation) const;
    // How he looks while he tries things on, or wears what a room lends: so many things.
    void tellLooks(const Message& looks, std::size_t things);

    Account& account;
    const bool fPlayer;
    int activity = 1;                 // what the person does besides: 1 nothing, 2 a profile, 3 shopping, 4 playing
    int answer = 0;                   // to the question of the talk that he has come to, from 1
    int machine = 0;                  // the game of the slot machine before him
    int fellows = 0;                  // in his group
    std::optional<int> crew;          // whose member he is, if known
    bool fOnDuty = false;             // an inhabitant who gives tasks or explains: the program knows him as such
    double clothesTold = -1000;       // when others last heard what he wears, or will
    double talksUntil = 0;            // somebody may still answer what he has said to the room
    bool fChangedOutside = false;     // his clothes, before he was in a room
    bool fLanding = false;            // new in the room, his program has not said yet where he stands
    bool fGoesOn = false;             // as he goes: in another program, which is at the door already
    double lineEnded = 0;             // as he goes: when, which may be half a minute ago
    Ref<Room> left;                   // until he arrives: where his last program ended, if he goes on from there
    std::vector<const Item*> outfit;  // of an inhabitant

    Connection* info = nullptr;  // the player's own affairs
    Connection* town = nullptr;  // the room

private:
    friend class World;
    Ref<Room> room_;
    Spot from_, to_;
    double start_ = 0, arrival_ = 0;
    bool fAway_ = false;
    double stirred_;
    bool fStirred_ = false;
    struct Looks {
        double shown = -1000;
        Ref<const Message> next;
    };
    std::map<int, Looks> looks_;  // by the kind of message
};

// How long a walk takes, in milliseconds.
double walkTime(double distance, int speed);

}  // namespace localworld
