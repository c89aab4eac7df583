#include "client/world/WorldCheats.h"

#include <map>

#include "client/avatar/Person.h"
#include "client/avatar/PersonImageCapture.h"
#include "client/avatar/WorldPerson.h"
#include "client/boot/Future.h"
#include "client/boot/Interface.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/text/HelperString.h"
#include "client/diag/Output.h"
#include "client/model/GoldenKey.h"
#include "client/protocol/PlainMessages.h"
#include "client/rooms/Room.h"
#include "client/world/WorldClient.h"
#include "client/world/WorldClientInterface.h"
#include "client/world/WorldMessageHandler.h"
#include "client/world/WorldSounds.h"
#include "client/world/seasons/Seasons.h"
#include "runtime/Bitmap.h"
#include "runtime/TextField.h"

namespace zantalia {

namespace {

// What a command acts on. The room and the player's avatar are there.
struct Scene {
    WorldClient& world;
    Room& room;
    WorldPerson& me;
    const std::string& argument;
    bool& fVisible;

    double number() const { return std::atof(argument.c_str()); }
    std::vector<double> numbers() const {
        std::vector<double> numbers;
        for (const std::string& piece : HelperString::split(argument, ',')) {
            numbers.push_back(std::atoi(piece.c_str()));
        }
        numbers.resize(3);
        return numbers;
    }
};

void showPosition(Scene& scene) {
    std::vector<double> to = scene.numbers();
    if (!scene.argument.empty()) {
        scene.me.stop();
        return scene.me.setPosition({to[0], to[1], to[2]});
    }
    Position p = scene.me.getPosition();
    Output::info("POS: " + std::to_string(p.a) + ", " + std::to_string(p.b) + ", " + std::to_string(p.c));
}

void showBounds(Scene& scene) {
    runtime::Rect r = scene.me.getPersonImageBounds(stage2d());
    Output::info("BOUNDS: " + std::to_string(r.x) + ", " + std::to_string(r.y) + ", " + std::to_string(r.width) + ", " +
                 std::to_string(r.height));
}

void wear(Scene& scene) {
    std::vector<std::string> pieces = HelperString::split(scene.argument, ' ');
    if (pieces.size() > 1) scene.me.addItem(Interface::imagePathOffset() + pieces[0], pieces[1], true);
}

void wearCostume(Scene& scene) {
    std::string costume = "i/world/districts/wonderland/vira_varur_int/cakes/" + scene.argument +
                          (scene.me.isFemale() ? "/fcostume1" : "/mcostume1");
    scene.me.addSpecialItem(Interface::imagePathOffset() + costume, "cost", 60000);
}

void sendGameChat(Scene& scene) {
    scene.world.getMessageHandler()->sendMessageToServer(
        *messageWith(MsgTag::kTagMessageGameChat, GameChat(scene.argument)));
}

void earnItem(Scene& scene) {
    scene.world.getMessageHandler()->sendMessageToServer(
        *messageWith(MsgTag::kTagMessageEarnItem, AboutItem(scene.number())));
}

void showBackground(Scene& scene) {
    auto picture = stage2d()->addChild(runtime::make<runtime::Bitmap>(scene.room.snapshotBackground()));
    picture->setScale(0.2);
}

void showKey(Scene& scene) {
    const Ref<Item>& key = GoldenKey::getInstance().getItem();
    if (key) scene.room.addGoldenKey(key->getInventoryImageURL());
}

void savePictures(Scene& scene) {
    const int userid = int(scene.number());
    WorldPerson* person = userid ? scene.world.getPerson(userid) : &scene.me;
    if (person) person->saveImageToServer({&scene.world, [] { Output::info("bitmap capture complete"); }});
}

// The picture's address is told as if the person had said it.
void exportPicture(Scene& scene) {
    const int userid = int(scene.number());
    WorldPerson* person = userid ? scene.world.getPerson(userid) : &scene.me;
    if (!person) return;
    auto capture = runtime::make<PersonImageCapture>();
    capture->setScale(1);
    capture->setAngle(0);
    const auto done = [capture = capture.get(), world = &scene.world, userid = person->getUserID()] {
        if (capture->success()) world->getMessageHandler()->sendChat(userid, "avatar url: " + capture->avatarURL());
    };
    capture->listen(PersonImageCapture::COMPLETE, &scene.world, done);
    capture->captureClip(*person->getPerson());
}

void toggleMessageCount(Scene& scene) {
    WorldMessageHandler& handler = *scene.world.getMessageHandler();
    if (DisplayObject* shown = scene.world.childByName("gamemessagecount")) {
        handler.onMessageCount = nullptr;
        return shown->removeFromParent();
    }
    auto field = scene.world.addChild(runtime::make<runtime::TextField>());
    field->setName("gamemessagecount");
    field->setBackground(true);
    field->setMouseEnabled(false);
    field->setWidth(100);
    field->setHeight(60);
    field->setY(400);
    handler.onMessageCount = {
        field.get(), [field = field.get()](int count) { field->setText("count: " + std::to_string(count)); }};
    handler.setMessageCount(handler.custom12counter());
}

void walkAway(Scene& scene) {
    Position p = scene.me.getPosition();
    scene.me.walkTo(p.a < 0 ? Position(p.a + 2000, p.b + 500, p.c) : Position(p.a - 2000, p.b - 500, p.c), 1000);
}

const std::map<std::string, void (*)(Scene&)> kWorldCommands = {
    {"gotoRoom", [](Scene&) {}},
    {"grid", [](Scene& s) { s.room.toggleGridDraw(); }},
    {"costume", wearCostume},
    {"wear", wear},
    {"remove", [](Scene& s) { s.me.removeItem(Interface::imagePathOffset() + s.argument, true); }},
    {"volume", [](Scene& s) { WorldSounds::setVolume(int(s.number())); }},
    {"bounds", showBounds},
    {"pos", showPosition},
    {"visible", [](Scene& s) { s.me.setVisibility(s.fVisible = !s.fVisible); }},
    {"chatlayer",
     [](Scene& s) {
         if (s.argument != "0" && s.argument != "1") s.room.setChatBubbleLayer(int(s.number()));
     }},
    {"chat", [](Scene& s) { s.me.setChatBubble(int(s.numbers()[0]), int(s.numbers()[1]), int(s.numbers()[2])); }},
    {"head", [](Scene& s) { s.me.setDisplayMode(int(s.number())); }},
    {"walk", walkAway},
    {"wdiscon", [](Scene& s) { s.world.getMessageHandler()->disconnect(); }},
    {"gamechat", sendGameChat},
    {"earnitem", earnItem},
    {"zoom", [](Scene& s) { s.room.setScale(s.number()); }},
    {"sety", [](Scene& s) { s.room.setY(s.number()); }},
    {"snap2", [](Scene& s) { s.room.replaceBackgroundWithBitmap(); }},
    {"snap", showBackground},
    {"stime", [](Scene& s) { s.me.updateSpecialItemTimer(int(s.number() * 1000)); }},
    {"animation",
     [](Scene& s) {
         if (s.argument == "0" || s.argument == "1") Person::kPauseAllAnimation = s.argument == "1";
     }},
    {"eyes", [](Scene& s) { s.me.getPerson()->forceEyesOpen(s.argument == "1"); }},
    {"showkey", showKey},
    {"treats", [](Scene& s) { Seasons::begin(s.world, s.argument); }},
    {"eggs", [](Scene& s) { Seasons::begin(s.world, "eggs"); }},
    {"avatarToPNG", savePictures},
    {"avatarToClip", exportPicture},
    {"usePackages", [](Scene&) { Person::usePackageModules(true); }},
    {"bitmap_scale", [](Scene& s) { Person::bitmapAnimationScale = HelperString::toNumber(s.argument).value_or(2); }},
    {"gamemessagecount", toggleMessageCount},
};

}  // namespace

WorldCheats::WorldCheats(WorldClient& world) : world_(world), fEnabled_(Future::fEnabled()) {}

bool WorldCheats::doCheat(const std::string& text) {
    if (!fEnabled_) return false;
    std::string line = HelperString::trim(text);
    std::size_t blank = std::min(line.find(' '), line.size());
    auto command = kWorldCommands.find(line.substr(0, blank));
    if (command == kWorldCommands.end()) return false;
    std::string argument = blank < line.size() ? line.substr(blank + 1) : "";
    Ref<WorldPerson> me = world_.getMe();
    Ref<Room> room(world_.getRoom());
    if (!me || !room) return true;
    Scene scene{world_, *room, *me, argument, fVisible_};
    command->second(scene);
    return true;
}

}  // namespace zantalia
