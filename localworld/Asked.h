#pragma once
#include <array>
#include <cstdint>
#include <functional>
#include <vector>

#include "localworld/Store.h"
#include "localworld/messages.h"

namespace localworld {

class Person;
class World;

// What people have asked each other: one record for each pair and matter, from the question to its answer, or to
// whatever else ends it. Features say how both of them hear of the end; nobody else takes a question back.
class Asked {
public:
    // Kept by their number: new ones come last.
    enum Matter { Friendship, FriendshipByLetter, Group, Crew, Family, Trade, Date, Duel, Help, kMatters };
    struct Question {
        Matter matter = Friendship;
        int from = 0, to = 0;
        std::int64_t about = 0;  // a crew, an offer, a present: what the feature needs to know of it

        bool operator==(const Question&) const = default;
    };
    enum class End {
        No,         // the answer, or whoever was asked has blocked the other one
        Gone,       // whoever was asked has
        TakenBack,  // by whoever asked: he has blocked the other one, has gone, or says so
        Anew,       // the same again, or somebody else in his place
        Done,       // it has come about in another way
    };
    // InHisRoom: whoever asked may go on meanwhile, as the answer may be on its way.
    enum class Lasts { InRoom, InHisRoom, WhileHere, Always };
    enum class Takes { OneOfEach, One, Many };  // answers for which somebody waits: of each person, or in all
    struct Manner {
        Lasts lasts = Lasts::WhileHere;
        Takes takes = Takes::OneOfEach;
        std::function<void(const Question&, End)> over;
        // Puts it to the next program of whoever was asked. Without that it ends as one of them changes programs.
        std::function<void(const Question&)> again = {};
        // For so long nobody may ask once more after a no. Features look at isRefused before they ask.
        std::int64_t noCountsFor = 0;
    };

    explicit Asked(World& world);
    void enter(Matter matter, Manner manner);

    // Refused where he may not reach the other one (mayReach). Features that have more to say of it look before.
    Kserror ask(const Question& question);
    // A yes counts once, and only from the one who was asked. What follows from it is the feature's.
    bool accepted(const Question& question);
    void end(const Question& question, End how);
    // The question between these two is over, whoever asked.
    void done(Matter matter, int a, int b);
    // All that somebody was asked.
    void done(Matter matter, int to);
    std::vector<Question> open(Matter matter, int from, int to) const;  // 0: anybody
    // He had a no to it a short while ago, and the other one hasn't asked him since.
    bool isRefused(Matter matter, int from, int to) const;

private:
    void forgetNo(Matter matter, int from, int to);
    std::vector<Question> find(std::string_view condition, const std::vector<Cell>& values) const;
    bool outlives(const Question& question, const Person& leaving) const;
    void endOf(const Person& leaving, Lasts lasts);
    void askAgain(const Person& person);
    void blocked(int by, int user);

    World& world_;
    std::array<Manner, kMatters> manners_;
};

}  // namespace localworld
