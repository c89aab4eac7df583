#include "client/garden/SpriteLeaderboard.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/StringUtils.h"
#include "client/core/helpers/SystemLink.h"
#include "client/model/Player.h"
#include "client/protocol/ClientSocket.h"
#include "client/shell/social/SocialHelper.h"
#include "client/shell/social/ZTFacebook.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteHeadshot.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr int kMostOwn = 4, kMostFriends = 80;

// --- asking ---

MessageHandlerLeaderboard::MessageHandlerLeaderboard(std::int32_t player, int scorePlayer, int gameid, Status onStatus,
                                                     int scoretype)
    : m_player(player),
      m_scorePlayer(scorePlayer),
      m_gameid(gameid),
      m_scoretype(scoretype),
      m_onStatus(std::move(onStatus)) {
    m_type = ClientSocket::kTypeInfo;
    setSocket(ClientSocket::cloneInfoSocket(*this));
}

void MessageHandlerLeaderboard::term() {
    if (getSocket()) getSocket()->quit();
}

Ref<Message> MessageHandlerLeaderboard::makeRequest(int most, bool fFriends, int size) const {
    Ref<Message> message = createMessage(MsgTag::kTagMessageHighScores);
    message->addInteger(Tag::kTagGameID, m_gameid);
    message->addInteger(Tag::kTagType, m_scoretype);
    message->addInteger(Tag::kTagMax, most);
    message->addBoolean(Tag::kTagFriend, fFriends);
    message->addInteger(Tag::kTagSize, size);
    return message;
}

void MessageHandlerLeaderboard::requestScores(Received onReceived) {
    m_onReceived = std::move(onReceived);
    m_rgleadscore.clear();
    m_krequest = krequestMe;
    const Ref<Message> message = makeRequest(kMostOwn, false, 2);
    message->createChild(Tag::kTagUser).createChild(Tag::kDBUsers).addInteger(Tag::kDBUserId, m_player);
    sendMessage(*message);
}

bool MessageHandlerLeaderboard::receivedMessage(Message& message) {
    if (message.getTag() != MsgTag::kTagMessageHighScores || m_krequest == kDone) return false;
    if (message.getInteger(Tag::kTagGameID) != m_gameid) return false;
    if (m_krequest == krequestMe) {
        m_rgscoreMe.clear();
        for (const MessageBody* row : message.children()) m_rgscoreMe.push_back(row->getInteger(Tag::kDBScore));
        std::ranges::sort(m_rgscoreMe, std::greater());
        m_onStatus("Requesting Zantalia scores...");
        m_krequest = krequestFriend;
        sendMessage(*makeRequest(kMostFriends, true, 1));
        return false;
    }
    for (const MessageBody* row : message.children()) {
        m_rgleadscore.push_back({double(row->getInteger(Tag::kDBScore)), row->getInteger(Tag::kDBUserId),
                                 row->getString(Tag::kDBName),
                                 Player::getHeadImageUrl(row->getString(Tag::kDBThumbnailURL))});
    }
    finish();
    return false;
}

// Friends from the social network go by the name and face that they have there.
static void useNetworkNames(std::vector<Leadscore>& scores) {
    const auto& friends = ZTFacebook::getInstance().mpuserid_faceplayer;
    if (!SocialHelper::isConnected() || !friends) return;
    for (Leadscore& row : scores) {
        const auto found = friends->find(row.userid);
        if (found == friends->end()) continue;
        row.stName = found->second.stNameFirst + " " + found->second.stNameLast;
        row.urlThumb = found->second.urlPicSmall;
    }
}

