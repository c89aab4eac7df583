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
    TextFormat letters = TextHelper::setFormat(kSize, "FFF_LT55", 0x3F90E6);
    if (TextHelper::isOnPhone()) letters.size = kOnPhone;
    auto field = make<LocaleTextField>();
    field->setDefaultTextFormat(letters);
    field->setAutoSize(TextField::AutoSize::Left);
    field->setText(text);
    if (TextHelper::isOnPhone()) field->setYCenter(rowHeight() / 2.0);
    return field;
}

SongListEntry::SongListEntry(Ref<Song> song, int width)
    : m_songTitle(addChild(rowText(FS(song->getDisplayName())))),
      m_songStatus(addChild(rowText(FS("")))),
      m_song(std::move(song)),
      m_width(width) {
    setName(m_song->getName());
    setMouseChildren(false);
    setButtonMode(true);
    listen("rollOver", this, &SongListEntry::onOver);
    listen("rollOut", this, &SongListEntry::onOut);
    layout();
}

void SongListEntry::setStatus(const FString& status) {
    m_songStatus->setText(status);
    layout();
    if (!m_highlight) return;
    onOut();  // the band under the pointer says it, too
    onOver();
}

void SongListEntry::resize(int width) {
    m_width = width;
    layout();
}

void SongListEntry::layout() {
    graphics().clear();
    DrawUtils::fillRect(graphics(), -4, 0, m_width + 8, rowHeight(), Colors::Paper, 0);  // takes taps beside the text
    const std::uint32_t color = m_song->isPlaying() ? kPlayingTextColor : kDefaultTextColor;
    m_songStatus->setX(m_width - m_songStatus->width());
    m_songTitle->setText(FS(m_song->getDisplayName()));
    TextHelper::clipText(*m_songTitle, int(m_width - m_songStatus->textWidth() - 10));
    for (const Ref<LocaleTextField>& text : {m_songTitle, m_songStatus}) text->setTextColor(color);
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
    if (m_highlight) return;
    auto name = rowText(FS(m_song->getDisplayName()));
    name->setTextColor(m_songTitle->textColor());
    const double width = std::max<double>(m_width + 8, name->width() + 12);
    auto band = make<Sprite>();
    DrawUtils::fillRect(band->graphics(), -4, -1, width, rowHeight() + 2, Colors::Paper);
    band->addChild(mark(width))->setAlpha(0.6);
    band->addChild(name);
    if (name->width() < m_width - m_songStatus->width()) {  // both have room
        auto status = rowText(FS(m_songStatus->text()));
        status->setTextColor(m_songTitle->textColor());
        status->setX(m_songStatus->x());
        band->addChild(status);
    }
    m_highlight = addChild(band);
}

void SongListEntry::onOut() {
    if (m_highlight) m_highlight->removeFromParent();
    m_highlight = nullptr;
}

void SongListEntry::setSelected(bool fSelected) {
    if (fSelected == bool(m_highlight2)) return;
    if (fSelected) {
        m_highlight2 = addChildAt(mark(m_width + 8), 0);
    } else {
        m_highlight2->removeFromParent();
        m_highlight2 = nullptr;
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
    const auto found = std::ranges::find_if(m_entries, [&](const auto& entry) { return entry->name() == name; });
    return found == m_entries.end() ? nullptr : found->get();
}

void SongList::addSong(const Ref<Song>& song) {
    if (containsSong(*song)) return;
    auto entry = make<SongListEntry>(song, m_paneWidth - kRowMargin);
    const auto select = [this, row = Weak<SongListEntry>(entry)] {
        unselectAll();
        m_selected = Ref<SongListEntry>(row.get());
        m_selected->setSelected(true);
        dispatchEvent(Event("select"));
    };
    entry->listen("click", this, select);
    m_entries.push_back(entry);
    insert(entry);
    layout();
}

void SongList::update(const Library& library) {
    for (const Ref<SongListEntry>& entry : std::vector(m_entries)) {
        if (library.getSong(entry->name())) continue;
        if (m_selected == entry) m_selected = nullptr;
        remove(entry);
        std::erase(m_entries, entry);
    }
    for (const Ref<Song>& song : library.songs()) addSong(song);
    layout();
}

void SongList::layout() {
    int y = 0;
    for (const Ref<SongListEntry>& entry : m_entries) {
        entry->setPosition(kLeft, y);
        y += rowHeight();
    }
    updateScrollBar(y);
}

void SongList::setStatus(const Song& song, const FString& status) {
    if (SongListEntry* entry = findEntry(song.getName())) entry->setStatus(status);
}

Ref<Song> SongList::getSelected() const { return m_selected ? m_selected->song() : nullptr; }

void SongList::unselectAll() {
    if (m_selected) m_selected->setSelected(false);
    m_selected = nullptr;
}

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
