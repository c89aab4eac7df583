#include "client/shell/GoesOn.h"

#include "client/boot/Interface.h"
#include "client/boot/LaunchParameters.h"
#include "client/boot/TownMemory.h"
#include "client/core/PlayerReset.h"
#include "client/protocol/ClientSocket.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellWorld.h"
#include "runtime/Clock.h"
#include "runtime/System.h"

namespace zantalia {

using runtime::Json;

// What this program would leave before anybody has signed in.
static Json& lastWord() {
    static Json word;
    return word;
}

static Json wordOf(int player) { return Json::object({{"town", TownMemory::name("")}, {"player", player}}); }

void GoesOn::begin(const std::string& word) {
    lastWord() = word.empty() ? Json() : Json::parse(word);
    if (lastWord()["town"].text() != TownMemory::name("")) lastWord() = Json();
}

std::optional<int> GoesOn::player() {
    return lastWord().isObject() ? std::optional(int(lastWord()["player"].integer())) : std::nullopt;
}

std::optional<GoesOn::Last> GoesOn::take() {
    const Json word = std::exchange(lastWord(), Json());
    takeBack();
    const std::string room = word["room"].text();
    if (room.empty() || word["player"].integer() != Interface::userID()) return {};
    line = word["line"];
    const int owner = int(word["owner"].integer());
    constexpr double kNotLong = kHours;
    return Last{RoomRequest(room, {}, owner, 0, false, RoomDetails::fromJson(word["details"])),
                runtime::Clock::date() - double(word["left"].integer()) < kNotLong};
}

// Without the room while somebody looks: one that breaks the program would do so again and again.
static void leaveWord(bool fRoom) {
    const Shell* shell = LaunchParameters::current()->has("userID") ? ShellSingleton::shell() : nullptr;
    // Where a link leads, the next program goes, too.
    const bool fIn = shell && (shell->hasDoneStartAction() || !LaunchParameters::current()->has("open"));
    Json word = fIn ? wordOf(Interface::userID()) : lastWord();
    if (fIn && fRoom) {
        const RoomRequest room = shell->getWorld().roomToReturnTo();
        word.set("room", room.room());
        word.set("owner", room.useridOwner());
        word.set("details", room.details().toJson());
        word.set("left", runtime::Clock::date());
        word.set("line", GoesOn::line);
    }
    // Whoever has signed in elsewhere is there now.
    runtime::System::leaveWord(word.isObject() && !ClientSocket::fBlockConnect ? word.write() : "");
}

void GoesOn::putAside() { leaveWord(true); }
void GoesOn::takeBack() {
    line = Json();
    leaveWord(false);
}

static const PlayerReset::Entry kSignedOut([] { lastWord() = wordOf(0); });

}  // namespace zantalia
