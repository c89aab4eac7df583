#include "client/account/SaveCharacter.h"

#include "client/account/SaveDialogs.h"
#include "client/account/SaveRules.h"
#include "client/ads/HelperAdPixels.h"
#include "client/assets/ArtLibrary.h"
#include "client/avatar/SpriteAvatar.h"
#include "client/boot/ComponentFactory.h"
#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/core/text/HelperString.h"
#include "client/core/text/StringUtils.h"
#include "client/core/time/Delayer.h"
#include "client/core/time/Time.h"
#include "client/core/web/SystemLink.h"
#include "client/diag/Tracking.h"
#include "client/model/CacheSystemInfo.h"
#include "client/model/NativeProperties.h"
#include "client/model/Pcache.h"
#include "client/protocol/PlainMessages.h"
#include "client/protocol/Sreq.h"
#include "client/protocol/WebserverRequest.h"
#include "client/shell/Shell.h"
#include "client/shell/partner/PartnerPage.h"
#include "client/signin/HelperLoginData.h"
#include "client/ui/Colors.h"
#include "client/ui/Kmascot.h"
#include "client/ui/Palette.h"
#include "client/ui/SpriteCombobox.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "client/ui/Unfinished.h"
#include "client/ui/WaitBox.h"
#include "client/ui/textFields.h"
#include "runtime/DeviceKeys.h"
#include "runtime/InputEvents.h"
#include "runtime/Json.h"
#include "runtime/Stage.h"
#include "runtime/Xml.h"

