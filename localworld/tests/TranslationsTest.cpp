#include "client/model/PlayerDetails.h"
#include "client/translation/TranslationMessages.h"
#include "localworld/Plan.h"
#include "localworld/Texts.h"
#include "localworld/tests/TownTest.h"
#include "runtime/Codec.h"

namespace localworld {
namespace {

constexpr const char* kHome = "shell.menu.mycondo";

struct TranslationsTest : TownTest {
    // In the café, where Professor Umber collects words.
    explicit TranslationsTest(World::Town town = World::Town::Zantalia) : TownTest(town) {
        mia.signIn();
        mia.enter("cafe");
    }
    void propose(const std::string& text, int rating = 0, const std::string& key = kHome) {
        mia.say(mia.info, *messageWith(MsgTag::kTagMessageSubmitTranslation, NewProposal{key, "de", text, rating}));
    }
    // -2 when there is none.
    int ratingOf(const std::string& key = kHome) {
        const auto reply = mia.answer<TranslationStates>(
            MsgTag::kTagMessageGetTranslationStatus, TranslationStatesWish{"de", {{key}}});
        return reply.texts.empty() ? -2 : reply.texts[0].rating;
    }
    std::string file(const std::string& name) {
        runtime::HttpQuery query;
        query.url = "http://127.0.0.1:8090/cdn/config/" + name + "?v=1";
        const runtime::HttpReply reply = world->answer(query);
        EXPECT_EQ(reply.status, 200);
        if (!name.ends_with(".zip") || reply.body.empty()) return reply.body;
        return runtime::readZip(reply.body, 1 << 20)->at(0).bytes;
    }
    // Until her words have been read. Whoever is silent too long is gone.
    void waitForJudge() {
        for (int i = 0; i < 4; ++i) {
            runtime::Loop::get().step(30000);
            ratingOf();
        }
    }

