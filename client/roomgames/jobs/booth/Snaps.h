#pragma once
#include "client/roomgames/jobs/booth/BackgroundPreview.h"
#include "client/roomgames/jobs/booth/PhotoPreview.h"

namespace zantalia {

// The photo booth, Say Cheddar. Up to four people stand behind its window, before a background that everybody chooses
// for himself.
class Snaps : public JobRoom {
public:
    Snaps();
    ~Snaps() override;

    void changeBackground(int index);
    void takeSnap();
    int NumUsersInBooth() const { return int(holders().size()); }
    bool isUserInBooth(int userid) const { return slotOf(userid); }

protected:
    void onStart() override;
    void onLoaded() override;
    void onMyExit() override;
    void onEntry(int userid) override;
    void onMessage(const Message& message) override;
    void onTaken(Slot& slot, int userid) override;
    void onFreed(Slot& slot, int userid) override;
    void onControls() override;
    void onMyMove(const Position& to) override;

private:
    std::vector<int> holders() const;
    bool isInside(int userid) const;
    bool isUsersInBoothLoaded() const;
    void onClickOnFrame();
    void removeLoader();
    void leave(runtime::MouseEvent& event);
    void leaveFor(const std::optional<Position>& place);
    void onSomebodyStops(WorldEvent& event);
    void settle(int userid);
    void maskCharacter(int userid);
    void removeMaskFromCharacter(int userid);
    void updateCharacterPositionsInBooth();
    void keepHeadInWindow(int userid, Position at, double ratio);

    std::vector<std::string> urls_;
    std::vector<std::vector<Position>> arrangements_;  // for one, two, three and four
    Ref<runtime::Sprite> background_, floor_, snap_;
    Ref<DisplayObject> enterSign_, loader_;  // the latter until all who are inside are there
    Ref<PhotoPreview> panel_;
    Ref<BackgroundPreview> chooser_;
    std::map<int, Ref<runtime::Sprite>> masks_;
    std::optional<Position> goesTo_;
};

}  // namespace zantalia
