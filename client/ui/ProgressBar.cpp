#include "client/ui/ProgressBar.h"

#include "client/boot/Kworld.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Layr.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/TextHelper.h"
#include "runtime/LoadEvents.h"

namespace zantalia {

using namespace runtime;

static Paint downwards(std::uint32_t top, std::uint32_t bottom, double height) {
    Paint paint;
    paint.kind = Paint::Linear;
    paint.stops = {{0, 0xFF000000 | top}, {1, 0xFF000000 | bottom}};
    paint.matrix = {0, height, -height, 0, 0, 0};
    return paint;
}

ProgressBar::ProgressBar(int width, int height, int range, const Colors& colors)
    : width_(width), height_(height), range_(range) {
    Graphics& g = graphics();
    auto pill = [&](double inset) {
        double round = height - 2 * inset;
        g.drawRoundRect(inset, inset, width - 2 * inset, height - 2 * inset, round, round);
        g.endFill();
    };
    g.beginFill(0xCCCCCC);
    pill(0);
    g.beginFill(colors[1]);
    pill(1);
    g.beginFill(downwards(zantalia::Colors::White, colors[0], height));
    pill(2);

    fill_ = addChild(make<Sprite>());
    fill_->setPosition(2, 2);
    fill_->graphics().beginFill(downwards(colors[2], colors[3], height));
    fill_->graphics().drawRoundRect(0, 0, width - 4, height - 4, height - 4, height - 4);
    fill_->setScrollRect(Rect{0, 0, 0, double(height)});

    text_ = addChild(make<TextField>());
    TextFormat format = TextHelper::setFormat((height + 1) / 2, "_sans", 0x404040);
    format.bold = true;
    text_->setDefaultTextFormat(format);
    text_->setMouseEnabled(false);
    text_->setAutoSize(TextField::AutoSize::Right);
    text_->setText(" 100% ");
    text_->setPosition(width / 2.0 - text_->textWidth() / 2, height / 2.0 - text_->textHeight() / 2 - 1);
    text_->setText("");
}

void ProgressBar::set(int progress) {
    progress_ = std::min(progress, range_);
    int percentage = int(100.0 * progress_ / range_);
    text_->setText(std::to_string(percentage) + "% ");
    fill_->setScrollRect(Rect{0, 0, percentage * (width_ - 4) / 100.0, double(height_)});
}

// --- the window ---

LoaderProgressBar::LoaderProgressBar(std::optional<FString> title, Btncontrol::Function cancelHandler)
    : title_(title.value_or(LS("shell.loading"))), timer_(make<Timer>(300, 0, Listener(this, [this] { onTimer(); }))) {
    constexpr int inner = kWidth - 2 * kMargin;
    titleField_ = addChild(make<LocaleTextField>(inner));
    titleField_->setDefaultTextFormat(TextHelper::setFormat(20, Klocalefont::BOLD, zantalia::Colors::Cream));
    titleField_->setMouseEnabled(false);
    titleField_->setHeight(40);
    titleField_->setPosition(kMargin, kMargin);
    showTitle();

    const bool fDazmora = Kworld::current().fDazmora();
    const ProgressBar::Colors dazmora = {0xBBBBBB, 0x555555, 0x69DE94, 0x13703A};
    bar_ = addChild(make<ProgressBar>(inner, 20, 100, fDazmora ? dazmora : ProgressBar::kColors));
    bar_->setTextColor(fDazmora ? 0x000000 : 0x404040);
    bar_->setPosition(kMargin, 52);
    if (cancelHandler) {
        auto cancel = make<SpriteButtonText>(Kbutton::Standard(), LS("dialog.button_cancel"), std::move(cancelHandler));
        Layr::alignX(Layr::Center, kWidth / 2, {cancel}, this);
        cancel->setY(84);
    }
    Rect children = localBounds();
    graphics().beginFill(0x000000, 0.75);
    graphics().drawRoundRect(0, 0, kWidth, children.bottom() + kMargin, 12, 12);
    graphics().endFill();
}

void LoaderProgressBar::showTitle() { titleField_->setLocaleText(FS(title_.toString() + std::string(dots_, '.'))); }

void LoaderProgressBar::start(EventDispatcher* loader) {
    reset();
    loader->listen("progress", this, &LoaderProgressBar::onProgress);
    loader->listen("complete", this, &LoaderProgressBar::close);
    loader->listen("ioError", this, &LoaderProgressBar::close);
}

void LoaderProgressBar::onProgress(Event& event) {
    auto* progress = dynamic_cast<ProgressEvent*>(&event);
    if (progress && progress->bytesTotal() > 0) setProgress(progress->bytesLoaded() / progress->bytesTotal());
}

void LoaderProgressBar::setProgress(double pct) {
    pct_ = pct;
    bar_->set(int(pct * 100));
    if (!timer_->isRunning()) timer_->start();
}

void LoaderProgressBar::reset() {
    dots_ = 0;
    pct_ = 0;
    bar_->reset();
}

void LoaderProgressBar::onTimer() {
    if (pct_ >= 1) return close();
    dots_ = (dots_ + 1) % 4;
    showTitle();
}

void LoaderProgressBar::close() {
    timer_->stop();
    removeFromParent();
}

void LoaderProgressBar::show(Container* dobcParent, std::optional<Point> center) {
    if (!dobcParent) dobcParent = stage2d();
    Point at = center.value_or(Point{stage2d()->width() / 2, stage2d()->height() / 2 - 30});
    dobcParent->addChild(this);
    setPosition(int(at.x) - width() / 2, int(at.y) - height() / 2);
}

}  // namespace zantalia
