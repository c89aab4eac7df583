#include "client/account/center/DialogRequestSecretQuestion.h"

#include <algorithm>

#include "client/account/AccountMessages.h"
#include "client/diag/Output.h"
#include "client/protocol/Sreq.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteCombobox.h"
#include "client/ui/TextHelper.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"
#include "runtime/Inspector.h"

namespace zantalia {

using namespace runtime;

namespace {

constexpr std::string_view kQuestions[] = {
    "mothers_maiden_name", "first_pet_name",     "birth_city",          "elementary_school",    "favorite_movie",
    "fathers_birth_city",  "mothers_birth_city", "oldest_sibling_name", "youngest_sibling_name"};

using SretvalSetSecretQuestion = SretvalOf<StatusReply>;
class SreqSetSecretQuestion : public SreqFor<SretvalSetSecretQuestion> {
public:
    SreqSetSecretQuestion(const std::string& question, const std::string& answer)
        : SreqFor(MsgTag::kTagMessageSecretQuestion, Ksocket::Info) {
        constexpr int SET_SECRET_QUESTION = 1;
        write(SecretQuestion(SET_SECRET_QUESTION, question, answer));
    }
};

template <class... Values>
FString words(const std::string& key, const Values&... values) {
    return LS("account.secretquestion." + key, values...);
}

}  // namespace

DialogRequestSecretQuestion::DialogRequestSecretQuestion(bool fDemandSecurityQuestion)
    : DialogBase2(WIDTH, HEIGHT, {}, {}, {.fEnableAutoDialogScaling = true}) {
    setName("secretQuestion");
    double y = DY_SPACING;
    y = addText(words("dialog.title"), y, 22, true) + DY_SPACING;
    y = addText(words("dialog.text1"), y);
    y = addText(words("dialog.text2"), y) + DY_SPACING;
    y = addText(words("dialog.text3"), y) + DY_SPACING;
    y = addText(words("dialog.text4"), y) + DY_SPACING;
    y = addText(words("dialog.questionlabel"), y, 13, true);
    questions_ = make<SpriteCombobox>(WIDTH - 2 * DU_PADDING);
    for (std::string_view one : kQuestions) {
        const FString question = words(std::string(one));
        questions_->addTextItem(question, question.toString());
    }
    questions_->setPosition(DU_PADDING, y);
    y = addText(words("dialog.answerlabel"), y + questions_->height() + DY_SPACING, 13, true);
    answer_ = addEntry("answer", y);
    const double yConfirm = y + answer_->height() + DY_SPACING;
    y = addText(words("dialog.confirmAnswerLabel"), yConfirm, 13, true);
    addErrors(DU_PADDING + childAt(numChildren() - 1)->width() + 5, yConfirm);
    confirmation_ = addEntry("answerAgain", y);
    addButtons(y + confirmation_->height() + DY_SPACING, fDemandSecurityQuestion);
    addChild(questions_);  // its list lies over the rest
    drawBackground();
}

// Gives its lower edge.
double DialogRequestSecretQuestion::addText(const FString& text, double y, double size, bool fBold) {
    auto field =
        fBold ? TextHelper::buildDialogText(text, TextHelper::setFormat(size, Klocalefont::BOLD, Colors::Violet))
              : TextHelper::buildWrappedText(
                    TextHelper::setFormat(size, Klocalefont::NORMAL, Colors::Ink), text, WIDTH - 2 * DU_PADDING);
    addChild(field)->setPosition(DU_PADDING, y);
    return y + field->height();
}

Ref<LocaleTextField> DialogRequestSecretQuestion::addEntry(const char* name, double y) {
    auto entry = addChild(buildTextEntry(WIDTH - 2 * DU_PADDING, 24, false, false, std::nullopt,
                                         TextHelper::setFormat(14, Klocalefont::NORMAL, Colors::Ink)));
    entry->setName(name);
    Inspector::hideTextOf(name);
    entry->setPosition(DU_PADDING, y);
    return entry;
}

void DialogRequestSecretQuestion::addErrors(double x, double y) {
    const auto add = [&](const char* key) {
        auto label = addChild(
            TextHelper::buildDialogText(words(key), TextHelper::setFormat(13, Klocalefont::BOLD, Colors::Rose)));
        label->setPosition(x, y);
        label->setVisible(false);
        return label;
    };
    mismatch_ = add("error.answerMismatch");
    englishOnly_ = add("error.englishCharsOnly");
}

void DialogRequestSecretQuestion::addButtons(double y, bool fDemand) {
    constexpr int kWidth = 110, kHeight = 34;
    save_ = addChild(make<SpriteButtonText>(
        Kbutton::Positive(), LS("dialog.button_save"), Btncontrol::Function(this, &DialogRequestSecretQuestion::onSave),
        kWidth, kHeight));
    save_->setPosition(DU_PADDING, y);
    if (fDemand) return;
    cancel_ = addChild(make<SpriteButtonText>(Kbutton::Negative(), LS("dialog.button_cancel"),
                                              Btncontrol::Function(this, [this] { close(); }), kWidth, kHeight));
    cancel_->setPosition(save_->x() + save_->width() + 15, y);
}

void DialogRequestSecretQuestion::drawBackground() {
    dobBackground->setVisible(false);
    resize(WIDTH, int(save_->y() + save_->height()) + DY_SPACING, false);
    DrawUtils::fillRoundRect(spBackgroundStyle->graphics(), 0, 0, WIDTH, dyHeight, Colors::Cream, 16);
    spBackgroundStyle->setFilters({Filter::dropShadow(3, 60, 0, 0.6, 6, 6)});
}

void DialogRequestSecretQuestion::onSave() {
    const std::string answer = answer_->text();
    const bool fSame = answer == confirmation_->text();
    const bool fEnglish = std::ranges::all_of(answer, [](char c) { return c >= 0x20 && c <= 0x7E; });
    mismatch_->setVisible(!fSame);
    englishOnly_->setVisible(fSame && !fEnglish);
    if (!fSame || !fEnglish) return;
    if (int(answer.size()) < MINIMUM_ANSWER_LENGTH) {
        return inform(words("dialog.title"), words("error.answertooshort", MINIMUM_ANSWER_LENGTH));
    }
    setFEditable(false);
    Output::hide(answer);
    const auto onReply = [this](SretvalSetSecretQuestion& reply) {
        const bool fSet = reply.kserror == Kserror::Success;
        inform(fSet ? words("dialog.title") : LS("solitaire.error.title"),
               words(fSet                                   ? "status.success"
                     : reply.kserror == Kserror::AlreadyHas ? "status.alreadyset"
                                                            : "status.unexpectederror"));
        close();
    };
    WaitBox::send(make<SreqSetSecretQuestion>(questions_->getSelectedValue().text().value_or(""), answer),
                  {this, onReply}, {.failed = {this, [this](WaitBox::End) { setFEditable(true); }}});
}

void DialogRequestSecretQuestion::setFEditable(bool fEditable) {
    save_->setFEnabled(fEditable);
    if (cancel_) cancel_->setFEnabled(fEditable);
    questions_->setClickable(fEditable);
    answer_->setType(fEditable ? TextField::Type::Input : TextField::Type::Display);
}

}  // namespace zantalia
