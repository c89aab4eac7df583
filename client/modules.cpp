#include "client/modules.h"

#include "client/account/SaveCharacter.h"
#include "client/account/center/AccountCenter2.h"
#include "client/boot/ComponentFactory.h"
#include "client/condo/Condo.h"
#include "client/party/PartySystem.h"
#include "client/profile/Profile.h"
#include "client/rooms/RadioSelector.h"
#include "client/rooms/addons/BattleStation.h"
#include "client/rooms/addons/ChatRoom.h"
#include "client/rooms/addons/Dungeon.h"
#include "client/rooms/addons/ElectricAvenue.h"
#include "client/rooms/addons/MidnightBuffet.h"
#include "client/rooms/addons/Nevermore.h"
#include "client/rooms/addons/PoolMenu.h"
#include "client/rooms/addons/Randomizer.h"
#include "client/rooms/addons/SideshowSelect.h"
#include "client/rooms/addons/SkyScope.h"
#include "client/rooms/addons/Soho.h"
#include "client/rooms/addons/Wonderland.h"
#include "client/shell/Shell.h"
#include "client/world/WorldClient.h"

namespace zantalia {

// One line a module: its key and its main class.
void registerModules() {
    Components::register_<ShellPreloader>("shell");
    Components::register_<WorldClient>("worldclient");
    Components::register_<Profile>("profile");
    Components::register_<Randomizer>("randomizer");
    Components::register_<Condo>("condo");
    Components::register_<ElectricAvenue>("electricavenue");
    Components::register_<PoolMenu>("pool_menu");
    Components::register_<Wonderland>("wonderland");
    Components::register_<SkyScope>("skyscope");
    Components::register_<Dungeon>("dungeon");
    Components::register_<Soho>("soho");
    Components::register_<ChatRoom>("chatroom");
    Components::register_<MidnightBuffet>("midnightbuffet");
    Components::register_<Nevermore>("nevermore");
    Components::register_<BattleStation>("battlestation");
    Components::register_<SideshowSelect>("sideshow_select");
    Components::register_<AccountCenter2>("accountcenter");
    Components::register_<SaveCharacter>("savecharacter");
    Components::register_<RadioSelector>("radio_selector");
    Components::register_<PartySystem>("partysystem");
}

}  // namespace zantalia
