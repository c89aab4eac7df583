#include "client/signin/MobileLocalCacheImpl.h"

#include "runtime/FileCache.h"
#include "runtime/Pictures.h"

namespace zantalia {

MobileLocalCacheImpl::MobileLocalCacheImpl() : files_(runtime::make<runtime::FileCache>()) {}
MobileLocalCacheImpl::~MobileLocalCacheImpl() = default;

std::optional<std::string> MobileLocalCacheImpl::fetch(std::string_view key) { return files_->fetch(key); }
void MobileLocalCacheImpl::store(std::string_view key, std::string_view bytes) { files_->store(key, bytes); }
void MobileLocalCacheImpl::storeBitmapData(std::string_view key, const runtime::Pixels& bitmap, int quality) {
    files_->store(key, runtime::encodeJpeg(bitmap, quality));
}

bool MobileLocalCacheImpl::fetchBitmapData(std::string_view key, const BitmapCallback& callback) {
    std::optional<std::string> file = files_->fetch(key);
    if (file && !runtime::pictureSize(*file)) {
        files_->remove(key);
        file.reset();
    }
    if (!file) return false;
    runtime::decodePictureLater(std::move(*file), callback);
    return true;
}

void MobileLocalCacheImpl::purge() { files_->purge(); }

}  // namespace zantalia
