/*
 * Draws the jukebox's panel and passes taps on to the Jukebox, which decides what they do. The
 * panel doesn't keep what plays or waits: refresh() and updateLibrary() read it anew from the
 * jukebox. It has two shapes, a large one with the song list and a small one with a strip that
 * names the song, and whether list_ has a parent tells which. In the same way playback_ has a
 * parent while its buttons are wanted, so both must be moved by the methods here.
 */
#include "client/roomgames/jukebox/JukeboxUI.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/roomgames/jukebox/Jukebox.h"
#include "client/roomgames/jukebox/SongList.h"
#include "client/roomgames/jukebox/VolumeControl.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr int kMargin = 8, kTextX = 50, kSubtitleY = 18, kStripHeight = 27;
// The list starts at 46 and is 83 lower than the panel, which leaves 37 below it for the close
// button.
static constexpr int kListY = 46, kBelowButtons = 25, kListLess = 83;  // the list's height against the panel's
static constexpr int kPlaybackWidth = 36;

JukeboxUI::JukeboxUI(Jukebox& jukebox, const FString& title, int width, int height)
    : jukebox_(jukebox),
      title_(title.toString().empty() ? LS("jukebox.title") : title),
      width_(width),
      height_(height),
      background_(addChild(ArtLibrary::create("ActionDialog"))),
      icon_(addChild(ArtLibrary::create("MusicIcon"))),
      strip_(ArtLibrary::create("SongDisplayBG")),
      volume_(addChild(make<VolumeControl>(LS("jukebox.volume")))),
      list_(addChild(make<SongList>(width - 2 * kMargin, height - kListLess))) {
    setName("jukebox panel");
    SpriteHelper::keepTaps(*this);  // nobody walks to where the panel hangs
    listen("escape", this, &JukeboxUI::onClose);
    // Must come before the calls below, which use the texts and buttons made in it.
    build();
    updateLibrary(jukebox.getLibrary());
    showPlaybackControls(false);
    uncollapse();
}

JukeboxUI::~JukeboxUI() = default;

void JukeboxUI::build() {
    icon_->setScale(0.75);
    icon_->setPosition(kMargin, 0);
    static_cast<Sprite&>(*icon_).setButtonMode(true);
    icon_->listen("click", this, &JukeboxUI::onIcon);
    auto title =
        TextHelper::addDialogText(*this, title_, kTextX, 1, TextHelper::setFormat(14, Klocalefont::BOLD, 0xFFFFFF));
    title->setMouseEnabled(false);
    subtitle_ = TextHelper::addDialogText(
        *this, LS("jukebox.chooseasong"), kTextX, kSubtitleY, TextHelper::setFormat(10, Klocalefont::NORMAL, 0xA9C4FF));
    volume_->setPosition(width_ - kMargin - VolumeControl::kTrack - 10, 6);
    volume_->listen("change", this, [this] { jukebox_.setVolume(volume_->getVolume(), false); });
    list_->setX(kMargin);
    list_->listen("select", this, &JukeboxUI::onSelect);

    strip_->setWidth(width_ - 2 * kMargin);
    strip_->setPosition(kMargin, kListY);
    playing_ = TextHelper::buildDialogText(LS("jukebox.off"), TextHelper::setFormat(12, Klocalefont::NORMAL, 0));
    // A text 15 high keeps the strip at 27; one of 30 makes it 38, and the text sits 4 below its
    // top.
    const double strip = std::max<double>(kStripHeight, playing_->height() + 8);  // phones have larger letters
    strip_->setHeight(strip);
    playing_->setPosition(kMargin + 12, kListY + (strip - playing_->height()) / 2);

    playback_ = make<Sprite>();
    playback_->addChild(playbackButton("play_Icon", &JukeboxUI::onPlay))->setName("playMusic");
    auto stop = playback_->addChild(playbackButton("stop_icon", &JukeboxUI::onStop));
    stop->setName("stopMusic");
    stop->setX(kPlaybackWidth + 4);
    // Two buttons of 36 and the gap of 4 take 76, so the pair ends at the right margin.
    playback_->setPosition(width_ - kMargin - 2 * kPlaybackWidth - 4, kListY - 4);
    close_ = addChild(make<SpriteButtonText>(
        Kbutton::Small(), LS("dialog.button_close"), Btncontrol::Function(this, &JukeboxUI::onClose)));
    close_->setX((width_ - close_->width()) / 2);
}

Ref<Sprite> JukeboxUI::playbackButton(const char* icon, void (JukeboxUI::*onClick)()) {
    auto button = make<SpriteButton>(Kbutton::Small(), nullptr, kPlaybackWidth);
    auto picture = ArtLibrary::create(icon);
    // Lets a tap on the picture reach the button beneath.
    picture->setTouchable(false);
    picture->setPosition((button->width() - picture->width()) / 2, (button->height() - picture->height()) / 2);
    button->addChild(picture);
    button->listen("click", this, onClick);
    return button;
}

// --- large and small ---

bool JukeboxUI::isCollapsed() const { return !list_->parent(); }

