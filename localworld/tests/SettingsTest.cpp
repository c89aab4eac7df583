#include <gmock/gmock.h>
#include <unistd.h>

#include <filesystem>

#include "client/account/AccountMessages.h"
#include "client/account/SaveRules.h"
#include "client/core/text/HelperString.h"
#include "client/mail/Letter.h"
#include "client/model/Player.h"
#include "client/model/PlayerDetails.h"
#include "client/model/RoomMessages.h"
#include "client/protocol/PlainMessages.h"
#include "client/signin/HelperLoginData.h"
#include "localworld/Rates.h"
#include "localworld/World.h"
#include "localworld/answers/Tally.h"
#include "localworld/tests/TownTest.h"
#include "runtime/Clock.h"
#include "runtime/Xml.h"

namespace localworld {
namespace {

struct SettingsTest : TownTest {
    SettingsTest() { welcome({&mia, &noah}); }
    int call(const std::string& name, int gems = zantalia::kGemsForName) {
        mia.say(mia.info, *messageWith(MsgTag::kTagMessageChangeName, ChangeName{name, gems}));
        return readRecord<NameReply>(*mia.last(MsgTag::kTagMessageChangeName)).result;
    }

    Visitor mia{world}, noah{world, "his device"};
};

TEST_F(SettingsTest, TheFirstNameIsFreeAndNoneIsTakenTwice) {
    EXPECT_EQ(call("Marlo Quince"), 3) << "he lives here";
    EXPECT_EQ(call("Marlo  Quince"), 3) << "it reads the same";
    EXPECT_EQ(call("The Lamplighters"), 3) << "a crew is found by its name, too";
    EXPECT_EQ(call(world->person(noah.id)->account.name), 3);
    EXPECT_EQ(call("<b>Mia</b>"), 2);
    EXPECT_EQ(call("Mia of the Lamps"), 2) << "three blanks";
    EXPECT_EQ(call("Guestina"), 2) << "she would be one";
    EXPECT_EQ(call("Mia Lamps"), 0);
    EXPECT_EQ(call("Mia Again"), 1) << "ten gems are too few";
    EXPECT_EQ(call("Mia Lamps"), 0) << "it is hers already";
    EXPECT_EQ(world->person(mia.id)->account.name, "Mia Lamps");
    EXPECT_EQ(world->person(mia.id)->account.gems, rates().newcomers.gems);

    Account& account = world->person(mia.id)->account;
    world->accounts().book(account, "test", 0, zantalia::kGemsForName - account.gems);
    EXPECT_EQ(call("Mia Again", 0), 1) << "she reads that it is free";
    EXPECT_EQ(account.gems, zantalia::kGemsForName);
    EXPECT_EQ(call("Mia Again"), 0);
    EXPECT_EQ(noah.last<zantalia::PersonInfo>(MsgTag::kTagMessagePlayerInfo).name, "Mia Again")
        << "he reads it at once";
    EXPECT_EQ(account.gems, 0);
}

// The files of older worlds have these names, whatever the code calls them.
TEST_F(SettingsTest, WhatPlayersHaveIsFoundByTheOldNames) {
    account(mia).facts = runtime::Json::parse(R"({
        "property.kDBFlags": 1, "property.kDBUIVisible": 2, "property.kDBCountry": 3, "property.kDBAvatarZoom": 4,
        "property.kDBProfileColor": 5, "property.kDBProfileBackground": 6, "partyTheme": 7, "moderator": 8,
        "nameIcon": 9, "tutorials": 10, "lifetimeExperience": 11, "memberSince": 12, "coinsEarned": 13, "notify": 14,
        "gemsOfMonth": {"month": 2, "sum": 15, "before": 16}, "tokens": 17, "colour.skin": 18, "expected": 1,
        "property.kDBDescription": "a", "property.kDBPrivateDescription": "b", "property.kDBTranslationLocale": "c",
        "property.kDBLocale": "d", "title": "e", "language": "f", "card": "1111", "nameChanged": 1,
        "yearBorn": 1990, "residentUntil": 1, "residentRenews": 1, "clubUntil": 1, "clubRenews": 1,
        "right.1": 1, "right.2": 2, "right.3": 3, "right.11": 1, "right.12": 1, "right.13": 1, "right.14": 1,
        "right.15": 1, "right.16": 2, "right.17": 1, "right.18": 1})");
    mia.say(mia.info, *Message::makeMessage(MsgTag::kTagMessageMyDetails));
    const MessageBody& details = *mia.last(MsgTag::kTagMessageMyDetails)->getBody().getChild(0);
    const auto more = readRecord<zantalia::PlayerMore>(details);
    const auto player = runtime::make<zantalia::Player>();
    player->readFromMessage(details);

