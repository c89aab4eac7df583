#pragma once
#include <map>
#include <set>

#include "evening/Day.h"
#include "evening/Told.h"
#include "evening/Wire.h"
#include "runtime/Network.h"
#include "runtime/Script.h"

// Whom the lines "with NAME: ..." are for, of that script and of those that it plays.
std::set<std::string> companionsIn(const std::string& script);

// Each player of an evening takes a process, since a program knows only one. Only the first has a world: the others'
// frames and pages go there, and it answers them. All live the same 50 ms in turn.

// The world, for the program that has it in the other process.
class FarWorld {
public:
    explicit FarWorld(const Wire& wire) : wire_(wire) {}
    std::vector<runtime::Ref<runtime::Server>> serve();
    // What it knows of this player, under the names of the inspector's texts.
    std::string ask(const std::string& question, const std::string& shown = "") const;
    // The world sent something to the program.
    void received(const Note& note);
    // The companion's program has ended.
    void hangUp();

private:
    void meet(const runtime::Ref<runtime::TextPeer>& peer);

    const Wire& wire_;
    std::map<std::string, runtime::Ref<runtime::TextPeer>> peers_;
    int last_ = 0;
};

// Another player, for the process that has the world, which serves him at a host of his name.
class Companion {
public:
    // What the world answers when his program wants to know something of it.
    using Answer = std::function<std::string(const std::string& question, const std::string& shown, const Told& of)>;

    // Begins his process as a copy of this one, which must not have a program yet.
    Companion(const std::string& name, const Day::Settings& settings, std::int64_t date, Answer answer);
    // It is the companion's turn. `place` says where the evening is.
    void step(const std::string& place) { tell({"turn", place}); }
    // What he does next. `done` hears what went wrong, or an empty text.
    void play(const std::string& line, runtime::Script::Done done);
    void rest(double milliseconds) { waiting_->push_back({"rest", std::to_string(milliseconds)}); }
    void report(const std::string& name) { tell({"report", name}); }
    std::string text(const std::string& name);  // of his inspector
    // Lines that somebody thinks of who plays by chance (Monkey.h), or nothing at the end.
    std::string improvise(const std::string& first, int steps, unsigned seed);
    // Ends his program. Says what was wrong there.
    std::string end();

    Told told;

private:
    class Line;
    // The companion hears that, and then it is his turn until he says that it is over.
    void tell(const Note& note);
    void hear(const Note& note);

    const std::string name_;
    std::unique_ptr<Wire> wire_;
    Answer answer_;
    std::shared_ptr<std::vector<Note>> waiting_ = std::make_shared<std::vector<Note>>();  // until his next turn
    std::map<std::string, std::uint64_t> lines_;  // the world's ends of his connections
    runtime::Script::Done done_;
    std::string fault_, text_;
};
