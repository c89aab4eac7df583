#pragma once
#include "client/avatar/Person.h"
#include "client/core/time/Delayer.h"
#include "client/protocol/MessageHandler.h"
#include "client/ui/ProgressBar.h"

namespace zantalia {

class AnimationManager;
class ClothingManager;
class PersonBuilder;
class SpriteAvatar;

// Asks for the clothes of the player whose figure a SpriteAvatar shows, and for what oneself wears below another shape.
class SpriteAvatarHandler : public MessageHandler {
public:
    explicit SpriteAvatarHandler(SpriteAvatar& avatar);

    void requestClothes();
    void requestDefaultOutfit();
    bool receivedMessage(Message& message) override;
    bool fSeveral() const override { return true; }
    bool fClothesUpdated() const { return clothesUpdated_; }  // since they were last asked for
    void ignoreAnswer() { waits_ = clothesUpdated_ = false; }
    bool knowsClothes() const { return knows_; }

private:
    SpriteAvatar& avatar_;
    int asked_ = 0;  // answers that are on their way
    bool waits_ = false, knows_ = false, clothesUpdated_ = false;
};

// One player's figure in a window: the profile looks at it through a camera from near or far, a shop dresses it. The
// arrow keys turn it.
class SpriteAvatar : public runtime::Sprite {
public:
    static constexpr char PERSON_LOADED[] = "event_person_loaded";
    static constexpr int kFocalLength = 5000;

    // His record is in the player cache.
    SpriteAvatar(runtime::Container& parent, double x, double y, int userid, double focalLength = kFocalLength);
    ~SpriteAvatar() override;
    void destroy();

    // Places the top of the head, or the feet, on a point of the 2D stage.
    void setXY(double x, double y, bool fTopOfHead);
    void setDepth(double depth);  // 0 is the whole figure; nearer is less
    void reset();
    bool isLoaded() const { return loaded_; }
    ClothingManager* clothingmanager() const;
    void askForClothes();  // he has changed elsewhere
    void askForCovered();  // what is below another shape may be his no longer
    void keepLooks();      // he has just chosen them: an answer that is on its way knows only the last ones
    // Not while they are being asked for, nor after an answer that was ignored: he may have put on something else.
    bool knowsClothes() const;
    void receivedClothes(const MessageBody& clothes);
    void enableRotation(bool fEnabled);

    const int userid;
    Ref<Person> spritePerson;
    Ref<AnimationManager> animationmanager;
    Ref<ProgressBar> spriteProgressBar;

private:
    double headToFeet() const;
    void onProgress();
    void onBuilt();
    void pose();
    void placeByHead();
    void onAdded();
    void onKey(runtime::KeyboardEvent& event);

    Ref<PersonBuilder> builder_;
    Ref<Camera3D> camera_;
    Ref<SpriteAvatarHandler> handler_;
    std::optional<runtime::Point> headPoint_;
    int turningTo_ = 0;  // the view that the last key asked for
    bool loaded_ = false;
};

}  // namespace zantalia
