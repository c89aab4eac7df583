#pragma once
#include "runtime/DisplayObject.h"

namespace zantalia {

using runtime::Ref;

// Filters by way of the platform's setting, which can switch them all off.
class FilterHelper {
public:
    static bool fAllowFilters();
    static void setFiltersFor(runtime::DisplayObject* dob, std::vector<runtime::Filter> rgfilter);
    static void removeFiltersFor(runtime::DisplayObject* dob);
    static void setFiltersOverrideSettings(runtime::DisplayObject* dob, std::vector<runtime::Filter> rgfilter);

    template <class T>
    static void setFiltersFor(const Ref<T>& dob, std::vector<runtime::Filter> rgfilter) {
        setFiltersFor(dob.get(), std::move(rgfilter));
    }
};

}  // namespace zantalia
