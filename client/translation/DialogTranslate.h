#pragma once
#include "client/ui/DialogBase2.h"

namespace zantalia {

class ColoredText;
class SpriteCheckbox;

// One text of the screen, in English and as the player would say it.
class DialogTranslate : public DialogBase2 {
public:
    static constexpr int kCapsNone = 0, kCapsFirstLetter = 1, kCapsAllLetters = 2;
    static constexpr int kWidth = 445, kWidthLarge = 745;

    // Whoever may judge can approve of his own text at once.
    DialogTranslate(Ref<LocaleTextField> tf, std::string locale, bool isModerator);
    void close() override;

    std::string getTranslation(bool removeParams = true) const;

private:
    void build(bool isModerator);
    double buildTexts(double y);
    void goOnWriting();
    std::optional<std::string> check(const std::string& typed) const;
    void onPreview();
    void onSubmit();
    void onCancel();
    void finish();  // he has sent it, or thrown it away
    void placeFrame();

    const Ref<LocaleTextField> m_target;
    const FString m_text;  // what the target shows
    const std::string m_key, m_modelKey, m_locale;
    const std::vector<std::string> m_values;
    const bool m_fHtml;
    const std::string m_savedText;
    int m_caps = kCapsNone;
    Ref<ColoredText> m_edit;
    Ref<SpriteCheckbox> m_capsBox, m_approveBox;
    Ref<runtime::Sprite> m_frame;  // around the target, once it has shown the text

    static inline bool m_autoCapEnabled = true;
};

}  // namespace zantalia
