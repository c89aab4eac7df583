#pragma once
#include <map>
#include <memory>
#include <optional>
#include <random>
#include <string>
#include <vector>

#include "client/roomgames/races/RaceMessages.h"
#include "localworld/tests/Visitor.h"

// A player without a program around him: he says what one would say, and reads what the world answers.
class Newcomer {
public:
    // Five minutes of something that brings coins or takes them.
    struct Way {
        const char* name;
        void (Newcomer::*minute)();
        bool fOnlyDazmora = false;
    };
    enum Mind {
        kAnything,   // one way after the other
        kWhatPays,   // the one that has paid best so far
        kWhatBreaks  // the same, with wrong numbers in between, and everything twice
    };
    struct Habit {
        const char* name;
        int people;  // of a hundred
        int minutesADay;
        Mind mind;
        std::vector<Way> ways;
    };
    static const std::vector<Habit>& habits();
    static constexpr int kPoor = 20;  // coins that buy nearly nothing

    Newcomer(localworld::Ref<localworld::World> world, int number, const Habit& habit)
        : world_(std::move(world)), habit_(habit), number_(number), dice_(std::uint32_t(number + 1)) {}

    void come();
    void go();
    bool isHere() const { return visitor_.has_value(); }
    void playMinute();
    // Some things want an eye on them.
    void watch();

    int id() const { return id_; }
    bool wasStuck() const { return fStuck_; }  // he came without coins, and a whole visit brought none
    const Habit& habit() const { return habit_; }
    const char* best() const;  // of all ways, by what it paid lately

    void talk();
    void doOddJobs();
    void doQuests();
    void work();
    void winPrizes();
    void enterContest();
    void keepGarden();
    void race();
    void playSlots();
    void playVideoPoker();
    void makeWishes();
    void shop();
    void sell();
    void resell();
    void takeSweets();
    void giveParty();
    void buyRoom();
    void scratchCards();
    void playTournament();

private:
    using Message = localworld::Message;
    using MsgTag = localworld::MsgTag;
    using Tag = localworld::Tag;
    template <class T>
    using Ref = localworld::Ref<T>;
    using Numbers = std::vector<std::pair<Tag, int>>;

    int any(int count) { return int(std::uniform_int_distribution<>(0, count - 1)(dice_)); }
    std::int64_t coins() const { return world_->accounts().find(id_)->coins; }
    std::int64_t earned() const { return world_->accounts().find(id_)->facts["coinsEarned"].integer(); }
    void enter(const std::string& room, int owner = 0);
    static Ref<Message> made(MsgTag kind, const Numbers& numbers, const std::vector<Numbers>& things = {});
    // On the connection for his own affairs, or that of the room. The answer, or an empty message.
    Ref<Message> ask(const Message& question, bool fRoom = false);
    Ref<Message> ask(MsgTag kind, const Numbers& numbers = {}, const std::vector<Numbers>& things = {}) {
        return ask(*made(kind, numbers, things));
    }
    Ref<Message> askRoom(MsgTag kind, const Numbers& numbers = {}) { return ask(*made(kind, numbers), true); }
    void garble(localworld::MessageBody& body);
    void echo(const std::string& text);
    bool buy(int item, int count = 1);
    std::vector<localworld::Owned> things() const;
    void throwIce(const zantalia::RaceStatus& status);

    Ref<localworld::World> world_;
    const Habit& habit_;
    int number_, id_ = 0;
    std::minstd_rand dice_;
    std::optional<localworld::Visitor> visitor_;
    std::string room_;

    std::map<std::string, double> pays_;  // coins a minute, as it was lately
    const Way* way_ = nullptr;
    int minutes_ = 0;

    int minutesHere_ = 0;
    bool fCamePoor_ = false, fStuck_ = false;
    std::int64_t earnedBefore_ = 0;
};
