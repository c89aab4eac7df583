#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "runtime/DisplayObject.h"
#include "runtime/Movie.h"

namespace zantalia {

using runtime::Ref;

// The art that ships with the program, made by name, at once. Drawings start at (0, 0), but for those that turn about
// or point at something. Each file is read at its first use and kept.
class ArtLibrary {
public:
    // A name without art gives a small loud box, and one line in the log.
    static Ref<runtime::DisplayObject> create(std::string_view name);
    template <class T>
    static Ref<T> create(std::string_view name) {
        return runtime::as<T>(create(name));
    }
    static bool has(std::string_view name);
    static runtime::Point size(std::string_view name);
    static std::vector<std::string> names();

    // A file below the art folder, for parts that have no name in the index.
    static runtime::MoviePtr movie(const std::string& file);
    // For what won't be needed soon: the file with that drawing is read anew when it is. What shows stays.
    static void forget(std::string_view name);
};

}  // namespace zantalia
