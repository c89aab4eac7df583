#pragma once
#include <map>

#include "client/roomgames/jobs/Job.h"
#include "client/roomgames/jobs/JobMessages.h"
#include "client/roomgames/jobs/JobSign.h"
#include "client/roomgames/jobs/Slot.h"
#include "client/rooms/addons/RoomAddOn.h"
#include "client/ui/PopUpMessage.h"

namespace zantalia {

class RoomSound;
class WorldEvent;

// What all rooms share in which people sit and work. The server says who holds which slot and passes on what each
// program echoes; every program does the same with it, so all see the same room. What only the room knows comes from
// its description (job.xml): slots, clothes, points, notices.
class JobRoom : public RoomAddOn {
public:
    // The title is that of its notices.
    JobRoom(int placeID, FString title) : placeID_(placeID), title_(std::move(title)) {}

    // --- for its parts ---
    // Points for something that the room's table names, or just so many. The server hears the new sum.
    void sendVeskInformationToServer(double points, const std::string& activity = {});
    // The server lets the player say one of the room's lines.
    void sendRoomChat(int id);
    // The server's answer dresses him as he is.
    void requestClothes(int userid);
    // An address of a thing that lies among the images.
    std::string fileOf(const std::string& path) const { return world().getPathOffset() + path; }

    // Into the room at that spot, as large as it is drawn. It takes its taps itself.
    Ref<RoomObject> put(const Ref<DisplayObject>& thing, const std::string& spotName,
                        int layer = WorldClientInterface::DEPTH_SORTED_LAYER);
    Ref<RoomObject> put(const Ref<DisplayObject>& thing, const Position& at,
                        int layer = WorldClientInterface::DEPTH_SORTED_LAYER);
    // Over the room, in the space of its screen. On phones, rows that high grow until a finger can choose one.
    Ref<RoomObject> putOnScreen(const Ref<DisplayObject>& thing, double x, double y, double row = 0);
    // A drawing that can be tapped, named like its spot.
    Ref<runtime::Sprite> putButton(const char* art, const std::string& spotName,
                                   const runtime::Callback<void()>& onClick);
    // A button of art with that text in all its looks.
    Ref<runtime::Sprite> wordedButton(const char* art, const FString& text, const runtime::Callback<void()>& onClick);
    // A thing that the room has already. Where nobody may tap it, taps go on to the room.
    void watchItem(const std::string& name, const runtime::Callback<bool()>& onClick);
    void takeTapsAllOver(const std::string& name);        // also in the gaps of its drawing
    static void glow(DisplayObject* thing, bool fGlows);  // it is what to tap next
    static Ref<runtime::Sprite> tapArea(const std::string& name, double width, double height);

    // A clip of the room's folder, from its beginning to its end, where it stays.
    void playClip(const Ref<runtime::Sprite>& holder, const std::string& file, const runtime::Callback<void()>& onEnd);

    // A thought there would hide what people work with.
    virtual bool isWorkedWith(const runtime::Rect& /*box*/, const DisplayObject& /*space*/) const { return false; }
    // What he taps next: no thought lies on it.
    virtual const DisplayObject* tapsNext() const { return nullptr; }
    std::vector<Ref<RoomObject>> thoughts;  // that show, the earliest first

    // What somebody holds in his hand: a type of the room's table. Anything else empties it.
    void holdInHand(int userid, const std::string& type, bool fShowsRoom = false);
    std::string inHandOf(int userid) const;

    // None when he holds no such slot.
    Slot* slotOf(int userid, const std::string& type = {}) const;
    Slot* freeSlot(const std::string& type) const;
    Slot* firstSlot(const std::string& type) const;  // of that kind, free or not
    Slot* slotAt(int number) const;
    int holderOf(const std::string& type) const;  // of the first one that is taken; 0: none is
    bool isAtWork() const { return myJob(); }     // the player

protected:
    static constexpr double kAnswered = 3000;  // after a loss of the line: by then all is that was still under way
    void onStart() override;
    void onMyExit() override;
    void onMessage(const Message& message) override;
    void onEntry(int userid) override;
    void onExit(int userid) override;

