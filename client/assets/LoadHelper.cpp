#include "client/assets/LoadHelper.h"

#include "client/core/helpers/URLHelper.h"
#include "client/diag/Output.h"
#include "runtime/LoadEvents.h"

namespace zantalia {

LoadHelper::LoadHelper(std::vector<std::string> urls, Complete onComplete, Error onError, bool fAddVersion)
    : urls_(std::move(urls)), complete_(std::move(onComplete)), error_(std::move(onError)), fAddVersion_(fAddVersion) {
    loadNext();
}

LoadHelper::~LoadHelper() = default;

void LoadHelper::restart(int index) {
    fErrors_ = false;
    requests_.resize(std::min(std::size_t(index), requests_.size()));
    loadNext();
}

void LoadHelper::loadNext() {
    if (requests_.size() == urls_.size()) return complete_(*this);
    const std::string& url = urls_[requests_.size()];
    auto request = runtime::make<runtime::HttpRequest>(fAddVersion_ ? URLHelper::urlWithVersion(url) : url);
    request->setLargest(runtime::HttpRequest::kLargestText);
    request->setTimeout(kPatience);
    request->listen("complete", this, &LoadHelper::onLoaded);
    request->listen("ioError", this, &LoadHelper::onFailed);
    request->listen("securityError", this, &LoadHelper::onFailed);
    requests_.push_back(request);
    request->start();
}

void LoadHelper::onLoaded() {
    Output::trace("Loaded " + urls_[requests_.size() - 1]);
    loadNext();
}

void LoadHelper::onFailed(runtime::Event& event) {
    bool fSecurity = event.type() == "securityError";
    auto error = dynamic_cast<runtime::ErrorEvent*>(&event);
    Output::trace((fSecurity ? "securityErrorHandler: " : "ioErrorHandler: ") + urls_[requests_.size() - 1] + " " +
                  (error ? error->text() : ""));
    error_(event);
    fErrors_ = true;
    loadNext();
}

std::string LoadHelper::getDataForURL(std::string_view part) const {
    for (int i = 0; i < getTotal(); ++i) {
        if (urls_[i].find(part) != std::string::npos) return getText(i);
    }
    return "";
}

}  // namespace zantalia
