#include "client/mail/post/SendMessageWindow.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/mail/Letter.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

SendMessageWindow::SendMessageWindow(int width, int height, Type type)
    : DialogBase2(
          width, height,
          {make<Dlb>(LS("profile.send_message.button.send"), nullptr, false),
           createDlbNegative(LS("profile.button.cancel"))},
          LS(type == kMessageTypeNormal ? "profile.send_message.title.send_message"
                                        : "profile.send_message.title.invite_friend"),
          {.fEnableAutoDialogScaling = true}),
      type_(type) {
    layout();
    rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, [this] { onSend(); });

    constexpr int kGap = 10, kFieldHeight = 24;
    const auto label = [this](const char* key) {
        return addChild(TextHelper::buildDialogText(LS(key), Styles::textformatDialogText));
    };
    auto to = label("profile.send_message.to"), subject = label("profile.send_message.subject");
    const double right = xLeft() + std::max(to->width(), subject->width());
    to->setPosition(right - to->width(), yTop() + kGap);
    subject->setPosition(right - subject->width(), to->y() + kFieldHeight + kGap);
    const auto place = [&](const Ref<LocaleTextField>& field, const DisplayObject& beside, const char* name) {
        field->setName(name);
        addChild(field)->setPosition(right + kGap, beside.y() + (beside.height() - field->height()) / 2);
    };
    int wide = int(xRight() - right - kGap);
    if (!TextHelper::isOnPhone()) {
        auto stamp = addChild(ArtLibrary::create("Letter_Stamp"));
        stamp->setPosition(xRight() - stamp->width(), yTop() + 4);
        wide -= int(stamp->width()) + kGap;
    }
    textfieldTo_ = buildTextEntry(std::min(200, wide), kFieldHeight);
    textfieldTo_->setType(TextField::Type::Display);
    textfieldTo_->setBorder(false);
    textfieldTo_->setBackground(false);
    place(textfieldTo_, *to, "letterTo");
    textfieldTo_->setY(to->y());
    textfieldSubject_ = buildTextEntry(wide, kFieldHeight);
    textfieldSubject_->setMaxChars(kLongestSubject);
    place(textfieldSubject_, *subject, "letterSubject");
    const double top = textfieldSubject_->y() + kFieldHeight + kGap;
    const int below = TextHelper::isOnPhone() ? 20 : 0;  // else the keyboard pushes the subject off the screen
    textfieldMessage_ = buildTextEntry(dxWidthInner(), int(yBottom() - top) - below, true, true);
    textfieldMessage_->setMaxChars(kLongestLetter);
    textfieldMessage_->setPastable(false);  // letters are written, not copied to everybody
    textfieldMessage_->setName("letterText");
    addChild(textfieldMessage_)->setPosition(xLeft(), top);
    listen("addedToStage", this, &SendMessageWindow::onAdded);
}

// The keys go to what is still to be written.
void SendMessageWindow::onAdded() {
    const auto fWaits = [](const LocaleTextField& field) { return field.type() == TextField::Type::Input; };
    if (fWaits(*textfieldSubject_) && getSubject().empty()) {
        stage()->setFocus(textfieldSubject_.get());
    } else if (fWaits(*textfieldMessage_)) {
        stage()->setFocus(textfieldMessage_.get());
        textfieldMessage_->setSelection(textfieldMessage_->length(), textfieldMessage_->length());
    }
}

void SendMessageWindow::goOnWriting(const std::string& letter) {
    goOnIn(*textfieldSubject_, "subject " + letter);
    goOnIn(*textfieldMessage_, "letter " + letter);
}

void SendMessageWindow::forget() {
    setSubject("");
    setMessage("");
}

static void write(LocaleTextField& field, const std::string& text, bool fEdit) {
    field.setText(text);
    field.setType(fEdit ? TextField::Type::Input : TextField::Type::Display);
}

void SendMessageWindow::setToName(const std::string& name) { textfieldTo_->setText(name); }
void SendMessageWindow::setSubject(const std::string& text, bool userCanEdit) {
    write(*textfieldSubject_, text, userCanEdit);
}
void SendMessageWindow::setMessage(const std::string& text, bool userCanEdit) {
    write(*textfieldMessage_, text, userCanEdit);
}
std::string SendMessageWindow::getSubject() const { return textfieldSubject_->text(); }
std::string SendMessageWindow::getMessage() const { return textfieldMessage_->text(); }

void SendMessageWindow::setBusy(bool fBusy) { enableDlb(rgdlb[0].get(), !fBusy); }

}  // namespace zantalia
