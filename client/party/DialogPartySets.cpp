#include "client/party/DialogPartySets.h"

#include <algorithm>

#include "client/boot/Kworld.h"
#include "client/core/PlayerReset.h"
#include "client/core/web/SystemLink.h"
#include "client/model/Pcache.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellDialogs.h"
#include "client/shell/ShellMenus.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Kmascot.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/SpriteTextBubble.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ask.h"

namespace zantalia {

using runtime::make;
using runtime::Sprite;
using runtime::TextFormat;

static constexpr double kWidth = 900, kInside = 868, kHeight = 540;
static constexpr double kTileWidth = 175, kTileHeight = 225, kTileScale = 0.915, kGap = 8;
static const Kpartyset* const kRows[][4] = {
    {&Kpartyset::Holiday, &Kpartyset::Girls_Night, &Kpartyset::Stag_Party, &Kpartyset::Rock_Star},
    {&Kpartyset::Red_Carpet, &Kpartyset::Toga, &Kpartyset::Sock_Hop, nullptr}};

static Ref<DialogPartySets>& shownDialog() {
    static auto& dialog = *new Ref<DialogPartySets>;
    return dialog;
}
static const PlayerReset::Entry kForgetSets(&DialogPartySets::clear);

// The casino world's only; a home elsewhere has no such button. Anew each time: another level opens more of them.
static const ShellDialogs::Entry kPartySets("party_sets", [](Shell&, int) -> Ref<runtime::DisplayObject> {
    if (!Kworld::current().fDazmora()) return nullptr;
    DialogPartySets::clear();
    DialogPartySets::show();
    return nullptr;
});
static const ShellMenus::Entry kMyHome("mycondo", [](Shell& shell) -> Ref<NavMenu> {
    shell.gotoCondo();
    return nullptr;
});

static Ref<LocaleTextField> setText(double size, std::uint32_t color, const FString& text) {
    return TextHelper::buildDialogText(text, TextHelper::setFormat(size, Klocalefont::BLACK, color));
}

// The home is loaded anew with its next visit.
static void changeSet(const Kpartyset& kpartyset) {
    Kpartyset::fPartySetChange = true;
    Pcache::playerMe()->kpartyset = &kpartyset;
    SystemLink::navigateTo("menu/mycondo");
}

// --- a tile ---

SpritePartyTheme::SpritePartyTheme(const Kpartyset& kpartyset, bool fLocked, std::uint32_t color)
    : kpartyset_(kpartyset) {
    const bool fUsed = Pcache::playerMe()->kpartyset == &kpartyset;
    const std::uint32_t back = fUsed ? Colors::VioletLight : fLocked ? Colors::PlumDeep : Colors::PlumLight;
    DrawUtils::fillRoundRect(graphics(), 0, 0, kTileWidth, kTileHeight, back, 20, 1);
    constexpr int kPicture = 144;
    auto picture = addChild(
        make<SpriteLoader>(kPicture, kPicture, kpartyset.getFilepathMovie(), SpriteLoader::Options{.fOutline = true}));
    picture->setPosition((kTileWidth - kPicture) / 2, 8);
    const auto centre = [this](const Ref<LocaleTextField>& field, double y) {
        addChild(field)->setPosition((kTileWidth - field->width()) / 2, y);
    };
    centre(setText(14, color, kpartyset.name()), 156);
    if (fUsed) {
        DrawUtils::fillRoundRect(graphics(), 40, 184, kTileWidth - 80, 28, Colors::PlumDeep, 12, 1);
        centre(setText(13, color, LS("party_sets.in_use")), 189);
    } else if (fLocked) {
        centre(setText(13, color, LS("party_sets.Unlock_at_level", kpartyset.levelUnlocked())), 190);
    } else {
        addUse();
    }
}

void SpritePartyTheme::addUse() {
    auto use = addChild(make<SpriteButtonText>(
        Kbutton::ZTStandard(), LS("party_sets.use"), Btncontrol::Function(this, &SpritePartyTheme::onUse)));
    use->setPosition((kTileWidth - use->width()) / 2, 184);
}

void SpritePartyTheme::onUse() {
    make<SreqChangePartyTheme>(Ksuiteact::SwitchTheme, kpartyset_.dbvalue())
        ->send({this, &SpritePartyTheme::onSwitched});
}

void SpritePartyTheme::onSwitched(SretvalChangePartyTheme* reply) {
    if (!reply) return;
    if (reply->kserror == Kserror::Missing) {
        inform(LS("dialog.title_sorry"), LS("party_sets.unavailable"));
    } else if (reply->kserror.fSuccess()) {
        changeSet(kpartyset_);
        dispatchEvent(runtime::Event("close"));
    }
}

// --- the dialog ---

static Ref<Sprite> emptyInside() {
    auto inside = make<Sprite>();
    inside->graphics().beginFill(0, 0);
    inside->graphics().drawRect(0, 0, kInside, kHeight);
    return inside;
}

DialogPartySets::DialogPartySets(Ref<Sprite> inside)
    : DialogMessageBox(LS("party_sets.title"), DialogRows{inside}, Dlbs(), int(kWidth), true),
      inside_(std::move(inside)) {
    addLoadingText(*inside_, -1, -1, Colors::Cream);
    make<SreqChangePartyTheme>(Ksuiteact::GetThemes)->send({this, &DialogPartySets::build});
}

void DialogPartySets::show() {
    constexpr double kHighest = 10;
    Ref<DialogPartySets>& dialog = shownDialog();
    if (!dialog) dialog = make<DialogPartySets>(emptyInside());
    dialog->showModal();
    if (dialog->y() < kHighest) dialog->setY(kHighest);
}

void DialogPartySets::clear() {
    if (const Ref<DialogPartySets> dialog = std::exchange(shownDialog(), nullptr)) dialog->close();
}

void DialogPartySets::reset() {
    Player* me = Pcache::playerMe();
    if (!me || me->kpartyset == &Kpartyset::None) return;
    me->kpartyset = &Kpartyset::None;
    make<SreqChangePartyTheme>(Ksuiteact::SwitchTheme, 0)->send();
}

void DialogPartySets::build(SretvalChangePartyTheme* reply) {
    if (!reply || !Pcache::playerMe()) return;
    removeLoadingText(*inside_);
    addMascot();
    addSets(*reply);
    addFoot();
}

void DialogPartySets::addMascot() {
    Kmascot::style2.load({this, [this](QloaderAsset& picture) {
                              if (!picture.loader()) return;
                              auto mascot = inside_->addChildAt(picture.loader(), 0);
                              mascot->setScale(0.65);
                              mascot->setPosition(0, kHeight - 60 - mascot->height());
                          }});
    auto words = inside_->addChild(make<SpriteTextBubble>(
        175, 130, LS("party_sets.info"),
        TextFormat{
            .font = Klocalefont::NORMAL, .size = std::min(TextHelper::legible(15), 17.0), .color = Colors::Ink}));
    words->setPosition(4, 8);
}

void DialogPartySets::addSets(const SretvalChangePartyTheme& reply) {
    constexpr double kLeft = 192;
    const Player& me = *Pcache::playerMe();
    double y = 0;
    for (const auto& row : kRows) {
        double x = kLeft;
        for (const Kpartyset* set : row) {
            if (!set) continue;
            const bool fListed = std::ranges::count(reply.unlocked, set->dbvalue(), &PartyTheme::theme) > 0;
            auto tile = inside_->addChild(
                make<SpritePartyTheme>(*set, int(me.level) < set->levelUnlocked() && !fListed, Colors::White));
            tile->setScale(kTileScale);
            tile->setPosition(x, y);
            tile->listen("close", this, [] { clear(); });
            x += kTileWidth * kTileScale + kGap;
        }
        y += kTileHeight * kTileScale + kGap;
    }
}

void DialogPartySets::addFoot() {
    constexpr double kLeft = 192, kTop = 440;
    auto button = inside_->addChild(make<SpriteButtonText>(
        Kbutton::ZTStandard(), LS("party_sets.reset"), Btncontrol::Function(this, &DialogPartySets::onReset)));
    button->setPosition(kLeft, kTop);
    if (Pcache::playerMe()->kpartyset == &Kpartyset::None) {
        button->setAlpha(0.5);
        button->setFEnabled(false);
    }
    auto text = inside_->addChild(setText(13, Colors::Cream, LS("party_sets.return_room")));
    text->setPosition(kLeft + button->width() + 12, kTop + (button->height() - text->height()) / 2);
}

void DialogPartySets::onReset() {
    make<SreqChangePartyTheme>(Ksuiteact::SwitchTheme, 0)->send({this, [](SretvalChangePartyTheme* reply) {
                                                                     if (!reply || !reply->kserror.fSuccess()) return;
                                                                     changeSet(Kpartyset::None);
                                                                     clear();
                                                                 }});
}

}  // namespace zantalia
