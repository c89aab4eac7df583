/*
 * Carries the request to show or hide a game, along with the game's name and download address,
 * both empty unless given.
 */
#pragma once
#include <string>

#include "runtime/Event.h"

namespace zantalia {

// A game room shows its game, or takes it away.
class GameWrapperEvent : public runtime::Event {
public:
    static constexpr char SHOW_GAME[] = "showGame";
    static constexpr char HIDE_GAME[] = "hideGame";

    explicit GameWrapperEvent(runtime::EventType type, std::string game = {}, std::string downloadURL = {})
        : Event(type), game_(std::move(game)), downloadURL_(std::move(downloadURL)) {}
    // A copy of the full type, so the texts survive when the event is passed on. It uses new
    // because make_unique couldn't reach the protected copy constructor.
    std::unique_ptr<Event> clone() const override { return std::unique_ptr<Event>(new GameWrapperEvent(*this)); }

    const std::string& getGame() const { return game_; }
    const std::string& getGameDownloadURL() const { return downloadURL_; }

protected:
    GameWrapperEvent(const GameWrapperEvent&) = default;

private:
    std::string game_, downloadURL_;
};

}  // namespace zantalia
