#include "client/mail/album/SpriteAlbum2.h"

#include "client/assets/ArtLibrary.h"
#include "client/assets/ImageLoadHelper.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/web/SystemLink.h"
#include "client/mail/album/DialogFBPhotoMessage.h"
#include "client/mail/album/DialogSendPhotos.h"
#include "client/mail/album/SpritePhotoViewer.h"
#include "client/model/CrewRanks.h"
#include "client/model/Pcache.h"
#include "client/model/PhotoCache.h"
#include "client/profile/Profile.h"
#include "client/profile/ProfileDisplay.h"
#include "client/profile/ProfilePages.h"
#include "client/profile/ProfileSettings.h"
#include "client/profile/crew/HelperCrews.h"
#include "client/shell/social/SocialHelper.h"
#include "client/shell/social/ZTFacebook.h"
#include "client/ui/Colors.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

static const ProfilePages::Entry kAlbumPage("album", [](Profile& profile) { return make<SpriteAlbum2>(profile); });

namespace {

struct Part {
    const char *icon, *label, *title;
    Phto::Type type;
};
constexpr Part kParts[] = {
    {"photo", "profile.album.path_photos", "profile.album.albumphotos", Phto::kPhoto},
    {"photo_upload", "profile.album.path_upload", "profile.album.albumupload", Phto::kAll},
    {"splatter", "profile.album.path_splatters", "profile.album.albumsplatters", Phto::kPainting},
    {"photo", "profile.album.path_all", "profile.album.albumall", Phto::kAll}};
enum { kUpload = 1, kEverything = 3 };

const Npe::Children& partNodes() {
    static const auto& nodes = *[] {
        auto* made = new Npe::Children;
        for (const Part& part : kParts) {
            const auto icon = [art = part.icon](Npe&, bool) {
                auto holder = make<Sprite>();
                auto picture = holder->addChild(ArtLibrary::create(art));
                picture->setScale(0.5);
                return holder;
            };
            made->push_back(make<Npe>("", icon, std::nullopt, LS(part.label)));
        }
        return made;
    }();
    return nodes;
}

int partOf(const Npe* npe) {
    const auto found = std::ranges::find(partNodes(), npe, [](const Ref<Npe>& one) { return one.get(); });
    return found == partNodes().end() ? -1 : int(found - partNodes().begin());
}

}  // namespace

SpriteAlbum2::SpriteAlbum2(Profile& profile)
    : SpriteProfileContent("profile.path.album"),
      profile_(profile),
      userid_(profile.getUserID()),
      fMyAlbum_(profile.isMe(profile.getUserID())),
      fCanEdit_(fMyAlbum_),
      handler_(make<MessageHandlerAlbum>()) {
    const int width = ProfileSettings::kContentWidth, height = ProfileSettings::contentHeight();
    photos_ = make<SpritePhtos>(width, height);
    upload_ = make<SpriteUploadPage>(width, height, handler_);
    for (SpritePhtos* grid : {photos_.get(), upload_->photos().get()}) {
        grid->listen(SpritePhtos::PHTO_CHECK, this, &SpriteAlbum2::onCheck);
        grid->listen(EventPhtoClick::PHTO_CLICK, this, [this](EventPhtoClick& event) { open(event.phto); });
    }
    handler_->listen(EventReceivedAlbum::RECEIVED_ALBUM, this, &SpriteAlbum2::onAlbum);
    handler_->listen(EventManageAlbum::PHOTOS_NAMED, this, [this](EventManageAlbum& event) {
        refresh();
        if (event.status == Kserror::InsufficientPrivilege) HelperCrews::tellNoRight(*this);
    });
    handler_->listen(
        EventManageAlbum::PHOTOS_CREW_MOVED, this, [this](EventManageAlbum& event) { onMovedToCrew(event.status); });
    if (fMyAlbum_) PhotoCache::changed().registerObserver({this, &SpriteAlbum2::onNewPictures});
    CacheCrewRanks::ensureUserRankAndCrew({this, &SpriteAlbum2::onRanks});
    upload_->listen(EventPhotosSaved::PHOTOS_SAVED, this, [this] {
        if (upload_->parent() && upload_->photos()->fEmpty()) {
            goTo(partNodes().front());
        } else {
            refresh();
        }
    });
}

