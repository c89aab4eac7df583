#include "evening/Day.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <set>
#include <sstream>
#include <stdexcept>

#include "client/ads/AdProviders.h"
#include "client/boot/Version.h"
#include "client/core/web/SystemLink.h"
#include "client/core/web/URLHelper.h"
#include "client/diag/Output.h"
#include "client/diag/SpriteOutput.h"
#include "client/model/ActionItemCache.h"
#include "client/model/Player.h"
#include "client/partners.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MessageLog.h"
#include "client/shell/Shell.h"
#include "client/signin/Launcher.h"
#include "evening/LongWords.h"
#include "evening/Others.h"
#include "evening/Two.h"
#include "evening/Views.h"
#include "evening/Walk.h"
#include "evening/WatchedScreen.h"
#include "evening/Words.h"
#include "localworld/Catalogue.h"
#include "localworld/Connection.h"
#include "localworld/Relations.h"
#include "localworld/World.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"
#include "runtime/Codec.h"
#include "runtime/FileChooser.h"
#include "runtime/Files.h"
#include "runtime/HttpRequest.h"
#include "runtime/Inspector.h"
#include "runtime/Loop.h"
#include "runtime/Network.h"
#include "runtime/Screen.h"
#include "runtime/Script.h"
#include "runtime/Sound.h"
#include "runtime/Sprite.h"
#include "runtime/StoredValues.h"

using namespace runtime;

namespace {

constexpr double kLongestEvening = 3600 * 1000, kStep = 50;
// What the program logs when somebody breaks the connection on purpose, or draws a rare sweet, which the world hasn't.
constexpr std::string_view kMeant[] = {"called Send but not connected", "bad item id?"};
// What it says of words that mean nothing.
constexpr std::string_view kNonsense[] = {
    "invalid outfit type", "clothing load failure", "Nobody serves", "Unsupported Meet Market invitation action",
    "Unknown value for enum"};
constexpr std::string_view kElsewhere = "You signed in on another device";
constexpr std::string_view kLostPage[] = {
    "The connection was lost", "HttpStatus:0",    "No Network Connection",          "No answer from",
    "clothing load failure",   "cannot be shown", "Could not find client JSON data"};
constexpr double kNoticed = 15000;  // by then a program knows that its line is dead
constexpr double kSaysYes = 5000;
constexpr double kAnswered = 30000;  // by then nothing waits any more for what the world never heard

bool isOneOf(const auto& phrases, std::string_view text) {
    return std::ranges::any_of(phrases, [text](std::string_view one) { return text.find(one) != text.npos; });
}

bool isFault(zantalia::OutputLevel level, std::string_view text) {
    const bool fWrong = level == zantalia::OutputLevel::Error || level == zantalia::OutputLevel::Warn;
    return fWrong && !isOneOf(kMeant, text);
}

// What a player finds again the next day.
std::string belongingsOf(localworld::World& world, const localworld::Account& account, std::int64_t coins,
                         std::int64_t moreGems = 0) {
    std::ostringstream text;
    text << account.name << ", " << coins << " coins, " << account.gems + moreGems << " gems, " << account.experience
         << " experience, " << localworld::friendsOf(world, account.id).size() << " friends, wears";
    std::size_t things = 0;
    for (const localworld::Owned& thing : world.accounts().owned(account.id)) {
        things += std::size_t(thing.count);
        if (thing.fWorn()) text << " " << thing.item->id;
    }
    text << ", owns " << things;
    return text.str();
}

// Somebody else who plays on the same device.
void addSister(localworld::World& world) {
    if (world.accounts().findByName("Ada Plum")) return;
    localworld::Account& sister = world.accounts().newcomer(false, "her own device");
    world.accounts().change(sister, [](localworld::Account& changed) { changed.name = "Ada Plum"; });
    world.accounts().saveLogin(sister, "ada@example.com", sha1("plum cake"));
}

}  // namespace

