#include "client/account/migration/DialogBrackwellMigrationGpu.h"

#include <algorithm>

#include "client/account/SaveRules.h"
#include "client/account/mergeAccount.h"
#include "client/account/migration/leaveForHome.h"
#include "client/boot/Kenv.h"
#include "client/boot/Kworld.h"
#include "client/boot/SharedObjectHelper.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/text/HelperString.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/core/web/SystemLink.h"
#include "client/model/NativeProperties.h"
#include "client/model/Pcache.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellDialogs.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteLoader.h"
#include "runtime/InputEvents.h"

namespace zantalia {

using namespace runtime;

// --- where the player is on his way ---

static std::string mergeKey(const char* prefix) {
    const bool fDazmora = Kworld::current().fDazmora();
    return prefix + (fDazmora ? std::to_string(Pcache::playerMe()->getUserID()) : std::string());
}
static std::string mergingKey() { return mergeKey("MergingBrackwellPlayer"); }
static std::string mergedKey() { return mergeKey("MergedBrackwellPlayer"); }

bool DialogBrackwellMigrationGpu::isMerging() { return SharedObjectHelper::readBoolean(mergingKey()); }
bool DialogBrackwellMigrationGpu::hasMerged() { return SharedObjectHelper::readBoolean(mergedKey()); }

static Ref<DialogBrackwellMigrationGpu>& shownMigration() {
    static auto& shown = *new Ref<DialogBrackwellMigrationGpu>;
    return shown;
}

void DialogBrackwellMigrationGpu::showIfDue() {
    const bool fPortal = Kenv::current().fBrackwell();
    if (shownMigration() || !(fPortal || isMerging())) return;
    shownMigration() = make<DialogBrackwellMigrationGpu>(!fPortal);
    SpriteGpu::getInst({shownMigration(), [](SpriteGpu& root) { shownMigration()->showThis(root); }});
}

static const ShellDialogs::Entry kMigration("migration", [](Shell&, int) -> Ref<DisplayObject> {
    DialogBrackwellMigrationGpu::showIfDue();
    return nullptr;
});

// --- what both have ---

static std::string worldName() { return Kworld::current().fDazmora() ? "Dazmora" : "Zantalia"; }
static std::string siteAddress() { return NativeProperties::stSite.empty() ? worldName() : NativeProperties::stSite; }

static FString migrationTitle(bool fMerging) {
    if (fMerging) return LS("migration.made_it");
    return LS(DialogBrackwellMigrationGpu::hasMerged() ? "migration.moved" : "migration.title", siteAddress());
}

Ref<const StyleDialog> DialogBrackwellMigrationGpu::makeStyle() {
    return KstyleDialog::Standard()->clone().styleButtonClose(nullptr).finish();
}

DialogBrackwellMigrationGpu::DialogBrackwellMigrationGpu(bool fMerge)
    : Dialog(
          nullptr, makeStyle(), make<GpuSprite>(), fMerge ? 1600 : 2300, fMerge ? 1000 : 1500, migrationTitle(fMerge)),
      fMerging(fMerge) {
    setName("migration");
    spriteBackground = spriteContent()->addChild(make<GpuSprite>());
    ManifestTexture::load(autocleaner(), TxBrackwell::manifest, {this, &DialogBrackwellMigrationGpu::addArt});
    fMerging ? buildForm() : buildPrompt();
}

// The moving boxes, and the world's name beside them, behind the words.
void DialogBrackwellMigrationGpu::addArt() {
    const bool fDazmora = Kworld::current().fDazmora();
    auto boxes = txman().createImage(TxBrackwell::brackwell_moving_boxes);
    auto logo = txman().createImage(
        fDazmora ? TxBrackwell::brackwell_moving_qvlogoburst : TxBrackwell::brackwell_moving_ztlogoburst);
    const double middle = std::max(boxes->height(), logo->height()) / 2;
    boxes->setPosition(0, middle - boxes->height() / 2 + 20);
    logo->setPosition(boxes->width(), middle - logo->height() / 2 - (fDazmora ? 60 : 20));
    spriteBackground->addChild(boxes);
    if (!fMerging) spriteBackground->addChild(logo);
    if (fMerging) spriteBackground->setAlpha(0.25);  // the form lies over it
    const double width = boxes->width() + logo->width();
    spriteBackground->setPosition(
        (widthContent() - width) / 2 + 40, heightContent() / 2 - middle + (fMerging ? 0 : 100));
}

void DialogBrackwellMigrationGpu::showThis(Container& root) {
    fShowing = true;
    if (Shell* shell = ShellSingleton::shell()) shell->setVisible(false);
    const char* divider = TxShared::Ui.Dialogs.Standard.top_divider;
    auto left = txman().createImage(divider), right = txman().createImage(divider);
    right->setScaleX(-1);
    left->setPosition(widthContent() / 2 - left->width(), 0);
    right->setPosition(widthContent() / 2 + left->width(), 0);
    spriteContent()->addChild(left);
    spriteContent()->addChild(right);
    quadOpaqueScrim = make<GpuQuad>(SpriteGpu::dxWidth, SpriteGpu::dyHeight, 0x000000);
    root.addChild(quadOpaqueScrim);
    scrimBesideStage = stage2d()->addChild(make<Sprite>());
    stageGlobal()->listen("resize", this, &DialogBrackwellMigrationGpu::coverWindow);
    coverWindow();
    root.addChild(this);
    fMerging ? setPosition(730, 360) : setPosition(460, 80);
    showPlayer();
    if (!fMerging) return;
    (textinputEmail->fEmpty() ? textinputEmail : textinputPassword)->setFFocused(true);
    stage2d()->listen("keyDown", this, &DialogBrackwellMigrationGpu::onKey);
}

// The GPU side ends where the stage does, on a whole pixel.
void DialogBrackwellMigrationGpu::coverWindow() {
    if (!fShowing) return;
    const Rect window = SpriteStage2d::window();
    const double width = stage2d()->width() - 4, height = stage2d()->height() - 4;
    Graphics& besideStage = scrimBesideStage->graphics();
    besideStage.clear();
    for (const Rect& strip :
         {Rect{window.x, window.y, -window.x, window.height},
          Rect{width, window.y, window.right() - width, window.height}, Rect{0, window.y, width, -window.y},
          Rect{0, height, width, window.bottom() - height}}) {
        DrawUtils::fillRect(besideStage, strip.x, strip.y, strip.width, strip.height, Colors::Black);
    }
}

void DialogBrackwellMigrationGpu::showPlayer() {
    const Player* me = Pcache::playerMe();
    if (!me || me->url.empty()) return;
    bitmapPlayer = make<SpriteLoader>(70, 280, me->getBodyUrl());
    stage2d()->addChild(bitmapPlayer);
    placePlayer();
    EnterFrameHelper::addListener({this, &DialogBrackwellMigrationGpu::placePlayer});
}

// A soft keyboard lifts the dialog, but not the classic stage.
void DialogBrackwellMigrationGpu::placePlayer() {
    const Point at = fMerging ? Point{300, 226} : Point{278, 250};
    const HelperGpuInit* gpu = HelperGpuInit::instance();
    bitmapPlayer->setPosition(at.x, at.y - (gpu ? gpu->lift() / stage2d()->scaleY() : 0));
}

void DialogBrackwellMigrationGpu::dispose() {
    const Ref<DialogBrackwellMigrationGpu> keep(this);
    if (std::exchange(fShowing, false)) {
        stage2d()->removeEventListener("keyDown", {this, &DialogBrackwellMigrationGpu::onKey});
        quadOpaqueScrim->removeFromParent();
        scrimBesideStage->removeFromParent();
        if (bitmapPlayer) {
            EnterFrameHelper::removeListener({this, &DialogBrackwellMigrationGpu::placePlayer}, false);
            bitmapPlayer->removeFromParent();
        }
        if (Shell* shell = ShellSingleton::shell()) shell->setVisible(true);
    }
    shownMigration() = nullptr;
    Dialog::dispose();
}

// --- "please move" ---

void DialogBrackwellMigrationGpu::buildPrompt() {
    const std::string site = siteAddress(), name = Pcache::playerMe()->getName();
    const bool fMerged = hasMerged();
    double y = 360;
    const auto addLine = [&](const FString& text, const Ref<const StyleText>& style) {
        auto line = addChild(mkLabel(text, style));
        line->setScale(std::min(1.0, (width() - 200) / line->width()));  // other languages need more letters
        line->setPosition(100, y);
        y += line->height() + 10;
    };
    addLine(LS("migration.closing", worldName()), KstyleText::H2());
    addLine(LS(fMerged ? "migration.remember" : "migration.easy", site), KstyleText::T2());
    addLine(LS("migration.ready", name), KstyleText::T2());
    addLine(fMerged ? LS("migration.bookmark", site) : LS("migration.lose"), KstyleText::T2());

    auto button = addChild(mkButtonText(
        style()->styleButtonConfirm, LS(fMerged ? "migration.play" : "migration.move"), -1, -1,
        {this, fMerged ? &DialogBrackwellMigrationGpu::onPlay : &DialogBrackwellMigrationGpu::onMove}));
    auto call = addChild(mkLabel(LS(fMerged ? "migration.go_now" : "migration.move_now", site), KstyleText::H2()));
    const double middle = height() - 100;
    button->setPosition(width() - 100 - button->width(), middle - button->height() / 2);
    call->setPosition(button->x() - 30 - call->width(), middle - call->height() / 2);
}

void DialogBrackwellMigrationGpu::onMove() {
    SharedObjectHelper::write(mergingKey(), true, true);
    onPlay();
}

void DialogBrackwellMigrationGpu::onPlay() {
    setFEnabled(false);
    leaveForHome();
}

// --- "create your login" ---

void DialogBrackwellMigrationGpu::buildForm() {
    const double x = width() / 1.6;
    double y = 410;
    const auto put = [&](const auto& part, double gap) {
        addChild(part);
        part->setPosition(x - part->width() / 2, y);
        y += part->height() + gap;
        return part;
    };
    constexpr double kWidth = 800, kHeight = 140;
    labelMerge1 = put(mkLabel(LS("migration.welcome", siteAddress()), KstyleText::H2()), 4);
    labelMerge2 = put(mkLabel(LS("migration.was_easy"), KstyleText::T2()), 100);
    put(mkLabel(LS("migration.login"), KstyleText::T2()), 20);

    // The fields show their names until something is written: the first one has the keys from the start.
    const auto named = style()->styleTextinput->clone().fShowPromptWhenFocused(true).finish();
    textinputEmail = put(mkTextinput(named, kWidth, kHeight), 20);
    textinputEmail->setStPrompt(LS("Your Email"));
    textinputEmail->setStInput(Pcache::playerMe()->getEmailVerified());
    const auto hidden = style()->styleTextinput->styleText->clone().fShowAsPassword(true).finish();
    textinputPassword = put(mkTextinput(named->clone().styleText(hidden).finish(), kWidth, kHeight), 20);
    textinputPassword->setStPrompt(LS("New Password"));
    auto group = make<Focusgroup>();
    for (const auto& input : {textinputEmail, textinputPassword}) {
        group->add(*input);
        input->triggers()->addFunction(input->trig_enter, {this, &DialogBrackwellMigrationGpu::onMerge});
    }
    auto play = put(mkButtonText(style()->styleButtonConfirm, LS("migration.play_now"), -1, -1,
                                 {this, &DialogBrackwellMigrationGpu::onMerge}),
                    20);
    play->setX(x + kWidth / 2 - play->width());

    labelMergeError =
        addChild(mkLabel(FString(), KstyleText::B3()->clone().color(Colors::RoseDark).centerX().finish(), 1200));
    labelMergeError->setPosition(x - 600, labelMerge1->y());
}

// The fault stands in the place of the first lines. What the server says may be a key.
void DialogBrackwellMigrationGpu::mergeError(const std::string& text) {
    labelMergeError->setSt(text.starts_with("fx.") ? LS(text) : FS(text));
    for (const auto& line : {labelMerge1, labelMerge2}) line->setVisible(text.empty());
}

void DialogBrackwellMigrationGpu::onKey(KeyboardEvent& event) {
    if (event.keyCode() != key::Enter) mergeError("");
}

void DialogBrackwellMigrationGpu::onMerge() {
    const std::string email = HelperString::trim(textinputEmail->stInput()), password = textinputPassword->stInput();
    const auto refuse = [this](const SaveRules::Fault& fault, const Ref<Textinput>& input) {
        mergeError(LS(fault.key, fault.limit).toString());
        input->setFFocused(true);
    };
    if (email.empty()) return refuse({"fx.login.email.missing"}, textinputEmail);
    if (SaveRules::email(email)) return refuse({"fx.login.email.invalid"}, textinputEmail);
    if (const auto fault = SaveRules::newPassword(password, Pcache::playerMe()->getName())) {
        return refuse(fault, textinputPassword);
    }
    mergeError(LS("migration.wait").toString());
    setFEnabled(false);
    mergeAccount(email, password, {this, &DialogBrackwellMigrationGpu::onMerged});
}

void DialogBrackwellMigrationGpu::onMerged(bool fAnswered, const std::string& refusal) {
    setFEnabled(true);
    if (!fAnswered) {
        mergeError(LS("migration.again").toString());
        return letGo();
    }
    if (!refusal.empty()) return mergeError(refusal);
    SharedObjectHelper::write(mergingKey(), false);
    SharedObjectHelper::write(mergedKey(), true, true);
    close();
}

// When the server can't move the player, he gets in all the same. The form comes back the next time.
void DialogBrackwellMigrationGpu::letGo() {
    if (buttonLeave) return;
    buttonLeave =
        addChild(mkButton(KstyleDialog::Standard()->styleButtonClose, nullptr, -1, -1, {this, [this] { close(); }}));
    buttonLeave->setPosition(width() - buttonLeave->width() / 2, -buttonLeave->height() / 2);
}

}  // namespace zantalia
