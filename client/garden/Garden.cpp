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
    explicit GardenLeaderboard(std::int32_t me) {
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
                LS("wrapper.lb.noscores"), TextHelper::setFormat(13, "FFF_LT55", Colors::White)));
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
        : m_condo(condo), m_hatchlings(make<HatchlingManager>(condo)), m_flowers(make<FlowerManager>(condo)) {}

    void destroy() override {
        m_hatchlings->destroy();
        m_flowers->destroy();
    }

    void addTools(CondoToolBar& bar) override {
        if (CondoInfo::isMyCondo()) {
            CondoToolButton* nests = bar.add("nest", ArtLibrary::create("Furniture_Garden_Nest"), "condo.tool.nests",
                                             {this, [this] { openNestStore(); }});
            m_nestButton = nests;
            garden::Tutorial::registerTarget(garden::Tutorial::kTargetBuyNest, nests);
        }
        auto icon = make<Sprite>();
        auto logo = icon->addChild(make<CritterGardenLogo>());
        logo->setScale(40 / CritterGardenLogo::kWidth);
        logo->setY(2);
        bar.add("stats", icon, "condo.tool.stats", {this, [this] { m_hatchlings->showStats(); }});
        bar.add("leaderboard", ArtLibrary::create("Icon_Leaderboard"), "condo.tool.leaderboard",
                {this, [this] { openLeaderboard(); }});
    }

    void updateFurniture(const std::vector<Ref<FurnitureItem>>& items) override {
        m_hatchlings->updateFurniture(items);
    }
    void updateItemStatus(FurnitureItem& item) override { m_hatchlings->updateItemStatus(item); }
    void reset() override { m_flowers->reset(); }

    // A seed in hand may go back to its bag: it is planted when it is put down.
    bool addPiece(const Ref<FurnitureObject>& piece) override {
        if (auto nest = as<NestFurnitureObject>(piece)) return m_hatchlings->addNest(nest);
        auto flower = as<FlowerFurnitureObject>(piece);
        return !flower || m_condo.getEditor()->getPlacingFurniture() == flower.get() || m_flowers->addFlower(flower);
    }
    void putDown(const Ref<FurnitureObject>& piece) override {
        if (auto flower = as<FlowerFurnitureObject>(piece)) m_flowers->addFlower(flower);
        if (auto nest = as<NestFurnitureObject>(piece)) nest->onPlaced2();
    }
    void removePiece(const FurnitureObject& piece) override {
        if (auto* flower = dynamic_cast<const FlowerFurnitureObject*>(&piece)) m_flowers->forgetFlower(*flower);
    }

    void createHatchling(int status, std::int32_t itemid, std::int32_t rank) override {
        m_hatchlings->createHatchling(status, itemid, rank);
    }
    void completeHatch(std::int32_t rank, int status) override { m_hatchlings->completeHatch(rank, status); }
    bool doCheat(const std::string& command) override { return m_hatchlings->doCheat(command); }

private:
    void openNestStore() {
        m_hatchlings->shopForNest();
        garden::Tutorial::objectiveMet(garden::Tutorial::kObjectiveClick, m_nestButton.get());
        m_condo.setMode(Condo::kModeNormal);
    }

    void openLeaderboard() {
        m_condo.toggleWindow("bestGardens", [this] { return make<GardenLeaderboard>(m_condo.getUserID()); }, {495, 80});
    }

    Condo& m_condo;
    Ref<HatchlingManager> m_hatchlings;
    Ref<FlowerManager> m_flowers;
    Weak<CondoToolButton> m_nestButton;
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
