/*
 * Builds the pages of a slot machine's pay table and the small popup that shows one symbol's pays
 * over the reels. readPayouts turns the server's text into lines_ and freeSpins_, and buildPanels
 * turns these and the theme into panels_. Pages and popup both get their amounts from rowsOf,
 * which applies the bet at the moment of drawing. So new payouts need buildPanels, a new bet does
 * not, and a page already drawn keeps its amounts until showPage draws it again.
 */
#include "client/slots/paytable/DialogPayTable.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/core/text/HelperString.h"
#include "client/core/text/Parsing.h"
#include "client/core/text/StringUtils.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/diag/Output.h"
#include "client/model/Pcache.h"
#include "client/slots/Ksubgame.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/TextHelper.h"
#include "runtime/LastTap.h"

namespace zantalia {

using namespace runtime;

static constexpr double kWidth = 800, kHeight = 512, kPanelWidth = 335, kPanelHeight = 185, kGap = 10, kTop = 30;
static constexpr int kPanelsAColumn = 2;
// Both a key of lines_ and a list for KposType::parse. Its order matters: updatePayout sorts by id
// before it joins, and the result must equal this text exactly.
static constexpr char kMixed[] = "4,5,6,7,8";

// The theme is kept by reference and must outlive the dialog. Panels are built here already,
// without payouts, so that open has pages to show before readPayouts is called.
DialogPayTable::DialogPayTable(const SlotTheme& theme) : theme_(theme) {
    auto background = addChild(ArtLibrary::create(theme.classDialogBackground));
    background->setWidth(kWidth);
    background->setHeight(kHeight);
    page_ = addChild(make<Sprite>());
    previous_ = make<SpriteButtonText>(Kbutton::Negative(), LS("slotmachine.paytable.previous"),
                                       Btncontrol::Function(this, [this] { showPage(shown_ - 1); }), 120);
    next_ = make<SpriteButtonText>(Kbutton::Negative(), LS("slotmachine.paytable.next"),
                                   Btncontrol::Function(this, [this] { showPage(shown_ + 1); }), 120);
    for (const Ref<SpriteButtonText>& turn : {previous_, next_}) countEachTap(*turn);
    close_ = make<SpriteButtonText>(
        Kbutton::Positive(), DialogBase2::stCloseLabel(), Btncontrol::Function(this, [this] { close(); }), 120);
    Layr::listH(Layr::Center, int(kWidth / 2), {previous_, 10, next_, 10, close_}, this);
    Layr::alignY(Layr::Center, int(kHeight - 46), {previous_, next_, close_});
    buildPanels();
}

// --- what the server says ---

void DialogPayTable::readPayouts(const std::string& details, bool fTournament) {
    // Set before the rebuild below, since buildPanels chooses its panels by it.
    fTournament_ = fTournament;
    lines_.clear();
    freeSpins_.clear();
    for (const std::string& entry : HelperString::split(details, ';')) {
        const std::vector<std::string> parts = HelperString::split(entry, ':');
        if (parts.size() != 3 && parts.size() != 4) continue;
        DataPayout payout;
        // Counted from the back, both forms read alike: "4|4|4:20:1" gives type 1 and amount 20,
        // "3:1:8:4" gives type 4 and amount 8. The second of four parts is not used.
        payout.setValue(Parsing::leadingInteger(parts.back()), Parsing::leadingInteger(parts[parts.size() - 2]));
        if (parts.size() == 3) {
            updatePayout(parts[0], payout);
        } else if (const double spins = payout.getValue(DataPayout::TYPE_SPINS)) {
            freeSpins_[Parsing::leadingInteger(parts[0])] = spins;
        }
    }
    buildPanels();
}

// Files one payout under its symbol and the length of the run. Only the first place is parsed, the
// others just count, so "4|4|4" lands in lines_["4"][3]. A pattern that is neither one symbol with
// a picture nor the whole mixed set is logged and dropped.
void DialogPayTable::updatePayout(const std::string& pattern, const DataPayout& payout) {
    const std::vector<std::string> places = HelperString::split(pattern, '|');
    std::vector<const KposType*> types = KposType::parse(places[0]);
    // After sorting, "8,7,6,5,4" and "4,5,6,7,8" give the same key.
    std::ranges::sort(types, {}, [](const KposType* type) { return type->id(); });
    std::string key;
    for (const KposType* type : types) key += (key.empty() ? "" : ",") + type->toString();
    if (key != kMixed && (types.size() != 1 || theme_.picture(*types[0]).empty())) {
        return Output::warn("DialogPayTable: Could not update pattern " + pattern + " with error: no such symbol");
    }
    const double coins = payout.getValue(DataPayout::TYPE_COINS);
    lines_[key][int(places.size())] = coins > 0 ? coins : payout.getValue(DataPayout::TYPE_JACKPOT);
}

// --- panels ---

void DialogPayTable::buildPanels() {
    using K = KposType;
    panels_.clear();
    Panel jackpot{.symbol = &K::Jackpot};
    // The theme's list starts at a run of two: its first figure goes to length 2, its third to
    // length 4.
    for (int i = 0; i < int(theme_.jackpots.size()); ++i) jackpot.payouts[i + 2] = theme_.jackpots[std::size_t(i)];
    panels_.push_back(jackpot);
    const Player* me = Pcache::playerMe();
    const bool fPearls = !fTournament_ && (!me || me->canGamble());  // else none is kept
    for (const SlotTheme::Words& words : theme_.words) {
        // Without this panel a tap on the symbol shows nothing either, as showPositionPayout
        // searches panels_.
        if (words.type == &K::Retention && !fPearls) continue;
        const char* said =
            words.type == &K::Wild ? "slotmachine.payout.wild"
            : words.type == &K::Retention
                ? "slotmachine.payout.scatter"
                : "slotmachine.payout.bonusgame";
        std::string text;
        for (const std::string& key : words.text) text += (text.empty() ? "" : " ") + LS(key, words.number).toString();
        panels_.push_back({.symbol = words.type, .title = LS(words.title), .text = FS(text), .short_ = said});
    }
    if (theme_.fFreeSpins) {
        panels_.push_back(
            {.symbol = &K::Scatter,
             .title = LS("slotmachine.paytable.scatter"),
             .text = LS("slotmachine.paytable.scatter.text"),
             .short_ = "slotmachine.payout.spins",
             .payouts = freeSpins_,
             .row = "slotmachine.paytable.spins",
             .fByBet = false});
    }
    for (const KposType* type : {&K::Ace, &K::King, &K::Queen, &K::Jack, &K::Ten, &K::A, &K::B, &K::C, &K::D}) {
        // A symbol without payouts gets an empty map here, so its panel still appears, only
        // without rows.
        panels_.push_back({.symbol = type, .payouts = lines_[type->toString()]});
    }
    const std::map<int, double>& mixed = lines_[kMixed];
    // The title names the longest run that has a payout or, while none is known, the number of
    // kinds in kMixed.
    const int count = mixed.empty() ? int(KposType::parse(kMixed).size()) : mixed.rbegin()->first;
    // Having neither symbol nor text is what tells drawPanel to add the strip of mixed pictures.
    panels_.push_back({.title = LS("slotmachine.paytable.any", count), .payouts = mixed, .row = nullptr});
}

// The longest run comes first.
std::vector<FString> DialogPayTable::rowsOf(const Panel& panel) const {
    std::vector<FString> rows;
    for (auto payout = panel.payouts.rbegin(); payout != panel.payouts.rend(); ++payout) {
        if (payout->second <= 0) continue;
        // At a bet of 50 a payout of 20 becomes 1000. Free spins have fByBet off and stay as they
        // are.
        const std::string amount = StringUtils::formatInteger(payout->second * (panel.fByBet ? bet_ : 1));
        // rows is empty only until the longest paying run is added, so just that run is worded as
        // the jackpot, and in a tournament none is.
        const bool fPot = panel.symbol == &KposType::Jackpot && rows.empty() && !fTournament_;
        rows.push_back(
            panel.row ? LS(fPot ? "slotmachine.paytable.jackpot" : panel.row, payout->first, amount) : FS(amount));
    }
    return rows;
}

// Makes all lines first and places them afterwards, because word wrap decides their heights and
// the whole stack is centred by its total.
Ref<Sprite> DialogPayTable::drawPanel(const Panel& panel) const {
    auto box = make<Sprite>();
    DrawUtils::fillRoundRect(box->graphics(), 0, 0, kPanelWidth, kPanelHeight, Colors::White, 10, 0.25);
    const auto picture = [&](const KposType& type, double x, double y, double width) {
        auto symbol = ArtLibrary::create(theme_.picture(type));
        ClipHelper::stopRecursive(symbol.get(), 1);
        symbol->setScale(width / theme_.dxSymbol);
        box->addChild(symbol)->setPosition(x, y);
    };
    const bool fPicture = panel.symbol && !theme_.picture(*panel.symbol).empty();
    const double left = fPicture ? 96 : 14;
    if (fPicture) picture(*panel.symbol, 10, (kPanelHeight - 75) / 2, 75);
    std::vector<Ref<LocaleTextField>> lines;
    const auto line = [&](const FString& text, double size, std::uint32_t color) {
        auto field = TextHelper::buildDialogText(text, TextHelper::setFormat(size, Klocalefont::BOLD, color));
        field->setMultiline(true);
        field->setWordWrap(true);
        field->setWidth(kPanelWidth - left - 8);
        lines.push_back(box->addChild(field));
    };
    const std::vector<FString> rows = rowsOf(panel);
    const bool fMixed = !panel.symbol && panel.text.length() == 0;
    if (panel.title.length() > 0) line(panel.title, rows.empty() ? 24 : 19, theme_.colorTitle);
    if (panel.text.length() > 0) line(panel.text, rows.empty() ? 18 : 15, theme_.colorText);
    for (const FString& row : rows) {
        // Compared by address, as two rows could have the same text.
        const bool fFirst = &row == &rows.front();
        const bool fLong = panel.symbol == &KposType::Jackpot;
        line(row, fFirst && !fLong ? 24 : 20, fFirst ? theme_.colorTitle : theme_.colorText);
    }
    // The strip takes 62 of the height. Its pictures, 60 wide at steps of 63 from 10, end at 322
    // when there are five, within the panel's 335.
    double height = fMixed ? 62 : 0;
    for (const auto& field : lines) height += field->height() + 3;
    double y = (kPanelHeight - height) / 2;
    for (const auto& field : lines) {
        field->setPosition(left, y);
        y += field->height() + 3;
        if (!fMixed || field != lines.front()) continue;
        int i = 0;
        for (const KposType* type : KposType::parse(kMixed)) picture(*type, 10 + 63 * i++, y, 60);
        y += 62;
    }
    return box;
}

// --- pages ---

void DialogPayTable::showPage(int page) {
    const int each = Ksubgame::current().nSlotPaytablePanelsPerScreen(), all = int(panels_.size());
    const double scale = Ksubgame::current().nSlotPaytablePanelScale();
    // Rounded up: 11 panels at 4 a screen make 3 pages. buildPanels leaves at least 11, so the
    // clamp has a valid range as long as the number per screen is above zero.
    const int pages = (all + each - 1) / each;
    shown_ = std::clamp(page, 0, pages - 1);
    page_->removeChildren();
    for (int i = 0; i < each && shown_ * each + i < all; ++i) {
        // Filled column by column: 0 and 1 lie one under the other, 2 starts the next column 345
        // further right.
        page_->addChild(drawPanel(panels_[std::size_t(shown_ * each + i)]))
            ->setPosition(i / kPanelsAColumn * (kPanelWidth + kGap), i % kPanelsAColumn * (kPanelHeight + kGap));
    }
    // Scaled before it is measured, so that the page is centred by the width it has on screen.
    page_->setScale(scale);
    page_->setPosition((kWidth - page_->width()) / 2, kTop);
    make<TweenHelper>(page_, "alpha", 0, 1, 300)->start();
    previous_->setFEnabled(shown_ > 0);
    next_->setFEnabled(shown_ + 1 < pages);
}

void DialogPayTable::setBet(int bet) {
    bet_ = bet;
    // The popup's amounts were worked out for the earlier bet.
    closePositionPayout();
}

void DialogPayTable::open() {
    closePositionPayout();
    showPage(0);
    showModal();
}

// --- a tap on a symbol ---

// "5 = 2,500 and, with a token, the jackpot" has no room there.
static std::string cutShort(const FString& row) {
    const std::string text = row.toString();
    // Searching from 4 skips the spaces around "=", so the example becomes "5 = 2,500". With no
    // later space the whole text stays.
    return text.substr(0, text.find(' ', 4));
}

void DialogPayTable::showPositionPayout(Container& machine, const KposType* type, Point center) {
    closePositionPayout();
    if (type == &KposType::DoubleWild) type = &KposType::Wild;
    const auto panel = std::ranges::find(panels_, type, &Panel::symbol);
    // The mixed panel has a null symbol and would match a null type, hence the separate test.
    if (!type || panel == panels_.end()) return;
    popup_ = make<Sprite>();
    popup_->setName("payout");
    popup_->addChild(ArtLibrary::create(theme_.art + "Payout_Overlay"));
    std::vector<std::pair<std::string, std::uint32_t>> lines;
    if (panel->short_) lines.emplace_back(LS(panel->short_).toString(), theme_.colorTitle);
    for (const FString& row : rowsOf(*panel)) lines.emplace_back(cutShort(row), theme_.colorText);
    // Lines are 26 apart and centred on 65: three of them start at 26, 52 and 78.
    double y = 65 - double(lines.size()) * 13;
    for (const auto& [text, color] : lines) {
        auto field = TextHelper::buildDialogText(FS(text), TextHelper::setFormat(18, Klocalefont::BOLD, color));
        if (field->width() > 172) field->setScale(172 / field->width());
        popup_->addChild(field)->setPosition((190 - field->width()) / 2, y);
        y += 26;
    }
    // 95 is half the popup's width of 190. A symbol with its middle at x 40 would put it at -55,
    // so it is held at 0.
    popup_->setPosition(std::clamp(center.x - 95, 0.0, theme_.width - 190), center.y - 65);
    popup_->listen("click", this, &DialogPayTable::closePositionPayout);
    machine.addChild(popup_);
    make<TweenHelper>(popup_, "alpha", 0, 1, 200)->start();
}

void DialogPayTable::closePositionPayout() {
    if (!popup_) return;
    popup_->setTouchable(false);
    // popup_ is emptied at once while the old sprite still fades, so a new popup can open
    // meanwhile and a second call does nothing.
    make<TweenHelper>(std::exchange(popup_, nullptr), "alpha", 1, 0, 200)->start(0, true);
}

}  // namespace zantalia
