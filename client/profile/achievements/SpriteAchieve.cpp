#include "client/profile/achievements/SpriteAchieve.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/localization/Klocalefont.h"
#include "client/model/CacheGames.h"
#include "client/model/Player.h"
#include "client/profile/Profile.h"
#include "client/profile/ProfileDisplay.h"
#include "client/profile/ProfilePages.h"
#include "client/profile/achievements/AchievementCells.h"
#include "client/profile/achievements/AchievementGames.h"
#include "client/shell/social/SocialShare.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/ProgressBar.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteListboxLazy.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

static const ProfilePages::Entry kAchievementsPage("achievements", [](Profile& profile) -> Ref<IProfileContent> {
    return make<SpriteAchieve>(profile);
});

static constexpr int kGamesWidth = 272, kListWidth = 604, kHeight = 468, kTop = 4;

SpriteAchieve::SpriteAchieve(Profile& profile)
    : SpriteProfileContent("profile.achieve"),
      profile_(profile),
      source_(AchievementSource::create()),
      loading_(make<LoaderProgressBar>(LS("shell.loading"))) {
    listen("removedFromStage", this, [this] { loading_->close(); });
    AchievementSource::changed().registerObserver({this, &SpriteAchieve::renew});
}

// Each visit asks how far he is by now.
void SpriteAchieve::visit(const Ref<Npath>&, const Npath*) {
    if (!fLoaded_) {
        loading_->show();
        loading_->setProgress(0);  // its dots begin
    }
    CacheGames::ensure({this, [this](const std::vector<int>&) {
                            AchievementGames::unlock();
                            source_->load({this, &SpriteAchieve::received});
                        }});
}

void SpriteAchieve::received(Entries entries) {
    loading_->close();
    entries_ = std::move(entries);
    fLoaded_ = true;
    for (const AchievementEntry& entry : entries_) {
        if (!entry.fNewest && (casinogameSelected || !entry.game->fShowInAchievements())) continue;
        casinogameSelected = entry.game;
        casinogamecatSelected = &categoryOf(*entry.game);
    }
    if (stage()) getDisplay()->syncDisplay();
    buildDisplay();
}

// The reader stays with what he has chosen.
void SpriteAchieve::renew() {
    if (!stage() || !fLoaded_) return;
    source_->load({this, [this](Entries entries) {
                       if (entries.empty()) return;
                       entries_ = std::move(entries);
                       buildDisplay();
                   }});
}

// --- what is filed where ---

// Card games are listed together.
const CasinoGameCat& SpriteAchieve::categoryOf(const CasinoGame& game) const {
    const auto cards = source_->cardCategories();
    return std::ranges::count(cards, &game.cat()) ? AchievementGames::CasinoGameCatCardGames() : game.cat();
}

bool SpriteAchieve::fCatComplete() const { return casinogamecatSelected == &AchievementGames::CasinoGameCatComplete(); }

SpriteAchieve::Entries SpriteAchieve::getList(const CasinoGame& game) const {
    Entries list;
    std::ranges::copy_if(entries_, std::back_inserter(list), [&](const auto& entry) { return entry.game == &game; });
    return list;
}

SpriteAchieve::Entries SpriteAchieve::getCompleteList() const {
    Entries list;
    std::ranges::copy_if(entries_, std::back_inserter(list), [](const AchievementEntry& entry) {
        return entry.fAchieved && entry.game->fShowInAchievements();
    });
    return list;
}

std::vector<CasinoGame*> SpriteAchieve::getCasinoGameList(const CasinoGameCat& category) const {
    std::vector<const CasinoGameCat*> parts = {&category};
    if (category == AchievementGames::CasinoGameCatCardGames()) parts = source_->cardCategories();
    std::vector<CasinoGame*> games;
    for (const CasinoGameCat* part : parts) {
        for (CasinoGame* game : CasinoGame::getGamesByCategory(*part)) {
            if (!getList(*game).empty()) games.push_back(game);
        }
    }
    return games;
}

// --- categories ---

static Ref<DisplayObject> entryOf(const CasinoGameCat& category) {
    constexpr int kIcon = 20;
    const Ref<LocaleTextField> name = TextHelper::buildDialogText(category.name(), ProfileDisplay::SubnavTextFormat());
    if (TextHelper::isOnPhone()) return name;  // there is no room for both
    auto entry = make<Sprite>();
    auto holder = entry->addChild(make<Sprite>());
    category.makeIcon({holder, [holder = holder.get()](Ref<DisplayObject> icon) {
                           SpriteHelper::scaleToFit(*icon, kIcon, kIcon, true);
                           SpriteHelper::centerUsingImageBounds(*holder->addChild(icon), kIcon / 2, kIcon / 2);
                       }});
    entry->addChild(name)->setPosition(kIcon + 2, (kIcon - name->height()) / 2);
    return entry;
}

// Those that have something to show; card games and what is complete always.
void SpriteAchieve::listCategories() {
    categories_.clear();
    if (!fLoaded_ && !source_->fListsCategoriesAtOnce()) return;
    const auto cards = source_->cardCategories();
    const CasinoGameCat& cardGames = AchievementGames::CasinoGameCatCardGames();
    for (const CasinoGameCat* category : CasinoGameCat::all()) {
        if (std::ranges::count(cards, category)) {
            if (!std::ranges::count(categories_, &cardGames)) categories_.push_back(&cardGames);
        } else if (*category != cardGames && !getCasinoGameList(*category).empty()) {
            categories_.push_back(category);
        }
    }
    if (!categories_.empty()) categories_.push_back(&AchievementGames::CasinoGameCatComplete());
}

