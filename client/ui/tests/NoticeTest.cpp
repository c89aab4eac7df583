#include "client/boot/Kenv.h"
#include "client/core/PlayerReset.h"
#include "client/model/Pcache.h"
#include "client/model/UIFlag.h"
#include "client/protocol/tests/GameServerStub.h"
#include "client/ui/Kpopnotify.h"
#include "client/ui/SocketMonitor.h"
#include "client/ui/tests/UiTest.h"

namespace zantalia {
namespace {

using namespace runtime;

struct NoticeTest : UiTest {
    NoticeTest() { Pcache::hold(me); }
    ~NoticeTest() override { PlayerReset::run(); }
    Ref<Player> me = make<Player>(0);
};

TEST_F(NoticeTest, PopUpsAskWhetherTheyMayShow) {
    int count = 0;
    auto owner = make<EventDispatcher>();
    Kpopnotify::Toast.listen({owner, [&](EventPopnotify& event) {
                                  ++count;
                                  EXPECT_EQ(event.kpopnotify, &Kpopnotify::Toast);
                              }});
    Kpopnotify::notifyAllChanged();
    Kpopnotify::notifyAllChanged();
    EXPECT_EQ(count, 1);
    Kpopnotify::setFSuppress(true);
    EXPECT_EQ(count, 2);
    for (Kpopnotify* kind : Kpopnotify::rgkpopnotify()) EXPECT_FALSE(kind->fEnabled()) << kind->stDebug();
    Kpopnotify::setFSuppress(false);

    me->level = 3;
    EXPECT_FALSE(Kpopnotify::HotelFloorUnlocked.fEnabled());
    me->level = 4;
    EXPECT_TRUE(Kpopnotify::HotelFloorUnlocked.fEnabled());
    Kpopnotify::notifyRoomLoad(Xml::parse("<room><UI><AllowActionPrompt enable='false'/></UI></room>"));
    EXPECT_FALSE(Kpopnotify::ActionPrompt.fEnabled());
    Kpopnotify::notifyRoomLoad(Xml::parse("<room><UI/></room>"));
    EXPECT_TRUE(Kpopnotify::ActionPrompt.fEnabled());
    Kenv::use(Kenv::TollimarMobile);
    EXPECT_FALSE(Kpopnotify::FoodReceived.fEnabled());
    Kenv::use(Kenv::Home);
}

TEST_F(NoticeTest, FlagsLeaveOtherBitsAlone) {
    me->uiVisible = 0x80000008;
    for (const UIFlag* flag : UIFlag::rguiflag()) {
        flag->setFEnabled(true);
        EXPECT_TRUE(flag->fEnabled());
    }
    EXPECT_EQ(me->uiVisible, 0x80000008 | 0xDF7);
    for (const UIFlag* flag : UIFlag::rguiflag()) flag->setFEnabled(false);
    EXPECT_EQ(me->uiVisible, 0x80000008);
}

TEST_F(NoticeTest, BannerTellsWhatIsAwaited) {
    GameServerStub server;
    struct Handler : MessageHandler {
        Handler() : MessageHandler(make<ClientSocket>()) {}
    };
    auto handler = make<Handler>();
    ClientSocket& socket = *handler->getSocket();
    SocketMonitor::instance().startMonitor(socket);
    const auto shown = [&] { return stage2d()->numChildren() > 0; };
    const auto tell = [&](const char* type, MsgTag tag, int sender) {
        socket.dispatchEvent(SocketEvent(type, Message::makeMessage(tag, sender)));
    };
    socket.init("game", GameServerStub::kPort, *handler, ClientSocket::kTypeTown);
    SocketMonitor::instance().startMonitor(socket);
    step(50);
    EXPECT_TRUE(shown());
    step(2000);
    EXPECT_FALSE(shown());

    tell(SocketEvent::SEND, MsgTag::kTagMessageChangeRoom, 7);
    tell(SocketEvent::SEND, MsgTag::kTagMessageInventory, 7);
    tell(SocketEvent::SEND, MsgTag::kTagMessageChat, 7);
    step(300);
    EXPECT_NEAR(stage2d()->childAt(0)->alpha(), 0.8, 1e-9);
    EXPECT_EQ(stage2d()->childAt(0)->y(), 640);
    tell(SocketEvent::RECEIVE, MsgTag::kTagMessageTownStatus, 7);
    tell(SocketEvent::RECEIVE, MsgTag::kTagMessageInventory, 8);
    step(2000);
    EXPECT_TRUE(shown());
    tell(SocketEvent::RECEIVE, MsgTag::kTagMessageInventory, 7);
    step(300);
    EXPECT_FALSE(shown());
}

}  // namespace
}  // namespace zantalia