Day::Day(const Settings& settings, std::int64_t date) : settings_(settings) {
    for (const std::string& name : settings.companions)
        companions_[name] = std::make_unique<Companion>(name, settings, date, std::bind_front(&Day::known, this));
    Clock::useTestTime(date);
    bedtime_ = Clock::now() + kLongestEvening;
    SoundMixer::forbidDevice();
    Files::setFolder(settings.folder);
    if (settings.damage) {
        damage_ = std::make_unique<Damage>(settings.damage);
        namespace fs = std::filesystem;
        for (const auto& entry : std::set<fs::directory_entry>(fs::recursive_directory_iterator(settings.folder), {})) {
            const std::string file = std::filesystem::relative(entry.path(), settings.folder);
            if (!entry.is_regular_file() || file.starts_with("localworld") || Chance::below(4)) continue;
            Files::write(file, damage_->bytes(Files::read(file).value_or("")));
        }
    }
    FileChooser::setChooser([] { return Files::shippedFolder() + "/../content/crews/new_5/large.png"; });
    zantalia::Output::addSink([this](zantalia::OutputLevel level, std::string_view text) {
        if (others_ && isOneOf(kNonsense, text)) return;
        fElsewhere_ |= text.find(kElsewhere) != text.npos;
        const bool fLostPage = (losesAnswer || settings_.fBroken) && isOneOf(kLostPage, text);
        if (logged_.empty() && isFault(level, text) && !fLostPage && !fElsewhere_)
            logged_ = "The program logged: " + std::string(text);
    });
    plugIn();
    if (settings.luck) Chance::begin(settings.luck);

    stage_ = make<Stage>(settings.width, settings.height);
    stage_->setColor(0x1C1338);
    screen_ = std::make_unique<Screen>(stage_);  // drawn when a picture is asked for
    Loop::Display display;
    display.frame = &DisplayObject::tickAll;
    Loop::get().setDisplay(display);
    if (settings.fWatched) {
        screen_ = std::make_unique<WatchedScreen>(stage_);
        screen_->connect();
    }
    Inspector::addText("tree", [this] { return Inspector::tree(*stage_); });
    Inspector::addText("messages", &zantalia::MessageLog::text);
    Inspector::addText("status", &zantalia::ToggleData::text);
    yesterday_ = Files::read("yesterday.txt").value_or("");
    for (const char* question : {"players", "purse", "told", "view"})
        Inspector::addText(question, [this, question] { return ask(question); });

    // Scripts count on how long a way takes: tips come on it, and no pictures that one waits for.
    zantalia::AdProviders::random = [] { return 0.0; };
    zantalia::connectPartners();
    zantalia::LaunchOptions options;
    options.world = "http://127.0.0.1:" + std::to_string(localworld::World::kWebPort) + "/";
    options.fMouse = !settings.fTouch;
    options.device = settings.device;
    options.fDazmora = settings.fDazmora;
    options.parameters = settings.parameters;
    options.parameters.emplace_back("v", zantalia::Version::getVersion());  // players read it: no date of a file
    if (!settings.open.empty()) options.parameters.emplace_back("open", settings.open);
    if (!settings.edition.empty()) options.parameters.emplace_back("env", settings.edition);
    if (settings.fDeveloper) options.parameters.emplace_back("future", "true");
    if (settings.fLongWords) setenv("LANG", kLongLanguage, 1);
    launcher_ = make<zantalia::Launcher>(stage_.get(), options);
    launcher_->start();
    // No browser opens: a script can ask which pages would. Where a phone company asks, he says yes there after a
    // while.
    zantalia::URLHelper::setOpener([this](const std::string& address) {
        pages_ += address + "\n";
        HttpQuery query;
        query.url = address;
        told_.page(query);
        if (query.path() != "/phone/buy") return;
        const auto sayYes = [address] { make<HttpRequest>(address, HttpMethod::Post)->startUnattended(); };
        Loop::get().callAt(Clock::now() + kSaysYes, {launcher_, sayYes});
    });
    Inspector::addText("pages", [this] { return pages_; });
}

// The world ends with its last program, as at a player's.
Day::~Day() {
    if (world_) world_->end();
}

