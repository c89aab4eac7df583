#include <gtest/gtest.h>

#include "client/protocol/MessageTable.h"
#include "client/shell/ShellConnection.h"
#include "client/world/RoomRequest.h"

namespace zantalia {
namespace {

TEST(RoomDetailsTest, TextRegisterAndBodyKeepFields) {
    RoomDetails details = RoomDetails::parse(
        "kTagCategory,STRING,Music,kDBEventID,LONG,1:2,kNoSuchTag,STRING,x,kTagLevel,INTEGER,3,kTagLevel,INTEGER");
    ASSERT_EQ(details.size(), 3u);
    EXPECT_EQ(details.getString(Tag::kTagCategory), "Music");
    EXPECT_EQ(details.getLong(Tag::kDBEventID), Long(1, 2));
    EXPECT_EQ(details.getInteger(Tag::kTagLevel), 3);
    EXPECT_EQ(RoomDetails::parse("kDBEventID,LONG,5").getLong(Tag::kDBEventID), Long(0, 5));

    RoomDetails kept = RoomDetails::fromJson(runtime::Json::parse(details.toJson().write()));
    EXPECT_TRUE(kept.containsAll(details) && kept.size() == 3);
    Ref<MessageBody> body = MessageBody::makeBody(Tag::kTagDetails);
    writeRecord(*body, details);
    EXPECT_TRUE(readRecord<RoomDetails>(*body).containsAll(details));
}

struct RequestCase {
    const char* text;
    const char* room;
    const char* game;
    int owner;
    const char* category;
};

TEST(RoomRequestTest, ReadsTexts) {
    const RequestCase cases[] = {
        {"game:pool", "gamewrappers/generic", "pool", 0, ""},    {"game:", "gamewrappers/generic", "", 0, ""},
        {"game:pool,pool_game,x", "pool_game", "pool", 0, ""},   {"pier", "pier", "", 0, ""},
        {"condos/condo1, 1002 ", "condos/condo1", "", 1002, ""}, {"pier,mine", "pier", "", 0, ""},
        {"sideshow,0,Music,x", "sideshow", "", 0, "Music"},
    };
    for (const RequestCase& row : cases) {
        RoomRequest request;
        request.fromString(row.text);
        EXPECT_EQ(request.room(), row.room) << row.text;
        EXPECT_EQ(request.game(), row.game) << row.text;
        EXPECT_EQ(request.useridOwner(), row.owner) << row.text;
        EXPECT_EQ(request.details().getString(Tag::kTagCategory), row.category) << row.text;
    }
    EXPECT_THROW(RoomRequest().fromString(""), std::invalid_argument);
}

TEST(RoomRequestTest, SameRoomAsksForDetailsOfTheOther) {
    RoomDetails music = {{Tag::kTagCategory, Types::STRING, "Music"}};
    RoomRequest plain("sideshow"), withMusic("sideshow", "", 0, 0, false, music);
    EXPECT_TRUE(withMusic.isSameRoom(plain));
    EXPECT_FALSE(plain.isSameRoom(withMusic));
    EXPECT_FALSE(plain.isSameRoom(RoomRequest("sideshow", "", 7)));
    RoomDetails party = {{Tag::kDBEventID, Types::LONG, Long(1, 2)}};
    RoomRequest first("chat", "", 0, 0, false, party), second("chat", "", 0, 0, false, party);
    EXPECT_TRUE(first.isSameRoom(second));
    EXPECT_EQ(first.partyid(), Long(1, 2));
    RoomDetails zero = {{Tag::kTagLevel, Types::INTEGER, 0}};
    EXPECT_FALSE(RoomRequest("a", "", 0, 0, false, zero).isSameRoom(RoomRequest("a", "", 0, 0, false, zero)));
}

struct Taker {
    void message(Message&) { taken += "message "; }
    void body(const MessageBody&) { taken += "body "; }
    void nothing() { taken += "nothing "; }
    std::string taken;
};

TEST(MessageTableTest, HandsMessagesToTheirFunctions) {
    const MessageTable<Taker> table = {
        {MsgTag::kTagMessageChat, &Taker::message},
        {MsgTag::kTagMessageFriends, &Taker::body},
        {MsgTag::kTagMessageAFK, &Taker::nothing}};
    Taker taker;
    for (MsgTag kind : {MsgTag::kTagMessageAFK, MsgTag::kTagMessageChat, MsgTag::kTagMessageFriends}) {
        EXPECT_TRUE(table.hand(taker, *Message::makeMessage(kind)));
    }
    EXPECT_FALSE(table.hand(taker, *Message::makeMessage(MsgTag::kTagMessageMove)));
    EXPECT_EQ(taker.taken, "nothing message body ");
}

}  // namespace
}  // namespace zantalia
