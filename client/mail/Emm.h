#pragma once
#include "client/core/localization/LString.h"
#include "client/mail/Letter.h"
#include "client/protocol/Message.h"
#include "runtime/Xml.h"

namespace zantalia {

class Player;
using runtime::Ref;

// How the server sorts letters.
struct KemmFilter {
    int value;
    const char *label, *secLabel;  // keys of texts; the second one may be empty

    int getValue() const { return value; }
    FString getLabel() const { return LS(label); }
    FString getSecLabel() const { return *secLabel ? FString(LS(secLabel)) : FString(); }

    static const KemmFilter GENERAL, REQUEST, NOTIFICATION, ALL;
};

// A letter in the player's box. What the town writes about, its metadata tell; the words for it are the program's own.
class Emm : public runtime::Shared {
public:
    using List = std::vector<Ref<Emm>>;
    // Links inside a body.
    static constexpr char kLinkProfile[] = "onLinkProfile", kLinkRenew[] = "onLinkRenew",
                          kLinkInviteFriends[] = "onLinkInviteFriends";

    explicit Emm(const Letter& letter);
    // What the town offers, as a letter that stays.
    Emm(const FString& from, std::string subject, std::string body);

    std::string getSubject(const Player* player) const;
    std::string getMessageBody(const Player* player) const;
    // Whether the body is markup. What players write never is.
    bool isMarkup() const { return fMarkup_; }

    int getGiftRank() const;
    // What it tells of, or -1. Its name and picture come with one of the calls below; both may be missing.
    int getItemid() const;
    void updateItem(const std::string& name, const std::string& url, const std::string& category);

    static inline std::string htmlWelcome;  // what a newcomer should know

    Long emailid;
    std::string name, urlHeadshot;
    int useridFrom = 0, useridProfileLink = 0;
    std::int64_t date = 0;
    bool fRepliedTo = false, fStarred = false, fRead = false, fSystem = false, fHtml = false, fDisableDelete = false;
    bool fShowHeader = true;
    bool fFriendRequest = false, fChildRequest = false, fWelcome = false, fLevelUp = false, fGift = false,
         fCollectionItem = false, fContestPrize = false, fContestRound = false, fTurningOlder = false,
         fCrewPrize = false, fFriendElevatorPrize = false, fCrewBoot = false, fAnniversary = false,
         fCreditCardExpired = false, fReceivedGems = false, fReceivedCoins = false, fTrade = false,
         fGiftSetBoxToBeOpened = false, fResidencyGiftToBeOpened = false, fPromo = false;

private:
    void readKinds();
    void readWords();
    void readInvitations();
    void readHonours();
    void readSales();
    void write(const char* subject, std::string body);
    void addLink(const char* event, const char* text);
    void addProfileLink(int userid);
    void updateLevelUp(const std::string& name, const std::string& url, const std::string& category);
    void updateGift(const std::string& thing, const std::string& url);
    void updateContestPrize(const std::string& name, const std::string& url);
    void updateAnniversary(const std::string& name, const std::string& url);

    std::string subject_, messageBody_;
    runtime::Xml xmlMeta_;
    bool fMarkup_ = false;
};

}  // namespace zantalia
