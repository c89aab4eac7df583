#include <gtest/gtest.h>

#include "client/model/Player.h"
#include "client/shopping/special/Rsr.h"

namespace zantalia {
namespace {

// 2026-12-25 was a Friday; the schedule's clock.
Date at(int day, int hours, int minutes) {
    constexpr Date kFriday = 20812;  // days since 1970
    return (kFriday + day) * kDays + hours * kHours + minutes * kMinutes;
}

std::string stateAt(const std::string& rules, Date now, bool fMember = false) {
    const auto player = runtime::make<Player>(1);
    player->isMember = fMember;
    std::string text;
    for (const auto& mys : Rsr::parse(runtime::Xml::parse(rules)).generateResults(now, *player)) {
        const char* state = mys->kmys == Kmys::ForSale ? "sold" : mys->kmys == Kmys::SoldOut ? "gone" : "soon";
        text += std::to_string(mys->itemid) + " " + state + " " + std::to_string(mys->dminute) + ";";
    }
    return text;
}

TEST(MysterySchedule, RulesOpenAndClose) {
    const std::string friday = R"(<s><restrict day="Friday"><id>5</id></restrict></s>)",
                      morning = R"(<s timeStart="09:00:00" timeEnd="10:00:00"><id>5</id></s>)",
                      cycle = R"(<s freqVisible="30" freqInvisible="90"><id>5</id></s>)";
    struct Case {
        std::string rules;
        Date now;
        const char* state;
    };
    const Case cases[] = {
        {"<s><id>500</id><id>510-511</id></s>", at(0, 5, 0),
         "500 sold 2147483647;510 sold 2147483647;511 sold 2147483647;"},
        {friday, at(0, 23, 50), "5 sold 10;"},
        {friday, at(1, 0, 0), "5 gone -5;"},
        {friday, at(-1, 23, 29), ""},
        {friday, at(-1, 23, 30), "5 soon 30;"},
        {morning, at(0, 9, 0), "5 sold 60;"},
        {morning, at(0, 10, 12), "5 gone -15;"},
        {morning, at(0, 10, 31), ""},
        {cycle, at(0, 0, 40), "5 gone -15;"},
        {cycle, at(0, 1, 45), "5 soon 15;"},
        {R"(<s dateEnd="nonsense"><id>5</id></s>)", at(0, 1, 0), ""},
        {R"(<s resident="TRUE"><restrict><id>5</id></restrict></s>)", at(0, 1, 0), ""},
        {R"(<s><restrict date="12/25/2026"><id>5</id></restrict></s>)", at(0, 23, 0), "5 sold 60;"},
    };
    for (const Case& one : cases) EXPECT_EQ(stateAt(one.rules, one.now), one.state) << one.rules << " " << one.now;
    EXPECT_EQ(stateAt(R"(<s resident="true"><id>5</id></s>)", at(0, 1, 0), true), "5 sold 2147483647;");
}

}  // namespace
}  // namespace zantalia
