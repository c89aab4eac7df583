/*
 * Passes each call on to the one installed cache. Without it, fetching finds nothing and storing
 * and purging do nothing.
 */
#include "client/assets/LocalCache.h"

namespace zantalia {

// The static inside a function is made at its first use, so no caller can come before it.
static runtime::Ref<ILocalCacheImpl>& installedCache() {
    static runtime::Ref<ILocalCacheImpl> impl;
    return impl;
}

void LocalCache::setImpl(runtime::Ref<ILocalCacheImpl> impl) { installedCache() = std::move(impl); }
std::optional<std::string> LocalCache::fetch(std::string_view key) {
    return installedCache() ? installedCache()->fetch(key) : std::nullopt;
}
void LocalCache::store(std::string_view key, std::string_view bytes) {
    if (installedCache()) installedCache()->store(key, bytes);
}
void LocalCache::storeBitmapData(std::string_view key, const runtime::Pixels& bitmap) {
    if (installedCache()) installedCache()->storeBitmapData(key, bitmap);
}
bool LocalCache::fetchBitmapData(std::string_view key, const ILocalCacheImpl::BitmapCallback& callback) {
    // False without a cache, too; the callback is then dropped.
    return installedCache() && installedCache()->fetchBitmapData(key, callback);
}
void LocalCache::purge() {
    if (installedCache()) installedCache()->purge();
}

}  // namespace zantalia
