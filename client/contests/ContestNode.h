#pragma once
#include "client/contests/BrowseNode.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/mail/album/PhotoPicker.h"
#include "client/model/ContestRecord.h"

namespace zantalia {

class ImageLoadHelper;
class SpriteButtonText;

// A place in the ranking of a contest; without a name until the server has told of it.
struct ContestantNode : RankedEntry {
    std::string thumbnailURL;  // its picture
    int position = 0;          // from 0
};

// A contest, and its row in one of the columns. The first one that people vote on shows some entries.
class ContestNode : public BrowseNode {
public:
    static constexpr int kHeight = 66, kSpace = 5;

    ContestNode(ContestRecord record, const FString& dateString, int width);
    ~ContestNode() override;
    const ContestRecord& record() const { return record_; }
    LString getTitle() const { return LString(record_.dbTitle); }
    std::string pictureOf(const std::string& folder, const std::string& address) const {
        return address + folder + "/" + record_.pictureFile();
    }

    void setEntered();  // its button says so
    void setTimeLeft(const FString& text);
    void renderState(const StateChange& state) override;
    void showSpotlight();
    void onSpotlightData(const std::vector<std::string>& urls);

    // --- what its panels want ---
    void enterContest(const std::string& title);
    void vote1() { raise("vote1"); }
    void vote2() { raise("vote2"); }
    void requestMoreData(int position);
    void buyClicked(Long entry);

    // --- taking part ---
    Ref<ParamOnPicked> photoPick;
    void addCandidates(std::vector<EntrantPair> pairs);
    std::vector<EntrantPair> candidates;  // to vote on after an entry
    std::size_t candidateVoteRound = 0;

    // --- the ranking ---
    std::vector<ContestantNode> contestants;
    int myPlace = -1;  // from 1
    int moreDataPosition = 0;
    Long wantedEntry;  // whose clothes the player would like

private:
    void drawNode();
    void highlight(bool fOver);
    void onSpotlightComplete();

    const ContestRecord record_;
    const int width_;
    Ref<runtime::Sprite> background_, spotlight_;
    Ref<SpriteButtonText> button_;
    Ref<LocaleTextField> time_;
    Ref<ImageLoadHelper> pictures_;
    bool fSelected_ = false, fOver_ = false, fShowSpotlight_ = false;
};

}  // namespace zantalia
