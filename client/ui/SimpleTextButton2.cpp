#include "client/ui/SimpleTextButton2.h"

#include "runtime/Bitmap.h"
#include "runtime/PixelTools.h"

namespace zantalia {

using namespace runtime;

SimpleTextButton2::SimpleTextButton2(
    const Ref<DisplayObject>& up, const Ref<DisplayObject>& over, const Ref<DisplayObject>& down,
    const std::string& label, const std::optional<TextFormat>& format, TextField::AutoSize autoSize)
    : m_button(make<ArtButton>(up, over, down, up)), m_label(make<TextField>()), m_up(up), m_over(over), m_down(down) {
    if (up) {
        m_width = int(up->width());
        m_height = int(up->height());
    }
    m_label->setMouseEnabled(false);
    m_label->setAutoSize(autoSize);
    if (format) {
        m_label->setDefaultTextFormat(*format);
        m_upColor = m_overColor = m_downColor = format->color.value_or(0);
    }
    setLabel(label);
    addChild(m_button);
    addChild(m_label);
    setButtonMode(true);
}

void SimpleTextButton2::placeLabel() {
    m_label->setPosition(m_button->x(), m_button->height() / 2 - m_label->textHeight() / 2);
    m_label->setSize(m_button->width(), m_button->height());
}

void SimpleTextButton2::setLabel(const std::string& text) {
    m_label->setText(text);
    placeLabel();
}

// --- art ---

void SimpleTextButton2::setArt(const std::array<Ref<DisplayObject>, 3>& art) {
    std::tie(m_up, m_over, m_down) = std::tie(art[0], art[1], art[2]);
    m_button->setHitTestState(m_up);
    holdState(nullptr);
    placeLabel();
}

static void showFrame(Clip& clip, int frame) {
    clip.gotoAndStop(frame);
    for (const Ref<DisplayObject>& child : clip.children()) {
        if (auto inner = as<Clip>(child)) inner->gotoAndStop(frame);
    }
}

void SimpleTextButton2::createFromClip(Clip& mc, int buttonWidth, int buttonHeight) {
    Rect bounds = mc.localBounds();
    double natural = std::ceil(bounds.width), high = std::ceil(bounds.height);
    m_width = buttonWidth ? buttonWidth : int(natural);
    m_height = buttonHeight ? buttonHeight : int(high);
    Matrix place = Matrix::scaling(m_width / natural, m_height / high) * Matrix::translation(-bounds.x, -bounds.y);
    std::array<Ref<DisplayObject>, 3> art;
    for (int i = 0; i < 3; ++i) {
        showFrame(mc, i + 1);
        auto pixels = std::make_shared<Pixels>(m_width, m_height);
        PixelTools::draw(*pixels, mc, place);
        art[i] = make<Bitmap>(pixels, true);
    }
    setArt(art);
}

namespace {

constexpr double kSeam = 2;  // pixels by which neighbours overlap

struct ThreeSlices {
    double leftWidth, middleWidth, rightWidth;
    int width, height;
    double down;  // vertical factor

