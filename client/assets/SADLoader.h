#pragma once
#include <string>

#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

class ArtFile;

// Loads a movie or picture and shows it as its child. Raises "progress", then "complete" or "ioError".
class SADLoader : public runtime::Sprite {
public:
    SADLoader();
    ~SADLoader() override;

    void load(const std::string& url);
    const std::string& url() const { return url_; }
    runtime::DisplayObject* content() const { return content_.get(); }  // none until "complete"
    double percentDone() const;
    int httpStatus() const;  // 0: none came
    // Ends the download, too.
    void unloadAndStop();

private:
    void watch(bool fWatch);
    void onProgress();
    void onFile();

    std::string url_;
    Ref<ArtFile> file_;
    Ref<runtime::DisplayObject> content_;
};

}  // namespace zantalia
