/*
 * Runs the map of the war, from the first request to the choice of a target city. The scene clears
 * the old state, asks the server and creates the map. `waitPlayerInfo` then either lets the player
 * choose a lord or calls `enterWar`, which loads the rest and starts `worldCityListener`. That one
 * redraws cities, armies and bases from the shared state once a second. A click on a city opens
 * its dialog or, after `chooseToCity`, goes to the callback of the one who asked for a city.
 */
#include "features/war_fight/WarFightMapLayer.h"

#include "config/lookups/battleMaps.h"
#include "features/chat/CCPublicChatLayer.h"
#include "features/newbie_guides/CCNewBieGuide.h"
#include "features/war_fight/WarFightArmyInfo.h"
#include "features/war_fight/WarFightCityInfo.h"
#include "features/war_fight/WarFightCityMsgInfoDialog.h"
#include "features/war_fight/WarFightMapTouchLayer.h"
#include "features/war_fight/WarFightMasterChooseLayer.h"
#include "features/war_fight/WarFightReward.h"
#include "features/war_fight/WarFightUILayer.h"
#include "login/road/CCSocketErrorLayer.h"
#include "net/Mark.h"
#include "net/Until.h"
#include "state/CCDataUitls.h"
#include "state/newDay.h"
#include "state/war_fight.h"
#include "ui/CCLayerPanZoom.h"
#include "ui/CCProgress.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/eachChange.h"

using namespace Protocol;
using namespace WarFight;

static const Opens<WarFightScene> NAMELESS;
static const Until NAMELESS(AnotherRole, WarFightMapLayer::s_needOpenCity);

namespace {

// `waitPlayerInfo` and `askAgain` take a child with this tag as the sign that the player is
// choosing a lord.
constexpr int choiceTag = 891006;

void forgetWarState() {
    G::s_worldCityList = {uint16_t(-1), {}};
    G::s_worldCityPlotlist = {};
    G::s_worldCityLeaveMsg.clear();
    G::s_isMyChangeLeaveMsg = false;
    // Old marks are taken and dropped. Otherwise `waitPlayerInfo` and `enterWar` would take a
    // message from before the reset for a new answer.
    for (uint32_t id : {S_2_C_WORLD_CITY_LIST, S_2_C_WORLD_CITY_PLAYER_INFO, S_2_C_WORLD_CITY_ALIVE_MASTER,
                        S_2_C_WORLD_CITY_CHANGE_MASTER})
        takeMark(id);
}
// Gives the city and event of each scourge as plain values, which can be compared to notice a
// change.
std::vector<std::pair<uint32_t, uint32_t>> scourgesOfCities() {
    std::vector<std::pair<uint32_t, uint32_t>> scourges;
    for (const WorldCityScourgeInfo& one : G::s_worldCityScourgeInfo.scourges)
        scourges.emplace_back(one.cityId, one.eventId);
    return scourges;
}
void removeAll(std::vector<CCNode*>& markers) {
    for (CCNode* marker : std::exchange(markers, {})) marker->removeFromParent();
}

// The hint and the exit button that replace the map's overlay while the player chooses a city.
class WarFightPlotChooseLayer : public CCLayer, public Widgets {
public:
    explicit WarFightPlotChooseLayer(Callback<CCObject*> exit) {
        scaleToScreen(this);
        addLabel(this, game_str("worldfight.label.text148"), {400, 460}, Red, 18);
        addTextBtn(add(this, make<MyMenuNotPass>()), {0, "c48", "worldfight.label.text149", {400, 40}, Cream, 22},
                   exit);
    }
};

}  // namespace

WarFightScene::WarFightScene() {
    WarFightReward::s_isClosed = false;
    // The old state must go before the server is asked, or the reset could wipe the answer.
    forgetWarState();
    takeMark(S_2_C_WORLD_CITY_MASTER_LOST);
    send(Packet_C2S_WorldMapEnter{});
    addChild(make<WarFightMapLayer>(this));
    addChild(make<CCSocketErrorLayer>());
}
WarFightScene::~WarFightScene() { send(Packet_C2S_WorldCityMapExit{}); }
bool WarFightScene::isRunningScene() { return dynamic_cast<WarFightScene*>(CCDirector::shared().getRunningScene()); }

