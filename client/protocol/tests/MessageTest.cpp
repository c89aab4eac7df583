/*
 * Messages are checked against sample frames from a JSON file and against bodies built by hand.
 * The helpers turn a JSON description into a message and a frame into bytes, and words() makes two
 * bodies comparable as text. The sample tests run both ways, reading frames and writing them
 * again, while the others cover limits, conversions between field types, storage of long texts and
 * the hiding of secrets in debug output.
 */
#include <fstream>
#include <nlohmann/json.hpp>

#include "client/diag/tests/LogCapture.h"
#include "client/protocol/Message.h"
#include "client/protocol/MessageLog.h"
#include "client/protocol/MyByteArray.h"
#include "runtime/Codec.h"

using namespace zantalia;
using Json = nlohmann::json;

namespace {

// messages.json: messages beside the frames that carry them, and frames that are not as they should be.
const Json& samples() {
    // Parsed once, at the first call. The path is relative, so the tests have to run from the
    // directory that holds client/.
    static const Json file = Json::parse(std::ifstream("client/protocol/tests/messages.json"));
    return file;
}

std::string frameOf(const Message& message) {
    MyByteArray buffer;
    EXPECT_TRUE(message.writeMessage(buffer));
    return "<m>" + runtime::base64Encode(buffer.bytes()) + "</m>";
}

// The payload as the socket cuts it out.
MyByteArray bytesOf(std::string frame) {
    while (frame.starts_with("<m>")) frame.erase(0, 3);
    // Text that is not Base64 becomes an empty buffer instead of an error here, so the failure
    // shows up in readMessage. Without a closing "</m>" find gives npos, and the whole rest is
    // taken.
    return MyByteArray(runtime::base64Decode(frame.substr(0, frame.find("</m>"))).value_or(""));
}

FieldValue valueOf(const std::string& type, const Json& value) {
    // The order of the cases matters: the two named array types must come before the general test
    // for arrays, which would read their elements as integers. A LONG is given as decimal text,
    // and a FIXED_POINT as a pair whose second element is the first argument of fromFixed.
    if (type == "LONG") return Long::from64(std::stoll(value.get<std::string>()));
    if (type == "FIXED_POINT") return Fixp::fromFixed(value[1].get<int>(), value[0].get<int>());
    if (type == "BOOLEAN_ARRAY") return value.get<std::vector<bool>>();
    if (type == "STRING_ARRAY") return value.get<std::vector<std::string>>();
    if (value.is_array()) return value.get<std::vector<std::int32_t>>();
    if (value.is_boolean()) return value.get<bool>();
    if (value.is_string()) return value.get<std::string>();
    // Numbers pass through 64 bits before they are narrowed, so 4294967295 in the file becomes -1.
    return value.is_null() ? FieldValue() : FieldValue(std::int32_t(value.get<std::int64_t>()));
}

// Fills the body and then its children, depth first. Either key may be absent and then counts as
// an empty array.
void fill(MessageBody& body, const Json& from) {
    for (const Json& field : from.value("fields", Json::array())) {
        const std::string type = field[1];
        const Types known = Types::makeTypeFromName(type);
        // A type name that is not known becomes kInvalidType, so samples can hold fields of a type
        // that does not exist.
        body.addField(Tag::makeTagFromName(field[0].get<std::string>()), known ? known : Types::kInvalidType,
                      valueOf(type, field[2]));
    }
    for (const Json& child : from.value("children", Json::array())) {
        fill(body.createChild(Tag::makeTagFromName(child["tag"].get<std::string>())), child);
    }
}

// The samples give a type as a number or by name. A name that matches none of the messages to
// check yields a default MsgTag.
MsgTag kindOf(const Json& type) {
    if (type.is_number()) return MsgTag(type.get<int>());
    for (MsgTag kind : MsgTag::getMessagesToCheck()) {
        if (kind.toDebugString() == type.get<std::string>()) return kind;
    }
    return {};
}

Ref<Message> messageOf(const Json& from) {
    // The mask brings the sender into the range 0 to 65535, so that -1 becomes 65535.
    auto message = Message::makeMessage(kindOf(from["type"]), from["sender"].get<int>() & 0xFFFF);
    fill(message->getBody(), from);
    return message;
}

// A body in words, without regard to the order of its fields.
std::string words(const MessageBody& body) {
    std::vector<std::string> fields;
    for (const MessageField& field : body.getFields()) fields.push_back(field.toString());
    // Only the fields are sorted. Children keep their order, so two bodies with swapped children
    // give different words.
    std::sort(fields.begin(), fields.end());
    std::string text = std::to_string(body.getTagValue()) + "{";
    for (const std::string& field : fields) text += field;
    for (const MessageBody* child : body.children()) text += words(*child);
    return text + "}";
}

}  // namespace