ProfileSubnav::Items SpriteAchieve::getSubNavMap() {
    listCategories();
    ProfileSubnav::Items items;
    for (const CasinoGameCat* category : categories_) {
        items.push_back({.itemId = int(items.size()),
                         .dobTitle = entryOf(*category),
                         .selected = category == casinogamecatSelected});
    }
    return items;
}

void SpriteAchieve::handleSubNavClick(EventSubnavClick& event) {
    casinogamecatSelected = categories_.at(std::size_t(event.subnavItem.itemId));
    casinogameSelected = nullptr;
    if (casinogamecatSelected == &AchievementGames::CasinoGameCatCardGames()) {
        casinogameSelected = &CasinoGame::kBlackjack();
    } else if (!fCatComplete()) {
        const CasinoGame::List games = CasinoGame::getGamesByCategory(*casinogamecatSelected);
        if (!games.empty()) casinogameSelected = games.front();
    }
    buildDisplay();
}

void SpriteAchieve::select(CasinoGame& game) {
    casinogameSelected = &game;
    buildDisplay();
}

// --- the two lists ---

void SpriteAchieve::buildDisplay(bool fMaintainScroll) {
    const int games = listboxGames_ && fMaintainScroll ? listboxGames_->duScroll() : 0;
    const int list = listbox_ && fMaintainScroll ? listbox_->duScroll() : 0;
    removeChildren();
    buildGames();
    buildList();
    listboxGames_->setDuScroll(games);
    listbox_->setDuScroll(list);
    listbox_->setPosition(fCatComplete() ? 0 : kGamesWidth, kTop);
    addChild(listbox_);
    if (fCatComplete()) return;
    addChild(listboxGames_)->setPosition(0, kTop);
}

static SpriteListboxLazy::Options listOptions(int cimageToStore) {
    return {.cimageToStore = cimageToStore,
            .fSupportSelection = false,
            .alphaBackground = 0,
            .styScrollbar = StyScrollBar::Profile3ScrollBar()};
}

void SpriteAchieve::buildGames() {
    listboxGames_ = make<SpriteListboxLazy>(kGamesWidth, kHeight, listOptions(8));
    listboxGames_->setFAutoShowScrollbar(true);
    if (!casinogamecatSelected) return;
    for (CasinoGame* game : getCasinoGameList(*casinogamecatSelected)) {
        const Entries list = getList(*game);
        int reached = 0;
        for (const AchievementEntry& entry : list) reached += entry.cAchieved;
        listboxGames_->add(make<LazyimgCasinoGameItem>(
            *game, Callback<void(CasinoGame&)>(this, &SpriteAchieve::select), game == casinogameSelected,
            int(list.size()), reached));
    }
}

void SpriteAchieve::buildList() {
    const bool fComplete = fCatComplete();
    const int width = fComplete ? kGamesWidth + kListWidth : kListWidth;
    auto background = addChild(make<Sprite>());
    fillWithTheme(background->graphics(), casinogameSelected, {0, 0, double(width), double(kHeight)}, 1, 6, true);
    background->setPosition(fComplete ? 0 : kGamesWidth, kTop);
    listbox_ = make<SpriteListboxLazy>(width, kHeight, listOptions(25));
    listbox_->setFAutoShowScrollbar(true);
    const Entries list = fComplete ? getCompleteList() : casinogameSelected ? getList(*casinogameSelected) : Entries();
    if (constexpr std::size_t kShort = 3; list.size() <= kShort) {
        auto shelf = background->addChild(ArtLibrary::create("Achievements_Shelf"));
        shelf->setPosition((width - shelf->width()) / 2, kHeight - shelf->height() - 10);
    }
    const std::uint32_t color =
        fComplete ? Colors::White : AchievementGames::getGradientCasinoGameValues(casinogameSelected).textcolor;
    for (const AchievementEntry& entry : list) {
        listbox_->add(make<LazyimgAchievement>(
            entry, color, source_->currentTitleLabel(), LazyimgAchievement::Function(this, &SpriteAchieve::askForTitle),
            width - 8));
    }
    if (!list.empty() || !fLoaded_) return;
    auto none = background->addChild(TextHelper::buildCenteredLabel(
        TextHelper::setFormat(30, Klocalefont::NORMAL, Colors::White),
        LS(fComplete ? "profile.achieve.none" : "profile.achieve.none_to_reach"), 400));
    none->setPosition((width - 400) / 2, (kHeight - none->height()) / 2);
}

// --- titles ---

void SpriteAchieve::askForTitle(const AchievementEntry& entry) {
    auto use = make<Dlb>(LS("profile.achieve.btn_title"),
                         Dlb::Function(this, [this, entry](EventDlbClick&) { changeTitle(entry); }), true, 100);
    make<DialogMessageBox>(LS("dialog.title_confirm"), LS("profile.achieve.title_use", entry.title),
                           DialogBase2::Dlbs{use, DialogBase2::createDlbCancel()}, 450)
        ->showFor(*this);
}

void SpriteAchieve::changeTitle(const AchievementEntry& entry) {
    const auto onChanged = [this, title = entry.title](SretvalOf<StatusReply>& reply) {
        if (!reply.kserror.fSuccess()) {
            inform(LS("dialog.title_error"), LS("profile.achieve.title_change.fail"), this);
            return;
        }
        profile_.playerProfilee->setTitle(title);
        profile_.updateTitlebar();
        buildDisplay();
        SocialShare::successDialog(
            LS("profile.achieve.title_change.success", title), {this, [] { SocialShare::shareProfileTitle(); }});
    };
    WaitBox::send(make<SreqChangeProperty>(Tag::kDBTitle, SreqChangeProperty::INTEGER, entry.id), {this, onChanged});
}

}  // namespace zantalia
