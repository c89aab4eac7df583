/*
 * Keeps several screens of one card in a single object and moves between them by showing and
 * hiding named panels. Saving starts at the options, where onSignInEmail or onSignInQuessexAccount
 * settles whether only a name is asked for before emailState brings the form. A new level comes in
 * through prepareLevelUp, whose reply fills rgcasinogameToUnlock, builds the buttons and tells the
 * news; from there a guest reaches the same form. Widgets are kept in members that stay null until
 * their init method has made them, so those methods must run before the states that use them.
 */
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "client/protocol/Kserror.h"
#include "client/ui/SpriteButton.h"

namespace zantalia {

class CasinoGame;
class QloaderAsset;
class SpriteAvatar;
class SpriteCombobox;
class SretvalLevelUpDazmora;
class WaitBox;

// Turns a guest into a registered player: he picks a name, and an address and password to come back with from
// anywhere. Raises "close".
class SaveCharacter : public runtime::Sprite {
public:
    // Where content/config/properties.xml says nothing of it ("saving").
    static constexpr int STARTING_COINS_SIGN_IN_ZT = 1000, STARTING_COINS_SIGN_IN_QV = 100000;

    SaveCharacter();
    // A first visit and a new level exclude each other.
    void init(bool fFirstVisit = false, bool fLevelUp = false);

    void showPerson();
    void emailState();
    void welcomeState();
    void benefitsState();
    void onSaveEmail();
    void setAltAvatarName(const std::string& name);

private:
    // Shows what it is for until something is written into it.
    struct Field {
        Ref<LocaleTextField> text;
        std::string hint;
        bool fPassword;
    };

    void makeUI();
    void setHostess(int failures = 0);
    void showHostess(QloaderAsset& loaded);
    static int startingCoins();
    static FString termsText();

    // SaveCharacterScreens.cpp
    void showPanels(std::initializer_list<std::string_view> names);
    // Searches inside the named panel only and hands back the field that takes the old one's
    // place. Whoever wants to change the text later must keep this result.
    Ref<LocaleTextField> setPanelText(const char* panel, const char* name, const FString& text, bool fHtml = false);
    void setBackground();
    void placePanels();
    void initSignInOptions();
    void initWelcome();
    void initBenefits();
    void addBackButton();
    void onSignInEmail();
    void onBack();

    // SaveCharacterPartner.cpp
    static bool fOffersQuessexAccount();
    void initQuessexAccount();
    void addQuessexChoice(runtime::Container& box);
    void onSignInQuessexAccount();
    void quessexEmailState(bool fNameOnly);
    void quessexNameEntered();
    void quessexNameVerified();
    void onQuessexAccount();

    // SaveCharacterLevelUp.cpp
    void prepareLevelUp();
    void onPreparedLevelUp(SretvalLevelUpDazmora& retval);
    void showCoins(bool fVisible);
    void addGameFrames();
    void initLevelUp();
    void addLevelButton(const Ref<Kbutton>& skin, const char* key, std::function<void()> click);
    void onLevelup();
    void showGames();
    void onFacebookShare();
    void onLevelUpSave();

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
    void sendAway();
    void report(Kserror error);

    void save();
    void onSave(runtime::Event& event);
    void saveSuccess();

    bool fFirstVisit = false, fLevelUp = false;
    Ref<runtime::Container> mcSaveCharacter_;
    Ref<SpriteAvatar> person_;
    std::vector<Field> fields_;
    std::vector<Ref<LocaleTextField>> labels_;
    Ref<SpriteCombobox> years_;
    Ref<SpriteButton> signUp_, close_;
    std::vector<Ref<SpriteButtonText>> alternatives_;
    Ref<WaitBox> wait_;
    // The player's level plus one, set by prepareLevelUp before the request goes out.
    int levelUpTo = 0;
    // Holds only games that were found by their id. Frame i in gameGrid_ belongs to entry i, so
    // the list must not change once the frames stand.
    std::vector<CasinoGame*> rgcasinogameToUnlock;
    // Stays null when the level brings no games.
    Ref<runtime::Sprite> gameGrid_;
    Ref<LocaleTextField> labelLevel_, labelCoins_, bubble_;
    std::vector<Ref<SpriteButtonText>> levelButtons_;
    const char* wrongField_ = nullptr;  // the first one
    bool fUsingQuessexAccount = false;  // only the name is asked for
    // Null until initQuessexAccount has run; quessexEmailState and quessexNameEntered check this
    // and leave the form alone.
    Ref<runtime::Sprite> quessex_;      // what shows then, over the rest of the form
    Ref<LocaleTextField> nameAvailable_;
    // The first two share one spot in the sheet, and one of them shows at a time.
    Ref<SpriteButtonText> nameCheck_, quessexSignIn_, back_;
    std::string name_, email_, password_;
    int yearBorn = 0;
};

}  // namespace zantalia
