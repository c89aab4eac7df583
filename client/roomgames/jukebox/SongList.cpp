/*
 * Shows songs as rows in a scrolling pane and keeps at most one of them selected. A click on a row
 * drops the old selection, stores the new one and only then raises "select", so a listener can ask
 * getSelected() at once. update() matches the rows to a library by name. A row reads its song's
 * playing flag in layout(), so the flag must be set before setStatus() for the colour to follow.
 */
#include "client/roomgames/jukebox/SongList.h"

#include "client/assets/ArtLibrary.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr std::uint32_t kDefaultTextColor = 0x3880CC, kPlayingTextColor = 0xDD00CC;
static constexpr int kRowMargin = 32, kVisibleWidth = 400, kLeft = 6;

// The panel is larger on phones, and so its letters needn't be.
static int rowHeight() {
    constexpr int kRow = 18, kForFingers = 30;
    return TextHelper::isOnPhone() ? kForFingers : kRow;
}

static Ref<LocaleTextField> rowText(const FString& text) {
    constexpr double kSize = 12, kOnPhone = 15;
    TextFormat letters = TextHelper::setFormat(kSize, Klocalefont::NORMAL, 0x3F90E6);
    if (TextHelper::isOnPhone()) letters.size = kOnPhone;
    auto field = make<LocaleTextField>();
    field->setDefaultTextFormat(letters);
    field->setAutoSize(TextField::AutoSize::Left);
    field->setText(text);
    if (TextHelper::isOnPhone()) field->setYCenter(rowHeight() / 2.0);
    return field;
}

// Members are initialized in the order in which the class declares them, so the title reads the
// parameter before song_ takes it by move. With song_ declared first, the title would read a
// reference already moved from.
SongListEntry::SongListEntry(Ref<Song> song, int width)
    : songTitle_(addChild(rowText(FS(song->getDisplayName())))),
      songStatus_(addChild(rowText(FS("")))),
      song_(std::move(song)),
      width_(width) {
    // The list finds its rows by this name, so it must be the key of the song and not the name on
    // display.
    setName(song_->getName());
    setMouseChildren(false);
    setButtonMode(true);
    listen("rollOver", this, &SongListEntry::onOver);
    listen("rollOut", this, &SongListEntry::onOut);
    layout();
}

void SongListEntry::setStatus(const FString& status) {
    songStatus_->setText(status);
    layout();
    // The band carries its own copies of the texts and their colour, so it has to be built anew
    // after a change.
    if (!highlight_) return;
    onOut();  // the band under the pointer says it, too
    onOver();
}

void SongListEntry::resize(int width) {
    width_ = width;
    layout();
}

void SongListEntry::layout() {
    graphics().clear();
    DrawUtils::fillRect(graphics(), -4, 0, width_ + 8, rowHeight(), Colors::Paper, 0);  // takes taps beside the text
    const std::uint32_t color = song_->isPlaying() ? kPlayingTextColor : kDefaultTextColor;
    songStatus_->setX(width_ - songStatus_->width());
    // Set in full before each clipping, so that a title shortened earlier gets its letters back
    // when there is more room. With a width of 248 and a status 40 wide, 198 remain for it.
    songTitle_->setText(FS(song_->getDisplayName()));
    TextHelper::clipText(*songTitle_, int(width_ - songStatus_->textWidth() - 10));
    for (const Ref<LocaleTextField>& text : {songTitle_, songStatus_}) text->setTextColor(color);
}

static Ref<DisplayObject> mark(double width) {
    Ref<DisplayObject> mark = ArtLibrary::create("SongSelected");
    mark->setWidth(width);
    mark->setHeight(rowHeight());
    mark->setX(-4);
    return mark;
}

