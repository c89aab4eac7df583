#pragma once
#include <memory>
#include <string>
#include <vector>

#include "client/mail/Letter.h"
#include "localworld/Dates.h"
#include "localworld/Person.h"
#include "runtime/Json.h"

namespace localworld {

class World;

// The people who live in the world: they walk about, sit down, dance, talk, and answer whoever speaks to them.
class Inhabitants {
public:
    explicit Inhabitants(World& world);
    ~Inhabitants();

    // Somebody said something in a room. Gives who of them answers; 0 for nobody, or when a feature does it for him.
    int heard(const Person& speaker, const std::string& text);
    // Thrown to that point of the room's picture.
    void gotFlower(const Person& from, double x, double y);
    void whispered(Person& inhabitant, const Person& speaker, const std::string& text);
    // Those who would come if somebody asked them. Whoever arrives stays.
    std::vector<Account> travellers() const;
    bool isOnHisWay(int traveller) const;
    void arrive(int traveller);
    // They answer letters, and comments on their profiles, after a minute.
    void wroteTo(int inhabitant, const Person& writer, const zantalia::Letter& letter);

    int lamplighter() const { return lamplighter_; }  // who receives Zantalia's newcomers
    // What they say to a "present", a "deal" or "no deal", and what they "wish" for.
    std::string lineFor(const std::string& occasion, const std::string& word = {}) const;
    std::string lineFor(const std::string& occasion, const Account& to) const;
    void whisper(int inhabitant, const Person& to, const std::string& line) const;
    // One of them, or whoever is nearest, turns to a player, is glad with him and says what belongs to that occasion.
    void rejoice(const Person& with, const std::string& occasion, int who = 0);
    // Somebody who lives where players begin tells him of something worth doing. False: he has just shown him a way.
    bool leadOn(const Person& player) const;

    // Into another room, and home again at that time (of the clock). With a place, the inhabitant keeps to it: on a
    // seat he sits. False: he is out already, dances or has company, or the first room would be left with fewer than
    // two.
    bool goOut(int who, const Ref<Room>& room, double until, const Spot* place = nullptr, bool fHosts = false);
    void comeHome(int who);
    std::string homeOf(int who) const;  // the room where one looks for him
    void lookedFor(int who);            // there: he comes back from a visit, and stays for a moment
    static constexpr double kStaysInGroup = 10 * kMinutes;
    // Along with a player, wherever he was before. False: the square would be left with fewer than two.
    bool follow(int who, const Person& player);
    // Brings him to a seat, wherever he was before: it is promised, and the square has to do without him.
    void meet(int who, const Ref<Room>& room, double until, const Spot& seat);
    // Until he comes home he is at a party: he dances or listens, and says these now and then. The host has a greeting
    // for everybody.
    struct Party {
        std::vector<std::string> lines;
        std::string greeting = {};
        bool fDances = true;
    };
    void celebrate(int who, Party party);
    void keepStill(int who, bool fStill);  // he has something to do where he stands

private:
    class Inhabitant;
    void settle(runtime::Json habits);
    void sendAnswer(std::int64_t id);  // a minute later
    bool hasArrived(int traveller) const;
    Inhabitant* find(int who) const;
    bool letOut(Inhabitant& guest, const Ref<Room>& room, double until, const Spot* place, bool fHosts);
    World& world_;
    const runtime::Json habits_;
    int lamplighter_ = 0;
    std::vector<Ref<Inhabitant>> all_;
};

// The newcomer has been received: now the town turns to him.
void endReception(World& world, Person& person);

}  // namespace localworld
