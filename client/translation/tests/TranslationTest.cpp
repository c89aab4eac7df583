#include "client/boot/Interface.h"
#include "client/boot/Kworld.h"
#include "client/core/helpers/NamedValues.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/tests/TickTest.h"
#include "client/translation/ProposedTranslation.h"
#include "client/translation/TranslateUtils.h"
#include "client/translation/TranslationInfo.h"
#include "runtime/Codec.h"
#include "runtime/Network.h"

namespace zantalia {
namespace {

using U = TranslateUtils;
using Texts = std::vector<std::string>;

// The model of a few texts, German into the bargain.
struct TranslationTest : TickTest {
    TranslationTest() {
        GlobalStringResources::reset();
        Interface::init({{"cdn", "http://content/"}});
        server = runtime::Server::http(runtime::Reach::Here, "content", 80, [](auto& query, auto& reply) {
            const std::string path = query.path();
            reply(path.ends_with("strings_en.properties.zip")
                      ? runtime::HttpReply(200, runtime::writeZip({{"t", kEnglish}}))
                  : path.ends_with("strings_de.properties.zip")
                      ? runtime::HttpReply(200, runtime::writeZip({{"t", "home = Zuhause\nhi = Hi {0}"}}))
                  : path.ends_with("translation_de.properties")
                      ? runtime::HttpReply(200, "#home = 4\n=3\nseeded = 3\nhome = 0")
                      : runtime::HttpReply(404, ""));
        });
        info = TranslationInfo::init("de");
        for (int i = 0; i < 20; ++i) tick();
    }
    ~TranslationTest() override {
        TranslationInfo::forget();
        GlobalStringResources::reset();
        Interface::reset();
        Kworld::reset();
    }
    static constexpr const char* kEnglish =
        "home = My home\nhi = Hi {0}\nseeded = Seeded\nname = {0}\nnumber = 12\nreserved.vesk = Vesk\n"
        "vesk = Vesk\ngame.name1 = Rock & Reel\ngame.name2 = Garage\ngame.name3 = Red\n"
        "condo.hint = Garage or Garage\nitem.hats.0001 = Hat\nsideshow.select1 = Stories\nempty =\n";

