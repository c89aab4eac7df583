#include "client/shell/ModuleSlot.h"

#include "client/boot/ComponentFactory.h"
#include "client/boot/Interface.h"
#include "client/diag/Output.h"
#include "client/shell/ShellResources.h"

namespace zantalia {

using runtime::DisplayObject;

void ModuleSlot::use(Ready onReady, const Ref<NamedValues>& params) {
    if (module_) return onReady(*module_);
    waiting_.push_back(std::move(onReady));
    if (!fLoading_) load(params);
}

void ModuleSlot::load(const Ref<NamedValues>& params) {
    std::string address = Interface::cdnPathOffset() + "games/info/" + key_;
    int load = ++load_;
    if (!ComponentFactory::isRegistered(address)) return failed("there is no such module", load);
    fLoading_ = true;
    if (loadingBar_ == LoadingBar::Shown) ShellResources::showLoadingBar();
    ComponentFactory::createComponent(
        address, params ? params : runtime::make<NamedValues>(),
        {this, [this, load](const Ref<DisplayObject>& module) { loaded(module, load); }}, nullptr,
        {this, [this, load](const std::string& text) { failed(text, load); }});
}

void ModuleSlot::loaded(const Ref<DisplayObject>& module, int load) {
    if (load != load_) return;
    fLoading_ = false;
    module_ = module;
    closeBar();
    for (const Ready& onReady : std::exchange(waiting_, {})) {
        if (module_ == module) onReady(*module);
    }
}

void ModuleSlot::failed(const std::string& text, int load) {
    if (load != load_) return;
    fLoading_ = false;
    waiting_.clear();
    closeBar();
    Output::warn("Module " + key_ + " failed to load: " + text);
    if (onMissing) onMissing();
}

void ModuleSlot::closeBar() {
    if (loadingBar_ == LoadingBar::Shown) ShellResources::hideLoadingBar();
}

bool ModuleSlot::isShown() const { return module_ && module_->stage(); }

void ModuleSlot::hide() {
    if (module_) module_->removeFromParent();
}

void ModuleSlot::drop() {
    if (fLoading_) closeBar();
    hide();
    module_.reset();
    waiting_.clear();
    fLoading_ = false;
    ++load_;
}

}  // namespace zantalia
