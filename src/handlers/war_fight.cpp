/*
 * Turns the server's messages about the world war into the client's state: cities, bases, armies,
 * reserves, plots, battles and chat news. The table near the end connects messages to globals that
 * store them, to functions, or to both. The functions look up the affected city, base or army
 * through `WorldWar` and change that record in place. The same fact is often held in several
 * records, which must be changed together. Some functions also send requests: a starting battle
 * leaves its time in `announcedBattles`, and the reply to its request uses that time up.
 */
#include "state/war_fight.h"

#include "config/CCDataTools.h"
#include "config/ChatCont.h"
#include "config/game_str.h"
#include "config/LinkTo.h"
#include "config/lookups/battleMaps.h"
#include "config/lookups/entries.h"
#include "config/lookups/worldMap.h"
#include "net/CCCmdManager.h"
#include "net/Handlers.h"
#include "net/messages/generals.h"
#include "state/CCDataUitls.h"
#include "state/chat.h"
#include "state/income_finder.h"
#include "state/isPlayer.h"
#include "state/ownGeneral.h"
#include "state/WorldWar.h"

using namespace Protocol;
using WorldWar::Plot;

std::map<uint8_t, Packet_S2C_WorldCityBattlePlayer> Packet_S2C_WorldCityBattlePlayer::s_bySide;

