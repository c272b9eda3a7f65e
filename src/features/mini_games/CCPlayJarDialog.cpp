/*
 * Runs a game in which the player breaks jars to win prizes, singly with a hammer or all together
 * with a bomb. The ordinary and the high game share the code and differ by `isHigh`. After `build`
 * and `load`, `deal` creates the jars from the server's state. A single hit passes through
 * `swingAt`, `strike` and `jarHit`, a bomb through `askForBomb`, `dropBomb` and `explode`. Both
 * paths lead to `askForDeal` when no whole jar is left, and `redeal` then resets the same jars.
 * `m_broken` and `m_won` hold the state of the round.
 */
#include "features/mini_games/CCPlayJarDialog.h"

#include <cmath>

#include "engine/CCLabelBMFont.h"
#include "features/chat/CCChatDialog.h"
#include "net/messages/character.h"
#include "state/mini_games.h"
#include "state/rewards.h"
#include "ui/CCOKDialog.h"
#include "ui/CCProgress.h"
#include "ui/eachChange.h"
#include "ui/flashRed.h"
#include "ui/FrameAnimation.h"
#include "ui/PanelDialog.h"
#include "ui/Tips.h"
#include "web/CCReourceManager.h"
#include "web/fetchCounted.h"

using namespace Protocol;

static const Opens<CCPlayJarDialog> NAMELESS;
static const Opens<CCPlayHighJarDialog> NAMELESS;

// Below this level, `build` doesn't fetch the bomb's pictures, and `askForBomb` only names the
// required level. Both must use the same limit.
static constexpr int BombVipLevel = 6;

CCPlayJarDialog::CCPlayJarDialog(JarGame::Type type) : m_type(type), m_prizes(JarGame::prizes(type)) {
    // Drops prizes beyond the number of jars, because `deal` checks `m_won` only up to that
    // number. Taking the smaller size also means that no empty rows are added.
    m_prizes.resize(std::min(m_prizes.size(), JarGame::Jars));
    // `build` runs as a callback, so the menu, the labels and the icons don't exist before it.
    buildWith(
        {isHigh() ? "UI/a/a771.png" : "UI/a/a400.png",
         isHigh() ? "Image/Anim/PlayJar{1-3}.plist" : "Image/Anim/PlayJar{1,2}.plist"},
        [this] { build(); }, [this] { giveUp(100); });
}
CCPlayJarDialog::~CCPlayJarDialog() { send(Packet_C2S_PlayJarLeave()); }

