#pragma once
#include "client/contests/ContestNode.h"

namespace zantalia {

class SpritePhotoBrowser;
class SpritePlayerBrowser;

// The ranking of a contest that is over: people in a row, or photos on pages.
class PlayerDisplayNode : public BrowseNode {
public:
    PlayerDisplayNode();
    ~PlayerDisplayNode() override;
    void renderState(const StateChange& state) override;
    void refreshData(const Ref<ContestNode>& contest);

private:
    Ref<SpritePhotoBrowser> photos_;
    Ref<SpritePlayerBrowser> players_;
};

}  // namespace zantalia