WarFightMapLayer::WarFightMapLayer(CCScene* scene) : m_scene(scene) {
    s_shared = this;
    unfold(Size, 1);
    // Four pictures form the ground: 1 and 2 on the left, 3 and 4 on the right, with the odd ones
    // above.
    for (int i = 0; i < 4; ++i)
        addSprite(m_map, "Image/WorldFight/SSZC_" + to_str(i + 1) + ".jpg",
                  {i < 2 ? 0.f : 1999.f, i % 2 ? 1.f : 1200.f}, BottomLeft);
    m_cityMenu = add(m_map, make<MyMenu>(), {}, 1);
    add(m_map, make<WarFightMapTouchLayer>(m_cityMenu), {}, 10);
    // The markers are made once and hidden. Later updates just move and show them, so the size of
    // the array is the most that can be seen.
    for (CCSprite*& marker : m_baseMarkers) (marker = addLoop(m_map, "QT061_00", 13, 1, {}))->setVisible(false);
    for (CCSprite*& marker : m_armyMarkers) (marker = addLoop(m_map, "QT052_00", 3, 0.5f, {}, 1))->setVisible(false);
    for (const CCXMLData& row : CCDataTools::getWorldFightMapXml()) addCity(row);
    updateScourges();
    eachChange(this, scourgesOfCities, [this] { updateScourges(); });
    schedule(&WarFightMapLayer::waitPlayerInfo);
    schedule(&WarFightMapLayer::askAgain, 30);
    eachChange(this, countedDay, [] { send(Packet_C2S_WorldMapEnter{}); });  // loads the new day's limits
}
WarFightMapLayer::~WarFightMapLayer() {
    // A newer map may have taken over the pointer already, and then it must stay.
    if (s_shared == this) s_shared = nullptr;
}

void WarFightMapLayer::addCity(const CCXMLData& row) {
    CCMenuItem* item = makeCityButton(row, {this, &WarFightMapLayer::cityItemCallback});
    item->setAnchorPoint(TopLeft);
    item->setTag(row.number("ident"));
    // The city stays hidden until `updateCity` meets it in the server's list.
    item->setVisible(false);
    // The row counts y from the top, but the map counts it from the bottom, so y is turned round.
    // The top left anchor goes with this.
    add(m_cityMenu, item, {float(row.number("x")), Size.height - float(row.number("y"))});
    const CCPoint below = middle(item) - CCPoint{0, 40};
    CCSprite* plate = addSpriteFrame(item, "f92.png", below);
    fitPlate(plate, addLabel(item, row.text("name"), below, Yellow, 18));
    // The full defence is kept because `updateCity` measures the damage by it.
    m_cities[uint32_t(item->getTag())] = {item, row.number("defend")};
}
CCMenuItem* WarFightMapLayer::itemOf(uint32_t cityId) const {
    const auto city = m_cities.find(cityId);
    return city == m_cities.end() ? nullptr : city->second.item;
}

