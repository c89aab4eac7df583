// How a casino game shows itself in menus.
#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/boot/Plat.h"
#include "client/catalog/CasinoGame.h"
#include "client/core/text/StringUtils.h"
#include "client/core/web/URLHelper.h"
#include "client/diag/Output.h"
#include "client/model/Pcache.h"
#include "client/model/Player.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Palette.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "client/ui/TouchButtonHelper.h"
#include "client/videopoker/VideoPokerHands.h"

namespace zantalia {

using namespace runtime;

// Kept after the first call, so later callers get the same sound.
Ref<Sound> CasinoGame::getMusic() {
    if (sound_) return sound_;
    sound_ = make<Sound>(URLHelper::urlWithVersion(getFolderPath() + "sounds/music.mp3"));
    sound_->listen("ioError", this, [this] {
        Output::trace("Stream error loading casino game music");
        // Forgets the failed sound, so that the next call makes a new one and tries again.
        sound_ = nullptr;
    });
    return sound_;
}

static Ref<DisplayObject> smallCoin(double size) {
    Ref<DisplayObject> coin = ArtLibrary::create("Coin_Med");
    SpriteHelper::scaleToFit(*coin, size, size);
    return coin;
}

// --- small: with the span of its bets ---

static void addBetLine(Sprite& icon, const CasinoGame& game) {
    // Two below the picture of makeIcon, which is 80 high.
    constexpr double kTop = 82;
    const std::vector<const BetRange*> ranges = game.getBetRanges();
    if (ranges.empty()) return;
    const std::uint32_t color = game.fBexmoorOnly() ? Colors::Ink : Colors::Cream;
    // Looks through all ranges, so their order doesn't matter: 5 to 50 and 1 to 20 give a span
    // from 1 to 50. The return above matters, since an empty list has no least element to
    // dereference.
    const int least = (*std::ranges::min_element(ranges, {}, [](const BetRange* range) { return range->min; }))->min;
    const int most = (*std::ranges::max_element(ranges, {}, [](const BetRange* range) { return range->max; }))->max;
    auto word = icon.addChild(
        TextHelper::buildDialogText(LS("games.cat.bet"), TextHelper::setFormat(11, Klocalefont::NORMAL, color)));
    word->setPosition(0, kTop);
    // Laid out from left to right: the coin starts 2 after the word, and the span 20 after the
    // coin's left edge, which leaves 2 beside a coin 18 wide.
    auto coin = icon.addChild(smallCoin(18));
    coin->setPosition(word->width() + 2, kTop);
    auto span = icon.addChild(TextHelper::buildDialogText(
        FS(StringUtils::formatInteger(least) + " - " + StringUtils::formatInteger(most)),
        TextHelper::setFormat(11, Klocalefont::BOLD, color)));
    SpriteHelper::shrinkToFit(*span, 112, 100);
    span->setPosition(coin->x() + 20, kTop);
}

Ref<Sprite> CasinoGame::makeIcon(const Callback<void(Ref<Sprite>)>& callback) {
    constexpr int kPicture = 80;
    auto icon = make<Sprite>();
    addBetLine(*icon, *this);
    // The lambda holds the icon as a bare pointer and makes a Ref once the picture has loaded.
    // Capturing a Ref would let the picture keep its own parent alive.
    const SpriteLoader::Options options{
        .onLoaded = {icon.get(), [callback, icon = icon.get()](SADLoader&) { callback(Ref<Sprite>(icon)); }}};
    auto picture = make<SpriteLoader>(kPicture, kPicture, urlIcon(), options);
    picture->setMouseChildren(false);
    if (isMultislot()) picture->setPosition(-9, -9);
    // Index 0 puts the picture behind the bet line, which was added first.
    icon->addChildAt(picture, 0);
    return icon;
}

// --- big, logo, achievements: each made once ---

void CasinoGame::makeBigIcon(const Callback<void(Ref<SpriteLoader>)>& callback,
                             const Callback<void(SADLoader&)>& onLoaded) {
    // The first call gives onLoaded to the loader. Later calls hand out the same object and, if it
    // has a loader, call onLoaded themselves.
    if (!spriteIconBig_) {
        spriteIconBig_ = make<SpriteLoader>(
            260, 420, getFolderPath() + "menuicon.svg",
            SpriteLoader::Options{.urlAlternative = urlIcon(),
                                  .fBitmapClip = Plat::current().fHideSlotsAnimation(),
                                  .onLoaded = onLoaded});
        return callback(spriteIconBig_);
    }
    callback(spriteIconBig_);
    if (spriteIconBig_->loader()) onLoaded(*spriteIconBig_->loader());
}

Ref<SpriteLoader> CasinoGame::makeIconGameLogo(int width, int height, bool fForceNew) {
    // Without fForceNew the one kept logo is rescaled and returned, so a request for 50 by 50 also
    // shrinks the logo that an earlier caller got at 100 by 100. With it, a new logo takes its
    // place and the earlier one is left as it was.
    if (fForceNew || !spriteGameLogo_) {
        spriteGameLogo_ = make<SpriteLoader>(width, height, getFolderPath() + "gamelogo.svg");
    } else {
        SpriteHelper::scaleToFit(*spriteGameLogo_, width, height);
    }
    return spriteGameLogo_;
}

Ref<SpriteLoader> CasinoGame::makeIconAchievement(int width, int height) const {
    return make<SpriteLoader>(width, height, getFolderPath() + "icon_achieve.svg");
}

// --- menu tile ---

static constexpr double kFrame = 3, kCorner = 8;  // of the pictures

// From dark to nothing, along a line.
static Paint fading(Point from, Point to) {
    // The top byte is the opacity: 0xD9 is 217 of 255, about 85 percent. The second stop has the
    // same ink without it.
    constexpr std::uint32_t kDark = 0xD9000000;
    const Point way = to - from;
    Paint paint;
    paint.kind = Paint::Linear;
    // Carries (0, 0) to from and (1, 0) to to; the second pair is the same way turned by a right
    // angle. From (0, 100) to (0, 70) the way is (0, -30), and (1, 0) lands on (0, 70).
    paint.matrix = Matrix{way.x, way.y, -way.y, way.x, from.x, from.y};
    const std::uint32_t ink = Palette::here(Colors::Ink);
    paint.stops = {{0, kDark | ink}, {1, ink}};
    return paint;
}

// On the picture, above the bets.
static void addName(Container& tile, const FString& name, int width, int height, double bottom) {
    constexpr double kFades = 30;
    auto text = TextHelper::buildCenteredLabel(
        TextHelper::setFormat(14, "CurseCasual", Colors::White), name, width - 2 * kFrame);
    // Built upwards from bottom, so the text must be measured first. In a tile 200 high with a
    // strip of 24, bottom is 173; a text 20 high starts at 153, and the ground reaches from 123
    // down to 197, behind the strip as well.
    const double top = bottom - text->height();
    auto ground = tile.addChild(make<Sprite>());
    ground->graphics().beginFill(fading({0, top}, {0, top - kFades}));
    DrawUtils::drawRoundRectComplex(ground->graphics(), kFrame, top - kFades, width - 2 * kFrame,
                                    height - kFrame - top + kFades, 0, 0, kCorner, kCorner);
    tile.addChild(text)->setPosition(kFrame, top);
}

void CasinoGame::addBetStrip(Container& tile, int width, int tileHeight, double height) const {
    auto strip = tile.addChild(make<Sprite>());
    strip->setPosition(0, tileHeight - height - kFrame);
    strip->graphics().beginFill(fading({}, {double(width), 0}));
    DrawUtils::drawRoundRectComplex(strip->graphics(), kFrame, 0, width - 2 * kFrame, height, 0, 0, kCorner, kCorner);
    Ref<DisplayObject> sign;
    std::string words;
    if (fShowVipUpsell()) {
        sign = ArtLibrary::create("MC_VIP_CashBack_Logo");
        SpriteHelper::scaleToFit(*sign, height, height);
        words = LS("Early Access!").toString();
    } else {
        const std::vector<const BetRange*> ranges = getBetRanges();
        // The strip's ground is already drawn by now, so a game without ranges keeps an empty
        // strip.
        if (ranges.empty()) return;
        sign = smallCoin(height - 4);
        words = StringUtils::formatInteger(ranges.front()->min) + "+";
    }
    strip->addChild(sign)->setPosition(kFrame + 4, 2);
    const char* font = fShowVipUpsell() ? Klocalefont::BOLD : "CurseCasual";
    auto text = TextHelper::buildDialogText(
        FS(words), TextHelper::setFormat(fShowVipUpsell() ? 13 : height - 8, font, Colors::Cream));
    // The sign starts at 7, so the text begins 4 after its right edge; its height is centred in
    // the strip.
    text->setPosition(kFrame + sign->width() + 8, (height - text->height()) / 2);
    strip->addChild(text);
}

void CasinoGame::addLockCaption(SpriteLoader& tile, int width, int height, bool fLevel) const {
    // The lock by level is named first, then the one by bet limit, and any other gets the general
    // words. With fLevel true a player must be in Pcache, as it is dereferenced here; the caller
    // checks that.
    const FString caption =
        !fLevel ? LS("shell.menu.more_level2", KslotUnlock::getLevelUnlocked(*this))
        : isBetLimitLocked(*Pcache::playerMe())
            ? LS("shell.menu.get_more_coins")
            : LS("shell.menu.keep_playing");
    auto text = TextHelper::buildDialogText(caption, TextHelper::setFormat(22, "CurseCasual", Colors::Gold));
    text->setFilters({Filter::glow(Colors::Ink, 0.9, 5, 5, 4)});
    TextHelper::scaleToSize(*text, width, height);
    text->setRotation(-25);
    tile.addChild(text);
    // The text turns about its origin, not its middle, so the turned bounds are measured in the
    // tile, of which it must already be a child, and then shifted. In a tile of 100 by 150 the
    // goal is (50, 60); a middle at (40, -10) moves the text by 10 and 70.
    const Point middle = text->bounds(&tile).center();
    text->setPosition(text->x() + width / 2.0 - middle.x, text->y() + height * 0.4 - middle.y);
}

Ref<SpriteLoader> CasinoGame::getSpriteLoaderMenuIcon(
    int width, int height, const Callback<void()>& onClick, const Ref<Qloadmgr>& qloadmgr, bool fSmallStrip,
    bool fAutoUnlocked) const {
    const Player* me = Pcache::playerMe();
    // fAutoUnlocked lifts the condition of the level alone; isLocked() can still lock the tile.
    // With no player known, an opened game counts as locked unless fAutoUnlocked is set.
    const bool fLevel = fAutoUnlocked || fUnlockedLevel(), fLocked = (me && isLocked(*me)) || !fLevel;
    auto box = make<Sprite>();
    DrawUtils::fillRoundRect(box->graphics(), 0, 0, width, height, Colors::Lilac, 10, 0.4);
    SpriteLoader::Options options{.fOutline = true, .dobDefault = box, .qloadmgr = qloadmgr};
    // The graying works on the loaded picture, so it has to wait for it.
    if (fLocked) options.onLoaded = [](SADLoader& picture) { SpriteHelper::makeGray(&picture); };
    auto tile = make<SpriteLoader>(width, height, getUrlMenuIcon(), options);
    tile->setName(name());
    // Used for both the name and the strip, so that the name ends exactly where the strip begins.
    // The height for early access goes before fSmallStrip.
    const double strip = fShowVipUpsell() ? 36 : fSmallStrip ? 18 : 24;
    const VideoPokerGameType* puppy = puppyGame();  // all of them stand below its name
    addName(*tile, FS(puppy ? puppy->name : displayName()), width, height, height - kFrame - strip);
    addBetStrip(*tile, width, height, strip);
    // A locked tile takes no touches and onClick is not attached to it. Without a player it is
    // gray but has no caption.
    if (fLocked) {
        tile->setTouchable(false);
        if (me) addLockCaption(*tile, width, height, fLevel);
    } else {
        tile->setButtonMode(true);
        // Presses on the name or the strip count for the tile itself.
        tile->setMouseChildren(false);
        if (onClick) {
            TouchButtonHelper::addClickAndHighlight(tile.get(), {tile.get(), [onClick] { onClick(); }});
        }
    }
    return tile;
}

}  // namespace zantalia
