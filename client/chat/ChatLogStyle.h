#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "client/core/helpers/Kenum.h"

namespace zantalia {

// The kinds of chat log that a room may ask for by name.
class KchatlogType : public Kenum {
public:
    using Kenum::Kenum;
    static const KchatlogType Normal, FullScreen, Small, HidePlayers, Slots, VideoPoker, VideoPokerGpu, Solitaire,
        Bingo, BingoGpu, TumblegatePokerGpu, DailyFantasyGpu;
    std::string value() const { return text(); }
};

// How the chat log is laid out in a room.
class ChatLogStyle {
public:
    static const ChatLogStyle STYLE_NORMAL, STYLE_FULL_SCREEN, STYLE_SMALL, STYLE_HIDE_PLAYERS, STYLE_SLOTS,
        STYLE_VIDEO_POKER, STYLE_VIDEO_POKER_GPU, STYLE_SOLITAIRE, STYLE_BINGO, STYLE_BINGO_GPU,
        STYLE_TUMBLEGATE_POKER_GPU, STYLE_DAILY_FANTASY_GPU;
    static const ChatLogStyle& STYLE_DEFAULT;
    static const ChatLogStyle& fromName(std::string_view name);  // the normal one for an unknown name

    std::string name() const { return type_.value(); }
    const bool showPlayers, wideView, canResizeWidth, canResizeHeight;
    const bool hasPlayerStrip;  // a casino game, which hides the room

    static constexpr std::uint32_t colorPlayersListbox = 0x0A1B26, colorPlayersBackground = 0x1C7CB8,
                                   colorPlayersTopbar = 0x000000, colorChatLog = 0x1C7CB8;
    static constexpr int colorPlayer = -1;  // each in his own
    double alphaBackground() const { return this == &STYLE_FULL_SCREEN ? 1 : 0.7; }

private:
    constexpr ChatLogStyle(const KchatlogType& type, bool showPlayers, bool wideView, bool canResizeWidth,
                           bool canResizeHeight, bool hasPlayerStrip = false)
        : showPlayers(showPlayers),
          wideView(wideView),
          canResizeWidth(canResizeWidth),
          canResizeHeight(canResizeHeight),
          hasPlayerStrip(hasPlayerStrip),
          type_(type) {}
    const KchatlogType& type_;
};

}  // namespace zantalia
