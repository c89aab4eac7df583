#include "evening/Lose.h"

#include <algorithm>
#include <sstream>

#include "client/core/localization/LString.h"
#include "client/protocol/ServerRequest.h"
#include "evening/Copies.h"
#include "evening/Two.h"
#include "runtime/Inspector.h"
#include "runtime/Loop.h"
#include "runtime/painter/Workers.h"

static bool isToldIn(const std::string& tree) {
    constexpr const char* kTellings[] = {
        "wait.lost",
        "boot.error.connection",
        "shell.connection.refused",
        "shell.connection.unheard",
        "paymentchoice.checkout_error.unknown",
        "paymentchoice.checkout_error.ask",
        "paymentchoice.checkout_error.unreached",
        "slotmachine.noanswer",
        "upload.error_generic",
        "profile.album.fbtherewasaproblem",
        "profile.friends.dialog.import_addresses.message.problem",
        "store.buy_error.message_bad_connection"};
    return std::ranges::any_of(kTellings, [&tree](const char* key) {
        const std::string words = zantalia::LS(key).toString();
        return tree.find(words.substr(0, words.find('{'))) != std::string::npos;
    });
}

// Of the player himself the world remembers when he did things, and he was away for a while.
static std::string withoutTimes(const std::string& remembered) {
    std::istringstream lines(remembered);
    std::string text;
    for (std::string line; std::getline(lines, line);) text += line.starts_with("~ ") ? "" : line + "\n";
    return text;
}

bool isTold(const Day& day) {
    return isToldIn(runtime::Inspector::text("tree")) ||
           std::ranges::any_of(day.companions(), [](const auto& one) { return isToldIn(one.second->text("tree")); });
}

void Telling::look() {
    constexpr int kLooks = 300;  // while he waits for the line, and a little longer
    if (!fTold_ && ++looks_ <= kLooks) fTold_ = isTold(day_);
}

bool playLosing(const Day::Settings& settings, std::int64_t date, const std::string& script, int every, Lost lost) {
    runtime::Workers::stayAlone();
    Day day(settings, date);
    Copies copies(
        day, settings.folder, script, every, lost == Lost::Deeds ? "unheard" : "without the answer to question");
    if (lost != Lost::Questions) {
        day.fUnheard = lost == Lost::Deeds;
        // Who breaks the connection himself waits for that.
        day.losesAnswer = [&copies](const std::string& deed) {
            return deed.find(" Text=/drop") == deed.npos && copies.begin(deed);
        };
    } else {
        zantalia::beforeQuestion = [&](const std::string& type) {
            // What was sent before it is heard, and answered.
            if (day.isConnected(type) && copies.begin("question"))
                runtime::Loop::get().post([&day, type] { day.breakConnection(type); });
        };
    }
    Telling telling(day);
    const std::string fault = day.play(script, [&](int) {
        if (lost != Lost::Questions && copies.isCopy()) telling.look();
    });
    zantalia::beforeQuestion = nullptr;
    const std::string ending = lost == Lost::Deeds ? withoutTimes(day.remembered()) : day.belongings();
    if (copies.isCopy()) {
        const bool fExcused = fault.empty() ? lost == Lost::Deeds && telling.fTold() : telling.fTold() || isTold(day);
        fExcused ? copies.endAnyhow() : copies.end(fault, ending);
    }
    if (!fault.empty()) std::fprintf(stderr, "%s\n", fault.c_str());
    return copies.allEndAs(ending) && fault.empty();
}
