/*
 * Shows what the symbols of a slot machine pay, as pages of four panels and as a popup over one
 * symbol on the reels. setPays reads the server's text into lines_ and freeSpins_ and rebuilds
 * panels_; draw and showSymbol then turn a panel into rows through rowsOf, multiplied by the bet.
 * Pages use the bet given to open, while the popup uses the one passed to showSymbol. Pages are
 * drawn only in showPage, so payouts set later show up at the next turn of a page or the next
 * open.
 */
#include "client/slots/paytable/PayTable.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/HelperString.h"
#include "client/core/helpers/Parsing.h"
#include "client/core/helpers/StringUtils.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/slots/SpinResult.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr double kWidth = 800, kHeight = 500, kPanelWidth = 335, kPanelHeight = 185;
static constexpr int kPanelsAPage = 4;
// Serves as a key of lines_ and as the list of pictures in the mixed panel. setPays stores the
// server's text unsorted, so a mixed line is found only if written in just this order.
static constexpr char kMixed[] = "4,5,6,7,8";

// Keeps a reference to the theme, which must outlive this object. The panels are built once
// without payouts, so open works before setPays.
PayTable::PayTable(const SlotTheme& theme) : theme_(theme) {
    auto background = addChild(ArtLibrary::create(theme.dialog));
    // The background is 31 wider and 42 higher than the dialog and shifted by as much, so it
    // sticks out at the left and top while its right and bottom edges stay at 800 and 500.
    background->setWidth(kWidth + 31);
    background->setHeight(kHeight + 42);
    background->setPosition(-31, -42);
    page_ = addChild(make<Sprite>());
    back_ = make<SpriteButtonText>(Kbutton::Negative(), LS("slotmachine.paytable.previous"),
                                   Btncontrol::Function(this, [this] { showPage(shown_ - 1); }), 120);
    on_ = make<SpriteButtonText>(Kbutton::Negative(), LS("slotmachine.paytable.next"),
                                 Btncontrol::Function(this, [this] { showPage(shown_ + 1); }), 120);
    close_ = make<SpriteButtonText>(Kbutton::Positive(), DialogBase2::stCloseLabel(),
                                    Btncontrol::Function(this, [this] { close(); }), 120);
    double x = 210;
    for (const Ref<SpriteButtonText>& button : {back_, on_, close_}) {
        addChild(button)->setPosition(x, kHeight - 28 - button->height() / 2);
        x += 130;
    }
    buildPanels();
}

// Replaces all earlier payouts. "4|4|4:20:1" puts 20 into lines_["4"][3], the number of places
// being the length of the run; the type in its third part is not read. An entry of four parts
// counts only if its last is the type for spins: the first part is then the number of symbols, the
// third the spins. Other entries are passed over.
void PayTable::setPays(const std::string& details) {
    lines_.clear();
    freeSpins_.clear();
    for (const std::string& entry : HelperString::split(details, ';')) {
        const std::vector<std::string> parts = HelperString::split(entry, ':');
        if (parts.size() == 3) {
            const std::vector<std::string> pattern = HelperString::split(parts[0], '|');
            lines_[pattern[0]][int(pattern.size())] = Parsing::leadingInteger(parts[1]);
        } else if (parts.size() == 4 && Parsing::leadingInteger(parts[3]) == DataPayout::TYPE_SPINS) {
            freeSpins_[Parsing::leadingInteger(parts[0])] = Parsing::leadingInteger(parts[2]);
        }
    }
    buildPanels();
}

