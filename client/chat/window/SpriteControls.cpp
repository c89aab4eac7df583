#include "client/chat/window/SpriteControls.h"

#include <algorithm>

#include "client/boot/Plat.h"
#include "client/chat/ChatFilter.h"
#include "client/chat/ChatType.h"
#include "client/chat/window/ChatModel.h"
#include "client/chat/window/ChatModule.h"
#include "client/chat/window/ControllerChat.h"
#include "client/chat/window/SpriteChat.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/helpers/stageGlobal.h"
#include "client/core/text/Utf.h"
#include "client/model/Pcache.h"
#include "client/shell/GoesOn.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/Colors.h"
#include "client/ui/TextHelper.h"
#include "runtime/Meant.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

const TextFormat SpriteControls::TEXT_FORMAT_DEFAULT{.font = Klocalefont::NORMAL, .color = 0x202020};
const TextFormat SpriteControls::TEXT_FORMAT_WHISPER_NAME{.font = Klocalefont::NORMAL, .color = ChatType::kWhisperTo};

static constexpr char kAfterName[] = ": ";

// What a guest wanted to say before he was asked to save himself.
static struct {
    int userid = 0;
    SpriteControls::Line line;
} unsaid;

SpriteControls::SpriteControls(ChatModule& module, const Container& art)
    : module_(module), model_(module.model()), art_(ClipHelper::getAsset<Clip>(&art, "chatControls")) {
    setName("chatControls");
    setY(art_->y());
    art_->setPosition(0, 0);
    art_->stop();
    addChild(art_);
    artWidth_ = art_->width();

    input_ = ClipHelper::getAsset<TextField>(art_.get(), "inputText");
    TextHelper::setFieldText(input_.get(), " ");
    input_->setName("chat");
    lineWidth_ = input_->width();
    lineMiddle_ = input_->y() + input_->height() / 2;
    input_->setType(TextField::Type::Input);
    input_->setMouseEnabled(true);
    input_->setMaxChars(MAX_CHARS);
    input_->setText("");
    input_->setDefaultTextFormat(TEXT_FORMAT_DEFAULT);
    input_->listen("keyDown", this, &SpriteControls::onKeyDown);
    // Neither a line nor what follows the name begins with a blank.
    input_->listen("textInput", this, [this](TextEvent& event) {
        if (isEmpty() && event.text() == " ") event.preventDefault();
    });
    for (const char* change : {"change", "focusIn", "focusOut"}) {
        input_->listen(change, this, &SpriteControls::showPrompt);
    }
    // What an input method is at work on stands there already.
    input_->listen(
        "compose", this, [this](TextEvent& event) { prompt_->setVisible(!input_->length() && event.text().empty()); });
    input_->listen("change", this, [this] {
        if (!input_->length() && partner_) reset(0, {}, false, false);  // without the name it is for the room
    });
    const double size = input_->defaultTextFormat().size.value_or(14);
    const auto label = [&](const FString& text, const char* font, std::uint32_t color) {
        auto field = TextHelper::buildDialogText(text, TextFormat{.font = font, .size = size, .color = color});
        field->setMouseEnabled(false);
        return addChild(field);
    };
    prompt_ = label(LS("shell.chat.prompt"), Klocalefont::NORMAL, Colors::Violet);
    setMeant(*prompt_, Meant::Outside);  // the caret stands before it
    lettersLeft_ = label({}, Klocalefont::BOLD, Colors::RoseDark);
    lettersLeft_->setName("lettersLeft");

    const auto button = [this](const char* name, Btncontrol::Function onClick) {
        return Btncontrol::attach(
            make<KbuttonTimeline>(Ref<Clip>(ClipHelper::getAsset<Clip>(art_.get(), name))), std::move(onClick));
    };
    settingsArt_ = art_->childByName("textEditButton");
    settings_ = button(
        "textEditButton", Btncontrol::Function(this, [this] { module_.controller()->buttonChatSettingsClicked(); }));
    toggle_ = button("toggleChatButton", Btncontrol::Function(this, [this] {
                         if (!module_.view()->fIsAnimating()) module_.controller()->toggleChatWindow();
                     }));
    counter_ = ClipHelper::getAsset<Container>(
        ClipHelper::getAsset<Container>(art_.get(), "toggleChatButton"), "whisperCounter");
    updateWhisperCounter(0);
    setListening(true);
    onToggle();
    takeUnsaid();
    enlargeLetters(1);
    for (const char* end : {"background", "quit"}) stageGlobal()->listen(end, this, &SpriteControls::putAside);
}

SpriteControls::~SpriteControls() = default;

