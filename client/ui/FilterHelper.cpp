#include "client/ui/FilterHelper.h"

#include "client/boot/Plat.h"

namespace zantalia {

bool FilterHelper::fAllowFilters() { return Plat::current().fAllowFilters(); }

void FilterHelper::setFiltersFor(runtime::DisplayObject* dob, std::vector<runtime::Filter> rgfilter) {
    if (fAllowFilters()) dob->setFilters(std::move(rgfilter));
}

void FilterHelper::removeFiltersFor(runtime::DisplayObject* dob) {
    if (fAllowFilters()) dob->setFilters({});
}

void FilterHelper::castShadow(runtime::DisplayObject& panel, runtime::DisplayObject& paper,
                              const runtime::Filter& shadow) {
    setFiltersFor(&paper, {shadow});
    panel.setBlendMode(runtime::BlendMode::Layer);
}

void FilterHelper::setFiltersOverrideSettings(runtime::DisplayObject* dob, std::vector<runtime::Filter> rgfilter) {
    dob->setFilters(std::move(rgfilter));
}

}  // namespace zantalia
