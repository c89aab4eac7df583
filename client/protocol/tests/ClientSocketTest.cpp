#include <fstream>
#include <nlohmann/json.hpp>

#include "client/boot/Interface.h"
#include "client/core/time/FrameTick.h"
#include "client/diag/tests/LogCapture.h"
#include "client/protocol/Deeds.h"
#include "client/protocol/MessageHandlerSreq.h"
#include "client/protocol/MessageHandlerTownSreq.h"
#include "client/protocol/MsgSource.h"
#include "client/protocol/ServerRequest.h"
#include "client/protocol/tests/GameServerStub.h"

using namespace zantalia;
using runtime::make;

namespace {

struct RecordingHandler : MessageHandler {
    explicit RecordingHandler(std::string name = {}, std::string* diary = nullptr) : name(name), diary(diary) {
        type_ = ClientSocket::kTypeInfo;
    }
    bool receivedMessage(Message& message) override {
        std::string kind = message.getTag().toDebugString();
        if (diary) *diary += name + kind.erase(0, sizeof("kTagMessage") - 1) + " ";
        lastSource = message.fHasField(Tag::kTagSource) ? message.getInteger(Tag::kTagSource) : -1;
        received.push_back(message.getTag());
        if (message.getInteger(Tag::kTagUser) == 666) throw std::runtime_error("This handler fails");
        return true;
    }
    void sentMessage(Message& message) override { sent.push_back(message.getTag()); }
    void onClose() override { ++closed; }
    void hold(Message& deed) override {
        &ClientSocket::info() == this ? void(held.emplace_back(&deed)) : MessageHandler::hold(deed);
    }
    using MessageHandler::send;
    bool send(MsgTag kind, int source = 0) {
        Ref<Message> message = createMessage(kind);
        if (source) message->addInteger(Tag::kTagSource, source);
        return sendMessage(*message);
    }

    using MessageHandler::ask;

    std::string name;
    std::string* diary;
    std::vector<MsgTag> received, sent;
    std::vector<Ref<Message>> held;
    int lastSource = 0, closed = 0;
};
struct OtherHandler : RecordingHandler {
    using RecordingHandler::RecordingHandler;
};
struct UploadHandler : RecordingHandler {
    using RecordingHandler::RecordingHandler;
    bool fSeveral() const override { return true; }
};

struct Connections : testing::Test {
    void connect() {
        master->setSocket(make<ClientSocket>());
        master->getSocket()->init("game", GameServerStub::kPort, *master);
        server->step();
    }
    void accept() {
        server->send(MsgTag::kTagMessageAcceptedConnection);
        server->step();
    }
    template <class T>
    Ref<T> listener(std::string name) {
        auto handler = make<T>(name, &diary);
        handler->setSocket(ClientSocket::cloneInfoSocket(*handler));
        return handler;
    }
    std::string readDiary() { return std::exchange(diary, {}); }

    LogCapture log;
    std::string diary;
    Ref<GameServerStub> server = make<GameServerStub>();
    Ref<RecordingHandler> master = make<RecordingHandler>("M:", &diary);
};

}  // namespace

TEST_F(Connections, ListenersShareTheMastersConnection) {
    connect();
    EXPECT_EQ(master->getSocket()->getState(), "connected");
    auto early = listener<RecordingHandler>("E:");  // of the master's class, but that one is no listener
    EXPECT_EQ(readDiary(), "M:NewConnection ");
    accept();
    EXPECT_EQ(readDiary(), "M:AcceptedConnection E:AcceptedConnection ");
    EXPECT_EQ(early->getSocket()->getState(), ClientSocket::ACCEPTED);

    auto late = listener<OtherHandler>("L:");
    EXPECT_EQ(readDiary(), "L:AcceptedConnection ");
    server->send(MsgTag::kTagMessageMyDetails, 24);
    server->step();
    EXPECT_EQ(readDiary(), "M:MyDetails E:MyDetails L:MyDetails ");
    EXPECT_EQ(late->lastSource, 24);
    EXPECT_EQ(ClientSocket::getNumInfoSockets(), 3u);

    EXPECT_TRUE(late->send(MsgTag::kTagMessageFriends, 21));
    server->step();
    ASSERT_EQ(server->received.size(), 1u);
    EXPECT_EQ(server->received[0]->getSender(), 21u);
    EXPECT_EQ(server->received[0]->getInteger(Tag::kTagSource), 21);
    EXPECT_EQ(master->sent, std::vector{MsgTag::kTagMessageFriends});
    EXPECT_TRUE(late->sent.empty());

    // A second of the same class takes its place, but for those that may be several. A handler gone is no listener.
    auto again = listener<OtherHandler>("A:");
    auto upload = listener<UploadHandler>("U:"), upload2 = listener<UploadHandler>("V:");
    early = nullptr;
    readDiary();
    server->send(MsgTag::kTagMessageInbox);
    server->step();
    EXPECT_EQ(readDiary(), "M:Inbox A:Inbox U:Inbox V:Inbox ");
}

