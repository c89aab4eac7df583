#pragma once
#include "client/profile/ProfileEvents.h"
#include "client/profile/SpriteProfileContent.h"
#include "client/ui/PageLinks.h"
#include "client/ui/RecordList.h"
#include "client/ui/StaysTrue.h"

namespace zantalia {

class Player;
class Profile;

// One comment: who, when, what. Raises "clickFromName", "clickFromImage" and "delete".
class CommentPane : public runtime::Sprite {
public:
    static constexpr char CLICK_FROM_NAME[] = "clickFromName", CLICK_FROM_IMAGE[] = "clickFromImage",
                          DELETE[] = "delete";
    CommentPane(int width, const Comment& comment, bool canDelete, std::uint32_t color);
    const Comment& getComment() const { return comment_; }

private:
    const Comment comment_;
};

// What people wrote on a profile, eight to a page or all in one list, and a line to write more.
class CommentsTab : public SpriteProfileContent {
public:
    static constexpr char NEWPAGE[] = "newpage";
    static constexpr int kNumCommentsPerPage = 8;

    explicit CommentsTab(Profile& profile);

    void updateComments(const Comments& comments, int total);
    void askAnew();
    // Whether whoever looks may see that player's.
    static bool isCommentsViewable(const Player& player);
    bool fResizeable() const override { return false; }

private:
    struct Row {
        Comment comment;
        std::uint32_t color;
        bool operator==(const Row&) const = default;
    };
    void buildInput();
    void request(int count, int start = 0);
    void lookAgain();
    void redraw();
    void showNone();
    std::optional<FString> refusal();
    std::string unfinished() const;
    void keepText();
    void submit();
    void onBadWords();
    Ref<CommentPane> makePane(const Row& row, int width);
    void remove(const Comment& comment);
    void onPage(PaginationEvent& event);

    Profile& profile_;
    Ref<Player> profilee_;
    std::optional<Comments> comments_;  // the newest first; none until the first ones have come
    int total_ = 0;                     // with older ones that haven't come yet
    int pageIndex_ = 0;
    bool isScrollMode_ = false;
    bool fCanEditAbout = false;
    std::string begun_;       // with this he goes on
    std::string strComment_;  // sent last, until it shows
    bool fLost_ = false;      // the line, since then
    int ccommentSubmit = 0;
    double tickLastCommentSubmit = 0;
    Ref<LocaleTextField> input_;
    Ref<RecordList<Row>> list_;
    Ref<runtime::DisplayObject> none_;  // says why it is empty
    Ref<PageLinks> links_;
    StaysTrue true_{*this, {this, &CommentsTab::lookAgain}};
};

}  // namespace zantalia
