#include "client/shell/ServerNews.h"

#include <map>

#include "client/diag/Output.h"

namespace zantalia {

static std::multimap<int, ServerNews::Function>& newsListeners() {
    static std::multimap<int, ServerNews::Function> listeners;
    return listeners;
}

void ServerNews::add(MsgTag kind, Function function) { newsListeners().emplace(kind.getValue(), function); }

void ServerNews::tell(Shell& shell, const Message& message) {
    const auto [first, last] = newsListeners().equal_range(message.getTag().getValue());
    for (auto entry = first; entry != last; ++entry) {
        try {
            entry->second(shell, message.getBody());
        } catch (const std::exception& error) {
            Output::error("News of " + message.getTag().toDebugString() + " failed: " + error.what());
        }
    }
}

}  // namespace zantalia
