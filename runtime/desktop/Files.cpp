#include "runtime/Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <filesystem>

namespace runtime {

static std::string environment(const char* name) {
    const char* value = std::getenv(name);
    return value ? value : "";
}

std::string Files::ownPlace() {
    std::string base = environment("XDG_DATA_HOME");
    if (base.empty()) base = environment("HOME") + "/.local/share";
    return base + "/" + program_invocation_short_name;
}

// Beside the program, or above it where it lies in a build folder.
std::string Files::shippedPlace() {
    char path[4096];
    const ssize_t length = readlink("/proc/self/exe", path, sizeof(path));
    std::string at(path, std::size_t(std::max<ssize_t>(length, 0)));
    while (!at.empty()) {
        at.resize(at.rfind('/') == at.npos ? 0 : at.rfind('/'));
        if (access((at + "/data").c_str(), R_OK) == 0) break;
    }
    return at.empty() ? "data" : at + "/data";
}

bool Files::isShared() {
    std::error_code ignored;
    std::filesystem::create_directories(folder(), ignored);
    const int lock = open((folder() + "/lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    const bool fShared = flock(lock, LOCK_EX | LOCK_NB) != 0;
    flock(lock, LOCK_SH);  // until this process is gone
    return fShared;
}

}  // namespace runtime
