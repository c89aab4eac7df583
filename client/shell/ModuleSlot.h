#pragma once
#include <string>
#include <vector>

#include "client/core/helpers/NamedValues.h"
#include "runtime/Callback.h"
#include "runtime/DisplayObject.h"

namespace zantalia {

// A feature module that is made when first asked for, and kept: ModuleSlot profile_{"profile"}. One load at a time,
// however often it is asked for meanwhile.
class ModuleSlot : public Shared {
public:
    using Ready = runtime::Callback<void(runtime::DisplayObject& module)>;
    enum class LoadingBar { None, Shown };

    explicit ModuleSlot(std::string key, LoadingBar loadingBar = LoadingBar::Shown)
        : key_(std::move(key)), loadingBar_(loadingBar) {}

    // At once when the module is there; never when it cannot be made.
    void use(Ready onReady, const Ref<NamedValues>& params = nullptr);
    void use() { use(nullptr); }

    // Somebody asked for a module that cannot be had.
    runtime::Callback<void()> onMissing;

    bool isLoaded() const { return module_.get(); }
    bool isLoading() const { return fLoading_; }
    bool isShown() const;
    runtime::DisplayObject* module() const { return module_.get(); }
    // The module as what it is, or none.
    template <class T>
    T* as() const {
        return dynamic_cast<T*>(module_.get());
    }

    void hide();
    // Hides it and lets it go: the next use makes a new one. What still loads is dropped when it comes.
    void drop();

private:
    void load(const Ref<NamedValues>& params);
    void loaded(const Ref<runtime::DisplayObject>& module, int load);
    void failed(const std::string& text, int load);
    void closeBar();

    std::string key_;
    LoadingBar loadingBar_;
    Ref<runtime::DisplayObject> module_;
    std::vector<Ready> waiting_;
    bool fLoading_ = false;
    int load_ = 0;
};

}  // namespace zantalia
