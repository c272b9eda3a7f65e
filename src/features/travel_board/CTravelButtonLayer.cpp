/*
 * Takes a throw of the dice from the click to the traveller's move. `startThrow` settles whether a
 * throw must be bought, `sendThrow` asks the server, and `thrown` shows the cup and the die before
 * it hands the number to the travel layer. `panelEnabled` locks the buttons meanwhile, so a step
 * that is refused or cancelled has to call `enable`. `m_forceNum` tells the later steps which
 * number the player chose, with 0 for an ordinary throw.
 */
#include "features/travel_board/CTravelButtonLayer.h"

#include <utility>

#include "features/chat/CCChatDialog.h"
#include "features/travel_board/CTravelLayer.h"
#include "features/travel_board/CTravelScene.h"
#include "features/travel_board/TravelWindows.h"
#include "net/messages/character.h"
#include "scenes/CCMainCtiyScene.h"
#include "state/CCDataUitls.h"
#include "state/travel_board.h"
#include "ui/CCOKDialog.h"
#include "ui/CheckBox.h"
#include "ui/keepText.h"

using namespace Protocol;

static constexpr int DiceOrder = 100000;
static constexpr float FaceSeconds = 0.5f, PatienceSeconds = 10;

CTravelButtonLayer::CTravelButtonLayer(CTravelScene* scene) : m_scene(scene) {
    using Board::ButtonFrames, Board::TextColor;
    scaleToScreen(this);
    CCMenu* menu = add(this, make<MyMenuNotPass>());
    addTextBtn(menu, {Throw, "c277", "dialog.Travel.text2", {294, 130}, TextColor, 18, {0, -30}});
    addTextBtn(menu, {ForcedThrow, "c278", "dialog.Travel.text3", {440, 130}, TextColor, 18, {0, -30}});
    m_skipBox = addCheckBox(*this, menu, {1, {"c206_1.png", "c206_1.png"}, "", {650, 130}},
                            [this] { tick(m_skipBox, !isTicked(m_skipBox)); });
    addLabel(m_skipBox, game_str("rich.label.skipAnimal"), {105, middle(m_skipBox).y}, {244, 244, 146}, 18);
    addTextBtn(menu, {Chat, ButtonFrames, "seatrade.chat", {70, 30}, TextColor});
    addTextBtn(menu, {BlackInns, "c48", "dialog.Travel.text1", {185, 30}, TextColor});
    addTextBtn(menu, {Rules, ButtonFrames, "dialog.supercampaign.text3", {615, 30}, TextColor});
    addTextBtn(menu, {Close, ButtonFrames, "tower.enter.notice16", {730, 30}, TextColor});
    CCSprite* bar = add(this, Board::sizedSprite("UI/a/a355.png", {201, 28}), {400, 40}, 1);
    // The label gets a function instead of a fixed text, so code that changes `leftTimes`, such as
    // `boughtThrow`, doesn't have to touch it.
    keepText(addLabel(bar, "", middle(bar), TextColor, 18),
             [] { return game_str("rich.label.leftTimes", to_str(G::s_enterTravelWorld.leftTimes) + "/36"); });
    // Needed for `ccTouchesEnded`, which closes the choice of numbers.
    setTouchEnabled(true);
}

// Ends a throw in all three places: the buttons, the timer for the reply and the travel layer.
void CTravelButtonLayer::enable() {
    panelEnabled = true;
    setAwaitsReply(false);
    m_scene->travelLayer->setThrowing(false);
}
void CTravelButtonLayer::setAwaitsReply(bool awaits) {
    // Drops the old timer first, so each request gets its full 10 seconds. After a purchase,
    // `sendThrow` starts the wait anew.
    m_isReplyOverdue = false;
    unschedule(&CTravelButtonLayer::replyOverdue);
    if (awaits) scheduleOnce(&CTravelButtonLayer::replyOverdue, PatienceSeconds);
}
// Runs if a reply takes too long. Until it arrives, the player can leave the board, but not throw again, because the
// server may already have moved or charged him.
void CTravelButtonLayer::replyOverdue(float) {
    m_isReplyOverdue = true;
    refuse("notice.socket.error3");
}

void CTravelButtonLayer::OnClick(int tag) {
    // While the buttons are locked, only `Close` works, and only once a reply is overdue.
    if (!panelEnabled && !(tag == Close && m_isReplyOverdue)) return;
    switch (tag) {
        case Throw:
            panelEnabled = false;
            // A number left over from an earlier forced throw would make `sendThrow` send the
            // wrong request.
            m_forceNum = 0;
            return startThrow();
        case ForcedThrow: return openNumberChoice();
        case Chat: addToScene(make<CCChatDialog>(false), 55); return;
        case BlackInns:
            return request(Packet_C2S_BlackShopMsg(), {S_2_C_TRAVEL_BLACKSHOP_MSG}, &CTravelButtonLayer::showNews,
                           Quietly);
        case Rules: return showRules();
        case Close: return leave();
    }
}
void CTravelButtonLayer::leave() {
    // With both flags off, `OnClick` ignores everything during the fade, even a second click on
    // `Close`.
    panelEnabled = m_isReplyOverdue = false;
    // Replace the scene below the board, too. Otherwise each visit would leave a scene behind.
    CCDirector::shared().popScene();
    auto* city = make<CCMainCtiyScene>();
    CCDirector::shared().replaceScene(city, 0.5f);
    // Wait until the board has faded out. Until then, its textures are in use.
    city->runAction(Do::sequence({Do::wait(0.5f), Do::call([] { TextureCache::shared().removeUnused(); })}));
}

