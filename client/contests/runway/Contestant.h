#pragma once
#include "client/contests/runway/Contest.h"
#include "client/core/localization/LocaleTextField.h"
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;
class ImageLoadHelper;

// A line of text that one can tap.
class TextButton : public runtime::Sprite {
public:
    explicit TextButton(const FString& text = {});
    void setText(const FString& text);

private:
    void underline(bool fUnder);
    Ref<LocaleTextField> text_;
};

// One of the two who are on show: his picture, which comes up through the floor or down from above, his name, and the
// words under a photo.
class Contestant : public runtime::Shared {
public:
    using Loaded = runtime::Callback<void(Contestant&)>;

    explicit Contestant(const Contest& contest);
    ~Contestant() override;

    // Sends away who was there before.
    void addImage(const Entrant& entrant, runtime::Container& parent, const Ref<runtime::Sprite>& container,
                  const Loaded& onLoaded);
    void remove();
    void sendReportToServer(const Entrant& reported) const;

    const Entrant& getEntrant() const { return entrant_; }
    int getUserID() const { return entrant_.userid; }
    Long getEntryID() const { return entrant_.entryID; }
    const Ref<runtime::Sprite>& getImage() const { return image_; }
    const Ref<TextButton>& getNameLabel() const { return nameLabel_; }
    const Ref<LocaleTextField>& getDescription() const { return descriptionLabel_; }

private:
    void makeMasks(runtime::Container& parent);
    void onPicture(const Ref<runtime::DisplayObject>& picture);
    void move(const Ref<runtime::Sprite>& image, double y, const runtime::Callback<void()>& done);

    const Contest& contest_;
    Entrant entrant_;
    Ref<runtime::Sprite> image_, maskLower_, maskUpper_;
    Ref<TextButton> nameLabel_;
    Ref<LocaleTextField> descriptionLabel_;
    Ref<ImageLoadHelper> loading_;
    Loaded loaded_;
};

}  // namespace zantalia
