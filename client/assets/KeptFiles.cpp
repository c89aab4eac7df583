/*
 * Keeps downloaded files in LocalCache under a key that depends on the address. A versioned one
 * lies there as bare bytes; another has a first line with the request header that asks whether it
 * changed. store() writes that line, fetch() cuts it off, and check() queues a question that sends
 * it back to the server. A newer answer is stored before the caller hears of it.
 */
#include "client/assets/KeptFiles.h"

#include <deque>
#include <set>

#include "client/assets/LocalCache.h"
#include "client/boot/Interface.h"
#include "runtime/HttpRequest.h"

namespace zantalia {

using namespace runtime;

namespace {

bool hasVersion(const std::string& url) {
    HttpQuery query;
    query.url = url;
    return !query.variable("v").empty();
}

// What may change lies there with the tag that the server gave it, or its date, in a line of its own.
std::string keyOf(const std::string& url) { return hasVersion(url) ? url : "tagged " + url; }

// Gives for instance If-None-Match:"abc", ready to be split into a header's name and value. An
// ETag goes before a date; with neither, the line stays empty and the later question is a plain
// request.
std::string tagOf(const HttpReply& reply) {
    for (const auto& [given, asked] : {std::pair("ETag", "If-None-Match"), {"Last-Modified", "If-Modified-Since"}}) {
        if (const std::string tag = reply.header(given); !tag.empty()) return std::string(asked) + ":" + tag;
    }
    return "";
}

// One question at a time, so that they hold up nothing that somebody waits for.
class Checks : public Shared {
public:
    static Checks& get() {
        static const auto& checks = *new Ref<Checks>(make<Checks>());
        return *checks;
    }

    bool add(const std::string& url, const KeptFiles::Checked& checked) {
        // An address asked before gives false, and its function is not called.
        if (!asked_.insert(url).second) return false;
        waiting_.emplace_back(url, checked);
        next();
        return true;
    }

private:
    void next() {
        if (request_ || waiting_.empty()) return;
        // A reference into the deque holds here: add() only appends, and the front goes no sooner
        // than in onAnswer().
        const std::string& url = waiting_.front().first;
        request_ = make<HttpRequest>(url);
        const std::string kept = LocalCache::fetch(keyOf(url)).value_or("");
        const std::string tag = kept.substr(0, kept.find('\n'));
        // Split at the first colon, which ends the header's name; an ETag or a time may have
        // colons of its own.
        if (const std::size_t colon = tag.find(':'); colon != tag.npos) {
            request_->setHeader(tag.substr(0, colon), tag.substr(colon + 1));
        }
        for (const char* end : {"complete", "ioError", "securityError"}) {
            request_->listen(end, this, &Checks::onAnswer);
        }
        request_->start();
    }

    void onAnswer() {
        // Emptying request_ lets next() start another, while the local reference keeps this
        // request for the rest of the method.
        const Ref<HttpRequest> request = std::exchange(request_, nullptr);
        // A copy, as the entry is removed in the next step.
        const auto [url, checked] = waiting_.front();
        waiting_.pop_front();
        // A question that got no complete answer may be put again later in the run.
        if (!request->isComplete()) asked_.erase(url);
        // Only a 200 with a body that differs from the kept bytes counts as newer. Any other
        // answer leaves the kept file and its tag as they were.
        const bool fNewer = request->isComplete() && request->status() == 200 && !request->bytes().empty() &&
                            KeptFiles::fetch(url) != request->bytes();
        if (fNewer) KeptFiles::store(url, request->reply());
        checked(fNewer);
        next();
    }

    std::set<std::string> asked_;
    std::deque<std::pair<std::string, KeptFiles::Checked>> waiting_;
    Ref<HttpRequest> request_;
};

}  // namespace

bool KeptFiles::mayKeep(const std::string& url) {
    return hasVersion(url) || (url.starts_with("http") && !url.starts_with(Interface::cdnDynamicPersonal()));
}

std::optional<std::string> KeptFiles::fetch(const std::string& url) {
    if (!mayKeep(url)) return std::nullopt;
    std::optional<std::string> bytes = LocalCache::fetch(keyOf(url));
    // Cuts the tag line with its line break. If the body behind it is empty, the file counts as
    // not kept.
    if (bytes && !hasVersion(url)) bytes->erase(0, bytes->find('\n') + 1);
    return bytes && !bytes->empty() ? bytes : std::nullopt;
}

void KeptFiles::store(const std::string& url, const HttpReply& reply) {
    if (mayKeep(url)) LocalCache::store(keyOf(url), hasVersion(url) ? reply.body : tagOf(reply) + "\n" + reply.body);
}

bool KeptFiles::check(const std::string& url, const Checked& onChecked) {
    return mayKeep(url) && !hasVersion(url) && Checks::get().add(url, onChecked);
}

}  // namespace zantalia