    const std::vector<std::int64_t> numbers = {
        player->flags, player->uiVisible, player->country, player->avatarZoom, player->profileColor,
        player->profileBackground, more.partyTheme, player->moderator, player->nameIconId, more.tutorial,
        player->getLifetimeExp(), std::int64_t(player->getDateMembershipStarted().value_or(0)),
        timesDone(*world, mia.id, "coins"), player->getNotificationSetting(0xFFFFFFFF), account(mia).gemsIn(2),
        account(mia).gemsIn(1), account(mia).tokens(), account(mia).colour("skin").integer(),
        player->whoCanICommunicateWith(), player->whoCanViewMyProfile(), player->whoCanEnterMyCondo()};
    EXPECT_THAT(numbers, testing::ElementsAre(1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 1, 2, 3));
    const std::string words = player->description + player->descriptionPrivate + player->translationLocale;
    EXPECT_EQ(words + more.locale + more.title, "abcde");
    account(mia).setProperty(Tag::kDBLocale, "");
    EXPECT_EQ(account(mia).language(), "f") << "she has chosen none";
    // None of these is so at first.
    const std::vector<bool> chosen = {
        player->hasQuickBuy(), player->getFreeNameChange() == 0, player->getHasRecurringSubscription(),
        player->getHasRecurringPlatinumSubscription(), account(mia).memberUntil(Membership::Resident) > 1,
        player->isPlatinum, player->fAlternateChat(), !player->fLimitTradesToMPA(),
        !player->fAllowInstantFriendInvite(), player->fEnableAutoSpin(), !player->fPublishBigSlotWins(),
        !player->fAutoEquipFood(), player->fShowAdvancedCharmUI(), player->fHideMaxBetWarning(),
        account(mia).isExpected(), player->getBirthday().has_value()};
    EXPECT_THAT(chosen, testing::Each(true));
}

TEST_F(SettingsTest, WhoIsSavedChoosesOneGoodName) {
    const auto save = [&](const std::string& name) {
        runtime::HttpQuery query;
        query.url =
            "http://127.0.0.1:8090/ext/saveGuest?" +
            runtime::formEncode(
                {{"sessionID", mia.session},
                 {"avatarName", name},
                 {"email", "mia@example.com"},
                 {"password", runtime::sha1("lamps")}});
        return world->answer(query).body.find("<status>1") != std::string::npos;
    };
    for (const char* name : {"", " ", "Mia\nLamps", "Mia\x07", "Idiot", "Marlo Quince", "Mia of all the lamps here"}) {
        EXPECT_FALSE(save(name)) << name;
    }
    // As by letter: that pays nothing, and chooses no name.
    world->accounts().saveLogin(world->person(mia.id)->account, "mia@example.com", runtime::sha1("letter"));
    EXPECT_TRUE(save("Mia Lamps"));
    const auto news = noah.last(MsgTag::kTagMessagePlayerInfo);
    EXPECT_EQ(news->getString(Tag::kTagName), "Mia Lamps") << "whoever stands beside her reads it";
    save("Mia Again");
    EXPECT_EQ(world->person(mia.id)->account.name, "Mia Lamps");
    EXPECT_EQ(world->person(mia.id)->account.coins, rates().newcomers.coins + rates().saving.coins);
}

// It is the end of 2025. Newcomers were never asked.
TEST_F(SettingsTest, WhoHasSaidWhenHeWasBornIsAYearOlderWithTheNewOne) {
    const auto save = [](Visitor& who, const char* name, const char* born) {
        const std::string email = std::string(name) + "@example.com";
        return who
            .page("ext/saveGuest", {{"avatarName", name}, {"email", email}, {"password", "lamps"}, {"birthday_yy", born}})
            .body;
    };
    const auto playsAs = [](Visitor& who) {
        who.say(who.info, *Message::makeMessage(MsgTag::kTagMessageMyDetails));
        const auto player = runtime::make<zantalia::Player>();
        player->readFromMessage(*who.last(MsgTag::kTagMessageMyDetails)->getBody().getChild(0));
        EXPECT_EQ(player->isAdult(), player->canGamble());
        return std::string(player->isYoung() ? "child" : player->isAdult() ? "adult" : "teenager") +
               (player->getBirthday() ? " with a birthday" : "") +
               (zantalia::HelperLoginData::canBeSaved(*player) ? ", not saved yet" : "");
    };
    EXPECT_EQ(playsAs(mia), "adult");
    world->fWeb = true;
    EXPECT_EQ(playsAs(mia), "teenager, not saved yet") << "others come there, of any age";
    save(mia, "Mia", "2013");
    save(noah, "Noah", "2008");
    EXPECT_EQ(playsAs(mia), "child");
    const auto seen = noah.answer<zantalia::DetailsOf>(MsgTag::kTagMessageCharacterDetail, CharacterDetail{mia.id});
    EXPECT_FALSE(seen.details.value().isYoung_) << "others don't hear it";
    EXPECT_EQ(playsAs(noah), "teenager with a birthday");
    save(mia, "Mia", "1980");
    runtime::Clock::advance(10 * zantalia::kDays);
    EXPECT_EQ(playsAs(mia), "teenager with a birthday") << "what she says later changes nothing";
    EXPECT_EQ(playsAs(noah), "adult with a birthday");

    const Ref<World> sister = makeTown({}, World::Town::Dazmora);
    Visitor eve{sister};
    eve.signIn();
    EXPECT_NE(save(eve, "Eve", "2009").find("adultsonly"), std::string::npos);
    EXPECT_NE(save(eve, "Eve", "2008").find("<status>1"), std::string::npos);
}

TEST_F(SettingsTest, WhoCannotHaveANameReadsWhyAndWhichLikeItHeCan) {
    const auto ask = [&](const char* name) {
        return runtime::Xml::parse(mia.page("ext/verifyAvatarName", {{"avatarName", name}}).body).child("row");
    };
    EXPECT_EQ(ask("Mad Idiot").child("error").text(), "account.invali") << "its letters are good";
    for (const char* taken : {"Tom of Kent", "Annabellanora Bo"}) {
        world->accounts().change(account(noah), [&](Account& changed) { changed.name = taken; });
        const auto others = zantalia::HelperString::split(ask(taken).child("alternatives").text(), ',');
        EXPECT_EQ(others.size(), 3u);
        for (const std::string& other : others) EXPECT_FALSE(zantalia::SaveRules::name(other)) << other;
    }
}

TEST_F(SettingsTest, WhoAgreesToTheRulesCanReadThem) {
    EXPECT_NE(mia.page("linkpage.jsp", {{"page", "terms"}}).body.find("Be kind"), std::string::npos);
    world->translate("de", "profile.report_user.dialog_code.message = Seid nett.");
    runtime::HttpQuery inBrowser;
    inBrowser.url = "http://127.0.0.1:8090/linkpage.jsp?page=terms&locale=de_DE";
    EXPECT_NE(world->answer(inBrowser).body.find("Seid nett"), std::string::npos);
}

TEST_F(SettingsTest, NobodyBlocksHimself) {
    mia.say(mia.info, *messageWith(MsgTag::kTagMessageBlockRequest, UserStatus{mia.id, true}));
    EXPECT_FALSE(mia.last(MsgTag::kTagMessageBlocked)) << "her own door would stay shut";
}

TEST_F(SettingsTest, WhoWantsToHearNobodyHearsNobody) {
    mia.say(mia.info, *messageWith(MsgTag::kTagMessageSetUserRights, UserRightsWish{.change = RightChange{1, 1}}));
    noah.say(noah.town,
             *messageWith(MsgTag::kTagMessageWhisperChat, zantalia::WhisperChat{.userid = mia.id, .text = "Psst"}));
    EXPECT_FALSE(mia.last(MsgTag::kTagMessageWhisperChat));
    for (const auto& [from, to] : {std::pair{&noah, &mia}, {&mia, &noah}}) {
        const auto answer = from->answer<SendInboxMessageReply>(
            MsgTag::kTagMessageSendInboxMessage, zantalia::WrittenLetter{to->id, "", "", true});
        EXPECT_TRUE(answer.fInvalid) << "it goes both ways";
    }
}

TEST_F(SettingsTest, AnAddressAndTheLetterOpenTheWorldElsewhere) {
    const auto post = [&](const char* path, runtime::FormVariables variables) {
        runtime::HttpQuery query;
        query.method = runtime::HttpMethod::Post;
        query.url = std::string("http://127.0.0.1:8090") + path;
        query.setHeader("Content-Type", "application/x-www-form-urlencoded");
        variables.emplace_back("sessionID", mia.session);
        query.body = runtime::formEncode(variables);
        return world->answer(query);
    };
    const auto password = [&] {
        const std::string letter =
            world->store().one("SELECT text FROM letters WHERE receiver = ? ORDER BY id DESC", {mia.id}).text();
        const std::size_t at = letter.find("Password: ");
        return at == letter.npos ? "" : letter.substr(at + 10, letter.find('\n', at) - at - 10);
    };
    const auto signIn = [&](const std::string& word) {
        const auto reply = post("/login", {{"email", "mia@example.com"}, {"password", runtime::sha1(word)}});
        return int(runtime::Json::parse(reply.body)["userID"].integer());
    };
    post("/ext/emailVerify", {{"email", "mia@example.com"}});
    const std::string first = password();
    EXPECT_EQ(signIn("guess"), 0);
    EXPECT_EQ(signIn(first), mia.id);
    EXPECT_NE(password(), first) << "the letter is gone";
    EXPECT_EQ(secretDigest("plum cake", "salt"), "3a9a1c413b18a458afdf8a46e21ab5f8728d4ab3690caa4b37de254d948eca20")
        << "as stored passwords were made";

    mia.session = world->accounts().newSession(world->person(mia.id)->account);
    post("/forgot", {{"user_id", std::to_string(noah.id)}});
    const std::string second = password();
    EXPECT_NE(second, first);
    EXPECT_EQ(signIn(first), mia.id) << "until the new one was used";
    EXPECT_EQ(signIn(second), mia.id);
    EXPECT_EQ(signIn(first), 0);

    // Then he chooses one himself.
    mia.session = world->accounts().newSession(world->person(mia.id)->account);
    post("/forgot", {});
    const std::string third = password();
    post("/ext/saveGuest",
         {{"avatarName", "Mia Lamp"}, {"email", "mia@example.com"}, {"password", runtime::sha1("own")}});
    EXPECT_EQ(signIn(third), 0);
    EXPECT_NE(password(), third) << "the letter is gone";
    EXPECT_EQ(signIn("own"), mia.id);
}

TEST_F(SettingsTest, WhoHasForgottenHisPasswordComesInAgain) {
    const std::string folder = testing::TempDir() + "forgotten" + std::to_string(getpid());
    std::filesystem::create_directories(folder);
    const Ref<World> town = makeTown(folder + "/world.db");
    Visitor eve{town};
    eve.signIn();
    Account& account = *town->accounts().find(eve.id);
    town->accounts().saveLogin(account, "eve@example.com", runtime::sha1("lamps"));
    for (const char* address : {"", "nobody@example.com", "eve@example.com"}) {
        runtime::HttpQuery query;
        query.method = runtime::HttpMethod::Post;
        query.url = "http://127.0.0.1:8090/forgot?" + runtime::formEncode({{"email", address}});
        EXPECT_EQ(town->answer(query).body, "") << "nobody learns who lives here";
    }
    const std::string mail = runtime::Files::readAnywhere(folder + "/mail/" + account.name + ".txt").value_or("");
    const std::size_t at = mail.find("Password: ") + 10;
    EXPECT_TRUE(town->accounts().login("eve@example.com", runtime::sha1(mail.substr(at, mail.find('\n', at) - at))));

    // So does all that she has to say about somebody.
    Visitor tom{town};
    tom.signIn();
    eve.enter();
    for (const char* words : {"He asked where I live.", "Now he calls me names."}) {
        eve.say(eve.info, MsgTag::kTagMessageSendEmail, ReportPlayer{1, tom.id, words, 1});
        step(1000);
    }
    std::string report;
    for (const auto& file : std::filesystem::directory_iterator(folder + "/mail")) {
        report += runtime::Files::readAnywhere(file.path().string()).value_or("");
    }
    EXPECT_NE(report.find("He asked where I live."), report.npos);
    EXPECT_NE(report.find("Now he calls me names."), report.npos);
    for (int i = 0; i < 200; ++i) {
        eve.say(eve.info, MsgTag::kTagMessageSendEmail, ReportPlayer{1, tom.id, std::string(60000, 'x'), 1});
        step(1);
    }
    std::size_t all = 0;
    for (const auto& file : std::filesystem::directory_iterator(folder + "/mail")) all += file.file_size();
    EXPECT_LT(all, 1u << 20) << "nobody fills the disk";

    // What can't be written down for her doesn't change her password.
    const std::string letter = folder + "/mail/" + account.name + ".txt";
    std::filesystem::remove(letter);
    std::filesystem::create_directory(letter);
    runtime::Clock::useTestTime(runtime::Clock::date() - 24 * 3600000);  // it was ahead when she asked before
    runtime::HttpQuery again;
    again.method = runtime::HttpMethod::Post;
    again.url = "http://127.0.0.1:8090/forgot?" + runtime::formEncode({{"email", "eve@example.com"}});
    EXPECT_EQ(town->answer(again).status, 500) << "her program tries again";
    std::filesystem::remove_all(folder);
}

// He reads it before the door: no letter leaves a page.
TEST_F(SettingsTest, WhoHasTheWorldForHimselfIsToldTheTruthAboutMail) {
    const std::string folder = testing::TempDir() + "alone" + std::to_string(getpid());
    std::filesystem::create_directories(folder);
    const Ref<World> town = makeTown(folder + "/world.db", World::Town::Zantalia, "https://town.example/zt/");
    Visitor eve{town};
    eve.signIn();
    town->accounts().saveLogin(*town->accounts().find(eve.id), "eve@example.com", runtime::sha1("lamps"));
    const auto ask = [&](const std::string& path, runtime::HttpMethod method = runtime::HttpMethod::Get) {
        runtime::HttpQuery query;
        query.method = method;
        query.url = "http://127.0.0.1:8090" + path;
        return town->answer(query).body;
    };
    const auto forgot = [&](const std::string& email) {
        return runtime::Json::parse(ask("/forgot?email=" + email, runtime::HttpMethod::Post))["text"].text();
    };
    const std::string told = forgot("eve%40example.com");
    const std::size_t at = told.find("Password: ") + 10;
    EXPECT_TRUE(town->accounts().login("eve@example.com", runtime::sha1(told.substr(at, told.find('\n', at) - at))));
    EXPECT_EQ(forgot("nobody%40example.com"), town->texts().text("boot.forgot.nobody"));
    EXPECT_FALSE(std::filesystem::exists(folder + "/mail"));

    // Programs learn it with the addresses, and in the words.
    EXPECT_NE(ask("/static/main.xml").find(R"(others="https://town.example/zt/#")"), std::string::npos);
    const std::string words = ask("/config/strings_en.properties");
    const std::string key = "\naccount.valid = ";
    EXPECT_NE(words.find(key), words.rfind(key));
    EXPECT_EQ(words.compare(words.rfind(key) + key.size(), 8, town->texts().text("account.valid"), 0, 8), 0);
    std::filesystem::remove_all(folder);
}

TEST_F(SettingsTest, SignsBesideNamesAreForMembers) {
    const auto choose = [&](int icon) {
        // The price is the world's own.
        mia.say(mia.info, *messageWith(MsgTag::kTagMessageChangeIcon, ChangeIcon{icon, 0}));
        return readRecord<StatusReply>(*mia.last(MsgTag::kTagMessageChangeIcon)).kserror.fSuccess();
    };
    Account& account = world->person(mia.id)->account;
    world->accounts().book(account, "test", 0, 50 - account.gems);
    EXPECT_FALSE(choose(3)) << "a visitor";
    account.setMember(Membership::Resident, runtime::Clock::date() + 1000);
    EXPECT_FALSE(choose(20)) << "one of the club's";
    EXPECT_TRUE(choose(3));
    EXPECT_EQ(account.gems, 50 - zantalia::kGemsForName);
}

}  // namespace
}  // namespace localworld