void CCPlayJarDialog::build() {
    for (int sheet = 1; sheet <= (isHigh() ? 3 : 2); ++sheet)
        m_sheets.emplace_back("Image/Anim/PlayJar" + to_str(sheet) + ".plist");
    addSprite(this, isHigh() ? "UI/a/a771.png" : "UI/a/a400.png", {400, 240});
    m_menu = add(this, make<MyMenuNotPass>(), {}, 15);
    addPictureBtn(m_menu, "c210", "d667.png", {150, 40}, {this, &Dialog::menuCloseCallback});
    addPictureBtn(m_menu, "c210", "d668.png", {60, 40}, [] { addToScene(make<CCChatDialog>(false), 55); });
    addTextBtn(m_menu, {-1, "c235", isHigh() ? "playjar.text10" : "playjar.text9", {140, 420}, {255, 255, 167}},
               {this, &CCPlayJarDialog::switchGame});
    const CCSprite* ingot = addSpriteFrame(this, "f69.png", {660, 338});
    m_shownGold = G::charInfo.gold;
    m_goldLabel =
        add(this, make<CCLabelBMFont>(to_str(m_shownGold), "fonts/Arial_Yellow.fnt"), {660 + middle(ingot).x, 338});
    m_goldLabel->setScale(0.3f);
    m_goldLabel->setColor(Yellow);
    m_goldLabel->setAnchorPoint(LeftMiddle);
    addTextBtn(m_menu, {-1, "c240", "", {685, 280}});
    addSpriteFrame(this, "d781_11.png", {745, 255});
    m_freeSprite = addSpriteFrame(this, "d781_10.png", {772, 255});
    m_hitPriceLabel = addLabel(this, "", {700, 205}, {255, 255, 99}, 18);
    addTextBtn(m_menu, {-1, "c241", "", {685, 120}}, {this, &CCPlayJarDialog::askForBomb});
    m_bombPriceLabel = addLabel(this, "", {700, 35}, {255, 255, 99}, 18);
    auto* lever = add(m_menu, make<CCMenuItemSprite>(makeSprite("zbtx_2_01.png"), nullptr, nullptr), {755, 410}, 10);
    lever->setContentSize({80, 130});
    // Set after the lever is created, because the callback needs the pointer to animate it. The
    // lever asks for new jars even if some are still whole.
    lever->setCallback([this, lever] {
        if (isBusy()) return;
        askForDeal();
        lever->getLook(CCMenuItemSprite::Normal)
            ->runAction(Do::animate(CDialogButtonWidget::createAnimal(6, "zbtx_2_"), 0.4f));
    });
    m_records = add(this, make<CCNode>());
    m_myRecords = add(this, make<CCNode>());
    // Puts eight icons in a row, 57 apart. Icon 9 is the second in the second row, at 325, 386.
    for (size_t n = 0; n < m_prizes.size(); ++n)
        m_prizeIcons.push_back(add(this, prizePicture(n, 50), {float(n % 8) * 57 + 268, 443 - float(n / 8) * 57}, 1));

    // Load the jars a moment later. Otherwise, if the player has just switched games, the request for the jars would
    // reach the server before the message that he has left the other game.
    const auto loadSoon = [this] { scheduleOnce(&CCPlayJarDialog::load, 0.1f); };
    // Without the bomb there is nothing more to fetch, so the jars can load right away.
    if (G::charInfo.vipLevel < BombVipLevel) return loadSoon();
    const auto takeBomb = [this, loadSoon] {
        m_sheets.emplace_back("Image/Anim/PlayJarBoom.plist");
        m_sheets.emplace_back("Image/Anim/PlayJarBoom2.plist");
        loadSoon();
    };
    // The jars load only once `takeBomb` has added the sheets. The last callback shows a message
    // and closes the dialog instead, so a player with access to the bomb doesn't start without its
    // pictures.
    fetchCounted(this, {"Image/Anim/PlayJarBoom.plist", "Image/Anim/PlayJarBoom2.plist"}, "playjar.text8", takeBomb,
                 [this] { tell(game_str("dialog.dynamic.text5"), OneLine, 100, [this] { removeFromParent(); }); });
}
CCSprite* CCPlayJarDialog::prizePicture(size_t prize, float side) {
    const CCXMLData& row = m_prizes[prize];
    CCSprite* picture =
        CCReourceManager::spriteWithFileExt("Image/ResType/" + row.text("costType") + "_" + row.text("value") + ".jpg");
    const CCSize size = picture->getContentSize();
    // Stretches the picture to a square: 100 by 50 with a side of 50 gets the scales 0.5 and 1. An
    // empty picture would cause a division by zero, so it gets the size directly.
    if (size.width > 0 && size.height > 0)
        picture->setScale(side / size.width, side / size.height);
    else
        picture->setContentSize({side, side});
    return picture;
}

