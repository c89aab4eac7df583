#pragma once
#include "client/core/localization/LString.h"

namespace zantalia::gpu {

// Here a list given first is the list of parameters.
template <class... P>
LString LS(std::string key, const P&... params) {
    return zantalia::LS(std::move(key), params...);
}
template <class T>
LString LS(std::string key, const std::vector<T>& params) {
    std::vector<FString> texts;
    for (const T& param : params) texts.push_back(detail::textParameter(param));
    return LString(std::move(key), std::move(texts));
}
using zantalia::FS;

}  // namespace zantalia::gpu
