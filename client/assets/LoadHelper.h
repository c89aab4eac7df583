#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "client/assets/LoadAgain.h"
#include "runtime/HttpRequest.h"
#include "runtime/Xml.h"

namespace zantalia {

using runtime::Callback;
using runtime::Ref;

// Loads a list of texts, all at once, and calls when every one has been tried. Starts by itself, and works
// while somebody holds it.
class LoadHelper : public runtime::Shared {
public:
    using Complete = Callback<void(LoadHelper&)>;
    using Error = Callback<void(runtime::Event&)>;

    static constexpr double kPatience = 40000;  // for each, however slowly it comes

    LoadHelper(std::vector<std::string> urls, Complete onComplete, Error onError = nullptr, bool fAddVersion = false);
    ~LoadHelper() override;

    void restart(int index = 0);
    int getTotal() const { return int(urls_.size()); }
    const std::string& getURL(int index) const { return urls_.at(index); }
    bool hadErrors() const { return fErrors_; }
    bool isLoaded(int index) const { return request(index) && request(index)->isComplete(); }
    std::string getText(int index) const { return isLoaded(index) ? request(index)->text() : ""; }
    runtime::Xml getXML(int index) const { return runtime::Xml::parse(getText(index)); }
    // Of the first address that contains the text.
    std::string getDataForURL(std::string_view part) const;

private:
    runtime::HttpRequest* request(int index) const {
        return index >= 0 && index < int(requests_.size()) ? requests_[index].get() : nullptr;
    }
    void load();
    void load(std::size_t index);
    void onLoaded(const std::string& url);
    void onFailed(const std::string& url, runtime::Event& event);
    void onTried();

    std::vector<std::string> urls_;
    Complete complete_;
    Error error_;
    bool fAddVersion_;
    bool fErrors_ = false;
    int missing_ = 0;
    std::vector<Ref<runtime::HttpRequest>> requests_;
    std::vector<LoadAgain> again_;  // one for each address
};

}  // namespace zantalia
