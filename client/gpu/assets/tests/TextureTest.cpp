#include "client/assets/tests/LoadTest.h"
#include "client/gpu/assets/Armature.h"
#include "client/gpu/assets/Atlas.h"
#include "client/gpu/assets/ManifestTexture.h"
#include "client/gpu/assets/SpriteGpu.h"
#include "client/gpu/assets/TxShared.h"
#include "client/gpu/assets/Txman.h"
#include "runtime/Codec.h"
#include "runtime/Files.h"
#include "runtime/Json.h"

namespace zantalia {
namespace {

using namespace runtime;

struct TextureTest : LoadTest {
    struct Owner : Shared, Autocleaner, Disposable {
        explicit Owner(Autocleaner* parent = nullptr) : scope(make<Autoclean>(parent, this)) {}
        ~Owner() override { dispose(); }
        Autoclean* autoclean() override { return scope.get(); }
        void dispose() override {
            if (Ref<Autoclean> mine = std::exchange(scope, nullptr)) mine->dispose(this);
        }
        Ref<Autoclean> scope;
    };
    static constexpr char kFolder[] = "i/assets/textures/png/qv/en/";

    TextureTest() { useProduct("qv"); }
    ~TextureTest() override {
        owner = nullptr;
        ManifestTexture::reset();
        Atlas::reset();
    }
    void useProduct(const char* product) { ManifestTexture::init(at(""), "png", product, "en", "1080"); }
    void addManifest(const std::string& name, const std::string& json) {
        files[std::string(kFolder) + "2160/" + name + ".json"] = json;
    }
    // Textures of the usual product and language.
    static std::string list(const std::string& textures) {
        return "{\"textures\":[{\"qv\":[{\"en\":[" + textures + "]}]}]}";
    }
    void loadManifest(const std::string& name, int& count) {
        ManifestTexture::load(owner.get(), name, {owner, [&count] { ++count; }});
    }

