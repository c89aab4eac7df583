#pragma once
#include <string>
#include <string_view>

#include "runtime/DisplayObject.h"

namespace zantalia {

// Little faces for ":)" and its like.
class Emoticons {
public:
    // The text comes as markup and goes as markup, with so much room beside each picture. It is so much lower than the
    // largest: one that makes its line higher than the others would leave half a line in a bubble.
    static std::string insertEmoticons(std::string_view markup, int dxBeside, int dyLower);
    // The picture behind an address in such a text, or none.
    static runtime::Ref<runtime::DisplayObject> create(std::string_view address);
};

}  // namespace zantalia
