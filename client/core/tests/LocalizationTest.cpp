#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/core/helpers/NamedValues.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/localization/LString.h"
#include "client/core/localization/LocaleFont.h"
#include "client/core/localization/Placeholders.h"
#include "client/core/localization/ResourceBundle.h"
#include "client/core/tests/TickTest.h"
#include "client/core/text/StringUtils.h"
#include "client/core/time/Time.h"
#include "client/gpu/core/LString.h"
#include "runtime/Codec.h"
#include "runtime/Fonts.h"
#include "runtime/Network.h"
#include "runtime/TextFormat.h"

namespace zantalia {
namespace {

using runtime::make;

// A content server inside the test.
struct Localization : TickTest {
    Localization() {
        GlobalStringResources::reset();
        Interface::init({{"cdn", "http://content/"}});
        server = runtime::Server::http(runtime::Reach::Here, "content", 80, [this](auto& query, auto& reply) {
            asked.push_back(query.path());
            auto found = files.find(query.path());
            runtime::HttpReply answer =
                found == files.end() ? runtime::HttpReply(404, "") : runtime::HttpReply(200, found->second);
            answer.delay = delay;
            const std::string tag = std::to_string(answer.body.size());
            if (answer.status == 200 && query.header("If-None-Match") == tag) {
                answer = {304, ""};
                ++same;
            }
            answer.setHeader("ETag", tag);
            reply(answer);
        });
    }
    ~Localization() override {
        GlobalStringResources::reset();
        StringUtils::readThousandsSeparator();
        Interface::reset();
        Kenv::use(Kenv::Home);
    }
    void put(const std::string& locale, const std::string& text) {
        files["/config/strings_" + locale + ".properties.zip"] = runtime::writeZip({{"strings.properties", text}});
    }

