#include <fcntl.h>
#include <sys/file.h>
#include <sys/resource.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <cstring>
#include <filesystem>

#include "localworld/Accounts.h"
#include "localworld/World.h"
#include "runtime/Files.h"
#include "runtime/Loop.h"
#include "runtime/Network.h"
#include "runtime/Timer.h"

namespace {

constexpr const char* kHelp =
    R"(The servers of Zantalia in one small program, for trying, building and testing. It listens on this machine only.

  --data=FOLDER     where players are kept (localworld.db)
  --port=8090       of the web server; the game server has the next one
  --dazmora         the sister world, with players of its own and port 8092
  --developer       obeys commands in the chat: /resident DAYS, /club DAYS, /experience POINTS, /key KIND, /drop,
                    /vptest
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

// Everybody who is here keeps two connections open, and most systems begin with room for a thousand.
void openAsManyAsMayBe() {
    rlimit files{};
    if (getrlimit(RLIMIT_NOFILE, &files) != 0) return;
    files.rlim_cur = files.rlim_max;
    (void)setrlimit(RLIMIT_NOFILE, &files);
}

int serve(int argc, char** argv) {
    std::string folder = runtime::Files::folder();
    std::string lock;
    int port = -1;
    bool fGuests = false, fDazmora = false, fDeveloper = false;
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
        } else if (argument == "--guests") {
            fGuests = true;
        } else if (argument.starts_with("--until-free=")) {
            lock = argument.substr(13);
        } else {
            std::fputs(kHelp, argument == "--help" ? stdout : stderr);
            return argument == "--help" ? 0 : 2;
        }
    }
    if (port < 0) port = fDazmora ? localworld::World::kDazmoraPort : localworld::World::kWebPort;
    if (fDazmora) folder += "/dazmora";
    openAsManyAsMayBe();
    std::filesystem::create_directories(folder);
    const std::string content = runtime::Files::shippedFolder() + "/../content";
    using Town = localworld::World::Town;
    auto world =
        runtime::make<localworld::World>(content, folder + "/localworld.db", fDazmora ? Town::Dazmora : Town::Zantalia);
    world->fDeveloper = fDeveloper;
    world->accounts().fGuestsMustBeSaved = fGuests;
    world->serve(runtime::Reach::Network, port, port ? port + 1 : 0);
    std::printf("http://127.0.0.1:%d/\n", world->webPort());
    std::fflush(stdout);
    runtime::Ref<Watch> watch;
    if (!lock.empty()) watch = runtime::make<Watch>(lock);
    for (int signal : {SIGINT, SIGTERM, SIGHUP}) std::signal(signal, [](int) { runtime::Loop::get().quit(); });
    const int status = runtime::Loop::get().run();
    world->end();
    return status;
}

}  // namespace

int main(int argc, char** argv) {
    try {
        return serve(argc, argv);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
