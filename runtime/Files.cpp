/*
 * Reads, writes and lists files below two base folders, the program's own and the shipped one.
 * Relative paths pass through staysInside before they are joined to a base; readAnywhere takes a
 * path as it is. write puts the bytes into a temporary file and renames it, so a reader finds the
 * old content or the new, not a half. Failures come back as empty values, false or 0.
 */
#include "runtime/Files.h"

#include <dirent.h>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>

#include "runtime/Log.h"

namespace runtime {
namespace {

constexpr std::string_view kUnfinished = ".new";

struct Places {
    std::string own, shipped;
};
Places& places() {
    static Places places;
    return places;
}

bool fail(std::string_view what, const std::string& path) {
    // Saved first, as building the message may change errno.
    int error = errno;
    logWarning("Can't " + std::string(what) + " " + path + ": " + std::strerror(error));
    return false;
}

bool makeFolders(const std::string& path) {
    // Makes each folder above the last part, but not that part: "/a/b/c.txt" makes "/a" and
    // "/a/b". Starting at 1 skips the leading slash.
    for (std::size_t i = path.find('/', 1); i != path.npos; i = path.find('/', i + 1)) {
        if (mkdir(path.substr(0, i).c_str(), 0755) != 0 && errno != EEXIST) {
            return fail("make the folder", path.substr(0, i));
        }
    }
    return true;
}

bool writeAll(int file, std::string_view bytes) {
    while (!bytes.empty()) {
        // The system may take fewer bytes than given, so the rest is offered again. An interrupted
        // call is repeated.
        ssize_t written = ::write(file, bytes.data(), bytes.size());
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) return false;
        bytes.remove_prefix(std::size_t(written));
    }
    return true;
}

// Whether a path stays below the folder that it starts from.
bool staysInside(std::string_view path) {
    // A zero byte would end the path early for the system calls.
    if (path.empty() || path.front() == '/' || path.find('\0') != path.npos) return false;
    while (!path.empty()) {
        std::size_t end = std::min(path.find('/'), path.size());
        // Only a whole part counts: "a/../b" is refused, "a..b" is not.
        if (path.substr(0, end) == "..") return false;
        path.remove_prefix(std::min(end + 1, path.size()));
    }
    return true;
}

}  // namespace

const std::string& Files::folder() {
    std::string& own = places().own;
    // An empty text means not set yet, so a folder given by setFolder earlier is kept, and
    // ownPlace is asked only without one.
    if (own.empty()) own = ownPlace();
    return own;
}

void Files::setFolder(std::string path) { places().own = std::move(path); }

const std::string& Files::shippedFolder() {
    std::string& shipped = places().shipped;
    if (shipped.empty()) shipped = shippedPlace();
    return shipped;
}

void Files::setShippedFolder(std::string path) { places().shipped = std::move(path); }

std::optional<std::string> Files::fullPath(std::string_view path) {
    if (staysInside(path)) return folder() + "/" + std::string(path);
    logWarning("Refused a path outside of the program's folder: " + std::string(path));
    return {};
}

std::optional<std::string> Files::readAnywhere(const std::string& path) {
    int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return {};
    std::string bytes;
    struct stat status{};
    // The size only saves growing the string; the loop reads to the real end even if the file
    // changes meanwhile.
    if (fstat(file, &status) == 0 && S_ISREG(status.st_mode)) bytes.reserve(std::size_t(status.st_size));
    char buffer[65536];
    ssize_t count;
    while ((count = ::read(file, buffer, sizeof(buffer))) > 0 || (count < 0 && errno == EINTR)) {
        if (count > 0) bytes.append(buffer, std::size_t(count));
    }
    close(file);
    // The loop ends with 0 at the end of the file and below 0 on an error. Part of a file is not
    // returned.
    if (count < 0) return {};
    return bytes;
}

std::optional<std::string> Files::read(std::string_view path) {
    auto full = fullPath(path);
    return full ? readAnywhere(*full) : std::nullopt;
}

std::optional<std::string> Files::fullShippedPath(std::string_view path) {
    if (!staysInside(path)) return {};
    return shippedFolder() + "/" + std::string(path);
}

std::optional<std::string> Files::readShipped(std::string_view path) {
    auto full = fullShippedPath(path);
    return full ? readAnywhere(*full) : std::nullopt;
}

bool Files::write(std::string_view path, std::string_view bytes, Access access, Care care) {
    auto full = fullPath(path);
    if (!full || !makeFolders(*full)) return false;
    // The process number keeps two programs that write the same file apart.
    std::string unfinished = *full + "." + std::to_string(getpid()) + std::string(kUnfinished);
    // A file left by an earlier process with the same number would make O_EXCL fail.
    unlink(unfinished.c_str());
    int file =
        open(unfinished.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, access == Access::Private ? 0600 : 0644);
    if (file < 0) return fail("write", *full);
    // With more care than Little the bytes reach the disk before the rename, so the name doesn't
    // lead to content that a power cut lost.
    bool fDone = writeAll(file, bytes) && (care == Care::Little || fsync(file) == 0);
    // close stands first so that it also runs after a failed write; its own error counts as well.
    fDone = close(file) == 0 && fDone;
    if (!fDone || rename(unfinished.c_str(), full->c_str()) != 0) {
        // Logged before unlink, which could overwrite errno.
        fail("write", *full);
        unlink(unfinished.c_str());
        return false;
    }
    return true;
}

bool Files::remove(std::string_view path) {
    auto full = fullPath(path);
    return full && unlink(full->c_str()) == 0;
}

bool Files::exists(std::string_view path) {
    auto full = fullPath(path);
    return full && access(full->c_str(), F_OK) == 0;
}

std::uint64_t Files::size(std::string_view path) {
    auto full = fullPath(path);
    struct stat status{};
    // A missing file and an empty one both give 0.
    return full && stat(full->c_str(), &status) == 0 ? std::uint64_t(status.st_size) : 0;
}

void Files::touch(std::string_view path) {
    // Null times mean now. This moves the modification time, which list reports as `used`.
    if (auto full = fullPath(path)) utimensat(AT_FDCWD, full->c_str(), nullptr, 0);
}

std::vector<Files::Entry> Files::list(std::string_view path) {
    std::vector<Entry> entries;
    auto full = fullPath(path);
    DIR* folder = full ? opendir(full->c_str()) : nullptr;
    if (!folder) return entries;
    while (const dirent* entry = readdir(folder)) {
        std::string name = entry->d_name;
        struct stat status{};
        // Leaves out folders, "." and ".." among them. Links are followed, so one to a regular
        // file is listed.
        if (fstatat(dirfd(folder), entry->d_name, &status, 0) != 0 || !S_ISREG(status.st_mode)) continue;
        // Another write may still be busy with these.
        if (name.ends_with(kUnfinished)) continue;
        // In milliseconds: 5 s and 250000000 ns become 5250.
        std::int64_t used = status.st_mtim.tv_sec * 1000 + status.st_mtim.tv_nsec / 1000000;
        entries.push_back({std::move(name), std::uint64_t(status.st_size), used});
    }
    closedir(folder);
    return entries;
}

}  // namespace runtime
