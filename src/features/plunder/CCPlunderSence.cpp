/*
 * Shows one plunder war as figures walking along lanes, and turns the server's messages into
 * walks, falls, log lines and points. `scene` checks the pictures in two stages: after the first,
 * `init` draws the labels and buttons; after the second, `resCheck2` starts handling messages. The
 * handlers read their data from the globals in `G`, and the message id only says what to redraw.
 * `m_heroes` holds the figures by name, while `m_gone` keeps a postponed list of positions from
 * bringing back a hero who has already left.
 */
#include "features/plunder/CCPlunderSence.h"

#include "config/lookups/battleMaps.h"
#include "engine/CCAction.h"
#include "features/chat/CCChatDialog.h"
#include "features/plunder/FightPanel.h"
#include "login/road/CCSocketErrorLayer.h"
#include "net/Mark.h"
#include "net/messages/character.h"
#include "net/messages/events.h"
#include "net/messages/nation.h"
#include "scenes/CCMainCtiyScene.h"
#include "state/CCDataUitls.h"
#include "state/event_states.h"
#include "state/isPlayer.h"
#include "state/nation_politics.h"
#include "state/plunder.h"
#include "ui/CCComfirmDialog.h"
#include "ui/FrameAnimation.h"
#include "web/CCResourceDownload.h"

using namespace Protocol;

namespace {

constexpr ccColor3B FieldGreen{0, 204, 51};
// Marks the walk among a hero's actions. `place` can then stop the old walk by this tag, while the
// endless walking frames go on.
constexpr int WalkTag = 1;
// `resCheck2` observes these ids and also handles their earlier messages in this order. The list
// of positions must come first, because its handler clears `m_gone`, and the fights and plunders
// after it fill `m_gone` again before `showChannels` runs.
constexpr std::initializer_list<int> News{S_2_C_LOAD_PLUNDER_WAR_INFO, S_2_C_PLUNDER_WAR_BATTLE, S_2_C_PLUNDER_WAR_RES,
                                          S_2_C_DELETE_WAR_PLAYER, S_2_C_UPDATE_PLUNDER_WAR_INTEGAL};

int32_t plunderRest() { return int32_t(G::charTimeInfo[Packet_S2C_CharTimeInfo::Plunder].left()); }

}  // namespace

// Takes the first war of the list, or keeps the current one if the list is empty.
// `G::plunderCurrent` must be set before `scene` runs, because the constructor copies the two
// countries from it.
static const Opens<CCPlunderSence> NAMELESS{[] {
    if (!G::plunderWars.empty()) G::plunderCurrent = G::plunderWars.front();
    send(Packet_C2S_OpenWarWindow{G::plunderCurrent.sponsor});
    enterScene(CCPlunderSence::scene());
}};

CCScene* CCPlunderSence::scene() {
    auto* scene = make<CCScene>();
    // The layer needs its parent before the check of the pictures starts, because `giveUp` and
    // `resCheck1` use `getParent`.
    auto* field = add(scene, make<CCPlunderSence>());
    scene->addChild(make<CCSocketErrorLayer>());
    CCResourceDownload::need({"UI/a/a398.png", "Image/PlunderWar/PlunderBack.plist"},
                             {field, &CCPlunderSence::resCheck1}, scene);
    return scene;
}
void CCPlunderSence::outexit() { enterScene(make<CCMainCtiyScene>()); }

CCPlunderSence::CCPlunderSence()
    : Widgets(0, 2), m_sponsor(G::plunderCurrent.sponsor), m_enemy(G::plunderCurrent.target) {
    scaleToScreen(this);
    // Ignore messages that arrived earlier. They may be about another war. But keep `S_2_C_LOAD_PLUNDER_WAR_INFO`,
    // because it contains the positions on this battlefield.
    for (uint32_t id : {S_2_C_DELETE_WAR_PLAYER, S_2_C_UPDATE_PLUNDER_WAR_INTEGAL, S_2_C_PLUNDER_WAR_RESULT})
        G::s2c_msg[id] = false;
    G::plunderResMap.clear();
    G::plunderBattleMap.clear();
}
CCPlunderSence::~CCPlunderSence() { send(Packet_C2S_CloseWarWindow{G::plunderOpenWarWindow.sponsorCountryId}); }

