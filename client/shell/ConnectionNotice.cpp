#include "client/shell/ConnectionNotice.h"

#include "client/core/PlayerReset.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static Ref<Sprite>& noticeShown() {
    static auto& notice = *new Ref<Sprite>;
    return notice;
}

void ConnectionNotice::show() {
    constexpr double kTop = 56, kMargin = 18, kHeight = 40;
    if (noticeShown() || !stage2d()) return;
    auto notice = make<Sprite>();
    notice->setName("connectionLost");
    notice->setTouchable(false);
    auto words = TextHelper::buildDialogText(LS("shell.connection.lost"),
                                             TextHelper::setFormat(16, "FFF_LT65Bold", Colors::Ink));
    const double width = words->width() + 2 * kMargin;
    DrawUtils::fillRoundRect(notice->graphics(), 0, 0, width, kHeight, Colors::Gold, 20);
    words->setPosition(kMargin, (kHeight - words->height()) / 2);
    notice->addChild(words);
    notice->setPosition((stage2d()->width() - width) / 2, kTop);
    stage2d()->addChild(notice);
    noticeShown() = notice;
}

void ConnectionNotice::hide() {
    if (const Ref<Sprite> notice = std::exchange(noticeShown(), nullptr)) notice->removeFromParent();
}
static const PlayerReset::Entry kNoNotice(&ConnectionNotice::hide);

}  // namespace zantalia
