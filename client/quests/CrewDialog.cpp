#include "client/quests/CrewDialog.h"

#include <algorithm>

#include "client/avatar/WorldPerson.h"
#include "client/boot/Plat.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/core/text/HelperString.h"
#include "client/model/CrewRanks.h"
#include "client/model/Pcache.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/PlainMessages.h"
#include "client/quests/NpcProperties.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/Unfinished.h"
#include "client/world/WorldClient.h"

namespace zantalia {

using namespace runtime;

CrewDialog::CrewDialog(WorldPerson& me, int npcUserID) : me_(&me) {
    setName("crew");
    setSpeaker(npcUserID, NpcProperties::getName(npcUserID));
    addCloseButton();
    name_ = DialogBase2::buildTextEntry(int(inner()), 28);
    name_->setName("crewName");
    name_->setMaxChars(kLongestCrewName);
    Unfinished::goOnIn(*name_, name_->name());
    ask(LS("crew.found", kGemsForCrew));
    listen("addedToStage", this, &CrewDialog::focus);
    ClientSocket::addLostListener({this, &CrewDialog::onLost});
}

// On a screen that is touched, a keyboard would cover the words.
void CrewDialog::focus() {
    if (stage() && !Plat::current().fSupportsTouchInput()) SpriteStage2d::setFocus(name_.get());
}

void CrewDialog::ask(const FString& message) {
    clearRows();
    message_ = addText(message);
    addRow(name_);
    addButton(LS("quest.later"), "stop");
    addButton(LS("crew.found.button"), Btncontrol::Function(this, &CrewDialog::checkName));
    resize();
    focus();
}

void CrewDialog::setPosition(Point at) {
    const double x = std::clamp(at.x, 8.0, SpriteStage2d::designWidth - width() - 8);
    const double y = std::clamp(at.y - height() / 2, 44.0, SpriteStage2d::designHeight - height() - 54);
    Sprite::setPosition(x, y);
}

void CrewDialog::checkName() {
    const std::string name = HelperString::trim(name_->text());
    WorldMessageHandler* handler = me_ ? me_->handler() : nullptr;
    if (name.empty() || !handler || !founded_.empty()) return;
    wanted_ = name;
    ++questions_;
    handler->sendIsAvatarNameOK(name);
}

// He may be writing on, or have asked for another name since: the last one he pressed for counts.
void CrewDialog::checkNameResponse(int status, const std::string& alternatives, const std::string& error) {
    if (questions_ == 0 || --questions_ > 0) return;
    if (status == 0) return found();
    if (!alternatives.empty()) return ask(LS("crew.found.taken", alternatives));
    ask(error.empty() ? FString(LS("crew.found.refused")) : FString(error));
}

void CrewDialog::found() {
    WorldMessageHandler* handler = me_ ? me_->handler() : nullptr;
    if (!handler) return;
    founded_ = wanted_;
    handler->createCrew(founded_, {this, [this](int status, int) { onFounded(status); }});
}

void CrewDialog::onFounded(int status) {
    const std::string name = std::exchange(founded_, "");
    if (status == Kserror::InsufficientMoney.code()) return ask(LS("crew.found.gems", kGemsForCrew));
    if (status == Kserror::AlreadyHas.code()) return ask(LS("crew.found.has"));
    if (status == Kserror::UnexpectedError.code()) {
        return ask(LS("profile.album.dialog_crew_move.unexpected.message"));  // nothing is wrong with the name
    }
    if (status != 0) return ask(LS("crew.found.refused"));
    name_->setText("");
    clearRows();
    addText(LS("crew.found.done", name));
    addButton(LS("quest.ok"), "stop");
    resize();
}

// Whether the answer got lost or the question: he has a crew now, or founds it again.
void CrewDialog::onLost(const std::string& connectionType) {
    if (connectionType != ClientSocket::kTypeInfo || founded_.empty()) return;
    const auto look = [this](ParamsGetPlayerInfo* me) {
        if (!me || founded_.empty()) return;
        me->player()->crewID ? onFounded(0) : found();
    };
    Pcache::ensurePlayer({Pcache::useridMe()}, {this, look}, true);
}

}  // namespace zantalia
