#include "client/profile/about/SpriteAboutPane.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/text/CountryData.h"
#include "client/core/text/StringUtils.h"
#include "client/core/text/Utf.h"
#include "client/core/web/SystemLink.h"
#include "client/model/CacheFamily.h"
#include "client/model/Pcache.h"
#include "client/model/Purse.h"
#include "client/model/UIFlag.h"
#include "client/profile/Profile.h"
#include "client/profile/ProfileMessageHandler.h"
#include "client/profile/crew/HelperCrews.h"
#include "client/protocol/PlainMessages.h"
#include "client/protocol/sameRecord.h"
#include "client/ui/Colors.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/RoundHead.h"
#include "client/ui/SpriteCombobox.h"
#include "client/ui/SpriteHelpText.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/SpriteRadio.h"
#include "client/ui/ToolTip.h"
#include "client/ui/Unfinished.h"
#include "client/ui/WaitBox.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

static TextFormat paneText(double size = 14, const char* font = Klocalefont::NORMAL,
                           std::uint32_t color = Colors::Cream) {
    return TextHelper::setFormat(size, font, color);
}

// --- the box ---

SpriteAboutPane::SpriteAboutPane(int width, int height, const FString& title)
    : width_(width), height_(height), box_(addChild(make<Sprite>())) {
    setBoxHeight(height);
    auto label = addChild(TextHelper::buildDialogText(title, paneText(15, Klocalefont::BOLD, Colors::Lilac)));
    label->setPosition(kMargin, 8);
}

void SpriteAboutPane::setBoxHeight(int height) {
    height_ = height;
    box_->graphics().clear();
    DrawUtils::fillRoundRect(box_->graphics(), 0, 0, width_, height, Colors::Ink, 14, 0.55);
}

void SpriteAboutPane::addPen(const char* name, Btncontrol::Function onClick) {
    auto pen = addChild(make<SpriteButton>(Kbutton::EditSmall(), std::move(onClick)));
    pen->setName(name);
    pen->setPosition(width_ - pen->width() - 8, TextHelper::isOnPhone() ? 14 : 6);  // apart from what is above
}

Ref<LocaleTextField> SpriteAboutPane::addText(const FString& text, double y, bool fQuiet) {
    auto field = make<LocaleTextField>();
    field->setDefaultTextFormat(paneText(14.5, Klocalefont::NORMAL, fQuiet ? Colors::Lilac : Colors::Cream));
    field->setMultiline(true);
    field->setWordWrap(true);
    field->setWidth(width_ - 2 * kMargin);
    field->setText(text);
    field->setHeight(field->textHeight() + 6);
    field->setMouseEnabled(false);
    addChild(field)->setPosition(kMargin, y);
    return field;
}

// --- a few words ---

SpriteDescription::SpriteDescription(int width, Profile& profile, bool fPrivate, bool fMayEdit)
    : SpriteAboutPane(width, 0, LS(fPrivate ? "profile.pane.members_only" : "profile.pane.words")),
      profile_(profile),
      fPrivate_(fPrivate),
      fMayEdit_(fMayEdit) {
    showWords();
    Pcache::changed().registerObserver({this, [this] {
                                            if (!editor_ && words() != shown_) showWords();
                                        }});
    if (!fMayEdit) return;
    addPen("editWords", Btncontrol::Function(this, &SpriteDescription::edit));
    const std::string mine = (fPrivate ? "private words " : "words ") + std::to_string(profile.getUserID());
    const std::string before = "before " + mine;
    const auto keep = [this, mine, before] {
        const std::string text = editor_ ? input_->text() : begun_;
        const bool fBegun = !text.empty() && text != words();
        Unfinished::keep(mine, fBegun ? text : "");
        Unfinished::keep(before, fBegun ? words() : "");
    };
    begun_ = Unfinished::goOn(mine);
    // Newer words, from another device, are shown; then his old ones wait behind the pen.
    if (Unfinished::goOn(before) == words() && !begun_.empty()) edit();
    Unfinished::watch(*this, {this, keep});
}

