#include "client/contests/PlayerDisplayNode.h"

#include "client/assets/ArtLibrary.h"
#include "client/contests/SpritePhotoBrowser.h"
#include "client/contests/SpritePlayerBrowser.h"

namespace zantalia {

using namespace runtime;

PlayerDisplayNode::PlayerDisplayNode() {
    setName("playerDisplay");
    setPosition(911, 40);
    addChild(ArtLibrary::create("Contest_Hall"))->setPosition(4, 4);
    photos_ = addChild(make<SpritePhotoBrowser>());
    players_ = addChild(make<SpritePlayerBrowser>());
    for (DisplayObject* browser :
         {static_cast<DisplayObject*>(photos_.get()), static_cast<DisplayObject*>(players_.get())}) {
        browser->setPosition(16, 14);
        browser->setVisible(false);
    }
}

PlayerDisplayNode::~PlayerDisplayNode() = default;

void PlayerDisplayNode::renderState(const StateChange& state) {
    if (state.stateName == StateChange::ACTIVE) {  // nothing of the last one
        photos_->setVisible(false);
        players_->setVisible(false);
    }
    if (state.stateName == StateChange::ACTIVEDONE) setX(264);
    if (state.stateName == StateChange::BASE || state.stateName == StateChange::OFFSCREEN) setX(911);
}

void PlayerDisplayNode::refreshData(const Ref<ContestNode>& contest) {
    const bool fPeople = contest->record().dbKind == ContestRecord::FASHIONTYPE;
    players_->setVisible(fPeople);
    photos_->setVisible(!fPeople);
    if (fPeople) {
        players_->setDataSource(contest);
    } else {
        photos_->setDataSource(contest);
    }
}

}  // namespace zantalia
