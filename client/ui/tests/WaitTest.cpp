#include "client/core/time/Delayer.h"
#include "client/protocol/MessageHandlerSreq.h"
#include "client/protocol/MsgSource.h"
#include "client/protocol/tests/GameServerStub.h"
#include "client/ui/CleanText.h"
#include "client/ui/RecordList.h"
#include "client/ui/SocketMonitor.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/StaysTrue.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"
#include "client/ui/tests/UiTest.h"

namespace zantalia {
namespace {

using namespace runtime;

struct Moth {
    std::string name;
    void fields(const auto& field) { field(Tag::kDBName, name); }
};
struct Moths {
    Kserror kserror;
    std::vector<Moth> moths;
    void fields(const auto& field) { field(Tag::kTagStatus, kserror, Tag::kDBItems, moths); }
};
struct SreqMoths : SreqFor<SretvalOf<Moths>> {
    explicit SreqMoths(Repeat repeat = Repeat::Never)
        : SreqFor(MsgTag::kTagMessageCollections, Ksocket::Info, repeat) {}
};

// A program on a connection of its own, whose other side the test plays.
struct WaitTest : UiTest {
    struct Master : MessageHandler {
        Master() { type_ = ClientSocket::kTypeInfo; }
    };
    WaitTest() {
        master->setSocket(make<ClientSocket>());
        master->getSocket()->init("game", GameServerStub::kPort, *master);
        step(50);
        server->send(MsgTag::kTagMessageAcceptedConnection);
        step(50);
    }
    void TearDown() override {
        MessageHandlerSreq::instance().close();
        UiTest::TearDown();
    }
    void answer(const Moths& moths) {
        auto reply = Message::makeMessage(MsgTag::kTagMessageCollections, MsgSource::kSourceSreqInfo);
        writeRecord(reply->getBody(), moths);
        server->send(*reply);
        step(50);
    }
    // All that is to be read on the stage.
    static std::string texts(const DisplayObject* from = stage2d()) {
        if (!from->visible()) return {};
        if (const auto* field = dynamic_cast<const TextField*>(from)) return field->text() + "|";
        std::string all;
        if (const auto* container = dynamic_cast<const Container*>(from)) {
            for (const Ref<DisplayObject>& child : container->children()) all += texts(child.get());
        }
        return all;
    }

