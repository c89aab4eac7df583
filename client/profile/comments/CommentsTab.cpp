#include "client/profile/comments/CommentsTab.h"

#include "client/boot/Interface.h"
#include "client/model/CacheFriends.h"
#include "client/model/CrewRanks.h"
#include "client/model/Pcache.h"
#include "client/profile/Profile.h"
#include "client/profile/ProfileMessageHandler.h"
#include "client/profile/ProfilePages.h"
#include "client/profile/ProfileSettings.h"
#include "client/profile/crew/HelperCrews.h"
#include "client/protocol/ClientSocket.h"
#include "client/ui/ButtonUtils.h"
#include "client/ui/Colors.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/Unfinished.h"
#include "client/ui/WaitBox.h"
#include "runtime/Clock.h"
#include "runtime/LastTap.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

static const ProfilePages::Entry kCommentsPage("comments", [](Profile& profile) { return make<CommentsTab>(profile); });

// Who may do something.
enum Audience { kNobody = 1, kFriendsOnly = 3, kEverybody = 5 };

static constexpr std::uint32_t kEvenRow = Colors::Paper, kOddRow = Colors::PaperShade;
static constexpr int kFirstRequest = 16, kLongRequest = 100;
static constexpr int kSubmitButtonWidth = 84, kInputHeight = 36, kLinksHeight = 26, kEnterKey = 13;
static constexpr double kBetweenComments = 20000;  // milliseconds, after two quick ones

// --- who may see ---

bool CommentsTab::isCommentsViewable(const Player& player) {
    const Player& me = *Pcache::playerMe();
    if (me.isYoung() && !player.isYoung()) return false;
    if (player.getUserID() == me.getUserID()) return true;
    const int audience = player.whoCanViewMyComments();
    if (audience == kNobody || (audience == kFriendsOnly && !CacheFriends::fMyFriend(player.getUserID()))) return false;
    return me.whoCanICommunicateWith() != kNobody;
}

// --- the page ---

CommentsTab::CommentsTab(Profile& profile)
    : SpriteProfileContent("profile.path.comments"),
      m_profile(profile),
      m_profilee(profile.playerProfilee),
      m_links(make<PageLinks>(kNumCommentsPerPage)) {
    const int width = ProfileSettings::kContentWidth, height = ProfileSettings::contentHeight(), margin = 8;
    const int listHeight = height - kInputHeight - kLinksHeight - 3 * margin;
    using List = RecordList<Row>;
    const auto makeRow = [this](const Row& row, const LazyimgDob& cell) { return makePane(row, cell.dxWidth()); };
    const auto idOf = [](const Row& row) { return row.comment.m_id.toString(); };
    DrawUtils::fillRoundRect(graphics(), margin, margin, width - 2 * margin, listHeight, kEvenRow, 9);
    m_list = addChild(make<List>(width - 2 * margin, listHeight, List::Rows{.height = 0, .make = makeRow, .id = idOf},
                                 List::Options{.fSupportSelection = false, .alphaBackground = 0}));
    m_list->setPosition(margin, margin);
    addChild(m_links)->setPosition(width - 370, listHeight + 2 * margin);
    m_links->listen("pageChange", this, &CommentsTab::onPage);
    m_links->listen("remove", this, &CommentsTab::onPage);
    buildInput();
    profile.getMessageHandler().listen("error", this, &CommentsTab::onBadWords);
    profile.getMessageHandler().listen("new_comments", this, &CommentsTab::lookAgain);
    ClientSocket::addLostListener(
        {this, [this](const std::string& type) { m_fLost = m_fLost || type == ClientSocket::kTypeInfo; }});

    const Ref<Player> me(Pcache::playerMe());
    if (!m_profilee->isCrew() || me->crewID != m_profilee->getUserID()) {
        request(kFirstRequest);
        return;
    }
    CrewRanks::getMyBooleanProperty(CrewRanks::EDIT_ABOUT, {this, [this](bool fMay) {
                                                                fCanEditAbout = fMay;
                                                                request(kFirstRequest);
                                                            }});
}