    double across() const { return (width - leftWidth - rightWidth) / middleWidth; }
    Ref<DisplayObject> draw(const DisplayObject& left, const DisplayObject& middle, const DisplayObject& right,
                            bool fFromCorner) const {
        auto pixels = std::make_shared<Pixels>(width, height);
        auto one = [&](const DisplayObject& piece, double x, double factor) {
            Point corner = fFromCorner ? Point{piece.localBounds().x, piece.localBounds().y} : Point();
            Matrix place =
                Matrix::translation(x, 0) * Matrix::scaling(factor, down) * Matrix::translation(-corner.x, -corner.y);
            PixelTools::draw(*pixels, piece, place);
        };
        one(left, 0, 1);
        one(middle, leftWidth - kSeam, across());
        one(right, leftWidth + middleWidth * across() - 2 * kSeam, 1);
        return make<Bitmap>(pixels, true);
    }
};

}  // namespace

void SimpleTextButton2::createFromClip2(Clip& left, Clip& middle, Clip& right, int buttonWidth, int buttonHeight) {
    Rect l = left.localBounds(), m = middle.localBounds(), r = right.localBounds();
    m_width = buttonWidth ? buttonWidth : int(l.width + m.width + r.width);
    m_height = buttonHeight ? buttonHeight : int(m.height);
    const ThreeSlices slices{l.width, m.width, r.width, m_width, m_height, m_height / m.height};
    std::array<Ref<DisplayObject>, 3> art;
    for (int i = 0; i < 3; ++i) {
        for (Clip* clip : {&left, &middle, &right}) clip->gotoAndStop(i + 1);
        art[i] = slices.draw(left, middle, right, true);
    }
    setArt(art);
}

void SimpleTextButton2::create2(const Slices& left, const Slices& middle, const Slices& right, int buttonWidth,
                                int buttonHeight) {
    double l = left[0]->width(), m = middle[0]->width(), r = right[0]->width(), high = left[0]->height();
    m_width = buttonWidth ? buttonWidth : int(l + m + r);
    m_height = buttonHeight ? buttonHeight : int(high);
    const ThreeSlices slices{l, m, r, m_width, m_height, m_height / high};
    std::array<Ref<DisplayObject>, 3> art;
    for (int i = 0; i < 3; ++i) art[i] = slices.draw(*left[i], *middle[i], *right[i], false);
    setArt(art);
    m_label->setY(m_label->y() - 3);
}

void SimpleTextButton2::setImage(const Ref<DisplayObject>& image, int offsetX, int offsetY) {
    if (auto container = as<Container>(image)) {
        container->setMouseEnabled(false);
        container->setMouseChildren(false);
    }
    addChild(image);
    image->setPosition(offsetX, offsetY);
}

void SimpleTextButton2::holdState(const Ref<DisplayObject>& state) {
    m_button->setUpState(state ? state : m_up);
    m_button->setOverState(state ? state : m_over);
    m_button->setDownState(state ? state : m_down);
}

// --- size ---

void SimpleTextButton2::fitToText(int border) {
    int width = int(m_label->width()) + 2 * border, height = int(m_label->height()) + 2 * border;
    if (m_width && m_height) m_button->setScale(double(width) / m_width, double(height) / m_height);
    m_label->setPosition(border, border);
}

void SimpleTextButton2::resize(int x, int y, int width, int height) {
    setPosition(x, y);
    if (m_width == 0) {
        m_width = width;
    } else {
        m_button->setScaleX(double(width) / m_width);
    }
    if (m_height == 0) {
        m_height = height;
    } else {
        m_button->setScaleY(double(height) / m_height);
    }
    m_label->setPosition(m_button->x(), height / 2.0 - m_label->textHeight() / 2);
    m_label->setSize(width, height);
}

// --- label ---

void SimpleTextButton2::setTextFormat(const TextFormat& format) {
    m_label->setDefaultTextFormat(format);
    m_label->setText(std::string(m_label->text()));
    m_label->setPosition(
        (m_button->width() - m_label->textWidth()) / 2, (m_button->height() - m_label->textHeight()) / 2);
}

void SimpleTextButton2::setTextColor(std::uint32_t color) {
    TextFormat format;
    format.font = m_label->defaultTextFormat().font;
    format.size = m_label->defaultTextFormat().size;
    format.color = color;
    m_label->setTextFormat(format);
}

void SimpleTextButton2::setTexFont(const std::string& fontName) {
    TextFormat format = m_label->defaultTextFormat();
    format.font = fontName;
    m_label->setDefaultTextFormat(format);
}

void SimpleTextButton2::setTextColors(std::uint32_t upColor, std::uint32_t overColor, std::uint32_t downColor,
                                      std::uint32_t disableColor) {
    setTextColor(upColor);
    m_upColor = upColor;
    m_overColor = overColor;
    m_downColor = downColor;
    m_disabledColor = disableColor;
    if (upColor == overColor && overColor == downColor) return;
    if (std::exchange(m_fFollowsPointer, true)) return;
    listen("mouseOver", this, [this] { setTextColor(m_overColor); });
    listen("mouseOut", this, [this] { setTextColor(m_upColor); });
    listen("mouseDown", this, [this] { setTextColor(m_downColor); });
    for (const char* end : {"pressEnd", "pressLost"}) listen(end, this, [this] { setTextColor(m_upColor); });
}

void SimpleTextButton2::enable() {
    m_button->setEnabled(true);
    m_button->setUseHandCursor(true);
    setTextColor(m_upColor);
    holdState(nullptr);
}

void SimpleTextButton2::disable() {
    m_button->setEnabled(false);
    m_button->setUseHandCursor(false);
    setTextColor(m_disabledColor);
    holdStateUp();
}

}  // namespace zantalia
