// Who players are: details, settings, the world's clock.
#include "client/model/Kpartyset.h"
#include "client/model/PlayerDetails.h"
#include "client/party/PartyThemeRequests.h"
#include "client/protocol/LockedFeatures.h"
#include "localworld/Economy.h"
#include "localworld/Shop.h"
#include "localworld/Words.h"
#include "localworld/World.h"
#include "localworld/answers/Crews.h"
#include "localworld/answers/Settings.h"
#include "localworld/answers/answers.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"

namespace localworld {

using zantalia::Kpartyset;
using zantalia::LockedFeatures;
using zantalia::PlayerDetails;
using zantalia::PlayerMore;

// Everything is open on the first evening but the faster vehicles.
static constexpr const LockedFeatures* kLockedByLevel[] = {
    &LockedFeatures::kVehicleSkateboards, &LockedFeatures::kVehicleHoverboards, &LockedFeatures::kVehicleScooter,
    &LockedFeatures::kVehicleVehicle, &LockedFeatures::kVehicleFlying};

std::int64_t lockedFeatures(int level) {
    std::int64_t locked = 0;
    for (const LockedFeatures* feature : kLockedByLevel) {
        if (level < feature->getLevelRequired()) locked |= feature->getDbValue().to64();
    }
    return locked;
}

bool isAdministrator(const Account& account) {
    constexpr int kAdministrator = 100;
    return account.facts["moderator"].integer() >= kAdministrator;
}

bool mayGamble(const Account& account) {
    return !account.isGuest();
}

namespace {

// The mystery shop opens for a day each week. Days since Thursday, on which the clock began. Below zero: it began so
// long ago.
int minutesToMysteryDay() {
    constexpr int kDay = 24 * 60, kWeek = 7 * kDay, kMysteryDay = 6;
    const int now = int(runtime::Clock::date() / 60000 % kWeek), wait = (kMysteryDay * kDay - now + kWeek) % kWeek;
    return wait > kWeek - kDay ? wait - kWeek : wait;
}

// Settings that the program changes by name and reads back with the details.
constexpr Tag kNumbers[] = {Tag::kDBUIVisible,  Tag::kDBProfileColor, Tag::kDBProfileBackground,
                            Tag::kDBAvatarZoom, Tag::kDBFollowGroup,  Tag::kDBCountry};
constexpr Tag kTexts[] = {Tag::kDBDescription, Tag::kDBPrivateDescription, Tag::kDBLocale, Tag::kDBTranslationLocale};
constexpr Tag kLongs[] = {Tag::kDBFlags};
constexpr std::size_t kLongestDescription = 2000;

std::string factName(Tag tag) {
    return "property." + tag.toDebugString();
}

void addProperties(MessageBody& body, const Account& account, bool fOwn) {
    for (Tag tag : kNumbers) {
        const runtime::Json& value = account.facts[factName(tag)];
        // Until he has chosen, the program asks him before it follows his group.
        const bool fAsks = value.isNull() && tag == Tag::kDBFollowGroup;
        if (!value.isNull() || fAsks) body.addInteger(tag, fAsks ? 1 : std::int32_t(value.integer()));
    }
    for (Tag tag : kLongs) body.addLong(tag, Long::from64(account.facts[factName(tag)].integer()));
    for (Tag tag : kTexts) {
        const runtime::Json& value = account.facts[factName(tag)];
        const bool fSecret = tag == Tag::kDBPrivateDescription || tag == Tag::kDBLocale;
        if (!value.isNull() && (fOwn || !fSecret)) body.addString(tag, value.text());
    }
}

void addPrivateDetails(PlayerDetails& details, PlayerMore& more, const Account& account) {
    details.moderator = account.facts["moderator"].integer();
    details.m_isYoung = false;
    details.m_isAdult = mayGamble(account);
    details.m_fCanGamble = mayGamble(account);
    details.m_gems = int(account.gems);
    details.m_levelCap = 150;
    details.m_whoCanChangePermissions = 2;
    details.m_notify = Long::from64(wishesForLetters(account));
    details.m_freeNameChange = account.facts["nameChanged"].integer() ? 0 : 1;
    details.m_inventoryCapacity = 500;
    details.m_numOutfitSlots = 10;
    details.m_numFurnitureSetSlots = 10;
    details.m_serverID = 1;
    more.jackpotTry = Long::fromInt(secondsToJackpot(account));
    if (const std::int64_t since = account.facts["memberSince"].integer()) {
        details.m_dateMembershipStarted = since;
    }
    details.m_dateMembershipExpiration = account.residentUntil();
    details.m_datePlatinumExpiration = account.clubUntil();
    details.m_hasRecurringSubscription = account.facts[Account::kResidentRenews].integer() > 0;
    details.m_hasRecurringPlatinumSubscription = account.facts[Account::kClubRenews].integer() > 0;
    details.m_hasQuickBuy = !account.facts["card"].isNull();
    more.secretQuestion = fAskForSecret(account) ? 1 : 0;
    details.m_dateCreated = account.created;
}

void addDetails(MessageBody& body, const Account& account, World& world, bool fOwn) {
    const Person* person = world.person(account.id);
    PlayerDetails details;
    PlayerMore more;
    details.m_name = account.name;
    details._fChoseName = true;
    more.time = runtime::Clock::date();
    details.level = account.level;
    details.money = Long::from64(account.coins);
    details.m_valuePopularity = Long::from64(popularity(world, account.id));
    addFloor(body, account, world);
    if (!account.facts["title"].isNull()) more.title = account.facts["title"].text();
    more.partyTheme = account.facts["partyTheme"].integer();
    details.isMember = account.isResident();
    details.isPlatinum = account.isInClub();
    details.m_isPlatinumInvited = account.isResident();  // the club takes every resident
    details.isGuest = account.isGuest();
    details.url = account.picture;
    details.imageVersion = account.pictureVersion;
    details.imageTypes = 0;
    details.m_isMale = account.fMale;
    details.m_bodytype = account.bodyType();
    details.m_isEmailVerified = true;
    details.nameIconId = std::int32_t(account.facts["nameIcon"].integer());
    more.canShop = 1;
    more.canBeAsked = 1;
    addRights(body, account);
    details.m_expToNextLevel = account.experienceOfLevel() - account.experience;
    details.totalExpToLevel = account.experienceOfLevel();
    details.m_lifetimeExp = account.facts["lifetimeExperience"].integer();
    details.isOnline = person != nullptr;
    details.maxFriends = 500;
    details.m_canPerformTransactions = true;
    details.m_canSendGifts = 1;
    details.m_isIpVerified = isDeviceConfirmed(account);
    more.lockedFeatures = Long::from64(lockedFeatures(account.level));
    addProperties(body, account, fOwn);
    addHomeTo(body, account);
    addCrewTo(details, account, world);
    if (fOwn) {
        addPrivateDetails(details, more, account);
        details.m_emailVerified = world.accounts().address(account);
        more.readyToChange = countReadyToChange(world, account.id);
        details.m_ctradeofferUnseen = countNewOffers(world, account.id);
        more.tutorial = int(account.facts["tutorials"].integer());
        addScratchCardsTo(body, account);
    }
    writeRecord(body, details);
    writeRecord(body, more);
}

void setProperties(const World& world, Account& account, const Message& asked) {
    for (Tag tag : kNumbers) {
        if (asked.fHasField(tag)) account.facts.set(factName(tag), asked.getInteger(tag));
    }
    // The program sends these sometimes short, sometimes long.
    for (Tag tag : kLongs) {
        if (!asked.fHasField(tag)) continue;
        const zantalia::FieldValue value = asked.getBody().getValue(tag);
        const auto* number = std::get_if<Long>(&value);
        account.facts.set(factName(tag), number ? number->to64() : std::uint32_t(asked.getInteger(tag)));
    }
    for (Tag tag : kTexts) {
        const std::string text = asked.getString(tag);
        const bool fGood = asked.fHasField(tag) && world.words().markedForAll(text).empty();
        if (fGood) account.facts.set(factName(tag), text.substr(0, kLongestDescription));
    }
}

// Who hides from his friends is gone from their lists at once.
void tellFlags(World& world, const Person& person) {
    const Account& account = person.account;
    const auto flags = std::uint32_t(account.facts[factName(Tag::kDBFlags)].integer());
    const Ref<Message> news = messageWith(MsgTag::kTagMessageNotification, FlagsNews{account.id, flags});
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
        world.accounts().change(account, [&](Account& changed) {
            if (asked.description)
                changed.facts.set(factName(Tag::kDBDescription), text.substr(0, kLongestDescription));
            setProperties(world, changed, asked);
        });
    }
    by.answer(asked, UpdateDetailsReply{.kserror = (fGood ? Kserror::Success : Kserror::NotPossible),
                                        .description = markedText.empty() ? text : markedText,
                                        .privateDescription = markedOwn.empty() ? own : markedOwn});
}

}  // namespace

