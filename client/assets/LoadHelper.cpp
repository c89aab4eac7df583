/*
 * Requests all texts of a list side by side and counts them down in missing_. A failure first goes
 * to that address's LoadAgain; only when this declines does it count as tried. The last one tried,
 * loaded or not, calls the complete function. restart() cuts requests_ short, and load() fills up
 * whatever is absent there.
 */
#include "client/assets/LoadHelper.h"

#include "client/core/web/URLHelper.h"
#include "client/diag/Output.h"
#include "runtime/LoadEvents.h"

namespace zantalia {

LoadHelper::LoadHelper(std::vector<std::string> urls, Complete onComplete, Error onError, bool fAddVersion)
    : urls_(std::move(urls)), complete_(std::move(onComplete)), error_(std::move(onError)), fAddVersion_(fAddVersion) {
    // With an empty list the complete function is called right here, before the constructor has
    // returned.
    load();
}

LoadHelper::~LoadHelper() = default;

void LoadHelper::restart(int index) {
    fErrors_ = false;
    // Texts before the index stay loaded: of five, restart(2) keeps two requests and loads three.
    // An index at or past the end loads nothing and calls the complete function at once.
    requests_.resize(std::min(std::size_t(index), requests_.size()));
    load();
}

void LoadHelper::load() {
    const std::size_t first = requests_.size();
    missing_ = int(urls_.size() - first);
    if (missing_ == 0) return complete_(*this);
    requests_.resize(urls_.size());
    again_.resize(urls_.size());
    for (std::size_t i = first; i < urls_.size(); ++i) load(i);
}

void LoadHelper::load(std::size_t index) {
    const std::string& url = urls_[index];
    const auto request = runtime::make<runtime::HttpRequest>(fAddVersion_ ? URLHelper::urlWithVersion(url) : url);
    request->setLargest(runtime::HttpRequest::kLargestText);
    request->setTimeout(kPatience);
    request->listen("complete", this, [this, url] { onLoaded(url); });
    for (const char* error : {"ioError", "securityError"}) {
        request->listen(error, this, [this, url, index](runtime::Event& event) {
            // A retry puts a new request in the same place and leaves missing_ alone, so the
            // address is still counted once. Its LoadAgain stays the same one, so the time spent
            // adds up over the tries.
            if (!again_[index].later(requests_[index]->status(), {this, [this, index] { load(index); }}))
                onFailed(url, event);
        });
    }
    requests_[index] = request;
    request->start();
}

void LoadHelper::onLoaded(const std::string& url) {
    Output::trace("Loaded " + url);
    onTried();
}

void LoadHelper::onFailed(const std::string& url, runtime::Event& event) {
    const auto* error = dynamic_cast<runtime::ErrorEvent*>(&event);
    Output::trace(event.type().text() + ": " + url + " " + (error ? error->text() : ""));
    fErrors_ = true;
    error_(event);
    onTried();
}

void LoadHelper::onTried() {
    if (--missing_ == 0) complete_(*this);
}

std::string LoadHelper::getDataForURL(std::string_view part) const {
    for (int i = 0; i < getTotal(); ++i) {
        // The first match decides: if that text isn't loaded, the result is empty even when a
        // later address would match, too.
        if (urls_[i].find(part) != std::string::npos) return getText(i);
    }
    return "";
}

}  // namespace zantalia
