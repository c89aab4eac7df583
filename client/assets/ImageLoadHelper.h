#pragma once
#include <string>
#include <vector>

#include "runtime/DisplayObject.h"

namespace zantalia {

using runtime::Callback;
using runtime::Ref;

class ArtFile;

// Loads movies and pictures, one after another. Each gives a display object, a broken one none. Raises "progress" and,
// when every one has been tried, "complete".
class ImageLoadHelper : public runtime::EventDispatcher {
public:
    using Loaded = Callback<void(ImageLoadHelper&, int index)>;
    using Complete = Callback<void(ImageLoadHelper&, bool fNoErrors)>;

    explicit ImageLoadHelper(std::vector<std::string> urls, Loaded onLoaded = nullptr, Complete onComplete = nullptr);

    void load();
    const Ref<runtime::DisplayObject>& getContent(int index) const { return contents_.at(index); }  // none: it failed
    const std::string& getURL(int index) const { return urls_.at(index); }
    int getTotal() const { return int(urls_.size()); }
    int getCount() const { return at_; }
    const std::string& getLastError() const { return error_; }
    double getProgress() const;  // 0 to 1
    // What is there stays; nothing more comes.
    void stop();
    void unloadAndStop();

private:
    void loadNext();
    void onFile();
    void watch(bool fWatch);
    void onProgress();

    std::vector<std::string> urls_;
    Loaded loaded_;
    Complete complete_;
    std::vector<Ref<runtime::DisplayObject>> contents_;
    std::vector<Ref<ArtFile>> files_;  // held, so that others get them at once
    int at_ = -1;
    std::string error_;
    bool fComplete_ = false;
};

}  // namespace zantalia
