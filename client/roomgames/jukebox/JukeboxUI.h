#pragma once
#include "client/core/localization/LString.h"
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

class Jukebox;
class Library;
class LocaleTextField;
class Song;
class SongList;
class VolumeControl;

// The panel of a jukebox: its songs, which of them plays and which wait; or only the one that plays, for those who may
// not choose.
class JukeboxUI : public runtime::Sprite {
public:
    static constexpr int kWidth = 280, kHeight = 262;

    JukeboxUI(Jukebox& jukebox, const FString& title, int width = kWidth, int height = kHeight);
    ~JukeboxUI() override;

    void collapse();
    void uncollapse();
    void showVolume(bool fShow);
    void showPlaybackControls(bool fShow);
    void showStatus(bool fShow);
    void enableChangeMusic(bool fEnable);
    void refresh();
    void updateLibrary(const Library& library);
    const FString& title() const { return m_title; }

private:
    void build();
    Ref<runtime::Sprite> playbackButton(const char* icon, void (JukeboxUI::*onClick)());
    void updateStatus();
    void setSongStatus(const Song& song);
    void resizeTo(int height);
    void updateSubtitle();
    bool isCollapsed() const;
    void onSelect();
    void onPlay();
    void onStop();
    void onClose();
    void onIcon();

    Jukebox& m_jukebox;  // which holds this one
    FString m_title;
    int m_width, m_height;
    bool m_fCanChange = true, m_fStatus = true;
    Ref<runtime::DisplayObject> m_background, m_icon, m_strip;
    Ref<LocaleTextField> m_subtitle, m_playing;
    Ref<VolumeControl> m_volume;
    Ref<SongList> m_list;
    Ref<runtime::Sprite> m_playback, m_close;
};

}  // namespace zantalia