    std::map<std::string, std::string> files;
    std::vector<std::string> asked;
    double delay = 5;
    int same = 0;  // so often the server had nothing newer to send
    runtime::Ref<runtime::Server> server;
};

TEST_F(Localization, ReadsAPropertiesText) {
    auto bundle = make<ResourceBundle>();
    bundle->parseStrings(
        "\xEF\xBB\xBF# comment\r\na = b=c\n =x\n  # also = one\nnothing\r\re=\\u00e9 \\ud83d\\ude00 \\q\\\\\\n\nblank= "
        " \na2=1\na2=2");
    EXPECT_EQ(bundle->getKeys(), (std::vector<std::string>{"a", "e", "blank", "a2"}));
    EXPECT_EQ(bundle->getString("a"), "b=c");
    EXPECT_EQ(bundle->getString("e"), "é 😀 \\q\\\n");
    EXPECT_EQ(bundle->getString("blank"), "  ");
    EXPECT_EQ(bundle->getString("missing {0}", {"x"}), "missing {0}");
    EXPECT_EQ(bundle->lookupKey("2"), "a2");
}

TEST_F(Localization, FillsPlaceholdersInOnePass) {
    const std::pair<const char*, const char*> cases[] = {
        {"{0} and {0}", "{1} and {1}"},
        {"{0,number} {1,a,b}", "{1} two"},
        {"{7} {} {x} {", "{7} {} {x} {"},
        {"{{1}}", "{two}"}};
    std::vector<std::string> values{"{1}", "two"};
    for (auto [text, filled] : cases) {
        EXPECT_EQ(
            fillPlaceholders(text, [&](std::size_t n) { return n < 2 ? std::optional(values[n]) : std::nullopt; }),
            filled);
    }
}

TEST_F(Localization, LooksForALanguageThenItsParentThenEnglish) {
    const std::pair<const char*, std::vector<std::string>> cases[] = {
        {"fr", {"fr", "en"}},
        {"pt-BR", {"pt_br", "pt", "en"}},
        {"en_us", {"en_us", "en"}},
        {"", {"en"}},
        {"../x", {"en"}}};
    for (auto& [locale, codes] : cases) {
        asked.clear();
        std::string raised;
        auto bundle = make<ResourceBundleZip>();
        bundle->listen("error", bundle, [&](runtime::TextEvent& e) { raised = e.text(); });
        bundle->getBundle("http://content/config/strings.properties", locale);
        EXPECT_EQ(raised, "");
        step(100);
        std::vector<std::string> addresses;
        for (auto& code : codes) addresses.push_back("/config/strings_" + code + ".properties.zip");
        EXPECT_EQ(asked, addresses);
        EXPECT_TRUE(raised.starts_with("failed to load http://content/config/strings_"));
    }
}

TEST_F(Localization, TextsFollowTheLanguageAndGapsShowEnglish) {
    put("en", "hello=Hello {0}!\nthousands.separator=,");
    put("pt", "hello=Olá {0}!\nthousands.separator=\\u00a0\nformat.month.1=janeiro");
    FString text = LS("hello", LS("hello", "Ana"));
    EXPECT_EQ(text.key(), "hello");
    EXPECT_EQ(text.params().size(), 1u);
    EXPECT_TRUE(FS("hello").key().empty() && FS("hello").params().empty());
    int completed = 0;
    GlobalStringResources::bundleGlobal()->listen(
        "complete", GlobalStringResources::bundleGlobal(), [&] { ++completed; });
    EXPECT_EQ(StringUtils::formatInteger(1234567), "1,234,567");
    GlobalStringResources::init(std::nullopt, "pt");
    GlobalStringResources::init(std::nullopt, "en");  // the first search is dropped
    step(100);
    EXPECT_EQ(text.toString(), "Hello Hello Ana!!");
    EXPECT_EQ(completed, 1);
    GlobalStringResources::init(std::nullopt, "pt-BR");
    step(100);
    EXPECT_EQ(text.toString(), "Olá Olá Ana!!");
    EXPECT_EQ(GlobalStringResources::getLocale(), "pt");
    EXPECT_EQ(StringUtils::formatInteger(-1234.9), "-1\u00a0234");
    EXPECT_EQ(Time::formatDate(kDays, "MMMM"), "janeiro");
    EXPECT_EQ(GlobalStringResources::getString("account.language.en"), "English");
    GlobalStringResources::init(std::nullopt, "en");
    step(100);
    EXPECT_EQ(StringUtils::formatInteger(1234), "1,234");
    EXPECT_EQ(Time::formatDate(kDays, "MMMM"), "January");
}

TEST_F(Localization, TextsThatAreTheSameArentLoadedAgain) {
    put("en", "hello=Hello!");
    const auto hello = [&] {
        auto bundle = make<ResourceBundleZip>();
        bundle->getBundle("http://content/config/strings", "en");
        step(100);
        return bundle->getString("hello");
    };
    EXPECT_EQ(hello(), "Hello!");
    EXPECT_EQ(same, 0);
    EXPECT_EQ(hello(), "Hello!");
    EXPECT_EQ(same, 1);
    put("en", "hello=Good evening!");
    EXPECT_EQ(hello(), "Good evening!");
    EXPECT_EQ(same, 1);
}

TEST_F(Localization, SharedCharactersTakeTheLanguagesShape) {
    const auto shape = [](const char* locale) {
        GlobalStringResources::init(std::nullopt, locale);
        return runtime::Fonts::faceWith(U'\u76F4', false);
    };
    EXPECT_NE(shape("ja"), shape("en"));
    EXPECT_EQ(shape("en"), shape("zh"));
}

TEST_F(Localization, NobodyWaitsForEverWithoutFiles) {
    int called = 0;
    runtime::Callback<void()> count(GlobalStringResources::bundleGlobal(), [&] { ++called; });
    GlobalStringResources::ensureStringsAndFontsLoaded(count);
    GlobalStringResources::init();
    step(1000);
    EXPECT_EQ(called, 1) << "the program's own texts are there";
    step(20000);
    EXPECT_EQ(called, 1);
    EXPECT_TRUE(GlobalStringResources::isInitialized());
    GlobalStringResources::ensureStringsAndFontsLoaded(count);
    EXPECT_EQ(called, 2);
}

TEST_F(Localization, ReadsTheLanguagesList) {
    put("en", "a=b");
    files["/config/languages.xml"] =
        R"(<languages><language locale="en" ui="true"/><language locale="pt-BR" ui="true" translate="true"/>
        <language locale="lv" translate="true" platforms="1"/><language locale="de" translate="true" platforms="2 3"/><other/></languages>)";
    GlobalStringResources::init();
    step(100);
    EXPECT_EQ(GlobalStringResources::availableLocales(), (std::vector<std::string>{"en", "pt_br"}));
    EXPECT_EQ(GlobalStringResources::translateLocales(), (std::vector<std::string>{"pt_br", "de"}));
}

TEST_F(Localization, WordsOfPeopleStayWordsInMarkup) {
    GlobalStringResources::bundleGlobal()->parseStrings("t=<b>{0}</b> {1}");
    EXPECT_EQ(LS("t", "<i>x", LS("t", 1, 2)).toHtml(), "<b>&lt;i&gt;x</b> <b>1</b> 2");
    EXPECT_EQ(LS("<no key>").toHtml(), "&lt;no key&gt;");
    EXPECT_EQ(gpu::LS("t", std::vector<std::string>{"a", "b"}).toString(), "<b>a</b> b");
    EXPECT_EQ(LS("t", std::vector<std::string>{"a", "b"}, std::optional<int>()).toString(), "<b>a,b</b> null");
}

TEST_F(Localization, EditionsRewordTexts) {
    static constexpr std::string_view search[] = {"coins", "Coins"}, replace[] = {"chips", "Chips"};
    static const Kenv casino{"casino", {.search = search, .replace = replace}};
    Kenv::use(casino);
    auto bundle = make<ResourceBundle>();
    bundle->parseStrings("a=coins {0}");
    EXPECT_EQ(bundle->getString("a", {"Coins"}), "chips Chips");
    ResourceBundle::PreserveRuntimeVariables preserve;
    EXPECT_EQ(bundle->getString("a", {"http://coins"}), "chips http://coins");
}

TEST_F(Localization, TimesInWords) {
    struct {
        double ms;
        bool fPrecise, fSeconds;
        const char* text;
    } cases[] = {
        {3600000, true, true, "60:00 min"},
        {3600000, true, false, "60 min"},
        {3600001, true, true, "1 hour 0 minute "},
        {90060000, true, true, "1 day 1 hour 1 minute "},
        {59999, true, true, "59 seconds"},
        {61000, true, true, "1:01 min"},
        {1000, true, true, "01 second"},
        {0, true, false, "< 1 min"},
        {5, false, true, "< 1 hour"},
        {7200001, false, true, "2 hours "}};
    for (auto& c : cases) EXPECT_EQ(Time::formatTimeLeft(c.ms, c.fPrecise, c.fSeconds), c.text);

    setenv("TZ", "UTC", 1);
    tzset();
    Date date = 1766426645067;  // 2025-12-22 18:04:05.067, a Monday
    EXPECT_EQ(Time::formatDate(date), "Dec 22, 2025");
    EXPECT_EQ(Time::formatTime(date), "6:04 PM");
    EXPECT_EQ(Time::formatDate(date, "EEEE dd.MM.yy 'o''clock' JJ:NN:SS.QQQ"), "Monday 22.12.25 oclock 18:04:05.067");
    EXPECT_EQ(Time::getMonthsBetween(1738281600000, 1740700800000), 0);  // 31 January to 28 February
    EXPECT_EQ(Time::compareDays(date, date + 3600000), 0);

    GlobalStringResources::bundleGlobal()->update("format.month.6", "juin");
    GlobalStringResources::bundleGlobal()->update("format.month.7", "juillet");
    std::string summer;
    for (const Date day : {160, 190, 220}) summer += Time::formatDate(day * kDays, "MMM ");
    EXPECT_EQ(summer, "juin juil Aug ");
}

}  // namespace
}  // namespace zantalia
