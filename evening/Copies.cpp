#include "evening/Copies.h"

#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>

#include "evening/apart.h"
#include "runtime/Files.h"
#include "runtime/painter/Workers.h"

static constexpr std::size_t kSideBySide = 4;
static constexpr unsigned kHangs = 300;  // seconds of work
static constexpr const char* kEnding = "ending.txt";
static constexpr const char* kAnything = "anything";

Copies::Copies(Day& day, std::string folder, std::string script, int every, std::string trouble)
    : day_(day), folder_(std::move(folder)), script_(std::move(script)), trouble_(std::move(trouble)), every_(every) {}

bool Copies::begin(const std::string& what) {
    if (isCopy() || ++times_ % every_) return false;
    if (running_.size() == kSideBySide) waitForOne();
    std::fflush(nullptr);
    int moved[2];
    const pid_t child = pipe(moved) == 0 ? fork() : -1;
    if (child < 0) {
        std::perror("A running program can't be copied here");
        std::_Exit(1);
    }
    if (child == 0) {
        endIfHanging(kHangs);
        number_ = times_;
        what_ = what;
        day_.moveTo(folderOf(number_));
        close(moved[1]);
    } else {
        char end;
        close(moved[1]);
        (void)!read(moved[0], &end, 1);  // the files stay as they are until he has copied them
        running_[child] = times_;
        ++copies_;
    }
    close(moved[0]);
    return child == 0;
}

void Copies::complain(const std::string& fault) {
    const bool fOnce = !std::exchange(fComplained_, true);
    const std::string name =
        std::filesystem::path(script_).stem().string() + "-copy-" + std::to_string(number_) + (fOnce ? "" : "-end");
    std::fprintf(stderr, "%s %d, %s: %s (out/evening/%s.png)\n", trouble_.c_str(), number_, what_.c_str(),
                 fault.c_str(), name.c_str());
    day_.report(name);
}

void Copies::end(const std::string& fault, const std::string& ending) {
    if (fault.empty()) {
        runtime::Files::write(kEnding, ending);
    } else {
        complain(fault);
    }
    std::fflush(nullptr);
    std::_Exit(fComplained_ ? 1 : 0);
}

void Copies::endAnyhow() {
    runtime::Files::write(kEnding, kAnything);
    std::fflush(nullptr);
    std::_Exit(fComplained_ ? 1 : 0);
}

bool Copies::allEndAs(const std::string& ending) {
    while (!running_.empty()) waitForOne();
    std::printf("%s: %d of %d times played on %s\n", script_.c_str(), copies_, times_, trouble_.c_str());
    for (const auto& [copy, other] : endings_) {
        if (other == ending || other == kAnything) continue;
        std::fprintf(stderr, "%s ends with\n%s\nbut %s %d with\n%s\n", script_.c_str(), ending.c_str(),
                     trouble_.c_str(), copy, other.c_str());
        fGood_ = false;
    }
    return fGood_;
}

void Copies::waitForOne() {
    int status = 0;
    const pid_t child = wait(&status);
    const int copy = running_[child];
    running_.erase(child);
    const std::string file = folderOf(copy) + "/" + kEnding;
    if (const auto ending = runtime::Files::readAnywhere(file)) endings_[copy] = *ending;
    if (WIFSIGNALED(status)) std::fprintf(stderr, "%s %d: %s\n", trouble_.c_str(), copy, strsignal(WTERMSIG(status)));
    if (status) fGood_ = false;
    std::filesystem::remove_all(folderOf(copy));
}
