#include "client/shellui/ShellUI.h"

#include "client/diag/Output.h"

namespace zantalia {

ShellUI::ShellUI(Shell& shell) : ShellUIBase(shell) {}
ShellUI::~ShellUI() = default;

void ShellUI::openMenu(const std::string& key, const std::string& submenu) {
    if (key == "games") {
        onClickGames();
    } else if (key == "places") {
        onClickPlaces();
    } else if (key == "shop") {
        onClickShop();
    } else if (key == "condo" || key == "directory") {
        onClickCondo(submenu);
    } else if (key == "contest") {
        onClickContests();
    } else if (key == "auction") {
        onClickAuctions();
    } else if (key == "events") {
        onClickEvents(submenu);
    } else {
        Output::trace("invalid menu " + key);
    }
}

// Whatever a menu leads to may come later than the menu bar.
void ShellUI::sayNotReady() {
    showPopup(LS("shell.notready.title"), LS("shell.notready.text"));
}

void ShellUI::onClickGames() {
    sayNotReady();
}
void ShellUI::onClickPlaces() {
    sayNotReady();
}
void ShellUI::onClickShop() {
    sayNotReady();
}
void ShellUI::onClickCondo(const std::string&) {
    sayNotReady();
}
void ShellUI::onClickContests() {
    sayNotReady();
}
void ShellUI::onClickAuctions() {
    sayNotReady();
}
void ShellUI::onClickEvents(const std::string&) {
    sayNotReady();
}
void ShellUI::updatePlacesMenu() {}

void ShellUI::showChatPlayers(bool fShow) {
    if (m_chat) m_chat->showPlayers(fShow);
}
bool ShellUI::fChatPlayersHidden() {
    return !m_chat || m_chat->fPlayersHidden();
}

}  // namespace zantalia
