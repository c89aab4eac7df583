/*
 * Creates the fixed set of typefaces and loads a raster font when it is first asked for. Callers
 * of load wait in waiting_ until onRasterfont has the result; a font that failed is dropped, and
 * load then treats the face like one that has none. loadBatch counts down over several faces, and
 * reset puts the faces back to unloaded without calling those that wait.
 */
#include "client/gpu/ui/Ktypeface.h"

#include "client/gpu/core/Output.h"
#include "client/gpu/ui/Rasterfont.h"

namespace zantalia {

using runtime::Callback;
using runtime::make;

static std::vector<Ktypeface*>& allTypefaces() {
    // A local static, because the typeface constants below call mk during static initialization
    // and need the list by then.
    static auto& all = *new std::vector<Ktypeface*>;
    return all;
}

Ktypeface& Ktypeface::Arial = mk("Arial");
Ktypeface& Ktypeface::CurseCasual = mk("CurseCasual", "cursecasual");
Ktypeface& Ktypeface::AllerBold = mk("Aller Bold", "aller_bold");
Ktypeface& Ktypeface::AllerRegular = mk("Aller Regular", "aller_regular");
Ktypeface& Ktypeface::Verveine = mk("Verveine", "verveine");
Ktypeface& Ktypeface::AHDN = mk("AHDN");
Ktypeface& Ktypeface::Vinque = mk("Vinque");
Ktypeface& Ktypeface::UniversLTPro45Light = mk("Univers LT Pro 45 Light");
Ktypeface& Ktypeface::Digital = mk("Digital-7");
Ktypeface& Ktypeface::DigitalItalic = mk("Digital-7Italic");

Ktypeface::Ktypeface(std::string nameNativeFont, std::string nameRasterfont)
    : nameNativeFont_(std::move(nameNativeFont)), nameRasterfont_(std::move(nameRasterfont)) {
    forget();
}

Ktypeface& Ktypeface::mk(const char* nameNativeFont, const char* nameRasterfont) {
    allTypefaces().push_back(new Ktypeface(nameNativeFont, nameRasterfont));  // for the program's life
    return *allTypefaces().back();
}

void Ktypeface::forget() {
    rasterfont_ = nameRasterfont_.empty() ? nullptr : make<Rasterfont>(nameRasterfont_);
    waiting_.clear();
}

void Ktypeface::reset() {
    for (Ktypeface* face : allTypefaces()) face->forget();
}

Ref<Cancellable> Ktypeface::load(Autocleaner* autocleaner, const Callback<void(Ktypeface&)>& onLoaded) {
    auto callback = make<CancellableCallback<Ktypeface&>>(autocleaner, onLoaded);
    if (!rasterfont_ || rasterfont_->fLoaded()) {
        // Queued although nothing is left to load, so that the callback doesn't run inside load.
        Delayer::queue([this, callback] { callback->doCallback(*this); });
        return callback;
    }
    waiting_.push_back(callback);
    // The first caller starts the loading, later ones only join the list.
    if (!rasterfont_->fLoading()) rasterfont_->load(nullptr, {this, &Ktypeface::onRasterfont});
    return callback;
}

void Ktypeface::onRasterfont() {
    if (rasterfont_->fLoadFailed()) {
        // Copied first, as dropping the reference may free the font.
        const std::string name = rasterfont_->name();
        rasterfont_ = nullptr;
        gpu::Output::error(this, "Raster Font failed to load: " + name);
    }
    while (!waiting_.empty()) {
        const auto callback = waiting_.front();
        // An entry leaves the list before it is called, so a callback that calls load or reset
        // finds the list in order.
        waiting_.erase(waiting_.begin());
        callback->doCallback(*this);
    }
}

namespace {

struct TypefaceBatch : Shared {
    void onTypeface() {
        // With three faces, left goes 2, 1, 0, and the third report completes the batch.
        if (--left > 0) return;
        callback->doCallback();
        // Has to stay last, since it may delete this object.
        self = nullptr;
    }
    std::size_t left = 0;
    Ref<CancellableCallback<>> callback;
    Ref<TypefaceBatch> self;  // while it waits
};

}  // namespace

Ref<Cancellable> Ktypeface::loadBatch(Autocleaner* autocleaner, const std::vector<Ktypeface*>& rgktypeface,
                                      const Callback<void()>& onComplete) {
    auto callback = make<CancellableCallback<>>(autocleaner, onComplete);
    // An empty batch has no face that could count it down.
    if (rgktypeface.empty()) callback->doCallbackNextFrame();
    if (rgktypeface.empty()) return callback;
    auto batch = make<TypefaceBatch>();
    batch->left = rgktypeface.size();
    batch->callback = callback;
    batch->self = batch;
    for (Ktypeface* face : rgktypeface) face->load(nullptr, {batch, &TypefaceBatch::onTypeface});
    return callback;
}

}  // namespace zantalia
