#pragma once
#include "client/condo/IFurnitureObject.h"
#include "runtime/DisplayObject.h"
#include "runtime/Xml.h"

namespace zantalia {

class IJukebox;
class StereoPlaylist;

// What makes a piece of furniture a jukebox: it brings the room's jukebox along and remembers whether it plays, and how
// loud. All of them together know the records that lie about.
class JukeboxInterface : public runtime::Shared, public IFurnitureBehavior {
public:
    // To be called once a visit.
    static void sinit(Ref<WorldClientInterface> world);
    static void addPlaylist(const Ref<StereoPlaylist>& pack);
    static void removePlaylist(const Ref<StereoPlaylist>& pack);
    static void enable(bool fTaps);
    static bool isJukeboxInRoom();
    static void enableChangeMusic(bool fCan);

    explicit JukeboxInterface(runtime::Xml description);
    void init(FurnitureObject* object, const Ref<WorldClientInterface>& world) override;
    void onPlaced(bool fEdit) override;
    void onRemoved() override;
    void onShown() override;
    void setState(int state) override;
    int getState() const override { return state_; }

    void addMusic(const runtime::Xml& songs);
    void removeMusic(const runtime::Xml& songs);
    void hideUI();

private:
    void onLoaded(const Ref<runtime::DisplayObject>& module);
    void setListening(bool fListen);
    void onClick(runtime::Event& event);
    void onPlay();
    void onStop();
    void onChange();
    void applyState();

    runtime::Weak<FurnitureObject> object_;
    Ref<runtime::DisplayObject> module_;
    IJukebox* jukebox_ = nullptr;  // the module
    runtime::Xml xml_;
    int state_ = 0;
    bool fLoading_ = false, fApplying_ = false;
};

}  // namespace zantalia
