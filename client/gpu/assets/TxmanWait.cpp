// Waiting for textures, and pictures that appear when theirs have come.
#include "client/core/helpers/Assert.h"
#include "client/core/time/FrameTick.h"
#include "client/gpu/assets/Txman.h"
#include "client/gpu/core/Output.h"

namespace zantalia {

using namespace runtime;

static constexpr double kCheckManager = 50, kCheckTexture = 100;

bool Txman::fLoadingAssets() const {
    const auto isLoading = [](const auto& texture) { return texture->fLoading(); };
    return cbytesLoading_ > 0 || std::any_of(textures_.begin(), textures_.end(), isLoading) ||
           std::any_of(atlases_.begin(), atlases_.end(), [&](const Use& use) {
               return std::any_of(use.pages.begin(), use.pages.end(), isLoading);
           });
}

// Managers that a scope tracks itself count with `fTracked`; those of scopes below it always do.
static bool isAnyLoading(const Autoclean& scope, bool fTracked) {
    for (const Ref<Disposable>& tracked : scope.rgdisposableSystemPrivate()) {
        if (auto txman = dynamic_cast<Txman*>(tracked.get())) {
            if (fTracked && txman->fLoadingAssets()) return true;
        } else if (auto owner = dynamic_cast<Autocleaner*>(tracked.get())) {
            const Autoclean* below = owner->autoclean();
            if (below && below != &scope && isAnyLoading(*below, true)) return true;
        }
    }
    return false;
}

bool Txman::isLoading(Scope scope) const {
    if (fLoadingAssets()) return true;
    return scope != Own && place_.scope() && isAnyLoading(*place_.scope(), scope == ChildrenAndSiblings);
}

void Txman::wait(Scope scope, const Function& onComplete) {
    Assert::check(
        scope == Own || place_.scope(), "Cannot wait for children to load when we do not have an autocleaner object");
    if (scope != Own && !place_.scope()) return;
    Wait& wait = waits_[scope];
    auto found = std::find(wait.functions.begin(), wait.functions.end(), onComplete);
    if (found == wait.functions.end()) wait.functions.push_back(onComplete);
    if (!std::exchange(wait.fPending, true)) Delayer::nextFrame({this, [this, scope] { check(scope); }});
}

void Txman::check(Scope scope) {
    if (fDisposed_) return;
    if (isLoading(scope)) {
        Delayer::call(kCheckManager, {this, [this, scope] { check(scope); }});
        return;
    }
    waits_[scope].fPending = false;
    for (const Function& function : std::exchange(waits_[scope].functions, {})) {
        FrameTick::callSafely([&] { function(*this); });
    }
}

void Txman::waitForAssetsToLoad(const Function& onComplete) { wait(Own, onComplete); }
void Txman::waitForChildrenToLoad(const Function& onComplete) { wait(Children, onComplete); }
void Txman::waitForChildrenAndSiblingsToLoad(const Function& onComplete) { wait(ChildrenAndSiblings, onComplete); }

// --- one texture ---

// The manager's texture that this one is a part of, or none.
static TextureCommon* managedTexture(Texture* texture) {
    while (texture) {
        if (auto managed = dynamic_cast<TextureSubExtended*>(texture)) return managed;
        auto part = dynamic_cast<SubTexture*>(texture);
        texture = part ? part->parent().get() : nullptr;
    }
    return nullptr;
}

using TextureCallback = CancellableCallback<Texture&>;

static void checkTexture(const Ref<TextureCallback>& callback, const Ref<Texture>& texture) {
    if (callback->fCancelled()) return;
    const TextureCommon& managed = *managedTexture(texture.get());
    if (managed.fDisposed()) {
        gpu::Output::warn(
            "Txman", "Waiting for texture to load that has already been disposed of: " + managed.txnameDebug());
    } else if (managed.fLoading()) {
        Delayer::queueAt(kCheckTexture, [=] { checkTexture(callback, texture); });
    } else {
        Delayer::queue([=] { callback->doCallback(*texture); });
    }
}

Ref<Cancellable> Txman::waitForTextureToLoad(Autocleaner* autocleaner, const Ref<Texture>& texture,
                                             Callback<void(Texture&)> onLoaded) {
    auto callback = make<TextureCallback>(autocleaner, std::move(onLoaded));
    const bool fManaged = managedTexture(texture.get());
    Assert::check(fManaged, "We cannot wait for textures that were not created by Txman.");
    if (fManaged) checkTexture(callback, texture);
    return callback;
}

ImageX::ImageX(const Ref<Texture>& texture) : GpuImage(texture) {
    Assert::check(managedTexture(texture.get()), "ImageX can only be used with textures created by Txman");
}

Ref<Cancellable> ImageX::fadeInUponLoad(Autocleaner* autocleaner, double dtick, EasingFunction easing,
                                        Callback<void(ImageX&)> onStart, Callback<void(ImageX&)> onComplete) {
    if (fading_) return fading_;
    fading_ = make<CancellableForAutoclean>(autocleaner);
    setAlpha(0);
    Weak<Autoclean> scope = autocleaner ? autocleaner->autoclean() : nullptr;
    const auto start = [=, this] {
        if (fading_->fCancelled()) return;
        onStart(*this);
        tweener_ = Tweener::mk(scope.get(), this, dtick, easing)->tweenFromTo("alpha", 0, 1);
        tweener_->setComplete({this, [this, onComplete] { onComplete(*this); }})->start();
    };
    Txman::waitForTextureToLoad(autocleaner, texture(), {this, start});
    return fading_;
}

void ImageX::dispose() {
    GpuImage::dispose();
    if (fading_) fading_->cancel();
    if (tweener_) tweener_->dispose();
}

}  // namespace zantalia