void MessageHandlerLeaderboard::finish() {
    m_krequest = kDone;
    useNetworkNames(m_rgleadscore);
    std::ranges::sort(m_rgleadscore, [](const Leadscore& one, const Leadscore& other) {
        return std::pair(-one.score, one.stName) < std::pair(-other.score, other.stName);
    });
    std::vector<Leadscore> beaten;
    if (!m_rgscoreMe.empty() && m_rgscoreMe[0] == m_scorePlayer) {
        const int low = m_rgscoreMe.size() > 3 ? m_rgscoreMe[3] : 0;
        std::ranges::copy_if(m_rgleadscore, std::back_inserter(beaten), [&](const Leadscore& row) {
            return row.userid != m_player && row.score < m_scorePlayer && row.score >= low;
        });
    }
    m_onReceived(m_rgleadscore, beaten);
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
        const auto add = [&](const std::string& words, double x, bool fBold) {
            auto text = addChild(TextHelper::buildDialogText(
                FS(words), TextHelper::setFormat(16, fBold ? "FFF_LT65Bold" : "FFF_LT55", Colors::White)));
            text->setPosition(x, (kScoreRow - text->height()) / 2);
            return text;
        };
        add("#" + std::to_string(place), 8, true);
        add(row.stName, 112, false);
        auto score = add(StringUtils::formatInteger(std::int64_t(row.score)), 0, false);
        score->setX(width - score->width() - 8);
        auto head = addChild(make<SpriteHeadshot>(row.urlThumb));
        head->load({this, [](SpriteHeadshot& picture, bool fLoaded) {
                        if (!fLoaded || picture.height() == 0) return;
                        picture.setScale(kHead / picture.height());
                        picture.setPosition(55, (kScoreRow - kHead) / 2.0);
                    }});
        setMouseChildren(false);
        if (!fLeadsToGarden) return;
        setButtonMode(true);
        addEventListener("click", {this, [user = row.userid](Event&) {
                                       SystemLink::navigateTo("garden?userid=" + std::to_string(user));
                                   }});
    }
};

}  // namespace

// --- the list ---

static SpriteListbox::Options leaderboardOptions(bool fCaption) {
    return {.topMargin = fCaption ? 24 : 0, .bottomMargin = 0, .color = Colors::PlumDeep};
}

SpriteLeaderboard::SpriteLeaderboard(const Settings& settings)
    : SpriteListbox(settings.width, settings.height, leaderboardOptions(settings.gameid == kCritterGame)),
      m_settings(settings) {
    setAutoHideScrollBar(false);
    if (settings.gameid == kCritterGame) {
        TextHelper::addDialogText(*this, LS("condo.hatch.leaderboard"), 8, 4,
                                  TextHelper::setFormat(12, "FFF_LT55", Colors::White));
    }
    m_handler = make<MessageHandlerLeaderboard>(settings.userid, settings.scorePlayer, settings.gameid,
                                                MessageHandlerLeaderboard::Status(this, &SpriteLeaderboard::setStatus),
                                                settings.scoretype);
    m_handler->requestScores({this, &SpriteLeaderboard::onScores});
    addEventListener("removedFromStage", {this, [this](Event&) { m_handler->term(); }});
}

SpriteLeaderboard::~SpriteLeaderboard() {
    m_handler->term();
}

void SpriteLeaderboard::setStatus(const char* text) {
    if (m_status) m_status->removeFromParent();
    m_status = nullptr;
    if (text) {
        m_status =
            TextHelper::addDialogText(*this, FS(text), 10, 34, TextHelper::setFormat(12, "FFF_LT55", Colors::White));
    }
}

void SpriteLeaderboard::onScores(std::vector<Leadscore> scores, const std::vector<Leadscore>& beaten) {
    setStatus(nullptr);
    int mine = -1;
    for (std::size_t i = 0; i < scores.size(); ++i) {
        Leadscore& row = scores[i];
        row.score *= m_settings.scoreMultiplier;
        const bool fMe = row.userid == m_settings.userid;
        if (fMe) mine = int(i);
        addItem(make<SpriteScoreEntry>(row, int(i) + 1, getWidth(), fMe, m_settings.gameid == kCritterGame));
    }
    if (mine >= kRowsAbove) scrollTo((mine - kRowsAbove) * kScoreRow);
    m_settings.onReceived(scores, beaten);
}

}  // namespace zantalia
