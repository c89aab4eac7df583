#pragma once
#include <optional>
#include <string>
#include <vector>

#include "client/protocol/Kserror.h"
#include "client/ui/SpriteButton.h"

namespace zantalia {

class SpriteAvatar;
class SpriteCombobox;
class WaitBox;

// Turns a guest into a registered player: he picks a name, and an address and password to come back with from
// anywhere. Raises "close".
class SaveCharacter : public runtime::Sprite {
public:
    static constexpr int STARTING_COINS_SIGN_IN_ZT = 1000, STARTING_COINS_SIGN_IN_QV = 100000;

    SaveCharacter();
    void init();

    void showPerson();
    void emailState();
    void onSaveEmail();
    void setAltAvatarName(const std::string& name);

private:
    // Shows what it is for until something is written into it.
    struct Field {
        Ref<LocaleTextField> text;
        std::string hint;
        bool fPassword;
    };

    void initSignInEmail();
    void initInputField(const char* name, bool fPassword = false);
    void activateField(Field& field);
    void deactivateField(Field& field);
    static bool isEmpty(const Field& field);
    std::string valueOf(const char* name) const;
    void initYears();

    Ref<LocaleTextField> setText(const char* name, const FString& text, bool fHtml = false);
    runtime::DisplayObject* part(const char* name) const;
    void putAt(runtime::DisplayObject& dob, const char* mark);
    void showError(const char* label, const FString& text, const char* field = nullptr);
    void hideErrors();

    void validateCharacterName();
    void onValidateCharacterName(runtime::Event& event);
    void showAlternatives(const std::vector<std::string>& names);
    bool checkRest();
    void focusWrong();
    void report(Kserror error);

    void save();
    void onSave(runtime::Event& event);
    void saveSuccess();

    Ref<runtime::Container> mcSaveCharacter_;
    Ref<SpriteAvatar> person_;
    std::vector<Field> fields_;
    std::vector<Ref<LocaleTextField>> labels_;
    Ref<SpriteCombobox> years_;
    Ref<SpriteButton> signUp_, close_;
    std::vector<Ref<SpriteButtonText>> alternatives_;
    Ref<WaitBox> wait_;
    const char* wrongField_ = nullptr;  // the first one
    std::string stName, stEmail, stPassword;
    int yearBorn = 0;
};

}  // namespace zantalia
