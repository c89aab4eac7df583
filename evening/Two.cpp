#include "evening/Two.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <functional>
#include <sstream>
#include <stdexcept>
#include <tuple>

#include "evening/Eyes.h"
#include "evening/Monkey.h"
#include "evening/apart.h"
#include "localworld/World.h"
#include "runtime/Clock.h"
#include "runtime/Inspector.h"
#include "runtime/Links.h"
#include "runtime/System.h"

using namespace runtime;
using localworld::World;

namespace {

void addHeaders(Note& note, const HttpMessage& message) {
    note.push_back(message.body);
    for (const auto& [name, value] : message.headers) note.insert(note.end(), {name, value});
}

void readHeaders(const Note& note, std::size_t at, HttpMessage& message) {
    message.body = note[at];
    for (++at; at + 1 < note.size(); at += 2) message.headers.emplace_back(note[at], note[at + 1]);
}

// The companion's process: does what the first one's script says. Tells when it was, once he begins his program anew.
std::int64_t playBeside(const std::string& name, const Wire& wire, Day::Settings settings, std::int64_t date) {
    FarWorld world(wire);
    settings.world = &world;
    settings.folder += "/" + name;
    // Each companion has his own luck: they would all be the same person.
    settings.luck += 1 + unsigned(std::distance(settings.companions.begin(), settings.companions.find(name)));
    settings.companions.clear();
    if (const auto phone = settings.phones.find(name); phone != settings.phones.end()) {
        settings.device = "android";
        std::tie(settings.width, settings.height) = phone->second;
        System::setSharpness(1);  // the first one's may be finer
    }
    std::filesystem::create_directories(settings.folder);
    bool fRestarts = false;
    settings.restart = [&fRestarts] { fRestarts = true; };
    Day day(settings, date);
    Onlooker eyes(settings.pictures);
    std::string place, lines;
    std::unique_ptr<Monkey> monkey;
    bool fTurn = false, fBusy = false;

    const auto end = [&] {
        std::string fault = day.end();
        if (fault.empty() && eyes.countFaults() > 0) fault = "What he saw was wrong";
        wire.write({"fault", fault});
        wire.write({"over"});
        std::fflush(nullptr);
        std::_Exit(0);
    };
    const auto awaitTurn = [&](int) {
        if (std::exchange(fTurn, true)) wire.write({"over"});
        for (;;) {
            const Note note = wire.read();
            if (note[0] == "turn") {
                if (std::exchange(place, note[1]) != note[1] && !monkey) eyes.look(day.stage(), place + ", " + name);
                return;
            }
            if (note[0] == "play") {
                lines = note[1];
            } else if (note[0] == "rest") {
                day.rest(std::atof(note[1].c_str()));
            } else if (note[0] == "report") {
                day.report(note[1] + "-" + name);
                wire.write({"over"});
            } else if (note[0] == "text") {
                wire.write({"text", Inspector::text(note[1])});
                wire.write({"over"});
            } else if (note[0] == "improvise") {
                if (!monkey) {
                    monkey = std::make_unique<Monkey>(
                        day.stage(), note[1], std::atoi(note[2].c_str()), unsigned(std::atoll(note[3].c_str())));
                }
                wire.write({"text", monkey->next()});
                wire.write({"over"});
            } else if (note[0] == "end") {
                end();
            } else {
                world.received(note);
            }
        }
    };
    const auto next = [&]() -> std::string {
        const bool fWrong = fRestarts && eyes.countFaults() > 0;
        if (std::exchange(fBusy, !lines.empty())) wire.write({"done", fWrong ? "What he saw was wrong" : ""});
        if (fRestarts) return "";
        return lines.empty() ? "wait 50" : std::exchange(lines, "");
    };
    for (;;) {
        std::string fault = day.improvise(next, awaitTurn);
        if (fRestarts && fault.empty()) break;
        while (fault.ends_with("has no end")) awaitTurn(0);                   // the first one says so himself
        if (fault.starts_with("line:")) fault.erase(0, fault.find(' ') + 1);  // the first one's counts
        // The monkey meant something that has gone since.
        if (monkey && fault.starts_with("nothing that can be tapped")) fault.clear();
        wire.write({"done", fault});
        fBusy = false;
    }
    const std::int64_t now = Clock::date();
    day.end();
    world.hangUp();
    wire.write({"over"});
    return now;
}

}  // namespace

std::set<std::string> companionsIn(const std::string& script) {
    std::set<std::string> names;
    const std::function<void(const std::string&)> read = [&](const std::string& played) {
        std::istringstream lines(Script::readPlayed(played, script).value_or(""));
        for (std::string verb, name, rest; lines >> verb; std::getline(lines, rest)) {
            if (verb == "play" && lines >> name) read(name);
            // Who only says messages has no program (Others.h).
            if (verb == "with" && lines >> name >> verb && name.ends_with(':') && verb != "say")
                names.insert(name.substr(0, name.size() - 1));
        }
    };
    read(script);
    return names;
}

