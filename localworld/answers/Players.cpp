// Who players are: details, settings, the world's clock.
#include "localworld/answers/Players.h"

#include "client/account/SaveRules.h"
#include "client/avatar/SavedOutfit.h"
#include "client/model/CacheSystemInfo.h"
#include "client/model/Kpartyset.h"
#include "client/model/Player.h"
#include "client/model/PlayerDetails.h"
#include "client/party/PartyThemeRequests.h"
#include "localworld/Crews.h"
#include "localworld/Dates.h"
#include "localworld/Details.h"
#include "localworld/Economy.h"
#include "localworld/Relations.h"
#include "localworld/Shop.h"
#include "localworld/Words.h"
#include "localworld/World.h"
#include "localworld/answers/Boosts.h"
#include "localworld/answers/Crews.h"
#include "localworld/answers/Friends.h"
#include "localworld/answers/Homes.h"
#include "localworld/answers/Parties.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"

namespace localworld {

using zantalia::DetailsOf;
using zantalia::Kpartyset;
using zantalia::PlayerDetails;
using zantalia::SaveRules;

// He says the year only, and is a year older with each new one. Who was never asked counts as grown up.
static int ageOf(const Account& account) {
    if (account.isGuest()) return 0;
    return account.yearBorn() ? int(calendarDay().year()) - account.yearBorn() : SaveRules::kAdult;
}
static bool isYoung(const Account& account) { return ageOf(account) < SaveRules::kChildBelow; }
bool mayGamble(const World& world, const Account& account) {
    if (!account.isSaved() && (world.fWeb || world.isAlone())) return false;
    return ageOf(account) >= SaveRules::kAdult;
}

namespace {

// The mystery shop opens once a week. Days since Thursday, on which the clock began. Below zero: it began so long ago.
int minutesToMysteryDay() {
    constexpr int kDay = 24 * 60, kWeek = 7 * kDay, kMysteryDay = 6;
    const int now = int(runtime::Clock::date() / 60000 % kWeek), wait = (kMysteryDay * kDay - now + kWeek) % kWeek;
    return wait > kWeek - 60 * zantalia::SystemInfo::kHoursOfMysteryShop ? wait - kWeek : wait;
}

// Descriptions go back under another tag.
Tag keptUnder(Tag tag) { return tag == Tag::kTagDescription ? Tag::kDBDescription : tag; }

struct FromFacts {
    const Account& account;
    void operator()(Tag, int&) const {}  // whose they are
    template <class T>
    void operator()(Tag tag, std::optional<T>& value) const {
        const runtime::Json& kept = account.property(keptUnder(tag));
        if (kept.isNull()) return;
        if constexpr (std::is_same_v<T, std::string>) {
            value = kept.text();
        } else {
            value = T(kept.integer());
        }
    }
};
template <class Record>
Record kept(const Account& account) {
    Record record;
    record.fields(FromFacts{account});
    return record;
}

// Words that are refused change nothing.
struct ToFacts {
    const World& world;
    Account& account;
    void operator()(Tag, int) const {}
    template <class T>
    void operator()(Tag tag, const std::optional<T>& value) const {
        if (!value) return;
        if constexpr (!std::is_same_v<T, std::string>) {
            account.setProperty(keptUnder(tag), *value);
        } else if (world.words().markedForAll(*value).empty()) {
            account.setProperty(keptUnder(tag), upTo(kLongestDescription, *value));
        }
    }
};
template <class Record>
void keep(const World& world, Account& account, Record record) {
    record.fields(ToFacts{world, account});
}

void addProperties(PlayerDetails& details, const Account& account, bool fOwn) {
    const auto settings = kept<SetProperty>(account);
    details.uiVisible = settings.uiVisible;
    details.translationLocale = settings.translationLocale;
    details.flags = Long::from64(settings.flags.value_or(0));
    const auto page = kept<UpdateDetails>(account);
    details.description = page.description;
    details.profileColor = page.profileColor;
    details.country = page.country;
    details.avatarZoom = page.avatarZoom;
    details.profileBackground = page.profileBackground;
    details.followGroup_ = 1;  // the program asks him before it follows his group
    if (!fOwn) return;
    details.descriptionPrivate = page.privateDescription;
    details.locale = settings.locale.value_or("");
}

// Nobody hears how old others are, not even a child, whose program would hide comments on grown-ups' pages: anybody can
// say that he is one, and would learn by it who else is.
void addPrivateDetails(const World& world, PlayerDetails& details, const Account& account) {
    details.moderator = account.moderator();
    details.isYoung_ = isYoung(account);
    details.isAdult_ = details.fCanGamble_ = mayGamble(world, account);
    if (account.yearBorn() && !isYoung(account)) details.dateBirth_ = yearBegan(account.yearBorn());
    details.gems_ = int(account.gems);
    details.levelCap_ = zantalia::kLevelCap;
    details.whoCanChangePermissions_ = account.right(Setting::kPermissionChangePermission);
    details.numOutfitSlots_ = zantalia::kOutfitsOnProfile;
    details.numFurnitureSetSlots_ = zantalia::kMostArrangements;
    details.serverID_ = 1;
    details.dateCreated_ = account.created;
}

void addDetails(World& world, PlayerDetails& details, const Account& account, bool fOwn) {
    const Person* person = world.person(account.id);
    details.name_ = account.name;
    details.fChoseName_ = true;
    details.time = runtime::Clock::date();
    details.level = account.level;
    details.money = Long::from64(account.coins);
    details.partyTheme = account.partyTheme();
    details.isGuest = account.isGuest();
    details.url = account.picture;
    details.imageVersion = account.pictureVersion;
    details.imageTypes = 0;
    details.isMale_ = account.fMale;
    details.bodytype_ = account.bodyType();
    details.isEmailVerified_ = true;
    details.nameIconId = account.nameIcon();
    details.canShop = 1;
    details.canBeAsked = 1;
    details.isOnline = person != nullptr;
    details.maxFriends = zantalia::mostFriends(account.isResident());
    details.canPerformTransactions_ = true;
    details.canSendGifts_ = 1;
    details.lockedFeatures = Long();  // everything is open on the first evening
    addProperties(details, account, fOwn);
    if (!fOwn) return;
    addPrivateDetails(world, details, account);
    details.emailVerified_ = world.accounts().address(account);
}

// Who hides from his friends is gone from their lists at once.
void tellFlags(World& world, const Person& person) {
    const Account& account = person.account;
    const FlagsNews flags{account.id, kept<SetProperty>(account).flags.value_or(0)};
    const Ref<Message> news = messageWith(MsgTag::kTagMessageNotification, flags);
    for (int id : friendsOf(world, account.id)) world.tell(id, *news);
    tellFriends(world, person, true);
}

// What somebody shows of himself. Words that are refused go back, marked, and nothing changes.
void updateDetails(World& world, Connection& by, const Question<UpdateDetails>& asked) {
    if (isCrew(world, asked.userid)) return updateCrew(world, by, asked);
    Account& account = by.person()->account;
    const std::string text = asked.description.value_or(""), own = asked.privateDescription.value_or("");
    const std::string markedText = world.words().markedForAll(text), markedOwn = world.words().markedForAll(own);
    const bool fMine = asked.userid == account.id;
    const bool fGood = fMine && markedText.empty() && markedOwn.empty();
    if (fGood) {
        world.accounts().change(account, [&](Account& changed) { keep<UpdateDetails>(world, changed, asked); });
    }
    by.answer(asked, UpdateDetailsReply{.kserror = (fGood ? Kserror::Success : Kserror::NotPossible),
                                        .description = markedText.empty() ? text : markedText,
                                        .privateDescription = markedOwn.empty() ? own : markedOwn});
}

}  // namespace

static void tellDetails(World& world, Connection& by, const Question<CharacterDetail>& asked) {
    const int me = by.person()->id(), user = asked.userid;
    const Account* account = world.account(user);
    if (!account) return by.answer(asked, DetailsOf{user, crewDetails(world, user, me)});
    PlayerDetails details = detailsOf(world, *account, false);
    details.isOnline = isSeenOnline(world, *account, me);
    if (!maySeeProfile(world, me, user)) details.description = "";
    // Guests of his party go from room to room there, and to each other.
    const bool fShut = account->right(Setting::kPermissionEnterCondo) < Account::kEverybody;
    if (fShut && isInvited(world, *by.person(), user)) details.whoCanEnterCondo_ = Account::kEverybody;
    by.answer(asked, DetailsOf{user, details});
}

// For so many days from now.
static void makeMember(World& world, Person& person, Membership membership, const std::string& days) {
    const std::int64_t until = runtime::Clock::date() + std::atoi(days.c_str()) * kDays;
    world.accounts().change(person.account, [&](Account& changed) {
        changed.setMember(membership, until, until > runtime::Clock::date());
    });
    tellOwnDetails(world, person);
    tellBoost(world, person);
}

// The party that a home of the sister world is dressed for. Levels unlock them; nobody has one before.
static void changePartyTheme(World& world, Connection& by, const Question<zantalia::PartyThemeWish>& asked) {
    constexpr int kSwitch = 2, kThemes = 7;
    Account& account = by.person()->account;
    const int theme = asked.theme.value_or(0);
    const bool fGood = theme >= 0 && theme <= kThemes && account.level >= Kpartyset::fromValue(theme).levelUnlocked();
    if (asked.action == kSwitch && fGood) {
        world.accounts().change(account, [&](Account& changed) { changed.setPartyTheme(theme); });
    }
    by.answer(asked, StatusReply{fGood ? Kserror::Success : Kserror::Missing});
    if (fGood) tellHomeChanged(world, *by.person());
}

static const World::Entry kPlayersAnswers([](World& world) {
    world.on(MsgTag::kTagMessageChangePartyTheme, &changePartyTheme);
    world.onCommand("resident", [&world](Person& person, const std::string& days) {
        makeMember(world, person, Membership::Resident, days);
    });
    world.onCommand("club", [&world](Person& person, const std::string& days) {
        makeMember(world, person, Membership::Club, days);
    });
    world.onCommand("gems", [&world](Person& person, const std::string& gems) {
        changePurse(world, person.account, 0, std::atoi(gems.c_str()), "developers");
    });
    world.onCommand("experience", [&world](Person& person, const std::string& points) {
        gainExperience(world, person.account, std::atoi(points.c_str()));
    });
    // As when the line breaks, now or in so many milliseconds.
    world.onCommand("drop", [&world](Person& person, const std::string& later) {
        const auto drop = [&world, id = person.id()] {
            const Person* player = world.person(id);
            for (Connection* line : {player ? player->town : nullptr, player ? player->info : nullptr}) {
                if (line) line->end("");
            }
        };
        if (later.empty()) return drop();
        runtime::Loop::get().callAt(runtime::Clock::now() + std::atof(later.c_str()), {&world, drop});
    });
    world.onDetails([&world](PlayerDetails& details, const Account& account, bool fOwn) {
        addDetails(world, details, account, fOwn);
    });
    world.on(MsgTag::kTagMessageMyDetails,
             [&world](Connection& by, const Message& asked) { by.answer(asked, ownDetails(world, *by.person())); });
    world.on(MsgTag::kTagMessageCharacterDetail, &tellDetails);
    world.on(MsgTag::kTagMessageSetProperty, [&world](Connection& by, const Question<SetProperty>& asked) {
        world.accounts().change(
            by.person()->account, [&](Account& changed) { keep<SetProperty>(world, changed, asked); });
        if (asked.flags) tellFlags(world, *by.person());
        if (asked.translationLocale) tellOwnDetails(world, *by.person());  // it begins anew there
        if (!asked.message.getSender()) return;
        by.answer(asked, StatusReply{});
    });
    world.on(MsgTag::kTagMessageUpdateDetails, &updateDetails);
    world.on(MsgTag::kTagMessageGetSystemInfo, [](World& world, Connection& by, const Message& asked) {
        by.answer(
            asked, GetSystemInfoReply{.time = Long::from64(runtime::Clock::date()),
                                      .storeRotation = 1,
                                      .saleDay = world.shop().saleDay(),
                                      .next = MinutesToDays{world.shop().minutesToSale(), minutesToMysteryDay()}});
    });
    world.on(MsgTag::kTagMessagePing, [](Connection& by, const Message& asked) { by.answer(asked); });
    world.on(MsgTag::kTagMessageLog, [](Connection& by, const Message& asked) {
        if (asked.getSender()) by.answer(asked);
    });
});

}  // namespace localworld
