#pragma once
#include "client/core/object_cleanup/Cancellable.h"
#include "client/core/tweening/Tweener.h"
#include "client/gpu/assets/CacheTexture.h"
#include "runtime/GpuSprite.h"

namespace zantalia {

// A picture of a manager's texture.
class ImageX : public runtime::GpuImage {
public:
    explicit ImageX(const Ref<runtime::Texture>& texture);
    // Invisible until its texture has loaded. Once only; the result ends it.
    Ref<Cancellable> fadeInUponLoad(Autocleaner* autocleaner, double dtick, EasingFunction easing = nullptr,
                                    Callback<void(ImageX&)> onStart = nullptr,
                                    Callback<void(ImageX&)> onComplete = nullptr);
    void dispose() override;

private:
    Ref<CancellableForAutoclean> fading_;
    Ref<Tweener> tweener_;
};

class Armature;

// Hands out textures by the names of the loaded manifests, and takes them all back when it is disposed, which its owner
// does. They have their size at once and show when their files have come.
class Txman : public Shared, public Disposable {
public:
    explicit Txman(Autocleaner& owner) : Txman(&owner) {}
    explicit Txman(Autocleaner* owner);  // without one, whoever made it disposes it
    ~Txman() override;

    Ref<TextureSubExtended> create(const std::string& txname);
    Ref<TextureSubExtended> createFromPng(const std::string& url, double width, double height,
                                          const Kloadfail& kloadfail = Kloadfail::Error);
    // Snapping makes it a power of two pixels wide.
    Ref<TextureSubExtended> createFromMovie(const std::string& url, double width, double height,
                                            bool fSnapToPowerOfTwo = false);
    // A width or height above 0 stretches it.
    Ref<ImageX> createImage(const std::string& txname, double width = -1, double height = -1);
    // Without a band at each edge, so that neighbours meet without seams.
    Ref<ImageX> createImageWithInsetTextureEdges(
        const std::string& txname, double insetLeft = 1, double insetTop = 1, double insetRight = 1,
        double insetBottom = 1, double width = -1, double height = -1);
    Ref<ImageX> createImageFromMovie(const std::string& url, double width, double height,
                                     bool fSnapToPowerOfTwo = false);
    // Of an animation that a loaded manifest lists; none without its data. No name: the first one.
    Ref<Armature> buildArmature(const std::string& txname, const std::string& nameArmature = {});
    void destroy(const runtime::Texture* texture);
    // An image with its texture, unless the manager has gone or taken it back already.
    static void destroyImage(const runtime::Weak<Txman>& txman, ImageX& image);

    // While any manager uses an atlas, all take their textures from it. Lazy: its pages load with the first texture.
    void useAtlas(const std::string& txname, bool fLazyLoad = false);
    void releaseAtlas(const std::string& txname);

    // The file of a texture, as it is. It is held until it is released.
    using Bytes = CacheByteArray::Bytes;
    void loadBytes(const std::string& txname, Callback<void(const std::string& txname, const Bytes&)> onComplete);
    Bytes getBytes(const std::string& txname);
    void releaseBytes(const Bytes& bytes);

    bool fLoadingAssets() const;
    using Function = Callback<void(Txman&)>;
    // Call on a later frame, when nothing loads any more: here; or in the managers of objects below the owner; or in
    // those and in all of the owner's own.
    void waitForAssetsToLoad(const Function& onComplete);
    void waitForChildrenToLoad(const Function& onComplete);
    void waitForChildrenAndSiblingsToLoad(const Function& onComplete);
    static Ref<Cancellable> waitForTextureToLoad(Autocleaner* autocleaner, const Ref<runtime::Texture>& texture,
                                                 Callback<void(runtime::Texture&)> onLoaded);
    void dispose() override;

    // --- for developers ---
    static const std::vector<Txman*>& rgtxmanInUse();
    Autoclean* autocleanDebug() const { return place_.scope(); }
    const std::vector<Ref<TextureSubExtended>>& rgtextureCreated() const { return textures_; }
    int cbyteArray() const { return int(bytes_.size()); }
    const std::string& stCallerLocation() const { return callerLocation_; }

private:
    enum Scope { Own, Children, ChildrenAndSiblings, kcScope };
    struct Wait {
        std::vector<Function> functions;
        bool fPending = false;
    };
    struct Use {
        Ref<Atlas> atlas;
        std::vector<Ref<TextureSubExtended>> pages;
    };
    Ref<TextureSubExtended> createRaw(const TextureMaster::Request& request, const runtime::SubTexture::Cut& cut = {});
    Ref<TextureSubExtended> createFromAtlas(const std::string& txname);
    void wait(Scope scope, const Function& onComplete);
    void check(Scope scope);
    bool isLoading(Scope scope) const;
    bool fNeeded() const;

    AutocleanPlace place_;
    std::vector<Ref<TextureSubExtended>> textures_;
    std::vector<Use> atlases_;
    std::vector<std::pair<std::string, Bytes>> bytes_;
    int cbytesLoading_ = 0;
    Wait waits_[kcScope];
    bool fDisposed_ = false;
    std::string callerLocation_;
};

}  // namespace zantalia
