#pragma once
#include "client/ui/DialogBase2.h"

namespace zantalia {

class SpriteCombobox;

// A question that nobody else can answer, and its answer, for the day on which the player can't get in.
class DialogRequestSecretQuestion : public DialogBase2 {
public:
    static constexpr int WIDTH = 450, HEIGHT = 300, DU_PADDING = 15, DY_SPACING = 15, MINIMUM_ANSWER_LENGTH = 1;
    // Demanded, it can't be put off.
    explicit DialogRequestSecretQuestion(bool fDemandSecurityQuestion);

private:
    void build();
    double addText(const FString& text, double y, double size = 13, bool fBold = false);
    Ref<LocaleTextField> addEntry(const char* name, double y);
    void addErrors(double x, double y);
    void addButtons(double y, bool fDemand);
    void drawBackground();
    void onSave();
    void setFEditable(bool fEditable);
    void onEscape() override {
        if (cancel_) close();
    }

    Ref<SpriteCombobox> questions_;
    Ref<LocaleTextField> answer_, confirmation_, mismatch_, englishOnly_;
    Ref<SpriteButtonText> save_, cancel_;
};

}  // namespace zantalia
