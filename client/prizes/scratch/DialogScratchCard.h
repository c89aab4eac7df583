#pragma once
#include "client/prizes/scratch/ScratchCard.h"
#include "client/ui/Colors.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

class ScratchField;

// The player's next card. He rubs the silver off; then there is another one, or one for a friend.
class DialogScratchCard : public DialogBase2 {
public:
    DialogScratchCard();

    void setLeft(int cards);                                  // somebody has sent one
    int wonUnseen() const { return fDone_ ? 0 : card_.won; }  // under silver that is still there

private:
    void ask();
    void onCard(SretvalOf<ScratchCard>* card);
    void layCard();
    void say(const FString& text, double size = 17, std::uint32_t color = Colors::Cream);
    void onRub(runtime::MouseEvent& event);
    void scrape();
    void onOpen();
    void showAnother();
    void finish(const std::vector<Ref<ScratchField>>& won);

    const Ref<runtime::DisplayObject> paper_;
    const Ref<runtime::Sprite> sheet_;  // its fields
    const Ref<Dlb> another_, send_;
    Ref<runtime::DisplayObject> said_;
    std::vector<Ref<ScratchField>> fields_;
    ScratchCard card_;
    runtime::Point last_;  // of the pointer
    double scraped_ = 0;
    bool fDone_ = true;
};

}  // namespace zantalia
