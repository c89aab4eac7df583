#pragma once
#include "client/assets/HelperQload.h"
#include "client/assets/LoadAgain.h"
#include "client/assets/LoadQueue.h"
#include "client/gpu/assets/Kloadfail.h"
#include "runtime/HttpRequest.h"

namespace runtime {
class Sound;
}

namespace zantalia {
class ArtFile;
}

namespace zantalia::gpu {

// The kind of a file, by its address.
struct Kfiletype : HelperQload {
    using Value = HelperQload::FileType;
    static Value fromUrl(std::string_view url) { return findFileType(url); }
};

class Qloader;

// Keeps files that were loaded. Nobody has to install one.
class ICacheFiles {
public:
    virtual ~ICacheFiles() = default;
    virtual bool fInCache(const std::string& url) = 0;
    virtual void load(const std::string& url, const Callback<void(const std::string* bytes)>& callback) = 0;
    virtual void save(const std::string& url, const std::string& bytes) = 0;
};

// Follows what all queues load. Nobody has to install one.
class Qloadtrack {
public:
    virtual ~Qloadtrack() = default;
    virtual void addQloader(Qloader& qloader) = 0;
    virtual void notifyQloaderProgress(Qloader& qloader, double pct) = 0;
    virtual void notifyQloaderComplete(Qloader& qloader, bool fSuccess) = 0;
};

// A job of the GPU side. Its queue disposes it once it has reported.
class Qloader : public LoadJob {
public:
    explicit Qloader(std::string url, bool fAddVersion = true, const Kloadfail& kloadfail = Kloadfail::Error)
        : LoadJob(std::move(url)), fAddClientVersion(fAddVersion), kloadfail_(&kloadfail) {}

    const Kloadfail& kloadfail() const { return *kloadfail_; }
    // What it loaded, as its kind; empty before.
    virtual LoadedFile asset() const = 0;
    const bool fAddClientVersion;

    static void setFileCache(Ref<ICacheFiles> cache);
    static const Ref<ICacheFiles>& fileCache();
    static const Ref<Qloadtrack>& qloadtrack();
    static void setQloadtrack(Ref<Qloadtrack> qloadtrack);

protected:
    std::string composeURL() const;
    void traceLoadError(const runtime::Event& event, int httpStatus = 0);
    void starting() override;
    void callComplete() override;
    void callProgress(double pct) override;
    void callError() override;

private:
    const Kloadfail* kloadfail_;
};

// A file as it is, or the answer of a service.
class QloaderData : public Qloader {
public:
    using Qloader::Qloader;

    // To be set before the job starts.
    runtime::HttpMethod urlRequestMethod = runtime::HttpMethod::Get;
    runtime::FormVariables mp_stVariable_value;

    // Text, and the value that it spells when the address is one of JSON or XML. What it does not spell is reported.
    LoadedFile asset() const override;
    const std::string& bytes() const { return bytes_; }
    double percentDone() const override;

protected:
    void loadThis() override;
    void cancelThis() override;

private:
    void loadFromNetwork();
    void onCached(const std::string* bytes);
    void onComplete();
    void onError(runtime::Event& event);

    Ref<runtime::HttpRequest> request_;
    LoadAgain again_;
    std::string bytes_;
};

// A picture or movie.
class QloaderModule : public Qloader {
public:
    using Qloader::Qloader;
    ~QloaderModule() override;

    LoadedFile asset() const override;
    const Ref<ArtFile>& file() const { return file_; }
    double percentDone() const override;

protected:
    void loadThis() override;
    void cancelThis() override;

private:
    void onFile();

    Ref<ArtFile> file_;
};

class QloaderSound : public Qloader {
public:
    using Qloader::Qloader;
    ~QloaderSound() override;

    LoadedFile asset() const override;
    double percentDone() const override;

protected:
    void loadThis() override;
    void cancelThis() override;

private:
    void onError(runtime::Event& event);

    Ref<runtime::Sound> sound_;
};

struct LoadOptions {
    Callback<void(Qloader&, double pct)> onProgress = {};
    Callback<void(Qloader&)> onError = {};  // hears of a failure in the other one's place
    const Kloadfail& kloadfail = Kloadfail::Error;
    int dtickStartDelay = 0;  // milliseconds
};

// Loads files for the GPU side. Each answers once: with what was loaded, or after a failure with an empty file.
class Qloadmgr : public LoadQueue {
public:
    using FileFunction = Callback<void(const LoadedFile&)>;
    using Function = Callback<void(Qloader&)>;
    using Progress = Callback<void(Qloader&, double pct)>;
    using AllComplete = Callback<void(Qloadmgr&)>;

    // The program's own queues: pictures and movies, sounds, other files. Ten at once in each.
    static Qloadmgr& qloadmgrForUrl(std::string_view url);
    // A question to a service, in a queue for these.
    static Ref<Qloader> addRequest(
        const std::string& url, runtime::FormVariables variables, const FileFunction& onComplete,
        runtime::HttpMethod method = runtime::HttpMethod::Get, const LoadOptions& options = {});

    explicit Qloadmgr(int cqloaderSimultaneous, AllComplete onAllComplete = nullptr)
        : LoadQueue(cqloaderSimultaneous), allComplete_(std::move(onAllComplete)) {}

    Ref<Qloader> addFile(const std::string& url, const FileFunction& onComplete, const LoadOptions& options = {});
    // Without a function for errors the first one hears of them, too: the job has failed then.
    Ref<Qloader> add(const Ref<Qloader>& qloader, Function onComplete, const LoadOptions& options = {});

protected:
    void allComplete() override { allComplete_(*this); }

private:
    struct Loadreq;
    AllComplete allComplete_;
};

}  // namespace zantalia::gpu
