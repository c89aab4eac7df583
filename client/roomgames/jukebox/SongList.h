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
    const Ref<Song>& song() const { return song_; }
    void setStatus(const FString& status);
    void setSelected(bool fSelected);
    void resize(int width);

private:
    void layout();
    void onOver();
    void onOut();

    Ref<LocaleTextField> songTitle_, songStatus_;
    Ref<Song> song_;
    int width_;
    Ref<runtime::DisplayObject> highlight_, highlight2_;  // under the pointer; selected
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

    std::vector<Ref<SongListEntry>> entries_;
    Ref<SongListEntry> selected_;
};

}  // namespace zantalia
