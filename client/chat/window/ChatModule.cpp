#include "client/chat/window/ChatModule.h"

#include "client/boot/ComponentFactory.h"
#include "client/boot/Future.h"
#include "client/boot/Kworld.h"
#include "client/boot/SharedObjectHelper.h"
#include "client/chat/window/ChatModel.h"
#include "client/chat/window/ControllerChat.h"
#include "client/chat/window/SpriteChat.h"
#include "client/chat/window/SpriteControls.h"
#include "client/core/time/Delayer.h"
#include "client/diag/Output.h"
#include "client/model/Pcache.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

static constexpr char kStoredHeight[] = "dyChatHeight", kStoredWidth[] = "dxChatWidth",
                      kStoredPartition[] = "dxPartition";

ChatModule::ChatModule(bool fLocalTest) : fLocalTest_(fLocalTest) {
    setName("chatWindow");
    Output::debug(ST_VERSION);
}

ChatModule::~ChatModule() { close(); }

bool ChatModule::initComponent() {
    build();
    return true;
}

void ChatModule::close() {
    if (view_) view_->close();
    if (model_) model_->close();
}

// --- the view ---

void ChatModule::build() {
    const Ref<SpriteChat> before = view_;
    if (view_) {
        view_->close();
        view_->removeFromParent();
    }
    if (!model_) {
        model_ = make<ChatModel>(*this);
        controller_ = make<ControllerChat>(*this);
    }
    view_ = addChild(make<SpriteChat>(*this));
    if (before) view_->spriteChatControls()->goOnWith(*before->spriteChatControls());
    restoreChatHeightAndWidth();
    view_->updateChatPartition();
    applyFont();
    updateChatSettingsButton();
}

// Somebody who knows the looks already needs no words on whispers.
void ChatModule::rebuild() {
    build();
    view_->hideHelpText();
    dispatchEvent(Event("resize"));
}

void ChatModule::fit() {
    if (view_) view_->fit();
}

double ChatModule::width() const { return view_ ? view_->inputWidth() : 0; }

void ChatModule::setFCompressedView(bool fCompressed) {
    if (std::exchange(fCompressed_, fCompressed) == fCompressed) return;
    if (!view_) return;
    if (!closeChatWindow()) return rebuild();
    Delayer::call(SpriteChat::DTICK_TOGGLE_CHAT, {this, &ChatModule::rebuild});
}

void ChatModule::setFAlternateChat(bool fAlternate) {
    if (std::exchange(fAlternate_, fAlternate) != fAlternate && view_) rebuild();
}

// The compact window always has the size of its drawing.
void ChatModule::saveChatHeightAndWidth() {
    if (fCompressed_) return;
    SharedObjectHelper::write(kStoredHeight, view_->dyChatHeight());
    SharedObjectHelper::write(kStoredWidth, view_->dxChatWidth());
    SharedObjectHelper::write(kStoredPartition, view_->dxPartition(), true);
}

void ChatModule::restoreChatHeightAndWidth() {
    if (fCompressed_) return;
    const auto stored = [](const char* key) { return SharedObjectHelper::readNumber(key); };
    if (double height = stored(kStoredHeight); height > 0) view_->setDyChatHeight(height);
    if (double width = stored(kStoredWidth); width > 0) view_->setDxChatWidth(width);
    if (double partition = stored(kStoredPartition); partition > 0) view_->setDxPartition(partition);
}

void ChatModule::setFontSettings(IFontSettings* fontSettings) {
    const Listener listener(this, &ChatModule::applyFont);
    if (fontSettings_) fontSettings_->events().removeEventListener("change", listener);
    fontSettings_ = fontSettings;
    if (fontSettings) fontSettings->events().addEventListener("change", listener);
    applyFont();
}

void ChatModule::applyFont() {
    if (!fontSettings_ || !view_) return;
    view_->fontChange(
        fontSettings_->fontColor(), fontSettings_->fontSize(), fontSettings_->fontStyle(), fontSettings_->fontFace());
}

// --- what the shell asks for ---

void ChatModule::chatModuleHandleMessage(Message& message) { controller_->receivedMessage(message); }

