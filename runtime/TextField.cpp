#include "runtime/TextField.h"

#include "runtime/Recorder.h"
#include "runtime/TextFieldInput.h"
#include "runtime/TextLayout.h"

namespace runtime {

namespace {

constexpr double kGutter = 2, kCorner = 9;

// In a box that one writes into the text keeps away from the sides, and a single line stands in the middle.
bool isBox(const TextField& field) { return field.border() && field.background(); }

double side(const TextField& field) { return isBox(field) ? 3 * kGutter : kGutter; }

double above(const TextField& field, double height) {
    if (!isBox(field) || field.multiline() || field.numLines() > 1) return kGutter;
    return std::max(0.0, (height - field.textHeight()) / 2);
}

std::function<void(const std::string&, TextField::PictureDone)>& pictureSource() {
    static std::function<void(const std::string&, TextField::PictureDone)> source;
    return source;
}

std::function<void(const std::string&, const std::string&)>& linkOpener() {
    static std::function<void(const std::string&, const std::string&)> opener;
    return opener;
}

}  // namespace

TextField::TextField() : content_(std::make_unique<TextContent>()), default_(TextFormat().complete()) {}
TextField::~TextField() = default;

void TextField::setPictureSource(std::function<void(const std::string&, PictureDone)> source) {
    pictureSource() = std::move(source);
}

void TextField::setLinkOpener(std::function<void(const std::string&, const std::string&)> opener) {
    linkOpener() = std::move(opener);
}

// --- text ---

const std::string& TextField::text() const { return content_->text(); }

void TextField::setText(std::string_view text) {
    const std::vector<TextContent::Run>& runs = content_->runs();
    if (runs.size() == 1 && text == content_->text() && !runs[0].picture && runs[0].format == default_) return;
    const std::string clean = TextContent::cleaned(text);  // the text may be this field's own
    if (input_) input_->before = input_->after = {};
    content_->clear();
    content_->append(clean, default_);
    contentChanged();
}

void TextField::appendText(std::string_view text) { replaceText(length(), length(), text); }

int TextField::length() const { return content_->length(); }

std::string TextField::text(int begin, int end) const { return content_->text(begin, end); }

const TextFormat& TextField::formatForNew(int position) const {
    return length() == 0 ? default_ : content_->runAt(std::max(0, position - 1)).format;
}

void TextField::replaceText(int begin, int end, std::string_view text) {
    begin = std::clamp(begin, 0, length());
    end = end < 0 ? length() : std::clamp(end, begin, length());
    const TextFormat format = formatForNew(begin);
    content_->replace(begin, end, TextContent::cleaned(text), format);
    contentChanged();
}

void TextField::setHtmlText(std::string_view markup) {
    const std::string keep(markup);
    content_->clear();
    appendHtmlText(keep);
}

void TextField::appendHtmlText(std::string_view markup) {
    appendMarkup(*content_, markup, default_);
    loadPictures();
    contentChanged();
}

void TextField::loadPictures() {
    if (!pictureSource()) return;
    for (const TextContent::Run& run : std::vector<TextContent::Run>(content_->runs())) {
        if (!run.picture || run.picture->fAsked) continue;
        run.picture->fAsked = true;
        pictureSource()(
            run.picture->address,
            [field = Weak<TextField>(this), picture = std::weak_ptr(run.picture)](Ref<DisplayObject> object) {
                std::shared_ptr<TextPicture> to = picture.lock();
                if (!to || !field) return;
                to->object = std::move(object);
                field->setTicking(true);
                field->contentChanged();
            });
    }
}

void TextField::tick() {
    bool fAny = false;
    for (const TextContent::Run& run : content_->runs()) {
        if (!run.picture || !run.picture->object) continue;
        fAny = true;
        if (run.picture->fShown && run.picture->object->isChanged()) changed();
    }
    if (!fAny) setTicking(false);
}

// --- formats ---

const TextFormat& TextField::defaultTextFormat() const { return default_; }

void TextField::setDefaultTextFormat(const TextFormat& format) {
    default_.apply(format);
    if (length() == 0) contentChanged();
}

TextFormat TextField::textFormat(int begin, int end) const {
    begin = std::clamp(begin, 0, length());
    end = end < 0 ? length() : std::clamp(end, begin, length());
    return begin == end ? formatForNew(begin) : content_->format(begin, end);
}

void TextField::setTextFormat(const TextFormat& format, int begin, int end) {
    begin = std::clamp(begin, 0, length());
    content_->apply(format, begin, end < 0 ? length() : std::clamp(end, begin, length()));
    contentChanged();
}

std::uint32_t TextField::textColor() const { return *default_.color; }

void TextField::setTextColor(std::uint32_t rgb) {
    const TextFormat color{.color = rgb};
    default_.apply(color);
    content_->apply(color, 0, length());
    contentChanged();
}

// --- box ---

void TextField::contentChanged() {
    layout_ = nullptr;
    fFits_ = autoSize_ == AutoSize::None;
    // Whoever asks for the place must find the right one; sizes can wait until somebody asks.
    if (!fFits_ && autoSize_ != AutoSize::Left && !fWordWrap_) fit();
    if (input_) input_->clamp(length());
    changed();
}

void TextField::fit() {
    if (fFits_) return;
    fFits_ = true;
    const TextLayout& text = layout();
    const double width = fWordWrap_ ? size_.x : text.boxWidth() + 2 * side(*this);
    const double side = autoSize_ == AutoSize::Center ? 0.5 : autoSize_ == AutoSize::Right ? 1 : 0;
    if (side != 0 && width != size_.x) {
        const Point at = matrix() * Point{(size_.x - width) * side, 0};
        setPosition(at.x, at.y);
    }
    size_ = {width, text.height() + 2 * kGutter};
    box_ = nullptr;
}

void TextField::setSize(double width, double height) {
    fit();
    if (!std::isfinite(width) || !std::isfinite(height)) return;
    width = std::clamp(width, 0.0, 1e5);
    if (width != size_.x && fWordWrap_) {
        layout_ = nullptr;
        fFits_ = autoSize_ == AutoSize::None;
    }
    size_ = {width, std::clamp(height, 0.0, 1e5)};
    box_ = nullptr;
    changed();
}

void TextField::setWidth(double width) {
    fit();
    setSize(scaleX() == 0 ? width : std::abs(width / scaleX()), size_.y);
}

void TextField::setHeight(double height) {
    fit();
    setSize(size_.x, scaleY() == 0 ? height : std::abs(height / scaleY()));
}

void TextField::setAutoSize(AutoSize autoSize) {
    if (autoSize == autoSize_) return;
    fit();
    autoSize_ = autoSize;
    contentChanged();
}

void TextField::setWordWrap(bool fWrap) {
    if (fWrap == fWordWrap_) return;
    fit();
    fWordWrap_ = fWrap;
    contentChanged();
}

void TextField::setMultiline(bool fMultiline) { fMultiline_ = fMultiline; }

void TextField::setBackground(bool fBackground) {
    fBackground_ = fBackground;
    box_ = nullptr;
    contentChanged();
}

void TextField::setBackgroundColor(std::uint32_t rgb) {
    backgroundColor_ = rgb & 0xFFFFFF;
    box_ = nullptr;
    changed();
}

void TextField::setBorder(bool fBorder) {
    fBorder_ = fBorder;
    box_ = nullptr;
    contentChanged();
}

void TextField::setBorderColor(std::uint32_t rgb) {
    borderColor_ = rgb & 0xFFFFFF;
    box_ = nullptr;
    changed();
}

void TextField::setRasterScale(double scale) {
    rasterScale_ = scale;
    changed();
}

Rect TextField::ownBounds(const Matrix& to) const {
    const_cast<TextField*>(this)->fit();
    return to * Rect{0, 0, size_.x, size_.y};
}

bool TextField::ownHit(Point local) const { return ownBounds({}).contains(local); }

// --- measures ---

const TextLayout& TextField::layout() const {
    if (layout_) return *layout_;
    TextLayout::Options options;
    if (fWordWrap_) options.wrapWidth = std::max(0.0, size_.x - 2 * side(*this));
    options.fPassword = fPassword_;
    const TextContent* content = content_.get();
    TextContent composed;
    if (input_ && !input_->composition.empty()) {
        composed = *content_;
        TextFormat format = formatForNew(input_->begin());
        format.underline = true;
        composed.replace(input_->begin(), input_->end(), input_->composition, format);
        content = &composed;
    }
    const int missed = FontFace::numMissed();
    layout_ = std::make_unique<TextLayout>(*content, default_, options);
    if (FontFace::numMissed() != missed) {
        FontFace::whenMore([field = Weak<TextField>(const_cast<TextField*>(this))] {
            if (!field) return;
            field->layout_ = nullptr;
            field->changed();
        });
    }
    return *layout_;
}

double TextField::textWidth() const { return layout().width(); }
double TextField::textHeight() const { return layout().height(); }
int TextField::numLines() const { return layout().numLines(); }

double TextField::lineLeft(int line) const {
    return side(*this) + layout().line(line).left(size_.x - 2 * side(*this)) - std::min(scrollH_, maxScrollH());
}

double TextField::lineTop(int line) const {
    return above(*this, size_.y) + layout().line(line).top() - layout().line(scrollV() - 1).top();
}

TextField::LineMetrics TextField::lineMetrics(int line) const {
    const_cast<TextField*>(this)->fit();
    if (line < 0 || line >= numLines()) throw std::out_of_range("There is no line " + std::to_string(line));
    const TextLayout::Line found = layout().line(line);
    const double leading = found.part->paragraph->leading, ascent = found.line->ascent, descent = found.line->descent;
    return {lineLeft(line), found.line->width, ascent + descent + leading, ascent, descent, leading};
}

int TextField::lineOffset(int line) const {
    return line >= 0 && line < numLines() ? layout().line(line).begin() : length();
}

int TextField::lineLength(int line) const { return lineOffset(line + 1) - lineOffset(line); }

std::string TextField::lineText(int line) const { return text(lineOffset(line), lineOffset(line + 1)); }

int TextField::lineOfChar(int position) const {
    return position < 0 || position >= length() ? -1 : layout().lineOf(position);
}

int TextField::lineNear(double y) const {
    const int lines = numLines();
    int line = scrollV() - 1;
    const double hidden = layout().line(line).top() - above(*this, size_.y);
    while (line > 0 && layout().line(line).top() - hidden > y) --line;
    while (line + 1 < lines && layout().line(line + 1).top() - hidden <= y) ++line;
    return line;
}

int TextField::lineAtPoint(Point p) const {
    const_cast<TextField*>(this)->fit();
    const int line = lineNear(p.y);
    const double top = lineTop(line);
    return p.y >= top && p.y < top + lineMetrics(line).height ? line : -1;
}

int TextField::charAtPoint(Point p) const {
    const int line = lineAtPoint(p);
    if (line < 0) return -1;
    const double x = p.x - lineLeft(line);
    const TextLayout::Line found = layout().line(line);
    const int end = std::min(found.end(), length());  // a composition may reach beyond the text
    for (int i = found.begin(); i < end; ++i) {
        const TextParagraph::Box& box = layout().box(i);
        if (x >= std::min(box.lead, box.lead + box.advance) && x < std::max(box.lead, box.lead + box.advance)) return i;
    }
    return -1;
}

std::optional<Rect> TextField::charBounds(int position) const {
    const_cast<TextField*>(this)->fit();
    const int line = lineOfChar(position);
    if (line < 0 || position >= layout().line(line).end()) return std::nullopt;
    const TextParagraph::Box& box = layout().box(position);
    const TextParagraph::Line& in = *layout().line(line).line;
    return Rect{lineLeft(line) + std::min(box.lead, box.lead + box.advance), lineTop(line), std::abs(box.advance),
                in.ascent + in.descent};
}

// --- scrolling ---

int TextField::maxScrollV() const {
    const_cast<TextField*>(this)->fit();
    const int lines = numLines();
    const double room = size_.y - 2 * kGutter + 0.01, bottom = layout().line(lines - 1).bottom();
    int first = lines;
    while (first > 1 && bottom - layout().line(first - 2).top() <= room) --first;
    return first;
}

int TextField::scrollV() const { return std::min(scrollV_, maxScrollV()); }

void TextField::setScrollV(int line) {
    line = std::clamp(line, 1, maxScrollV());
    if (line == scrollV_) return;
    scrollV_ = line;
    changed();
    dispatchEvent(Event("scroll"));
}

int TextField::bottomScrollV() const {
    int line = scrollV();
    const double top = layout().line(line - 1).top();
    while (line < numLines() && layout().line(line).bottom() - top <= size_.y - 2 * kGutter + 0.01) ++line;
    return line;
}

double TextField::maxScrollH() const {
    const_cast<TextField*>(this)->fit();
    return fWordWrap_ ? 0 : std::max(0.0, layout().boxWidth() - (size_.x - 2 * side(*this)));
}

void TextField::setScrollH(double x) {
    x = std::clamp(x, 0.0, maxScrollH());
    if (x == scrollH_) return;
    scrollH_ = x;
    changed();
    dispatchEvent(Event("scroll"));
}

void TextField::wheelTurned(double lines) { setScrollV(scrollV() - int(std::lround(lines))); }

// --- links ---

const std::string* TextField::linkAt(Point local) const {
    const int position = charAtPoint(local);
    if (position < 0) return nullptr;
    const TextFormat& format = content_->runAt(position).format;
    return format.url->empty() ? nullptr : &*format.url;
}

bool TextField::isLinkAt(Point local) const { return linkAt(local); }

void TextField::clicked(Point local) {
    const std::string* link = linkAt(local);
    if (!link || selectionBegin() != selectionEnd()) return;
    const std::string url = *link, target = *content_->runAt(charAtPoint(local)).format.target;
    if (url.starts_with("event:")) {
        dispatchEvent(TextEvent("link", url.substr(6), true));
    } else if (linkOpener()) {
        linkOpener()(url, target);
    }
}

// --- drawing ---

namespace {

constexpr double kLargestRaster = 100;  // pixels of height; above, text is drawn as shapes

bool isUpright(const Matrix& m) { return std::abs(m.b) < 1e-6 && std::abs(m.c) < 1e-6 && m.a > 0 && m.d > 0; }

// Lines begin on whole pixels of the screen, or they would be blurred.
Point onPixel(const Matrix& m, Point p) {
    if (!isUpright(m)) return p;
    const Point screen = m * p;
    return {p.x + (std::round(screen.x) - screen.x) / m.a, p.y + (std::round(screen.y) - screen.y) / m.d};
}

}  // namespace

void TextField::draw(Recorder& recorder) const {
    const_cast<TextField*>(this)->fit();
    drawBox(recorder);
    const TextLayout& text = layout();
    const double edge = side(*this) - kGutter;
    const bool fClip = text.boxWidth() > size_.x - side(*this) && !fWordWrap_;
    if (fClip) recorder.clip({edge, -size_.y, size_.x - 2 * edge, 3 * size_.y});
    if (input_) drawSelection(recorder);
    const int first = scrollV() - 1;
    const double hidden = text.line(first).top() - above(*this, size_.y);
    const std::size_t before = recorder.count();
    int line = first;
    // What lies more than half below the box is not shown, but a line's tails may hang out. None lies on a frame.
    for (; line < text.numLines(); ++line) {
        const TextLayout::Line l = text.line(line);
        const double end = fBorder_ ? l.bottom() - kGutter : (l.top() + l.bottom()) / 2;
        if (line > first && end - hidden > size_.y) break;
        drawLine(recorder, line, l.top() - hidden);
    }
    recorder.wrote(*this, before);
    drawPictures(recorder, first, line);
    if (input_) drawCaret(recorder);
    if (fClip) recorder.end();
}

void TextField::drawBox(Recorder& recorder) const {
    if (!fBackground_ && !fBorder_) return;
    if (!box_) {
        const Rect outside{0, 0, size_.x, size_.y};
        const double corner = fBorder_ ? kCorner : 0;
        std::vector<Figure> figures;
        if (fBackground_) {
            Figure& figure = figures.emplace_back();
            figure.path.roundRect(outside, corner, corner);
            figure.fill = Paint::solid(0xFF000000 | backgroundColor_);
        }
        if (fBorder_) {  // a ring inside the box stays sharp
            Figure& figure = figures.emplace_back();
            figure.path.roundRect(outside, corner, corner);
            figure.path.roundRect(outside.grown(-1), corner - 1, corner - 1);
            figure.fill = Paint::solid(0xFF000000 | borderColor_);
        }
        box_ = std::make_shared<Drawing>(std::move(figures));
    }
    recorder.shape(*box_);
}

void TextField::drawLine(Recorder& recorder, int line, double top) const {
    const TextLayout::Line l = layout().line(line);
    const TextParagraph& paragraph = *l.part->paragraph;
    const Matrix& m = recorder.matrix();
    const Point exact{lineLeft(line), top + l.line->ascent};
    const Point at = onPixel(m, exact);
    const bool fRaster =
        isUpright(m) && !recorder.isShapeMask() && l.line->ascent * m.d < kLargestRaster && l.line->width * m.a < 8192;
    if (const double kept = rasterScale_; fRaster && kept > 0 && std::abs(m.d / kept - 1) > 1e-4) {
        const TextParagraph::Raster& raster = paragraph.raster(*l.line, kept, kept);
        if (raster.pixels) {
            recorder.picture(
                raster.pixels, {1 / kept, 0, 0, 1 / kept, exact.x + raster.left / kept, exact.y + raster.top / kept});
        }
    } else if (fRaster) {
        const TextParagraph::Raster& raster = paragraph.raster(*l.line, m.a, m.d);
        const Point screen = m * at;
        if (raster.pixels) {
            recorder.copy(
                raster.pixels, int(std::lround(screen.x)) + raster.left, int(std::lround(screen.y)) + raster.top);
        }
    } else if (const DrawingPtr& drawing = paragraph.drawing(*l.line); !drawing->figures().empty()) {
        recorder.shape(*drawing, Matrix::translation(at.x, at.y));
    }
    for (int i = l.line->firstSpan; i < l.line->endSpan; ++i) {
        const TextParagraph::Span& span = paragraph.spans[i];
        if (!span.face->isColored()) continue;
        const double size = span.style.size;
        for (int g = span.firstGlyph; g < span.endGlyph; ++g) {
            const TextParagraph::Glyph& glyph = paragraph.glyphs[g];
            const FontFace::Picture picture = span.face->picture(glyph.id, size * recorder.matrix().scale());
            if (!picture.pixels) continue;
            const Rect box = Matrix{size, 0, 0, size, at.x + glyph.x, at.y + glyph.y} * picture.box;
            recorder.picture(
                *picture.pixels,
                {box.width / picture.pixels->width(), 0, 0, box.height / picture.pixels->height(), box.x, box.y});
        }
    }
}

void TextField::drawPictures(Recorder& recorder, int firstLine, int endLine) const {
    int position = 0;
    for (const TextContent::Run& run : content_->runs()) {
        const int at = std::exchange(position, run.end);
        if (!run.picture) continue;
        const int line = lineOfChar(at);
        run.picture->fShown = line >= firstLine && line < endLine && run.picture->object;
        if (!run.picture->fShown) continue;
        const DisplayObject& object = *run.picture->object;
        const Rect own = object.bounds(nullptr);
        const Point size = run.picture->size();
        if (own.isEmpty()) continue;
        Point to{
            run.picture->place == TextPicture::Right ? size_.x - side(*this) - size.x : side(*this), lineTop(line)};
        if (run.picture->place == TextPicture::Inline) {
            const TextParagraph::Line& l = *layout().line(line).line;
            to = {lineLeft(line) + layout().box(at).lead,
                  lineTop(line) + l.ascent - TextPicture::kMiddle * *run.format.size - size.y / 2};
        }
        object.record(
            recorder, Matrix::translation(to.x, to.y) * Matrix::scaling(size.x / own.width, size.y / own.height) *
                          Matrix::translation(-own.x, -own.y) * object.matrix());
    }
}

}  // namespace runtime
