#include "client/inventory/list/CartDialogs.h"

#include <map>

#include "client/model/Pcache.h"
#include "client/ui/ask.h"

namespace zantalia {

static std::map<int, CartDialogs::Maker>& cartDialogs() {
    static std::map<int, CartDialogs::Maker> all;
    return all;
}

void CartDialogs::add(const Kcart& kcart, Maker maker) { cartDialogs()[kcart.value()] = maker; }

void CartDialogs::open(const Kcart& kcart, const runtime::Callback<void()>& onClosed) {
    const auto maker = cartDialogs().find(kcart.value());
    if (maker == cartDialogs().end() || !Pcache::playerMe()) {
        inform(LS("shell.notready.title"), LS("shell.notready.text"));
        return;
    }
    auto dialog = maker->second(*Pcache::playerMe());
    if (onClosed) {
        dialog->listen("close", dialog, [onClosed] { onClosed(); });
    }
    dialog->showModal();
}

}  // namespace zantalia
