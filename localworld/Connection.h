#pragma once
#include <deque>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "localworld/messages.h"

namespace localworld {

using runtime::Ref;
class Person;
class World;

// A message as it travels: one text.
std::string frameOf(const Message& message);
// None for a text that no program of ours sends.
Ref<Message> messageOf(std::string_view frame);

// One game connection, from the world's side.
class Connection : public runtime::Shared {
public:
    // What is told unasked; to a program, as its message of that number.
    struct News {
        std::string frame;
        std::int64_t number = 0, program = 0;
        double at = 0;
        bool fUnseen = false;  // it came to an empty chair
        bool fRead = false;    // most likely: only that program knows
    };
    // The way to the program. Nothing more comes after `close`.
    struct Line {
        std::function<void(std::string_view frame)> send;
        std::function<void()> close;
        std::string from = {};  // the address of the other machine; empty for this one
    };
    Connection(World& world, Line line) : from(line.from), world_(world), line_(std::move(line)) {}

    const std::string from;

    // What the other side sent, as it came. Whoever sends nonsense loses the connection.
    void received(std::string_view frame);
    // The other side has gone.
    void closed();

    void send(const Message& message);
    void sendFrame(std::string_view frame, bool fNews = true);
    // A message of the same kind that goes back to the part of the program that asked.
    Ref<Message> reply(const Message& asked) const;
    // Sends that, with a record that names its fields.
    template <class Record = zantalia::Nothing>
    void answer(const Message& asked, const Record& record = {}) {
        send(*messageWith(asked.getTag(), record, asked.getSender()));
    }
    // Tells the player why, and closes: he is gone at once. Without a reason it is as if the line broke.
    void end(const std::string& reason);

    bool isOpen() const { return bool(line_.send); }
    // Whom it speaks for; none until the handshake. While his line is broken it still does, and what he is told waits.
    Person* person() const { return person_; }
    bool isTown() const { return fTown_; }

private:
    friend class World;
    void remember(const std::string& news);
    std::vector<News> news() const;

    World& world_;
    Line line_;
    Person* person_ = nullptr;
    bool fTown_ = false;
    std::int64_t program_ = 0;  // the same for all connections of one running program
    double heard_ = 0, welcomed_ = 0;
    std::optional<int> lastBefore_;  // the last message that came from this program on the connection before
    // Messages are counted, on all connections of a program. How many have arrived it says when it is back; until then
    // one may guess: those that went out before the last sign of it, or half a second before the line closed.
    std::int64_t sent_ = 0, arrived_ = 0, forgotten_ = 0;
    std::deque<News> news_;  // also since the line broke
    std::size_t newsBytes_ = 0;
};

}  // namespace localworld
