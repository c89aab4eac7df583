#include "client/directory/DirectoryEntry.h"
#include "client/model/CrewRanks.h"
#include "client/model/Kearnitem.h"
#include "client/model/PlayerDetails.h"
#include "client/model/ShopMessages.h"
#include "client/protocol/ListQuery.h"
#include "client/protocol/PlainMessages.h"
#include "localworld/Asked.h"
#include "localworld/Catalogue.h"
#include "localworld/Crews.h"
#include "localworld/Dates.h"
#include "localworld/Economy.h"
#include "localworld/Homes.h"
#include "localworld/Inhabitants.h"
#include "localworld/Letters.h"
#include "localworld/Relations.h"
#include "localworld/answers/Crews.h"
#include "localworld/answers/Friends.h"
#include "localworld/tests/TownTest.h"
#include "runtime/Codec.h"
#include "runtime/Loop.h"
#include "runtime/Pictures.h"

namespace localworld {
namespace {

constexpr int kMarlo = 97001, kNella = 97007, kTansy = 97002, kLamplighters = 4999999;

struct CrewsTest : TownTest {
    CrewsTest() {
        welcome({&mia, &noah});
        changePurse(*world, world->person(mia.id)->account, 1000, 100, "test");
        gems = world->person(mia.id)->account.gems;
    }

    static bool may(Visitor& who, MsgTag kind, const auto& wish) {
        who.say(who.info, kind, wish);
        return who.last<StatusReply>(kind).kserror.fSuccess();
    }
    static int found(Visitor& who, const std::string& name) {
        who.say(who.info, MsgTag::kTagMessageCrewAdmin, CrewAdmin{.action = 1, .name = name});
        return who.last<CrewAdminReply>(MsgTag::kTagMessageCrewAdmin).userid;
    }
    void invite(int player) { mia.say(mia.info, MsgTag::kTagMessageJoinCrew, JoinCrewReply{player}); }
    static void accept(Visitor& who, int inviter, int crew) {
        who.say(who.info, MsgTag::kTagMessageAcceptCrew, CrewInviteAnswer{inviter, crew, true});
    }
    int rankOf(int player) { return crewMember(*world, player).rank; }
    std::string passFor(int guests) {
        constexpr MsgTag kind = MsgTag::kTagMessageRequestCrewInvitation;
        return mia.answer<RequestCrewInvitationReply>(kind, RequestCrewInvitation{guests}).id;
    }
    void mail(const Visitor& from, const std::string& to, const std::string& pass, int present = 0) {
        runtime::HttpQuery query;
        query.method = runtime::HttpMethod::Post;
        query.url = "http://127.0.0.1:8090/ext/photo_mail";
        query.setHeader("Content-Type", "application/x-www-form-urlencoded");
        query.body = runtime::formEncode(
            {{"sessionID", from.session},
             {"to", to},
             {"message", "Come along!"},
             {"crew_invitation_id", pass},
             {"gift_id", std::to_string(present)}});
        EXPECT_EQ(world->answer(query).status, 200);
    }

