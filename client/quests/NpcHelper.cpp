#include "client/quests/NpcHelper.h"

#include <algorithm>

#include "client/boot/Interface.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/quests/NpcProperties.h"
#include "client/quests/QuestDialogUI.h"
#include "client/ui/SpriteLoader.h"

namespace zantalia {

NpcHelper::NpcHelper(const NpcHelperRecord& told) : npcUserID_(told.npc) {
    if (!told.sets.empty()) pages_ = told.sets[0].pages;
    sort();
}

NpcHelper::NpcHelper(const runtime::Xml& xml)
    : npcUserID_(xml.integer("npc")), dialogX_(xml.integer("x")), dialogY_(xml.integer("y")) {
    for (const runtime::Xml& help : xml.children("Help")) {
        pages_.push_back({GlobalStringResources::getString(help["text"]), help["image"], help.integer("page")});
    }
    sort();
}

void NpcHelper::sort() { std::ranges::stable_sort(pages_, {}, &NpcHelperPage::page); }

bool NpcHelper::nextPage() {
    ++current_;
    return current_ < pages_.size();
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
    dialog_ = runtime::make<QuestDialogUI>();
    const runtime::Point at = help->getDialogPosition();
    parent.addChild(dialog_)->setPosition(at.x, at.y);
    dialog_->listen("stop", this, &NpcHelperManager::hideDialog);
    dialog_->listen("next", this, [this, help = runtime::Weak<NpcHelper>(help)] {
        if (help && help->nextPage()) return showPage(*help);
        hideDialog();
    });
    showPage(*help);
    return dialog_;
}

void NpcHelperManager::showPage(NpcHelper& help) {
    constexpr int kPictureHeight = 110;
    dialog_->clearRows();
    dialog_->setSpeaker(help.getNpcUserID(), NpcProperties::getName(help.getNpcUserID()));
    if (const std::string image = help.getHelpImage(); !image.empty()) {
        auto frame =
            runtime::make<SpriteLoader>(int(dialog_->inner()), kPictureHeight, Interface::imagePathOffset() + image);
        dialog_->addRow(frame);
    }
    dialog_->addText(FString(help.getHelpText()));
    if (help.isLastPage()) {
        dialog_->addButton(LS("quest.ok"), "stop");
    } else {
        dialog_->addButton(LS("quest.later"), "stop");
        dialog_->addButton(LS("quest.next"), "next");
    }
    dialog_->resize();
}

void NpcHelperManager::hideDialog() {
    if (dialog_) std::exchange(dialog_, nullptr)->close();
}

}  // namespace zantalia
