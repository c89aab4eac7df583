#include "client/signin/FrontPage.h"

#include <algorithm>
#include <span>

#include "client/assets/ArtLibrary.h"
#include "client/avatar/Skeleton.h"
#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Kworld.h"
#include "client/boot/LaunchParameters.h"
#include "client/boot/Plat.h"
#include "client/boot/Prompt.h"
#include "client/boot/SharedObjectHelper.h"
#include "client/core/audio/Musicman.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/localization/ResourceBundle.h"
#include "client/core/text/HelperString.h"
#include "client/core/text/Utf.h"
#include "client/core/time/Delayer.h"
#include "client/model/Player.h"
#include "client/protocol/WebserverRequest.h"
#include "client/shell/ShellLocalStorage.h"
#include "client/shell/ShellSettings.h"
#include "client/signin/HelperLoginData.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Palette.h"
#include "client/ui/TextHelper.h"
#include "client/ui/textFields.h"
#include "runtime/Clock.h"
#include "runtime/DeviceKeys.h"
#include "runtime/HttpRequest.h"
#include "runtime/InputEvents.h"
#include "runtime/Json.h"
#include "runtime/Meant.h"

namespace zantalia {

using namespace runtime;

static constexpr double kCardWidth = 322;
static constexpr double kQuiet = 1000;

static bool isAnybodyKnown() { return !HelperLoginData::email().empty() || HelperLoginData::lastUserID() != 0; }

FrontPage::FrontPage()
    : art_(ArtLibrary::create<Clip>("FrontPage")), firstRoom_(make<RoomAhead>(ShellSettings::defaultRoom())) {
    Skeleton::load(nullptr);
    setName("frontPage");
    addChild(art_);
    // On the first card the way of guests comes first: hardly anybody can sign in where nobody is known.
    const char *shown = "card", *other = "firstCard";
    if (!isAnybodyKnown()) std::swap(shown, other);
    if (DisplayObject* unused = art_->childByName(other)) unused->removeFromParent();
    card_ = dynamic_cast<Container*>(art_->childByName(shown));
    if (!card_) card_ = art_.get();
    if (TextHelper::isOnPhone()) enlargeCard();
    makeField("nameField", false);
    makeField("passwordField", true);
    makeButton("signInButton", "boot.front.signIn", &FrontPage::onSignIn);
    makeButton("guestButton", "boot.front.guest", &FrontPage::onGuest);
    makeButton("newButton", "boot.front.new", &FrontPage::onNewGuest);
    makeButton("forgotButton", "boot.front.forgot", &FrontPage::onForgot);
    somebodyElse_ = makeLink(*card_, 462, Colors::Violet, &FrontPage::onSomebodyElse);
    somebodyElse_->setName("somebodyElse");
    if (Clip* box = part("rememberBox")) {
        box->setMouseChildren(false);
        box->setButtonMode(true);
        box->listen("click", this, &FrontPage::onRemember);
    }
    language_ = make<TextField>();
    language_->setName("language");
    language_->setDefaultTextFormat({.font = Klocalefont::BOLD, .size = 14, .color = Colors::Cream});
    language_->setAutoSize(TextField::AutoSize::Left);
    language_->setPosition(24, 626);
    language_->listen("click", this, &FrontPage::nextLanguage);
    addChild(language_);

    takesAddress(*field("nameField"));
    for (const char* name : {"nameField", "passwordField"}) field(name)->listen("change", this, &FrontPage::showTexts);
    listen("keyDown", this, &FrontPage::onKey);
    for (const char* event : {"complete", "languages"}) {
        GlobalStringResources::bundleGlobal()->listen(event, this, &FrontPage::showTexts);
    }
    follow();
    constexpr double kLooks = 1000;
    timer_ = make<Timer>(kLooks, 0, Listener(this, &FrontPage::follow));
    timer_->start();
    Delayer::call(kQuiet, {this, &FrontPage::playMusic});
}

FrontPage::~FrontPage() {
    if (music_) Musicman::removeMusic(music_);
    for (const char* name : {"FrontPage", "Newcomer_female1"}) ArtLibrary::forget(name);
}

void FrontPage::showRemembered() {
    field("nameField")->setText(HelperLoginData::email());
    field("passwordField")->setText(HelperLoginData::passAsterisks());
}

// Those who had switched it off when they were last here hear none. The file is large: what is seen comes first.
void FrontPage::playMusic() {
    const std::string last = ShellLocalStorage::registerName(HelperLoginData::lastUserID());
    for (const char* off : {"isAudioDisabled", "isMusicDisabled"}) {
        if (SharedObjectHelper::readBoolean(off, last)) return;
    }
    if (!stage()) return;
    if (HttpRequest::isAnyRunning()) {
        Delayer::call(kQuiet, {this, &FrontPage::playMusic});
        return;
    }
    music_ = Ksound::mk(Kworld::current().fDazmora() ? "i/audio/music/comet.ogg" : "i/audio/music/front.ogg", 0.5);
    Musicman::pushAndPlayKsound(music_, Sound::kEndless);
}

void FrontPage::enlargeCard() {
    constexpr double kLarger = 1.3;
    card_->setScale(kLarger);
    card_->setPosition(575, 12);
}

Clip* FrontPage::part(const char* name) const { return dynamic_cast<Clip*>(card_->childByName(name)); }

TextField* FrontPage::field(const char* name) const {
    auto found = dynamic_cast<TextField*>(card_->childByName(name));
    if (!found) found = dynamic_cast<TextField*>(art_->childByName(name));
    static Ref<TextField> missing = make<TextField>();
    return found ? found : missing.get();
}

void FrontPage::makeField(const char* name, bool fPassword) {
    TextField* input = field(name);
    input->setType(TextField::Type::Input);
    input->setMouseEnabled(true);
    input->setDisplayAsPassword(fPassword);
    input->setMaxChars(100);
    selectOnEntry(*input);
}

static void showButton(Clip& button, const char* label, const std::string& text) {
    button.gotoAndStop(label);
    setMeant(button, Meant::Pale, label == std::string_view("disabled"));
    if (auto field = dynamic_cast<TextField*>(button.childByName("label"))) field->setText(text);
}

static std::string nameOf(int guest, const std::string& name) {
    return name.empty() ? LS("boot.front.back").toString() : Player::formatName(guest, name, name.starts_with("Guest"));
}

// Whoever was here as a guest comes back as the same one. His sister reads that it is he.
static std::string labelOf(const std::string& textKey) {
    const int guest = HelperLoginData::guestUserID();
    const std::string name = HelperLoginData::guests()[guest];
    if (textKey != "boot.front.guest" || name.empty()) return LS(textKey).toString();
    return LS("boot.front.as", nameOf(guest, name)).toString();
}

void FrontPage::makeButton(const char* name, const char* textKey, void (FrontPage::*onClick)()) {
    Ref<Clip> button = part(name);
    if (!button) return;
    button->setMouseChildren(false);
    button->setButtonMode(true);
    button->stop();
    buttons_.push_back({button, textKey});
    const std::pair<const char*, const char*> looks[] = {
        {"rollOver", "over"}, {"rollOut", "up"}, {"mouseDown", "down"}, {"pressEnd", "up"}, {"pressLost", "up"}};
    for (auto [event, look] : looks) {
        button->listen(event, this, [this, clip = button.get(), look, textKey] {
            if (!fBusy_) showButton(*clip, look, labelOf(textKey));
        });
    }
    button->listen("click", this, [this, onClick] {
        if (!fBusy_) (this->*onClick)();
    });
}

// Another program may be open on this device, and somebody else have signed in there meanwhile.
void FrontPage::follow() {
    const std::array known = {HelperLoginData::email(), HelperLoginData::passAsterisks(), labelOf("boot.front.guest"),
                              std::to_string(HelperLoginData::lastUserID())};
    if (fBusy_ || known == known_) return;
    const bool fTyped = field("nameField")->text() != known_[0] || field("passwordField")->text() != known_[1];
    known_ = known;
    if (!fTyped) showRemembered();
    showTexts();
}

void FrontPage::showTexts() {
    for (auto [name, key] :
         {std::pair("title", "boot.front.title"),
          {"emailLabel", "boot.front.email"},
          {"passwordLabel", "boot.front.password"},
          {"orLabel", "boot.front.or"}}) {
        field(name)->setText(LS(key).toString());
    }
    if (figures_) field("title")->setText(LS("boot.front.figure").toString());
    for (const char* name : {"nameField", "passwordField"}) field(name)->setVisible(!figures_);  // no keys go there
    somebodyElse_->setText(LS("boot.front.else").toString());
    somebodyElse_->setVisible(!others().empty());
    for (const Button& button : buttons_) showButton(*button.clip, fBusy_ ? "disabled" : "up", labelOf(button.textKey));
    if (Clip* box = part("rememberBox"))
        showButton(*box, fRemembers() ? "on" : "off", LS("boot.front.remember").toString());
    bool fChoice = GlobalStringResources::availableLocales().size() > 1;
    language_->setVisible(fChoice);
    language_->setText(LS("account.language." + GlobalStringResources::getLocale()).toString());
}

void FrontPage::nextLanguage() {
    std::vector<std::string> locales = GlobalStringResources::availableLocales();
    auto now = std::find(locales.begin(), locales.end(), GlobalStringResources::getLocale());
    std::string next = now == locales.end() || now + 1 == locales.end() ? locales.front() : *(now + 1);
    SharedObjectHelper::write("locale", next, true);
    ResourceBundle::setLocale(next);
    GlobalStringResources::init(std::nullopt, next);
}

void FrontPage::setBusy(bool fBusy) {
    fBusy_ = fBusy;
    showTexts();
}

void FrontPage::showMessage(const std::string& text) {
    field("message")->setText(text);
    if (!text.empty() && stageGlobal()->softKeyboard()) stageGlobal()->setFocus(nullptr);  // it would lie over it
}

void FrontPage::onRemember() {
    remember_ = !fRemembers();
    stageGlobal()->setFocus(part("rememberBox"));  // for Enter
    showTexts();
}

// Unless he says so himself: whoever is remembered stays so, and so does the first one on a new device. Where others
// play, whoever signs in may be here for a moment only.
bool FrontPage::fRemembers() const {
    if (remember_) return *remember_;
    if (!isAnybodyKnown()) return true;
    const std::string last = HelperLoginData::email();
    const std::string address = lowerCase(HelperString::trim(field("nameField")->text()));
    const bool fLast = address == lowerCase(last) || field("passwordField")->text() == HelperLoginData::passAsterisks();
    return (fLast && HelperLoginData::rememberMe()) ||
           std::ranges::count(HelperLoginData::otherAddresses(), address) > 0;
}

// On any other button Enter presses that one. After the address it leads on to the password.
void FrontPage::onKey(KeyboardEvent& event) {
    const bool fInForm = event.targetAs<TextField>() || event.target() == part("rememberBox");
    if (event.keyCode() != key::Enter || fBusy_ || !fInForm) return;
    event.preventDefault();  // the box stays as it is
    TextField* password = field("passwordField");
    if (event.target() == field("nameField") && password->text().empty() && !checkedEmail().empty()) {
        return stageGlobal()->setFocus(password);
    }
    onSignIn();
}

std::string FrontPage::checkedEmail() {
    std::string email = HelperString::trim(field("nameField")->text());
    bool fValid = HelperString::isEmailValid(email);
    const char* message = email.empty() ? "fx.login.email.missing" : fValid ? "" : "fx.login.email.invalid";
    showMessage(*message ? LS(message).toString() : "");
    return fValid ? email : "";
}

void FrontPage::onSignIn() {
    std::string email = checkedEmail(), password = field("passwordField")->text();
    if (email.empty()) return;
    if (password.empty()) return showMessage(LS("fx.login.password.missing").toString());
    setBusy(true);
    signIn_ = make<SignIn>(SignIn::Done(this, &FrontPage::onSignedIn));
    signIn_->asPlayer(email, password, fRemembers());
}

// Once the last guest has been saved, the others are still there.
void FrontPage::onGuest() {
    const int id = HelperLoginData::guestUserID();
    if (id) return enterAgain(id);
    HelperLoginData::guests().empty() ? chooseFigure("") : onSomebodyElse();
}

void FrontPage::enterAgain(int guest) {
    setBusy(true);
    signIn_ = make<SignIn>(SignIn::Done(this, &FrontPage::onSignedIn));
    signIn_->asGuest(guest);
}

// Who has played here beside the guest from last time. Whoever is remembered in the form is one of them once somebody
// has typed over that.
FrontPage::People FrontPage::others() {
    People people;
    for (const auto& [id, name] : HelperLoginData::guests()) {
        if (id == HelperLoginData::guestUserID()) continue;
        people.emplace_back(nameOf(id, name), [this, id = id] { enterAgain(id); });
    }
    std::vector<std::string> addresses = HelperLoginData::otherAddresses();
    const bool fInForm = field("nameField")->text() == HelperLoginData::email() &&
                         field("passwordField")->text() == HelperLoginData::passAsterisks();
    if (HelperLoginData::isRemembered() && !fInForm) addresses.push_back(HelperLoginData::email());
    for (const std::string& address : addresses) {
        people.emplace_back(address, [this, address] {
            HelperLoginData::recall(address);
            showRemembered();
            remember_ = true;
            onSignIn();
        });
    }
    return people;
}

void FrontPage::onSomebodyElse() {
    if (!fBusy_ && !figures_) showPeople(others());
}

// People for whom there is no room come with the next list.
void FrontPage::showPeople(const People& people) {
    constexpr std::size_t kMost = 6;
    const bool fMore = people.size() > kMost;
    const std::size_t count = fMore ? kMost - 1 : people.size();
    openFigures();
    int row = 0;
    for (const auto& [name, enter] : std::span(people).first(count)) {
        addPerson(name, row++, Listener(this, [this, enter] {
                      closeFigures();
                      enter();
                  }));
    }
    if (fMore) {
        People next = people;
        std::ranges::rotate(next, next.begin() + std::ptrdiff_t(count));
        addPerson(LS("boot.front.else").toString(), row++, Listener(this, [this, next] {
                      closeFigures();
                      showPeople(next);
                  }));
    }
    addPerson(LS("boot.front.new").toString(), row, Listener(this, [this] {
                  closeFigures();
                  onNewGuest();
              }));
    showTexts();
}

void FrontPage::addPerson(const std::string& name, int row, const Listener& onClick) {
    constexpr double kWidth = 274, kHeight = 44, kTop = 104, kStep = 50;
    auto person = figures_->addChild(make<Sprite>());
    person->setPosition(24, kTop + row * kStep);
    DrawUtils::fillRoundRect(person->graphics(), 0, 0, kWidth, kHeight, Colors::VioletDeep, 10);
    auto text = person->addChild(make<TextField>());
    text->setDefaultTextFormat({.font = Klocalefont::BOLD, .size = 15, .color = Colors::Cream});
    text->setAutoSize(TextField::AutoSize::Left);
    text->setText(name);
    TextHelper::scaleToSize(*text, kWidth - 20);  // addresses may be long
    text->setPosition((kWidth - text->width()) / 2, (kHeight - text->height()) / 2);
    person->setMouseChildren(false);
    person->setButtonMode(true);
    person->addEventListener("click", onClick);
}

// The rest of him is chosen where one sees it.
void FrontPage::onNewGuest() { chooseFigure("profile/appearance"); }

void FrontPage::enterAs(const std::string& figure) {
    setBusy(true);
    signIn_ = make<SignIn>(SignIn::Done(this, &FrontPage::onSignedIn));
    signIn_->asNewGuest(figure.starts_with("female") ? SignIn::Figure::Female : SignIn::Figure::Male, figure);
}

void FrontPage::openFigures() {
    stageGlobal()->setFocus(nullptr);
    figures_ = card_->addChild(make<Sprite>());
    figures_->listen("escape", this, &FrontPage::closeFigures);
    DrawUtils::fillRoundRect(figures_->graphics(), 0, 66, kCardWidth, 424, Colors::Plum, 14);
    DrawUtils::fillRect(figures_->graphics(), 0, 64, kCardWidth, 28, Colors::Plum);  // straight below the card's title
    makeLink(*figures_, 464, Colors::Gold, &FrontPage::closeFigures)->setText(LS("boot.back").toString());
}

void FrontPage::chooseFigure(const std::string& opensThen) {
    constexpr double kColumn = 75, kFirstRow = 255, kRow = 193;
    constexpr int kInRow = 4;
    if (figures_) return;
    openFigures();
    for (int i = 0; i < 2 * kInRow; ++i) {
        const std::string name = (i < kInRow ? "female" : "male") + std::to_string(1 + i % kInRow);
        const double x = kCardWidth / 2 + (i % kInRow - (kInRow - 1) / 2.0) * kColumn;
        addFigure(name, opensThen, {x, i < kInRow ? kFirstRow : kFirstRow + kRow});
    }
    showTexts();
}

TextField* FrontPage::makeLink(Container& on, double y, std::uint32_t color, void (FrontPage::*onClick)()) {
    auto text = on.addChild(make<TextField>());
    text->setDefaultTextFormat(
        {.font = Klocalefont::BOLD, .size = 14, .color = Palette::here(color), .align = TextAlign::Center});
    text->setSize(kCardWidth, 24);
    text->setY(y);
    text->listen("click", this, onClick);
    return text.get();
}

// Who is pointed at smiles, and comes a little nearer.
void FrontPage::addFigure(const std::string& name, const std::string& opensThen, Point feet) {
    constexpr double kScale = 0.92, kNear = 1.05;
    auto choice = figures_->addChild(make<Sprite>());
    choice->setName(name);
    DrawUtils::fillRoundRect(choice->graphics(), -36, -174, 72, 184, Colors::VioletDeep, 10);
    Ref<DisplayObject> moods[] = {choice->addChild(ArtLibrary::create("Newcomer_" + name)),
                                  choice->addChild(ArtLibrary::create("Newcomer_" + name + "_glad"))};
    for (const Ref<DisplayObject>& mood : moods) mood->setScale(kScale);
    const auto show = [choice = choice.get(), calm = moods[0], glad = moods[1]](bool fGlad) {
        calm->setVisible(!fGlad);
        glad->setVisible(fGlad);
        choice->setScale(fGlad ? kNear : 1);
    };
    show(false);
    choice->setPosition(feet.x, feet.y);
    choice->setMouseChildren(false);
    choice->setButtonMode(true);
    choice->listen("rollOver", choice, [show] { show(true); });
    choice->listen("rollOut", choice, [show] { show(false); });
    choice->listen("click", this, [this, name, opensThen] {
        closeFigures();
        if (!opensThen.empty()) LaunchParameters::current()->set("open", opensThen);
        enterAs(name);
    });
}

void FrontPage::closeFigures() {
    if (figures_) std::exchange(figures_, nullptr)->removeFromParent();
    showTexts();
}

void FrontPage::onForgot() {
    std::string email = checkedEmail();
    if (email.empty()) return;
    FormVariables variables{
        {"email", email}, {"env", Kenv::current().toString()}, {"platform", std::to_string(Plat::current().id())}};
    forgot_ = make<BootRequest>(
        WebserverRequest::kForgotPassword.url(), variables, BootRequest::Accept(this, [](const std::string& answer) {
            const std::string refusal = Json::parse(answer)["text"].text();  // other servers have a page, or nothing
            refusal.empty() ? prompt(LS("boot.forgot.title"), LS("boot.forgot.text"), LS("boot.ok"))
                            : prompt(LS("boot.forgot.refused"), refusal, LS("boot.ok"));
            return true;
        }));
    forgot_->start();
}

void FrontPage::onSignedIn(const std::string& message) {
    setBusy(false);
    showMessage(message);
    if (message.empty()) dispatchEvent(Event("signedIn"));
}

}  // namespace zantalia
