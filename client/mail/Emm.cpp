#include "client/mail/Emm.h"

#include "client/boot/Interface.h"
#include "client/boot/Kworld.h"
#include "client/core/text/HelperString.h"
#include "client/core/text/StringUtils.h"
#include "client/diag/Serverlog.h"
#include "client/model/Item.h"
#include "client/model/Pcache.h"
#include "client/model/Player.h"
#include "runtime/Clock.h"

namespace zantalia {

using runtime::Xml;

const KemmFilter KemmFilter::GENERAL{0, "profile.email.heading_messages", "profile.email.secondary_messages"},
    KemmFilter::REQUEST{1, "profile.email.heading_requests", ""},
    KemmFilter::NOTIFICATION{2, "profile.email.heading_notifications", "profile.email.secondary_notifications"},
    KemmFilter::ALL{-1, "profile.email.heading_all", ""};

template <class... Values>
static std::string text(const std::string& key, const Values&... values) {
    return LS(key, values...).toString();
}
// Names and numbers come from outside: they are escaped.
template <class... Values>
static std::string markup(const std::string& key, const Values&... values) {
    return LS(key, values...).toHtml();
}

static std::string picture(const std::string& url) {
    if (url.empty()) return {};
    return "<br><img align=\"middle\" height=\"140\" src=\"" + HelperString::escapeHtml(url) + "\"><br>\n";
}

static const std::string kSetBoxPicture = "i/boxes/set";

static std::string pictureOf(const std::string& itemUrl) {
    if (itemUrl.empty()) return {};
    return picture(Interface::imagePathOffset() + Item::s_getInventoryImageURL(itemUrl));
}

// --- reading ---

Emm::Emm(const FString& from, std::string subject, std::string body)
    : name(from.toString()),
      date(runtime::Clock::date()),
      fSystem(true),
      fDisableDelete(true),
      fPromo(true),
      subject_(std::move(subject)),
      messageBody_(std::move(body)) {}

Emm::Emm(const Letter& letter)
    : emailid(letter.id),
      name(runtime::make<Player>(letter.from, letter.fromName)->getName()),
      useridFrom(letter.from),
      date(letter.written),
      fRepliedTo(letter.fReplied),
      fStarred(letter.fSaved),
      fRead(letter.fRead),
      fSystem(letter.system > 0),
      fHtml(letter.fHtml),
      subject_(letter.subject),
      messageBody_(letter.text) {
    if (!letter.picture.empty()) urlHeadshot = Interface::cdnDynamicPersonal() + letter.picture + "/head.png";
    fMarkup_ = fHtml && fSystem;
    const bool fSaysMarkup = fHtml || fSystem;
    if (letter.meta.empty()) return;
    std::string error;
    xmlMeta_ = Xml::parse(letter.meta, &error);
    if (!xmlMeta_) {
        Serverlog::send("Error creating Emm XML metadata; using an empty xml object.\n" + error);
        return;
    }
    readKinds();
    // No player writes these marks.
    const bool fOfServer = fLevelUp || fGift || fContestPrize || fAnniversary || xmlMeta_.child("photos");
    fMarkup_ = fMarkup_ || (fSaysMarkup && fOfServer);
    readWords();
    readInvitations();
    readHonours();
    readSales();
}

void Emm::readKinds() {
    const std::pair<const char*, bool*> kinds[] = {
        {"friend", &fFriendRequest},
        {"childrequest", &fChildRequest},
        {"welcome", &fWelcome},
        {"level", &fLevelUp},
        {"gift", &fGift},
        {"collection", &fCollectionItem},
        {"prize", &fContestPrize},
        {"contest", &fContestRound},
        {"older", &fTurningOlder},
        {"crewprize", &fCrewPrize},
        {"invitedprize", &fFriendElevatorPrize},
        {"boot", &fCrewBoot},
        {"gemgift", &fReceivedGems},
        {"mobilegems", &fReceivedGems},
        {"gems", &fReceivedGems},
        {"coins", &fReceivedCoins},
        {"daily_coins", &fReceivedCoins},
        {"anniversary", &fAnniversary},
        {"trade", &fTrade},
        {"ccexpiresoon", &fCreditCardExpired}};
    for (const auto& [name, kind] : kinds) *kind = *kind || xmlMeta_.child(name);
    fDisableDelete = xmlMeta_.child("email")["status"] == "change";
    if (fLevelUp) fSystem = true;
    const Xml gift = xmlMeta_.child("gift");
    fGiftSetBoxToBeOpened =
        fGift && Kworld::current().fDazmora() && gift["action"] == "set" && gift["category"] != "xf";
    fResidencyGiftToBeOpened = fGift && std::ranges::count(Item::getResidencyGiftIds(), getItemid()) > 0;
    const bool fPlain = xmlMeta_.child("charm_party") || xmlMeta_.child("platinum").flag("invite") || fReceivedGems ||
                        fReceivedCoins || (!Kworld::current().fZantalia() && (fWelcome || fLevelUp));
    fShowHeader = !fPlain;
}

void Emm::write(const char* subject, std::string body) {
    if (subject) subject_ = text(subject);
    messageBody_ = std::move(body);
    fMarkup_ = true;
}

void Emm::addLink(const char* event, const char* key) {
    if (!fMarkup_) write(nullptr, HelperString::escapeHtml(messageBody_));
    messageBody_ +=
        std::string("<a href=\"event:") + event + "\"><font color=\"#6C52AE\">" + markup(key) + "</font></a>";
}

void Emm::addProfileLink(int userid) {
    useridProfileLink = userid;
    addLink(kLinkProfile, "profile.generated_mail.visit_profile");
}

void Emm::readWords() {
    if (fWelcome) {
        const bool fOurs = Kworld::current().fZantalia();
        subject_ = text("profile.welcome_text.title");
        if (fOurs) write(nullptr, htmlWelcome);
    }
    if (xmlMeta_.child("renew")) {
        if (!fMarkup_) write(nullptr, HelperString::escapeHtml(messageBody_));
        messageBody_ += "<br><br>";
        addLink(kLinkRenew, "profile.generated_mail.renew.message");
    }
}

void Emm::readInvitations() {
    if (const Xml invited = xmlMeta_.child("invited")) {
        write(nullptr, markup("profile.generated_mail.invited.message", invited["name"]) + "<br><br>");
        addProfileLink(invited.integer("by"));
    } else {
        for (const char* kind : {"inviter", "inviter_reward"}) {
            const Xml inviter = xmlMeta_.child(kind);
            if (!inviter) continue;
            write(nullptr, markup(std::string("profile.generated_mail.") + kind + ".message", inviter["name"],
                                  inviter["level"], inviter["gems"], inviter["next_level"], inviter["next_gems"]) +
                               "<br><br>");
            addProfileLink(inviter.integer("user"));
            break;
        }
    }
    if (const Xml known = xmlMeta_.child("fbfriend")) {
        write("profile.generated_email.facebook_friend.subject",
              markup("profile.generated_email.facebook_friend.message", known["fb"], known["zt"]) + "<br><br>");
        addProfileLink(known.integer("user"));
        messageBody_ += "<br>" + picture(known["image"]);
    }
}

void Emm::readHonours() {
    if (const Xml heart = xmlMeta_.child("heart")) {
        write("profile.generated_mail.heart.subject",
              markup("profile.generated_mail.heart.message", heart["name"]) + " ");
        addProfileLink(heart.integer("from"));
    }
    if (const Xml round = xmlMeta_.child("contest")) {
        write("profile.generated_email.contest_round.subject",
              markup("profile.generated_email.contest_round.message", round["round"], round["title"], round["alive"]));
        addLink(kLinkInviteFriends, "profile.generated_email.contest_round.invite");
    }
    if (fContestPrize && getItemid() < 0) updateContestPrize("", "");
}

void Emm::readSales() {
    if (const Xml lapsed = xmlMeta_.child("nosale")) {
        if (lapsed.integer("coins") > 0) {
            write(
                "profile.generated_email.marketplace.item_lapse.title",
                markup("profile.generated_email.marketplace.item_lapse.message", lapsed["itemname"], lapsed["coins"]));
        } else {
            write("profile.generated_email.marketplace.item_lapse.title_trade",
                  markup("profile.generated_email.marketplace.item_lapse.message_trade", lapsed["itemname"]));
        }
    }
    if (const Xml sold = xmlMeta_.child("sold")) {
        std::string body = markup("profile.generated_email.marketplace.sell.message", sold["buyer"], sold["itemname"],
                                  StringUtils::formatInteger(sold.integer("coins")));
        if (sold.flag("avatars")) body += markup("profile.generated_email.marketplace.sell.message_from_avatar");
        write("profile.generated_email.marketplace_sell.subject", body + "<br><br>");
        addProfileLink(sold.integer("userid"));
    }
}

// --- words for a reader ---

std::string Emm::getSubject(const Player* player) const {
    const bool fHidden = fFriendRequest && player && !player->isOpenChat();
    return fHidden ? text("profile.generated_mail.friend_request.subject_closed_chat") : subject_;
}

std::string Emm::getMessageBody(const Player* player) const {
    if (!fFriendRequest) return messageBody_;
    const bool fOwnWords = player && player->isOpenChat() && !messageBody_.empty();
    return (fOwnWords ? messageBody_ : text("profile.generated_mail.friend_request.message1", name)) + "\n\n" +
           text("profile.generated_mail.friend_request.message2", name);
}

// --- items ---

int Emm::getItemid() const {
    const std::tuple<bool, const char*, const char*> kinds[] = {
        {fLevelUp, "level", "item"},
        {fGift, "gift", "item"},
        {fContestPrize, "prize", "item"},
        {fCrewPrize, "crewprize", "itemid"},
        {fFriendElevatorPrize, "invitedprize", "itemid"},
        {fAnniversary, "anniversary", "item"}};
    for (const auto& [fKind, element, attribute] : kinds) {
        if (!fKind) continue;
        const int id = xmlMeta_.child(element).integer(attribute, -1);
        return id == 0 ? -1 : id;
    }
    return -1;
}

int Emm::getGiftRank() const { return xmlMeta_.child("gift").integer("rank", -1); }

void Emm::updateItem(const std::string& name, const std::string& url, const std::string& category) {
    if (fLevelUp) return updateLevelUp(name, url, category);
    if (fContestPrize) return updateContestPrize(name, url);
    if (name.empty()) return;  // the server's own words tell it without
    if (fGift) return updateGift(name, url);
    if (fAnniversary) return updateAnniversary(name, url);
    const std::string key =
        std::string("profile.generated_email.") + (fCrewPrize ? "crewprize" : "friend_gem_elevator");
    write((key + ".subject").c_str(), markup(key + ".message", name) + pictureOf(url));
}

void Emm::updateLevelUp(const std::string& name, const std::string& url, const std::string& category) {
    const Xml level = xmlMeta_.child("level");
    const bool fMove = category == "a";
    const std::string key = std::string("profile.generated_mail.level_up.") + (fMove ? "animation" : "other");
    std::string body = markup(key + (level.flag("bonus") ? ".message1_over100" : ".message1"), level["lvl"]);
    if (fMove) {
        if (!name.empty()) body += markup(key + ".message2", name);
        return write(nullptr, body + markup(key + ".message3"));
    }
    if (!name.empty()) body += HelperString::escapeHtml(name) + "<br>";
    write(nullptr, body + pictureOf(url) + markup(key + ".message2"));
}

void Emm::updateGift(const std::string& thing, const std::string& url) {
    const Xml gift = xmlMeta_.child("gift");
    const std::string category = gift["category"];
    const char* key =
        fGiftSetBoxToBeOpened                 ? "profile.generated_email.gift_set_box"
        : category == "f" || category == "xf" ? "profile.generated_mail.gift_furniture"
        : category == "c" || category == "x"  ? "profile.generated_mail.gift_clothing"
        : category == "tote"                  ? "profile.generated_mail.gift_charm"
                                              : "profile.generated_mail.gift";
    write("profile.generated_email.gift.subject",
          markup(key, name, thing) + pictureOf(fGiftSetBoxToBeOpened ? kSetBoxPicture : url));
}

void Emm::updateContestPrize(const std::string& name, const std::string& url) {
    const Xml prize = xmlMeta_.child("prize");
    const std::string contest = text(prize["contest"]);
    const char* key = name.empty() ? "profile.generated_email.contest_coins" : "profile.generated_email.contest_item";
    write("profile.generated_email.contest.subject",
          markup(key, prize["position"], prize["total"], contest, prize["coins"], name) +
              (name.empty() ? "" : pictureOf(url)));
}

void Emm::updateAnniversary(const std::string& name, const std::string& url) {
    const Player& me = *Pcache::playerMe();
    const int month = xmlMeta_.child("anniversary").integer("month") + 1;
    const std::string key = "profile.generated_email.anniversary.message.";
    const char* kind =
        !me.isMember && month == 1                  ? "never_member"
        : !me.isMember                              ? "not_member"
        : month <= me.consecutiveMonthsAsResident() ? "can_open_now"
        : me.getHasRecurringSubscription()
            ? "subscription"
            : "no_subscription";
    write("profile.generated_email.anniversary.subject", markup(key + kind, name, month) + pictureOf(url));
}

}  // namespace zantalia
