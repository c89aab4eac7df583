/*
 * Declares buttons that make their own content from a text, a texture name or both, where Button
 * takes a finished one. They add no touch handling and pass size and onClick on to Button. What
 * they create for the content they keep, so that dispose can release it after the base.
 */
#pragma once
#include "client/gpu/ui/Button.h"
#include "client/gpu/ui/LabelIcon.h"

namespace zantalia {

class ButtonText : public Button {
public:
    // A negative size follows the text. With an empty text there is nothing to follow, so the
    // style's widthMin and heightDefault are used instead.
    ButtonText(Autocleaner* autocleaner, const Ref<const StyleButton>& style, const FString& st, double width = -1,
               double height = -1, const Function& onClick = nullptr, bool fPreferRasterFont = false);

    const FString& st() const { return label_->st(); }
    void setSt(const FString& st);
    // May create labelSelected_ before the base switches the content.
    void setFSelected(bool fSelected) override;
    void dispose() override;

private:
    // Takes the label ready made, because Button needs it before label_ exists.
    ButtonText(const Ref<Label>& label, Autocleaner* autocleaner, const Ref<const StyleButton>& style, double width,
               double height, const Function& onClick);

    // Holds the text that st() returns, also while labelSelected_ is shown.
    const Ref<Label> label_;
    Ref<Label> labelSelected_;  // where the selected style has another one for texts
};

// Its picture is fixed at construction, by the texture name.
class ButtonIcon : public Button {
public:
    ButtonIcon(Autocleaner* autocleaner, const Ref<const StyleButton>& style, const std::string& txnameIcon,
               double width = -1, double height = -1, const Function& onClick = nullptr);
    void dispose() override;

private:
    ButtonIcon(const Ref<Txman>& txman, Autocleaner* autocleaner, const Ref<const StyleButton>& style,
               const std::string& txnameIcon, double width, double height, const Function& onClick);

    // Kept for dispose, since the picture was created from it.
    const Ref<Txman> txman_;
};

// Unlike ButtonText it has one label for both selection states.
class ButtonIconText : public Button {
public:
    ButtonIconText(Autocleaner* autocleaner, const Ref<const StyleButton>& style, const std::string& txnameIcon,
                   const FString& st, double width = -1, double height = -1, const Function& onClick = nullptr,
                   bool fPreferRasterFont = false);

    const FString& st() const { return label_->st(); }
    void setSt(const FString& st);
    void dispose() override;

private:
    ButtonIconText(const Ref<Txman>& txman, Autocleaner* autocleaner, const Ref<const StyleButton>& style,
                   const std::string& txnameIcon, const FString& st, double width, double height,
                   const Function& onClick, bool fPreferRasterFont);

    const Ref<Txman> txman_;
    // The same object as the button's first content, kept under its own type for setSt.
    const Ref<LabelIcon> label_;
};

// Offers no way to set another value after construction.
class ButtonIconNumber : public Button {
public:
    ButtonIconNumber(Autocleaner* autocleaner, const Ref<const StyleButton>& style, const std::string& txnameIcon,
                     double value, double width = -1, double height = -1, const Function& onClick = nullptr,
                     bool fPreferRasterFont = false);
    void dispose() override;

private:
    ButtonIconNumber(const Ref<Txman>& txman, Autocleaner* autocleaner, const Ref<const StyleButton>& style,
                     const std::string& txnameIcon, double value, double width, double height, const Function& onClick,
                     bool fPreferRasterFont);

    // Disposed after the base, as in the other buttons with an icon.
    const Ref<Txman> txman_;
};

}  // namespace zantalia