// --- its parts ---

void SpriteAlbum2::visit(const Ref<Npath>& npath, const Npath*) {
    path_ = npath->clone();
    const bool fWaiting = fMyAlbum_ && !PhotoCache::instance().isEmpty();
    const bool fToUpload = npath->hasNpe(ProfilePages::npe("album.upload").get()) && fWaiting;
    const int part = partOf(npath->npeTail());
    npe_ = partNodes()[std::size_t(part >= 0 ? part : fToUpload ? kUpload : kEverything)];
    title = kParts[partOf(npe_.get())].title;
    const bool fUpload = partOf(npe_.get()) == kUpload;
    photos_->removeFromParent();
    upload_->removeFromParent();
    if (fUpload) {
        addChild(upload_);
        upload_->showCamera();
    } else {
        addChild(photos_);
    }
    refresh();
}

Ref<Npath> SpriteAlbum2::crumbs(const Ref<Npath>& npath) {
    auto path = npath->clone();
    if (partOf(path->npeTail()) >= 0 || path->npeTail() == ProfilePages::npe("album.upload")) path->trimTail();
    if (path->npeTail() != ProfilePages::npe("album")) path->add(ProfilePages::npe("album"));
    return path;
}

ProfileSubnav::Items SpriteAlbum2::getSubNavMap() {
    ProfileSubnav::Items items;
    for (const Ref<Npe>& npe : partNodes()) {
        const bool fUpload = partOf(npe.get()) == kUpload;
        if (fUpload && (!fMyAlbum_ || PhotoCache::instance().isEmpty())) continue;
        items.push_back({.itemId = int(items.size()), .npeItem = npe, .selected = npe == npe_});
    }
    return items;
}

void SpriteAlbum2::handleSubNavClick(EventSubnavClick& event) {
    if (event.subnavItem.npeItem != npe_) goTo(event.subnavItem.npeItem);
}

void SpriteAlbum2::goTo(const Ref<Npe>& npe) {
    auto path = crumbs(path_);
    path->add(npe);
    dispatchEvent(EventNpathNav(path));
}

SpritePhtos& SpriteAlbum2::current() const { return upload_->parent() ? *upload_->photos() : *photos_; }

// --- what is in it ---

void SpriteAlbum2::refresh() {
    if (current().fEmpty()) showEmpty(true);
    look();
}

void SpriteAlbum2::onAlbum(EventReceivedAlbum& event) {
    if (event.userid != userid_ || !npe_) return;
    const bool fOther = std::pair(count_, most_) != std::pair(event.cphotoCurrent, event.cphotoMaxCapacity);
    count_ = event.cphotoCurrent;
    most_ = event.cphotoMaxCapacity;
    upload_->setPhotoSlots(most_ - count_);
    const bool fNew = photos_->showPhotos(event.rgphto, kParts[partOf(npe_.get())].type);
    showEmpty(false);
    if (fOther || fNew) getDisplay()->syncDisplay();
}

void SpriteAlbum2::showEmpty(bool fLoading) {
    if (empty_) std::exchange(empty_, nullptr)->removeFromParent();
    if (!current().fEmpty()) return;
    empty_ = addChild(make<Sprite>());
    const auto text = [](const char* key, double size, const char* font) {
        return TextHelper::buildDialogText(LS(key), TextHelper::setFormat(size, font, Colors::Cream));
    };
    auto title = empty_->addChild(
        text(fLoading ? "dialog.loading_text" : "profile.album.message.empty_title", 22, Klocalefont::BOLD));
    title->setX((ProfileSettings::kContentWidth - title->width()) / 2);
    empty_->setY(300);
    if (fLoading) return;
    auto drawing = empty_->addChild(ArtLibrary::create("Album_Empty"));
    drawing->setPosition((ProfileSettings::kContentWidth - drawing->width()) / 2, -14 - drawing->height());
    std::vector<Ref<DisplayObject>> row;
    if (kParts[partOf(npe_.get())].type == Phto::kPainting) {
        row = {text("profile.album.message.empty_splatter", 16, Klocalefont::NORMAL)};
    } else {
        row = {text("profile.album.message.empty_message1", 16, Klocalefont::NORMAL), ArtLibrary::create("Icon_Camera"),
               text("profile.album.message.empty_message2", 16, Klocalefont::NORMAL)};
    }
    double width = -8;
    for (const auto& part : row) width += part->width() + 8;
    double x = (ProfileSettings::kContentWidth - width) / 2;
    for (const auto& part : row) {
        const Rect drawn = empty_->addChild(part)->bounds(empty_.get());
        part->setPosition(x - drawn.x, 56 - drawn.center().y);
        x += drawn.width + 8;
    }
}

