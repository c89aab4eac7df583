#pragma once
#include <optional>
#include <string>
#include <vector>

#include "evening/Day.h"
#include "evening/Sight.h"

// Opens each screen of a walk in a program that has something behind it, and in another one that has not, and tells
// what differs. Differs.def says what is meant to.
class Compare {
public:
    enum class By {
        Size,    // the window had another one before
        Words,   // they are longer
        Player,  // somebody else played before
        Days,    // three have gone by
    };
    // "words", "player", "days", or the window's size: "844x390".
    static std::optional<By> byName(const std::string& name);
    // With `screens`, only these are compared.
    Compare(const Day::Settings& settings, std::int64_t date, const std::string& by, std::vector<std::string> screens);
    ~Compare();

    // `command` does it again for the screen that is written behind it.
    int countFaults(const std::string& command) const;

private:
    // Each in a process of its own. They say what they saw: the date on which the second one begins, and all screens.
    std::string playUsed() const;
    std::string playNew(std::int64_t date) const;
    // What the first one leaves on the device is there for the second.
    void handOver(Day& day) const;
    std::string seeAll(Day& day, std::int64_t date, const char* whose) const;
    std::string pictureOf(const std::string& screen, const char* whose) const;
    std::vector<std::string> differences(const std::string& screen, const Sight& is, const Sight& should) const;

    const By by_;
    Day::Settings used_, new_;
    const std::int64_t date_;
    const std::vector<std::string> screens_;
};
