/*
 * Checks the parts of paying that need no server: reading products from XML or from a device's
 * store, the store tables, campaign dates and bonuses, card numbers and addresses, and the
 * pipeline behind forms of several pages. Most checks are tables of inputs with the expected
 * result beside them, and the input is printed when one fails. The last part defines pages and
 * validators that do next to nothing, so that the steps of GenericPipeline can be watched alone.
 */
#include <gtest/gtest.h>

#include "client/core/web/URLHelper.h"
#include "client/payment/DateUtils.h"
#include "client/payment/Prod.h"
#include "client/payment/ProductOfferData.h"
#include "client/payment/PropsData.h"
#include "client/payment/card/CardRules.h"
#include "client/payment/card/GenericPipeline.h"
#include "runtime/DeviceServices.h"
#include "runtime/Xml.h"

namespace zantalia {
namespace {

// Wraps the fields in the reply that Prod::parse expects, with one product in it; at(0) throws if
// the parser finds none.
Ref<Prod> parsed(const std::string& fields) {
    return Prod::parse(runtime::Xml::parse("<response><product>" + fields + "</product></response>")).at(0);
}

TEST(Products, PricesAreReadAsTheServerWordsThem) {
    const struct {
        // The short price keeps the blank before the currency. A bare number has no short price
        // but can still be sorted by, and a missing price gets words to show while the other two
        // stay empty.
        const char *price, *full, *shortPrice, *sort;
    } cases[] = {{"<price>$20.00 USD</price>", "$20.00 USD", "$20.00 ", "20.00"},
                 {"<price>$5.99 USD Every Month</price>", "$5.99 USD Every Month", "$5.99 ", "5.99"},
                 {"<price>20</price>", "20", "", "20"},
                 {"", "unknown price", "", ""}};
    for (const auto& one : cases) {
        const Ref<Prod> prod = parsed(one.price);
        EXPECT_EQ(prod->price, one.full);
        EXPECT_EQ(prod->shortPrice, one.shortPrice) << one.full;
        EXPECT_EQ(prod->sortPrice, one.sort) << one.full;
        EXPECT_EQ(prod->stPayCents(), "") << "the server's own word";
    }
}

TEST(Products, KindsFollowTypeAndResidency) {
    EXPECT_EQ(parsed("")->kprod, Kprod::Gems);
    EXPECT_EQ(parsed("")->productTitle, "Missing Title");
    EXPECT_EQ(parsed("<type>gc</type>")->kprod, Kprod::GiftCertificate);
    // The type is read in either case, and residency tells the two kinds of membership apart: 2
    // makes it platinum, 3 leaves it a plain one.
    EXPECT_EQ(parsed("<type>membership</type><residencyType>2</residencyType>")->kprod, Kprod::Platinum);
    EXPECT_EQ(parsed("<type>MEMBERSHIP</type><residencyType>3</residencyType>")->kprod, Kprod::Membership);
    // Unlike the type, this flag is compared letter for letter, so capitals don't count as true.
    EXPECT_FALSE(parsed("<isSubscription>TRUE</isSubscription>")->isSubscription);
    const Ref<Prod> prod = parsed("<paymentMethod><id>16</id><label>Card</label></paymentMethod>"),
                    copy = prod->clone();
    // A clone has its own list of ways to pay; emptying it must leave the product it came from as
    // it was.
    copy->rgkpayid.clear();
    EXPECT_EQ(prod->rgkpayid, std::vector{16});
}

TEST(Products, TheDevicesStoreNamesThemInItsOwnWay) {
    const struct {
        const char *id, *title, *price;
        int idprod, gems;
        const char* cents;
    } cases[] = {{"product.zt_21", "300 Gems", "10.00", 21, 300, "1000"},
                 {"product.zt_x9", "1,200 Gems", "199.99", 0, 0, "19999"},
                 {"nothing", "Gems", "", 0, 0, "0"}};
    for (const auto& one : cases) {
        const Ref<Prod> prod = Prod::fromIAP(one.id, one.title, "$?", one.price, "desc", Kprod::Gems);
        EXPECT_EQ(prod->idprod, one.idprod) << one.id;
        EXPECT_EQ(prod->gemsNow, one.gems) << one.title;
        EXPECT_EQ(prod->stPayCents(), one.cents);
        EXPECT_EQ(prod->stExternalProductId(), one.id);
    }
}

TEST(Products, StoreTablesFollowAliases) {
    const runtime::Json eight = PropsData::lookupAt("Dazmora", "home", "iOSAppStore", "gemProducts");
    // Stops here if the table is shorter, as the lines below reach up to index 7.
    ASSERT_EQ(eight.size(), 8u);
    const runtime::Json& pack = PropsData::product(6);
    EXPECT_EQ(eight[0]["title"].text(), pack["gems"].text() + " Gems");
    EXPECT_EQ(eight[0]["localizedPrice"].text(), "$" + eight[0]["sortPrice"].text());
    // The price is a text such as "4.99", and as a double times 100 it may miss the whole number
    // of cents by a hair.
    EXPECT_NEAR(std::stod(eight[0]["sortPrice"].text()) * 100, pack["cents"].number(), 0.1);
    EXPECT_EQ(eight[5]["id"].text(), "product.qv_19");
    EXPECT_EQ(eight[7]["title"].text(), "12 Month Elite Membership");
    EXPECT_EQ(
        PropsData::lookupAt("Dazmora", "slots", "PlayphoneStore", "gemProducts")[3]["external_id"].text(), "5620");
    EXPECT_EQ(PropsData::lookupAt("Dazmora", "tollimar_mobile", "GooglePlayStore", "reviewStringKeys")["title"].text(),
              "appstore.review.slots.title");
    EXPECT_EQ(PropsData::lookupAt("Zantalia", "home", "iOSAppStore", "appStoreDetailsURL").text("?"), "");
    // An entry that a store's table lacks is an exception, not an empty value, so callers must ask
    // for what is there.
    EXPECT_THROW(PropsData::lookupAt("Zantalia", "home", "GooglePlayStore", "appStoreDetailsURL"), std::runtime_error);
}

TEST(Products, CampaignsEndInUtcAndRoundDown) {
    // One day is 86400000 ms, one hour 3600000, and ".5" is half a second, 500 ms, not 5.
    EXPECT_EQ(DateUtils::getDateFromStringFormat("1970-01-02 01:00:00.5"), 90000500);
    // A day that doesn't exist is refused, not carried over into March.
    EXPECT_FALSE(DateUtils::getDateFromStringFormat("2026-02-30 01:00:00.0"));
    EXPECT_FALSE(DateUtils::getDateFromStringFormat("soon"));
    // 3723999 ms are 1 hour, 2 minutes and 3.999 seconds, and the rest of a second is dropped. The
    // 400 days stay days and aren't turned into a year.
    const TimeLeft left = DateUtils::getDaysHoursMinutesSecondsFromMilliseconds(400LL * 86400000 + 3723999);
    EXPECT_TRUE(left.days == 400 && left.hours == 1 && left.minutes == 2 && left.seconds == 3 && left.years == 0);
    // 15 percent of 49 is 7.35, cut to 7. The flat 5 is added afterwards and earns no percentage,
    // which makes 61.
    EXPECT_EQ((ProductOfferData{.percentage = 15, .flatBonus = 5}.gemsWith(49)), 49 + 7 + 5);
}

TEST(Products, CardsAreLookedAtBeforeTheyAreSent) {
    EXPECT_TRUE(CardRules::isNumber(CardRules::digits("4111 1111-1111 1111")));
    EXPECT_FALSE(CardRules::isNumber("4111111111111112")) << "the last digit checks the others";
    // Zeros add up to 0 and so would pass the sum over the digits; another rule has to refuse
    // them.
    EXPECT_FALSE(CardRules::isNumber("00000000000"));
    constexpr std::int64_t kMidDecember2026 = 1797249600000;
    // A card holds until its month is over: in the middle of December, 12/2026 still counts and
    // 11/2026 doesn't.
    EXPECT_FALSE(CardRules::isOver(12, 2026, kMidDecember2026));
    EXPECT_TRUE(CardRules::isOver(11, 2026, kMidDecember2026));
    // Any https address will do, but plain http only to the machine itself. The whole host has to
    // match: the last three have the right words in a longer host name, in the path, or before the
    // @, where they are a user name and the host is pay.example.
    const std::pair<const char*, bool> addresses[] = {
        {"https://pay.example/x", true},
        {"http://127.0.0.1:8090/x", true},
        {"http://localhost/x", true},
        {"http://pay.example/x", false},
        {"http://127.0.0.1.example/x", false},
        {"http://pay.example/127.0.0.1", false},
        {"http://localhost:80@pay.example/x", false}};
    for (const auto& [address, fSafe] : addresses) EXPECT_EQ(URLHelper::fKeepsSecrets(address), fSafe) << address;
}

// --- forms of several pages ---

struct Page : PipeStep {
    void drawUI() override {}
    Ref<runtime::DisplayObject> backButton(const Function&) override { return runtime::make<runtime::Sprite>(); }
    Ref<runtime::DisplayObject> nextButton(const Function&) override { return runtime::make<runtime::Sprite>(); }
};
// Says yes before it returns, so clickNext() has already turned the page when the test asks for
// the step.
struct Nod : PipeVal {
    void validate(PipeStep&, const Good& good, const Bad&) override { good(); }
};
struct Form : GenericPipeline {
    Form() {
        fGood = registerPipeline(
            runtime::make<SpriteModal>(), {runtime::make<Page>(), runtime::make<Page>(), runtime::make<Page>()},
            {runtime::make<Nod>(), runtime::make<Nod>(), runtime::make<Nod>()});
    }
    // Notes the call and passes it on, so the pipeline still closes as usual.
    void onClose() override {
        fLeft = true;
        GenericPipeline::onClose();
    }
    using GenericPipeline::background, GenericPipeline::clickBack, GenericPipeline::clickNext,
        GenericPipeline::startPipe;
    bool fGood = false, fLeft = false;
};

TEST(Products, AFormGoesBackAndForth) {
    const auto form = runtime::make<Form>();
    ASSERT_TRUE(form->fGood);
    // One page without a validator is refused: the two lists have to match. The pipeline
    // registered before stays in use, as the steps below show.
    EXPECT_FALSE(form->registerPipeline(runtime::make<SpriteModal>(), {runtime::make<Page>()}, {}));
    form->startPipe();
    std::string way;
    // Starts at step 0: two forward give 1 and 2, two back give 1 and 0, one forward gives 1.
    for (char step : std::string("nnbbn")) {
        step == 'n' ? form->clickNext() : form->clickBack();
        way += std::to_string(form->currentStep());
    }
    EXPECT_EQ(way, "12101");
    const auto place = runtime::make<runtime::Sprite>();
    form->background()->show(place.get(), 0, 0);
    // The place was never on a stage, so the event is sent by hand.
    place->dispatchEvent(runtime::Event("removedFromStage"));
    EXPECT_TRUE(form->fLeft) << "who leaves the place leaves the form, with all that is written there";
}

}  // namespace
}  // namespace zantalia