void SpriteDescription::showWords() {
    if (editor_) std::exchange(editor_, nullptr)->removeFromParent();
    if (text_) text_->removeFromParent();
    shown_ = words();
    const bool fEmpty = shown_.empty();
    text_ =
        addText(fEmpty ? FString(LS(fMayEdit_ ? "profile.pane.words.write" : "profile.pane.words.none")) : FS(shown_),
                kContentTop, fEmpty);
    setBoxHeight(std::max(102, int(text_->y() + text_->height()) + kMargin));
    dispatchEvent(Event("resize"));
}

std::string& SpriteDescription::words() const {
    Player& player = *profile_.playerProfilee;
    return fPrivate_ ? player.descriptionPrivate : player.description;
}

void SpriteDescription::edit() {
    if (editor_) return;
    constexpr int inputHeight = 110;
    editor_ = addChild(make<Sprite>());
    text_->setVisible(false);
    setBoxHeight(kContentTop + inputHeight + 52);
    auto field = editor_->addChild(make<Sprite>());
    DrawUtils::fillRoundRect(field->graphics(), 0, 0, width_ - 2 * kMargin, inputHeight, Colors::Paper, 9);
    field->setPosition(kMargin, kContentTop);
    const std::string text = begun_.empty() ? words() : std::exchange(begun_, "");
    input_ = DialogBase2::buildTextEntry(
        width_ - 2 * kMargin - 12, inputHeight - 8, true, true, FS(text),
        paneText(14.5, Klocalefont::NORMAL, Colors::Ink));
    input_->setName("description");
    input_->setBorder(false);
    input_->setBackground(false);
    input_->setMaxChars(kLongestDescription);
    input_->setPosition(6, 4);
    field->addChild(input_);
    const auto button = [&](const Ref<Kbutton>& look, const char* key, auto method) {
        return editor_->addChild(make<SpriteButtonText>(look, LS(key), Btncontrol::Function(this, method), 80, 30));
    };
    const auto save = button(Kbutton::Positive(), "profile.button.save", &SpriteDescription::save);
    const auto cancel = button(Kbutton::Negative(), "profile.button.cancel", &SpriteDescription::showWords);
    Layr::listH(Layr::Right, width_ - kMargin, {save, 8, cancel});
    for (const auto& one : {save, cancel}) one->setY(kContentTop + inputHeight + 8);
    dispatchEvent(Event("resize"));
    if (stage()) stage()->setFocus(input_.get());
    input_->setSelection(input_->length(), input_->length());
}

// A crew's two texts go out together, and another member may have written the other one meanwhile. Or this one.
void SpriteDescription::save() {
    if (!profile_.getMessageHandler().canSend()) return;
    before_ = words();
    wait_ = WaitBox::open({.failed = {this, &SpriteDescription::goOnWriting}});
    if (!profile_.playerProfilee->isCrew()) return send();
    Pcache::ensurePlayer(
        {profile_.getUserID()},
        {this,
         [this](ParamsGetPlayerInfo* crew) {
             if (!crew || !wait_) return;
             const bool fNewer = words() != shown_ && words() != input_->text();
             fNewer ? askToReplace() : send();
         }},
        true);
}

// Nobody's words go unread.
void SpriteDescription::askToReplace() {
    constexpr int kWidth = 480;
    std::exchange(wait_, nullptr)->end(WaitBox::End::Answered);
    shown_ = words();
    auto replace = make<Dlb>(LS("profile.pane.words.replace"), Dlb::Function(this, &SpriteDescription::save));
    make<DialogMessageBox>(
        LS("profile.pane.words.newer"), FS(shown_), DialogBase2::Dlbs{replace, DialogBase2::createDlbCancel()}, kWidth)
        ->showFor(*this);
}