// Not below a window: nobody sees there what he writes.
void ChatModule::beginLine() {
    const Ref<SpriteControls> line = view_ ? view_->spriteChatControls() : nullptr;
    if (line && line->stage() && line->stage()->isReached(*line)) line->beginLine();
}

void ChatModule::whisperChatTo(int userid) { model_->whisperChatTo(userid); }

void ChatModule::respondToQuestion(int userid, const std::string& question) {
    openChatWindow();
    model_->addWhisperChat(userid, question, model_->userid());
    whisperChatTo(userid);  // whatever else he was writing
}

void ChatModule::refreshGroup(const std::vector<int>& rguserid) { model_->updateGroup(rguserid); }

void ChatModule::setChatRoomAnswers(const std::map<int, int>& answers) { model_->setAnswers(answers); }

void ChatModule::showChatWindow() {
    fHidden_ = false;
    view_->showChatWindow();
}

void ChatModule::hideChatWindow() {
    fHidden_ = true;
    view_->hideChatWindow();
}

bool ChatModule::openChatWindow(double height, double width) {
    if (height) view_->setDyChatHeight(height);
    if (width) view_->setDxChatWidth(width);
    if (model_->fChatWindowOpen()) return false;
    model_->setFChatWindowOpen(true);
    return true;
}

bool ChatModule::closeChatWindow(bool fSnapClosed) {
    if (!model_->fChatWindowOpen()) return false;
    model_->setFChatWindowOpen(false, fSnapClosed);
    return true;
}

void ChatModule::hideChatSettingsButton() {
    if (view_) view_->showChatSettingsButton(false);
}

void ChatModule::showChatSettingsButton() {
    if (view_) view_->showChatSettingsButton(true);
}

void ChatModule::updateChatSettingsButton() {
    const bool fMay = fLocalTest_ || (model_->player() && model_->player()->canSetChatFont());
    fMay ? showChatSettingsButton() : hideChatSettingsButton();
}

// A guest who has saved his character is called otherwise.
void ChatModule::update() {
    Pcache::waitForPlayerMe({this, [this] {
                                 Ref<Player> me(Pcache::playerMe());
                                 if (!me || me->getName() == model_->namePlayer()) return;
                                 model_->setPlayer(me);
                                 rebuild();
                             }});
}

// --- what the shell hears ---

void ChatModule::chatModuleDispatchMessage(const std::string& message, int userid, int useridTo, bool fWhisperChatOpen,
                                           bool fIsGroupMessage) {
    dispatchEvent(EventChatModuleMessage(message, userid, useridTo, fWhisperChatOpen, fIsGroupMessage));
}

void ChatModule::openChatSettingsClicked() {
    dispatchEvent(EventOpenWindowFromChat(EventOpenWindowFromChat::ST_OPEN_CHAT_SETTINGS));
}

void ChatModule::openMiniProfile(int userid, double dx, double dy, bool fromPublic) {
    dispatchEvent(EventOpenWindowFromChat(EventOpenWindowFromChat::ST_OPEN_MINIPROFILE, userid, dx, dy, fromPublic));
}

void ChatModule::dismissChatBubble(int userid) {
    Delayer::call(DTICK_PAUSE_BEFORE_DISMISSING_CHAT_BUBBLE,
                  {this, [this, userid] { dispatchEvent(EventDismissChatBubble(userid)); }});
}

void ChatModule::toggleChatWindow(bool fWindowOpened) {
    dispatchEvent(Event(
        fWindowOpened ? EventChatWindowToggle::ST_CHAT_WINDOW_OPENED : EventChatWindowToggle::ST_CHAT_WINDOW_CLOSED));
}

void ChatModule::addPublicChat(int userid, const std::string& text) { model_->addPublicChat(userid, text); }

std::string ChatModule::stWorldLabel() const {
    return Kworld::current().fDazmora() ? ST_LABEL_DAZMORA : ST_LABEL_ZANTALIA;
}

bool ChatModule::fFutureEnabled() const { return fLocalTest_ || Future::fEnabled(); }

static const Components::Entry<ChatModule> kChatModule("chatmodule");

}  // namespace zantalia
