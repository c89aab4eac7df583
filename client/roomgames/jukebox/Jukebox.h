#pragma once
#include "client/roomgames/IJukebox.h"
#include "client/roomgames/jukebox/Library.h"
#include "runtime/Sprite.h"

namespace zantalia {

class JukeboxMessageHandler;
class JukeboxUI;
class Message;
class RoomSound;

// Plays the songs of a room, of its description or of the records that lie about, one after the other. Its panel lets
// people choose; JukeboxMessageHandler keeps all who are here in step.
class Jukebox : public runtime::Sprite, public IJukebox, public IComponent {
public:
    static constexpr char CHANGE[] = "change";  // the player chose a song
    // Who may change the music, or else the number of a slot: whoever holds it.
    static constexpr int kAnybody = -1, kRoomOwner = -2;

    Jukebox();
    ~Jukebox() override;
    bool initComponent() override { return true; }
    void worldClientInit(const Ref<WorldClientInterface>& wci) override;

    void init() override;
    void readFromXML(const runtime::Xml& description) override;
    void addSongsFromXML(const runtime::Xml& description) override;
    void removeSongsFromXML(const runtime::Xml& description) override;
    void setCanChangeMusic(bool fCan) override;
    std::string getMode() const override { return mode_; }
    double getVolume() const override { return volume_; }
    void setVolume(double volume) override { setVolume(volume, false); }
    void setVolume(double volume, bool fSendMsg);
    void pause() override;
    void resume() override;
    void showUI() override;
    void hideUI() override;

    // --- what people do, with the panel or the room's things ---
    void start(const std::string& songName = {});  // without a name: the next one, or any
    void stop();
    bool addToPlaylist(const std::string& songName);

    // --- what the room hears ---
    void begin();  // nothing plays here yet
    void receivedPlaylistUpdate(const std::string& names);
    void receivedSongStart(const std::string& name);
    void receivedSongEnd(const std::string& name);

    const Library& getLibrary() const { return library_; }
    bool isSongInPlaylist(const Song& song) const { return playlist_.contains(&song); }
    const Ref<Song>& getLastSongPlayed() const { return songPlaying_; }
    std::string getString(const std::string& key) const;
    int getRoomOwner() const;
    int whoCanChangeMusic() const { return whoCanChangeMusic_; }
    bool isPersonInRoom(int userid) const;
    void sendMessage(Message& message);

private:
    void readSettings(const runtime::Xml& settings);
    void setMode(const std::string& mode);
    Ref<Song> songToStart(const std::string& name) const;
    void playSong(const Ref<Song>& song, bool fSendMsg = false);
    void playNextSong(const Song* last);
    void silence(const Song* except = nullptr);
    void askWhatPlays();
    void refresh();
    void showWaiting();
    void closeWaiting();
    void onSoundStarted(runtime::Event& event);
    void onSoundStopped(runtime::Event& event);
    void onMessage(runtime::Event& event);
    void onReveal();
    void onAction(runtime::Event& event);
    void setListening(bool fListen);
    void end();

    Library library_;
    PlayList playlist_;
    double volume_ = 0.5;
    Ref<WorldClientInterface> wci_;
    Ref<JukeboxMessageHandler> msgHandler_;
    Ref<JukeboxUI> ui_;
    std::string title_;
    bool queueEnabled_ = true;
    int uiType_ = 1;  // 1: all, 2: without buttons, 3: without the volume, too; 0: no panel
    int whoCanChangeMusic_ = kAnybody;
    bool canChangeMusic_ = false;
    Ref<RoomSound> soundPlaying_;
    Ref<Song> songPlaying_;    // or the last one that did
    Ref<Song> songQueued_;     // the player's own, while it waits
    double insistsUntil_ = 0;  // on it, once: somebody else may choose at the same moment
    std::string mode_ = PLAY;
};

}  // namespace zantalia
