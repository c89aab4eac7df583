#include "client/shellui/CrewInviteDialogs.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/web/SystemLink.h"
#include "client/ui/Colors.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static DialogRows invitationTitle() {
    auto row = make<Sprite>();
    auto words = TextHelper::buildDialogText(
        LS("shell.crew.joinour"), TextHelper::setFormat(20, Klocalefont::BOLD, Colors::Cream));
    auto sign = ArtLibrary::create("crew_icon");
    row->addChild(words);
    row->addChild(sign)->setPosition(words->width() + 8 - sign->bounds(sign.get()).x, words->height() / 2);
    return DialogRows{Ref<DisplayObject>(row)};
}

DialogCrewInvite::DialogCrewInvite(int crewID, const std::string& crewName, const std::string& inviter,
                                   Function callback)
    : DialogMessageBox(
          invitationTitle(),
          FS(LS("shell.crew.invite1", inviter, crewName).toString() +
             LS(callback ? "shell.crew.invite3" : "shell.crew.invite2").toString()),
          Dlbs{make<Dlb>(LS(callback ? "shell.crew.later" : "shell.crew.check"))}, 310, true) {
    const auto answer = std::make_shared<Answer>(kClose);
    rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, [crewID, answer, fLater = bool(callback)] {
        *answer = kSave;
        if (!fLater) SystemLink::navigateTo("profile/about?userid=" + std::to_string(crewID));
    });
    if (callback) listen("close", this, [answer, callback] { callback(*answer); });
}

DialogCrewJoin::DialogCrewJoin(const std::string& inviter, const std::string& crewName) {
    constexpr int kWidth = 168, kInner = 150, kButtonHeight = 36, kBorder = 12;
    setName("joinCrew");
    auto back = addChild(ArtLibrary::create("Crew_Invite_Background"));
    back->setX(-kBorder);
    back->setWidth(kWidth + 2 * kBorder);
    auto words = addChild(TextHelper::buildCenteredLabel(
        TextHelper::setFormat(14, Klocalefont::BOLD, Colors::Cream), LS("shell.crew.invite", inviter, crewName),
        kInner));
    words->setTouchable(false);
    words->setPosition((kWidth - kInner) / 2, 28);
    auto join = addChild(make<SpriteButtonText>(
        Kbutton::Positive(), LS("shell.crew.join"), Btncontrol::Function(this, [this] { dispatchEvent(Event(JOIN)); }),
        kInner, kButtonHeight));
    join->setName("joinCrewButton");
    join->setPosition((kWidth - join->width()) / 2, words->y() + words->height() + 8);
    auto close = addChild(make<SpriteButton>(
        Kbutton::X(), Btncontrol::Function(this, [this] { Ref<DialogCrewJoin>(this)->removeFromParent(); })));
    close->setScale(22 / close->height());
    close->setPosition(kWidth - close->width() - 2, 6);
    back->setHeight(join->y() + join->height() + 12);
}

}  // namespace zantalia
