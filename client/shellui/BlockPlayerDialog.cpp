#include "client/shellui/BlockPlayerDialog.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Plat.h"
#include "client/model/CacheFriends.h"
#include "client/model/Pcache.h"
#include "client/model/Props.h"
#include "client/protocol/ServerLine.h"
#include "client/shell/Places.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellDialogs.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/ShellWorld.h"
#include "client/shellui/DialogReportUser.h"
#include "client/ui/Colors.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "client/ui/TileButton.h"

namespace zantalia {

using namespace runtime;

static constexpr double kMargin = 10, kTop = 42, kEntryWidth = 135, kEntryHeight = 165;
static constexpr double kTextTop = 68, kButtonTop = 131;
static constexpr double kBlockDialogForFingers = 1.6;

static const ShellDialogs::Entry kBlockDialog("block", [](Shell& shell, int userid) -> Ref<DisplayObject> {
    Ref<Player> player = ShellPlayers::getPlayer(userid);
    if (!player) return nullptr;
    const auto look = [&shell, player, userid] {
        return BlockPlayerDialog::About{
            .player = player,
            .place = Places::currentPlace(),
            .fBlocked = shell.isUserBlocked(userid),
            .fInMyCondo = shell.getWorld().getCurrentRoomOwner() == ShellPlayers::useridMe(),
            .fInSameRoom = ShellPlayers::isPlayerInRoom(userid),
            .fFriend = ShellPlayers::isFriend(userid),
            .fCanDisconnect = shell.getMe()->canForceDisconnect(),
        };
    };
    auto dialog = make<BlockPlayerDialog>(look, BlockPlayerDialog::Function(&shell, &Shell::onBlockPlayerAction));
    if (Plat::current().fSupportsTouchInput()) dialog->setScale(kBlockDialogForFingers);
    return dialog;
});

BlockPlayerDialog::BlockPlayerDialog(std::function<About()> look, Function onAction)
    : look_(std::move(look)), function_(std::move(onAction)) {
    Pcache::changed().registerObserver({this, &BlockPlayerDialog::look});
    CacheFriends::changed().registerObserver({this, &BlockPlayerDialog::look});
    this->look();
}

void BlockPlayerDialog::look() {
    About now = look_();
    std::string name = now.player->getName();
    if (about_ == now && name_ == name) return;
    about_ = std::move(now);
    name_ = std::move(name);
    build();
}

void BlockPlayerDialog::build() {
    const About& about = *about_;
    removeChildren();
    std::vector<Entry> entries = {
        flagEntry(about), blockEntry(about),
        Props::Social::isAlone() ? Entry{"shell.block14", "Icon_Report", "shell.block.report", kActionReport, false}
        : about.fFriend          ? Entry{"shell.block12", "Icon_Report", "shell.block.report", kActionReport, false}
                                 : Entry{"shell.block8", "Icon_Report", "shell.block.report", kActionReport}};
    if (about.fCanDisconnect) {
        entries.push_back({"shell.block11", "Icon_Disconnect", "shell.block.discon", kActionDisconnect});
    }
    auto background = addChild(ArtLibrary::create("ActionDialog"));
    double x = kMargin;
    for (const Entry& entry : entries) {
        auto sprite = addChild(makeEntry(entry));
        sprite->setPosition(x, kTop);
        x += kEntryWidth + kMargin;
    }
    background->setWidth(x);
    background->setHeight(kTop + kEntryHeight + kMargin);
    background->setColorTransform({.alpha = 2});  // drawn half clear, for other places
    auto title = TextHelper::buildDialogText(
        LS("shell.block.title", name_), TextHelper::setFormat(20, Klocalefont::BOLD, Colors::Cream), std::nullopt, 1,
        int(x) - 50);
    title->setMouseEnabled(false);
    title->setPosition(kMargin + 4, 5);
    addChild(title);
    auto close =
        make<ShapedButton>("ui/button-close.svg", "close", Btncontrol::Function(this, [this] { removeFromParent(); }));
    close->setName("closeDialog");
    close->setPosition(x - 28, -6);
    addChild(close);
}

// In his own home the player sends people out; elsewhere the room decides together.
BlockPlayerDialog::Entry BlockPlayerDialog::flagEntry(const About& about) {
    if (!about.fInSameRoom) return {"shell.block9", "Icon_Flag", "shell.block.flag", kActionFlag, false};
    if (about.fInMyCondo) return {"shell.block4", "Icon_Flag", "shell.block.boot", kActionFlag};
    if (Props::Social::isAlone() || (about.place && !about.place->canBoot())) {
        return {"shell.block13", "Icon_Flag", "shell.block.flag", kActionFlag, false};
    }
    return {"shell.block1", "Icon_Flag", "shell.block.flag", kActionFlag};
}

BlockPlayerDialog::Entry BlockPlayerDialog::blockEntry(const About& about) {
    if (about.fBlocked) return {"shell.block3", "Icon_Block", "shell.block.unblock", kActionBlock};
    if (about.fFriend) return {"shell.block7", "Icon_Unfriend", "shell.block.unfriend", kActionUnfriend};
    return {about.fInMyCondo ? "shell.block5" : "shell.block2", "Icon_Block", "shell.block.block", kActionBlock};
}

Ref<Sprite> BlockPlayerDialog::makeEntry(const Entry& entry) {
    auto sprite = make<Sprite>();
    auto panel = sprite->addChild(ArtLibrary::create("Gem_Panel_Item_bg"));
    panel->setWidth(kEntryWidth);
    panel->setHeight(kEntryHeight);
    auto content = sprite->addChild(make<Sprite>());
    auto icon = content->addChild(ArtLibrary::create(entry.icon));
    icon->setTouchable(false);
    SpriteHelper::scaleToFit(*icon, 35, 35);
    SpriteHelper::centerUsingImageBounds(*icon, int(kEntryWidth / 2), 36);

    auto text = make<LocaleTextField>();
    text->setDefaultTextFormat(
        {.font = Klocalefont::NORMAL, .size = 12, .color = Colors::Cream, .align = TextAlign::Center});
    text->setMultiline(true);
    text->setWordWrap(true);
    text->setSize(kEntryWidth - 10, kButtonTop - kTextTop);
    text->setText(LString(entry.text));
    text->setReduceFontSizeToFit(true);
    text->setPosition(5, kTextTop);
    text->setMouseEnabled(false);
    content->addChild(text);

    const Ref<Kbutton> look = Kbutton::Small()->clone();
    look->textformat->size = 12;
    auto button = make<SpriteButtonText>(
        look, LString(entry.label), Btncontrol::Function(this, [this, action = entry.action] { onAction(action); }),
        90);
    button->setPosition((kEntryWidth - button->width()) / 2, kButtonTop);
    content->addChild(button);
    icon->setAlpha(entry.fEnabled ? 1 : 0.5);  // the words say why
    button->setFEnabled(entry.fEnabled);
    return sprite;
}

void BlockPlayerDialog::onAction(const std::string& action) {
    if (action == kActionReport) {
        report();
    } else {
        function_(action, about_->player->getUserID(), {}, std::nullopt);
        if (ServerLine::isJustRefused()) return;
    }
    removeFromParent();
}

void BlockPlayerDialog::report() {
    // The dialog outlives this one.
    const Function tell = function_;
    auto dialog = make<DialogReportUser>(
        about_->player->getUserID(), name_,
        DialogReportUser::Function(tell, [tell](int userid, const std::string& text, const Kreportcat& category) {
            tell(kActionReport, userid, text, category.value());
        }));
    dialog->showModal();
}

}  // namespace zantalia
