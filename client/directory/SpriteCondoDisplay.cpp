/*
 * Draws the details of one directory entry around the front picture: rank and title above it, and
 * below it a clickable box with portrait, byline, description and votes. The constructor builds
 * the fields and the listeners once; setData then fills them and may be called again for another
 * entry. Whatever depends on the width or height of a text is placed in setData, after that text
 * is set. A click on the box reports the index that setData stored last, or 0 before the first
 * call.
 */
#include "client/directory/SpriteCondoDisplay.h"

#include "client/directory/CoverFlowPages.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

// Around the picture, which covers x 408 to 738 and y 199 to 364.
static constexpr double kMiddle = 573, kWidth = 330, kBoxY = 380, kBoxHeight = 112, kTextX = 66;
// Larger words need more room.
static double boxWidth() { return TextHelper::isOnPhone() ? 540 : kWidth; }

SpriteCondoDisplay::SpriteCondoDisplay()
    : rank_(addChild(make<Sprite>())), box_(addChild(make<Sprite>())), head_(box_->addChild(make<Sprite>())) {
    const auto text = [](Container& parent, double size, bool fBold, std::uint32_t color, double x, double y) {
        auto field = TextHelper::addDialogText(
            parent, FString::Empty, x, y,
            TextHelper::setFormat(size, fBold ? Klocalefont::BOLD : Klocalefont::NORMAL, color));
        field->setTouchable(false);
        return field;
    };
    DrawUtils::fillCircle(rank_->graphics(), 0, 0, 17, Colors::Gold);
    tfRank_ = text(*rank_, 16, true, Colors::Ink, 0, 0);
    tfTitle_ = text(*this, 22, true, Colors::Cream, 0, 0);

    box_->setName("about");
    box_->setPosition(kMiddle - boxWidth() / 2, kBoxY);
    box_->setButtonMode(true);
    box_->setMouseChildren(false);
    box_->listen("click", this, [this] { dispatchEvent(CoverFlowEvent(CoverFlowEvent::ITEM_CLICK, dpIndex_, false)); });
    box_->listen("rollOver", this, [this] { drawBox(1); });
    box_->listen("rollOut", this, [this] { drawBox(); });
    tfByline_ = text(*box_, 14, true, Colors::GoldLight, kTextX, 8);
    tfDescription_ = text(*box_, 12, false, Colors::White, kTextX, 28);
    tfDescription_->setWidth(boxWidth() - kTextX - 10);
    tfDescription_->setMultiline(true);
    tfDescription_->setWordWrap(true);

    tfAverage_ = text(*box_, 11, false, Colors::Lilac, kTextX, 86);
    tfAverage_->setText(LS("listbrowser.ztaverage"));
    rater_ = box_->addChild(make<CondoRater>(FString::Empty, false));
    // The label's width counts here, so its text has to be set before the rater is placed.
    rater_->setPosition(kTextX + tfAverage_->width() + 6, 87);
    tfVotes_ = text(*box_, 11, false, Colors::Lilac, 0, 88);
}

void SpriteCondoDisplay::setData(const DirectoryEntry& entry) {
    constexpr int kHundredths = 100;
    const bool fCondo = entry.type == "condo";
    dpIndex_ = entry.dpIndex;
    tfRank_->setText(std::to_string(entry.dpIndex + 1));
    // Centres the number on the circle, whose middle is the origin of rank_; a longer number moves
    // the field further left.
    tfRank_->setPosition(-tfRank_->width() / 2, -tfRank_->height() / 2);
    tfTitle_->setText(LS(fCondo ? "directory.usercondo" : "shell.place.clubhouse", entry.name));
    // Undoes the scale an earlier, longer title may have left, so the fit starts from full size.
    tfTitle_->setScale(1);
    TextHelper::scaleToSize(*tfTitle_, kWidth - 44);
    // The 44 are 17 from the circle's left edge to its middle and 27 from there to the title. A
    // title 200 wide makes 244: the circle spans 451 to 485, the title 495 to 695, and both
    // together are centred on 573.
    const double width = tfTitle_->width() + 44;
    rank_->setPosition(kMiddle - width / 2 + 17, 172);
    tfTitle_->setPosition(rank_->x() + 27, 172 - tfTitle_->height() / 2);

    tfByline_->setText(fCondo ? FString(LS("directory.byuser", entry.name)) : FString(entry.name));
    std::string words = entry.description;
    // Breaks become spaces one for one, so lines end where the word wrap puts them.
    for (char& c : words) {
        if (c == '\r' || c == '\n') c = ' ';
    }
    tfDescription_->setText(words);
    for (DisplayObject* one : {static_cast<DisplayObject*>(tfAverage_.get()), static_cast<DisplayObject*>(rater_.get()),
                               static_cast<DisplayObject*>(tfVotes_.get())}) {
        one->setVisible(fCondo);
    }
    // Ratings arrive in hundredths: 450 is shown as 4.5, and anything below 100 as 0.
    rater_->setRating(entry.rating < kHundredths ? 0 : double(entry.rating) / kHundredths);
    tfVotes_->setText(LS("directory.votes", entry.count));
    tfVotes_->setX(boxWidth() - tfVotes_->width() - 10);
    showHead(entry.headImageUrl);
    drawBox();
}

void SpriteCondoDisplay::drawBox(double alpha) {
    constexpr double kBelow = 6;
    // With the description at y 28, the box keeps its 112 until the text is taller than 78, then
    // grows with it. This has to run after the description is set.
    const double height = std::max(kBoxHeight, tfDescription_->y() + tfDescription_->height() + kBelow);
    box_->graphics().clear();
    DrawUtils::fillRoundRect(box_->graphics(), 0, 0, boxWidth(), height, Colors::PlumDeep, 10, alpha);
}

void SpriteCondoDisplay::showHead(const std::string& url) {
    head_->removeChildren();
    head_->setPosition(6, 8);
    head_->addChild(make<SpriteLoader>(54, 70, url));
}

}  // namespace zantalia
