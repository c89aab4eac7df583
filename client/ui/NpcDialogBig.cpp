#include "client/ui/NpcDialogBig.h"

#include "client/assets/ArtLibrary.h"
#include "client/assets/ImageLoadHelper.h"
#include "client/boot/Interface.h"
#include "client/core/helpers/HelperString.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/helpers/stageGlobal.h"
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
    : m_text(make<LocaleTextField>(width - 40)), m_width(width), m_minHeight(height), m_isSpeakerRight(isSpeakerRight) {
    FilterHelper::setFiltersFor(this, {Filter::dropShadow(4, 45, 0, 0.5)});
    setMouseChildren(false);
    m_text->setDefaultTextFormat(TextHelper::setFormat(16, "FFF_LT55", 0));
    m_text->setMultiline(true);
    m_text->setWordWrap(true);
    m_text->setPosition(kBubbleMargin, kBubbleMargin);
    addChild(m_text);
    setText(text);
}

void NpcChatBubble::setText(const FString& text) {
    m_text->setText(text.isLocalized() ? text : FString(HelperString::replaceAll(text.toString(), "\\n", "\n")));
    m_text->setSize(m_width - 2 * kBubbleMargin, 10);
    const double height = std::max<double>(m_minHeight, m_text->textHeight() + 33);
    m_text->setSize(m_width - 2 * kBubbleMargin, height);
    drawBubble(height);
    m_text->setY(height / 2 - m_text->textHeight() / 2 - 2);
    setVisible(text.length() > 0);
}

void NpcChatBubble::drawBubble(double height) {
    Graphics& g = graphics();
    g.clear();
    g.beginFill(Colors::Paper);
    g.drawRoundRect(0, 0, m_width, height, 15, 15);
    g.endFill();
    g.beginFill(Colors::Paper);
    const std::array<Point, 3> tail =
        m_isSpeakerRight ? std::array<Point, 3>{{{double(m_width), 60}, {m_width + 32.0, 110}, {double(m_width), 105}}}
                         : std::array<Point, 3>{{{145, height}, {200, height + 30}, {185, height}}};
    g.moveTo(tail[0].x, tail[0].y);
    g.lineTo(tail[1].x, tail[1].y);
    g.lineTo(tail[2].x, tail[2].y);
    g.endFill();
}

