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
    Ref<LocaleTextField> m_text;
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

    const Entrant& getEntrant() const { return m_entrant; }
    int getUserID() const { return m_entrant.userid; }
    Long getEntryID() const { return m_entrant.entryID; }
    const Ref<runtime::Sprite>& getImage() const { return m_image; }
    const Ref<TextButton>& getNameLabel() const { return m_nameLabel; }
    const Ref<LocaleTextField>& getDescription() const { return m_descriptionLabel; }

private:
    void makeMasks(runtime::Container& parent);
    void onPicture(const Ref<runtime::DisplayObject>& picture);
    void move(const Ref<runtime::Sprite>& image, double y, const runtime::Callback<void()>& done);

    const Contest& m_contest;
    Entrant m_entrant;
    Ref<runtime::Sprite> m_image, m_maskLower, m_maskUpper;
    Ref<TextButton> m_nameLabel;
    Ref<LocaleTextField> m_descriptionLabel;
    Ref<ImageLoadHelper> m_loading;
    Loaded m_loaded;
};

}  // namespace zantalia
