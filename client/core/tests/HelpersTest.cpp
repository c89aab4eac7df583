#include "client/boot/Future.h"
#include "client/boot/Interface.h"
#include "client/core/helpers/AssertJson.h"
#include "client/core/helpers/DataPager.h"
#include "client/core/helpers/Dump.h"
#include "client/core/helpers/HelperArray.h"
#include "client/core/tests/TickTest.h"
#include "client/core/text/CountryData.h"
#include "client/core/text/HelperNumber.h"
#include "client/core/text/Parsing.h"
#include "client/core/text/StringUtils.h"
#include "client/core/text/Utf.h"
#include "client/core/web/SystemLink.h"
#include "client/core/web/URLQueryString.h"
#include "client/model/KunlockGroup.h"

namespace zantalia {
namespace {

using runtime::make;

TEST(HelperString, TextsAndAddresses) {
    for (auto [path, resolved] : {std::pair("a/./b/../c", "a/c"), {"a/../../b", "../b"}, {"x/y/../z/..", "x"}}) {
        EXPECT_EQ(HelperString::removeDotsFromPath(path), resolved);
    }
    EXPECT_EQ(HelperString::addEllipses("a😀b", 3), "a😀...");
    EXPECT_EQ(HelperString::getRankString(112) + HelperString::getRankString(101), "112th101st");
    EXPECT_EQ(HelperString::getURLServerName("http://[::1]:8080/x"), "[::1]");
    EXPECT_EQ(HelperString::getURLPort("http://[::1]:8080/x"), 8080u);
    EXPECT_EQ(HelperString::nIndexOf("a.b.c", ".", 4, 2, false), 1);
    EXPECT_EQ(HelperString::removeCharacters("a\nb", '\n', 0, " "), "a b");
    for (const char* good : {"a.b+c@d-e.org", "x@a.b.museum"}) EXPECT_TRUE(HelperString::isEmailValid(good)) << good;
    for (const char* bad : {"a@b", "@b.org", "a@.org", "a b@c.org", "a@b.o", "a@b.c.toolongx"}) {
        EXPECT_FALSE(HelperString::isEmailValid(bad)) << bad;
    }
    EXPECT_EQ(HelperString::makeURLLink("see www.a.org/?q=\"><b> now"),
              "see <font color=\"#ff\"><a href=\"http://www.a.org/?q=&quot;&gt;&lt;b&gt;\" target=\"_blank\"><u>"
              "www.a.org/?q=\"><b></u></a></font> now");
    EXPECT_EQ(HelperString::convertMillisecondsToTimeRemaining(61000).durationUnits, "time_remaining.minute");
    EXPECT_EQ(validUtf8("a\xC3(\xF0\x9F\x98"), "a\uFFFD(\uFFFD\uFFFD\uFFFD");
}

TEST(HelperNumber, FormsOfNumbers) {
    const std::pair<std::string, const char*> cases[] = {
        {HelperNumber::format(1234.891, 2), "1,234.89"},
        {HelperNumber::format(-0.001), "0"},
        {HelperNumber::abbreviate(999999), "999.9K"},
        {HelperNumber::abbreviate(-1500), "-1.5K"},
        {HelperNumber::abbreviate(1234, 1, true), "1,234"},
        {StringUtils::formatNumber(-0.5), "-0.5"},
        {StringUtils::formatNumber(-1234.25), "-1,234.25"},
        {StringUtils::formatInteger(-0.4), "0"},
        {StringUtils::formatInteger(NAN), "0"}};
    for (auto& [text, expected] : cases) EXPECT_EQ(text, expected);
    EXPECT_EQ(HelperNumber::toInteger(2.9995), 3);
    EXPECT_EQ(HelperNumber::toInteger(-2.9995), -2);
    EXPECT_EQ(HelperNumber::minmax(5, 10, 0), 10);
    EXPECT_EQ(HelperNumber::toInt32(4294967297.0), 1);
}

TEST(Parsing, VerbAndNouns) {
    using Words = std::vector<std::string>;
    EXPECT_EQ(Parsing::parseVerbNoun("foo ( hello, world)"), (Words{"foo", "hello", "world"}));
    EXPECT_EQ(Parsing::parseVerbNoun("foo( )"), (Words{"foo"}));
    EXPECT_EQ(Parsing::parseVerbNoun("foo(a"), (Words{"foo"}));
}

struct HelpersTest : TickTest {
    ~HelpersTest() override {
        Future::reset();
        SystemLink::reset();
        Interface::reset();
    }
};

TEST_F(HelpersTest, AnUnknownValueIsTheFirstMember) {
    EXPECT_EQ(KunlockGroup::fromValue(1), KunlockGroup::ByLevel);
    EXPECT_EQ(KunlockGroup::fromValue(7), KunlockGroup::AllUnlocked);
    EXPECT_TRUE(log.has("KunlockGroup: Unknown value for enum: 7"));
    for (int i = 100; i < 200; ++i) KunlockGroup::fromValue(i);
    EXPECT_FALSE(log.has("enum: 199")) << "nobody fills a disk with them";
    Future::setFEnabled(true);
    EXPECT_THROW(KunlockGroup::fromValue(7), std::invalid_argument);
}

TEST_F(HelpersTest, LinksGoToTheFirstWhoTakesThem) {
    struct Room : runtime::Shared {};
    auto room = make<Room>();
    std::vector<std::string> links;
    SystemLink::Handler once;
    once = {room, [&](const std::string&, const SystemLink::Parameter&) -> bool {
                SystemLink::removeHandler(once);
                throw std::runtime_error("broken handler");
            }};
    SystemLink::addHandler(once);
    SystemLink::addHandler({room, [&](const std::string& link, const SystemLink::Parameter&) {
                                links.push_back(link);
                                return link != "coins";
                            }});
    EXPECT_TRUE(SystemLink::navigateTo("menu/events"));
    EXPECT_FALSE(SystemLink::navigateTo(SystemLink::COIN_UPDATE));
    SystemLink::toast("Who comes? 50% off&link=logout&icon=events_icon&link=menu/events?a=b");
    EXPECT_EQ(links.back(),
              "toaster?text=Who%20comes%3F%2050%25%20off%26link%3Dlogout&icon=events_icon&link=menu/events%3Fa=b");
}

TEST_F(HelpersTest, Countries) {
    Interface::init({{"image", "http://h/image/"}});
    EXPECT_EQ(CountryData::getName("us").key(), "profile.country.UnitedStatesofAmerica");
    EXPECT_EQ(CountryData::getName("").toString(), "Zantalia");
    EXPECT_EQ(
        CountryData::getCodeForInt(840) + CountryData::getCodeForInt(4) + CountryData::getCodeForInt(-1), "USAFZTF");
    EXPECT_EQ(CountryData::getIntCode("NC"), -1);
    EXPECT_EQ(CountryData::getOlympicItemIDs("TW", false)[0], 2039723);
    EXPECT_EQ(CountryData::getOlympicItemIDs("US", true)[0], 2038175 + 6 * 186);
    EXPECT_TRUE(CountryData::getLanguageFlagURL("pt").starts_with("http://h/image/i/t/web2/flags2/BR.png?v="));
    for (const std::string& code : CountryData::getAlphaCountryCodes()) {
        EXPECT_NE(CountryData::getName(code).toString(), CountryData::getName(code).key());
    }
}

TEST_F(HelpersTest, SmallOnes) {
    EXPECT_EQ(DataPager(100, 2, 3, 1, 0).requestPosition(1), (std::vector<int>{1, 2, 0, 3}));
    RandomSeed random(1);
    EXPECT_DOUBLE_EQ(random.getRandom(), 16807 / 2147483647.0);
    auto json = runtime::Json::parse(R"({"a":"X","n":"5","f":"TRUE","password":"p","l":[1]})");
    EXPECT_EQ(AssertJson::assertString(json, "a", {.default_ = "D", .fLowerCase = true, .legal = {"y"}}), "d");
    EXPECT_EQ(AssertJson::assertNumber(json, "n"), 5);
    EXPECT_TRUE(AssertJson::assertBoolean(json, "f"));
    EXPECT_EQ(AssertJson::assertArray(json, "l").size(), 1u);
    AssertJson::assertNumber(json, "missing", true);
    EXPECT_TRUE(log.has("missing"));
    EXPECT_EQ(Dump::toString(json), R"({"a":"X","n":"5","f":"TRUE","password":"***","l":[1]})");
    URLQueryString query("?a=b=c&d&e=");
    EXPECT_EQ(query.getParameter("a"), "b=c");
    EXPECT_TRUE(query.hasParameter("e") && !query.hasParameter("d"));
}

}  // namespace
}  // namespace zantalia