// Runs each frame until the player is in the war with a lord. It handles the player's info and the
// list of lords in whichever order they arrive.
void WarFightMapLayer::waitPlayerInfo(float) {
    const bool isChoosing = m_scene->getChildByTag(choiceTag);
    // While the choice is open, info without a lord is taken but has no effect, so the map isn't
    // set up again behind the choice.
    if (takeMark(S_2_C_WORLD_CITY_PLAYER_INFO) && (ownLord() || !isChoosing)) enterWar();
    const bool areLordsTold = takeMark(S_2_C_WORLD_CITY_ALIVE_MASTER);
    if (areLordsTold) CCProgress::closeProgress(m_scene);
    std::vector<uint32_t> offer = G::s_worldCityAliveMater.chooseIds;
    // Compare also the lord whom the player has left, because the server may send him later than the list.
    offer.push_back(G::s_worldCityBetrayalMaster.leftLord);
    // An open choice is rebuilt only if the offer has changed. Without an open choice, one appears
    // when a list has arrived.
    if (isChoosing ? offer == m_offer : !areLordsTold) return;
    m_offer = std::move(offer);
    m_scene->removeChildByTag(choiceTag);
    m_scene->addChild(make<WarFightMasterChooseLayer>(m_scene), 0, choiceTag);
}
// This can run twice, first without a lord and then with one. So the overlay and the ticker of the
// first run are removed by their tags, while the bar for choosing a city is kept.
void WarFightMapLayer::enterWar() {
    constexpr int overlayTag = 891005, tickerTag = 880326;
    // A player without a lord must choose one. So keep waiting for the list of lords.
    if (ownLord()) unschedule(&WarFightMapLayer::waitPlayerInfo);
    // Forget earlier requests. Otherwise `load` might not send the same ones again.
    stopWaiting();
    m_scene->removeChildByTag(overlayTag);
    auto* overlay = make<WarFightUILayer>(true);
    m_overlay = overlay;
    m_scene->addChild(overlay, 0, overlayTag);
    if (!m_chooseBar)
        m_chooseBar =
            add(m_scene, make<WarFightPlotChooseLayer>(Callback<CCObject*>(this, &WarFightMapLayer::resetMap)));
    resetMap();
    m_scene->removeChildByTag(tickerTag);
    m_scene->addChild(make<CCPublicChatLayer>(false, false), 48, tickerTag);

    // The list may have come before this wait began, so cities that are already there count as
    // well as the mark. The map is then updated at once, and after that every second.
    when([] { return takeMark(S_2_C_WORLD_CITY_LIST) || !G::s_worldCityList.cities.empty(); },
         [this] {
             worldCityListener();
             schedule(&WarFightMapLayer::worldCityListener, 1);
         },
         Quietly);
    send(Packet_C2S_WorldCityLeaveMsgInfo{});
    load(Packet_C2S_WorldCityBaseInfo{}, S_2_C_WORLD_CITY_BASE_INFO, [this] { showBases(); });
    load(Packet_C2S_WorldCityArmyInfo{}, S_2_C_WORLD_CITY_ARMY_INFO, [this] { updateArmyInfo(); });
    load(Packet_C2S_WorldCityFieldInfo{}, S_2_C_WORLD_CITY_BATTLE_FIELD_INFO);
    load(Packet_C2S_WorldCityReserveArmyList{}, S_2_C_WORLD_CITY_RESERVE_ARMY_LIST);
    load(Packet_C2S_WorldCityPlotList{}, S_2_C_WORLD_CITY_PLOT_LIST, [this] { CCProgress::closeProgress(m_scene); });
}
// Repeats the request until the server answers.
template <class Message>
void WarFightMapLayer::load(const Message& message, uint32_t reply, Callback<> told) {
    request(message, {reply}, told, Quietly);
    whenLost(reply, [=, this] { load(message, reply, told); });
}
// Takes the map back to waiting, for a player who has left his lord. `waitPlayerInfo` must be
// scheduled again, because `enterWar` has stopped it for a player with a lord.
void WarFightMapLayer::reloadMap() {
    forgetWarState();
    m_isChoosingCity = false;
    for (auto& [id, city] : m_cities) {
        discard(city.flag);
        // An empty prefix removes the marker, so the other values don't matter.
        for (Marker* marker : {&city.battle, &city.damage}) setMarker(*marker, "", 0, 0, {});
        for (CCSprite*& plot : city.plots) discard(plot);
    }
    schedule(&WarFightMapLayer::waitPlayerInfo);
    schedule(&WarFightMapLayer::askAgain, 30);
}
void WarFightMapLayer::askAgain(float) {
    // Asks again only while there are no cities and no choice of a lord is open, so it goes quiet
    // once the list is loaded.
    if (G::s_worldCityList.cities.empty() && !m_scene->getChildByTag(choiceTag)) send(Packet_C2S_WorldMapEnter{});
}

