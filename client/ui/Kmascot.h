#pragma once
#include <array>
#include <string>

#include "client/assets/Qloadmgr.h"

namespace zantalia {

// The guide, as dialogs of the casino world show it. The edition that runs has the pictures (MascotPath).
class Kmascot {
public:
    static const Kmascot style1, style2, style3, style4, style5, halloween, summer;
    static const std::array<const Kmascot*, 7> rg;

    Kmascot(const Kmascot&) = delete;
    std::string getFilename() const { return path_(); }  // below the images
    // One after another. The job has the picture in its loader.
    Ref<QloaderAsset> load(Qloadmgr::Function onComplete, Qloadmgr::Progress onProgress = nullptr,
                           Qloadmgr::Function onError = nullptr) const;

private:
    using Path = std::string (*)();
    constexpr explicit Kmascot(Path path) : path_(path) {}
    Path path_;
};

}  // namespace zantalia