// The record already has the new words when they go out; the old ones come back if they are refused.
void SpriteDescription::send() {
    before_ = std::exchange(words(), input_->text());
    profile_.getMessageHandler().listen(
        EventReceivedUpdateDetails::UPDATE_DETAILS, this, &SpriteDescription::onUpdated);
    profile_.getMessageHandler().sendUpdatedDetails(*profile_.playerProfilee, true);
}

void SpriteDescription::goOnWriting() {
    profile_.getMessageHandler().removeEventListener(
        EventReceivedUpdateDetails::UPDATE_DETAILS, {this, &SpriteDescription::onUpdated});
    words() = before_;
    wait_.reset();
}

void SpriteDescription::onUpdated(EventReceivedUpdateDetails& event) {
    wait_->end(WaitBox::End::Answered);
    const bool fKept = event.kserror.fSuccess();
    if (fKept) before_ = input_->text();  // meanwhile an earlier answer may have brought the old ones
    goOnWriting();
    if (fKept) return showWords();
    if (event.kserror == Kserror::InsufficientPrivilege) return HelperCrews::tellNoRight(*this);
    const std::string refused = fPrivate_ ? event.descriptionPrivate : event.description;
    make<DialogBadWords>(FString(), FS(refused))->showFor(*this);
}

// --- country ---

SpriteCountryChooser::SpriteCountryChooser(int width, int height, Profile& profile, bool fHidden)
    : SpriteAboutPane(width, height, LS("profile.pane.country")), profile_(profile) {
    const int country = profile.playerProfilee->country;
    const FString name =
        fHidden        ? FString(LS("profile.pane.hidden"))
        : country == 0 ? FString(LS("profile.pane.country.none"))
                       : FString(CountryData::getName(CountryData::getCodeForInt(country)));
    name_ = addText(name, kContentTop, country == 0 || fHidden);
    if (!profile.isMe(profile.getUserID())) return;
    addPen("editCountry", Btncontrol::Function(this, &SpriteCountryChooser::edit));
    if (country != 0) return;
    profile.getMessageHandler().listen(EventCountryLookup::COUNTRY_LOOKUP, this, [this](EventCountryLookup& event) {
        here_ = upperCase(event.countryCode);
    });
    profile.getMessageHandler().requestCountryLookup();
}

void SpriteCountryChooser::edit() {
    constexpr int width = 320;
    auto list = make<SpriteCombobox>(width - 60, SpriteCombobox::Options{.heightMax = 300});
    std::vector<std::pair<std::string, std::string>> countries;
    for (const std::string& code : CountryData::getAlphaCountryCodes()) {
        countries.emplace_back(CountryData::getName(code).toString(), code);
    }
    const int country = profile_.playerProfilee->country;
    const std::string present = country ? CountryData::getCodeForInt(country) : here_;
    for (const auto& [name, code] : countries) {
        const int index = list->addTextItem(FS(name), code);
        if (code == present) list->selectItem(index);
    }
    auto save = make<Dlb>(LS("profile.button.save"));
    save->listen(
        EventDlbClick::DLB_CLICK, this, [this, list] { choose(list->getSelectedValue().text().value_or("")); });
    make<DialogMessageBox>(LS("profile.about_me.country.dialog.title"), DialogRows{Ref<DisplayObject>(list), 10},
                           DialogBase2::Dlbs{save, DialogBase2::createDlbCancel()}, width)
        ->showFor(*this);
}

void SpriteCountryChooser::choose(const std::string& code) {
    profile_.playerProfilee->country = CountryData::getIntCode(code);
    profile_.getMessageHandler().sendUpdatedDetails(*profile_.playerProfilee, false);
    name_->setText(CountryData::getName(code));
    name_->setTextColor(Colors::Cream);
}

// --- heart and family ---

static constexpr int kHeadRadius = 24, kHeadWidth = 76, kRelationRow = 84;

