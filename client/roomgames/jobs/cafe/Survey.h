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

    runtime::Callback<void(bool fComplete)> m_onAnswer;
    runtime::Callback<void()> m_onClose;
    Ref<SurveyData> m_surveyData;
    std::vector<std::string> m_answers;
    std::vector<Ref<ImageLoadHelper>> m_pictures;
    double nextX = 0, m_picturesTop = 0, m_panelHeight = 0;
};

}  // namespace zantalia
