#include "client/ui/Kbutton.h"

#include <stdexcept>

#include "client/assets/ArtLibrary.h"
#include "client/boot/Plat.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/Styles.h"
#include "runtime/TextField.h"

namespace zantalia {

using namespace runtime;

const Ref<Ksound>& KsoundButton::STANDARD() {
    static const Ref<Ksound> standard = Ksound::mk("i/audio/buttons/standard.mp3");
    return standard;
}

KbuttonBase::KbuttonBase(std::optional<TextFormat> textformat, bool fAllCaps, bool fClickOnMouseDown, Filters filters,
                         Ref<Ksound> ksoundClick)
    : textformat(std::move(textformat)),
      fAllCaps(fAllCaps),
      filters(std::move(filters)),
      fClickOnMouseDown_(fClickOnMouseDown),
      ksoundClick_(KsoundButton::STANDARD()) {
    if (ksoundClick) setKsoundClick(std::move(ksoundClick));
}

bool KbuttonBase::fClickOnMouseDown() const { return fClickOnMouseDown_ || Plat::current().fButtonClickOnMouseDown(); }

void KbuttonBase::setKsoundClick(Ref<Ksound> ksoundClick) {
    ksoundClick_ = std::move(ksoundClick);
    if (ksoundClick_) ksoundClick_->load(this);
}

Ref<Sprite> KbuttonBase::fixupSprite(const Ref<Sprite>& sprite) {
    SpriteHelper::visitAllChildren(sprite.get(), [](DisplayObject* dob) {
        dob->setMouseEnabled(false);
        if (auto* field = dynamic_cast<TextField*>(dob)) field->setSelectable(false);
    });
    sprite->setMouseEnabled(true);
    return sprite;
}

// --- three sprites ---

static Ref<Sprite> notOverridden() { throw std::logic_error("implement in subclass"); }

Ref<Sprite> KbuttonDiscrete::createSpriteUp() const { return notOverridden(); }
Ref<Sprite> KbuttonDiscrete::createSpriteOver() const { return notOverridden(); }
Ref<Sprite> KbuttonDiscrete::createSpriteDown() const { return notOverridden(); }

Kbutton::Kbutton(std::string classUp, std::string classOver, std::string classDown,
                 std::optional<TextFormat> textformat, bool fAllCaps, bool fClickOnMouseDown, Filters filters,
                 Ref<Ksound> ksoundClick)
    : KbuttonDiscrete(std::move(textformat), fAllCaps, fClickOnMouseDown, std::move(filters), std::move(ksoundClick)),
      up_(std::move(classUp)),
      over_(std::move(classOver)),
      down_(std::move(classDown)) {}

static Ref<Sprite> skinArt(const std::string& name) {
    Ref<Sprite> art = name.empty() ? nullptr : ArtLibrary::create<Sprite>(name);
    return art ? art : make<Sprite>();
}

Ref<Sprite> Kbutton::createSpriteUp() const { return fixupSprite(skinArt(up_)); }
Ref<Sprite> Kbutton::createSpriteOver() const { return fixupSprite(skinArt(over_)); }
Ref<Sprite> Kbutton::createSpriteDown() const { return fixupSprite(skinArt(down_)); }

Ref<Kbutton> Kbutton::clone() const {
    return make<Kbutton>(up_, over_, down_, textformat, fAllCaps, fClickOnMouseDown(), filters);
}

// Clear keys are light: their words are dark.
static std::optional<TextFormat> labelFormat(const TextFormat* format, std::string_view art) {
    if (!format) return {};
    TextFormat own = *format;
    if (art.starts_with("Clear_")) own.color = Colors::Ink;
    return own;
}

// The size of the letters follows the window.
#define KBUTTON(name, up, over, down, format, fAllCaps)                                        \
    const Ref<Kbutton>& Kbutton::name() {                                                      \
        static const Ref<Kbutton> row = make<Kbutton>(up, over, down, std::nullopt, fAllCaps); \
        row->textformat = labelFormat(format, up);                                             \
        return row;                                                                            \
    }
#include "client/ui/KbuttonTable.def"
#undef KBUTTON

static Ref<Kbutton> relabelled(const Ref<Kbutton>& row, const TextFormat& format) {
    Ref<Kbutton> skin = row->clone();
    skin->textformat = format;
    return skin;
}

Ref<Kbutton> Kbutton::Positive() { return relabelled(BigOrange(), Styles::textformatButtonPositive); }
Ref<Kbutton> Kbutton::PositiveBrown() {
    TextFormat format = Styles::textformatButtonPositive;
    format.color = Colors::Ink;
    return relabelled(Clear(), format);
}
Ref<Kbutton> Kbutton::Negative() { return relabelled(Clear(), Styles::textformatButtonNegative); }

KbuttonTimeline::KbuttonTimeline(Ref<Clip> mcButton, std::optional<TextFormat> textformat, bool fAllCaps,
                                 bool fClickOnMouseDown, Filters filters, Ref<Ksound> ksoundClick)
    : KbuttonBase(std::move(textformat), fAllCaps, fClickOnMouseDown, std::move(filters), std::move(ksoundClick)),
      mcButton_(std::move(mcButton)) {}

}  // namespace zantalia
