/*
 * Shows the state of the connection on a splash picture and drives the sign-in behind it. restart
 * makes a new handler and start-up sequence, onAccepted marks the connection as accepted, and
 * onClose then reports the last error or reconnects. initComponent has to place the art before it
 * calls restart, because say writes into the art's "message" field.
 */
#include "client/boot/ConnectedPage.h"

#include "client/boot/Interface.h"
#include "client/boot/ShippedArt.h"
#include "client/core/helpers/stageGlobal.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/diag/ErrorReporter.h"

namespace zantalia {

using namespace runtime;

bool ConnectedPage::initComponent(const Ref<NamedValues>&) {
    setName("connectedPage");
    art_ = addChild(shippedClip("library/screens/splash.svg"));
    auto signOut = make<LocaleTextField>();
    signOut->setDefaultTextFormat({.font = "FFF_LT65Bold", .size = 15, .color = 0xFFC547});
    signOut->setAutoSize(TextField::AutoSize::Left);
    signOut->setText(LS("boot.signOut"));
    signOut->setPosition(24, 622);
    signOut->addEventListener("click", {this, [] { stageGlobal()->dispatchEvent(Event("logout")); }});
    addChild(signOut);
    restart();
    return true;
}

void ConnectedPage::restart() {
    // Cleared before quit, so that a "close" raised by the old socket is ignored by onClose and
    // can't start a reconnect.
    fAccepted_ = false;
    say(LS("boot.connecting"));
    if (handler_) handler_->getSocket()->quit();
    handler_ = make<InfoMessageHandler>(nullptr, InfoMessageHandler::Accepted(this, &ConnectedPage::onAccepted));
    Startup::reset();
    startup_ = make<Startup>(handler_.get());
    handler_->getSocket()->addEventListener("close", {this, &ConnectedPage::onClose}, false, -2);
}

void ConnectedPage::onAccepted() {
    fAccepted_ = true;
    say(LS("boot.connected", Interface::userID()));
}

void ConnectedPage::onClose() {
    if (!fAccepted_) return;  // the start-up sequence is still at it
    // Another close before the next acceptance is then left to the start-up sequence.
    fAccepted_ = false;
    if (!handler_->getLastError().empty()) return ErrorReporter::disconnectError(handler_->getLastError());
    say(LS("boot.connecting"));
    startup_->reconnect(true);
}

void ConnectedPage::say(const FString& text) {
    if (auto field = dynamic_cast<TextField*>(art_->childByName("message"))) field->setText(text.toString());
}

}  // namespace zantalia
