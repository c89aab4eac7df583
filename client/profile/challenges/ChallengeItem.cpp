#include "client/profile/challenges/ChallengeItem.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/core/text/HelperString.h"
#include "client/core/web/SystemLink.h"
#include "client/quests/QuestEvent.h"
#include "client/quests/SpriteQuestHeads.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Palette.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/TextHelper.h"
#include "runtime/InputEvents.h"

namespace zantalia {

using namespace runtime;

static constexpr int kIcon = 50, kTextLeft = 68, kEdge = 14;
static constexpr std::uint32_t kDone = Colors::LeafDark, kLink = Colors::Violet;

static Ref<LocaleTextField> wrapped(const std::string& text, double size, const char* font, std::uint32_t color,
                                    double width, bool fHtml = false) {
    auto field = make<LocaleTextField>();
    field->setDefaultTextFormat(TextHelper::setFormat(size, font, color));
    field->setMultiline(true);
    field->setWordWrap(true);
    field->setAutoSize(TextField::AutoSize::Left);
    field->setWidth(width);
    fHtml ? field->setHtmlText(text) : field->setText(text);
    field->setMouseEnabled(fHtml);
    return field;
}

ChallengeItem::ChallengeItem(Ref<Quest> quest, int width)
    : quest_(std::move(quest)), width_(width), background_(addChild(make<Sprite>())), words_(addChild(make<Sprite>())) {
    setName(quest_->getName());
    setButtonMode(true);
    build();
    listen("click", this, [this](Event& event) {
        event.stopPropagation();
        dispatchEvent(Event(TOGGLE));
    });
}

// --- closed ---

void ChallengeItem::build() {
    addIcon();
    const double room = width_ - kTextLeft - 60;
    auto title = words_->addChild(wrapped(quest_->getTitle(), 18, Klocalefont::BOLD, Colors::Ink, room));
    title->setPosition(kTextLeft, 10);
    auto text =
        words_->addChild(wrapped(quest_->getDescription(), 13.5, Klocalefont::NORMAL, Colors::VioletDeep, room - 30));
    text->setPosition(kTextLeft, title->y() + title->height() - 2);
    collapsed_ = std::max(text->y() + text->height(), 10.0 + kIcon) + 10;
    more_ = words_->addChild(TextHelper::buildDialogText(
        LS("profile.challenge.more"), TextHelper::setFormat(12.5, Klocalefont::BOLD, kLink)));
    more_->setPosition(width_ - 20 - more_->width(), collapsed_ - more_->height() - 8);
    if (!quest_->isDone()) addCloseButton();
    drawBackground();
}

void ChallengeItem::addIcon() {
    const std::string& image = quest_->getTitleImage();
    if (image.empty()) return;
    Ref<DisplayObject> icon;
    if (ArtLibrary::has(image)) {
        icon = make<Sprite>();
        auto drawing = static_cast<Sprite&>(*icon).addChild(ArtLibrary::create(image));
        SpriteHelper::scaleToFit(*drawing, kIcon, kIcon, true);
        SpriteHelper::centerUsingImageBounds(*drawing, kIcon / 2, kIcon / 2);
    } else {
        icon = make<SpriteLoader>(kIcon, kIcon, Interface::imagePathOffset() + image);
    }
    icon->setTouchable(false);
    words_->addChild(icon)->setPosition(10, 10);
}

void ChallengeItem::addCloseButton() {
    auto close = words_->addChild(
        make<SpriteButton>(Kbutton::CloseX(), Btncontrol::Function(this, &ChallengeItem::askToDelete)));
    close->setName("dropChallenge");
    close->listen("click", this, [](Event& event) { event.stopPropagation(); });
    close->setScale(24 / close->height());
    close->setPosition(width_ - close->width() - kEdge, kEdge);
}

// --- open ---

void ChallengeItem::showDropDown(bool fShowButton) {
    hideDropDown();
    double bottom = collapsed_;
    dropDown_ = addChild(make<Sprite>());
    dropDown_->addChild(makeSteps(bottom));
    if (fShowButton && !quest_->isDone()) addActivateButton(bottom);
    more_->setVisible(false);
    height_ = bottom + 10;
    drawBackground();
}

void ChallengeItem::hideDropDown() {
    if (!dropDown_) return;
    std::exchange(dropDown_, nullptr)->removeFromParent();
    more_->setVisible(true);
    drawBackground();
}

void ChallengeItem::update(bool fShowButton) {
    if (dropDown_) showDropDown(fShowButton);
}

Ref<DisplayObject> ChallengeItem::makeSteps(double& bottom) {
    auto steps = make<Sprite>();
    bottom += 8;
    int number = 0;
    for (const Ref<QuestLeg>& leg : quest_->getLegs()) {
        auto step = steps->addChild(makeStep(*leg, ++number));
        step->setPosition(kTextLeft - 22, bottom);
        bottom += step->height() + 4;
    }
    return steps;
}

Ref<DisplayObject> ChallengeItem::makeStep(const QuestLeg& leg, int number) {
    auto row = make<Sprite>();
    auto text = wrapped(markupOf(leg, number), 14, Klocalefont::NORMAL, leg.isDone() ? kDone : Colors::Ink,
                        width_ - kTextLeft - 60, true);
    text->listen("link", this, [](TextEvent& event) { SystemLink::navigateTo(event.text()); });
    text->listen("click", this, [text = text.get()](Event& event) {
        if (text->isLinkAt({text->mouseX(), text->mouseY()})) event.stopPropagation();
    });
    row->addChild(text)->setPosition(22, 0);
    if (!leg.isDone()) return row;
    auto mark = row->addChild(ArtLibrary::create("Yellow_Checkmark"));
    mark->setPosition(2, 4);
    return row;
}

// On the way to the reward, the name of who has it is a link that leads there.
std::string ChallengeItem::markupOf(const QuestLeg& leg, int number) const {
    const std::string words = leg.getDescription(), name = quest_->getRewarderName();
    const std::string before = std::to_string(number) + ".  ";
    std::size_t at = leg.isReward() && !leg.isDone() && leg.hasHint() && !name.empty() ? words.find(name) : words.npos;
    if (at == words.npos) return before + HelperString::escapeHtml(words);
    std::size_t length = name.size();
    constexpr int kBot = 96011;  // is also called by longer names
    if (quest_->getRewarder() == kBot) {
        for (const char* more : {"bot", " Bot"}) {
            if (words.compare(at + name.size(), std::strlen(more), more) == 0) length = name.size() + std::strlen(more);
        }
    }
    const auto plain = [&](std::size_t from, std::size_t count) {
        return HelperString::escapeHtml(words.substr(from, count));
    };
    return before + plain(0, at) +
           "<font color=\"#6C52AE\"><u><a href=\"event:npc?userid=" + std::to_string(quest_->getRewarder()) + "\">" +
           plain(at, length) + "</a></u></font>" + plain(at + length, words.npos);
}

void ChallengeItem::addActivateButton(double& bottom) {
    if (!activate_) {
        activate_ = make<SpriteButtonText>(
            Kbutton::Standard(), LS("profile.challenge.makeactive"), Btncontrol::Function(this, [this] {
                activate_->removeFromParent();
                dispatchEvent(QuestEvent(QuestEvent::ACTIVATE, 0, quest_->getID()));
            }));
        activate_->listen("click", this, [](Event& event) { event.stopPropagation(); });
    }
    dropDown_->addChild(activate_);
    activate_->setPosition(width_ - activate_->width() - 24, bottom + 2);
    bottom += activate_->height() + 2;
}

void ChallengeItem::drawBackground() {
    Graphics& g = background_->graphics();
    g.clear();
    if (!dropDown_) {
        height_ = collapsed_;
        DrawUtils::fillRect(g, 0, 0, width_, height_, Colors::Paper);
        DrawUtils::fillRect(g, 0, height_ - 1, width_, 1, Colors::PaperEdge);
        return;
    }
    DrawUtils::fillRect(g, 0, 0, width_, collapsed_, Colors::LilacLight);
    DrawUtils::fillRect(g, 0, collapsed_, width_, height_ - collapsed_, Colors::PaperShade);
    DrawUtils::fillRect(g, 0, collapsed_, width_, 1, Colors::PaperEdge);
    g.lineStyle(3, Palette::here(Colors::Violet), 1, Stroke::ButtCap, Stroke::MiterJoin);
    g.drawRect(1.5, 1.5, width_ - 3, height_ - 3);
    g.noLine();
}

void ChallengeItem::askToDelete() {
    SpriteQuestHeads::askToDrop(
        *quest_, *this, {this, [this] { dispatchEvent(QuestEvent(QuestEvent::DELETE_, 0, quest_->getID())); }});
}

}  // namespace zantalia
