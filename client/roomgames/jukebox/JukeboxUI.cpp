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
static constexpr int kListY = 46, kBelowButtons = 25, kListLess = 83;  // the list's height against the panel's
static constexpr int kPlaybackWidth = 36;

JukeboxUI::JukeboxUI(Jukebox& jukebox, const FString& title, int width, int height)
    : m_jukebox(jukebox),
      m_title(title.toString().empty() ? LS("jukebox.title") : title),
      m_width(width),
      m_height(height),
      m_background(addChild(ArtLibrary::create("ActionDialog"))),
      m_icon(addChild(ArtLibrary::create("MusicIcon"))),
      m_strip(ArtLibrary::create("SongDisplayBG")),
      m_volume(addChild(make<VolumeControl>(LS("jukebox.volume")))),
      m_list(addChild(make<SongList>(width - 2 * kMargin, height - kListLess))) {
    setName("jukebox panel");
    SpriteHelper::keepTaps(*this);  // nobody walks to where the panel hangs
    listen("escape", this, &JukeboxUI::onClose);
    build();
    updateLibrary(jukebox.getLibrary());
    showPlaybackControls(false);
    uncollapse();
}

JukeboxUI::~JukeboxUI() = default;

void JukeboxUI::build() {
    m_icon->setScale(0.75);
    m_icon->setPosition(kMargin, 0);
    static_cast<Sprite&>(*m_icon).setButtonMode(true);
    m_icon->listen("click", this, &JukeboxUI::onIcon);
    auto title =
        TextHelper::addDialogText(*this, m_title, kTextX, 1, TextHelper::setFormat(14, "FFF_LT65Bold", 0xFFFFFF));
    title->setMouseEnabled(false);
    m_subtitle = TextHelper::addDialogText(
        *this, LS("jukebox.chooseasong"), kTextX, kSubtitleY, TextHelper::setFormat(10, "FFF_LT55", 0xA9C4FF));
    m_volume->setPosition(m_width - kMargin - VolumeControl::kTrack - 10, 6);
    m_volume->listen("change", this, [this] { m_jukebox.setVolume(m_volume->getVolume(), false); });
    m_list->setX(kMargin);
    m_list->listen("select", this, &JukeboxUI::onSelect);

    m_strip->setWidth(m_width - 2 * kMargin);
    m_strip->setPosition(kMargin, kListY);
    m_playing = TextHelper::buildDialogText(LS("jukebox.off"), TextHelper::setFormat(12, "FFF_LT55", 0));
    const double strip = std::max<double>(kStripHeight, m_playing->height() + 8);  // phones have larger letters
    m_strip->setHeight(strip);
    m_playing->setPosition(kMargin + 12, kListY + (strip - m_playing->height()) / 2);

    m_playback = make<Sprite>();
    m_playback->addChild(playbackButton("play_Icon", &JukeboxUI::onPlay))->setName("playMusic");
    auto stop = m_playback->addChild(playbackButton("stop_icon", &JukeboxUI::onStop));
    stop->setName("stopMusic");
    stop->setX(kPlaybackWidth + 4);
    m_playback->setPosition(m_width - kMargin - 2 * kPlaybackWidth - 4, kListY - 4);
    m_close = addChild(make<SpriteButtonText>(
        Kbutton::Small(), LS("dialog.button_close"), Btncontrol::Function(this, &JukeboxUI::onClose)));
    m_close->setX((m_width - m_close->width()) / 2);
}

Ref<Sprite> JukeboxUI::playbackButton(const char* icon, void (JukeboxUI::*onClick)()) {
    auto button = make<SpriteButton>(Kbutton::Small(), nullptr, kPlaybackWidth);
    auto picture = ArtLibrary::create(icon);
    picture->setTouchable(false);
    picture->setPosition((button->width() - picture->width()) / 2, (button->height() - picture->height()) / 2);
    button->addChild(picture);
    button->listen("click", this, onClick);
    return button;
}

// --- large and small ---

bool JukeboxUI::isCollapsed() const { return !m_list->parent(); }

