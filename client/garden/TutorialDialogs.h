#pragma once
#include "client/garden/Tutorial.h"
#include "client/ui/NpcDialogBig.h"

namespace zantalia::garden {

// A few words beside what they are about.
class TutorialBox : public runtime::Sprite {
public:
    TutorialBox(const FString& text, Tutorial::Style style);
    void placeBeside(const runtime::DisplayObject& target);

private:
    Tutorial::Style style_;
};

// The garden's guide welcomes the owner and tells what it takes.
class TutorialWelcome : public NpcDialogBig {
public:
    explicit TutorialWelcome(Tutorial& tutorial);

private:
    void onClickClose() override;
    void onStart();
    void addWords();

    const runtime::Weak<Tutorial> tutorial_;
};

// The lesson's last words.
class TutorialComplete : public NpcDialogBig {
public:
    TutorialComplete();
};

}  // namespace zantalia::garden