TEST_F(Connections, AFrameThatFailsEndsAlone) {
    connect();
    accept();
    auto other = listener<OtherHandler>("L:");
    readDiary();
    server->send(MsgTag::kTagMessageChat, 0, 666);
    server->send(MsgTag::kTagMessageChat);
    server->step();
    EXPECT_EQ(readDiary(), "M:Chat M:Chat L:Chat ");

    const auto samples = nlohmann::json::parse(std::ifstream("client/protocol/tests/messages.json"));
    for (const auto& sample : samples["wrong"]) {
        SCOPED_TRACE(sample["name"].get<std::string>());
        const std::string outcome = sample["outcome"];
        master->received.clear();
        log.lines.clear();
        server->sendFrame(sample["frame"]);
        server->step();
        if (outcome != "open") {
            EXPECT_EQ(master->received.size(), outcome == "delivered" || outcome == "bad" ? 1u : 0u);
        }
        EXPECT_EQ(log.has("E --------------BAD MESSAGE------------"), outcome == "bad");
        EXPECT_EQ(log.has("E invalid data length 0"), outcome == "dropped");
        server->send(MsgTag::kTagMessageToast);
        server->step();
        EXPECT_EQ(master->received.back(), MsgTag::kTagMessageToast);
    }
}

TEST_F(Connections, WhoTalksWithoutEndIsNotHeardToTheEnd) {
    constexpr int kHe = 1007, kShe = 1008;
    connect();
    accept();
    const auto arrivedOf = [&](MsgTag kind, int userid, int count, const char* text = "") {
        master->received.clear();
        const auto message = Message::makeMessage(kind);
        message->addInteger(Tag::kTagUser, userid);
        message->addString(Tag::kTagText, text);
        for (int i = 0; i < count; ++i) server->send(*message);
        server->step();
        return int(master->received.size());
    };
    EXPECT_EQ(arrivedOf(MsgTag::kTagMessageChat, kHe, 1000), 200);
    server->step(950);
    EXPECT_EQ(arrivedOf(MsgTag::kTagMessageWhisperChat, kHe, 1000), 20);
    EXPECT_EQ(arrivedOf(MsgTag::kTagMessageEcho, kHe, 1000, "chat:Hey"), 1) << "in whatever way";
    EXPECT_EQ(arrivedOf(MsgTag::kTagMessageEcho, kHe, 1000, "moveFurniture"), 1000);
    EXPECT_EQ(arrivedOf(MsgTag::kTagMessageChat, kShe, 100), 100) << "who is quiet is heard";
    EXPECT_EQ(arrivedOf(MsgTag::kTagMessageChat, Interface::userID(), 1000), 1000) << "her own words";
}

TEST_F(Connections, CloseAndReconnect) {
    connect();
    accept();
    auto other = listener<OtherHandler>("L:");
    server->peers.back()->close();
    server->step();
    EXPECT_EQ(master->closed, 1);
    EXPECT_EQ(other->closed, 0);
    EXPECT_EQ(master->getSocket()->getState(), "the server at game has terminated the connection.\n");
    EXPECT_FALSE(other->send(MsgTag::kTagMessagePing));

    readDiary();
    master->getSocket()->reconnect();
    server->step();
    accept();
    EXPECT_EQ(readDiary(), "M:NewConnection M:AcceptedConnection L:AcceptedConnection ");
    EXPECT_TRUE(other->send(MsgTag::kTagMessagePing));

    ClientSocket::fBlockConnect = true;
    master->getSocket()->reconnect();
    server->step();
    EXPECT_EQ(master->getSocket()->getState(), "connecting");
    EXPECT_EQ(readDiary(), "");
}

