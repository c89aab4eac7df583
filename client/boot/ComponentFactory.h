#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "client/boot/Component.h"
#include "runtime/Callback.h"
#include "runtime/DisplayObject.h"

namespace zantalia {

// The feature modules by key: what makes a new one. Each enters itself, once, beside its class:
//
//     static const Components::Entry<Beach> kBeachModule("beach");
class Components {
public:
    using Maker = std::function<Ref<runtime::DisplayObject>()>;
    template <class T>
    struct Entry {
        explicit Entry(const std::string& key) {
            enter(key, [] { return runtime::make<T>(); });
        }
    };

    static const Maker* find(std::string_view key);
    // For tests, until the next reset: takes the place of the module that entered itself. With no maker there is none.
    static void register_(const std::string& key, Maker maker);
    template <class T>
    static void register_(const std::string& key) {
        register_(key, [] { return runtime::make<T>(); });
    }
    static void reset();

private:
    static void enter(const std::string& key, Maker maker);
};

// Makes feature modules by name: "games/info/shell" under the content path.
class ComponentFactory {
public:
    using Complete = runtime::Callback<void(const Ref<runtime::DisplayObject>& module)>;
    using Progress = runtime::Callback<void(double loaded, double total)>;
    using Error = runtime::Callback<void(const std::string& text)>;

    static bool isRegistered(std::string_view address);
    // The module comes two frames later, when the caller is still there. An address without a module raises an error:
    // whoever has it from outside asks isRegistered first.
    static void createComponent(const std::string& address, const Ref<NamedValues>& params = nullptr,
                                Complete onComplete = nullptr, Progress onProgress = nullptr, Error onError = nullptr);
    static void unloadComponent(runtime::DisplayObject*) {}  // built-in modules have no file to let go
    // The last part of the address's path, up to its first dot.
    static std::string moduleKey(std::string_view address);
};

}  // namespace zantalia