std::vector<Ref<Server>> FarWorld::serve() {
    const auto answer = [this](const HttpQuery& query, const HttpAnswer& reply) {
        Note page{"page", query.method == HttpMethod::Get ? "GET" : "POST", query.url};
        addHeaders(page, query);
        wire_.write(page);
        const Note answered = wire_.read();
        HttpReply result;
        result.status = std::atoi(answered[1].c_str());
        result.error = answered[2];
        result.delay = std::atof(answered[3].c_str());
        readHeaders(answered, 4, result);
        reply(std::move(result));
    };
    return {Server::text(Reach::Here, "127.0.0.1", World::kGamePort, [this](const auto& peer) { meet(peer); }),
            Server::http(Reach::Here, "127.0.0.1", World::kWebPort, answer)};
}

void FarWorld::meet(const Ref<TextPeer>& peer) {
    const std::string number = std::to_string(++last_);
    peers_[number] = peer;
    wire_.write({"open", number});
    peer->addEventListener(
        "data", {peer.get(), [this, number](DataEvent& event) { wire_.write({"frame", number, event.text()}); }});
    peer->addEventListener("close", {peer.get(), [this, number](Event&) {
                                         wire_.write({"close", number});
                                         peers_.erase(number);
                                     }});
}

void FarWorld::received(const Note& note) {
    const auto found = peers_.find(note[1]);
    if (found == peers_.end()) return;
    if (note[0] == "frame") return found->second->send(note[2]);
    const Ref<TextPeer> peer = found->second;
    peers_.erase(found);
    peer->close();
}

void FarWorld::hangUp() {
    for (const auto& [number, peer] : peers_) wire_.write({"close", number});
}

std::string FarWorld::ask(const std::string& question, const std::string& shown) const {
    wire_.write({"ask", question, shown});
    return wire_.read()[1];
}

// What the world says on one of his connections.
class Companion::Line : public TextLink {
public:
    Line(std::string number, std::shared_ptr<std::vector<Note>> waiting)
        : number_(std::move(number)), waiting_(std::move(waiting)) {}
    ~Line() override { waiting_->push_back({"close", number_}); }
    void send(std::string text) override { waiting_->push_back({"frame", number_, std::move(text)}); }

private:
    const std::string number_;
    const std::shared_ptr<std::vector<Note>> waiting_;
};

Companion::Companion(const std::string& name, const Day::Settings& settings, std::int64_t date, Answer answer)
    : name_(name), answer_(std::move(answer)) {
    wire_ = std::make_unique<Wire>(beside([&](int line) {
        const Wire wire(line);
        // Without a date the companion has gone, or the first process has said what went wrong, or will.
        for (std::int64_t now = date; now > 0;)
            now = std::atoll(apart([&] { return std::to_string(playBeside(name, wire, settings, now)); }).c_str());
    }));
}

void Companion::play(const std::string& line, Script::Done done) {
    done_ = std::move(done);
    waiting_->push_back({"play", line});
}

std::string Companion::text(const std::string& name) {
    tell({"text", name});
    return text_;
}

std::string Companion::improvise(const std::string& first, int steps, unsigned seed) {
    tell({"improvise", first, std::to_string(steps), std::to_string(seed)});
    return text_;
}

std::string Companion::end() {
    tell({"end"});
    return fault_;
}

void Companion::tell(const Note& note) {
    for (const Note& each : std::exchange(*waiting_, {})) wire_->write(each);
    wire_->write(note);
    for (Note heard = wire_->read(); heard[0] != "over"; heard = wire_->read()) hear(heard);
}

void Companion::hear(const Note& note) {
    const std::string& kind = note[0];
    if (kind == "ask") {
        if (note[1] == "seen") told.add(note[2]);
        if (note[1] == "offline") told.leaveNetwork(std::atof(note[2].c_str()));
        wire_->write({"answer", answer_(note[1], note[2], told)});
    } else if (kind == "page") {
        HttpQuery query;
        query.method = note[1] == "GET" ? HttpMethod::Get : HttpMethod::Post;
        query.url = note[2];
        readHeaders(note, 3, query);
        const HttpService* service = httpServiceHere("http://" + name_ + ":" + std::to_string(World::kWebPort));
        HttpReply reply(503, "");
        if (service) (*service)(query, [&reply](HttpReply answered) { reply = std::move(answered); });
        Note answer{"answer", std::to_string(reply.status), reply.error, std::to_string(reply.delay)};
        addHeaders(answer, reply);
        wire_->write(answer);
    } else if (kind == "open") {
        const auto open = [&](std::uint64_t end) {
            lines_[note[1]] = end;
            return std::make_unique<Line>(note[1], waiting_);
        };
        const Ref<TextPeer> peer = make<TextPeer>(open);
        if (const TextService* service = textServiceHere(name_, World::kGamePort)) (*service)(peer);
    } else if (kind == "frame") {
        if (LinkEnd* line = LinkEnd::find(lines_[note[1]])) line->received(note[2]);
    } else if (kind == "close") {
        if (LinkEnd* line = LinkEnd::find(lines_[note[1]])) line->closed();
        lines_.erase(note[1]);
    } else if (kind == "done") {
        std::exchange(done_, {})(note[1]);
    } else if (kind == "fault") {
        fault_ = note[1];
    } else if (kind == "text") {
        text_ = note[1];
    }
}
