#pragma once
#include "client/party/wizard/SpritePanelBase.h"
#include "client/party/wizard/SpriteToggleButton.h"

namespace zantalia {

// Fourth: who may come?
class SpritePanelWhoCanAttend : public SpritePanelBase {
public:
    SpritePanelWhoCanAttend(int width, int height, Ends ends);
    // Where only residents are let in, only they are invited.
    void updateButtonResidentOnly(int placeid);
    void validate(Validated function) override;
    void updateEventMessage(PartyWish& wish) override;

private:
    using Toggle = Ref<SpriteToggleButtonText>;
    struct Choice {
        Toggle& button;
        const char* key;  // of its label, and its name
    };
    void showRights();
    void addNotice();
    void addRow(const std::vector<Choice>& choices);
    void addLevels();
    void onAllLevels();
    void onLevel();
    FString whatIsWrong() const;

    bool fMember_ = false;
    Ref<runtime::Sprite> notice_;
    std::vector<std::vector<Toggle>> rows_;  // of each, exactly one is on
    Toggle buttonPublic_, buttonFriends_, buttonCrew_;
    Toggle buttonBothGender_, buttonMaleOnly_, buttonFemaleOnly_;
    Toggle buttonEverybody_, buttonResidentOnly_;
    Toggle buttonAllLevels_;
    Ref<SpriteToggleButtonNumber> buttonMinLevel_, buttonMaxLevel_;
};

}  // namespace zantalia
