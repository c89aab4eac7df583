#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "runtime/Callback.h"
#include "runtime/Pixels.h"

namespace zantalia {

// A place on the device for files that were downloaded, by key.
class ILocalCacheImpl {
public:
    using BitmapCallback = runtime::Callback<void(runtime::PixelsPtr)>;

    virtual ~ILocalCacheImpl() = default;
    virtual std::optional<std::string> fetch(std::string_view key) = 0;
    virtual void store(std::string_view key, std::string_view bytes) = 0;
    virtual void storeBitmapData(std::string_view key, const runtime::Pixels& bitmap, int quality = 50) = 0;
    // True when it is there; the bitmap comes later.
    virtual bool fetchBitmapData(std::string_view key, const BitmapCallback& callback) = 0;
    virtual void purge() = 0;
};

// The cache in use. Until the program's start installs one, nothing is kept.
class LocalCache {
public:
    static void setImpl(runtime::Ref<ILocalCacheImpl> impl);
    static std::optional<std::string> fetch(std::string_view key);
    static void store(std::string_view key, std::string_view bytes);
    static void storeBitmapData(std::string_view key, const runtime::Pixels& bitmap);
    static bool fetchBitmapData(std::string_view key, const ILocalCacheImpl::BitmapCallback& callback);
    static void purge();
};

}  // namespace zantalia
