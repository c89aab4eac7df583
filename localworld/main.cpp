#include <fcntl.h>
#include <sys/file.h>
#include <sys/resource.h>
#include <unistd.h>

#include <cerrno>
#include <csignal>
#include <cstdio>
#include <cstring>
#include <ctime>
#include <filesystem>
#include <optional>
#include <stdexcept>

#include "client/boot/Version.h"
#include "localworld/Accounts.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "localworld/answers/Closed.h"
#include "runtime/Crash.h"
#include "runtime/Files.h"
#include "runtime/Loop.h"
#include "runtime/Network.h"
#include "runtime/Timer.h"

namespace {

constexpr const char* kHelp =
    R"(The servers of Zantalia in one small program, for trying, building and testing. It listens on this machine only,
unless it is told otherwise.

  --data=FOLDER     where players are kept (localworld.db). If a world has them already, it only tells where that is
  --port=8090       of the web server; the game server has the next one. Unless it is given, another one will do
  --dazmora         the sister world, with players of its own and port 8092
  --developer       obeys commands in the chat, which README.md lists
  --web             others of the same network may play, too, in a browser: at /play/
  --page=FOLDER     the program that they get there; build/web/page
  --guests          newcomers are guests, who must save their character before they can talk
  --until-free=FILE ends when nobody holds the lock of that file any more
)";

// Looks again and again whether a program still holds the lock.
class Watch : public runtime::Shared {
public:
    explicit Watch(const std::string& file) : file_(open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600)) {
        timer_ = runtime::make<runtime::Timer>(5000, 0, runtime::Listener(this, &Watch::look));
        timer_->start();
    }
    ~Watch() override { close(file_); }

private:
    void look() {
        if (flock(file_, LOCK_EX | LOCK_NB) == 0) runtime::Loop::get().quit();
    }

    int file_;
    runtime::Ref<runtime::Timer> timer_;
};

// One world has the players of a folder: two would each overwrite what the other knows of them. It locks the first byte
// of a file there, and the one at the number of its port while others may join it: beyond all ports, if that is open to
// the network.
class Claim {
public:
    struct Other {
        int port;
        bool fWeb;
    };
    explicit Claim(const std::string& file) : file_(open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600)) {
        if (file_ < 0) throw std::runtime_error("Can't write " + file + ": " + std::strerror(errno));
    }
    ~Claim() { close(file_); }
    Claim(const Claim&) = delete;

    // The world that has them already, or none: they are this one's now.
    std::optional<Other> other() const {
        constexpr int kMoment = 10'000;
        while (!set(F_WRLCK, 0)) {
            if (const auto open = openOne()) return open;
            usleep(kMoment);  // it begins, or ends
        }
        return std::nullopt;
    }
    std::optional<Other> openOne() const {
        struct flock other = {.l_type = F_WRLCK, .l_whence = SEEK_SET, .l_start = 1};
        if (fcntl(file_, F_GETLK, &other) != 0 || other.l_type == F_UNLCK) return std::nullopt;
        return Other{int(other.l_start % kAllPorts), other.l_start > kAllPorts};
    }
    void mayJoin(const Other& world, bool fMay) const {
        set(fMay ? F_WRLCK : F_UNLCK, world.port + (world.fWeb ? kAllPorts : 0));
    }

private:
    static constexpr int kAllPorts = 1 << 16;

    bool set(short type, int byte) const {
        struct flock lock = {.l_type = type, .l_whence = SEEK_SET, .l_start = byte, .l_len = 1};
        if (fcntl(file_, F_SETLK, &lock) == 0) return true;
        if (errno == EAGAIN || errno == EACCES) return false;
        throw std::runtime_error(std::string("Can't lock the players' folder: ") + std::strerror(errno));
    }

    int file_;
};

// The usual port, or the next that is free: programs keep files by their address, so it should rarely change.
void serve(localworld::World& world, int port) {
    constexpr int kTries = 100, kStep = 4;  // the sister world has the two between
    for (int i = 1;; ++i, port += kStep) {
        try {
            return world.serve(runtime::Reach::Network, port, port + 1);
        } catch (const std::runtime_error&) {
            if (i == kTries) throw;
        }
    }
}

// Everybody who is here keeps two connections open, and most systems begin with room for a thousand.
void openAsManyAsMayBe() {
    rlimit files{};
    if (getrlimit(RLIMIT_NOFILE, &files) != 0) return;
    files.rlim_cur = files.rlim_max;
    (void)setrlimit(RLIMIT_NOFILE, &files);
}

// A line of the log, which ./run keeps.
void note(const std::string& text) {
    const std::time_t now = std::time(nullptr);
    char time[32];
    std::strftime(time, sizeof(time), "%Y-%m-%d %H:%M:%S", std::localtime(&now));
    std::fprintf(stderr, "%s %s\n", time, text.c_str());
}