// The player can take some while the album is open.
void SpriteAlbum2::onNewPictures() {
    upload_->showCamera();
    if (upload_->parent()) showEmpty(false);
    if (parent()) getDisplay()->syncDisplay();
}

// --- what one does with them ---

void SpriteAlbum2::onCheck() { getDisplay()->syncDisplay(); }

// Who may take photos out of the crew's album may put some in.
void SpriteAlbum2::onRanks(ParamsCrewRanks* ranks) {
    if (!ranks || !ranks->crewRanks) return;
    const auto may = [&](const char* right) { return ranks->crewRanks->getBooleanProperty(ranks->userRank, right); };
    if (!may(CrewRanks::DELETE_PHOTOS)) return;
    fMaySendToCrew_ = fMyAlbum_ && may(CrewRanks::SEND_PHOTOS);
    fCanEdit_ = fMyAlbum_ || Pcache::playerMe()->crewID == userid_;
    if (parent()) getDisplay()->syncDisplay();
}

std::vector<TabItem> SpriteAlbum2::getTabMap() {
    if (current().fEmpty()) return {};
    const int chosen = int(current().rgphtoSelected().size());
    const bool fAll = chosen == int(current().rgphto().size());
    const auto button = [this](const char* key, std::function<void()> what) {
        auto made = make<SpriteButtonText>(
            Kbutton::SmallLowerCase(), LS(key), Btncontrol::Function(this, [what] { what(); }), 90, 24);
        made->setName(key);
        return made;
    };
    const bool fStored = chosen > 0 && !upload_->parent();
    std::vector<TabItem> items;
    items.push_back({button(fAll ? "profile.album.button.unselect_all" : "profile.album.button.select_all",
                            [this, fAll] { current().selectAll(!fAll); })});
    if (chosen > 0 && fCanEdit_) items.push_back({button("profile.album.button.trash", [this] { askToDelete(); })});
    if (fStored && SocialHelper::isConnected()) {
        items.push_back({ZTFacebook::getSpriteImageUploadButton({this, &SpriteAlbum2::postToNetwork})});
    }
    if (fStored) items.push_back({button("profile.album.button.email", [this] { mail(); })});
    if (fStored && fMaySendToCrew_) {
        items.push_back({button("profile.album.sendtocrew", [this] {
            moving_ = WaitBox::open();
            const bool fSent = handler_->moveToCrew(photos_->rgphtoSelected(), Pcache::playerMe()->crewID);
            if (!fSent) moving_->end(WaitBox::End::ConnectionLost);
        })});
    }
    if (most_ >= 0 && fCanEdit_) {
        items.push_back({TextHelper::buildDialogText(
            LS("profile.album.message.photo_slots_remaining", most_ - count_, most_),
            TextHelper::setFormat(13, Klocalefont::NORMAL, Colors::Cream))});
    }
    return items;
}

void SpriteAlbum2::askToDelete() {
    const int chosen = int(current().rgphtoSelected().size());
    if (chosen == 0) return;
    const std::string key = "profile.ablum.dialog.delete.";
    auto remove = make<Dlb>(LS("profile.button.delete"), Dlb::Function(this, &SpriteAlbum2::deleteSelected));
    make<DialogMessageBox>(LS(key + "title"), LS(key + (chosen == 1 ? "message.singular" : "message.plural"), chosen),
                           DialogBase2::Dlbs{remove, DialogBase2::createDlbNegative(LS("profile.button.cancel"))})
        ->showFor(*this);
}

