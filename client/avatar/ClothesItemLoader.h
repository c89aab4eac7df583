#pragma once
#include <string>
#include <vector>

#include "client/assets/LoadAgain.h"
#include "runtime/DisplayObject.h"
#include "runtime/Xml.h"

namespace runtime {
class HttpRequest;
}

namespace zantalia {

using runtime::Ref;

// Fetches the description of an item that a figure wears. Raises "complete" or "ioError". Descriptions are kept: a
// whole room may wear the same shoes.
class ClothesItemLoader : public runtime::EventDispatcher {
public:
    static inline bool usePackage = false;  // items that come as one file with all their art

    explicit ClothesItemLoader(std::string url, int itemid = 0);
    ~ClothesItemLoader() override;
    void startLoad();
    void stop();

    const std::string& getURL() const { return url_; }
    int getItemID() const { return itemid_; }
    const std::vector<runtime::Xml>& getXML() const { return items_; }
    runtime::Container* getClip() const { return clip_.get(); }  // art that came along, by its files

private:
    void loadDescription();
    void onDescription();
    void onPackage();
    void finish(std::vector<runtime::Xml> items);

    std::string url_;
    int itemid_;
    std::vector<runtime::Xml> items_;
    Ref<runtime::Container> clip_;
    Ref<runtime::HttpRequest> request_;
    LoadAgain again_;
    Ref<runtime::EventDispatcher> package_;
};

}  // namespace zantalia