// First stage. `init` runs before the armies' sheets are requested, so the labels exist when
// `resCheck2` handles its first message.
void CCPlunderSence::resCheck1(bool isThere) {
    if (!isThere) return giveUp();
    m_ground.emplace("Image/PlunderWar/PlunderBack.plist");
    init();
    CCResourceDownload::need(
        {"Image/PlunderWar/LD_{BLUE,BLUE_2,CSZ,JT,RED,RED_2,GREEN,GREEN_2,TJ_01,TJ_02,LAYER}.plist"},
        {this, &CCPlunderSence::resCheck2}, static_cast<CCScene*>(getParent()));
}
void CCPlunderSence::resCheck2(bool isThere) {
    if (!isThere) return giveUp();
    m_sheets.emplace();
    // The logs must exist before the observers are added, because `showBattles` and
    // `showPlunderers` write into them.
    m_battleLog = add(this, make<FightPanel>(), {105, 350}, 3);
    m_plunderLog = add(this, make<FightPanel>(), {440, 20}, 3);
    AddCmdIdObserver(News);
    for (const int id : News)  // handles the messages that have already arrived
        if (takeMark(uint32_t(id))) OnCmdIdObserverImmediately(id);
    when([] { return takeMark(S_2_C_PLUNDER_WAR_RESULT); }, &CCPlunderSence::showResult, Quietly);
    schedule(&CCPlunderSence::showClocks, 1);
}
void CCPlunderSence::giveUp() {
    // The dialog goes to the parent, because this layer removes itself on the next line. Its
    // callback uses the static `outexit` and so needs no pointer to the layer.
    getParent()->addChild(make<CCComfirmDialog>([] { outexit(); })->setStr(game_str("download.texttext1")), 100);
    removeFromParent();
}

void CCPlunderSence::init() {
    const Packet_S2C_OpenWarWindow& window = G::plunderOpenWarWindow;
    const bool isSponsor = m_sponsor == G::charInfo.country;
    addSpriteFrame(this, "GZLD_01.png", {}, BottomLeft, 1);
    addSprite(this, "UI/a/a398.png", {}, BottomLeft, 1);
    addSpriteFrame(this, "d775.png", {20, 360}, Middle, 2);
    addSpriteFrame(this, "d776.png", {700, 30}, Middle, 2);
    const CCPoint resourceAt = isSponsor ? CCPoint{140, 460} : CCPoint{620, 130};
    const Caption captions[] = {{"plunder.country_resource", resourceAt, Amber, AlignCentre, 18},
                                {"plunder.point", {58, 350}, Amber, AlignCentre, 18},
                                {"plunder.attack", {40, 370}, Amber, AlignLeft, 18},
                                {"plunder.point", {746, 25}, Amber, AlignCentre, 18},
                                {"plunder.defence", {728, 45}, Amber, AlignLeft, 18},
                                {"plunder.warcooldown", {48, 314}, Cream},
                                {"plunder.cooldowntext", {40, 280}, Cream},
                                {"plunder.killed", {40, 245}, Cream}};
    addCaptions(this, captions);
    m_resource = addLabel(this, "", resourceAt + CCPoint{60, 0}, Cream, 18);
    m_sponsorPoints = addLabel(this, "", {90, 350}, Amber, 18);
    m_enemyPoints = addLabel(this, "", {778, 25}, Amber, 18);
    m_warTimer = addLabel(this, "", {100, 314}, FieldGreen, AlignLeft);
    m_joinState = addLabel(this, "", {105, 280}, FieldGreen);
    m_killLabel = addLabel(this, to_str(m_kills = window.atkCount), {97, 245}, FieldGreen);

    m_menu = add(this, make<MyMenuNotPass>(), {}, 1);
    const auto addButton = [this](const char* icon, float x, Callback<CCObject*> pressed) {
        addTextBtn(m_menu, {-1, "c210", "", {x, 50}}, std::move(pressed));
        addSpriteFrame(this, icon, {x, 50}, Middle, 2);
    };
    addButton("d668.png", 50, [] { addToScene(make<CCChatDialog>(false), 55); });
    addButton("d774.png", 130, [this] { addToScene(make<CCPlunderFightDialog>(m_battles), 0); });
    addButton("d667.png", 210, [] { outexit(); });

    m_isInQueue = window.isInWar == 0;
    showPoints();
    showClocks();
}
// Waits for the first list of positions, because the player's side is read from it: 1 for the
// sponsor's country, 2 otherwise. Only the gates of that side get circles to tap.
void CCPlunderSence::addSides() {
    const int side = G::plunderLoadPlunderWarInfo.sponsorCountryId == G::charInfo.country ? 1 : 2;
    for (int lane = 0; lane < Lanes::Count; ++lane)
        Lanes::addCircle(m_menu, lane, Lanes::gateOf(side, lane), 2, {this, &CCPlunderSence::calLBackTouchCsz});
    Lanes::addArrows(this, side, 1);
    static constexpr const char* flags[] = {"d773_1.png", "d773_1.png", "d773_3.png", "d773_4.png"};
    if (m_sponsor <= 3) addSpriteFrame(this, flags[m_sponsor], {60, 430}, Middle, 2);
    if (m_enemy >= 1 && m_enemy <= 3) addSpriteFrame(this, flags[m_enemy], {740, 100}, Middle, 2);
}

