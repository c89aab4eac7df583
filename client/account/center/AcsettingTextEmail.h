#pragma once
#include "client/account/center/Acsetting.h"

namespace zantalia {

class Player;

// A world may take somebody for confirmed who has no address at all.
bool fHasAddress(const Player& player);
// How the player's address reads in a sentence.
FString shownAddress(const Player& player);

// The player's address, or his parents'. What is typed gets a letter that confirms it.
class AcsettingTextEmail : public AcsettingText {
public:
    explicit AcsettingTextEmail(Player& player);

private:
    static FString description(const Player& player);
    void addStatus(bool fVerified);
    void onSubmitEmail();
    static void tellSent(const std::string& before, const std::string& email, bool fYoung);
    void onPrivacy();

    const Ref<Player> player_;
    const Ref<SpriteButtonText> buttonPrivacy;
    Ref<LocaleTextField> tfVerifiedStatus_;
};

}  // namespace zantalia
