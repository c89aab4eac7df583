#include "client/chat/Chat.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Plat.h"
#include "client/chat/ChatFilter.h"
#include "client/chat/FontSettings.h"
#include "client/chat/ShellFriendEvent.h"
#include "client/chat/SpriteDazmoraGamePlayers.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/text/HelperString.h"
#include "client/core/text/Utf.h"
#include "client/model/Player.h"
#include "client/protocol/LockedFeatures.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/ShellSettings.h"
#include "client/ui/Colors.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/Popover.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "client/ui/TileButton.h"
#include "runtime/Stage.h"
#include "runtime/TextField.h"

namespace zantalia {

using namespace runtime;

const TextFormat Chat::TEXT_FORMAT_DEFAULT{.font = Klocalefont::NORMAL, .size = 12, .color = 0x202020};
const TextFormat Chat::TEXT_FORMAT_WHISPER_NAME{.font = Klocalefont::NORMAL, .size = 12, .color = ChatType::kWhisperTo};

static constexpr double kBottomBar = 46;
static constexpr double kMargin = 8, kBarTop = 5, kRound = 16;  // the background's ends are round
static constexpr double kSendWidth = 34, kLettersWidth = 26;
// Letters that can be read, on a phone, too.
static double larger() { return Plat::current().fSupportsTouchInput() ? 1.35 : 1.2; }

Chat::Chat(ChatOwner& owner, double width)
    : owner_(owner),
      width_(width),
      widthNormal_(width),
      background_(addChild(ArtLibrary::create("MC_Chat_BG"))),
      input_(make<TextField>()),
      prompt_(TextHelper::buildDialogText(
          LS("shell.chat.prompt"), TextHelper::setFormat(11.25 * larger(), Klocalefont::NORMAL, Colors::Violet))),
      lettersLeft_(TextHelper::buildDialogText(
          {}, TextHelper::setFormat(11.25 * larger(), Klocalefont::BOLD, Colors::RoseDark))),
      sendButton_(make<ShapedButton>(
          "ui/button-send.svg", "send",
          Btncontrol::Function(this,
                               [this] {
                                   send();
                                   focus();
                               }))),
      fontButton_(make<ShapedButton>(
          "ui/button-font.svg", "T_Btn", Btncontrol::Function(this, [this] { onClickFontSettings(*fontButton_); }))),
      fontSettings_(make<FontSettings>()),
      view_(make<SpriteChatUI>(width, ShellSettings::kChatWidthExpanded, OpenCard(this, &Chat::openCard))),
      log_(make<ChatLog>(view_)) {
    setName("chatBar");
    sendButton_->setName("send");
    fontButton_->setName("font");
    background_->setPosition(kMargin, kBarTop);
    prompt_->setMouseEnabled(false);
    addChild(prompt_);
    lettersLeft_->setName("lettersLeft");
    lettersLeft_->setMouseEnabled(false);
    lettersLeft_->setVisible(false);
    addChild(lettersLeft_);
    input_->setName("chat");
    input_->setType(TextField::Type::Input);
    input_->setMaxChars(MAX_CHARS);
    input_->setDefaultTextFormat(TEXT_FORMAT_DEFAULT);
    input_->setScale(larger());
    input_->listen("keyDown", this, &Chat::onKeyDown);
    input_->listen("keyUp", this, [this] { highlightRecipientName(); });
    for (const char* change : {"change", "focusIn", "focusOut"}) {
        input_->listen(change, this, &Chat::showPrompt);
    }
    addChild(input_);
    addChild(sendButton_);
    fontSettings_->listen("change", this, &Chat::applyFont);
    view_->listen("resize", this, &Chat::onViewResize);
    background_->listen("click", this, [this] { focus(); });
    layout();
}

Chat::~Chat() = default;

void Chat::layout() {
    background_->setWidth(width_ - 2 * kMargin);
    const double middle = kBarTop + background_->height() / 2;
    double left = kMargin + kRound, right = width_ - kMargin - kSendWidth - 4;
    sendButton_->setPosition(width_ - kMargin - kSendWidth - 1, middle - kSendWidth / 2);
    if (fontButton_->parent()) {
        fontButton_->setPosition(kMargin + 4, middle - fontButton_->childAt(0)->height() / 2);
        left = fontButton_->x() + fontButton_->childAt(0)->width() + 4;
    }
    if (lettersLeft_->visible()) {
        right -= kLettersWidth;
        lettersLeft_->setPosition(
            right + (kLettersWidth - lettersLeft_->width()) / 2, middle - lettersLeft_->height() / 2);
    }
    double height = input_->lineMetrics(0).height + 4;
    input_->setSize((right - left) / larger(), height);
    input_->setPosition(left, middle - height * larger() / 2);
    prompt_->setPosition(left + 2, middle - prompt_->height() / 2);
}

// --- typing ---

void Chat::onKeyDown(KeyboardEvent& event) {
    const bool fEmpty = input_->length() == 0;
    // A line does not begin with a blank.
    if (fEmpty && (event.keyCode() == key::Space || event.keyCode() == key::Tab)) {
        if (!input_->restrict_()) input_->setRestrict("^ ");
        return;
    }
    input_->setRestrict(std::nullopt);
    if (event.keyCode() == key::Enter) send();
}

void Chat::send() {
    lastLine_ = input_->text();
    std::optional<std::string> name = ChatFilter::extractRecipientName(lastLine_, filledName_);
    lineUser_ = name && *name == filledName_ ? filledUser_ : 0;
    if (!lastLine_.empty()) dispatchEvent(Event(ST_EVENT_SEND));
    input_->setText("");
    showPrompt();
}

void Chat::showPrompt() {
    prompt_->setVisible(input_->length() == 0);
    const int left = MAX_CHARS - input_->length();
    const bool fFew = left <= kFewLettersLeft, fWas = lettersLeft_->visible();
    if (fFew) lettersLeft_->setText(std::to_string(left));
    lettersLeft_->setVisible(fFew);
    if (fFew || fWas) layout();
}

bool Chat::highlightRecipientName() {
    TextFormat plain = input_->defaultTextFormat();
    std::optional<std::string> name = ChatFilter::extractRecipientName(input_->text(), filledName_);
    if (input_->length()) input_->setTextFormat(plain);
    bool fKnown = name && ((*name == filledName_ && filledUser_) || ShellPlayers::getUserIDFromName(*name) > 0);
    if (fKnown) input_->setTextFormat(TEXT_FORMAT_WHISPER_NAME, 0, utf16Length(*name));
    return fKnown;
}

void Chat::focus(const std::string& fillInName, int userid) {
    // Behind the chat window, it would take the keyboard from what the player sees.
    for (const DisplayObject* object = input_.get(); object; object = object->parent()) {
        if (!object->visible()) return;
    }
    if (!input_->stage()) return;
    if (!fillInName.empty()) {
        filledName_ = fillInName;
        filledUser_ = userid;
        input_->setText(fillInName + ": ");
        highlightRecipientName();
        showPrompt();
    }
    SpriteStage2d::setFocus(input_.get());
    input_->setSelection(input_->length(), input_->length());
    input_->stage()->requestSoftKeyboard();
}

std::string Chat::getUnfilteredChatText(bool fErase) {
    std::string line = HelperString::trim(lastLine_);
    if (fErase) lastLine_.clear();
    return line;
}

std::string Chat::getChatText(bool fErase) { return ChatFilter::filter(getUnfilteredChatText(fErase)); }

int Chat::useridTo() const { return lineUser_; }

// --- the player and his letters ---

void Chat::update() {
    Ref<Player> me = ShellPlayers::getMe();
    setWhiteListOnly(
        me->whoCanICommunicateWith() == Player::kAccessNone, me->isEmailVerified(), me->isYoung() && !me->isGuest);
    if (!me->canSetChatFont()) return;
    enableFontSettings(true);
    applyFont();
}

void Chat::setWhiteListOnly(bool fWhiteList, bool fEmailVerified, bool fYoung) {
    fWhiteListOnly_ = fWhiteList;
    fEmailPromptDue_ = fWhiteList && !fEmailVerified && fYoung;
}

void Chat::enableFontSettings(bool fEnable) {
    fCustomText_ = fEnable;
    if (!fEnable || fontButton_->parent()) return;
    addChild(fontButton_);
    layout();
}

std::string Chat::getChatTextFormat() const { return fCustomText_ ? fontSettings_->format().write() : ""; }

void Chat::applyFont() {
    if (!fCustomText_) return;
    const std::string style = fontSettings_->fontStyle();
    input_->setDefaultTextFormat(
        {.font = fontSettings_->fontFace(),
         .size = TEXT_FORMAT_DEFAULT.size,
         .color = fontSettings_->fontColor(),
         .bold = style == "bold",
         .italic = style == "italic",
         .underline = false});
    // White letters need a dark ground.
    ColorTransform ground;
    if (fontSettings_->fontColor() == Colors::White) ground.red = ground.green = ground.blue = 0.15f;
    background_->setColorTransform(ground);
    highlightRecipientName();
}

void Chat::onClickFontSettings(DisplayObject& opener) {
    if (!fCustomText_) {
        auto box = make<DialogMessageBox>(
            LS("shell.chat.font.locked_title"),
            LS("shell.chat.font.locked", LockedFeatures::kCustomChatText.getLevelRequired()));
        box->setName("locked");
        if (!childByName(box->name())) box->show(this, 180, -80);
        return;
    }
    if (fontSettings_->parent()) return fontSettings_->removeFromParent();
    fontSettings_->setScale(1);
    fontSettings_->setPosition(
        (stage2d()->width() - fontSettings_->width()) / 2, (stage2d()->height() - fontSettings_->height()) / 3);
    owner_.chatOverlays().addChild(fontSettings_);
    SpriteHelper::enableDialogScaling(fontSettings_.get());
    const auto close = [this] {
        fontSettings_->removeFromParent();
        fontSettingsOpen_.reset();
    };
    fontSettingsOpen_ = make<Popover>(*fontSettings_, opener, Popover::Function(this, close));
}

// --- log ---

void Chat::logChat(int fromUserID, int toUserID, const std::string& chat, const ChatType& type, int category,
                   const ChatLog::Mark& mark, const std::string& format) {
    log_->logChat(fromUserID, toUserID, chat, type, category, mark);
    if (gamePlayers_) gamePlayers_->showChat(fromUserID, chat, type, format);
}

void Chat::setChatLogStyle(const ChatLogStyle& style) {
    if (&style == style_) return;
    if (&style == &ChatLogStyle::STYLE_SMALL) {
        owner_.compressedViewChatModule();
    } else {
        owner_.expandedViewChatModule();
    }
    owner_.hideLegacyControl();
    const bool fFullScreen = &style == &ChatLogStyle::STYLE_FULL_SCREEN;
    if (fFullScreen || isLogFullScreen()) owner_.closeChatModuleWindow();
    if (isLogFullScreen()) {
        view_->spritePlayers->clearAnswers();
        view_->removeFromParent();
    }
    style_ = &style;
    view_->showPlayers(style.showPlayers);
    view_->setExpanded(style.wideView);
    view_->enableUserResize(style.canResizeWidth, style.canResizeHeight);
    ChatPlayerList& players = *view_->spritePlayers;
    players.colorListbox = ChatLogStyle::colorPlayersListbox;
    players.colorBackground = ChatLogStyle::colorPlayersBackground;
    players.colorPlayer = ChatLogStyle::colorPlayer;
    players.colorTopbar = ChatLogStyle::colorPlayersTopbar;
    view_->spriteChatLog->colorBackground = ChatLogStyle::colorChatLog;
    players.alphaBackground = view_->spriteChatLog->alphaBackground = style.alphaBackground();
    players.updateColors();
    view_->spriteChatLog->updateColors();
    showGamePlayers();
    if (!fFullScreen) return;
    owner_.chatOverlays().addChildAt(view_, 0);
    view_->setHeight(614);
    view_->setPosition(352, 10);
}

void Chat::showGamePlayers() {
    if (gamePlayers_) gamePlayers_->removeFromParent();
    gamePlayers_.reset();
    if (!style_->hasPlayerStrip) return;
    gamePlayers_ = make<SpriteDazmoraGamePlayers>(*style_, OpenCard(this, &Chat::openCard));
    gamePlayers_->setY(stage2d()->height() - kBottomBar - SpriteDazmoraGamePlayers::kHeight);
    owner_.chatOverlays().addChildAt(gamePlayers_, 0);
}

// The right edge stays where it is.
void Chat::onViewResize() {
    double width = view_->isExpanded() && isLogFullScreen() ? double(ShellSettings::kChatWidthExpanded) : widthNormal_;
    setX(x() + width_ - width);
    width_ = width;
    layout();
    dispatchEvent(Event("resize"));
}

void Chat::showPlayers(bool fShow) {
    view_->showPlayers(fShow);
    if (gamePlayers_) gamePlayers_->setVisible(fShow);
}

bool Chat::fPlayersHidden() const { return !gamePlayers_ || gamePlayers_->fHidden(); }

void Chat::updatePlayers() {
    view_->updatePlayers();
    if (gamePlayers_) gamePlayers_->updatePlayers();
}

void Chat::updatePlayerTotems(int userid) {
    if (gamePlayers_) gamePlayers_->updateTotems(userid);
}

void Chat::updateLayout(const std::vector<int>& rguserid) {
    if (gamePlayers_) gamePlayers_->spritePlayersInRoom->updateLayout(rguserid);
}

void Chat::resetChatFilter() {
    if (gamePlayers_) gamePlayers_->spritePlayersInRoom->resetChatFilter();
}

void Chat::notifyTotemPayout() {
    if (gamePlayers_) gamePlayers_->notifyTotemPayout();
}

void Chat::notifyBetPlaced(int dBetsPlaced) {
    if (gamePlayers_) gamePlayers_->notifyBetPlaced(dBetsPlaced);
}

void Chat::setChatRoomAnswers(const std::map<int, int>& answers) { view_->spritePlayers->setAnswers(answers); }

void Chat::openCard(int userid, const CardPlacer& place) {
    placeCard_ = place;
    dispatchEvent(ShellFriendEvent(ShellFriendEvent::SHOW_MINI_PROFILE, userid));
}

void Chat::setMiniProfile(MiniProfile& card) { placeCard_(card); }

}  // namespace zantalia
