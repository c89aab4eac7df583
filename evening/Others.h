#pragma once
#include <map>
#include <random>
#include <set>
#include <string>
#include <vector>

#include "localworld/tests/Visitor.h"

class Told;

// Two players without programs, who come into whatever room the first player is in. There they take seats and jobs, and
// say what evenings have told (*.told), in any order and with wrong words, numbers and people: his program must go on.
class Others {
public:
    // `player`: whom they follow.
    Others(const runtime::Ref<localworld::World>& world, const Told& player);

    // What a script has one of them do: say "Echo User=me Text=PlaceOrder:5:Fries". Gives what went wrong, or an empty
    // text.
    std::string play(const std::string& name, const std::string& line);
    // What they say next, as lines of a script; nothing while he is nowhere.
    std::string improvise(std::minstd_rand& dice);

private:
    using Lines = std::vector<std::string>;

    const localworld::Room* room() const;  // where he is
    void follow(localworld::Visitor& one) const;
    void readTold();
    void learnRoom(std::minstd_rand& dice);
    std::string anyWord(std::minstd_rand& dice) const;  // of those lines, a number or somebody who is there
    Lines freeSlots() const;
    std::string anything(std::minstd_rand& dice);

    const runtime::Ref<localworld::World> world_;
    const Told& player_;
    std::map<std::string, localworld::Visitor> visitors_;
    std::map<std::string, Lines> told_;  // by the room where it was said
    std::string path_;                   // of the room that they know
    Lines topics_;                       // what they speak of there
    std::size_t at_ = 0;                 // and now
    std::string last_;                   // as it was told
    std::set<std::string> heard_;        // kinds of messages that reach others in the room
};
