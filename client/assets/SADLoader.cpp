#include "client/assets/SADLoader.h"

#include "client/assets/ArtFile.h"
#include "runtime/Clip.h"
#include "runtime/LoadEvents.h"
#include "runtime/Loop.h"

namespace zantalia {

using namespace runtime;

SADLoader::SADLoader() = default;
SADLoader::~SADLoader() = default;

void SADLoader::load(const std::string& url) {
    unloadAndStop();
    url_ = url;
    file_ = ArtFile::get(url);
    if (!file_->isReady()) return watch(true);
    Loop::get().post([self = Weak<SADLoader>(this), file = file_] {
        if (self && self->file_ == file) self->onFile();
    });
}

void SADLoader::watch(bool fWatch) {
    const std::pair<EventType, Listener> listeners[] = {
        {"complete", {this, &SADLoader::onFile}},
        {"ioError", {this, &SADLoader::onFile}},
        {"progress", {this, &SADLoader::onProgress}}};
    for (const auto& [type, listener] : listeners) {
        fWatch ? file_->addEventListener(type, listener) : file_->removeEventListener(type, listener);
    }
}

void SADLoader::onProgress() { dispatchEvent(ProgressEvent(percentDone(), 1)); }

void SADLoader::onFile() {
    Ref<SADLoader> keep(this);
    watch(false);
    content_ = file_->create();
    if (!content_) {
        dispatchEvent(*file_->error().clone());
        return;
    }
    addChild(content_);
    dispatchEvent(Event("complete"));
}

double SADLoader::percentDone() const { return file_ ? file_->progress() : 0; }

int SADLoader::httpStatus() const { return file_ ? file_->httpStatus() : 0; }

void SADLoader::unloadAndStop() {
    if (file_ && !content_) watch(false);
    if (content_) removeChild(content_);
    content_ = nullptr;
    file_ = nullptr;
}

}  // namespace zantalia
