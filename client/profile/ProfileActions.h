#pragma once
#include <functional>

#include "client/profile/FamilyRequests.h"
#include "client/profile/ProfileButton.h"
#include "client/profile/ProfileEvents.h"

namespace zantalia {

class Player;
class Profile;

// What whoever looks at a profile can do there: the buttons below the page and around it, and what each does.
class ProfileActions : public runtime::Shared {
public:
    explicit ProfileActions(Profile& profile);
    // Why the player can't write to him: one of them doesn't want it. Needs his details.
    static std::optional<FString> refusalToWrite(const Player& player);
    // The server sent it back: with its bad words marked, or for another reason.
    static void tellNotSent(int to, const char* title, const std::string& subject, const std::string& text);

    void build();  // for the profile that is shown now
    void renew();  // by news of him or of the player; who is about to tap one finds it there

private:
    using Things = std::vector<Ref<runtime::DisplayObject>>;
    void fill();
    void show();
    std::string describe() const;
    void layout();
    FString heartWords() const;
    FString blockWords() const;
    Ref<ProfileButton> add(const char* name, const char* icon, const FString& label, void (ProfileActions::*action)(),
                           double iconScale = 1);
    void addDialog(const char* dialog, const char* icon, const char* label);
    void buildForPlayer();
    void buildForCrew();
    void addVisit(const FString& label, const std::string& floor = {});
    void addEditBackground();
    void addFeature(const char* dialog, const char* icon, const char* tip);
    void addFeature(const char* name, const char* icon, const char* tip, const runtime::Callback<void()>& open);
    void buyOutfit();

    void adopt();
    void gift();
    void onAdoption(const std::string& whom, Kserror status);
    void heart();
    void sendHeart(const Ref<Player>& him);
    void readHeart(bool fGiven);
    void onHeart(const Ref<Player>& him, Kserror status);
    void takeHeartBack(const Player& him);
    void sendMessage();
    void addFriend();
    void removeFriend();
    void block();
    void report();
    void disconnect();
    void leaveCrew();
    void ifLastInCrew(std::function<void(bool)> then);
    void askToLeaveCrew(bool fLast);
    void onLeftCrew(EventLeavingCrew& event);
    void onLost(const std::string& connectionType);
    void visit();
    void editBackground();
    void applyColor(const Ref<Player>& player, int color);
    std::optional<FString> refusalToVisit() const;
    void unlessRefused(const char* title, const std::function<std::optional<FString>()>& refusal,
                       const std::function<void()>& go);
    std::string name() const;

    Profile& profile_;
    bool fLeavesCrew_ = false;  // no answer yet
    std::vector<Ref<ProfileButton>> buttons_;
    Things features_, places_;
    Ref<ProfileButton> heart_, block_, friend_;
};

}  // namespace zantalia
