#include "features/assistant/CAssistantListennerLayer.h"

#include <algorithm>
#include <utility>

#include "app/DebugLog.h"
#include "config/lookups/entries.h"
#include "config/lookups/sea_trade.h"
#include "config/lookups/types.h"
#include "features/assistant/Assistant.h"
#include "features/city/Draft.h"
#include "features/city/Levy.h"
#include "net/messages/character.h"
#include "net/messages/legion.h"
#include "net/messages/nation.h"
#include "net/messages/world.h"
#include "state/assistant.h"
#include "state/CCDataUitls.h"
#include "state/city.h"
#include "state/city_life.h"
#include "state/economy.h"
#include "state/equipment_draw.h"
#include "state/legion.h"
#include "state/nation_politics.h"
#include "state/newDay.h"
#include "state/patrol.h"
#include "state/PlayerQueries.h"
#include "state/presentation.h"
#include "state/production.h"
#include "state/rewards.h"
#include "state/sea_trade.h"
#include "ui/CCNoticeLayer.h"
#include "ui/eachChange.h"

using namespace Assistant;
using namespace Protocol;
using Runner = CAssistantListennerLayer;
using Timers = Packet_S2C_CharTimeInfo;

// If the server refuses a chore, the assistant doesn't try it again on this map. So he must not begin too early.
static bool isDue(Timers::Timer timer) { return G::charTimeInfo[timer].surelyLeft() == 0; }
static bool isOnFrom(int level, Chore chore) { return G::mainLevel() >= level && saved.isOn(chore); }

Runner::CAssistantListennerLayer() {
    eachChange(this, countedDay, [this] { tryAllAgain(); });
}
// Lets the assistant try refused chores again. If a chore still waits for an answer, `request` doesn't repeat its
// message.
void Runner::tryAllAgain() {
    m_held.clear();
    m_isSilverDrawRefused = m_isGoldDrawRefused = false;
    G::harvest.result = 0;
}
// Runs each time the scene of this layer appears, for example when the player returns from a battle.
void Runner::onEnterTransitionDidFinish() {
    CCLayer::onEnterTransitionDidFinish();
    tryAllAgain();
    sendSeaTradeLoadSelfInfo();
    // The income of a levy depends on the yield of the player's area on the world map. So request the area's data.
    if (saved.isOn(Assistant::Levy)) request(Packet_C2S_WorldAreaInfo{G::charInfo.worldId}, {S_2_C_WORLD_AREA_INFO});
    if (!G::s_isSendPoliticsMessage) {
        attempt(Errand::Office, Packet_C2S_LoadMainInfo{}, {S_2_C_LOAD_MAIN_INFO},
                [] { G::s_isSendPoliticsMessage = true; });
        if (isInLegion())
            attempt(Errand::Donation, Packet_C2S_PerDayContribute{}, {S_2_C_PER_DAY_CONTRIBUTE},
                    [this] { schedule(&Runner::waitCrops, 0.5f); });
    }
    if (G::mainLevel() >= SmeltingFrom) send(Packet_C2S_LoadSmeltInfo{});
    schedule(&Runner::scheduleCollection, 30);
}

void Runner::scheduleCollection(float) {
    for (auto step : {&Runner::levy, &Runner::farmHarvest, &Runner::freeDraft, &Runner::patrol, &Runner::product,
                      &Runner::drawSalary})
        schedule(step, 0.5f);
    if (isOnFrom(SeaFrom, SeaTrade)) {
        if (!m_knowsVoyage) sendSeaTradeLoadSelfInfo();
        schedule(&Runner::sendSeaTradeStart, 0.5f);
    }
    if (isOnFrom(SeaFrom, ShipRepair))
        attempt(Errand::ShipRepair, Packet_C2S_ShipLoadInfo{}, {S_2_C_SHIP_LOAD_INFO}, {this, &Runner::autoRepairShip});
    schedule(&Runner::autoSmelt, 1);
    scheduleOnce(&Runner::autoCityDevelop, 1);
    if (saved.isOn(Caravans) && caravansLeft() > 0)
        attempt(Errand::Caravans, Packet_C2S_EtchedHouseCaravanDispatchInfo{}, {S_2_C_ETCHED_HOUSE_CARAVAN_INFO},
                [this] { autoBusiness(); });
    if (saved.isOn(Donation)) schedule(&Runner::waitCrops, 0.5f);
    drawForSilver();
}