namespace {

struct SretvalNumber : Sretval {
    SretvalNumber(Sreq& sreq, MessageBody& body) : Sretval(sreq), number(body.getInteger(Tag::kTagUser)) {}
    int number;
};
struct SreqNumber : SreqFor<SretvalNumber> {
    explicit SreqNumber(MsgTag kind, Ksocket ksocket = Ksocket::Info, Repeat repeat = Repeat::Never)
        : SreqFor(kind, ksocket, repeat) {}
};

// Notes each answer: its number, or "none".
struct Caller : runtime::Shared {
    std::string answers;
    Callback<void(SretvalNumber*)> note() {
        return {
            this, [this](SretvalNumber* reply) { answers += (reply ? std::to_string(reply->number) : "none") + " "; }};
    }
};

struct Requests : Connections {
    Requests() {
        connect();
        accept();
    }
    ~Requests() override {
        MessageHandlerSreq::instance().close();
        FrameTick::reset();
    }
    void answer(MsgTag kind, int number, int sender = MsgSource::kSourceSreqInfo) {
        server->send(kind, sender, number);
        server->step();
    }
    std::string heard() {
        server->step();
        std::string kinds;
        for (const Ref<Message>& message : std::exchange(server->received, {})) kinds += nameOf(*message);
        return kinds;
    }
    static std::string nameOf(const Message& message) {
        return message.getTag().toDebugString().substr(sizeof("kTagMessage") - 1) + " ";
    }
    static constexpr MsgTag kCharm = MsgTag::kTagMessageBuyCharm, kParty = MsgTag::kTagMessageHostParty;
    Ref<Caller> caller = make<Caller>();
};

}  // namespace

TEST_F(Requests, RepliesComeInTheOrderOfTheRequests) {
    make<SreqNumber>(kCharm)->send(caller->note());
    make<SreqNumber>(kCharm)->send();
    make<SreqNumber>(kCharm)->send(caller->note())->cancel();
    Ref<Sreq> last = make<SreqNumber>(kParty)->send(caller->note());
    server->step();
    ASSERT_EQ(server->received.size(), 4u);
    EXPECT_EQ(server->received[3]->getSender(), 21u);
    answer(kCharm, 9, MsgSource::kSourceSreqTown);  // not ours
    for (int number : {1, 2, 3}) answer(kCharm, number);
    EXPECT_FALSE(last->fReceived());
    answer(kParty, 4);
    EXPECT_EQ(caller->answers, "1 4 ");
    EXPECT_THROW(static_cast<SreqNumber&>(*last).send(), std::logic_error);
}

TEST_F(Requests, AReplyOfAnotherKindCostsOneRequest) {
    make<SreqNumber>(kCharm)->send(caller->note());
    make<SreqNumber>(kCharm)->send(caller->note());
    answer(kParty, 1);
    EXPECT_TRUE(log.has("E Tag mismatch between message received (425) and message in our queue (442)"));
    answer(kCharm, 2);
    EXPECT_EQ(caller->answers, "none 2 ");
}

TEST_F(Requests, ALostConnectionAnswersEveryCallerOnce) {
    make<SreqNumber>(kCharm)->send(caller->note());
    server->peers.back()->close();
    server->step();
    EXPECT_EQ(caller->answers, "none ");
    make<SreqNumber>(kParty)->send(caller->note());
    EXPECT_EQ(caller->answers, "none ");  // never inside the call
    server->step();
    EXPECT_EQ(caller->answers, "none none ");

    master->getSocket()->reconnect();
    server->step();
    accept();
    make<SreqNumber>(kParty)->send(caller->note());
    answer(kParty, 7);
    EXPECT_EQ(caller->answers, "none none 7 ");
}

