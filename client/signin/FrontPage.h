#pragma once
#include <array>

#include "client/core/audio/Ksound.h"
#include "client/rooms/RoomAhead.h"
#include "client/signin/SignIn.h"
#include "runtime/Clip.h"
#include "runtime/TextField.h"
#include "runtime/Timer.h"

namespace zantalia {

// The first page: sign in, or play as a guest. Raises "signedIn".
class FrontPage : public runtime::Sprite {
public:
    FrontPage();
    ~FrontPage() override;

private:
    void showTexts();
    void playMusic();
    void enlargeCard();  // on phones
    void makeField(const char* name, bool fPassword);
    void makeButton(const char* name, const char* textKey, void (FrontPage::*onClick)());
    void setBusy(bool fBusy);
    void showMessage(const std::string& text);
    void onKey(runtime::KeyboardEvent& event);

    void onSignIn();
    void onGuest();
    void onNewGuest();
    void onSomebodyElse();
    using People = std::vector<std::pair<std::string, std::function<void()>>>;  // what leads each of them in
    People others();
    void showPeople(const People& people);
    void onForgot();
    void onRemember();
    bool fRemembers() const;
    void onSignedIn(const std::string& message);
    // Turns the card to the people whom a newcomer can be. With a link, that screen opens when he is in.
    void chooseFigure(const std::string& opensThen);
    void addFigure(const std::string& name, const std::string& opensThen, runtime::Point feet);
    void enterAs(const std::string& figure);
    void enterAgain(int guest);
    void showRemembered();
    void follow();
    // Lies over the card until one has chosen.
    void openFigures();
    void addPerson(const std::string& name, int row, const runtime::Listener& onClick);
    void closeFigures();
    runtime::TextField* makeLink(runtime::Container& on, double y, std::uint32_t color, void (FrontPage::*onClick)());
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
    Ref<runtime::Sprite> figures_;  // while a guest chooses who he is
    runtime::TextField* somebodyElse_ = nullptr;
    Ref<runtime::TextField> language_;
    Ref<SignIn> signIn_;
    Ref<BootRequest> forgot_;
    Ref<Ksound> music_;
    Ref<RoomAhead> firstRoom_;          // comes while somebody decides how to play
    std::optional<bool> remember_;      // as ticked by hand
    std::array<std::string, 4> known_;  // who plays here
    Ref<runtime::Timer> timer_;
    bool fBusy_ = false;
};

}  // namespace zantalia