// Throwing the dice

void CTravelButtonLayer::openNumberChoice() {
    panelEnabled = false;
    m_numberChoice = add(this, make<CCNode>());
    // The plate swallows touches between the numbers, which would otherwise reach `ccTouchesEnded`
    // and close the choice.
    add(add(m_numberChoice, make<MyMenuNotPass>()), Board::makePlate("UI/a/a358.png", {548, 125}), {400, 250}, 1);
    CCMenu* numbers = add(m_numberChoice, make<MyMenuNotPass>());
    for (int number = 1; number <= 6; ++number) {
        CCMenuItem* button = addTextBtn(numbers, {number, "c275", "", {130 + 80 * float(number), 230}},
                                        [this, number] { chooseNumber(number); });
        addSpriteFrame(button, "c276_" + to_str(number) + ".png", {40, 30});
    }
}
void CTravelButtonLayer::closeNumberChoice() { discard(m_numberChoice); }
void CTravelButtonLayer::ccTouchesEnded(const CCSet&) {
    // Without this check, a touch anywhere during a throw would call `enable` and unlock the
    // buttons too early.
    if (!m_numberChoice) return;
    closeNumberChoice();
    enable();
}

// The price rises from 5 to 20 in steps of 5 and then stays there: 5 for the first throw, 20 for
// the fourth and all later ones.
static int throwPrice(int timesDone) { return 5 * (std::clamp(timesDone, 0, 3) + 1); }

// When it returns false, it has already told the player and unlocked the buttons, so callers just
// stop.
bool CTravelButtonLayer::checkGold(int price) {
    // On the travel board, the player needs more gold than the price. The exact amount isn't enough.
    if (G::charInfo.gold > uint32_t(price)) return true;
    refuse("rich.label.goldNotEnough");
    enable();
    return false;
}
// `agreed` continues the throw. Cancelling must unlock the buttons, which the click on a throw has
// locked.
void CTravelButtonLayer::askPrice(CostNotice kind, const char* key, int price, Callback<> agreed) {
    askOnce(kind, std::move(agreed), {.checkBox = "wifeandson.nonoitce222"})
        ->costNotice1(key, price, 1)
        ->setOnCancel({this, &CTravelButtonLayer::enable});
}
void CTravelButtonLayer::chooseNumber(int number) {
    // Must be set before `startThrow`, because `sendThrow` picks the request by it.
    m_forceNum = number;
    closeNumberChoice();
    const int price = throwPrice(G::s_enterTravelWorld.forceDiceTimes);
    if (checkGold(price))
        askPrice(CostNotice::ForcedThrow, "rich.tip.t17", price, {this, &CTravelButtonLayer::startThrow});
}
void CTravelButtonLayer::startThrow() {
    if (G::s_enterTravelWorld.leftTimes > 0) return sendThrow();
    const int price = throwPrice(G::s_enterTravelWorld.buyDiceTimes);
    // If the flag for this notice is set, the gold isn't checked here. A shortage then shows up as
    // a refusal in `boughtThrow`.
    if (!G::isHasCostNotice[CostNotice::BoughtThrow] && !checkGold(price)) return;
    askPrice(CostNotice::BoughtThrow, "rich.tip.t16", price, [this] {
        // While the question was open, a late reply about a relay station may have added throws.
        if (G::s_enterTravelWorld.leftTimes > 0) return sendThrow();
        m_scene->travelLayer->setThrowing(true);
        setAwaitsReply(true);
        request(Packet_C2S_TravelBuyTimes(), {S_2_C_TRAVEL_BUY_TIMES}, &CTravelButtonLayer::boughtThrow, Quietly);
    });
}
void CTravelButtonLayer::boughtThrow() {
    if (G::s_travelBuyTimes.buyResult != 1) {
        enable();
        return refuse("rich.label.goldLess");
    }
    // Raises the price of the next purchase, which `startThrow` computes from this count.
    ++G::s_enterTravelWorld.buyDiceTimes;
    // The player keeps the bought throw, even if the server refuses the next request.
    ++G::s_enterTravelWorld.leftTimes;
    sendThrow();
}
void CTravelButtonLayer::sendThrow() {
    m_scene->travelLayer->setThrowing(true);
    setAwaitsReply(true);
    if (m_forceNum)
        request(
            Packet_C2S_ForceForward{uint8_t(m_forceNum)}, {S_2_C_FORCE_FORWARD},
            [this] { thrown(G::s_forceFoward.diceNumber); }, Quietly);
    else
        request(
            Packet_C2S_PlayDice(), {S_2_C_PLAY_DICE}, [this] { thrown(G::s_travelPlayDice.diceNumber); }, Quietly);
}
// The reply stops the timer, but the buttons stay locked while the cup and the die are shown. That
// also keeps `m_forceNum` unchanged until the delayed steps read it.
void CTravelButtonLayer::thrown(int number) {
    setAwaitsReply(false);
    shakeCup(m_forceNum ? "QT027_" : "QT026_", 13, {m_forceNum ? 360.f : 340.f, 170}, [this, number] {
        m_die = showFace(m_forceNum ? "sj_" : "sy_", number, {300, 270});
        if (!m_die) {
            // The server has refused the throw. If the player lacks the gold to choose its number, `checkGold` tells
            // him.
            if (m_forceNum) checkGold(throwPrice(G::s_enterTravelWorld.forceDiceTimes));
            return enable();
        }
        // The face has ten frames at 20 per second, so it has just come to rest when the traveller
        // gets the number. The die stays visible until `removeDie`.
        runAction(Do::sequence(
            {Do::wait(FaceSeconds), Do::call([this, number] { m_scene->travelLayer->ProcessReward(number); })}));
    });
}

