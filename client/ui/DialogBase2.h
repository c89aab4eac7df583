#pragma once
#include <variant>

#include "client/ui/Dlb.h"
#include "client/ui/KspriteLoading.h"
#include "client/ui/Layr.h"
#include "client/ui/SpriteModal.h"
#include "runtime/InputEvents.h"
#include "runtime/TextFormat.h"

namespace zantalia {

class LocaleTextField;
class SpriteButton;

// What a title or message shows: one text, or a list of texts, display objects and gaps.
class DialogRows {
public:
    using Row = std::variant<FString, Ref<runtime::DisplayObject>, int>;

    DialogRows() = default;
    DialogRows(std::nullptr_t) {}
    template <std::convertible_to<FString> T>
    DialogRows(const T& text) : fText_(true), rows_{Row(FString(text))} {}
    DialogRows(std::vector<Row> rows) : rows_(std::move(rows)) {}
    DialogRows(std::initializer_list<Row> rows) : rows_(rows) {}

    bool isEmpty() const { return rows_.empty(); }
    bool isText() const { return fText_; }
    const std::vector<Row>& rows() const { return rows_; }

private:
    bool fText_ = false;
    std::vector<Row> rows_;
};

// The framed dialog: a title, buttons below, perhaps an X, and room between them. Raises "close", then
// "event_closex_click". A class that overrides layout() calls it at the end of its own constructor.
class DialogBase2 : public SpriteModal {
public:
    static constexpr char EVENT_CLOSEX_CLICK[] = "event_closex_click";
    using Dlbs = std::vector<Ref<Dlb>>;
    using DlbFunction = Dlb::Function;

    struct Options {
        bool fCloseX = false;
        bool fEnableAutoDialogScaling = false;  // larger on touch devices
        Ref<LoadWaiter> loadWaiter = {};
        Ref<runtime::DisplayObject> dobBackground = {};  // the frame, unless it is the usual one
    };
    DialogBase2(int width, int height, Dlbs rgdlb, const DialogRows& title, Options options);
    DialogBase2(int width, int height, Dlbs rgdlb = {}, const DialogRows& title = {})
        : DialogBase2(width, height, std::move(rgdlb), title, Options()) {}

    static FString stCloseLabel() { return LS("dialog.button_close"); }
    static Ref<Dlb> createDlbOkay(DlbFunction function = nullptr);
    static Ref<Dlb> createDlbYes(DlbFunction function = nullptr);
    static Ref<Dlb> createDlbClose(DlbFunction function = nullptr);
    static Ref<Dlb> createDlbCancel(DlbFunction function = nullptr);
    static Ref<Dlb> createDlbNo(DlbFunction function = nullptr);
    static Ref<Dlb> createDlbNegative(const FString& label, DlbFunction function = nullptr);
    static Ref<Dlb> createDlbUp(DlbFunction function = nullptr);
    static Ref<Dlb> createDlbDown(DlbFunction function = nullptr);

    static Ref<LocaleTextField> buildTextEntry(int width, int height, bool fMultiline = false, bool fWordWrap = false,
                                               const std::optional<FString>& textDefault = std::nullopt,
                                               const std::optional<runtime::TextFormat>& textformat = std::nullopt);
    // -1: the container's middle.
    static void addLoadingText(runtime::Container& container, int xCenter = -1, int yCenter = -1,
                               std::uint32_t colorText = 0);
    static void removeLoadingText(runtime::Container& container);

    SpriteButtonText* buttonFromDlb(const Dlb* dlb) const;
    void removeLoadWaiter();
    // What he begins to write in this box outlives the dialog (`Unfinished`): only a negative answer throws it away,
    // not Escape. Whoever sends it empties the box.
    void goOnIn(LocaleTextField& box, const std::string& what);
    // -1 keeps a side; fInterior: without the margins.
    void resize(int dx, int dy, bool fInterior);
    const std::vector<Ref<SpriteButtonText>>& rgbutton() const { return rgbutton_; }
    double width() const override { return dxWidth * scaleX(); }

    int xLeft() const { return dxMarginLeft; }
    int xRight() const { return dxWidth - dxMarginRight; }
    int xCenter() const { return xLeft() + (xRight() - xLeft()) / 2; }
    int yTop() const { return dyMarginTop; }
    int yBottom() const { return dyHeight - dyMarginBottom; }
    int yCenter() const { return yTop() + (yBottom() - yTop()) / 2; }
    int dxWidthInner() const { return xRight() - xLeft(); }
    int dyHeightInner() const { return yBottom() - yTop(); }

protected:
    virtual void layout();  // that of the world
    virtual void layoutZT();
    virtual void layoutQV();
    void layoutButtons();
    virtual void onButtonClose();
    void onEscape() override;
    void dispatchCloseOnButton(runtime::DisplayObject* button);

    void showDlb(const Dlb* dlb, bool fShow);
    void enableDlb(const Dlb* dlb, bool fEnabled);
    void setDlbLabel(const Dlb* dlb, const FString& label);
    void disableDlbOnClick(const Dlb* dlb, bool fDisableOnClick = true);

    static Layr::List rglaypFromRgstdob(const DialogRows& rgstdob, const runtime::TextFormat& textformat,
                                        std::optional<std::uint32_t> color = std::nullopt, int width = -1);

    Ref<runtime::DisplayObject> dobBackground;
    Ref<runtime::Sprite> spBackgroundStyle;  // just above the frame, for drawing
    Ref<LocaleTextField> labelTitle;
    Ref<SpriteButton> btnCloseX;
    Dlbs rgdlb;
    int dxWidth, dyHeight;
    int dxMarginLeft = 16, dxMarginRight = 16, dyMarginTop = 26, dyMarginBottom = 16;
    int dyHeightTitlebar = 0;
    int buttonBarHeight = 40;

protected:
    void clickButton(int ibutton);

private:
    void buildTitle(const DialogRows& title, const runtime::TextFormat& format, bool fCloseX);
    void buildButtons();
    void buildCloseX();
    void lightenTexts();

    bool fLightening_ = false;
    std::vector<Ref<SpriteButtonText>> rgbutton_;
    Ref<LoadWaiter> loadWaiter_;
    std::vector<Ref<LocaleTextField>> begun_;
};

// A title, a message and buttons, as high as the message needs. Without buttons and X it gets a Close button.
class DialogMessageBox : public DialogBase2 {
public:
    DialogMessageBox(const DialogRows& title, const DialogRows& message, std::optional<Dlbs> rgdlb = std::nullopt,
                     int width = 300, bool fCloseX = false, bool fEnableAutoDialogScaling = true,
                     Ref<LoadWaiter> loadWaiter = nullptr);

    void setMessage(const FString& message);  // where the message was one text

private:
    Ref<LocaleTextField> message_;
};

}  // namespace zantalia
