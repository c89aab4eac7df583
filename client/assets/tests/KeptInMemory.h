#pragma once
#include <map>

#include "client/assets/LocalCache.h"

namespace zantalia {

// What a device keeps, by address.
struct KeptInMemory : runtime::Shared, ILocalCacheImpl {
    std::optional<std::string> fetch(std::string_view key) override {
        auto found = files.find(std::string(key));
        return found == files.end() ? std::nullopt : std::optional(found->second);
    }
    void store(std::string_view key, std::string_view bytes) override { files[std::string(key)] = bytes; }
    void storeBitmapData(std::string_view, const runtime::Pixels&, int) override {}
    bool fetchBitmapData(std::string_view, const BitmapCallback&) override { return false; }
    void purge() override { files.clear(); }
    std::map<std::string, std::string> files;
};

}  // namespace zantalia
