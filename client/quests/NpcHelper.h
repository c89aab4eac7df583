#pragma once
#include <map>
#include <string>
#include <vector>

#include "client/quests/QuestMessages.h"
#include "runtime/DisplayObject.h"
#include "runtime/Xml.h"

namespace zantalia {

class QuestDialogUI;
using runtime::Ref;

// What an inhabitant explains, page by page.
class NpcHelper : public runtime::Shared {
public:
    explicit NpcHelper(const NpcHelperRecord& told);
    explicit NpcHelper(const runtime::Xml& xml);  // a <Helpers> of a room's description

    int getNpcUserID() const { return npcUserID_; }
    runtime::Point getDialogPosition() const { return {double(dialogX_), double(dialogY_)}; }
    bool nextPage();
    void resetPage() { current_ = 0; }
    // Empty after the last page.
    std::string getHelpText() const { return page().text; }
    std::string getHelpImage() const { return page().image; }
    bool isLastPage() const { return current_ + 1 == pages_.size(); }

private:
    void sort();
    NpcHelperPage page() const { return current_ < pages_.size() ? pages_[current_] : NpcHelperPage(); }

    int npcUserID_, dialogX_ = 0, dialogY_ = 0;
    std::vector<NpcHelperPage> pages_;  // in the order of their numbers
    std::size_t current_ = 0;
};

// Shows the pages beside who explains them.
class NpcHelperManager : public runtime::Shared {
public:
    void addHelp(const Ref<NpcHelper>& help) { helpers_[help->getNpcUserID()] = help; }
    bool hasHelp(int npcUserID) const { return helpers_.contains(npcUserID); }
    NpcHelper* getHelpForNPC(int npcUserID) const;
    Ref<runtime::DisplayObject> startHelp(int npcUserID, runtime::Container& parent);
    void hideDialog();

    Ref<QuestDialogUI> dialog_;  // none when closed

private:
    void showPage(NpcHelper& help);

    std::map<int, Ref<NpcHelper>> helpers_;
};

}  // namespace zantalia
