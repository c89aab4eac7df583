/*
 * Puts a list of people, and for the public and whisper tabs a log of lines beside it, into a
 * piece of the window's art. The window sets place and height from outside, but a tab fetches
 * width and partition from the window, so those must be up to date there before the tab is told.
 * Tabs with lines add them in their constructors, and onLayout() lets the whisper tab fit its help
 * text to the new size. close() takes the whisper tab off the model's log again.
 */
#include "client/chat/window/ChatTabs.h"

#include "client/boot/Kworld.h"
#include "client/chat/window/ChatModel.h"
#include "client/chat/window/ChatModule.h"
#include "client/chat/window/SpriteChat.h"
#include "client/chat/window/SpriteMessages.h"
#include "client/chat/window/SpritePlayers.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/Colors.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

// A whisper row with both looks is "MC_PlayerButtonWhisperCompressedAlt". The friends tab passes
// false and so keeps the full-sized row in the compressed view.
static std::string rowArt(const ChatModule& module, const char* kind, bool fMayBeSmall = true) {
    return std::string("MC_PlayerButton") + kind + (fMayBeSmall && module.fCompressedView() ? "Compressed" : "") +
           (module.fAlternateChat() ? "Alt" : "");
}

// artHeight_ is read before anything is stretched, because setHeight() divides by it.
ChatTab::ChatTab(ChatModule& module, SpriteChat& window, const Container& art, const char* clip,
                 const std::string& rows, const Ref<PlayerList>& list, const char* tab)
    : module_(module),
      window_(window),
      art_(ClipHelper::getAsset<Container>(&art, clip)),
      peopleWindow_(art_->childByName("peopleWindow")),
      messageWindow_(art_->childByName("messageWindow")),
      artHeight_(peopleWindow_->height()) {
    setName(clip);
    art_->setPosition(0, 0);
    addChild(art_);
    players_ = addChild(make<SpritePlayers>(module, list, peopleWindow_->width(), artHeight_, rows, tab));
    players_->setPosition(peopleWindow_->x(), peopleWindow_->y());
}

void ChatTab::addMessages(const Ref<SpriteMessages>& messages) {
    messages_ = addChild(messages);
    messages_->setPosition(messageWindow_->x(), messageWindow_->y());
}

void ChatTab::close() {
    players_->close();
    if (messages_) messages_->close();
}

void ChatTab::setWidth(double) { updateWidthAndPartition(); }

void ChatTab::setHeight(double height) {
    // Only the drawing is stretched: a height of 150 on art 300 high gives 0.5. People and lines
    // are children of the tab, not of art_, and get the height itself.
    art_->setScaleY(height / artHeight_);
    players_->setHeight(height);
    if (messages_) messages_->setHeight(height);
    onLayout();
}

void ChatTab::updateWidthAndPartition() {
    const double all = window_.dxChatWidth();
    // With a window 400 wide and a partition at 150, people get 150 and the lines start there with
    // 250. Without lines people get the whole width, and without a partition they keep the width
    // they have.
    const double people = !messages_ ? all : window_.fPartition() ? window_.dxPartition() : players_->width();
    players_->setWidth(people);
    peopleWindow_->setWidth(people);
    if (!messages_) return;
    messages_->setX(people);
    messages_->setWidth(all - people);
    messageWindow_->setX(people);
    messageWindow_->setWidth(all - people);
    onLayout();
}

// --- the three ---

SpriteFriendsTab::SpriteFriendsTab(ChatModule& module, SpriteChat& window, const Container& art)
    : ChatTab(module, window, art, "friendsTab", rowArt(module, "", false), module.model()->playerlistFriends,
              ChatModel::STSTATE_FRIENDS_TAB) {}

SpritePublicTab::SpritePublicTab(ChatModule& module, SpriteChat& window, const Container& art)
    : ChatTab(module, window, art, "publicTab", rowArt(module, ""), module.model()->playerlistPublic,
              ChatModel::STSTATE_PUBLIC_TAB) {
    addMessages(make<SpriteMessages>(module, module.model()->chatlogPublic, messageWindow_->width(), artHeight_));
}

SpriteWhisperTab::SpriteWhisperTab(ChatModule& module, SpriteChat& window, const Container& art)
    : ChatTab(module, window, art, "whisperTab", rowArt(module, "Whisper"), module.model()->playerlistWhisper,
              ChatModel::STSTATE_WHISPER_TAB),
      help_(make<LocaleTextField>()) {
    module.model()->chatlogWhisper->listen(EventPlayerUserID::PLAYER_ADDED, this, &SpriteWhisperTab::hideHelpText);
    addMessages(make<SpriteChatLogWhisper>(module, players_, messageWindow_->width(), artHeight_));
    help_->setDefaultTextFormat(TextHelper::setFormat(15, Klocalefont::BOLD, Colors::Lilac));
    help_->setWordWrap(true);
    help_->setMultiline(true);
    help_->setAutoSize(TextField::AutoSize::Left);
    help_->setMouseEnabled(false);
    help_->setText(LS("chatmodule.whisper.help", Kworld::current().fDazmora() ? "Noor Calder" : "Marlo Quince"));
    addChild(help_);
    // The log belongs to the model and may already hold conversations when a new view is built.
    if (module.model()->chatlogWhisper->numberOfChatLogs()) hideHelpText();
}

void SpriteWhisperTab::close() {
    ChatTab::close();
    module_.model()->chatlogWhisper->removeEventListener(
        EventPlayerUserID::PLAYER_ADDED, {this, &SpriteWhisperTab::hideHelpText});
}

// May be called again and again; once help_ is empty, onLayout() has nothing left to place.
void SpriteWhisperTab::hideHelpText() {
    if (help_) help_->removeFromParent();
    help_.reset();
}

void SpriteWhisperTab::updateCounters() { players_->updateCounters(); }

void SpriteWhisperTab::onLayout() {
    if (!help_) return;
    constexpr double kSpace = D_WHITESPACE_WHISPER_HELP_TEXT;
    help_->setPosition(messages_->x() + kSpace, kSpace);
    // The width is set before the height is compared, as wrapping decides how high the text is.
    // Too low a window hides it, also in the middle of a slide.
    help_->setWidth(messages_->width() - 2 * kSpace);
    help_->setVisible(messages_->height() >= help_->height());
}

}  // namespace zantalia
