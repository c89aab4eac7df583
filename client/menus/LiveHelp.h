#pragma once
#include "client/core/localization/LString.h"
#include "client/menus/HelperEvent.h"
#include "client/menus/SpriteActionBar.h"
#include "client/quests/QuestCard.h"
#include "runtime/Timer.h"

namespace zantalia {

class SpriteButtonText;

// A small menu beside a tab: a title and buttons. It goes a moment after the pointer has left it, or with any click.
class HelpWindow : public runtime::Sprite {
public:
    static constexpr double kWidthMin = 185, kWidthMax = 240;
    using Function = runtime::Callback<void()>;

    HelpWindow(const FString& title, const FString& label, Function onClick);
    void close();

private:
    Ref<runtime::Timer> timer_;
};

// A volunteer's side of live help: a tab on which waiting questions show, and the question that he took. Raises
// HelperEvents.
class LiveHelp : public runtime::EventDispatcher {
public:
    explicit LiveHelp(runtime::Container& dialogParent);
    ~LiveHelp() override;

    int addTab(const Ref<SpriteActionBar>& tabs);  // once
    void setHelperStatus(int userid, const std::string& name, const std::string& question);
    // Somebody waits; nothing happens while alerts are off.
    void addHelperAlert();
    void removeHelperAlert();
    bool isAlertsEnabled() const { return fAlerts_; }
    bool isHelper() const { return fAlerts_; }
    void close();
    void wait(bool fWait);  // unseen, while a window is open
    const std::string& getQuestion() const { return question_; }

private:
    void onTab();
    void switchAlerts();
    FString switchWords() const;  // what a tap would do
    void closeQuestion();
    void respond(const char* type);
    void placeBesideTab(runtime::DisplayObject& object) const;

    runtime::Container& dialogParent_;
    Ref<SpriteActionBar> tabs_;
    Ref<runtime::DisplayObject> icon_, alert_;
    Ref<HelpWindow> menu_;
    Ref<QuestCard> dialog_;
    Ref<SpriteButtonText> switch_;  // on the dialog
    int tab_ = -1, userid_ = 0;
    std::string name_, question_;
    bool fAlerts_ = false, fPending_ = false;
};

}  // namespace zantalia
