#include "client/roomgames/jobs/cafe/Survey.h"

#include "client/assets/ImageLoadHelper.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/roomgames/jobs/HoverList.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Palette.h"
#include "client/ui/SpriteButton.h"

namespace zantalia {

using runtime::make;

static constexpr double kSurveyWidth = 420, kSurveyMargin = 20;

Survey::Survey(const std::string& roomFolder, const std::string& path, runtime::Callback<void(bool)> onAnswer,
               runtime::Callback<void()> onClose)
    : onAnswer_(std::move(onAnswer)), onClose_(std::move(onClose)) {
    setName("survey");
    surveyData_ = make<SurveyData>(roomFolder, path, runtime::Callback<void()>(this, &Survey::createQuestionUI));
}

void Survey::clear() {
    removeChildren();
    graphics().clear();
}

double Survey::addText(const FString& text, double size, double x, double y, double width) {
    auto field = addChild(make<LocaleTextField>());
    field->setDefaultTextFormat({.font = Klocalefont::BOLD, .size = size, .color = Colors::Cream});
    field->setMultiline(true);
    field->setWordWrap(true);
    field->setWidth(width);
    field->setAutoSize(runtime::TextField::AutoSize::Left);
    field->setText(text);
    field->setTouchable(false);
    field->setPosition(x, y);
    return y + field->height();
}

void Survey::drawPanel(double height) {
    panelHeight_ = height;
    graphics().clear();
    DrawUtils::fillRoundRect(graphics(), 0, 0, kSurveyWidth, height, Colors::PlumDeep, 28, 0.96);
    DrawUtils::drawRoundRect(graphics(), 0, 0, kSurveyWidth, height, Colors::Gold, 28, 1, 2);
}

void Survey::frame(double height) {
    drawPanel(height);
    auto close = addChild(make<SpriteButton>(Kbutton::CloseX(), Btncontrol::Function(this, [this] { onClose_(); })));
    close->setName("closeSurvey");
    close->setPosition(kSurveyWidth - close->width() - 8, 8);
}

// The ring shows that an answer can be chosen.
static Ref<runtime::Sprite> radioButton() {
    constexpr double kRadius = 8, kMiddle = 13;
    auto button = make<runtime::Sprite>();
    button->graphics().lineStyle(2, Colors::Gold);
    button->graphics().beginFill(Palette::here(Colors::Ink));
    button->graphics().drawCircle(kMiddle, kMiddle, kRadius);
    button->graphics().endFill();
    return button;
}

void Survey::createQuestionUI() {
    constexpr double kRow = 32, kGap = 10, kCross = 40;
    clear();
    const SurveyData::Question& question = surveyData_->questions[answers_.size()];
    const double y =
        addText(LS(question.caption), 15, kSurveyMargin, kSurveyMargin, kSurveyWidth - 2 * kSurveyMargin - kCross);
    std::vector<HoverList::Row> rows;
    for (const SurveyData::SurveyOption& option : question.options) {
        rows.push_back({LS(option.caption), radioButton()});
    }
    auto options = addChild(make<HoverList>(
        HoverList::Look{kSurveyWidth - 2 * kSurveyMargin, kRow, 14}, rows, HoverList::Chosen(this, &Survey::onChosen)));
    options->setPosition(kSurveyMargin, y + kGap);
    frame(y + kGap + kRow * double(rows.size()) + kSurveyMargin);
}

void Survey::onChosen(int option) {
    const Ref<Survey> keep(this);
    const SurveyData::Question& question = surveyData_->questions[answers_.size()];
    answers_.push_back(question.options[std::size_t(option)].value);
    if (answers_.size() == 1) onAnswer_(false);
    if (answers_.size() < surveyData_->questions.size()) return createQuestionUI();
    createAnswerUI();
    onAnswer_(true);
}

void Survey::createAnswerUI() {
    clear();
    const std::vector<std::string> winners = surveyData_->winnersOf(answers_);
    const bool fTie = winners.size() > 1;
    double y = addText(fTie ? LS(surveyData_->tieString, int(winners.size())) : LS("buzz.youre"), 13, kSurveyMargin,
                       kSurveyMargin, kSurveyWidth - 2 * kSurveyMargin - 40);
    nextX = kSurveyMargin;
    for (const std::string& name : winners) {
        const SurveyData::SurveyAnswer* answer = surveyData_->getAnswerByName(name);
        if (answer && surveyData_->useImageInAnswers) addPicture(*answer);
        if (answer) y = addAnswer(*answer, y);
    }
    picturesTop_ = y;
    frame(y + kSurveyMargin);
}

double Survey::addAnswer(const SurveyData::SurveyAnswer& answer, double y) {
    const double below = addText(LS(answer.caption), 19, kSurveyMargin, y, kSurveyWidth - 2 * kSurveyMargin);
    return addText(LS(answer.description), 13, kSurveyMargin, below, kSurveyWidth - 2 * kSurveyMargin) + 6;
}

// Below the words, side by side in the order in which they come. The panel grows around them.
void Survey::addPicture(const SurveyData::SurveyAnswer& answer) {
    const auto loaded = [this](ImageLoadHelper& loader, int index) {
        const Ref<DisplayObject>& picture = loader.getContent(index);
        if (!picture) return;
        addChild(picture)->setPosition(nextX, picturesTop_);
        nextX += picture->width();
        drawPanel(std::max(panelHeight_, picturesTop_ + picture->height() + kSurveyMargin));
    };
    pictures_.push_back(make<ImageLoadHelper>(std::vector{answer.imageURL}, ImageLoadHelper::Loaded(this, loaded)));
    pictures_.back()->load();
}

}  // namespace zantalia