void CommentsTab::buildInput() {
    const int width = ProfileSettings::kContentWidth, top = ProfileSettings::contentHeight() - kInputHeight - 8;
    auto box = addChild(make<Sprite>());
    const int boxWidth = width - 16 - kSubmitButtonWidth - 8;
    DrawUtils::fillRoundRect(box->graphics(), 0, 0, boxWidth, kInputHeight, kEvenRow, 9);
    box->setPosition(8, top);
    m_input = DialogBase2::buildTextEntry(
        boxWidth - 16, kInputHeight - 10, false, false, std::nullopt,
        TextHelper::setFormat(14, "FFF_LT55", Colors::Ink));
    m_input->setName("comment");
    m_input->setBorder(false);
    m_input->setBackground(false);
    m_input->setMaxChars(kLongestComment);
    m_input->setPastable(false);
    m_input->setPosition(8, 6);
    box->addChild(m_input);
    m_begun = Unfinished::goOn(unfinished());
    m_input->setText(m_begun);
    Unfinished::watch(*m_input, {this, &CommentsTab::keepText});
    m_input->listen("keyDown", this, [this](KeyboardEvent& event) {
        if (event.keyCode() == kEnterKey) submit();
    });
    auto button = addChild(make<SpriteButtonText>(
        Kbutton::Standard(), LS("profile.submit"), Btncontrol::Function(this, &CommentsTab::submit),
        kSubmitButtonWidth));
    button->setName("submitComment");
    button->setPosition(width - kSubmitButtonWidth - 8, top + (kInputHeight - button->height()) / 2);
}

void CommentsTab::request(int count) {
    m_profile.getMessageHandler().requestComments(m_profilee->getUserID(), 0, count);
}

void CommentsTab::askAnew() {
    m_comments.reset();
    request(kFirstRequest);
}

void CommentsTab::lookAgain() { request(std::max(kFirstRequest, int(m_comments ? m_comments->size() : 0))); }

void CommentsTab::updateComments(const Comments& comments, int total) {
    if (comments.empty() && total > 0) return;  // somebody else's
    const auto fSaid = [&comments](const std::string& text) {
        return std::ranges::any_of(comments, [&text](const Comment& one) {
            return one.m_fromUserID == Interface::userID() && one.m_message == text;
        });
    };
    if (fSaid(m_strComment)) m_strComment.clear();
    if (fSaid(m_begun) && m_input->text() == m_begun) m_input->setText("");  // he had left before it showed
    m_begun.clear();
    // The line broke before it arrived: he can send it again.
    if (std::exchange(m_fLost, false) && m_input->text().empty()) m_input->setText(std::exchange(m_strComment, ""));
    Comments now = comments;
    std::ranges::sort(now, std::ranges::greater(), &Comment::m_id);
    for (const Comment& older : m_comments.value_or(Comments())) {
        if (int(now.size()) < total && older.m_id < now.back().m_id) now.push_back(older);
    }
    if (m_comments == now && m_total == total) return;
    m_comments = std::move(now);
    m_total = total;
    m_links->update(!m_isScrollMode, m_pageIndex, m_total);
    redraw();
    LastTap::changed(*m_list);  // "Delete" of another one may lie there now
    dispatchEvent(Event(NEWPAGE));
}

void CommentsTab::onPage(PaginationEvent& event) {
    m_isScrollMode = event.isScrollMode;
    m_pageIndex = event.newPageIndex;
    m_list->setDuScroll(0);
    m_links->update(!m_isScrollMode, m_pageIndex, m_total);
    redraw();
    dispatchEvent(Event(NEWPAGE));
}

void CommentsTab::redraw() {
    if (m_none) std::exchange(m_none, nullptr)->removeFromParent();
    if (!isCommentsViewable(*m_profilee) || !m_comments || m_comments->empty()) return showNone();
    const int count = int(m_comments->size());
    m_pageIndex = std::min(m_pageIndex, (m_total - 1) / kNumCommentsPerPage);  // the last one may have lost its last
    const int first = m_isScrollMode ? 0 : m_pageIndex * kNumCommentsPerPage;
    const int end = m_isScrollMode ? count : std::min(count, first + kNumCommentsPerPage);
    std::vector<Row> rows;
    for (int i = first; i < end; ++i) rows.push_back({(*m_comments)[std::size_t(i)], i % 2 ? kOddRow : kEvenRow});
    m_list->show(rows);
    // The next page comes while this one is read.
    const int wanted = m_isScrollMode ? count + kLongRequest : first + kFirstRequest;
    if (count < std::min(wanted, m_total)) request(wanted);
}

