#pragma once
#include "runtime/Sprite.h"

namespace zantalia {

// The picture of a thing that somebody won, as large as fits into a square.
runtime::Ref<runtime::Sprite> prizePicture(const std::string& url, int size,
                                           const runtime::Callback<void()>& onLoaded = nullptr);

}  // namespace zantalia