namespace {

// Three records have the number of a lord's armies and bases in a city: the city's details, the map of its resources,
// and the player's own base. Calls `count` for those of them that are about this lord and this city.
void countIn(uint32_t lordId, uint32_t cityId, auto count) {
    // The checks are independent, so a message may change none, some or all of the records. Their
    // types differ, so `count` must be a generic lambda that uses only fields which all three
    // have.
    if (G::s_worldCityInfo.ownerLord == lordId && G::s_worldCityInfo.cityId == cityId) count(G::s_worldCityInfo);
    if (G::s_worldCityEnter.lordId == lordId && G::s_worldCityEnter.cityId == cityId) count(G::s_worldCityEnter);
    if (WorldCityBaseInfo* own = WorldWar::base(cityId); own && lordId == WorldWar::ownLord()) count(*own);
}
void common_base_num_notify(const Packet_S2C_WorldCityCommonBaseNumNotify& message) {
    countIn(message.lordId, message.cityId, [&](auto& record) { record.baseCount = int32_t(message.baseCount); });
}
void world_city_army_num_notify(const Packet_S2C_WorldCityArmyNumNotify& message) {
    countIn(message.lordId, message.cityId, [&](auto& record) { record.armyCount = int32_t(message.armyCount); });
}
// The lord is a separate parameter, because one message calls it `ownerLord` and the other
// `lordId`.
void countAll(uint32_t lordId, const auto& place) {
    countIn(lordId, place.cityId, [&](auto& record) {
        record.baseCount = int32_t(place.baseCount);
        record.armyCount = int32_t(place.armyCount);
    });
}
void world_city_info(const Packet_S2C_WorldCityInfo& message) {
    countAll(message.ownerLord, message);
    // The city's row in the world list is a further copy, so it needs the new owner, defence and
    // battle state too. Only state 1 counts as a battle.
    if (WorldCityInfo* city = WorldWar::city(message.cityId)) {
        city->ownerLord = uint8_t(message.ownerLord);
        city->defence = uint16_t(message.defence);
        city->inBattle = message.state == 1;
    }
}
void world_city_enter(const Packet_S2C_WorldCityEnter& message) { countAll(message.lordId, message); }

void world_city_reward_index(const Packet_S2C_WorldCityRewardIndex& reward) {
    Packet_S2C_WorldCityRewardIndex* const members[] = {&G::s_worldCityLHReward, &G::s_worldCityTYReward,
                                                        &G::s_worldCitySLReward};
    // The kinds 0, 1 and 2 follow the order of `members`. As an unsigned number, a negative kind
    // would be very large, so one comparison rejects both ends of the range.
    if (uint32_t(reward.kind) < std::size(members)) *members[reward.kind] = reward;
}

void world_city_update_res(const Packet_S2C_WorldCityUpdateRes& message) {
    if (message.lordId != G::s_worldCityEnter.lordId) return;
    for (WorldCityResInfo& point : G::s_worldCityEnter.points)
        if (point.pointId == message.point.pointId) point = message.point;
}
// Restarts the guard time of one point and leaves the rest of its row. A message about another map
// than the one entered last has no effect.
void world_city_res_guard_time(const Packet_S2C_WorldCityResGuardTime& message) {
    auto& map = G::s_worldCityEnter;
    if (message.lordId != map.lordId || message.cityId != map.cityId) return;
    for (WorldCityResInfo& point : map.points)
        if (point.pointId == message.pointId) point.guard.start(message.guardSeconds);
}

void world_city_is_start(const Packet_S2C_WorldCityIsStart&) { send(Packet_C2S_WorldCityRewardRquest()); }

void world_city_reward_gain(const Packet_S2C_WorldCityRewardGain&) { send(Packet_C2S_WorldCityRewardRquest()); }

// Returns the name in yellow, or an empty text if the name is empty.
std::string inYellow(const std::string& name) {
    // Escape the name first, so that markup characters in it can't break the font tag around it.
    return name.empty() ? "" : "<font color='#FFFF00'>" + CCDataTools::escapeMarkup(name) + "</font>";
}
std::string nameOf(uint32_t lord) { return inYellow(CCDataTools::getWorldFightType(int(lord)).text("name")); }
void announce(const std::string& text) {
    constexpr uint8_t warChannel = 10;
    CCDataUitls::addSystemChatMsg(text, warChannel);
}
// Books the fall of a lord. The chat line is left out if the lord is the player's own. The news is
// stored at the end, unless earlier news about the player's own lord still waits there.
void world_city_master_lost(const Packet_S2C_WorldCityMasterLost& message) {
    const uint32_t own = G::s_worldCityPlayerInfo.lordId;
    // This looks at the news stored earlier, so it must be worked out before the new message
    // replaces it.
    const bool hasOwnFallen =
        own && G::s2c_msg[S_2_C_WORLD_CITY_MASTER_LOST] && G::s_worldCityMasterLost.lostLord == own;
    if (message.lostLord == own)
        G::s_worldCityBetrayalMaster.leftLord = 0;
    else
        announce(game_str("worldfight.label.text337", nameOf(message.lostLord), nameOf(message.winnerLord)));
    if (message.winnerLord == own) send(Packet_C2S_WorldCityRewardRquest());
    if (hasOwnFallen) return;  // keep the news about the player's own lord until the map has shown it
    G::s_worldCityMasterLost = message;
    G::s_isMasterLost = true;
}
// Without a winner, or without a name for the winner, there's no announcement. The rewards are
// requested in any case.
void world_city_over(const Packet_S2C_WorldCityOver& message) {
    G::s_worldCityBetrayalMaster.leftLord = 0;  // the player may serve this lord again in the next war
    const std::string winner = nameOf(message.winnerLord);
    if (message.winnerLord && !winner.empty()) announce(game_str("worldfight.label.text284", winner));
    send(Packet_C2S_WorldCityRewardRquest());
}

// Replace cities that are already known, because the list may arrive twice.
void world_city_list(const Packet_S2C_WorldCityList& message) {
    // The `else` belongs to the inner `if`: a known city is overwritten in its place, and a new
    // one goes to the end. Cities that the message doesn't name stay.
    for (const WorldCityInfo& city : message.cities)
        if (WorldCityInfo* known = WorldWar::city(city.cityId))
            *known = city;
        else
            G::s_worldCityList.cities.push_back(city);
}
void world_city_player_info(const Packet_S2C_WorldCityPlayerInfo& message) {
    // `warType` follows the player's lord. When the player leaves the lord,
    // world_city_betrayal_master sets both to 0.
    G::s_worldCityPrepare.warType = message.lordId;
    G::s_findInfoState[G::Findable::WorldWarPlots] = 1;
}
void world_city_update_battle_res(const Packet_S2C_WorldCityUpdateBattleRes& message) {
    G::s_worldCityPlayerInfo.food = message.food;
}
// Only the player's own betrayal changes the state; for others there's just the chat line. That
// line takes the lord from the message, because the player's own record has been reset by then.
void world_city_betrayal_master(const Packet_S2C_WorldCityBetrayalMaster& message) {
    if (isPlayer(message.name, message.serverId)) {
        G::s_worldCityBetrayalMaster = message;
        G::s_worldCityPrepare.warType = G::s_worldCityPlayerInfo.lordId = 0;
    }
    const std::string lord = nameOf(message.leftLord);
    const auto server = G::gameServerNames.find(message.serverId.str());
    // The server's name goes in front, as in [Server]Name. If the server is unknown, the name
    // stands alone.
    const std::string home = server == G::gameServerNames.end() ? "" : "[" + server->second + "]";
    if (!lord.empty()) announce(game_str("worldfight.label.text283", inYellow(home + message.name.str()), lord, lord));
}
// Keeps one message per sender for each lord. A newer message takes the place of the sender's
// earlier one. A sender is known by name and server together, because two servers may have the
// same name.
void world_city_leave_msg_info(const Packet_S2C_WorldCityLeaveMsgInfo& message) {
    auto& kept = G::s_worldCityLeaveMsg[int32_t(message.lordId)];
    for (const WorldCityMsgInfo& one : message.messages) {
        const auto earlier = std::ranges::find_if(kept, [&](const WorldCityMsgInfo& other) {
            return other.senderName == one.senderName && other.senderServer == one.senderServer;
        });
        (earlier == kept.end() ? kept.emplace_back() : *earlier) = one;
    }
    // Messages for other lords are stored too, but they don't set the flag, so a screen isn't told
    // that its list has arrived when it hasn't.
    if (message.lordId == WorldWar::ownLord()) G::s2c_msg[S_2_C_WORLD_CITY_LEAVE_MSG_INFO] = true;
}

// Bases
template <class Rows, class Fits>
bool eraseFirstOf(Rows& rows, Fits fits) {
    // Removes at most one row, the first that fits. The result tells if there was one, which
    // world_city_battle_scourge needs.
    const auto row = std::ranges::find_if(rows, fits);
    if (row == rows.end()) return false;
    rows.erase(row);
    return true;
}
bool isEntered(const auto& message) {
    return message.lordId == G::s_worldCityEnter.lordId && message.cityId == G::s_worldCityEnter.cityId;
}
void vacatePoint(uint32_t id) {
    eraseFirstOf(G::s_worldCityEnter.points, [&](const WorldCityResInfo& point) { return point.pointId == id; });
}
void world_city_common_base_create(const Packet_S2C_WorldCityCommonBaseCreate& message) {
    // Lord 0 means no lord, so such a message can't be about the player.
    if (!message.lordId || message.lordId != WorldWar::ownLord()) return;
    // If the player already looks at another city, the numbers of bases and armies are unknown.
    const Packet_S2C_WorldCityEnter map = isEntered(message) ? G::s_worldCityEnter : Packet_S2C_WorldCityEnter{};
    if (isEntered(message)) G::s_worldCityEnter.ownPointId = message.pointId;
    G::s_worldCityPlayerInfo.food = message.food;
    auto& bases = G::s_worldCityBaseInfo.bases;
    const WorldCityInfo* city = WorldWar::city(message.cityId);
    // The player has at most one base in a city. If it's already listed, or the list is full, only
    // the food and the map's own point have changed.
    if (bases.size() < WorldWar::MostBases && !WorldWar::base(message.cityId))
        bases.push_back({message.cityId, int32_t(map.baseCount), int32_t(map.armyCount), city ? city->defence : 0, 0,
                         message.pointId});
}
// A player moves from `fromPointId` to `pointId`. The list of the player's bases is corrected
// first, whichever map is open, and then the points of the map, if it shows this lord and city.
// For example, if another player takes point 4 of the own lord's map and the player's base stands
// there, the base goes to the camp in both records.
void world_city_occupy_base_notify(const Packet_S2C_WorldCityOccupyBaseNotify& message) {
    const bool isOwn = isPlayer(message.holderName, message.holderServer);
    const auto camp =
        uint32_t(CCDataTools::getXMLRootData(XML_NAME::WorldFightResource).child("Object", "type", 0).number("ident"));
    // If somebody else takes the point of the player's base, the base moves to the camp. The camp holds many bases, any
    // other point only one.
    if (WorldCityBaseInfo* base = WorldWar::base(message.cityId)) {
        if (isOwn)
            base->pointId = message.pointId;
        else if (base->pointId == message.pointId && message.lordId == WorldWar::ownLord())
            base->pointId = camp;
    }
    if (!isEntered(message) || !CCDataTools::getWorldMapCityResItem(int(message.fromPointId))) return;
    auto& map = G::s_worldCityEnter;
    // Remove the old holder's row before the new holder gets this id. Otherwise two rows would
    // have the same point, and a search could find the wrong one.
    vacatePoint(message.pointId);
    if (isOwn)
        map.ownPointId = message.pointId;
    else if (map.ownPointId == message.pointId)
        map.ownPointId = camp;
    // The list has no entries for players in the camp. So add one if the new holder has come from there.
    if (WorldCityResInfo* moved = WorldWar::findIn(map.points, &WorldCityResInfo::pointId, message.fromPointId))
        moved->pointId = uint16_t(message.pointId);
    else
        map.points.push_back(
            {uint16_t(message.pointId), message.guard, message.second, message.holderName, message.holderServer});
}
// Frees the point on the entered map, then finds out if the base was the player's. If so, what
// depends on the base goes with it: the harvest plot on that city, its scourge and its row in the
// list.
void world_city_drop_base_notify(const Packet_S2C_WorldCityDropBaseNotify& message) {
    if (isEntered(message)) vacatePoint(message.pointId);
    const auto isThere = [&](const auto& one) { return one.cityId == message.cityId; };
    const WorldCityBaseInfo* base = WorldWar::base(message.cityId);
    if (!base || base->pointId != message.pointId) return;
    // The camp holds many bases. There, compare the names to find out if this base was the player's.
    const bool isCamp = CCDataTools::getWorldMapCityResItem(int(message.pointId)).number("type", -1) == 0;
    // In the camp, a message without a name counts as the player's. Elsewhere the matching point
    // is enough, because it holds only one base.
    if (isCamp && !message.holderName.str().empty() && !isPlayer(message.holderName, message.holderServer)) return;
    if (isEntered(message)) G::s_worldCityEnter.ownPointId = 0;
    eraseFirstOf(G::s_worldCityPlotlist.plots, [&](const WorldCityPlotInfo& plot) {
        return plot.plotId == Plot::Harvest && plot.targetCityId == message.cityId;
    });
    eraseFirstOf(G::s_worldCityScourgeInfo.scourges, isThere);
    // `base` points into this list, so don't use it after this line.
    eraseFirstOf(G::s_worldCityBaseInfo.bases, isThere);
    // The scourge may have gone with the base, so its flag is set as well. For other players'
    // bases the function has already returned, and neither flag changes.
    G::s2c_msg[S_2_C_WORLD_CITY_SCOURGE_INFO] = G::s2c_msg[S_2_C_WORLD_CITY_DROP_BASE_NOTIFY] = true;
}

// Armies and battle reports
void world_city_army_move(const Packet_S2C_WorldCityArmyMove& message) {
    WorldCityArmyInfo* army = WorldWar::army(message.armyId);
    if (!army) return;
    army->state = message.state;
    army->cityId = message.cityId;
    army->targetCityId = message.targetCityId;
    army->march = message.march;
}
// Ends a march at once. An army in city 3 on its way to city 7 gets `cityId` 7 and `targetCityId`
// 0, becomes idle and loses its timer.
void world_city_dispatch_kill_cd(const Packet_S2C_WorldCityDispatchKillCD& message) {
    WorldCityArmyInfo* army = WorldWar::army(message.armyId);
    if (!army) return;
    // If the army has no destination any more, it has already arrived.
    if (army->targetCityId) army->cityId = std::exchange(army->targetCityId, 0);
    army->state = WorldCityArmyInfo::Idle;
    army->march = {};
}
// Adds a new army or reserve. The reply doesn't name its city, so take the city of the player's latest request.
void bookArmy(const auto& raised, bool asReserve) {
    // An army has the id of its general. So the same id finds the general, the army and the
    // reserve.
    const SGeneralInfo* general = ownGeneral(raised.generalId);
    if (!general) return;
    // Store the food before the check for duplicates. It's a total and not a difference, so
    // storing it again does no harm.
    G::s_worldCityPlayerInfo.food = raised.food;
    if (WorldWar::army(raised.generalId) || WorldWar::reserve(raised.generalId)) return;
    const SGeneralInfo& one = *general;
    const auto fill = [&](auto& record) {
        record.armyName = CCDataTools::getGeneralInfo(int(one.generalId)).text("name");
        record.armyId = one.generalId;
        record.cityId = G::s_armiesRaisedAt;
        record.attributes = WorldWar::attributesOf(one, !asReserve);
        record.injury = uint32_t(one.warWound);
        record.winLevel = raised.winLevel;
        record.statusLevel1 = raised.statusLevel1;
        record.statusLevel2 = raised.statusLevel2;
    };
    auto& armies = G::s_worldCityArmyInfo.armies;
    auto& reserves = G::s_worldCityReserveArmyInfo.armies;
    // If the player has fewer armies than bases, a reserve becomes an army at once.
    if (armies.size() < (asReserve ? G::s_worldCityBaseInfo.bases.size() : WorldWar::MostArmies)) {
        // With three bases and two armies, a new reserve lands here; with three armies it goes to
        // the reserves. A new army is compared only with the highest number of armies, and isn't
        // stored if there's no room.
        fill(armies.emplace_back());
        armies.back().unknown5 = one.reincarnationCount;
        WorldWar::countArmies();
    } else if (asReserve && reserves.size() < WorldWar::MostReserves) {
        fill(reserves.emplace_back());
        reserves.back().unknown4 = one.reincarnationCount;
    }
}
void world_city_army_create(const Packet_S2C_WorldCityArmyCreate& message) { bookArmy(message, false); }
void world_city_reserve_army_create(const Packet_S2C_WorldCityReserveArmyCreate& message) { bookArmy(message, true); }
// Serves armies and reserves, because both have these three levels. The bought count is added to
// the present level. A null pointer stands for an unknown army and is ignored.
void raiseStatus(auto* army, const Packet_S2C_WorldCityBuyReserveArmyStatus& bought) {
    if (!army) return;
    if (bought.kind == WinLevel) army->winLevel += bought.count;
    if (bought.kind == FirstBoost) army->statusLevel1 += bought.count;
    if (bought.kind == SecondBoost) army->statusLevel2 += bought.count;
}
void world_city_buy_army_status(const Packet_S2C_WorldCityBuyArmyStatus& message) {
    if (message.result == 0) raiseStatus(WorldWar::army(message.bought.armyId), message.bought);
}
void world_city_buy_reserve_army_status(const Packet_S2C_WorldCityBuyReserveArmyStatus& message) {
    raiseStatus(WorldWar::reserve(message.armyId), message);
}
// The wound is recorded in the army and in its general. Clear both: bookArmy copies the general's
// wound into a new army, so an old value would come back.
void world_city_cure_general(const Packet_S2C_WorldCityCureGeneral& message) {
    if (WorldCityArmyInfo* army = WorldWar::army(message.armyId)) army->injury = 0;
    if (const auto general = G::generalMap.find(message.armyId); general != G::generalMap.end())
        general->second.warWound = 0;
}
void world_city_battle_num_sync(const Packet_S2C_WorldCityBattleNumSync& message) {
    if (WorldCityArmyInfo* army = WorldWar::army(message.armyId)) army->setFightsLeft(message.fights);
}
void removeReserve(uint32_t id) {
    eraseFirstOf(G::s_worldCityReserveArmyInfo.armies, [&](const auto& one) { return one.armyId == id; });
}
void world_city_army_dismiss(const Packet_S2C_WorldCityArmyDismiss& message) {
    auto& armies = G::s_worldCityArmyInfo.armies;
    // Remove the dismissed army first, so that its place is free when the limit is checked for the
    // promoted reserve. The message names the general and not the id.
    eraseFirstOf(armies, [&](const WorldCityArmyInfo& army) { return army.armyName == message.generalName; });
    const auto general = std::ranges::find_if(
        G::generalList, [&](const SGeneralInfo* one) { return one->name.str() == message.generalName.str(); });
    // An injury of -1 means that there's no new value, so the general's old wound stays.
    if (general != G::generalList.end() && message.injury != -1) (*general)->warWound = int16_t(message.injury);
    if (message.promotes) {
        const WorldCityReserveArmyInfo& next = message.reserve;
        const WorldCityReserveArmyInfo* kept = WorldWar::reserve(next.armyId);
        // Copy the destination before removeReserve changes the list that `kept` points into. The
        // new army takes this destination over.
        const uint32_t target = kept ? kept->targetCityId : 0;
        removeReserve(next.armyId);
        if (armies.size() < WorldWar::MostArmies && !WorldWar::army(next.armyId))
            armies.push_back({next.armyName,
                              next.armyId,
                              next.cityId,
                              target,
                              next.unknown4,
                              next.attributes,
                              next.injury,
                              WorldCityArmyInfo::Idle,
                              {},
                              next.winLevel,
                              0,
                              next.statusLevel1,
                              next.statusLevel2});
    }
    G::s_worldCityArmyDismiss = message;
    // Count only now, when both the removal and the promotion are done.
    WorldWar::countArmies();
}
void world_city_reserve_army_edit(const Packet_S2C_WorldCityReserveArmyEdit& message) {
    WorldCityReserveArmyInfo* army = WorldWar::reserve(message.armyId);
    if (!army) return;
    army->cityId = message.cityId;
    army->targetCityId = message.targetCityId;
}
void world_city_reserve_army_dismiss(const Packet_S2C_WorldCityReserveArmyDismiss& message) {
    removeReserve(message.armyId);
    G::s_worldCityPlayerInfo.food = message.food;
}
// Stores each report only once. It may arrive alone and again in a list.
void keepReport(const WorldCityBattleReport& report) {
    auto& kept = G::s_worldCityBattleReports;
    // Time and text together identify a report. The old copy goes and the new one is added, so a
    // repeated report moves to the end.
    std::erase_if(kept, [&](const WorldCityBattleReport& one) {
        return one.reportTime == report.reportTime && one.reportText == report.reportText;
    });
    kept.push_back(report);
}
void world_city_battle_report(const WorldCityBattleReport& report) {
    keepReport(report);
    G::s_isHasBattle = true;
}
void world_city_battle_report_list(const Packet_S2C_WorldCityBattleReportList& message) {
    for (const WorldCityBattleReport& report : message.reports) keepReport(report);
    // A list may come in several messages. The flag waits for the one with -1, so that a screen
    // finds all the reports.
    if (message.lastMark == -1) G::s2c_msg[S_2_C_WORLD_CITY_BATTLE_REPORT_LIST] = true;
}

// Battles

std::map<uint32_t, uint32_t> announcedBattles;  // start times by city id

// A city without a value in the config has a full defence of 500.
int64_t fullDefence(const WorldCityInfo& city) {
    return CCDataTools::getWorldMapCityItem(city.cityId).number("defend", 500);
}
// Plots are special actions of the war. `Repair` adds this many points to a city's defence, and `Fire` removes as many.
// The result is kept within limits.
constexpr int DefenceByPlot = 5;
// This limits only the upper end: with a full defence of 500, 520 becomes 500. Code that subtracts
// needs its own lower limit, as `Fire` has.
void setDefence(WorldCityInfo& city, int64_t defence) { city.defence = uint16_t(std::min(defence, fullDefence(city))); }
// Armies in the city with another state than `from` aren't touched. A battle's start changes idle
// to fighting, and its end changes it back.
void changeArmiesAt(uint32_t cityId, uint32_t from, uint32_t to) {
    for (WorldCityArmyInfo& army : G::s_worldCityArmyInfo.armies)
        if (army.cityId == cityId && army.state == from) army.state = to;
}
void world_city_battle_apply(const Packet_S2C_WorldCityBattleApply& message) {
    auto& player = G::s_worldCityPlayerInfo;
    // The counter is read before it's raised, so the first paid application brings 200
    // contribution, the second 300 and the third 400.
    if (message.paid == 1)
        player.contribution += 200 + 100 * player.paidApplications++;
    else
        ++player.freeApplications;
    // Creates the city's record if there's none. The next full list from the server replaces the
    // whole record, so this entry isn't doubled.
    G::s_worldCityBattleApplyInfo[message.cityId].applications.push_back({message.lordId, message.startTime});
}
void world_city_battle_apply_info(const Packet_S2C_WorldCityBattleApplyInfo& message) {
    G::s_worldCityBattleApplyInfo[message.cityId] = message;
    WorldCityInfo* city = WorldWar::city(message.cityId);
    // A battle is on if a lord other than the owner has an application that is younger than
    // `WorldCityBattleSeconds`. The owner's own applications don't count.
    if (city)
        city->inBattle = std::ranges::any_of(message.applications, [&](const WorldCityBattleApplyInfo& one) {
            return one.lordId != city->ownerLord && CCDataUitls::serverTime() - one.startTime < WorldCityBattleSeconds;
        });
    // Takes the start time out of the map, so the news comes only once for a start. Replies to
    // other requests, such as the one at a battle's end, find no time and stop here.
    const auto announced = announcedBattles.extract(message.cityId);
    if (!announced) return;
    // Skips applications whose time had run out before the announced start. The news is written
    // only if the first of the others belongs to the player's own lord.
    const auto first = std::ranges::find_if(message.applications, [&](const WorldCityBattleApplyInfo& one) {
        return int64_t(announced.mapped()) - one.startTime < WorldCityBattleSeconds;
    });
    if (city && first != message.applications.end() && first->lordId == WorldWar::ownLord())
        announce(game_str("worldfight.label.text280", nameOf(first->lordId), nameOf(city->ownerLord)));
}
// Marks the city for any lord, but writes to the chat only for the player's own. The first line
// tells the time of the battle, and the second has a link to the city.
void world_city_battle_apply_notify(const Packet_S2C_WorldCityBattleApplyNotify& message) {
    if (WorldCityInfo* city = WorldWar::city(message.cityId)) city->inBattle = 1;
    if (message.lordId != WorldWar::ownLord()) return;
    const tm start = CCDataUitls::localDate(message.startTime),
             end = CCDataUitls::localDate(message.startTime + WorldCityBattleSeconds);
    const auto clock = [](const tm& time) { return to_str(time.tm_hour) + ":" + to_str(time.tm_min); };
    std::string text = game_str("worldfight.label.text281");
    const std::string span = "————{3}";
    // If the battle starts in the hour from 22, the end isn't shown. Cut it out before fillText
    // puts the times in. For an earlier start, an end from 22 on is shown as 22:0.
    if (const size_t at = text.find(span); start.tm_hour == 22 && at != text.npos) text.replace(at, span.size(), " ");
    const std::string city = inYellow(CCDataTools::getWorldMapCityItem(int(message.cityId)).text("name"));
    announce(fillText(text, {nameOf(message.lordId), city, clock(start), end.tm_hour >= 22 ? "22:0" : clock(end)}));

    std::string link = game_str("worldfight.label.text282");
    const auto put = [&](const std::string& mark, const std::string& markup) {
        if (const size_t at = link.find(mark); at != link.npos) link.replace(at, mark.size(), markup);
    };
    put("{-1}",
        "<font color='#FFFF00'><a href='event:" + to_str(LinkTo::WarCity) + "," + to_str(message.cityId) + "'>");
    put("{-2}", "</a></font>");
    announce(link);
}
void world_city_battle_start(const Packet_S2C_WorldCityBattleStart& message) {
    // Resets the counts of `Fire` and `Repair` in all known cities, also in those that the message
    // doesn't name.
    for (WorldCityInfo& city : G::s_worldCityList.cities) city.plot5Count = city.plot2Count = 0;
    for (const WorldCityDefense& one : message.cities) {
        // Remember the start and ask for the applications. The message doesn't tell who attacks,
        // so the news must wait for world_city_battle_apply_info.
        if (one.state == 1 && message.begins == 1) {
            announcedBattles[one.cityId] = message.startTime;
            send(Packet_C2S_WorldCityBattleApplyInfo{one.cityId});
        }
        if (WorldCityInfo* city = WorldWar::city(one.cityId)) {
            // `added` is a difference: 490 with 20 added would be 510, and a full defence of 500
            // limits it to 500.
            setDefence(*city, city->defence + one.added);
            city->inBattle = uint8_t(one.state);
        }
        if (one.state == 1) changeArmiesAt(one.cityId, WorldCityArmyInfo::Idle, WorldCityArmyInfo::Fighting);
    }
}
// Each side arrives in its own message. The flag is set with side 1, so a screen finds both sides
// only if side 0 comes first.
void world_city_battle_player(const Packet_S2C_WorldCityBattlePlayer& message) {
    if (message.side <= 1) message.s_bySide[message.side] = message;
    if (message.side == 1) G::s2c_msg[S_2_C_WORLD_CITY_BATTLE_PLAYER] = true;
}
void world_city_battle_step_sync(const Packet_S2C_WorldCityBattleStepSync& message) {
    G::s_worldBattlePlayerStep = message.step;
}
// The defence stops at 0: 30 less 50 gives 0, where the unsigned field alone would wrap round to a
// large number.
void world_city_battle_attack_wall(const Packet_S2C_WorldCityBattleAttackWall& message) {
    // `s_cityInfo` is a copy of the city's record. So change both.
    for (WorldCityInfo* city : {&G::s_cityInfo, WorldWar::city(G::s_cityInfo.cityId)})
        if (city && city->cityId) city->defence = uint16_t(std::max(0, city->defence - message.damage));
    G::s_worldCityBattleAttackWall = message;
}
// Ends a battle: the city gets its new defence, its fighting armies become idle, and its
// battlefield leaves the list. `inBattle` isn't changed here. The reply to the request lets
// world_city_battle_apply_info work it out.
void world_city_battle_over(const Packet_S2C_WorldCityBattleOver& message) {
    G::s_worldCityBattleOver = message;
    if (WorldCityInfo* city = WorldWar::city(message.cityId)) {
        send(Packet_C2S_WorldCityBattleApplyInfo{message.cityId});
        setDefence(*city, message.defence);
        if (G::s_cityInfo.cityId == city->cityId) G::s_cityInfo = *city;
    }
    changeArmiesAt(message.cityId, WorldCityArmyInfo::Fighting, WorldCityArmyInfo::Idle);
    eraseFirstOf(G::s_worldCityFightBattleFieldInfo.fields,
                 [&](const WorldCityBattleFieldInfo& field) { return field.cityId == message.cityId; });
}
void world_city_change_master(const Packet_S2C_WorldCityChangeMaster& message) {
    if (WorldCityInfo* city = WorldWar::city(message.cityId)) {
        // Set the owner before the call below, because world_city_battle_over may copy this row
        // into `s_cityInfo`.
        city->ownerLord = uint8_t(message.lordId);
        city->inBattle = uint8_t(message.inBattle);
    }
    world_city_battle_over({Packet_S2C_WorldCityBattleOver::AttackersWon, message.cityId, message.defence});
    // The call above bypasses the table, so set the flag of the battle's end by hand.
    G::s2c_msg[S_2_C_WORLD_CITY_BATTLE_OVER] = true;
}

// Plots (special actions of the war) and scourges (hordes at the player's bases)
void prolong(uint32_t& endTime, const CCXMLData& plot) {
    if (plot)
        endTime = uint32_t(std::max<int64_t>(endTime, CCDataUitls::serverTime()) +
                           int64_t(plot.decimal("plotDuration") * 3600));
}
// Books a plot that the player has used. If the config doesn't know it, the list and the
// contribution stay, but the use still counts.
void bookPlot(const Packet_S2C_WorldCityUsePlot& use) {
    auto& player = G::s_worldCityPlayerInfo;
    if (const CCXMLData plot = CCDataTools::getWorldMapPlotById(int(use.plotId))) {
        auto& plots = G::s_worldCityPlotlist.plots;
        const auto running = std::ranges::find_if(plots, [&](const WorldCityPlotInfo& one) {
            return one.plotId == use.plotId && one.targetCityId == use.targetCityId;
        });
        // A new row begins with end time 0, so its duration counts from now. The same plot on the
        // same city is extended and gets no second row.
        prolong(
            (running == plots.end() ? plots.emplace_back(WorldCityPlotInfo{use.plotId, 0, use.targetCityId}) : *running)
                .endTime,
            plot);
        // The fee depends on the uses before this one, because `plotUses` is raised further down.
        // With a gain of 10, a fee of 2 and a factor of 2, the contribution rises by (10 + 3 * 2)
        // * 2 = 32.
        if (const int gain = plot.number("gainContribution"); gain >= 1)
            player.contribution +=
                (gain + 3 * int32_t(WorldWar::feeAfter(player.plotUses))) * G::s_worldCityAssizesCritical.factor;
    }
    for (const int weaker : WorldWar::gradesOf(int(use.plotId)).weaker)
        if (weaker) G::deletePlotById(weaker);
    ++player.plotUses;
    if (use.plotId == Plot::Heal || use.plotId == Plot::Rally) send(Packet_C2S_WorldCityArmyInfo{});
    if (use.plotId == Plot::Heal)
        for (SGeneralInfo* general : G::generalList) general->warWound = 0;
    // Shortens the timers that still run. The armies' cities and states stay until another message
    // changes them.
    if (use.plotId == Plot::ForcedMarch)
        for (WorldCityArmyInfo& army : G::s_worldCityArmyInfo.armies)
            if (army.march.left() > 0) army.march.value = 1;
}
void world_city_use_plot(const Packet_S2C_WorldCityUsePlot& message) {
    // Only result 0 is a success. A refusal is stored too, but it isn't booked.
    if (message.result == 0) bookPlot(message);
    G::s_worldCityUsePlot = message;
}
void world_city_use_plot_sync(const Packet_S2C_WorldCityUsePlotSync& message) {
    WorldCityInfo* city = WorldWar::city(message.cityId);
    if (!city) return;
    const CCXMLData plot = CCDataTools::getWorldMapPlotById(int(message.plotId));
    switch (message.plotId) {
        case Plot::Repair: ++city->plot2Count; return setDefence(*city, city->defence + DefenceByPlot);
        case Plot::Fire:
            ++city->plot5Count;
            // `Fire` stops at a fifth of the full defence: with 500, a city at 103 falls to 100
            // and not to 98.
            return setDefence(*city, std::max<int64_t>(city->defence - DefenceByPlot, fullDefence(*city) / 5));
        // These three plots last for a time. Each has its own end time in the city's row, and
        // using one again extends it.
        case Plot::Blockade: return prolong(city->plot8EndTime, plot);
        case Plot::Truce: return prolong(city->plot9EndTime, plot);
        case Plot::Unrest: return prolong(city->plot10EndTime, plot);
    }
}
void world_city_scourge_info(const Packet_S2C_WorldCityScourgeInfo&) {
    // Works on the stored list and not on the parameter, because the marks must be cleared there.
    for (WorldCityScourgeInfo& scourge : G::s_worldCityScourgeInfo.scourges) {
        const CCXMLData city = CCDataTools::getWorldMapCityItem(int(scourge.cityId));
        const CCXMLData troop = CCDataTools::getScourgeEventInfoById(int(scourge.eventId)).child("Troop");
        if (scourge.isNew && city && troop)
            announce(game_str("worldfight.label.text390", city.text("name"), troop.text("name")));
        // Clear the mark even if the config lacks the city or the troop and nothing was announced.
        scourge.isNew = 0;
    }
}

void world_city_battle_scourge(const Packet_S2C_WorldCityBattleScourge& message) {
    const bool isBeaten = eraseFirstOf(G::s_worldCityScourgeInfo.scourges, [&](const WorldCityScourgeInfo& scourge) {
        return scourge.cityId == message.cityId;
    });
    // Lower the count only if a scourge has left the list. A repeated message for the same city
    // then costs nothing more.
    if (isBeaten && message.withGold) G::s_worldCityBattleOrderBuy.orderCount -= WorldWar::ScourgeOrders;
}

// Where a row has both a global and a function, the message must be stored before the function
// runs: world_city_scourge_info reads only the stored list. Some functions in `unmarked` rows set
// the flag themselves, when their own condition is met.
const Handlers NAMELESS{
    unmarked(take<common_base_num_notify>(S_2_C_WORLD_CITY_COMMON_BASE_NUM_NOTIFY)),
    unmarked(keep<&G::s_worldCityPrepare>(S_2_C_WORLD_CITY_PREPARE)),
    unmarked(take<world_city_res_guard_time>(S_2_C_WORLD_CITY_RES_GUARD_TIME)),
    unmarked(take<world_city_reward_index>(S_2_C_WORLD_CITY_REWARD_INDEX)),
    take<world_city_master_lost>(S_2_C_WORLD_CITY_MASTER_LOST),
    keep<&G::s_worldCityOver, world_city_over>(S_2_C_WORLD_CITY_OVER),
    keep<&G::s_worldCityRewardGain, world_city_reward_gain>(S_2_C_WORLD_CITY_REWARD_GAIN),
    unmarked(keep<&G::s_worldCityIsStart, world_city_is_start>(S_2_C_WORLD_CITY_IS_START)),
    keep<&G::s_worldCityPlotlist>(S_2_C_WORLD_CITY_PLOT_LIST),
    unmarked(take<world_city_update_res>(S_2_C_WORLD_CITY_UPDATE_RES)),
    keep<&G::s_worldCityAliveMater>(S_2_C_WORLD_CITY_ALIVE_MASTER),
    keep<&G::s_worldCityMasterChoose>(S_2_C_WORLD_CITY_MASTER_CHOOSE),
    keep<&G::s_worldCityUpdateMasterPower>(S_2_C_WORLD_CITY_UPDATE_MASTER_POWER),
    keep<&G::s_worldCityCountDown>(S_2_C_WORLD_CITY_COUNT_DOWN),
    keep<&G::s_worldCityInfo, world_city_info>(S_2_C_WORLD_CITY_INFO),
    keep<&G::s_worldCityEnter, world_city_enter>(S_2_C_WORLD_CITY_ENTER),
    keep<&G::s_worldCityMsg>(S_2_C_WORLD_CITY_MSG),
    keep<&G::s_worldCityBaseInfo>(S_2_C_WORLD_CITY_BASE_INFO),
    keep<&G::s_worldCityArmyInfo>(S_2_C_WORLD_CITY_ARMY_INFO),
    keep<&G::s_worldCityArmyCreate, world_city_army_create>(S_2_C_WORLD_CITY_ARMY_CREATE),
    keep<&G::s_worldCityReserveArmyInfo>(S_2_C_WORLD_CITY_RESERVE_ARMY_LIST),
    keep<&G::s_worldCityReserveArmyCreate, world_city_reserve_army_create>(S_2_C_WORLD_CITY_RESERVE_ARMY_CREATE),
    keep<&G::s_worldCityFightBattleFieldInfo>(S_2_C_WORLD_CITY_BATTLE_FIELD_INFO),
    keep<&G::s_worldCityBattlePlayerAlternate>(S_2_C_WORLD_CITY_BATTLE_PLAYER_ALTERNATE),
    keep<&G::s_worldCityBattleResult>(S_2_C_WORLD_CITY_BATTLE_RESULT),
    keep<&G::s_worldCityBattleStartCurTime>(S_2_C_WORLD_CITY_BATTLE_START_CUR_TIME),
    keep<&G::s_worldCityBattleOrderBuy>(S_2_C_WORLD_CITY_BATTLE_ORDER_BUY),
    keep<&G::s_worldCityErrInfo>(S_2_C_WORLD_CITY_ERRINFO),
    keep<&G::s_worldCityAssizesCritical>(S_2_C_WORLD_CITY_ASSIZES_CRITICAL),
    keep<&G::s_worldCityBattleScourge, world_city_battle_scourge>(S_2_C_WORLD_CITY_BATTLE_SCOURGE),
    keep<&G::s_zozuDariRankList>(S_2_C_WORLD_CITY_RANK_LIST),
    mark(S_2_C_WORLD_CITY_BATTLE_CELL_SAVE),
    mark(S_2_C_WORLD_CITY_SETTING_INFO),
    take<world_city_list>(S_2_C_WORLD_CITY_LIST),
    keep<&G::s_worldCityPlayerInfo, world_city_player_info>(S_2_C_WORLD_CITY_PLAYER_INFO),
    take<world_city_update_battle_res>(S_2_C_WORLD_CITY_UPDATE_BATTLE_RES),
    unmarked(take<world_city_betrayal_master>(S_2_C_WORLD_CITY_BETRAYAL_MASTER)),
    unmarked(take<world_city_leave_msg_info>(S_2_C_WORLD_CITY_LEAVE_MSG_INFO)),
    take<world_city_common_base_create>(S_2_C_WORLD_CITY_COMMON_BASE_CREATE),
    unmarked(take<world_city_occupy_base_notify>(S_2_C_WORLD_CITY_OCCUPY_BASE_NOTIFY)),
    unmarked(take<world_city_drop_base_notify>(S_2_C_WORLD_CITY_DROP_BASE_NOTIFY)),
    take<world_city_army_num_notify>(S_2_C_WORLD_CITY_ARMY_NUM_NOTIFY),
    take<world_city_army_move>(S_2_C_WORLD_CITY_ARMY_MOVE),
    keep<&G::s_worldCityDispatchKillCD, world_city_dispatch_kill_cd>(S_2_C_WORLD_CITY_DISPATCH_KILL_CD),
    take<world_city_buy_army_status>(S_2_C_WORLD_CITY_BUY_ARMY_STATUS),
    take<world_city_buy_reserve_army_status>(S_2_C_WORLD_CITY_BUY_RESERVE_ARMY_STATUS),
    take<world_city_cure_general>(S_2_C_WORLD_CITY_CURE_GENERAL),
    take<world_city_battle_num_sync>(S_2_C_WORLD_CITY_BATTLE_NUM_SYNC),
    take<world_city_army_dismiss>(S_2_C_WORLD_CITY_ARMY_DISMISS),
    take<world_city_reserve_army_edit>(S_2_C_WORLD_CITY_RESERVE_ARMY_EDIT),
    take<world_city_reserve_army_dismiss>(S_2_C_WORLD_CITY_RESERVE_ARMY_DISMISS),
    take<world_city_battle_report>(S_2_C_WORLD_CITY_BATTLE_REPORT),
    unmarked(take<world_city_battle_report_list>(S_2_C_WORLD_CITY_BATTLE_REPORT_LIST)),
    keep<&G::s_worldBattleApplyRes, world_city_battle_apply>(S_2_C_WORLD_CITY_BATTLE_APPLY),
    take<world_city_battle_apply_info>(S_2_C_WORLD_CITY_BATTLE_APPLY_INFO),
    unmarked(take<world_city_battle_apply_notify>(S_2_C_WORLD_CITY_BATTLE_APPLY_NOTIFY)),
    take<world_city_battle_start>(S_2_C_WORLD_CITY_BATTLE_START),
    unmarked(take<world_city_battle_player>(S_2_C_WORLD_CITY_BATTLE_PLAYER)),
    take<world_city_battle_step_sync>(S_2_C_WORLD_CITY_BATTLE_STEP_SYNC),
    take<world_city_battle_attack_wall>(S_2_C_WORLD_CITY_BATTLE_ATTACK_WALL),
    take<world_city_battle_over>(S_2_C_WORLD_CITY_BATTLE_OVER),
    take<world_city_change_master>(S_2_C_WORLD_CITY_CHANGE_MASTER),
    take<world_city_use_plot>(S_2_C_WORLD_CITY_USE_PLOT),
    unmarked(take<world_city_use_plot_sync>(S_2_C_WORLD_CITY_USE_PLOT_SYNC)),
    keep<&G::s_worldCityScourgeInfo, world_city_scourge_info>(S_2_C_WORLD_CITY_SCOURGE_INFO),
};
const Until NAMELESS(EachLogin, G::s_worldCityPlayerInfo, G::s_worldCityPrepare, G::s_worldCityLHReward,
                     G::s_worldCityTYReward, G::s_worldCitySLReward, G::s_worldCityBetrayalMaster);
// These stay if the same role logs in again. So functions that add to them must cope with entries
// from before, as world_city_list and keepReport do.
const Until NAMELESS(AnotherRole, G::s_worldCityBattleReports, G::s_isHasBattle, G::s_isMasterLost, G::s_worldCityList,
                     G::s_worldCityLeaveMsg, G::s_worldCityBattleApplyInfo, announcedBattles);

}  // namespace
