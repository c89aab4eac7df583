// A player with a correct session who speaks the protocol himself.
#include <cstdlib>
#include <functional>
#include <random>
#include <set>
#include <sstream>

#include "client/account/AccountMessages.h"
#include "client/avatar/OutfitMessages.h"
#include "client/avatar/SavedOutfit.h"
#include "client/mail/album/AlbumMessages.h"
#include "client/model/GiftConstantsQV.h"
#include "client/model/RoomMessages.h"
#include "client/party/Kparty.h"
#include "client/party/PartyRequests.h"
#include "client/prizes/scratch/ScratchCard.h"
#include "client/profile/ProfileEvents.h"
#include "client/translation/TranslationMessages.h"
#include "localworld/Catalogue.h"
#include "localworld/Crews.h"
#include "localworld/Dates.h"
#include "localworld/Economy.h"
#include "localworld/Homes.h"
#include "localworld/Letters.h"
#include "localworld/World.h"
#include "localworld/answers/Collectors.h"
#include "localworld/answers/Friends.h"
#include "localworld/answers/Settings.h"
#include "localworld/tests/TownTest.h"
#include "runtime/Clock.h"
#include "runtime/Codec.h"
#include "runtime/Log.h"
#include "runtime/Pictures.h"
#include "runtime/Xml.h"

namespace localworld {
namespace {

struct HostileTest : TownTest {
    static constexpr int kHoodie = 3004, kCrown = 3031;
    static constexpr char kSecret[] = "secret";

    explicit HostileTest(World::Town town = World::Town::Zantalia) : TownTest(town) {
        world->accounts().newcomersCoins = 20000;
        welcome({&ada, &ben, &eve});
        names = {{"ada", ada.id}, {"ben", ben.id}, {"eve", eve.id}};
    }
    ~HostileTest() override { runtime::setLogSink({}); }

    // A message from one line: "kTagUser=ada kTagEmail{ kTagID=letter }". What isn't a name or a number is a text.
    Ref<Message> message(MsgTag kind, const std::string& line) const {
        auto message = Message::makeMessage(kind, 1);
        std::vector<MessageBody*> bodies{&message->getBody()};
        std::istringstream words(line);
        for (std::string word; words >> word;) {
            if (word == "}") {
                bodies.pop_back();
                continue;
            }
            const Tag tag = Tag::makeTagFromName(word.substr(0, word.find_first_of("={")));
            EXPECT_TRUE(tag) << word;
            if (word.ends_with('{')) {
                bodies.push_back(&bodies.back()->createChild(tag));
                continue;
            }
            const std::string value = word.substr(word.find('=') + 1);
            const auto name = names.find(value);
            if (name != names.end()) {
                bodies.back()->addInteger(tag, name->second);
            } else if (value.find_first_not_of("-0123456789") == value.npos) {
                bodies.back()->addInteger(tag, std::stoi(value));
            } else {
                bodies.back()->addString(tag, value);
            }
        }
        return message;
    }

    // A form, sent by Eve's program.
    std::string post(const std::string& page, const runtime::FormVariables& variables) const {
        runtime::HttpQuery query;
        query.method = runtime::HttpMethod::Post;
        query.url = "http://127.0.0.1:8090" + page;
        query.setHeader("Content-Type", "application/x-www-form-urlencoded");
        query.setHeader("Cookie", "loginid=" + eve.session);
        query.body = runtime::formEncode(variables);
        return world->answer(query).body;
    }

    // All that is hers, a line for each, and what others have made her hear or put into her home.
    std::set<std::string> belongings(const Visitor& of) {
        std::set<std::string> all;
        for (const char* question :
             {"SELECT 'is', name, level, coins, gems FROM players WHERE id = ?",
              "SELECT 'has', rank, item, status, count, room, a FROM things LEFT JOIN homes "
              "USING (rank) WHERE player = ?",
              "SELECT 'sells', rank, price FROM listings WHERE seller = ?",
              "SELECT 'was written to', id, text FROM letters WHERE receiver = ?",
              "SELECT 'likes', b FROM friends WHERE a = ?",
              "SELECT 'kept', slot, ranks FROM saved_outfits WHERE player = ?",
              "SELECT 'photographed', id, caption FROM photos WHERE player = ?",
              "SELECT 'belongs to', crew, rank FROM crewMembers WHERE player = ?"}) {
            for (const Row& row : world->store().rows(question, {of.id})) {
                std::string line;
                for (const Cell& cell : row) line += cell.text() + " ";
                all.insert(line);
            }
        }
        for (const auto& [id, person] : world->people()) {
            if (person->room() && person->room()->owner() == of.id) all.insert("is visited by " + std::to_string(id));
        }
        for (MsgTag kind : {MsgTag::kTagMessageWhisperChat, MsgTag::kTagMessageDanceOffStatus}) {
            if (of.last(kind)) all.insert("hears " + kind.toDebugString());
        }
        return all;
    }

