#include "runtime/FileChooser.h"

#include <fcntl.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cctype>

#include "runtime/Log.h"
#include "runtime/Timer.h"

namespace runtime {
namespace {

// Runs the desktop's dialog program and looks now and then whether it has said a path.
class DialogProcess : public Shared {
public:
    // The first of the programs that there is.
    DialogProcess(const std::vector<std::vector<std::string>>& programs, Callback<void(const ChosenFile*)> done)
        : done_(std::move(done)), timer_(make<Timer>(50, 0, Listener(this, &DialogProcess::look))) {
        int ends[2];
        if (pipe2(ends, O_CLOEXEC) != 0) return;
        output_ = ends[0];
        fcntl(output_, F_SETFL, O_NONBLOCK);
        posix_spawn_file_actions_t actions;
        posix_spawn_file_actions_init(&actions);
        posix_spawn_file_actions_adddup2(&actions, ends[1], 1);
        for (const auto& program : programs) {
            std::vector<char*> arguments;
            for (const std::string& a : program) arguments.push_back(const_cast<char*>(a.c_str()));
            arguments.push_back(nullptr);
            if (posix_spawnp(&process_, arguments[0], &actions, nullptr, arguments.data(), environ) == 0) break;
            process_ = 0;
        }
        posix_spawn_file_actions_destroy(&actions);
        close(ends[1]);
        if (!process_) logWarning("This desktop has no program to choose a file with");
        timer_->start();
    }

    ~DialogProcess() override {
        if (output_ >= 0) close(output_);
        if (!process_) return;
        kill(process_, SIGTERM);
        waitpid(process_, nullptr, 0);
    }

private:
    void look() {
        char buffer[4096];
        ssize_t count = output_ < 0 ? 0 : read(output_, buffer, sizeof(buffer));
        if (count > 0) path_.append(buffer, std::size_t(count));
        if (count != 0) return;  // more may come
        timer_->stop();
        int status = 1;
        if (process_) waitpid(std::exchange(process_, 0), &status, 0);
        while (path_.ends_with('\n')) path_.pop_back();
        giveChosen(status == 0 ? path_ : "", done_);
        close(std::exchange(output_, -1));
    }

    Callback<void(const ChosenFile*)> done_;
    Ref<Timer> timer_;
    std::string path_;
    pid_t process_ = 0;
    int output_ = -1;
};

}  // namespace

void FileChooser::ask(const std::string& description, const std::vector<std::string>& patterns,
                      Callback<void(const ChosenFile*)> done) {
    std::string joined;
    for (std::string pattern : patterns) {
        joined += (joined.empty() ? "" : " ") + pattern;
        for (char& c : pattern) c = char(std::toupper(static_cast<unsigned char>(c)));
        joined += " " + pattern;  // as cameras name them
    }
    static Ref<DialogProcess> dialog;  // one at a time
    dialog = make<DialogProcess>(
        std::vector<std::vector<std::string>>{
            {"zenity", "--file-selection", "--file-filter=" + description + " | " + joined},
            {"kdialog", "--getopenfilename", ".", description + " (" + joined + ")"},
        },
        std::move(done));
}

}  // namespace runtime
