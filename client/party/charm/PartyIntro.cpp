#include "client/party/charm/PartyIntro.h"

#include "client/boot/ComponentFactory.h"
#include "client/model/Ktutorial.h"
#include "client/party/charm/DialogPartyBouncer.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellMenus.h"
#include "client/ui/ask.h"

namespace zantalia {

// Where the guide sends the player in the end: to the tables.
static const ShellMenus::Entry kMap("dazmora_map", [](Shell& shell) -> Ref<NavMenu> {
    shell.getUI().openMenu("casino");
    return nullptr;
});

void PartyIntro::onReveal() {
    if (Ktutorial::IntroCharmParty.fComplete()) {
        inform(LS("dialog.title_error"), LS("totem_party.already_entered"), this);
    } else {
        lesson_ = runtime::make<DialogPartyBouncerTutorial>();
        lesson_->showFor(*this);
    }
}

void PartyIntro::onMyExit() {
    if (lesson_) std::exchange(lesson_, nullptr)->close();
}

static const Components::Entry<PartyIntro> kPartyIntroModule("partyintro");

}  // namespace zantalia
