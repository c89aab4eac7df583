/*
 * Records are sent through a message and back, to pin down how the field lists of a struct are
 * written and read. One fields() method serves both directions, so a record is compared whole
 * after written() has turned it into bytes and read() has rebuilt it. Further tests feed the
 * reader cut-off bytes, values of other types and children with unexpected tags, building the
 * bodies by hand where a written record could not show the case.
 */
#include "client/protocol/Fields.h"

#include <gtest/gtest.h>

#include "client/protocol/Message.h"
#include "client/protocol/MyByteArray.h"

namespace zantalia {
namespace {

struct Guest {
    int userid = 0;
    std::string name;
    std::optional<std::int64_t> since;
    void fields(auto& field) { field(Tag::kDBUserId, userid, Tag::kDBName, name, Tag::kDBAdded, since); }
    bool operator==(const Guest&) const = default;
};
enum class Mood { Merry = 1, Tired };
struct GuestBook {
    Kserror kserror = {};
    Long id = {};
    bool fOpen = true;
    double price = 0;
    std::uint32_t color = 0;
    std::vector<int> rooms = {};
    Guest host = {};
    std::optional<Guest> dancer = {}, singer = {};
    std::vector<Guest> guests = {};
    Mood mood = Mood::Merry;
    std::int16_t floor = 0;
    std::vector<std::string> songs = {};
    bool fAway = false;
    std::string note = {}, picture = {};
    double begins = 0;
    std::optional<std::int64_t> ends = {};
    // The plain calls take tags and members in pairs, while the named ones treat their members in
    // a special way. With ifSet the flag leaves no field at all when it is false, which written()
    // checks through fHasField.
    void fields(const auto& field) {
        field(Tag::kTagStatus, kserror, Tag::kDBID, id, Tag::kTagOpen, fOpen, Tag::kTagPrice, price);
        field(Tag::kDBColor, color, Tag::kTagPlace, rooms, Tag::kTagOwner, host, Tag::kTagDetails, dancer);
        field(Tag::kTagText, singer, Tag::kDBUsers, guests, Tag::kTagAction, mood, Tag::kTagZ, floor);
        field.each(Tag::kDBItems, Tag::kDBName, songs);
        field.ifSet(Tag::kTagAFK, fAway, Tag::kDBMessage, note);
        field.bytes(Tag::kTagImage, picture);
        field.time(Tag::kDBStart, begins, Tag::kDBEnd, ends);
    }
    bool operator==(const GuestBook&) const = default;
};

std::string written(const GuestBook& book) {
    const auto message = messageWith(MsgTag::kTagMessageUserEventList, book);
    EXPECT_EQ(message->fHasField(Tag::kTagAFK), book.fAway);
    MyByteArray bytes;
    EXPECT_TRUE(message->writeMessage(bytes));
    return std::string(bytes.bytes());
}
GuestBook read(const std::string& bytes) {
    MyByteArray buffer(bytes);
    auto message = runtime::make<Message>(MessageBody::makeForReading(bytes.size()));
    // A refusal without an exception is turned into one here, so the test of cut-off copies can
    // expect a throw for either way of failing.
    if (!message->readMessage(buffer)) throw std::invalid_argument("unreadable");
    return readRecord<GuestBook>(message->getBody());
}

TEST(Fields, ComeBackAsTheyWereWritten) {
    // The values are picked to strain the encoding: 1LL << 40 needs more than 32 bits, -70000 more
    // than 16, and singer stays unset beside a dancer who is set. The picture starts with a zero
    // byte, so its length 4 must be given, or the string would end up empty.
    const GuestBook full{
        .kserror = Kserror::Full,
        .id = Long::from64(1LL << 40),
        .fOpen = false,
        .price = -12.345,
        .color = 0xFF1C1338,
        .rooms = {3, -70000},
        .host = {1, "Ebba", 5},
        .dancer = Guest{2, "Marlo", {}},
        .singer = {},
        .guests = {{3, "Żaba 🐸", 1LL << 50}, {}},
        .mood = Mood::Tired,
        .floor = -2,
        .songs = {"Tide", ""},
        .fAway = true,
        .note = "Back soon",
        .picture = std::string("\0PNG", 4),
        .begins = 1e12,
        .ends = 1LL << 41};
    for (const GuestBook& book : {full, GuestBook{.kserror = Kserror::Success}}) EXPECT_EQ(read(written(book)), book);
}

TEST(Fields, ACopyCutShortIsNoRecord) {
    const std::string whole = written({.rooms = {1, 2}, .guests = {{3, "Ebba", 4}}});
    // The loop stops one byte before the full length, and starts with no bytes at all.
    for (std::size_t size = 0; size < whole.size(); ++size) {
        EXPECT_THROW(read(whole.substr(0, size)), std::exception) << size;
    }
}

TEST(Fields, AnotherKindOfValueCostsNoRecordAndAnAbsentOneKeepsTheDefault) {
    auto body = MessageBody::makeBody(Tag::kDBUsers);
    EXPECT_TRUE(readRecord<GuestBook>(*body).fOpen);
    EXPECT_TRUE(readRecord<GuestBook>(*body).kserror.fSuccess());
    body->addShort(Tag::kDBUserId, 5);
    body->addInteger(Tag::kDBName, -5);
    EXPECT_EQ(readRecord<Guest>(*body), (Guest{5, "-5", {}}));
    // This replaces the short 5 under the same tag. 1LL << 32 has only zeros in its low 32 bits,
    // and the int member is expected to be 0. The text "soon" gives 0 and not an empty optional,
    // because the field is there.
    body->addLong(Tag::kDBUserId, Long::from64(1LL << 32));
    body->addString(Tag::kDBAdded, "soon");
    EXPECT_EQ(readRecord<Guest>(*body), (Guest{0, "-5", 0}));
    body->addByte(Tag::kTagOpen, 0);
    body->addString(Tag::kTagPrice, "3");
    body->addBoolean(Tag::kTagPlace, true);
    // The price sent as text and the rooms sent as a boolean leave their members at the defaults,
    // and only fOpen changes.
    EXPECT_EQ(readRecord<GuestBook>(*body), (GuestBook{.kserror = Kserror::Success, .fOpen = false}));
    EXPECT_THROW(writeRecord(*body, GuestBook{.price = 3e6}), std::invalid_argument);
}

// Servers tag them as they like.
RECORD(Dancer, (int, userid, kTagUser))
RECORD(Ball, (Dancer, first, kTagOwner, first), (std::optional<Dancer>, second, kTagOwner, second),
       (std::vector<Dancer>, all, kTagOwner, anyTag))
TEST(Fields, ChildrenAreFoundByTheirPlaceWhateverTheirTag) {
    const Ref<Message> message = Message::makeMessage(MsgTag::kTagMessageGroup);
    EXPECT_FALSE(readRecord<Ball>(*message).second);
    message->getBody().createChild(Tag::kDBUsers).addInteger(Tag::kTagUser, 3);
    message->getBody().createChild(Tag::kTagPlayer).addInteger(Tag::kTagUser, 5);
    // Both members name kTagOwner, yet the first child goes to first and the second to second;
    // anyTag gathers the two of them in all.
    const auto ball = readRecord<Ball>(*message);
    EXPECT_EQ(ball.first.userid, 3);
    ASSERT_TRUE(ball.second);
    EXPECT_EQ(ball.second->userid, 5);
    EXPECT_EQ(ball.all.size(), 2u);
}

}  // namespace
}  // namespace zantalia
