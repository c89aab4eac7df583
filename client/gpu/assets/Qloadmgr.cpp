#include "client/gpu/assets/Qloadmgr.h"

#include "client/assets/ArtFile.h"
#include "client/core/helpers/Assert.h"
#include "client/core/text/Utf.h"
#include "client/diag/Debugging.h"
#include "client/gpu/core/Output.h"
#include "client/gpu/core/Version.h"
#include "runtime/Clock.h"
#include "runtime/Log.h"
#include "runtime/Loop.h"
#include "runtime/Sound.h"

namespace zantalia {

const Kloadfail Kloadfail::Silent("silent"), Kloadfail::Warning("warning"), Kloadfail::Error("error");

void Kloadfail::showError(std::string_view text) const {
    if (this == &Warning) gpu::Output::warn("Kloadfail", text);
    if (this == &Error) gpu::Output::error("Kloadfail", text);
}

}  // namespace zantalia

namespace zantalia::gpu {

using namespace runtime;

// --- the queue ---

struct Qloadmgr::Loadreq : LoadQueue::Entry {
    Function onComplete, onError;
    Progress onProgress;

    bool isWanted() const override { return bool(onComplete); }
    Qloader& qloader() const { return static_cast<Qloader&>(*job); }
    void complete() override {
        if (Debugging::fLogLoading) Output::trace("Qloadmgr", "Qloader: Load Complete: " + job->url());
        onComplete(qloader());
    }
    void progress(double pct) override { onProgress(qloader(), pct); }
    void failed() override {
        if (Debugging::fLogLoading) Output::trace("Qloadmgr", "Qloader: Error: " + job->url());
        onError ? onError(qloader()) : onComplete(qloader());
    }
    void finished() override { job->dispose(); }
};

Ref<Qloader> Qloadmgr::add(const Ref<Qloader>& qloader, Function onComplete, const LoadOptions& options) {
    auto entry = make<Loadreq>();
    entry->job = qloader;
    entry->onComplete = std::move(onComplete);
    entry->onProgress = options.onProgress;
    entry->onError = options.onError;
    if (options.dtickStartDelay > 0) entry->due = Clock::now() + options.dtickStartDelay;
    addEntry(entry);
    return qloader;
}

static Ref<Qloader> buildQloader(const std::string& url, bool fAddVersion, const Kloadfail& kloadfail) {
    using Type = Kfiletype::Value;
    const Type type = Kfiletype::fromUrl(url);
    if (type == Type::Module || type == Type::Image) return make<QloaderModule>(url, fAddVersion, kloadfail);
    if (type == Type::Sound) return make<QloaderSound>(url, fAddVersion, kloadfail);
    return make<QloaderData>(url, fAddVersion, kloadfail);
}

// Hands on what the job loaded; the function's own object decides how long that is wanted.
static Qloadmgr::Function withFile(const Qloadmgr::FileFunction& function) {
    return {function, [function](Qloader& qloader) { function(qloader.asset()); }};
}

Ref<Qloader> Qloadmgr::addFile(const std::string& url, const FileFunction& onComplete, const LoadOptions& options) {
    return add(buildQloader(url, true, options.kloadfail), withFile(onComplete), options);
}

Qloadmgr& Qloadmgr::qloadmgrForUrl(std::string_view url) {
    static const auto* queues =
        new std::array<Ref<Qloadmgr>, 3>{make<Qloadmgr>(10), make<Qloadmgr>(10), make<Qloadmgr>(10)};
    using Type = Kfiletype::Value;
    const Type type = Kfiletype::fromUrl(url);
    return *queues->at(type == Type::Module || type == Type::Image ? 0 : type == Type::Sound ? 1 : 2);
}

Ref<Qloader> Qloadmgr::addRequest(const std::string& url, FormVariables variables, const FileFunction& onComplete,
                                  HttpMethod method, const LoadOptions& options) {
    static const auto* queue = new Ref<Qloadmgr>(make<Qloadmgr>(10));
    // Values may be secrets: only the names are logged.
    if (Debugging::fLogHttpRequests) {
        std::string names;
        for (const auto& [name, value] : variables) names += " " + name;
        Output::trace("Qloadmgr", "HTTP REQUEST: " + url + names);
    }
    auto qloader = make<QloaderData>(url, false, options.kloadfail);
    qloader->urlRequestMethod = method;
    qloader->mp_stVariable_value = std::move(variables);
    return (*queue)->add(qloader, withFile(onComplete), options);
}

// --- jobs ---

static Ref<ICacheFiles>& installedFileCache() {
    static Ref<ICacheFiles> cache;
    return cache;
}
static Ref<Qloadtrack>& installedQloadtrack() {
    static Ref<Qloadtrack> track;
    return track;
}
void Qloader::setFileCache(Ref<ICacheFiles> cache) { installedFileCache() = std::move(cache); }
const Ref<ICacheFiles>& Qloader::fileCache() { return installedFileCache(); }
const Ref<Qloadtrack>& Qloader::qloadtrack() { return installedQloadtrack(); }
void Qloader::setQloadtrack(Ref<Qloadtrack> qloadtrack) {
    Assert::check(!installedQloadtrack() || !qloadtrack, "Why is this being set more than once?");
    installedQloadtrack() = std::move(qloadtrack);
}

std::string Qloader::composeURL() const {
    if (!fAddClientVersion) return url();
    const bool fCore = url().find("games/info") != std::string::npos;
    return url() + (url().find('?') == std::string::npos ? "?v=" : "&v=") +
           (fCore ? Version::serverCore() : Version::serverMain());
}

void Qloader::traceLoadError(const Event& event, int httpStatus) {
    Output::warn("Qloader", loadErrorText(event, httpStatus));
}

void Qloader::starting() {
    if (qloadtrack()) qloadtrack()->addQloader(*this);
}
void Qloader::callComplete() {
    if (qloadtrack()) qloadtrack()->notifyQloaderComplete(*this, true);
    LoadJob::callComplete();
}
void Qloader::callProgress(double pct) {
    if (qloadtrack()) qloadtrack()->notifyQloaderProgress(*this, pct);
    LoadJob::callProgress(pct);
}
void Qloader::callError() {
    if (qloadtrack()) qloadtrack()->notifyQloaderComplete(*this, false);
    guarded("Load failure", [&] { kloadfail_->showError("Could not load file: " + url()); });
    LoadJob::callError();
}

void QloaderData::loadThis() {
    if (!fileCache() || !fileCache()->fInCache(url())) return loadFromNetwork();
    fileCache()->load(url(), {this, &QloaderData::onCached});
}

void QloaderData::onCached(const std::string* bytes) {
    if (!fLoading()) return;
    if (!bytes) return loadFromNetwork();
    bytes_ = *bytes;
    callComplete();
}

void QloaderData::loadFromNetwork() {
    if (!fLoading()) return;
    request_ = make<HttpRequest>(composeURL(), urlRequestMethod);
    if (!mp_stVariable_value.empty()) request_->setVariables(mp_stVariable_value);
    request_->listen("complete", this, &QloaderData::onComplete);
    request_->listen("progress", this, [this] { callProgress(percentDone()); });
    request_->listen("ioError", this, &QloaderData::onError);
    request_->listen("securityError", this, &QloaderData::onError);
    request_->start();
}

void QloaderData::onComplete() {
    bytes_ = std::exchange(request_, nullptr)->bytes();
    if (fileCache()) fileCache()->save(url(), bytes_);
    callComplete();
}

void QloaderData::onError(Event& event) {
    const bool fAsks = urlRequestMethod == HttpMethod::Get;  // what is posted may have been heard
    if (fAsks && again_.later(request_->status(), {this, &QloaderData::loadFromNetwork})) return;
    traceLoadError(event, std::exchange(request_, nullptr)->status());
    callError();
}

void QloaderData::cancelThis() { request_ = nullptr; }

double QloaderData::percentDone() const {
    if (!request_) return fLoadFinished() ? 1 : 0;
    return request_->bytesTotal() > 0 ? request_->bytesLoaded() / request_->bytesTotal() : 0;
}

LoadedFile QloaderData::asset() const {
    if (bytes_.empty()) return {};
    LoadedFile file{.bytes = bytes_};
    const Kfiletype::Value type = Kfiletype::fromUrl(url());
    std::string error;
    if (type == Kfiletype::Value::Json) {
        Json json = Json::parse(bytes_, &error);
        if (error.empty()) file.json = std::move(json);
        if (!error.empty()) kloadfail().showError("Qloadmgr - Cannot parse json: " + url());
    } else if (type == Kfiletype::Value::Xml) {
        file.xml = Xml::parse(bytes_, &error);
        if (!error.empty()) kloadfail().showError("Qloadmgr - Cannot parse xml: " + url());
    }
    return file;
}

QloaderModule::~QloaderModule() = default;

void QloaderModule::loadThis() {
    file_ = ArtFile::get(composeURL());
    if (!file_->isReady()) {
        for (const char* end : {"complete", "ioError"}) file_->listen(end, this, &QloaderModule::onFile);
        file_->listen("progress", this, [this] { callProgress(percentDone()); });
        return;
    }
    Loop::get().post([self = Ref<QloaderModule>(this)] { self->onFile(); });
}

void QloaderModule::onFile() {
    if (!fLoading()) return;
    if (!file_->hasFailed()) return callComplete();
    traceLoadError(file_->error(), file_->httpStatus());
    callError();
}

void QloaderModule::cancelThis() { file_ = nullptr; }

LoadedFile QloaderModule::asset() const { return {.asset = file_ && file_->isReady() ? file_->create() : nullptr}; }

double QloaderModule::percentDone() const { return file_ ? file_->progress() : 0; }

QloaderSound::~QloaderSound() = default;

void QloaderSound::loadThis() {
    sound_ = make<Sound>();
    sound_->listen("complete", this, &QloaderSound::callComplete);
    sound_->listen("progress", this, [this] { callProgress(percentDone()); });
    sound_->listen("ioError", this, &QloaderSound::onError);
    sound_->load(composeURL());
}

void QloaderSound::onError(Event& event) {
    sound_ = nullptr;
    traceLoadError(event);
    callError();
}

void QloaderSound::cancelThis() {
    if (sound_) sound_->close();
}

LoadedFile QloaderSound::asset() const { return {.sound = sound_}; }

double QloaderSound::percentDone() const {
    return sound_ && sound_->bytesTotal() > 0 ? sound_->bytesLoaded() / sound_->bytesTotal() : 0;
}

}  // namespace zantalia::gpu
