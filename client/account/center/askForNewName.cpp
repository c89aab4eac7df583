#include "client/account/center/AccountRequests.h"
#include "client/account/center/panels.h"
#include "client/core/helpers/SystemLink.h"
#include "client/model/Pcache.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/TextHelper.h"
#include "client/ui/WaitBox.h"

namespace zantalia {

using namespace runtime;

static constexpr int kNameGems = 20, kLongestName = 16;

static void tryName(const std::string& name);

static void showNameForm(const FString& title, const FString& words) {
    const Player& me = *Pcache::playerMe();
    auto field = DialogBase2::buildTextEntry(230, 24, false, false, std::nullopt,
                                             TextHelper::setFormat(14, "FFF_LT55", 0x1C1338));
    field->setMaxChars(kLongestName);
    field->setRestrict("a-zA-Z0-9 ");
    field->setName("newName");
    const FString price = LS(me.getFreeNameChange() > 0 ? "account.freecosts" : "account.costs");
    auto submit = make<Dlb>(LS("account.submit"), nullptr);
    submit->addEventListener(EventDlbClick::DLB_CLICK, {field.get(), [field] { tryName(field->text()); }});
    make<DialogMessageBox>(title, DialogRows{words, 10, DialogRows::Row(Ref<DisplayObject>(field)), 8, price},
                           DialogBase2::Dlbs{submit, DialogBase2::createDlbNegative(LS("account.cancel"))})
        ->showModal();
}

static void tryName(const std::string& name) {
    const int cost = Pcache::playerMe()->getFreeNameChange() > 0 ? 0 : kNameGems;
    WaitBox::send(make<SreqChangeName>(name, cost),
                  {Pcache::playerMe(), [](ParamsNameChange& answer) {
                       enum { kDone, kFailed, kInvalid, kTaken };
                       if (answer.result != kDone) {
                           return showNameForm(LS("account.fail"), LS(answer.result == kInvalid ? "account.invali"
                                                                      : answer.result == kTaken ? "account.exist"
                                                                                                : "account.probo"));
                       }
                       make<DialogMessageBox>(LS("account.succ"), FString())->showModal();
                       SystemLink::navigateTo("reload");
                   }});
}

void askForNewName() {
    const Player& me = *Pcache::playerMe();
    if (me.getFreeNameChange() > 0 || me.getGems() >= kNameGems) {
        return showNameForm(LS("account.chnam"), LS("account.hname"));
    }
    make<DialogMessageBox>(LS("account.error"), LS("account.gemnam"))->showModal();
}

}  // namespace zantalia