TEST(Message, SamplesAreWrittenAndReadAsGiven) {
    for (const Json& sample : samples()["valid"]) {
        SCOPED_TRACE(sample["name"].get<std::string>());
        const std::string frame = sample["frame"];
        const Ref<Message> message = messageOf(sample["message"]);
        MyByteArray buffer = bytesOf(frame);
        auto read = runtime::make<Message>();
        EXPECT_TRUE(read->readMessage(buffer));
        EXPECT_TRUE(buffer.isEOF());
        EXPECT_EQ(words(read->getBody()), words(message->getBody()));
        EXPECT_EQ(read->getHeader().getMessageID(), sample["message"]["id"].get<int>());
        EXPECT_EQ(read->getHeader().getSender(), sample["message"]["sender"].get<int>());
        // The message that was read keeps its id, so this comparison can cover the whole frame.
        EXPECT_EQ(frameOf(*read), frame);

        // A message made anew differs in its id only, which lies in the characters 10 to 15 of the Base64 text.
        auto withoutId = [](std::string text) { return text.replace(3 + 6, 7, 7, '.'); };
        // Some samples have a second description that must lead to the same frame. Samples not
        // marked exact are left out, as are descriptions a sample does not have.
        for (const char* source : {"message", "also_from"}) {
            if (!sample["exact"].get<bool>() || !sample.contains(source)) continue;
            EXPECT_EQ(withoutId(frameOf(*messageOf(sample[source]))), withoutId(frame));
        }
    }
}

TEST(Message, WrongFramesEndAsTheySay) {
    LogCapture log;
    for (const Json& sample : samples()["wrong"]) {
        SCOPED_TRACE(sample["name"].get<std::string>());
        const std::string outcome = sample["outcome"];
        // These two outcomes are not checked by this test.
        if (outcome == "open" || outcome == "dropped") continue;
        MyByteArray buffer = bytesOf(sample["frame"]);
        auto read = runtime::make<Message>();
        if (outcome == "lost") {
            EXPECT_THROW(read->readMessage(buffer), std::exception);
            continue;
        }
        // Any outcome but "delivered" must return false here, and even then the sender and the
        // fields must have been read.
        EXPECT_EQ(read->readMessage(buffer), outcome == "delivered");
        EXPECT_EQ(read->getHeader().getSender(), sample["message"]["sender"].get<int>());
        EXPECT_EQ(words(read->getBody()), words(messageOf(sample["message"])->getBody()));
    }
}

TEST(Message, CutShortAnywhereItIsNoMessage) {
    for (const Json& sample : samples()["valid"]) {
        SCOPED_TRACE(sample["name"].get<std::string>());
        const MyByteArray whole = bytesOf(sample["frame"]);
        for (std::size_t size = 0; size < whole.length(); ++size) {
            MyByteArray part(std::string(whole.bytes().substr(0, size)));
            EXPECT_THROW(runtime::make<Message>()->readMessage(part), EndOfData) << size;
        }
    }
}

TEST(Message, NestingHasALimit) {
    // The message's own body counts as the first level, so a depth of 64 means 63 children, each
    // inside the one before.
    auto nested = [](int depth) {
        auto message = Message::makeMessage(MsgTag::kTagMessageEcho);
        MessageBody* body = &message->getBody();
        for (int i = 1; i < depth; ++i) body = &body->createChild(Tag::kTagData);
        MyByteArray buffer;
        message->writeMessage(buffer);
        // Writing leaves the position behind the data, so the buffer is rewound for the reader.
        buffer.setPosition(0);
        return buffer;
    };
    MyByteArray deepest = nested(64), tooDeep = nested(65);
    EXPECT_TRUE(runtime::make<Message>()->readMessage(deepest));
    EXPECT_THROW(runtime::make<Message>()->readMessage(tooDeep), std::runtime_error);
}

TEST(Message, SenderFitsAShort) {
    auto message = Message::makeMessage(MsgTag::kTagMessagePing, 21);
    EXPECT_THROW(message->setSender(65536), std::out_of_range);
    EXPECT_THROW(message->setSender(-1), std::out_of_range);
    // The refused values must leave the earlier sender in place.
    EXPECT_EQ(message->getSender(), 21u);
}

