/*
 * Hands a request to ask, or to the chooser set in its place, and turns a path into the name and
 * bytes that the callback gets.
 */
#include "runtime/FileChooser.h"

#include "runtime/Files.h"
#include "runtime/Loop.h"

namespace runtime {

static std::function<std::string()>& chooserForTests() {
    static std::function<std::string()> chooser;
    return chooser;
}

void giveChosen(const std::string& path, const Callback<void(const ChosenFile*)>& done) {
    auto bytes = path.empty() ? std::nullopt : Files::readAnywhere(path);
    if (!bytes) return done(nullptr);
    // Without a slash, rfind gives npos, and adding 1 wraps to 0: the whole path is the name.
    ChosenFile file{path.substr(path.rfind('/') + 1), std::move(*bytes)};
    done(&file);
}

void FileChooser::open(const std::string& description, const std::vector<std::string>& patterns,
                       Callback<void(const ChosenFile*)> done) {
    if (!chooserForTests()) return ask(description, patterns, std::move(done));
    // Posted so that the callback runs in a later turn, not inside open.
    Loop::get().post([done] { giveChosen(chooserForTests()(), done); });
}

void FileChooser::setChooser(std::function<std::string()> chooser) { chooserForTests() = std::move(chooser); }

}  // namespace runtime
