#pragma once
#include "client/signin/SignIn.h"
#include "runtime/Clip.h"
#include "runtime/TextField.h"

namespace zantalia {

// The first page: sign in, or play as a guest. Raises "signedIn".
class FrontPage : public runtime::Sprite {
public:
    FrontPage();

private:
    void showTexts();
    void makeField(const char* name, bool fPassword);
    void makeButton(const char* name, const char* textKey, void (FrontPage::*onClick)());
    void setBusy(bool fBusy);
    void showMessage(const std::string& text);
    void onKey(const runtime::KeyboardEvent& event);

    void onSignIn();
    void onGuest();
    void onNewGuest();
    void onForgot();
    void onRemember();
    void onSignedIn(const std::string& message);
    void chooseFigure();
    Ref<runtime::TextField> addFigureText(const char* key, double y, runtime::TextFormat format);
    void addFigure(SignIn::Figure figure, const char* name, double x);
    void enterAs(SignIn::Figure figure);
    void closeFigures();
    void nextLanguage();
    // The address when it can be one, else an empty text and a message on the page.
    std::string checkedEmail();

    runtime::Clip* part(const char* name) const;
    runtime::TextField* field(const char* name) const;

    Ref<runtime::Clip> art_;
    runtime::Container* card_;
    struct Button {
        Ref<runtime::Clip> clip;
        std::string textKey;
    };
    std::vector<Button> buttons_;
    Ref<runtime::Sprite> figures_;  // while a new guest chooses
    Ref<runtime::TextField> language_;
    Ref<SignIn> signIn_;
    Ref<BootRequest> forgot_;
    bool fRemember_ = true;
    bool fBusy_ = false;
};

}  // namespace zantalia
