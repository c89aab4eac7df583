#include "client/mail/album/SpritePhotoViewer.h"

#include "client/assets/HelperQload.h"
#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/core/web/SystemLink.h"
#include "client/mail/album/AlbumMessages.h"
#include "client/mail/album/SpritePhtos.h"
#include "client/model/Pcache.h"
#include "client/roomgames/paint/StoredPicture.h"
#include "client/ui/ButtonUtils.h"
#include "client/ui/CleanText.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/TextHelper.h"
#include "client/ui/Unfinished.h"
#include "client/ui/ask.h"
#include "runtime/LastTap.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

static constexpr int kPhotoWidth = 576, kPhotoHeight = 432, kSide = 46;

// A painting's document lies beside its picture.
static void keepPainting(const Phto& photo, const Ref<DialogBase2>& viewer) {
    const std::string document = photo.urlImage.substr(0, photo.urlImage.rfind('.')) + ".xml";
    const auto loaded = [viewer = viewer.get(), owner = photo.ownerID](const LoadedFile& file) {
        viewer->close();
        if (!file.xml) return;
        StoredPicture::send(file.xml.write(), owner);
        SystemLink::navigateTo("place/voririzezor");
    };
    HelperQload::loadFile(document, {viewer, loaded});
}

static DialogBase2::Dlbs buttonsFor(const Ref<Phto>& photo) {
    DialogBase2::Dlbs buttons{DialogBase2::createDlbClose()};
    const bool fToy = Plat::current().fSupportsFeature("voririzezor");
    if (photo->type != Phto::kPainting || !photo->isStored() || !fToy) return buttons;
    const auto paint = [photo = photo.get()](EventDlbClick& click) {
        const Callback<void()> go(
            click.dialog, [photo, viewer = click.dialog.get()] { keepPainting(*photo, Ref<DialogBase2>(viewer)); });
        if (!StoredPicture::isOnlyHere()) return go();
        ask(LS("profile.button.voririzezor"), LS("splatter.another"), go);
    };
    buttons.insert(buttons.begin(), make<Dlb>(LS("profile.button.voririzezor"), Dlb::Function(photo, paint), false));
    return buttons;
}

SpritePhotoViewer::SpritePhotoViewer(const Ref<Phto>& photo, bool fCanEdit, bool fFirst, bool fLast)
    : DialogBase2(kPhotoWidth + 2 * kSide, kPhotoHeight + 130, buttonsFor(photo), FS(" ")),
      photo(photo),
      fCanEdit_(fCanEdit && photo->isStored()),
      caption_(make<Sprite>()) {
    layout();
    auto picture = addChild(SpritePhtos::pictureOf(*photo, kPhotoWidth, kPhotoHeight));
    picture->setPosition(kSide, yTop() + 8);
    addChild(caption_)->setPosition(0, yTop() + kPhotoHeight + 16);
    if (!fFirst) addArrow(-1);
    if (!fLast) addArrow(1);
    showCaption();
}

void SpritePhotoViewer::addArrow(int step) {
    auto arrow = addChild(DrawUtils::makeArrow(step < 0 ? 1.05 : 0, Colors::Violet, 20));
    arrow->setName(step < 0 ? "photoBefore" : "photoAfter");
    arrow->setButtonMode(true);
    countEachTap(*arrow);
    arrow->setPosition(step < 0 ? kSide / 2 : dxWidth - kSide / 2, yTop() + 8 + kPhotoHeight / 2);
    DrawUtils::fillRect(arrow->graphics(), -kSide / 2, -kSide, kSide, 2 * kSide, 0, 0);
    arrow->listen("click", this, [this, step] { dispatchEvent(EventPhotoViewer(step)); });
}

// Words of others are for those who may chat freely.
void SpritePhotoViewer::showCaption() {
    caption_->removeChildren();
    const auto format = TextHelper::setFormat(15, Klocalefont::NORMAL, Colors::Ink);
    const FString words = photo->description.empty() ? FString(LS("profile.album.dialog.photo_view_description"))
                                                     : FString(photo->description);
    if (fCanEdit_) {
        const std::uint32_t color = Kworld::current().fDazmora() ? Colors::Lilac : Colors::Violet;
        auto link = caption_->addChild(ButtonUtils::buildHyperlink(
            words, {this, &SpritePhotoViewer::editCaption}, TextHelper::setFormat(15, Klocalefont::NORMAL, color)));
        link->setName("editCaption");
        link->setX((dxWidth - link->width()) / 2);
    } else if (!photo->description.empty() && Pcache::playerMe()->isOpenChat()) {
        caption_->addChild(TextHelper::buildCenteredLabel(format, words, dxWidth));
    }
}

void SpritePhotoViewer::addBelow(const std::vector<Ref<DisplayObject>>& row) {
    constexpr double kGap = 24;
    double width = -kGap;
    for (const auto& part : row) width += part->width() + kGap;
    double x = (dxWidth - width) / 2;
    for (const auto& part : row) {
        addChild(part)->setPosition(x, yTop() + kPhotoHeight + 40);
        x += part->width() + kGap;
    }
}

void SpritePhotoViewer::follow(const Phto::List& album) {
    const auto now = std::ranges::find(album, photo->photoid, &Phto::photoid);
    if (!photo->isStored() || now == album.end() || (*now)->description == photo->description) return;
    photo->description = (*now)->description;
    showCaption();
}

// Nobody's words go unread.
void SpritePhotoViewer::askToReplace(const Callback<void()>& replace) {
    auto yes = make<Dlb>(LS("profile.pane.words.replace"), Dlb::Function(this, [replace] { replace(); }));
    make<DialogMessageBox>(LS("profile.pane.words.newer"), FS(photo->description), Dlbs{yes, createDlbCancel()})
        ->showFor(*this);
}

void SpritePhotoViewer::editCaption() {
    const std::string what = "caption " + photo->photoid.toString(), shown = photo->description;
    auto entry = buildTextEntry(
        240, 25, false, false, FS(photo->description), TextHelper::setFormat(14, Klocalefont::NORMAL, Colors::Ink));
    entry->setMaxChars(kLongestCaption);
    entry->setName("caption");
    const auto save = [this, what](const std::string& words) {
        Unfinished::take(what);
        photo->description = words;
        showCaption();
        dispatchEvent(EventPhotoViewer(0));
    };
    const auto check = [this, entry, save, shown] {
        const auto go = [this, save, shown, words = entry->text()] {
            if (photo->description == shown || photo->description.empty()) return save(words);
            askToReplace({this, [save, words] { save(words); }});
        };
        CleanText::whenClean(entry->text(), {this, go}, CleanText::kEverybody);
    };
    auto dialog = make<DialogMessageBox>(
        LS("profile.album.dialog.photo_view_description.title"), DialogRows{DialogRows::Row(Ref<DisplayObject>(entry))},
        Dlbs{make<Dlb>(LS("dialog.button_save"), Dlb::Function(this, check)), createDlbCancel()});
    dialog->goOnIn(*entry, what);
    dialog->showFor(*this);
    if (entry->stage()) entry->stage()->setFocus(entry.get());
    entry->setSelection(entry->length(), entry->length());
}

}  // namespace zantalia
