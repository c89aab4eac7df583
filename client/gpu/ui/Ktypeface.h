#pragma once
#include "client/core/object_cleanup/Cancellable.h"

namespace zantalia {

class Rasterfont;

// A face for texts of the GPU side. Some have a raster font beside it: letters drawn beforehand, for texts that change
// all the time.
class Ktypeface : public Shared {
public:
    static Ktypeface &Arial, &CurseCasual, &AllerBold, &AllerRegular, &Verveine, &AHDN, &Vinque, &UniversLTPro45Light,
        &Digital, &DigitalItalic;

    const std::string& nameNativeFont() const { return nameNativeFont_; }
    const Ref<Rasterfont>& rasterfont() const { return rasterfont_; }  // none once it could not be loaded

    // Calls on a later frame, when the raster font is there, or there is none to be had.
    Ref<Cancellable> load(Autocleaner* autocleaner, const runtime::Callback<void(Ktypeface&)>& onLoaded);
    static Ref<Cancellable> loadBatch(Autocleaner* autocleaner, const std::vector<Ktypeface*>& rgktypeface,
                                      const runtime::Callback<void()>& onComplete);
    static void reset();  // as at the start

private:
    Ktypeface(std::string nameNativeFont, std::string nameRasterfont);
    static Ktypeface& mk(const char* nameNativeFont, const char* nameRasterfont = "");
    void forget();
    void onRasterfont();

    const std::string nameNativeFont_, nameRasterfont_;
    Ref<Rasterfont> rasterfont_;
    std::vector<Ref<CancellableCallback<Ktypeface&>>> waiting_;
};

}  // namespace zantalia
