#include "client/rooms/addons/ShopDoor.h"

#include "client/boot/ComponentFactory.h"
#include "client/boot/Version.h"
#include "client/shellui/ShellDialogContainer.h"
#include "client/ui/ask.h"

namespace zantalia {

ShopDoor::ShopDoor(const std::string& address)
    : shop_(runtime::make<ModuleSlot>(ComponentFactory::moduleKey(address))) {
    shop_->onMissing = {this, [] { inform(LS("shell.notready.title"), LS("shell.notready.text")); }};
}

void ShopDoor::open() {
    const auto show = [this](runtime::DisplayObject& module) {
        module.listen("close", this, &ShopDoor::close);
        if (auto* dialogs = ShellDialogContainer::getInstance()) {
            dialogs->addChildCentered(Ref<runtime::DisplayObject>(&module));
        }
    };
    shop_->use({this, show}, runtime::make<NamedValues>(std::initializer_list<std::pair<const std::string, Value>>{
                                 {"v", Version::getCoreVersion()}}));
}

}  // namespace zantalia