void JukeboxUI::resizeTo(int height) {
    background_->setWidth(width_);
    background_->setHeight(height);
    // The close button hangs from the bottom edge, so it moves with each change of shape.
    close_->setY(height - kMargin - close_->height());
}

void JukeboxUI::collapse() {
    list_->removeFromParent();
    addChild(strip_);
    addChild(playing_);
    // Hidden but not removed: its parent still tells that the buttons are wanted when the panel
    // grows again.
    if (playback_->parent()) playback_->setVisible(false);
    constexpr double kGap = 6;
    // With a strip of 27 this is 87 and the close button's height; larger letters make the small
    // panel higher, too.
    resizeTo(int(strip_->y() + strip_->height() + kGap + close_->height() + kMargin));
    subtitle_->setText(LS("jukebox.nowplaying"));
    updateSubtitle();
}

void JukeboxUI::uncollapse() {
    strip_->removeFromParent();
    playing_->removeFromParent();
    addChild(list_);
    playback_->setVisible(true);
    resizeTo(height_);
    subtitle_->setText(LS("jukebox.chooseasong"));
    // Comes after the list has moved, because the subtitle depends on isCollapsed().
    updateSubtitle();
}

// Phones' letters fill the header: there it stands beside the buttons, or not at all.
void JukeboxUI::updateSubtitle() {
    const bool fPhone = TextHelper::isOnPhone(), fRoom = playback_->parent() && !isCollapsed();
    if (fPhone) subtitle_->setPosition(kMargin, kListY - 6);
    // Elsewhere than on phones it shows in the small panel, or to a player who may choose. On a
    // phone the large panel with its buttons is needed as well.
    subtitle_->setVisible((fCanChange_ || isCollapsed()) && (fRoom || !fPhone));
}

void JukeboxUI::showVolume(bool fShow) { volume_->setVisible(fShow); }

void JukeboxUI::showPlaybackControls(bool fShow) {
    fShow ? addChild(playback_.get()) : playback_->removeFromParent();
    // The list moves down by 25 and loses as much height, from 46 to 71, so its lower edge stays
    // in place.
    const int lower = fShow ? kBelowButtons : 0;
    updateSubtitle();
    list_->setY(kListY + lower);
    list_->resize(width_ - 2 * kMargin, height_ - kListLess - lower);
}

void JukeboxUI::showStatus(bool fShow) {
    fStatus_ = fShow;
    updateStatus();
}

void JukeboxUI::enableChangeMusic(bool fEnable) {
    fCanChange_ = fEnable;
    // The list stays in sight, but its rows take no taps.
    list_->setMouseChildren(fEnable);
    updateSubtitle();
    if (!fEnable) list_->unselectAll();
}

// --- what it shows ---

void JukeboxUI::refresh() {
    volume_->setVolume(jukebox_.getVolume());
    updateStatus();
}

void JukeboxUI::updateLibrary(const Library& library) {
    list_->update(library);
    updateStatus();
}

void JukeboxUI::updateStatus() {
    // "Off" stands unless one of the songs below turns out to be playing.
    playing_->setText(LS("jukebox.off"));
    // A refresh drops the selection, too. A choice made while the music is stopped and there is no
    // queue survives, because addToPlaylist() then returns before its refresh().
    list_->unselectAll();
    for (const Ref<Song>& song : jukebox_.getLibrary().songs()) setSongStatus(*song);
}

void JukeboxUI::setSongStatus(const Song& song) {
    // Comes before the check of fStatus_, so the strip names the song even where the list shows no
    // status.
    if (song.isPlaying()) playing_->setText(FS(song.getDisplayName()));
    if (!fStatus_) return list_->setStatus(song, FS(""));
    const bool fWaits = jukebox_.isSongInPlaylist(song);
    list_->setStatus(song, song.isPlaying() ? LS("jukebox.playing") : fWaits ? LS("jukebox.queued") : FS(""));
}

// --- what people do ---

void JukeboxUI::onSelect() {
    const Ref<Song> song = list_->getSelected();
    // Unknown or already waiting songs, and a second one beside the player's own, are refused and
    // don't stay marked.
    if (song && !jukebox_.addToPlaylist(song->getName())) list_->unselectAll();
}

void JukeboxUI::onPlay() {
    const Ref<Song> current = jukebox_.getLastSongPlayed();
    if (current && current->isPlaying()) return;
    // Read before the list is cleared, or the choice would be lost. It goes before the last song;
    // with neither, the empty name lets the jukebox take a waiting song or a random one.
    const Ref<Song> selected = list_->getSelected();
    list_->unselectAll();
    const Ref<Song>& song = selected ? selected : current;
    jukebox_.start(song ? song->getName() : "");
}

void JukeboxUI::onStop() { jukebox_.stop(); }

void JukeboxUI::onClose() {
    // Closing puts away the panel but doesn't stop the music.
    list_->unselectAll();
    jukebox_.hideUI();
}

void JukeboxUI::onIcon() {
    // Anybody may make the panel small, but only who may change the music gets the list back.
    if (!isCollapsed()) {
        collapse();
    } else if (fCanChange_) {
        uncollapse();
    }
}

}  // namespace zantalia
