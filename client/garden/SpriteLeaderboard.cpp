#include "client/garden/SpriteLeaderboard.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/text/HelperString.h"
#include "client/core/text/StringUtils.h"
#include "client/core/web/SystemLink.h"
#include "client/garden/GameState.h"
#include "client/model/Player.h"
#include "client/protocol/ClientSocket.h"
#include "client/shell/social/SocialHelper.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteHeadshot.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr int kMostOwn = 4, kMostOthers = 80;

// --- asking ---

MessageHandlerLeaderboard::MessageHandlerLeaderboard(int userid, int scorePlayer, int gameid, Status onStatus,
                                                     int scoretype)
    : player_(userid),
      scorePlayer_(scorePlayer),
      gameid_(gameid),
      scoretype_(scoretype),
      onStatus_(std::move(onStatus)) {
    joinLine();
}

void MessageHandlerLeaderboard::term() { close(); }

void MessageHandlerLeaderboard::request(int most, int size, std::optional<ListedPlayers> players) {
    ask(MsgTag::kTagMessageHighScores, HighScoresWish(gameid_, scoretype_, most, !players, size, std::move(players)));
}

void MessageHandlerLeaderboard::requestScores(Received onReceived) {
    onReceived_ = std::move(onReceived);
    rgleadscore_.clear();
    krequest_ = krequestMe;
    request(kMostOwn, 2, ListedPlayers{{{player_}}});
}

bool MessageHandlerLeaderboard::receivedMessage(Message& message) {
    if (message.getTag() != MsgTag::kTagMessageHighScores) return false;
    const auto list = readRecord<HighScores>(message);
    if (list.gameID != gameid_) return false;
    const Stage stage = std::exchange(krequest_, kNothingAsked);
    if (stage == krequestMe) receivedMine(list.scores);
    if (stage == krequestFacebook || stage == krequestFriend) {
        for (const HighScore& row : list.scores) addRow(row, stage == krequestFacebook);
        stage == krequestFriend ? finish() : requestFriends();
    }
    return false;
}

void MessageHandlerLeaderboard::receivedMine(const std::vector<HighScore>& scores) {
    rgscoreMe_.clear();
    for (const HighScore& row : scores) rgscoreMe_.push_back(row.score);
    std::ranges::sort(rgscoreMe_, std::greater());
    if (!SocialHelper::isConnected()) return requestFriends();
    onStatus_("condo.scores.friends");
    ZTFacebook::getInstance().requestFriends(player_, {this, &MessageHandlerLeaderboard::requestFacebookFriends});
}

void MessageHandlerLeaderboard::requestFacebookFriends(const ZTFacebook::Faceplayers& friends) {
    ListedPlayers there;
    for (const auto& [userid, person] : friends) {
        if (person.faceid != Long()) there.players.push_back({userid});
    }
    if (there.players.empty()) return requestFriends();
    onStatus_("condo.scores.social");
    krequest_ = krequestFacebook;
    request(kMostOthers, 1, there);
}

void MessageHandlerLeaderboard::requestFriends() {
    onStatus_("condo.scores.town");
    krequest_ = krequestFriend;
    request(kMostOthers, 1);
}

// Who is a friend here and there is shown once.
void MessageHandlerLeaderboard::addRow(const HighScore& row, bool fFacebook) {
    Leadscore score{double(row.score), row.userid, row.name, Player::getHeadImageUrl(row.picture), fFacebook};
    const bool fKnown = std::ranges::any_of(rgleadscore_, [&](const Leadscore& known) {
        return known.fFacebookFriend && known.userid == score.userid && known.score == score.score;
    });
    if (fKnown) return;
    const auto friends = ZTFacebook::getInstance().mpuserid_faceplayer.value_or(ZTFacebook::Faceplayers());
    if (const auto person = friends.find(score.userid); fFacebook && person != friends.end()) {
        score.urlThumbFacebook = person->second.urlPicSmall;
        score.nameFacebook = HelperString::trim(person->second.nameFirst + " " + person->second.nameLast);
    }
    rgleadscore_.push_back(std::move(score));
}

void MessageHandlerLeaderboard::finish() {
    std::ranges::sort(rgleadscore_, [](const Leadscore& one, const Leadscore& other) {
        return std::pair(-one.score, one.name) < std::pair(-other.score, other.name);
    });
    std::vector<Leadscore> beaten;
    if (!rgscoreMe_.empty() && rgscoreMe_[0] == scorePlayer_) {
        const int low = rgscoreMe_.size() > 3 ? rgscoreMe_[3] : 0;
        std::ranges::copy_if(rgleadscore_, std::back_inserter(beaten), [&](const Leadscore& row) {
            return row.userid != player_ && row.score < scorePlayer_ && row.score >= low;
        });
    }
    onReceived_(rgleadscore_, beaten);
}

// --- a row ---

