#pragma once
#include <string>
#include <vector>

#include "client/core/localization/LocaleTextField.h"
#include "runtime/Sprite.h"

namespace zantalia {

// A name between two arrows, one of which goes at each end of the list.
class LayerSelect : public runtime::Sprite {
public:
    using Chosen = runtime::Callback<void(int index)>;
    LayerSelect(std::vector<std::string> names, Chosen onChosen);  // keys of the texts

private:
    Ref<runtime::Sprite> addArrow(int by, double rotation, double x, double y);
    void show(int index);

    std::vector<std::string> names_;
    Chosen chosen_;
    int index_ = 0;
    Ref<LocaleTextField> name_;
    Ref<runtime::Sprite> left_, right_;
};

}  // namespace zantalia
