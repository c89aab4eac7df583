/*
 * Draws the options in the wizard's panels: a background that shows the state, a content sprite
 * with the text and icons, and details that may hang below. The subclasses fill the content in
 * their constructors, for a kind, a way to pay or a product, and then call centreContent(), which
 * measures what is there. Later changes of state go through change(), which calls the virtual
 * paint() when a flag has a new value; the product adds the look of its price there.
 */
#include "client/payment/wizard/SpriteOption.h"

#include "client/assets/SADLoader.h"
#include "client/boot/Interface.h"
#include "client/boot/Version.h"
#include "client/core/text/StringUtils.h"
#include "client/payment/ProductOfferData.h"
#include "client/payment/wizard/PaymentIcons.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "runtime/Meant.h"

namespace zantalia {

using namespace runtime;

SpriteOption::SpriteOption(int height, bool fEnabled, bool fSelected)
    : dyHeight_(height), fEnabled_(fEnabled), fSelected_(fSelected), content_(addChild(make<Sprite>())) {
    setMouseChildren(false);  // the drawing below the pointer is another one as soon as it is there
    const auto hover = [this](bool fHover) {
        return Callback<void()>(this, [this, fHover] { change(fHover_, fHover); });
    };
    listen("rollOver", this, [hover] { hover(true)(); });
    listen("rollOut", this, [hover] { hover(false)(); });
    // During this constructor a virtual call would end here anyway, as the subclass doesn't exist
    // yet. SpriteOptionProd therefore paints once more when its price is there.
    SpriteOption::paint();
}

// Takes the flag itself by reference. The same value again does nothing, which spares building the
// same background anew.
void SpriteOption::change(bool& flag, bool value) {
    if (flag == value) return;
    flag = value;
    paint();
}

void SpriteOption::paint() {
    const bool fFree = fEnabled_ && !fSelected_;
    const char* look =
        fSelected_         ? "MC_Payment_Item_Selected"
        : fHover_ && fFree ? "MC_Payment_Item_MouseOver"
        : !fActive_        ? "MC_Payment_Item_Disabled"
        : fEnabled_        ? "MC_Payment_Item_Default"
                           : "MC_Payment_Item_NotClickable";
    if (background_) background_->removeFromParent();
    background_ = ArtLibrary::create(look);
    background_->setHeight(dyHeight_);
    // Index 0 puts the new background beneath the content, which was added before it.
    addChildAt(background_, 0);
    content_->setAlpha(fEnabled_ ? 1 : 0.35);
    setMeant(*content_, Meant::Pale, !fEnabled_);
    // A selected option offers no hand cursor, as it has nothing more to choose.
    setButtonMode(fFree);
}

// The height a list has to leave for this option; dyHeight_ alone covers only the background.
double SpriteOption::dyHeightTotal() const { return dyHeight_ + (details_ ? details_->height() : 0); }

// Takes the old details away first, and null just removes them. The new ones begin where the
// background ends and are centred by their width, so they need their final size before they are
// handed over.
void SpriteOption::setDetails(const Ref<DisplayObject>& details) {
    if (details_) details_->removeFromParent();
    details_ = details;
    if (!details_) return;
    details_->setPosition((dxWidth - details_->width()) / 2, dyHeight_);
    addChild(details_);
}

void SpriteOption::centreContent(bool fHorizontally) {
    constexpr int kMargin = 12;
    // Measured in the content's own coordinates, where drawings may begin left of or above 0. In
    // an option 40 high, a box from -10 to 10 gives (40 - 20) / 2 + 10 = 20 and so lies from 10 to
    // 30. Content added later needs another call.
    const Rect box = content_->bounds(content_.get());
    content_->setPosition(
        (fHorizontally ? (dxWidth - box.width) / 2 : kMargin) - box.x, (dyHeight_ - box.height) / 2 - box.y);
}

// One after the other, their middles on a line. Some drawings begin at their own middle.
static void addRow(Sprite& row, const Ref<DisplayObject>& icon, const Ref<DisplayObject>& label, double dxIcon = 0) {
    constexpr double kGap = 8;
    row.addChild(icon);
    row.addChild(label);
    // The icon is still at 0, 0 here, so the box tells how far the drawing lies from its own
    // origin.
    const Rect box = icon->bounds(&row);
    // dxIcon is the least width of the icon's column. In a column of 38 an icon 20 wide starts at
    // 9 and the label at 46; a wider icon pushes the label on.
    dxIcon = std::max(dxIcon, box.width);
    icon->setPosition((dxIcon - box.width) / 2 - box.x, -box.height / 2 - box.y);
    label->setPosition(dxIcon + kGap, -label->height() / 2);
}

// --- kinds ---

SpriteOptionKprod::SpriteOptionKprod(int height, int kprod) : SpriteOption(height), kprod(kprod) {
    constexpr int kIconWidth = 38, kIconHeight = 25;
    setName("kind." + std::to_string(kprod));
    // The kind is the index, so the rows must stay in the order of the Kprod values.
    static constexpr std::pair<const char*, const char*> kLooks[] = {
        {"paymentchoice2.kprod_resident", "Icon_ResidentTriangle"},
        {"paymentchoice2.kprod_gems", "Gem"},
        {"paymentchoice2.kprod_platinum", "Icon_ZorStar"}};
    // A kind without a row here stays an option with a background and nothing on it.
    if (kprod < 0 || kprod >= int(std::size(kLooks))) return;
    const Ref<DisplayObject> icon = ArtLibrary::create(kLooks[kprod].second);
    // The smaller ratio fits both sides and keeps the shape: an icon of 76 by 25 gets 0.5, not 1.
    // It is scaled before addRow() measures it.
    icon->setScale(std::min(kIconWidth / icon->width(), kIconHeight / icon->height()));
    // The fixed column makes the labels of all kinds start at the same place, however narrow an
    // icon is.
    addRow(content(), icon, TextHelper::buildDialogText(LS(kLooks[kprod].first), Styles::textformatPayment_Kprod),
           kIconWidth);
    centreContent();
}

// --- ways to pay ---

SpriteOptionKpayid::SpriteOptionKpayid(int height, int kpayid, const std::string& payid, bool fEnabled)
    : SpriteOption(height, fEnabled), kpayid(kpayid), payid(payid) {
    constexpr double kIconScale = 0.25;
    setName("way." + std::to_string(kpayid));
    const Ref<DisplayObject> icon = PaymentIcons::createIcon(kpayid);
    icon->setScale(kIconScale);
    addRow(content(), icon, TextHelper::buildDialogText(payid, Styles::textformatPayment_Kpayid));
    centreContent(true);
}

// --- products ---

SpriteOptionProd::SpriteOptionProd(int height, const Ref<Prod>& prod, const ProductOfferData* offer)
    : SpriteOption(height), prod(prod) {
    setName("product." + std::to_string(prod->idprod));
    // The first line, and the one paint() changes later, so it is kept.
    price_ = addLine(prod->price, Styles::textformatPayment_PriceInactive);
    if (offer) {
        showOffer(*offer);
    } else {
        for (const std::string& text : {prod->description, prod->secondaryDescription}) {
            if (!text.empty()) addLine(text, Styles::textformatPayment_Description);
        }
    }
    centreContent();
    // Gives the price the look of the present state, which the base constructor couldn't do.
    paint();
    // The badge is a child of the option and not of the content, so it doesn't shift what was
    // centred.
    loadBadge();
}

// Below what is there.
Ref<LocaleTextField> SpriteOptionProd::addLine(const std::string& text, const TextFormat& format) {
    // Taken before the new line is added, or its own height would count as well.
    const double y = content().numChildren() ? content().height() : 0;
    auto line = content().addChild(TextHelper::buildDialogText(text, format));
    // 24 is the margin of centreContent() on both sides, 12 each.
    TextHelper::scaleToSize(*line, dxWidth - 24);
    line->setY(y);
    return line;
}

// What one would get otherwise is struck through.
void SpriteOptionProd::showOffer(const ProductOfferData& offer) {
    constexpr double kGap = 10, kInset = 2;
    constexpr int kLineWidth = 3;
    // Gems go without the description, as the numbers below say it; other kinds show it if they
    // have a second one, too.
    if (prod->kprod != Kprod::Gems && !prod->secondaryDescription.empty()) {
        addLine(prod->description, Styles::textformatPayment_Description);
    }
    auto old = addLine(StringUtils::formatInteger(prod->gemsNow), Styles::textformatPayment_Description);
    setMeant(*old, Meant::Loose);  // the line goes through it
    // Drawn in a sprite of its own within the content, so the coordinates of the old number hold
    // for it. It runs from the upper left to the lower right.
    DrawUtils::drawLine(
        content().addChild(make<Sprite>())->graphics(), old->x() + kInset, old->y() + kInset,
        old->x() + old->width() - kInset, old->y() + old->height() - kInset, Colors::Rose, 1, kLineWidth);
    if (offer.percentage <= 0 && offer.flatBonus <= 0) return;
    ProductOfferData shown = offer;
    // Changed in the copy, as the offer belongs to the caller. With 100 gems, 10 percent and a
    // flat 5 the option shows 110, not 115.
    if (shown.percentage > 0) shown.flatBonus = 0;  // here one of both counts
    auto bonus = content().addChild(TextHelper::buildDialogText(
        StringUtils::formatInteger(shown.gemsWith(prod->gemsNow)) + " " + offer.bonusDescription,
        Styles::textformatPayment_Description_Special));
    // The bonus shares the line with the old number and gets the width that this and the gap
    // leave.
    TextHelper::scaleToSize(*bonus, dxWidth - 24 - old->width() - kGap);
    bonus->setPosition(old->x() + old->width() + kGap, old->y());
}

// Few have one.
void SpriteOptionProd::loadBadge() {
    constexpr double kFromRight = 55, kScale = 0.8;
    // The version is part of the address, so a new version doesn't get a picture cached for the
    // one before.
    const std::string file = Interface::imagePathOffset() + "i/t/payment_choice/product_" +
                             std::to_string(prod->idprod) + "/bonus?v=" + Version::getVersion();
    auto badge = addChild(make<SADLoader>());
    badge->setScale(kScale);
    badge->setX(dxWidth - kFromRight);
    badge->load(file);
}

void SpriteOptionProd::paint() {
    // The base chooses the background; the price then follows with its own rule, bright if the
    // option is active, selected or under the pointer. It needs price_, which is why nothing may
    // call this override before the constructor has made that line.
    SpriteOption::paint();
    const bool fBright = fActive() || fSelected() || fHover();
    price_->setTextFormat(fBright ? Styles::textformatPayment_Price : Styles::textformatPayment_PriceInactive);
    price_->setAlpha(fBright ? 1 : 0.8);
}

}  // namespace zantalia