void WarFightMapLayer::worldCityListener(float) {
    for (const WorldCityInfo& city : G::s_worldCityList.cities) updateCity(city);
    updateArmyInfo();
    updateBaseInfo();
    // The id is taken and set to 0, so the city opens once and not every second. An id that isn't
    // on the map is dropped.
    if (const auto cityId = uint32_t(std::exchange(s_needOpenCity, 0)); itemOf(cityId)) {
        centerCityById(cityId);
        openCity(cityId);
    }
}
void WarFightMapLayer::updateCity(const WorldCityInfo& city) {
    const auto found = m_cities.find(city.cityId);
    if (found == m_cities.end()) return;
    City& shown = found->second;
    shown.item->setVisible(true);
    // The flag's tag tells which lord it stands for, so a flag is replaced only when the owner
    // changes.
    if (!shown.flag || shown.flag->getTag() != city.ownerLord) {
        discard(shown.flag);
        shown.flag = addFlag(shown.item, city.ownerLord);
    }

    const CCPoint centre = centreOf(shown.item);
    const int full = shown.fullDefence;
    // A city counts as damaged from three quarters of its defence downwards, and as ruined from
    // three tenths. With a full defence of 1000, 750 gives the first marker and 300 the second.
    // Multiplying both sides avoids a division that would cut off fractions. A full defence of 0
    // shows no damage.
    const bool isDamaged = full > 0 && city.defence * 4 <= full * 3, isRuined = city.defence * 10 <= full * 3;
    setMarker(shown.damage, !isDamaged ? "" : isRuined ? "QT049_" : "QT051_00", 8, 0.8f, centre + CCPoint{5, 40});
    setMarker(shown.battle,
              city.inBattle != 1            ? ""
              : city.ownerLord == ownLord() ? "QT043_"
                                            : "QT042_",
              11, 0.6f, {centre.x - 5, shown.item->getPosition().y});

    constexpr const char* icons[] = {"f186_09_1.png", "f186_08_1.png", "f186_06_1.png"};
    constexpr float slots[] = {45, 15, 75};
    const int64_t ends[] = {city.plot8EndTime, city.plot9EndTime, city.plot10EndTime};
    // `slot` moves on only for plots that still run, so the icons leave no gaps: if plot 8 is
    // over, plots 9 and 10 stand at 45 and 15.
    for (size_t i = 0, slot = 0; i < 3; ++i) {
        CCSprite*& icon = shown.plots[i];
        if (ends[i] <= CCDataUitls::serverTime()) {
            discard(icon);
            continue;
        }
        if (!icon) (icon = addSpriteFrame(shown.item, icons[i], {}))->setScale(0.5f);
        icon->setPosition(-5, slots[slot++]);
    }
}
void WarFightMapLayer::setMarker(Marker& marker, const std::string& prefix, int frames, float seconds, CCPoint at) {
    // The same prefix means that the right animation already runs. Starting it anew would make it
    // jump back at each update.
    if (std::exchange(marker.prefix, prefix) == prefix) return;
    discard(marker.sprite);
    if (!prefix.empty()) marker.sprite = addLoop(m_map, prefix, frames, seconds, at, 1);
}
void WarFightMapLayer::welcomeArmies() {
    for (WorldCityArmyInfo& army : G::s_worldCityArmyInfo.armies) {
        // A `value` of 0 means that there is no march to end, and time left means that the army is
        // still on its way.
        if (army.march.value == 0 || army.march.left() > 0) continue;
        if (army.isOnTheWay()) army.state = WorldCityArmyInfo::Idle;
        // Cleared so that the next call doesn't announce the same arrival again.
        army.march = {};
        // The target becomes the army's city and is set to 0 in one step. Without a target, the
        // army stays where it is.
        if (army.targetCityId) army.cityId = std::exchange(army.targetCityId, 0);
        WarFightArmyInfo::updateArmyStatus();
        toast(game_str("worldfight.label.text179", army.armyName.str(), cityName(army.cityId)));
    }
}
// Marker `i` belongs to army `i`, and markers beyond the last army are hidden. `updateBaseInfo`
// does the same for the bases.
void WarFightMapLayer::updateArmyInfo() {
    const auto& armies = G::s_worldCityArmyInfo.armies;
    for (size_t i = 0; i < m_armyMarkers.size(); ++i) {
        m_armyMarkers[i]->setVisible(i < armies.size());
        if (const CCMenuItem* item = i < armies.size() ? itemOf(armies[i].cityId) : nullptr)
            m_armyMarkers[i]->setPosition(
                item->getPosition() + CCPoint{item->getContentSize().width - 30, 30 - item->getContentSize().height});
    }
}
void WarFightMapLayer::updateBaseInfo() {
    const auto& bases = G::s_worldCityBaseInfo.bases;
    for (size_t i = 0; i < m_baseMarkers.size(); ++i) {
        m_baseMarkers[i]->setVisible(i < bases.size());
        if (const CCMenuItem* item = i < bases.size() ? itemOf(bases[i].cityId) : nullptr)
            m_baseMarkers[i]->setPosition(centreOf(item));
    }
}
void WarFightMapLayer::showBases() {
    updateBaseInfo();
    const auto& bases = G::s_worldCityBaseInfo.bases;
    const CCMenuItem* first = bases.empty() ? nullptr : itemOf(bases[0].cityId);
    if (!first) return;
    const CCPoint mapPosition = centreOn(centreOf(first));
    // This guide only has step 0. The guide that follows at once begins with step 1. If the player hasn't finished that
    // one, he sees both again.
    if (!CCNewBieGuide::takeFirstVisit("77", 1)) return;
    auto* guide = make<CCNewBieGuide>(false);
    guide->setAnchorPoint(BottomLeft);
    // The guide gets the map's scale and position, so the map's coordinates for the city fit it,
    // too. The last argument of `loadStep` divides the map's scale out again.
    guide->setScale(m_map->getScale());
    guide->loadStep("77", 0, 0, first->getPosition() + CCPoint{-100, 120},
                    std::min(G::scaleX, G::scaleY) / m_map->getScale());
    guide->showCircle(centreOf(first), 1.2f, false);
    add(m_scene, guide, mapPosition)->beginShow({m_overlay.get(), &WarFightUILayer::loadNewBieGuide});
}
void WarFightMapLayer::updateScourges() {
    removeAll(m_scourgeMarkers);
    for (const WorldCityScourgeInfo& scourge : G::s_worldCityScourgeInfo.scourges) {
        CCMenuItem* item = itemOf(scourge.cityId);
        if (!item) continue;
        // The sheets are loaded when the first scourge is shown and are kept for later updates.
        if (!m_scourgeSheet) {
            m_scourgeSheet.emplace("Image/WorldFight/worldFightAnimal2.plist");
            m_scourgeLevelSheet.emplace("Image/WorldFight/worldFightAnimal1.plist");
        }
        m_scourgeMarkers.push_back(addLoop(item, "QT095_", 9, 1, middle(item), 10));
        constexpr const char* levels[] = {"QT100_", "QT101_", "QT102_"};
        // Three events share a level: 1 to 3, 4 to 6 and 7 to 9. Event 5 gives (5 - 1) / 3 = 1,
        // the second entry. Other events get the common marker alone, because their index could
        // lie outside the array.
        if (scourge.eventId >= 1 && scourge.eventId <= 9)
            m_scourgeMarkers.push_back(addLoop(item, levels[(scourge.eventId - 1) / 3], 12, 1, middle(item), 10));
    }
}

