#pragma once
#include <string>
#include <vector>

#include "runtime/HttpRequest.h"

namespace zantalia {

using runtime::Ref;

// The questions and answers of a survey, from a file in the room's folder `surveys`. All words are keys of the texts.
class SurveyData : public runtime::Shared {
public:
    struct SurveyOption {
        std::string caption, value;  // the answer that it speaks for
    };
    struct Question {
        std::string caption;
        std::vector<SurveyOption> options;
    };
    struct SurveyAnswer {
        std::string name, caption, description, imageURL;
    };

    // Calls when all is there, and never if the file is none.
    SurveyData(const std::string& roomFolder, const std::string& path, runtime::Callback<void()> onReady);

    const SurveyAnswer* getAnswerByName(const std::string& name) const;
    // Those that were chosen most often, in the order of their first time.
    static std::vector<std::string> winnersOf(const std::vector<std::string>& chosen);

    std::vector<Question> questions;
    std::string tieString;  // with the number of winners
    bool useImageInAnswers = false;

private:
    void read(const std::string& text, const std::string& roomFolder);

    std::vector<SurveyAnswer> answers_;
    Ref<runtime::HttpRequest> loader_;
};

}  // namespace zantalia