// Chores in the city

static void showLevy(int silver) {
    auto* notices = CCNoticeLayer::sharedNoticeLayer();
    if (G::isHaveContribute)
        G::isHaveGoldenCoins ? notices->showCollectionRes4(silver) : notices->showCollectionRes3(silver);
    else
        G::isHaveGoldenCoins ? notices->showCollectionRes2(silver) : notices->showCollectionRes1(silver);
}
void Runner::levy(float) {
    if (!saved.isOn(Assistant::Levy)) return;
    levyProcessEvent();
    if (G::collectionInfo.leviesUsed >= G::collectionInfo.leviesAllowed) return unschedule(&Runner::levy);
    if (!isDue(Timers::Levy) || ::Levy::income() > silverRoom()) return;
    attempt(Errand::Levy, Packet_C2S_Collection{}, {S_2_C_COLLECTION},
            [silver = int(::Levy::income())] { showLevy(silver); });
}
void Runner::levyProcessEvent() {
    const std::vector<uint32_t> events = ::Levy::openEvents();
    if (events.empty() || isHeld(Errand::LevyEvent) || !saved.isOn(Assistant::Levy)) return;
    const uint32_t event = events.front();
    const int option = saved.option(Assistant::Levy, EventAnswer) ? 2 : 1;
    attempt(Errand::LevyEvent, ::Levy::answer(event, option), {S_2_C_EVENT_SELECT}, [this, event] {
        // End the event here if the server hasn't accepted the answer. Otherwise the assistant would answer the same
        // event again and again.
        if (!::Levy::isEventAccepted()) ::Levy::endEvent(event);
        levyProcessEvent();
    });
}

void Runner::farmHarvest(float) {
    if (!saved.isOn(Harvest) || !hasRoomForHarvest()) return;
    if (G::charInfo.harvestCount == 0) return unschedule(&Runner::farmHarvest);
    if (G::harvest.result != 0 || !isDue(Timers::Harvest)) return;
    attempt(Errand::Harvest, Packet_C2S_FramHarvest{}, {S_2_C_FRAM_HARVEST}, [] {
        if (G::harvest.result == 0)
            toast(game_str("build.panel.text7") + to_str(G::harvest.amount) + game_str("build.panel.text8"), Leaf);
    });
}

static void showDrafted(int64_t soldiers) {
    if (soldiers > 0)
        toast(game_str("assistant.freedraft.get1") + to_str(soldiers) + game_str("assistant.freedraft.get2"), Red);
}
void Runner::freeDraft(float) {
    if (!saved.isOn(Assistant::Draft) || isHeld(Errand::FreeDraft)) return;
    if (G::freeDraftTimes == 0)
        return saved.option(Assistant::Draft, AlsoForFood) ? foodDraft() : unschedule(&Runner::freeDraft);
    if (!::Draft::hasRoom() || !isDue(Timers::FreeDraft)) return;
    G::s_isShowFreeSoldierTip = false;  // the player's own draft may have left it set
    attempt(Errand::FreeDraft, Packet_C2S_Draft{1, uint32_t(::Draft::freeAmount()), 0},
            {S_2_C_DRAFT_RES, S_2_C_UPDATE_GENARALINFO, S_2_C_DRAFT_FREE_SOLDIER}, [this] {
                if (!std::exchange(G::s_isShowFreeSoldierTip, false)) return giveUp(Errand::FreeDraft);
                showDrafted(::Draft::freeAmount());
            });
}
// Buys soldiers for food, but only if the player has at most half of the allowed number.
void Runner::foodDraft() {
    const int64_t before = G::charInfo.soldiers;
    const int32_t count = CCDataUitls::getMaxDraft(G::charInfo.soldiers, G::charInfo.food);
    if (count == 0) return;
    G::maxDraftNum = count;
    if (before > soldierLimit() / 2) return;
    attempt(Errand::FoodDraft, Packet_C2S_Draft{0, uint32_t(count), 0}, {S_2_C_DRAFT_RES}, [this, before] {
        giveUp(Errand::FoodDraft);  // undone below if soldiers arrive
        whenChanged([] { return G::charInfo.soldiers; }, before,
                    [this, before] {
                        if (G::charInfo.soldiers <= before) return;
                        m_held.erase(Errand::FoodDraft);
                        showDrafted(G::charInfo.soldiers - before);
                    });
    });
}

