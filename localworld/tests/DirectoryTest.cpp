#include "client/directory/DirectoryEntry.h"
#include "client/protocol/ListQuery.h"
#include "localworld/tests/TownTest.h"

namespace localworld {
namespace {

using zantalia::DirectoryEntry;
using zantalia::DirectorySort;
using zantalia::ListQuery;

struct DirectoryAnswers : TownTest {
    DirectoryAnswers() { welcome({&mia}); }
    const MessageBody& ask(MsgTag kind, const ListQuery& query) {
        auto question = Message::makeMessage(kind, 1);
        writeRecord(question->getBody(), query);
        reply = mia.ask(*question);
        return *reply->getChildByTag(Tag::kTagResult);
    }

    Visitor mia{world};
    Ref<Message> reply;
};

TEST_F(DirectoryAnswers, ListsComeInPartsAndInOrder) {
    ListQuery query{.filter = {}, .size = 40, .sort = int(DirectorySort::kValue)};
    const MessageBody& all = ask(MsgTag::kTagMessageGetCondos, query);
    const int total = all.getInteger(Tag::kTagTotal);
    ASSERT_GT(total, 10);
    EXPECT_EQ(all.getInteger(Tag::kTagUser), -1) << "her home has not been photographed";
    std::vector<DirectoryEntry> homes;
    for (const MessageBody* one : all.children()) homes.push_back(readRecord<DirectoryEntry>(*one));
    EXPECT_TRUE(std::ranges::is_sorted(homes, std::greater(), &DirectoryEntry::value));

    query.start = 5;
    query.size = 3;
    const MessageBody& part = ask(MsgTag::kTagMessageGetCondos, query);
    ASSERT_EQ(part.getNumberChildren(), 3);
    EXPECT_EQ(part.getInteger(Tag::kTagTotal), total);
    EXPECT_EQ(readRecord<DirectoryEntry>(*part.getChild(0)).userID, homes[5].userID);
}

TEST_F(DirectoryAnswers, WhoHasNoFriendsSeesNobodyAmongThem) {
    const ListQuery query{.filter = {{{Tag::kDBFriends.getValue(), 1, zantalia::ValuesEnum::kGreaterThanOrEqual}}},
                          .size = 40};
    for (MsgTag kind : {MsgTag::kTagMessageGetCondos, MsgTag::kTagMessageGetTopPlayers}) {
        EXPECT_EQ(ask(kind, query).getInteger(Tag::kTagTotal), 0);
    }
}

}  // namespace
}  // namespace localworld
