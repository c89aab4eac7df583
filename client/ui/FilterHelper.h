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
    // A panel's paper alone casts the shadow: then that is drawn once, whatever moves on the paper. The panel still
    // fades as one.
    static void castShadow(runtime::DisplayObject& panel, runtime::DisplayObject& paper, const runtime::Filter& shadow);
    static void setFiltersOverrideSettings(runtime::DisplayObject* dob, std::vector<runtime::Filter> rgfilter);

    template <class T>
    static void setFiltersFor(const Ref<T>& dob, std::vector<runtime::Filter> rgfilter) {
        setFiltersFor(dob.get(), std::move(rgfilter));
    }
};

}  // namespace zantalia