    // --- what happens ---
    virtual void onSlotMade(Slot&) {}
    virtual void onTaken(Slot&, int /*userid*/) {}                  // he is its holder now
    virtual void onFreed(Slot&, int /*userid*/) {}                  // nobody is
    virtual void forgetShift(const Slot&) { fHasWorked_ = false; }  // it ended with the connection, and doesn't count
    virtual void onControls() {}                                    // after all that can change what may be tapped
    using Words = std::vector<std::string>;
    virtual void onEchoMessage(int /*userid*/, const Words& /*words*/) {}  // the words between its colons
    virtual void onMyMove(const Position& /*to*/) {}
    virtual void onReceivedStart(const WorkStarted&) {}
    virtual void onJobTimerExpire(Job&) {}        // the player's clock has run out
    virtual void onReceivedEnd() {}               // the server ends the player's shift
    virtual void dress(int /*userid*/) {}         // who works here, and has just come into view
    virtual bool maySit() const { return true; }  // on a free seat that he taps
    int jobID_ = 0;                               // of his shift, where the server numbers them
    bool fHasWorked_ = false;                     // one shift a visit
    // The thing of that type, as he holds it. Empty: there is none.
    virtual std::string thingFor(int userid, const std::string& type) const;

    // --- slots and jobs ---
    bool request(const Slot& slot, bool fTake);
    // The room takes no taps until he has it, or somebody else was quicker. False: that didn't go out.
    bool claim(const Slot& slot);
    void releaseOldSlot(const Slot& kept);
    Job& addJob(const Slot& slot, DisplayObject* button);
    Job* jobAt(int slot) const;
    Job* myJob() const;
    // Into his work place, over a floor that is closed for guests, and out again.
    void walkToWork(const Slot& slot, const std::string& floor, const runtime::Callback<void()>& onThere);
    void leaveWork(const std::string& floor);
    void closeOnceLeft(const std::string& floor) { closing_ = floor; }
    void openFloor(const std::string& spotName, bool fOpen);
    // Before he fetches something, and after: whoever sat gets his seat back, unless somebody else has taken it.
    void leavePlace();
    void comeBack();
    Position wayOut() const;
    // To a guest, with what that one waits for. He goes there in any case, so his shift doesn't end before.
    void bringTo(const Position& guest, const runtime::Callback<void()>& onThere);
    void quit();
    virtual void endShift() {}
    bool fBrings_ = false;

    // The world takes no taps until the server answers, but never for long.
    void pausePointer();
    void resumePointer();

    Uniform uniformOf(const std::string& element, int userid) const;
    // Somebody has waited too long, or in vain: that shortens the player's shift. The notice says by how many seconds.
    void penalizeMe(int popup, std::vector<FString> args = {});
    void showPopUpBox(int popup, double time, const std::vector<FString>& args = {});
    void closePopUp();
    void closeNotice(int popup);  // if it is this one that shows
    const std::string& popupKey(int popup) const;

private:
    void onReceivedGetSlotsMessage(const SlotList& list);
    void onSlotChange(const SlotChange& news);
    void makeSlot(const Slot::Plan& plan);
    void armSeats();
    void onSeatClick(const Slot& seat);
    void onAnswer(const Slot& slot);
    void onWalkStop(WorldEvent& event);
    void onChanged(int userid);
    void closeBehindMe();
    void placePopUp();

    const int placeID_;
    const FString title_;
    std::vector<Slot::Plan> plans_;
    std::vector<Ref<Slot>> slots_;
    std::vector<std::pair<int, Words>> early_;  // what was said before the slots were known
    std::map<int, Ref<Job>> jobs_;
    std::map<std::string, double> points_;
    std::vector<std::string> popups_;
    struct Held {
        std::string type, url;
        bool fOverGloves = false;
    };
    std::map<int, Held> hands_;
    double score_ = 0;
    int asked_ = -1, leftSeat_ = -1;  // slots: the one he wants, and the one he left for a while
    Position leftPlace_;
    Position goal_;        // of the player's last walk
    bool fQuits_ = false;  // once he has brought that
    std::string closing_;  // a floor that he has to leave first
    Ref<Cancellable> pause_, popUpTimer_;
    std::vector<Ref<JobSign>> signs_;
    Ref<runtime::Sprite> popUpHolder_;
    Ref<RoomObject> popUpPlace_;
    Ref<PopUpMessage> popUp_;
    int shown_ = -1;  // which one that is
};

}  // namespace zantalia