// Patrols beyond the free ones cost gold. So the assistant first asks the server how many free ones are left.
void Runner::patrol(float) {
    const auto isWanted = [] {
        return G::patrolInfo.freeLeft > 0 && G::patrolInfo.freeLeft <= FreePatrols && saved.isOn(Patrol);
    };
    if (G::patrolInfo.freeLeft <= 0) return unschedule(&Runner::patrol);
    if (!isWanted()) return;
    attempt(Errand::Patrol, Packet_C2S_LoadPatrolInfo{}, {S_2_C_PATROL_INFO}, [this, isWanted] {
        if (isWanted()) attempt(Errand::Patrol, Packet_C2S_PatorlOK{}, {S_2_C_PATROL_REWARD});
    });
}

void Runner::product(float) {
    if (!saved.isOn(Workshop)) return;
    const auto& workshop = G::workShopInfo;
    if (workshop.productionsLeft == 0) return unschedule(&Runner::product);
    if (workshop.productionsLeft > FreeProductions || !isDue(Timers::Workshop)) return;
    const uint32_t gold = workshop.crit == 1 ? 1 : workshop.crit == 2 ? 3 : 0;
    const uint8_t crit = G::charInfo.gold >= gold ? workshop.crit : 0;
    attempt(Errand::Workshop, Packet_C2S_WorkShopProduce{0, crit}, {S_2_C_PRODUCT});
}

// Sea trade, ship repair, smelting, development of the area, caravans and draws

// The assistant always trades from the home port, whichever port the player has opened.
static constexpr uint16_t HomePort = 0;

void Runner::sendSeaTradeLoadSelfInfo() {
    if (!isOnFrom(SeaFrom, SeaTrade) || isHeld(Errand::SeaTrade)) return;
    attempt(Errand::SeaTrade, Packet_C2S_SeaTradeLoadSelfInfo{HomePort},
            {S_2_C_SEA_TRADE_LOAD_SELF_INFO, S_2_C_SEA_TRADE_LOAD_SHIPS_BEGIN, S_2_C_SEA_TRADE_LOAD_SHIPS_END},
            [this] { m_knowsVoyage = true; });
}
// Waits until the last voyage has ended, then tries once to start the next. `scheduleCollection` repeats this later.
void Runner::sendSeaTradeStart(float) {
    if (!m_knowsVoyage || isHeld(Errand::SeaTrade) || isVoyageUnderWay()) return;
    unschedule(&Runner::sendSeaTradeStart);
    const uint32_t left = G::tradeLoadSelfInfo.voyagesLeft;
    if (!saved.isOn(SeaTrade) || left == 0 || left > FreeVoyages || !saved.hasCargo()) return;
    const int wind = saved.option(SeaTrade, WithWind);
    if (wind == 1 && G::charInfo.gold < 5) return;

    Packet_C2S_SeaTradeStart start{HomePort, uint8_t(wind), {}};
    // This check counts 1 silver or 10 food for each unit. Unlike `voyageWarning`, it ignores the prices of the goods.
    int64_t silver = 0, food = 0;
    for (const Hold& hold : saved.cargo()) {
        const int costType = goodsOnOffer(hold.goods).number("costType");
        if (costType == Reward::Silver) silver += hold.amount;
        if (costType == Reward::Food) food += 10 * int64_t(hold.amount);
        start.goods.push_back({uint32_t(goodsId(hold.goods)), uint32_t(hold.amount)});
    }
    if (silver > G::charInfo.silver || food > G::charInfo.food) return;
    debugLog("before sea trade---money=%d,food=%d", int(G::charInfo.silver), int(G::charInfo.food));
    attempt(Errand::SeaTrade, start, {S_2_C_SEA_TRADE_START}, [this] {
        if (G::getTradeStartRet != 0) return;
        debugLog("success sea trade---money=%d,food=%d", int(G::charInfo.silver), int(G::charInfo.food));
        m_knowsVoyage = false;
        sendSeaTradeLoadSelfInfo();
        schedule(&Runner::sendSeaTradeStart, 0.5f);
    });
}