void WarFightMapLayer::cityItemCallback(CCObject* sender) {
    const int cityId = static_cast<CCNode*>(sender)->getTag();
    if (!m_isChoosingCity) return openCity(uint32_t(cityId));
    const Callback<int> chosen = m_chosen;  // copied, in case the callback starts another choice
    chosen(cityId);
}
// Enemy actions are enabled if the city is next to one that the player's lord holds.
void WarFightMapLayer::openCity(uint32_t cityId) {
    const bool isAdjacent = std::ranges::any_of(G::s_worldCityList.cities, [&](const WorldCityInfo& city) {
        return city.ownerLord == ownLord() && std::ranges::count(neighboursOf(city.cityId), int(cityId));
    });
    addToScene(make<WarFightCityInfo>(cityId, isAdjacent));
}
void WarFightMapLayer::centerCityById(uint32_t cityId) {
    if (const CCMenuItem* item = itemOf(cityId)) centreOn(centreOf(item));
}
void WarFightMapLayer::openCityMessage(uint32_t cityId) {
    centerCityById(cityId);
    addToScene(make<WarFightCityMsgInfoDialog>(cityId));
}
void WarFightMapLayer::updateCityMsgInfo() {
    removeAll(m_msgMarkers);
    for (const WorldCityMsgInfo& message : ownMessages()) {
        CCMenuItem* item = itemOf(message.cityId);
        if (!item) continue;
        auto* menu = add(item, make<MyMenuNotPass>());
        // Twice the middle is the top right corner of the city's picture.
        addTextBtn(menu, {int(message.cityId), "c280", "", middle(item) * 2},
                   [this, id = message.cityId] { openCityMessage(id); });
        m_msgMarkers.push_back(menu);
    }
}

