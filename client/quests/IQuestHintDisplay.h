#pragma once
#include <string>

#include "runtime/DisplayObject.h"

namespace zantalia {

// Something that knows itself where the pointer of a quest hint belongs.
class IQuestHintDisplay {
public:
    virtual ~IQuestHintDisplay() = default;
    // Puts it there, perhaps into a container of its own. False: there is no place for it now.
    virtual bool placeHint(const runtime::Ref<runtime::DisplayObject>& hint, const std::string& text) = 0;
};

}  // namespace zantalia
