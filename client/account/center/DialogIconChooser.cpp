#include "client/account/center/DialogIconChooser.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Plat.h"
#include "client/core/tweening/Tweener.h"
#include "client/core/web/SystemLink.h"
#include "client/model/KnameIcon.h"
#include "client/model/Pcache.h"
#include "client/model/Player.h"
#include "client/model/Props.h"
#include "client/protocol/PlainMessages.h"
#include "client/protocol/Sreq.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/PlayerNameIconFactory.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

namespace {

using SretvalChangeNameIcon = SretvalOf<StatusReply>;
class SreqChangeNameIcon : public SreqFor<SretvalChangeNameIcon> {
public:
    SreqChangeNameIcon(std::uint32_t nameIconId, int cgem) : SreqFor(MsgTag::kTagMessageChangeIcon, Ksocket::Info) {
        write(ChangeIcon(int(nameIconId), cgem));
    }
};

void tellOfIcon(const char* title, const FString& text) {
    make<DialogMessageBox>(LS(title), text, DialogBase2::Dlbs{DialogBase2::createDlbOkay()})->showModal();
}

constexpr double kCell = 38, kHeading = 26;

// The first icon stands alone in front of the others.
Point cellAt(int i) {
    constexpr int kColumns = 15;
    constexpr double kFirstGap = 6;
    if (i == 0) return {0, kHeading};
    return {kCell + kFirstGap + (i - 1) % kColumns * kCell, kHeading + (i - 1) / kColumns * kCell};
}

Ref<Sprite> addCell(Sprite& content, int i, double top) {
    auto cell = content.addChild(make<Sprite>());
    cell->setPosition(cellAt(i).x, top + cellAt(i).y);
    cell->addChild(ArtLibrary::create("MC_vicon_bg"));
    return cell;
}

Ref<DisplayObject> makeIcon(std::uint32_t id, bool fPlatinum) {
    constexpr double kSize = 0.85;
    auto icon = PlayerNameIconFactory::createIconFromId(id, fPlatinum);
    icon->setScale(kSize * icon->scaleX());
    icon->setFilters({Filter::glow(0x000000, 0.4, 2, 2, 4)});
    return icon;
}

Ref<LocaleTextField> heading(const FString& text, std::optional<std::uint32_t> color) {
    return TextHelper::buildDialogText(text, TextHelper::setFormat(18, Klocalefont::BOLD, color.value_or(0)));
}

}  // namespace

SpriteIcon::SpriteIcon(const Ref<DisplayObject>& icon, std::uint32_t nameIconId, Function onClick)
    : nameIconId(nameIconId), onClick_(std::move(onClick)) {
    constexpr double kGrown = 1.4;
    DrawUtils::fillRect(graphics(), -kCell / 2, -kCell / 2, kCell, kCell, 0, 0);
    addChild(icon);
    const double scale = icon->scaleX();
    listen("mouseOver", this, [icon = icon.get(), scale] { icon->setScale(scale * kGrown); });
    listen("mouseOut", this, [icon = icon.get(), scale] { icon->setScale(scale); });
    listen("click", this, [this] { onClick_(*this); });
}

DialogIconChooser::DialogIconChooser(Ref<Player> player, Callback<void()> onChangeIcon)
    : DialogMessageBox(LS("account.icon_choose"), DialogRows(),
                       Dlbs{make<Dlb>(LS("account.icon_buy"), nullptr, false), createDlbCancel()}, 680),
      player_(std::move(player)),
      onChangeIcon_(std::move(onChangeIcon)) {
    setName("iconChooser");
    auto content = addChild(make<Sprite>());
    content->setPosition(xLeft() + 10, yTop());
    addOffered(*content);
    if (Props::UserSettings::fShowPlatinumIcons()) addLocked(*content);
    resize(dxWidthInner(), int(content->height()) + 6, true);
    addPrice();
    rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, &DialogIconChooser::onChooseIcon);
    // Whoever joins the club here chooses from others.
    Pcache::changed().registerObserver({this, [this, fPlatinum = player_->isPlatinum] {
                                            if (player_->isPlatinum != fPlatinum) close();
                                        }});
}

void DialogIconChooser::addOffered(Sprite& content) {
    const bool fPlatinum = player_->isPlatinum;
    content.addChild(
        heading(LS(fPlatinum ? "account.icon_platinum" : "account.icon_resident"), Styles::textformatDialogText.color));
    spriteOutline_ = ArtLibrary::create("MC_vicon_selected");
    int i = 0;
    Point chosen = cellAt(0);
    for (const KnameIcon& one : KnameIcon::rgknameicon()) {
        if (one.fPlatinumOnly && !fPlatinum) continue;
        const bool fWorn = one.dbvalue == player_->nameIconId;
        if (i == 0 || fWorn) nameIconSelectedId_ = one.dbvalue;
        if (fWorn) chosen = cellAt(i);
        auto cell = addCell(content, i++, 0);
        cell->setButtonMode(true);
        cell->addChild(make<SpriteIcon>(makeIcon(one.dbvalue, fPlatinum), one.dbvalue,
                                        SpriteIcon::Function(this, &DialogIconChooser::onIconClick)))
            ->setPosition(kCell / 2, kCell / 2);
    }
    spriteOutline_->setPosition(chosen.x - 2, chosen.y - 2);
    spriteOutline_->setTouchable(false);
    content.addChild(spriteOutline_);
}

