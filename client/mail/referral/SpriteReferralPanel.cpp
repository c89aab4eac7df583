#include "client/mail/referral/SpriteReferralPanel.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Kworld.h"
#include "client/mail/referral/SpriteFindFriends.h"
#include "client/ui/Colors.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

static Ref<LocaleTextField> words(const char* key, double size, const char* font, std::uint32_t color) {
    return TextHelper::buildDialogText(LS(key), TextHelper::setFormat(size, font, color));
}

SpriteReferralPanel::SpriteReferralPanel(int dxwidth, const FString& title, SpriteFindFriends& parentFrame,
                                         const Callback<void()>& onPressBack)
    : parentFrame(parentFrame), width_(dxwidth) {
    DrawUtils::fillRoundRect(graphics(), 0, 0, width_, kHeight, Colors::Ink, 14, 0.35);
    DrawUtils::fillRoundRect(graphics(), 0, 0, width_, kHeader, Colors::Ink, 14, 0.35);
    title_ = addChild(TextHelper::buildDialogText(title, TextHelper::setFormat(18, Klocalefont::BOLD, Colors::Cream)));
    title_->setPosition(padding, padding);
    addBanner();
    if (!onPressBack) return;
    const auto back = addChild(make<SpriteButtonText>(
        Kbutton::SmallLowerCase(), LS("profile.friends.invite.btn.back"),
        Btncontrol::Function(this, [onPressBack] { onPressBack(); }), 60, 28));
    back->setName("backToInvite");
    back->setPosition(padding, (kHeader - back->height()) / 2);
    title_->setX(padding + back->width() + 5);
}

void SpriteReferralPanel::setTitle(const FString& title) { title_->setText(title); }

void SpriteReferralPanel::onLoad() {
    if (stage()) stage()->setFocus(nullptr);
}

// --- what is on it ---

Ref<LocaleTextField> SpriteReferralPanel::buildTextEntry(
    int width, int height, bool fMultiline, const char* usual, bool fPassword) {
    const auto field = DialogBase2::buildTextEntry(
        width, height, fMultiline, fMultiline, usual ? std::optional<FString>(LS(usual)) : std::nullopt);
    field->setDisplayAsPassword(fPassword);
    return field;
}

void SpriteReferralPanel::addText(const char* key) {
    add(TextHelper::buildWrappedText(
        TextHelper::setFormat(15, Klocalefont::NORMAL, Colors::Cream), LS(key), innerWidth()));
}

Ref<LocaleTextField> SpriteReferralPanel::addField(const char* key, const char* name,
                                                   const Ref<LocaleTextField>& field) {
    add(words(key, 13, Klocalefont::NORMAL, Colors::Lilac), 2);
    field->setName(name);
    return add(field);
}

Ref<DisplayObject> SpriteReferralPanel::addButton(const char* key, const Callback<void(MouseEvent&)>& action) {
    const auto button = make<SpriteButtonText>(Kbutton::Positive(), LS(key), action, 180, 32);
    button->setName(key);
    return add(button);
}

Ref<DisplayObject> SpriteReferralPanel::addButton(const char* key, void (SpriteFindFriends::*action)()) {
    return addButton(key, Callback<void(MouseEvent&)>(&parentFrame, action));
}

// --- what a friend brings ---

void SpriteReferralPanel::addBanner() {
    const auto banner = Kworld::current().fDazmora() ? buildCoinBanner() : buildGemBanner();
    const auto more = banner->addChild(make<SpriteButtonText>(
        Kbutton::SmallLowerCase(), LS("profile.friends.banner.coins.button"),
        Btncontrol::Function([](MouseEvent&) { showFriendBenefits(); }), 90, 24));
    more->setName("friendBenefits");
    more->setPosition(318, 56);
    banner->setScale((width_ - 2. * padding) / banner->width());
    addChild(banner)->setPosition(padding, bottom_);
    bottom_ += int(banner->height()) + padding;
}

// The drawings have the places for their words.
static Ref<Sprite> bannerOf(const char* art, const std::map<std::string, std::string>& texts) {
    const auto banner = make<Sprite>();
    const auto drawing = banner->addChild(ArtLibrary::create(art));
    for (const auto& [place, key] : texts) {
        const std::string words = key.empty() ? "" : LS(key).toString();
        DisplayObject* part = SpriteHelper::getByName(drawing.get(), place);
        SpriteHelper::setTextByName(part, "text", words);
        auto* field = dynamic_cast<TextField*>(SpriteHelper::getByName(part, "text"));
        if (!field || !TextHelper::isOnPhone()) continue;
        constexpr double kLeast = 17;
        field->setTextFormat({.size = std::max(kLeast, field->textFormat().size.value_or(0))});
    }
    return banner;
}

