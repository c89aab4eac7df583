#include "client/account/center/SpritePromotions.h"

#include "client/account/center/SpriteSocialFeatures.h"
#include "client/account/center/panels.h"
#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/boot/LaunchParameters.h"
#include "client/core/web/URLHelper.h"
#include "client/model/Props.h"
#include "client/ui/Colors.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteHelpText.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/TextHelper.h"
#include "runtime/Clipboard.h"

namespace zantalia {

using namespace runtime;

namespace {

constexpr int kPromoWidth = 448;

// They may reach the web server at another address than this program.
std::string forOthers(std::string address) {
    const std::string ours = Interface::hostPathOffset();
    const auto theirs = LaunchParameters::current()->text("others");
    if (theirs && address.starts_with(ours)) address.replace(0, ours.size(), *theirs);
    return address;
}

std::string trackingLink(const char* source, const Player& player) {
    return forOthers(Interface::getHostPathOffset() + "tracking?source=" + source +
                     "&user_id=" + std::to_string(player.getUserID()));
}

TextFormat quietText() { return TextHelper::setFormat(13, Klocalefont::NORMAL, Colors::Violet); }

// A text to select and copy, all of it in sight.
Ref<Sprite> copyBox(const std::string& text, double width, double leastHeight) {
    auto box = make<Sprite>();
    auto frame = box->addChild(ArtLibrary::create("GrayTextBox"));
    auto field = make<TextField>();
    field->setDefaultTextFormat(TextHelper::setFormat(13, Klocalefont::NORMAL, Colors::Ink));
    field->setSelectable(true);
    field->setMultiline(true);
    field->setWordWrap(true);
    field->setWidth(width - 16);
    field->setText(text);
    field->setHeight(std::max(leastHeight - 10, field->textHeight() + 6));
    frame->setWidth(width);
    frame->setHeight(field->height() + 10);
    field->setName("toCopy");
    box->addChild(field)->setPosition(8, 6);
    return box;
}

void showToCopy(const char* title, const Ref<DisplayObject>& content, const std::string& text) {
    const auto copy =
        make<Dlb>(LS("account.copy.button"), Dlb::Function(content, [text] { Clipboard::setText(text); }));
    make<DialogMessageBox>(LS(title), DialogRows{DialogRows::Row(content)},
                           DialogBase2::Dlbs{copy, make<Dlb>(LS("profile.button.cancel"))}, kPromoWidth)
        ->showModal();
}

void addOffer(Sprite& block, const char* button, const char* words, int dxWords, Btncontrol::Function open) {
    constexpr int kButton = 116;
    auto opener =
        block.addChild(make<SpriteButtonText>(Kbutton::SmallLowerCase(), LS(button), std::move(open), kButton));
    block.addChild(TextHelper::buildWrappedText(quietText(), LS(words), dxWords))->setY(opener->height() + 4);
}

}  // namespace

SpriteReferralCode::SpriteReferralCode(const Player& player) {
    const std::string link = trackingLink("ref_link", player);
    addOffer(*this, "account.refc", "account.send", 300, Btncontrol::Function(this, [link] {
        showToCopy("account.referralcode", copyBox(link, kPromoWidth - 40, 44), link);
    }));
}

std::string SpriteAssociatesWidget::snippet(const std::string& link, const std::string& picture) {
    return "<a href=\"" + link + "\"><img src=\"" + picture + "\"/></a>";
}

SpriteAssociatesWidget::SpriteAssociatesWidget(Player& player) {
    constexpr double kPictureWidth = 130, kPictureHeight = 180, kGap = 12;
    std::string picture = player.getImageUrl();
    if (const std::size_t head = picture.find("head"); head != picture.npos) picture.replace(head, 4, "promo");
    auto content = make<Sprite>();
    content->addChild(make<SpriteLoader>(int(kPictureWidth), int(kPictureHeight), picture));
    const std::string code = snippet(trackingLink("assoc_widget", player), forOthers(picture));
    auto box = content->addChild(copyBox(code, kPromoWidth - 40 - kPictureWidth - kGap, 180));
    box->setPosition(kPictureWidth + kGap, 0);
    auto label = content->addChild(SpriteHelpText::spriteLabelWithHelp(
        LS("account.post"), LS("account.copy"), quietText(), 220, 20, false, false, 6, -2, 300));
    label->setPosition(box->x(), box->height() + 8);
    addOffer(*this, "account.blogscript", "account.addthis", 315,
             Btncontrol::Function(this, [content, code] { showToCopy("account.blogscript", content, code); }));
}

SpriteProfilePic::SpriteProfilePic(Player& player) {
    constexpr int kPicture = 90;
    const std::string url = player.getImageUrl();
    picture_ = make<SpriteLoader>(
        kPicture, kPicture, url, SpriteLoader::Options{.onLoaded = {this, [this, url](SADLoader&) { build(url); }}});
}

void SpriteProfilePic::build(const std::string& url) {
    constexpr double kBetween = 14;
    auto title = addChild(
        TextHelper::buildDialogText(LS("account.avatar"), TextHelper::setFormat(15, Klocalefont::BOLD, Colors::Ink)));
    addChild(picture_)->setPosition(0, title->height() + 6);
    auto words = addChild(TextHelper::buildWrappedText(quietText(), LS("account.downl"), 210));
    words->setPosition(picture_->x() + picture_->width() + kBetween, picture_->y());
    auto button = addChild(make<SpriteButtonText>(
        Kbutton::SmallLowerCase(), LS("account.dow"),
        Btncontrol::Function(
            this, [url] { URLHelper::openWindow(Interface::getHostPathOffset() + "download.jsp?url=" + url); }),
        98));
    button->setPosition(words->x(), words->y() + words->height() + 6);
}

SpritePromotions::SpritePromotions(const Ref<SMessengerAccountCenter>& messenger) {
    messenger->sendRequestCharacterDetails(Interface::userID(), {this, &SpritePromotions::onDetails});
}

void SpritePromotions::onDetails(ParamsReceivedCharacterDetails* details) {
    if (!details) return;
    constexpr double kLeft = 18, kMiddle = 350;
    Player& player = *details->player;
    double y = 14;
    const auto stack = [&](const Ref<DisplayObject>& block, double gap) {
        addChild(block)->setPosition(kLeft, y);
        y += block->height() + gap;
    };
    stack(TextHelper::buildDialogText(
              LS("account.waystoinvite"), TextHelper::setFormat(16, Klocalefont::BOLD, Colors::Ink)),
          12);
    const bool fSeen = !Props::Social::isAlone();  // else other pages don't find his picture
    stack(make<SpriteReferralCode>(player), fSeen ? 8 : 16);
    if (fSeen) stack(make<SpriteAssociatesWidget>(player), 16);
    stack(make<SpriteProfilePic>(player), 0);
    auto bench = addChild(ArtLibrary::create("Friends_Empty"));  // with a free seat
    bench->setScale(0.66);
    bench->setPosition(kMiddle + kLeft, Acpanel::kHeight - bench->height() - 16);
    if (!Props::Social::fFacebookCompatible()) return;
    DrawUtils::fillRect(graphics(), kMiddle, 16, 1.5, Acpanel::kHeight - 32, Colors::LilacLight);
    addChild(make<SpriteSocialFeatures>())->setPosition(kMiddle + kLeft, 14);
}

AcpanelCustomSharing::AcpanelCustomSharing(const Ref<SMessengerAccountCenter>& messenger)
    : Acpanel(LS("account.share")) {
    DrawUtils::fillRoundRect(graphics(), 0, 0, kWidth + 30, kHeight, Colors::Paper, 8);
    addChild(make<SpritePromotions>(messenger));
}

}  // namespace zantalia