SpriteRelationships::SpriteRelationships(int width, Profile& profile)
    : SpriteAboutPane(width, kContentTop + kRelationRow, LS("profile.pane.relations")),
      profile_(profile),
      heads_(addChild(make<Sprite>())) {
    heads_->setPosition(kMargin, kContentTop);
    for (const char* event : {Profile::RECEIVED_CRUSH, Profile::RECEIVED_ADMIRERS}) {
        profile.listen(event, this, &SpriteRelationships::build);
    }
    family_ = CacheFamily::getFamily<SretvalGetFamily>(profile.getUserID());
    build();
    CacheFamily::changed().registerObserver({this, &SpriteRelationships::ask});
    ask();
}

// Others join and leave the family, too, so it is asked for anew.
void SpriteRelationships::ask() {
    make<SreqGetFamily>(profile_.getUserID())->send(SreqGetFamily::Function(this, &SpriteRelationships::showFamily));
}

void SpriteRelationships::look() {
    ask();
    profile_.updateCrush();
}

void SpriteRelationships::showFamily(SretvalGetFamily* family) {
    if (!family || (family_ && sameRecord<Family>(*family_, *family))) return;
    family_ = family;
    build();
}

void SpriteRelationships::build() {
    heads_->removeChildren();
    next_ = 0;
    if (profile_.useridProfileeCrush > 0) addHead(profile_.useridProfileeCrush, "profile.pane.heart");
    if (family_) {
        if (family_->parent) addHead(family_->parent->userid, "profile.pane.parent");
        if (family_->spouse) addHead(family_->spouse->userid, "profile.pane.partner");
        for (const FriendRecord& child : family_->children) addHead(child.userid, "profile.pane.child");
    }
    const int perRow = std::max(1, (width_ - 2 * kMargin) / kHeadWidth), rows = (next_ + perRow - 1) / perRow;
    const int admirers = profile_.rguseridAdmirers ? int(profile_.rguseridAdmirers->size()) : 0;
    const FString words =
        admirers == 1  ? LS("profile.pane.admirers.one")
        : admirers > 0 ? LS("profile.pane.admirers", admirers)
                       : LS(next_ ? "profile.pane.admirers.none" : "profile.pane.relations.none");
    auto line = TextHelper::buildDialogText(words, paneText(14, Klocalefont::NORMAL, Colors::Lilac));
    heads_->addChild(line)->setY(rows * kRelationRow);
    const int height = kContentTop + rows * kRelationRow + 20 + kMargin;
    if (height == height_) return;
    setBoxHeight(height);
    dispatchEvent(Event("resize"));
}

void SpriteRelationships::addHead(int userid, const char* words) {
    const int perRow = std::max(1, (width_ - 2 * kMargin) / kHeadWidth);
    auto holder = heads_->addChild(make<Sprite>());
    holder->setPosition(next_ % perRow * kHeadWidth, next_ / perRow * kRelationRow);
    ++next_;
    auto head = holder->addChild(make<RoundHead>(kHeadRadius));
    head->setPosition(kHeadWidth / 2, kHeadRadius);
    auto label = TextHelper::buildDialogText(LS(words), paneText(12));
    holder->addChild(label)->setPosition((kHeadWidth - label->width()) / 2, 2 * kHeadRadius + 4);
    holder->setButtonMode(true);
    holder->listen("click", this, [this, userid] { profile_.switchUser(userid); });
    Pcache::ensurePlayer({userid}, Pcache::Function(head.get(), [head = head.get(), userid] {
                             if (Player* player = Pcache::getPlayer(userid)) {
                                 head->show(RoundHead::urlOf(*player), Ref<Player>(player));
                             }
                         }));
}

// --- coins ---

