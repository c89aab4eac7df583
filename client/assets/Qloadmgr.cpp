#include "client/assets/Qloadmgr.h"

#include <stdexcept>

#include "client/core/text/Utf.h"
#include "client/core/web/URLHelper.h"
#include "client/diag/Output.h"
#include "client/diag/Serverlog.h"
#include "runtime/Clip.h"
#include "runtime/HttpRequest.h"
#include "runtime/Loop.h"
#include "runtime/Movie.h"
#include "runtime/Sound.h"

namespace zantalia {

using namespace runtime;

// --- the queue ---

struct Qloadmgr::Loadreq : LoadQueue::Entry {
    Function onComplete, onError;
    Progress onProgress;
    bool fHeard = false;  // somebody asked to hear of it

    bool isWanted() const override { return !fHeard || onComplete || onError || onProgress; }
    Qloader& qloader() const { return static_cast<Qloader&>(*job); }
    void complete() override { onComplete(qloader()); }
    void progress(double pct) override { onProgress(qloader(), pct); }
    void failed() override { onError(qloader()); }
};

void Qloadmgr::addQloader(const Ref<Qloader>& qloader, Function complete, Progress progress, Function error) {
    auto entry = make<Loadreq>();
    entry->job = qloader;
    entry->fHeard = complete || error || progress;
    entry->onComplete = std::move(complete);
    entry->onProgress = std::move(progress);
    entry->onError = std::move(error);
    addEntry(entry);
}

std::vector<Ref<Qloader>> Qloadmgr::rgqloader() const {
    std::vector<Ref<Qloader>> jobs;
    for (const Ref<Entry>& entry : entries()) jobs.push_back(as<Qloader>(entry->job));
    return jobs;
}

// --- jobs ---

std::string Qloader::address() const { return fAddVersion_ ? URLHelper::urlWithVersion(url()) : url(); }

void Qloader::traceLoadError(const Event& event, int httpStatus) {
    const std::string text = loadErrorText(event, httpStatus);
    Output::warn(text, fShowWarning_, true);
    Serverlog::send(text);
}

void QloaderAsset::loadThis() {
    loader_ = make<SADLoader>();
    setListening(true);
    loader_->load(address());
}

void QloaderAsset::setListening(bool fOn) {
    if (!loader_) return;
    const std::pair<EventType, Listener> listeners[] = {
        {"complete", {this, &QloaderAsset::onComplete}},
        {"progress", {this, &QloaderAsset::onProgress}},
        {"ioError", {this, &QloaderAsset::onError}},
        {"securityError", {this, &QloaderAsset::onError}}};
    for (const auto& [type, listener] : listeners) {
        fOn ? loader_->addEventListener(type, listener) : loader_->removeEventListener(type, listener);
    }
}

void QloaderAsset::onComplete() {
    setListening(false);
    callComplete();
}

void QloaderAsset::onError(Event& event) {
    setListening(false);
    traceLoadError(event, loader_->httpStatus());
    callError();
}

void QloaderAsset::cancelThis() {
    setListening(false);
    if (loader_) loader_->unloadAndStop();
}

void QloaderAsset::dispose() {
    Qloader::dispose();
    setListening(false);
    if (loader_) loader_->unloadAndStop();
}

double QloaderAsset::percentDone() const { return loader_ ? loader_->percentDone() : 0; }

Ref<DisplayObject> QloaderAsset::createClip(const std::string& name) const {
    auto clip = dynamic_cast<Clip*>(asset());
    Ref<DisplayObject> part = clip && clip->movie() ? clip->movie()->create(name) : nullptr;
    if (!part) throw std::runtime_error("Could not find class " + name + " in asset: " + url());
    return part;
}

QloaderData::~QloaderData() = default;

void QloaderData::loadThis() {
    request_ = make<HttpRequest>(address());
    request_->listen("complete", this, &QloaderData::onComplete);
    request_->listen("progress", this, [this] { callProgress(percentDone()); });
    request_->listen("ioError", this, &QloaderData::onError);
    request_->listen("securityError", this, &QloaderData::onError);
    request_->start();
}

void QloaderData::take(std::string bytes) {
    bytes_ = std::move(bytes);
    Loop::get().post([self = Ref<QloaderData>(this)] {
        if (self->fLoading()) self->callComplete();
    });
}

void QloaderData::onComplete() {
    bytes_ = std::exchange(request_, nullptr)->bytes();
    callComplete();
}

void QloaderData::onError(Event& event) {
    const int status = std::exchange(request_, nullptr)->status();
    const auto load = [this] {
        if (fLoading()) loadThis();
    };
    if (fWaits && again_.later(status, {this, load})) return;
    traceLoadError(event, status);
    callError();
}

void QloaderData::cancelThis() { request_ = nullptr; }

std::string QloaderData::text() const {
    return validUtf8(bytes_.starts_with("\xEF\xBB\xBF") ? bytes_.substr(3) : bytes_);
}

double QloaderData::percentDone() const {
    if (!request_) return fLoadFinished() ? 1 : 0;
    return request_->bytesTotal() > 0 ? request_->bytesLoaded() / request_->bytesTotal() : 0;
}

QloaderSound::QloaderSound(std::string url, bool fAddVersion, Ref<Shared> key, bool fShowWarning)
    : Qloader(std::move(url), fAddVersion, fShowWarning), objectKey(std::move(key)) {}

QloaderSound::~QloaderSound() = default;

void QloaderSound::loadThis() {
    sound_ = make<Sound>();
    sound_->listen("complete", this, &QloaderSound::onComplete);
    sound_->listen("progress", this, [this] { callProgress(percentDone()); });
    sound_->listen("ioError", this, &QloaderSound::onError);
    sound_->load(address());
}

void QloaderSound::onComplete() {
    if (fLoading()) callComplete();
}

void QloaderSound::onError(Event& event) {
    if (!fLoading()) return;
    traceLoadError(event, sound_->httpStatus());
    callError();
}

void QloaderSound::cancelThis() {
    if (sound_) sound_->close();
}

double QloaderSound::percentDone() const {
    return sound_ && sound_->bytesTotal() > 0 ? sound_->bytesLoaded() / sound_->bytesTotal() : 0;
}

}  // namespace zantalia