// Showing the dice

void CTravelButtonLayer::shakeCup(const char* prefix, int frames, CCPoint at, Callback<> then) {
    // `then` runs before the cup is removed. Thirteen frames take 0.65 seconds.
    addSpriteFrame(this, prefix + std::string("01.png"), at, Middle, DiceOrder)
        ->runAction(Do::sequence({Board::playFrames(prefix, frames), Do::call([then] { then(); }), Do::remove()}));
}
CCSprite* CTravelButtonLayer::showFace(const char* set, int number, CCPoint at) {
    // Numbers outside 1 to 6 have no face. `thrown` relies on the null to recognise a refused
    // throw.
    if (number < 1 || number > 6) return nullptr;
    // For the set "sy_" and the number 4, the first frame is "sy_4_0001.png".
    const std::string prefix = set + to_str(number) + "_00";
    CCSprite* face = addSpriteFrame(this, prefix + "01.png", at, Middle, DiceOrder);
    face->runAction(Board::playFrames(prefix, 10));
    return face;
}
void CTravelButtonLayer::removeDie() { discard(m_die); }
void CTravelButtonLayer::showCasinoDice(bool areBankers, std::array<uint8_t, 3> dice, Callback<> shown) {
    // Captures by value, because it may run only after the cup's animation, when the arguments are
    // gone.
    const auto roll = [this, areBankers, dice, shown] {
        for (size_t i = 0; i < dice.size(); ++i)
            if (CCSprite* face = showFace(areBankers ? "sj_" : "sy_", dice[i], {400 + 50 * float(i), 270}))
                face->runAction(Do::sequence({Do::wait(FaceSeconds), Do::remove()}));
        // `shown` runs once for all three dice, even if one of them has no valid face.
        runAction(Do::sequence({Do::wait(FaceSeconds), Do::call([shown] { shown(); })}));
    };
    // The check box skips only the cup. The dice themselves are still shown.
    if (isTicked(m_skipBox)) return roll();
    shakeCup(areBankers ? "QT029_" : "QT028_", 16, {360, 170}, roll);
}

// News and rules

void CTravelButtonLayer::showNews() {
    std::vector<CTravelPromptLayer::Line> lines;
    for (const BlackShopMsgInfo& battle : G::s_travelBlackShopMsg.battles) {
        const std::string rival = battle.rivalName.str();
        // The text depends on whether the player defended and whether he lost. Only a lost defence
        // also names the amount.
        lines.push_back({battle.isDefender && battle.isLost
                             ? game_str("rich.battle.dffailreport", rival, battle.lostAmount)
                             : game_str(battle.isDefender ? "rich.battle.dfwinreport"
                                        : battle.isLost   ? "rich.battle.atkfailreport"
                                                          : "rich.battle.atkwinreport",
                                        rival),
                         CCDataUitls::convertReportIdToStr(battle.battleReportId)});
    }
    addToScene(make<CTravelPromptLayer>(game_str("dialog.Travel.text1"), lines), 66);
}
void CTravelButtonLayer::showRules() {
    std::vector<CTravelPromptLayer::Line> lines;
    // The keys are spelled out because a count from 1 to 17 wouldn't find the seventh, which is
    // `desc7_1`.
    for (const char* key :
         {"rich.content.desc1", "rich.content.desc2", "rich.content.desc3", "rich.content.desc4", "rich.content.desc5",
          "rich.content.desc6", "rich.content.desc7_1", "rich.content.desc8", "rich.content.desc9",
          "rich.content.desc10", "rich.content.desc11", "rich.content.desc12", "rich.content.desc13",
          "rich.content.desc14", "rich.content.desc15", "rich.content.desc16", "rich.content.desc17"})
        lines.push_back({game_str(key), ""});
    addToScene(make<CTravelPromptLayer>(game_str("rich.title.richdesc"), lines), 66);
}