    Visitor mia{world}, noah{world, "his device"};
    int gems = 0;  // hers, before she founds anything
};

TEST_F(CrewsTest, OnlyTheInvitedJoinAndRanksDecide) {
    const int crew = found(mia, "Night Owls");
    ASSERT_GT(crew, 0);
    EXPECT_EQ(world->person(mia.id)->account.gems, gems - zantalia::kGemsForCrew);
    accept(noah, mia.id, crew);
    EXPECT_EQ(rankOf(noah.id), 0) << "nobody has asked him";
    constexpr int kNobody = 1000000;
    world->store().run("INSERT INTO friends VALUES (?, ?)", {noah.id, kNobody});
    accept(noah, kNobody, crew);
    EXPECT_EQ(rankOf(noah.id), 0) << "nor has a friend who has no account any more";
    invite(noah.id);
    EXPECT_EQ(noah.last<JoinCrewReply>(MsgTag::kTagMessageJoinCrew).crewName, "Night Owls");
    accept(noah, mia.id, crew);
    EXPECT_EQ(rankOf(noah.id), crewRanks(*world, crew)->getNumRanks());

    const MsgTag change = MsgTag::kTagMessageCrewChangeRank, boot = MsgTag::kTagMessageBootCrewMember;
    EXPECT_FALSE(may(noah, change, CrewChangeRank{noah.id, 1})) << "himself";
    EXPECT_FALSE(may(noah, boot, AboutUser{mia.id})) << "his rank may not";
    EXPECT_FALSE(may(mia, MsgTag::kTagMessageLeaveCrew, zantalia::Nothing{})) << "she leads";
    EXPECT_TRUE(may(mia, change, CrewChangeRank{noah.id, 1}));
    EXPECT_EQ(rankOf(noah.id), 1);
    EXPECT_EQ(
        world->store().one("SELECT text FROM letters WHERE receiver = ? AND sender = ?", {noah.id, mia.id}).text(),
        "Your rank in Night Owls is Leader now.");
    EXPECT_EQ(rankOf(mia.id), 2) << "one leads";
    EXPECT_FALSE(may(mia, boot, AboutUser{noah.id})) << "the leader stays";
    EXPECT_TRUE(may(noah, boot, AboutUser{mia.id}));
    EXPECT_EQ(rankOf(mia.id), 0);
    EXPECT_FALSE(may(noah, boot, AboutUser{mia.id}));
    EXPECT_EQ(noah.last<StatusReply>(boot).kserror, Kserror::Missing) << "his rank is not to blame";
    EXPECT_TRUE(may(noah, MsgTag::kTagMessageLeaveCrew, zantalia::Nothing{})) << "he is the last";
}

TEST_F(CrewsTest, WhoeverHasAskedAndIsAwayReadsOfAYes) {
    const int crew = found(mia, "Night Owls");
    invite(noah.id);
    mia.say(mia.info, MsgTag::kTagMessageFriendRequest, zantalia::FriendRequest{.friendid = noah.id});
    mia.leave();
    accept(noah, mia.id, crew);
    noah.say(noah.info, MsgTag::kTagMessageFriendRequestAccept, zantalia::DropFriend{mia.id});
    const auto letters = world->store().rows(
        "SELECT text FROM letters WHERE receiver = ? AND sender = ? ORDER BY id", {mia.id, noah.id});
    const std::string name = world->account(noah.id)->name;
    ASSERT_EQ(letters.size(), 2u);
    EXPECT_EQ(letters[0][0].text(), name + " has joined your crew!");
    EXPECT_EQ(letters[1][0].text(), name + " and you are friends now.");

    constexpr int kNewFriends = 4;
    Visitor tom(world, "his phone");
    welcome({&tom});
    tom.say(tom.info, MsgTag::kTagMessageNotifyPreferences, NotifyPreferences{kNewFriends, false});
    tom.say(tom.info, MsgTag::kTagMessageFriendRequest, zantalia::FriendRequest{.friendid = noah.id});
    tom.leave();
    noah.say(noah.info, MsgTag::kTagMessageFriendRequestAccept, zantalia::DropFriend{tom.id});
    EXPECT_TRUE(areFriends(*world, tom.id, noah.id));
    EXPECT_TRUE(
        world->store().one("SELECT 1 FROM letters WHERE receiver = ? AND sender = ?", {tom.id, noah.id}).isNull())
        << "he wants no letters about it";
}

TEST_F(CrewsTest, WhoLeadsOpensTheBoxesThatItIsGiven) {
    constexpr int kBoxForTheHome = 6002;
    const int crew = found(mia, "Night Owls");
    accept(noah, mia.id, crew);
    const auto boxes = [&] {
        std::vector<Piece> pieces = world->homes().piecesOf(crew);
        std::erase_if(pieces, [](const Piece& piece) { return piece.item->id != kBoxForTheHome; });
        return pieces;
    };
    EXPECT_TRUE(
        may(mia, MsgTag::kTagMessageBuyItems, zantalia::BuyItems{.receiver = crew, .items = {{kBoxForTheHome}}}));
    ASSERT_EQ(boxes().size(), 1u);
    const zantalia::UseThings open{1, crew, {{kBoxForTheHome, boxes()[0].rank}}};
    const std::size_t before = world->homes().piecesOf(crew).size();
    EXPECT_FALSE(may(noah, MsgTag::kTagMessageUseItem, open));
    EXPECT_TRUE(may(mia, MsgTag::kTagMessageUseItem, open));
    EXPECT_TRUE(boxes().empty());
    EXPECT_EQ(world->homes().piecesOf(crew).size(), before) << "what was in it lies there";
    EXPECT_FALSE(may(mia, MsgTag::kTagMessageUseItem, open));
}

TEST_F(CrewsTest, ItEndsWithItsLastMember) {
    constexpr int kVase = 5035;
    const int crew = found(mia, "Night Owls");
    invite(noah.id);
    EXPECT_TRUE(may(mia, MsgTag::kTagMessageLeaveCrew, zantalia::Nothing()));
    EXPECT_TRUE(world->asked().open(Asked::Crew, 0, noah.id).empty());
    EXPECT_FALSE(may(noah, MsgTag::kTagMessageBuyItems, zantalia::BuyItems{.receiver = crew, .items = {{kVase}}}))
        << "nobody would have his present";
    changePurse(*world, world->person(noah.id)->account, 0, 100, "test");
    EXPECT_GT(found(noah, "Night Owls"), crew) << "the name is free, the number is not";
}

// In an older world a player has taken in everybody in town before they had a crew.
TEST_F(CrewsTest, NobodyIsLedToOneWhoseMembersAreAllInAnother) {
    constexpr int kVase = 5035, kNightKitchen = 4999998;
    const int crew = found(mia, "Night Owls");
    world->store().run("UPDATE crewMembers SET crew = ? WHERE crew = ?", {crew, kNightKitchen});
    const zantalia::ListQuery all{.filter = {}, .size = 40};
    const auto crews = noah.answer<zantalia::DirectoryReply>(MsgTag::kTagMessageGetCrews, all).result.value();
    EXPECT_EQ(std::ranges::count(crews.entries, kNightKitchen, &zantalia::DirectoryEntry::userID), 0);
    const zantalia::BuyItems present{.receiver = kNightKitchen, .items = {{kVase}}};
    EXPECT_FALSE(may(noah, MsgTag::kTagMessageBuyItems, present)) << "nobody would have it";
}

TEST_F(CrewsTest, NamesHaveSixteenLettersOfAnyLanguage) {
    const struct {
        const char *name, *proposed;  // none: it is free
    } cases[] = {
        {"Ночные совы", ""},
        {"The Lamplighters", "Lamplighters 2"},
        {"Call 555 1234567", ""},
        {"Marlo Quince", "Marlo Quince 2"},
        {"Ночные совы и сычи", "Ночные совы и 2"},
        {"Night\nOwls", ""}};
    for (const auto& [name, proposed] : cases) {
        const auto reply = mia.answer<AvatarNameReply>(MsgTag::kTagMessageIsAvatarNameOK, IsAvatarNameOK{name});
        EXPECT_EQ(reply.other, proposed) << name;
    }
    EXPECT_EQ(found(mia, "Night\nOwls"), 0);
    EXPECT_GT(found(mia, "Ночные совы"), 0);
}

TEST_F(CrewsTest, AnInvitationByMailOpensTheDoorOnce) {
    const int crew = found(mia, "Night Owls");
    const std::string pass = passFor(1);
    ASSERT_FALSE(pass.empty());
    const auto write = [&](const Visitor& from, const Visitor& to) {
        mail(from, mailAddress(world->person(to.id)->account), pass);
    };
    Visitor tom(world, "his other device");
    tom.signIn();
    tom.enter();
    write(noah, tom);
    accept(tom, mia.id, crew);
    EXPECT_EQ(rankOf(tom.id), 0) << "the pass is hers";
    write(mia, noah);
    accept(noah, mia.id, crew);
    EXPECT_EQ(rankOf(noah.id), crewRanks(*world, crew)->getNumRanks());
    write(mia, tom);
    accept(tom, mia.id, crew);
    EXPECT_EQ(rankOf(tom.id), 0) << "it was for one";
}

TEST_F(CrewsTest, WhoeverIsWrittenToJoinsAndBringsSomethingOnce) {
    const int crew = found(mia, "Night Owls"), gems = world->person(mia.id)->account.gems;
    const Account traveller = world->inhabitants().travellers().at(0);
    const std::string pass = passFor(3);
    const std::string address = mailAddress(traveller);
    mail(mia, address + ", " + mailAddress(world->person(kTansy)->account), pass);
    mail(mia, address, pass);
    runtime::Loop::get().step(200000);
    EXPECT_EQ(crewMember(*world, kTansy).crew, crew);
    EXPECT_EQ(crewMember(*world, traveller.id).crew, crew);
    EXPECT_EQ(world->accounts().find(mia.id)->gems, gems + 10 + 1);  // one for her first letter of the day
}

TEST_F(CrewsTest, WhoCannotJoinHearsWhy) {
    const int crew = found(mia, "Night Owls");
    invite(noah.id);
    world->store().run("INSERT INTO blocks VALUES (?, ?)", {noah.id, mia.id});
    accept(noah, mia.id, crew);
    for (Visitor* who : {&mia, &noah}) {
        EXPECT_EQ(who->last<AcceptCrewReply>(MsgTag::kTagMessageAcceptCrew).kserror, Kserror::NoJoining);
    }
}

TEST_F(CrewsTest, AnInvitationToAFullCrewHoldsUntilThereIsRoom) {
    const int crew = found(mia, "Night Owls");
    invite(noah.id);
    for (int i = 0; i < 100; ++i) world->store().run("INSERT INTO crewMembers VALUES (?, ?, 3)", {1000000 + i, crew});
    accept(noah, mia.id, crew);
    EXPECT_EQ(noah.last<AcceptCrewReply>(MsgTag::kTagMessageAcceptCrew).kserror, Kserror::Full);
    EXPECT_EQ(rankOf(noah.id), 0);
    world->store().run("DELETE FROM crewMembers WHERE player = 1000000");
    world->store().run("DELETE FROM crewMembers WHERE player = 1000001");
    accept(noah, mia.id, crew);
    EXPECT_GT(rankOf(noah.id), 0);
}

TEST_F(CrewsTest, WhoWritesToAFriendHearsThatHeHasACrew) {
    found(mia, "Night Owls");
    changePurse(*world, account(noah), 0, 100, "test");
    found(noah, "Day Larks");
    const std::string pass = passFor(1), address = mailAddress(account(noah));
    mail(mia, address, pass);
    EXPECT_FALSE(mia.last(MsgTag::kTagMessageAcceptCrew)) << "it would say whose address that is";
    befriend(*world, mia.id, noah.id);
    mail(mia, address, pass);
    EXPECT_EQ(mia.last<AcceptCrewReply>(MsgTag::kTagMessageAcceptCrew).kserror, Kserror::AlreadyHas);
}

TEST_F(CrewsTest, APresentComesWithTheFirstLetter) {
    constexpr int kTeapot = 17318;
    for (int letter = 0; letter < 2; ++letter) {
        mail(mia, mailAddress(account(noah)), "", kTeapot);
        const auto things = world->accounts().owned(noah.id);
        EXPECT_EQ(std::ranges::count(things, kTeapot, [](const Owned& one) { return one.item->id; }), 1);
    }
}

TEST_F(CrewsTest, InhabitantsComeAlongButNotFromAnotherCrew) {
    const int crew = found(mia, "Night Owls");
    for (int who : {kTansy, kNella, kTansy}) invite(who);
    EXPECT_EQ(mia.last<AcceptCrewReply>(MsgTag::kTagMessageAcceptCrew).kserror, Kserror::AlreadyHas);
    runtime::Loop::get().step(5000);
    EXPECT_TRUE(mia.last<AcceptCrewReply>(MsgTag::kTagMessageAcceptCrew).kserror.fSuccess()) << "asked twice";
    EXPECT_EQ(crewMember(*world, kTansy).crew, crew);
    EXPECT_EQ(crewMember(*world, kNella).crew, kLamplighters);
}

TEST_F(CrewsTest, OnlyMembersReadItsSecret) {
    const int crew = found(mia, "Night Owls");
    EXPECT_TRUE(may(mia, MsgTag::kTagMessageUpdateDetails,
                    UpdateDetails{.userid = crew, .description = "We hoot", .privateDescription = "At nine"}));
    for (const auto& [who, secret] : {std::pair(mia.id, "At nine"), {noah.id, ""}}) {
        const auto page = crewDetails(*world, crew, who);
        EXPECT_EQ(page->description, "We hoot");
        EXPECT_EQ(page->descriptionPrivate.value_or(""), secret);
    }
}

TEST_F(CrewsTest, TheLamplightersTakeInWhoAsksThem) {
    mia.stand(world->person(kMarlo)->at());
    const struct {
        const char* words;
        bool fAsked;
    } cases[] = {{"How do I join a contest?", false}, {"Is that a screw?", false}, {"May I join you?", true}};
    for (const auto& [words, fAsked] : cases) {
        mia.chat(words);
        runtime::Loop::get().step(5000);
        ASSERT_EQ(bool(mia.last(MsgTag::kTagMessageJoinCrew)), fAsked) << words;
    }
    accept(mia, kMarlo, kLamplighters);
    EXPECT_EQ(rankOf(mia.id), 3);
}

TEST_F(CrewsTest, WhoLeavesHerCrewToATownspersonMayHaveItBack) {
    const int crew = found(mia, "Night Owls");
    const auto& people = world->person(mia.id)->room()->people();
    const auto fFree = [&](const auto& one) { return !one->fPlayer && !rankOf(one->id()); };
    const auto host = std::ranges::find_if(people, fFree);
    ASSERT_NE(host, people.end());
    const int friendly = (*host)->id();
    invite(friendly);
    runtime::Loop::get().step(5000);
    ASSERT_TRUE(may(mia, MsgTag::kTagMessageCrewChangeRank, CrewChangeRank{friendly, 1}));
    ASSERT_TRUE(may(mia, MsgTag::kTagMessageLeaveCrew, zantalia::Nothing{}));
    EXPECT_EQ(mia.last<JoinCrewReply>(MsgTag::kTagMessageJoinCrew).crewName, "Night Owls");

    // She has a look at another one first.
    world->asked().ask({Asked::Crew, kMarlo, mia.id, kLamplighters});
    accept(mia, kMarlo, kLamplighters);
    EXPECT_EQ(rankOf(mia.id), 3);
    ASSERT_TRUE(may(mia, MsgTag::kTagMessageLeaveCrew, zantalia::Nothing{}));
    accept(mia, friendly, crew);
    EXPECT_EQ(crewMember(*world, mia.id).crew, crew);
    EXPECT_EQ(rankOf(mia.id), 1);
    EXPECT_EQ(rankOf(friendly), 2);

    // So may Noah, to whom she has given it.
    invite(noah.id);
    accept(noah, mia.id, crew);
    ASSERT_TRUE(may(mia, MsgTag::kTagMessageCrewChangeRank, CrewChangeRank{noah.id, 1}));
    ASSERT_TRUE(may(mia, MsgTag::kTagMessageLeaveCrew, zantalia::Nothing{}));
    ASSERT_TRUE(may(noah, MsgTag::kTagMessageCrewChangeRank, CrewChangeRank{friendly, 1}));
    ASSERT_TRUE(may(noah, MsgTag::kTagMessageLeaveCrew, zantalia::Nothing{}));
    accept(noah, friendly, crew);
    EXPECT_EQ(rankOf(noah.id), 1);
}

TEST_F(CrewsTest, RanksAreSavedByWhoLeadsAndHaveNamesOfTheirOwn) {
    const int crew = found(mia, "Night Owls");
    const auto save = [&](Visitor& who, const std::string& second) {
        const Ref<CrewRanks> table = crewRanks(*world, crew);
        table->setName(2, second);
        table->setBooleanProperty(1, CrewRanks::BOOT_MEMBERS, false);
        return who
            .answer<CrewRanksMessage>(
                MsgTag::kTagMessageCrewRanks, CrewRanksMessage{.action = 2, .crew = crew, .ranks = table->list()})
            .kserror->code();
    };
    EXPECT_NE(save(mia, "Leader"), 0) << "two of one name";
    EXPECT_NE(save(noah, "Barn Owl"), 0) << "not his crew";
    invite(noah.id);
    accept(noah, mia.id, crew);
    noah.heard.clear();
    EXPECT_EQ(save(mia, "Barn Owl"), 0);
    EXPECT_TRUE(noah.last(MsgTag::kTagMessageMyDetails)) << "then his program asks what he may";
    EXPECT_EQ(crewRanks(*world, crew)->getName(2), "Barn Owl");
    EXPECT_TRUE(mayInCrew(*world, mia.id, crew, CrewRanks::BOOT_MEMBERS)) << "the leader keeps all rights";
}

TEST_F(CrewsTest, APictureIsCheckedUploadedAndPaid) {
    const int crew = found(mia, "Night Owls");
    const auto leg = [&](Visitor& who, int number, Long id) {
        who.say(
            who.info, MsgTag::kTagMessageUploadImage, UploadWish{.leg = number, .type = 3, .owner = crew, .id = id});
        return who.last<UploadStep>(MsgTag::kTagMessageUploadImage);
    };
    EXPECT_FALSE(leg(noah, 1, {}).kserror.fSuccess()) << "not his crew";
    const Long id = leg(mia, 1, {}).id;
    const auto upload = [&](const std::string& bytes) {
        runtime::HttpQuery query;
        query.method = runtime::HttpMethod::Post;
        query.url = "http://127.0.0.1:8090/ext/imageUpload";
        query.setHeader("Content-Type", "multipart/form-data; boundary=b");
        const std::string begin = "--b\r\nContent-Disposition: form-data; name=\"";
        query.body = begin + "sessionID\"\r\n\r\n" + mia.session + "\r\n" + begin + "imageID\"\r\n\r\n" +
                     std::to_string(id.to64()) + "\r\n" + begin + "Filedata\"; filename=\"owl.png\"\r\n" +
                     "Content-Type: image/png\r\n\r\n" + bytes + "\r\n--b--\r\n";
        return world->answer(query).status;
    };
    EXPECT_EQ(upload("no picture"), 415);
    EXPECT_FALSE(leg(mia, 2, id).kserror.fSuccess()) << "nothing has come";
    EXPECT_EQ(upload(runtime::encodePng(runtime::Pixels(400, 200, 0xFF3366CC))), 200);
    runtime::HttpQuery query;
    query.url = "http://127.0.0.1:8090/image/crews/own/" + std::to_string(id.to64()) + "/small.png";
    EXPECT_EQ(world->answer(query).status, 404) << "she may still think better of it";
    EXPECT_TRUE(leg(mia, 2, id).kserror.fSuccess());
    EXPECT_EQ(world->person(mia.id)->account.gems, gems - zantalia::kGemsForCrew - zantalia::kGemsForCrewPicture);
    const auto news = noah.last<zantalia::DetailsOf>(MsgTag::kTagMessageCharacterDetail);
    EXPECT_EQ(news.details->approvedURL_, "own/" + std::to_string(id.to64())) << "jerseys show it to all";
    const auto size = runtime::pictureSize(world->answer(query).body);
    ASSERT_TRUE(size);
    EXPECT_EQ(size->width, 55);
}

TEST_F(CrewsTest, EachFloorOfTheGemLiftGivesItsPrizeOnce) {
    const auto prizes = [&] {
        mia.say(mia.info, MsgTag::kTagMessageInbox, InboxWish{.count = 100});
        return mia.last(MsgTag::kTagMessageInbox)->getBody().children().size();
    };
    found(mia, "Night Owls");  // a hundred gems have come in: the crew's first floor
    const auto before = prizes();
    runtime::Loop::get().step(31000);
    EXPECT_EQ(prizes(), before + 1);
    EXPECT_TRUE(mia.last<zantalia::WardrobeNews>(MsgTag::kTagMessageEarnItem).fMore) << "her bar counts anew";
    runtime::Loop::get().step(31000);
    EXPECT_EQ(prizes(), before + 1);

    // She stays away from the twenty-second on, and comes back in the new year: the second floor was reached meanwhile.
    mia.leave();
    world->accounts().book(account(mia), "test", 0, 60);
    runtime::Clock::advance(double(12 * kDays));
    mia.signIn(mia.id);
    mia.enter();
    const auto back = prizes();
    runtime::Loop::get().step(31000);
    EXPECT_EQ(prizes(), back + 1);
    runtime::Loop::get().step(31000);
    EXPECT_EQ(prizes(), back + 1);
}

TEST_F(CrewsTest, WhoIsAwayWhenTheLiftReachesItsFirstFloorGetsItToo) {
    befriend(*world, mia.id, noah.id);
    runtime::Loop::get().step(31000);
    mia.leave();
    world->accounts().book(account(noah), "test", 0, 10);
    runtime::Clock::advance(double(12 * kDays));  // into the new year
    mia.signIn(mia.id);
    mia.enter();
    runtime::Loop::get().step(31000);
    mia.say(mia.info, MsgTag::kTagMessageInbox, InboxWish{.count = 100});
    const auto letters = readRecord<zantalia::Inbox>(*mia.last(MsgTag::kTagMessageInbox)).letters;
    EXPECT_EQ(std::ranges::count(letters, "<meta><invitedprize itemid=\"26147\"/></meta>", &Letter::meta), 1);
}

}  // namespace
}  // namespace localworld
