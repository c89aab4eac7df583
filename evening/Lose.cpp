#include "evening/Lose.h"

#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <map>

#include "client/core/localization/LString.h"
#include "client/protocol/ServerRequest.h"
#include "runtime/Files.h"
#include "runtime/Inspector.h"
#include "runtime/Loop.h"
#include "runtime/player/Workers.h"

namespace {

constexpr std::size_t kSideBySide = 4;
constexpr unsigned kHangs = 300;  // seconds of real time
constexpr const char* kEnding = "ending.txt";
constexpr const char* kTold = "told";  // that he must look whether what he did has worked
constexpr const char* kTellings[] = {"wait.lost", "paymentchoice.checkout_error.unknown", "slotmachine.noanswer",
                                     "upload.error_generic", "store.buy_error.message_bad_connection"};

class Losses {
public:
    Losses(Day& day, std::string folder, std::string script, int every, bool fDeeds)
        : day_(day), folder_(std::move(folder)), script_(std::move(script)), every_(every) {
        if (fDeeds) {
            day.losesAnswer = [this](const std::string& deed) { return isLost(deed); };
        } else {
            zantalia::beforeQuestion = [this](const std::string& type) { onQuestion(type); };
        }
    }
    ~Losses() { zantalia::beforeQuestion = nullptr; }

    bool isCopy() const { return copy_ > 0; }
    // Of a copy of the process.
    [[noreturn]] void end(const std::string& fault) {
        const std::string name = std::filesystem::path(script_).stem().string() + "-lost-" + std::to_string(copy_);
        const std::string tree = runtime::Inspector::text("tree");
        const auto isTold = [&tree](const char* key) {
            const std::string words = zantalia::LS(key).toString();
            return tree.find(words.substr(0, words.find('.'))) != std::string::npos;
        };
        if (fault.empty()) {
            runtime::Files::write(kEnding, day_.belongings());
        } else if (std::ranges::any_of(kTellings, isTold)) {
            runtime::Files::write(kEnding, kTold);
            std::_Exit(0);
        } else {
            std::fprintf(stderr, "%s, without the answer to %d, %s (out/evening/%s.png)\n", fault.c_str(), copy_,
                         what_.c_str(), name.c_str());
            day_.report(name);
        }
        std::fflush(nullptr);
        std::_Exit(fault.empty() ? 0 : 1);
    }
    bool allEndAs(const std::string& ending) {
        while (!running_.empty()) waitForOne();
        std::printf("%s: %d questions, %d without an answer\n", script_.c_str(), asked_, lost_);
        for (const auto& [copy, other] : endings_) {
            if (other == ending || other == kTold) continue;
            std::fprintf(stderr, "%s ends with\n%s\nbut without the answer to question %d with\n%s\n", script_.c_str(),
                         ending.c_str(), copy, other.c_str());
            fGood_ = false;
        }
        return fGood_;
    }

private:
    void onQuestion(const std::string& type) {
        // What was sent before it is heard, and answered.
        if (day_.isConnected(type) && isLost("question"))
            runtime::Loop::get().post([this, type] { day_.breakConnection(type); });
    }
    // True in a copy of the process.
    bool isLost(const std::string& what) {
        if (isCopy() || ++asked_ % every_) return false;
        if (running_.size() == kSideBySide) waitForOne();
        std::fflush(nullptr);
        int moved[2];
        if (pipe(moved) != 0) return false;
        const pid_t child = fork();
        if (child == 0) {
            alarm(kHangs);
            copy_ = asked_;
            what_ = what;
            day_.moveTo(folderOf(copy_));
            close(moved[1]);
        } else {
            char end;
            close(moved[1]);
            (void)!read(moved[0], &end, 1);  // the files stay as they are until he has copied them
            running_[child] = asked_;
            ++lost_;
        }
        close(moved[0]);
        return child == 0;
    }
    void waitForOne() {
        int status = 0;
        const pid_t child = wait(&status);
        const int copy = running_[child];
        running_.erase(child);
        const std::string file = folderOf(copy) + "/" + kEnding;
        if (WIFEXITED(status) && WEXITSTATUS(status) == 0) {
            endings_[copy] = runtime::Files::readAnywhere(file).value_or("");
        } else {
            if (WIFSIGNALED(status)) std::fprintf(stderr, "Question %d: %s\n", copy, strsignal(WTERMSIG(status)));
            fGood_ = false;
        }
        std::filesystem::remove_all(folderOf(copy));
    }
    std::string folderOf(int copy) const { return folder_ + ".lost" + std::to_string(copy); }

    Day& day_;
    const std::string folder_, script_;
    const int every_;
    int asked_ = 0, lost_ = 0;
    int copy_ = 0;      // the question that this process has lost
    std::string what_;  // it was
    std::map<pid_t, int> running_;
    std::map<int, std::string> endings_;
    bool fGood_ = true;
};

}  // namespace

bool playLosing(const Day::Settings& settings, std::int64_t date, const std::string& script, int every, bool fDeeds) {
    runtime::Workers::stayAlone();
    Day day(settings, date);
    Losses losses(day, settings.folder, script, every, fDeeds);
    const std::string fault = day.play(script);
    if (losses.isCopy()) losses.end(fault);
    if (!fault.empty()) std::fprintf(stderr, "%s\n", fault.c_str());
    return losses.allEndAs(day.belongings()) && fault.empty();
}
