#include "client/ui/SimpleTextButton2.h"

#include "runtime/Bitmap.h"
#include "runtime/PixelTools.h"

namespace zantalia {

using namespace runtime;

SimpleTextButton2::SimpleTextButton2(
    const Ref<DisplayObject>& up, const Ref<DisplayObject>& over, const Ref<DisplayObject>& down,
    const std::string& label, const std::optional<TextFormat>& format, TextField::AutoSize autoSize)
    : button_(make<ArtButton>(up, over, down, up)), label_(make<TextField>()), up_(up), over_(over), down_(down) {
    if (up) {
        width_ = int(up->width());
        height_ = int(up->height());
    }
    label_->setMouseEnabled(false);
    label_->setAutoSize(autoSize);
    if (format) {
        label_->setDefaultTextFormat(*format);
        upColor_ = overColor_ = downColor_ = format->color.value_or(0);
    }
    setLabel(label);
    addChild(button_);
    addChild(label_);
    setButtonMode(true);
}

void SimpleTextButton2::placeLabel() {
    label_->setPosition(button_->x(), button_->height() / 2 - label_->textHeight() / 2);
    label_->setSize(button_->width(), button_->height());
}

void SimpleTextButton2::setLabel(const std::string& text) {
    label_->setText(text);
    placeLabel();
}

// --- art ---

void SimpleTextButton2::setArt(const std::array<Ref<DisplayObject>, 3>& art) {
    std::tie(up_, over_, down_) = std::tie(art[0], art[1], art[2]);
    button_->setHitTestState(up_);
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
    width_ = buttonWidth ? buttonWidth : int(natural);
    height_ = buttonHeight ? buttonHeight : int(high);
    Matrix place = Matrix::scaling(width_ / natural, height_ / high) * Matrix::translation(-bounds.x, -bounds.y);
    std::array<Ref<DisplayObject>, 3> art;
    for (int i = 0; i < 3; ++i) {
        showFrame(mc, i + 1);
        auto pixels = std::make_shared<Pixels>(width_, height_);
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
    width_ = buttonWidth ? buttonWidth : int(l.width + m.width + r.width);
    height_ = buttonHeight ? buttonHeight : int(m.height);
    const ThreeSlices slices{l.width, m.width, r.width, width_, height_, height_ / m.height};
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
    width_ = buttonWidth ? buttonWidth : int(l + m + r);
    height_ = buttonHeight ? buttonHeight : int(high);
    const ThreeSlices slices{l, m, r, width_, height_, height_ / high};
    std::array<Ref<DisplayObject>, 3> art;
    for (int i = 0; i < 3; ++i) art[i] = slices.draw(*left[i], *middle[i], *right[i], false);
    setArt(art);
    label_->setY(label_->y() - 3);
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
    button_->setUpState(state ? state : up_);
    button_->setOverState(state ? state : over_);
    button_->setDownState(state ? state : down_);
}

// --- size ---

void SimpleTextButton2::fitToText(int border) {
    int width = int(label_->width()) + 2 * border, height = int(label_->height()) + 2 * border;
    if (width_ && height_) button_->setScale(double(width) / width_, double(height) / height_);
    label_->setPosition(border, border);
}

void SimpleTextButton2::resize(int x, int y, int width, int height) {
    setPosition(x, y);
    if (width_ == 0) {
        width_ = width;
    } else {
        button_->setScaleX(double(width) / width_);
    }
    if (height_ == 0) {
        height_ = height;
    } else {
        button_->setScaleY(double(height) / height_);
    }
    label_->setPosition(button_->x(), height / 2.0 - label_->textHeight() / 2);
    label_->setSize(width, height);
}

// --- label ---

void SimpleTextButton2::setTextFormat(const TextFormat& format) {
    label_->setDefaultTextFormat(format);
    label_->setText(std::string(label_->text()));
    label_->setPosition((button_->width() - label_->textWidth()) / 2, (button_->height() - label_->textHeight()) / 2);
}

void SimpleTextButton2::setTextColor(std::uint32_t color) {
    TextFormat format;
    format.font = label_->defaultTextFormat().font;
    format.size = label_->defaultTextFormat().size;
    format.color = color;
    label_->setTextFormat(format);
}

void SimpleTextButton2::setTexFont(const std::string& fontName) {
    TextFormat format = label_->defaultTextFormat();
    format.font = fontName;
    label_->setDefaultTextFormat(format);
}

void SimpleTextButton2::setTextColors(std::uint32_t upColor, std::uint32_t overColor, std::uint32_t downColor,
                                      std::uint32_t disableColor) {
    setTextColor(upColor);
    upColor_ = upColor;
    overColor_ = overColor;
    downColor_ = downColor;
    disabledColor_ = disableColor;
    if (upColor == overColor && overColor == downColor) return;
    if (std::exchange(fFollowsPointer_, true)) return;
    listen("mouseOver", this, [this] { setTextColor(overColor_); });
    listen("mouseOut", this, [this] { setTextColor(upColor_); });
    listen("mouseDown", this, [this] { setTextColor(downColor_); });
    for (const char* end : {"pressEnd", "pressLost"}) listen(end, this, [this] { setTextColor(upColor_); });
}

void SimpleTextButton2::enable() {
    button_->setEnabled(true);
    button_->setUseHandCursor(true);
    setTextColor(upColor_);
    holdState(nullptr);
}

void SimpleTextButton2::disable() {
    button_->setEnabled(false);
    button_->setUseHandCursor(false);
    setTextColor(disabledColor_);
    holdStateUp();
}

}  // namespace zantalia
