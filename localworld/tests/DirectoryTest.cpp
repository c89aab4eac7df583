#include "client/directory/DirectoryEntry.h"
#include "client/model/PlayerDetails.h"
#include "client/protocol/ListQuery.h"
#include "localworld/Crews.h"
#include "localworld/answers/Crews.h"
#include "localworld/tests/TownTest.h"

namespace localworld {
namespace {

using zantalia::DirectoryEntry;
using zantalia::DirectoryPart;
using zantalia::DirectorySort;
using zantalia::ListQuery;

struct DirectoryAnswers : TownTest {
    DirectoryAnswers() { welcome({&mia}); }
    DirectoryPart ask(MsgTag kind, const ListQuery& query) {
        return mia.answer<zantalia::DirectoryReply>(kind, query).result.value();
    }

    Visitor mia{world};
};

TEST_F(DirectoryAnswers, ListsComeInPartsAndInOrder) {
    ListQuery query{.filter = {}, .size = 40, .sort = int(DirectorySort::kValue)};
    const DirectoryPart all = ask(MsgTag::kTagMessageGetCondos, query);
    ASSERT_GT(all.total, 10);
    EXPECT_EQ(all.own, -1) << "her home has not been photographed";
    EXPECT_TRUE(std::ranges::is_sorted(all.entries, std::greater(), &DirectoryEntry::value));

    query.start = 5;
    query.size = 3;
    const DirectoryPart part = ask(MsgTag::kTagMessageGetCondos, query);
    ASSERT_EQ(part.entries.size(), 3u);
    EXPECT_EQ(part.total, all.total);
    EXPECT_EQ(part.entries[0].userID, all.entries[5].userID);
}

TEST_F(DirectoryAnswers, WhoHasNoFriendsSeesNobodyAmongThem) {
    const ListQuery query{
        .filter = {{{Tag::kDBFriends.getValue(), 1, zantalia::ValuesEnum::kGreaterThanOrEqual}}}, .size = 40};
    for (MsgTag kind : {MsgTag::kTagMessageGetCondos, MsgTag::kTagMessageGetTopPlayers}) {
        EXPECT_EQ(ask(kind, query).total, 0);
    }
}

TEST_F(DirectoryAnswers, WhatItTellsOfACrewStandsOnItsPage) {
    const DirectoryPart crews = ask(MsgTag::kTagMessageGetCrews, {.filter = {}, .size = 40});
    ASSERT_GT(crews.total, 1);
    for (const DirectoryEntry& one : crews.entries) {
        const auto page = crewDetails(*world, one.userID, mia.id);
        const int members = int(crewMembers(*world, one.userID).size());
        EXPECT_EQ(page.value().description, one.description) << one.name;
        EXPECT_TRUE(members > 0 && members == one.users) << one.name << ": nobody could ask anybody in";
    }
}

}  // namespace
}  // namespace localworld
