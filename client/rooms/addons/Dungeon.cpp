#include "client/rooms/addons/Dungeon.h"

#include "client/boot/ComponentFactory.h"
#include "client/core/time/Delayer.h"
#include "client/core/web/SystemLink.h"
#include "client/model/GoldenKey.h"
#include "client/model/Pcache.h"
#include "client/protocol/PlainMessages.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/Styles.h"
#include "client/ui/ask.h"
#include "client/world/RoomObject.h"
#include "client/world/WorldCharacter.h"

namespace zantalia {

using runtime::make;
using runtime::Point;
using runtime::Rect;
using runtime::Sprite;

static constexpr const char* kChests[] = {"chest1", "chest2", "chest3", "chest4"};
static constexpr const char *kChatNotReady = "dungeon.npc.chat1", *kChatUnlockChest = "dungeon.npc.chat2",
                            *kChatCrystalDungeon = "dungeon.npc.chat3", *kChatNoKey = "dungeon.npc.chat4",
                            *kChatObsidianDungeon = "dungeon.npc.chat5";

// A way down to the next cellar.
struct Dungeon::Door {
    const char *name, *hit;
    Position usual;
    int frame;  // from which it opens for whoever stands before it
    const char *line, *link;
};

static constexpr char kOutside[] = "place/districts/nevermore/exterior";

Dungeon::Dungeon() = default;
Dungeon::~Dungeon() = default;

void Dungeon::onStart() {
    name_ = world().getRoomXML()["name"];
    GoldenKey::getInstance().listen("change", this, [this] {  // one may lie here, too
        if (isHere() && GoldenKey::getInstance().isPickedUp()) onReveal();
    });
}

// --- what the key opens ---

void Dungeon::onReveal() {
    if (!GoldenKey::getInstance().isPickedUp()) {
        line_ = kChatNoKey;
        return;
    }
    CacheSystemInfo::ensureSystemInfo({this, &Dungeon::onServerTime});
}

void Dungeon::onServerTime(ParamsEnsureSystemInfo* answer) {
    if (!isHere() || !answer || !answer->systeminfo) return;
    static const Door crystal = {
        "key_pillar_door",   "door_hit",
        {-980, 1400},        7,
        kChatCrystalDungeon, "place/districts/nevermore/crystalkey_dungeon"};
    static const Door obsidian = {
        "obsidian_door",      "door2_hit",
        {325, 1400},          10,
        kChatObsidianDungeon, "place/districts/nevermore/obsidian_dungeon"};
    GoldenKey& key = GoldenKey::getInstance();
    const Date now = answer->systeminfo->dateCurrentTime();
    const bool fOpens = key.canClaimPrize(now);
    const auto isOf = [this](const char* cellar) { return name_.find(cellar) != std::string::npos; };
    const bool fGoesOn = isOf("Crystal") && key.getItemID() != GoldenKey::kDiamondKey;
    if (isOf("Golden") && key.getItemID() != GoldenKey::kGoldenKey) {
        if (fOpens) openDoor(crystal);
    } else if (fGoesOn) {
        openDoor(obsidian);
    } else if (fOpens) {
        key.getPrizeItems({this, &Dungeon::showChests});
    }
    if (fOpens) return;
    line_ = kChatNotReady;
    // Whoever waits here for his key need not come in again.
    const Date wait = key.getStartDate() - now;
    if (wait > 0 && !fGoesOn) Delayer::call(double(wait), {this, &Dungeon::onReveal});
}

void Dungeon::openDoor(const Door& door) {
    RoomObject* object = world().getItemInRoom(door.name);
    if (!object) return;
    object->playAnimation();
    line_ = door.line;
    RoomObject* area = world().getItemInRoom(door.hit);
    if (!area) area = object;
    area->setCursor("door");
    area->setMouseEnabled(true);
    area->listen("click", this, [this, &door](runtime::Event& event) {
        event.stopPropagation();
        walkTo(door);
    });
}

void Dungeon::walkTo(const Door& door) {
    const Position to = spot(door.name, door.usual);
    const auto arrived = [this, to, &door](int) {
        const std::optional<Position> me = isHere() ? world().getCharacterLocation(myId()) : std::nullopt;
        if (!me || !me->isNearTo(to, 1)) return;
        if (RoomObject* object = world().getItemInRoom(door.name)) object->playAnimation(false, false, door.frame);
        constexpr double kOpens = 500;
        Delayer::call(kOpens, {this, [&door] { SystemLink::navigateTo(door.link); }});
    };
    world().walkTo(myId(), to, {this, arrived});
}

// --- chests ---

void Dungeon::showChests() {
    if (!isHere()) return;
    for (const char* name : kChests) {
        RoomObject* chest = world().getItemInRoom(name);
        if (!chest) continue;
        chest->setVisible(true);
        chest->stopAnimation();
        chest->removeChildren(1);  // an earlier key's prize
    }
    fClaimed_ = false;
    line_ = kChatUnlockChest;
}

void Dungeon::onAction(const std::string& target) {
    // Seats and doors raise actions, too.
    if (fClaimed_ || std::ranges::find(kChests, target) == std::end(kChests)) return;
    RoomObject* chest = world().getItemInRoom(target);
    const std::optional<Long> key = GoldenKey::getInstance().getKeyID();
    if (!chest || !chest->visible() || !key) return;
    if (!world().insist(MsgTag::kTagMessageClaimGoldenKeyPrize, ClaimGoldenKeyPrize(*key))) return;
    fClaimed_ = true;
    clicked_ = chest;
    chest->playAnimation();
    world().playSound("chest");
}

void Dungeon::onMessage(const Message& message) {
    if (message.getTag() == MsgTag::kTagMessageClaimGoldenKeyPrize) onPrize(readRecord<ChestOpened>(message));
    const Player* me = Pcache::playerMe();
    if (message.getTag() == MsgTag::kTagMessagePeopleStatus && me && !me->isMember) SystemLink::navigateTo(kOutside);
}

void Dungeon::onPrize(const ChestOpened& reply) {
    if (!reply.kserror.fSuccess()) {
        inform(LS("dialog.title_error"), LS("dungeon.chest.shut"));
        return;
    }
    if (!reply.prize || !clicked_) return;
    GoldenKey& key = GoldenKey::getInstance();
    const auto listed =
        std::ranges::find_if(key.getPrizes(), [&](const auto& prize) { return prize->isSameAs(*reply.prize); });
    if (listed == key.getPrizes().end()) {
        showPrize(*make<GoldenKeyPrize>(*reply.prize), *clicked_);
    } else {
        showPrize(**listed, *clicked_);
        constexpr double kSurprise = 2000;
        Delayer::call(kSurprise, {this, [this, prize = *listed] { showOtherPrizes(prize); }});
    }
    key.updateStatus(GoldenKey::kStatusPrizeClaimed);
}

// Rises from the chest after a second. The other chests rest two seconds later.
void Dungeon::showPrize(const GoldenKeyPrize& prize, RoomObject& chest) {
    constexpr double kRises = 1000, kRests = 3000, kSize = 0.4, kGap = 28;
    Ref<Sprite> picture = prize.getImage(Colors::White);
    Delayer::call(kRises, {&chest, [&chest, picture] {
                               const Rect box = chest.bounds(&chest);
                               picture->setScale(kSize * chest.getScale());
                               chest.addChild(picture);
                               picture->setPosition(box.center().x - picture->width() / 2,
                                                    box.y - picture->height() - kGap * chest.getScale());
                           }});
    if (&chest != clicked_.get()) Delayer::call(kRests, {&chest, [&chest] { chest.stopAnimation(); }});
}

void Dungeon::showPrizeDialog(const GoldenKeyPrize& prize) {
    const auto show = [](const Ref<Sprite>& picture) {
        constexpr int kWidth = 332, kInside = 300;
        picture->setScale(0.5);
        auto row = make<Sprite>();
        row->graphics().beginFill(0, 0);
        row->graphics().drawRect(0, 0, kInside, picture->height());
        row->addChild(picture)->setX((kInside - picture->width()) / 2);
        make<DialogMessageBox>(LS("dungeon.youwon.title"), DialogRows{FString(LS("dungeon.youwon.text")), row},
                               DialogBase2::Dlbs(), kWidth, true)
            ->showModal();
    };
    won_ = prize.getImage(Styles::textformatDialogText.color.value_or(0), {this, show});
}

void Dungeon::showOtherPrizes(const Ref<GoldenKeyPrize>& won) {
    if (!isHere()) return;
    std::vector<Ref<GoldenKeyPrize>> others = GoldenKey::getInstance().getPrizes();
    std::erase(others, won);
    auto next = others.begin();
    for (const char* name : kChests) {
        RoomObject* chest = world().getItemInRoom(name);
        if (!chest || chest == clicked_.get() || next == others.end()) continue;
        chest->playAnimation();
        showPrize(**next++, *chest);
    }
    constexpr double kLooksAround = 3000;
    Delayer::call(kLooksAround, {this, [this, won] { showPrizeDialog(*won); }});
}

// --- who lives here ---

void Dungeon::onEntry(int userid) {
    if (userid <= 96000 || userid >= 97000) return;
    npc_ = userid;
    if (const Ref<WorldCharacter> npc = world().getCharacter(userid)) {
        npc->addEventListener("click", {this, &Dungeon::onClickNpc}, false, 100);  // before what people do elsewhere
    }
}

void Dungeon::onClickNpc(runtime::Event& event) {
    const std::optional<Rect> npc = line_ ? world().getCharacterBounds(npc_, this) : std::nullopt;
    if (!npc) return;
    event.stopImmediatePropagation();
    if (!bubble_) bubble_ = make<AddOnBubble>();
    bubble_->say(*this, LS(line_), {npc->center().x, npc->y});
}

static const Components::Entry<Dungeon> kDungeonModule("dungeon");

}  // namespace zantalia
