#pragma once
#include "client/party/Kparty.h"
#include "client/party/wizard/SpritePanelBase.h"
#include "client/party/wizard/SpritePartyTextbox.h"

namespace zantalia {

class SpriteButtonText;

// The answers to the question of a talk. Raises "change" when the host wants a question, or no longer.
class SpritePoll : public runtime::Sprite {
public:
    explicit SpritePoll(int width);

    std::vector<std::string> rgstFilledInAnswers() const;
    const std::vector<Ref<SpritePartyTextbox>>& boxes() const { return rgspriteAnswer_; }
    bool fPollEnabled() const;
    void setFPollEnabled(bool fEnabled);

private:
    Ref<SpriteButtonText> create_, remove_;
    Ref<runtime::Sprite> answers_;
    std::vector<Ref<SpritePartyTextbox>> rgspriteAnswer_;
    Ref<runtime::DisplayObject> help_;
};

// Second: what is it called, and what happens there?
class SpritePanelPersonalize : public SpritePanelBase {
public:
    SpritePanelPersonalize(int width, int height, const Kparty& kparty);
    void validate(Validated function) override;
    void updateEventMessage(PartyWish& wish) override;
    void keepWords() const;  // for the next time
    void forgetWords() const;

    const Kparty* kpartySelected;

private:
    void addExplanation();
    void takeWords();
    std::vector<Ref<SpritePartyTextbox>> boxes() const;
    void onPoll();
    bool fPoll() const { return spritePoll_ && spritePoll_->fPollEnabled(); }
    const char* whatIsMissing() const;

    Ref<SpritePartyTextbox> textfieldName_, textfieldDescription_;
    Ref<SpritePoll> spritePoll_;
};

}  // namespace zantalia