// Of a player or a crew.
static Ref<Message> detailsOf(World& world, int id, int viewer, MsgTag kind, std::int64_t sender = 0) {
    const Ref<Message> message = messageWith(kind, AboutUser{id}, sender);
    if (const Account* account = world.account(id)) {
        addDetails(message->createChild(Tag::kDBUsers), *account, world, kind == MsgTag::kTagMessageMyDetails);
    } else if (const auto crew = crewDetails(world, id, viewer)) {
        writeRecord(message->createChild(Tag::kDBUsers), *crew);
    }
    return message;
}

void tellOwnDetails(World& world, const Person& person) {
    world.tell(person.id(), *detailsOf(world, person.id(), person.id(), MsgTag::kTagMessageMyDetails));
}

// For so many days from now.
static void makeMember(World& world, Person& person, const char* fact, const char* renews, const std::string& days) {
    constexpr std::int64_t kDay = 24 * 3600 * 1000;
    const std::int64_t until = runtime::Clock::date() + std::atoi(days.c_str()) * kDay;
    world.accounts().change(person.account, [&](Account& changed) {
        changed.facts.set(fact, until);
        changed.facts.set(renews, until > runtime::Clock::date() ? 1 : 0);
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
        world.accounts().change(account, [&](Account& changed) { changed.facts.set("partyTheme", theme); });
    }
    by.answer(asked, StatusReply{fGood ? Kserror::Success : Kserror::Missing});
}

static const World::Entry kPlayersAnswers([](World& world) {
    world.on(MsgTag::kTagMessageChangePartyTheme, &changePartyTheme);
    world.onCommand("resident", [&world](Person& person, const std::string& days) {
        makeMember(world, person, Account::kResidentUntil, Account::kResidentRenews, days);
    });
    world.onCommand("club", [&world](Person& person, const std::string& days) {
        makeMember(world, person, Account::kClubUntil, Account::kClubRenews, days);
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
    world.on(MsgTag::kTagMessageMyDetails, [&world](Connection& by, const Message& asked) {
        const int me = by.person()->id();
        by.send(*detailsOf(world, me, me, asked.getTag(), asked.getSender()));
    });
    world.on(MsgTag::kTagMessageCharacterDetail, [&world](Connection& by, const Question<CharacterDetail>& asked) {
        const Message& message = asked;
        by.send(*detailsOf(world, asked.userid, by.person()->id(), message.getTag(), message.getSender()));
    });
    world.on(MsgTag::kTagMessageSetProperty, [&world](Connection& by, const Message& asked) {
        world.accounts().change(by.person()->account, [&](Account& changed) { setProperties(world, changed, asked); });
        if (asked.fHasField(Tag::kDBFlags)) tellFlags(world, *by.person());
        if (asked.fHasField(Tag::kDBTranslationLocale)) tellOwnDetails(world, *by.person());  // it begins anew there
        if (!asked.getSender()) return;
        by.answer(asked, StatusReply{});
    });
    world.on(MsgTag::kTagMessageUpdateDetails, &updateDetails);
    world.on(MsgTag::kTagMessageGetSystemInfo, [](World& world, Connection& by, const Message& asked) {
        by.answer(asked,
                  GetSystemInfoReply{.time = Long::from64(runtime::Clock::date()),
                                     .storeRotation = 1,
                                     .saleDay = world.shop().saleDay(),
                                     .next = MinutesToDays{world.shop().minutesToSale(), minutesToMysteryDay()}});
    });
    world.on(MsgTag::kTagMessagePing, [](Connection& by, const Message& asked) { by.answer(asked); });
    world.on(MsgTag::kTagMessageLog, [](Connection& by, const Message& asked) {
        if (asked.getSender()) by.answer(asked);
    });
    world.on(MsgTag::kTagMessageSavedGuest, [&world](Connection& by, const Message& asked) {
        by.answer(asked);
        world.did(*by.person(), "save()");
    });
});

}  // namespace localworld
