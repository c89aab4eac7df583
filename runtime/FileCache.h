#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "runtime/Ref.h"

namespace runtime {

// Keeps downloaded files in one folder of the program's own, one file a key. Above the limit the files that were not
// used for longest go, until no more than `keep` bytes are left.
class FileCache : public Shared {
public:
    explicit FileCache(std::string folder = "cache", std::uint64_t limit = 26214400, std::uint64_t keep = 20971520);

    static inline bool fNeeded = true;  // else nothing is kept

    std::optional<std::string> fetch(std::string_view key);
    bool store(std::string_view key, std::string_view bytes);
    void remove(std::string_view key);
    void purge();
    // For what can't be loaded again: where `write` fails, as on a full disk, downloads make room, and it tries again.
    static bool makeRoomFor(const std::function<bool()>& write);
    std::uint64_t size() const { return size_; }

private:
    std::string path(std::string_view key) const;
    void shrink();

    std::string folder_;
    std::uint64_t limit_;
    std::uint64_t keep_;
    std::uint64_t size_ = 0;
};

}  // namespace runtime