// Once a guest has saved himself, all screens begin anew: the line that he had begun comes back. So it does where the
// program has begun anew.
void SpriteControls::takeUnsaid() {
    const auto [userid, line] = std::exchange(unsaid, {});
    if (userid && userid == Pcache::useridMe()) goOnWith(line);
    const Json before = std::exchange(GoesOn::line, Json());
    if (before.isObject()) {
        goOnWith(Line{int(before["partner"].integer()), before["name"].text(), before["text"].text()});
    }
}

void SpriteControls::putAside() {
    if (!stage() || isEmpty()) return;
    const Line now = line();
    GoesOn::line = Json::object({{"partner", now.partner}, {"name", now.name}, {"text", now.text}});
}

SpriteControls::Line SpriteControls::line() const {
    return isNamed() ? Line{partner_, nameShown_, input_->text()} : Line{0, {}, input_->text()};
}

void SpriteControls::goOnWith(const Line& line) {
    wanted_ = partner_ = line.partner;
    nameShown_ = line.name;
    input_->setText(line.text);
    input_->setSelection(input_->length(), input_->length());
    applyFormat();
    showPrompt();
}

void SpriteControls::goOnWith(const SpriteControls& before) {
    begun_ = before.begun_;
    if (!before.isEmpty()) goOnWith(before.line());
}

void SpriteControls::close() {
    setListening(false);
    input_->removeEventListener("keyDown", {this, &SpriteControls::onKeyDown});
}

void SpriteControls::setListening(bool fOn) {
    const auto change = [&](EventDispatcher& from, const char* type, const Listener& listener) {
        fOn ? from.addEventListener(type, listener) : from.removeEventListener(type, listener);
    };
    change(*model_, EventChat::CHAT_WINDOW_TOGGLE, {this, &SpriteControls::onToggle});
    const Listener onPlayer(this, &SpriteControls::onPlayer);
    change(*model_, EventPlayerUserID::PLAYER_WHISPER_TO, onPlayer);
    for (const char* type :
         {EventPlayerUserID::PLAYER_SELECTED, EventPlayerUserID::PLAYER_REMOVED, EventPlayerUserID::PLAYER_ONLINE}) {
        change(*model_->chatlogWhisper, type, onPlayer);
    }
}

// --- the window and its people ---

void SpriteControls::onToggle() {
    const bool fOpen = model_->fChatWindowOpen();
    art_->gotoAndStop(fOpen ? "closed" : module_.stWorldLabel() + "_open");
    toggle_->setLabelSuffix(fOpen ? "close" : "");
}

bool SpriteControls::isWhispering() const { return model_->stateTab() == ChatModel::STSTATE_WHISPER_TAB; }

void SpriteControls::onPlayer(EventPlayerUserID& event) {
    const int userid = event.userid;
    const EventType type = event.type();
    if (type == EventPlayerUserID::PLAYER_WHISPER_TO) return turnTo(userid);
    if (!isWhispering()) return;
    if (type == EventPlayerUserID::PLAYER_SELECTED) return resetInputTextId(userid, event.userActivatedSelection);
    if (userid != model_->chatlogWhisper->useridSelected()) return;
    resetInputTextId(type == EventPlayerUserID::PLAYER_REMOVED ? 0 : userid);
}

void SpriteControls::turnTo(int partner) {
    if (line().partner == partner) return beginLine();
    resetInputTextId(partner, true, true);
}

// --- the name in front ---

void SpriteControls::resetInputTextId(int partner, bool fFocus, bool fForce) {
    // A whisper that was begun stays one, and with the same partner, whoever says something meanwhile.
    if (partner && isNamed() && !fFocus && !fForce) return;
    wanted_ = partner;
    if (!partner || (!model_->fChatWindowOpen() && !fForce)) return reset(0, {}, fFocus, fForce);
    if (model_->fChatWindowOpen()) module_.dismissChatBubble(partner);  // what she has said stands there, too
    if (partner == ChatLogWhisper::ID_GROUP_CHAT) return reset(partner, ChatLogWhisper::ST_GROUP_CHAT, fFocus, fForce);
    // At once where the name is known: until it stands there, a line would be for everybody.
    if (const Player* known = Pcache::getPlayer(partner)) return reset(partner, known->getName(), fFocus, fForce);
    model_->getPlayer(partner, {this, [this, partner, fFocus, fForce](Player* player) {
                                    if (player && partner == wanted_) reset(partner, player->getName(), fFocus, fForce);
                                }});
}

bool SpriteControls::isNamed() const { return !nameShown_.empty() && input_->text().starts_with(nameShown_ + ":"); }

bool SpriteControls::isEmpty() const {
    return !input_->length() || (!nameShown_.empty() && input_->text() == nameShown_ + kAfterName);
}