void CCPlayJarDialog::load(float) {
    // Listens before the request goes out, so that no record is missed.
    await(
        {S_2_C_PLAY_JAR_RECORD}, [this] { showRecords(m_records, G::jarRecords, 363); }, EachTime);
    G::jarRecords.clear();  // the server sends these records again
    request(Packet_C2S_PlayJarInfo(), {S_2_C_PLAY_JAR_INFO}, &CCPlayJarDialog::deal);
    // Looks at the gold five times a second, because it can also change outside this dialog.
    schedule(&CCPlayJarDialog::showGold, 0.2f);
    // Refreshes the labels when either the free hits or the price of a hit changes, whatever the
    // cause.
    eachChange(
        this, [] { return std::pair(G::jarInfo.freeHits, JarGame::hitPrice()); }, [this] { showPrices(); });
}
// Creates the jars, so it must run only once. Later rounds go through `redeal`, which reuses them.
void CCPlayJarDialog::deal() {
    m_broken = isHigh() ? G::jarInfo.highBrokenMask : G::jarInfo.jarBrokenMask;
    m_won = isHigh() ? G::jarInfo.highWonMask : G::jarInfo.jarWonMask;
    for (size_t i = 0; i < JarGame::Jars; ++i) {
        // A jar that is already broken starts with the last of the six frames that `breakJar`
        // plays.
        CCSprite* look = makeSprite(jarStem() + (m_broken[i] ? "_1_06.png" : ".png"));
        // Puts four jars in a row, 83 apart. Jar 5 is the second in the second row, at 403, 217.
        m_jars[i] = add(m_menu, make<CCMenuItemSprite>(look, nullptr, [this, i] { swingAt(i); }),
                        {float(i % 4) * 83 + 320, 300 - float(i / 4) * 83}, int(i));
        // Here `i` is the number of a prize, not of the jar just added. `markWon` ignores numbers
        // that have no icon.
        if (m_won[i]) markWon(i);
    }
    showPrices();
    showRecords(m_myRecords, G::myJarRecords, 210);
}
void CCPlayJarDialog::showPrices() {
    const auto priceText = [](int64_t gold) {
        return game_str("playjar.text4") + to_str(gold) + game_str("playjar.text5");
    };
    const int64_t free = G::jarInfo.freeHits;
    // The frame d781_10 shows a 0, and d781_11 is the caption. So the numbers from 10 on begin with d781_12.
    showFrame(m_freeSprite, "d781_" + to_str(free < 1 ? 10 : free <= 9 ? free : free + 2) + ".png");
    m_hitPriceLabel->setString(priceText(JarGame::hitPrice()));
    // While free hits are left, a hit costs nothing, so its price is hidden.
    m_hitPriceLabel->setVisible(free < 1);
    m_bombPriceLabel->setString(priceText(bombPrice()));
}
// Replaces all lines, with the first at `y` and each further one 25 lower. Starting at 363, six
// lines fit above the player's own records, which begin at 210.
void CCPlayJarDialog::showRecords(CCNode* lines, const std::list<PlayJarRecord>& records, float y) {
    lines->removeAllChildren();
    for (const PlayJarRecord& record : records) {
        const std::string prize =
            CCDataTools::getRewardInfo(int(record.costType)).text("name") + "*" + to_str(record.value);
        addLabel(lines, record.name.str() + " " + game_str("playjar.text1") + " " + prize, {5, y}, Cream, AlignLeft,
                 18);
        y -= 25;
    }
}
void CCPlayJarDialog::showGold(float) {
    // Runs on a timer, so without this check the label would flash all the time.
    if (m_shownGold == G::charInfo.gold) return;
    m_shownGold = G::charInfo.gold;
    m_goldLabel->setString(to_str(m_shownGold));
    flashRed(m_goldLabel, Yellow);
}
// Marks a prize as won. Does nothing if the jars were dealt again while the prize was flying.
void CCPlayJarDialog::markWon(size_t prize) {
    // The size is checked first, because `deal` also passes numbers for which there may be no
    // prize.
    if (prize >= m_prizeIcons.size() || !m_won[prize]) return;
    CCSprite* icon = m_prizeIcons[prize];
    const float inset = isHigh() ? 25 : 13;
    // Removes an earlier marker, so that an icon never carries two.
    icon->removeAllChildren();
    CCSprite* marker = addSpriteFrame(icon, "zbtx_3_01.png", {icon->getContentSize().width - inset, inset});
    marker->setScale(isHigh() ? 2 : 1);
    marker->runAction(playFrames("zbtx_3_", 22, 1));
}
void CCPlayJarDialog::switchGame() {
    // Only the way into the high game needs level 170. The way back is open to everyone who is
    // there.
    if (!isHigh() && G::mainLevel() < 170) return refuse("playjar.text11");
    // The new dialog is created while this one still exists, and this one reports leaving only in
    // its destructor. That is why `build` delays `load`.
    addToScene(isHigh() ? make<CCPlayJarDialog>() : make<CCPlayHighJarDialog>(), 51);
    removeFromParent();
}

// Breaking one jar, and winning its prize