void SpriteAlbum2::deleteSelected() {
    const Phto::List chosen = current().rgphtoSelected();
    if (!upload_->parent()) {
        photos_->showPhotos(photos_->rgphtoSelected(false));
        count_ -= int(chosen.size());
        getDisplay()->syncDisplay();
        handler_->deletePhotos(chosen, userid_);
        return refresh();  // its own answer may get lost
    }
    upload_->remove(chosen);
    if (upload_->photos()->fEmpty()) goTo(partNodes().front());
}

void SpriteAlbum2::onMovedToCrew(Kserror status) {
    if (!moving_ || !std::exchange(moving_, nullptr)->end(WaitBox::End::Answered)) return;
    const std::string dialog = "profile.album.dialog_crew_move.";
    const std::string key =
        status.fSuccess()                          ? dialog + "success"
        : status == Kserror::InsufficientPrivilege ? "profile.error.insufficient_privilege"
        : status == Kserror::Full
            ? dialog + "full"
            : dialog + "unexpected";
    DialogBase2::Dlbs buttons = {DialogBase2::createDlbClose()};
    if (status.fSuccess()) {
        const auto view = [] {
            SystemLink::navigateTo("profile/album?userid=" + std::to_string(Pcache::playerMe()->crewID));
        };
        buttons.insert(buttons.begin(), make<Dlb>(LS(dialog + "button_view_album"), Dlb::Function(this, view)));
        refresh();
    }
    make<DialogMessageBox>(LS(key + ".title"), LS(key + ".message"), buttons)->showFor(*this);
}

// --- by e-mail ---

// As any letter, this one stays open whatever becomes of the page.
void SpriteAlbum2::mail() {
    std::vector<Long> ids;
    for (const Ref<Phto>& photo : photos_->rgphtoSelected()) ids.push_back(photo->photoid);
    make<DialogSendPhotos>(std::move(ids), profile_.playerProfilee->isCrew() ? userid_ : 0)->showModal();
}

// The network takes pictures, not addresses.
void SpriteAlbum2::postToNetwork() {
    const Phto::List chosen = photos_->rgphtoSelected();
    if (chosen.size() > DialogFBPhotoMessage::kMostAtOnce)
        return make<DialogFBPhotoMessage>(int(chosen.size()))->showFor(*this);
    std::vector<std::string> urls, captions;
    for (const Ref<Phto>& photo : chosen) {
        urls.push_back(photo->urlImage);
        captions.push_back(photo->description);
    }
    const auto onLoaded = [captions](ImageLoadHelper& loader, bool) {
        DialogFBPhotoMessage::Thumbs pictures;
        for (int i = 0; i < loader.getTotal(); ++i) {
            if (loader.getContent(i)) pictures.push_back(SpriteHelper::buildBitmapdata(*loader.getContent(i)));
        }
        DialogFBPhotoMessage::postPhotos(pictures, captions, "albumPhoto");
    };
    loading_ = make<ImageLoadHelper>(urls, nullptr, ImageLoadHelper::Complete(this, onLoaded));
    loading_->load();
}

// --- one of them ---

void SpriteAlbum2::open(const Ref<Phto>& photo) {
    const Phto::List& all = current().rgphto();
    const bool fFirst = photo == all.front(), fLast = photo == all.back();
    auto viewer = make<SpritePhotoViewer>(photo, fCanEdit_, fFirst, fLast);
    viewer->listen(EventPhotoViewer::PHOTO_VIEWER, this, [this, one = viewer.get()](EventPhotoViewer& event) {
        onViewer(*one, event.step);
    });
    handler_->listen(EventReceivedAlbum::RECEIVED_ALBUM, viewer, [one = viewer.get()](EventReceivedAlbum& event) {
        one->follow(event.rgphto);
    });
    viewer->showFor(*this);
}

void SpriteAlbum2::onViewer(SpritePhotoViewer& viewer, int step) {
    if (step == 0) {
        handler_->namePhoto(viewer.photo, userid_);
        return;
    }
    const Phto::List all = current().rgphto();
    const auto at = std::ranges::find_if(all, [&](const Ref<Phto>& one) {  // the album may have come anew
        return one == viewer.photo || (one->isStored() && one->photoid == viewer.photo->photoid);
    });
    const auto next = at - all.begin() + step;
    viewer.close();
    if (at != all.end() && next >= 0 && next < std::ssize(all)) open(all[std::size_t(next)]);
}

}  // namespace zantalia
