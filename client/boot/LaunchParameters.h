#pragma once
#include "client/core/helpers/NamedValues.h"

namespace zantalia {

// The record that the program was started with: config.xml, the world's parameters, the sign-in, the command line.
// Everyone shares the one record, so a later sign-in reaches all.
class LaunchParameters {
public:
    static const Ref<NamedValues>& current();
    static void reset();
};

}  // namespace zantalia
