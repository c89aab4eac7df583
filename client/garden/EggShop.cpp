#include "client/garden/EggShop.h"

#include "client/assets/SADLoader.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/time/Delayer.h"
#include "client/diag/Output.h"
#include "client/garden/CritterPicture.h"
#include "client/garden/NestFurnitureObject.h"
#include "client/model/Pcache.h"
#include "client/model/Purse.h"
#include "client/model/ShopMessages.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MsgSource.h"
#include "client/protocol/ServerLine.h"
#include "client/shopping/HelperBuyItem.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteMoney.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ask.h"
#include "client/world/WorldCursor.h"

namespace zantalia {

using namespace runtime;

static constexpr double kCursorHeight = 32;
static constexpr Point kSignAt{92, 72};  // beside the tools, below the score
static constexpr char kEggCursor[] = "egg";

// --- the mode ---

static Ref<DisplayObject> makeSign(const Item& egg) {
    constexpr double kEgg = 34, kInset = 8, kTextX = kEgg + 2 * kInset, kSize = 12;
    const double size = TextHelper::legible(kSize), width = kTextX + 132 * size / kSize + kInset;
    auto sign = make<Sprite>();
    sign->setName("chosenEgg");
    sign->setTouchable(false);
    auto price = sign->addChild(make<SpriteMoney>(
        egg.getPrice(Kprice::Buy), egg.getKcurrencyToBuy(), int(TextHelper::legible(14)), Colors::White, true));
    price->setPosition(kTextX, kInset);
    auto words = sign->addChild(make<LocaleTextField>(width - kTextX - kInset));
    words->setDefaultTextFormat(TextHelper::setFormat(size, Klocalefont::NORMAL, Colors::Cream));
    words->setMultiline(true);
    words->setWordWrap(true);
    words->setText(LS("condo.hatch.nexttap"));
    words->setSize(width - kTextX - kInset, words->textHeight() + 5);
    words->setPosition(kTextX, price->y() + price->height() + 2);
    const double height = words->y() + words->height() + kInset / 2;
    DrawUtils::fillRoundRect(sign->graphics(), 0, 0, width, height, Colors::PlumDeep, 10, 0.85);
    auto picture = sign->addChild(make<GardenPicture>(egg.getInventoryImageURL(), kEgg));
    picture->setPosition(kInset + kEgg / 2, height / 2);
    return sign;
}

void EggShop::enableBuyOnClick(const Ref<Item>& egg, Container* overRoom) {
    selectedEggItem_ = egg;
    if (buyOnClick_ || !egg) return;
    buyOnClick_ = true;
    if (overRoom) {
        sign_ = overRoom->addChild(makeSign(*egg));
        sign_->setPosition(kSignAt.x, kSignAt.y);
    }
    eggCursor_ = loadEggImage(egg, Listener([](Event&) { showCursor(); }));
}

void EggShop::showCursor() {
    if (!buyOnClick_ || !eggCursor_) return;
    const Rect area = eggCursor_->localBounds();
    if (!area.isEmpty()) eggCursor_->setScale(kCursorHeight / area.height);
    eggCursor_->setPosition(-eggCursor_->width() / 2, -kCursorHeight);
    if (WorldCursor* cursor = WorldCursor::getInstance()) {
        cursor->setCustomCursor(eggCursor_, kEggCursor);
        cursor->show(kEggCursor);
        cursor->freeze(true);
    }
    stage2d()->addEventListener("click", Listener(&EggShop::onClickAnywhere), true);
}

void EggShop::onClickAnywhere(Event& event) {
    if (event.targetAs<NestFurnitureObject>()) return;
    event.stopImmediatePropagation();
    disableBuyOnClick();
}

void EggShop::disableBuyOnClick() {
    if (!buyOnClick_) return;
    selectedEggItem_ = nullptr;
    buyOnClick_ = false;
    eggCursor_ = nullptr;
    if (const Ref<DisplayObject> sign = std::exchange(sign_, nullptr)) sign->removeFromParent();
    if (WorldCursor* cursor = WorldCursor::getInstance()) {
        cursor->freeze(false);
        cursor->hide();
    }
    if (stage2d()) stage2d()->removeEventListener("click", Listener(&EggShop::onClickAnywhere), true);
    FastBuyEggHelper::close();
}

Ref<SADLoader> EggShop::loadEggImage(const Ref<Item>& egg, const Listener& onLoaded) {
    const Ref<Item>& shown = egg ? egg : selectedEggItem_;
    if (!shown) return nullptr;
    auto loader = make<SADLoader>();
    loader->setTouchable(false);
    if (onLoaded) loader->addEventListener("complete", onLoaded);
    loader->load(shown->getInventoryImageURL());
    return loader;
}

// The coins go at once, so that a quick hand can't spend them twice.
bool EggShop::buyEgg(const Bought& onBought, const Failed& onFailed) {
    if (!selectedEggItem_) {
        Output::info("buyEgg called but no egg was selected");
        return false;
    }
    Player* me = Pcache::playerMe();
    const int price = selectedEggItem_->getBuyPriceCoins();
    if (!me || me->money.to64() < price) {
        disableBuyOnClick();
        return false;
    }
    Purse::expect(-price);
    FastBuyEggHelper::buyEgg({selectedEggItem_->clone(), onBought, onFailed}, &EggShop::onError);
    return true;
}

void EggShop::onError(Kserror kserror) {
    disableBuyOnClick();
    Pcache::ensurePlayer({Pcache::useridMe()}, nullptr, true);  // what was not spent comes back
    if (ServerLine::isJustRefused()) return;
    inform(LS("condo.hatch.error_buyegg"), HelperBuyItem::getErrorMessage(kserror));
}

// --- the purchases ---

FastBuyEggHelper::FastBuyEggHelper() {
    joinLine();
    ClientSocket::addLostListener({this, &FastBuyEggHelper::onLost});
}

void FastBuyEggHelper::buyEgg(Purchase purchase, ErrorCallback onError) {
    if (!instance_) instance_ = make<FastBuyEggHelper>();
    const Ref<FastBuyEggHelper> helper = instance_;
    helper->canClose_ = false;
    helper->errorCallback_ = onError;
    const BuyItems wish{.source = MsgSource::kSourceCondoInfoHandler,
                        .method = KshoppingMethod::DirectItemBuy,
                        .items = {{purchase.egg->getItemID()}}};
    helper->eggItems_.push_back(std::move(purchase));
    if (helper->send(MsgTag::kTagMessageBuyItems, wish)) return;
    Delayer::nextFrame({helper, [helper = helper.get()] { helper->onLost(ClientSocket::kTypeInfo); }});
}

void FastBuyEggHelper::close() {
    if (!instance_) return;
    instance_->canClose_ = true;
    if (instance_->eggItems_.empty()) instance_->leave();
}

void FastBuyEggHelper::leave() {
    const Ref<FastBuyEggHelper> keep = std::exchange(instance_, nullptr);
    MessageHandler::close();
}

bool FastBuyEggHelper::receivedMessage(Message& message) {
    const Ref<FastBuyEggHelper> keep(this);
    const bool fMine = message.getTag() == MsgTag::kTagMessageBuyItems &&
                       readRecord<SentFrom>(message).source == MsgSource::kSourceCondoInfoHandler;
    if (fMine) receivedBuyItems(readRecord<PurchaseReply>(message));
    if (canClose_ && eggItems_.empty() && instance_ == this) leave();
    return false;
}

void FastBuyEggHelper::onLost(const std::string& connectionType) {
    if (connectionType == ClientSocket::kTypeInfo && !eggItems_.empty()) fail(Kserror::BadConnection);
}

// The server may have sold the others; the garden finds them in its next list.
void FastBuyEggHelper::fail(Kserror kserror) {
    const Ref<FastBuyEggHelper> keep(this);
    const std::deque<Purchase> waiting = std::exchange(eggItems_, {});
    leave();
    for (const Purchase& purchase : waiting) purchase.onFailed();
    errorCallback_(kserror);
}

void FastBuyEggHelper::receivedBuyItems(const PurchaseReply& reply) {
    if (eggItems_.empty()) return Output::error("error, receivedBuyItems but queue is empty");
    if (!reply.kserror.fSuccess()) return fail(reply.kserror);
    const Purchase purchase = eggItems_.front();
    const auto bought = std::ranges::find(reply.items, purchase.egg->getItemID(), &OwnedThing::itemid);
    if (bought == reply.items.end()) return;
    eggItems_.pop_front();
    purchase.egg->setRank(bought->rank);
    purchase.onBought(purchase.egg);
}

}  // namespace zantalia