TEST_F(Requests, QuestionsAreAskedAgainWhileSomebodyWaits) {
    const auto question = [](MsgTag kind) { return make<SreqNumber>(kind, Ksocket::Info, Repeat::AfterReconnect); };
    auto page = listener<OtherHandler>("P:");
    auto closed = listener<UploadHandler>("C:");
    auto gone = make<Caller>();
    page->ask(MsgTag::kTagMessageGifts);
    page->ask(MsgTag::kTagMessageBadges);
    closed->ask(MsgTag::kTagMessageComments);
    question(kCharm)->send(caller->note());
    question(kCharm)->send(gone->note());
    make<SreqNumber>(kParty)->send(caller->note());
    EXPECT_EQ(heard(), "Gifts Badges Comments BuyCharm BuyCharm HostParty ");
    answer(MsgTag::kTagMessageGifts, 0, 0);
    server->peers.back()->close();
    server->step();
    EXPECT_EQ(caller->answers, "none ") << "what may have been done";

    gone = nullptr;
    closed = nullptr;
    question(kParty)->send(caller->note());
    auto late = listener<UploadHandler>("L:");
    late->ask(MsgTag::kTagMessageInbox);
    master->getSocket()->reconnect();
    EXPECT_EQ(heard(), "") << "not before the server accepts";
    accept();
    EXPECT_EQ(heard(), "BuyCharm HostParty Badges Inbox ");
    answer(kCharm, 1);
    answer(kParty, 2);
    EXPECT_EQ(caller->answers, "none 1 2 ");
    readDiary();
    answer(MsgTag::kTagMessageInbox, 0, 0);
    EXPECT_EQ(readDiary(), "M:Inbox P:Inbox L:Inbox ");

    page->ask(MsgTag::kTagMessageGetStackables);
    heard();
    server->peers.back()->close();
    server->step();
    master->getSocket()->reconnect();
    server->step();
    server->send(MsgTag::kTagMessageAcceptedConnection);
    server->send(MsgTag::kTagMessageGetStackables);  // was on its way
    EXPECT_EQ(heard(), "Badges ") << "not what is answered already";
}

TEST_F(Requests, WhatHoldsLaterWaitsAndTheRestIsRefused) {
    static int refused;
    refused = 0;
    const auto tellRefused = std::exchange(ServerLine::tellRefused, [] { ++refused; });
    const auto request = [&](MsgTag kind, Repeat repeat) {
        make<SreqNumber>(kind, Ksocket::Info, repeat)->send(caller->note());
    };
    const auto other = listener<OtherHandler>("L:");
    ServerLine& line = *other;
    EXPECT_TRUE(line.canSend());
    line.keep(MsgTag::kTagMessageSetProperty);
    EXPECT_EQ(heard(), "SetProperty ");
    server->peers.back()->close();
    server->step();

    line.keep(MsgTag::kTagMessageSetProperty);
    line.report(MsgTag::kTagMessageLog);
    EXPECT_EQ(refused, 0);
    EXPECT_FALSE(line.send(MsgTag::kTagMessageBuyItems));
    EXPECT_FALSE(line.canSend());
    EXPECT_EQ(refused, 2);
    EXPECT_EQ(master->held.size(), 1u) << "whoever owns the connection keeps it for all";
    request(kParty, Repeat::AfterReconnect);
    request(kCharm, Repeat::UntilSent);
    request(MsgTag::kTagMessageAuctionBid, Repeat::Never);
    request(MsgTag::kTagMessageLog, Repeat::Unheard);
    server->step();
    EXPECT_EQ(caller->answers, "none none ");
    EXPECT_EQ(refused, 3);

    master->getSocket()->reconnect();
    server->step();
    accept();
    EXPECT_EQ(heard(), "BuyCharm HostParty ") << "what was done comes before what is asked";
    server->peers.back()->close();
    server->step();
    EXPECT_EQ(caller->answers, "none none none ");
    master->getSocket()->reconnect();
    server->step();
    accept();
    EXPECT_EQ(heard(), "HostParty ") << "what had left isn't repeated";
    ServerLine::tellRefused = tellRefused;
}

