#include "client/core/helpers/SystemLink.h"
#include "client/shell/tests/ShellFixture.h"
#include "runtime/PixelTools.h"
#include "runtime/Script.h"

namespace zantalia {
namespace {

struct AppearanceTest : ShellTest {
    void tap(const char* name) {  // not the figure's head
        stage->click(Script::find(*stage, name)->at);
        step(1500);
    }
    std::uint32_t colorOf(const char* choice) {  // in its middle
        Pixels picture(44, 44, 0);
        PixelTools::draw(picture, *labelled(*stage2d(), choice));
        return picture.row(22)[22];
    }
};

TEST_F(AppearanceTest, FacesToChooseAmongHaveHisSkin) {
    SystemLink::navigateTo("profile/appearance");
    step(5000);
    for (const char* skin : {"choice0", "choice9"}) {
        tap("skincolor");
        const std::uint32_t chosen = colorOf(skin);
        tap(skin);
        tap("head");
        EXPECT_EQ(colorOf("choice1"), chosen);
    }
}

}  // namespace
}  // namespace zantalia
