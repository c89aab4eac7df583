#include "client/assets/Night.h"

#include "client/boot/Kworld.h"
#include "client/ui/tests/UiTest.h"
#include "runtime/Clip.h"
#include "runtime/PixelTools.h"

namespace zantalia {
namespace {

using namespace runtime;

struct NightTest : UiTest {
    ~NightTest() override { Kworld::reset(); }

    static std::uint32_t drawn(const std::string& address, const std::string& color) {
        const std::string file = "<svg viewBox='0 0 9 9'><rect width='9' height='9' fill='" + color + "'/></svg>";
        Pixels pixels(9, 9);
        PixelTools::draw(pixels, *Night::movie(Movie::parse(file, address), address)->create());
        return pixels.row(4)[4] & 0xFFFFFF;
    }
};

TEST_F(NightTest, ChangesRoomsAndInterfaceAndNobodysClothes) {
    const struct {
        const char *address, *color;
        std::uint32_t here, sister;
    } drawings[] = {
        {"http://x/i/world/cafe/10-wall.svg", "#35245F", 0x35245F, 0x0C2A39},
        {"http://x/i/world/cafe/10-wall.svg", "#FFC547", 0xFFC547, 0xFFC547},
        {"http://x/i/world/cafe/10-wall.svg", "#FFB07C", 0xFFB07C, 0x154853},  // the sky in its window
        {"http://x/i/world/pier/10-sky.svg", "#FFB07C", 0xFFB07C, 0x154853},   // the sun has long set
        {"/data/art/ui/panel.svg", "#E2395F", 0xE2395F, 0xE2395F},
        {"/data/art/people/noor.svg", "#35245F", 0x35245F, 0x35245F},
        {"http://x/i/avatars/dress.svg", "#35245F", 0x35245F, 0x35245F},
        {"http://x/i/world/bakery/cakes/Star/Purple.svg", "#A27BE0", 0xA27BE0, 0xA27BE0},  // there are blue ones, too
    };
    for (const auto& one : drawings) EXPECT_EQ(drawn(one.address, one.color), one.here) << one.address;
    Kworld::set(Kworld::Dazmora);
    for (const auto& one : drawings) EXPECT_EQ(drawn(one.address, one.color), one.sister) << one.address << one.color;
}

}  // namespace
}  // namespace zantalia
