#include "client/menus/DialogGetHelp.h"

#include "client/boot/Plat.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/core/text/HelperString.h"
#include "client/model/OpenQuestions.h"
#include "client/protocol/PlainMessages.h"
#include "client/ui/ButtonUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "client/ui/Unfinished.h"

namespace zantalia {

using namespace runtime;

static constexpr int kHelpWidth = 380, kHelpHeight = 250, kQuestionHeight = 70;

DialogGetHelp::DialogGetHelp(const Function& onHelpPage, const Function& onSendHelp, const Function& onAboutLiveHelp)
    : DialogBase2(kHelpWidth, kHelpHeight,
                  {createDlbNegative(LS("shell.help.page")), make<Dlb>(LS("shell.help.ask"), nullptr, false)},
                  LS("shell.help.title"), {.fCloseX = true}) {
    setName("getHelp");
    layout();
    rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, [onHelpPage] { onHelpPage(); });
    rgdlb[1]->listen(EventDlbClick::DLB_CLICK, this, [this, onSendHelp] {
        if (!getQuestion().empty()) return onSendHelp();
        SpriteStage2d::setFocus(question_.get());
    });
    auto text = TextHelper::buildDialogText(LS("shell.help.text"), Styles::textformatDialogText);
    text->setMultiline(true);
    text->setWordWrap(true);
    text->setAutoSize(TextField::AutoSize::Left);
    text->setWidth(dxWidthInner());
    text->setPosition(xLeft(), yTop() + 16);
    addChild(text);
    question_ = buildTextEntry(dxWidthInner(), kQuestionHeight, true, true);
    question_->setMaxChars(kLongestQuestion);
    question_->setPosition(xLeft(), text->y() + text->height() + 6);
    Unfinished::goOnIn(*question_, name());
    addChild(question_);
    Ref<SimpleButtonWithTooltip> about = ButtonUtils::buildHyperlink(
        LS("shell.livehelp.about"), ButtonUtils::Function(this, [onAboutLiveHelp] { onAboutLiveHelp(); }),
        Styles::textformatHyperlinkLarge, Styles::textformatHyperlinkLargeOver, Colors::VioletDeep, Colors::VioletDeep);
    about->setPosition(xLeft(), question_->y() + kQuestionHeight + 6);
    addChild(about);
    int needed = int(question_->y()) + kQuestionHeight - 12 - yTop();  // the buttons begin below that
    const bool fBeside = about->x() + about->width() < buttonFromDlb(rgdlb[0].get())->x();
    if (!fBeside) needed += int(about->height());
    if (needed > dyHeightInner()) resize(-1, needed, true);
    // On a screen that is touched, a keyboard would cover the words.
    if (Plat::current().fSupportsTouchInput()) return;
    listen("addedToStage", this, [this] { SpriteStage2d::setFocus(question_.get()); });
}

std::string DialogGetHelp::getQuestion() const { return HelperString::trim(question_->text()); }

void DialogGetHelp::waitForAnswer() {
    enableDlb(rgdlb[1].get(), false);
    OpenQuestions::add(OpenQuestions::Answer, 0, {this, [this] { enableDlb(rgdlb[1].get(), true); }});
}

}  // namespace zantalia
