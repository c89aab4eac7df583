#pragma once
#include <vector>

#include "client/core/localization/LString.h"

namespace zantalia {

// A designer of clothes.
struct Desnr {
    FString label;
    int iddesigner;

    static const std::vector<Desnr>& rgdesnrAllDefinitions();
    // None when the list does not have him.
    static const Desnr* desnrFromId(const std::vector<Desnr>& list, int id);
};

}  // namespace zantalia