void Day::plugIn() {
    servers_.clear();
    if (settings_.world) {
        servers_ = settings_.world->serve();
        return;
    }
    using Town = localworld::World::Town;
    world_ = make<localworld::World>(
        Files::shippedFolder() + "/../content", settings_.folder + "/localworld.db",
        settings_.fDazmora ? Town::Dazmora : Town::Zantalia, settings_.fAlone ? "https://town.example/" : "");
    world_->fDeveloper = settings_.fDeveloper;
    serve("127.0.0.1", told_);
    for (const auto& [name, companion] : companions_) serve(name, companion->told);
    addSister(*world_);
    world_->accounts().fGuestsMustBeSaved = settings_.fGuests;
    if (settings_.fLongWords) translateAll(*world_);
}

void Day::serve(const std::string& host, Told& told) {
    const auto damaged = [this](std::string_view frame) {
        return damage_ ? damage_->frame(frame) : std::string(frame);
    };
    const auto isOut = [&told] { return Clock::now() < told.backAt(); };
    // What goes nowhere is noticed after a while, but at the latest when he is back.
    const auto isLost = [isOut, &told](TextPeer* peer) {
        const double noticed = std::min(told.backAt(), Clock::now() + kNoticed) - 1;
        if (isOut()) Loop::get().callAt(noticed, {peer, [peer] { peer->close(); }});
        return isOut();
    };
    const auto lines = std::make_shared<std::vector<Weak<TextPeer>>>();
    told.onLeave = [isLost, lines] {
        for (const Weak<TextPeer>& line : *lines) {
            if (line) isLost(line.get());  // also where nobody says anything
        }
    };
    const auto meet = [=, this, &told](const Ref<TextPeer>& peer) {
        if (isOut()) return peer->close();
        lines->emplace_back(peer);
        const Ref<localworld::Connection> connection = world_->connect(
            {[=, this, &told](std::string_view frame) {
                 told.answer(frame);
                 if (deaf_ == peer.get() || isLost(peer.get())) return;
                 if (settings_.late == 0) return peer->send(damaged(frame));
                 const auto send = [to = peer.get(), text = damaged(frame)] { to->send(text); };
                 Loop::get().callAt(Clock::now() + settings_.late, {peer, send});
             },
             [this, peer] {  // after all that was said before
                 if (settings_.late == 0) return peer->close();
                 Loop::get().callAt(Clock::now() + settings_.late, {peer, [peer] { peer->close(); }});
             }});
        const auto hear = [=, this, &told, c = connection.get(), peer = peer.get()](DataEvent& event) {
            if (isLost(peer)) return;
            const Ref<localworld::Connection> keep(c);
            const bool fDeed = told.frame(event.text(), c->person() ? c->person()->id() : 0);
            if (fDeed && losesAnswer && losesAnswer(told.last())) deaf_ = peer;
            if (!deaf_ || !fUnheard) c->received(damaged(event.text()));
            if (std::exchange(deaf_, nullptr)) {
                c->closed();
                peer->close();
                breakLine(c);
            }
            if (told.hasBegun() || !c->person()) return;
            told.setPlayer(c->person()->id());
            if (c->isTown()) told.begin(*world_, c->person()->id(), companions_.empty());
        };
        peer->addEventListener("data", {connection.get(), hear});
        const auto close = [isOut, c = connection.get()](Event&) {
            if (!isOut()) c->closed();
        };
        peer->addEventListener("close", {connection.get(), close});
    };
    const auto answer = [=, this, &told](const HttpQuery& query, const HttpAnswer& reply) {
        if (isOut()) {
            HttpReply none(0, "");  // at once: there is no network
            none.error = "The connection was lost";
            return reply(std::move(none));
        }
        const bool fLost = told.page(query) && losesAnswer && losesAnswer(told.last());
        HttpReply answered = fLost && fUnheard ? HttpReply(0, "") : world_->answer(query);
        if (fLost) {
            answered = HttpReply(0, "");
            answered.error = "The connection was lost";
        }
        answered.delay += settings_.late;
        reply(damage_ ? damage_->reply(std::move(answered)) : std::move(answered));
    };
    servers_.push_back(Server::text(Reach::Here, host, localworld::World::kGamePort, meet));
    servers_.push_back(Server::http(Reach::Here, host, localworld::World::kWebPort, answer));
}

