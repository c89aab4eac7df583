#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace runtime {

// The program's own folder. Paths are given from there ("log.txt", "cache/a1"); one that would lead out of it is
// refused. Failures are logged and told by the result.
class Files {
public:
    // --data, or the place that the system has for programs' data.
    static const std::string& folder();
    static void setFolder(std::string path);
    // Whether another program with this folder is open. From now on others learn that this one is.
    static bool isShared();
    // What ships with the program and is never written: data/.
    static const std::string& shippedFolder();
    static void setShippedFolder(std::string path);

    enum class Access { Normal, Private };  // Private: for this user's eyes only
    enum class Care { Full, Little };       // Little: quick; may be lost when the machine loses its power

    static std::optional<std::string> read(std::string_view path);
    // Written beside the old file, then renamed: a crash or a full disk leaves the old one whole. Makes missing
    // folders.
    static bool write(std::string_view path, std::string_view bytes, Access access = Access::Normal,
                      Care care = Care::Full);
    static bool remove(std::string_view path);
    static bool exists(std::string_view path);
    static std::uint64_t size(std::string_view path);  // 0 when there is none
    // Marks it as just used.
    static void touch(std::string_view path);
    static std::optional<std::string> readShipped(std::string_view path);
    static std::optional<std::string> fullShippedPath(std::string_view path);
    // The place of a file of ours for others that take a path, or none when it would lead out of the folder.
    static std::optional<std::string> fullPath(std::string_view path);

    struct Entry {
        std::string name;
        std::uint64_t size;
        std::int64_t used;  // milliseconds since 1970
    };
    // The files in one of our folders, without its subfolders.
    static std::vector<Entry> list(std::string_view path);

    // Any file of the device, by its full path.
    static std::optional<std::string> readAnywhere(const std::string& path);

private:
    // Where the device has them.
    static std::string ownPlace();
    static std::string shippedPlace();
};

}  // namespace runtime