TEST_F(Requests, WhatTheServerHasNotHeardIsSaidAgain) {
    constexpr MsgTag kinds[] = {
        MsgTag::kTagMessageSetProperty, MsgTag::kTagMessageBuyItems, MsgTag::kTagMessageDropFriend};
    const struct {
        const char* what;
        int heard;
        double later;
        std::string again;
    } cases[] = {
        {"none of it", 0, 0, "SetProperty DropFriend "},  // nothing is bought twice
        {"the first", 1, 0, "DropFriend "},
        {"all", 3, 0, ""},
        {"the server doesn't say", -1, 0, ""},
        {"a phone that hears and isn't heard", 0, 10000, "SetProperty DropFriend "},
        {"the line stood much longer", 0, 40000, ""},
    };
    for (const auto& [what, heardOf, later, expected] : cases) {
        const auto other = listener<OtherHandler>("L:");
        ServerLine& line = *other;
        line.keep(kinds[0]);
        EXPECT_TRUE(line.send(kinds[1]));
        line.keep(kinds[2]);
        server->step();
        ASSERT_EQ(server->received.size(), 3u);
        std::optional<int> last;
        if (heardOf >= 0) last = heardOf ? server->received[heardOf - 1]->getHeader().getMessageID() : 0;
        heard();
        server->step(later);
        answer(MsgTag::kTagMessageInbox, 0, 0);
        server->peers.back()->close();
        server->step();
        std::string again;
        for (const Ref<Message>& deed : Deeds::unheard(ClientSocket::kTypeInfo, last)) again += nameOf(*deed);
        EXPECT_EQ(again, expected) << what;
        master->getSocket()->reconnect();
        server->step();
        accept();
    }
}

// Or he would buy a second time what he has paid for.
TEST_F(Requests, NobodyReadsThatNothingArrivedWhileAnotherAnswerIsLost) {
    static std::string told;
    const auto before = ServerLine::tellUnheard;
    ServerLine::tellUnheard = [](bool fCertain) { told += fCertain ? "certain " : "look "; };
    for (const bool fAnswered : {true, false}) {
        const auto other = listener<OtherHandler>("L:");
        ServerLine& line = *other;
        EXPECT_TRUE(line.send(MsgTag::kTagMessageBuyItems));
        server->step();
        const int last = server->received.back()->getHeader().getMessageID();
        if (fAnswered) answer(MsgTag::kTagMessageBuyItems, 0, 0);
        runtime::Clock::advance(31000);  // a slow line, which still has other news
        server->send(MsgTag::kTagMessageToast);
        server->step();
        EXPECT_TRUE(line.send(MsgTag::kTagMessageAuctionBid));
        server->step();
        heard();
        server->peers.back()->close();
        server->step();
        Deeds::unheard(ClientSocket::kTypeInfo, last);
        master->getSocket()->reconnect();
        server->step();
        accept();
    }
    EXPECT_EQ(told, "certain look ");
    ServerLine::tellUnheard = before;
}

// A phone ends it while the line is away, or the program itself does in the end.
TEST_F(Requests, WhatWaitsForTheLineOutlivesTheProgram) {
    const struct {
        const char* what;
        int heard;  // of what went out; or the server doesn't say, as when he has played on another device since
        std::string again;
    } cases[] = {
        {"nothing was heard", 0, "SetProperty DropFriend "},
        {"the first was heard", 1, "DropFriend "},
        {"the line came back before the end", 2, ""},
        {"the server doesn't say", -1, ""},
    };
    Deeds::unheard(ClientSocket::kTypeInfo, {});  // he is in
    for (const auto& [what, heardOf, expected] : cases) {
        const auto sent = Message::makeMessage(MsgTag::kTagMessageSetProperty),
                   waits = Message::makeMessage(MsgTag::kTagMessageDropFriend),
                   ofTheMoment = Message::makeMessage(MsgTag::kTagMessageWhisperChat);
        listener<OtherHandler>("L:")->keep(*sent);
        server->step();
        server->peers.back()->close();
        server->step();
        for (const Ref<Message>& deed : {waits, ofTheMoment}) Deeds::hold(ClientSocket::kTypeInfo, *deed);
        Deeds::putAside();
        EXPECT_EQ(Deeds::programBefore(), 0) << "another window's, which closes, is none of his";
        Deeds::reset();
        EXPECT_EQ(Deeds::programBefore(), ClientSocket::idConnectionLinking().to64());
        Deeds::hold(ClientSocket::kTypeInfo, *ofTheMoment);
        Deeds::putAside();  // the next one, which isn't in yet
        Deeds::reset();
        std::optional<int> last;
        if (heardOf >= 0) last = heardOf ? (heardOf == 1 ? sent : waits)->getHeader().getMessageID() : 0;
        std::string again;
        for (const Ref<Message>& deed : Deeds::unheard(ClientSocket::kTypeInfo, last)) again += nameOf(*deed);
        EXPECT_EQ(again, expected) << what;
        EXPECT_EQ(Deeds::programBefore(), 0) << "said once";
        master->getSocket()->reconnect();
        server->step();
        accept();
    }
}