// Show each plunder at once. Otherwise the next one would overwrite `G::plunderWarRes`. The armies' positions can wait,
// because the last message contains all of them.
bool CCPlunderSence::OnCmdIdObserverImmediately(int id) {
    switch (id) {
        case S_2_C_LOAD_PLUNDER_WAR_INFO:
            m_gone.clear();
            scheduleOnce(&CCPlunderSence::showChannels);
            break;
        case S_2_C_PLUNDER_WAR_BATTLE: showBattles(); break;
        case S_2_C_PLUNDER_WAR_RES: showPlunderers(); break;
        case S_2_C_UPDATE_PLUNDER_WAR_INTEGAL: showPoints(); break;
        case S_2_C_DELETE_WAR_PLAYER:
            m_isInQueue = false;
            ++m_returns;
            showClocks();
    }
    return true;
}

// The war clock shows the first countdown while it is above zero, then the second one. For the
// player, being in the queue comes before the waiting time.
void CCPlunderSence::showClocks(float) {
    const int64_t untilStart = G::plunderCurrent.duration.left();
    m_warTimer->setString(
        CCDataUitls::getTimeHourStr(int32_t(untilStart > 0 ? untilStart : G::plunderCurrent.dare.left())));
    m_joinState->setString(m_isInQueue         ? game_str("plunder.fighting")
                           : plunderRest() > 0 ? CCDataUitls::getTimeMiniteStr(plunderRest())
                                               : game_str("plunder.canfight"));
}
void CCPlunderSence::showPoints() {
    const Packet_S2C_OpenWarWindow& window = G::plunderOpenWarWindow;
    m_sponsorPoints->setString(to_str(window.sponsorIntegal));
    m_enemyPoints->setString(to_str(window.enemyIntegal));
    m_resource->setString((m_sponsor == G::charInfo.country ? "+" : "-") + to_str(int32_t(window.resourceVal)));
}

void CCPlunderSence::showChannels(float) {
    if (!std::exchange(m_hasSides, true)) addSides();
    for (int lane = 0; lane < Lanes::Count; ++lane) {
        const auto& channel = G::plunderLoadPlunderWarInfo.channels[size_t(lane)];
        for (int side : {1, 2}) {
            const int front = side == 1 ? channel.atkFront : channel.defFront, home = Lanes::homeOf(side);
            if (front > Lanes::LastSlot) continue;
            const auto put = [&](int slot) {
                place(channel.playerNames[size_t(slot)].str(), side, lane, slot, front != home);
            };
            // The front comes first, then the slots behind it from home onwards. If side 1 has its
            // front three slots from home, the loop places home, home + 1 and home + 2. Side 2
            // counts down instead. If the front is at home, the loop is empty, and heroes already
            // shown keep their walk.
            put(front);
            for (int slot = home; slot != front; slot += side == 1 ? 1 : -1) put(slot);
        }
    }
}
// Adds a hero at this slot of his lane. If he is already on the battlefield, moves him there, or leaves him alone if
// `moves` is false. Each hero then walks to the end of his lane by himself.
void CCPlunderSence::place(const std::string& name, int side, int channel, int slot, bool moves) {
    // An empty name is an empty slot. A name in `m_gone` belongs to a hero who left after the list
    // arrived.
    if (name.empty() || m_gone.contains(name)) return;
    const auto known = m_heroes.find(name);
    if (known != m_heroes.end() && !moves) return;
    const CCPoint at = CCDataTools::getChannelPosition(channel, slot, side),
                  goal = CCDataTools::getChannelPosition(channel, Lanes::goalOf(side), side);
    const auto walk = [](CCNode* hero, CCAction* way) {
        hero->stopActionByTag(WalkTag);
        way->setTag(WalkTag);
        hero->runAction(way);
    };
    if (known != m_heroes.end()) {
        // He glides to the reported slot in one second, then takes 10 seconds for each slot left.
        // At slot 7, side 1 has 3 slots to go and walks for 30 seconds, while side 2 has 7 and
        // walks for 70.
        const int slotsLeft = side == 1 ? 10 - slot : slot;
        return walk(known->second.sprite, Do::sequence({Do::moveTo(1, at), Do::moveTo(10 * float(slotsLeft), goal)}));
    }
    CCSprite* hero = add(this, Lanes::makeHero(colourOf(side), side, name), at, 2);
    hero->runAction(Do::forever(playFrames(Lanes::framesOf(colourOf(side), side, Lanes::Walking), 4, 0.8f)));
    walk(hero, Do::moveTo(100, goal));
    m_heroes[name] = {hero, side};
}
// Gives the sprite to the caller, who must take it off the battlefield. The map forgets it first,
// so no later list can move a sprite that is gone. The name is noted even if no figure is shown,
// because a waiting list could still contain it.
auto CCPlunderSence::takeHero(const std::string& name) -> std::optional<Hero> {
    m_gone.insert(name);
    const auto hero = m_heroes.extract(name);
    return hero ? std::optional(hero.mapped()) : std::nullopt;
}

