#include "client/quests/NpcHelper.h"

#include <algorithm>

#include "client/boot/Interface.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/quests/NpcProperties.h"
#include "client/quests/QuestDialogUI.h"
#include "client/ui/SpriteLoader.h"

namespace zantalia {

NpcHelper::NpcHelper(const NpcHelperRecord& told) : m_npcUserID(told.npc) {
    if (!told.sets.empty()) m_pages = told.sets[0].pages;
    sort();
}

NpcHelper::NpcHelper(const runtime::Xml& xml)
    : m_npcUserID(xml.integer("npc")), m_dialogX(xml.integer("x")), m_dialogY(xml.integer("y")) {
    for (const runtime::Xml& help : xml.children("Help")) {
        m_pages.push_back({GlobalStringResources::getString(help["text"]), help["image"], help.integer("page")});
    }
    sort();
}

void NpcHelper::sort() { std::ranges::stable_sort(m_pages, {}, &NpcHelperPage::m_page); }

bool NpcHelper::nextPage() {
    ++m_current;
    return m_current < m_pages.size();
}

// --- on the screen ---

NpcHelper* NpcHelperManager::getHelpForNPC(int npcUserID) const {
    auto found = m_helpers.find(npcUserID);
    return found == m_helpers.end() ? nullptr : found->second.get();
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
    if (const std::string image = help.getHelpImage(); !image.empty()) {
        auto frame =
            runtime::make<SpriteLoader>(int(m_dialog->inner()), kPictureHeight, Interface::imagePathOffset() + image);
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
