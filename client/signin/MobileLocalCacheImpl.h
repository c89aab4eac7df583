#pragma once
#include "client/assets/LocalCache.h"

namespace runtime {
class FileCache;
}

namespace zantalia {

// Downloaded files in the program's cache folder, 25 MB at most.
class MobileLocalCacheImpl : public runtime::Shared, public ILocalCacheImpl {
public:
    MobileLocalCacheImpl();
    ~MobileLocalCacheImpl() override;

    std::optional<std::string> fetch(std::string_view key) override;
    void store(std::string_view key, std::string_view bytes) override;
    void storeBitmapData(std::string_view key, const runtime::Pixels& bitmap, int quality = 50) override;
    bool fetchBitmapData(std::string_view key, const BitmapCallback& callback) override;
    void purge() override;

private:
    runtime::Ref<runtime::FileCache> files_;
};

}  // namespace zantalia
