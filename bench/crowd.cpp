// How much work 200 players in one room are for the local world: starts one, lets the players come in, walk and chat,
// and prints what the world used of a core, and how its memory grew.
//   crowd [PLAYERS] [SECONDS] [ROOM]
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <random>

#include "localworld/Connection.h"
#include "runtime/Clock.h"
#include "runtime/HttpRequest.h"
#include "runtime/Json.h"
#include "runtime/Loop.h"
#include "runtime/TextSocket.h"

using namespace runtime;
using zantalia::Message;
using zantalia::MsgTag;
using zantalia::Tag;

namespace {

std::minstd_rand dice{7};
long heardFrames = 0;
std::string roomName = "arcadia-boardwalk-exterior";

double between(double least, double most) { return std::uniform_real_distribution<double>(least, most)(dice); }

class Player : public Shared {
public:
    Player(std::string address, int port, int number) : port_(port), number_(number) {
        request_ = make<HttpRequest>(address + "guestdevicelogin", HttpMethod::Post);
        request_->setVariables({{"machine-id", "crowd" + std::to_string(number)}, {"userid", "0"}, {"gender", "m"}});
        request_->listen("complete", this, &Player::onSession);
        request_->start();
    }
    bool isThere() const { return socket_ && socket_->isOpen(); }

private:
    void onSession() {
        session_ = Json::parse(request_->text())["sessionID"].text();
        user_ = int(Json::parse(request_->text())["userID"].integer());
        socket_ = make<TextSocket>();
        socket_->listen("connect", this, &Player::onConnect);
        socket_->listen("data", this, [] { ++heardFrames; });
        socket_->connect("127.0.0.1", port_);
    }
    void onConnect() {
        const zantalia::Handshake hello{
            .program = zantalia::Long::fromInt(number_),
            .session = session_,
            .wish = {.type = "town", .room = roomName}};
        socket_->send(localworld::frameOf(*zantalia::messageWith(MsgTag::kTagMessageInitializeConnection, hello)));
        later(&Player::walk, 2000);
        later(&Player::chat, 10000);
    }
    void later(void (Player::*what)(), double most) {
        Loop::get().callAt(Clock::now() + between(most / 2, most), {this, what});
    }
    void walk() {
        auto walk = Message::makeMessage(MsgTag::kTagMessageMoveRequest);
        auto& to = walk->createChild(Tag::kTagMoving);
        to.addShort(Tag::kTagDestX, int(between(-2000, 2000)));
        to.addShort(Tag::kTagDestY, int(between(120, 1000)));
        to.addShort(Tag::kTagSpeed, 6000);
        socket_->send(localworld::frameOf(*walk));
        later(&Player::walk, 4000);
    }
    void chat() {
        auto line = Message::makeMessage(MsgTag::kTagMessageChat);
        line->addInteger(Tag::kTagUser, user_);
        line->addString(Tag::kTagText, "Does anybody know where the cat sleeps?");
        socket_->send(localworld::frameOf(*line));
        later(&Player::chat, 20000);
    }

    Ref<HttpRequest> request_;
    Ref<TextSocket> socket_;
    std::string session_;
    int port_, number_, user_ = 0;
};

double cpuSeconds(pid_t process) {
    std::ifstream stat("/proc/" + std::to_string(process) + "/stat");
    std::string word;
    double ticks = 0;
    for (int i = 1; i <= 15 && stat >> word; ++i) {
        if (i >= 14) ticks += std::atof(word.c_str());
    }
    return ticks / double(sysconf(_SC_CLK_TCK));
}

long megabytes(pid_t process) {
    std::ifstream sizes("/proc/" + std::to_string(process) + "/statm");
    long all = 0, resident = 0;
    sizes >> all >> resident;
    return resident * sysconf(_SC_PAGESIZE) >> 20;
}

}  // namespace

int main(int argc, char** argv) {
    const int count = argc > 1 ? std::atoi(argv[1]) : 200;
    const double seconds = argc > 2 ? std::atof(argv[2]) : 20;
    if (argc > 3) roomName = argv[3];
    constexpr int kPort = 9490;
    const std::string folder = std::filesystem::temp_directory_path() / "zantalia-crowd";
    std::filesystem::remove_all(folder);
    const std::string program = std::filesystem::path(argv[0]).parent_path() / "localworld";
    int told[2];
    if (pipe(told) != 0) return 1;
    const pid_t world = fork();
    if (world == 0) {
        dup2(told[1], STDOUT_FILENO);
        const std::string data = "--data=" + folder, port = "--port=" + std::to_string(kPort);
        execl(program.c_str(), "localworld", data.c_str(), port.c_str(), nullptr);
        _exit(1);
    }
    close(told[1]);
    char address[64] = {};  // it says it once it listens
    if (read(told[0], address, sizeof(address) - 1) <= 0) return 1;

    std::vector<Ref<Player>> players;
    for (int i = 0; i < count; ++i) {
        players.push_back(make<Player>("http://127.0.0.1:" + std::to_string(kPort) + "/", kPort + 1, i));
    }
    const auto fThere = [](const Ref<Player>& player) { return player->isThere(); };
    const double begun = Clock::now();
    Loop::get().runUntil([&] { return Clock::now() - begun > 5000 && std::ranges::all_of(players, fThere); }, 60);
    const double before = cpuSeconds(world), from = Clock::now();
    const long framesBefore = heardFrames, memoryBefore = megabytes(world);
    Loop::get().runUntil([&] { return Clock::now() - from > seconds * 1000; }, seconds + 30);
    const double used = (cpuSeconds(world) - before) / ((Clock::now() - from) / 1000);
    const auto there = std::ranges::count_if(players, fThere);
    std::printf("%d players, %.0f messages a second to them, the world uses %.0f %% of a core, %ld MB after %ld MB\n",
                int(there), double(heardFrames - framesBefore) / seconds, used * 100, megabytes(world), memoryBefore);
    players.clear();
    kill(world, SIGTERM);
    std::filesystem::remove_all(folder);
    return there == count ? 0 : 1;
}