    runtime::Ref<runtime::Server> server;
    runtime::Ref<TranslationInfo> info;
};

TEST_F(TranslationTest, LongTextsTravelInPiecesThatFitTogether) {
    const std::string blank = std::string(4096, 'a') + " b", whole(5000, 'c'), escapes(1000, 'x');
    EXPECT_EQ(U::piecesOf(std::string(4096, 'a')).size(), 1u);
    EXPECT_EQ(U::piecesOf(blank), (Texts{std::string(4096, 'a'), " b"}));
    EXPECT_EQ(U::piecesOf(whole), (Texts{std::string(4096, 'c'), std::string(904, 'c')}));
    std::string greek;
    for (int i = 0; i < 1000; ++i) greek += "π";
    std::string joined;
    for (const std::string& piece : U::piecesOf(U::escapeUnicodeChars(greek))) joined += U::UnescapeUnicodeChars(piece);
    EXPECT_EQ(joined, greek);
    EXPECT_EQ(U::escapeUnicodeChars("é ą 😀"), "é \\u0105 \\ud83d\\ude00");
    EXPECT_EQ(U::UnescapeUnicodeChars("é \\u0105 \\ud83d\\ude00"), "é ą 😀");

    EXPECT_EQ(U::makePartKey("a(part_2)", 13), "a(part_13)");
    EXPECT_EQ(U::getPartFromKey("a(part_13)"), 13);
    EXPECT_EQ(U::getPartFromKey("a(part_)"), 0);
    EXPECT_EQ(U::getBaseKeyFromKey("(part_2)"), "(part_2)");
    EXPECT_THROW(U::makePartKey("a", 1), std::invalid_argument);
}

TEST_F(TranslationTest, MarkupAndPlaceholdersStay) {
    struct {
        const char *text, *reference;
        bool fValid;
    } const cases[] = {
        {"<B>Ja</B>", "<b>Yes</b>", true}, {"<b>Ja", "<b>Yes</b>", false}, {"</b>Ja<b>", "<b>Yes</b>", false},
        {"1 < 2", "1 < 3", true},          {"eins", "1 < 3", false},       {"a <> b", "c <> d", true}};
    for (const auto& [text, reference, fValid] : cases) EXPECT_EQ(U::validateHtml(text, reference), fValid) << text;
    EXPECT_EQ(U::insertParameters("{0} {0} {1}", {"a", "b"}), "a {0} b");
    EXPECT_EQ(U::removeParameters("Ann hat 5", {"Ann", "5"}), "{0} hat {1}");
    EXPECT_EQ(U::removeParameters("0 hier, 0 online", {"0", "0"}), "{0} hier, {1} online");
    EXPECT_EQ(U::removeParameters("10 von 1", {"1", "10"}), "{1} von {0}");
    EXPECT_TRUE(U::validateParameters("10 von 1", {"1", "10"}));
    EXPECT_FALSE(U::validateParameters("0 hier, online", {"0", "0"}));
    EXPECT_FALSE(U::validateParameters("10", {"1", "10"}));
}

TEST_F(TranslationTest, NamesStayAsTheyAre) {
    for (const char* word : {"Vesk", "Rock & Reel", "ROCK & REEL", "Rock & reel", "Rock and reel", "Garage"}) {
        EXPECT_TRUE(U::isReservedWord(word)) << word;
    }
    EXPECT_FALSE(U::isReservedWord("Red"));
    EXPECT_TRUE(U::isLegalTranslation("Vesk's lamp", "Vesk, seine Lampe"));
    EXPECT_TRUE(U::isLegalTranslation("Vesks", "Lampen"));
    const std::string marked = *info->getEnglishString("condo.hint");
    EXPECT_EQ(marked, "\033Garage or Garage");
    EXPECT_TRUE(U::isLegalTranslation(marked, "Schuppen"));
}

TEST_F(TranslationTest, CapitalsFollowTheEnglishText) {
    EXPECT_TRUE(U::isCapitalized("Rock 2 (Go)"));
    EXPECT_FALSE(U::isCapitalized("My home"));
    EXPECT_TRUE(U::isCapitalizedAll("GO!"));
    EXPECT_FALSE(U::isCapitalizedAll("--1,5"));
    EXPECT_EQ(U::capitalize("mein  haus\tübt"), "Mein  Haus\tÜbt");
    EXPECT_EQ(U::capitalize("mein {0}", true), "MEIN {0}");
}

TEST_F(TranslationTest, TheModelKnowsWhatIsMissing) {
    for (const char* key : {"home", "hi", "vesk", "item.hats.0001"}) EXPECT_TRUE(info->canTranslate(key)) << key;
    for (const char* key : {"name", "number", "empty", "reserved.vesk", "game.name1", "sideshow.select1", "nothing"}) {
        EXPECT_FALSE(info->canTranslate(key)) << key;
    }
    EXPECT_EQ(info->getTranslatedString("home"), "Zuhause");
    EXPECT_EQ(info->getTranslatedString("hi"), std::nullopt);  // the same as in English
    EXPECT_EQ(info->getTranslatedString("seeded"), std::nullopt);

    EXPECT_FALSE(info->hasStatus("home"));
    info->setRating("home", TranslationInfo::kRatingNone);
    EXPECT_TRUE(info->needsTranslation("home"));
    info->incrementSubmissionCount("home");
    EXPECT_TRUE(info->needsReview("home"));
    EXPECT_FALSE(info->needsTranslation("home"));
    info->setRating("seeded", TranslationInfo::kRatingNone);
    EXPECT_TRUE(info->isTranslated("seeded"));
}

TEST_F(TranslationTest, ServersTagTheRowsAsTheyLike) {
    const auto reply = Message::makeMessage(MsgTag::kTagMessageGetTranslations);
    reply->getBody().createChild(Tag::kTagText).addString(Tag::kDBLocalized, "Zuhause");
    EXPECT_EQ(readRecord<TranslationStates>(*reply).texts.size(), 1u);
    EXPECT_EQ(readRecord<ProposalList>(*reply).all.size(), 1u);
}

// Dialogs name a text by its plain key. What they put in its place and what they put back must both show.
TEST_F(TranslationTest, TheSisterWorldsOwnWordsChangeToo) {
    Kworld::reset();
    Kworld::set(Kworld::Dazmora);
    GlobalStringResources::bundleGlobal()->update("qv.home", "My suite");
    U::updateKey("home", "Meine Suite");
    EXPECT_EQ(GlobalStringResources::getString("home"), "Meine Suite");
}

TEST_F(TranslationTest, PartsJoinTheirOwnProposal) {
    ProposedTranslation first{.id = Long::fromInt(5), .text = "a", .rating = 0};
    EXPECT_FALSE(first.concat(2, {.id = Long::fromInt(4), .text = "x"}));
    EXPECT_FALSE(first.concat(2, {.id = Long::fromInt(6), .text = "x", .rating = 100}));
    EXPECT_TRUE(first.concat(2, {.id = Long::fromInt(6), .text = "b"}));
    EXPECT_FALSE(first.concat(2, {.id = Long::fromInt(7), .text = "x"}));
    EXPECT_TRUE(first.concat(3, {.id = Long::fromInt(8), .text = "c"}));
    EXPECT_EQ(first.text, "abc");
}

}  // namespace
}  // namespace zantalia
