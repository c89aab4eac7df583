#include "client/party/wizard/SpritePanelPersonalize.h"

#include "client/core/text/HelperString.h"
#include "client/model/Props.h"
#include "client/party/PartyRecord.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/TextHelper.h"
#include "client/ui/Unfinished.h"

namespace zantalia {

using namespace runtime;

static constexpr int kBoxWidth = 450, kBoxLeft = 93;

// --- the answers ---

SpritePoll::SpritePoll(int width) : answers_(addChild(make<Sprite>())) {
    constexpr int kRow = 50, kButtonWidth = 90, kButtonHeight = 50;
    const auto addButton = [&](const char* name, const Ref<Kbutton>& skin, const char* label, bool fEnables) {
        auto button = addChild(make<SpriteButtonText>(
            skin, LS(label), Btncontrol::Function(this, [this, fEnables] { setFPollEnabled(fEnables); }), kButtonWidth,
            kButtonHeight));
        button->setName(name);
        button->setPosition(-button->width() - 6, 24);
        return button;
    };
    create_ = addButton("createPoll", Kbutton::BigOrange(), "event_dialog.create.personalize.create_poll", true);
    remove_ = addButton("removePoll", Kbutton::BigSilver(), "event_dialog.create.personalize.remove_poll", false);
    const int wide = width / 2 - 5;
    for (int i = 0; i < PartyWish::kMostAnswers; ++i) {
        auto answer = answers_->addChild(make<SpritePartyTextbox>(
            LS("event_dialog.create.personalize.answer", i + 1), wide, PartyWish::kLongestAnswer));
        answer->setName("answer" + std::to_string(i + 1));
        answer->setPosition(i % 2 * (wide + 10), i / 2 * kRow);
        rgspriteAnswer_.push_back(answer);
    }
    auto help = TextHelper::buildCenteredLabel(
        TextHelper::setFormat(12, Klocalefont::NORMAL, SpritePanelBase::colorHint()),
        LS("event_dialog.create.personalize.poll_help"), width);
    addChild(help)->setY((PartyWish::kMostAnswers + 1) / 2 * kRow);
    help_ = help;
    setFPollEnabled(false);
}

std::vector<std::string> SpritePoll::rgstFilledInAnswers() const {
    std::vector<std::string> answers;
    for (const Ref<SpritePartyTextbox>& box : rgspriteAnswer_) {
        const std::string answer = HelperString::trim(box->stValue());
        if (!answer.empty()) answers.push_back(answer);
    }
    return answers;
}

bool SpritePoll::fPollEnabled() const { return remove_->visible(); }

void SpritePoll::setFPollEnabled(bool fEnabled) {
    create_->setVisible(!fEnabled);
    remove_->setVisible(fEnabled);
    answers_->setAlpha(fEnabled ? 1 : 0.5);
    answers_->setMouseChildren(fEnabled);
    help_->setVisible(fEnabled);
    if (!fEnabled) {
        for (const Ref<SpritePartyTextbox>& box : rgspriteAnswer_) box->setStValue("");
    }
    dispatchEvent(Event("change"));
}

// --- the panel ---

SpritePanelPersonalize::SpritePanelPersonalize(int width, int height, const Kparty& kparty)
    : SpritePanelBase(width, height, LS("event_dialog.create.personalize.title"),
                      LS("event_dialog.create.personalize.help"), true, Ends::WithNext),
      kpartySelected(&kparty) {
    constexpr int kTextHeight = 54;
    textfieldName_ = addChild(
        make<SpritePartyTextbox>(LS("event_dialog.create.personalize.name"), kBoxWidth, PartyWish::kLongestTitle));
    textfieldName_->setName("partyName");
    textfieldName_->setPosition(kBoxLeft, 14);
    textfieldDescription_ = addChild(make<SpritePartyTextbox>(
        LS("event_dialog.create.personalize.description"), kBoxWidth, PartyWish::kLongestText, kTextHeight));
    textfieldDescription_->setName("partyDescription");
    textfieldDescription_->setPosition(kBoxLeft, 70);
    if (kparty.fChat()) {
        spritePoll_ = addChild(make<SpritePoll>(kBoxWidth));
        spritePoll_->setPosition(kBoxLeft, 156);
        spritePoll_->listen("change", this, &SpritePanelPersonalize::onPoll);
    } else if (kparty == Kparty::Totem) {
        addExplanation();
    } else {
        addGuests();
    }
    takeWords();
}

std::vector<Ref<SpritePartyTextbox>> SpritePanelPersonalize::boxes() const {
    std::vector<Ref<SpritePartyTextbox>> boxes{textfieldName_, textfieldDescription_};
    if (spritePoll_) boxes.insert(boxes.end(), spritePoll_->boxes().begin(), spritePoll_->boxes().end());
    return boxes;
}

void SpritePanelPersonalize::keepWords() const {
    for (const Ref<SpritePartyTextbox>& box : boxes()) Unfinished::keep("party " + box->name(), box->stValue());
}

void SpritePanelPersonalize::forgetWords() const {
    for (const Ref<SpritePartyTextbox>& box : boxes()) Unfinished::take("party " + box->name());
}

void SpritePanelPersonalize::takeWords() {
    for (const Ref<SpritePartyTextbox>& box : boxes()) {
        const std::string words = Unfinished::take("party " + box->name());
        if (words.empty()) continue;
        const bool fAnswer = box != textfieldName_ && box != textfieldDescription_;
        if (fAnswer && !fPoll()) spritePoll_->setFPollEnabled(true);
        box->setStValue(words);
    }
}

void SpritePanelPersonalize::addExplanation() {
    constexpr int kWidth = 460;
    const int guests = Props::Shell::cplayerMaximumToStartParty();
    double y = 164;
    const auto add = [&](const FString& text, const char* face) {
        auto line = TextHelper::buildDialogText(text, TextHelper::setFormat(14, face, SpritePanelBase::colorText()));
        line->setMultiline(true);
        line->setWordWrap(true);
        line->setWidth(kWidth);
        addChild(line)->setPosition(kBoxLeft, y);
        y += line->height() + 4;
    };
    add(LS("event_dialog.create.personalize.explanation.title"), Klocalefont::BOLD);
    add(LS("event_dialog.create.personalize.explanation.text.1"), Klocalefont::NORMAL);
    add(LS("event_dialog.create.personalize.explanation.text.2", guests, guests), Klocalefont::NORMAL);
    add(LS("event_dialog.create.personalize.explanation.text.3"), Klocalefont::NORMAL);
}

void SpritePanelPersonalize::onPoll() {
    textfieldDescription_->setLabel(
        LS(fPoll() ? "event_dialog.create.personalize.question" : "event_dialog.create.personalize.description"));
}

const char* SpritePanelPersonalize::whatIsMissing() const {
    if (HelperString::trim(textfieldName_->stValue()).empty()) return "event_dialog.create.personalize.enter_name";
    if (HelperString::trim(textfieldDescription_->stValue()).empty()) {
        return fPoll() ? "event_dialog.create.personalize.enter_question.poll"
                       : "event_dialog.create.personalize.enter_question.no_poll";
    }
    if (fPoll() && spritePoll_->rgstFilledInAnswers().size() < 2) {
        return "event_dialog.create.personalize.enter_question.two_answers";
    }
    return nullptr;
}

void SpritePanelPersonalize::validate(Validated function) {
    if (const char* missing = whatIsMissing()) {
        showError(LS(missing));
        return function(false);
    }
    const std::string text = textfieldName_->stValue() + "\n\n" + textfieldDescription_->stValue();
    validateCleanText(text, {this, [this, function](bool fClean) {
                                 if (!fClean || !fPoll()) return function(fClean);
                                 std::string answers;
                                 for (const std::string& answer : spritePoll_->rgstFilledInAnswers()) {
                                     answers += answer + "\n";
                                 }
                                 validateCleanText(answers, function);
                             }});
}

void SpritePanelPersonalize::updateEventMessage(PartyWish& wish) {
    const Kparty& kparty = *kpartySelected == Kparty::Chat && fPoll() ? Kparty::ChatWithPoll : *kpartySelected;
    wish.kind = kparty.dbvalue();
    wish.title = textfieldName_->stValue();
    wish.description = textfieldDescription_->stValue();
    if (!fPoll()) return;
    for (const std::string& answer : spritePoll_->rgstFilledInAnswers()) wish.rgstAnswer.push_back({answer});
}

}  // namespace zantalia
