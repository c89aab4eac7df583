// In one partner's edition a guest can keep a name here, and sign in with the account that he has there.
#include "client/account/SaveCharacter.h"
#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Plat.h"
#include "client/core/web/URLHelper.h"
#include "client/diag/Tracking.h"
#include "client/model/NativeProperties.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteCombobox.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "runtime/Codec.h"

namespace zantalia {

using namespace runtime;

// Both are measured in boxSignInEmail. The sheet stands at this point, and the back button, which
// isn't a child of the sheet, needs the same numbers to line up with it.
static constexpr double kFormLeft = 436, kBelowName = 168;

// Devices have no way there, and without an address nobody has.
bool SaveCharacter::fOffersQuessexAccount() {
    // All three must hold. initSignInOptions asks this once, and makes room for a second button
    // only if the answer is yes.
    return Kenv::current().fQuessexCasino() && Plat::current().fSupportsFeature("quessexAccount") &&
           !NativeProperties::kQuessexSignIn.empty();
}

// With the partner's sign before the words.
static Ref<SpriteButtonText> quessexButton(const char* key, const Btncontrol::Function& click, int width) {
    constexpr int kHeight = 56, kRoom = 24;
    auto button = make<SpriteButtonText>(Kbutton::BigBlue(), LS(key), click, width, kHeight);
    button->setName(key);
    LocaleTextField* label = button->getLabelTextField();
    auto sign = button->addChild(ArtLibrary::create("Quessex_Icon"));
    // Otherwise the sign could take the touch meant for the button below it.
    sign->setTouchable(false);
    // The sign takes the place where the words began, so it is set before they move. With a label
    // at 60 its middle is at 58, and the label then goes to 84.
    SpriteHelper::centerUsingImageBounds(*sign, int(label->x()) - 2, kHeight / 2 - 2);
    label->setX(label->x() + kRoom);
    return button;
}

void SaveCharacter::addQuessexChoice(Container& box) {
    box.addChild(quessexButton("save_character.button.quessexAccount.signUp",
                               Btncontrol::Function(this, &SaveCharacter::onSignInQuessexAccount), 270))
        ->setPosition(24, 352);
}

void SaveCharacter::onSignInQuessexAccount() {
    GoogleTrack::track(GoogleTrack::kSaveCharacterSignInQuessexAccount);
    // The mode is chosen before the form is shown, as onSignInEmail does with false.
    quessexEmailState(true);
    emailState();
}

// --- the form, with nothing but the name ---

void SaveCharacter::initQuessexAccount() {
    // Lays a sheet over the form below the name and puts the two partner buttons on it. back_,
    // signUp_ and years_ must exist by now, because the last call moves or hides them.
    constexpr double kWidth = 520, kHeight = 400, kButtonsTop = 34;
    quessex_ = dynamic_cast<Container&>(*part("boxSignInEmail")).addChild(make<Sprite>());
    quessex_->setPosition(kFormLeft, kBelowName);
    DrawUtils::fillRect(quessex_->graphics(), -4, 0, kWidth, kHeight, Colors::Paper);
    nameAvailable_ = quessex_->addChild(TextHelper::buildDialogText(
        LS("save_character.label.quessexAccount.nameAvailable"),
        TextHelper::setFormat(14, Klocalefont::BOLD, Colors::LeafDark)));
    nameCheck_ = make<SpriteButtonText>(Kbutton::BigBlue(), LS("save_character.button.quessexAccount.nameCheck"),
                                        Btncontrol::Function(this, &SaveCharacter::onSaveEmail), 282, 56);
    quessexSignIn_ = quessexButton("save_character.button.quessexAccount.signIn",
                                   Btncontrol::Function(this, &SaveCharacter::onQuessexAccount), 282);
    // Both stand on the same spot: the check shows until the name is verified, then the sign-in
    // takes its place.
    for (const auto& button : {nameCheck_, quessexSignIn_}) quessex_->addChild(button)->setPosition(0, kButtonsTop);
    quessexEmailState(false);
}

void SaveCharacter::quessexEmailState(bool fNameOnly) {
    // Set even where there is no sheet, since onSignInEmail calls this in every edition; the rest
    // needs the sheet.
    fUsingQuessexAccount = fNameOnly;
    if (!quessex_) return;
    quessex_->setVisible(fNameOnly);
    for (const char* field : {"textinputEmail", "textinputPassword", "textinputPasswordConfirm"}) {
        part(field)->setVisible(!fNameOnly);
    }
    years_->setVisible(!fNameOnly);
    signUp_->setVisible(!fNameOnly);
    auto& form = dynamic_cast<Container&>(*part("boxSignInEmail"));
    // Adding a child again brings it to the front.
    form.addChild(back_);  // above the sheet
    const double right = kFormLeft + nameCheck_->width() + 20;
    // Beside the check button if only the name is asked for: its y of 34 in the sheet becomes 168
    // + 34 = 202 in the form. Otherwise it goes back to 180 right of the sign-up button's left
    // edge.
    back_->setPosition(fNameOnly ? right : signUp_->x() + 180, fNameOnly ? kBelowName + nameCheck_->y() : signUp_->y());
    // Each change of mode starts with an unchecked name, even if one was verified before.
    quessexNameEntered();
}

// Another name needs another look.
void SaveCharacter::quessexNameEntered() {
    if (!quessex_) return;
    nameAvailable_->setVisible(false);
    quessexSignIn_->setVisible(false);
    nameCheck_->setVisible(true);
}

void SaveCharacter::quessexNameVerified() {
    // The query sent by onQuessexAccount doesn't carry the name, so it is left in a cookie first.
    // name_ has to hold the verified name at this point.
    Interface::setCookie("quessex_guest_name", name_);
    nameAvailable_->setVisible(true);
    quessexSignIn_->setVisible(true);
    nameCheck_->setVisible(false);
}

// The partner asks who he is, and his pages go on from there.
void SaveCharacter::onQuessexAccount() {
    // Comes before the windows, because the last one may replace this very page.
    Interface::call("blockUnloadDialog");
    URLHelper::openWindow(
        NativeProperties::kQuessexSignIn + "?" +
            formEncode({{"client_id", NativeProperties::kQuessexClient},
                        {"redirect_uri", NativeProperties::kQuessexReturn},
                        {"response_type", "code"},
                        {"scope", NativeProperties::kQuessexScope}}),
        "_blank");
    // The sign-in has a window of its own, while the casino takes over this one. Without an
    // address for it the card stays open.
    if (!NativeProperties::kQuessexCasino.empty()) URLHelper::openWindow(NativeProperties::kQuessexCasino, "_self");
}

}  // namespace zantalia