SpriteCoins::SpriteCoins(int width, int height, Profile& profile, bool fHidden)
    : SpriteAboutPane(width, height, LS("profile.pane.coins")) {
    const bool fMe = profile.isMe(profile.getUserID());
    auto coin = ArtLibrary::create("Coin_Med");
    const auto amount = [player = profile.playerProfilee, fMe] {
        const bool fShown = fMe || UIFlag::ShowCoins.fEnabledForPlayer(*player);
        return fShown ? FS(StringUtils::formatInteger(player->money.toNumber())) : FString(LS("profile.pane.hidden"));
    };
    auto text = TextHelper::buildDialogText(
        fHidden ? FString(LS("profile.pane.hidden")) : amount(), paneText(18, Klocalefont::BOLD, Colors::Gold));
    Layr::listH(Layr::Left, kMargin, {coin, 8, text}, this);
    for (DisplayObject* one : {coin.get(), static_cast<DisplayObject*>(text.get())}) {
        SpriteHelper::centerYUsingImageBounds(*one, kContentTop + 16);
    }
    Subject& news = fMe ? Purse::changed() : Pcache::changed();
    if (!fHidden) news.registerObserver({this, [text = text.get(), amount] { text->setText(amount()); }});
    if (!fMe) return;
    auto shown =
        addChild(make<SpriteCheckbox>(LS("profile.pane.coins.shown"), UIFlag::ShowCoins.fEnabled(), paneText(13)));
    shown->setName("showCoins");
    shown->setPosition(kMargin, kContentTop + 42);
    shown->listen(SpriteCheckbox::CHECK_STATE_CHANGED, this, [shown = shown.get()] {
        UIFlag::ShowCoins.setFEnabled(shown->fChecked());
    });
}

// --- crew ---

SpriteMyCrew::SpriteMyCrew(int width, Profile& profile) : SpriteAboutPane(width, 102, LS("profile.pane.crew")) {
    const int crew = profile.playerProfilee->crewID;
    Pcache::ensurePlayer(
        {crew}, Pcache::Function(this, [this, crew] {
            Player* record = Pcache::getPlayer(crew);
            if (!record) return;
            constexpr int size = 46;
            auto logo = addChild(make<SpriteLoader>(size, size, record->getCrewLogoUrl() + "/small.png"));
            logo->setPosition(kMargin, kContentTop + 2);
            auto name = TextHelper::buildDialogText(FS(record->getName()), paneText(16, Klocalefont::BOLD));
            addChild(name)->setPosition(kMargin + size + 12, kContentTop + 14);
        }));
    setButtonMode(true);
    listen("click", this, [&profile, crew] { profile.switchUser(crew); });
}

// --- presents ---

SpriteGifts::SpriteGifts(int width, Profile& profile)
    : SpriteAboutPane(width, 102, LS("profile.pane.gifts")), profile_(profile), gifts_(addChild(make<Sprite>())) {
    gifts_->setPosition(kMargin, kContentTop);
}

bool SpriteGifts::show(const std::vector<Itemgift>& gifts) {
    constexpr int size = 46, step = size + 8;
    if (shown_ && std::ranges::equal(*shown_, gifts, &sameRecord<Itemgift>)) return false;
    shown_ = gifts;
    gifts_->removeChildren();
    const int perRow = std::max(1, (width_ - 2 * kMargin) / step);
    for (int i = 0; i < int(gifts.size()); ++i) {
        const Itemgift& gift = gifts[std::size_t(i)];
        auto tile = gifts_->addChild(make<Sprite>());
        DrawUtils::fillRoundRect(tile->graphics(), 0, 0, size, size, Colors::VioletDeep, 9);
        tile->addChild(make<SpriteLoader>(size - 8, size - 8, gift.urlInventoryImage))->setPosition(4, 4);
        tile->setPosition(i % perRow * step, i / perRow * step);
        tile->setButtonMode(true);
        tile->listen("click", this, [this, from = gift.useridFrom] { profile_.switchUser(from); });
        ToolTip::addTooltipToObject(tile.get(), LS("profile.pane.gifts.from", gift.name, gift.nameFrom));
    }
    if (gifts.empty())
        gifts_->addChild(TextHelper::buildDialogText(
            LS("profile.pane.gifts.none"), paneText(14, Klocalefont::NORMAL, Colors::Lilac)));
    const int rows = (int(gifts.size()) + perRow - 1) / perRow;
    setBoxHeight(std::max(102, kContentTop + rows * step + kMargin));
    return true;
}

}  // namespace zantalia
