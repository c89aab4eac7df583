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
    const FString& title() const { return title_; }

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

    Jukebox& jukebox_;  // which holds this one
    FString title_;
    int width_, height_;
    bool fCanChange_ = true, fStatus_ = true;
    Ref<runtime::DisplayObject> background_, icon_, strip_;
    Ref<LocaleTextField> subtitle_, playing_;
    Ref<VolumeControl> volume_;
    Ref<SongList> list_;
    Ref<runtime::Sprite> playback_, close_;
};

}  // namespace zantalia