TEST_F(Requests, WhoHasLeftAsksNobodyAndTheNextPlayerIsHeard) {
    const auto askAgain = [](SretvalNumber*) { make<SreqNumber>(kCharm)->send(); };
    make<SreqNumber>(kCharm)->send({caller, askAgain});
    ClientSocket::reset();  // he signs out
    MessageHandlerSreq::instance().close();
    server->step();
    connect();
    accept();
    make<SreqNumber>(kParty)->send(caller->note());
    answer(kParty, 7);
    EXPECT_EQ(caller->answers, "7 ");
}

TEST_F(Requests, WhoTakesAReferenceIsNotCalledWithNone) {
    int number = 0;
    const auto note = [&number](SretvalNumber& reply) { number += reply.number; };
    make<SreqNumber>(kCharm)->send({caller, note});
    make<SreqNumber>(kCharm)->send({caller, note});
    answer(kCharm, 5);
    server->peers.back()->close();
    server->step();
    EXPECT_EQ(number, 5);
}

TEST_F(Requests, TheTownHasItsOwnQueue) {
    auto world = make<runtime::EventDispatcher>();
    std::vector<Ref<Message>> sent;
    auto& town = MessageHandlerTownSreq::instance();
    town.init(world, {world, [&](Message& message) {
                          sent.emplace_back(&message);
                          return true;
                      }});
    make<SreqNumber>(kCharm, Ksocket::Town)->send(caller->note());
    ASSERT_EQ(sent.size(), 1u);
    answer(kCharm, 1);
    EXPECT_EQ(caller->answers, "");
    Ref<Message> reply = Message::makeMessage(kCharm, MsgSource::kSourceSreqTown);
    reply->addInteger(Tag::kTagUser, 2);
    world->dispatchEvent(MessageEvent("receivedMessage", reply));
    EXPECT_EQ(caller->answers, "2 ");
    town.init(nullptr, nullptr);
}

TEST_F(Requests, MessengersCompleteTheOldestRequest) {
    struct Number : Params {
        explicit Number(int value) : value(value) {}
        int value;
    };
    struct Messenger : SMessengerBase {
        using SMessengerBase::SMessengerBase;
        explicit Messenger(Ref<ServerRequestQueue> queue) : SMessengerBase(queue) {}
        void ask(Callback<void(Number*)> callback) {
            addServerRequest(make<ServerRequestFor<Number>>(callback), [] { return true; });
        }
    };
    std::string answers;
    auto note = [&](const char* name) {
        return Callback<void(Number*)>(caller, [&answers, name](Number* number) {
            answers += name + (number ? std::to_string(number->value) : "none") + " ";
        });
    };
    auto queue = make<ServerRequestQueue>(ClientSocket::kTypeInfo);
    auto a = make<Messenger>(queue), b = make<Messenger>(queue);
    a->ask(note("a"));
    b->ask(note("b"));
    a->ask(nullptr);
    b->ask(note("b"));
    a->cancelPendingResponses();
    for (int i = 1; i <= 3; ++i) queue->complete(make<Number>(i).get());
    EXPECT_EQ(answers, "b2 ");
    server->peers.back()->close();
    server->step();
    EXPECT_EQ(answers, "b2 bnone ");
}
