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

    int getNpcUserID() const { return m_npcUserID; }
    runtime::Point getDialogPosition() const { return {double(m_dialogX), double(m_dialogY)}; }
    bool nextPage();
    void resetPage() { m_current = 0; }
    // Empty after the last page.
    std::string getHelpText() const { return page().m_text; }
    std::string getHelpImage() const { return page().m_image; }
    bool isLastPage() const { return m_current + 1 == m_pages.size(); }

private:
    void sort();
    NpcHelperPage page() const { return m_current < m_pages.size() ? m_pages[m_current] : NpcHelperPage(); }

    int m_npcUserID, m_dialogX = 0, m_dialogY = 0;
    std::vector<NpcHelperPage> m_pages;  // in the order of their numbers
    std::size_t m_current = 0;
};

// Shows the pages beside who explains them.
class NpcHelperManager : public runtime::Shared {
public:
    void addHelp(const Ref<NpcHelper>& help) { m_helpers[help->getNpcUserID()] = help; }
    bool hasHelp(int npcUserID) const { return m_helpers.contains(npcUserID); }
    NpcHelper* getHelpForNPC(int npcUserID) const;
    Ref<runtime::DisplayObject> startHelp(int npcUserID, runtime::Container& parent);
    void hideDialog();

    Ref<QuestDialogUI> m_dialog;  // none when closed

private:
    void showPage(NpcHelper& help);

    std::map<int, Ref<NpcHelper>> m_helpers;
};

}  // namespace zantalia
