#include "client/account/center/SMessengerAccountCenter.h"
#include "client/protocol/PlainMessages.h"
#include "client/protocol/tests/GameServerStub.h"

namespace zantalia {
namespace {

struct MessengerTest : testing::Test {
    MessengerTest() {
        master->setSocket(runtime::make<ClientSocket>());
        master->getSocket()->init("game", GameServerStub::kPort, *master, ClientSocket::kTypeInfo);
        server->step();
        server->send(MsgTag::kTagMessageAcceptedConnection);
        server->step();
        server->received.clear();
    }
    void answer(MsgTag kind, int sender = 0) {
        server->send(*messageWith(kind, SetEmailing{true}, sender));
        server->step();
    }

    Ref<GameServerStub> server = runtime::make<GameServerStub>();
    Ref<InfoMessageHandler> master = runtime::make<InfoMessageHandler>(nullptr, nullptr, "session", 0);
    std::string diary;
};

TEST_F(MessengerTest, EachAnswerGoesToTheOldestQuestionOfItsKind) {
    auto messenger = runtime::make<SMessengerAccountCenter>();
    messenger->sendGetEmailing(
        {master, [&](ParamsGetEmailing* answer) { diary += answer->fEmailing ? "mail " : "-"; }});
    messenger->sendSetEmailing(true);
    messenger->sendUseCoupon("PIMS POST", true, true, {master, [&](ParamsReceiveUseCoupon*) { diary += "coupon "; }});
    messenger->sendDeleteAccount({master, [&](ParamsGetEmailing*) { diary += "deleted "; }});
    server->step();
    EXPECT_EQ(readRecord<Coupon>(*server->received.at(2)).special, 17);
    answer(MsgTag::kTagMessageCoupon);
    answer(MsgTag::kTagMessageGetEmailing, 8);  // somebody else's
    answer(MsgTag::kTagMessageEnableAccount);
    answer(MsgTag::kTagMessageGetEmailing);
    answer(MsgTag::kTagMessageGetEmailing);
    EXPECT_EQ(diary, "coupon deleted mail ");

    messenger->sendGetEmailing({master, [&](ParamsGetEmailing*) { diary += "forgotten"; }});
    messenger = runtime::make<SMessengerAccountCenter>();
    answer(MsgTag::kTagMessageGetEmailing);
    EXPECT_EQ(diary, "coupon deleted mail ");
}

}  // namespace
}  // namespace zantalia
