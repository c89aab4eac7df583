/*
 * Lets jobs load in order of arrival, a limited number at a time. addEntry() and finish() both
 * call checkReadyForMore(), which picks the next job and has start() run it. The job answers
 * through callComplete() or callError(), the queue tells the entry's listener, and finish()
 * removes the entry and looks for more. A job knows its queue only weakly, while the queue holds
 * itself through self_ until the last entry has left.
 */
#include "client/assets/LoadQueue.h"

#include <map>
#include <stdexcept>

#include "client/core/text/Utf.h"
#include "runtime/Clock.h"
#include "runtime/LoadEvents.h"
#include "runtime/Log.h"

namespace zantalia {

using namespace runtime;

// --- jobs ---

void LoadJob::cancel() {
    if (Ref<LoadQueue> queue = queue_.lock()) queue->cancel(*this);
}

void LoadJob::dispose() {
    cancel();
    queue_ = nullptr;
}

void LoadJob::callComplete() {
    // The flags change before the report, so that a listener that cancels the job now doesn't set
    // off cancelThis() for a load that is over.
    fLoading_ = false;
    fLoadFinished_ = true;
    if (Ref<LoadQueue> queue = queue_.lock()) queue->report(*this, LoadQueue::Report::Complete);
}

void LoadJob::callError() {
    fLoading_ = false;
    fLoadFinished_ = true;
    if (Ref<LoadQueue> queue = queue_.lock()) queue->report(*this, LoadQueue::Report::Failed);
}

void LoadJob::callProgress(double pct) {
    if (Ref<LoadQueue> queue = queue_.lock()) queue->reportProgress(*this, pct);
}

std::string LoadJob::loadErrorText(const Event& event, int httpStatus) const {
    std::string text = "WARNING: Load error.";
    if (auto error = dynamic_cast<const ErrorEvent*>(&event)) {
        int id = error->errorID();
        bool fNoFile = id == ErrorEvent::kStream || id == ErrorEvent::kFileNotFound || id == ErrorEvent::kNotCompleted;
        text = event.type() == "securityError" ? "WARNING: Security error. Failed to load asset."
               : fNoFile ? "WARNING: I/O error. Failed to load asset, usually caused by file not found."
                         : "WARNING: I/O error. Failed to load asset.";
        text += "\r\r" + error->text();
    }
    if (httpStatus != 0) text += "\r\rHTTP STATUS: " + descriptiveHttpStatus(httpStatus);
    // The loader's own text may name the address already; then it isn't added twice.
    if (lowerCase(text).find("url:") == std::string::npos) text += "\r\rURL: " + url_;
    return text;
}

std::string LoadJob::descriptiveHttpStatus(int status) {
    // The table is included within the braces, where the macro turns each of its entries into a
    // pair of code and phrase.
    static const std::map<int, const char*> phrases = {
#define HTTP_STATUS(code, phrase) {code, phrase},
#include "client/assets/HttpStatusTable.def"
#undef HTTP_STATUS
    };
    auto found = phrases.find(status);
    if (found == phrases.end()) return "Could not recognize http status of " + std::to_string(status);
    return "(" + std::to_string(status) + ") " + found->second;
}

// --- the queue ---

void LoadQueue::addEntry(const Ref<Entry>& entry) {
    // A disposed queue drops the entry silently; a job that is already in the queue throws.
    if (fDisposed_) return;
    if (find(*entry->job)) throw std::logic_error("This is already in the queue");
    entry->job->queue_ = this;
    entries_.push_back(entry);
    self_ = this;
    checkReadyForMore();
}

Ref<LoadQueue::Entry> LoadQueue::find(const LoadJob& job) const {
    auto found = std::find_if(entries_.begin(), entries_.end(), [&](auto& entry) { return entry->job == &job; });
    return found == entries_.end() ? nullptr : *found;
}

void LoadQueue::checkReadyForMore() {
    Ref<LoadQueue> keep(this);
    auto isLoading = [](const Ref<Entry>& entry) { return entry->job->fLoading(); };
    // Even a limit of 0 lets one job load. Jobs that wait for their due time count as loading and
    // take up a place.
    if (std::count_if(entries_.begin(), entries_.end(), isLoading) >= std::max(1, simultaneous_)) return;
    auto next = std::find_if(entries_.begin(), entries_.end(), [](auto& entry) {
        return !entry->job->fLoading() && !entry->job->fLoadFinished();
    });
    if (next == entries_.end()) return;
    Ref<Entry> entry = *next;
    // Asked only when the turn comes. Cancelling an unwanted job leads through finish() back here,
    // and so on to the next one.
    if (entry->isWanted()) {
        start(entry);
    } else {
        cancel(*entry->job);
    }
}

void LoadQueue::start(const Ref<Entry>& entry) {
    Ref<LoadJob> job = entry->job;
    job->fLoading_ = true;
    job->starting();
    double wait = entry->due - Clock::now();
    if (wait <= 0) return job->loadThis();
    Delayer::call(wait, {job, [job = job.get()] {
                             // The job may have been cancelled during the wait; then fLoading_ is
                             // false and nothing is loaded.
                             if (job->fLoading()) job->loadThis();
                         }});
}

void LoadQueue::report(LoadJob& job, Report report) {
    Ref<Entry> entry = find(job);
    // A job that has left the queue reports to nobody.
    if (!entry) return;
    Ref<LoadQueue> keep(this);
    guarded("Load queue", [&] { report == Report::Complete ? entry->complete() : entry->failed(); });
    finish(entry);
}

void LoadQueue::reportProgress(LoadJob& job, double pct) {
    if (Ref<Entry> entry = find(job)) entry->progress(pct);
}

void LoadQueue::finish(const Ref<Entry>& entry) {
    Ref<LoadQueue> keep(this);
    // The listener may have cancelled the job itself, so that its entry is gone already. This
    // return keeps finished() to one call for each entry.
    if (std::erase(entries_, entry) == 0) return;
    entry->finished();
    if (fDisposed_) return;
    if (!entries_.empty()) return checkReadyForMore();
    // Before allComplete(), as that may add new entries, which set self_ again. The local
    // reference keeps the queue until the end of the method.
    self_ = nullptr;
    allComplete();
}

void LoadQueue::cancel(LoadJob& job) {
    Ref<Entry> entry = find(job);
    if (!entry) return;
    if (!job.fLoadFinished_ && !job.fCancelled_) {
        job.fLoading_ = false;
        job.fCancelled_ = true;
        job.cancelThis();
    }
    finish(entry);
}

void LoadQueue::cancelAll() {
    // Cancelling the front job may start the one behind it, which is then cancelled in its turn.
    Ref<LoadQueue> keep(this);
    while (!entries_.empty()) cancel(*entries_.front()->job);
}

void LoadQueue::dispose() {
    Ref<LoadQueue> keep(this);
    // Set first, so that finish() starts no further job and doesn't call allComplete(). The
    // entries still get finished().
    fDisposed_ = true;
    cancelAll();
    // With fDisposed_ set, finish() returns before it clears this, so it is done here.
    self_ = nullptr;
}

}  // namespace zantalia
