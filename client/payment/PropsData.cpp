/*
 * Answers what a device's store sells and knows, from a table that is nested by world, edition,
 * store and name. The table is built on the first lookup; its rows take titles and prices from the
 * shipped product list, which is read at that moment. lookup fills in the running world, edition
 * and store, and lookupAt walks the levels and follows aliases until it has a real value. Both the
 * list and the table then stay in memory until the program ends.
 */
#include "client/payment/PropsData.h"

#include <stdexcept>

#include "client/boot/Kenv.h"
#include "client/boot/Kmobilestore.h"
#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/core/helpers/ListFile.h"
#include "client/core/text/HelperString.h"
#include "runtime/Files.h"

namespace zantalia {

using runtime::Json;

namespace {

// In the order of the stores' lists.
constexpr int kGemPacks[] = {6, 21, 4, 26}, kMemberships[] = {58, 19, 2, 59};
// Goes by position: "5616" belongs to pack 6, "5618" to pack 21. A change to kGemPacks has to be
// made here too, since a list that is too short would compile and leave null pointers at its end.
constexpr const char* kPlayPhoneIds[std::size(kGemPacks)] = {"5616", "5618", "5286", "5620"};

// An entry without "membership" is a gem pack: 500 gems give "500 Gems". Of the memberships "club"
// is called Elite and every other one VIP. The amount stands in front, where Prod::fromIAP looks
// for the gems.
std::string titleOf(const Json& sold) {
    if (sold["membership"].isNull()) return sold["gems"].text() + " Gems";
    return sold["months"].text() + " Month " + (sold["membership"].text() == "club" ? "Elite" : "VIP") + " Membership";
}

void add(Json& rows, const std::string& prefix, std::span<const int> ids) {
    for (int id : ids) {
        const Json& product = PropsData::product(id);
        const std::int64_t cents = product["cents"].integer();
        // Whole cents are split without any floating point: 599 gives 5 and 99, so "5.99". The
        // remainder is padded to two places, because below ten it has a single digit.
        const std::string price = std::to_string(cents / 100) + "." + HelperString::padLeft(cents % 100, 2);
        rows.append(Json::object(
            {{"id", prefix + std::to_string(id)},
             {"title", titleOf(product)},
             {"localizedPrice", "$" + price},
             {"sortPrice", price}}));
    }
}

Json storeProducts(const std::string& prefix, std::span<const int> more = {}) {
    Json rows = Json::list();
    add(rows, prefix, kGemPacks);
    add(rows, prefix, more);
    return rows;
}

// That store names no price before it is asked.
Json playPhoneProducts() {
    Json rows = Json::list();
    for (Json row : storeProducts("test.qv_")) {
        row.set("localizedPrice", "-");
        // rows.size() is still the index of the current row here, so this has to come before the
        // append.
        row.set("external_id", kPlayPhoneIds[rows.size()]);
        rows.append(row);
    }
    return rows;
}

Json review(const std::string& prefix) {
    // These are keys of texts, not the texts themselves.
    return Json::object({{"title", prefix + ".title"}, {"body", prefix + ".body"}});
}

constexpr char kGems[] = "gemProducts", kReview[] = "reviewStringKeys", kLink[] = "appStoreDetailsURL",
               kKey[] = "appStorePublicKey", kId[] = "appStoreID";

// Ids, keys and links are those of the editions in the stores: empty until there are any.
Json storeTable() {
    const auto both = [](const std::string& place) {
        // Points to the entries of another place, so that a list is kept once: for
        // "Dazmora.home.mobile" the first is "@Dazmora.home.mobile.gemProducts".
        return Json::object({{kGems, "@" + place + "." + kGems}, {kReview, "@" + place + "." + kReview}});
    };
    const auto with = [](Json entries, std::initializer_list<const char*> settings) {
        // Puts each name into the table, since lookupAt throws for a name that has no value.
        for (const char* name : settings) entries.set(name, "");
        return entries;
    };
    const std::string home = "Dazmora.home.mobile", slots = "Dazmora.slots.mobile";
    const Json zantaliaGems = Json::object({{kGems, std::string("@Zantalia.home.mobile.") + kGems}});
    const Json zantalia = Json::object(
        {{"home", Json::object({{"mobile", Json::object({{kGems, storeProducts("product.zt_")}})},
                                {"iOSAppStore", with(zantaliaGems, {kId, kLink})},
                                {"GooglePlayStore", with(zantaliaGems, {kKey})},
                                {"KindleAppStore", zantaliaGems}})}});
    // Of all the lists, the shared one of this edition is the one that holds memberships after the
    // gem packs. The Kindle store has its own ids and gem packs alone.
    const Json dazmoraHome = Json::object(
        {{"mobile",
          Json::object({{kGems, storeProducts("product.qv_", kMemberships)}, {kReview, review("appstore.review")}})},
         {"iOSAppStore", with(both(home), {kId, kLink})},
         {"GooglePlayStore", with(both(home), {kLink, kKey})},
         {"KindleAppStore",
          with(Json::object({{kGems, storeProducts("test.qv_")}, {kReview, "@" + home + "." + kReview}}), {kLink})}});
    const Json dazmoraSlots = Json::object(
        {{"mobile",
          Json::object({{kGems, storeProducts("product.qv_slots_")}, {kReview, review("appstore.review.slots")}})},
         {"iOSAppStore", with(both(slots), {kId, kLink})},
         {"GooglePlayStore", with(both(slots), {kLink, kKey})},
         {"KindleAppStore", Json::object({{kGems, "@" + slots + "." + kGems}})},
         {"PlayphoneStore", Json::object({{kGems, playPhoneProducts()}, {kReview, review("playphone.review")}})}});
    // There is no "mobile" entry to share here, so each store has its own gem list; the review
    // texts are borrowed from the other two editions.
    const Json tollimar = Json::object(
        {{"GooglePlayStore",
          with(
              Json::object({{kGems, storeProducts("product.tollimarmobile_")}, {kReview, "@" + slots + "." + kReview}}),
              {kLink, kKey})},
         {"KindleAppStore",
          with(Json::object({{kGems, storeProducts("test.tollimarmobile_")}, {kReview, "@" + home + "." + kReview}}),
               {kLink})}});
    // These names are keys for what Kworld and Kenv give as text, so they have to match it
    // exactly.
    return Json::object(
        {{"Zantalia", zantalia},
         {"Dazmora", Json::object({{"home", dazmoraHome}, {"slots", dazmoraSlots}, {"tollimar_mobile", tollimar}})}});
}

}  // namespace

const Json& PropsData::products() {
    // Deliberately not deleted: references that product() hands out stay valid even while other
    // statics are destroyed at exit.
    static const Json& all = *new Json(readListFile(runtime::Files::shippedFolder() + "/products.json"));
    return all;
}

const Json& PropsData::product(int id) {
    for (const char* list : {"products", "onlyInStores"}) {
        for (const Json& one : products()[list]) {
            if (one["id"].integer() == id) return one;
        }
    }
    // An id in kGemPacks or kMemberships that the file lacks ends here while the table is being
    // built, and so makes the lookup fail.
    throw std::runtime_error("data/products.json: " + std::to_string(id));
}

Json PropsData::lookup(const std::string& name) {
    const Kmobilestore* store = Plat::current().mobileStore();
    // Without a store the caller gets this text as the value, not an exception.
    if (!store) return "Error: No moble store defined in Plat.current.mobileStore";
    return lookupAt(Kworld::current().toString(), Kenv::current().toString(), store->stStoreName(), name);
}

Json PropsData::lookupAt(const std::string& world, const std::string& env, const std::string& store,
                         const std::string& name) {
    static const Json& table = *new Json(storeTable());
    const Json& value = table[world][env][store][name];
    if (value.isNull()) {
        throw std::runtime_error(
            "lookup of undefined value '" + name + "' on (" + world + ", " + env + ", " + store + ") ");
    }
    if (!value.isText() || !value.text().starts_with('@')) return value;
    const std::vector<std::string> alias = HelperString::split(value.text().substr(1), '.');
    // The first four parts are world, edition, store and name, so none of them may contain a dot.
    if (alias.size() < 4) throw std::runtime_error("malformed alias " + value.text());
    // The target may itself be an alias. Aliases must not form a circle, or this would not come to
    // an end.
    return lookupAt(alias[0], alias[1], alias[2], alias[3]);
}

}  // namespace zantalia