TEST(MessageBody, FieldsReadAsOtherKinds) {
    auto body = MessageBody::makeBody(Tag::kTagData);
    body->addBoolean(Tag::kTagNew, true);
    body->addInteger(Tag::kTagValue, -5);
    body->addField(Tag::kTagTime, Types::NULL_, {});
    body->addField(Tag::kTagList, Types::INTEGER_ARRAY, std::vector<std::int32_t>{1, 2});
    body->addString(Tag::kTagReconnect, "x");
    // Cut to 4294967297, which is 2^32 + 1, this wraps to the 1 expected below.
    body->addInteger(Tag::kTagSize, 4294967297.9);

    // A boolean does not read as a number: true gives 0 as an integer, and getLong throws further
    // down. The other way round works, as -5 counts as true.
    EXPECT_EQ(body->getInteger(Tag::kTagNew), 0);
    EXPECT_TRUE(body->getBoolean(Tag::kTagValue));
    EXPECT_EQ(body->getString(Tag::kTagValue), "-5");
    // The sign is carried into the high word: -5 is -1 above and 2^32 - 5 = 4294967291 below.
    EXPECT_EQ(body->getLong(Tag::kTagValue), Long(-1, 4294967291u));
    EXPECT_EQ(body->getString(Tag::kTagList), "1,2");
    EXPECT_EQ(body->getString(Tag::kTagTime), "null");
    // A null field has no date, whereas a field that is absent, as in the next line, gives 0.
    EXPECT_EQ(body->getDate(Tag::kTagTime), std::nullopt);
    EXPECT_EQ(body->getDate(Tag::kTagStart), 0);
    EXPECT_EQ(body->viewString(Tag::kTagChat), "x");  // another name of the same tag
    EXPECT_EQ(body->getInteger(Tag::kTagSize), 1);
    EXPECT_EQ(body->getKserror(), Kserror::Success);
    EXPECT_THROW(body->getLong(Tag::kTagNew), std::invalid_argument);
    // 256 is one more than a byte holds, and the failed call must not leave a field behind.
    EXPECT_THROW(body->addByte(Tag::kTagMax, 256), std::out_of_range);
    EXPECT_FALSE(body->fHasField(Tag::kTagMax));
}

// Twice as many fields as there is room for at first, each replaced once, and a child that outlives its parent.
TEST(MessageBody, GrowsAndLetsGo) {
    Ref<MessageBody> child;
    {
        auto body = MessageBody::makeBody(Tag::kTagData);
        // The shared reference keeps the child alive once it has been removed and the parent is
        // gone.
        child = body->createChild(Tag::kTagItem).share();
        // The second round writes the same hundred tags with 'b' instead of 'a', so the count
        // stays at 100 and no old text may remain. Lengths run from 300 to 399 and make the
        // storage grow.
        for (int round = 0; round < 2; ++round) {
            for (int tag = 300; tag < 400; ++tag)
                child->addString(Tag(tag), std::string(std::size_t(tag), char('a' + round)));
        }
        body->removeChild(child.get());
        EXPECT_FALSE(body->hasChildren());
    }
    EXPECT_EQ(child->getFields().size(), 100u);
    for (int tag = 399; tag >= 300; --tag) EXPECT_EQ(child->getString(Tag(tag)), std::string(std::size_t(tag), 'b'));
    child->addString(Tag::kDBUsers, "first last");
    // The new value is a view into the very field it replaces, so the text has to be kept intact
    // until it has been copied.
    child->addString(Tag::kDBUsers, child->viewString(Tag::kDBUsers).substr(6));
    EXPECT_EQ(child->getString(Tag::kDBUsers), "last");
    // 65535 is the largest number that fits in 16 bits, and this text is one longer.
    EXPECT_THROW(child->addString(Tag::kDBUsers, std::string(65536, 'x')), std::length_error);
}

TEST(MessageBody, TextsOfAnyLengthKeepToTheirRoom) {
    // Between the parent's fields children are created, and one of them gets a text under the same
    // tag as the parent. Trying each length from 110 to 319 moves the boundaries of the storage
    // through the text, which must come back unchanged.
    for (std::size_t length = 110; length < 320; ++length) {
        const std::string text(length, 'x');
        auto message = Message::makeMessage(MsgTag::kTagMessageUpdateDetails);
        message->addBoolean(Tag::kTagStatus, true);
        message->createChild(Tag::kTagUser);
        message->addString(Tag::kTagName, text);
        message->createChild(Tag::kTagUser).addString(Tag::kTagName, "next");
        EXPECT_EQ(message->getString(Tag::kTagName), text);
    }
}

TEST(MessageBody, SecretsStayOutOfItsTexts) {
    auto body = MessageBody::makeBody(MsgTag::kTagMessageInitializeConnection.getValue());
    body->addString(Tag::kTagSessionID, "s3cr3t");
    EXPECT_EQ(body->toDebugString().find("s3cr3t"), std::string::npos);
}

TEST(MessageLog, TellsWhatWasSaidButNoSecrets) {
    MessageLog::clear();
    Ref<Message> message = Message::makeMessage(MsgTag::kTagMessageLog);
    message->addString(Tag::kTagPassword, "moonlight");
    message->addInteger(Tag::kTagSource, 42);
    message->addString(Tag::kDBAnswer, "Pickle the cat");
    // The password has to be left out without any such call, while the answer is registered as a
    // text to hide.
    Output::hide("Pickle the cat");
    MessageLog::add(MessageLog::Way::Sent, "info", *message);
    const std::string text = MessageLog::text();
    EXPECT_NE(text.find(" to info: "), std::string::npos) << text;
    EXPECT_NE(text.find("kTagMessageLog"), std::string::npos) << text;
    EXPECT_NE(text.find("kTagSource=42"), std::string::npos) << text;
    for (const char* secret : {"moonlight", "Pickle"}) EXPECT_EQ(text.find(secret), std::string::npos) << text;
    // The log and the hidden texts outlive the test, so both are emptied for the next one.
    MessageLog::clear();
    Output::reset();
}
