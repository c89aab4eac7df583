#pragma once
#include <string>
#include <string_view>

#include "client/core/helpers/NamedValues.h"
#include "runtime/Callback.h"
#include "runtime/Event.h"

namespace zantalia {

// What goes with a link: named values, or an event that stays where it is during the call.
struct LinkParameter {
    LinkParameter(std::nullptr_t = nullptr) {}
    LinkParameter(Ref<NamedValues> v) : values(std::move(v)) {}
    LinkParameter(runtime::Event& e) : event(&e) {}
    Ref<NamedValues> values;
    runtime::Event* event = nullptr;
};

// Routes internal links: a key, perhaps "/" and a path, perhaps "?" and variables, as in "profile?userid=42". Whoever
// knows a kind of link registers a handler.
class SystemLink {
public:
    using Parameter = LinkParameter;
    // Says whether it took the link.
    using Handler = runtime::Callback<bool(const std::string& link, const Parameter& parameter)>;

    static constexpr char COIN_UPDATE[] = "coins";

    static void addHandler(const Handler& handler);
    static void removeHandler(const Handler& handler);
    // True when somebody took it.
    static bool navigateTo(const std::string& link, const Parameter& parameter = nullptr);
    static void questEvent(std::string_view action);
    // May end in "&icon=", "&link=", "&color=", "&button=", "&until=" with their values; all before is shown as it is.
    static void toast(std::string_view text);
    static void worldEvent(runtime::Event& event);
    static void reset();
};

}  // namespace zantalia
