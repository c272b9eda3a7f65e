#include "features/cross_server/CSBattleEnterScene.h"

#include "engine/Files.h"
#include "features/cross_server/CSBattleFightLayer.h"
#include "features/cross_server/CSBattleInfoAndMenuLayer.h"
#include "login/road/CCSocketErrorLayer.h"
#include "state/chat.h"
#include "state/cross_server.h"
#include "ui/CCNoticeLayer.h"
#include "ui/Dialog.h"

using namespace Protocol;

static const Opens<CSBattleEnterScene> NAMELESS{[] {
    addToScene(make<Dialog>())
        ->request(Packet_C2S_CrossServerBattleAttend(), {S_2_C_CROSS_SERVER_BATTLE_ATTEND_RESPONSE},
                  [] { CSBattleEnterScene::enter(); });
}};

CSBattleEnterScene::CSBattleEnterScene(int mapNo) {
    auto* map = add(this, make<CSBattleFightLayer>(mapNo));
    map->setInfoLayer(add(this, make<CSBattleInfoAndMenuLayer>(map)));
    addChild(make<CCSocketErrorLayer>());
}

void CSBattleEnterScene::enter() {
    const auto& place = G::s_csAttendResponse;
    if (place.mapId < 1 || place.mapId > CSBattle::Maps || !CSBattle::Grid.has({place.x, place.y}))
        return refuse("cs.battle.text18");
    auto& position = G::s_csUpdatePlayerResponse;
    // Use the position in the answer, unless a newer one has arrived since then.
    if (!G::s2c_msg[S_2_C_CROSS_SERVER_BATTLE_UPDATE_PLAYER_RESPONSE])
        position = {place.mapId, place.x, place.y, 0, place.mapId, place.x, place.y, 1};
    // Drop earlier messages. Otherwise the map could report them as news.
    for (uint32_t id = S_2_C_CROSS_SERVER_BATTLE_UPDATE_PLAYER_RESPONSE;
         id <= S_2_C_CROSS_SERVER_BATTLE_TAKE_TASK_REWARD_RESPONSE; ++id)
        G::s2c_msg[id] = false;
    G::s_csIsCityChangeMaster = G::s_csChatTip = 0;
    // `leave` also resets the first three variables, but it doesn't run if the connection is lost.
    G::s_isStartCSBattleHangUp = false;
    G::s_csIsSelfAttackCityCamp = 0;
    G::s_csCurInfoTaskAniCountryId = 0;
    G::s_isFirstLoadTask = true;

    // Load the sheets that all maps share. If `s_isLeave` is still set, they are still loaded from the previous battle.
    if (!std::exchange(G::s_isLeave, false))
        for (const char* sheets : {"Image/CityBattle/GZ{001-009}.plist", "Image/CityBattle/citybattle_zd.plist",
                                   "Image/CrossBattle/{armyRun,gateArrow,ship,taskGood,observe,skillTX}.plist"})
            for (const std::string& sheet : Files::expanded(sheets)) SpriteFrameCache::shared().addSheet(sheet);
    changeMap(position.toMapId);
}

void CSBattleEnterScene::changeMap(int mapNo) {
    G::s_isChangeMap = true;
    auto* scene = make<CSBattleEnterScene>(mapNo);
    // Keep the notices, because the player may not have read them yet.
    CCNoticeLayer::carryOver(scene);
    CCDirector::shared().replaceScene(scene);
    TextureCache::shared().removeUnused();
}
