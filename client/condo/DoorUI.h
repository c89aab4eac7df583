#pragma once
#include "client/condo/DoorDestination.h"
#include "client/condo/FriendFinder.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

class SpriteCombobox;

// Asks where a door shall lead: to a friend's home, another room of this one, or out into the world.
class DoorUI : public DialogMessageBox {
public:
    DoorUI();
    int getState() const { return state_; }  // DoorDestination::toState; 0: none was chosen

private:
    struct Form {
        Form();
        Ref<runtime::Sprite> body;
        Ref<SpriteCombobox> list;
        Ref<LocaleTextField> label, name, error;
    };
    explicit DoorUI(Form form);
    void fill();
    void add(const FString& text, const DoorDestination& destination);
    void onChoice();
    void save();
    void resolve(const std::string& name);
    void onFindFriend(SretvalFindFriend* reply);
    void choose(int state);
    void showError(const FString& text);

    Form form_;
    std::vector<DoorDestination> destinations_;
    int state_ = 0;
    std::string name_;  // that is looked for
};

}  // namespace zantalia
