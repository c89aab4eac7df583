/*
 * Creates a tinted loading sign from the art library and places it once in the middle of a
 * container.
 */
#include "client/ui/KspriteLoading.h"

#include "client/assets/ArtLibrary.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Layr.h"
#include "client/ui/Palette.h"

namespace zantalia {

const KspriteLoading KspriteLoading::Wave("KspriteLoading");

Ref<runtime::DisplayObject> KspriteLoading::create(std::uint32_t color) const {
    Ref<runtime::DisplayObject> sign = ArtLibrary::create(art_);
    DrawUtils::setColor(*sign, Palette::here(color));
    return sign;
}

LoadWaiter::LoadWaiter(runtime::Container* dob, std::uint32_t color, const KspriteLoading* kspriteLoading)
    : sign_((kspriteLoading ? *kspriteLoading : KspriteLoading::Wave).create(color)) {
    constexpr int half = 18;
    // Half of 36 pixels is taken off instead of measuring the sign: a container 200 wide gives 100
    // - 18 = 82 for the left edge.
    int x = int(dob->width() / 2) - half, y = int(dob->height() / 2) - half;
    // This call adds the sign to the container; the next one finds it there and only moves it.
    Layr::alignX(Layr::Left, x, {sign_}, dob);
    Layr::alignY(Layr::Top, y, {sign_}, dob);
}

}  // namespace zantalia
