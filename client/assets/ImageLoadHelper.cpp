/*
 * Works through a list of addresses strictly one by one: load() resets the state and loadNext()
 * moves at_ on and asks for the file there. Its end, good or bad, comes to onFile(), which makes
 * the display object, tells the owner and calls loadNext() again. Past the last address, the
 * complete function runs first and the "complete" event follows.
 */
#include "client/assets/ImageLoadHelper.h"

#include "client/assets/ArtFile.h"
#include "client/diag/Output.h"
#include "runtime/Loop.h"

namespace zantalia {

using namespace runtime;

ImageLoadHelper::ImageLoadHelper(std::vector<std::string> urls, Loaded onLoaded, Complete onComplete)
    : urls_(std::move(urls)),
      loaded_(std::move(onLoaded)),
      complete_(std::move(onComplete)),
      contents_(urls_.size()),
      files_(urls_.size()) {}

void ImageLoadHelper::load() {
    at_ = -1;
    error_.clear();
    fComplete_ = false;
    loadNext();
}

void ImageLoadHelper::loadNext() {
    Ref<ImageLoadHelper> keep(this);
    // An empty list ends here at once, without an error. The test comes before at_ moves, so at_
    // stays on the last index after the end.
    if (at_ + 1 == getTotal()) {
        fComplete_ = true;
        complete_(*this, error_.empty());
        dispatchEvent(Event("complete"));
        return;
    }
    ++at_;
    files_[at_] = ArtFile::get(urls_[at_]);
    if (files_[at_]->isReady()) {
        // In a later turn, but not one a frame: there may be many.
        Loop::get().post([self = Weak<ImageLoadHelper>(this), at = at_] {
            // By that turn the helper may be gone or at_ may have moved on. A stop() leaves at_ as
            // it is, and onFile() notices that by the empty place in files_.
            if (self && self->at_ == at) self->onFile();
        });
    } else {
        watch(true);
    }
}

void ImageLoadHelper::watch(bool fWatch) {
    ArtFile& file = *files_[at_];
    for (const char* end : {"complete", "ioError"}) {
        if (fWatch) file.listen(end, this, &ImageLoadHelper::onFile);
        if (!fWatch) file.removeEventListener(end, {this, &ImageLoadHelper::onFile});
    }
    if (fWatch) file.listen("progress", this, &ImageLoadHelper::onProgress);
    if (!fWatch) file.removeEventListener("progress", {this, &ImageLoadHelper::onProgress});
}

void ImageLoadHelper::onFile() {
    if (at_ < 0 || at_ >= getTotal() || !files_[at_]) return;  // stopped meanwhile
    // The functions called from here may let go of the last reference to the helper, and
    // loadNext() still needs it.
    Ref<ImageLoadHelper> keep(this);
    watch(false);
    contents_[at_] = files_[at_]->create();
    if (contents_[at_]) {
        loaded_(*this, at_);
    } else {
        error_ = "There is no picture or movie at " + urls_[at_] + ": " + files_[at_]->error().text();
        Output::warn(error_);
    }
    loadNext();
}

double ImageLoadHelper::getProgress() const {
    if (fComplete_) return 1;
    if (at_ < 0 || urls_.empty()) return 0;
    // Files count alike, whatever their size: with the second of four half loaded, at_ is 1 and
    // this gives (1 + 0.5) / 4 = 0.375.
    return (at_ + (files_[at_] ? files_[at_]->progress() : 0)) / double(urls_.size());
}

void ImageLoadHelper::onProgress() { dispatchEvent(Event("progress")); }

void ImageLoadHelper::stop() {
    if (at_ < 0 || fComplete_ || !files_[at_]) return;
    watch(false);
    files_[at_] = nullptr;
}

void ImageLoadHelper::unloadAndStop() {
    // First, as stop() needs files_[at_] to take its listeners off the file.
    stop();
    for (auto& content : contents_) content = nullptr;
    for (auto& file : files_) file = nullptr;
}

}  // namespace zantalia
