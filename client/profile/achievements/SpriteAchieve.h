#pragma once
#include "client/profile/SpriteProfileContent.h"
#include "client/profile/achievements/AchievementSource.h"

namespace zantalia {

class LoaderProgressBar;
class Profile;
class SpriteListboxLazy;

// What the player has reached, by category and game, and what is still ahead.
class SpriteAchieve : public SpriteProfileContent {
public:
    explicit SpriteAchieve(Profile& profile);

    void visit(const Ref<Npath>& npath, const Npath* from) override;
    bool fResizeable() const override { return false; }
    bool fUsesSubNav() const override { return true; }
    ProfileSubnav::Items getSubNavMap() override;
    void handleSubNavClick(EventSubnavClick& event) override;

private:
    using Entries = AchievementSource::Entries;
    void received(Entries entries);
    void renew();
    const CasinoGameCat& categoryOf(const CasinoGame& game) const;
    bool fCatComplete() const;
    Entries getList(const CasinoGame& game) const;
    Entries getCompleteList() const;
    std::vector<CasinoGame*> getCasinoGameList(const CasinoGameCat& category) const;
    void listCategories();

    void buildDisplay(bool fMaintainScroll = true);
    void buildGames();
    void buildList();
    void select(CasinoGame& game);
    void askForTitle(const AchievementEntry& entry);
    void changeTitle(const AchievementEntry& entry);

    // These choices last as long as the program runs.
    static inline const CasinoGameCat* casinogamecatSelected = nullptr;
    static inline CasinoGame* casinogameSelected = nullptr;

    Profile& profile_;
    Ref<AchievementSource> source_;
    Entries entries_;
    std::vector<const CasinoGameCat*> categories_;
    bool fLoaded_ = false;
    Ref<LoaderProgressBar> loading_;
    Ref<SpriteListboxLazy> listboxGames_, listbox_;
};

}  // namespace zantalia