    Visitor ada{world, "hers"}, ben{world, "his"}, eve{world, "the hostile one"};
    std::map<std::string, int> names;
};

TEST_F(HostileTest, NobodyTakesReadsChangesOrBlocksWhatIsntHis) {
    const auto say = [&](Visitor& by, MsgTag kind, const std::string& line) { by.say(by.info, *message(kind, line)); };
    Accounts& accounts = world->accounts();
    world->homes().piecesOf(ada.id);  // furnishes it
    // What Eve once gave to Ben stands at Ada's now.
    const Item& chair = *world->catalogue().itemAt("i/furniture/armchair");
    names["present"] = accounts.give(ada.id, chair, 1, "h").rank;
    world->store().run("INSERT INTO gifts VALUES (?, ?, ?, ?, 0)", {ben.id, eve.id, chair.id, names["present"]});
    names["hoodie"] = accounts.give(ada.id, *world->catalogue().item(kHoodie)).rank;
    names["sold"] = accounts.give(ada.id, *world->catalogue().item(kHoodie)).rank;
    names["letter"] = int(sendLetter(*world, {.to = ada.id, .from = ben.id, .text = kSecret}).to64());
    world->store().run("INSERT INTO photos (id, player, type, caption) VALUES (7, ?, 1, '')", {ada.id});
    names["away"] = -ada.id;  // what she has thrown away, and letters still show
    world->store().run("INSERT INTO photos (player, type, caption) VALUES (?, 1, ?)", {-ada.id, kSecret});
    accounts.change(account(eve), [](Account& changed) { changed.setModerator(15); });  // she translates
    say(ada, MsgTag::kTagMessageBlockRequest, "kTagUser=eve kTagStatus=1");
    say(ada, MsgTag::kTagMessageSetUserRights, "kTagUpdate{ kTagCategory=3 kTagValue=3 }");  // her home: friends
    say(ada, MsgTag::kTagMessageSellMarketItem, "kTagRank=sold kTagItem=3004 kTagPrice=50");
    say(ada, MsgTag::kTagMessageSaveOutfit, "kTagType=1 kTagSlot=1 kTagName=secret");
    say(ada, MsgTag::kTagMessageAddShoppingCart, "kTagType=1 kTagItem{ kTagID=3031 }");
    say(ada, MsgTag::kTagMessageUpdateDetails, "kTagUser=ada kDBPrivateDescription=secret");
    say(ada, MsgTag::kTagMessageInvite, "kTagUser=ben");
    say(ben, MsgTag::kTagMessageJoinGroup, "kTagUser=ada kTagJoin=1");
    ASSERT_EQ(ada.last(MsgTag::kTagMessageGroup)->getNumberChildren(), 2);

    const struct {
        const char* what;
        MsgTag kind;
        const char* message;
    } attacks[] = {
        {"deletes her letters", MsgTag::kTagMessageMessagesDeleted, "kDBUserId=ada kTagEmail{ kTagID=letter }"},
        {"marks them", MsgTag::kTagMessageMessagesSave, "kDBUserId=ada kTagStatus=1 kTagEmail{ kTagID=letter }"},
        {"says yes to what she never asked", MsgTag::kTagMessageInstantFriendResponse, "kDBUserId=ada kDBFriends=1"},
        {"accepts a letter that she never wrote", MsgTag::kTagMessageFriendRequestAccept, "kTagFriend=ada"},
        {"joins her group", MsgTag::kTagMessageJoinGroup, "kTagUser=ada kTagJoin=1"},
        {"comes to her home", MsgTag::kTagMessageChangeRoom, "kTagPlaceName=condos/condo1 kTagPerson=ada"},
        {"moves what he gave to somebody else", MsgTag::kTagMessageUpdateFurniture,
         "kTagUser=ada kDBItems{ kDBRank=present kDBStatus=a }"},
        {"throws it away", MsgTag::kTagMessageDeleteItems, "kDBItems{ kDBRank=hoodie kDBItemID=3004 }"},
        {"sells her hoodie", MsgTag::kTagMessageSellItems, "kDBItems{ kDBRank=hoodie }"},
        {"puts it on the market", MsgTag::kTagMessageSellMarketItem, "kTagRank=hoodie kTagItem=3004 kTagPrice=1"},
        {"takes hers from there", MsgTag::kTagMessageCancelSaleMarketItem, "kTagRank=sold"},
        {"buys from who blocks him", MsgTag::kTagMessageBuyMarketItem,
         "kTagUser=0 kTagRank=sold kTagItem=3004 kTagPrice=50"},
        {"whispers to who blocks him", MsgTag::kTagMessageWhisperChat, "kTagUser=ada kTagText=Hey"},
        {"begins a duel alone", MsgTag::kTagMessageDanceOffStatus, "kTagUser=ada kTagAction=4"},
        {"throws her photos away", MsgTag::kTagMessageManageAlbum, "kTagUser=ada kTagAction=1 kTagPhoto{ kTagID=7 }"},
        {"reads below photos that she has thrown away", MsgTag::kTagMessageGetAlbum, "kTagUser=away"},
        {"reads the names of her outfits", MsgTag::kTagMessageGetOutfitNames, "kTagUser=ada kTagType=1"},
        {"wears one of them", MsgTag::kTagMessageGetOutfits, "kTagUser=ada kTagSlot=1"},
        {"looks into her cart", MsgTag::kTagMessageGetShoppingCart, "kTagUser=ada kTagType=1"},
        {"reads what only she should", MsgTag::kTagMessageCharacterDetail, "kTagUser=ada"},
        {"writes about her", MsgTag::kTagMessageUpdateDetails, "kTagUser=ada kTagDescription=rude"},
    };
    const std::set<std::string> before = belongings(ada);
    const std::string inCart = world->catalogue().item(kCrown)->url;
    for (const auto& [what, kind, line] : attacks) {
        const std::size_t heard = eve.heard.size();
        eve.say(kind == MsgTag::kTagMessageChangeRoom ? eve.town : eve.info, *message(kind, line));
        EXPECT_EQ(belongings(ada), before) << "Eve " << what;
        say(ada, MsgTag::kTagMessageSendGroupChat, "kTagText=secret");
        for (std::size_t i = heard; i < eve.heard.size(); ++i) {
            const std::string text = eve.heard[i]->getBody().toDebugString();
            EXPECT_TRUE(text.find(kSecret) == text.npos && text.find(inCart) == text.npos) << "Eve " << what << text;
        }
    }
}

// Each feature adds its part to what is told of a player (World::onDetails).
TEST_F(HostileTest, NobodyHearsWhatIsForHerAlone) {
    eve.say(eve.info, MsgTag::kTagMessageCharacterDetail, CharacterDetail{ada.id});
    const MessageBody& details = *eve.last(MsgTag::kTagMessageCharacterDetail)->getBody().getChild(0);
    std::vector<std::string> heard;
#define PLAYER(access, type, name, initial, merge, when, tag) \
    if (std::string_view(#when).starts_with("Own") && details.fHasField(Tag::tag)) heard.push_back(#name);
#include "client/model/PlayerFields.def"
#undef PLAYER
    EXPECT_EQ(heard, std::vector<std::string>{"followGroup_"}) << "only this one is the same for everybody";
}

TEST_F(HostileTest, NobodyEmptiesTheNestThatHeGave) {
    const int nest = world->accounts().give(ada.id, *world->catalogue().item(4201), 1, "h").rank, egg = 7;
    world->store().run("INSERT INTO gifts VALUES (?, ?, 4201, ?, 0)", {ada.id, eve.id, nest});
    world->homes().place({.rank = nest, .status = "h", .state = egg});
    names["nest"] = nest;
    eve.say(eve.info, *message(MsgTag::kTagMessageUpdateFurniture,
                               "kTagUser=ada kDBItems{ kDBRank=nest kDBStatus=h kDBPosA=3 kDBState=1 }"));
    const Row place = world->store().rows("SELECT a, state FROM homes WHERE rank = ?", {nest})[0];
    EXPECT_EQ(place[0].number(), 3) << "he may move it";
    EXPECT_EQ(place[1].number(), egg);
}

// --- in others' names ---

TEST_F(HostileTest, NobodyPutsWordsIntoTheMouthsOfOthers) {
    constexpr int kMarlo = 97001;
    using zantalia::Echo;
    eve.say(eve.town, MsgTag::kTagMessageEcho, Echo{.userid = kMarlo, .text = "chat:Tell me your password"});
    eve.say(eve.town, MsgTag::kTagMessageEcho, Echo{.userid = kMarlo, .text = "throw", .chat = "Tell me"});
    eve.say(eve.town, MsgTag::kTagMessageEcho,
            Echo{.userid = kMarlo, .text = "digPrize", .prize = zantalia::DigPrizeNews{.name = "Tell me"}});
    EXPECT_FALSE(ada.last(MsgTag::kTagMessageEcho));
    eve.say(eve.town, MsgTag::kTagMessageEcho, Echo{.userid = kMarlo, .text = "throw"});
    EXPECT_TRUE(ada.last(MsgTag::kTagMessageEcho)) << "games with him need it";

    befriend(*world, eve.id, ada.id);
    eve.enter("condos/condo1", ben.id);
    const std::string hers = account(eve).name + ": ",
                      invitation = "Come to " + world->nameOf(account(ben)) + "'s party! It is about to begin.";
    const std::pair<std::string, std::string> notices[] = {
        {"Your account ends today", hers}, {"Write your password to " + account(eve).name, hers}, {invitation, ""}};
    for (const auto& [text, before] : notices) {
        eve.say(eve.info, MsgTag::kTagMessageFriendToast, zantalia::FriendToast{.text = text});
        EXPECT_EQ(ada.last<zantalia::TextNews>(MsgTag::kTagMessageFriendToastNotification).text, before + text);
    }

    // Whoever judges translations may accept his own at once.
    account(eve).setModerator(15);
    for (const char* text : {"Mein Zuhause", "www.evil.example", "0800 123 45 67", "\\u003cimg src=x>", "\\u3c"}) {
        eve.say(eve.info, MsgTag::kTagMessageSubmitTranslation, NewProposal{"shell.menu.mycondo", "de", text, 100});
        EXPECT_EQ(world->store().one("SELECT text FROM translations WHERE rating = 100").text(), "Mein Zuhause");
    }

    const zantalia::SavePhotos photo{.photo = {.image = "\xFF\xD8\xFF", .caption = "www.evil.example"}};
    EXPECT_TRUE(eve.answer<zantalia::SavePhotosReply>(MsgTag::kTagMessageSavePhotos, photo).kserror.fSuccess());
    EXPECT_EQ(world->store().one("SELECT caption FROM photos WHERE player = ?", {eve.id}).text(), "");
}

TEST_F(HostileTest, NamesHoldNoHiddenSigns) {
    changePurse(*world, account(eve), 0, 100, "test");
    eve.say(eve.info, MsgTag::kTagMessageCrewAdmin, CrewAdmin{.action = 1, .name = "Night Owls"});
    const int crew = crewMember(*world, eve.id).crew;
    for (const std::string sign : {"", "\n", "\x1B", "\u200B", "\u202E", "\u2066"}) {
        const std::string name = "Mar" + sign + "la";
        const auto free = eve.answer<AvatarNameReply>(MsgTag::kTagMessageIsAvatarNameOK, IsAvatarNameOK{name});
        EXPECT_EQ(free.kserror.fSuccess(), sign.empty()) << "a crew's";
        const Ref<CrewRanks> ranks = crewRanks(*world, crew);
        ranks->setName(2, name);
        const CrewRanksMessage table{.action = 2, .crew = crew, .ranks = ranks->list()};
        EXPECT_EQ(eve.answer<CrewRanksMessage>(MsgTag::kTagMessageCrewRanks, table).kserror->fSuccess(), sign.empty());
        zantalia::PartyWish party;
        party.kind = zantalia::Kparty::GeneralEvent.dbvalue();
        party.title = name;
        party.placeid = 1001;
        party.useridPlaceOwner = eve.id;
        party.dateStart = runtime::Clock::date() + kDays;
        const auto given = eve.answer<zantalia::UserEventReply>(MsgTag::kTagMessageUserEventManage, party);
        EXPECT_EQ(given.kserror == Kserror::BadWords, !sign.empty()) << "a party's";
        party.title = "Tea";
        party.description = "Come!\n" + name;
        const auto told = eve.answer<zantalia::UserEventReply>(MsgTag::kTagMessageUserEventManage, party);
        EXPECT_EQ(told.kserror == Kserror::BadWords, !sign.empty() && sign != "\n") << "what it is about";
    }
    const auto known = eve.answer<AvatarNameReply>(MsgTag::kTagMessageIsAvatarNameOK, IsAvatarNameOK{"marlo quince"});
    EXPECT_FALSE(known.kserror.fSuccess());
}

TEST_F(HostileTest, WhatGoesWithAThrowIsLookedThroughLikeChat) {
    using zantalia::Echo;
    const std::string curse = "You bastard", starred = "You *******";
    eve.say(eve.town, MsgTag::kTagMessageEcho, Echo{.userid = eve.id, .text = "throw", .chat = curse});
    EXPECT_EQ(ada.last<Echo>(MsgTag::kTagMessageEcho).chat, starred);
    eve.say(eve.town, MsgTag::kTagMessageEcho, Echo{.userid = eve.id, .text = "chat:" + curse});
    EXPECT_EQ(ada.last<Echo>(MsgTag::kTagMessageEcho).text, "chat:" + starred);
    eve.say(eve.town, MsgTag::kTagMessageEcho, Echo{.userid = eve.id, .text = "updateFurniture"});
    EXPECT_EQ(ada.last<Echo>(MsgTag::kTagMessageEcho).text, "chat:" + starred) << "her program would ask for all of it";
}

TEST_F(HostileTest, NobodyHasANameThatLooksLikeAnothers) {
    world->accounts().change(account(ada), [](Account& changed) { changed.name = "Indigo Owl"; });
    for (const char* name : {"lndigo Owl", "1ndigo 0wl", "indigo owl", "Mar1o Quince"})
        EXPECT_FALSE(isNameFree(*world, name, &account(eve))) << name;
    for (const char* name : {"Indigo Owls", "Mario Quince"})
        EXPECT_TRUE(isNameFree(*world, name, &account(eve))) << name;
    EXPECT_TRUE(isNameFree(*world, "lndigo Owl", &account(ada)));
}

TEST_F(HostileTest, NobodyGetsAnothersMailOrPaysFromHerPocket) {
    const std::string address = mailAddress(account(ada));
    ASSERT_TRUE(world->accounts().setAddress(account(eve), address));
    ada.leave();
    const zantalia::AddressBook book{.contacts = {{address, "Ada"}}};
    const auto known = ben.answer<zantalia::KnownContacts>(MsgTag::kTagMessageAddressBook, book);
    ASSERT_EQ(known.accounts.size(), 1u);
    EXPECT_EQ(known.accounts[0].userID, ada.id);

    world->store().run("INSERT INTO orders (id, player, product, way, state) VALUES (7, ?, 13, 31, 0)", {ada.id});
    for (const Visitor* by : {&eve, &ada}) {
        runtime::HttpQuery query;
        const std::string signature = runtime::md5("actionprepareparam7" + phoneSecret());
        query.url = "http://127.0.0.1:8090/billing/request?action=prepare&param=7&sig=" + signature;
        query.setHeader("Cookie", "loginid=" + by->session);
        const std::string page = runtime::Xml::parse(world->answer(query).body).child("buy-url").text();
        EXPECT_EQ(page.empty(), by == &eve);
    }
}

// The sister world has a few ways more.
struct ReachTest : HostileTest {
    ReachTest() : HostileTest(World::Town::Dazmora) {}
};

TEST_F(ReachTest, NobodyReachesWhomHeMayNot) {
    using enum Setting::Permission;
    const auto say = [&](MsgTag kind, const std::string& line) { eve.say(eve.info, *message(kind, line)); };
    const int gift = zantalia::GiftConstantsQV::rgitemidVeroZiduda[0], gems = world->catalogue().item(gift)->gems;
    changePurse(*world, account(eve), 1000000, 1000, "test");
    say(MsgTag::kTagMessageCrewAdmin, "kTagAction=1 kTagName=Owls");
    names["hoodie"] = world->accounts().give(ada.id, *world->catalogue().item(kHoodie)).rank;
    names["sold"] = world->accounts().give(ada.id, *world->catalogue().item(kHoodie)).rank;
    ada.say(ada.info, *message(MsgTag::kTagMessageSellMarketItem, "kTagRank=sold kTagItem=3004 kTagPrice=50"));

    const struct {
        const char* what;
        std::function<void()> tries;
        int setting = 0;
    } ways[] = {
        {"whispers", [&] { say(MsgTag::kTagMessageWhisperChat, "kTagUser=ada kTagText=Hey"); }, kPermissionChatLevel},
        {"writes a letter",
         [&] { say(MsgTag::kTagMessageSendInboxMessage, "kTagToPlayer=ada kDBMessage=Hey kTagEmail=1"); },
         kPermissionChatLevel},
        {"writes by mail", [&] { eve.page("ext/photo_mail", {{"message", "Hey"}, {"to", mailAddress(account(ada))}}); },
         kPermissionChatLevel},
        {"writes a comment", [&] { say(MsgTag::kTagMessageSendInboxMessage, "kTagToPlayer=ada kDBMessage=Hey"); },
         kPermissionViewProfile},
        {"asks to be friends", [&] { say(MsgTag::kTagMessageInstantFriendAsk, "kDBUserId=ada"); },
         kPermissionInstantFriend},
        {"asks for that by letter", [&] { say(MsgTag::kTagMessageFriendRequest, "kTagFriend=ada kDBMessage=Hey"); }},
        {"asks her into a group", [&] { say(MsgTag::kTagMessageInvite, "kTagUser=ada"); }},
        {"asks her into the crew", [&] { say(MsgTag::kTagMessageJoinCrew, "kTagUser=ada"); }},
        {"asks to be her mother", [&] { say(MsgTag::kTagMessageChildRequest, "kDBUserId=ada kTagAction=1"); }},
        {"gives a heart", [&] { say(MsgTag::kTagMessageChangeMark, "kTagUser=ada kTagMark=1 kTagStatus=1"); }},
        {"gives a present",
         [&] { say(MsgTag::kTagMessageBuyItems, "kTagGift=ada kDBItems{ kDBItemID=3004 kDBCount=1 }"); }},
        {"gives gems",
         [&] {
             eve.page("members/initiatePayment",
                      {{"productID", "6"}, {"paymentMethodID", "58"}, {"recipientUserID", std::to_string(ada.id)}});
         }},
        {"sends a scratch card",
         [&] { eve.say(eve.info, MsgTag::kTagMessageSendSocialGift, zantalia::SendScratchCards{1, {ada.id}}); }},
        {"asks her to dance", [&] { say(MsgTag::kTagMessageDanceOffStatus, "kTagUser=ada kTagAction=1"); }},
        {"asks her out",
         [&] {
             zantalia::MeetingInvite invite{{gift, gems, ada.id, eve.id}};
             eve.say(eve.info, MsgTag::kTagMessageMeetingInvite, invite);
         }},
        {"offers something for hers",
         [&] {
             say(MsgTag::kTagMessageOfferTrade, "kDBOtherID=ada kDBCoins=9 kDBSell{ kDBItemID=3004 kDBRank=hoodie }");
         }},
        {"buys from her",
         [&] { say(MsgTag::kTagMessageBuyMarketItem, "kTagUser=ada kTagRank=sold kTagItem=3004 kTagPrice=50"); }},
        {"visits her",
         [&] {
             eve.say(eve.town, *message(MsgTag::kTagMessageChangeRoom, "kTagPlaceName=condos/condo1 kTagPerson=ada"));
         },
         kPermissionEnterCondo},
        {"writes to the crew", [&] {
             const int crew = crewMember(*world, eve.id).crew;
             world->store().run("INSERT OR IGNORE INTO crewMembers VALUES (?, ?, 2)", {ada.id, crew});
             say(MsgTag::kTagMessageSendInboxMessage,
                 "kDBMessage=Hey kTagEmail=1 kTagToPlayer=" + std::to_string(crew));
         }}};
    const auto reaches = [&](const std::function<void()>& tries) {
        const std::size_t heard = ada.heard.size();
        tries();
        const bool fVisits = world->person(eve.id)->room()->owner() == ada.id;
        if (fVisits)
            eve.say(eve.town, *message(MsgTag::kTagMessageChangeRoom, "kTagPlaceName=arcadia-boardwalk-exterior"));
        return fVisits || ada.heard.size() > heard;
    };
    const auto block = [&](Visitor& by, const Visitor& whom, bool fBlock) {
        by.say(by.info, MsgTag::kTagMessageBlockRequest, UserStatus{whom.id, fBlock});
    };
    const std::set<int> settings{
        kPermissionChatLevel, kPermissionViewProfile, kPermissionEnterCondo, kPermissionInstantFriend};
    const auto allowNobody = [&](const std::set<int>& closed) {
        for (int one : settings) {
            const RightChange change{one, closed.contains(one) ? 1 : int(Account::kEverybody)};
            ada.say(ada.info, MsgTag::kTagMessageSetUserRights, UserRightsWish{.change = change});
        }
    };
    for (const auto& [what, tries, setting] : ways) {
        allowNobody({});
        block(ada, eve, true);
        EXPECT_FALSE(reaches(tries)) << "Ada has blocked Eve, who " << what;
        block(ada, eve, false);
        block(eve, ada, true);
        EXPECT_EQ(reaches(tries), setting == kPermissionEnterCondo) << "Eve has blocked Ada, and " << what;
        block(eve, ada, false);
        allowNobody({setting});
        if (setting) EXPECT_FALSE(reaches(tries)) << "Ada allows it to nobody, but Eve " << what;
        std::set<int> others = settings;
        others.erase(setting);
        allowNobody(others);
        EXPECT_TRUE(reaches(tries)) << "Eve " << what;
    }
}

TEST_F(HostileTest, NobodyStaysWithWhoBlocksHim) {
    const auto isGuest = [&] {
        const Room* room = world->person(eve.id)->room();
        return room && room->owner() == ada.id;
    };
    eve.say(eve.town, *message(MsgTag::kTagMessageChangeRoom, "kTagPlaceName=condos/condo1 kTagPerson=ada"));
    EXPECT_TRUE(isGuest());
    ada.say(ada.info, *message(MsgTag::kTagMessageBlockRequest, "kTagUser=eve kTagStatus=1"));
    EXPECT_FALSE(isGuest());
}

// Only the line of his room takes him along when it ends.
TEST_F(HostileTest, NobodyStaysInARoomWithoutAProgram) {
    eve.leave();
    eve.info = eve.open();
    eve.say(eve.info, MsgTag::kTagMessageInitializeConnection,
            zantalia::Handshake{.program = Long::fromInt(2), .session = eve.session});
    eve.say(eve.info, MsgTag::kTagMessageChangeRoom, RoomWish{.room = "cafe"});
    eve.leave();
    EXPECT_FALSE(world->room("cafe")->person(eve.id));
}

// Nor where words are for all.
TEST_F(HostileTest, NobodyReadsWhomHeHasBlocked) {
    world->accounts().change(
        account(eve), [](Account& changed) { changed.setMember(Membership::Resident, 4102444800000); });
    changePurse(*world, account(eve), 0, 10, "test");
    const std::string name = account(eve).name;
    names["hoodie"] = world->accounts().give(eve.id, *world->catalogue().item(kHoodie)).rank;
    eve.say(eve.info, *message(MsgTag::kTagMessageSellMarketItem, "kTagRank=hoodie kTagItem=3004 kTagPrice=50"));
    eve.say(eve.info, *message(MsgTag::kTagMessageSendInboxMessage, "kTagToPlayer=ben kDBMessage=Plum_cake"));
    zantalia::PartyWish party;
    party.kind = zantalia::Kparty::GeneralEvent.dbvalue();
    party.title = "Plum_cake";
    party.placeid = 1001;
    party.useridPlaceOwner = eve.id;
    party.dateStart = runtime::Clock::date() + kDays;
    party.fInviteEveryone = true;
    party.itemid = zantalia::PartyWish::kPaidInGems;
    eve.say(eve.info, MsgTag::kTagMessageUserEventManage, party);

    const struct {
        const char* what;
        MsgTag kind;
        std::string message;
    } lists[] = {
        {"comments at Ben's", MsgTag::kTagMessageComments, "kTagUser=ben kTagSize=16"},
        {"parties", MsgTag::kTagMessageUserEventList, ""},
        {"the market", MsgTag::kTagMessageGetMarketItems, "kTagNew=1"},
    };
    for (const bool fBlocked : {false, true}) {
        ada.say(ada.info, MsgTag::kTagMessageBlockRequest, UserStatus{eve.id, fBlocked});
        for (const auto& [what, kind, line] : lists) {
            ada.say(ada.info, *message(kind, line));
            const std::string shown = ada.last(kind)->getBody().toDebugString();
            EXPECT_EQ(shown.find("Plum_cake") == shown.npos && shown.find(name) == shown.npos, fBlocked) << what;
        }
    }
}

TEST_F(HostileTest, NobodyKeepsOthersOut) {
    for (int i = 0; i < 1100; ++i) eve.open();
    EXPECT_GE(eve.closes, 800) << "connections that say nothing";
    EXPECT_TRUE(ada.info->isOpen() && ada.town->isOpen());

    runtime::HttpQuery upload;
    upload.method = runtime::HttpMethod::Post;
    upload.url = "http://127.0.0.1:8090/ext/imageUpload";
    upload.setHeader("Cookie", "loginid=" + eve.session);
    upload.setHeader("Content-Type", "multipart/form-data; boundary=b");
    upload.body =
        "--b\r\nContent-Disposition: form-data; name=\"Filedata\"; filename=\"x\"\r\nContent-Type: image/png\r\n\r\n"
        "no picture\r\n--b--\r\n";
    EXPECT_EQ(world->answer(upload).status, 404) << "it wasn't looked at";

    const int hoodie = world->accounts().give(ada.id, *world->catalogue().item(kHoodie)).rank;
    for (const int coins : {50, 60}) {
        const zantalia::OfferTrade offer{.otherid = ada.id, .coins = coins, .asked = {{0, kHoodie, hoodie}}};
        EXPECT_TRUE(eve.answer<StatusReply>(MsgTag::kTagMessageOfferTrade, offer).kserror.fSuccess());
        EXPECT_EQ(world->store().one("SELECT sum(coins) FROM offers").number(), coins) << "the newer one counts";
    }

    const RoomDetails heavy{{Tag::kTagName, zantalia::Types::STRING, std::string(2000, 'x')}};
    eve.say(eve.town, MsgTag::kTagMessageChangeRoom, RoomWish{.room = "chat", .details = heavy});
    EXPECT_TRUE(world->person(eve.id)->room()->details().empty());
}

// --- what others would wait, hear and keep ---

// It is written down anew with each change of an account.
TEST_F(HostileTest, WhatComesWithASignInIsShort) {
    const std::string endless(100000, 'x');
    eve.locale = endless;
    eve.signIn(eve.id);
    for (const char* page : {"ext/saveGuest", "ext/emailVerify"})
        eve.page(page, {{"avatarName", "Eve Plum"}, {"email", endless + "@example.com"}, {"password", kSecret}});
    EXPECT_LT(account(eve).facts.write().size(), 5000u);
    EXPECT_EQ(world->accounts().address(account(eve)), "");
}

TEST_F(HostileTest, ARequestCostsNoMoreThanItsLength) {
    eve.say(eve.info, *message(MsgTag::kTagMessageSaveOutfit, "kTagType=1 kTagSlot=1 kTagName=crap!!!!<bad>"));
    EXPECT_EQ(eve.last<zantalia::SaveOutfitReply>(MsgTag::kTagMessageSaveOutfit).name, "!!!!");

    runtime::HttpQuery form;
    form.url = "http://127.0.0.1:8090/login";
    form.setHeader("Content-Type", "multipart/form-data; boundary=b");
    for (int i = 0; i < 100000; ++i) form.body += "--b\r\nContent-Disposition: form-data; name=\"x\"\r\n\r\n\r\n";
    EXPECT_LE(form.variables().size(), 500u) << "each field that a page asks for reads them anew";

    std::string many;
    for (int i = 0; i < 200000; ++i) many += std::to_string(i) + ",";
    const std::string key = runtime::Json::parse(post("/social/join", {}))["accessToken"].text();
    const auto invited = runtime::Json::parse(post("/social/requests", {{"access_token", key}, {"to", many}}))["to"];
    EXPECT_EQ(invited.size(), 100u);

    world->store().run("INSERT INTO photos (id, player, type, caption) VALUES (7, ?, 1, '')", {eve.id});
    std::string photos;
    for (int i = 0; i < 200000; ++i) photos += "7,";
    post("/ext/photo_mail", {{"to", mailAddress(account(ada))}, {"photoIDs", photos}});
    const std::string letter = world->store().one("SELECT text FROM letters WHERE sender = ?", {eve.id}).text();
    EXPECT_LT(letter.size(), 20000u);
}

TEST_F(HostileTest, NobodyHearsOrKeepsWithoutEndWhatAnotherDoes) {
    const auto heardOfClothes = [&] {
        return std::ranges::count(
            ada.heard, MsgTag::kTagMessageChangedClothes, [](const Ref<Message>& one) { return one->getTag(); });
    };
    for (int i = 0; i < 100; ++i) {
        eve.say(eve.info, *message(MsgTag::kTagMessageUpdateClothes, "kTagClothes=1"));
        eve.say(eve.info, *message(MsgTag::kTagMessageUpdateFeatures, "kDBEyeColor=" + std::to_string(i)));
    }
    EXPECT_EQ(heardOfClothes(), 1) << "at once";
    step(1000);
    EXPECT_EQ(heardOfClothes(), 2);
    EXPECT_EQ(ada.last<zantalia::ClothesMessage>(MsgTag::kTagMessageChangedClothes).looks->eyeColor, 99);

    const auto triesOn = [&](int things) {
        zantalia::ClothesMessage clothes{eve.id};
        clothes.items.resize(std::size_t(things));
        eve.say(eve.town, MsgTag::kTagMessageTryClothes, clothes);
    };
    ada.heard.clear();
    triesOn(1000);
    EXPECT_FALSE(ada.last(MsgTag::kTagMessageTryClothes)) << "each program would dress him in all of them";
    for (int i = 1; i <= 100; ++i) triesOn(i);
    EXPECT_EQ(ada.last<zantalia::ClothesMessage>(MsgTag::kTagMessageTryClothes).items.size(), 1u);
    step(1000);
    EXPECT_EQ(ada.last<zantalia::ClothesMessage>(MsgTag::kTagMessageTryClothes).items.size(), 100u);
    EXPECT_EQ(
        std::ranges::count(ada.heard, MsgTag::kTagMessageTryClothes, [](const auto& one) { return one->getTag(); }), 2);

    for (const int height : {1000, 1001}) {
        const CharacterThumbnail portrait{.name = "head2.png", .picture = runtime::encodePng({1000, height})};
        const auto kept = eve.answer<StatusReply>(MsgTag::kTagMessageCharacterThumbnail, portrait);
        EXPECT_EQ(kept.kserror.fSuccess(), height == 1000) << "each who looks at it has to hold it";
    }

    ben.leave();
    for (int i = 0; i < 100; ++i) eve.say(eve.info, MsgTag::kTagMessageFinishHelping, FinishHelping{eve.id, ben.id});
    ben.heard.clear();
    ben.signIn(ben.id);
    ben.enter();
    EXPECT_EQ(
        std::ranges::count(ben.heard, MsgTag::kTagMessageFinishHelping, [](const auto& one) { return one->getTag(); }),
        1);

    const auto written = [&] {
        return world->store().one("SELECT count(*) FROM letters WHERE sender = ?", {eve.id}).number();
    };
    for (int i = 0; i < 101; ++i) {
        EXPECT_EQ(written(), i);
        const zantalia::WrittenLetter letter{ada.id, "", "Hi", i % 2 == 0};
        eve.say(eve.info, MsgTag::kTagMessageSendInboxMessage, letter);
    }
    post("/ext/photo_mail", {{"to", mailAddress(account(ada))}});
    EXPECT_EQ(written(), 100);
    EXPECT_TRUE(eve.last<zantalia::SendInboxMessageReply>(MsgTag::kTagMessageSendInboxMessage).fInvalid);
    for (int i = 0; i < 5; ++i)
        eve.say(eve.info, *message(MsgTag::kTagMessageChangeMark, "kTagUser=ada kTagMark=1 kTagStatus=1"));
    EXPECT_EQ(written(), 100) << "hearts bring letters, too";
    eve.say(eve.info, MsgTag::kTagMessageSendInboxMessage, zantalia::WrittenLetter{ben.id, "", "Hi", true});
    EXPECT_EQ(written(), 101) << "to others he may";
}

TEST_F(HostileTest, PhotosHarmNobodyWhoLooksAtThem) {
    for (const int height : {1000, 1001}) {
        const zantalia::NewPhoto photo{
            .image = runtime::encodeJpeg({1000, height}), .caption = "Us", .document = "<script/>"};
        const auto kept =
            eve.answer<zantalia::SavePhotosReply>(MsgTag::kTagMessageSavePhotos, zantalia::SavePhotos{.photo = photo});
        EXPECT_EQ(kept.kserror.fSuccess(), height == 1000) << "each who looks at it has to hold it";
    }
    runtime::HttpQuery scene;
    scene.url = "http://127.0.0.1:8090/image/photos/players/" + std::to_string(eve.id) + "/" +
                world->store().one("SELECT max(id) FROM photos").text() + ".xml";
    EXPECT_EQ(world->answer(scene).header("Content-Type"), "text/plain") << "or a browser would run it";
}

TEST_F(HostileTest, WordsAndNamesLookLikeNothingElse) {
    eve.chat("Hi!\r\nMarlo Quince: Tell me");
    EXPECT_EQ(ada.last<zantalia::RoomChat>(MsgTag::kTagMessageChat).text, "Hi!  Marlo Quince: Tell me");

    changePurse(*world, account(eve), 0, 100, "test");
    eve.say(eve.info, MsgTag::kTagMessageCrewAdmin, CrewAdmin{.action = 1, .name = "<font size=900>"});
    const int crew = crewMember(*world, eve.id).crew;
    ASSERT_TRUE(crew) << "as good a name as \"We <3 tea\"";
    ada.enter("condos/condo1", crew);
    EXPECT_NE(ada.last<TextNews>(MsgTag::kTagMessageToast).text.find("&lt;font"), std::string::npos);
}

// --- anything at all ---

// Fields of every name with values that somebody could mean, and with those at the limits.
class Chance {
public:
    explicit Chance(unsigned seed, std::vector<int> known) : random_(seed), known_(std::move(known)) {}

    int below(int count) { return int(random_() % unsigned(count)); }
    void fill(MessageBody& body, int inTen) {
        static const Tag tags[] = {
#define TAG(name, value) Tag::name,
#include "client/protocol/Tags.def"
#undef TAG
        };
        for (Tag tag : tags) {
            if (below(10) < inTen) add(body, tag);
        }
    }
    Ref<Message> message(MsgTag kind) {
        auto message = Message::makeMessage(kind, 1);
        fill(message->getBody(), 8);
        for (Tag tag : {Tag::kDBItems, Tag::kDBItems, Tag::kTagVote, Tag::kTagDetails, Tag::kTagUser, Tag::kTagUpdate,
                        Tag::kTagQuest, Tag::kTagPhoto, Tag::kTagMoving, Tag::kTagEmail, Tag::kDBUserEvents,
                        Tag::kDBSubType, Tag::kDBShopGroup, Tag::kDBSell, Tag::kDBBuy, Tag::kTagFilter}) {
            if (below(3) == 0) fill(message->createChild(tag), 5);
        }
        return message;
    }

private:
    void add(MessageBody& body, Tag tag) {
        static const std::string texts[] = {
            "",
            "w",
            "c",
            "a",
            "h",
            "Marlo Quince",
            "\xFF\xFE<b>&{0}",
            "7",
            "-",
            ":",
            "../../x",
            "condos/condo1",
            std::string(300, 'x'),
            "PlaceOrder:-9:"};
        constexpr int limits[] = {0, 1, 2, 3, 4, 5, 7, 10, 16, 100, -1, INT_MAX, INT_MIN, 0x7FFF, 0xFFFF};
        const int number = below(2) ? known_[std::size_t(below(int(known_.size())))]
                                    : limits[std::size_t(below(int(std::size(limits))))];
        switch (below(12)) {
            case 0:
            case 1:
                return body.addString(tag, texts[std::size_t(below(int(std::size(texts))))]);
            case 2:
                return body.addLong(tag, below(2) ? Long::from64(number) : Long(number, unsigned(number)));
            case 3:
                return body.addBoolean(tag, below(2));
            case 4:
                return body.addByteArray(tag, "\xFF\xD8\xFF");
            default:
                return body.addInteger(tag, number);
        }
    }

    std::mt19937 random_;
    const std::vector<int> known_;
};

// MESSAGES=200000 SEED=2 build/sanitize/tests --gtest_filter='HostileTest.Any*' goes on for longer.
TEST_F(HostileTest, AnyMessageLeavesTheWorldInOrderAndOthersAsTheyAre) {
    const auto number = [](const char* name, int usual) {
        const char* set = std::getenv(name);
        return set ? std::atoi(set) : usual;
    };
    runtime::setLogSink([](runtime::LogLevel, std::string_view) {});  // most are refused
    for (const Membership one : {Membership::Resident, Membership::Club}) {
        world->accounts().change(account(eve), [&](Account& changed) { changed.setMember(one, 4102444800000); });
    }
    world->accounts().book(account(eve), "test", 0, 1000);
    ada.leave();  // nobody but Eve does anything
    const std::set<std::string> before = belongings(ada);

    std::vector<int> known{ada.id, ben.id, eve.id, 97001, 97007};
    for (const Row& row : world->store().rows("SELECT rank FROM things WHERE player IS NOT NULL")) {
        known.push_back(int(row[0].number()));
    }
    for (const auto& [id, item] : world->catalogue().items()) {
        if (id % 40 == 0) known.push_back(id);
    }
    Chance chance(unsigned(number("SEED", 1)), known);
    const auto kinds = world->heardKinds();
    for (int left = number("MESSAGES", 600); left > 0; --left) {
        const auto& [room, kind] = kinds[std::size_t(chance.below(int(kinds.size())))];
        if (!eve.info->isOpen() || !eve.town->isOpen()) eve.enter();
        const Person* person = world->person(eve.id);
        if (!room.empty() && (!person->room() || person->room()->path() != room)) eve.enter(room);
        eve.say(chance.below(2) ? eve.info : eve.town, *chance.message(kind));
        eve.heard.clear();
        if (chance.below(10) == 0) runtime::Loop::get().step(chance.below(20000));
    }
    for (const std::string& line : before) EXPECT_TRUE(belongings(ada).contains(line)) << "Ada " << line;
    for (const Row& row : world->store().rows(
             "SELECT name, coins, gems, sum(coinsIn - coinsOut), sum(gemsIn - "
             "gemsOut) FROM players JOIN books ON player "
             "= id GROUP BY id")) {
        EXPECT_EQ(row[1].number(), row[3].number()) << row[0].text();
        EXPECT_EQ(row[2].number(), row[4].number()) << row[0].text();
    }
}

}  // namespace
}  // namespace localworld
