#include "client/profile/comments/CommentsTab.h"

#include "client/boot/Interface.h"
#include "client/core/localization/Klocalefont.h"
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
static constexpr int kFirstRequest = 16;
static constexpr int kSubmitButtonWidth = 84, kInputHeight = 36, kLinksHeight = 26;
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
      profile_(profile),
      profilee_(profile.playerProfilee),
      links_(make<PageLinks>(kNumCommentsPerPage, kMostLettersAtOnce)) {
    const int width = ProfileSettings::kContentWidth, height = ProfileSettings::contentHeight(), margin = 8;
    const int listHeight = height - kInputHeight - kLinksHeight - 3 * margin;
    using List = RecordList<Row>;
    const auto makeRow = [this](const Row& row, const LazyimgDob& cell) { return makePane(row, cell.dxWidth()); };
    const auto idOf = [](const Row& row) { return row.comment.id.toString(); };
    DrawUtils::fillRoundRect(graphics(), margin, margin, width - 2 * margin, listHeight, kEvenRow, 9);
    list_ = addChild(make<List>(width - 2 * margin, listHeight, List::Rows{.height = 0, .make = makeRow, .id = idOf},
                                List::Options{.fSupportSelection = false, .alphaBackground = 0}));
    list_->setPosition(margin, margin);
    addChild(links_)->setPosition(width - 370, listHeight + 2 * margin);
    links_->listen("pageChange", this, &CommentsTab::onPage);
    links_->listen("remove", this, &CommentsTab::onPage);
    buildInput();
    profile.getMessageHandler().listen("error", this, &CommentsTab::onBadWords);
    profile.getMessageHandler().listen("new_comments", this, &CommentsTab::lookAgain);
    ClientSocket::addLostListener(
        {this, [this](const std::string& type) { fLost_ = fLost_ || type == ClientSocket::kTypeInfo; }});

    const Ref<Player> me(Pcache::playerMe());
    if (!profilee_->isCrew() || me->crewID != profilee_->getUserID()) {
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
    input_ = DialogBase2::buildTextEntry(
        boxWidth - 16, kInputHeight - 10, false, false, std::nullopt,
        TextHelper::setFormat(14, Klocalefont::NORMAL, Colors::Ink));
    input_->setName("comment");
    input_->setBorder(false);
    input_->setBackground(false);
    input_->setMaxChars(kLongestComment);
    input_->setPastable(false);
    input_->setPosition(8, 6);
    box->addChild(input_);
    begun_ = Unfinished::goOn(unfinished());
    input_->setText(begun_);
    Unfinished::watch(*input_, {this, &CommentsTab::keepText});
    input_->listen("keyDown", this, [this](KeyboardEvent& event) {
        if (event.keyCode() == key::Enter) submit();
    });
    auto button = addChild(make<SpriteButtonText>(
        Kbutton::Standard(), LS("profile.submit"), Btncontrol::Function(this, &CommentsTab::submit),
        kSubmitButtonWidth));
    button->setName("submitComment");
    button->setPosition(width - kSubmitButtonWidth - 8, top + (kInputHeight - button->height()) / 2);
}

void CommentsTab::request(int count, int start) {
    profile_.getMessageHandler().requestComments(profilee_->getUserID(), start, count);
}

void CommentsTab::askAnew() {
    comments_.reset();
    request(kFirstRequest);
}

void CommentsTab::lookAgain() { request(std::max(kFirstRequest, int(comments_ ? comments_->size() : 0))); }

void CommentsTab::updateComments(const Comments& comments, int total) {
    if (comments.empty() && total > 0) return;  // somebody else's
    const auto fSaid = [&comments](const std::string& text) {
        return std::ranges::any_of(comments, [&text](const Comment& one) {
            return one.fromUserID == Interface::userID() && one.message == text;
        });
    };
    if (fSaid(strComment_)) strComment_.clear();
    if (fSaid(begun_) && input_->text() == begun_) input_->setText("");  // he had left before it showed
    begun_.clear();
    // The line broke before it arrived: he can send it again.
    if (std::exchange(fLost_, false) && input_->text().empty()) input_->setText(std::exchange(strComment_, ""));
    Comments now = comments;
    std::ranges::sort(now, std::ranges::greater(), &Comment::id);
    if (comments_ && !comments_->empty() && !now.empty()) {
        // The newest, or those behind the ones that are here.
        const Long newest = now.front().id, oldest = now.back().id;
        const bool fBehind = newest < (*comments_)[comments_->size() / 2].id;
        for (const Comment& known : *comments_) {
            const bool fKept = known.id < oldest || (fBehind && newest < known.id);
            if (fKept && int(now.size()) < total) now.push_back(known);
        }
        std::ranges::sort(now, std::ranges::greater(), &Comment::id);
    }
    if (comments_ == now && total_ == total) return;
    comments_ = std::move(now);
    total_ = total;
    links_->update(!isScrollMode_, pageIndex_, total_);
    redraw();
    LastTap::changed(*list_);  // "Delete" of another one may lie there now
    dispatchEvent(Event(NEWPAGE));
}

void CommentsTab::onPage(PaginationEvent& event) {
    isScrollMode_ = event.isScrollMode;
    pageIndex_ = event.newPageIndex;
    list_->setDuScroll(0);
    links_->update(!isScrollMode_, pageIndex_, total_);
    redraw();
    dispatchEvent(Event(NEWPAGE));
}

void CommentsTab::redraw() {
    if (none_) std::exchange(none_, nullptr)->removeFromParent();
    if (!isCommentsViewable(*profilee_) || !comments_ || comments_->empty()) return showNone();
    const int count = int(comments_->size());
    const int most = isScrollMode_ ? kMostLettersAtOnce : kNumCommentsPerPage;
    pageIndex_ = std::min(pageIndex_, (total_ - 1) / most);  // the last one may have lost its last
    const int first = pageIndex_ * most, end = std::min(count, first + most);
    std::vector<Row> rows;
    for (int i = first; i < end; ++i) rows.push_back({(*comments_)[std::size_t(i)], i % 2 ? kOddRow : kEvenRow});
    list_->show(rows);
    // The next page comes while this one is read. What is too much at once comes in pieces.
    const int wanted = std::min(first + std::max(most, kFirstRequest), total_);
    const int start = wanted > kMostLettersAtOnce ? count : 0;
    if (count < wanted) request(wanted - start, start);
}

void CommentsTab::showNone() {
    const std::string name = profilee_->getName();
    const Player& me = *Pcache::playerMe();
    FString words =
        LS(profile_.isMe(profilee_->getUserID()) ? "profile.me_no_comments" : "profile.you_no_comments", name);
    if (!isCommentsViewable(*profilee_)) {
        words = me.whoCanICommunicateWith() != kEverybody ? LS("profile.comments_com_settings")
                : profilee_->whoCanViewMyComments() >= kFriendsOnly
                    ? LS("profile.comments_friends_only", name)
                    : LS("profile.comments_nobody", name);
    }
    list_->show({});
    none_ = list_->addChild(buildEmpty("Comments_Empty", words, list_->getDxWidthOuter(), Colors::Violet));
    none_->setY(32);
}

Ref<CommentPane> CommentsTab::makePane(const Row& row, int width) {
    const Comment& comment = row.comment;
    const int me = Interface::userID();
    const bool fMayDelete = Pcache::playerMe()->isModeratorAdmin() || profile_.isMe(profilee_->getUserID()) ||
                            comment.fromUserID == me || (profilee_->isCrew() && fCanEditAbout);
    auto pane = make<CommentPane>(width, comment, fMayDelete, row.color);
    const auto visit = [this, from = comment.fromUserID] { profile_.switchUser(from); };
    pane->listen(CommentPane::CLICK_FROM_NAME, this, visit);
    pane->listen(CommentPane::CLICK_FROM_IMAGE, this, visit);
    pane->listen(CommentPane::DELETE, this, [this, comment] { remove(comment); });
    return pane;
}

void CommentsTab::remove(const Comment& comment) {
    const auto deleted = [this, id = comment.id](Kserror status) {
        if (status.fSuccess()) {
            if (!comments_) return askAnew();  // the list that is on its way still has it
            total_ -= int(std::erase_if(*comments_, [id](const Comment& one) { return one.id == id; }));
            redraw();
            return links_->update(!isScrollMode_, pageIndex_, total_);
        }
        if (status == Kserror::BadConnection) {  // it may be gone
            askAnew();
            return WaitBox::tell(WaitBox::End::ConnectionLost);
        }
        HelperCrews::tellNoRight(*this);
    };
    profile_.getMessageHandler().deleteComment(comment.id, comment.fromUserID == Interface::userID(), {this, deleted});
}

// --- writing ---

std::string CommentsTab::unfinished() const { return "comment " + std::to_string(profilee_->getUserID()); }
void CommentsTab::keepText() { Unfinished::keep(unfinished(), input_->length() ? input_->text() : strComment_); }

std::optional<FString> CommentsTab::refusal() {
    const Player& me = *Pcache::playerMe();
    if (!me.canLeaveComments()) {
        return LS("profile.submit_locked", LockedFeatures::kLeaveComments.getLevelRequired());
    }
    const bool fDeaf = me.whoCanICommunicateWith() == kNobody && !isCommentsViewable(*profilee_);
    if (fDeaf) return LS("profile.comments_com_settings");  // he wouldn't see his own words there
    if (profile_.meIsBlocked()) return LS("profile.blocked_by.1", profilee_->getName());
    const bool fTooSoon = ccommentSubmit >= 2 && Clock::now() - tickLastCommentSubmit < kBetweenComments;
    return fTooSoon ? std::optional<FString>(LS("profile.submit_time", int(kBetweenComments / 1000))) : std::nullopt;
}

void CommentsTab::submit() {
    if (Pcache::playerMe()->isGuest) keepText();
    if (profile_.blockGuestAction()) return;
    if (Pcache::playerMe()->canLeaveComments() && profile_.blockUnverified()) return;
    if (const auto why = refusal()) {
        make<DialogMessageBox>(LS("profile.submit_not_allowed"), *why, std::nullopt, 350)->showFor(*this);
        return;
    }
    const std::string text = input_->text();
    if (text.empty() || !profile_.getMessageHandler().canSend()) return;
    ccommentSubmit = (ccommentSubmit + 1) % 4;
    tickLastCommentSubmit = Clock::now();
    strComment_ = text;
    if (!profile_.getMessageHandler().sendInboxMessage(profilee_->getUserID(), "", text, false, 0)) return;
    input_->setText("");
    stage()->setFocus(nullptr);  // a phone's keyboard would push the new comment off the screen
    if (pageIndex_ > 0) {
        PaginationEvent newest("pageChange", 0, isScrollMode_);
        onPage(newest);
    }
    list_->setDuScroll(0);  // where it will stand
}

void CommentsTab::onBadWords() {
    ccommentSubmit = std::max(0, ccommentSubmit - 1);
    if (!strComment_.empty()) input_->setText(std::exchange(strComment_, ""));
}

}  // namespace zantalia