    Visitor mia{world};
};

TEST_F(TranslationsTest, EachLanguageHasANameAndIsUnderstood) {
    for (const runtime::Xml& language : readXmlPlan("content/config/languages.xml").children("language")) {
        const std::string locale = language["locale"], name = "account.language." + locale;
        EXPECT_NE(world->texts().text(name), name);
        EXPECT_TRUE(world->plan("translations")["languages"].has(locale)) << locale;
    }
}

TEST_F(TranslationsTest, GoodWordsComeIntoTheFile) {
    propose("Mein Zuhause");
    EXPECT_EQ(ratingOf(), -2);  // she collects no words yet
    mia.chat("May I translate?");
    mia.chat("German");
    const auto details = mia.last<zantalia::DetailsOf>(MsgTag::kTagMessageMyDetails).details;
    EXPECT_EQ(details->moderator, 10);
    EXPECT_EQ(details->translationLocale, "de");

    EXPECT_EQ(file("strings_de.properties.zip"), "");
    propose("Mein Haus");
    propose("Mein Zuhause\n\\u0105", 100);  // only reviewers give ratings
    propose("Mein Fenster", 0, "no.such.key");
    EXPECT_EQ(ratingOf(), 0);
    waitForJudge();
    EXPECT_EQ(ratingOf(), 100);
    EXPECT_EQ(file("strings_de.properties.zip"), std::string(kHome) + " = Mein Zuhause\\n\\u0105\n");
    EXPECT_NE(file("languages.xml").find("locale=\"de\" ui=\"true\""), std::string::npos);
    EXPECT_EQ(world->texts(mia.id).text(kHome), "My home");
    world->person(mia.id)->account.setProperty(Tag::kDBLocale, "de");
    EXPECT_EQ(world->texts(mia.id).text(kHome), "Mein Zuhause\ną") << "in letters, too";
    Visitor tom(world, "tom");
    tom.locale = "de_at";
    tom.signIn();
    EXPECT_EQ(world->texts(tom.id).text(kHome), "Mein Zuhause\ną") << "as his phone speaks";

    // Other letters travel as six characters each.
    propose("\\u308f\\u305f\\u3057\\u306e\\u5bb6", 0, "shell.menu.games");
    waitForJudge();
    EXPECT_EQ(ratingOf("shell.menu.games"), 100);

    // The next one takes its place when it is good.
    propose("My home");
    waitForJudge();
    EXPECT_EQ(ratingOf(), 100);
    EXPECT_NE(file("strings_de.properties.zip").find("Mein Zuhause"), std::string::npos);
}

TEST_F(TranslationsTest, WhoeverWasFirstKeepsHisWordsUntilSomebodyJudges) {
    account(mia).setModerator(10);
    propose("Mein Zuhause");
    waitForJudge();
    Visitor tom(world, "tom");
    tom.signIn();
    tom.enter("cafe");
    account(tom).setModerator(10);
    const auto proposal = messageWith(MsgTag::kTagMessageSubmitTranslation, NewProposal{kHome, "de", "Mein Nest"});
    tom.say(tom.info, *proposal);
    for (int i = 0; i < 4; ++i) {
        runtime::Loop::get().step(20000);
        for (Visitor* one : {&mia, &tom})
            one->ask(MsgTag::kTagMessageGetTranslationStatus, TranslationStatesWish{"de"});
    }
    EXPECT_EQ(file("strings_de.properties.zip"), std::string(kHome) + " = Mein Zuhause\n");

    // Both are there to choose from.
    account(tom).setModerator(15);
    const auto all = tom.answer<ProposalList>(MsgTag::kTagMessageGetTranslations, ProposalsWish{kHome, "de"}).all;
    ASSERT_EQ(all.size(), 2u);
    const Review review{kHome, "de", {{all[1].id, 100}}};
    tom.say(tom.info, *messageWith(MsgTag::kTagMessageReviewTranslations, review));
    EXPECT_EQ(file("strings_de.properties.zip"), std::string(kHome) + " = Mein Nest\n");
}

TEST_F(TranslationsTest, WhoeverJudgesChoosesOne) {
    auto& account = world->person(mia.id)->account;
    account.setModerator(15);
    const auto proposals = [&] {
        return mia.answer<ProposalList>(MsgTag::kTagMessageGetTranslations, ProposalsWish{"shell.menu.games", "de"})
            .all;
    };
    ASSERT_EQ(proposals().size(), 2u);
    EXPECT_EQ(proposals()[0].text, "Spiele");

    const auto review = messageWith(
        MsgTag::kTagMessageReviewTranslations, Review{"shell.menu.games", "de", {{proposals()[1].id, 100}}});
    account.setModerator(10);
    mia.say(mia.info, *review);
    EXPECT_EQ(ratingOf("shell.menu.games"), 0);
    account.setModerator(15);
    mia.say(mia.info, *review);
    EXPECT_EQ(proposals()[0].text, "Spielen");
    propose("Witze", 100, "sideshow.select4");  // by an older program
    EXPECT_EQ(file("strings_de.properties.zip"), "shell.menu.games = Spielen\n");

    // While she reads his words, he finds better ones.
    propose("Mein Heim");
    const Long read =
        mia.answer<ProposalList>(MsgTag::kTagMessageGetTranslations, ProposalsWish{kHome, "de"}).all.back().id;
    propose("Mein Zuhause");
    mia.say(mia.info, *messageWith(MsgTag::kTagMessageReviewTranslations, Review{kHome, "de", {{read, 100}}}));
    EXPECT_NE(file("strings_de.properties.zip").find("Mein Heim"), std::string::npos);
}

// Nobody looks at a sign that opens markup without an end.
TEST_F(TranslationsTest, PlayersWordsAreNoMarkupInABrowser) {
    account(mia).setModerator(10);
    propose("Hilfe <img src=x onerror=alert(1) ", 0, "helppage.1");
    waitForJudge();
    ASSERT_EQ(ratingOf("helppage.1"), 100);
    runtime::HttpQuery page;
    page.url = "http://127.0.0.1:8090/ext/paratureAccess?locale=de";
    EXPECT_NE(world->answer(page).body.find("Hilfe &lt;img"), std::string::npos) << world->answer(page).body;
}

struct SisterTranslationsTest : TranslationsTest {
    SisterTranslationsTest() : TranslationsTest(World::Town::Dazmora) {}
};

// Her program points at a text by its plain key, and lists it under the sister world's own.
TEST_F(SisterTranslationsTest, WordsForItsOwnTextsAreSeen) {
    const std::string plain = "shell.game.exclusive", own = "qv." + plain;
    account(mia).setModerator(10);
    propose("Heute in Dazmora", 0, plain);
    waitForJudge();
    EXPECT_EQ(ratingOf(own), 100);
    EXPECT_EQ(file("strings_de.properties.zip"), own + " = Heute in Dazmora\n");
    for (const std::string& key : {plain, own}) {
        const auto told = mia.answer<ProposalList>(MsgTag::kTagMessageGetTranslations, ProposalsWish{key, "de"});
        EXPECT_EQ(told.key, key);
        EXPECT_EQ(told.all.size(), 1u);
    }
}

}  // namespace
}  // namespace localworld
