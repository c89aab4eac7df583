#include "client/assets/MoviePictures.h"
#include "client/assets/tests/LoadTest.h"
#include "client/model/Pcache.h"
#include "client/ui/NpcDialogBig.h"
#include "client/ui/RoundHead.h"
#include "client/ui/SpriteHeadshot.h"
#include "client/ui/SpriteLoader.h"
#include "runtime/PixelTools.h"

namespace zantalia {
namespace {

using namespace runtime;

struct PictureTest : LoadTest {
    Ref<Shared> owner = make<EventDispatcher>();
};

TEST_F(PictureTest, BoxShowsWhatCanBeHad) {
    files["a.png"] = png(8);
    int count = 0;
    auto box = make<SpriteLoader>(
        80, 46, at("none.png"),
        SpriteLoader::Options{.urlAlternative = at("a.png"), .onLoaded = {owner, [&] { ++count; }}});
    EXPECT_EQ(box->numChildren(), 1);
    EXPECT_EQ(box->width(), 80);
    load();
    EXPECT_EQ(count, 1);
    ASSERT_EQ(box->numChildren(), 1);
    EXPECT_EQ(box->childAt(0), box->loader().get());
    EXPECT_EQ(box->localBounds(), (Rect{17, 0, 46, 46}));

    auto empty = make<SpriteLoader>(80, 46, at("none.png"));
    load();
    EXPECT_EQ(empty->loader(), nullptr);
    EXPECT_EQ(empty->numChildren(), 1);
    EXPECT_EQ(empty->width(), 80);
}

TEST_F(PictureTest, MoviesBringThePicturesBesideThem) {
    MoviePictures::install();
    files["i/a.svg"] = "<svg viewBox='0 0 9 9'><image id='photo' href='b.png' width='40' height='20'/></svg>";
    files["i/b.png"] = png(10);
    auto box = make<SpriteLoader>(80, 80, at("i/a.svg"));
    load(30);
    EXPECT_EQ(box->loader()->content()->width(), 40);  // before the picture is there
    load();
    auto photo = dynamic_cast<Container*>(static_cast<Container*>(box->loader()->content())->childByName("photo"));
    ASSERT_TRUE(photo && photo->numChildren() == 1);
    EXPECT_EQ(photo->childAt(0)->height(), 20);
}

TEST_F(PictureTest, AHeadIsGreenForWhoIsHere) {
    auto head = make<RoundHead>(20);
    for (const bool fOnline : {true, false}) {
        head->setOnline(fOnline);
        Pixels dot(1, 1);
        PixelTools::draw(dot, *head, Matrix::translation(-15, -15));
        EXPECT_EQ(PixelTools::get(dot, 0, 0) == (0xFF000000 | Colors::Leaf), fOnline);
    }
}

// Many at once, as a long list of items asks for them.
TEST_F(PictureTest, HundredsComeInTheirOrder) {
    delay = 1;
    auto queue = make<Qloadmgr>(10);
    std::vector<int> order;
    std::vector<Ref<SpriteLoader>> boxes;
    for (int i = 0; i < 500; ++i) {
        const std::string name = std::to_string(i) + ".png";
        files[name] = png();
        boxes.push_back(make<SpriteLoader>(
            40, 40, at(name),
            SpriteLoader::Options{.onLoaded = {owner, [&order, i] { order.push_back(i); }}, .qloadmgr = queue}));
    }
    load(1000);
    EXPECT_EQ(order.size(), 500u);
    for (int i = 0; i < int(asked.size()); ++i) ASSERT_TRUE(asked[i].starts_with(std::to_string(i) + ".png")) << i;
}

TEST_F(PictureTest, HeadshotTriesAgain) {
    std::vector<bool> told;
    auto head = make<SpriteHeadshot>(at("head.png"));
    head->load({owner, [&](SpriteHeadshot&, bool fLoaded) { told.push_back(fLoaded); }});
    load();
    EXPECT_EQ(asked.size(), 4u);
    EXPECT_EQ(told, std::vector<bool>{false});
    files["head.png"] = png(20);
    head->setPosition(15, 2);
    head->load();
    load();
    EXPECT_EQ(told, (std::vector<bool>{false, true}));
    EXPECT_EQ(head->position(), Point());
    EXPECT_EQ(head->width(), 20);
}

// One player without pictures does not keep the others from theirs.
TEST_F(PictureTest, HeadshotFollowsItsPlayer) {
    NamedValues paths;
    paths.set("personal", at(""));
    Interface::init(paths);
    files["ann/head.png"] = png(20);
    auto odd = make<Player>(6), ann = make<Player>(5);
    auto oddHead = make<SpriteHeadshot>(""), head = make<SpriteHeadshot>("");
    oddHead->registerForUpdates(*odd);
    head->registerForUpdates(*ann);
    stage2d()->addChild(oddHead);
    stage2d()->addChild(head);
    ann->url = "ann";
    SpriteHeadshot::updateAllHeadshots();
    load();
    EXPECT_EQ(head->width(), 20);
    SpriteHeadshot::updateAllHeadshots();
    ++ann->imageVersion;
    SpriteHeadshot::updateAllHeadshots();
    load();
    head->removeFromParent();
    ++ann->imageVersion;
    SpriteHeadshot::updateAllHeadshots();
    load();
    EXPECT_EQ(asked, (std::vector<std::string>{"ann/head.png?v=1", "ann/head.png?v=2"}));
}

TEST_F(PictureTest, CharacterSpeaksInTheMiddle) {
    files["i/quests/96100.svg"] = "<svg viewBox='0 0 400 300'><rect width='400' height='300' fill='#123456'/></svg>";
    NamedValues paths;
    paths.set("image", at(""));
    Interface::init(paths);
    struct Dialog : NpcDialogBig {
        using NpcDialogBig::chatbubble_;
        using NpcDialogBig::NpcDialogBig;
    };
    auto dialog = make<Dialog>(FS("Found!"), 96100, FS("One line\\nand another"));
    stage2d()->addChild(dialog);
    dialog->setPosition({900, 600});
    load(600);
    EXPECT_EQ(dialog->position(), (Point{(990 - 750) / 2.0, (658 - 520) / 2.0}));
    EXPECT_EQ(dialog->scaleX(), 1);
    EXPECT_EQ(dialog->chatbubble_->parent(), nullptr);
    load(600);
    EXPECT_EQ(dialog->chatbubble_->parent(), dialog.get());
    const Rect portrait = dialog->childAt(dialog->numChildren() - 2)->bounds(dialog.get());
    EXPECT_EQ(portrait, (Rect{120, 0, 400, 300}));
    dialog->setNpcText(FString());
    EXPECT_FALSE(dialog->chatbubble_->visible());
    dialog->close();
    EXPECT_EQ(dialog->parent(), nullptr);
}

}  // namespace
}  // namespace zantalia