void CommentsTab::showNone() {
    const std::string name = m_profilee->getName();
    const Player& me = *Pcache::playerMe();
    FString words =
        LS(m_profile.isMe(m_profilee->getUserID()) ? "profile.me_no_comments" : "profile.you_no_comments", name);
    if (!isCommentsViewable(*m_profilee)) {
        words = me.whoCanICommunicateWith() != kEverybody ? LS("profile.comments_com_settings")
                : m_profilee->whoCanViewMyComments() >= kFriendsOnly
                    ? LS("profile.comments_friends_only", name)
                    : LS("profile.comments_nobody", name);
    }
    m_list->show({});
    m_none = m_list->addChild(buildEmpty("Comments_Empty", words, m_list->getDxWidthOuter(), Colors::Violet));
    m_none->setY(32);
}

Ref<CommentPane> CommentsTab::makePane(const Row& row, int width) {
    const Comment& comment = row.comment;
    const int me = Interface::userID();
    const bool fMayDelete = Pcache::playerMe()->isModeratorAdmin() || m_profile.isMe(m_profilee->getUserID()) ||
                            comment.m_fromUserID == me || (m_profilee->isCrew() && fCanEditAbout);
    auto pane = make<CommentPane>(width, comment, fMayDelete, row.color);
    const auto visit = [this, from = comment.m_fromUserID] { m_profile.switchUser(from); };
    pane->listen(CommentPane::CLICK_FROM_NAME, this, visit);
    pane->listen(CommentPane::CLICK_FROM_IMAGE, this, visit);
    pane->listen(CommentPane::DELETE, this, [this, comment] { remove(comment); });
    return pane;
}

void CommentsTab::remove(const Comment& comment) {
    const auto deleted = [this, id = comment.m_id](Kserror status) {
        if (status.fSuccess()) {
            if (!m_comments) return askAnew();  // the list that is on its way still has it
            m_total -= int(std::erase_if(*m_comments, [id](const Comment& one) { return one.m_id == id; }));
            redraw();
            return m_links->update(!m_isScrollMode, m_pageIndex, m_total);
        }
        if (status == Kserror::BadConnection) {  // it may be gone
            askAnew();
            return WaitBox::tell(WaitBox::End::ConnectionLost);
        }
        HelperCrews::tellNoRight(*this);
    };
    m_profile.getMessageHandler().deleteComment(
        comment.m_id, comment.m_fromUserID == Interface::userID(), {this, deleted});
}

// --- writing ---

std::string CommentsTab::unfinished() const { return "comment " + std::to_string(m_profilee->getUserID()); }
void CommentsTab::keepText() { Unfinished::keep(unfinished(), m_input->length() ? m_input->text() : m_strComment); }

std::optional<FString> CommentsTab::refusal() {
    const Player& me = *Pcache::playerMe();
    if (!me.canLeaveComments()) {
        return LS("profile.submit_locked", LockedFeatures::kLeaveComments.getLevelRequired());
    }
    if (m_profile.meIsBlocked()) return LS("profile.blocked_by.1", m_profilee->getName());
    const bool fTooSoon = ccommentSubmit >= 2 && Clock::now() - tickLastCommentSubmit < kBetweenComments;
    return fTooSoon ? std::optional<FString>(LS("profile.submit_time", int(kBetweenComments / 1000))) : std::nullopt;
}

void CommentsTab::submit() {
    if (Pcache::playerMe()->isGuest) keepText();
    if (m_profile.blockGuestAction()) return;
    if (Pcache::playerMe()->canLeaveComments() && m_profile.blockUnverified()) return;
    if (const auto why = refusal()) {
        make<DialogMessageBox>(LS("profile.submit_not_allowed"), *why, std::nullopt, 350)->showFor(*this);
        return;
    }
    const std::string text = m_input->text();
    if (text.empty() || !m_profile.getMessageHandler().canSend()) return;
    ccommentSubmit = (ccommentSubmit + 1) % 4;
    tickLastCommentSubmit = Clock::now();
    m_strComment = text;
    if (!m_profile.getMessageHandler().sendInboxMessage(m_profilee->getUserID(), "", text, false, 0)) return;
    m_input->setText("");
    stage()->setFocus(nullptr);  // a phone's keyboard would push the new comment off the screen
    if (m_pageIndex > 0) {
        PaginationEvent newest("pageChange", 0);
        onPage(newest);
    }
    m_list->setDuScroll(0);  // where it will stand
}

void CommentsTab::onBadWords() {
    ccommentSubmit = std::max(0, ccommentSubmit - 1);
    if (!m_strComment.empty()) m_input->setText(std::exchange(m_strComment, ""));
}

}  // namespace zantalia
