#include "client/boot/Interface.h"
#include "client/boot/TownMemory.h"
#include "client/core/PlayerReset.h"
#include "client/core/helpers/NamedValues.h"
#include "client/core/time/FrameTick.h"
#include "client/diag/tests/LogCapture.h"
#include "client/model/CacheAuctions.h"
#include "client/model/CacheCart.h"
#include "client/model/CacheFriends.h"
#include "client/model/CacheInventory.h"
#include "client/model/CacheSystemInfo.h"
#include "client/model/Mcache.h"
#include "client/model/MessageHandlerCaches.h"
#include "client/model/Pcache.h"
#include "client/model/PhotoCache.h"
#include "client/model/PlayerDetails.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/InfoMessageHandler.h"
#include "client/protocol/MessageHandlerSreq.h"
#include "localworld/Asked.h"
#include "localworld/tests/Visitor.h"
#include "runtime/Bitmap.h"
#include "runtime/Clock.h"
#include "runtime/Files.h"
#include "runtime/Loop.h"
#include "runtime/Network.h"

namespace zantalia {
namespace {

using runtime::make;

constexpr int kGamePort = 8191, kHoodie = 3004, kCrown = 3031, kRaincoat = 3018, kMarlo = 97001;

// The program's side of the game connection and the local world, in one process and on the test clock.
struct CachesTest : testing::Test, runtime::Shared {
    CachesTest() {
        runtime::Clock::useTestTime();
        forget();
        world = make<localworld::World>(runtime::Files::shippedFolder() + "/../content");
        world->serve(runtime::Reach::Here, 8190, kGamePort);
        localworld::Visitor door(world);
        door.signIn();
        me = door.id;
        NamedValues parameters;
        parameters.set("userid", std::to_string(me));
        parameters.set("sessionID", door.session);
        Interface::init(parameters);
        Interface::setDefaultUserID(me);
        Interface::setDefaultSessionID(door.session);
        handler = make<InfoMessageHandler>();
        handler->setSocket(make<ClientSocket>());
        handler->getSocket()->init("127.0.0.1", kGamePort, *handler);
        world->on(MsgTag::kTagMessageCharacterDetail, counted(MsgTag::kTagMessageCharacterDetail));
    }
    ~CachesTest() override {
        forget();
        world.reset();
        runtime::Loop::get().reset();
        runtime::Clock::useRealTime();
    }
    void forget() {
        PlayerReset::run();
        MessageHandlerSreq::instance().close();
        ClientSocket::reset();
        FrameTick::reset();
        Interface::reset();
    }
    // Counts and answers, unless the world is to be silent.
    localworld::World::Answer counted(MsgTag) {
        return [this](localworld::Connection& by, const Message& asked) {
            ++questions;
            if (fSilent) return;
            DetailsOf reply{readRecord<AboutUser>(asked).userid, PlayerDetails()};
            reply.details->name_ = "Answer " + std::to_string(questions);
            by.answer(asked, reply);
        };
    }
    static void step(double milliseconds = 200) { runtime::Loop::get().step(milliseconds); }
    Pcache::Function note(std::string name) {
        return {this, [this, name](ParamsGetPlayerInfo* params) {
                    notes += name + ":";
                    for (const Ref<Player>& player : params ? params->rgplayer : std::vector<Ref<Player>>()) {
                        notes += player->getLongName() + ",";
                    }
                    notes += params ? " " : "none ";
                }};
    }
    void loseConnection() {
        world->person(me)->info->end("");
        step();
    }

