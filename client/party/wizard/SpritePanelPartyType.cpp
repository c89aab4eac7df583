#include "client/party/wizard/SpritePanelPartyType.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/model/Pcache.h"
#include "client/model/Props.h"
#include "client/party/PartyRequests.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/TextHelper.h"
#include "client/ui/TouchButtonHelper.h"
#include "client/ui/WaitBox.h"

namespace zantalia {

using namespace runtime;

// --- a kind ---

SpritePartyType::SpritePartyType(const Kparty& kparty, const FString& text, const char* logo)
    : kparty_(kparty),
      plain_(addChild(ArtLibrary::create("MC_EventMenu_Button_BigSelector"))),
      selected_(addChild(ArtLibrary::create("MC_EventMenu_Button_BigSelector_Selected"))) {
    constexpr int kLogoTop = 14, kTextTop = 132, kRoom = 132;
    setButtonMode(true);
    setMouseChildren(false);
    auto picture = addChild(ArtLibrary::create(logo));
    picture->setPosition((kWidth - picture->width()) / 2, kLogoTop);
    const double bonus = kparty.fHostCharmBonus() ? addBonus() : 0;
    auto label = addChild(
        TextHelper::buildCenteredLabel(TextHelper::setFormat(17, Klocalefont::BOLD, Colors::Cream), text, kWidth - 16));
    TextHelper::shrinkToHeightByChangingFont(*label, int(kRoom - bonus), 1);
    label->setPosition(8, kTextTop);
    check_ = addChild(ArtLibrary::create("MC_EventMenu_Button_Check"));
    check_->setPosition(kWidth - 22, 22);
    setFSelected(false);
    TouchButtonHelper::addClickSound(this);
}

// At the foot, from below. A phone's letters leave room for the headline only.
double SpritePartyType::addBonus() {
    constexpr int kMargin = 8;
    auto ground = addChild(make<Sprite>());
    double top = kHeight - kMargin - 4;
    const auto add = [&](const char* key, const char* face) {
        const TextFormat format = TextHelper::setFormat(11, face, Colors::Cream);
        auto words = addChild(TextHelper::buildCenteredLabel(format, LS(key), kWidth - 24));
        words->setPosition(12, top -= words->height());
    };
    if (!TextHelper::isOnPhone()) add("event_dialog.create.hostcharm.2", Klocalefont::NORMAL);
    add("event_dialog.create.hostcharm.1", Klocalefont::BOLD);
    const double height = kHeight - kMargin - (top -= 4);
    DrawUtils::fillRoundRect(ground->graphics(), 8, top, kWidth - 16, height, Colors::PlumDeep, 10, 0.85);
    return height;
}

void SpritePartyType::setFSelected(bool fSelected) {
    fSelected_ = fSelected;
    plain_->setVisible(!fSelected);
    selected_->setVisible(fSelected);
    check_->setVisible(fSelected);
}

// --- all of them ---

SpritePanelPartyType::SpritePanelPartyType(int width, int height)
    : SpritePanelBase(width, height, LS("event_dialog.create.event_type.title"),
                      LS("event_dialog.create.event_type.subtitle"), false, Ends::WithNext) {
    const bool fDazmora = Kworld::current().fDazmora();
    const struct {
        const Kparty& kparty;
        const char *text, *logo;
        bool fOffered;
    } kinds[] = {
        {Kparty::GeneralEvent, "basic", "Normal", true},
        {Kparty::Chat, "chat", "Chat", !fDazmora},
        {Kparty::Wedding, "wedding", "Wedding", true},
        {Kparty::Totem, "charm3", "Charm", fDazmora && Plat::current().fSupportsCharmParties()},
        {Kparty::MatchUp, "matchup", "VeroZiduda", Props::Shell::fAllowVeroZidudaAndLoveHotel()},
    };
    Layr::List row;
    for (const auto& kind : kinds) {
        if (!kind.fOffered) continue;
        auto tile = make<SpritePartyType>(kind.kparty, LS(std::string("event_dialog.create.event_type.") + kind.text),
                                          (std::string("MC_Logo_Party_") + kind.logo).c_str());
        tile->setName(std::string("partyType.") + kind.text);
        tile->listen("click", this, [this, tile = tile.get()] { select(*tile); });
        rgsprite_.push_back(tile);
        if (!row.empty()) row.push_back(8);
        row.push_back(tile);
    }
    Layr::listH(Layr::Center, width / 2, row, this);
    Layr::alignY(Layr::Center, height / 2, row);
    select(*rgsprite_[0]);
}

void SpritePanelPartyType::select(const SpritePartyType& chosen) {
    for (const Ref<SpritePartyType>& tile : rgsprite_) tile->setFSelected(tile.get() == &chosen);
}

const Kparty& SpritePanelPartyType::kpartySelected() const {
    return (*std::ranges::find_if(rgsprite_, &SpritePartyType::fSelected))->kparty();
}

void SpritePanelPartyType::validate(Validated function) {
    if (kpartySelected() != Kparty::Wedding) return function(true);
    WaitBox::send(
        make<SreqMarriage>(Pcache::useridMe(), KactionMarriage::GetPendingProposals),
        {this,
         [function](SretvalMarriage& reply) {
             if (!reply.hasCurrentMarriage()) showError(LS("event_dialog.create.event_type.marriage_error"));
             function(reply.hasCurrentMarriage());
         }},
        {.failed = {this, [function] { function(false); }}});
}

}  // namespace zantalia
