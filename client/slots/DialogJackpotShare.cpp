#include "client/slots/DialogJackpotShare.h"

#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "runtime/Bitmap.h"

namespace zantalia {

using namespace runtime;

static constexpr double kPhotoScale = 0.75;

static Ref<Dlb> choice(const char* key, const std::vector<DialogJackpotShare::Function>& roads) {
    const auto button = make<Dlb>(LS(key));
    const auto onClick = [roads] {
        for (const auto& road : roads) road();
    };
    button->listen(EventDlbClick::DLB_CLICK, button, onClick);
    return button;
}

DialogJackpotShare::DialogJackpotShare(const std::shared_ptr<Pixels>& photo, const Function& post,
                                       const Function& share)
    : DialogBase2(int(photo->width() * kPhotoScale) + 32, 0,
                  {choice("profile.button.share", {share}), choice("profile.button.save", {post}),
                   choice("profile.button.both", {post, share})},
                  LS("jackpot.share.dialog.title"), {.fCloseX = true}) {
    const auto picture = make<Bitmap>(photo);
    picture->setScale(kPhotoScale);
    const auto text =
        TextHelper::buildWrappedText(Styles::textformatDialogText, LS("jackpot.share.dialog.fbtext"), dxWidthInner());
    const Layr::List rows = {picture, 8, text};
    resize(-1, Layr::dyRglayp(rows), true);
    Layr::listV(Layr::Top, yTop(), rows, this);
    Layr::alignX(Layr::Left, xLeft(), rows);
}

}  // namespace zantalia