void Day::pullPlug() {
    servers_.clear();
    others_ = nullptr;
    world_ = nullptr;
    const auto refuse = [](const HttpQuery&, const HttpAnswer& reply) { reply(HttpReply(503, "")); };
    servers_ = {Server::text(Reach::Here, "127.0.0.1", localworld::World::kGamePort, [](const Ref<TextPeer>&) {}),
                Server::http(Reach::Here, "127.0.0.1", localworld::World::kWebPort, refuse)};
}

void Day::step() {
    Loop::get().step(kStep);
    for (const auto& [name, companion] : companions_) companion->step(script_ ? script_->place() : "");
    if (stage_->fingerSize() > 0) followKeyboard();
}

void Day::followKeyboard() {
    const double width = stage_->stageWidth(), height = stage_->stageHeight() / 2;
    const auto covered = stage_->wantsText() ? std::optional(Rect{0, height, width, height}) : std::nullopt;
    if (covered == stage_->softKeyboard()) return;
    if (!covered) {
        stage_->setSoftKeyboard(std::nullopt);
        if (!stage_->softKeyboard()) screen_->setOverlay(nullptr);  // it waits for a finger
        return;
    }
    keyboard_ = make<Sprite>();
    keyboard_->graphics().beginFill(0xD5D8DE);
    keyboard_->graphics().drawRect(0, height, width, height);
    keyboard_->graphics().beginFill(0xFFFFFF);
    constexpr int kRows = 4, kKeys = 10;
    for (int key = 0; key < kRows * kKeys; ++key) {
        const double wide = width / kKeys, high = height / kRows;
        keyboard_->graphics().drawRect(key % kKeys * wide + 2, height + key / kKeys * high + 3, wide - 4, high - 6);
    }
    stage_->setSoftKeyboard(covered);
    if (stage_->softKeyboard()) screen_->setOverlay(keyboard_);  // it waits for a finger
}

std::string Day::playLines(const std::string& lines, const std::string& name,
                           const std::function<void(int)>& beforeStep, const std::function<std::string()>& more) {
    std::optional<std::string> end;
    script_ = make<Script>(*screen_, lines, name);
    script_->setMore(more);
    script_->setLonger(settings_.patient);
    if (world_) {
        script_->setOther([this](const std::string& name, const std::string& line, const auto& done) {
            const auto found = companions_.find(name);
            found != companions_.end() ? found->second->play(line, done) : done(others().play(name, line));
        });
    }
    script_->setPictured([this](const std::string& file) { tellPicture(file); });
    script_->setOffline([this](double milliseconds) { leaveNetwork(milliseconds); });
    script_->setRestart(settings_.restart);
    script_->setOpen([this](const std::string& screen) {
        const std::vector<Walk::Way> ways = Walk::ways(*stage_);
        const auto way = std::ranges::find(ways, screen, &Walk::Way::name);
        if (way == ways.end()) return !ways.empty() && zantalia::SystemLink::navigateTo(screen);
        Loop::get().post(way->open);
        return true;
    });
    script_->setHaste(settings_.haste);
    script_->start([&end](const std::string& error) { end = error; });
    while (!end && Clock::now() < bedtime_) {
        if (beforeStep) beforeStep(script_->line());
        if (!script_) return "";  // called off
        step();
    }
    return end.value_or(name + ": the evening has no end");
}

