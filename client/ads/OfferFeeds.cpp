/*
 * Knows how to ask each partner for offers and how to read what it answers. OfferFeed::of turns a
 * partner's number into a pair of functions: one builds the address from the player's
 * demographics, the other makes Offer objects of the reply. An empty address means that the
 * partner can't be asked; a reader gives no list for a reply it can't read, and an empty one when
 * there is nothing to offer. BrandConnect is apart from that table: its answer arrives already
 * parsed and goes straight to readBrandConnect.
 */
#include "client/ads/OfferFeeds.h"

#include <algorithm>

#include "client/ads/AdProviders.h"
#include "client/boot/Interface.h"
#include "client/core/localization/LString.h"
#include "client/core/text/HelperString.h"
#include "client/core/text/Utf.h"
#include "client/core/web/URLHelper.h"
#include "client/model/NativeProperties.h"
#include "runtime/Clock.h"
#include "runtime/Codec.h"
#include "runtime/HttpRequest.h"
#include "runtime/Json.h"
#include "runtime/Xml.h"

namespace zantalia {

using runtime::FormVariables;
using runtime::Json;
using runtime::make;
using runtime::Ref;
using runtime::Xml;
using Properties = NativeProperties;

namespace {

// --- addresses ---

std::string hostOf(const std::string& setting) {
    return HelperString::replaceAll(setting, "{hostpath}", Interface::hostPathOffset());
}

std::string address(const std::string& host, const std::string& path, const FormVariables& variables) {
    // A partner whose host is not set gets an empty address instead of a path without a host.
    return host.empty() ? "" : hostOf(host) + path + "?" + runtime::formEncode(variables);
}

// All but "male" gives "f", a missing gender too.
std::string letterOf(const AdDemographics& to) { return to.gender == "male" ? "m" : "f"; }

// Operators may give public addresses that stand for those of one's own machine and house.
std::string ipOf(const AdDemographics& to, bool fAtHome = false) {
    const std::string ip = to.ipaddr.starts_with('/') ? to.ipaddr.substr(1) : to.ipaddr;
    if (ip == "127.0.0.1" && !Properties::kLoopbackSubstitute.empty()) return Properties::kLoopbackSubstitute;
    // The house network is replaced only for a caller that asks for it with fAtHome, the own
    // machine for all callers of this function.
    const bool fLan = fAtHome && ip.find("192.168.0") != std::string::npos;
    return fLan && !Properties::kLanSubstitute.empty() ? Properties::kLanSubstitute : ip;
}

// The parts of "Fri Jan 5 1990"; none without a birth date.
struct Birthday {
    // A year of 0 marks a missing date: it stays so unless the text has exactly four parts.
    int year = 0, month = 0, day = 0;

