#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "runtime/Callback.h"
#include "runtime/Json.h"
#include "runtime/Xml.h"

namespace runtime {
class DisplayObject;
class Sound;
}  // namespace runtime

namespace zantalia {

using runtime::Ref;

// What a file gave, by its kind. After a failure all of it is empty.
struct LoadedFile {
    Ref<runtime::DisplayObject> asset = {};  // a picture or movie
    Ref<runtime::Sound> sound = {};
    std::optional<std::string> bytes = {};  // also the text of text files
    std::optional<runtime::Json> json = {};
    runtime::Xml xml = {};
};

// Loads a file of any kind, told by the ending of its address, through one queue for all.
class HelperQload {
public:
    enum class FileType { None, Module, Image, Sound, Text, Json, Xml, Binary };

    static void loadFile(const std::string& url, runtime::Callback<void(const LoadedFile&)> callback,
                         bool fShowWarning = true);
    static FileType findFileType(std::string_view url);
    static std::string_view stripCGI(std::string_view url) { return url.substr(0, url.find('?')); }
};

}  // namespace zantalia