std::string Day::play(const std::string& script, const std::function<void(int)>& beforeStep) {
    std::ifstream file(script);
    if (!file) return "Can't read " + script;
    std::string lines{std::istreambuf_iterator<char>(file), {}};
    if (!companions_.empty()) {
        const std::string agree = "expect view \"as the world says\"\n";
        lines += "\n" + agree;
        for (const auto& [name, companion] : companions_) lines += "with " + name + ": " + agree;
    }
    std::string fault = playLines(lines, script, beforeStep);
    // With damage, what can't be done is left out.
    while (settings_.damage && !fault.empty() && script_->line() > 0 && Clock::now() < bedtime_) {
        std::size_t at = 0;
        for (int i = 0; i < script_->line(); ++i) at = std::min(lines.find('\n', at), lines.size() - 1) + 1;
        for (std::size_t i = 0; i < at; ++i) {
            if (lines[i] != '\n') lines[i] = ' ';
        }
        fault = playLines(lines, script, beforeStep);
    }
    if (!fault.empty() && !settings_.damage) return fault;  // whoever looks sees what the player saw
    fault = end();
    for (const auto& [name, companion] : companions_) {
        const std::string other = companion->end();
        if (fault.empty() && !other.empty()) fault = name + ": " + other;
    }
    if (const std::string has = belongings(); !has.empty()) Files::write("yesterday.txt", has);
    return settings_.damage ? "" : fault;
}

std::string Day::end() {
    stage_->dispatchEvent(Event("quit"));
    Loop::get().step(kStep);
    StoredValues::flushAll();
    return logged_;
}

std::string Day::improvise(const std::function<std::string()>& next, const std::function<void(int)>& beforeStep) {
    const std::string fault = playLines("", "line", beforeStep, [&] { return logged_.empty() ? next() : ""; });
    return logged_.empty() ? fault : logged_;
}

void Day::rest(double milliseconds) {
    if (script_) script_->rest(milliseconds);
}

void Day::moveTo(const std::string& folder) {
    std::filesystem::remove_all(folder);
    std::filesystem::copy(settings_.folder, folder, std::filesystem::copy_options::recursive);
    std::filesystem::remove(folder + "/localworld.db-shm");
    settings_.folder = folder;
    Files::setFolder(folder);
    if (world_) world_->store().goOnWith(folder + "/localworld.db");
}

// Whether one of the numbers in the second text is smaller than in the first: coins, gems, experience, things.
bool Day::isPoorer(const std::string& before, const std::string& after) {
    const auto numbers = [](const std::string& text) {
        std::vector<long long> found;
        for (const char* unit : {" coins", " gems", " experience"}) {
            const std::size_t end = text.find(unit), begin = text.rfind(' ', end - 1);
            if (end != std::string::npos) found.push_back(std::atoll(text.c_str() + begin + 1));
        }
        found.push_back(std::atoll(text.c_str() + text.rfind(' ') + 1));
        return found;
    };
    const auto was = numbers(before), is = numbers(after);
    return !std::equal(was.begin(), was.end(), is.begin(), is.end(), std::less_equal());
}

void Day::arrive() {
    while (Clock::now() < bedtime_ && ask("players").find(" in ") == std::string::npos) step();
    pass(3000);
}

std::pair<int, std::string> Day::walk() {
    arrive();
    Walk walk(*screen_, [this](double milliseconds) { pass(milliseconds); }, settings_.pictures, settings_.like);
    const int faults = walk.countFaults();
    return {faults, walk.keys()};
}

std::string Day::outcomeWithout(double blackout, double patience) {
    const std::string before = belongingsAndFees();
    pullPlug();
    const double back = Clock::now() + blackout, end = back + patience;
    while (Clock::now() < back) step();  // the player goes on as if nothing were
    script_ = nullptr;
    plugIn();
    while (Clock::now() < end) {
        Loop::get().step(1000);
        if (ask("players").find(" in ") == std::string::npos) continue;
        if (Inspector::text("tree").find("\"connectionLost\"") != std::string::npos) continue;
        Loop::get().step(kAnswered);
        const std::string after = belongingsAndFees();
        return before.empty() || !isPoorer(before, after) ? "back in the world" : kPoorer + before + " -> " + after;
    }
    for (const char* way : {"guestButton", "Retry", "Try again", "Log in", "OK"}) {
        if (Script::find(*stage_, way)) return std::string("can tap \"") + way + "\"";
    }
    return kStuck;
}

localworld::Person* Day::player() const { return world_->person(told_.player()); }

localworld::Connection* Day::line(const std::string& type) const {
    const localworld::Person* me = player();
    return !me ? nullptr : type == zantalia::ClientSocket::kTypeTown ? me->town : me->info;
}

