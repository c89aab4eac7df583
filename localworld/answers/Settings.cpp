// What players choose in their account: who may do what, when the world writes, names and coupons.
#include "localworld/answers/Settings.h"

#include <algorithm>

#include "client/account/AccountMessages.h"
#include "client/account/SaveRules.h"
#include "client/core/text/HelperString.h"
#include "client/core/text/StringUtils.h"
#include "client/core/text/Utf.h"
#include "client/model/CanDo.h"
#include "client/model/KnameIcon.h"
#include "client/model/PlayerDetails.h"
#include "localworld/Details.h"
#include "localworld/Economy.h"
#include "localworld/Inhabitants.h"
#include "localworld/Letters.h"
#include "localworld/Texts.h"
#include "localworld/Words.h"
#include "localworld/World.h"
#include "localworld/answers/Mail.h"
#include "runtime/Xml.h"

namespace localworld {
namespace {

using enum Setting::Permission;
constexpr const char *kNewsletter = "newsletter", *kNameChanged = "nameChanged";

constexpr bool isChoosable(int value) { return value >= 0 && value <= Account::kEverybody; }
constexpr bool hasYesAndNo(const Setting& one) {
    const bool fAsks = one.kind == Setting::YesNo || one.kind == Setting::UnlessNo;
    return !fAsks || (one.yes != one.no && isChoosable(one.yes) && isChoosable(one.no));
}
static_assert(std::ranges::all_of(Setting::rows, hasYesAndNo), "Yes and no of a setting are two numbers from 0 to 5");

void setRight(World& world, Connection& by, const Question<UserRightsWish>& asked) {
    const auto [permission, value] = asked.change.value_or(RightChange());
    const Setting* setting = Setting::find(permission);
    if (!setting || setting->kind == Setting::Fixed || !isChoosable(value)) return;
    world.accounts().change(
        by.person()->account, [&](Account& account) { account.setRight(setting->permission, value); });
    tellOwnDetails(world, *by.person());
}

void setWish(World& world, Connection& by, const Question<NotifyPreferences>& asked) {
    const int number = asked.notify;
    if (number < 1 || number > 31) return;
    const std::uint32_t bit = 1u << (number - 1), before = wishesForLetters(by.person()->account);
    const std::uint32_t now = asked.fState ? before | bit : before & ~bit;
    world.accounts().change(by.person()->account, [&](Account& account) { setWishesForLetters(account, now); });
}

// --- names ---

// The first one is free: everybody begins with a name by chance.
void changeName(World& world, Connection& by, const Question<ChangeName>& asked) {
    enum { kDone, kFailed, kInvalid, kTaken };
    Person& person = *by.person();
    const std::string name = legibleName(asked.name);
    const auto answer = [&](int result) { by.answer(asked, NameReply{result == kDone, result}); };
    if (!isPlayerName(world, name)) return answer(kInvalid);
    if (!isNameFree(world, name, &person.account)) return answer(kTaken);
    if (name == person.account.name) return answer(kDone);  // nothing to pay for
    const bool fFree = person.account.facts[kNameChanged].integer() == 0;
    // Who still reads that it is free, since his first answer is late, pays nothing by surprise.
    const bool fPaid =
        fFree || (asked.gems >= kGemsForName && changePurse(world, person.account, 0, -kGemsForName, "names"));
    if (!fPaid) return answer(kFailed);
    world.accounts().change(person.account, [&](Account& account) {
        account.name = name;
        account.facts.set(kNameChanged, 1);
    });
    answer(kDone);
    tellAddress(world, person.account);
    tellOwnDetails(world, person);
    tellOthers(world, person);
}

// --- the sign beside the name ---

void changeIcon(World& world, Connection& by, const Question<ChangeIcon>& asked) {
    Person& person = *by.person();
    const int icon = asked.icon;
    const bool fMay = std::ranges::any_of(zantalia::KnameIcon::rgknameicon(), [&](const auto& one) {
        return int(one.dbvalue) == icon &&
               (person.account.isInClub() || (person.account.isResident() && !one.fPlatinumOnly));
    });
    if (!fMay) return by.answer(asked, StatusReply{Kserror::NotPossible});
    if (!changePurse(world, person.account, 0, -kGemsForName, "names"))
        return by.answer(asked, StatusReply{Kserror::InsufficientMoney});
    world.accounts().change(person.account, [&](Account& account) { account.setNameIcon(icon); });
    by.answer(asked, StatusReply{});
    tellOwnDetails(world, person);
    tellOthers(world, person);
}

// --- coupons and the newsletter ---

void useCoupon(World& world, const runtime::Json& coupons, Connection& by, const Question<Coupon>& asked) {
    Account& account = by.person()->account;
    const std::string code = zantalia::HelperString::trim(zantalia::upperCase(asked.text));
    const runtime::Json& coupon = coupons[code];
    if (coupon.isNull())
        return by.answer(asked, CouponReply{false, world.texts(account.id).text("account.coupon_unknown")});
    const std::string used = "coupon." + code;
    if (account.facts[used].integer()) {
        return by.answer(asked, CouponReply{false, world.texts(account.id).text("account.coupon_used")});
    }
    world.accounts().change(account, [&](Account& changed) { changed.facts.set(used, 1); });
    const std::int64_t coins = coinsHere(world, coupon["coins"].integer());
    changePurse(world, account, coins, int(coupon["gems"].integer()), "coupons");
    by.answer(
        asked,
        CouponReply{
            true,
            world.texts(account.id).text(coupon["say"].text(), {zantalia::StringUtils::formatInteger(coins, ",")})});
}

// It comes once, and with a coupon.
void setNewsletter(World& world, Connection& by, const Question<SetEmailing>& asked) {
    Account& account = by.person()->account;
    const bool fWanted = asked.fEmailing, fFirst = account.facts[kNewsletter].isNull();
    world.accounts().change(account, [&](Account& changed) { changed.facts.set(kNewsletter, int(fWanted)); });
    if (!fWanted || !fFirst) return;
    sendLetter(world, {.to = account.id,
                       .from = postman(world),
                       .subject = world.texts(account.id).text("account.newsl"),
                       .text = world.inhabitants().lineFor("newsletter", account)});
}

// What is paid for stays.
runtime::HttpReply stopRenewal(World& world, const runtime::HttpQuery& query) {
    Account* account = world.visitor(query);
    if (account) {
        world.accounts().change(*account, [](Account& changed) {
            for (const Membership one : {Membership::Resident, Membership::Club}) {
                changed.setMember(one, changed.memberUntil(one), false);
            }
        });
        if (const Person* person = world.person(account->id)) tellOwnDetails(world, *person);
    }
    runtime::Xml reply = runtime::Xml::make("reply");
    reply.add("status", account ? "1" : "0");
    reply.add("statusMessage", account ? "" : world.texts().text("boot.error.reply"));
    return {200, reply.write(), "text/xml; charset=utf-8"};
}

}  // namespace

std::string legibleName(const std::string& typed) {
    std::string name = zantalia::HelperString::trim(typed);
    const auto blanks = std::ranges::unique(name, [](char a, char b) { return a == ' ' && b == ' '; });
    name.erase(blanks.begin(), blanks.end());
    return name;
}

bool isPlayerName(const World& world, const std::string& name) {
    if (name.starts_with(' ') || name.ends_with(' ')) return false;  // it would look like somebody else's
    const bool fPlain = std::ranges::all_of(name, [](char c) { return std::isalnum(std::uint8_t(c)) || c == ' '; });
    return fPlain && !zantalia::SaveRules::name(name) && world.words().markedForAll(name).empty();
}

bool isAddress(const std::string& email) {
    constexpr std::size_t kLongest = 254;
    return email.size() <= kLongest && !zantalia::SaveRules::email(email);
}

// "Indigo" with a small L in front is somebody else, and nobody sees it.
static std::string asSeen(std::string name) {
    for (const auto& [sign, same] : {std::pair('I', 'l'), std::pair('1', 'l'), std::pair('0', 'o')})
        std::ranges::replace(name, sign, same);
    return zantalia::lowerCase(name);
}

bool isNameFree(World& world, const std::string& name, const Account* asking) {
    const std::string wanted = zantalia::lowerCase(name), seen = asSeen(name);
    const auto isCalledSo = [&](const auto& one) {
        const std::string& his = one.second->account.name;
        return !one.second->fPlayer && (zantalia::lowerCase(his) == wanted || asSeen(his) == seen);
    };
    constexpr std::string_view kLooksSo =
        "SELECT 1 FROM players WHERE id <> ? AND "
        "lower(replace(replace(replace(name, 'I', 'l'), '1', 'l'), '0', 'o')) = ?";
    const Account* holder = world.accounts().findByName(name);
    return std::ranges::none_of(world.people(), isCalledSo) && (!holder || holder == asking) &&
           world.store().one(kLooksSo, {asking ? asking->id : 0, seen}).isNull() &&
           world.store().one("SELECT 1 FROM crews WHERE name = ? COLLATE NOCASE", {name}).isNull();
}

static void addRights(zantalia::PlayerDetails& details, const Account& account) {
    details.chatLevel = account.right(kPermissionChatLevel);
    details.whoCanViewComments_ = Account::kEverybody;
    details.whoCanViewProfile_ = account.right(kPermissionViewProfile);
    details.whoCanEnterCondo_ = account.right(kPermissionEnterCondo);
    zantalia::CanDo rights;
    for (const Setting& one : Setting::rows) {
        if (!one.hasField()) rights.set(one, account.right(one.permission));
    }
    std::tie(details.canDo, details.canDoMultiValue, details.canDoBinaryValue) = rights.words();
}

static const World::Entry kSettingsAnswers([](World& world) {
    world.onDetails([](zantalia::PlayerDetails& details, const Account& account, bool fOwn) {
        addRights(details, account);
        if (!fOwn) return;
        details.notify_ = Long::from64(wishesForLetters(account));
        details.freeNameChange_ = account.facts[kNameChanged].integer() ? 0 : 1;
    });
    world.on(MsgTag::kTagMessageChangeIcon, &changeIcon);
    world.on("/members/check-newsletter", [&world](const runtime::HttpQuery& query) {
        const Account* account = world.visitor(query);
        const bool fWanted = account && account->facts[kNewsletter].integer() > 0;
        return runtime::HttpReply(200, fWanted ? "newsletter=true" : "newsletter=false");
    });
    world.on("/members/requestSubscriptionCancel",
             [&world](const runtime::HttpQuery& query) { return stopRenewal(world, query); });
    world.on(MsgTag::kTagMessageSetUserRights, &setRight);
    world.on(MsgTag::kTagMessageNotifyPreferences, &setWish);
    world.on(MsgTag::kTagMessageChangeName, &changeName);
    world.on(MsgTag::kTagMessageCoupon,
             [&world, coupons = world.plan("coupons")](Connection& by, const Question<Coupon>& asked) {
                 useCoupon(world, coupons, by, asked);
             });
    world.on(MsgTag::kTagMessageSetEmailing, &setNewsletter);
    world.on(MsgTag::kTagMessageGetEmailing, [](World&, Connection& by, const Message& asked) {
        by.answer(asked, SetEmailing{by.person()->account.facts[kNewsletter].integer() > 0});
    });
});

}  // namespace localworld
