#include "client/mail/album/AlbumMessages.h"
#include "client/profile/ProfileEvents.h"
#include "localworld/Dates.h"
#include "localworld/Letters.h"
#include "localworld/World.h"
#include "localworld/answers/Popularity.h"
#include "localworld/tests/TownTest.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"

namespace localworld {
namespace {

using namespace zantalia;

struct MailTest : TownTest {
    // With an empty box: what newcomers are sent is read and gone.
    void arrive(Visitor& who) {
        who.signIn();
        who.enter();
        EXPECT_EQ(box(who).size(), 2u);
        world->store().run("DELETE FROM letters WHERE receiver = ?", {who.id});
    }
    static Ref<Message> letter(int to, const std::string& text, bool fPrivate) {
        return messageWith(MsgTag::kTagMessageSendInboxMessage, WrittenLetter{to, "", text, fPrivate});
    }
    static std::vector<std::string> texts(const std::vector<Letter>& letters) {
        std::vector<std::string> found;
        for (const Letter& letter : letters) found.push_back(letter.text);
        return found;
    }
    static std::vector<Letter> lettersOf(Visitor& who) {
        return who.answer<Inbox>(MsgTag::kTagMessageInbox, InboxWish{.count = 20}).letters;
    }
    static std::vector<std::string> box(Visitor& who) { return texts(lettersOf(who)); }
};

TEST_F(MailTest, LettersAreForTheirReaderAndCommentsForAll) {
    Visitor mia(world), noah(world, "his device");
    arrive(mia);
    arrive(noah);
    mia.say(mia.info, *letter(noah.id, "Only for you", true));
    mia.say(mia.info, *letter(noah.id, "For everybody", false));
    EXPECT_EQ(readRecord<InboxReply>(*noah.last(MsgTag::kTagMessageInbox)).unread, 1) << "told at once";
    EXPECT_EQ(box(noah), std::vector<std::string>{"Only for you"});
    EXPECT_TRUE(box(mia).empty());

    const CommentsWish wish{.userid = noah.id, .count = 16};
    EXPECT_EQ(texts(mia.answer<CommentsReply>(MsgTag::kTagMessageComments, wish).comments),
              std::vector<std::string>{"For everybody"});

    // Nobody empties another one's box.
    const auto remove = messageWith(
        MsgTag::kTagMessageMessagesDeleted, LettersChange{.letters = {lettersOf(noah)[0].id}, .owner = noah.id});
    mia.say(mia.info, *remove);
    EXPECT_EQ(box(noah).size(), 1u);
    noah.say(noah.info, *remove);
    EXPECT_TRUE(box(noah).empty());
}

// A present of hers would only turn a 2 into a 3.
TEST_F(MailTest, WhoeverWritesIsNamedWhileOthersWaitUnread) {
    Visitor mia(world), noah(world, "his device");
    arrive(mia);
    arrive(noah);
    mia.say(mia.info, *letter(noah.id, "Look up!", true));
    EXPECT_FALSE(noah.last(MsgTag::kTagMessageToast)) << "his program tells it";
    mia.say(mia.info, *letter(noah.id, "Look up, I said!", true));
    ASSERT_TRUE(noah.last(MsgTag::kTagMessageToast));
    EXPECT_NE(noah.last<TextNews>(MsgTag::kTagMessageToast).text.find(account(mia).name), std::string::npos);
}

// As long as the window lets him write, and no letter is halved.
TEST_F(MailTest, LettersAndCommentsKeepTheirEndInAnyLanguage) {
    Visitor mia(world), noah(world, "his device");
    arrive(mia);
    arrive(noah);
    std::string greek;
    for (int i = 0; i < kLongestLetter; ++i) greek += "\u03BB";
    mia.say(mia.info, *letter(noah.id, greek + "\u03BC", true));
    EXPECT_EQ(box(noah), std::vector<std::string>{greek});

    const std::string subject = "RE: " + std::string(kLongestSubject, 'x');
    noah.say(noah.info, MsgTag::kTagMessageSendInboxMessage,
             WrittenLetter{mia.id, subject, "Yes!", true, false, lettersOf(noah)[0].id});
    EXPECT_EQ(lettersOf(mia)[0].subject, subject);

    mia.say(mia.info, *letter(noah.id, greek, false));
    const CommentsWish wish{.userid = noah.id, .count = 1};
    EXPECT_EQ(texts(mia.answer<CommentsReply>(MsgTag::kTagMessageComments, wish).comments),
              std::vector<std::string>{greek.substr(0, 2 * kLongestComment)});
}

// "All" in the inbox asks for that many.
TEST_F(MailTest, AFullBoxComesWhole) {
    Visitor mia(world);
    arrive(mia);
    for (int i = 0; i < kMostLettersAtOnce; ++i) sendLetter(*world, {.to = mia.id, .text = std::to_string(i)});
    const InboxWish all{.count = kMostLettersAtOnce + 15};
    EXPECT_EQ(mia.answer<Inbox>(MsgTag::kTagMessageInbox, all).letters.size(), std::size_t(kMostLettersAtOnce));
}

// She has room for new ones in her album, and he keeps what she has sent him.
TEST_F(MailTest, PhotosStayInTheirLetters) {
    Visitor mia(world), noah(world, "his device");
    arrive(mia);
    arrive(noah);
    std::vector<PhotoChange> photos;
    std::vector<std::string> numbers;
    for (const char* name : {"sent", "kept"}) {
        const SavePhotos photo{.photo = {.image = std::string("\xFF\xD8\xFF") + name, .caption = name}};
        EXPECT_TRUE(mia.answer<SavePhotosReply>(MsgTag::kTagMessageSavePhotos, photo).kserror.fSuccess());
        numbers.push_back(world->store().one("SELECT max(id) FROM photos").text());
        photos.push_back({Long::from64(std::stoll(numbers.back()))});
    }
    const auto seen = [&](std::size_t photo) {
        return noah.page("image/photos/players/" + std::to_string(mia.id) + "/" + numbers[photo] + ".jpg", {}).status;
    };
    mia.page("ext/photo_mail", {{"to", mailAddress(account(noah))}, {"photoIDs", numbers[0]}});
    EXPECT_NE(box(noah).at(0).find("/" + numbers[0] + ".jpg"), std::string::npos);
    photos[1].caption = "Two hats";
    mia.ask(MsgTag::kTagMessageManageAlbum, ManageAlbum{mia.id, 2, photos});
    EXPECT_EQ(world->store().one("SELECT caption FROM photos WHERE id = ?", {numbers[1]}).text(), "Two hats");
    ManageAlbum wish{mia.id, 1};
    wish.photos = photos;
    mia.ask(MsgTag::kTagMessageManageAlbum, wish);
    EXPECT_TRUE(mia.answer<AlbumReply>(MsgTag::kTagMessageGetAlbum, AboutUser{mia.id}).photos.empty());
    EXPECT_EQ(seen(0), 200);
    EXPECT_EQ(seen(1), 404);
}

TEST_F(MailTest, RefusedWordsReachNobodyAndLettersWithoutReadersComeBack) {
    Visitor mia(world), noah(world, "his device");
    arrive(mia);
    arrive(noah);
    const auto ask = [&](const std::string& text) {
        mia.say(mia.info, MsgTag::kTagMessageFriendRequest,
                FriendRequest{.userid = mia.id, .friendid = noah.id, .text = text});
    };
    ask("You idiot!");
    EXPECT_TRUE(box(noah).empty());
    ask("You there!");
    EXPECT_EQ(box(noah), std::vector<std::string>{"You there!"});

    mia.page("ext/photo_mail", {{"to", "nobody@example.com"}, {"message", "Dear Nobody"}});
    EXPECT_TRUE(box(mia).at(0).ends_with("Dear Nobody"));

    const auto invite = [&](const char* name) {
        mia.page(
            "ext/photo_mail", {{"to", mailAddress(account(noah))}, {"message", "Come along!"}, {"fromName", name}});
        return box(noah);
    };
    EXPECT_EQ(invite("You idiot").size(), 1u);
    EXPECT_EQ(invite("Aunt Mia").at(0), "Come along!\n\nAunt Mia");
}

TEST_F(MailTest, InhabitantsAnswerAfterAMinute) {
    Visitor mia(world);
    arrive(mia);
    mia.say(mia.info, *letter(97001, "Whose cat is that?", true));
    EXPECT_TRUE(box(mia).empty());
    runtime::Loop::get().step(61000);
    ASSERT_EQ(box(mia).size(), 1u);
    EXPECT_NE(box(mia)[0].find("She owns the square"), std::string::npos);
}

TEST_F(MailTest, KindWordsMakePopularOnceADay) {
    Visitor mia(world), noah(world, "his device");
    arrive(mia);
    arrive(noah);
    for (int comment = 0; comment < 2; ++comment) mia.say(mia.info, *letter(noah.id, "Nice hat!", false));
    mia.say(mia.info, *letter(mia.id, "I like me", false));
    EXPECT_EQ(popularity(*world, noah.id), 2);
    EXPECT_EQ(noah.last<CountReply>(MsgTag::kTagMessageGetNumberUnreadComments).count, 2) << "he hears at once";
    EXPECT_EQ(mia.last<CountReply>(MsgTag::kTagMessageGetNumberUnreadComments).count, 0) << "she knows what she wrote";
    noteKindness(*world, mia.id, noah.id, Kindness::Present);
    runtime::Clock::useTestTime(runtime::Clock::date() + kDays);
    mia.say(mia.info, *letter(noah.id, "The same hat!", false));
    EXPECT_EQ(popularity(*world, noah.id), 2 + 5 + 2);
    EXPECT_EQ(popularity(*world, mia.id), 0);
}

}  // namespace
}  // namespace localworld