namespace zantalia {

using namespace runtime;

static constexpr std::uint32_t colorText = Colors::Ink, colorTextGhost = Colors::Violet;
static constexpr Point kFeet{228, 548};
static constexpr int kYears = 104;

// Tells the game server that the guest is somebody now.
class SretvalOnSavedGuest : public Sretval {
public:
    SretvalOnSavedGuest(Sreq& sreq, MessageBody&) : Sretval(sreq) {}
};
class SreqOnGuestSaved : public SreqFor<SretvalOnSavedGuest> {
public:
    SreqOnGuestSaved() : SreqFor(MsgTag::kTagMessageSavedGuest, Ksocket::Info, Repeat::UntilSent) {}
};

static int presentYear() { return std::atoi(Time::formatDate(CacheSystemInfo::now(), "YYYY").c_str()); }

static std::string formKey(const std::string& name) { return "save_character.emailSignIn." + name; }

SaveCharacter::SaveCharacter() : mcSaveCharacter_(ArtLibrary::create<Container>("mcSaveCharacter")) {
    addChild(mcSaveCharacter_);
}

void SaveCharacter::init(bool fFirst, bool fLevel) {
    fFirstVisit = fFirst;
    fLevelUp = fLevel;
    setBackground();
    placePanels();
    fLevelUp || Kenv::current().fQuessexCasino() ? setHostess() : showPerson();
    fLevelUp ? prepareLevelUp() : makeUI();
}

void SaveCharacter::makeUI() {
    const bool fPartner = Kenv::current().fQuessexCasino();
    initSignInEmail();
    if (fPartner) {
        initSignInOptions();
        initWelcome();
        initBenefits();
        addBackButton();
        if (fOffersQuessexAccount()) initQuessexAccount();
    }
    close_ = make<SpriteButton>(Kbutton::X(), Btncontrol::Function(this, [this] { dispatchEvent(Event("close")); }));
    close_->setName("closeDialog");
    addChild(close_);
    putAt(*close_, "buttonX");
    listen("escape", this, [this] {
        if (close_->fEnabled()) dispatchEvent(Event("close"));
    });
    if (!fLevelUp) fPartner && !fFirstVisit ? benefitsState() : emailState();
}

// Whom it is about.
void SaveCharacter::showPerson() {
    constexpr double kScale = 1.25;
    auto place = mcSaveCharacter_->addChildAt(make<Sprite>(), std::min(4, mcSaveCharacter_->numChildren()));
    place->setPosition(kFeet.x, kFeet.y);
    place->setScale(kScale);
    person_ = make<SpriteAvatar>(*place, 0, 0, Interface::userID());
    listen("removedFromStage", this, [this] {
        if (person_) std::exchange(person_, nullptr)->destroy();
    });
}

// Where there are bubbles, it is the guide who speaks.
void SaveCharacter::setHostess(int failures) {
    constexpr int kTries = 4;
    if (failures == kTries) return;
    Kmascot::style1.load({this, &SaveCharacter::showHostess}, nullptr,
                         {this, [this, failures](QloaderAsset&) { setHostess(failures + 1); }});
}

void SaveCharacter::showHostess(QloaderAsset& loaded) {
    const Ref<DisplayObject> hostess = loaded.loader()->content();
    if (!hostess) return;
    constexpr double kWidth = 250, kHeight = 350;
    auto place = mcSaveCharacter_->addChildAt(make<Sprite>(), std::min(4, mcSaveCharacter_->numChildren()));
    place->setPosition(kFeet.x, kFeet.y - kHeight / 2);
    place->addChild(hostess);
    SpriteHelper::scaleToFit(*hostess, kWidth, kHeight, true);
    SpriteHelper::centerUsingImageBounds(*hostess, 0, 0);
    if (Kworld::current().fZantalia()) place->setScaleX(-1);  // she looks at what is written
}

DisplayObject* SaveCharacter::part(const char* name) const {
    return SpriteHelper::getByName(mcSaveCharacter_.get(), name);
}

// Larger letters grow upwards.
static Ref<LocaleTextField> legible(Ref<LocaleTextField> text) {
    const double before = text->defaultTextFormat().size.value_or(0), size = TextHelper::legible(before);
    text->setY(text->y() - (size - before));
    text->setDefaultTextFormat({.size = size});
    text->setTextFormat({.size = size});
    return text;
}

// Where the art has a mark of that name.
void SaveCharacter::putAt(DisplayObject& dob, const char* mark) {
    const Rect place = part(mark)->bounds(dob.parent());
    dob.setPosition(place.x, place.y);
}

// --- the form ---

Ref<LocaleTextField> SaveCharacter::setText(const char* name, const FString& text, bool fHtml) {
    auto* field = dynamic_cast<TextField*>(part(name));
    return labels_.emplace_back(legible(LocaleTextField::replaceTextField(field, text, {}, fHtml)));
}

void SaveCharacter::initSignInEmail() {
    for (const char* label :
         {"labelHeader", "labelName", "labelNameError", "labelNameAlts", "labelEmail", "labelEmailError",
          "labelPassword", "labelPasswordConfirm", "labelPasswordError", "labelYearBorn", "labelYearBornError"}) {
        setText(label, LS(formKey(label)));
    }
    initInputField("textinputName");
    fields_[0].text->setRestrict("a-zA-Z0-9 ");
    initInputField("textinputEmail");
    takesAddress(*fields_[1].text);
    initInputField("textinputPassword", true);
    initInputField("textinputPasswordConfirm", true);
    initYears();

    setText("get", LS(formKey("get"), "0"));
    setText("coins", LS(formKey("coins"), StringUtils::formatInteger(startingCoins())));
    setText("terms", termsText(), true);

    signUp_ = make<SpriteButtonText>(Kbutton::HugeOrange(), LS("save_character.button.signUp"),
                                     Btncontrol::Function(this, &SaveCharacter::onSaveEmail), 160, 56);
    dynamic_cast<Container&>(*part("boxSignInEmail")).addChild(signUp_);
    putAt(*signUp_, "buttonSignUp");
    hideErrors();
}

int SaveCharacter::startingCoins() {
    const bool fZantalia = Kworld::current().fZantalia();
    const int told = fZantalia ? NativeProperties::ccoinForSaving : NativeProperties::ccoinForSavingSister;
    return told ? told : fZantalia ? STARTING_COINS_SIGN_IN_ZT : STARTING_COINS_SIGN_IN_QV;
}

FString SaveCharacter::termsText() {
    const std::string page = Interface::hostPathOffset() + "linkpage.jsp?page=terms&env=" + Kenv::current().toString() +
                             "&locale=" + GlobalStringResources::getLocale();
    const std::string& own = NativeProperties::kOrrinhallTerms;  // these clubs have rules of their own
    const bool fOwn = Kenv::current().fOrrinhall() && !own.empty();
    return LS("save_character.label.terms.signUp", fOwn ? own : page);
}

void SaveCharacter::initInputField(const char* name, bool fPassword) {
    const std::string hint = LS(formKey(name), kShortestPassword, kLongestPassword).toString();
    const Ref<LocaleTextField> text =
        legible(LocaleTextField::replaceTextField(dynamic_cast<TextField*>(part(name)), FS(hint)));
    text->setName(name);
    text->setType(TextField::Type::Input);
    text->setMouseEnabled(true);
    text->setMaxChars(100);
    const std::size_t index = fields_.size();
    fields_.push_back({text, hint, fPassword});
    deactivateField(fields_.back());
    const Listener begin(this, [this, index] { activateField(fields_[index]); });
    const Listener rest(this, [this, index] { deactivateField(fields_[index]); });
    text->addEventListener("click", begin);
    text->addEventListener("textInput", begin);
    text->addEventListener("focusOut", rest);
    text->listen("keyDown", this, [this, index](KeyboardEvent& event) {
        if (event.keyCode() != key::Tab) activateField(fields_[index]);
    });
    text->listen("keyUp", this, [this](KeyboardEvent& event) {
        if (event.keyCode() == key::Enter) onSaveEmail();
    });
    // What he mends isn't called wrong any longer.
    const char* error = fPassword ? "labelPasswordError" : index == 0 ? "labelNameError" : "labelEmailError";
    text->listen("change", this, [this, error, fName = index == 0] {
        part(error)->setVisible(false);
        if (!fName) return;
        part("boxNameError")->setVisible(false);  // it lies over what comes next
        quessexNameEntered();
    });
    if (fPassword) return;
    const Player* me = Pcache::playerMe();
    if (index == 0 && me && !me->isGuest) {  // but he has nothing to come back with
        text->setText(me->getName());
        selectOnEntry(*text);
    }
    Unfinished::goOnIn(*text, name);
    if (!isEmpty(fields_[index])) text->setTextColor(Palette::here(colorText));
}

bool SaveCharacter::isEmpty(const Field& field) {
    const std::string& text = field.text->text();
    return text.empty() || text == field.hint || (field.fPassword && text == HelperLoginData::passAsterisks());
}

void SaveCharacter::activateField(Field& field) {
    if (!isEmpty(field)) return;
    field.text->setText("");
    field.text->setTextColor(Palette::here(colorText));
    field.text->setDisplayAsPassword(field.fPassword);
}

void SaveCharacter::deactivateField(Field& field) {
    if (!isEmpty(field)) return;
    field.text->setDisplayAsPassword(false);
    field.text->setText(field.hint);
    field.text->setTextColor(Palette::here(colorTextGhost));
}

// Phones' keyboards write a blank after a word that one chooses there.
std::string SaveCharacter::valueOf(const char* name) const {
    for (const Field& field : fields_) {
        if (field.text->name() != name) continue;
        return isEmpty(field) ? "" : field.fPassword ? field.text->text() : HelperString::trim(field.text->text());
    }
    return "";
}

// The first entry has the present year's place, and stands for none.
void SaveCharacter::initYears() {
    years_ = make<SpriteCombobox>(
        190, SpriteCombobox::Options{
                 .fListAbove = true,
                 .heightMax = 394,
                 .dxColumnWidth = 70,
                 .style = Kworld::current().fZantalia() ? nullptr : &ComboBoxStyles::QV_Combo_Box()});
    years_->setName("years");
    const int now = presentYear();
    years_->addTextItem(LS("dialog.choose"), now);
    for (int year = now - 1; year > now - kYears; --year) years_->addTextItem(FS(std::to_string(year)), year);
    years_->selectItem(0);
    years_->listen(
        SpriteCombobox::SELECTED_ITEM_CHANGED, this, [this] { part("labelYearBornError")->setVisible(false); });
    dynamic_cast<Container&>(*part("boxSignInEmail")).addChild(years_);
    putAt(*years_, "yearList");
}

void SaveCharacter::emailState() {
    showPanels({"boxSignInEmail"});
    part("boxNameError")->setVisible(false);
    // On a phone the keyboard would cover what one hasn't read yet.
    if (stage() && !Plat::current().fSupportsTouchInput()) stage()->setFocus(fields_[0].text.get());
}

// --- what is wrong ---

void SaveCharacter::showError(const char* label, const FString& text, const char* field) {
    for (const Ref<LocaleTextField>& one : labels_) {
        if (one->name() != label) continue;
        one->setText(text);
        one->setVisible(true);
    }
    if (field && !wrongField_) wrongField_ = field;
}

void SaveCharacter::focusWrong() {
    if (!stage()) return;
    if (wrongField_) return stage()->setFocus(part(wrongField_));
    if (stage()->softKeyboard()) stage()->setFocus(nullptr);  // the year, and other names, stand below it
}

void SaveCharacter::hideErrors() {
    wrongField_ = nullptr;
    part("boxNameError")->setVisible(false);
    for (const char* label : {"labelNameError", "labelEmailError", "labelPasswordError", "labelYearBornError"}) {
        part(label)->setVisible(false);
    }
}

void SaveCharacter::report(Kserror error) {
    WebserverRequest::kCharacterSaveError.send({{"errorcode", std::to_string(error.code())}});
}

// All that is wrong is told at once. The server knows whether the name is free.
void SaveCharacter::onSaveEmail() {
    hideErrors();
    if (fUsingQuessexAccount && quessexSignIn_->visible()) return onQuessexAccount();
    validateCharacterName();
    if (!fUsingQuessexAccount) checkRest();
    focusWrong();
}

void SaveCharacter::validateCharacterName() {
    Field& field = fields_[0];
    name_ = HelperString::makeAlphanumeric(valueOf("textinputName"));
    if (!name_.empty()) field.text->setText(name_);
    if (const SaveRules::Fault fault = SaveRules::name(name_)) {
        report(Kserror::NameFormat);
        return showError("labelNameError", LS(fault.key, fault.limit), "textinputName");
    }
    const auto answer = [this, name = name_](Event& event) {
        if (valueOf("textinputName") == name) onValidateCharacterName(event);  // or he has written another one since
    };
    const auto fail = [this] { showError("labelNameError", LS("boot.error.connection")); };
    WebserverRequest::kVerifyAvatarName.send(
        {{"avatarName", name_}, {"sessionID", Interface::sessionID()}, {"userID", std::to_string(Interface::userID())}},
        {this, answer}, {this, fail}, {this, fail});
}

void SaveCharacter::onValidateCharacterName(Event& event) {
    const Xml reply = Xml::parse(event.targetAs<HttpRequest>()->text());
    if (reply.child("status").text() == "1") {
        if (fUsingQuessexAccount) return quessexNameVerified();
        if (!wrongField_ && checkRest()) save();
        return;
    }
    const std::string names = reply.child("row").child("alternatives").text(),
                      error = reply.child("row").child("error").text();
    if (!names.empty()) return showAlternatives(HelperString::split(names, ','));
    showError("labelNameError", LS(error.empty() ? "boot.error.reply" : error), "textinputName");
    focusWrong();
}

void SaveCharacter::showAlternatives(const std::vector<std::string>& names) {
    auto* panel = dynamic_cast<Container*>(part("boxNameError"));
    for (std::size_t i = 0; i < 3; ++i) {
        if (i == alternatives_.size()) {
            const auto choose = [this, i] { setAltAvatarName(alternatives_[i]->getLabelTextField()->text()); };
            alternatives_.push_back(
                make<SpriteButtonText>(Kbutton::Clear(), FString(), Btncontrol::Function(this, choose), 191, 44));
            alternatives_[i]->setPosition(12, 40 + 50 * double(i));
            panel->addChild(alternatives_[i]);
        }
        alternatives_[i]->setVisible(i < names.size());
        if (i < names.size()) alternatives_[i]->setLabel(FS(HelperString::trim(names[i])));
    }
    panel->parent()->setChildIndex(panel, panel->parent()->numChildren() - 1);
    panel->setVisible(true);
}

void SaveCharacter::setAltAvatarName(const std::string& name) {
    part("boxNameError")->setVisible(false);
    activateField(fields_[0]);
    fields_[0].text->setText(name_ = name);
    if (fUsingQuessexAccount) return quessexNameVerified();
    if (stage()) stage()->setFocus(fields_[1].text.get());
}

bool SaveCharacter::checkRest() {
    email_ = valueOf("textinputEmail");
    password_ = valueOf("textinputPassword");
    if (const SaveRules::Fault fault = SaveRules::email(email_)) {
        report(Kserror::EmailFormat);
        showError("labelEmailError", LS(fault.key), "textinputEmail");
    }
    if (const auto fault = SaveRules::password(password_, valueOf("textinputPasswordConfirm"), name_)) {
        report(Kserror::PasswordFormat);
        showError("labelPasswordError", LS(fault.key, fault.limit),
                  fault.fConfirmation ? "textinputPasswordConfirm" : "textinputPassword");
    }
    yearBorn = int(years_->getSelectedValue().number().value_or(0));
    if (years_->getSelectedIndex() == 0) {
        showError("labelYearBornError", LS(formKey("labelYearBornError.unselected")));
        return false;
    }
    if (Kworld::current().fDazmora() && presentYear() - yearBorn < SaveRules::kAdult) {
        const bool fElsewhere = !NativeProperties::stSite.empty();
        showError("labelYearBornError", fElsewhere ? LS(formKey("labelYearBornError.tooYoung"), SaveRules::kAdult)
                                                   : LS("save_character.tooYoung", SaveRules::kAdult));
        if (!wrongField_) sendAway();
        return false;
    }
    return !wrongField_;
}

// Only adults play in the sister world. The words stand for a moment.
void SaveCharacter::sendAway() {
    constexpr double kReading = 2000;
    if (!mouseChildren()) return;  // he is on his way
    setTouchable(false);
    setMouseChildren(false);
    Delayer::call(kReading, {this, [] { redirectByAge(); }});
}

// --- saving ---

void SaveCharacter::save() {
    if (wait_ && wait_->stage()) return;  // tapped twice
    wait_ = WaitBox::open({.text = LS("save_character.label.wait.signUp"), .fGame = false, .fAtOnce = true});
    const bool fChild = presentYear() - yearBorn < SaveRules::kChildBelow;
    const auto fail = [this] { wait_->end(WaitBox::End::ConnectionLost); };  // it may have worked
    WebserverRequest::kCharacterSave.send(
        HelperLoginData::remembering(
            {{"avatarName", name_},
             {"email", email_},
             {"password", HelperLoginData::digest(password_)},
             {"birthday_mm", "1"},
             {"birthday_dd", "1"},
             {"birthday_yy", std::to_string(yearBorn)},
             {"newsLetter", fChild ? "0" : "1"},
             {"sessionID", Interface::sessionID()},
             {"userID", std::to_string(Interface::userID())},
             {"env", Kenv::current().toString()}}),
        {this, &SaveCharacter::onSave}, {this, fail}, {this, fail});
    GoogleTrack::track(GoogleTrack::kSaveCharacterAttempt);
}

void SaveCharacter::onSave(Event& event) {
    const std::string text = event.targetAs<HttpRequest>()->text();
    const Xml reply = Xml::parse(text);
    const bool fWaited = wait_->end(WaitBox::End::Answered);
    if (reply.child("status").text() == "1") return saveSuccess();  // good news is never too late
    if (!fWaited) return;
    const Xml refusal = reply.child("row").child("col");
    if (refusal["name"] == "emailexists") return make<DialogEmailExists>(email_)->showModal();
    if (refusal["name"] == "adultsonly") return make<DialogSaveError>(FS(refusal["value"]), true)->showModal();
    if (!reply && !text.empty()) {
        // All of a hotel's page, or its empty lines, would push the button off the screen.
        const std::string beginning = HelperString::addEllipses(HelperString::removeLinefeeds(text), 200);
        return make<DialogSaveError>(LS("save_character.error.unreadable", beginning))->showModal();
    }
    const std::string why = refusal["value"];  // a hotel's page gives none
    make<DialogSaveError>(why.empty() ? FString(LS("boot.error.reply")) : FS(why))->showModal();
}

void SaveCharacter::saveSuccess() {
    TrackPath({TrackPath::kDialogGuestSave, TrackPath::kVerbClick, TrackPath::getTrkPixel("none")}).send();
    PartnerPage::call("onPixelEvent", Json::list({"CharacterSaved"}));
    HelperAdPixels::run(Interface::userID());
    make<SreqOnGuestSaved>()->send();
    Player* me = Pcache::playerMe();
    me->setName(name_);
    me->isGuest = false;
    HelperLoginData::storeEmailRegistration(email_, password_, true);
    HelperLoginData::storeLogin(Interface::userID(), name_, false, true);
    for (const Field& field : fields_) field.text->setText("");
    if (person_ && person_->isLoaded()) person_->spritePerson->saveImageToServer();  // guests have no pictures
    SystemLink::questEvent("save()");
    if (Shell* shell = ShellSingleton::shell()) shell->getUI().hideSaveBanner();
    dispatchEvent(Event("close"));
    GoogleTrack::track(GoogleTrack::kSaveCharacterSuccess);
    SystemLink::navigateTo("reload");
}

static const Components::Entry<SaveCharacter> kSaveCharacterModule("savecharacter");

}  // namespace zantalia