    LogCapture log;
    Ref<localworld::World> world;
    Ref<InfoMessageHandler> handler;
    int me = 0, questions = 0;
    bool fSilent = false;
    std::string notes;
};

TEST_F(CachesTest, OwnRecordAndTheServersClock) {
    bool fThere = false;
    Pcache::ensurePlayer({me});
    Pcache::waitForPlayerMe({this, [&] { fThere = true; }});
    EXPECT_EQ(Pcache::playerMe(), nullptr);
    step(300);
    ASSERT_TRUE(fThere);
    const Ref<Player> mine(Pcache::playerMe());
    EXPECT_TRUE(mine->isMe());
    EXPECT_EQ(mine->getLongName(), world->account(me)->name);
    EXPECT_EQ(mine->money.to64(), world->account(me)->coins);
    EXPECT_TRUE(mine->canThrow());
    ASSERT_TRUE(CacheSystemInfo::systeminfo());
    EXPECT_EQ(CacheSystemInfo::systeminfo()->dateCurrentTime(), runtime::Clock::date());

    world->accounts().book(world->person(me)->account, "test", 5);
    Pcache::ensurePlayer({me}, nullptr, true);
    step();
    EXPECT_EQ(Pcache::playerMe(), mine.get());  // the same record, with what is new
    EXPECT_EQ(mine->money.to64(), world->account(me)->coins);
}

TEST_F(CachesTest, TwoCallersForOnePlayerAskOnce) {
    step();
    Pcache::ensurePlayer({700}, note("a"));
    Pcache::ensurePlayer({701, 700, 701}, note("b"));
    step();
    EXPECT_EQ(questions, 2);
    EXPECT_EQ(notes, "a:Answer 1, b:Answer 2,Answer 1,Answer 2, ");
    notes.clear();
    Pcache::ensurePlayer({700}, note("held"));
    EXPECT_EQ(notes, "");  // never inside the call
    step();
    EXPECT_EQ(notes, "held:Answer 1, ");
    Pcache::ensurePlayer({700}, note("c"), true);
    step();
    EXPECT_EQ(questions, 3);
    EXPECT_EQ(notes, "held:Answer 1, c:Answer 3, ");
    EXPECT_THROW(Pcache::ensurePlayer({5, 0}), std::invalid_argument);
}

TEST_F(CachesTest, ALostConnectionThatComesBackAnswersEverybody) {
    step();
    fSilent = true;
    Pcache::ensurePlayer({700}, note("a"));
    Pcache::ensurePlayer({701}, note("b"));
    step();
    loseConnection();
    std::string changes;
    CacheCart::addItems(Kcart::Wishlist, {make<Item>(kHoodie)},
                        {this, [&](ParamsAddToCart* params) { changes += params ? " wished" : " no wish"; }});
    Pcache::ensurePlayer({702}, note("c"));  // asked while there is no connection
    Mcache::getItemInfo(
        {kHoodie}, {this, [&](ParamsGetItemInfo* params) { changes += params ? " item" : " no item"; }});
    Mcache::useItem(kHoodie, 1, true,
                    {this, [&](EventReceivedItemNotification* event) { changes += event ? " used" : " not used"; }});
    step();
    EXPECT_EQ(notes, "");
    EXPECT_EQ(changes, " not used");  // what may not happen twice: he hears at once, and decides himself

    fSilent = false;
    handler->getSocket()->reconnect();
    Pcache::reinit();
    CacheSystemInfo::reinit();
    step();
    EXPECT_EQ(questions, 5);
    EXPECT_EQ(notes, "a:Answer 3, b:Answer 4, c:Answer 5, ");
    Pcache::reinit();
    EXPECT_TRUE(Pcache::getPlayer(700)) << "screens that are open go on with what they know";
    EXPECT_EQ(changes, " not used wished item") << "what he has done comes first";
}

TEST_F(CachesTest, GivingUpAnswersEverybodyWithNone) {
    step();
    fSilent = true;
    Pcache::ensurePlayer({700, 701}, note("a"));
    int none = 0;
    Mcache::getItemInfo({kHoodie}, {this, [&](ParamsGetItemInfo* params) { none += !params; }});
    loseConnection();
    Mcache::getItemInfo({kHoodie}, {this, [&](ParamsGetItemInfo* params) { none += !params; }});
    MessageHandlerCaches::giveUp();
    step();
    EXPECT_EQ(notes, "a:none ");
    EXPECT_GE(none, 1);
}

TEST_F(CachesTest, ItemsInventoryAndWishList) {
    step();
    std::vector<Ref<ParamsGetItemInfo>> answers;
    const auto keep = Callback<void(ParamsGetItemInfo*)>(this, [&](ParamsGetItemInfo* p) { answers.emplace_back(p); });
    Mcache::getItemInfo({kHoodie, 99999999, kHoodie}, keep);
    Mcache::getItemInfo({kHoodie}, keep);
    step();
    ASSERT_EQ(answers.size(), 2u);
    EXPECT_EQ(answers[0]->rgitem[0], answers[0]->rgitem[2]);
    EXPECT_EQ(answers[0]->rgitem[1], nullptr);
    EXPECT_EQ(answers[1]->item(), answers[0]->rgitem[0]);
    EXPECT_TRUE(answers[1]->item()->isClothes());

    auto screen = make<CacheInventory>();
    Ref<ItemList> owned;
    screen->requestInventory(
        Kinventory::Personal, false, me, {this, [&](ParamsInventory* params) { owned = params->rgitem; }});
    step();
    ASSERT_TRUE(owned);
    EXPECT_GT(owned->getNumberItems(), 0);
    EXPECT_FALSE(CacheInventory::filterNonVisibleInventoryItems(Kinventory::Personal, owned->items()).empty());

    const auto wish = [&](int item) { return Item::List{make<Item>(item)}; };
    CacheCart::ensureCart(Kcart::Wishlist, me, nullptr);
    CacheCart::addItems(Kcart::Wishlist, wish(kHoodie));
    CacheCart::addItems(Kcart::Wishlist, wish(kCrown));
    Item::List list;
    CacheCart::ensureCart(Kcart::Wishlist, me, {this, [&](ParamsEnsureCart* params) { list = params->rgitem; }});
    step();
    ASSERT_EQ(ItemList::toItemidArray(list), (std::vector{kCrown, kHoodie}));
    CacheCart::removeItem(Kcart::Wishlist, *CacheCart::cartidFromItemid(list, kCrown));
    CacheCart::ensureCart(Kcart::Wishlist, me, {this, [&](ParamsEnsureCart* params) { list = params->rgitem; }});
    step();
    EXPECT_EQ(ItemList::toItemidArray(list), std::vector{kHoodie});
    list[0]->position_ = 1;  // he has sorted it, and wishes for more
    CacheCart::setCart(Kcart::Wishlist, list);
    for (int item : {kCrown, kRaincoat}) CacheCart::addItems(Kcart::Wishlist, wish(item));
    CacheCart::ensureCart(Kcart::Wishlist, me, {this, [&](ParamsEnsureCart* params) { list = params->rgitem; }});
    step();
    EXPECT_EQ(ItemList::toItemidArray(list), (std::vector{kRaincoat, kCrown, kHoodie}));
    EXPECT_THROW(CacheCart::removeAll(Kcart::Marketplace), std::logic_error);
}

TEST_F(CachesTest, AuctionsAreThoseOfTheLastList) {
    const auto hear = [](const std::vector<int>& ids) {
        AuctionList news;
        for (int id : ids) {
            AuctionRecord& one = news.all.list.emplace_back();
            one.auctionid = Long::from64(id);
            one.status = Kaucstatus::Started.value();
        }
        CacheAuctions::updateAuctionsFromMessage(messageWith(MsgTag::kTagMessageGetAuctions, news)->getBody());
    };
    hear({1, 2});
    hear({2, 3});
    EXPECT_FALSE(CacheAuctions::getAuction(Long::from64(1)));
    ASSERT_EQ(CacheAuctions::rgauction()->size(), 2u);
    EXPECT_EQ(CacheAuctions::rgauction()->front()->idAuction(), Long::from64(2));
}

TEST_F(CachesTest, FriendsRelationsAndBlocks) {
    localworld::Visitor other(world, "another device");
    other.signIn();
    world->store().run("INSERT INTO friends VALUES (?1, ?2), (?2, ?1)", {me, other.id});
    world->store().run("INSERT INTO blocks VALUES (?, ?)", {other.id, me});
    step();
    EXPECT_TRUE(CacheFriends::fBlockingMe(other.id));
    EXPECT_TRUE(CacheFriends::fMyFriend(other.id));
    std::string found;
    CacheFriends::getFriendCount(
        me, false, {this, [&](ParamsGetFriendCount* params) { found += std::to_string(params->cfriend) + " "; }});
    CacheFriends::ensureRelationInfo(me, other.id, {this, [&](ParamsEnsureRelationInfo* params) {
                                                        found += std::to_string(params->relation.krelation->value());
                                                    }});
    world->asked().ask({localworld::Asked::FriendshipByLetter, me, kMarlo});
    const Krelation* asked = nullptr;
    CacheFriends::ensureRelationInfo(
        me, kMarlo, {this, [&](ParamsEnsureRelationInfo* params) { asked = params->relation.krelation; }});
    step();
    EXPECT_EQ(asked, &Krelation::RequestedFriend);
    EXPECT_EQ(found, "1 2");
    CacheFriends::setBlock(other.id, true);
    CacheFriends::setRelationInfo(me, other.id, {&Krelation::RequestedFriend});  // before he said yes
    CacheFriends::removeFriend(other.id);
    EXPECT_FALSE(CacheFriends::fMyFriend(other.id));
    EXPECT_FALSE(CacheFriends::getRelationInfo(me, other.id));
    step();
    MessageHandlerCaches::instance().requestBlocks();
    step();
    EXPECT_TRUE(CacheFriends::fMeBlocking(other.id));
    PlayerReset::run();
    EXPECT_FALSE(CacheFriends::fMeBlocking(other.id));
    EXPECT_EQ(Pcache::playerMe(), nullptr);
}

TEST_F(CachesTest, PhotosOutliveAProgramThatEndsByForce) {
    const auto takenBy = [](int userid) -> PhotoCache& {
        Interface::setDefaultUserID(userid);
        return PhotoCache::instance();
    };
    for (const int place : {16, 103}) {
        takenBy(me).addPicture(make<runtime::Bitmap>(std::make_shared<runtime::Pixels>(4, 3, 0xFF336699)), place);
        step();
    }
    const auto kept = [this] { return runtime::Files::list("photos/" + std::to_string(me)).size(); };
    EXPECT_EQ(kept(), 2u);
    EXPECT_TRUE(takenBy(me + 1).isEmpty());
    ASSERT_EQ(takenBy(me).pictures().size(), 2u);
    EXPECT_EQ(kept(), 2u) << "until he has put them into an album";
    EXPECT_TRUE(PhotoCache::instance().pictures()[0]->name().starts_with("photo_16_"));
    EXPECT_EQ(PhotoCache::instance().pictures()[1]->pixels()->row(0)[0], 0xFF336699u);
    takenBy(me + 1);
    EXPECT_EQ(takenBy(me).pictures().size(), 2u) << "his sister has played here";
    takenBy(me + 1);
    TownMemory::setTown("http://theirs.test", "http://his.test");
    EXPECT_TRUE(takenBy(me).isEmpty()) << "he has the same number in another town";
    takenBy(me + 1);
    TownMemory::setTown("", "");
    ASSERT_EQ(takenBy(me).pictures().size(), 2u);
    runtime::Files::remove("photos/" + std::to_string(me) + "/" + PhotoCache::instance().pictures()[0]->name());
    PlayerReset::run();
    EXPECT_EQ(takenBy(me).pictures().size(), 1u) << "he has put one into his album in another window";
}

}  // namespace
}  // namespace zantalia
