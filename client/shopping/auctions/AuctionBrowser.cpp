#include "client/shopping/auctions/AuctionBrowser.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/boot/ComponentFactory.h"
#include "client/core/PlayerReset.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/model/Pcache.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ToolTip.h"

namespace zantalia {

using namespace runtime;

static constexpr int kHallWidth = 873, kHallHeight = 546, kTrayHeight = 116;
static constexpr double kSlide = 300;

static const PlayerReset::Entry kForgetSplash([] { AuctionBrowser::fSeenSplashScreen = false; });

AuctionBrowser::AuctionBrowser()
    : list_(addChild(make<SpriteListbox>(
          kHallWidth - 8, kHallHeight - kTrayHeight - 12,
          SpriteListbox::Options{.topMargin = 4, .bottomMargin = 4, .color = Colors::Plum}))),
      clock_(make<Timer>(1000, 0, Listener(this, &AuctionBrowser::everySecond))) {
    list_->setPosition(4, 4);
    EventDispatcher& news = CacheAuctions::events();
    news.listen("change", this, &AuctionBrowser::askForBids);
    const auto upcoming = [this] {
        make<SreqGetWishedForItems>()->send({this, [this](SretvalGetWishedForItems* reply) {
                                                 if (reply) showUpcoming(*reply);
                                             }});
    };
    news.listen(CacheAuctions::NEW_AUCTION, this, upcoming);
    make<SreqGetAuctions>()->send({this, [this](SretvalGetAuctions*) { askForBids(); }});
    upcoming();
    clock_->start();
    setClipRect(Rect(0, 0, kHallWidth, kHallHeight));
    if (!std::exchange(fSeenSplashScreen, true)) showSplash();
}

// The player's own bids are read after the list that they belong to.
void AuctionBrowser::askForBids() {
    make<SreqGetPlayersBids>()->send({this, [this](SretvalGetPlayersBids*) { showAuctions(); }});
}

void AuctionBrowser::showAuctions() {
    const auto* auctions = CacheAuctions::rgauction();
    std::erase_if(cells_, [this](const Ref<AuctionCell>& cell) {
        if (CacheAuctions::getAuction(cell->getAuctionID())) return false;
        list_->removeItem(cell);
        return true;
    });
    if (none_) std::exchange(none_, nullptr)->removeFromParent();
    if (!auctions || auctions->empty()) {
        none_ = TextHelper::buildCenteredLabel(
            TextHelper::setFormat(16, Klocalefont::NORMAL, Colors::Cream), LS("auctionbrowser.no_auctions"),
            kHallWidth);
        none_->setPosition(0, 180);
        addChild(none_);
        return;
    }
    for (const Ref<Auction>& auction : *auctions) {
        if (std::ranges::count(cells_, auction->idAuction(), &AuctionCell::getAuctionID)) continue;
        auto cell = cells_.emplace_back(make<AuctionCell>(auction));
        cell->listen("close", this, [this, cell = cell.get()] {
            for (const Ref<AuctionCell>& other : cells_) {
                if (other != cell) other->closeConfirmBid();
            }
        });
        cell->listen("click", this, [this, cell = cell.get()] { list_->makeItemVisible(*cell); });
        list_->addItem(cell);
    }
}

void AuctionBrowser::everySecond() {
    for (const Ref<AuctionCell>& cell : cells_) cell->updateTime();
}

void AuctionBrowser::showUpcoming(const SretvalGetWishedForItems& reply) {
    constexpr double kPicture = 52, kBetween = std::min(96, (kHallWidth - 24) / kUpcomingAuctions);
    if (tray_) tray_->removeFromParent();
    tray_ = addChildAt(make<Sprite>(), 1);  // below the splash screen
    tray_->setPosition(3, kHallHeight - kTrayHeight);
    DrawUtils::fillRoundRect(tray_->graphics(), 0, 0, kHallWidth - 6, kTrayHeight - 4, Colors::Ink, 12, 0.5);
    tray_
        ->addChild(TextHelper::buildDialogText(
            LS("auctionbrowser.upcoming"), TextHelper::setFormat(15, Klocalefont::BOLD, Colors::Gold)))
        ->setPosition(12, 8);
    auto help = make<SpriteButton>(
        Kbutton::Question(),
        Btncontrol::Function(this, [this] { make<TweenHelper>(showSplash(), "x", -kHallWidth, 0, kSlide)->start(); }));
    help->setName("auctionHelp");
    help->setPosition(kHallWidth - help->width() - 20, 6);
    tray_->addChild(help);
    const auto* auctions = CacheAuctions::rgauction();
    int shown = 0;
    for (const ItemRecord& record : reply.all.items) {
        if (auctions && std::ranges::count(*auctions, record.itemID_, &Auction::itemid)) continue;
        if (++shown > kUpcomingAuctions) break;
        const auto item = make<Item>(record);
        auto entry = tray_->addChild(make<Sprite>());
        entry->setPosition(12 + (shown - 1) * kBetween, 38);
        entry
            ->addChild(TextHelper::buildDialogText(
                FS(std::to_string(shown)), TextHelper::setFormat(16, Klocalefont::BOLD, Colors::Lilac)))
            ->setY(16);
        entry->addChild(make<SpriteLoader>(int(kPicture), int(kPicture), item->getInventoryImageURL()))->setX(22);
        ToolTip::addTooltipToObject(entry.get(), item->getName());
    }
}

Ref<Sprite> AuctionBrowser::showSplash() {
    auto splash = addChild(make<Sprite>());
    splash->setName("auctionSplash");
    splash->addChild(ArtLibrary::create("Auction_Splash"));
    const auto words = [&](const char* key, double size, double y) {
        auto text =
            TextHelper::buildCenteredLabel(TextHelper::setFormat(size, Klocalefont::BOLD, Colors::White), LS(key), 680);
        text->setPosition((kHallWidth - 680) / 2.0, y);
        splash->addChild(text);
    };
    words("auctionbrowser.description", 22, 170);
    words("auctionbrowser.description2", 15, 210);
    if (!Pcache::playerMe()->isPlatinum) words("auctionbrowser.preview", 30, 110);
    auto enter = make<SpriteButtonText>(
        Kbutton::BigOrange(), LS("auctionbrowser.view"),
        Btncontrol::Function(
            splash.get(),
            [splash = splash.get()] {
                make<TweenHelper>(Ref<DisplayObject>(splash), "x", 0, -kHallWidth, kSlide)->start(0, true);
            }),
        160);
    enter->setName("enterAuctions");
    enter->setPosition((kHallWidth - enter->width()) / 2, 270);
    splash->addChild(enter);
    return splash;
}

static const Components::Entry<AuctionBrowser> kAuctionBrowserModule("auctionbrowser");

}  // namespace zantalia
