/*
 * Runs the room from its opening until the battle starts or the player leaves. The constructor
 * looks up the battle of the city and requests the pictures, and resCheck builds the room once
 * they are there. After that the scene waits for S_2_C_BATTLE_RES, and waitBattle puts the group
 * battle in its place. The room shares the team lists in G with its two team layers, which read
 * them again and again.
 */
#include "features/campaign_battles/multi_battle_room/CCPVPBattleSence.h"

#include "app/DebugLog.h"
#include "config/CCGameEntityManager.h"
#include "config/lookups/worldMap.h"
#include "features/campaign_battles/group_viewer/CCGroupBattleSence.h"
#include "features/campaign_battles/multi_battle_room/CCPVPBattleTeamLayer.h"
#include "features/campaign_battles/multi_battle_room/CCPVPBattleUILayer.h"
#include "features/chat/CCPublicChatLayer.h"
#include "login/road/CCSocketErrorLayer.h"
#include "state/event_states.h"
#include "state/multi_battle_room.h"
#include "web/CCResourceDownload.h"

static const Opens<CCPVPBattleSence> NAMELESS{[] {
    // Opens the room of the first listed city. With an empty list the city is 0 and the
    // constructor finds no battle.
    CCDirector::shared().pushScene(
        make<CCPVPBattleSence>(G::mutiBattleMsgs.empty() ? 0 : G::mutiBattleMsgs[0].worldId));
}};

static constexpr const char *RoomBack = "Image/WarBg/tzdu.plist", *RoomTeams = "Image/GroupBattle/GroupBattle.plist";

CCPVPBattleSence::CCPVPBattleSence(uint32_t cityId) : m_cityId(cityId) {
    // The loop doesn't stop at the first match, so the last entry of this city that has a battle
    // counts. Only the first battle of an entry is used.
    for (const auto& city : G::mutiBattleMsgs)
        if (city.worldId == cityId && !city.battles.empty()) m_battle = city.battles[0];
    addChild(make<CCSocketErrorLayer>());
    CCResourceDownload::need({RoomBack, RoomTeams}, {this, &CCPVPBattleSence::resCheck}, this);
}

void CCPVPBattleSence::resCheck(bool areThere) {
    if (!areThere) return leave();
    for (const char* sheet : {RoomBack, RoomTeams, "Image/Anim/TZGW.plist"}) m_sheets.emplace_back(sheet);
    auto* backdrop = add(this, make<CCLayer>());
    scaleToScreen(backdrop);
    addSpriteFrame(backdrop, "tzdu.png", {400, 240});
    Sound::stopMusic(true);
    Sound::playMusic(G::game_resource_root_path + "Sound/zhandou.mp3");

    std::array<std::string, 2> titles;
    if (m_battle) titles = {m_battle->attacker.str(), m_battle->defender.str()};
    // A defender id of 0 means that nobody owns the city, so its name serves as the title. The
    // garrison is added before the team layers are made, because their constructors already read
    // the list.
    if (m_battle && m_battle->defenderId == 0) {
        titles[1] = CCDataTools::getWorldName(int(m_cityId));
        addGarrison();
    }
    // The scene owns both layers as its children. The UI layer gets pointers to them so that it
    // can flash the player's team.
    const std::array sides{make<CCPVPBattleTeamLayer>(false), make<CCPVPBattleTeamLayer>(true)};
    for (CCNode* side : sides) addChild(side);
    addChild(make<CCPVPBattleUILayer>(titles, sides));
    addChild(make<CCPublicChatLayer>(false, false), 48, 30);
    await({S_2_C_BATTLE_RES}, &CCPVPBattleSence::waitBattle, Quietly);
}

// Adds the defenders of a city without an owner. They are copies of an army from a campaign.
void CCPVPBattleSence::addGarrison() const {
    const CCXMLData city = CCDataTools::getWorldItem(int(m_cityId));
    const GameCampaginMapInfo map = CCGameEntityManager::getCampaignMap(city.number("premiseCampaignId"));
    const std::vector<int> troops =
        CCDataTools::splitNumbers(map.object(city.number("premiseObjectId")).text("troops"), ',');
    // The whole army is repeated for each copy. The troops "11,12" with an npcCount of 2 give the
    // order 11, 12, 11, 12, and ids that the map doesn't know are skipped.
    for (int copy = 0; copy < city.number("npcCount"); ++copy)
        for (const int id : troops) {
            if (!map.troop(id)) continue;
            G::defenseTeams.push_back({map.troop(id).text("name")});
            debugLog("npc name = %s", map.troop(id).text("name").c_str());
        }
}

void CCPVPBattleSence::leave() {
    // Reading the id also sets it to 0, so the exit request goes out once for each battle, and not
    // at all without one.
    if (const uint32_t battleId = std::exchange(G::mutiBattleInfo.battleId, 0))
        Protocol::send(Protocol::Packet_C2S_RequestMutiBattleExit{battleId});
    CCDirector::shared().popScene();
}
void CCPVPBattleSence::waitBattle() {
    // The room is replaced, not covered, so leaving the battle later doesn't lead back into it.
    m_attackSound.play();
    CCDirector::shared().replaceScene(make<CCGroupBattleSence>(true), CCGroupBattleSence::Fade);
}
