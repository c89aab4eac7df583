#include "client/menus/LiveHelp.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/menus/ShellToolTips.h"
#include "client/model/OpenQuestions.h"
#include "client/shell/ShellResources.h"
#include "client/ui/Colors.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr double kHelpWindowStays = 1000;
static constexpr const char* kHelpRequestSound = "help_request.mp3";

// --- the small menu ---

HelpWindow::HelpWindow(const FString& title, const FString& label, Function onClick)
    : timer_(make<Timer>(kHelpWindowStays, 1, Listener(this, &HelpWindow::close))) {
    constexpr double kMargin = 8, kWrapped = 200;
    constexpr int kButtonHeight = 24;
    auto background = addChild(ArtLibrary::create("Menu_PopUp_BG"));
    auto text = make<LocaleTextField>();
    text->setDefaultTextFormat(TextHelper::setFormat(13, Klocalefont::BOLD, Colors::Cream));
    text->setAutoSize(TextField::AutoSize::Left);
    text->setText(title);
    if (text->width() > kWidthMax) {
        text->setMultiline(true);
        text->setWordWrap(true);
        text->setWidth(kWrapped);
    }
    double width = std::max(kWidthMin, text->width() + 2 * kMargin);
    text->setMouseEnabled(false);
    addChild(text);
    auto button = addChild(make<SpriteButtonText>(
        Kbutton::ZTStandard(), label, Btncontrol::Function(this, [onClick] { onClick(); }), int(width - 2 * kMargin),
        kButtonHeight));
    button->setPosition(kMargin, text->height() + 10);
    width = std::max(width, button->width() + 2 * kMargin);  // its letters are larger on phones
    text->setPosition((width - text->width()) / 2, 4);
    background->setWidth(width);
    background->setHeight(button->y() + kButtonHeight + kMargin);
    listen("rollOut", timer_.get(), [timer = timer_.get()] {
        timer->reset();
        timer->start();
    });
    listen("rollOver", timer_.get(), &Timer::reset);
    listen("click", this, &HelpWindow::close);
}

void HelpWindow::close() { removeFromParent(); }

// --- the volunteer's tab ---

LiveHelp::LiveHelp(Container& dialogParent) : dialogParent_(dialogParent) {}
LiveHelp::~LiveHelp() = default;

int LiveHelp::addTab(const Ref<SpriteActionBar>& tabs) {
    if (tab_ >= 0) return tab_;
    tabs_ = tabs;
    icon_ = ArtLibrary::create("Icon_Helper");
    return tab_ = tabs_->addTab(icon_, {this, &LiveHelp::onTab}, nullptr, LS("shell.moves.tooltip4"));
}

void LiveHelp::placeBesideTab(DisplayObject& object) const {
    constexpr double kAboveBar = 6;
    const ActionTab* tab = tabs_->getTabByID(tab_);
    const auto toLocal = [this](Point at) { return SpriteStage2d::mapCoordToLocal(&dialogParent_, at); };
    const Point at = toLocal(SpriteStage2d::mapCoordToGlobal(tab, {-6, 0}));
    const double lowest = toLocal({0, tabs_->baseY()}).y - kAboveBar;
    object.setPosition(std::max(at.x - object.width(), 6.0), std::min(at.y, lowest - object.height()));
}

void LiveHelp::onTab() {
    ShellToolTips::hideTip();
    if (menu_ && menu_->parent()) return close();
    if (fPending_) {
        removeHelperAlert();
        dispatchEvent(HelperEvent(HelperEvent::HELP));
        return;
    }
    menu_ = make<HelpWindow>(
        LS("shell.livehelp.volunteer"), switchWords(), HelpWindow::Function(this, &LiveHelp::switchAlerts));
    placeBesideTab(*dialogParent_.addChild(menu_));
}

FString LiveHelp::switchWords() const { return fAlerts_ ? LS("shell.livehelp.turnoff") : LS("shell.livehelp.turnon"); }

void LiveHelp::switchAlerts() {
    fAlerts_ = !fAlerts_;
    if (switch_) switch_->setLabel(switchWords());
    dispatchEvent(HelperEvent(fAlerts_ ? HelperEvent::ENABLE : HelperEvent::DISABLE));
}

void LiveHelp::close() {
    if (menu_) std::exchange(menu_, nullptr)->close();
}

void LiveHelp::wait(bool fWait) {
    if (dialog_) dialog_->setVisible(!fWait);
    if (fWait) close();
}

void LiveHelp::addHelperAlert() {
    if (!fAlerts_ || tab_ < 0) return;
    if (!alert_) alert_ = ArtLibrary::create("Whisper_Toast");
    alert_->setScaleX(-1);
    alert_->setPosition(10, -10);
    tabs_->getTabByID(tab_)->addChild(alert_);
    ColorTransform magenta;
    magenta.green = 0;
    icon_->setColorTransform(magenta);
    fPending_ = true;
    ShellResources::playSound(kHelpRequestSound);
}

void LiveHelp::removeHelperAlert() {
    if (alert_) alert_->removeFromParent();
    if (icon_) icon_->setColorTransform({});
    fPending_ = false;
}

// --- a question ---

void LiveHelp::setHelperStatus(int userid, const std::string& name, const std::string& question) {
    userid_ = userid;
    name_ = name;
    question_ = question;
    closeQuestion();
    dialog_ = make<QuestCard>(320);
    dialog_->setSpeaker(userid, FS(name));
    dialog_->addText(FS(question));
    const std::pair<const char*, LString> answers[] = {
        {HelperEvent::REPORT, LS("shell.livehelp.report")},
        {HelperEvent::SKIP, LS("shell.livehelp.skip")},
        {HelperEvent::ANSWER, LS("shell.livehelp.answer")}};
    for (const auto& [type, label] : answers) {
        dialog_->addButton(label, Btncontrol::Function(this, [this, type = type] { respond(type); }));
    }
    switch_ = make<SpriteButtonText>(
        Kbutton::Small(), LS("shell.livehelp.turnon"), Btncontrol::Function(this, &LiveHelp::switchAlerts));
    switch_->setLabel(switchWords());
    dialog_->addRow(switch_);
    dialog_->resize();
    placeBesideTab(*dialogParent_.addChild(dialog_));
    OpenQuestions::add(OpenQuestions::Help, userid, {this, [this, userid] {
                                                         if (userid == userid_) closeQuestion();
                                                     }});
}

void LiveHelp::closeQuestion() {
    if (dialog_) std::exchange(dialog_, nullptr)->close();
}

void LiveHelp::respond(const char* type) {
    closeQuestion();
    dispatchEvent(HelperEvent(type, userid_, name_));
}

}  // namespace zantalia