void CCPlunderSence::showBattles() {
    for (auto& [battle, isNew] : G::plunderBattleMap) {
        // Clearing the flag handles each entry once, and the set drops a fight that it already
        // contains. The winner's name comes first.
        if (!std::exchange(isNew, false) || !m_battles.insert(battle).second) continue;
        if (const auto loser = takeHero(battle[1])) {
            const std::string fall = Lanes::framesOf(colourOf(loser->side), loser->side, Lanes::Falling);
            // The endless walking frames must stop first, or they would go on changing the picture
            // during the fall.
            loser->sprite->stopAllActions();
            loser->sprite->runAction(Do::sequence({playFrames(fall, 10, 0.3f), Do::remove()}));
        }
        m_battleLog->addContent(battle[0], game_str("plunder.beaten"), battle[1], FieldGreen);
        if (isPlayer(battle[0])) m_killLabel->setString(to_str(++m_kills));
    }
}
void CCPlunderSence::showPlunderers() {
    for (auto& [name, isNew] : G::plunderResMap) {
        if (!std::exchange(isNew, false)) continue;
        if (const auto hero = takeHero(name)) hero->sprite->removeFromParent();
        if (G::plunderWarRes.isAtk == 0)
            m_plunderLog->addContent2(name, game_str("plunder.get"), game_str("plunder.onepoint"),
                                      game_str("plunder.resource"));
    }
}
void CCPlunderSence::showResult() {
    const Packet_S2C_PlunderWarResult& result = G::plunderWarResult;
    // The result gets touches before an open chat does. So it must also lie above the chat. `addToScene` sees to that.
    auto* layer = make<PlunderResultLayer>(G::charInfo.country != result.sponsorCountryId, result.isWin != 0);
    addToScene(layer, 20)->setPosition({400 * G::scaleX, 240 * G::scaleY});
    layer->addContent(result.plunderResVal, result.gainRes, result.atkEnemyCount, result.gainSoul, result.gainFear);
}

// Checks the waiting time and the queue before it asks the server. The tag of the tapped circle
// goes into the request, and `m_returns` is kept as it was at the time of asking.
void CCPlunderSence::calLBackTouchCsz(CCObject* circle) {
    if (plunderRest() > 0) return refuse("plunder.cooldowning");
    if (m_isInQueue) return refuse("plunder.alreadyinqueue");
    request(
        Packet_C2S_JoinPlunderWar{m_sponsor, uint8_t(static_cast<CCNode*>(circle)->getTag())}, {S_2_C_JOIN_PLUNDER_WAR},
        [this, before = m_returns] { joined(before); }, Quietly);
}
// If the player's army has returned before this reply arrives, the army isn't in the queue any more.
void CCPlunderSence::joined(int returnsBefore) {
    // Example: `m_returns` is 2 when the player taps, and the army's return makes it 3 before the
    // reply. The numbers differ, so the queue state stays false. A refused request also changes
    // nothing.
    if (G::plunderJoinPlunderWar.ret != 0 || m_returns != returnsBefore) return;
    m_isInQueue = true;
    showClocks();
    toast(game_str("plunder.joinsuccess"), {102, 204, 153});
}