void CCPlayJarDialog::swingAt(size_t jar) {
    if (m_hammerBusy) return;
    // Stays set until the hammer has swung back, so a second tap can't start another swing. The
    // blow itself falls in the middle of the sequence.
    m_hammerBusy = true;
    add(m_jars[jar], make<CCSprite>(), middle(m_jars[jar]) + CCPoint{10, -10})
        ->runAction(
            Do::sequence({playFrames("zbtx_1_1_", 4, 0.2f), Do::call([this, jar] { strike(jar); }),
                          playFrames("zbtx_1_2_", 4, 0.2f), Do::call([this] { m_hammerBusy = false; }), Do::remove()}));
}
void CCPlayJarDialog::strike(size_t jar) {
    // The hammer also swings at a broken jar, but the blow has no effect.
    if (m_broken[jar] || isBusy()) return;
    // May run much later than the blow, after the player has answered the question. So it checks
    // again whether the game is busy and whether he can pay.
    const auto hit = [this, jar] {
        if (isBusy()) return;
        if (G::jarInfo.freeHits < 1 && G::charInfo.gold < JarGame::hitPrice())
            return tell(game_str("playjar.text3"), OneLine, 100);
        request(Packet_C2S_PlayJarHit{uint32_t(jar), m_type}, {S_2_C_PLAY_JAR_HIT}, &CCPlayJarDialog::jarHit, Quietly);
    };
    // A free hit needs no question about its cost.
    if (G::jarInfo.freeHits > 0) return hit();
    // Passes the price as a function along with a new call of `strike`, because the price may
    // change while the question is open.
    askOnce(CostNotice::JarHit, hit)
        ->buyNotice("playjar.text2", JarGame::hitPrice())
        ->whilePriced(JarGame::hitPrice, [this, jar] { strike(jar); });
}
void CCPlayJarDialog::jarHit() {
    const size_t jar = G::jarHit.jarIndex, prize = G::jarHit.prizeIndex;
    // The answer decides which jar breaks. If it names none of the jars, only the prices are
    // refreshed.
    if (jar >= JarGame::Jars) return showPrices();
    m_hitSound.play();
    breakJar(jar, 0);
    showPrices();
    showRecords(m_myRecords, G::myJarRecords, 210);
    // A number outside the list means that there is no prize to show, but the jar stays broken.
    if (prize < m_prizes.size()) {
        announce(prize, " ");
        fly(prizePicture(prize, 52), jar, prize, [] {});
    }
    // `breakJar` has already set the bit, so the last jar triggers the new deal at once, while its
    // prize may still be flying.
    if (m_broken.all()) askForDeal();
}
void CCPlayJarDialog::breakJar(size_t jar, float delay) {
    // Set before the animation starts, so that checks such as `m_broken.all()` don't have to wait
    // for it.
    m_broken[jar] = true;
    m_jars[jar]
        ->getLook(CCMenuItemSprite::Normal)
        ->runAction(Do::sequence({Do::wait(delay), playFrames(jarStem() + "_1_", 6, 0.4f)}));
}
void CCPlayJarDialog::fly(CCSprite* picture, size_t jar, size_t prize, Callback<> landed) {
    // Set at the start of the flight, because `explode` looks for the next free prize while
    // earlier ones are still in the air. The icon gets its marker only on landing. Callers must
    // pass a prize that has an icon.
    m_won[prize] = true;
    const CCPoint from = m_jars[jar]->getPosition(), to = m_prizeIcons[prize]->getPosition();
    const auto arrive = [this, prize, landed] {
        markWon(prize);
        landed();
    };
    // Layer 20 lies above the menu with the jars, which is on layer 15. The flight time grows with
    // the distance: 300 across and 400 up are 500, which takes half a second.
    add(this, picture, from, 20)
        ->runAction(Do::sequence({Do::wait(0.2f), Do::scaleTo(0.2f, 1),
                                  Do::moveTo(std::hypot(to.x - from.x, to.y - from.y) / 1000, to), Do::call(arrive),
                                  Do::remove()}));
}
void CCPlayJarDialog::announce(size_t prize, const char* gap) {
    toast(game_str("playjar.text1") + gap + Reward::of(m_prizes[prize]).caption(), Leaf);
}

// Breaking all jars with a bomb, and getting new ones

