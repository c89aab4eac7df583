#pragma once
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "evening/Damage.h"
#include "evening/Told.h"
#include "runtime/Ref.h"
#include "runtime/Script.h"

namespace localworld {
class Connection;
class Person;
class World;
struct Account;
}  // namespace localworld
namespace runtime {
class Screen;
class Server;
class Sprite;
class Stage;
class TextPeer;
}  // namespace runtime
namespace zantalia {
class Launcher;
}
class Companion;
class FarWorld;
class Others;

// One day of a player: client and local world in this process, on the test clock. A process plays one day only.
class Day {
public:
    struct Settings {
        int width = 1280, height = 800;
        bool fTouch = false;
        bool fDazmora = false;
        bool fDeveloper = false;  // program and world obey commands
        bool fGuests = false;     // newcomers have no names yet
        bool fAlone = false;      // they have the world for themselves, in a page
        bool fLongWords = false;  // they read another language (LongWords.h)
        unsigned damage = 0;      // to messages and files: a seed for it, or none
        unsigned luck = 0;        // a seed for what is left to chance, or the usual one
        runtime::Script::Haste haste = {};
        double late = 0;        // so many milliseconds is each answer on its way
        double patient = 0;     // so much longer does he wait, each time that he does
        bool fWatched = false;  // all frames are drawn, and timed
        std::string folder;     // of the client's files and the world's memory
        std::string open;       // a screen to begin with
        std::string edition;    // a partner's
        std::string device;     // that the program presents itself as
        std::vector<std::pair<std::string, std::string>> parameters;
        std::string pictures;                               // of what looks wrong: a folder
        std::string like;                                   // a folder with those that a walk must see again
        std::set<std::string> companions;                   // the names of who plays beside him (Two.h)
        std::map<std::string, std::pair<int, int>> phones;  // how wide and high, of those who have one
        FarWorld* world = nullptr;                          // in the process of somebody else
        std::function<void()> restart;                      // called when he ends his program, to begin it anew
        bool fBroken = false;                               // answers get lost on purpose
        double dead = 0;  // so many milliseconds is he out of the network whose lines break
    };
    Day(const Settings& settings, std::int64_t date);
    ~Day();

    // What went wrong, or an empty text. `beforeStep` is called all the while.
    std::string play(const std::string& script, const std::function<void(int line)>& beforeStep = nullptr);

    // The same with somebody who says what to do next each time the last lines are done, until he says nothing.
    std::string improvise(const std::function<std::string()>& next,
                          const std::function<void(int line)>& beforeStep = nullptr);
    // He does nothing for so many milliseconds.
    void rest(double milliseconds);
    // Closes the program, as `play` does. Says what it logged.
    std::string end();

    // After a fork: goes on with copies of all files, in this folder.
    void moveTo(const std::string& folder);
    // The world is gone for so many milliseconds, in which the script goes on, and then back with what it remembers.
    // Says what the player has of it in the end.
    std::string outcomeWithout(double blackout, double patience);
    std::string belongings() const;  // of the player, while he is in the world
    // Both connections of each player stand.
    bool isWhole() const;
    bool isConnected(const std::string& type) const;
    // The player's connection of that kind breaks, and he waits until he is back.
    void breakConnection(const std::string& type);
    // The player's lines break, or a companion's. He is back in about two seconds, or after so long without a network.
    void breakLines(const std::string& companion = "");
    // So many milliseconds go by, in which he does nothing.
    void pass(double milliseconds);
    // Asked before the world hears of something that the player does: whether its answer gets lost, and the connection
    // with it.
    std::function<bool(const std::string& deed)> losesAnswer;
    bool fUnheard = false;  // then the deed is lost as well: the world never hears of it
    static constexpr const char* kStuck = "stuck";
    static constexpr const char* kPoorer = "back in the world, but poorer: ";
    runtime::Stage& stage() const { return *stage_; }
    runtime::Screen& screen() const { return *screen_; }
    // Waits until the player is in the world, and has looked around.
    void arrive();
    // Opens every screen there is. Says how many faults they have, and what could be pressed there.
    std::pair<int, std::string> walk();
    // What he has done until now, or a companion.
    std::string told(const std::string& companion = "") const;
    const std::map<std::string, std::unique_ptr<Companion>>& companions() const { return companions_; }
    // Who come into his room without a program.
    Others& others();
    // What the world remembers of him: of all that the program told it only the outcome.
    std::string remembered() const;
    // What each player has in the end, a line each.
    std::string endings() const;
    static bool isPoorer(const std::string& before, const std::string& after);
    // All that helps to see what went wrong.
    void report(const std::string& name) const;

private:
    void step();
    void followKeyboard();
    void pullPlug();
    void plugIn();
    void serve(const std::string& host, Told& told);
    void leaveNetwork(double milliseconds);
    std::string playLines(const std::string& lines, const std::string& name,
                          const std::function<void(int line)>& beforeStep,
                          const std::function<std::string()>& more = nullptr);
    // What the world knows of one of its players, as an inspector's text. `shown`: what his program says of it.
    std::string known(const std::string& question, const std::string& shown, const Told& of) const;
    std::string ask(const std::string& question) const;  // the same of this one
    void tellPicture(const std::string& file);
    std::string purse(const std::string& shown) const;
    std::string belongingsAndFees() const;
    std::string players(const Told& of) const;
    const Told& toldBy(const std::string& companion) const;
    std::vector<const Told*> toldByAll() const;
    localworld::Person* player() const;
    localworld::Connection* line(const std::string& type) const;
    void breakLine(localworld::Connection* connection);

    Settings settings_;
    double bedtime_;  // an evening that lasts longer has no end
    std::string comparedWithYesterday(const localworld::Account& account) const;
    std::string yesterday_;    // what the player had then
    std::string pages_;        // that the program opened in a browser
    std::string logged_;       // the first thing that the program said was wrong
    bool fElsewhere_ = false;  // he plays on another device: this program only says so
    runtime::Ref<localworld::World> world_;
    std::vector<runtime::Ref<runtime::Server>> servers_;  // the world's, or what is there in its place
    const runtime::TextPeer* deaf_ = nullptr;             // hears nothing
    std::unique_ptr<Damage> damage_;
    Told told_;
    std::map<std::string, std::unique_ptr<Companion>> companions_;
    std::unique_ptr<Others> others_;
    runtime::Ref<runtime::Stage> stage_;
    std::unique_ptr<runtime::Screen> screen_;
    runtime::Ref<runtime::Sprite> keyboard_;  // the soft one, which comes where fingers write
    runtime::Ref<zantalia::Launcher> launcher_;
    runtime::Ref<runtime::Script> script_;
};
