// How players come back from elsewhere: address, password and secret question. Letters go to their box in the world.
#include "localworld/answers/Account.h"

#include <filesystem>
#include <fstream>

#include "client/account/AccountMessages.h"
#include "client/model/PlayerDetails.h"
#include "localworld/Dates.h"
#include "localworld/Details.h"
#include "localworld/Letters.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "localworld/answers/Settings.h"
#include "localworld/answers/WebPage.h"
#include "runtime/Clock.h"
#include "runtime/Codec.h"
#include "runtime/Json.h"

namespace localworld {

void sendOutside(const World& world, const std::string& name, const std::string& text) {
    if (world.folder().empty() || world.isAlone()) return;
    const std::filesystem::path folder = world.folder() + "/mail", file = folder / (name + ".txt");
    std::filesystem::create_directories(folder);
    std::filesystem::permissions(folder, std::filesystem::perms::owner_all);
    std::ofstream letter(file);
    letter << text << "\n" << std::flush;
    if (!letter) throw std::runtime_error("Can't write " + file.string());
}

namespace {

using runtime::HttpQuery;
using runtime::HttpReply;

constexpr const char *kPasswordLetter = "passwordLetter", *kAddressSince = "addressSince", *kQuestion = "question",
                     *kForgotten = "forgotten", *kAnswer = "answer", *kAnswerSalt = "answerSalt";

std::string variable(const HttpQuery& query, std::string_view name) {
    for (const auto& [key, value] : query.variables()) {
        if (key == name) return value;
    }
    return "";
}

// One that can be read aloud and typed on a phone: syllables, then two digits.
std::string newPassword() {
    constexpr std::string_view consonants = "bdfglmnprstvz", vowels = "aeiou", digits = "23456789";
    const std::string chance = runtime::randomBytes(12);
    std::string password;
    for (std::size_t i = 0; i < chance.size(); ++i) {
        const std::string_view from = i >= 10 ? digits : i % 2 ? vowels : consonants;
        password += from[std::uint8_t(chance[i]) % from.size()];
    }
    return password;
}

Long write(World& world, const Account& to, const std::string& key, const std::vector<std::string>& values) {
    return sendLetter(
        world, {.to = to.id,
                .from = postman(world),
                .subject = world.texts(to.id).text(key + ".subject"),
                .text = world.texts(to.id).text(key, values)});
}

// The program sends the digest of what is typed. Gives what the letter says.
std::string sendPassword(World& world, Account& account) {
    if (const std::int64_t old = account.facts[kPasswordLetter].integer()) takeLetterBack(world, account.id, old);
    const std::string password = newPassword();
    world.accounts().setNextPassword(account, runtime::sha1(password));
    const std::vector<std::string> values = {world.accounts().address(account), password};
    const Long letter = write(world, account, "account.letter.password", values);
    world.accounts().change(account, [&](Account& changed) { changed.facts.set(kPasswordLetter, letter.to64()); });
    return world.texts(account.id).text("account.letter.password", values);
}

// An address counts at once: whoever reads the letter reads it in here.
HttpReply confirmAddress(World& world, const HttpQuery& query) {
    Account* account = world.visitor(query);
    const std::string email = variable(query, "email");
    if (!account || !isAddress(email)) return {400, ""};
    const bool fNew = !world.accounts().hasLogin(*account);
    if (!world.accounts().setAddress(*account, email)) {
        write(world, *account, "account.letter.taken", {email});
        return {200, ""};
    }
    if (fNew) {
        world.accounts().change(
            *account, [](Account& changed) { changed.facts.set(kAddressSince, runtime::Clock::date()); });
    }
    if (world.accounts().hasPassword(*account)) {
        write(world, *account, "account.letter.address", {email});
    } else {
        sendPassword(world, *account);
    }
    if (const Person* person = world.person(account->id)) tellOwnDetails(world, *person);
    return {200, ""};
}

// Whoever stands before the door can't read his letters in here. Who asks may be anybody: nobody's box rings all
// evening.
void sendToStranger(World& world, Account& account) {
    const std::int64_t now = runtime::Clock::date();
    if (std::abs(now - account.facts[kForgotten].integer()) < 5 * kMinutes) return;
    world.accounts().change(account, [&](Account& changed) { changed.facts.set(kForgotten, now); });
    sendOutside(world, account.name, sendPassword(world, account));
}

// What he reads where no letter comes.
HttpReply insteadOfLetter(const std::string& text) {
    return {200, runtime::Json::object({{"text", text}}).write(), "application/json"};
}

// For whoever the session says, whatever user the request names; without one, for whoever has that address.
HttpReply forgot(World& world, const HttpQuery& query) {
    Account* account = world.visitor(query);
    if (!account) {
        // Who may read the file that comes of it sits at this machine.
        if (!query.from.empty()) return insteadOfLetter(world.texts(query).text("boot.forgot.elsewhere"));
        if (query.method != runtime::HttpMethod::Post) return {405, ""};  // as a picture in somebody else's page would
        account = world.accounts().findByAddress(variable(query, "email"));
        if (world.isAlone()) {
            return insteadOfLetter(
                account ? sendPassword(world, *account) : world.texts(query).text("boot.forgot.nobody"));
        }
        if (account) sendToStranger(world, *account);
        return {200, ""};
    }
    if (world.accounts().hasLogin(*account)) {
        sendPassword(world, *account);
    } else {
        write(world, *account, "account.letter.noaddress", {});
    }
    return {200, ""};
}

// A partner's player makes himself a sign-in of his own. Nothing in the list: it worked.
HttpReply merge(World& world, const HttpQuery& query) {
    Account* account = world.visitor(query);
    const std::string email = variable(query, "email"), password = variable(query, "password");
    const bool fGood = account && isAddress(email) && !password.empty();
    const bool fSaved = fGood && world.accounts().saveLogin(*account, email, password);
    if (fSaved) know(world, *account, variable(query, "remember"), true);
    const char* why = fSaved ? "[]" : fGood ? R"(["fx.login.email.taken"])" : R"(["fx.login.email.invalid"])";
    return {200, why, "application/json"};
}

// --- the secret question ---

void setQuestion(World& world, Connection& by, const Question<SecretQuestion>& asked) {
    Account& account = by.person()->account;
    const std::string &question = asked.question, &answer = asked.answer;
    if (!account.facts[kQuestion].text().empty()) return by.answer(asked, StatusReply{Kserror::AlreadyHas});
    if (question.empty() || question.size() > 200 || answer.empty() || answer.size() > 200) {
        return by.answer(asked, StatusReply{Kserror::NotPossible});
    }
    const std::string salt = runtime::hex(runtime::randomBytes(16));
    world.accounts().change(account, [&](Account& changed) {
        changed.facts.set(kQuestion, question);
        changed.facts.set(kAnswerSalt, salt);
        changed.facts.set(kAnswer, secretDigest(answer, salt));
    });
    by.answer(asked, StatusReply{});
}

// --- pages ---

// Where the links lead that players give to others.
HttpReply invitation(World& world, const HttpQuery& query) {
    const Account* host = world.account(std::atoi(variable(query, "user_id").c_str()));
    const Texts& texts = world.texts();
    runtime::Xml content = runtime::Xml::make("main");
    content.add("p", texts.text("account.invitation.text"));
    if (std::filesystem::exists(world.pageFolder + "/index.html")) {
        runtime::Xml play = content.add("form").set("action", "/play/");
        if (world.isDazmora()) play.add("input").set("type", "hidden").set("name", "dazmora");
        play.add("button", texts.text("account.invitation.play"));
    }
    return webPage(
        host ? texts.text("account.invitation", {host->name}) : texts.text("account.invitation.nobody"), content);
}

// Pictures of players, whatever else the address names.
HttpReply download(World& world, const HttpQuery& query) {
    const std::string url = variable(query, "url");
    const std::size_t folder = url.find("/personal/"), end = url.find('?');
    if (folder == url.npos || url.find("..") != url.npos) return {404, ""};
    HttpQuery picture;
    picture.url = "http://127.0.0.1/image" + url.substr(folder, end == url.npos ? end : end - folder);
    HttpReply reply = world.answer(picture);
    reply.setHeader("Content-Disposition", "attachment; filename=\"portrait.png\"");
    return reply;
}

}  // namespace

// Digests of devices, one after the other. Another password brings another salt.
static constexpr const char* kKnownDevices = "knownDevices";
static std::string digestOf(World& world, const Account& account, const std::string& device) {
    const Cell salt = world.store().one("SELECT salt FROM players WHERE id = ?", {account.id});
    return device.empty() ? "nobody's" : runtime::sha1(device + salt.text());
}

Account* knownFrom(World& world, const std::string& device, const std::string& email) {
    Account* account = world.accounts().findByAddress(email);
    const bool fKnown =
        account && account->facts[kKnownDevices].text().find(digestOf(world, *account, device)) != std::string::npos;
    return fKnown ? account : nullptr;
}

void know(World& world, Account& account, const std::string& device, bool fKnown) {
    constexpr std::size_t kMost = 10 * 40;
    const std::string digest = digestOf(world, account, device);
    std::string devices = account.facts[kKnownDevices].text();
    const std::size_t at = devices.find(digest);
    if (device.empty() || (at != devices.npos) == fKnown) return;
    fKnown ? devices.insert(0, digest) : devices.erase(at, digest.size());
    devices.resize(std::min(devices.size(), kMost));
    world.accounts().change(account, [&](Account& changed) { changed.facts.set(kKnownDevices, devices); });
}

void forgetPasswordLetter(World& world, Account& account) {
    const std::int64_t letter = account.facts[kPasswordLetter].integer();
    if (letter == 0 || world.accounts().awaitsPassword(account)) return;
    takeLetterBack(world, account.id, letter);
    world.accounts().change(account, [](Account& changed) { changed.facts.set(kPasswordLetter, 0); });
}

// The program asks for a secret question on the day on which he has got an address.
static bool fAskForSecret(const Account& account) {
    const std::int64_t since = account.facts[kAddressSince].integer();
    return since && runtime::Clock::date() - since < kDays && account.facts[kQuestion].text().empty();
}

static const World::Entry kAccountAnswers([](World& world) {
    world.onDetails([&world](zantalia::PlayerDetails& details, const Account& account, bool fOwn) {
        // Nothing here needs the answer.
        if (fOwn) details.secretQuestion = world.fDeveloper && fAskForSecret(account);
    });
    world.on(MsgTag::kTagMessageSecretQuestion, &setQuestion);
    const auto on = [&world](const char* path, HttpReply (*answer)(World&, const HttpQuery&)) {
        world.on(path, [&world, answer](const HttpQuery& query) { return answer(world, query); });
    };
    on("/ext/emailVerify", &confirmAddress);
    on("/forgot", &forgot);
    on("/members/brackwellMerge", &merge);
    on("/tracking", &invitation);
    on("/download.jsp", &download);
});

}  // namespace localworld
