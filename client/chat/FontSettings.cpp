/*
 * A panel of buttons and swatches for the look of chat lines, with a sample bubble below. format_
 * is the one state behind it, and what is on show is drawn from it by build(). A click makes a
 * changed copy and gives it to choose(), which keeps and stores it, builds the panel anew and
 * sends "change". Marks and sample therefore need no updating of their own.
 */
#include "client/chat/FontSettings.h"

#include <algorithm>
#include <cmath>

#include "client/assets/ArtLibrary.h"
#include "client/chat/ChatBubble.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/shell/ShellLocalStorage.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/TextHelper.h"
#include "client/ui/TileButton.h"

namespace zantalia {

using namespace runtime;

static constexpr char kStored[] = "chatFont";
static constexpr double kChoiceHeight = 30, kSwatch = 26;

static const std::vector<std::uint32_t> kTextColors = {
    0x000000, 0xFFFFFF, 0x46317A, 0x1C5FA8, 0x138A93, 0x23805A,
    0xA81C46, 0xE2395F, 0xD9601E, 0x8A4B22, 0xA87400, 0x8D7FB0};
static const std::vector<std::uint32_t> kBubbleColors = {
    0xFFFFFF, 0xFFF4DF, 0xFFE08A, 0xFFC9B8, 0xC9F2DC, 0xC7E6FF, 0xE3D5FF, 0x271A4A};

// Roughly as bright as the eye sees it: the power of 2.2 turns screen values into light, and green
// weighs most. The weights add up to 1, so black gives 0 and white 1.
static double brightness(std::uint32_t rgb) {
    const auto part = [rgb](int shift) { return std::pow((rgb >> shift & 0xFF) / 255.0, 2.2); };
    return 0.2126 * part(16) + 0.7152 * part(8) + 0.0722 * part(0);
}

// From 1 for equal colours up to 1.05 / 0.05 = 21 for black and white, whichever comes first.
static double contrast(std::uint32_t one, std::uint32_t other) {
    // The braces matter: with a list minmax returns values, with two plain arguments it would
    // return references to temporaries that are gone by the next line.
    const auto [dark, bright] = std::minmax({brightness(one), brightness(other)});
    return (bright + 0.05) / (dark + 0.05);
}

FontSettings::FontSettings() {
    setName("fontSettings");
    listen("escape", this, [this] { removeFromParent(); });
    // The defaults stand in when nothing can be read from the store. No "change" is sent for this
    // first format, so its users have to ask for it.
    format_ = ChatFormat::read(ShellLocalStorage::read(kStored).text()).value_or(ChatFormat());
    build();
}

std::string FontSettings::fontSize() const {
    // Sizes in between count as the step below: 12 is "small" and 15 is "medium".
    return format_.size >= ChatFormat::kLarge ? "large" : format_.size >= ChatFormat::kMedium ? "medium" : "small";
}

void FontSettings::choose(const ChatFormat& format) {
    // The argument may live in the click handler of a button that build() removes. So it is copied
    // first and not used after build().
    format_ = format;
    ShellLocalStorage::write(kStored, format.write());
    build();
    // Last, so that listeners find the new format both in the panel and in the store.
    dispatchEvent(Event("change"));
}

void FontSettings::build() {
    removeChildren();
    auto frame = ArtLibrary::movie("ui/panel.svg")->create("panel");
    frame->setWidth(width());
    frame->setHeight(height());
    addChild(frame);
    auto title = TextHelper::buildDialogText(
        LS("shell.chat.font.title"), TextHelper::setFormat(20, Klocalefont::BLACK, Colors::Cream));
    title->setPosition(16, 12);
    addChild(title);
    auto close =
        make<ShapedButton>("ui/button-close.svg", "close", Btncontrol::Function(this, [this] { removeFromParent(); }));
    close->setName("close");
    close->setPosition(width() - 44, 10);
    addChild(close);

    ChatFormat choice = format_;
    double x = 16;
    const std::pair<const char*, const char*> faces[] = {
        {Klocalefont::NORMAL, "Lato"}, {Klocalefont::BLACK, "Lato Black"}, {"courier", "Typewriter"}};
    for (const auto& [face, name] : faces) {
        // Starting from format_ each time, every button carries a whole format that differs from
        // the present one in its own field at most.
        choice = format_;
        choice.face = face;
        addChoice(x, 54, 108, name, choice);
        x += 116;
    }
    x = 16;
    for (auto [size, key] :
         {std::pair{ChatFormat::kSmall, "small"}, {ChatFormat::kMedium, "medium"}, {ChatFormat::kLarge, "large"}}) {
        choice = format_;
        choice.size = size;
        addChoice(x, 92, 52, std::string("shell.chat.font.") + key, choice);
        x += 57;
    }
    for (auto [style, key] : {std::pair{"regular", "plain"}, {"bold", "bold"}, {"italic", "italic"}}) {
        choice = format_;
        choice.style = style;
        // The 3 pixels set the styles apart from the sizes and let the last one end at 304 + 52 =
        // 356, just where the row of faces ends.
        addChoice(x + 3, 92, 52, std::string("shell.chat.font.") + key, choice);
        x += 57;
    }
    // Each row gets the other row's colours too, to choose from when the two can't be read
    // together.
    addColors(132, kTextColors, &ChatFormat::color, kBubbleColors, &ChatFormat::background);
    addColors(166, kBubbleColors, &ChatFormat::background, kTextColors, &ChatFormat::color);
    sample_ = make<ChatBubble>(0, &Kbubbletail::Bottom, 12, 0, 220, 60, 1e9);
    // Half of the 220 above, enlarged by 4/3, is about 147. Taken from the middle at 186, this
    // puts the left edge at about 39.
    sample_->setPosition(width() / 2 - 110 * 4 / 3.0, 206);
    sample_->setScale(4.0 / 3);
    addChild(sample_);
    // The sample gets its look as the same text that is stored, so it shows what is left after
    // writing.
    sample_->show(LS("shell.chat.font.sample").toString(), true, ChatBubble::kChatTypeNormal, format_.write());
    sample_->setAlpha(1);
}

void FontSettings::addChoice(double x, double y, double width, const std::string& key, const ChatFormat& choice) {
    // Since the choice differs in one field at most, being equal means that this field already has
    // the button's value. A stored size of 12 thus marks none of the three sizes.
    const bool fChosen = choice == format_;
    auto button = make<Sprite>();
    DrawUtils::fillRoundRect(
        button->graphics(), 0, 0, width, kChoiceHeight, fChosen ? Colors::Gold : Colors::VioletDeep, 9);
    auto label = make<LocaleTextField>(width);
    label->setDefaultTextFormat(TextHelper::setFormat(13, Klocalefont::BOLD, fChosen ? Colors::Ink : Colors::Cream));
    label->setAutoSize(TextField::AutoSize::Left);
    label->setReduceFontSizeToFit(true);
    // Keys of texts are translated; names of faces such as "Lato" are shown as they are.
    label->setText(key.starts_with("shell.") ? FString(LS(key)) : FS(key));
    label->setPosition((width - label->width()) / 2, (kChoiceHeight - label->height()) / 2);
    button->addChild(label);
    // Clicks on the label count as clicks on the button.
    button->setMouseChildren(false);
    button->setButtonMode(true);
    button->setPosition(x, y);
    button->listen("click", this, [this, choice] { choose(choice); });
    addChild(button);
}

// Letters that can't be read in their bubble change the other colour, too.
void FontSettings::addColors(double y, const std::vector<std::uint32_t>& colors, std::uint32_t ChatFormat::* color,
                             const std::vector<std::uint32_t>& others, std::uint32_t ChatFormat::* other) {
    constexpr double kReadable = 2.5;
    double x = 16;
    for (std::uint32_t rgb : colors) {
        auto swatch = make<Sprite>();
        // Drawn first and 2 pixels larger on each side, so that the colour on top leaves a golden
        // rim.
        if (format_.*color == rgb)
            DrawUtils::fillRoundRect(swatch->graphics(), -2, -2, kSwatch + 4, kSwatch + 4, Colors::Gold, 9);
        DrawUtils::fillRoundRect(swatch->graphics(), 0, 0, kSwatch, kSwatch, rgb, 7);
        swatch->setPosition(x, y);
        swatch->setButtonMode(true);
        // others is held by reference and has to outlive the swatch, as the two static lists do. A
        // temporary list must not be passed.
        swatch->listen("click", this, [this, rgb, color, &others, other] {
            ChatFormat choice = format_;
            choice.*color = rgb;
            // A bubble of 0x271A4A under black letters has a contrast of about 1.3, so the letters
            // turn white, which stands out most. Black on white has 21 and stays as it is.
            if (contrast(rgb, choice.*other) < kReadable) {
                choice.*other = *std::ranges::max_element(others, {}, [rgb](auto one) { return contrast(rgb, one); });
            }
            choose(choice);
        });
        addChild(swatch);
        x += kSwatch + 2.7;
    }
}

}  // namespace zantalia
