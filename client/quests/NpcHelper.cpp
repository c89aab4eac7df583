#include "client/quests/NpcHelper.h"

#include <algorithm>

#include "client/boot/Interface.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/protocol/MessageBody.h"
#include "client/quests/NpcProperties.h"
#include "client/quests/QuestDialogUI.h"
#include "client/ui/SpriteLoader.h"

namespace zantalia {

// --- pages ---

void NpcHelperPage::readFromMessage(const MessageBody& body) {
    m_text = body.getString(Tag::kDBDescription);
    m_image = body.getString(Tag::kDBImage);
    m_page = body.getInteger(Tag::kDBPage);
}

void NpcHelperPage::readFromXML(const runtime::Xml& xml) {
    m_text = GlobalStringResources::getString(xml["text"]);
    m_image = xml["image"];
    m_page = xml.integer("page");
}

void NpcHelperContent::readFromMessage(const MessageBody& body) {
    for (const MessageBody* child : body.children()) m_pages.emplace_back().readFromMessage(*child);
    sort();
}

void NpcHelperContent::readFromXML(const runtime::Xml& xml) {
    for (const runtime::Xml& help : xml.children("Help")) m_pages.emplace_back().readFromXML(help);
    sort();
}

void NpcHelperContent::sort() {
    std::ranges::stable_sort(m_pages, {}, &NpcHelperPage::m_page);
    m_currentPageIndex = 0;
}

const NpcHelperPage* NpcHelperContent::getCurrentPage() const {
    return m_currentPageIndex < int(m_pages.size()) ? &m_pages[std::size_t(m_currentPageIndex)] : nullptr;
}

std::string NpcHelperContent::toString() const {
    std::string text;
    for (const NpcHelperPage& page : m_pages) text += (text.empty() ? "" : ",") + page.toString();
    return text;
}

// --- one inhabitant's ---

void NpcHelper::readFromMessage(const MessageBody& body) {
    m_npcUserID = body.getInteger(Tag::kTagUser);
    for (const MessageBody* child : body.children()) {
        if (child->hasChildren()) m_content.emplace_back().readFromMessage(*child);
    }
}

void NpcHelper::readFromXML(const runtime::Xml& xml) {
    m_npcUserID = xml.integer("npc");
    m_dialogX = xml.integer("x");
    m_dialogY = xml.integer("y");
    m_content.emplace_back().readFromXML(xml);
}

bool NpcHelper::nextPage() {
    if (m_content.empty()) return false;
    ++m_content.front().m_currentPageIndex;
    return page() != nullptr;
}
void NpcHelper::resetPage() {
    if (!m_content.empty()) m_content.front().m_currentPageIndex = 0;
}
std::string NpcHelper::getHelpText() const {
    return page() ? page()->m_text : "";
}
std::string NpcHelper::getHelpImage() const {
    return page() ? page()->m_image : "";
}
bool NpcHelper::isLastPage() const {
    return !m_content.empty() && m_content.front().m_currentPageIndex == int(m_content.front().m_pages.size()) - 1;
}

std::string NpcHelper::toString() const {
    std::string text;
    for (const NpcHelperContent& set : m_content) text += (text.empty() ? "" : ",") + set.toString();
    return "[NpcHelper " + text + "]";
}

// --- on the screen ---

NpcHelper* NpcHelperManager::getHelpForNPC(int npcUserID) const {
    auto found = helpers_.find(npcUserID);
    return found == helpers_.end() ? nullptr : found->second.get();
}

Ref<runtime::DisplayObject> NpcHelperManager::startHelp(int npcUserID, runtime::Container& parent) {
    hideDialog();
    NpcHelper* help = getHelpForNPC(npcUserID);
    if (!help) return nullptr;
    help->resetPage();
    m_dialog = runtime::make<QuestDialogUI>();
    const runtime::Point at = help->getDialogPosition();
    parent.addChild(m_dialog)->setPosition(at.x, at.y);
    m_dialog->listen("stop", this, &NpcHelperManager::hideDialog);
    m_dialog->listen("next", this, [this, help = runtime::Weak<NpcHelper>(help)] {
        if (help && help->nextPage()) return showPage(*help);
        hideDialog();
    });
    showPage(*help);
    return m_dialog;
}

void NpcHelperManager::showPage(NpcHelper& help) {
    constexpr int kPictureHeight = 110;
    m_dialog->clearRows();
    m_dialog->setSpeaker(help.getNpcUserID(), NpcProperties::getName(help.getNpcUserID()));
    if (!help.getHelpImage().empty()) {
        auto frame = runtime::make<SpriteLoader>(int(m_dialog->inner()), kPictureHeight,
                                                 Interface::imagePathOffset() + help.getHelpImage());
        m_dialog->addRow(frame);
    }
    m_dialog->addText(FString(help.getHelpText()));
    if (help.isLastPage()) {
        m_dialog->addButton(LS("quest.ok"), "stop");
    } else {
        m_dialog->addButton(LS("quest.later"), "stop");
        m_dialog->addButton(LS("quest.next"), "next");
    }
    m_dialog->resize();
}

void NpcHelperManager::hideDialog() {
    if (m_dialog) std::exchange(m_dialog, nullptr)->close();
}

}  // namespace zantalia
