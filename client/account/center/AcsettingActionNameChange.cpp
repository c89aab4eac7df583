#include "client/account/center/AcsettingActionNameChange.h"

#include "client/core/text/HelperString.h"
#include "client/core/web/SystemLink.h"
#include "client/model/Pcache.h"
#include "client/protocol/PlainMessages.h"
#include "client/ui/Colors.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/SpriteHelpText.h"
#include "client/ui/TextHelper.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

static FString rules() { return LS("account.itco", kLongestPlayerName, kGemsForName); }

AcsettingActionNameChange::AcsettingActionNameChange(Ref<SMessengerAccountCenter> messenger)
    : AcsettingAction(LS("account.cname"), {.help = rules()}),
      smessenger(std::move(messenger)),
      player(Pcache::playerMe()) {
    onClick_ = {this, &AcsettingActionNameChange::onPressDialog};
}

int AcsettingActionNameChange::cost() const { return player->getFreeNameChange() > 0 ? 0 : NAME_CHANGE_GEM_COST; }

void AcsettingActionNameChange::onPressDialog() {
    if (!player->isIpVerified()) {
        SystemLink::navigateTo("dialog/ipnotverified");
    } else if (int(player->getGems()) >= cost()) {
        showForm(LS("account.chnam"), LS("account.hname"));
    } else {
        inform(LS("account.error"), LS("account.gemnam", cost()));
    }
}

void AcsettingActionNameChange::showForm(const FString& title, const FString& words) {
    constexpr int kLetters = 14;
    const int height = int(24 + TextHelper::legible(kLetters) - kLetters);
    auto row = make<Sprite>();
    tfName = row->addChild(DialogBase2::buildTextEntry(
        230, height, false, false, std::nullopt, TextHelper::setFormat(kLetters, Klocalefont::NORMAL, Colors::Ink)));
    tfName->setMaxChars(kLongestPlayerName);
    tfName->setRestrict("a-zA-Z0-9 ");
    tfName->setName("newName");
    row->addChild(SpriteHelpText::spriteButtonHelp(rules(), 300, 150))->setPosition(238, 0);
    auto submit = make<Dlb>(LS("account.submit"));
    submit->listen(EventDlbClick::DLB_CLICK, this, &AcsettingActionNameChange::onSubmit);
    costShown = cost();
    const FString price = LS(costShown ? "account.costs" : "account.freecosts", costShown);
    make<DialogMessageBox>(title, DialogRows{words, 10, DialogRows::Row(Ref<DisplayObject>(row)), 8, price},
                           DialogBase2::Dlbs{submit, DialogBase2::createDlbNegative(LS("account.cancel"))})
        ->showModal();
    if (tfName->stage()) tfName->stage()->setFocus(tfName.get());
}

void AcsettingActionNameChange::onSubmit() {
    smessenger->sendRequestNameChange(
        HelperString::trim(tfName->text()), costShown,
        WaitBox::until<ParamsNameChange>({this, &AcsettingActionNameChange::onNameMessage}));
}

void AcsettingActionNameChange::onNameMessage(ParamsNameChange& params) {
    if (params.result != ParamsNameChange::kDone) {
        return showForm(LS("account.fail"), LS(params.result == ParamsNameChange::kInvalid ? "account.invali"
                                               : params.result == ParamsNameChange::kTaken ? "account.exist"
                                                                                           : "account.probo"));
    }
    make<DialogMessageBox>(LS("account.succ"), FString(), DialogBase2::Dlbs{make<Dlb>(LS("account.close"))})
        ->showModal();
    SystemLink::navigateTo("reload");
}

}  // namespace zantalia
