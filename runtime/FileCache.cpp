/*
 * Stores each value in a file named by the MD5 of its key, with the MD5 of the content as a seal
 * at its end. size_ follows the bytes without seals through store and remove, and passing the
 * limit makes shrink delete files. fetch touches what it reads, which gives shrink its order of
 * last use.
 */
#include "runtime/FileCache.h"

#include "runtime/Codec.h"
#include "runtime/Files.h"

namespace runtime {

static constexpr std::size_t kSealLength = 32;

// Of what was stored, without the seal.
static std::uint64_t storedSize(std::uint64_t fileSize) {
    // A file shorter than a seal counts as 0 instead of wrapping round to a huge number.
    return fileSize - std::min<std::uint64_t>(fileSize, kSealLength);
}

FileCache::FileCache(std::string folder, std::uint64_t limit, std::uint64_t keep)
    : folder_(std::move(folder)), limit_(limit), keep_(std::min(keep, limit)) {
    // Files from earlier runs count towards the limit.
    for (const Files::Entry& e : Files::list(folder_)) size_ += storedSize(e.size);
}

std::string FileCache::path(std::string_view key) const { return folder_ + "/" + md5(key); }

// Files of the cache are written without care: one that lost its end with the machine's power is not used.
static bool takeSeal(std::string& bytes) {
    if (bytes.size() < kSealLength) return false;
    const std::string seal = bytes.substr(bytes.size() - kSealLength);
    bytes.resize(bytes.size() - kSealLength);
    return md5(bytes) == seal;
}

std::optional<std::string> FileCache::fetch(std::string_view key) {
    std::string file = path(key);
    auto bytes = Files::read(file);
    if (!bytes) return std::nullopt;
    if (!takeSeal(*bytes)) {
        // A broken file goes at once, so its bytes no longer count.
        remove(key);
        return std::nullopt;
    }
    Files::touch(file);
    return bytes;
}

bool FileCache::store(std::string_view key, std::string_view bytes) {
    // Anything above keep_ couldn't survive a shrink. An older value of the key stays in that
    // case.
    if (!fNeeded || bytes.size() > keep_) return false;
    // Takes the old size out of the sum before the new one is added. If the write then fails, the
    // key has no value.
    remove(key);
    const std::string sealed = std::string(bytes) + md5(bytes);
    if (!Files::write(path(key), sealed, Files::Access::Normal, Files::Care::Little)) return false;
    size_ += bytes.size();
    if (size_ > limit_) shrink();
    return true;
}

void FileCache::remove(std::string_view key) {
    std::string file = path(key);
    std::uint64_t size = storedSize(Files::size(file));
    if (Files::remove(file)) size_ -= std::min(size, size_);
}

void FileCache::shrink() {
    std::vector<Files::Entry> entries = Files::list(folder_);
    std::sort(entries.begin(), entries.end(), [](auto& a, auto& b) { return a.used < b.used; });
    // Counted afresh from the folder, which corrects a sum that has drifted. With the default
    // sizes, passing 25 MiB deletes the oldest down to 20 MiB, so not every store has to shrink.
    size_ = 0;
    for (const Files::Entry& e : entries) size_ += storedSize(e.size);
    for (const Files::Entry& e : entries) {
        if (size_ <= keep_) break;
        if (Files::remove(folder_ + "/" + e.name)) size_ -= storedSize(e.size);
    }
}

void FileCache::purge() {
    for (const Files::Entry& e : Files::list(folder_)) Files::remove(folder_ + "/" + e.name);
    size_ = 0;
}

bool FileCache::makeRoomFor(const std::function<bool()>& write) {
    if (write()) return true;
    make<FileCache>()->purge();
    return write();
}

}  // namespace runtime
