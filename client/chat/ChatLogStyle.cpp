/*
 * Fixed tables of the layouts that the chat log can have, and the search for one by name. Each
 * style refers to a KchatlogType for its name and adds five switches. Because of constinit the
 * types and styles are ready before any initialisation that runs code, so other static objects can
 * use them in whatever order they are built. fromName() hands out the constant itself and not a
 * copy.
 */
#include "client/chat/ChatLogStyle.h"

namespace zantalia {

// These texts are what fromName() compares with, so changing one changes the name by which a style
// is found.
constinit const KchatlogType KchatlogType::Normal{"Normal"};
constinit const KchatlogType KchatlogType::FullScreen{"FullScreen"};
constinit const KchatlogType KchatlogType::Small{"Small"};
constinit const KchatlogType KchatlogType::HidePlayers{"HidePlayers"};
constinit const KchatlogType KchatlogType::Slots{"Slots"};
constinit const KchatlogType KchatlogType::VideoPoker{"VideoPoker"};
constinit const KchatlogType KchatlogType::VideoPokerGpu{"VideoPokerGpu"};
constinit const KchatlogType KchatlogType::Solitaire{"Solitaire"};
constinit const KchatlogType KchatlogType::Bingo{"Bingo"};
constinit const KchatlogType KchatlogType::BingoGpu{"BingoGpu"};
constinit const KchatlogType KchatlogType::TumblegatePokerGpu{"TumblegatePokerGpu"};
constinit const KchatlogType KchatlogType::DailyFantasyGpu{"DailyFantasyGpu"};

// players, wide, width and height can be changed, a strip of players
using Style = ChatLogStyle;
constinit const Style Style::STYLE_NORMAL{KchatlogType::Normal, true, false, true, true};
// The only wide style and the only one of fixed height. alphaBackground() knows it by its address,
// so a copy would get 0.7 instead of 1.
constinit const Style Style::STYLE_FULL_SCREEN{KchatlogType::FullScreen, true, true, false, false};
constinit const Style Style::STYLE_SMALL{KchatlogType::Small, false, false, false, true};
constinit const Style Style::STYLE_HIDE_PLAYERS{KchatlogType::HidePlayers, false, false, true, true};
// From here on the last switch is given; the four styles above leave it at false. These eight
// differ only in their names.
constinit const Style Style::STYLE_SLOTS{KchatlogType::Slots, true, false, true, true, true};
constinit const Style Style::STYLE_VIDEO_POKER{KchatlogType::VideoPoker, true, false, true, true, true};
constinit const Style Style::STYLE_VIDEO_POKER_GPU{KchatlogType::VideoPokerGpu, true, false, true, true, true};
constinit const Style Style::STYLE_SOLITAIRE{KchatlogType::Solitaire, true, false, true, true, true};
constinit const Style Style::STYLE_BINGO{KchatlogType::Bingo, true, false, true, true, true};
constinit const Style Style::STYLE_BINGO_GPU{KchatlogType::BingoGpu, true, false, true, true, true};
constinit const Style Style::STYLE_TUMBLEGATE_POKER_GPU{
    KchatlogType::TumblegatePokerGpu, true, false, true, true, true};
constinit const Style Style::STYLE_DAILY_FANTASY_GPU{KchatlogType::DailyFantasyGpu, true, false, true, true, true};
const Style& Style::STYLE_DEFAULT = STYLE_NORMAL;

const ChatLogStyle& ChatLogStyle::fromName(std::string_view name) {
    // A new style has to be listed here as well, otherwise its name yields the default. Case
    // counts: "slots" doesn't find "Slots".
    for (const ChatLogStyle* style :
         {&STYLE_NORMAL, &STYLE_FULL_SCREEN, &STYLE_SMALL, &STYLE_HIDE_PLAYERS, &STYLE_SLOTS, &STYLE_VIDEO_POKER,
          &STYLE_VIDEO_POKER_GPU, &STYLE_SOLITAIRE, &STYLE_BINGO, &STYLE_BINGO_GPU, &STYLE_TUMBLEGATE_POKER_GPU,
          &STYLE_DAILY_FANTASY_GPU}) {
        if (style->name() == name) return *style;
    }
    return STYLE_DEFAULT;
}

}  // namespace zantalia
