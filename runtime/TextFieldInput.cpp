/*
 * Handles what a user does to a text field: typing, composing, deleting, clipboard, undo, caret
 * keys, pointer selection and the blinking caret. The state for this sits in an Input struct that
 * is made on first need and shared by the methods. Typed and pasted text goes through typeText,
 * which filters it, asks "textInput" listeners, stores an undo version, replaces the selection and
 * ends in userChanged, which raises "change". Positions count 16-bit units, while the strings are
 * UTF-8. Changes to the selection pass through setSelection, which clamps it, apart from the
 * restore at the start of a finger slide.
 */
#include "runtime/TextFieldInput.h"

#include "runtime/Clipboard.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"
#include "runtime/Recorder.h"
#include "runtime/Stage.h"
#include "runtime/TextBreaks.h"
#include "runtime/TextLayout.h"
#include "runtime/Utf.h"

namespace runtime {

namespace {

constexpr double kBlinkTime = 530;
constexpr std::uint32_t kSelectionColor = 0x593D8BFF;

// Whether the pattern lets the character through: ranges and single characters, after "^" the ones that are not.
bool isAllowed(std::u32string_view pattern, char32_t c) {
    bool fAllow = true;
    // Later entries override earlier ones, and each "^" flips the sense for what follows. With
    // "a-z^q", q first matches a-z and is allowed, then matches the entry after "^" and is
    // refused. An empty pattern refuses everything.
    bool fResult = pattern.starts_with(U'^');  // then everything else may be typed
    for (std::size_t i = 0; i < pattern.size();) {
        const auto next = [&] {
            // A backslash makes the next character literal, so "\\-" means a hyphen; at the very
            // end it stands for itself.
            if (pattern[i] == '\\' && i + 1 < pattern.size()) ++i;
            return pattern[i++];
        };
        if (pattern[i] == '^') {
            fAllow = !fAllow;
            ++i;
            continue;
        }
        const char32_t first = next();
        char32_t last = first;
        // A hyphen makes a range only when something follows it; as the last character of the
        // pattern it is an ordinary character.
        if (i + 1 < pattern.size() && pattern[i] == '-') {
            ++i;
            last = next();
        }
        if (c >= first && c <= last) fResult = fAllow;
    }
    return fResult;
}

// Refused characters are skipped and use up no length. The first allowed one that does not fit
// ends the result, so a character of two units is dropped whole when only one unit is left.
std::string allowedPart(std::string_view text, const std::optional<std::string>& pattern, int maxLength) {
    const std::u32string allowed = pattern ? toCharacters(*pattern) : U"";
    std::string result;
    int length = 0;
    for (std::size_t at = 0; at < text.size();) {
        const std::size_t end = at + findUnit(text.substr(at), 1);
        const std::string_view character = text.substr(at, end - at);
        at = end;
        if (pattern && !isAllowed(allowed, toCharacters(character)[0])) continue;
        length += utf16Length(character);
        if (length > maxLength) break;
        result += character;
    }
    return result;
}

// Where the caret may stand, by 16-bit position; a unit inside a character has no flag set.
std::vector<TextBreak> findStops(const std::string& text, int length) {
    const std::u32string characters = toCharacters(text);
    std::vector<TextBreak> stops = findBreaks(characters);
    // With as many characters as units there are no surrogate pairs, and the character index
    // already is the position. Otherwise "a", an emoji and "b" have 3 characters but 4 units, so
    // an empty entry goes in for the position inside the emoji.
    if (int(characters.size()) == length) return stops;
    std::vector<TextBreak> result;
    for (std::size_t i = 0; i < stops.size(); ++i) {
        result.push_back(stops[i]);
        if (i < characters.size() && characters[i] >= 0x10000) result.push_back({});
    }
    return result;
}

}  // namespace

TextField::Input& TextField::input() {
    // The const getters test input_ themselves and answer 0 or nothing, so reading never creates
    // it.
    if (!input_) input_ = std::make_unique<Input>();
    return *input_;
}

// --- properties ---

void TextField::setType(Type type) {
    if (type == type_) return;
    type_ = type;
    if (type == Type::Input) input();
    changed();
}

void TextField::setSelectable(bool fSelectable) { fSelectable_ = fSelectable; }

// Zero means no limit, as typeText reads it; negative counts become zero.
void TextField::setMaxChars(int count) { input().maxChars = std::max(0, count); }
std::optional<std::string> TextField::restrict_() const { return input_ ? input_->allowed : std::nullopt; }
void TextField::setRestrict(std::optional<std::string> characters) { input().allowed = std::move(characters); }

void TextField::setDisplayAsPassword(bool fPassword) {
    if (fPassword == fPassword_) return;
    fPassword_ = fPassword;
    contentChanged();
}

int TextField::selectionBegin() const { return input_ ? input_->begin() : 0; }
int TextField::selectionEnd() const { return input_ ? input_->end() : 0; }
int TextField::caret() const { return input_ ? input_->caret : 0; }

void TextField::setSelection(int anchor, int caret) {
    Input& in = input();
    in.anchor = anchor;
    in.caret = caret;
    in.clamp(length());
    // Any new selection forgets the column for up and down. moveCaret puts it back afterwards.
    in.wantedX = -1;
    if (in.fFocused) showCaret();
    changed();
}

// --- editing ---

void TextField::replaceSelectedText(std::string_view text) {
    // `before` is the length outside the selection, so the growth over it is what really went in.
    // With length 10, selection 2 to 5 and 4 units inserted, before is 7, the new length 11, and
    // the caret lands at 2 + 11 - 7 = 6.
    const int begin = selectionBegin(), before = length() - (selectionEnd() - begin);
    replaceText(begin, selectionEnd(), text);
    setSelection(begin + length() - before, begin + length() - before);
}

void TextField::userChanged() {
    showCaret();
    dispatchEvent(Event("change", true));
}

void TextField::typeText(std::string_view text) {
    Input& in = input();
    // The final text takes the place of the composition. Text that views the composition itself
    // must be passed as a copy, because this clears it. The early returns below still call
    // contentChanged, since the composition has gone even if nothing is inserted.
    in.composition.clear();
    std::string clean = TextContent::cleaned(text);
    if (!fMultiline_) std::replace(clean.begin(), clean.end(), '\n', ' ');
    // The selection is about to be replaced, so its length counts as free: with a limit of 10, 8
    // units present and 3 selected, 5 more fit.
    const int room = in.maxChars ? in.maxChars - length() + in.end() - in.begin() : 0x7FFFFFFF;
    clean = allowedPart(clean, in.allowed, room);
    if (clean.empty()) return contentChanged();
    // A listener may drop the last other reference to the field, and the lines after the dispatch
    // still use it.
    Ref<TextField> keep(this);
    TextEvent event("textInput", clean, true, true);
    if (!dispatchEvent(event)) return contentChanged();
    // Must come before the replacement, because it saves the text and selection as they are now.
    in.remember(*this);
    replaceSelectedText(clean);
    userChanged();
}

// Only keeps the unfinished text for display; the content and the undo history stay untouched
// until typeText commits it. The caret offset is found as a byte offset first and then counted
// back into 16-bit units.
void TextField::compose(std::string_view text, int begin, int length) {
    Input& in = input();
    const std::string clean = TextContent::cleaned(text);
    if (clean.empty() && in.composition.empty()) return;
    in.composition = clean;
    in.compositionCaret = utf16Length(std::string_view(clean).substr(0, findUnit(clean, begin + length)));
    contentChanged();
    dispatchEvent(TextEvent("compose", clean));
}

void TextField::erase(int begin, int end) {
    // An empty range leaves no undo version and raises no "change".
    if (begin == end) return;
    input().remember(*this);
    replaceText(begin, end, "");
    setSelection(begin, begin);
    userChanged();
}

void TextField::Input::remember(const TextField& field) {
    constexpr std::size_t kMost = 200;
    // The oldest version makes way once 200 are kept.
    if (before.size() == kMost) before.erase(before.begin());
    if (!field.fPassword_) before.push_back({field.text(), anchor, caret});
    // After a fresh change the undone versions no longer follow from the current text, so they
    // cannot be redone.
    after.clear();
}

// Serves both directions: undo passes (before, after), redo passes (after, before). The present
// state goes onto the other list so that the step can be reversed. It does not call remember,
// which would empty the redo list.
void TextField::Input::takeBack(TextField& field, std::vector<Version>& from, std::vector<Version>& to) {
    if (!field.isEditable() || from.empty()) return;
    to.push_back({field.text(), anchor, caret});
    const Version version = std::move(from.back());
    from.pop_back();
    field.replaceText(0, field.length(), version.text);
    field.setSelection(version.anchor, version.caret);
    field.userChanged();
}

bool TextField::copy() const {
    if (fPassword_ || selectionBegin() == selectionEnd()) return false;
    std::string text = selectedText();
    // U+FFFC, the object replacement character, takes three bytes in UTF-8.
    for (std::size_t at; (at = text.find("\uFFFC")) != std::string::npos;) text.erase(at, 3);
    Clipboard::setText(text);
    return true;
}

bool TextField::cut() {
    // Nothing is erased unless copy succeeded, so a password field or an empty selection stays as
    // it is.
    if (!isEditable() || !copy()) return false;
    erase(selectionBegin(), selectionEnd());
    return true;
}

void TextField::paste() {
    if (!isEditable() || !fPastable_) return;
    std::string text = Clipboard::text();
    // If there is nothing but blanks, find_last_not_of gives npos, and npos + 1 wraps to 0, which
    // erases the whole text.
    if (fPassword_) text.erase(text.find_last_not_of(" \t\r\n") + 1);  // out of a letter, and not seen here
    typeText(text);
}

// --- keys ---

int TextField::stopFrom(int position, int direction, bool fWord) const {
    const std::vector<TextBreak> stops = findStops(text(), length());
    const auto isStop = [&](int at) {
        // Going back by words stops where a word begins, going forward where one ends.
        return fWord ? direction < 0 ? stops[at].fWordBegin : stops[at].fWordEnd : stops[at].fCaret;
    };
    // Moves at least one unit, even when it starts on a stop. The ends of the text count as stops
    // whatever their flags, and the range tests come first so that isStop never sees an index
    // outside the text. From 0 backwards the position becomes -1 and is clamped to 0.
    do position += direction;
    while (position > 0 && position < length() && !isStop(position));
    return std::clamp(position, 0, length());
}

void TextField::moveCaret(int to, bool fSelect) {
    const double wantedX = input().wantedX;
    setSelection(fSelect ? input().anchor : to, to);
    input().wantedX = wantedX;
}

// Needs input_ to exist, and for up and down wantedX to be set; keyPressed sees to both.
int TextField::caretAfterKey(const KeyboardEvent& event) const {
    const Input& in = *input_;
    const bool fSelected = in.anchor != in.caret && !event.shiftKey();
    const int line = layout().lineOf(in.caret);
    const int code = event.keyCode();
    if (code == key::Left || code == key::Right) {
        // In writing that runs to the left, forward is left.
        const bool fLeftwards = layout().box(std::max(0, in.caret - 1)).advance < 0;
        const bool fForward = (code == key::Right) != fLeftwards;
        // Without Shift an arrow key only collapses the selection to its edge on that side.
        if (fSelected) return fForward ? in.end() : in.begin();
        return stopFrom(in.caret, fForward ? 1 : -1, event.ctrlKey());
    }
    if (code == key::Home) return event.ctrlKey() ? 0 : lineOffset(line);
    if (code == key::End) {
        if (event.ctrlKey() || line + 1 == numLines()) return length();
        // The start of the next line belongs to that line, so End stops one unit before it. For
        // "Hello\nWorld" the second line begins at 6 and End on the first gives 5, just before the
        // break.
        return std::max(lineOffset(line), lineOffset(line + 1) - 1);
    }
    const int next = line + (code == key::Up ? -1 : 1);
    // Up from the first line goes to the start of the text, down from the last line to its end.
    if (next < 0) return 0;
    return next >= numLines() ? length() : positionNear(next, in.wantedX);
}

void TextField::keyPressed(const KeyboardEvent& event) {
    Input& in = input();
    const int code = event.keyCode();
    // Ctrl together with Alt is left out, because AltGr can arrive as that pair while typing
    // ordinary characters.
    const bool fCommand = event.ctrlKey() && !event.altKey();
    if (fCommand && code == 'A') return selectAll();
    if (fCommand && code == 'Z' && !event.shiftKey()) return in.takeBack(*this, in.before, in.after);
    if (fCommand && (code == 'Z' || code == 'Y')) return in.takeBack(*this, in.after, in.before);
    if ((fCommand && (code == 'C' || code == key::Insert))) return void(copy());
    if ((fCommand && code == 'X') || (event.shiftKey() && code == key::Delete)) return void(cut());
    if ((fCommand && code == 'V') || (event.shiftKey() && code == key::Insert)) return paste();
    // Relies on the codes from End to Down lying together. caretAfterKey treats whatever it does
    // not recognize in this range as Down.
    if (code >= key::End && code <= key::Down) {
        const bool fVertical = code == key::Up || code == key::Down;
        if (!fVertical) in.wantedX = -1;
        // Measured only on the first of several vertical moves, so passing through a short line
        // does not lose the column.
        if (fVertical && in.wantedX < 0) in.wantedX = spotOf(in.caret).x;
        return moveCaret(caretAfterKey(event), event.shiftKey());
    }
    // Selecting, copying and moving the caret work in fields that cannot be edited; the keys below
    // do not.
    if (!isEditable()) return;
    if (code == key::Enter && fMultiline_) return typeText("\n");
    if (code != key::Backspace && code != key::Delete) return;
    if (in.anchor != in.caret) return erase(in.begin(), in.end());
    if (code == key::Delete) return erase(in.caret, stopFrom(in.caret, 1, fCommand));
    int from = stopFrom(in.caret, -1, fCommand);
    // Some writing is taken back mark by mark.
    if (!fCommand && in.caret - from > 1 && findStops(text(), length())[in.caret].fTypedApart) {
        from = in.caret - 1;
    }
    erase(from, in.caret);
}

// --- pointer ---

void TextField::pointerPressed(const MouseEvent& event) {
    Input& in = input();
    const int at = positionNear(event.localPosition());
    // Further clicks cycle through caret, word and line: the fourth counts as 1 again.
    in.clicks = (event.clicks() - 1) % 3 + 1;
    // Saved before the selection changes, so that slide can restore it if the press turns into
    // scrolling.
    in.pressed = {event.localPosition(), in.anchor, in.caret, scrollV(), scrollH_};
    if (in.clicks == 1) {
        setSelection(event.shiftKey() ? in.anchor : at, at);
        in.pressedBegin = in.pressedEnd = in.anchor;
        return;
    }
    if (in.clicks == 2) {
        // Starts one unit further on, so a press right at the start of a word finds that word and
        // not the one before. In "one two" a press at 4 searches back from 5 and stops at 4; the
        // end is then 7.
        in.pressedBegin = stopFrom(std::min(at + 1, length()), -1, true);
        in.pressedEnd = stopFrom(in.pressedBegin, 1, true);
    } else {
        const int line = layout().lineOf(at);
        in.pressedBegin = lineOffset(line);
        in.pressedEnd = lineOffset(line + 1);
    }
    setSelection(in.pressedBegin, in.pressedEnd);
}

void TextField::Input::slide(TextField& field, Point local) {
    const Point way = pressed.at - local;
    // Measured in stage coordinates, so a scaled field does not change how far a finger must move
    // before it scrolls.
    const double far = (field.localToGlobal(local) - field.localToGlobal(pressed.at)).length();
    if (!pressed.fSlides && far <= field.stage()->tapReach()) return;
    // Runs once per slide and undoes the selection that the press made.
    if (!std::exchange(pressed.fSlides, true)) {
        anchor = pressed.anchor;
        caret = pressed.caret;
        field.changed();
    }
    field.setScrollV(pressed.line + int(std::lround(way.y / field.lineMetrics(0).height)));
    if (!field.fWordWrap_) field.setScrollH(pressed.x + way.x);
}

void TextField::pointerDragged(Point local) {
    Input& in = input();
    if (in.clicks == 1 && stage() && stage()->fingerSize() > 0) return in.slide(*this, local);
    int at = positionNear(local);
    // Beyond the pressed word the selection grows by whole words; starting one unit inward keeps a
    // position that already is a word edge.
    if (in.clicks == 2 && at < in.pressedBegin) at = stopFrom(at + 1, -1, true);
    if (in.clicks == 2 && at > in.pressedEnd) at = stopFrom(at - 1, 1, true);
    if (at >= in.pressedBegin && at <= in.pressedEnd && in.clicks > 1) {
        setSelection(in.pressedBegin, in.pressedEnd);
    } else {
        // The anchor goes to the far side, so what was pressed stays selected. With 4 to 7 pressed
        // and a drag to 0, the selection runs from 7 to 0.
        setSelection(at < in.pressedBegin ? in.pressedEnd : in.pressedBegin, at);
    }
}

// --- caret ---

TextField::Spot TextField::spotOf(int position) const {
    const int line = layout().lineOf(position);
    const TextLayout::Line l = layout().line(line);
    // Within a line the caret stands at the leading edge of its character; at the end of the line
    // it stands behind the last one, which is further left if the advance is negative.
    if (position < l.end()) return {line, lineLeft(line) + layout().box(position).lead};
    if (l.end() == l.begin()) return {line, lineLeft(line)};
    const TextParagraph::Box& last = layout().box(l.end() - 1);
    return {line, lineLeft(line) + last.lead + last.advance};
}

int TextField::positionNear(int line, double x) const {
    const TextLayout::Line l = layout().line(line);
    x -= lineLeft(line);
    int best = l.begin();
    double distance = 1e9;
    // The end of a wrapped line is the beginning of the next one.
    const bool fWrapped = line + 1 < numLines() && lineOffset(line + 1) == l.end();
    for (int i = l.begin(); i < l.end(); ++i) {
        const TextParagraph::Box& box = layout().box(i);
        const auto consider = [&](int position, double edge) {
            // On equal distance the position considered later wins.
            if (std::abs(x - edge) > distance) return;
            distance = std::abs(x - edge);
            best = position;
        };
        consider(i, box.lead);
        if (i + 1 < l.end() || !fWrapped) consider(i + 1, box.lead + box.advance);
    }
    return best;
}

Rect TextField::caretBox() const {
    const_cast<TextField*>(this)->fit();
    // During composition the caret stands inside the composed text, which is shown from the start
    // of the selection.
    const int position =
        input_ ? input_->composition.empty() ? input_->caret : input_->begin() + input_->compositionCaret : 0;
    const Spot spot = spotOf(position);
    const TextParagraph::Line& line = *layout().line(spot.line).line;
    return {spot.x, lineTop(spot.line), 1, line.ascent + line.descent};
}

// Scrolls to where the caret is and begins to blink anew.
void TextField::showCaret() {
    // scrollV counts lines from 1, the layout from 0.
    const int line = layout().lineOf(caret()) + 1;
    if (line < scrollV()) setScrollV(line);
    while (line > bottomScrollV() && scrollV() < maxScrollV()) setScrollV(scrollV() + 1);
    if (!fWordWrap_) {
        if (scrollH_ > maxScrollH()) setScrollH(maxScrollH());
        const double x = caretBox().x;
        // Leaving on the left scrolls a quarter of the width further, so some text before the
        // caret comes into view. On the right it scrolls just enough: at x 110 in a width of 100,
        // by 12.
        if (x < 2) setScrollH(scrollH_ + x - 2 - size_.x / 4);
        if (x > size_.x - 2) setScrollH(scrollH_ + x - size_.x + 2);
    }
    if (!isEditable() || !input().fFocused) return;
    // Without this the earlier call would go on toggling beside the new one. Clearing fCaretShown
    // makes blink turn the caret on at once.
    Loop::get().cancel(input_->blinkCall);
    input_->fCaretShown = false;
    blink();
}

void TextField::blink() {
    input_->fCaretShown = !input_->fCaretShown && input_->fFocused;
    changed();
    if (input_->fFocused) input_->blinkCall = Loop::get().callAt(Clock::now() + kBlinkTime, {this, &TextField::blink});
}

void TextField::focusChanged(bool fFocused) {
    Input& in = input();
    // Set first, because showCaret starts blinking only in a focused field. Text committed while
    // focus is lost therefore does not start it again.
    in.fFocused = fFocused;
    if (fFocused) {
        showCaret();
    } else {
        Loop::get().cancel(in.blinkCall);
        in.fCaretShown = false;
        // Whoever taps "Send" means the word, too, that the keyboard still underlines.
        if (!in.composition.empty()) typeText(std::string(in.composition));
    }
    changed();
}

void TextField::drawSelection(Recorder& recorder) const {
    const Input& in = *input_;
    if (!in.fFocused || in.anchor == in.caret || !in.composition.empty()) return;
    Figure figure;
    figure.fill = Paint::solid(kSelectionColor);
    const int last = std::min(layout().lineOf(in.end()), bottomScrollV() - 1);
    for (int line = std::max(layout().lineOf(in.begin()), scrollV() - 1); line <= last; ++line) {
        const TextLayout::Line l = layout().line(line);
        const double left = lineLeft(line), height = l.bottom() - l.top();
        for (int i = std::max(in.begin(), l.begin()); i < std::min(in.end(), l.end()); ++i) {
            const TextParagraph::Box& box = layout().box(i);
            // A negative advance runs to the left: lead 30 with advance -8 gives a rectangle from
            // 22, 8 wide.
            Rect rect{left + std::min(box.lead, box.lead + box.advance), lineTop(line), std::abs(box.advance), height};
            if (rect.width > 0) figure.path.rect(rect);
        }
        // A line break shows as a narrow blank.
        if (l.end() >= in.begin() && l.end() < in.end() && lineOffset(line + 1) > l.end())
            figure.path.rect({spotOf(l.end()).x, lineTop(line), 4, height});
    }
    if (figure.path.isEmpty()) return;
    input_->selectionDrawing = std::make_shared<Drawing>(std::vector<Figure>{figure});
    recorder.shape(*input_->selectionDrawing);
}

void TextField::drawCaret(Recorder& recorder) const {
    if (!input_->fCaretShown || input_->anchor != input_->caret) return;
    const Rect box = caretBox();
    const double scale = std::max(0.01, recorder.matrix().scale());
    // At scale 1.5 this gives 2 / 1.5 units, exactly 2 pixels; at small scales it stays one pixel
    // wide.
    const double width = std::max(1.0, std::round(scale)) / scale;  // whole pixels of the screen
    Figure figure;
    figure.path.rect({0, 0, width, box.height});
    figure.fill = Paint::solid(0xFF000000 | *formatForNew(input_->caret).color);
    input_->caretDrawing = std::make_shared<Drawing>(std::vector<Figure>{figure});
    recorder.shape(*input_->caretDrawing, Matrix::translation(box.x, box.y));
}

}  // namespace runtime