// The whole name, however long.
void SongListEntry::onOver() {
    // onOut() removes only the band that highlight_ holds, so a second one would leave the first
    // behind.
    if (highlight_) return;
    auto name = rowText(FS(song_->getDisplayName()));
    name->setTextColor(songTitle_->textColor());
    // Covers the row with 4 to spare on each side, or a longer name: at a row width of 200 a short
    // name gives 208, one of 250 gives 262.
    const double width = std::max<double>(width_ + 8, name->width() + 12);
    auto band = make<Sprite>();
    DrawUtils::fillRect(band->graphics(), -4, -1, width, rowHeight() + 2, Colors::Paper);
    band->addChild(mark(width))->setAlpha(0.6);
    band->addChild(name);
    if (name->width() < width_ - songStatus_->width()) {  // both have room
        auto status = rowText(FS(songStatus_->text()));
        status->setTextColor(songTitle_->textColor());
        status->setX(songStatus_->x());
        band->addChild(status);
    }
    highlight_ = addChild(band);
}

void SongListEntry::onOut() {
    if (highlight_) highlight_->removeFromParent();
    highlight_ = nullptr;
}

void SongListEntry::setSelected(bool fSelected) {
    // The mark itself serves as the flag, so asking for the state that already holds neither adds
    // a second mark nor removes a null one.
    if (fSelected == bool(highlight2_)) return;
    if (fSelected) {
        // Index 0 puts it beneath the texts.
        highlight2_ = addChildAt(mark(width_ + 8), 0);
    } else {
        highlight2_->removeFromParent();
        highlight2_ = nullptr;
    }
}

// --- the list ---

SongList::SongList(int width, int height)
    : ScrollableTabPane(
          width, height,
          Options{.fScroll = true, .topMargin = 4, .bottomMargin = 4, .color = Colors::Paper, .roundedRadius = 8}) {
    SongList::showScrollBar(false);
}

SongListEntry* SongList::findEntry(const std::string& name) const {
    const auto found = std::ranges::find_if(entries_, [&](const auto& entry) { return entry->name() == name; });
    return found == entries_.end() ? nullptr : found->get();
}

void SongList::addSong(const Ref<Song>& song) {
    if (containsSong(*song)) return;
    auto entry = make<SongListEntry>(song, paneWidth_ - kRowMargin);
    // The row keeps this listener, so a strong reference to the row in it would be a cycle that
    // never lets the row go.
    const auto select = [this, row = Weak<SongListEntry>(entry)] {
        unselectAll();
        selected_ = Ref<SongListEntry>(row.get());
        selected_->setSelected(true);
        dispatchEvent(Event("select"));
    };
    entry->listen("click", this, select);
    entries_.push_back(entry);
    insert(entry);
    layout();
}

// Rows whose name the library no longer has go first; then addSong() skips the names that already
// have a row. The first loop runs over a copy because it erases from entries_. A lost selection is
// forgotten without a "select".
void SongList::update(const Library& library) {
    for (const Ref<SongListEntry>& entry : std::vector(entries_)) {
        if (library.getSong(entry->name())) continue;
        if (selected_ == entry) selected_ = nullptr;
        remove(entry);
        std::erase(entries_, entry);
    }
    for (const Ref<Song>& song : library.songs()) addSong(song);
    layout();
}

void SongList::layout() {
    int y = 0;
    for (const Ref<SongListEntry>& entry : entries_) {
        entry->setPosition(kLeft, y);
        y += rowHeight();
    }
    // By now y is the height of all rows together: three of 18 give 54.
    updateScrollBar(y);
}

void SongList::setStatus(const Song& song, const FString& status) {
    if (SongListEntry* entry = findEntry(song.getName())) entry->setStatus(status);
}

Ref<Song> SongList::getSelected() const { return selected_ ? selected_->song() : nullptr; }

void SongList::unselectAll() {
    if (selected_) selected_->setSelected(false);
    selected_ = nullptr;
}

// Opens the clip to a fixed width, so that the band of a long name may reach beyond the pane. It
// needs a clip that is already set, and comes after the base class's part, which may set the clip
// anew.
static void widen(Sprite& contents) {
    Rect clip = *contents.scrollRect();
    clip.width = kVisibleWidth;
    contents.setScrollRect(clip);
}

void SongList::resize(int width, int height) {
    ScrollableTabPane::resize(width, height);
    widen(*getContents());
}
void SongList::showScrollBar(bool fShow) {
    ScrollableTabPane::showScrollBar(fShow);
    widen(*getContents());
}

}  // namespace zantalia