void SpriteControls::reset(int partner, const std::string& name, bool fFocus, bool fForce) {
    if (!fForce && !isEmpty()) return;
    if (!isEmpty()) begun_.push_back(line());
    Line next{partner, name, name.empty() ? "" : name + kAfterName};
    if (const auto begun = std::ranges::find(begun_, partner, &Line::partner); begun != begun_.end()) {
        next = *begun;
        begun_.erase(begun);
    }
    input_->setDefaultTextFormat(TEXT_FORMAT_DEFAULT);
    goOnWith(next);
    if (fFocus) beginLine();
}

void SpriteControls::beginLine() {
    if (!input_->stage()) return;
    SpriteStage2d::setFocus(input_.get());
    if (Plat::current().fSupportsTouchInput()) input_->stage()->requestSoftKeyboard();
}

void SpriteControls::fontChange(std::uint32_t color, const std::string&, const std::string& style,
                                const std::string& face) {
    constexpr std::uint32_t kReadableWhite = 0xAAAAAA;
    customFormat_ = TextFormat{
        .font = face,
        .color = color == Colors::White ? kReadableWhite : color,
        .bold = style == "bold",
        .italic = style == "italic",
        .underline = false};
    applyFormat();
}

void SpriteControls::applyFormat() {
    if (customFormat_) {
        input_->setDefaultTextFormat(*customFormat_);
        if (input_->length()) input_->setTextFormat(*customFormat_);
    }
    if (isNamed()) input_->setTextFormat(TEXT_FORMAT_WHISPER_NAME, 0, utf16Length(nameShown_) + 1);
}

// --- typing ---

void SpriteControls::onKeyDown(KeyboardEvent& event) {
    if (event.keyCode() == key::Enter) onEnter();
}

void SpriteControls::onEnter() {
    const std::string line = input_->text();
    const std::optional<std::string> name = ChatFilter::extractRecipientName(line, nameShown_);
    const bool fFilled = !nameShown_.empty() && name == nameShown_;
    if (!isEmpty()) {
        // A player may be called so, too.
        const bool fGroup = fFilled ? partner_ == ChatLogWhisper::ID_GROUP_CHAT : name == ChatLogWhisper::ST_GROUP_CHAT;
        // Somebody else may have the same name by now.
        model_->sendChat(line, fGroup, fFilled && !fGroup ? partner_ : 0);
        const Player* me = Pcache::playerMe();
        if (me && me->isGuest) {
            unsaid = {Pcache::useridMe(), this->line()};
            return;
        }
        if (!name) model_->setStateTab(ChatModel::STSTATE_PUBLIC_TAB);
    } else if (Plat::current().fSupportsTouchInput()) {
        SpriteStage2d::setFocus(nullptr);
    }
    input_->setText("");
    // The next line is for the same one, also while his conversation is only beginning; or for whom he has chosen
    // since. Who has typed a name sees no other one there while the window is closed.
    const int same = wanted_ ? wanted_ : partner_;
    const int next = fFilled ? same : model_->fChatWindowOpen() ? model_->chatlogWhisper->useridSelected() : 0;
    resetInputTextId(isWhispering() ? next : 0, false, true);
}

void SpriteControls::enlargeLetters(double scale) {
    constexpr double kForPhones = 1.4;  // larger, it would hide the arrow
    counter_->setScale(TextHelper::isOnPhone() ? kForPhones : 1);
    for (TextField* field : std::initializer_list<TextField*>{input_.get(), prompt_.get(), lettersLeft_.get()}) {
        field->setScale(scale);
    }
    showPrompt();
}

void SpriteControls::showPrompt() {
    const int left = MAX_CHARS - input_->length();
    prompt_->setVisible(!input_->length());
    prompt_->setPosition(input_->x(), lineMiddle_ - prompt_->height() / 2);
    lettersLeft_->setVisible(left <= kFewLettersLeft);
    if (lettersLeft_->visible()) lettersLeft_->setText(std::to_string(left));
    input_->setWidth(lineWidth_ - (lettersLeft_->visible() ? lettersLeft_->width() : 0));
    input_->setY(lineMiddle_ - input_->height() / 2);
    lettersLeft_->setPosition(input_->x() + input_->width(), prompt_->y());
}

// --- buttons ---

void SpriteControls::hideChatSettingsButton() {
    if (!settings_->fVisible()) return;
    const double width = settingsArt_->width();
    settings_->setFVisible(false);
    input_->setX(input_->x() - width);
    lineWidth_ += width;
    showPrompt();
}

void SpriteControls::showChatSettingsButton() {
    if (settings_->fVisible()) return;
    settings_->setFVisible(true);
    const double width = settingsArt_->width();
    input_->setX(input_->x() + width);
    lineWidth_ -= width;
    showPrompt();
}

void SpriteControls::updateWhisperCounter(unsigned count) {
    counter_->setVisible(count);
    TextHelper::getTextField(counter_.get())->setText(count ? std::to_string(count) : "");
}

}  // namespace zantalia