Ref<Sprite> SpriteReferralPanel::buildGemBanner() {
    const auto banner = bannerOf(
        "InviteUpsell",
        {{"tfInviteFriends", "profile.friends.banner.invite_friends"},
         {"tfAnd", "profile.friends.banner.and"},
         {"tfEarnGems", "profile.friends.banner.earn_gems"},
         {"tfGemExplanation", "profile.friends.banner.subtitle"}});
    // One sentence in three looks, however long its words are.
    constexpr double kBetween = 6;
    double end = 0;
    for (const char* place : {"tfInviteFriends", "tfAnd", "tfEarnGems"}) {
        DisplayObject* part = SpriteHelper::getByName(banner.get(), place);
        auto* words = dynamic_cast<TextField*>(SpriteHelper::getByName(part, "text"));
        if (!words) continue;
        const double begin = words->bounds(banner.get()).x + words->lineMetrics(0).x;
        if (end > 0) part->setX(part->x() + end + kBetween - begin);
        end = (end > 0 ? end + kBetween : begin) + words->textWidth();
    }
    return banner;
}

Ref<Sprite> SpriteReferralPanel::buildCoinBanner() {
    const auto banner = bannerOf(
        "QV_InviteUpsell",
        {{"tfInviteFriends", "profile.friends.banner.coins.1"},
         {"tfAnd", ""},
         {"tfEarnGems", ""},
         {"tfGemExplanation", "profile.friends.banner.coins.2"}});
    DisplayObject* first = SpriteHelper::getByName(banner.get(), "tfInviteFriends");
    if (auto* line = dynamic_cast<LocaleTextField*>(SpriteHelper::getByName(first, "text"))) {
        line->setWidth(300);  // it has the line to itself
        line->setReduceFontSizeToFit(true);
    }
    const auto more = banner->addChild(words("profile.friends.banner.coins.3", 12, Klocalefont::BOLD, Colors::White));
    DisplayObject* explanation = SpriteHelper::getByName(banner.get(), "tfGemExplanation");
    const bool fPhone = TextHelper::isOnPhone();
    if (fPhone) explanation->setY(explanation->y() - 11);  // three lines of larger letters
    const Rect second = explanation->bounds(banner.get());
    more->setPosition(second.x, second.y + (fPhone ? 20 : 17));
    TextHelper::scaleToSize(*more, 300 - second.x);
    return banner;
}

namespace {

// Three pictures, each with what it tells.
class SpriteMyBenefitsBase : public Sprite {
public:
    static constexpr int kRow = 104, kWidth = 420;

    SpriteMyBenefitsBase() {
        constexpr std::pair<const char*, const char*> kBenefits[] = {
            {"Benefit_Arrive", "profile.friends.benefits.arrive"},
            {"Benefit_Lift", "profile.friends.benefits.lift"},
            {"Benefit_Gift", "profile.friends.benefits.gift"}};
        int y = 0;
        for (const auto& [art, key] : kBenefits) {
            addChild(ArtLibrary::create(art))->setPosition(0, y);
            const auto line = addChild(TextHelper::buildWrappedText(
                TextHelper::setFormat(16, Klocalefont::NORMAL, Colors::Ink), LS(key), kWidth - 130));
            line->setPosition(130, y + (90 - line->height()) / 2);
            y += kRow;
        }
    }
};

class DialogMyBenefits : public DialogBase2 {
public:
    DialogMyBenefits()
        : DialogBase2(SpriteMyBenefitsBase::kWidth + 32, 0, {make<Dlb>(LS("dialog.button_continue"))},
                      LS("profile.friends.benefits.title"), {.fEnableAutoDialogScaling = true}) {
        resize(-1, 3 * SpriteMyBenefitsBase::kRow, true);
        addChild(make<SpriteMyBenefitsBase>())->setPosition(xLeft(), yTop());
    }
};

}  // namespace

void SpriteReferralPanel::showFriendBenefits() { make<DialogMyBenefits>()->showModal(nullptr, 0, 0.8); }

}  // namespace zantalia