void PayTable::buildPanels() {
    using K = KposType;
    // One theme is told apart by its key: it gets no bonus game, retention or scatter panel and
    // has shorter wild and rules texts. That makes 13 panels instead of 16, and four pages either
    // way.
    const bool fBonus = theme_.key != "ziziruraz";
    panels_.clear();
    Panel jackpot{.symbol = &K::Jackpot};
    // The first jackpot belongs to a run of two, so index 0 goes to length 2 and index 3 to length
    // 5.
    for (int i = 0; i < int(theme_.jackpots.size()); ++i) jackpot.pays[i + 2] = theme_.jackpots[i];
    panels_.push_back(jackpot);
    const auto words = [&](const KposType* symbol, const char* title, const FString& text) {
        panels_.push_back({.symbol = symbol, .title = LS(title), .text = text});
    };
    std::string wild =
        LS("slotmachine.paytable.wild.text.main").toString() + " " + LS("slotmachine.paytable.wild.jackpot").toString();
    if (fBonus) {
        wild += " " + LS("slotmachine.paytable.wild.bonusgame").toString() + " " +
                LS("slotmachine.paytable.wild.scatter").toString();
    }
    words(&K::Wild, "slotmachine.paytable.wild", FS(wild));
    if (fBonus) {
        words(&K::BonusGame, "slotmachine.paytable.bonusgame", LS("slotmachine.paytable.bonusgame.vodedudo"));
        words(&K::Retention, "slotmachine.paytable.scatter", LS("slotmachine.paytable.scatter.safecracker"));
        panels_.push_back({.symbol = &K::Scatter,
                           .title = LS("slotmachine.paytable.scatter.text"),
                           .pays = freeSpins_,
                           .row = "slotmachine.paytable.spins",
                           .fByBet = false});
    }
    // This panel has no symbol, and neither has the mixed one at the end; draw tells them apart by
    // their pays.
    words(nullptr, "slotmachine.paytable.rules",
          LS(fBonus ? "slotmachine.paytable.rules.text.bonus" : "slotmachine.paytable.rules.text"));
    for (const KposType* kind : {&K::Ace, &K::King, &K::Queen, &K::Jack, &K::Ten, &K::A, &K::B, &K::C, &K::D}) {
        // An unknown key yields an empty map, so each of these symbols keeps its panel even when
        // the server names no payout for it.
        panels_.push_back({.symbol = kind, .pays = lines_[kind->toString()]});
    }
    panels_.push_back({.title = LS("slotmachine.paytable.any", 5), .pays = lines_[kMixed]});
}

// Goes from the longest run to the shortest, as the map is sorted by length. With a bet of 10, a
// run of three that pays 20 gives the values 3 and 200. Spins ignore the bet.
std::vector<FString> PayTable::rowsOf(const Panel& panel, int bet) const {
    std::vector<FString> rows;
    for (auto pay = panel.pays.rbegin(); pay != panel.pays.rend(); ++pay) {
        const std::string amount = StringUtils::formatInteger(pay->second * (panel.fByBet ? bet : 1));
        // Only the longest run of the jackpot panel gets the jackpot wording; its shorter runs are
        // worded like other payouts.
        const bool fPot = panel.symbol == &KposType::Jackpot && pay == panel.pays.rbegin();
        rows.push_back(LS(fPot ? "slotmachine.paytable.jackpot" : panel.row, pay->first, amount));
    }
    return rows;
}

// Lays the panel out from the top: each line is placed at y and moves y on by its own wrapped
// height plus 4. So left must be settled before the first line is made, and the order of the calls
// is the order on screen.
Ref<Sprite> PayTable::draw(const Panel& panel, int bet) const {
    auto box = make<Sprite>();
    DrawUtils::fillRoundRect(box->graphics(), 0, 0, kPanelWidth, kPanelHeight, Colors::White, 10, 0.25);
    const auto picture = [&](const KposType& kind, double x, double y, double width) {
        auto symbol = ArtLibrary::create(theme_.picture(kind));
        ClipHelper::stopRecursive(symbol.get(), 1);
        symbol->setScale(width / theme_.dxSymbol);
        box->addChild(symbol)->setPosition(x, y);
    };
    double left = 12;
    if (panel.symbol && theme_.fHas(*panel.symbol)) {
        picture(*panel.symbol, 10, (kPanelHeight - 75) / 2, 75);
        left = 96;
    }
    double y = 10;
    const auto line = [&](const FString& text, double size, std::uint32_t color) {
        auto field = TextHelper::buildDialogText(text, TextHelper::setFormat(size, "FFF_LT65Bold", color));
        field->setMultiline(true);
        field->setWordWrap(true);
        field->setWidth(kPanelWidth - left - 8);
        box->addChild(field)->setPosition(left, y);
        y += field->height() + 4;
    };
    if (panel.title.length() > 0) line(panel.title, panel.pays.empty() ? 24 : 18, theme_.colorTitle);
    // Title, pays and no symbol together mean the mixed panel. The rules have no pays and skip
    // this, as does the mixed panel while its payouts are unknown. The pictures stand at 60 and
    // are scaled to a width of 60, so the rows go on at 128.
    if (panel.title.length() > 0 && !panel.symbol && !panel.pays.empty()) {
        int i = 0;
        for (const KposType* kind : KposType::parse(kMixed)) picture(*kind, 10 + 63 * i++, 60, 60);
        y = 128;
    }
    if (panel.text.length() > 0) line(panel.text, 18, theme_.colorText);
    bool fFirst = true;
    for (const FString& row : rowsOf(panel, bet)) {
        line(row, fFirst ? 24 : 20, fFirst ? theme_.colorTitle : theme_.colorText);
        fFirst = false;
    }
    return box;
}

