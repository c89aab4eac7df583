#include "client/quests/QuestCard.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Plat.h"
#include "client/core/text/StringUtils.h"
#include "client/model/Pcache.h"
#include "client/quests/QuestReward.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/FilterHelper.h"
#include "client/ui/Palette.h"
#include "client/ui/RoundHead.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr double kCardForFingers = 1.3;
static constexpr double kCardRadius = 14, kHeadRadius = 15, kButtonHeight = 34;

QuestCard::QuestCard(double width)
    : width_(width),
      rows_(addChild(make<Sprite>())),
      paper_(addChildAt(make<Sprite>(), 0)),
      buttonRow_(addChild(make<Sprite>())) {
    setName("questcard");
    if (Plat::current().fSupportsTouchInput()) setScale(kCardForFingers);
    rows_->setPosition(kMargin, kHeader + 10);
    FilterHelper::castShadow(*this, *paper_, Filter::dropShadow(4, 90, 0, 0.45, 10, 10));
    SpriteHelper::keepTaps(*this);
}

void QuestCard::setSpeaker(int npcUserID, const FString& title) {
    if (head_) head_->removeFromParent();
    if (title_) title_->removeFromParent();
    auto head = make<RoundHead>(kHeadRadius);
    head->setRing(Colors::Gold);
    head->setPosition(kMargin + kHeadRadius, kHeader / 2);
    head_ = addChild(head);
    Pcache::ensurePlayer({npcUserID}, {head.get(), [head = head.get(), npcUserID](ParamsGetPlayerInfo*) {
                                           const Ref<Player> npc(Pcache::getPlayer(npcUserID));
                                           if (npc) head->show(RoundHead::urlOf(*npc), npc);
                                       }});
    title_ = TextHelper::buildDialogText(
        title, TextFormat{.font = Klocalefont::BOLD, .size = 16, .color = Colors::Cream}, {}, 1,
        int(width_ - 2 * kMargin - 2 * kHeadRadius - 30));
    title_->setPosition(kMargin + 2 * kHeadRadius + 8, (kHeader - title_->height()) / 2);
    title_->setMouseEnabled(false);
    addChild(title_);
}

double QuestCard::legible(double size) const { return TextHelper::legible(size * scaleX()) / scaleX(); }

Ref<LocaleTextField> QuestCard::addText(const FString& text, double size, std::uint32_t color, bool fBold) {
    auto field = make<LocaleTextField>();
    field->setDefaultTextFormat(
        {.font = fBold ? Klocalefont::BOLD : Klocalefont::NORMAL, .size = legible(size), .color = color});
    field->setMultiline(true);
    field->setWordWrap(true);
    field->setAutoSize(TextField::AutoSize::Left);
    field->setWidth(inner());
    field->setMouseEnabled(false);
    field->setText(text);
    addRow(field, 4);
    return field;
}

void QuestCard::addRow(const Ref<DisplayObject>& row, double gap) {
    row->setY(nextY_);
    rows_->addChild(row);
    nextY_ += row->height() + gap;
}

void QuestCard::addLine() {
    auto line = make<Sprite>();
    DrawUtils::fillRect(line->graphics(), 0, 0, inner(), 9, 0, 0);
    DrawUtils::fillRect(line->graphics(), 0, 4, inner(), 1, Colors::PaperEdge);
    addRow(line, 2);
}

// Whatever ends it, Escape does, too.
void QuestCard::hearEscape() {
    if (!hasEventListener("escape")) listen("escape", this, [this] { say("stop"); });
}

void QuestCard::addButton(const FString& label, const char* event) {
    if (event == std::string_view("stop")) hearEscape();
    addButton(label, Btncontrol::Function(this, [this, event] { say(event); }));
}

void QuestCard::addButton(const FString& label, Btncontrol::Function onClick) {
    buttons_.push_back({label, std::move(onClick)});
}

