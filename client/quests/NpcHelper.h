#pragma once
#include <map>
#include <string>
#include <vector>

#include "runtime/DisplayObject.h"
#include "runtime/Xml.h"

namespace zantalia {

class MessageBody;
class QuestDialogUI;
using runtime::Ref;

struct NpcHelperPage {
    int m_page = 0;
    std::string m_text, m_image;

    void readFromMessage(const MessageBody& body);
    void readFromXML(const runtime::Xml& xml);
    std::string toString() const { return "help page " + std::to_string(m_page) + " " + m_text; }
};

// Pages in the order of their numbers.
struct NpcHelperContent {
    std::vector<NpcHelperPage> m_pages;
    int m_currentPageIndex = 0;

    void readFromMessage(const MessageBody& body);
    void readFromXML(const runtime::Xml& xml);
    const NpcHelperPage* getCurrentPage() const;  // none after the last one
    std::string toString() const;

private:
    void sort();
};

// What an inhabitant explains, page by page.
class NpcHelper : public runtime::Shared {
public:
    explicit NpcHelper(int npcUserID = 0) : m_npcUserID(npcUserID) {}
    void readFromMessage(const MessageBody& body);
    void readFromXML(const runtime::Xml& xml);  // a <Helpers> of a room's description

    int getNpcUserID() const { return m_npcUserID; }
    runtime::Point getDialogPosition() const { return {double(m_dialogX), double(m_dialogY)}; }
    bool nextPage();
    void resetPage();
    std::string getHelpText() const;
    std::string getHelpImage() const;
    bool isLastPage() const;
    int getNumPages() const { return int(m_content.size()); }  // sets of pages
    std::string toString() const;

private:
    const NpcHelperPage* page() const { return m_content.empty() ? nullptr : m_content.front().getCurrentPage(); }

    int m_npcUserID, m_dialogX = 0, m_dialogY = 0;
    std::vector<NpcHelperContent> m_content;
};

// Shows the pages beside who explains them.
class NpcHelperManager : public runtime::Shared {
public:
    void addHelp(const Ref<NpcHelper>& help) { helpers_[help->getNpcUserID()] = help; }
    bool hasHelp(int npcUserID) const { return helpers_.contains(npcUserID); }
    NpcHelper* getHelpForNPC(int npcUserID) const;
    Ref<runtime::DisplayObject> startHelp(int npcUserID, runtime::Container& parent);
    void hideDialog();

    Ref<QuestDialogUI> m_dialog;  // none when closed

private:
    void showPage(NpcHelper& help);

    std::map<int, Ref<NpcHelper>> helpers_;
};

}  // namespace zantalia