void PayTable::showPage(int page) {
    // Rounded up, so 13 panels give 4 pages with a single panel on the last. The clamp lets the
    // buttons ask for shown_ - 1 or shown_ + 1 without a check of their own.
    const int pages = (int(panels_.size()) + kPanelsAPage - 1) / kPanelsAPage;
    shown_ = std::clamp(page, 0, pages - 1);
    page_->removeChildren();
    for (int i = 0; i < kPanelsAPage && shown_ * kPanelsAPage + i < int(panels_.size()); ++i) {
        // Down first, then across: panels 0 to 3 go to (60, 30), (60, 225), (405, 30) and (405,
        // 225). The steps are the panel's size plus a gap of 10.
        page_->addChild(draw(panels_[shown_ * kPanelsAPage + i], bet_))
            ->setPosition(60 + i / 2 * 345, 30 + i % 2 * 195);
    }
    make<TweenHelper>(page_, "alpha", 0, 1, 300)->start();
    back_->setFEnabled(shown_ > 0);
    on_->setFEnabled(shown_ + 1 < pages);
}

void PayTable::open(int bet) {
    // Must come before showPage, which draws the amounts with bet_.
    bet_ = bet;
    if (popup_) popup_->removeFromParent();
    showPage(0);
    showModal();
}

void PayTable::showSymbol(Container& machine, const KposType* kind, int bet, const Rect& reels, int reel, int row) {
    if (popup_) popup_->removeFromParent();
    const auto panel = std::ranges::find(panels_, kind, &Panel::symbol);
    // A null kind would find the rules panel, whose symbol is null too, so it is turned away here.
    if (!kind || panel == panels_.end()) return;
    popup_ = make<Sprite>();
    popup_->addChild(ArtLibrary::create(theme_.art + "Payout_Overlay"));
    std::vector<FString> rows = rowsOf(*panel, bet);
    // Panels made of words have no pays and so no rows; the popup then shows a short sentence
    // instead.
    if (rows.empty()) {
        rows.push_back(LS(kind == &KposType::Wild        ? "slotmachine.payout.wild"
                          : kind == &KposType::Retention ? "slotmachine.payout.scatter"
                                                         : "slotmachine.payout.bonusgame"));
    }
    // Each line takes 26, so half of that per line above 65 centres the block: two lines start at
    // 39 and 65.
    double y = 65 - double(rows.size()) * 13;
    for (const FString& text : rows) {
        auto field = TextHelper::buildDialogText(text, TextHelper::setFormat(18, "FFF_LT65Bold", theme_.colorText));
        if (field->width() > 178) field->setScale(178 / field->width());
        popup_->addChild(field)->setPosition((190 - field->width()) / 2, y);
        y += 26;
    }
    // The middle of the reel less half the popup's width of 190. With reels.x 50, symbols 100 wide
    // and a gap of 10, reel 2 gives 50 + 275 - 95 = 230. The clamp below keeps the popup within
    // the machine at the outer reels.
    const double x = reels.x + (reel + 0.5) * (theme_.dxSymbol + theme_.gap) - 95;
    popup_->setPosition(std::clamp(x, 0.0, theme_.width - 190), reels.y + (row + 0.5) * theme_.dySymbol - 65);
    // The callback holds the sprite it belongs to instead of reading popup_, which is replaced by
    // the next popup.
    popup_->addEventListener("click", {popup_, [popup = popup_.get()] { popup->removeFromParent(); }});
    machine.addChild(popup_);
    make<TweenHelper>(popup_, "alpha", 0, 1, 200)->start();
}

}  // namespace zantalia
