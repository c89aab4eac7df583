#pragma once
#include <string>

#include "client/gpu/assets/Qloadmgr.h"
#include "runtime/Texture.h"

namespace zantalia {

class Atlas;

// What every texture of a manager's can say of itself.
class TextureCommon {
public:
    virtual ~TextureCommon() = default;
    virtual const std::string& txnameDebug() const = 0;
    virtual const std::string& urlDebug() const = 0;
    virtual bool fLoading() const = 0;  // one whose file cannot be had counts as loaded, and shows nothing
    virtual bool fDisposed() const = 0;
    virtual bool fFromManifest() const = 0;
    virtual std::size_t cbyteMemorySize() const = 0;
};

// One file in one size: a picture, or a movie that is drawn once. All that show it share it. It has its size before its
// file has come.
class TextureMaster : public runtime::Texture, public TextureCommon {
public:
    struct Request {
        std::string txnameDebug, urlDebug, url;
        double width, height;    // in units
        double pctTextureScale;  // pixels to a unit, for movies
        bool fFromManifest = false;
        const Kloadfail& kloadfail = Kloadfail::Error;
    };
    explicit TextureMaster(const Request& request);
    ~TextureMaster() override;
    void loadFile();

    double width() const override { return request_.width; }
    double height() const override { return request_.height; }
    double scale() const override { return request_.pctTextureScale; }

    const std::string& url() const { return request_.url; }
    const std::string& txnameDebug() const override { return request_.txnameDebug; }
    const std::string& urlDebug() const override { return request_.urlDebug; }
    bool fLoading() const override { return fLoading_; }
    bool fDisposed() const override { return false; }
    bool fFromManifest() const override { return request_.fFromManifest; }
    std::size_t cbyteMemorySize() const override;

private:
    void onLoaded(gpu::QloaderModule& qloader);

    Request request_;
    Ref<gpu::Qloader> qloader_;
    bool fLoading_ = false;
};

// A texture as a manager hands it out: all of a master, or a part of it.
class TextureSubExtended : public runtime::SubTexture, public TextureCommon {
public:
    TextureSubExtended(const Ref<TextureMaster>& master, const Cut& cut, std::string txnameDebug, std::string urlDebug)
        : SubTexture(master, cut),
          master_(master.get()),
          txnameDebug_(std::move(txnameDebug)),
          urlDebug_(std::move(urlDebug)) {}

    TextureMaster& master() const { return *master_; }
    const std::string& txnameDebug() const override { return txnameDebug_; }
    const std::string& urlDebug() const override { return urlDebug_; }
    bool fLoading() const override { return master_->fLoading(); }
    bool fDisposed() const override { return fDisposed_; }
    bool fFromManifest() const override { return master_->fFromManifest(); }
    std::size_t cbyteMemorySize() const override { return master_->cbyteMemorySize(); }
    void dispose() override { fDisposed_ = true; }

private:
    TextureMaster* master_;  // the parent, which is held
    std::string txnameDebug_, urlDebug_;
    bool fDisposed_ = false;
};

// Knows the masters that somebody shows.
class CacheTexture {
public:
    static Ref<TextureSubExtended> createTexture(const TextureMaster::Request& request,
                                                 const runtime::SubTexture::Cut& cut = {});
    static std::size_t cbyteTotalMemory();
    static int ctextureMaster();
    static void reload();  // every file anew
};

// The bytes of files, shared by all who hold them.
class CacheByteArray {
public:
    using Bytes = std::shared_ptr<const std::string>;
    // Calls back later; with none when the file cannot be had.
    static void loadBytes(const std::string& url, const Callback<void(const Bytes&)>& onComplete);
    static Bytes getBytes(const std::string& url);  // of a file that somebody holds, or none
};

}  // namespace zantalia
