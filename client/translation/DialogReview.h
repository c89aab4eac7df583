#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "client/translation/ProposedTranslation.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

class ColoredText;
class SpriteCheckbox;

// One proposal, to be chosen and, by whoever may judge, changed.
class ReviewTranslation : public runtime::Sprite {
public:
    static constexpr char CHECK_STATE_CHANGED[] = "check_state_changed";
    using Values = std::vector<std::string>;

    ReviewTranslation(ProposedTranslation proposed, Values values, bool fHtml, bool isReviewer);

    void check(bool val);
    bool isChecked() const;
    ProposedTranslation& getProposedTranslation() { return proposed_; }
    const std::optional<Long>& getID() const { return proposed_.id; }
    std::string getProposedText(bool removeParameters) const;
    std::string getText(bool removeParameters) const;
    bool isChanged() const;

private:
    ProposedTranslation proposed_;
    const Values values_;
    Ref<ColoredText> text_;
    Ref<SpriteCheckbox> box_;
};

// What people propose for one text. A reviewer picks the best, or none.
class DialogReview : public DialogBase2 {
public:
    static constexpr char TRANSLATE[] = "translate";
    using Proposals = std::vector<ProposedTranslation>;

    DialogReview(const Ref<LocaleTextField>& textField, const Proposals& proposed, std::string locale = {},
                 bool isReviewer = false)
        : DialogReview(textField, *textField->getText(), textField->isHtml(), proposed, std::move(locale), isReviewer) {
    }
    DialogReview(const std::string& key, const Proposals& proposed, std::string locale = {}, bool isReviewer = false);
    double height() const override;

private:
    DialogReview(Ref<LocaleTextField> target, const FString& text, bool fHtml, const Proposals& proposed,
                 std::string locale, bool isReviewer);
    void build(const Proposals& proposed);
    double buildRows(runtime::Container& pane, const Proposals& proposed);
    double buildEmptyNote(runtime::Container& pane);
    void onChecked(ReviewTranslation& row);
    ReviewTranslation* chosen() const;

    void onPreview();
    void show(const ReviewTranslation& row);
    void onSubmit();
    void onCancel();
    void submitChosen(ReviewTranslation& row);
    void rejectAll();
    void submit(const ProposedTranslation& proposal, int rating);
    void sendLaterParts() const;

    const Ref<LocaleTextField> target_;  // none when it is about a key
    const FString text_;
    const std::string key_;
    const std::vector<std::string> values_;
    const bool fHtml_, fReviewer_;
    const std::string locale_, savedText_;
    std::vector<Ref<ReviewTranslation>> rows_;
    Ref<SpriteCheckbox> rejectBox_;
};

}  // namespace zantalia