void NpcChatBubble::flip() {
    setScaleX(-scaleX());
    m_text->setX(scaleX() < 0 ? kBubbleMargin + m_text->width() : kBubbleMargin);
    m_text->setScaleX(-m_text->scaleX());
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
    : m_npc(npcUserID), m_width(width ? width : kWidth), m_height(height ? height : kHeight), m_format(format) {
    if (format != kFormatBlackoutBC) buildFrame(title, closeX);
    if (m_npc) loadPortrait();
    buildBubble(npcText);
    setScale(0);
}

NpcDialogBig::~NpcDialogBig() = default;

void NpcDialogBig::buildFrame(const FString& title, bool closeX) {
    m_bkg = addChild(ArtLibrary::create("Dialog_ChallengeMenu"));
    m_bkg->setWidth(m_width);
    m_bkg->setHeight(m_height);
    if (closeX) {
        listen("escape", this, &NpcDialogBig::onClickClose);
        auto button = make<SpriteButton>(Kbutton::CloseX(), Btncontrol::Function(this, [this] { onClickClose(); }));
        button->setPosition(m_width - button->width() * 5 / 6, -button->height() / 6);
        addChild(button);
    }
    m_title = addChild(make<LocaleTextField>());
    m_title->setDefaultTextFormat(TextHelper::setFormat(20, "FFF_LT65Bold", Colors::Cream));
    m_title->setAutoSize(TextField::AutoSize::Left);
    m_title->setMouseEnabled(false);
    m_title->setPosition(kTitleX, kTitleY);
    m_title->setText(title);
}

void NpcDialogBig::buildBubble(const FString& text) {
    switch (m_format) {
        case kFormatDefault:
            m_chatbubble = make<NpcChatBubble>(text);
            m_chatbubble->setPosition(-50, -20);
            break;
        case kFormatLargeChat:
            m_chatbubble = make<NpcChatBubble>(text, 320, 120, true);
            m_chatbubble->setPosition(-100, 20);
            break;
        case kFormatBlackoutBC:
            m_chatbubble = make<NpcChatBubble>(text, 350, 120, true);
            m_chatbubble->setPosition((m_portrait ? m_portraitAt.x : 0) - 350 + 30, 50);
    }
}

void NpcDialogBig::setNpcText(const FString& text) { m_chatbubble->setText(text); }

void NpcDialogBig::loadPortrait() {
    auto own = npcPortraits().find(m_npc);
    m_portraitAt = own == npcPortraits().end() ? kPortrait : own->second;
    if (m_format == kFormatBlackoutBC) m_portraitAt.x += kBlackoutShift;
    m_portrait = make<Sprite>();
    m_loader = make<ImageLoadHelper>(
        std::vector{Interface::imagePathOffset() + "i/quests/" + std::to_string(m_npc) + ".svg"},
        ImageLoadHelper::Loaded(this, &NpcDialogBig::onPortrait));
    m_loader->load();
}

void NpcDialogBig::onPortrait(ImageLoadHelper& loader, int index) {
    Ref<DisplayObject> picture = m_portrait->addChild(loader.getContent(index));
    if (npcPortraits().contains(m_npc)) return;
    picture->setPosition(std::min(-picture->width() / 2, kPortraitRight - picture->width() - kPortrait.x),
                         std::min(0.0, stage2d()->height() - picture->height() - kPortrait.y));
}

void NpcDialogBig::setPosition(Point start, bool isFullScreen) {
    m_start = start;
    m_end = SpriteStage2d::mapCoordToLocal(parent(), {SpriteStage2d::designWidth / 2, SpriteStage2d::designHeight});
    if (isFullScreen) {
        m_end = {m_end.x * (1 - m_scale), m_end.y * (1 - m_scale)};
    } else {
        m_end = {m_end.x - m_scale * m_width / 2, m_end.y - m_scale * (SpriteStage2d::designHeight + m_height) / 2};
    }
    onStep(0);
    Tweener::mk(nullptr, this, kOpening)
        ->tweenFromTo("open", 0, 1)
        ->setFunctionSetValue([this](const std::string&, double part) { onStep(part); })
        ->setComplete({this, &NpcDialogBig::onOpened})
        ->start();
}

void NpcDialogBig::onStep(double part) {
    setScale(part * m_scale);
    Sprite::setPosition((1 - part) * m_start.x + part * m_end.x, (1 - part) * m_start.y + part * m_end.y);
}

void NpcDialogBig::onOpened() {
    // What the pointer rested on lies below it now, and takes its words back.
    if (Stage* all = stageGlobal(); all->fingerSize() == 0) all->pointerMoved(all->pointer());
    if (!m_portrait || !parent()) return;
    m_portrait->setPosition(m_portraitAt.x, m_portraitAt.y);
    if (m_bkg) {  // nothing of him shows below the frame
        constexpr double kBeyond = 400, kFrame = 8;
        auto above = addChild(make<Sprite>());
        DrawUtils::fillRect(
            above->graphics(), -kBeyond, -kBeyond, m_width + 2 * kBeyond, m_height + kBeyond - kFrame, 0);
        m_portrait->setMask(above);
    }
    addChild(m_portrait);
    make<TweenHelper>(m_portrait, "y", m_portraitAt.y + 100 + m_height, m_portraitAt.y, kOpening)
        ->start(0, false, {this, [this] { addChild(m_chatbubble); }});
}

void NpcDialogBig::close() {
    if (m_portrait) m_portrait->removeFromParent();
    m_chatbubble->removeFromParent();
    removeFromParent();
}

}  // namespace zantalia