bool Day::isConnected(const std::string& type) const {
    const localworld::Connection* connection = line(type);
    return connection && connection->isOpen();
}

bool Day::isWhole() const {
    return std::ranges::all_of(toldByAll(), [this](const Told* told) {
        const localworld::Person* person = world_->person(told->player());
        const auto isOpen = [](const localworld::Connection* connection) { return connection && connection->isOpen(); };
        return person && isOpen(person->info) && isOpen(person->town);
    });
}

void Day::breakConnection(const std::string& type) { breakLine(line(type)); }

void Day::breakLines(const std::string& companion) {
    Told& told = companion.empty() ? told_ : companions_.at(companion)->told;
    if (settings_.dead > 0) return told.leaveNetwork(settings_.dead);
    const localworld::Person* person = world_->person(told.player());
    if (!person) return;
    for (const Ref<localworld::Connection>& connection : {Ref(person->town), Ref(person->info)}) {
        if (connection) connection->end({});
    }
}

void Day::leaveNetwork(double milliseconds) {
    settings_.fBroken = true;
    if (settings_.world) {
        settings_.world->ask("offline", std::to_string(milliseconds));
    } else {
        told_.leaveNetwork(milliseconds);
    }
}

std::string Day::endings() const {
    std::string text;
    for (const Told* told : toldByAll()) {
        const localworld::Account* account = world_->account(told->player());
        if (account) text += belongingsOf(*world_, *account, account->coins) + "\n";
    }
    return text;
}

void Day::pass(double milliseconds) {
    rest(milliseconds + kStep);
    for (const double end = Clock::now() + milliseconds; Clock::now() < end;) step();
}

void Day::breakLine(localworld::Connection* connection) {
    constexpr double kBack = 10000;
    const localworld::Person* person = connection ? connection->person() : nullptr;
    const auto companion = std::ranges::find_if(
        companions_, [person](const auto& one) { return person && person->id() == one.second->told.player(); });
    if (connection) connection->end({});
    companion != companions_.end() ? companion->second->rest(kBack) : script_->rest(kBack);
}

// All that he has is the same, but perhaps he was paid for something.
std::string Day::comparedWithYesterday(const localworld::Account& account) const {
    const std::int64_t before = std::atoll(yesterday_.c_str() + std::min(yesterday_.size(), account.name.size() + 2));
    if (belongingsOf(*world_, account, before) != yesterday_) return "";
    const std::int64_t more = account.coins - before;
    return more ? ", as yesterday and " + std::to_string(more) + " coins more" : ", as yesterday";
}

std::string Day::belongings() const {
    const localworld::Person* me = player();
    return me ? belongingsOf(*world_, me->account, me->account.coins) : "";
}

// The same as if he had not paid for what is used up at once, such as popcorn: that is no thing that he owns.
std::string Day::belongingsAndFees() const {
    const localworld::Person* me = player();
    if (!me) return "";
    const auto paid = world_->store().rows(
        "SELECT SUM(coinsOut), SUM(gemsOut) FROM books WHERE player = ? AND why = 'fees'", {me->id()});
    return belongingsOf(*world_, me->account, me->account.coins + paid[0][0].number(), paid[0][1].number());
}

// Who he is, and what the program shows him of his coins, gems and what he can throw.
static std::string shownPurse() {
    const zantalia::Shell* shell = zantalia::ShellSingleton::shell();
    if (!shell || !shell->getMe()) return "";
    std::ostringstream text;
    text << shell->getUserId() << " " << shell->getMe()->money.to64() << " " << shell->getMe()->getGems();
    for (const Ref<zantalia::ActionItem>& item : zantalia::ActionItemCache::cachedItems()) {
        if (item->hasFiniteQuantity()) text << " " << item->getItemID() << " " << item->getCount();
    }
    return text.str();
}

