#include "client/shellui/DialogReportUser.h"

#include "client/core/localization/LocaleTextField.h"
#include "client/ui/ButtonUtils.h"
#include "client/ui/SpriteRadio.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

constinit const Kreportcat Kreportcat::PersonalRequest{1};
constinit const Kreportcat Kreportcat::Language{2};
constinit const Kreportcat Kreportcat::ViolentThreat{3};
constinit const Kreportcat Kreportcat::Criminal{4};

const Kreportcat& Kreportcat::fromValue(int value) {
    return lookup<Kreportcat>(value, {&PersonalRequest, &Language, &ViolentThreat, &Criminal});
}

static constexpr int kReportWidth = 500, kReportHeight = 420;

static void showReportNotice(const FString& title, const FString& text, int width) {
    make<DialogMessageBox>(title, text, std::nullopt, width)->showModal();
}

DialogReportUser::DialogReportUser(int userid, std::string name, Function onReport, const std::string& text)
    : DialogBase2(
          kReportWidth, kReportHeight, {make<Dlb>(LS("profile.button.send_report"), nullptr, false), createDlbCancel()},
          LS("profile.report_user.dialog.title", name), {.fEnableAutoDialogScaling = true}),
      userid_(userid),
      name_(std::move(name)),
      function_(std::move(onReport)),
      categories_(make<RadioGroup>()) {
    layout();
    rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, &DialogReportUser::send);
    double y = yTop();
    auto put = [&](const Ref<DisplayObject>& object, double gap) {
        object->setPosition(xLeft(), y);
        addChild(object);
        y += object->height() + gap;
    };
    put(ButtonUtils::buildHyperlink(LS("profile.report_user.dialog.button_code_of_conduct"),
                                    ButtonUtils::Function(this, &DialogReportUser::showCode)),
        5);
    const TextFormat heading =
        TextHelper::setFormat(15, Klocalefont::BOLD, Styles::textformatDialogText.color.value_or(0));
    put(TextHelper::buildDialogText(LS("profile.report_user.dialog.ask_category"), heading), 3);
    const std::pair<const Kreportcat*, const char*> categories[] = {
        {&Kreportcat::PersonalRequest, "profile.report_user.dialog.category_personal_1"},
        {&Kreportcat::Language, "profile.report_user.dialog.category_language_1"},
        {&Kreportcat::ViolentThreat, "profile.report_user.dialog.category_violence_1"},
        {&Kreportcat::Criminal, "profile.report_user.dialog.category_criminal_1"}};
    for (const auto& [category, key] : categories) {
        auto radio = make<SpriteRadio>(
            Kradio::Standard(), LString(key), heading.color, false, nullptr, Value(category->value()));
        categories_->addToGroup(radio);
        put(radio, 5);
    }
    put(TextHelper::buildDialogText(LS("profile.report_user.dialog.explain_further"), heading), 5);
    text_ = buildTextEntry(dxWidthInner(), int(yBottom() - y), true, true, FS(text));
    put(text_, 0);
    if (text.empty()) goOnIn(*text_, "report " + std::to_string(userid));  // else it is about one question only
}

void DialogReportUser::showCode() {
    showReportNotice(LS("profile.report_user.dialog_code.title"), LS("profile.report_user.dialog_code.message"), 600);
}

void DialogReportUser::send() {
    const int chosen = categories_->getSelectedIndex();
    if (chosen < 0) {
        return showReportNotice(
            LS("profile.report_user.dialog.title", name_), LS("profile.report_user.dialog.select_category"), 425);
    }
    function_(userid_, text_->text(), Kreportcat::fromValue(chosen + 1));
    showReportNotice(LS("profile.report_user.dialog_confirmation.title"),
                     LS("profile.report_user.dialog_confirmation.message"), 400);
    text_->setText("");
    close();
}

}  // namespace zantalia
