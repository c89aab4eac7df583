#include "client/roomgames/jobs/cafe/SurveyData.h"

#include <algorithm>

#include "client/core/web/URLHelper.h"
#include "runtime/Json.h"

namespace zantalia {

using runtime::Json;

SurveyData::SurveyData(const std::string& roomFolder, const std::string& path, runtime::Callback<void()> onReady)
    : loader_(runtime::make<runtime::HttpRequest>(URLHelper::urlWithVersion(roomFolder + path))) {
    loader_->listen("complete", this, [this, roomFolder, onReady] {
        read(loader_->text(), roomFolder);
        if (!questions.empty()) onReady();
    });
    loader_->start();
}

void SurveyData::read(const std::string& text, const std::string& roomFolder) {
    const Json survey = Json::parse(text);
    tieString = survey["tie"].text();
    useImageInAnswers = survey["pictures"].flag();
    for (const Json& asked : survey["questions"]) {
        Question& question = questions.emplace_back(Question{asked["caption"].text(), {}});
        for (const Json& option : asked["options"]) {
            question.options.push_back({option["caption"].text(), option["value"].text()});
        }
    }
    for (const Json& answer : survey["answers"]) {
        const std::string image = answer["image"].text();
        answers_.push_back({answer["name"].text(), answer["caption"].text(), answer["description"].text(),
                            image.empty() ? "" : URLHelper::urlWithVersion(roomFolder + image)});
    }
}

const SurveyData::SurveyAnswer* SurveyData::getAnswerByName(const std::string& name) const {
    const auto found = std::ranges::find(answers_, name, &SurveyAnswer::name);
    return found == answers_.end() ? nullptr : &*found;
}

std::vector<std::string> SurveyData::winnersOf(const std::vector<std::string>& chosen) {
    const auto times = [&](const std::string& name) { return std::ranges::count(chosen, name); };
    std::vector<std::string> winners;
    for (const std::string& name : chosen) {
        if (winners.empty() || times(name) > times(winners[0])) winners = {name};
        const bool fListed = std::ranges::find(winners, name) != winners.end();
        if (times(name) == times(winners[0]) && !fListed) winners.push_back(name);
    }
    return winners;
}

}  // namespace zantalia
