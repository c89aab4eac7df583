#include "client/assets/HelperQload.h"

#include <stdexcept>

#include "client/assets/Qloadmgr.h"
#include "client/core/text/Utf.h"
#include "client/diag/Output.h"
#include "runtime/Sound.h"

namespace zantalia {

using namespace runtime;
using FileType = HelperQload::FileType;

HelperQload::FileType HelperQload::findFileType(std::string_view url) {
    static const std::map<std::string, FileType, std::less<>> types = {
        {".svg", FileType::Module}, {".aif", FileType::Sound},  {".aiff", FileType::Sound}, {".mp3", FileType::Sound},
        {".wav", FileType::Sound},  {".ogg", FileType::Sound},  {".bmp", FileType::Image},  {".png", FileType::Image},
        {".jpg", FileType::Image},  {".jpeg", FileType::Image}, {".gif", FileType::Image},  {".webp", FileType::Image},
        {".html", FileType::Text},  {".txt", FileType::Text},   {".text", FileType::Text},  {".json", FileType::Json},
        {".jsn", FileType::Json},   {".xml", FileType::Xml},    {".plist", FileType::Xml},  {".bin", FileType::Binary},
        {".atf", FileType::Binary},
    };
    std::string_view path = stripCGI(url);
    std::size_t dot = path.rfind('.');
    auto found = types.find(dot == std::string_view::npos ? "" : lowerCase(path.substr(dot)));
    return found == types.end() ? FileType::None : found->second;
}

namespace {

// The text as the value it spells. What does not is a warning.
LoadedFile readFile(FileType type, const QloaderData& file) {
    LoadedFile loaded{.bytes = type == FileType::Binary ? file.asset() : file.text()};
    std::string error;
    if (type == FileType::Json) {
        loaded.json = Json::parse(*loaded.bytes, &error);
        if (!error.empty()) loaded.json.reset();
    } else if (type == FileType::Xml) {
        loaded.xml = Xml::parse(*loaded.bytes, &error);
    }
    if (error.empty()) return loaded;
    Output::warn(
        (type == FileType::Json ? "Error in JSON file: " : "Error in XML file: ") + file.url() + "\r " + error, true);
    return {};
}

}  // namespace

void HelperQload::loadFile(const std::string& url, Callback<void(const LoadedFile&)> callback, bool fShowWarning) {
    static const Ref<Qloadmgr>& queue = *new Ref<Qloadmgr>(make<Qloadmgr>(10));
    if (url.empty()) throw std::invalid_argument("loadFile() received an empty url.");
    if (!callback) throw std::invalid_argument("loadFile() received invalid functionToCall.");

    const Qloadmgr::Function onFailed(callback, [callback] { callback(LoadedFile()); });
    const FileType type = findFileType(url);
    switch (type) {
        case FileType::None:
            Output::error("HelperQload.loadFile() could not recognize file type for url " + url, true);
            break;
        case FileType::Module:
        case FileType::Image:
            queue->add(make<QloaderAsset>(url, true, fShowWarning),
                       {callback, [callback](QloaderAsset& q) { callback({.asset = q.asset()}); }}, nullptr, onFailed);
            break;
        case FileType::Sound:
            queue->add(make<QloaderSound>(url),
                       {callback, [callback](QloaderSound& q) { callback({.sound = q.asset()}); }}, nullptr, onFailed);
            break;
        default:
            const auto file = make<QloaderData>(url, true, fShowWarning);
            file->fWaits = true;
            queue->add(
                file, {callback, [callback, type](QloaderData& q) { callback(readFile(type, q)); }}, nullptr, onFailed);
    }
}

}  // namespace zantalia
