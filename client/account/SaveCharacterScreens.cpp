// What stands around the form: in a partner's edition one learns first what saving is good for.
#include "client/account/SaveCharacter.h"
#include "client/assets/ArtLibrary.h"
#include "client/boot/Kenv.h"
#include "client/boot/Kworld.h"
#include "client/core/localization/LString.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/core/text/StringUtils.h"
#include "client/diag/Tracking.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteHelper.h"
#include "runtime/TextField.h"

namespace zantalia {

using namespace runtime;

// Whatever is missing here keeps its visibility through every showPanels. The title has to stay
// first, as showPanels knows it by its place.
static constexpr const char* kPanels[] = {
    "labelTitle",    "boxSignIn",   "boxSignInEmail", "boxGuest",
    "bubbleWelcome", "boxBenefits", "bubbleBenefits", "boxLevelUp"};

// The title stays as it is.
void SaveCharacter::showPanels(std::initializer_list<std::string_view> names) {
    for (const char* panel : kPanels) {
        // Compares pointers, which is enough because both come from the same array.
        if (panel == kPanels[0]) continue;
        // Compared by their text. A panel not asked for is hidden, and a name that isn't in
        // kPanels has no effect.
        part(panel)->setVisible(std::ranges::find(names, panel) != names.end());
    }
}

// Panels have fields of the same names.
Ref<LocaleTextField> SaveCharacter::setPanelText(const char* panel, const char* name, const FString& text, bool fHtml) {
    // "label" exists in the title and in both bubbles, and "terms" in the options and in the form,
    // so a search through the whole card could hit the wrong one.
    return LocaleTextField::replaceTextField(SpriteHelper::getByName<TextField>(part(panel), name), text, {}, fHtml);
}

void SaveCharacter::setBackground() {
    // The world decides first: in Zantalia the edition makes no difference. Elsewhere Bexmoor has
    // its own picture and everyone else gets Dazmora's.
    const char* keep =
        Kworld::current().fZantalia() ? "backgroundZantalia"
        : Kenv::current().fBexmoor()
            ? "backgroundBexmoor"
            : "backgroundDazmora";
    for (const char* background : {"backgroundZantalia", "backgroundDazmora", "backgroundBexmoor"}) {
        if (std::string_view(background) != keep) part(background)->removeFromParent();
    }
    const Ref<DisplayObject> kept(part(keep));
    kept->setVisible(true);
    // At index 0 it lies below everything else on the card.
    mcSaveCharacter_->addChildAt(kept, 0);
    if (Kworld::current().fZantalia()) return;
    auto paper = make<Sprite>();  // the other towns have none below the form
    DrawUtils::fillRoundRect(paper->graphics(), 416, 36, 548, 572, Colors::Paper, 16);
    // As the lowest child of the form's panel it lies under the fields, and it comes and goes with
    // that panel.
    dynamic_cast<Container&>(*part("boxSignInEmail")).addChildAt(paper, 0);
}

// Puts the panels into the two halves of the picture.
void SaveCharacter::placePanels() {
    constexpr double kSmaller = 0.86, kLeft = 96, kRight = 434;
    for (const char* name : {"bubbleWelcome", "bubbleBenefits", "boxBenefits", "boxSignIn", "boxGuest", "boxLevelUp"}) {
        DisplayObject* panel = part(name);
        // A panel that starts left of 96 goes to 96, any other to 434: 40 becomes 96 and 300
        // becomes 434. This may run only once, since 96 isn't less than 96 and a second run would
        // send the left panels to the right.
        panel->setX(panel->x() < kLeft ? kLeft : kRight);
        panel->setScale(kSmaller);
    }
    if (!Kworld::current().fZantalia()) return;
    for (const char* name : {"boxSignIn", "boxLevelUp"}) {  // they lie on the card's own paper
        SpriteHelper::getByName(part(name), "paper")->setVisible(false);
    }
}

// --- the way in ---

void SaveCharacter::initSignInOptions() {
    auto& box = dynamic_cast<Container&>(*part("boxSignIn"));
    // Without a first visit the title keeps the text that it has.
    if (fFirstVisit) setPanelText("labelTitle", "label", LS("save_character.labelTitle.welcome"));
    setPanelText("bubbleWelcome", "label", LS("save_character.bubbleWelcome"), true);
    setPanelText("boxSignIn", "labelHeader", LS("save_character.labelHeader.signUp"));
    setPanelText("boxSignIn", "labelSubheader", LS("save_character.labelSubheader.signUp"));
    setPanelText("boxSignIn", "labelCoins", FS(StringUtils::formatInteger(startingCoins())))->setY(152);
    setPanelText("boxSignIn", "terms", termsText(), true);
    // On a device there is no other account to choose than the world's own.
    const bool fChoice = fOffersQuessexAccount();
    setPanelText("boxSignIn", "labelOr", LS("save_character.labelOr"))->setWidth(270);
    part("labelOr")->setVisible(fChoice);
    constexpr double kLeft = 24, kTop = 226;
    // Alone the button is larger, 240 by 76. With a choice it is 200 by 56 and ends at 282, which
    // leaves room above the partner's button at 352.
    auto signUp = box.addChild(make<SpriteButtonText>(
        Kbutton::HugeOrange(), LS("save_character.button.signUp"),
        Btncontrol::Function(this, &SaveCharacter::onSignInEmail), fChoice ? 200 : 240, fChoice ? 56 : 76));
    signUp->setPosition(kLeft, kTop);
    if (fChoice) addQuessexChoice(box);
}

void SaveCharacter::onSignInEmail() {
    GoogleTrack::track(GoogleTrack::kSaveCharacterSignIn);
    // Needed for someone who chose the partner's account, went back and now takes this way: it
    // brings back the address, password and year fields.
    quessexEmailState(false);
    emailState();
}

void SaveCharacter::initWelcome() {
    setPanelText("boxGuest", "labelGuest", LS("save_character.labelGuest"));
    // Playing as a guest only closes the card; nothing is saved here.
    auto play = make<SpriteButtonText>(Kbutton::Clear(), LS("save_character.buttonSignInGuest"),
                                       Btncontrol::Function(this, [this] { dispatchEvent(Event("close")); }), 272, 56);
    dynamic_cast<Container&>(*part("boxGuest")).addChild(play)->setPosition(288, 20);
}

void SaveCharacter::initBenefits() {
    setPanelText("bubbleBenefits", "label", LS("save_character.bubble.benefits.signUp"));
    auto& box = dynamic_cast<Container&>(*part("boxBenefits"));
    const char* icons[] = {"Profile_Friends", "UC_Inbox"};
    for (int i = 0; i < 2; ++i) {
        // Labels and texts count from 1, the icons from 0. The second round fills labelBenefit2
        // and sets its icon at 40 + 68 = 108.
        const std::string number = std::to_string(i + 1);
        setPanelText("boxBenefits", ("labelBenefit" + number).c_str(), LS("save_character.labelBenefit" + number));
        auto icon = box.addChild(ArtLibrary::create(icons[i]));
        SpriteHelper::scaleToFit(*icon, 34, 34, true);
        SpriteHelper::centerUsingImageBounds(*icon, 38, 40 + i * 68);
    }
}

// signUp_ must exist before this, because the button is placed by it. In the edition with a
// partner's sheet, quessexEmailState moves it later.
void SaveCharacter::addBackButton() {
    back_ = make<SpriteButtonText>(Kbutton::HugeClear(), LS("save_character.emailSignIn.buttonBack"),
                                   Btncontrol::Function(this, &SaveCharacter::onBack), 160, 56);
    dynamic_cast<Container&>(*part("boxSignInEmail")).addChild(back_)->setPosition(signUp_->x() + 180, signUp_->y());
    // The options have told of the rules and the present.
    SpriteHelper::getByName(part("boxSignInEmail"), "terms")->setVisible(false);
    auto& form = dynamic_cast<Container&>(*part("boxSignInEmail"));
    DrawUtils::fillRect(form.addChild(make<Sprite>())->graphics(), 434, 410, 520, 84, Colors::Paper);
}

// Returns to the screen the guest came from, which fFirstVisit still tells. The choice of account
// isn't reset here; the next click on an option sets it anew.
void SaveCharacter::onBack() { fFirstVisit ? welcomeState() : benefitsState(); }

// Shares boxSignIn with benefitsState, so the options have to be built only once for both.
void SaveCharacter::welcomeState() { showPanels({"boxSignIn", "boxGuest", "bubbleWelcome"}); }

void SaveCharacter::benefitsState() { showPanels({"boxSignIn", "boxBenefits", "bubbleBenefits"}); }

}  // namespace zantalia
