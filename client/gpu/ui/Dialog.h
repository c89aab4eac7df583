#pragma once
#include "client/gpu/core/Triggers.h"
#include "client/gpu/ui/Button.h"
#include "client/gpu/ui/SpriteX.h"
#include "client/gpu/ui/StyleDialog.h"

namespace zantalia {

class Kmodal;
class SpriteDialogFrame;

// A dialog of the GPU side: a frame in a style around any content, with buttons in its header and below. It is a
// disposal scope with a texture manager of its own; what its factories make goes with it. Its origin is the frame's top
// left corner.
//     auto dialog = make<Dialog>(nullptr, KstyleDialog::Standard(), content, -1, -1, LS("gems.title"), true);
//     dialog->addConfirmButton();
//     dialog->showModal(Kmodal::Shell());
class Dialog : public SpriteXAbstract, public Triggering, public Disposable, public Autocleaner {
public:
    using Dob = Ref<runtime::DisplayObject>;

    // Without a parent only its own end disposes it. A content size below 0 is the content's own.
    Dialog(Autocleaner* autocleanerParent, const Ref<const StyleDialog>& style, const Dob& dobContent,
           double widthContent = -1, double heightContent = -1, const std::optional<FString>& title = std::nullopt,
           bool fBottomButtons = false, bool fHeader = true);
    ~Dialog() override;

    // The content size of a frame of that size, and of one that fills the screen.
    static double computeContentWidth(double width, const StyleDialog& style);
    static double computeContentHeight(double height, const StyleDialog& style, bool fHeader, bool fBottomButtons);
    static double computeFullscreenContentWidth(const StyleDialog& style);
    static double computeFullscreenContentHeight(const StyleDialog& style, bool fHeader, bool fBottomButtons);

    Triggers* triggers() override { return &triggers_; }
    Autoclean* autoclean() override { return autoclean_.get(); }

private:
    Triggers triggers_{this};  // before what it numbers

public:
    const int trig_close = triggers_.trigNext();
    const int trig_buttonClose = triggers_.trigNext();  // comes before the other one
    bool fAutoRemoveAndDisposeOnClose = true;

    const Ref<const StyleDialog>& style() const { return style_; }
    const Dob& dobContent() const;
    runtime::GpuSprite* spriteContent() const;
    void setSpriteContent(const Ref<runtime::GpuSprite>& content);  // the old one stays usable
    std::uint32_t colorBackground() const;
    void setColorBackground(std::uint32_t color);
    double widthContent() const;
    double heightContent() const;
    double width() const override;  // of the frame
    double height() const override;
    void setStTitle(const std::optional<FString>& title);
    void setFEnabled(bool fEnabled) { setTouchable(fEnabled); }

    void showModal(const Ref<Kmodal>& kmodal);
    void remove(bool fDispose);
    void close();
    void dispose() override;

    void addHelpButton(const Button::Function& onClick);
    void addBackButton(const Button::Function& onClick);
    void addCustomBackButton(const Ref<Button>& button);
    void removeBackButton();

    // The row below. New buttons come to its left end.
    Ref<Button> addBottomButton(const Ref<Button>& button, bool fCloseWhenClicked = true, bool fAddToLeft = true);
    void removeBottomButton(const Ref<Button>& button);
    void replaceBottomButton(const Ref<Button>& buttonOld, const Ref<Button>& buttonNew, bool fCloseWhenClicked);
    Ref<Button> addConfirmButton(const std::optional<FString>& st = std::nullopt, bool fCloseWhenClicked = true,
                                 const Button::Function& onClick = nullptr);
    Ref<Button> addCancelButton(const std::optional<FString>& st = std::nullopt, bool fCloseWhenClicked = true,
                                const Button::Function& onClick = nullptr);
    Ref<Button> addBuyButtonCoins(double coin, bool fCloseWhenClicked = true,
                                  const Button::Function& onClick = nullptr);
    Ref<Button> addBuyButtonGems(int gem, bool fCloseWhenClicked = true, const Button::Function& onClick = nullptr);
    // In the header, to the left of those that are there.
    void addTopRightDob(const Dob& dob);

protected:
    Autocleaner* autocleaner() override { return this; }
    Txman& txman() override { return *txman_; }

private:
    double marginTop() const { return fHeader_ ? style_->marginTop : style_->marginTopNoHeader; }
    double marginBottom() const { return fBottomButtons_ ? style_->marginBottomButtons : style_->marginBottom; }
    void onButtonClose();
    void setClosing(Button& button, bool fCloseWhenClicked);
    void layoutBottomButtons();

    Ref<const StyleDialog> style_;
    const bool fHeader_, fBottomButtons_;
    Ref<Autoclean> autoclean_;
    Ref<Txman> txman_;
    Ref<SpriteDialogFrame> frame_;
    Ref<SpriteContentContainer> container_;
    Ref<Button> buttonClose_;
    std::vector<Ref<Button>> rgbuttonBottom_;
    std::vector<Dob> rgdobTopRight_;
    Ref<Kmodal> kmodal_;
};

}  // namespace zantalia