int run(int argc, char** argv) {
    std::string folder = runtime::Files::folder();
    std::string lock, page = runtime::Files::shippedFolder() + "/../build/web/page";
    int port = -1;
    bool fGuests = false, fDazmora = false, fDeveloper = false, fWeb = false;
    for (int i = 1; i < argc; ++i) {
        const std::string argument = argv[i];
        if (argument.starts_with("--data=")) {
            folder = argument.substr(7);
        } else if (argument.starts_with("--port=")) {
            port = std::atoi(argument.c_str() + 7);
        } else if (argument == "--dazmora") {
            fDazmora = true;
        } else if (argument == "--developer") {
            fDeveloper = true;
        } else if (argument == "--web") {
            fWeb = true;
        } else if (argument.starts_with("--page=")) {
            page = argument.substr(7);
        } else if (argument == "--guests") {
            fGuests = true;
        } else if (argument.starts_with("--until-free=")) {
            lock = argument.substr(13);
        } else {
            std::fputs(kHelp, argument == "--help" ? stdout : stderr);
            return argument == "--help" ? 0 : 2;
        }
    }
    runtime::tellCrashes(std::string("commit ") + zantalia::Version::commit());
    const std::string sister = folder + (fDazmora ? "" : "/dazmora");
    if (fDazmora) folder += "/dazmora";
    openAsManyAsMayBe();
    std::filesystem::create_directories(folder);
    const auto address = [](int at) { return "http://127.0.0.1:" + std::to_string(at) + "/"; };
    const auto tell = [&](int at) {
        std::puts(address(at).c_str());
        std::fflush(stdout);
    };
    constexpr const char* kLock = "/localworld.lock";
    const Claim claim(folder + kLock);
    if (const auto other = claim.other()) {
        if (fWeb && !other->fWeb) {
            throw std::runtime_error(
                "The world at " + address(other->port) +
                " runs already, for this computer only. It ends with the last program that plays "
                "there; then start this again");
        }
        tell(other->port);
        return 0;
    }
    const std::string content = runtime::Files::shippedFolder() + "/../content";
    const std::string players = folder + "/localworld.db";
    using localworld::World;
    runtime::Ref<World> world;
    const auto open = [&] {
        auto opened = runtime::make<World>(content, players, fDazmora ? World::Town::Dazmora : World::Town::Zantalia);
        opened->fDeveloper = fDeveloper;
        opened->fWeb = fWeb;
        opened->pageFolder = page;
        opened->sisterPort = [file = sister + kLock, fWeb] {
            const auto other = std::filesystem::exists(file) ? Claim(file).openOne() : std::nullopt;
            return other && (other->fWeb || !fWeb) ? other->port : 0;
        };
        opened->accounts().fGuestsMustBeSaved = fGuests;
        if (port < 0) {
            serve(*opened, fDazmora ? World::kDazmoraPort : World::kWebPort);
        } else {
            opened->serve(runtime::Reach::Network, port, port ? port + 1 : 0);
        }
        note("The world begins at " + address(opened->webPort()) + ", with the players in " + folder +
             ", from commit " + zantalia::Version::commit());
        world = opened;
    };
    // Without its players the world would know nobody, and all would begin anew. Until it can open them, whoever asks
    // where it is reads why, and each "Try again" tries it.
    runtime::Ref<runtime::Server> door;
    const auto answer = [&](const runtime::HttpQuery& query, const runtime::HttpAnswer& reply) {
        try {
            if (!world) open();
        } catch (const localworld::Store::Error& error) {
            return reply(localworld::closed(localworld::Texts(content, ""), players, error));
        }
        reply(world->answer(query));
    };
    try {
        open();
    } catch (const localworld::Store::Error&) {
        if (port > 0) throw;  // who names it expects the world there
        door = runtime::Server::http(runtime::Reach::Network, "127.0.0.1", 0, answer);
    }
    const Claim::Other toAsk{door ? door->port() : world->webPort(), fWeb && !door};
    claim.mayJoin(toAsk, true);
    tell(toAsk.port);
    runtime::Ref<Watch> watch;
    if (!lock.empty()) watch = runtime::make<Watch>(lock);
    for (int signal : {SIGINT, SIGTERM, SIGHUP}) std::signal(signal, [](int) { runtime::Loop::get().quit(); });
    const int status = runtime::Loop::get().run();
    claim.mayJoin(toAsk, false);
    if (world) {
        world->end();
        note("The world ends");
    }
    return status;
}

}  // namespace

int main(int argc, char** argv) {
    try {
        return run(argc, argv);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