// The purse that a program shows, held against the world's books.
std::string Day::purse(const std::string& shown) const {
    std::istringstream text(shown);
    std::int64_t user = 0, coins = 0, gems = 0;
    text >> user >> coins >> gems;
    const localworld::Account* account = user ? world_->account(int(user)) : nullptr;
    if (!account) return "nobody is there";
    std::ostringstream wrong;
    const auto compare = [&wrong](const std::string& what, std::int64_t seen, std::int64_t real) {
        if (seen != real) wrong << seen << " " << what << " in place of " << real << "; ";
    };
    compare("coins", coins, account->coins);
    compare("gems", gems, account->gems);
    std::map<int, int> things;
    for (const localworld::Owned& thing : world_->accounts().owned(account->id)) things[thing.item->id] += thing.count;
    // Presents are his at once, and are shown when he has read their letter.
    for (int id = 0, count = 0; text >> id >> count;) {
        if (count > things[id]) compare("of thing " + std::to_string(id), count, things[id]);
    }
    return wrong.str().empty() ? "as the world says" : wrong.str();
}

std::string Day::known(const std::string& question, const std::string& shown, const Told& of) const {
    if (!world_) return question == "told" ? "" : "The world is gone";
    if (question == "view") {
        const std::string real = realView(*world_, of.player(), shown);
        // Of several devices of one player, one is in the world.
        const bool fElsewhere = shown.empty() && std::ranges::count(toldByAll(), of.player(), &Told::player) > 1;
        return shown == real || fElsewhere ? "as the world says" : shown + "\nin place of\n" + real;
    }
    return question == "told" ? of.text(*world_) : question == "purse" ? purse(shown) : players(of);
}

std::string Day::ask(const std::string& question) const {
    const std::string shown = question == "purse" ? shownPurse() : question == "view" ? shownView() : "";
    return settings_.world ? settings_.world->ask(question, shown) : known(question, shown, told_);
}

void Day::tellPicture(const std::string& file) {
    const zantalia::Shell* shell = zantalia::ShellSingleton::shell();
    const std::string name = shell && shell->getMe() ? shell->getMe()->getName() : "";
    const std::string line = Told::seen(file, wordsInFront(*stage_), name);
    if (settings_.world) {
        settings_.world->ask("seen", line);
    } else {
        told_.add(line);
    }
}

const Told& Day::toldBy(const std::string& companion) const {
    return companion.empty() ? told_ : companions_.at(companion)->told;
}

std::vector<const Told*> Day::toldByAll() const {
    std::vector<const Told*> all{&told_};
    for (const auto& [name, companion] : companions_) all.push_back(&companion->told);
    return all;
}

Others& Day::others() {
    if (!others_) others_ = std::make_unique<Others>(world_, told_);
    return *others_;
}

std::string Day::told(const std::string& companion) const { return toldBy(companion).text(*world_); }

std::string Day::remembered() const {
    std::istringstream told(this->told());
    std::multiset<std::string> lines;
    for (std::string line; std::getline(told, line);) {
        if (line.starts_with("+ ") || line.starts_with("- ") || line.starts_with("~ ")) lines.insert(line);
    }
    std::string text = belongings() + "\n";
    for (const std::string& line : lines) text += line + "\n";
    return text;
}

std::string Day::players(const Told& of) const {
    const localworld::Person* person = world_->person(of.player());
    if (!person) return "";
    std::ostringstream text;
    text << belongingsOf(*world_, person->account, person->account.coins) << comparedWithYesterday(person->account);
    const localworld::Spot spot = person->at();
    text << (person->isMoving() ? ", walks at " : ", stands at ") << std::lround(spot.x / 100) << ","
         << std::lround(spot.y / 100);
    if (const localworld::Room* room = person->room()) {
        text << " in " << room->path();
        for (int user : room->slots()) text << (user == person->id() ? ", sits" : "");
    }
    text << (person->isAway() ? ", away\n" : "\n");
    return text.str();
}

void Day::report(const std::string& name) const {
    for (const auto& [who, companion] : companions_) companion->report(name);
    savePng(screen_->picture(), "out/evening/" + name + ".png");
    std::ofstream("out/evening/" + name + ".txt")
        << ask("players") << ask("purse") << "\n"
        << ask("view") << "\n\n"
        << Inspector::text("messages") << Inspector::text("tree");
}