void QuestCard::makeButtons() {
    constexpr double kGap = 8;
    const double each = (inner() - kGap * double(buttons_.size() - 1)) / double(buttons_.size());
    for (std::size_t i = 0; i < buttons_.size(); ++i) {
        const bool fMain = i + 1 == buttons_.size();
        auto button = make<SpriteButtonText>(
            fMain ? Kbutton::BigOrange() : Kbutton::ZTStandard(), buttons_[i].label, buttons_[i].onClick, int(each),
            int(kButtonHeight));
        if (fMain || TextHelper::isOnPhone()) button->getLabelTextField()->setTextFormat({.size = 16});
        buttonRow_->addChild(button)->setX(double(i) * (each + kGap));
    }
}

void QuestCard::addCloseButton() {
    hearEscape();
    auto button = make<SpriteButton>(Kbutton::X(), Btncontrol::Function(this, [this] { say("stop"); }));
    button->setScale(0.7);
    close_ = addChild(button);
}

void QuestCard::say(const char* event) {
    const Ref<QuestCard> hold(this);
    dispatchEvent(Event(event));
}

void QuestCard::clearRows() {
    rows_->removeChildren();
    buttons_.clear();
    nextY_ = 0;
}

void QuestCard::resize() {
    height_ = rows_->y() + nextY_ + 4;
    buttonRow_->removeChildren();
    if (!buttons_.empty()) {
        makeButtons();
        buttonRow_->setPosition(kMargin, height_);
        height_ += kButtonHeight + 12;
    }
    if (close_) close_->setPosition(width_ - 34, 8);
    Graphics& g = paper_->graphics();
    g.clear();
    DrawUtils::fillRoundRect(g, 0, 2, width_, height_ + 1, Colors::PaperEdge, kCardRadius);
    DrawUtils::fillRoundRect(g, 0, 0, width_, height_, Colors::Paper, kCardRadius);
    g.beginFill(Palette::here(Colors::VioletDeep));
    DrawUtils::drawRoundRectComplex(g, 0, 0, width_, kHeader, kCardRadius, kCardRadius, 0, 0);
    g.endFill();
    DrawUtils::fillRect(g, 0, kHeader - 2.5, width_, 2.5, Colors::Gold);
}

void QuestCard::close() { removeFromParent(); }

// --- rewards ---

Ref<Sprite> makeQuestIcon(std::string_view name, double size) {
    auto box = make<Sprite>();
    DrawUtils::fillRect(box->graphics(), 0, 0, size, size, 0, 0);
    Ref<DisplayObject> icon = box->addChild(ArtLibrary::create(name));
    SpriteHelper::scaleToFit(*icon, size, size);
    SpriteHelper::centerUsingImageBounds(*icon, int(size / 2), int(size / 2));
    box->setMouseChildren(false);
    return box;
}

FString QuestRewardRow::textOf(const QuestReward& reward) {
    const std::string& category = reward.getCategory();
    const std::string count = StringUtils::formatInteger(reward.getCount());
    if (category == "m") return LS("quest.reward.coins", count);
    if (category == "w") return LS(reward.getCount() == 1 ? "quest.reward.vesk.single" : "quest.reward.vesk", count);
    if (category == "xp") return LS("quest.reward.xp", count);
    if (!reward.hasCount() || reward.getCount() == 1) return reward.getDescription();
    return LS("quest.reward.item", count, reward.getDescription());
}

QuestRewardRow::QuestRewardRow(const QuestReward& reward, double width) {
    constexpr int kIcon = 26;
    const std::string& category = reward.getCategory();
    if (!reward.getURL().empty()) {
        addChild(make<SpriteLoader>(kIcon, kIcon, reward.getURL()));
    } else {
        addChild(makeQuestIcon(
            category == "m"    ? "Toast_Coin"
            : category == "xp" ? "Quest_Hint"
                               : "Icon_VeskBubble",
            kIcon));
    }
    auto text = TextHelper::buildDialogText(
        textOf(reward), TextFormat{.font = Klocalefont::BOLD, .size = 14, .color = QuestCard::kInk}, {}, 1,
        int(width - kIcon - 8));
    text->setPosition(kIcon + 8, (kIcon - text->height()) / 2);
    addChild(text);
    setMouseChildren(false);
    DrawUtils::fillRect(graphics(), 0, 0, width, kIcon + 2, 0, 0);
}

}  // namespace zantalia