    Ref<Owner> owner = make<Owner>();
    int count = 0;
};

TEST_F(TextureTest, TheListThatWasAskedForLastWins) {
    addManifest("a", list(R"({"name":"x/one","width":100,"height":40,"sourceScale":1080},
                             {"name":"x/two","width":10,"height":10,"format":"lossy"})"));
    addManifest("b", list(R"({"name":"x/one","width":7,"height":7})"));
    loadManifest("a", count);
    EXPECT_THROW(ManifestTexture::getWidth("x/one"), std::runtime_error);
    load();
    EXPECT_EQ(count, 1);
    EXPECT_EQ(ManifestTexture::getWidth("x/one"), 200);
    EXPECT_EQ(ManifestTexture::getManifest("x/two").entry->url, at("i/assets/textures/jpg/qv/en/1080/x/two.jpg"));
    loadManifest("b", count);
    load();
    EXPECT_EQ(ManifestTexture::getWidth("x/one"), 7);
    loadManifest("a", count);
    EXPECT_EQ(count, 2);  // never at once
    tick();
    EXPECT_EQ(count, 3);
    EXPECT_EQ(ManifestTexture::getWidth("x/one"), 200);
    ManifestTexture::unload("a");
    EXPECT_FALSE(ManifestTexture::fTxnameInLoadedManifest("x/two"));
}

TEST_F(TextureTest, AMissingOrBrokenListIsEmpty) {
    addManifest("broken", "{");
    ManifestTexture::loadBatch(owner.get(), {"none", "broken"}, {owner, [this] { ++count; }});
    ManifestTexture::loadBatch(owner.get(), {}, {owner, [this] { ++count; }});
    load();
    EXPECT_EQ(count, 2);
    EXPECT_FALSE(ManifestTexture::fTxnameInLoadedManifest("x/one"));
}

TEST_F(TextureTest, EditionsReplaceTextures) {
    useProduct("pb");
    addManifest("a", R"({"textures":[{"qv":[{"en":[{"name":"x/one","width":1,"height":1}]}]},
                                     {"pb":[{"en":[{"name":"x/one","width":2,"height":2}]}]}]})");
    loadManifest("a", count);
    load();
    EXPECT_EQ(ManifestTexture::getWidth("x/one"), 2);
    EXPECT_EQ(ManifestTexture::getManifest("x/one").entry->url, at("i/assets/textures/png/pb/en/1080/x/one.png"));
}

TEST_F(TextureTest, ManagersShareFilesAndGiveThemBack) {
    addManifest("a", list(R"({"name":"x/one","width":40,"height":20},{"name":"x/none","width":4,"height":4})"));
    files[std::string(kFolder) + "1080/x/one.png"] = png(20);
    loadManifest("a", count);
    load();
    asked.clear();
    auto txman = make<Txman>(*owner);
    Ref<ImageX> image = txman->createImage("x/one"), other = txman->createImage("x/one", 80),
                missing = txman->createImage("x/none");
    EXPECT_EQ(image->width(), 40);
    EXPECT_EQ(other->width(), 80);
    EXPECT_EQ(CacheTexture::ctextureMaster(), 2);
    EXPECT_TRUE(txman->fLoadingAssets());
    txman->waitForAssetsToLoad({owner, [this] { ++count; }});
    EXPECT_EQ(count, 1);
    load();
    EXPECT_EQ(count, 2);  // the missing one does not hold it up
    EXPECT_EQ(asked.size(), 2u);
    EXPECT_EQ(image->texture()->pixels()->width(), 20);

    txman->destroy(image->texture().get());
    txman->destroy(image->texture().get());
    EXPECT_TRUE(log.has("Cannot find texture that we are trying to destroy."));
    image = other = missing = nullptr;
    EXPECT_EQ(CacheTexture::ctextureMaster(), 2);
    owner = nullptr;
    EXPECT_EQ(CacheTexture::ctextureMaster(), 0);
    EXPECT_TRUE(Txman::rgtxmanInUse().empty());
}

TEST_F(TextureTest, WaitsLookThroughTheOwnersBelow) {
    delay = 200;
    auto txman = make<Txman>(*owner);
    auto below = make<Owner>(owner.get());
    auto deep = make<Txman>(*below), sibling = make<Txman>(*owner);
    std::string heard;
    const auto hear = [&](const char* word) { return Txman::Function(owner, [&heard, word] { heard += word; }); };
    sibling->createFromPng(at("a.png"), 4, 4, Kloadfail::Silent);
    txman->waitForAssetsToLoad(hear("own "));
    txman->waitForChildrenToLoad(hear("children "));
    txman->waitForChildrenAndSiblingsToLoad(hear("all "));
    step(100);
    EXPECT_EQ(heard, "own children ");
    step(300);
    EXPECT_EQ(heard, "own children all ");
    deep->createFromPng(at("b.png"), 4, 4, Kloadfail::Silent);
    txman->waitForChildrenToLoad(hear("again "));
    step(100);
    EXPECT_EQ(heard, "own children all ");
    step(300);
    EXPECT_EQ(heard, "own children all again ");
}

TEST_F(TextureTest, MoviesAndFadesBecomePictures) {
    files["m.svg"] = "<svg viewBox='0 0 10 10'><rect width='10' height='10' fill='#35D0C5'/></svg>";
    auto txman = make<Txman>(*owner);
    Ref<ImageX> image = txman->createImageFromMovie(at("m.svg"), 300, 150, true);
    EXPECT_EQ(image->width(), 512);
    EXPECT_EQ(image->height(), 256);
    const Ref<Cancellable> fade = image->fadeInUponLoad(owner.get(), 100);
    EXPECT_EQ(image->fadeInUponLoad(owner.get(), 100).get(), fade.get());
    EXPECT_EQ(image->alpha(), 0);
    load(400);
    EXPECT_EQ(image->alpha(), 1);
    const PixelsPtr pixels = image->texture()->pixels();
    ASSERT_TRUE(pixels);
    EXPECT_EQ(pixels->width(), 256);
    EXPECT_EQ(pixels->row(64)[128], 0xFF35D0C5);
}

TEST_F(TextureTest, AtlasesServeAllManagers) {
    const std::string folder = std::string(kFolder) + "1080/";
    addManifest("a", R"({"textures":[{"qv":[{"en":[{"name":"x/one","width":40,"height":20}]}]}],
        "atlases":[{"qv":[{"en":[{"1080":[{"x\\all":[{"path":"x/page0","width":64,"height":32},
                                                    {"path":"x/page1","width":8,"height":8}]}]}]}]}]})");
    files[folder + "x/page0.xml"] = "<a><SubTexture name='qv/en/x/one' x='10' y='2' width='20' height='10'/></a>";
    files[folder + "x/page0.png"] = png(64);
    loadManifest("a", count);
    load();
    EXPECT_EQ(count, 1);
    auto user = make<Txman>(*owner), other = make<Txman>(*owner);
    user->useAtlas("x/all");
    auto texture = other->create("x/one");
    EXPECT_EQ(texture->cut().region, (Rect{20, 4, 40, 20}));
    EXPECT_TRUE(texture->master().url().ends_with("x/page0.png"));
    user->releaseAtlas("x/all");
    EXPECT_TRUE(other->create("x/one")->master().url().ends_with("x/one.png"));
    user->releaseAtlas("x/all");
    EXPECT_TRUE(log.has("Cannot find a use of atlas: x/all"));
}

