// How many game-server messages a second are written and read, Base64 included: one of 6 fields with 50 children of 8
// fields, as a list of friends is.
#include <benchmark/benchmark.h>

#include "client/protocol/Fields.h"
#include "client/protocol/Message.h"
#include "client/protocol/MyByteArray.h"
#include "runtime/Codec.h"

using namespace zantalia;

// Builds the message call by call. It is measured itself, and also supplies the input of the other
// three benchmarks.
static std::string writeFriends(int count) {
    const Ref<Message> message = Message::makeMessage(MsgTag::kTagMessageFriends);
    message->addInteger(Tag::kTagUser, 1001);
    message->addInteger(Tag::kTagTotal, count);
    message->addLong(Tag::kTagTime, Long::from64(1450807328000));
    message->addBoolean(Tag::kTagNew, true);
    message->addString(Tag::kTagName, "Marigold Finch");
    message->addString(Tag::kTagText, "The friends of a player, one child each");
    for (int i = 0; i < count; ++i) {
        MessageBody& child = message->createChild(Tag::kTagFriend);
        child.addInteger(Tag::kDBUserId, 1000 + i);
        child.addInteger(Tag::kDBLevel, i);
        child.addInteger(Tag::kDBRank, -i);
        // More than 32 bits can hold, so both halves of the Long are in use.
        child.addLong(Tag::kDBMoney, Long::from64(5000000000 + i));
        child.addBoolean(Tag::kDBOnline, i % 2);
        // True unless i is a multiple of 3: false for 0 and 3, true for 1, 2, 4 and 5.
        child.addBoolean(Tag::kDBMale, i % 3);
        child.addString(Tag::kDBName, "Player Name");
        child.addString(Tag::kDBURL, "personal/10/01/1001/a-path-as-long-as-it-is");
    }
    MyByteArray buffer;
    message->writeMessage(buffer);
    return runtime::base64Encode(buffer.bytes());
}

static std::size_t readFriends(const std::string& text) {
    MyByteArray buffer(*runtime::base64Decode(text));
    const auto message = runtime::make<Message>();
    // A sum of 0 stands for a message that couldn't be read.
    if (!message->readMessage(buffer)) return 0;
    // Every field goes into the sum, so that no reading can be left out as unused. The value
    // itself means nothing, and it may wrap, as the ranks are negative.
    std::size_t sum =
        message->getInteger(Tag::kTagUser) + message->getInteger(Tag::kTagTotal) +
        message->getLong(Tag::kTagTime).getLower() + message->getBoolean(Tag::kTagNew) +
        message->getBody().viewString(Tag::kTagName).size() + message->getBody().viewString(Tag::kTagText).size();
    for (const MessageBody* child : message->children()) {
        sum += child->getInteger(Tag::kDBUserId) + child->getInteger(Tag::kDBLevel) + child->getInteger(Tag::kDBRank) +
               child->getLong(Tag::kDBMoney).getLower() + child->getBoolean(Tag::kDBOnline) +
               child->getBoolean(Tag::kDBMale) + child->viewString(Tag::kDBName).size() +
               child->viewString(Tag::kDBURL).size();
    }
    return sum;
}

// The same as records, as the program has them.
struct Friend {
    int userid = 0, level = 0, rank = 0;
    Long money;
    bool fOnline = false, fMale = false;
    std::string name, url;
    // Names each tag with the member that belongs to it, in the order in which writeFriends() adds
    // them. Reading and writing of records both rest on this one list, so a new field needs a
    // member and a pair here.
    void fields(const auto& field) {
        field(Tag::kDBUserId, userid, Tag::kDBLevel, level, Tag::kDBRank, rank, Tag::kDBMoney, money);
        field(Tag::kDBOnline, fOnline, Tag::kDBMale, fMale, Tag::kDBName, name, Tag::kDBURL, url);
    }
};
struct Friends {
    int userid = 0, total = 0;
    Long time;
    bool fNew = false;
    std::string name, text;
    std::vector<Friend> friends;
    void fields(const auto& field) {
        field(Tag::kTagUser, userid, Tag::kTagTotal, total, Tag::kTagTime, time, Tag::kTagNew, fNew);
        // The vector stands for the children: each Friend is one child with the tag kTagFriend.
        field(Tag::kTagName, name, Tag::kTagText, text, Tag::kTagFriend, friends);
    }
};

// The counterpart of readFriends(): the same decoding and parsing, but the fields end up in
// members, strings included, instead of a sum.
static Friends readRecords(const std::string& text) {
    MyByteArray buffer(*runtime::base64Decode(text));
    const auto message = runtime::make<Message>();
    message->readMessage(buffer);
    return readRecord<Friends>(*message);
}

static std::string writeRecords(const Friends& friends) {
    MyByteArray buffer;
    // The message is built anew from the record on each call, so its making is measured along with
    // the writing and the Base64.
    messageWith(MsgTag::kTagMessageFriends, friends)->writeMessage(buffer);
    return runtime::base64Encode(buffer.bytes());
}

static void write(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(writeFriends(int(state.range(0))));
}
// With 0 children only the six outer fields remain. The difference between the two results,
// divided by 50, is about the cost of one child.
BENCHMARK(write)->Arg(0)->Arg(50);

static void read(benchmark::State& state) {
    // Written once before the loop, so only the reading is timed.
    const std::string text = writeFriends(int(state.range(0)));
    for (auto _ : state) benchmark::DoNotOptimize(readFriends(text));
}
BENCHMARK(read)->Arg(0)->Arg(50);

// Shares its name with the function that takes Friends. BENCHMARK picks this one by its parameter,
// and the call in the loop picks the other by its argument.
static void writeRecords(benchmark::State& state) {
    // The record comes from a message that was written and read once, so it has the same contents
    // as in the other benchmarks.
    const Friends friends = readRecords(writeFriends(int(state.range(0))));
    for (auto _ : state) benchmark::DoNotOptimize(writeRecords(friends));
}
BENCHMARK(writeRecords)->Arg(0)->Arg(50);

static void readRecords(benchmark::State& state) {
    const std::string text = writeFriends(int(state.range(0)));
    // Decoding the Base64 is inside the loop, as it is in read(), so the two can be compared.
    for (auto _ : state) benchmark::DoNotOptimize(readRecords(text));
}
BENCHMARK(readRecords)->Arg(0)->Arg(50);

BENCHMARK_MAIN();