    Ref<GameServerStub> server = make<GameServerStub>();
    Ref<Master> master = make<Master>();
};

TEST_F(WaitTest, TheBoxEndsOnceAndSaysWhy) {
    int answered = 0;
    std::vector<WaitBox::End> failed;
    const auto send = [&] {
        WaitBox::send(make<SreqMoths>(), {stage, [&] { ++answered; }},
                      {.text = "The moths", .failed = {stage, [&](WaitBox::End how) { failed.push_back(how); }}});
        step(50);
    };
    send();
    EXPECT_EQ(texts(), "") << "a quick answer needs no box";
    EXPECT_NE(stage->objectAt({20, 20}), stage.get()) << "but taps are held back";
    step(400);
    EXPECT_EQ(texts(), "The moths|");
    step(30000);
    EXPECT_EQ(texts(), "The moths|") << "a very slow line brings the answer, too";
    answer({});
    EXPECT_EQ(answered, 1);
    EXPECT_EQ(stage2d()->numChildren(), 0);

    send();
    step(WaitBox::kPatience);
    EXPECT_NE(texts().find("60 seconds"), std::string::npos);
    answer({});
    EXPECT_EQ(answered, 1) << "too late";
    stage2d()->removeChildren();

    send();
    server->peers.back()->close();
    step(100);
    EXPECT_NE(texts().find("connection was lost"), std::string::npos);
    EXPECT_EQ(failed, (std::vector{WaitBox::End::TooLate, WaitBox::End::ConnectionLost}));
}

TEST_F(WaitTest, WhatGoesOutLaterIsWaitedForButNotForLong) {
    int answered = 0;
    server->peers.back()->close();
    step(50);
    const auto send = [&] {
        WaitBox::send(make<SreqMoths>(Repeat::UntilSent), {stage, [&] { ++answered; }}, {.text = "The moths"});
    };
    send();
    step(10000);
    EXPECT_NE(texts().find("connection was lost"), std::string::npos);
    stage2d()->removeChildren();
    send();
    step(400);
    EXPECT_EQ(texts(), "The moths|") << "not refused";
    master->getSocket()->reconnect();
    step(50);
    server->send(MsgTag::kTagMessageAcceptedConnection);
    step(50);
    answer({});
    EXPECT_EQ(answered, 0) << "he has been told";
    answer({});
    EXPECT_EQ(answered, 1);
}

// Neither at once, while the box can't be seen yet, nor later. And the window may go with its place.
TEST_F(WaitTest, WhoHasOrderedCantCallItOffAndHearsTheAnswer) {
    int answered = 0;
    auto place = stage2d()->addChild(make<Sprite>());
    auto window = make<DialogMessageBox>("A trade", "A hat for a lamp");
    window->showModal(place.get());
    WaitBox::send(make<SreqMoths>(), {window, [&] { ++answered; }});
    for (double wait : {50, 500}) {
        step(wait);
        stage->keyPressed(key::Escape);
        stage->keyReleased(key::Escape);
        EXPECT_TRUE(window->stage());
    }
    const Weak<DialogMessageBox> asker = std::exchange(window, nullptr);
    std::exchange(place, nullptr)->removeFromParent();
    EXPECT_TRUE(asker);
    answer({});
    EXPECT_EQ(answered, 1);
    EXPECT_FALSE(asker);
}

TEST_F(WaitTest, AListSaysWhatBecameOfItAndTellsEachTap) {
    std::string chosen;
    using Rows = RecordList<Moth>::Rows;
    const auto makeRow = [](const Moth& moth, const LazyimgDob& cell) -> Ref<DisplayObject> {
        auto row = make<Sprite>();
        row->graphics().beginFill(0);
        row->graphics().drawRect(0, 0, cell.dxWidth(), cell.dyHeight());
        TextHelper::addDialogText(*row, moth.name, 0, 0, {});
        return row;
    };
    auto list = stage2d()->addChild(make<RecordList<Moth>>(
        200, 100,
        Rows{.none = "No moths", .make = makeRow, .chosen = {stage, [&](const Moth& moth) { chosen += moth.name; }}}));
    const struct {
        Moths reply;
        std::string says;
    } cases[] = {
        {{Kserror::NotPossible, {{"Emperor"}}}, LS("list.failed").toString() + "|"},
        {{Kserror::Success, {}}, "No moths|"},
        {{Kserror::Success, {{"Emperor"}, {"Luna"}}}, "Emperor|Luna|"},
    };
    for (const auto& [reply, says] : cases) {
        list->load(make<SreqMoths>(), &Moths::moths);
        EXPECT_EQ(texts(), "Loading...|");
        answer(reply);
        EXPECT_EQ(texts(), says);
    }
    for (int i = 0; i < 2; ++i) stage->click({50, 60});
    EXPECT_EQ(chosen, "LunaLuna");
    list->load(make<SreqMoths>(), &Moths::moths);
    step(WaitBox::kPatience + 50);
    EXPECT_EQ(texts(), cases[0].says);
}

TEST_F(WaitTest, WhatStandsOpenLooksAnewButNotForItsOwnQuestions) {
    struct Page : Sprite {
        void load() {
            ++loads;
            make<SreqMoths>(Repeat::AfterReconnect)->send();
            if (asksMore) asksMore();
        }
        int loads = 0;
        std::function<void()> asksMore;
        StaysTrue true_{*this, {this, &Page::load}};
    };
    auto window = stage2d()->addChild(make<Sprite>());
    auto page = window->addChild(make<Page>());
    const auto loadsOf = [&](const std::function<void()>& happens) {
        page->loads = 0;
        happens();
        step(50);
        return page->loads;
    };
    const auto doTwice = [&] {
        make<SreqMoths>()->send();
        (void)master->send(MsgTag::kTagMessageBuyItems);
        step(50);
        server->send(MsgTag::kTagMessageBuyItems);
        answer({Kserror::NotPossible});
    };
    const auto wait = [&] { step(10000); };
    EXPECT_EQ(loadsOf([&] { answer({}); }), 0);
    EXPECT_EQ(loadsOf(doTwice), 1);
    EXPECT_EQ(loadsOf([&] { answer({}); }), 0) << "to what it has asked itself";
    EXPECT_EQ(loadsOf(wait), 1);
    stage->setInBackground(true);
    EXPECT_EQ(loadsOf(wait), 0) << "nobody sees it";
    EXPECT_EQ(loadsOf([&] { stage->setInBackground(false); }), 1);
    SocketMonitor::instance().startMonitor(*master->getSocket());
    const auto tellMonitor = [&](const char* type) {
        master->getSocket()->dispatchEvent(SocketEvent(type, Message::makeMessage(MsgTag::kTagMessageGetMarketItems)));
    };
    tellMonitor(SocketEvent::SEND);
    EXPECT_EQ(loadsOf(wait), 0) << "a very slow line still brings the last list";
    tellMonitor(SocketEvent::RECEIVE);
    EXPECT_EQ(loadsOf(wait), 1);
    tellMonitor(SocketEvent::SEND);
    EXPECT_GT(loadsOf([&] { step(WaitBox::kPatience + 10000); }), 0) << "a list that never comes holds up nothing";
    tellMonitor(SocketEvent::RECEIVE);
    const Ref<Page> parts[] = {window->addChild(make<Page>()), window->addChild(make<Page>())};
    parts[0]->asksMore = [&] { tellMonitor(SocketEvent::SEND); };
    loadsOf(wait);
    EXPECT_EQ(parts[1]->loads, 1) << "what another part of the page asks at the same moment isn't late";
    parts[0]->asksMore = nullptr;
    step(5000);
    tellMonitor(SocketEvent::RECEIVE);
    EXPECT_EQ(loadsOf(wait), 0) << "a list that takes five seconds leaves the line to others for ten";
    EXPECT_EQ(loadsOf(wait), 1);
    const auto rest = window->addChild(make<Page>());
    rest->asksMore = [&] {
        tellMonitor(SocketEvent::SEND);
        Delayer::call(1000, {stage, [&] { tellMonitor(SocketEvent::RECEIVE); }});
    };
    step(2000);
    const auto opened = window->addChild(make<Page>());
    step(30000);
    EXPECT_GE(opened->loads, 2) << "what is opened just after the rest of a page looks anew, too";
    rest->removeFromParent();
    window->setVisible(false);
    EXPECT_EQ(loadsOf(doTwice) + loadsOf(wait), 0);
    window->setVisible(true);
    server->peers.back()->close();
    EXPECT_EQ(loadsOf(wait), 0);
}

TEST_F(WaitTest, OnlyYesDoesSomething) {
    int yes = 0;
    for (const char* name : {"No", "Yes"}) {
        ask("Leave?", "The fountain stays.", {stage, [&] { ++yes; }});
        auto* box = dynamic_cast<DialogBase2*>(stage2d()->childAt(1));
        ASSERT_TRUE(box);
        click(*box->rgbutton()[name == std::string("Yes") ? 0 : 1]);
        EXPECT_EQ(stage2d()->numChildren(), 0);
        EXPECT_EQ(yes, name == std::string("Yes"));
    }
}

TEST_F(WaitTest, RefusedWordsAreShownAndCleanTextsGoOn) {
    int clean = 0;
    const auto say = [&](const char* marked) {
        CleanText::whenClean("A fine mess", {stage, [&] { ++clean; }});
        step(50);
        auto reply = Message::makeMessage(MsgTag::kTagMessageCleanText, server->received.back()->getSender());
        if (marked) reply->addString(Tag::kDBMessage, marked);
        server->send(*reply);
        step(50);
    };
    say("A <bad>fine</bad> mess");
    EXPECT_EQ(server->received.back()->getString(Tag::kTagText), "A fine mess");
    EXPECT_EQ(server->received.back()->getSender(), 14u);
    EXPECT_EQ(clean, 0);
    EXPECT_NE(texts().find("|A fine mess|"), std::string::npos);
    stage2d()->removeChildren();
    say(nullptr);
    EXPECT_EQ(clean, 1);
    EXPECT_EQ(stage2d()->numChildren(), 0);
    CleanText::reset();
}

}  // namespace
}  // namespace zantalia
