#pragma once
#include "client/assets/LoadAgain.h"
#include "client/assets/LoadQueue.h"
#include "client/assets/SADLoader.h"

namespace runtime {
class HttpRequest;
class Sound;
}  // namespace runtime

namespace zantalia {

// A job for the classic screens. A subclass may carry a record of its user's.
class Qloader : public LoadJob {
public:
    explicit Qloader(std::string url, bool fAddVersion = true, bool fShowWarning = true)
        : LoadJob(std::move(url)), fAddVersion_(fAddVersion), fShowWarning_(fShowWarning) {}

protected:
    std::string address() const;  // with the version, if it is wanted
    void traceLoadError(const runtime::Event& event, int httpStatus = 0);

private:
    bool fAddVersion_, fShowWarning_;
};

// A movie or picture.
class QloaderAsset : public Qloader {
public:
    using Qloader::Qloader;

    const Ref<SADLoader>& loader() const { return loader_; }  // to be shown; none before the job has begun
    runtime::DisplayObject* asset() const { return loader_ ? loader_->content() : nullptr; }
    // A symbol of the movie; throws when it has none of that name.
    Ref<runtime::DisplayObject> createClip(const std::string& name) const;
    double percentDone() const override;
    void dispose() override;  // unloads it, too

protected:
    void loadThis() override;
    void cancelThis() override;

private:
    void setListening(bool fOn);
    void onComplete();
    void onProgress() { callProgress(percentDone()); }
    void onError(runtime::Event& event);

    Ref<SADLoader> loader_;
};

// A file as it is.
class QloaderData : public Qloader {
public:
    using Qloader::Qloader;
    ~QloaderData() override;

    const std::string& asset() const { return bytes_; }
    std::string text() const;
    double percentDone() const override;

    bool fWaits = false;  // for the line, when it is away

protected:
    void loadThis() override;
    void take(std::string bytes);  // instead, when they are known
    void cancelThis() override;

private:
    void onComplete();
    void onError(runtime::Event& event);

    Ref<runtime::HttpRequest> request_;
    LoadAgain again_;
    std::string bytes_;
};

class QloaderSound : public Qloader {
public:
    explicit QloaderSound(std::string url, bool fAddVersion = true, Ref<runtime::Shared> objectKey = nullptr,
                          bool fShowWarning = true);
    ~QloaderSound() override;

    const Ref<runtime::Sound>& sound() const { return sound_; }  // none before the job has begun
    const Ref<runtime::Sound>& asset() const { return sound_; }
    const Ref<runtime::Shared> objectKey;
    double percentDone() const override;

protected:
    void loadThis() override;
    void cancelThis() override;

private:
    void onComplete();
    void onError(runtime::Event& event);

    Ref<runtime::Sound> sound_;
};

// Loads files for the classic screens:
//     auto queue = make<Qloadmgr>(10);
//     queue->add(make<QloaderAsset>(url), {this, &Foo::onPicture});   // void onPicture(QloaderAsset& picture)
// Each job reports once: complete or error. What it loaded stays for as long as somebody holds it.
class Qloadmgr : public LoadQueue {
public:
    using Function = runtime::Callback<void(Qloader&)>;
    using Progress = runtime::Callback<void(Qloader&, double pct)>;
    using AllComplete = runtime::Callback<void(Qloadmgr&)>;  // whenever it runs empty

    explicit Qloadmgr(int cqloaderSimultaneous, AllComplete onAllComplete = nullptr)
        : LoadQueue(cqloaderSimultaneous), allComplete_(std::move(onAllComplete)) {}

    // A job added while there is room has begun when this returns.
    template <class T>
    Ref<T> add(const Ref<T>& qloader, Function onComplete, Progress onProgress = nullptr, Function onError = nullptr) {
        addQloader(qloader, std::move(onComplete), std::move(onProgress), std::move(onError));
        return qloader;
    }
    std::vector<Ref<Qloader>> rgqloader() const;  // loading and waiting

protected:
    void allComplete() override { allComplete_(*this); }

private:
    struct Loadreq;
    void addQloader(const Ref<Qloader>& qloader, Function complete, Progress progress, Function error);

    AllComplete allComplete_;
};

}  // namespace zantalia
