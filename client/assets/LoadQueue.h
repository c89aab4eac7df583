#pragma once
#include <string>
#include <vector>

#include "client/core/time/Delayer.h"
#include "runtime/Event.h"

namespace zantalia {

class LoadQueue;

// One file to load, or what is loaded otherwise. Its kinds say how; a queue says when.
class LoadJob : public runtime::Shared, public Cancellable {
public:
    explicit LoadJob(std::string url) : url_(std::move(url)) {}

    const std::string& url() const { return url_; }  // without a version
    bool fLoading() const { return fLoading_; }
    bool fLoadFinished() const { return fLoadFinished_; }  // well or not
    bool fCancelled() const { return fCancelled_; }
    virtual double percentDone() const = 0;
    // Leaves its queue; nobody hears of it any more.
    void cancel() override;
    virtual void dispose();

    // "(404) Not Found"
    static std::string descriptiveHttpStatus(int status);

protected:
    virtual void loadThis() = 0;
    virtual void cancelThis() {}
    virtual void starting() {}  // its turn has come, though it may still wait
    virtual void callComplete();
    virtual void callProgress(double pct);
    virtual void callError();
    // Why it could not be loaded, from an event of the loader.
    std::string loadErrorText(const runtime::Event& event, int httpStatus) const;

private:
    friend class LoadQueue;
    std::string url_;
    runtime::Weak<LoadQueue> queue_;
    bool fLoading_ = false, fLoadFinished_ = false, fCancelled_ = false;
};

// Starts jobs in the order in which they came, so many at once. It lives by itself while it has any; a job whose
// listeners are all gone is never started.
class LoadQueue : public runtime::Shared {
public:
    void cancel(LoadJob& job);
    void cancelAll();
    // Cancels all, and calls nobody any more.
    void dispose();

protected:
    // What somebody wants to hear of a job.
    struct Entry : runtime::Shared {
        Ref<LoadJob> job;
        double due = 0;  // not before this time
        virtual bool isWanted() const { return true; }
        virtual void complete() = 0;
        virtual void progress(double pct) = 0;
        virtual void failed() = 0;
        virtual void finished() {}  // left the queue
    };

    explicit LoadQueue(int cqloaderSimultaneous) : simultaneous_(cqloaderSimultaneous) {}
    void addEntry(const Ref<Entry>& entry);
    const std::vector<Ref<Entry>>& entries() const { return entries_; }
    virtual void allComplete() = 0;

private:
    friend class LoadJob;
    enum class Report { Complete, Failed };
    Ref<Entry> find(const LoadJob& job) const;
    void report(LoadJob& job, Report report);
    void reportProgress(LoadJob& job, double pct);
    void checkReadyForMore();
    void start(const Ref<Entry>& entry);
    void finish(const Ref<Entry>& entry);

    int simultaneous_;
    std::vector<Ref<Entry>> entries_;
    Ref<LoadQueue> self_;  // while there are entries
    bool fDisposed_ = false;
};

}  // namespace zantalia
