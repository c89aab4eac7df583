#pragma once
#include <functional>

#include "runtime/DisplayObject.h"
#include "runtime/TextClient.h"
#include "runtime/TextFormat.h"

namespace runtime {

class TextContent;
class TextLayout;

// A box with text: a label, a page with links and pictures, or an input field. The text begins 2 pixels inside each
// edge. Positions and lengths in the text count 16-bit units, `end` -1 is the text's end, and a line break is one "\n".
// Sizes are right at once after a change; whatever was not asked for is laid out when it is drawn.
class TextField : public DisplayObject, public TextClient {
public:
    enum class Type : std::uint8_t { Display, Input };
    enum class AutoSize : std::uint8_t { None, Left, Center, Right };

    TextField();
    ~TextField() override;

    // --- text ---
    const std::string& text() const override;
    virtual void setText(std::string_view text);  // in the default format
    void appendText(std::string_view text);       // in the format of the text's end
    int length() const;
    std::string text(int begin, int end) const;
    void replaceText(int begin, int end, std::string_view text);
    // Markup of `b i u p br span font a img`; any other tag is dropped and its text kept.
    virtual void setHtmlText(std::string_view markup);
    void appendHtmlText(std::string_view markup);

    // --- formats ---
    const TextFormat& defaultTextFormat() const;
    virtual void setDefaultTextFormat(const TextFormat& format);  // for text that is set from now on
    TextFormat textFormat(int begin = 0, int end = -1) const;     // of an empty stretch: for text put there
    virtual void setTextFormat(const TextFormat& format, int begin = 0, int end = -1);
    std::uint32_t textColor() const;
    void setTextColor(std::uint32_t rgb);  // of all text, now and later

    // --- box ---
    void setWidth(double width) override;  // of the box; the text is not scaled
    void setHeight(double height) override;
    void setSize(double width, double height);
    // The box follows each change of text or format, held at that side; with word wrap only its height does.
    AutoSize autoSize() const { return autoSize_; }
    void setAutoSize(AutoSize autoSize);
    bool wordWrap() const { return fWordWrap_; }
    void setWordWrap(bool fWrap);
    bool multiline() const { return fMultiline_; }  // whether Enter makes a new line
    void setMultiline(bool fMultiline);
    bool background() const { return fBackground_; }
    void setBackground(bool fBackground);
    std::uint32_t backgroundColor() const { return backgroundColor_; }
    void setBackgroundColor(std::uint32_t rgb);
    bool border() const { return fBorder_; }
    void setBorder(bool fBorder);
    std::uint32_t borderColor() const { return borderColor_; }
    void setBorderColor(std::uint32_t rgb);

    // Above 0: shown at another scale, the text is stretched from pixels of this one. That costs nothing while it
    // zooms.
    void setRasterScale(double scale);

    // --- measures, in the field's own space ---
    double textWidth() const;  // without the 2 pixels at each side
    double textHeight() const;
    struct LineMetrics {
        double x, width, height, ascent, descent, leading;
    };
    int numLines() const;                     // at least 1
    LineMetrics lineMetrics(int line) const;  // lines count from 0; out of range throws
    std::string lineText(int line) const;
    int lineOffset(int line) const;      // position of its first character
    int lineLength(int line) const;      // with its line break
    int lineOfChar(int position) const;  // -1: none
    int lineAtPoint(Point p) const;      // -1: none
    int charAtPoint(Point p) const;      // -1: none
    // None for line breaks and where no character is.
    std::optional<Rect> charBounds(int position) const;

    // --- scrolling: lines count from 1, raises "scroll" ---
    int scrollV() const;
    void setScrollV(int line);
    int maxScrollV() const;
    int bottomScrollV() const;  // the last line in view
    void setScrollH(double x);
    double maxScrollH() const;

    // --- input ---
    Type type() const { return type_; }
    void setType(Type type);
    bool selectable() const { return fSelectable_; }  // off for new fields; input fields always are
    void setSelectable(bool fSelectable);
    void setMaxChars(int count);
    // What the user may type: "0-9\\-." (a backslash before a literal "-", "^" or "\\"), after "^" what not. None: all.
    std::optional<std::string> restrict_() const;
    void setRestrict(std::optional<std::string> characters);
    bool displayAsPassword() const override { return fPassword_; }
    void setDisplayAsPassword(bool fPassword);