void Runner::autoRepairShip() {
    if (!saved.isOn(ShipRepair)) return;
    for (const ShipInfo& ship : G::shipInfos) {
        const double price = (2000.0 - ship.durability) / 2000 * CCDataTools::getShipCost(int(ship.shipId)) *
                             (1 - 0.0025 * G::buildingLevel(Building::Shipyard));
        if (price >= 1) send(Packet_C2S_ShipRepair{ship.shipId});
    }
}

void Runner::autoSmelt(float) {
    if (G::s_loadSmeltInfo.leftTimes <= 0 || !isOnFrom(SmeltingFrom, Smelting)) return unschedule(&Runner::autoSmelt);
    attempt(Errand::Smelting, Packet_C2S_DoSmelt{}, {S_2_C_DO_SMELT}, [this] {
        if (G::s_doSmelt.result == 0) return giveUp(Errand::Smelting);
        toast(game_str("assistant.auto.autoSmeltSuccess"), Red);
    });
}

void Runner::autoCityDevelop(float) {
    if (!saved.isOn(Development) || !isDue(Timers::Investment)) return;
    const int strength = saved.option(Development, DevelopmentStrength);
    if (strength != 0 && strength != 1) return;
    if (int64_t(strength ? G::charInfo.gold : G::charInfo.silver) < CCDataTools::CalCityDevelopMoney(strength)) return;
    const auto type = uint8_t(saved.option(Development, DevelopmentType));
    attempt(Errand::Development, Packet_C2S_WorldInvest{G::charInfo.worldId, type, uint8_t(strength)},
            {S_2_C_INVEST_RES});
}

void Runner::autoBusiness(float) {
    if (!saved.isOn(Caravans) || caravansLeft() == 0) return;
    attempt(Errand::Caravans, Packet_C2S_EtchedHouseCaravanDispatch{}, {S_2_C_ETCHED_HOUSE_CARAVAN_DISPATCH}, [this] {
        const auto& brought = G::etchedHouseCaravanDispatch;
        const Reward reward =
            CCDataTools::getRewardIconPathAndNameAndCount(brought.rewardType, brought.etchId, brought.rewardCount);
        if (!reward.name.empty()) toast(game_str("dialog.active.text15") + reward.caption());
        scheduleOnce(&Runner::autoBusiness, 1);
    });
}

