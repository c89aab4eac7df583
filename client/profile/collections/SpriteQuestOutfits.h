#pragma once
#include "client/profile/SpriteProfileContent.h"
#include "client/profile/collections/MessageHandlerQuestOutfit.h"
#include "client/ui/RecordList.h"

namespace zantalia {

class Player;
class Profile;

// Collections: outfits that belong together, stage by stage: what each earns, and the prize for a whole stage. On one's
// own page a tap on one shows what is still missing, for less.
class SpriteQuestOutfits : public SpriteProfileContent {
public:
    explicit SpriteQuestOutfits(Profile& profile);

    void visit(const Ref<Npath>& npath, const Npath* from) override;
    void term() override { handler_->close(); }
    bool fResizeable() const override { return false; }
    void showSplashScreen();

private:
    void start();
    void buildList();
    void onCollections(EventReceivedCollections& event);
    void onContents(EventReceivedCollectionContents& event);
    void onChanged(EventCollectionChanged& event);
    Coll* find(Long idColl, Stg** stage);
    void showStages();
    void ask(const Coll& coll);
    void showEarnings();
    void slideInDiscount();

    Profile& profile_;
    const Ref<Player> player_;
    const bool fMine_;
    Ref<MessageHandlerQuestOutfit> handler_;
    std::vector<Stg> stages_;
    Ref<RecordList<Stg>> list_;  // none while the splash shows
    Ref<runtime::Sprite> splash_, earnings_, discount_;
    Ref<runtime::DisplayObject> help_;
    bool fAsked_ = false;  // what a collection lacks, and no answer yet
};

}  // namespace zantalia
