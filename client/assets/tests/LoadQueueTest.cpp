#include "client/assets/ArtFile.h"
#include "client/assets/HelperQload.h"
#include "client/assets/Qloadmgr.h"
#include "client/assets/tests/KeptInMemory.h"
#include "client/assets/tests/LoadTest.h"
#include "client/boot/Interface.h"
#include "client/boot/Version.h"

namespace zantalia {
namespace {

using namespace runtime;

struct LoadQueueTest : LoadTest {
    struct Listener : Shared {
        std::vector<std::string> heard;
        void onComplete(Qloader& job) { heard.push_back(job.url().substr(22)); }
        void onError(Qloader& job) { heard.push_back("no " + job.url().substr(22)); }
        void onEmpty() { heard.push_back("empty"); }
    };
    Ref<QloaderAsset> add(const std::string& path) {
        return queue->add(make<QloaderAsset>(at(path), false), {listener, &Listener::onComplete}, nullptr,
                          {listener, &Listener::onError});
    }

    Ref<Listener> listener = make<Listener>();
    Ref<Qloadmgr> queue = make<Qloadmgr>(3, Qloadmgr::AllComplete(listener, &Listener::onEmpty));
};

using Texts = std::vector<std::string>;

TEST_F(LoadQueueTest, StartsJobsInTheirOrder) {
    for (const char* name : {"a.png", "b.png", "c.png", "e.png"}) files[name] = png();
    for (const char* name : {"a.png", "b.png", "c.png", "d.png", "e.png"}) add(name);
    EXPECT_THROW(queue->add(queue->rgqloader()[0], nullptr), std::logic_error);
    EXPECT_EQ(queue->rgqloader().size(), 5u);
    step(5);
    EXPECT_EQ(asked, (Texts{"a.png", "b.png", "c.png"}));
    load();
    EXPECT_EQ(asked, (Texts{"a.png", "b.png", "c.png", "d.png", "e.png"}));
    EXPECT_EQ(listener->heard.back(), "empty");
    std::sort(listener->heard.begin(), listener->heard.end());  // they may end in any order
    EXPECT_EQ(listener->heard, (Texts{"a.png", "b.png", "c.png", "e.png", "empty", "no d.png"}));
    const auto warnings = std::count_if(log.lines.begin(), log.lines.end(), [](auto& line) { return line[0] == 'W'; });
    EXPECT_EQ(warnings, 1);
    EXPECT_TRUE(log.has("HTTP STATUS: (404) Not Found")) << testing::PrintToString(log.lines);
    EXPECT_TRUE(log.has("URL: " + at("d.png")));

    log.lines.clear();
    queue->add(make<QloaderSound>(at("d.mp3"), false), nullptr);
    load();
    EXPECT_TRUE(log.has("HTTP STATUS: (404) Not Found")) << testing::PrintToString(log.lines);
}

TEST_F(LoadQueueTest, CancelledJobsAreSilent) {
    files["a.png"] = files["b.png"] = png();
    auto first = add("a.png"), second = add("b.png");
    first->cancel();
    load();
    EXPECT_TRUE(first->fCancelled());
    EXPECT_EQ(first->asset(), nullptr);
    EXPECT_EQ(listener->heard, (Texts{"b.png", "empty"}));
    add("c.png")->cancel();
    EXPECT_EQ(listener->heard.back(), "empty");
    listener->heard.clear();
    add("a.png");
    queue->dispose();
    load();
    EXPECT_EQ(listener->heard, Texts());
}

TEST_F(LoadQueueTest, LoadsNothingForWhoIsGone) {
    files["a.png"] = files["z.png"] = png();
    for (int i = 0; i < 50; ++i) add("a" + std::to_string(i) + ".png");
    listener = nullptr;
    auto other = make<Listener>();
    queue->add(make<QloaderAsset>(at("z.png"), false), {other, &Listener::onComplete});
    load();
    EXPECT_EQ(other->heard, Texts{"z.png"});
    EXPECT_EQ(asked.size(), 4u);
}

// Nobody else holds the queue, and it ends itself in a callback.
TEST_F(LoadQueueTest, MayBeLetGoAndEndedAtWork) {
    files["a.png"] = files["b.png"] = png();
    int count = 0;
    auto owner = make<EventDispatcher>();
    auto own = make<Qloadmgr>(1);
    for (const char* name : {"a.png", "b.png"}) {
        own->add(make<QloaderAsset>(at(name)), {owner, [&count, own = own.get()] {
                                                    ++count;
                                                    own->dispose();
                                                }});
    }
    own = nullptr;
    load();
    EXPECT_EQ(count, 1);
}

struct KeptFilesTest : LoadQueueTest {
    KeptFilesTest() { LocalCache::setImpl(kept); }
    ~KeptFilesTest() override { LocalCache::setImpl(nullptr); }