void DialogIconChooser::addLocked(Sprite& content) {
    constexpr double kGap = 35, kBorder = 8, kLock = 24;
    const double top = content.height() + kGap;
    auto backdrop = content.addChild(make<Sprite>());
    auto title = content.addChild(heading(LS("account.icon_platinum"), Colors::White));
    title->setPosition(0, top);
    auto lock = content.addChild(ArtLibrary::create("Icon_Lock"));
    SpriteHelper::scaleToFit(*lock, kLock, kLock, true);
    lock->setPosition(title->width() + 8 + kLock / 2, top + kLock / 2);
    auto words = TextHelper::buildDialogText(
        LS("account.icon_locked"), TextHelper::setFormat(14, Klocalefont::BOLD, Colors::Gold));
    content.addChild(words)->setPosition(lock->x() + kLock / 2 + 6, top + 4);
    int i = 0;
    for (const KnameIcon& one : KnameIcon::rgknameicon()) {
        auto cell = addCell(content, i++, top);
        cell->setTouchable(false);
        cell->addChild(makeIcon(one.dbvalue, true))->setPosition(kCell / 2, kCell / 2);
    }
    const bool fInvited = player_->isPlatinumInvited();
    auto join = content.addChild(make<SpriteButtonText>(
        Kbutton::Standard(), LS(fInvited ? "account.zor_join_title" : "account.icon_how"),
        Btncontrol::Function(this, [fInvited] {
            if (fInvited) {
                SystemLink::navigateTo("payment/devuzavi");
            } else {
                tellOfIcon("profile.join", LS("account.zor_join"));
            }
        })));
    const double right = cellAt(15).x + kCell;
    join->setPosition(right - join->width(), top - 4);
    DrawUtils::fillRoundRect(backdrop->graphics(), -kBorder, top - kBorder, right + 2 * kBorder,
                             cellAt(i - 1).y + kCell + 2 * kBorder, Colors::VioletDeep, 10);
}

void DialogIconChooser::addPrice() {
    constexpr double kFromRight = 220, kFromBottom = 39, kGem = 20;
    auto price = addChild(heading(FS(std::to_string(cgemChangeIconCost)), Styles::textformatDialogText.color));
    price->setPosition(dxWidth - kFromRight, dyHeight - kFromBottom);
    auto gem = addChild(ArtLibrary::create("Gem"));
    SpriteHelper::scaleToFit(*gem, kGem, kGem, true);
    gem->setPosition(price->x() + price->width() + 4, price->y() + 2);
}

void DialogIconChooser::onIconClick(SpriteIcon& spriteIcon) {
    constexpr double kGlide = 300;
    nameIconSelectedId_ = spriteIcon.nameIconId;
    const DisplayObject& cell = *spriteIcon.parent();
    Tweener::mk(nullptr, spriteOutline_.get(), kGlide, &Easing::linear)
        ->tweenTo("x", cell.x() - 2)
        ->tweenTo("y", cell.y() - 2)
        ->start();
}

void DialogIconChooser::onChooseIcon() {
    if (nameIconSelectedId_ == player_->nameIconId) return tellOfIcon("dialog.title_error", LS("account.icon_owned"));
    auto yes = createDlbOkay();
    yes->listen(EventDlbClick::DLB_CLICK, this, &DialogIconChooser::buy);
    make<DialogMessageBox>(
        LS("dialog.title_confirm"), LS("account.icon_confirm", cgemChangeIconCost), Dlbs{yes, createDlbCancel()})
        ->showModal();
}

// What comes back finds this dialog closed.
void DialogIconChooser::buy() {
    const auto onReceiveChangeIcon =
        [player = player_, id = nameIconSelectedId_, changed = onChangeIcon_](SretvalChangeNameIcon& sretval) {
            const bool fPoor = sretval.kserror == Kserror::InsufficientMoney;
            if (sretval.kserror != Kserror::Success) {
                return tellOfIcon(
                    "dialog.title_error", LS(fPoor ? "quickshop.buying.not_enough_gems" : "account.icon_error"));
            }
            tellOfIcon("dialog.title_success", LS("account.icon_success"));
            player->nameIconId = id;
            changed();
        };
    WaitBox::send(make<SreqChangeNameIcon>(nameIconSelectedId_, cgemChangeIconCost), {player_, onReceiveChangeIcon});
    close();
}

}  // namespace zantalia