void CCPlayJarDialog::askForBomb() {
    if (G::charInfo.vipLevel < BombVipLevel) return CCDataTools::showVipLvlRequire(BombVipLevel);
    if (isBusy()) return;
    const auto order = [this] {
        // If the player no longer wants to be asked about the bomb, he isn't asked about single
        // hits either.
        if (G::isHasCostNotice[CostNotice::JarBomb]) G::isHasCostNotice[CostNotice::JarHit] = true;
        // The player may have taken his time to answer, so the state and the gold are checked here
        // again.
        if (isBusy()) return;
        if (G::charInfo.gold < bombPrice()) return tell(game_str("playjar.text7"), OneLine, 100);
        // Stays open through the explosion and the new deal, until `redeal` closes it. Both places
        // must test for the same game.
        if (!isHigh()) CCProgress::openProgress();
        request(Packet_C2S_PlayJarbomb{m_type}, {S_2_C_PLAY_JAR_BOMB}, &CCPlayJarDialog::dropBomb, Quietly);
    };
    if (!G::isHasCostNotice[CostNotice::JarHit])
        // If the game still asks before each paid hit, it must ask before the bomb, too.
        G::isHasCostNotice[CostNotice::JarBomb] = false;
    askOnce(CostNotice::JarBomb, order)
        ->buyNotice("playjar.text6", bombPrice())
        ->whilePriced([this] { return bombPrice(); }, {this, &CCPlayJarDialog::askForBomb});
}
void CCPlayJarDialog::dropBomb() {
    // Stays set while the bomb falls and the prizes fly, until `askForDeal` clears it.
    m_isDealing = true;
    CCAnimation* fall = numberedFrames("zbtx_4_1_", 9);
    // Adds four frames of a second series to the nine of the first, so the fall plays 13 frames in
    // 0.8 seconds.
    for (int frame = 2; frame <= 5; ++frame)
        fall->add(SpriteFrameCache::shared().find("zbtx_4_2_0" + to_str(frame) + ".png"));
    add(this, make<CCSprite>(), {485, 160}, 20)
        ->runAction(Do::sequence({Do::animate(fall, 0.8f), Do::call(this, &CCPlayJarDialog::explode),
                                  playFrames("zbtx_4_3_", 14, 0.6f), Do::remove()}));
}
void CCPlayJarDialog::explode() {
    m_bombSound.play();
    // Declared outside the loop, so each jar continues the search where the previous one stopped.
    // If jars 0 and 3 are broken and prizes 0 and 1 are won, jar 1 gets prize 2, jar 2 gets prize
    // 3 and jar 4 gets prize 4.
    size_t prize = 0;
    for (size_t jar = 0; jar < JarGame::Jars; ++jar) {
        if (m_broken[jar]) continue;
        // Counts each jar that the bomb breaks as a hit, even if no prize is left for it.
        JarGame::countHit();
        breakJar(jar, 0.1f);
        while (prize < m_prizes.size() && m_won[prize]) ++prize;
        // Goes on instead of stopping, because the remaining jars must still break.
        if (prize == m_prizes.size()) continue;
        JarGame::recordWin(m_type, prize);
        CCSprite* picture = isHigh() ? prizePicture(prize, 52) : makeSprite(m_prizes[prize].text("icon"));
        // Starts at size zero, and `fly` lets it grow to full size.
        if (!isHigh()) picture->setScale(0);
        // Counts the flights so that only the last prize to land asks for new jars.
        ++m_travellingPrizes;
        fly(picture, jar, prize, [this, prize] {
            announce(prize, "");
            if (--m_travellingPrizes == 0) scheduleOnce(&CCPlayJarDialog::askForDeal, 0.8f);
        });
    }
    // Still 0 only if no prize took off. Then no landing will ask for new jars, so it must happen
    // here.
    if (m_travellingPrizes == 0) scheduleOnce(&CCPlayJarDialog::askForDeal, 0.8f);
    showPrices();
    showRecords(m_myRecords, G::myJarRecords, 210);
}
// Requests new jars. If they never arrive, the player can pull the lever to request them again.
void CCPlayJarDialog::askForDeal(float) {
    // Cleared while the request is under way. `shuffle` sets it again when the answer arrives, and
    // `redeal` clears it at the end.
    m_isDealing = false;
    // The old jars stay hidden until `redeal` has given them their whole look again.
    for (CCMenuItem* jar : m_jars) jar->setVisible(false);
    const auto shuffle = [this] {
        m_isDealing = true;
        m_dealSound.play();
        add(this, make<CCSprite>(), {445, 175})
            ->runAction(Do::sequence({Do::wait(0.1f), playFrames("zbtx_6_", 8, 0.5f),
                                      Do::call(this, &CCPlayJarDialog::redeal), Do::remove()}));
    };
    request(Packet_C2S_PlayJarReset{m_type}, {S_2_C_PLAY_JAR_RESET}, shuffle, Quietly);
}
void CCPlayJarDialog::redeal() {
    // Both are cleared together, since a new round starts with whole jars and no prizes won.
    m_broken = m_won = 0;
    for (CCMenuItemSprite* jar : m_jars) {
        showFrame(jar->getLook(CCMenuItemSprite::Normal), jarStem() + ".png");
        jar->setVisible(true);
    }
    // The markers of won prizes are the icons' children, so this removes them and keeps the icons.
    for (CCSprite* icon : m_prizeIcons) icon->removeAllChildren();
    showPrices();
    m_isDealing = false;
    if (!isHigh()) CCProgress::closeProgress();
}
