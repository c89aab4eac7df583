#pragma once
#include <functional>
#include <string>
#include <vector>

#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

// Everything that the screens are built from, page by page, to look at and to try out.
class Gallery {
public:
    struct Page {
        std::string name;
        std::function<Ref<runtime::DisplayObject>()> build;  // for the design space of 990 x 658
    };
    static const std::vector<Page>& pages();

    // Shows a page on the stage, with the names of all pages below it, or the scene "plaza". "buttons/dazmora" has the
    // other world's style. Throws for an unknown name.
    static void show(runtime::Stage& stage, const std::string& name);
};

}  // namespace zantalia
