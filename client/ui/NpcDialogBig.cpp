#include "client/ui/NpcDialogBig.h"

#include "client/assets/ArtLibrary.h"
#include "client/assets/ImageLoadHelper.h"
#include "client/boot/Interface.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/helpers/stageGlobal.h"
#include "client/core/text/HelperString.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/core/tweening/Tweener.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/FilterHelper.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/TextHelper.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

// --- the bubble ---

static constexpr int kBubbleMargin = 16;

NpcChatBubble::NpcChatBubble(const FString& text, int width, int height, bool isSpeakerRight)
    : text_(make<LocaleTextField>(width - 40)), width_(width), minHeight_(height), isSpeakerRight_(isSpeakerRight) {
    FilterHelper::setFiltersFor(this, {Filter::dropShadow(4, 45, 0, 0.5)});
    setMouseChildren(false);
    text_->setDefaultTextFormat(TextHelper::setFormat(16, Klocalefont::NORMAL, 0));
    text_->setMultiline(true);
    text_->setWordWrap(true);
    text_->setPosition(kBubbleMargin, kBubbleMargin);
    addChild(text_);
    setText(text);
}

void NpcChatBubble::setText(const FString& text) {
    text_->setText(text.isLocalized() ? text : FString(HelperString::replaceAll(text.toString(), "\\n", "\n")));
    text_->setSize(width_ - 2 * kBubbleMargin, 10);
    const double height = std::max<double>(minHeight_, text_->textHeight() + 33);
    text_->setSize(width_ - 2 * kBubbleMargin, height);
    drawBubble(height);
    text_->setY(height / 2 - text_->textHeight() / 2 - 2);
    setVisible(text.length() > 0);
}

void NpcChatBubble::drawBubble(double height) {
    Graphics& g = graphics();
    g.clear();
    g.beginFill(Colors::Paper);
    g.drawRoundRect(0, 0, width_, height, 15, 15);
    g.endFill();
    g.beginFill(Colors::Paper);
    const std::array<Point, 3> tail =
        isSpeakerRight_ ? std::array<Point, 3>{{{double(width_), 60}, {width_ + 32.0, 110}, {double(width_), 105}}}
                        : std::array<Point, 3>{{{145, height}, {200, height + 30}, {185, height}}};
    g.moveTo(tail[0].x, tail[0].y);
    g.lineTo(tail[1].x, tail[1].y);
    g.lineTo(tail[2].x, tail[2].y);
    g.endFill();
}

void NpcChatBubble::flip() {
    setScaleX(-scaleX());
    text_->setX(scaleX() < 0 ? kBubbleMargin + text_->width() : kBubbleMargin);
    text_->setScaleX(-text_->scaleX());
}

// --- the dialog ---

namespace {

// Where the portraits of some characters stand. The others are centred.
const std::map<int, Point>& npcPortraits() {
    static const std::map<int, Point> places = {
        {96001, {-35, 94}}, {96009, {-1, 54}},    {96010, {42, 60}}, {96011, {-47, 108}},
        {96012, {5, 65}},   {96013, {-140, -89}}, {96018, {80, 73}}, {96023, {0, 80}}};
    return places;
}

constexpr Point kPortrait = {320, 0};
constexpr double kPortraitRight = 530, kBlackoutShift = 600, kOpening = 500;

}  // namespace

NpcDialogBig::NpcDialogBig(const FString& title, int npcUserID, const FString& npcText, Format format, int width,
                           int height, bool closeX)
    : npc_(npcUserID), width_(width ? width : kWidth), height_(height ? height : kHeight), format_(format) {
    if (format != kFormatBlackoutBC) buildFrame(title, closeX);
    if (npc_) loadPortrait();
    buildBubble(npcText);
    setScale(0);
}

NpcDialogBig::~NpcDialogBig() = default;

void NpcDialogBig::buildFrame(const FString& title, bool closeX) {
    bkg_ = addChild(ArtLibrary::create("Dialog_ChallengeMenu"));
    bkg_->setWidth(width_);
    bkg_->setHeight(height_);
    if (closeX) {
        listen("escape", this, &NpcDialogBig::onClickClose);
        auto button = make<SpriteButton>(Kbutton::CloseX(), Btncontrol::Function(this, [this] { onClickClose(); }));
        button->setPosition(width_ - button->width() * 5 / 6, -button->height() / 6);
        addChild(button);
    }
    title_ = addChild(make<LocaleTextField>());
    title_->setDefaultTextFormat(TextHelper::setFormat(20, Klocalefont::BOLD, Colors::Cream));
    title_->setAutoSize(TextField::AutoSize::Left);
    title_->setMouseEnabled(false);
    title_->setPosition(kTitleX, kTitleY);
    title_->setText(title);
}

