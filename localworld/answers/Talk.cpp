// Room chat, whispers and group lines, and words that nobody wants to read.
#include "localworld/answers/Talk.h"

#include "client/core/text/HelperString.h"
#include "client/model/RoomMessages.h"
#include "localworld/Inhabitants.h"
#include "localworld/Relations.h"
#include "localworld/Texts.h"
#include "localworld/Words.h"
#include "localworld/World.h"
#include "localworld/answers/Friends.h"
#include "runtime/Clock.h"

namespace localworld {

std::string lineOf(const World& world, std::string text) {
    text = upTo(zantalia::kLongestLine, text);
    std::ranges::replace_if(text, [](char c) { return c == '\r' || c == '\n'; }, ' ');  // or it shows as another's line
    return text.find_first_not_of(" \t\r\n") == text.npos ? "" : world.words().starred(text);
}

// What a setting refuses is said as the program says it of letters.
void tellRefused(World& world, int from, int to, Kserror why) {
    const Account *writer = world.account(from), *other = world.account(to);
    if (!writer || !other) return;
    const auto hears = [](const Account& one) { return one.right(Setting::kPermissionChatLevel) >= Account::kFriends; };
    tellUnheard(
        world, from,
        why == Kserror::Blocked ? "shell.blocked"
        : !hears(*writer)       ? "profile.send_com_settings"
        : !hears(*other)        ? "profile.send_nobody"
                                : "profile.send_friends_only",
        world.nameOf(*other));
}

void tellAsksNoMore(World& world, int user, int asker) {
    if (const Account* other = world.account(asker))
        tellUnheard(world, user, "talk.asks_no_more", world.nameOf(*other));
}

namespace {

using zantalia::WhisperChat;

void whisper(World& world, Connection& by, const Question<WhisperChat>& asked) {
    const Person& from = *by.person();
    const int to = asked.userid;
    const std::string text = lineOf(world, asked.text);
    Person* listener = world.person(to);
    const Account* wanted = world.account(to);
    if (text.empty() || !wanted) return;
    if (const Kserror refused = mayReach(world, from.id(), to, Way::Talk); !refused.fSuccess()) {
        return tellRefused(world, from.id(), to, refused);
    }
    const bool fHelp = asked.fHelp && isHelping(world, from.id(), to);  // or anybody could say that he is a helper
    const Ref<Message> line = messageWith(
        MsgTag::kTagMessageWhisperChat, WhisperChat{.userid = from.id(), .to = to, .text = text, .fHelp = fHelp});
    // The one who whispers sees it in his own log.
    world.tell(from.id(), *line);
    if (!listener) return tellUnheard(world, from.id(), "talk.gone", world.nameOf(*wanted));
    if (to == from.id()) return;
    world.did(*by.person(), "whisper(" + std::to_string(to) + ")");
    if (listener->room() == from.room()) world.did(*by.person(), "greet()");
    if (listener->fPlayer) {
        world.tell(to, *line);
    } else {
        world.inhabitants().whispered(*listener, from, text);
    }
}

// Before something typed goes to others: the program shows what to change.
void checkWords(World& world, Connection& by, const Question<CleanTextWish>& asked) {
    const std::string text = asked.text;
    by.answer(asked, CleanTextReply{world.words().marked(text), world.words().markedForAll(text)});
}

}  // namespace

static const World::Entry kTalkAnswers([](World& world) {
    world.on(MsgTag::kTagMessageCleanText, &checkWords);
    world.on(MsgTag::kTagMessageChat, [&world](Connection& by, const Question<zantalia::RoomChat>& asked) {
        constexpr double kAnswered = 30000;
        const std::string text = lineOf(world, asked.text);
        if (text.empty() || world.obey(by, text)) return;
        by.person()->chat(text, asked.format.substr(0, 100));
        const int inhabitant = world.inhabitants().heard(*by.person(), text);
        if (inhabitant) talkedWith(world, inhabitant, *by.person());
        by.person()->talksUntil = runtime::Clock::now() + kAnswered;
        std::string said = text;
        for (char& c : said) c = char(std::tolower(std::uint8_t(c)));
        world.did(*by.person(), "say(" + said + ")");
        world.did(*by.person(), "greet()");
    });
    world.on(MsgTag::kTagMessageWhisperChat, &whisper);
});

}  // namespace localworld
