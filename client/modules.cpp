#include "client/modules.h"

#include "client/account/SaveCharacter.h"
#include "client/account/center/AccountCenter2.h"
#include "client/ads/incentives/IncentiveBanners.h"
#include "client/ads/offerwalls/GemCentral.h"
#include "client/ads/offerwalls/OfferWallLauncher.h"
#include "client/boot/ComponentFactory.h"
#include "client/chat/window/ChatModule.h"
#include "client/condo/Condo.h"
#include "client/contests/ContestBrowser.h"
#include "client/contests/runway/Catwalk.h"
#include "client/directory/ListBrowser.h"
#include "client/model/Props.h"
#include "client/party/PartySystem.h"
#include "client/party/charm/PartyIntro.h"
#include "client/payment/PropsData.h"
#include "client/payment/QuickBuy.h"
#include "client/payment/center/PaymentCenter.h"
#include "client/payment/store/TestStore.h"
#include "client/payment/wizard/PaymentChoice2.h"
#include "client/poker/PokerGameMenu.h"
#include "client/poker/PokerGameOld.h"
#include "client/prizes/PrizeDispenser.h"
#include "client/prizes/scratch/DialogScratchCard.h"
#include "client/profile/Profile.h"
#include "client/roomgames/beach/Beach.h"
#include "client/roomgames/jobs/bakery/ViraVarur.h"
#include "client/roomgames/jobs/bar/Vuzideriv.h"
#include "client/roomgames/jobs/booth/Snaps.h"
#include "client/roomgames/jobs/cafe/DezUzev.h"
#include "client/roomgames/jobs/diner/Rediv.h"
#include "client/roomgames/jobs/music/Garage.h"
#include "client/roomgames/jobs/music/ZirudorezIreruv.h"
#include "client/roomgames/jukebox/Jukebox.h"
#include "client/roomgames/paint/VoririzezorModule.h"
#include "client/roomgames/races/FamiliarRace.h"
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
#include "client/shellui/ShellUI.h"
#include "client/shopping/auctions/AuctionBrowser.h"
#include "client/shopping/special/shops.h"
#include "client/shopping/store/Store2.h"
#include "client/slots/SlotMachineFrame.h"
#include "client/slots/vodedudo/VodedudoJackpot.h"
#include "client/slots/ziziruraz/ZizirUraz.h"
#include "client/videopoker/VideoPoker.h"
#include "client/world/WorldClient.h"

namespace zantalia {

// One line a module: its key and its main class.
void registerModules() {
    Props::AppStore::setLookup(&PropsData::lookup);
    OfferWallLauncher::setImpl(std::make_unique<MobileOfferWallLauncherImpl>());
    Props::AppStore::setTestStore(&TestStore::provide);
    ShellScreen::maker = [](Shell& shell) -> Ref<ShellScreen> { return runtime::make<ShellUI>(shell); };
    Components::register_<ShellPreloader>("shell");
    Components::register_<WorldClient>("worldclient");
    Components::register_<ChatModule>("chatmodule");
    Components::register_<Profile>("profile");
    Components::register_<PrizeDispenser>("prizewheel");
    Components::register_<DialogScratchCard>("scratchcard");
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
    Components::register_<DezUzev>("dezuzev");
    Components::register_<ViraVarur>("viravarur");
    Components::register_<Snaps>("snaps");
    Components::register_<Garage>("garage");
    Components::register_<ZirudorezIreruv>("starlight-lounge");
    Components::register_<Rediv>("vinyl");
    Components::register_<Vuzideriv>("shipwreck");
    Components::register_<FamiliarRace>("race");
    Components::register_<Beach>("beach");
    Components::register_<Jukebox>("jukebox");
    Components::register_<VoririzezorModule>("voririzezor");
    Components::register_<AccountCenter2>("accountcenter");
    Components::register_<SaveCharacter>("savecharacter");
    Components::register_<IncentiveBanners>("incentivebanners");
    Components::register_<GemCentralModule>("gemcentral_gpu");
    Components::register_<RadioSelector>("radio_selector");
    Components::register_<SlotMachineFrame>("slotmachine");
    Components::register_<ZizirUraz>("ziziruraz");
    Components::register_<VodedudoJackpot>("vodedudo");
    Components::register_<Store2>("store2");
    Components::register_<AuctionBrowser>("auctionbrowser");
    Components::register_<OutletShop>("odds_and_evenings");
    Components::register_<MysteryShop>("deep_finds");
    Components::register_<ListBrowser>("listbrowser");
    Components::register_<ContestBrowser>("contestbrowser");
    Components::register_<Catwalk>("catwalk");
    Components::register_<PartySystem>("partysystem");
    Components::register_<PartyIntro>("partyintro");
    Components::register_<PokerGameOld>("PokerGame");
    Components::register_<VideoPoker>("videopoker");
    Components::register_<PokerGameMenu>("pokermenu");
    Components::register_<PokerGameMenu>("pokerdialog");
    Components::register_<PaymentCenter>("paymentcenter");
    Components::register_<PaymentChoice2>("paymentchoice2");
    Components::register_<QuickBuy>("quickbuy");
}

}  // namespace zantalia
