#include "client/account/center/SMessengerAccountCenter.h"
#include "client/model/Pcache.h"
#include "client/shell/tests/ShellFixture.h"

namespace zantalia {
namespace {

using UserSettingsTest = ShellTest;

// Said as the account's page says it, kept by the world, and read from what that tells.
TEST_F(UserSettingsTest, EachComesBackAsItWasChosenAndChangesNoOther) {
    const auto messenger = make<SMessengerAccountCenter>();
    const auto allChosen = [] {
        std::map<int, int> values;
        for (const Setting& one : Setting::rows) {
            values[one.permission] = Pcache::playerMe()->right(one.permission);
        }
        return values;
    };
    for (const Setting& one : Setting::rows) {
        const bool fYesNo = one.kind == Setting::YesNo || one.kind == Setting::UnlessNo;
        const std::vector<int> levels{Player::kAccessNone, Player::kAccessFriends}, answers{one.yes, one.no, one.yes};
        for (int choice : fYesNo ? answers : levels) {
            auto expected = allChosen();
            if (one.kind != Setting::Fixed) expected[one.permission] = choice;
            messenger->sendSetUserRight(one.permission, choice);
            step(500);
            EXPECT_EQ(allChosen(), expected) << one.permission;
            if (fYesNo) EXPECT_EQ(Pcache::playerMe()->isOn(one.permission), choice == one.yes) << one.permission;
        }
    }
}

}  // namespace
}  // namespace zantalia
