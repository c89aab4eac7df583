#include "client/party/PartyDoor.h"

#include "client/assets/ArtLibrary.h"
#include "client/chat/AnswerColors.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/party/wizard/SpritePanelBase.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

// Where the art leaves room for words.
static constexpr Rect kFullWords{132, 22, 360, 286};

SpritePartyFull::SpritePartyFull() {
    auto art = addChild(ArtLibrary::create<Clip>("MC_charmparty_overflow"));
    ClipHelper::playRealtime(art.get(), 1, art->totalFrames());
    addChild(ArtLibrary::create("MC_charmparty_logo"))->setPosition(-6, 8);
    addText(LS("event_dialog.create.title_full_party"), TextHelper::setFormat(34, Klocalefont::BOLD, Colors::Cream),
            kFullWords.y + 20, 0);
    addText(LS("event_dialog.create.full_party"), TextHelper::setFormat(19, Klocalefont::NORMAL, Colors::Cream),
            kFullWords.y + 80, 750);
    auto okay = addChild(make<SpriteButtonText>(
        Kbutton::BigOrange(), LS("dialog.button_ok"), Btncontrol::Function(this, [this] { close(); })));
    okay->setScale(1.4);
    okay->setPosition(
        kFullWords.x + (kFullWords.width - okay->width()) / 2, kFullWords.y + kFullWords.height - okay->height() - 8);
}

void SpritePartyFull::addText(const FString& text, const TextFormat& format, double y, double delay) {
    constexpr double kFade = 250, kMargin = 14;
    auto field = addChild(TextHelper::buildCenteredLabel(format, text, kFullWords.width - 2 * kMargin));
    field->setPosition(kFullWords.x + kMargin, y);
    field->setAlpha(0);
    make<TweenHelper>(Ref<DisplayObject>(field), "alpha", 0, 1, kFade)->start(delay);
}

// They stand below each other, so a long answer has smaller letters, not a wider button.
static Ref<Kbutton> skinFor(const std::string& answer, int width) {
    constexpr double kAir = 20;
    auto skin = Kbutton::BigSilver()->clone();
    TextFormat& format = *skin->textformat;
    auto words = TextHelper::buildDialogText(FString::Empty, format);
    words->setUpperCase(skin->fAllCaps);
    words->setLocaleText(FS(answer));
    format.size = *format.size * std::min(1.0, (width - kAir) / words->textWidth());
    return skin;
}

void showPartyPoll(const Partyinfo& partyinfo, const Callback<void(int answer)>& chosen) {
    constexpr int kWidth = 500, kTextWidth = 400, kButtonWidth = 300, kButtonHeight = 40, kRow = 50, kSquare = 24;
    static_assert(std::size(kAnswerColors) >= PartyWish::kMostAnswers, "Each answer needs a colour of its own");
    auto question = TextHelper::buildCenteredLabel(
        TextHelper::setFormat(24, Klocalefont::BOLD, SpritePanelBase::colorText()), partyinfo.description, kTextWidth);
    auto content = make<Sprite>();
    const std::size_t count = std::min(partyinfo.rgstAnswer.size(), std::size(kAnswerColors));
    const double top = question->height() + 16;
    DrawUtils::fillRect(content->graphics(), 0, 0, kWidth - 32, top + double(count) * kRow, 0, 0);
    Layr::centerX((kWidth - 32) / 2, question, content.get());

    auto box = make<DialogMessageBox>(
        LS("shell.events.chatroom"), DialogRows{Ref<DisplayObject>(content)}, std::nullopt, kWidth);
    double y = top;
    for (std::size_t i = 0; i < count; ++i) {
        const std::string& text = partyinfo.rgstAnswer[i].text;
        if (text.empty()) continue;
        const auto choose = [box = box.get(), chosen, answer = int(i) + 1] {
            box->close();
            chosen(answer);
        };
        auto button = content->addChild(make<SpriteButtonText>(
            skinFor(text, kButtonWidth), text, Btncontrol::Function(box, choose), kButtonWidth, kButtonHeight));
        button->setName("answer" + std::to_string(i + 1));
        const double left = (kWidth - 32 - button->width() + kSquare) / 2;
        button->setPosition(left, y);
        const double middle = y + (kButtonHeight - kSquare) / 2;
        DrawUtils::fillRoundRect(
            content->graphics(), left - kSquare - 10, middle, kSquare, kSquare, kAnswerColors[i], 8, 1);
        y += kRow;
    }
    box->showModal();
}

}  // namespace zantalia
