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

    const Ref<LocaleTextField> target_;
    const FString text_;  // what the target shows
    const std::string key_, modelKey_, locale_;
    const std::vector<std::string> values_;
    const bool fHtml_;
    const std::string savedText_;
    int caps_ = kCapsNone;
    Ref<ColoredText> edit_;
    Ref<SpriteCheckbox> capsBox_, approveBox_;
    Ref<runtime::Sprite> frame_;  // around the target, once it has shown the text

    static inline bool autoCapEnabled_ = true;
};

}  // namespace zantalia