    int selectionBegin() const;
    int selectionEnd() const;
    int caret() const;                         // the end of the selection that moves
    void setSelection(int anchor, int caret);  // the same twice: only a caret
    void selectAll() { setSelection(0, length()); }
    std::string selectedText() const { return text(selectionBegin(), selectionEnd()); }
    void replaceSelectedText(std::string_view text);
    // As the user does it. False: nothing selected, or a password.
    bool copy() const;
    bool cut();
    void paste();
    void setPastable(bool fPastable) { fPastable_ = fPastable; }  // off: only what is typed

    // --- what the stage brings ---
    bool takesFocus() const override { return type_ == Type::Input || fSelectable_; }
    bool isEditable() const override { return type_ == Type::Input; }
    void focusChanged(bool fFocused) override;
    void keyPressed(const KeyboardEvent& event) override;
    void typeText(std::string_view text) override;  // with "textInput", the restriction and "change"
    void compose(std::string_view text, int begin, int length) override;
    void pointerPressed(const MouseEvent& event) override;
    void pointerDragged(Point local) override;
    void pointerReleased() override {}
    Rect caretBox() const override;
    void clicked(Point local) override;
    void wheelTurned(double lines) override;
    bool isLinkAt(Point local) const override;

    // --- what the program brings ---
    // Finds the picture for the address in an <img>: answers at once or later.
    using PictureDone = std::function<void(Ref<DisplayObject>)>;
    static void setPictureSource(std::function<void(const std::string& address, PictureDone done)> source);
    // Opens links that are not "event:".
    static void setLinkOpener(std::function<void(const std::string& url, const std::string& target)> opener);

protected:
    void draw(Recorder& recorder) const override;
    Rect ownBounds(const Matrix& to) const override;
    bool ownHit(Point local) const override;
    bool isInteractive() const override { return true; }
    void tick() override;

private:
    struct Input;  // what only fields with a selection have
    struct Spot {
        int line;
        double x;
    };

    Input& input();
    const TextLayout& layout() const;
    void contentChanged();
    void fit();
    void loadPictures();
    const std::string* linkAt(Point local) const;
    const TextFormat& formatForNew(int position) const;

    // Where things stand in the field's own space.
    double lineLeft(int line) const;
    double lineTop(int line) const;
    int lineNear(double y) const;
    Spot spotOf(int position) const;
    int positionNear(int line, double x) const;
    int positionNear(Point p) const { return positionNear(lineNear(p.y), p.x); }

    void drawBox(Recorder& recorder) const;
    void drawLine(Recorder& recorder, int line, double top) const;
    void drawPictures(Recorder& recorder, int firstLine, int endLine) const;
    void drawSelection(Recorder& recorder) const;
    void drawCaret(Recorder& recorder) const;

    void moveCaret(int to, bool fSelect);
    int stopFrom(int position, int direction, bool fWord) const;
    int caretAfterKey(const KeyboardEvent& event) const;
    void erase(int begin, int end);
    void userChanged();
    void showCaret();
    void blink();

    std::unique_ptr<TextContent> content_;
    TextFormat default_;
    mutable std::unique_ptr<const TextLayout> layout_;
    std::unique_ptr<Input> input_;
    mutable DrawingPtr box_;  // background and border
    Point size_{100, 100};
    double scrollH_ = 0;
    int scrollV_ = 1;
    double rasterScale_ = 0;
    std::uint32_t backgroundColor_ = 0xFFFFFF;
    std::uint32_t borderColor_ = 0x000000;
    Type type_ = Type::Display;
    AutoSize autoSize_ = AutoSize::None;
    bool fWordWrap_ = false;
    bool fMultiline_ = false;
    bool fBackground_ = false;
    bool fBorder_ = false;
    bool fSelectable_ = false;
    bool fPassword_ = false, fPastable_ = true;
    bool fFits_ = true;  // the box follows the text, and did so since its last change
};

}  // namespace runtime
