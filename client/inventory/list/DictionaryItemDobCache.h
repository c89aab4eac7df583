#pragma once
#include <map>

#include "runtime/DisplayObject.h"

namespace zantalia {

// Pictures of items by their ids. A picture shows in one place at a time.
class DictionaryItemDobCache : public runtime::Shared {
public:
    runtime::Ref<runtime::DisplayObject> get(int itemid) const {
        const auto found = pictures_.find(itemid);
        return found == pictures_.end() ? nullptr : found->second;
    }
    void set(int itemid, runtime::Ref<runtime::DisplayObject> picture) { pictures_[itemid] = std::move(picture); }

private:
    std::map<int, runtime::Ref<runtime::DisplayObject>> pictures_;
};

}  // namespace zantalia
