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
    void show(const Entrant& entrant, runtime::Container& addOn, const Ref<runtime::Sprite>& place,
              const Loaded& onLoaded);
    void remove();
    void readClothesFromMessage(const Message& message);
    void sendReportToServer() const;

    int getUserID() const { return entrant_.userid; }
    Long getEntryID() const { return entrant_.entry; }
    const std::vector<int>& getClothes() const { return clothes_; }
    const Ref<runtime::Sprite>& getImage() const { return image_; }
    const Ref<TextButton>& getNameLabel() const { return nameLabel_; }
    const Ref<LocaleTextField>& getDescription() const { return description_; }

private:
    void makeMasks(runtime::Container& addOn);
    void onPicture(const Ref<runtime::DisplayObject>& picture);
    void move(const Ref<runtime::Sprite>& image, double y, const runtime::Callback<void()>& done);

    const Contest& contest_;
    Entrant entrant_;
    std::vector<int> clothes_;
    Ref<runtime::Sprite> place_, image_, maskLower_, maskUpper_;
    Ref<TextButton> nameLabel_;
    Ref<LocaleTextField> description_;
    Ref<ImageLoadHelper> loading_;
    Loaded loaded_;
};

}  // namespace zantalia