    int widthOf(const std::string& path) {
        auto file = ArtFile::get(at(path));
        load();
        return file->pixels() ? file->pixels()->width() : 0;
    }
    Ref<KeptInMemory> kept = make<KeptInMemory>();
};

// A file that was kept but is damaged comes anew; one that is no picture is not kept.
TEST_F(KeptFilesTest, KeepsOnlyWhatItCanRead) {
    kept->files[at("a.png?v=1")] = "half a pic";
    files = {{"a.png", png()}, {"b.png", "Please sign in to this network"}};
    add("a.png?v=1");
    add("b.png");
    load();
    EXPECT_EQ(kept->files, (std::map<std::string, std::string>{{at("a.png?v=1"), png()}}));
    EXPECT_EQ(std::ranges::count(listener->heard, "a.png?v=1"), 1);
    EXPECT_EQ(std::ranges::count(listener->heard, "no b.png"), 1);
}

// Everything is drawn anew between the first and the second look; the server answers nothing for the last one.
TEST_F(KeptFilesTest, ShowsWhatIsNew) {
    Interface::init({{"personal", at("personal/")}});
    const struct {
        std::string path;
        std::vector<int> widths;  // seen one after the other
        int asked;                // how often in all
    } looks[] = {
        {"clothes.png?v=2", {8, 8, 8}, 1},
        {"clothes.png", {8, 8, 16}, 2},
        {"personal/head.png", {8, 16, 16}, 3},
        {"personal/head.png?v=2", {8, 8, 8}, 1},
        {"gone.png", {8, 8, 8}, 3}};
    for (const auto& [path, widths, times] : looks) {
        const std::string file = path.substr(0, path.find('?'));
        asked.clear();
        std::vector<int> seen;
        for (int size : {8, 16, 16}) {
            files = {{file, png(size)}};
            if (size > 8 && file == "gone.png") files.clear();
            seen.push_back(widthOf(path));
        }
        EXPECT_EQ(seen, widths) << path;
        EXPECT_EQ(asked.size(), times) << path;
    }
}

TEST_F(LoadQueueTest, HelperTellsFilesByTheirNames) {
    using Type = HelperQload::FileType;
    const std::pair<const char*, Type> names[] = {
        {"http://a.b/c.PNG?v=1.txt", Type::Image},
        {"a.b/file", Type::None},
        {"file", Type::None},
        {"x.svg", Type::Module},
        {"sound.mp3", Type::Sound},
        {"a.plist", Type::Xml}};
    for (const auto& [name, type] : names) EXPECT_EQ(HelperQload::findFileType(name), type) << name;

    files = {{"good.json", "{\"a\": 5}"}, {"bad.json", "{"}, {"a.xml", "<x y='2'/>"}, {"a.png", png()}};
    auto owner = make<EventDispatcher>();
    std::map<std::string, LoadedFile> got;
    for (const char* name : {"good.json", "bad.json", "a.xml", "a.png", "none.txt"}) {
        HelperQload::loadFile(at(name), {owner, [&got, name](const LoadedFile& file) { got[name] = file; }});
    }
    load();
    EXPECT_EQ(got["good.json"].json->operator[]("a").integer(), 5);
    EXPECT_TRUE(got.contains("bad.json") && !got["bad.json"].json);
    EXPECT_TRUE(log.has("Error in JSON file: " + at("bad.json")));
    EXPECT_EQ(got["a.xml"].xml["y"], "2");
    EXPECT_TRUE(got["a.png"].asset);
    EXPECT_TRUE(got.contains("none.txt") && !got["none.txt"].bytes);
    EXPECT_EQ(asked[0], "good.json?v=" + Version::getVersion());
}

TEST_F(LoadQueueTest, HelperAsksAgainWhenAServerStumbles) {
    files = {{"offers.json", "[5]"}};
    stumbles = 2;
    auto owner = make<EventDispatcher>();
    std::vector<LoadedFile> got;
    HelperQload::loadFile(at("offers.json"), {owner, [&got](const LoadedFile& file) { got.push_back(file); }});
    load(5000);
    ASSERT_EQ(got.size(), 1u);
    ASSERT_TRUE(got[0].json);
    EXPECT_EQ((*got[0].json)[0].integer(), 5);
}

}  // namespace
}  // namespace zantalia