void NpcDialogBig::buildBubble(const FString& text) {
    switch (format_) {
        case kFormatDefault:
            chatbubble_ = make<NpcChatBubble>(text);
            chatbubble_->setPosition(-50, -20);
            break;
        case kFormatLargeChat:
            chatbubble_ = make<NpcChatBubble>(text, 320, 120, true);
            chatbubble_->setPosition(-100, 20);
            break;
        case kFormatBlackoutBC:
            chatbubble_ = make<NpcChatBubble>(text, 350, 120, true);
            chatbubble_->setPosition((portrait_ ? portraitAt_.x : 0) - 350 + 30, 50);
    }
}

void NpcDialogBig::setNpcText(const FString& text) { chatbubble_->setText(text); }

void NpcDialogBig::loadPortrait() {
    auto own = npcPortraits().find(npc_);
    portraitAt_ = own == npcPortraits().end() ? kPortrait : own->second;
    if (format_ == kFormatBlackoutBC) portraitAt_.x += kBlackoutShift;
    portrait_ = make<Sprite>();
    loader_ = make<ImageLoadHelper>(
        std::vector{Interface::imagePathOffset() + "i/quests/" + std::to_string(npc_) + ".svg"},
        ImageLoadHelper::Loaded(this, &NpcDialogBig::onPortrait));
    loader_->load();
}

void NpcDialogBig::onPortrait(ImageLoadHelper& loader, int index) {
    Ref<DisplayObject> picture = portrait_->addChild(loader.getContent(index));
    if (npcPortraits().contains(npc_)) return;
    picture->setPosition(std::min(-picture->width() / 2, kPortraitRight - picture->width() - kPortrait.x),
                         std::min(0.0, stage2d()->height() - picture->height() - kPortrait.y));
}

void NpcDialogBig::setPosition(Point start, bool isFullScreen) {
    start_ = start;
    end_ = SpriteStage2d::mapCoordToLocal(parent(), {SpriteStage2d::designWidth / 2, SpriteStage2d::designHeight});
    if (isFullScreen) {
        end_ = {end_.x * (1 - scale_), end_.y * (1 - scale_)};
    } else {
        end_ = {end_.x - scale_ * width_ / 2, end_.y - scale_ * (SpriteStage2d::designHeight + height_) / 2};
    }
    onStep(0);
    Tweener::mk(nullptr, this, kOpening)
        ->tweenFromTo("open", 0, 1)
        ->setFunctionSetValue([this](const std::string&, double part) { onStep(part); })
        ->setComplete({this, &NpcDialogBig::onOpened})
        ->start();
}

void NpcDialogBig::onStep(double part) {
    setScale(part * scale_);
    Sprite::setPosition((1 - part) * start_.x + part * end_.x, (1 - part) * start_.y + part * end_.y);
}

void NpcDialogBig::onOpened() {
    // What the pointer rested on lies below it now, and takes its words back.
    if (Stage* all = stageGlobal(); all->fingerSize() == 0) all->pointerMoved(all->pointer());
    if (!portrait_ || !parent()) return;
    portrait_->setPosition(portraitAt_.x, portraitAt_.y);
    if (bkg_) {  // nothing of him shows below the frame
        constexpr double kBeyond = 400, kFrame = 8;
        auto above = addChild(make<Sprite>());
        DrawUtils::fillRect(above->graphics(), -kBeyond, -kBeyond, width_ + 2 * kBeyond, height_ + kBeyond - kFrame, 0);
        portrait_->setMask(above);
    }
    addChild(portrait_);
    make<TweenHelper>(portrait_, "y", portraitAt_.y + 100 + height_, portraitAt_.y, kOpening)
        ->start(0, false, {this, [this] { addChild(chatbubble_); }});
}

void NpcDialogBig::close() {
    if (portrait_) portrait_->removeFromParent();
    chatbubble_->removeFromParent();
    removeFromParent();
}

}  // namespace zantalia