void JukeboxUI::resizeTo(int height) {
    m_background->setWidth(m_width);
    m_background->setHeight(height);
    m_close->setY(height - kMargin - m_close->height());
}

void JukeboxUI::collapse() {
    m_list->removeFromParent();
    addChild(m_strip);
    addChild(m_playing);
    if (m_playback->parent()) m_playback->setVisible(false);
    constexpr double kGap = 6;
    resizeTo(int(m_strip->y() + m_strip->height() + kGap + m_close->height() + kMargin));
    m_subtitle->setText(LS("jukebox.nowplaying"));
    updateSubtitle();
}

void JukeboxUI::uncollapse() {
    m_strip->removeFromParent();
    m_playing->removeFromParent();
    addChild(m_list);
    m_playback->setVisible(true);
    resizeTo(m_height);
    m_subtitle->setText(LS("jukebox.chooseasong"));
    updateSubtitle();
}

// Phones' letters fill the header: there it stands beside the buttons, or not at all.
void JukeboxUI::updateSubtitle() {
    const bool fPhone = TextHelper::isOnPhone(), fRoom = m_playback->parent() && !isCollapsed();
    if (fPhone) m_subtitle->setPosition(kMargin, kListY - 6);
    m_subtitle->setVisible((m_fCanChange || isCollapsed()) && (fRoom || !fPhone));
}

void JukeboxUI::showVolume(bool fShow) { m_volume->setVisible(fShow); }

void JukeboxUI::showPlaybackControls(bool fShow) {
    fShow ? addChild(m_playback.get()) : m_playback->removeFromParent();
    const int lower = fShow ? kBelowButtons : 0;
    updateSubtitle();
    m_list->setY(kListY + lower);
    m_list->resize(m_width - 2 * kMargin, m_height - kListLess - lower);
}

void JukeboxUI::showStatus(bool fShow) {
    m_fStatus = fShow;
    updateStatus();
}

void JukeboxUI::enableChangeMusic(bool fEnable) {
    m_fCanChange = fEnable;
    m_list->setMouseChildren(fEnable);
    updateSubtitle();
    if (!fEnable) m_list->unselectAll();
}

// --- what it shows ---

void JukeboxUI::refresh() {
    m_volume->setVolume(m_jukebox.getVolume());
    updateStatus();
}

void JukeboxUI::updateLibrary(const Library& library) {
    m_list->update(library);
    updateStatus();
}

void JukeboxUI::updateStatus() {
    m_playing->setText(LS("jukebox.off"));
    m_list->unselectAll();
    for (const Ref<Song>& song : m_jukebox.getLibrary().songs()) setSongStatus(*song);
}

void JukeboxUI::setSongStatus(const Song& song) {
    if (song.isPlaying()) m_playing->setText(FS(song.getDisplayName()));
    if (!m_fStatus) return m_list->setStatus(song, FS(""));
    const bool fWaits = m_jukebox.isSongInPlaylist(song);
    m_list->setStatus(song, song.isPlaying() ? LS("jukebox.playing") : fWaits ? LS("jukebox.queued") : FS(""));
}

// --- what people do ---

void JukeboxUI::onSelect() {
    const Ref<Song> song = m_list->getSelected();
    if (song && !m_jukebox.addToPlaylist(song->getName())) m_list->unselectAll();
}

void JukeboxUI::onPlay() {
    const Ref<Song> current = m_jukebox.getLastSongPlayed();
    if (current && current->isPlaying()) return;
    const Ref<Song> selected = m_list->getSelected();
    m_list->unselectAll();
    const Ref<Song>& song = selected ? selected : current;
    m_jukebox.start(song ? song->getName() : "");
}

void JukeboxUI::onStop() { m_jukebox.stop(); }

void JukeboxUI::onClose() {
    m_list->unselectAll();
    m_jukebox.hideUI();
}

void JukeboxUI::onIcon() {
    if (!isCollapsed()) {
        collapse();
    } else if (m_fCanChange) {
        uncollapse();
    }
}

}  // namespace zantalia