// A JSON value as animations' files have it, without back references.
std::string amf(const Json& value) {
    const auto text = [](const std::string& t) { return std::string(1, char(t.size() << 1 | 1)) + t; };
    if (value.isText()) return "\x06" + text(value.text());
    if (value.isNumber()) return {4, char(value.integer())};
    if (value.isList()) {
        std::string all = {9, char(value.size() << 1 | 1), 1};
        for (const Json& item : value) all += amf(item);
        return all;
    }
    std::string all = "\x0A\x0B\x01";
    for (const Json::Member& member : value.members()) all += text(member.name) + amf(member.value);
    return all + "\x01";
}

std::string packed(const char* json) {
    const std::string block = deflate(amf(Json::parse(json)));
    return block + std::string{0, 0, char(block.size() >> 8), char(block.size())};
}

TEST_F(TextureTest, AnimationsAreFiguresOfPieces) {
    addManifest("a", list(R"({"name":"x/animations/cat","width":64,"height":64},
                             {"name":"x/animations/dog","width":64,"height":64})"));
    const std::string folder = std::string(kFolder) + "1080/x/animations/";
    files[folder + "cat.dat"] =
        "head" + packed(R"({"pieces":[{"name":"tail","x":4,"y":0,"width":20,"height":10}]})") +
        packed(R"({"name":"cat","armatures":[{"name":"sitting",
                                    "bones":[{"name":"body","x":50,"y":10},{"name":"hip","parent":"body","rotation":90}],
                                    "slots":[{"name":"tail","bone":"hip","piece":"tail","x":10}]}]})");
    files[folder + "dog.dat"] = "broken";
    loadManifest("a", count);
    load();
    ASSERT_EQ(count, 1);
    auto txman = make<Txman>(*owner);
    const Ref<Armature> cat = txman->buildArmature("x/animations/cat", "sitting");
    ASSERT_TRUE(cat);
    const Rect tail = cat->slot("tail")->bounds(cat.get());
    EXPECT_NEAR(tail.x, 45, 1e-9);
    EXPECT_NEAR(tail.y, 10, 1e-9);
    EXPECT_NEAR(tail.height, 20, 1e-9);
    txman->buildArmature("x/animations/cat");
    EXPECT_EQ(txman->rgtextureCreated().size(), 1u);
    EXPECT_FALSE(txman->buildArmature("x/animations/dog"));
}

// What the program calls by name is there, with a picture of half its size.
TEST_F(TextureTest, EveryNameHasItsTexture) {
    const std::string content = Files::shippedFolder() + "/../content/";
    for (const char* manifest : {TxShared::manifest, TxBrackwell::manifest}) {
        addManifest(manifest, Files::readAnywhere(content + kFolder + "2160/" + manifest + ".json").value_or(""));
        loadManifest(manifest, count);
    }
    load();
    for (const char* manifest : {TxShared::manifest, TxBrackwell::manifest}) {
        const Json all = Json::parse(files[std::string(kFolder) + "2160/" + manifest + ".json"]);
        for (const Json& texture : all["textures"][0]["qv"][0]["en"]) {
            const auto found = ManifestTexture::getManifest(texture["name"].text());
            const auto file = Files::readAnywhere(content + found.entry->url.substr(at("").size()));
            ASSERT_TRUE(file) << found.txname;
            EXPECT_NEAR(pictureSize(*file)->width, found.entry->width / 2, 0.6) << found.txname;
        }
    }
}

TEST_F(TextureTest, TheGpuStageCoversTheLetterboxedOne) {
    SpriteGpu::getInst({owner, [this] { ++count; }});
    EXPECT_EQ(count, 0);
    SpriteGpu::init();
    SpriteGpu::init();
    EXPECT_EQ(count, 1);
    const std::pair<Point, Rect> windows[] = {{{1280, 800}, {38, 0, 1203, 800}}, {{2048, 1536}, {0, 87, 2048, 1361}}};
    for (const auto& [window, viewPort] : windows) {
        stage->resize(window.x, window.y);
        EXPECT_EQ(stage->gpuStage()->viewPort(), viewPort);
    }
    SpriteStage2d::lift(100);  // a phone is turned while somebody writes
    stage->resize(1280, 800);
    EXPECT_EQ(stage->gpuStage()->viewPort(), windows[0].second);
    SpriteStage2d::lift(0);
    struct Moving : Shared, Updatable {
        void update(double elapsed) override { total += elapsed; }
        double total = 0;
    };
    auto one = make<Moving>(), two = make<Moving>();
    for (const auto& moving : {one, two, one}) UpdateManager::register_(*moving);
    step(1000);
    UpdateManager::unregister(*one);
    two = nullptr;
    step(1000);
    EXPECT_NEAR(one->total, 1, 0.02);
    SpriteGpu::reset();
}

}  // namespace
}  // namespace zantalia
