// The part of CSBattleFightLayer that reports news from the server.
#include "engine/CCAction.h"
#include "engine/Clock.h"
#include "features/cross_server/CSBattleFightLayer.h"
#include "features/cross_server/CSBattleInfoAndMenuLayer.h"
#include "features/cross_server/CSBattlePanels.h"
#include "features/tile_war/CCBattleHangUpLayer.h"
#include "state/chat.h"
#include "state/city_life.h"
#include "state/cross_server.h"
#include "ui/Overlay.h"
#include "ui/PromptReader.h"

using namespace Protocol;
using namespace CSBattle;

static std::string wordForStreak(int wins) {
    static constexpr const char* keys[] = {"cities.battle.text115", "cities.battle.text111", "cities.battle.text112",
                                           "cities.battle.text113", "cities.battle.text114"};
    return game_str(keys[wins % 10 == 0 && wins <= 40 ? wins / 10 : 0]);
}
static void tellBattleStreak() {
    const auto& streak = G::s_csContinuousBeat;
    toast(game_str("cities.battle.text110", streak.accountName.str(), wordForStreak(streak.number), streak.number),
          Yellow);
}
static void tellEndOfBattleStreak() {
    const auto& streak = G::s_csTerminateContinuousBeat;
    toast(game_str("cities.battle.text116", streak.terminatorName.str(), streak.terminateeName.str(),
                   wordForStreak(streak.number)),
          Yellow);
}
static void tellBurning() { toast(game_str("cs.battle.text47", G::s_csBurnNotice.accountName.str()), Yellow); }
static void tellFightReward() {
    const auto& gains = G::s_csBattleReward.gains;
    toast(game_str("cs.battle.text30") + to_str(gains.soul), Green, {400, 240});
    toast(game_str("cs.battle.text31") + to_str(gains.politicalAchievement), Green, {400, 235});
    toast(game_str("cs.battle.text63") + to_str(gains.bonus), Green, {400, 230});
}

// Loads the ranking and the tasks before the first map shows its armies. After 5 seconds the armies appear anyway.
void CSBattleFightLayer::sendFirstRankPackage(float) {
    G::s_isFirstLoadTask = false;
    const auto begin = [this] {
        if (!isTileGridReady()) getInitArmyFormation();
    };
    const auto loadTasks = [this, begin] {
        request(Packet_C2S_CrossServerBattleLoadTask(), {S_2_C_CROSS_SERVER_BATTLE_TASKS}, begin, Quietly);
    };
    request(Packet_C2S_CrossServerBattleRank(), {S_2_C_CROSS_SERVER_BATTLE_RANK_RESPONSE}, loadTasks, Quietly);
    runAction(Do::sequence({Do::wait(5), Do::call(begin)}));
}
void CSBattleFightLayer::sendRankPackagePer60s(float) { send(Packet_C2S_CrossServerBattleRank()); }

void CSBattleFightLayer::listen() {
    // `hear` also reports a message that arrived while the map was being built.
    m_reader->hear(S_2_C_CROSS_SERVER_BATTLE_FIGHT_NOTICE, {this, &CSBattleFightLayer::tellFight});
    m_reader->hear(S_2_C_CROSS_SERVER_BATTLE_PURCHASE_SKILL_RESPONSE, {this, &CSBattleFightLayer::skillBought});
    m_reader->hear(S_2_C_CROSS_SERVER_BATTLE_UPDATE_CITY, [this] {
        m_infoLayer->updateWarLifeNum(m_field.mapNo);
        tellNewMaster();
    });
    m_reader->hear(S_2_C_CROSS_SERVER_BATTLE_REWARD, tellFightReward);
    m_reader->hear(S_2_C_CROSS_SERVER_BATTLE_BURN_NOTICE, tellBurning);
    m_reader->hear(S_2_C_CROSS_SERVER_BATTLE_CONTINUOUS_BEAT, tellBattleStreak);
    m_reader->hear(S_2_C_CROSS_SERVER_BATTLE_TERMINATE_CONTINUOUS_BEAT, tellEndOfBattleStreak);
    // For these messages, one call per frame is enough, because the screen only shows the stored state.
    const auto each = [this](uint32_t id, Callback<> then) { await({id}, std::move(then), EachTime); };
    each(S_2_C_CROSS_SERVER_BATTLE_FIELD_CELL, {this, &CSBattleFightLayer::showArmies});
    each(S_2_C_CROSS_SERVER_BATTLE_SKILL_REWARD, {m_infoLayer, &CSBattleInfoAndMenuLayer::updateSkillStatus});
    each(S_2_C_CROSS_SERVER_BATTLE_COUNTRY_CREDIT, {m_infoLayer, &CSBattleInfoAndMenuLayer::updateCountryCredit});
    schedule(&CSBattleFightLayer::watchFlags);
    schedule(&CSBattleFightLayer::sendRankPackagePer60s, 60);
}

void CSBattleFightLayer::tellFight() {
    for (bool asAttacker : {true, false})
        if (const std::string text = describe(G::s_csFightNotice, asAttacker); !text.empty()) toast(text, Yellow);
}
void CSBattleFightLayer::tellNewMaster() {
    if (!std::exchange(G::s_csIsCityChangeMaster, 0)) return;
    static constexpr const char* countries[] = {"cs.battle.text55", "cs.battle.text56", "cs.battle.text57"};
    const auto& city = G::s_csUpdateCity;
    const int country = city.updaterCountryId;
    toast(game_str("cs.battle.text54", country >= 1 && country <= 3 ? game_str(countries[country - 1]) : "",
                   city.updaterName.str(), mapName(city.mapId)),
          Yellow);
    m_infoLayer->updateCityIcon();
    m_infoLayer->updateBuffLevel();
    showMarkers();
}

void CSBattleFightLayer::watchFlags(float) {
    if (G::s_isLeave) return;
    followInfoTask();
    G::s_isCSDraft = m_field.isOwnCamp(m_self);
    if (std::exchange(G::s_csChatTip, 0)) toast(G::s_csMsgContent, Yellow);
    // Don't report the damage of a fire as a plain attack: `skillUsed` tells the player about the fire.
    if (std::exchange(G::s_csIsSelfAttackCityCamp, 0) && Clock::steady() >= m_awaitsFireUntil)
        toast(game_str("cs.battle.text20", mapName(m_field.mapNo)), Yellow);

    // Check the marks instead of waiting for both messages: one may have arrived on the previous map.
    Mark &hasResult = G::s2c_msg[S_2_C_CROSS_SERVER_BATTLE_RESULT],
         &hasReward = G::s2c_msg[S_2_C_CROSS_SERVER_BATTLE_FINAL_REWARD];
    if (!hasResult || !hasReward) return;
    hasResult = hasReward = G::s_isStartCSBattleHangUp = false;
    closeOverlay(CCBattleHangUpLayer::Tag);
    addToScene(make<CSBattleResultLayer>(), 56);
}