void WarFightMapLayer::playOnCity(uint32_t cityId, const char* prefix, int frames) {
    if (CCMenuItem* item = itemOf(cityId))
        CDialogButtonWidget::playAnimal(item, {middle(item).x - 5, item->getContentSize().height - 20}, frames, prefix,
                                        1);
}
// Plays over whichever scene is running, which needn't be the map's. So place and size are scaled
// to the screen here.
void WarFightMapLayer::playOnScreen(const char* prefix, int frames) {
    CDialogButtonWidget::playAnimal(CCDirector::shared().getRunningScene(), {400 * G::scaleX, 240 * G::scaleY}, frames,
                                    prefix, 1, 50)
        ->setScale(G::scaleX, G::scaleY);
}

// Switches between the normal map and the choice of a city. A choice disables all cities, and
// `chooseToCity` then enables the allowed ones, so it must call this first.
void WarFightMapLayer::setChoosing(bool isChoosing) {
    m_isChoosingCity = isChoosing;
    if (m_overlay) m_overlay->setVisible(!isChoosing);
    if (m_chooseBar) m_chooseBar->setVisible(isChoosing);
    for (auto& [id, city] : m_cities) city.item->setEnabled(!isChoosing);
    removeAll(m_chooseMarkers);
}
void WarFightMapLayer::resetMap() { setChoosing(false); }
void WarFightMapLayer::chooseToCity(const std::vector<int>& cityIds, Callback<int> chosen) {
    if (CCDirector::shared().getRunningScene() != m_scene) {
        // If another scene covers the map, the hidden tab moves to the map's scene before the
        // other one is popped. Otherwise it could go down with that scene. The `Ref` keeps the tab
        // alive while it has no parent.
        if (const Ref<CCNode> tab = Page::hidden()) {
            tab->removeFromParent(false);
            m_scene->addChild(tab, 50);
        }
        CCDirector::shared().popScene();
    }
    setChoosing(true);
    m_chosen = std::move(chosen);
    for (const int id : cityIds) {
        CCMenuItem* item = itemOf(uint32_t(id));
        // Cities that the server hasn't listed are still invisible and can't be chosen.
        if (!item || !item->isVisible()) continue;
        item->setEnabled(true);
        m_chooseMarkers.push_back(
            addLoop(m_map, "slt_ts_", 8, 0.5f, item->getPosition() + CCPoint{middle(item).x - 5, 20}));
        m_chooseMarkers.back()->setScale(1.05f);
    }
}
// Collects the cities of the player's lord and their neighbours, and keeps those of the wanted
// kind. The kinds start at 2; another number lets through all cities in reach.
std::vector<int> WarFightMapLayer::getNowAllPath(int targetKind) {
    enum { Enemy = 2, Own, Besieged, Garrisoned, WithBase };
    const auto fits = [targetKind](uint32_t id) {
        const WorldCityInfo* known = city(id);
        const bool isOwn = known && known->ownerLord == ownLord();
        const bool hasArmy = findIn(G::s_worldCityArmyInfo.armies, &WorldCityArmyInfo::cityId, id);
        switch (targetKind) {
            // This also holds for a city without an owner and for one that the server's list
            // doesn't name.
            case Enemy: return !isOwn;
            case Own: return isOwn;
            case Besieged: return !isOwn && hasArmy && known && known->inBattle == 1;
            case Garrisoned: return isOwn && hasArmy;
            case WithBase: return isOwn && base(id);
        }
        return true;
    };
    std::vector<int> found;
    for (const WorldCityInfo& held : G::s_worldCityList.cities) {
        if (held.ownerLord != ownLord() || !CCDataTools::getWorldFightCityInfoById(held.cityId)) continue;
        std::vector<int> reach = neighboursOf(held.cityId);
        reach.push_back(held.cityId);
        // Two own cities next to each other are reached from both sides. If 3 and 4 are such
        // neighbours, each comes up twice but is added once.
        for (const int id : reach)
            if (fits(uint32_t(id)) && !std::ranges::count(found, id)) found.push_back(id);
    }
    return found;
}
