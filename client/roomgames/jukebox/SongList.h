#pragma once
#include "client/core/localization/LString.h"
#include "client/roomgames/jukebox/Library.h"
#include "client/ui/ScrollableTabPane.h"

namespace zantalia {

class LocaleTextField;

// One row: the song's name, and whether it plays or waits.
class SongListEntry : public runtime::Sprite {
public:
    SongListEntry(Ref<Song> song, int width);
    const Ref<Song>& song() const { return m_song; }
    void setStatus(const FString& status);
    void setSelected(bool fSelected);
    void resize(int width);

private:
    void layout();
    void onOver();
    void onOut();

    Ref<LocaleTextField> m_songTitle, m_songStatus;
    Ref<Song> m_song;
    int m_width;
    Ref<runtime::DisplayObject> m_highlight, m_highlight2;  // under the pointer; selected
};

// The songs of a library, one of them selected. Raises "select".
class SongList : public ScrollableTabPane {
public:
    SongList(int width, int height);
    void addSong(const Ref<Song>& song);
    void update(const Library& library);
    void setStatus(const Song& song, const FString& status);
    bool containsSong(const Song& song) const { return findEntry(song.getName()); }
    Ref<Song> getSelected() const;  // or none
    void unselectAll();
    void resize(int width, int height);
    void showScrollBar(bool fShow) override;

private:
    SongListEntry* findEntry(const std::string& name) const;
    void layout();

    std::vector<Ref<SongListEntry>> m_entries;
    Ref<SongListEntry> m_selected;
};

}  // namespace zantalia
