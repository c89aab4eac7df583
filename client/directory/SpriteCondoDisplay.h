#pragma once
#include "client/condo/CondoRater.h"
#include "client/core/localization/LocaleTextField.h"

namespace zantalia {

struct DirectoryEntry;

// What is told about the home or crew in front: above its picture its name and place, below it who lives there and what
// people say. Raises CoverFlowEvent when somebody wants to know more.
class SpriteCondoDisplay : public runtime::Sprite {
public:
    SpriteCondoDisplay();

    void setData(const DirectoryEntry& entry);

private:
    void showHead(const std::string& url);
    void drawBox(double alpha = 0.88);

    int dpIndex_ = 0;
    Ref<runtime::Sprite> rank_, box_, head_;
    Ref<CondoRater> rater_;
    Ref<LocaleTextField> tfRank_, tfTitle_, tfByline_, tfDescription_, tfAverage_, tfVotes_;
};

}  // namespace zantalia
