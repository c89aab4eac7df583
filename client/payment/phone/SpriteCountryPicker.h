#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "client/ui/DialogBase2.h"
#include "runtime/Xml.h"

namespace zantalia {

class SADLoader;

// Who takes the money of a phone.
enum class PhoneProvider { None, Boku, TxtNation };

// Where the player's phone is, and so who bills it. Raises "scpupdate" when that changes.
class SpriteCountryPicker : public runtime::Sprite {
public:
    static constexpr char UPDATE[] = "scpupdate";

    explicit SpriteCountryPicker(const runtime::Xml& providers);

    void selectNewLocaleAndLanguage(const std::string& country, const std::string& language);
    // The way to the other provider, where a country has both.
    void buildProviderUI();
    void clearProviderUI();

    const std::string& selectedLocale() const { return locale_; }
    const std::string& selectedLanguage() const { return language_; }
    PhoneProvider selectedPreference() const { return provider_; }

private:
    struct Country {
        std::string code;  // "us"
        bool fBoku = false;
        PhoneProvider preference = PhoneProvider::Boku;
    };
    void readProviders(const runtime::Xml& node);
    void showCountry();
    void chooseCountry();
    void switchProvider();
    Ref<LocaleTextField> addLink(const FString& text, const runtime::Callback<void()>& onClick);

    std::vector<Country> countries_;
    std::string locale_, language_;
    PhoneProvider provider_ = PhoneProvider::Boku;
    bool fBoku_ = false;
    Ref<runtime::Sprite> line_;
    Ref<SADLoader> flag_;
    Ref<LocaleTextField> link_;
};

// The countries to choose from.
class DialogCountryChooser : public DialogBase2 {
public:
    using Function = runtime::Callback<void(const std::string& country)>;
    // An empty text: it was closed.
    DialogCountryChooser(const Function& onChosen, const std::vector<std::string>& countries);
};

}  // namespace zantalia