namespace {

constexpr int kScoreRow = 56, kHead = 50, kRowsAbove = 3;

class SpriteScoreEntry : public Sprite {
public:
    SpriteScoreEntry(const Leadscore& row, int place, int width, bool fMe, bool fLeadsToGarden) {
        auto area = addChild(make<Sprite>());
        area->graphics().beginFill(0, 0);
        area->graphics().drawRect(0, 0, width, kScoreRow);
        auto background = addChild(ArtLibrary::create(fMe ? "Leaderboard_Item_Me" : "Leaderboard_Item_Default"));
        background->setPosition(2, 2);
        background->setWidth(width - 4);
        // Pictures of the network stand before those of here.
        const double head = SocialHelper::isConnected() ? 105 : 55, name = head + kHead + 7;
        add("#" + std::to_string(place), 8, {.font = Klocalefont::BOLD, .size = 16, .color = Colors::White});
        const bool fNamedThere = !row.nameFacebook.empty() && row.nameFacebook != row.name;
        const auto own = add(
            row.name, name,
            {.font = Klocalefont::NORMAL,
             .size = row.fFacebookFriend ? 14.0 : 16.0,
             .color = row.fFacebookFriend ? kFacebookColor : Colors::White});
        if (fNamedThere) {
            const auto there =
                add(row.nameFacebook, name, {.font = Klocalefont::NORMAL, .size = 14, .color = Colors::White});
            there->setY(kScoreRow / 2.0 + 1 - there->height());
            own->setY(kScoreRow / 2.0 - 1);
        }
        auto score = add(StringUtils::formatInteger(std::int64_t(row.score)), 0,
                         {.font = Klocalefont::NORMAL, .size = 16, .color = Colors::White});
        score->setX(width - score->width() - 8);
        addHead(row.urlThumb, head);
        if (!row.urlThumbFacebook.empty()) addHead(row.urlThumbFacebook, head - kHead - 5);
        setMouseChildren(false);
        if (!fLeadsToGarden) return;
        setButtonMode(true);
        listen("click", this,
               [userid = row.userid](Event&) { SystemLink::navigateTo("garden?userid=" + std::to_string(userid)); });
    }

private:
    static constexpr std::uint32_t kFacebookColor = 0x00C0FF;

    Ref<LocaleTextField> add(const std::string& words, double x, const TextFormat& format) {
        auto text = addChild(TextHelper::buildDialogText(FS(words), format));
        text->setPosition(x, (kScoreRow - text->height()) / 2);
        return text;
    }

    void addHead(const std::string& url, double x) {
        addChild(make<SpriteHeadshot>(url))->load({this, [x](SpriteHeadshot& picture, bool fLoaded) {
                                                       if (!fLoaded || picture.height() == 0) return;
                                                       picture.setScale(kHead / picture.height());
                                                       picture.setPosition(x, (kScoreRow - kHead) / 2.0);
                                                   }});
    }
};

}  // namespace

// --- the list ---

static SpriteListbox::Options leaderboardOptions(bool fCaption) {
    return {.topMargin = fCaption ? 8 + int(1.4 * TextHelper::legible(12)) : 0,
            .bottomMargin = 0,
            .color = Colors::PlumDeep};
}

SpriteLeaderboard::SpriteLeaderboard(const Settings& settings)
    : SpriteListbox(settings.width, settings.height, leaderboardOptions(settings.gameid == GameState::kGameID)),
      settings_(settings) {
    setAutoHideScrollBar(false);
    if (settings.gameid == GameState::kGameID) {
        TextHelper::addDialogText(
            *this, LS("condo.hatch.leaderboard"), 8, 4, TextHelper::setFormat(12, Klocalefont::NORMAL, Colors::White));
    }
    handler_ = make<MessageHandlerLeaderboard>(
        settings.userid, settings.scorePlayer, settings.gameid,
        MessageHandlerLeaderboard::Status(this, &SpriteLeaderboard::setStatus), settings.scoretype);
    handler_->requestScores({this, &SpriteLeaderboard::onScores});
    listen("removedFromStage", this, [this](Event&) { handler_->term(); });
}

SpriteLeaderboard::~SpriteLeaderboard() { handler_->term(); }

void SpriteLeaderboard::setStatus(const char* key) {
    if (status_) status_->removeFromParent();
    status_ = nullptr;
    if (key) {
        status_ = TextHelper::addDialogText(
            *this, LS(key), 10, 34, TextHelper::setFormat(12, Klocalefont::NORMAL, Colors::White));
    }
}

void SpriteLeaderboard::onScores(std::vector<Leadscore> scores, const std::vector<Leadscore>& beaten) {
    setStatus(nullptr);
    int mine = -1;
    for (std::size_t i = 0; i < scores.size(); ++i) {
        Leadscore& row = scores[i];
        row.score *= settings_.scoreMultiplier;
        const bool fMe = row.userid == settings_.userid;
        if (fMe) mine = int(i);
        addItem(make<SpriteScoreEntry>(row, int(i) + 1, getWidth(), fMe, settings_.gameid == GameState::kGameID));
    }
    if (mine >= kRowsAbove) scrollTo((mine - kRowsAbove) * kScoreRow);
    settings_.onReceived(scores, beaten);
}

}  // namespace zantalia
