#pragma once
#include <optional>
#include <string>
#include <vector>

#include "client/core/audio/Ksound.h"
#include "runtime/Clip.h"
#include "runtime/TextFormat.h"

namespace zantalia {

struct KsoundButton {
    static const Ref<Ksound>& STANDARD();  // the click of all buttons
};

// How a button looks and sounds. A skin knows nothing of any button: one serves many.
class KbuttonBase : public runtime::Shared {
public:
    using TextFormat = runtime::TextFormat;
    using Filters = std::vector<runtime::Filter>;

    explicit KbuttonBase(std::optional<TextFormat> textformat = std::nullopt, bool fAllCaps = false,
                         bool fClickOnMouseDown = false, Filters filters = {}, Ref<Ksound> ksoundClick = nullptr);

    bool fClickOnMouseDown() const;  // always on touch devices
    const Ref<Ksound>& ksoundClick() const { return ksoundClick_; }
    void setKsoundClick(Ref<Ksound> ksoundClick);

    // Of the label.
    std::optional<TextFormat> textformat;
    bool fAllCaps;
    Filters filters;

protected:
    // Leaves the pointer to the sprite itself.
    static Ref<runtime::Sprite> fixupSprite(const Ref<runtime::Sprite>& sprite);

private:
    bool fClickOnMouseDown_;
    Ref<Ksound> ksoundClick_;
};

// A skin of three sprites.
class KbuttonDiscrete : public KbuttonBase {
public:
    using KbuttonBase::KbuttonBase;
    virtual Ref<runtime::Sprite> createSpriteUp() const;
    virtual Ref<runtime::Sprite> createSpriteOver() const;
    virtual Ref<runtime::Sprite> createSpriteDown() const;
};

// A skin of three art names, each of which may be empty; and the skins that the whole program uses.
class Kbutton : public KbuttonDiscrete {
public:
    Kbutton(std::string classUp, std::string classOver, std::string classDown,
            std::optional<TextFormat> textformat = std::nullopt, bool fAllCaps = false, bool fClickOnMouseDown = false,
            Filters filters = {}, Ref<Ksound> ksoundClick = nullptr);

    Ref<runtime::Sprite> createSpriteUp() const override;
    Ref<runtime::Sprite> createSpriteOver() const override;
    Ref<runtime::Sprite> createSpriteDown() const override;
    const std::string& spriteUp() const { return up_; }
    const std::string& spriteDown() const { return down_; }
    Ref<Kbutton> clone() const;  // with the standard sound

#define KBUTTON(name, up, over, down, format, fAllCaps) static const Ref<Kbutton>& name();
#include "client/ui/KbuttonTable.def"
#undef KBUTTON
    static const Ref<Kbutton>& Standard() { return ZTStandard(); }
    static const Ref<Kbutton>& Small() { return ZTSmall(); }
    static const Ref<Kbutton>& SmallLowerCase() { return ZTSmallLowerCase(); }
    static const Ref<Kbutton>& CloseX() { return X(); }
    static const Ref<Kbutton>& DialogCloseX() { return X(); }
    // New ones at every call.
    static Ref<Kbutton> Positive();
    static Ref<Kbutton> PositiveBrown();
    static Ref<Kbutton> Negative();

private:
    std::string up_, over_, down_;
};

// A clip that art brings, with a frame label for each state.
class KbuttonTimeline : public KbuttonBase {
public:
    explicit KbuttonTimeline(Ref<runtime::Clip> mcButton, std::optional<TextFormat> textformat = std::nullopt,
                             bool fAllCaps = false, bool fClickOnMouseDown = false, Filters filters = {},
                             Ref<Ksound> ksoundClick = nullptr);
    const Ref<runtime::Clip>& mcButton() const { return mcButton_; }

private:
    Ref<runtime::Clip> mcButton_;
};

}  // namespace zantalia
