// The way in: mobile server, addresses, sign-in and the files of the content server.
#include "localworld/answers/Start.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <sstream>

#include "client/account/SaveRules.h"
#include "client/boot/Kworld.h"
#include "client/core/text/HelperString.h"
#include "client/model/PlayerDetails.h"
#include "client/shell/ElsewhereNews.h"
#include "localworld/Dates.h"
#include "localworld/Details.h"
#include "localworld/Economy.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "localworld/answers/Account.h"
#include "localworld/answers/Closed.h"
#include "localworld/answers/Collectors.h"
#include "localworld/answers/Mail.h"
#include "localworld/answers/Settings.h"
#include "localworld/answers/Tally.h"
#include "runtime/Clock.h"
#include "runtime/Codec.h"
#include "runtime/Files.h"
#include "runtime/Json.h"
#include "runtime/Log.h"
#include "runtime/Xml.h"

namespace localworld {
namespace {

using runtime::HttpQuery;
using runtime::HttpReply;
using runtime::Json;
using runtime::Xml;
using zantalia::SaveRules;

constexpr const char* kJson = "application/json";
constexpr const char* kXml = "text/xml; charset=utf-8";

std::string variable(const HttpQuery& query, std::string_view name) { return query.variable(name); }

// The address as the program sees it, which may have come through another name of this machine.
std::string addressOf(const World& world) { return "http://127.0.0.1:" + std::to_string(world.webPort()) + "/"; }

HttpReply xmlReply(const Xml& xml) {
    return {200, R"(<?xml version="1.0" encoding="UTF-8"?>)" + ("\n" + xml.write()) + "\n", kXml};
}

// The disk may have filled since the world began. `tried`: when there was room. Trying it reads and writes a lot, and a
// page of somebody else can ask without end, as if there were a picture.
HttpReply whereTheWorldIs(World& world, const HttpQuery& query, double& tried) {
    constexpr double kGoodFor = 10000;
    const std::string players = world.store().one("SELECT file FROM pragma_database_list").text();
    try {
        if (runtime::Clock::now() - tried >= kGoodFor) {
            const Store trial(players);
            tried = runtime::Clock::now();
        }
    } catch (const Store::Error& error) {
        const std::size_t folder = query.from.empty() ? 0 : players.rfind('/') + 1;  // is nobody else's business
        return closed(world.texts(), players.substr(folder), error);
    }
    Json reply =
        Json::object({{"url", addressOf(world)}, {"action", ""}, {"title", ""}, {"text", ""}, {"messageID", ""}});
    reply.set("properties", Json::object({{"allow-filters", "true"}, {"test-store", "true"}}));
    return {200, reply.write(), kJson};
}

// The version changes as soon as a file does. Devices keep pictures for good under the version in their address.
std::string contentVersion(const World& world) {
    if (const auto built = runtime::Files::readAnywhere(world.content() + "/version")) return *built;
    namespace fs = std::filesystem;
    constexpr int kMilliseconds = 1'000'000;
    std::uint64_t all = 0;  // the latest date alone may be that of a clock which was ahead
    std::error_code gone;   // somebody may be updating them
    for (fs::recursive_directory_iterator file(world.content(), gone), end; file != end; file.increment(gone)) {
        all += std::uint64_t(file->last_write_time(gone).time_since_epoch().count());
    }
    return std::to_string(all / kMilliseconds);
}

// As it came here, so do those to whom he sends a link. The page with its world inside hears nothing of what stands
// behind "#".
std::string addressForOthers(const World& world, const HttpQuery& query) {
    if (world.isAlone()) return world.page() + "#";
    const std::string host = query.header("Host");
    return host.empty() ? addressOf(world) : "http://" + host + "/";
}

HttpReply addresses(const World& world, const HttpQuery& query) {
    const std::string main = addressOf(world);
    Xml root = Xml::make("main");
    Xml mobile = root.add("mobile");
    if (world.isDazmora()) mobile.set("world", "dazmora");
    if (world.isAlone()) mobile.set("alone", true);
    mobile.set("v", contentVersion(world));
    mobile.set("env", "home").set("main", main).set("sslmain", main).set("cdn", main + "cdn/");
    mobile.set("others", addressForOthers(world, query));
    mobile.set("image", main + "image/").set("gameimage", main + "image/i/zt/");
    mobile.set("social", main + "social/").set("socialname", "The Lamppost");
    mobile.set("billingSecret", phoneSecret());
    mobile.set("partnerpage", main + "portal/").set("drummock_api_path", main + "portal/");
    mobile.set("drummock_game_url", main + "portal/");
    for (const char* name : {"personal", "photos", "contests", "crews"}) mobile.set(name, main + "image/" + name + "/");
    return xmlReply(root);
}

HttpReply host(const World& world) {
    Xml root = Xml::make("host");
    Xml server = root.add("server");
    server.set("gameserver", "127.0.0.1").set("port", std::to_string(world.gamePort()));
    server.set("port2", std::to_string(world.gamePort())).set("skipauth", false);
    root.add("future").set("enabled", false);
    return xmlReply(root);
}

// Another device than the one that saved the account has to be confirmed before anything is given away there.
constexpr const char* kTrustedDevices = "trustedDevice";
constexpr std::size_t kMostDigests = 10 * 40;  // one after the other

constexpr double kSaves = 300;  // milliseconds for the program that he leaves on
constexpr int kLongestLanguage = 8;

HttpReply refused(const Kserror& why) { return {200, Json::object({{"status", why.code()}}).write(), kJson}; }

HttpReply signedIn(World& world, Account* account, const HttpQuery& query) {
    if (!account) return refused(Kserror::Missing);
    const std::string device = variable(query, "machine-id"), digest = runtime::sha1(device),
                      locale = variable(query, "locale");
    const bool fKnown = world.accounts().guest(account->id, device) ||
                        account->facts[kTrustedDevices].text().find(digest) != std::string::npos;
    world.accounts().change(*account, [&](Account& changed) {
        changed.setNewDevice(fKnown ? "" : digest);
        changed.setProgramsLanguage(upTo(kLongestLanguage, locale.substr(0, locale.find('_'))));
    });
    const std::string session = world.accounts().newSession(*account);
    const Json answer =
        Json::object({{"status", 0}, {"userID", account->id}, {"sessionID", session}, {"saved", account->isSaved()}});
    HttpReply reply(200, answer.write(), kJson);
    const Person* person = world.person(account->id);
    if (person && person->info && person->info->isOpen()) {
        person->info->send(*messageWith(zantalia::kGoesOnElsewhere));
        reply.delay = kSaves;
    }
    return reply;
}

// What whoever asks from elsewhere may do only so often within an hour. His address may be that of a whole party.
class HourlyShare : public runtime::Shared {
public:
    explicit HourlyShare(int most) : most_(most) {}
    bool isUsed(const HttpQuery& by) {
        std::erase_if(done_, [](const auto& one) { return runtime::Clock::now() >= one.second.ends; });
        const auto known = done_.find(by.from);
        return known != done_.end() && known->second.times >= most_;
    }
    void use(const HttpQuery& by) {
        if (!by.from.empty()) ++done_.try_emplace(by.from, runtime::Clock::now() + kHours).first->second.times;
    }

private:
    struct Done {
        explicit Done(double end) : ends(end) {}
        double ends;
        int times = 0;
    };
    const int most_;
    std::map<std::string, Done> done_;  // by address
};

// A page of somebody else can ask for an address, as if there were a picture: only of what is posted a browser says who
// asks. What needs no session is done for nothing else.
bool isPosted(const HttpQuery& query) { return query.method == runtime::HttpMethod::Post; }

// Others play on that device, too: once he or his program has shown that he has a password, its number opens his
// account to nobody any more.
constexpr const char* kNoGuest = "noGuest";
void endGuest(World& world, Account& account) {
    if (account.isSaved())
        world.accounts().change(account, [](Account& changed) { changed.facts.set(kNoGuest, true); });
}

HttpReply guestSignIn(World& world, HourlyShare& newcomers, const HttpQuery& query) {
    const std::string device = variable(query, "machine-id");
    const int user = std::atoi(variable(query, "userid").c_str());
    if (user) {
        Account* guest = world.accounts().guest(user, device);
        return signedIn(world, guest && !guest->facts[kNoGuest].flag() ? guest : nullptr, query);
    }
    if (device.empty()) return refused(Kserror::Missing);
    if (newcomers.isUsed(query)) return refused(Kserror::TooSoon);
    newcomers.use(query);
    // Who comes by a link, and has chosen nobody, has something else to do here.
    const std::string figure = variable(query, "figure");
    const bool fExpected = !figure.empty(), fTask = fExpected && !world.isDazmora();
    Account& newcomer = world.accounts().newcomer(variable(query, "gender") != "f", device, figure, fTask);
    if (fExpected) world.accounts().change(newcomer, [](Account& account) { account.setExpected(true); });
    return signedIn(world, &newcomer, query);
}

// Without a password it is by the device, which nobody guesses.
HttpReply signIn(World& world, HourlyShare& wrong, const HttpQuery& query) {
    const std::string email = variable(query, "email"), password = variable(query, "password"),
                      device = variable(query, "machine-id");
    if (!password.empty() && wrong.isUsed(query)) return refused(Kserror::TooSoon);
    Account* account = password.empty() ? knownFrom(world, device, email) : world.accounts().login(email, password);
    if (!account && !password.empty()) wrong.use(query);
    if (account) {
        forgetPasswordLetter(world, *account);
        know(world, *account, device, variable(query, "remember") == device);
        endGuest(world, *account);
    }
    return signedIn(world, account, query);
}

// As if he had followed the link in the letter that would come.
HttpReply trustDevice(World& world, const HttpQuery& query) {
    Account* account = world.visitor(query);
    if (!account) return {200, Json::object({{"result", world.texts().text("boot.error.reply")}}).write(), kJson};
    world.accounts().change(*account, [](Account& changed) {
        const std::string known = changed.facts[kTrustedDevices].text() + changed.newDevice();
        changed.facts.set(kTrustedDevices, known.substr(known.size() - std::min(known.size(), kMostDigests)));
        changed.setNewDevice({});
    });
    if (const Person* person = world.person(account->id)) tellOwnDetails(world, *person);
    return {200, Json::object({{"result", "success"}}).write(), kJson};
}

// A refusal is a row whose name says of which kind it is.
HttpReply savingReply(const char* refusal, const std::string& text) {
    Xml root = Xml::make("reply");
    root.add("status", refusal ? "0" : "1");
    if (refusal) root.add("row").add("col").set("name", refusal).set("value", text);
    return xmlReply(root);
}

// Whether a guest can have that name, or else which like it are free.
HttpReply checkName(World& world, const HttpQuery& query) {
    const Account* account = world.visitor(query);
    const std::string name = legibleName(variable(query, "avatarName"));
    const auto fFree = [&](const std::string& wanted) { return isNameFree(world, wanted, account); };
    Xml root = Xml::make("reply");
    const bool fGood = account && isPlayerName(world, name);
    root.add("status", fGood && fFree(name) ? "1" : "0");
    if (!fGood) {
        root.add("row").add("error", "account.invali");  // programs tell of wrong letters themselves
    } else if (!fFree(name)) {
        std::string others;
        const bool fRoom = std::ranges::count(name, ' ') + 1 < zantalia::SaveRules::kMostWords;
        for (int number = 2, found = 0; found < 3; ++number) {
            const std::string end = (fRoom ? " " : "") + std::to_string(number);
            const std::string other = legibleName(upTo(kLongestPlayerName - int(end.size()), name) + end);
            if (!fFree(other)) continue;
            others += (found++ ? "," : "") + other;
        }
        root.add("row").add("alternatives", others);
    }
    return xmlReply(root);
}

// Once he has saved himself he keeps his name, as another has its price. A password alone comes from the settings.
HttpReply saveGuest(World& world, const HttpQuery& query) {
    Account* account = world.visitor(query);
    const bool fSaved = account && account->isSaved();
    const std::string name = fSaved ? account->name : legibleName(variable(query, "avatarName"));
    const std::string email = variable(query, "email");
    if (!account || !isAddress(email) || (!fSaved && !isPlayerName(world, name)))
        return savingReply("error", world.texts().text("boot.error.reply"));
    if (!fSaved && !isNameFree(world, name, account))
        return savingReply("error", world.texts(account->id).text("save_character.emailSignIn.nameTaken"));
    const int year = int(calendarDay().year());
    const int yearBorn = std::clamp(std::atoi(variable(query, "birthday_yy").c_str()), 0, year);
    if (!fSaved && world.isDazmora() && year - yearBorn < SaveRules::kAdult) {
        const std::string age = std::to_string(SaveRules::kAdult);
        return savingReply("adultsonly", world.texts(account->id).text("save_character.tooYoung", {age}));
    }
    if (!world.accounts().saveLogin(*account, email, variable(query, "password")))
        return savingReply("emailexists", "");
    know(world, *account, variable(query, "remember"), true);
    forgetPasswordLetter(world, *account);
    world.accounts().change(*account, [&](Account& changed) {
        changed.name = name;
        if (!fSaved) changed.setSaved(yearBorn);
    });
    if (!fSaved) {
        world.accounts().book(*account, "welcome", coinsForSaving(world));
        tellAddress(world, *account);
    }
    if (const Person* person = world.person(account->id)) tellOthers(world, *person);
    if (!fSaved) didPerhapsAway(world, account->id, "save()");  // also for who doesn't hear that it has worked
    return savingReply(nullptr, "");
}

std::string typeOf(const std::string& path) {
    const std::pair<const char*, const char*> types[] = {
        {".svg", "image/svg+xml"}, {".png", "image/png"}, {".jpg", "image/jpeg"}, {".mp3", "audio/mpeg"},
        {".ogg", "audio/ogg"},     {".xml", kXml},        {".json", kJson},       {".zip", "application/zip"}};
    for (const auto& [end, type] : types) {
        if (path.ends_with(end)) return type;
    }
    return "application/octet-stream";
}

// The rest of the content is for the world alone: it tells what every box and coupon holds.
constexpr std::string_view kServed[] = {"/config/", "/crews/", "/games/", "/i/", "/personal/", "/photos/"};

// What others put into their pages of somebody is his portrait, and things go there as they are drawn.
constexpr std::pair<std::string_view, std::string_view> kStandIns[] = {
    {"/promo.png", "/head2.png"}, {"/item512x512.png", "/item.svg"}};

// The texts that only the sister world has, for those who translate them.
std::string ownTexts(const std::string& texts) {
    const std::string prefix = zantalia::Kworld::Dazmora.stringPrefix();
    std::istringstream lines(texts);
    std::string own;
    for (std::string line; std::getline(lines, line);) {
        if (line.starts_with(prefix)) own += line + "\n";
    }
    return own;
}

// Programs ask for texts and fonts in their own language, whichever that is. An empty answer says that there are none:
// browsers show a refusal as a fault.
bool isOfOneLanguage(const std::string& path) {
    return path.starts_with("/config/strings_") || path.starts_with("/games/info/fonts/fonts_");
}

// "/cdn/", "/image/" and "/" all lead to the one folder.
HttpReply file(const World& world, const HttpQuery& query) {
    std::string path = runtime::formDecode(query.path());
    for (std::string_view prefix : {"/cdn/", "/image/"}) {
        if (path.starts_with(prefix)) path.erase(0, prefix.size() - 1);
    }
    if (path.find("..") != path.npos || path.find('\\') != path.npos || path.find('\0') != path.npos) return {404, ""};
    if (std::ranges::none_of(kServed, [&](std::string_view folder) { return path.starts_with(folder); }))
        return {404, ""};
    for (const auto& [asked, there] : kStandIns) {
        if (path.ends_with(asked)) path.replace(path.size() - asked.size(), asked.size(), there);
    }
    // Texts travel packed.
    const bool fPacked = path.ends_with(".properties.zip");
    if (fPacked) path.resize(path.size() - 4);
    constexpr std::string_view kOwnTexts = "/config/overrides_strings_en.properties";
    constexpr std::string_view kTexts = "/config/strings_en.properties";
    const bool fOwnTexts = path == kOwnTexts;
    auto bytes = runtime::Files::readAnywhere(world.content() + std::string(fOwnTexts ? kTexts : path));
    if (!bytes) return {isOfOneLanguage(path) ? 200 : 404, ""};
    if (fOwnTexts) bytes = ownTexts(*bytes);
    if (path == kTexts) *bytes += world.texts().alone();
    if (fPacked) bytes = runtime::writeZip({{path.substr(path.rfind('/') + 1), std::move(*bytes)}});
    return unlessKept(query, {200, std::move(*bytes), fPacked ? "application/zip" : typeOf(path)});
}

}  // namespace

HttpReply closed(const Texts& texts, const std::string& players, const Store::Error& error) {
    using enum Store::Error::Cause;
    const char* key =
        error.cause == Full      ? "boot.stop.full"
        : error.cause == Damaged ? "boot.stop.damaged"
        : error.cause == InUse   ? "boot.stop.used"
        : error.cause == Barred
            ? "boot.stop.barred"
            : "boot.stop.unreadable";
    runtime::logError(players + ": " + error.what());
    return {200, Json::object({{"action", "stop"}, {"text", texts.text(key, {players})}}).write(), kJson};
}

HttpReply unlessKept(const HttpQuery& query, HttpReply reply) {
    const std::string version = runtime::md5(reply.body);
    return unlessKept(query, std::move(reply), version);
}

// What a browser keeps takes over the headers of that answer, too.
HttpReply unlessKept(const HttpQuery& query, HttpReply reply, const std::string& version) {
    const std::string tag = '"' + version + '"';
    if (reply.status == 200 && query.header("If-None-Match") == tag) {
        reply.status = 304;
        reply.body.clear();
        reply.file.clear();
    }
    reply.setHeader("ETag", tag);
    return reply;
}

static const World::Entry kStartAnswers([](World& world) {
    constexpr int kNewcomers = 100, kWrongPasswords = 50;  // an hour
    world.onDetails([](zantalia::PlayerDetails& details, const Account& account, bool) {
        details.isIpVerified_ = account.newDevice().empty();
    });
    world.on("/", [&world, tried = -HUGE_VAL](const HttpQuery& query) mutable {
        return query.path() == "/" ? whereTheWorldIs(world, query, tried) : file(world, query);
    });
    world.on("/static/main.xml", [&world](const HttpQuery& query) { return addresses(world, query); });
    world.on("/config/host", [&world](const HttpQuery&) { return host(world); });
    world.on("/guestdevicelogin", [&world, newcomers = runtime::make<HourlyShare>(kNewcomers)](const HttpQuery& query) {
        return isPosted(query) ? guestSignIn(world, *newcomers, query) : HttpReply(405, "");
    });
    world.on(MsgTag::kTagMessageSavedGuest, [](World& world, Connection& by, const Message& asked) {
        endGuest(world, by.person()->account);
        by.answer(asked);
    });
    world.on("/login", [&world, wrong = runtime::make<HourlyShare>(kWrongPasswords)](const HttpQuery& query) {
        return isPosted(query) ? signIn(world, *wrong, query) : HttpReply(405, "");
    });
    world.on("/linkpage.jsp", [&world](const HttpQuery& query) {
        const auto text = [&texts = world.texts(query)](const char* key) { return texts.text(key); };
        if (query.variable("page") != "terms") return HttpReply(200, text("page.none"));
        return HttpReply(200, text("profile.report_user.dialog_code.title") + "\n\n" +
                                  text("profile.report_user.dialog_code.message"));
    });
    world.on("/logout", [&world](const HttpQuery& query) {
        if (const Account* account = world.visitor(query)) {
            world.accounts().endSession(*account);
            const int heard = std::atoi(query.variable("heard").c_str());
            world.signsOut(account->id, runtime::Clock::now(), heard);
        }
        return HttpReply(200, "");
    });
    world.on("/ext/verifyAvatarName", [&world](const HttpQuery& query) { return checkName(world, query); });
    world.on("/ext/saveGuest", [&world](const HttpQuery& query) { return saveGuest(world, query); });
    world.on("/members/emailVerifyIP", [&world](const HttpQuery& query) { return trustDevice(world, query); });
    for (const char* path : {"/finger", "/reportConnectionEvent", "/reportSaveError", "/log"}) {
        world.on(path, [](const HttpQuery&) { return HttpReply(200, ""); });
    }
});

}  // namespace localworld
