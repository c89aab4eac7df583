#pragma once
#include <map>

#include "evening/Day.h"
#include "evening/Told.h"
#include "evening/Wire.h"
#include "runtime/Network.h"
#include "runtime/Script.h"

// Whom the lines "with NAME: ..." of that script are for, or nobody.
std::string companionIn(const std::string& script);

// An evening for two takes two processes, since a program knows only one player. The second has no world: its program's
// frames and pages go to the first, which answers them. Both live the same 50 ms in turn.

// The world, for the program that has it in the other process.
class FarWorld {
public:
    explicit FarWorld(const Wire& wire) : wire_(wire) {}
    std::vector<runtime::Ref<runtime::Server>> serve();
    // What it knows of this player, under the names of the inspector's texts.
    std::string ask(const std::string& question, const std::string& shown = "") const;
    // It sent something to the program.
    void received(const Note& note);

private:
    void meet(const runtime::Ref<runtime::TextPeer>& peer);

    const Wire& wire_;
    std::map<std::string, runtime::Ref<runtime::TextPeer>> peers_;
    int last_ = 0;
};

// The second player, for the process that has the world.
class Companion {
public:
    static constexpr const char* kHost = "companion";  // where the world serves him
    // What the world answers when his program wants to know something of it.
    using Answer = std::function<std::string(const std::string& question, const std::string& shown)>;

    // Begins his process as a copy of this one, which must not have a program yet.
    Companion(const Day::Settings& settings, std::int64_t date, Answer answer);
    // His turn. `place` says where the evening is.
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
    // He hears that, and then it is his turn until he says that it is over.
    void tell(const Note& note);
    void hear(const Note& note);

    std::unique_ptr<Wire> wire_;
    Answer answer_;
    std::shared_ptr<std::vector<Note>> waiting_ = std::make_shared<std::vector<Note>>();  // until his next turn
    std::map<std::string, std::uint64_t> lines_;  // the world's ends of his connections
    runtime::Script::Done done_;
    std::string fault_, text_;
};
