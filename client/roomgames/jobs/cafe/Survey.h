#pragma once
#include "client/core/localization/LString.h"
#include "client/roomgames/jobs/cafe/SurveyData.h"
#include "runtime/Sprite.h"

namespace zantalia {

class ImageLoadHelper;

// Asks one question after the other, and says in the end what the player is.
class Survey : public runtime::Sprite {
public:
    // Calls after the first answer and after the last one, and when somebody closes it.
    Survey(const std::string& roomFolder, const std::string& path, runtime::Callback<void(bool fComplete)> onAnswer,
           runtime::Callback<void()> onClose);

private:
    void createQuestionUI();
    void onChosen(int option);
    void createAnswerUI();
    double addAnswer(const SurveyData::SurveyAnswer& answer, double y);
    void addPicture(const SurveyData::SurveyAnswer& answer);
    void clear();
    double addText(const FString& text, double size, double x, double y, double width);
    void frame(double height);
    void drawPanel(double height);

    runtime::Callback<void(bool fComplete)> onAnswer_;
    runtime::Callback<void()> onClose_;
    Ref<SurveyData> surveyData_;
    std::vector<std::string> answers_;
    std::vector<Ref<ImageLoadHelper>> pictures_;
    double nextX = 0, picturesTop_ = 0, panelHeight_ = 0;
};

}  // namespace zantalia
