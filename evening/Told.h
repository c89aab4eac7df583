#pragma once
#include <cstdlib>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "evening/Known.h"
#include "runtime/HttpRequest.h"

namespace zantalia {
class Message;
class MessageBody;
class MsgTag;
}  // namespace zantalia

// What a player did in an evening, as a text that is the same at every run: what his program told the servers and what
// they refused, what he read on the pictures, and what the world has learned of him by all that. Noise.def says what is
// left out.
class Told {
public:
    // The player is in the world: from now on it counts what he says. What the world learns of others counts, too,
    // unless they have a text of their own.
    void begin(localworld::World& world, int player, bool fAlone = true);
    bool hasBegun() const { return before_.has_value(); }
    // Who speaks now; 0 for nobody yet.
    int player() const { return std::atoi(me_.c_str()); }
    void setPlayer(int player) { me_ = std::to_string(player); }

    // That player told a game server this; 0: nobody has said yet who it is. Whether it is worth a line.
    bool frame(std::string_view frame, int player);
    // A game server answered this. Only what it refuses is worth a line.
    void answer(std::string_view frame);
    // The web server was asked for this.
    bool page(const runtime::HttpQuery& query);
    // Whether it is worth a line.
    bool add(const std::string& line);
    const std::string& last() const { return lines_.back().first; }
    std::string text(localworld::World& world) const;

    // For so long the world doesn't hear him, nor he the world.
    void leaveNetwork(double milliseconds);
    double backAt() const { return backAt_; }
    std::function<void()> onLeave;

    // The line of a picture, with the words that he had in front of him. His name, which is chance, isn't told.
    static std::string seen(const std::string& file, const std::vector<std::string>& words, const std::string& name);
    // What lines of messages begin with.
    static std::string nameOf(zantalia::MsgTag kind);
    // The way back from such a line, with that player for "me"; none when it is something else.
    static runtime::Ref<zantalia::Message> message(const std::string& line, int me);
    static bool isLeftOut(const std::string& line);
    static bool isForNobody(const std::string& name);  // no player sends it

private:
    std::string field(const std::string& name, const std::string& value) const;
    std::string fieldsOf(const zantalia::MessageBody& body) const;

    std::vector<std::pair<std::string, int>> lines_;  // and how often each came, one after the other
    std::optional<Known> before_;
    double backAt_ = 0;
    std::string first_, me_;  // players: with whom it began, and who speaks now
};
