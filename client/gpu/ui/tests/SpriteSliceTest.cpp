#include "client/gpu/ui/SpriteSlice.h"

#include <gtest/gtest.h>

#include "runtime/GpuStage.h"
#include "runtime/Painter.h"
#include "runtime/Stage.h"

namespace zantalia {
namespace {

using namespace runtime;

// 10 x 10 pixels: red grows to the right, green downwards, a step a pixel.
Ref<Texture> gradedTexture() {
    auto pixels = std::make_shared<Pixels>(10, 10);
    for (int y = 0; y < 10; ++y) {
        for (int x = 0; x < 10; ++x) pixels->row(y)[x] = 0xFF000000u | unsigned(x * 16 + 16) << 16 | (y * 16 + 16) << 8;
    }
    return make<Texture>(pixels);
}

// The column and row of the texture that show at a point, as "column,row", or "-".
class SliceView {
public:
    explicit SliceView(const Ref<DisplayObject>& object) {
        stage_->setGpuStage(gpu_);
        gpu_->addChild(object);
    }
    std::string at(int x, int y) {
        DrawList list;
        stage_->record(list);
        const Pixels shown = drawn(list, 100, 100);
        const std::uint32_t color = shown.row(y)[x];
        if (!(color >> 24)) return "-";
        return std::to_string((color >> 16 & 255) / 16 - 1) + "," + std::to_string((color >> 8 & 255) / 16 - 1);
    }

private:
    Ref<Stage> stage_ = make<Stage>(100, 100);
    Ref<GpuStage> gpu_ = make<GpuStage>(100, 100);
};

TEST(SpriteSlice, KeepsCornersAtAnySize) {
    auto panel = make<Slice9>(2, 2, 2, 2)->buildTextures(gradedTexture())->buildSprite(40, 30);
    SliceView view(panel);
    EXPECT_EQ(view.at(0, 0), "0,0");
    EXPECT_EQ(view.at(1, 29), "1,9");
    EXPECT_EQ(view.at(39, 1), "9,1");
    EXPECT_EQ(view.at(40, 10), "-");
    panel->setWidth(60);
    EXPECT_FALSE(panel->fValid());
    EXPECT_EQ(panel->width(), 60);
    EXPECT_EQ(view.at(58, 0), "8,0");
    EXPECT_TRUE(panel->fValid());
    panel->setWidth(60);
    EXPECT_TRUE(panel->fValid());
}

TEST(SpriteSlice, TilesAndFlipsABar) {
    auto textures = make<Slice3>(2, 4, true, 1, true)->buildTextures(gradedTexture());
    auto bar = textures->buildSprite(16, 10, true);
    SliceView view(bar);
    EXPECT_EQ(view.at(15, 5), "0,5");  // the start lies at the right
    EXPECT_EQ(view.at(0, 5), "9,5");
    EXPECT_EQ(view.at(13, 5), "2,5");
    EXPECT_EQ(view.at(9, 5), "2,5");  // the second tile
    EXPECT_EQ(view.at(4, 5), "3,5");  // the third, cut
    bar->setWidth(30);
    EXPECT_EQ(view.at(29, 5), "0,5");
}

}  // namespace
}  // namespace zantalia