    explicit Birthday(const AdDemographics& to) {
        constexpr std::string_view kMonths = "JanFebMarAprMayJunJulAugSepOctNovDec";
        const std::vector<std::string> parts = HelperString::split(to.birthdate, ' ');
        if (parts.size() != 4) return;
        // Each name takes three letters, so the position gives the month: "Apr" is found at 9, and
        // 9 / 3 + 1 is 4.
        month = int(kMonths.find(parts[1]) / 3) + 1;
        day = std::atoi(parts[2].c_str());
        year = std::atoi(parts[3].c_str());
    }
    explicit operator bool() const { return year > 0; }
    // For Jan 5 1990 this gives "1990-1-5", or "1990-01-05" with fDigits.
    std::string text(bool fDigits = false) const {
        const int digits = fDigits ? 2 : 1;
        return std::to_string(year) + "-" + HelperString::padLeft(month, digits) + "-" +
               HelperString::padLeft(day, digits);
    }
};

std::string askGambit(const AdDemographics& to) {
    FormVariables query = {
        {"k", Properties::kGambitInterstitial},
        {"types", "video"},
        {"uid", std::to_string(to.userid)},
        {"maxh", "600"},
        {"maxw", "800"},
        {"gender", letterOf(to)},
        {"locale", to.locale}};
    const std::string ip = ipOf(to);
    // The partner gets one of the two: the IP address if there is one, otherwise the country.
    query.emplace_back(ip.empty() ? "country" : "ip", ip.empty() ? to.country : ip);
    if (const Birthday born(to); born) query.emplace_back("dob", born.text());
    // From 0 to 999 by the clock, so that repeated requests mostly differ in their address.
    query.emplace_back("rand", std::to_string(runtime::Clock::date() % 1000));
    return address(Properties::kGambitFeed, "json", query);
}

std::string askMatomy(const AdDemographics& to) {
    return address(
        Properties::kMatomyFeed, "offer/",
        {{"id", Properties::kMatomyInterstitial},
         {"user_id", std::to_string(to.userid)},
         {"offer", "5"},
         {"format", "xml"},
         {"tags", "widget"},
         {"gender", letterOf(to)},
         {"age", std::to_string(to.age)}});
}

std::string askGwallet(const AdDemographics& to) {
    return address(
        Properties::kGwalletFeed, "network-node/impression",
        {{"appId", Properties::kGwalletInterstitial},
         {"userId", std::to_string(to.userid)},
         {"type", "Video"},
         {"format", "json"},
         {"gender", letterOf(to)},
         {"age", std::to_string(to.age)}});
}

std::string askSuperSonic(const AdDemographics& to) {
    return address(
        Properties::kSuperSonicFeed, "delivery/panel.php",
        {{"applicationKey", Properties::kSuperSonicInterstitial},
         {"publisherSubId", "1"},
         {"applicationUserId", std::to_string(to.userid)},
         {"format", "json"},
         {"scope", "6"}});
}

std::string askJunGroup(const AdDemographics& to) {
    const std::string ip = ipOf(to, true);
    // This partner is asked by IP address alone; there is no falling back on the country, as
    // askGambit and askVirool do.
    if (ip.empty()) return {};
    const Birthday born(to);
    return address(
        Properties::kJunGroupFeed, "embedded_videos/videos_available",
        {{"uid", std::to_string(to.userid)},
         {"ip_address", ip},
         {"dob", born ? born.text(true) : "2000-01-01"},
         {"gender", letterOf(to)},
         {"pid", Properties::kJunGroupCampaign}});
}

std::string askVirool(const AdDemographics& to) {
    FormVariables query = {{"userId", std::to_string(to.userid)}};
    const std::string ip = ipOf(to);
    // With neither an IP address nor a country the request goes out without both.
    if (!ip.empty()) {
        query.emplace_back("ipAddress", ip);
    } else if (!to.country.empty()) {
        query.emplace_back("country", to.country);
    }
    // This partner gets the day first and no padding: Jan 5 1990 becomes "5-1-1990".
    if (const Birthday born(to); born) {
        query.emplace_back(
            "dob", std::to_string(born.day) + "-" + std::to_string(born.month) + "-" + std::to_string(born.year));
    }
    return address(Properties::kViroolFeed, "api/v1/offers/" + Properties::kVirool + "/all", query);
}

std::string askEncrave(const AdDemographics& to) {
    if (Properties::kEncraveFeedUrl.empty()) return {};
    const std::string user = std::to_string(to.userid);
    // Takes the address as it is, without the substitutes of ipOf, because it only goes into the
    // signature.
    const std::string ip = to.ipaddr.starts_with('/') ? to.ipaddr.substr(1) : to.ipaddr;
    // The order of the parts and the "~" between them belong to the signature. A missing IP
    // address is signed as the word "null": user 7 without one gives "7~null~" followed by the
    // configured secret.
    const std::string signature =
        runtime::md5(user + "~" + (ip.empty() ? "null" : ip) + "~" + Properties::kEncraveSecret);
    // The setting must already hold a query, since the first variable is added with "&". Unlike
    // the other feeds this one bypasses address(), so {hostpath} is not replaced here.
    return Properties::kEncraveFeedUrl + "&uid=" + user + "&country=" + upperCase(to.country) + "&sig=" + signature;
}

// --- answers ---

// Who lacks a way there, a picture, a name or gems is never shown.
void validate(Offer& offer) {
    // Only ever raises the flag. An offer that falls short keeps the default false and still goes
    // into the reader's list, so whoever takes the list has to look at valid. The readers call
    // this last, when all four fields are filled.
    if (!offer.callbackUrl.empty() && !offer.imageUrl.empty() && !offer.title.empty() && offer.numGems > 0) {
        offer.valid = true;
    }
}

Ref<Offer> offerOf(const AdProvider& provider) {
    auto offer = make<Offer>();
    offer->provider = provider.id;
    return offer;
}

// No value stands for a reply that is no JSON; the readers pass that on as no list at all.
std::optional<Json> parsed(const std::string& reply) {
    std::string error;
    Json json = Json::parse(reply, &error);
    return error.empty() ? std::optional(json) : std::nullopt;
}

int wholeNumber(const Json& value) {
    // Partners send numbers also as text. Text that is no number counts as 0, and fractions are
    // cut off: 2.9 gives 2.
    return value.isText() ? int(HelperString::toNumber(value.text()).value_or(0)) : int(value.number(0));
}

bool isSet(const Json& value) {
    // Numbers are set unless 0. For text only the empty one and "false" count as not set.
    return value.isNumber() ? value.number() != 0 : !value.text().empty() && value.text() != "false";
}

std::string replaceFirst(std::string text, std::string_view mark, const std::string& value) {
    // Later marks in the same text stay, and a text without the mark comes back unchanged.
    const std::size_t at = text.find(mark);
    return at == std::string::npos ? text : text.replace(at, mark.size(), value);
}

// A plus sign stays one. Of an address, what parts it may stay escaped: it can carry another one.
enum class Escaped { None, Reserved };
std::string unescape(const std::string& text, Escaped stays = Escaped::None) {
    // Pairs of hexadecimal digits written without a gap, one pair for each character that may stay
    // escaped.
    constexpr std::string_view kReserved = "3B2F3F3A40263D2B242C23";
    std::string masked;
    for (std::size_t i = 0; i < text.size(); ++i) {
        // A match counts only at an even position, where a pair begins. "%2f" is found at 2 and is
        // reserved; "%B2" is found at 1, across two pairs, and is not.
        const std::size_t at = text[i] == '%' ? kReserved.find(upperCase(text.substr(i + 1, 2))) : std::string::npos;
        // The check of the length rules out a percent sign at the very end that lacks its two
        // digits.
        const bool fReserved =
            stays == Escaped::Reserved && i + 2 < text.size() && at != std::string::npos && at % 2 == 0;
        // What must survive the decoding is escaped once more: "%2F" becomes "%252F" and is
        // decoded to "%2F" again, and "+" goes in as "%2B" and comes out as "+".
        masked += text[i] == '+' ? "%2B" : fReserved ? "%25" : std::string(1, text[i]);
    }
    return URLHelper::decode(masked);
}

std::optional<OfferList> readGambit(const std::string& reply) {
    const std::optional<Json> all = parsed(reply);
    if (!all) return std::nullopt;
    OfferList offers;
    for (const Json& row : *all) {
        Ref<Offer> offer = offerOf(AdProvider::Gambit);
        offer->oid = row["offer_id"].text();
        // The order matters: first the escapes are undone, since they can hide backslashes and
        // "&amp;", then both of these are cleared away.
        std::string way = unescape(row["callback_url"].text(), Escaped::Reserved);
        std::erase(way, '\\');
        offer->callbackUrl = HelperString::replaceAll(way, "&amp;", "&");
        offer->width = wholeNumber(row["offer_width"]);
        offer->height = wholeNumber(row["offer_height"]);
        offer->numGems = wholeNumber(row["cpa"]);
        offer->lengthInSeconds = wholeNumber(row["offer_length"]);
        offer->body = row["body"].text();
        offer->imageUrl = row["image_url"].text();
        offer->title = row["title"].text();
        offer->imageWidth = wholeNumber(row["image_width"]);
        offer->imageHeight = wholeNumber(row["image_height"]);
        offer->isAppInstall = isSet(row["is_app_install"]);
        offer->isFree = isSet(row["is_free"]);
        offer->isTask = isSet(row["is_task"]);
        offer->isVideo = isSet(row["is_video"]);
        offer->autoPlay = isSet(row["is_autoplay"]);
        validate(*offer);
        offers.push_back(offer);
    }
    // The list ends up in the reverse of the partner's order, as in readGwallet and
    // readSuperSonic, which count down instead.
    std::ranges::reverse(offers);
    return offers;
}

std::optional<OfferList> readMatomy(const std::string& reply) {
    // Numbers the offers over all replies of a run, as the id is not taken from the feed. If a
    // first reply brings mt1 and mt2, the next one starts at mt3, even for the same offers.
    static int record = 0;
    const Xml xml = Xml::parse(reply);
    if (!xml) return std::nullopt;
    OfferList offers;
    // The reply was readable but announces an error, so the result is an empty list and not a
    // missing one.
    if (xml.child("errorCode").text() != "0") return offers;
    for (const Xml& row : xml.children("offer")) {
        Ref<Offer> offer = offerOf(AdProvider::Matomy);
        offer->oid = "mt" + std::to_string(++record);
        offer->numGems = std::atoi(row.child("amount").text().c_str());
        const std::string gems = std::to_string(offer->numGems);
        // The gems have to be read before the texts, which carry them in place of the mark.
        offer->title = replaceFirst(row.child("title").text(), "{amount}", gems);
        offer->body =
            replaceFirst(row.child("description").text() + "\n" + row.child("instructions").text(), "{amount}", gems);
        offer->imageUrl = unescape(row.child("creativeURL").text());
        offer->callbackUrl = unescape(row.child("externalURL").text());
        // The measures and the length are fixed here and not read from the reply.
        offer->imageWidth = offer->imageHeight = 125;
        offer->isVideo = true;
        offer->lengthInSeconds = 24;
        offer->width = 780;
        offer->height = 580;
        validate(*offer);
        offers.push_back(offer);
    }
    return offers;
}

void showPartnersLogo(Offer& offer) {
    offer.imageUrl = Interface::imagePathOffset() + "i/t/web2/gwallet-logo.png";
    offer.imageWidth = 117;
    offer.imageHeight = 47;
}

std::optional<OfferList> readGwallet(const std::string& reply) {
    // Goes on over all replies, like the counter of readMatomy.
    static int record = 0;
    const std::optional<Json> all = parsed(reply);
    if (!all) return std::nullopt;
    OfferList offers;
    const Json& rows = (*all)["offers"];
    // Tests before it counts down, so the rows run from size - 1 to 0 and an empty list is never
    // entered; i is unsigned and could not be tested for being below 0.
    for (std::size_t i = rows.size(); i-- > 0;) {
        const Json& row = rows[i];
        Ref<Offer> offer = offerOf(AdProvider::Gwallet);
        offer->oid = "gw" + std::to_string(++record);
        offer->title = row["title"].text();
        offer->body = row["description"].text() + "\n" + row["requirements"].text();
        if (const Json& image = row["images"][0]; !image.isNull()) {
            offer->imageUrl = image["url"].text();
            offer->imageWidth = wholeNumber(image["width"]);
            offer->imageHeight = wholeNumber(image["height"]);
        } else {
            // Without a picture of its own the offer would fail in validate, which wants an
            // imageUrl.
            showPartnersLogo(*offer);
        }
        offer->width = 548;
        offer->height = 360;
        offer->isVideo = true;
        offer->numGems = wholeNumber(row["amount"]);
        offer->lengthInSeconds = 24;
        offer->callbackUrl = row["link"].text();
        validate(*offer);
        offers.push_back(offer);
    }
    return offers;
}

std::optional<OfferList> readSuperSonic(const std::string& reply) {
    const std::optional<Json> all = parsed(reply);
    if (!all) return std::nullopt;
    OfferList offers;
    const Json& rows = (*all)["response"]["offers"];
    for (std::size_t i = rows.size(); i-- > 0;) {
        // Reaches through parts that may be missing; whether they were there is asked further down
        // with isNull.
        const Json &row = rows[i], &creative = row["creatives"][0], &picture = creative["complimentaryCreatives"][0];
        Ref<Offer> offer = offerOf(AdProvider::SuperSonic);
        offer->oid = "SS-" + row["offerId"].text();
        offer->numGems = wholeNumber(row["rewards"]);
        // Without a creative there is no callbackUrl either, so validate leaves such an offer not
        // valid in spite of its title and logo.
        if (creative.isNull()) {
            offer->title = LS("offers.video.title").toString();
            offer->body = LS("offers.video.text").toString();
            showPartnersLogo(*offer);
        } else {
            const std::string html = picture["html"].text();
            // Cuts the picture's address out of a piece of HTML. In an img tag that begins with
            // its src attribute the address starts at position 10, right after the opening quote,
            // so a search from there finds the closing one.
            const std::size_t from = html.find("http"), to = html.find('"', 10);
            // Without a closing quote the rest of the text is taken; if the quote comes before the
            // address, the result is empty.
            if (from != std::string::npos) offer->imageUrl = html.substr(from, to > from ? to - from : 0);
            offer->imageWidth = wholeNumber(picture["width"]);
            offer->imageHeight = wholeNumber(picture["height"]);
            // Replaces the empty address and the measures that were just read from a missing
            // picture.
            if (picture.isNull()) {
                offer->imageUrl = Interface::cdnPathOffset() + "extra/blog/gem.jpg";
                offer->imageWidth = offer->imageHeight = 125;
            }
            offer->title = creative["title"].text();
            offer->body = creative["description"].text() + "\n" + row["disclaimer"].text();
            offer->width = wholeNumber(creative["width"]);
            offer->height = wholeNumber(creative["height"]);
            offer->callbackUrl = creative["url"].text();
        }
        // Done after both branches, so that the localized texts get their gems filled in as well
        // as the partner's own.
        for (std::string* text : {&offer->title, &offer->body}) {
            *text = replaceFirst(*text, "{RewardsCount}", std::to_string(offer->numGems));
            *text = replaceFirst(*text, "{CurrencyName}", "Gems");
        }
        offer->isVideo = true;
        offer->lengthInSeconds = 24;
        validate(*offer);
        offers.push_back(offer);
    }
    return offers;
}

// Says only whether there is something.
std::optional<OfferList> readJunGroup(const std::string& reply) {
    // The reply is plain text and not JSON. All but exactly "1" means no offers, so this reader
    // never gives a missing list.
    if (reply != "1") return OfferList();
    Ref<Offer> offer = offerOf(AdProvider::JunGroup);
    offer->oid = "jun";
    offer->title = LS("offers.jun.title").toString();
    offer->body = LS("offers.jun.text").toString();
    offer->imageUrl = Interface::cdnPathOffset() + "extra/blog/gem.jpg";
    offer->imageWidth = offer->imageHeight = 125;
    offer->numGems = 3;
    offer->width = 548;
    offer->height = 360;
    // Set directly: the offer has no callbackUrl, and validate would not accept it.
    offer->isVideo = offer->valid = true;
    return OfferList{offer};
}

std::optional<OfferList> readVirool(const std::string& reply) {
    const std::optional<Json> all = parsed(reply);
    if (!all) return std::nullopt;
    OfferList offers;
    // Another status is an answer too, one without offers.
    if ((*all)["data"]["status"].text() != "OK") return offers;
    for (const Json& row : (*all)["data"]["offers"]) {
        Ref<Offer> offer = offerOf(AdProvider::Virool);
        offer->oid = "vi" + row["campaignId"].text();
        offer->title = row["title"].text();
        offer->body = row["description"].text();
        offer->imageUrl = row["offerImg"].text();
        offer->imageWidth = 300;
        offer->imageHeight = 200;
        offer->width = wholeNumber(row["width"]);
        offer->height = wholeNumber(row["height"]);
        offer->isVideo = true;
        offer->numGems = wholeNumber(row["reward"]);
        offer->lengthInSeconds = wholeNumber(row["offerLength"]);
        offer->callbackUrl = row["url"].text();
        validate(*offer);
        offers.push_back(offer);
    }
    return offers;
}

// A call of a script, with the list as its argument.
std::optional<OfferList> readEncrave(const std::string& reply) {
    constexpr std::string_view kCall = "displayActivities(";
    // Only the length is checked, not the name of the call. It also keeps the subtraction below
    // from going under 0: at 19 characters, one more than kCall has, nothing is left between.
    if (reply.size() <= kCall.size()) return std::nullopt;
    // Drops the call in front and the last character, taken as the closing bracket.
    // "displayActivities([])" has 21 characters; without the first 18 and the last one "[]"
    // remains.
    const std::optional<Json> all = parsed(reply.substr(kCall.size(), reply.size() - kCall.size() - 1));
    if (!all) return std::nullopt;
    OfferList offers;
    for (const Json& row : *all) {
        Ref<Offer> offer = offerOf(AdProvider::Encrave);
        offer->oid = "EC-" + row["Id"].text();
        // These offers are filled in as promotions, with the way there in offerUrl. As callbackUrl
        // stays empty, validate is not used and valid is set for each row, whatever it lacks.
        offer->fPromoOffer = offer->fActive = offer->valid = true;
        offer->displayMethod = 2;
        offer->title = row["Title"].text();
        offer->body = row["Body"].text();
        offer->numGems = wholeNumber(row["SBAmount"]);
        offer->offerUrl = row["URL"].text();
        offer->imageUrl = row["Thumbnail"].text();
        offer->country = "all";
        offer->teaserType = Offer::kTeaserTypeGemCentral;
        offers.push_back(offer);
    }
    return offers;
}

}  // namespace

// A list whose first element is the list of offers. The first of them counts.
OfferList OfferFeed::readBrandConnect(const Json& answer) {
    // An answer without a first offer ends as an empty list.
    const Json& row = answer[0][0];
    if (row.isNull()) return {};
    Ref<Offer> offer = offerOf(AdProvider::BrandConnect);
    offer->title = row["callToAction"].text();
    offer->oid = row["offerId"].text();
    offer->width = offer->height = 400;
    offer->lengthInSeconds = 24;
    offer->imageUrl = Interface::imagePathOffset() + "i/t/web2/ssonic-logo.png";
    offer->imageWidth = 190;
    offer->imageHeight = 72;
    offer->numGems = wholeNumber(row["rewards"]);
    // Set without validate, since this offer carries no callbackUrl.
    offer->isVideo = offer->valid = true;
    return {offer};
}

const OfferFeed* OfferFeed::of(int provider) {
    // The table lasts as long as the program, so the pointer that is returned stays good and
    // belongs to nobody. A new partner needs an entry here with both functions.
    static const OfferFeed feeds[] = {
        {AdProvider::Gambit.id, &askGambit, &readGambit},
        {AdProvider::Matomy.id, &askMatomy, &readMatomy},
        {AdProvider::Gwallet.id, &askGwallet, &readGwallet},
        {AdProvider::SuperSonic.id, &askSuperSonic, &readSuperSonic},
        {AdProvider::JunGroup.id, &askJunGroup, &readJunGroup},
        {AdProvider::Virool.id, &askVirool, &readVirool},
        {AdProvider::Encrave.id, &askEncrave, &readEncrave}};
    const auto found = std::ranges::find(feeds, provider, &OfferFeed::provider);
    // Null for a provider without an entry, which the caller must check before it uses the feed.
    return found == std::end(feeds) ? nullptr : found;
}

}  // namespace zantalia
