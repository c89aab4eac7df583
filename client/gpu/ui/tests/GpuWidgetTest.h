/*
 * Gives each widget test a stage with a GPU side, the shared textures loaded and an empty page on
 * the root. Input and drawing go through the helpers below, which act on that stage. The content
 * files are read from disk once and copied into each test, so a test may remove some without harm
 * to others.
 */
#pragma once
#include <filesystem>

#include "client/assets/tests/LoadTest.h"
#include "client/gallery/GpuPage.h"
#include "client/gpu/assets/ManifestTexture.h"
#include "client/gpu/assets/SpriteGpu.h"
#include "client/gpu/assets/TxShared.h"
#include "client/gpu/ui/Button.h"
#include "client/gpu/ui/Scrollbar.h"
#include "runtime/Files.h"
#include "runtime/GpuStage.h"

namespace zantalia {

using namespace runtime;

// The GPU side with its own textures. A unit of it is half a pixel of the window.
struct GpuWidgetTest : LoadTest {
    GpuWidgetTest() {
        files = sharedFiles();
        NamedValues paths;
        paths.set("image", at(""));
        Interface::init(paths);
        Scrollbar::initNative(false);
        Button::fTouchDisplay = false;
        stage->resize(1620, 1080);
        SpriteGpu::init();
        stage->gpuStage()->setViewPort({0, 0, 1620, 1080});
        ManifestTexture::init(at(""), "png", "qv", "en", "1080");
        ManifestTexture::load(nullptr, TxShared::manifest);
        // The textures must be in before widgets are made, since styles take sizes from them.
        load();
        page = make<GpuPage>();
        SpriteGpu::getInst({page, [this](SpriteGpu& root) { root.addChild(page); }});
    }
    // The root and the manifest are reached through statics and outlive the test, so both are
    // cleared of what it added.
    ~GpuWidgetTest() override {
        page->removeFromParent(true);
        ManifestTexture::reset();
    }
    static const std::map<std::string, std::string>& sharedFiles() {
        static const auto all = [] {
            const std::filesystem::path content = std::filesystem::path(Files::shippedFolder()) / "../content";
            std::map<std::string, std::string> found;
            for (const auto& file : std::filesystem::recursive_directory_iterator(content / "i/assets")) {
                if (file.is_directory()) continue;
                // Keyed by the path below the content folder, such as
                // "i/assets/fonts/verveine.json". A file that cannot be read counts as an empty
                // one.
                found[file.path().lexically_relative(content)] = Files::readAnywhere(file.path()).value_or("");
            }
            return found;
        }();
        return all;
    }

    void draw() {
        DrawList list;
        stage->record(list);
    }
    // In units of the GPU side.
    void move(double x, double y) { stage->gpuStage()->inputMoved(GpuStage::kPointer, {x / 2, y / 2}); }
    // Halved into pixels: 1100 goes in as 550. All three use the same pointer, so a release
    // belongs to the press before it.
    void press(double x, double y) { stage->gpuStage()->inputBegan(GpuStage::kPointer, {x / 2, y / 2}); }
    void release(double x, double y) { stage->gpuStage()->inputEnded(GpuStage::kPointer, {x / 2, y / 2}); }

    Ref<GpuPage> page;
};

}  // namespace zantalia
