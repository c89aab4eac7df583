#pragma once
#include <functional>
#include <string>

#include "client/core/localization/LString.h"
#include "runtime/Callback.h"
#include "runtime/DisplayObject.h"

namespace zantalia {

// A short notice that slides in: showToast({.text = LS("toaster.levelupyou", name, level), .icon = "events_icon"}).
struct Toast {
    FString text = {};
    std::string icon = {};                            // a symbol of the art library, or an address
    runtime::Ref<runtime::DisplayObject> image = {};  // in the icon's place
    std::string link = {};                            // what a tap leads to
    runtime::Callback<void()> onLink = {};
    int priority = 0;        // 1: something has come, ended or been lost. It isn't dropped, whatever he does now
    std::string sound = {};  // played when it shows
    runtime::Ref<runtime::DisplayObject> button = {};
    std::string coinReward = {};
    std::uint32_t color = 0;            // 0: the usual one
    std::function<bool()> isTrue = {};  // asked when it shows, perhaps a while later
};

}  // namespace zantalia