// Shows the reward of a draw if there is exactly one. Returns false if the draw brought nothing.
static bool showDrawn() {
    const auto& rewards = G::appointItemsInfo.rewards;
    if (rewards.size() != 1) return !rewards.empty();
    int value = int(rewards[0].value);
    std::string color = "0xff0000";
    if (rewards[0].type == Reward::Item) {
        const auto item = G::itemMap.find(rewards[0].value);
        if (item == G::itemMap.end()) return true;
        value = item->second.itemId;
        color = CCDataTools::getQualityColor(CCDataTools::getItemInfo(value).number("qualityType"));
    }
    const Reward reward = CCDataTools::getRewardIconPathAndNameAndCount(int(rewards[0].type), value);
    CCNoticeLayer::sharedNoticeLayer()->showRoundMsg2(
        game_str("dialog.appoint.text15"), "*" + to_str(rewards[0].amount), reward.name, "0x00ff00", color, {400, 240});
    return true;
}
// Both draws have the same reply. So the draw for gold waits for the answer to the draw for silver.
void Runner::drawForSilver() {
    constexpr int silverDraws = 6;
    if (!saved.isOn(Draws)) return;
    if (m_isSilverDrawRefused || !saved.option(Draws, ForSilver) || G::appointInfo.freeSilverUsed >= silverDraws)
        return drawForGold();
    attempt(Errand::Draws, Packet_C2S_AppointItem{Packet_C2S_AppointItem::ForSilver, 0}, {S_2_C_APPOINT_ITEM}, [this] {
        m_isSilverDrawRefused = !showDrawn();
        drawForGold();
    });
}
void Runner::drawForGold() {
    if (m_isGoldDrawRefused || !saved.isOn(Draws) || !saved.option(Draws, ForGold) ||
        G::appointInfo.goldWait.surelyLeft() > 0)
        return;
    attempt(Errand::Draws, Packet_C2S_AppointItem{Packet_C2S_AppointItem::ForGold, 0}, {S_2_C_APPOINT_ITEM},
            [this] { m_isGoldDrawRefused = !showDrawn(); });
}

// Salaries and donations

void Runner::drawSalary(float) {
    if (!saved.isOn(Salary)) return;
    const bool hasOfficeSalary = G::assistantInfo.isOfficerSelectDay == 1,
               hasRankSalary = G::officialPosition.isDrawn == 1;
    if (hasOfficeSalary && hasRankSalary) return unschedule(&Runner::drawSalary);
    if (!hasOfficeSalary && mayTakeOfficeSalary() && saved.option(Salary, OfOffice))
        attempt(Errand::OfficeSalary, Packet_C2S_GetSalary{}, {S_2_C_GET_SALARY}, [this] {
            if (G::getSalaryRet != 0) giveUp(Errand::OfficeSalary);
        });
    if (!hasRankSalary && saved.option(Salary, OfRank) && hasRoomForSalary())
        attempt(Errand::RankSalary, Packet_C2S_DrawSalary{}, {S_2_C_DRAW_SALARY}, [this] {
            if (G::drawSalaryRet != 0) giveUp(Errand::RankSalary);
        });
}

void Runner::waitCrops(float) {
    if (!saved.isOn(Donation) || G::charInfo.silver == 0) return;
    if (!isInLegion() || isTechnologyFull() || donationLeft() == 0) return unschedule(&Runner::waitCrops);
    attempt(Errand::Donation, Packet_C2S_PerDayContribute{}, {S_2_C_PER_DAY_CONTRIBUTE}, [this] {
        attempt(Errand::Donation, Packet_C2S_LoadCropsTechnology{G::charInfo.legionId}, {S_2_C_LOAD_CROPS_TECHNOLOGY},
                {this, &Runner::donate});
    });
}
void Runner::donate() {
    const CropsTechnology* technology = currentTechnology();
    if (!technology) return unschedule(&Runner::waitCrops);
    if (!saved.isOn(Donation)) return;
    if (isTechnologyFull()) return toast(game_str("assistant.corps.give.text3"), Red);
    const auto amount = uint32_t(std::min<int64_t>(donationLeft(), G::charInfo.silver));
    if (amount > 0)
        attempt(Errand::Donation, Packet_C2S_Contribute{technology->id, technology->level, amount}, {S_2_C_CONTRIBUTE},
                [] { toast(game_str("assistant.corps.give.text4")); });
}
