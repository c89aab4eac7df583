#pragma once
#include "client/ui/DialogBase2.h"

namespace zantalia {

// Asks what the player wants to know, and who shall answer: a volunteer in the world, or the help pages.
class DialogGetHelp : public DialogBase2 {
public:
    using Function = runtime::Callback<void()>;

    DialogGetHelp(const Function& onHelpPage, const Function& onSendHelp, const Function& onAboutLiveHelp);
    std::string getQuestion() const;  // without blanks around it
    void waitForAnswer();             // until then nobody can ask again

private:
    Ref<LocaleTextField> question_;
};

}  // namespace zantalia
