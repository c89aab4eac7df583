// What makes a room of a home a garden.
#include "client/assets/ArtLibrary.h"
#include "client/condo/Condo.h"
#include "client/condo/CondoEditor.h"
#include "client/condo/CondoGarden.h"
#include "client/condo/CondoInfo.h"
#include "client/condo/CondoToolBar.h"
#include "client/garden/CritterPicture.h"
#include "client/garden/FlowerManager.h"
#include "client/garden/HatchlingManager.h"
#include "client/garden/SpriteLeaderboard.h"
#include "client/garden/Tutorial.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteModal.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

namespace {

// The best gardens of the player's friends, in a frame.
class GardenLeaderboard : public SpriteModal {
public:
    explicit GardenLeaderboard(int me) {
        auto background = ArtLibrary::create<Container>("leaderboardBG");
        addChild(background);
        background->setWidth(kWidth);
        TextHelper::setFieldKey(
            dynamic_cast<TextField*>(background->childByName("leader")), "wrapper.leaderboard.title");
        auto logo = addChild(make<CritterGardenLogo>());
        logo->setScale(0.25);
        logo->setPosition(300, 6);
        auto close =
            addChild(make<SpriteButton>(Kbutton::CloseX(), Btncontrol::Function(this, [this] { this->close(); })));
        close->setPosition(kWidth - close->width() + 4, -4);
        const double height = background->height();
        const auto received = [this, height](const std::vector<Leadscore>& scores, const std::vector<Leadscore>&) {
            if (!scores.empty()) return;
            auto none = addChild(TextHelper::buildDialogText(
                LS("wrapper.lb.noscores"), TextHelper::setFormat(13, Klocalefont::NORMAL, Colors::White)));
            none->setPosition((kWidth - none->width()) / 2, height / 2);
        };
        auto list = addChild(make<SpriteLeaderboard>(SpriteLeaderboard::Settings{
            .userid = me,
            .gameid = GameState::kGameID,
            .onReceived = {this, received},
            .width = 420,
            .height = int(height) - 56,
            .scoretype = GameState::kScore}));
        list->setPosition((kWidth - 420) / 2, 50);
    }

private:
    static constexpr double kWidth = 433;
};

class Garden : public CondoGarden {
public:
    explicit Garden(Condo& condo)
        : condo_(condo), hatchlings_(make<HatchlingManager>(condo)), flowers_(make<FlowerManager>(condo)) {}

    void destroy() override {
        hatchlings_->destroy();
        flowers_->destroy();
    }

    void addTools(CondoToolBar& bar) override {
        if (CondoInfo::isMyCondo()) {
            CondoToolButton* nests = bar.add("nest", ArtLibrary::create("Furniture_Garden_Nest"), "condo.tool.nests",
                                             {this, [this] { openNestStore(); }});
            nestButton_ = nests;
            garden::Tutorial::registerTarget(garden::Tutorial::kTargetBuyNest, nests);
        }
        auto icon = make<Sprite>();
        auto logo = icon->addChild(make<CritterGardenLogo>());
        logo->setScale(40 / CritterGardenLogo::kWidth);
        logo->setY(2);
        bar.add("stats", icon, "condo.tool.stats", {this, [this] { hatchlings_->showStats(); }});
        bar.add("leaderboard", ArtLibrary::create("Icon_Leaderboard"), "condo.tool.leaderboard",
                {this, [this] { openLeaderboard(); }});
    }

    void updateFurniture(const std::vector<Ref<FurnitureItem>>& items) override { hatchlings_->updateFurniture(items); }
    void updateItemStatus(FurnitureItem& item) override { hatchlings_->updateItemStatus(item); }
    void reset() override { flowers_->reset(); }

    // A seed in hand may go back to its bag: it is planted when it is put down.
    bool addPiece(const Ref<FurnitureObject>& piece) override {
        if (auto nest = as<NestFurnitureObject>(piece)) return hatchlings_->addNest(nest);
        auto flower = as<FlowerFurnitureObject>(piece);
        return !flower || condo_.getEditor()->getPlacingFurniture() == flower.get() || flowers_->addFlower(flower);
    }
    void putDown(const Ref<FurnitureObject>& piece) override {
        if (auto flower = as<FlowerFurnitureObject>(piece)) flowers_->addFlower(flower);
        if (auto nest = as<NestFurnitureObject>(piece)) nest->onPlaced2();
    }
    void removePiece(const FurnitureObject& piece) override {
        if (auto* flower = dynamic_cast<const FlowerFurnitureObject*>(&piece)) flowers_->forgetFlower(*flower);
    }

    void createHatchling(int status, int itemid, int rank) override {
        hatchlings_->createHatchling(status, itemid, rank);
    }
    void completeHatch(int rank, int status) override { hatchlings_->completeHatch(rank, status); }
    bool doCheat(const std::string& command) override { return hatchlings_->doCheat(command); }

private:
    void openNestStore() {
        hatchlings_->shopForNest();
        garden::Tutorial::objectiveMet(garden::Tutorial::kObjectiveClick, nestButton_.get());
        condo_.setMode(Condo::kModeNormal);
    }

    void openLeaderboard() {
        condo_.toggleWindow("bestGardens", [this] { return make<GardenLeaderboard>(condo_.getUserID()); }, {495, 80});
    }

    Condo& condo_;
    Ref<HatchlingManager> hatchlings_;
    Ref<FlowerManager> flowers_;
    Weak<CondoToolButton> nestButton_;
};

const bool kRegistered = [] {
    CondoGarden::maker = [](Condo& condo) -> Ref<CondoGarden> { return make<Garden>(condo); };
    CondoGarden::pieceMaker = [](const std::string& url, const Xml& description, int view,
                                 const Ref<WorldClientInterface>& world) -> Ref<FurnitureObject> {
        if (description.child("nest"))
            return FurnitureObject::create<NestFurnitureObject>(url, description, view, world);
        if (description.child("flower"))
            return FurnitureObject::create<FlowerFurnitureObject>(url, description, view, world);
        return nullptr;
    };
    return true;
}();

}  // namespace

}  // namespace zantalia
