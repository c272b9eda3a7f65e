// Openers for wars, and for the rewards of wars.
#include "config/lookups/worldMap.h"
#include "features/city_battle/CityBattleFightScene.h"
#include "features/city_battle/CityEnterScene.h"
#include "features/cross_server/CSBattleEnterScene.h"
#include "features/war_fight/WarFightMapLayer.h"
#include "hud/CCGamePublicWidget.h"
#include "hud/openers/Entries.h"
#include "hud/openers/Openers.h"
#include "hud/openers/Pictures.h"
#include "net/messages/character.h"
#include "state/city_battle.h"
#include "state/cross_server.h"
#include "state/login.h"
#include "state/war_fight.h"
#include "ui/CCDialogBase1.h"

using namespace Protocol;

namespace Openers {
using Hud = CCGamePublicWidget&;

// The city battle, and the battle between servers
static bool isCityBattleOn() {
    return G::s_cityDefenseBattleStatus.state == Packet_S2C_CityDefenseBattleStatus::InBattle;
}

// The state is tested again once the pictures are there, because the battle can end in the
// meantime. In that case nothing opens, and `entered` isn't called.
static void reEnterCityBattle(Widgets& screen, Callback<> entered) {
    withPictures(screen, CityBattleFightScene::Pictures, [&screen, entered] {
        if (isCityBattleOn()) CityBattleFightScene::reEnter(screen, entered);
    });
}
// There are three ways in. The classic version opens a tab instead and reports `entered` at once.
// During a battle the player goes back into the fight. Otherwise he gets to the entry scene, after
// its three pictures.
void enterCityDefence(Widgets& screen, Callback<> entered) {
    if (G::s_isClassicVersion) {
        CCDialogBase1::openTab(Tab::ExchangeEquipment);
        return entered();
    }
    if (isCityBattleOn()) return reEnterCityBattle(screen, entered);
    withPictures(screen, {"UI/a/a{491,493,506}.png"}, [entered] {
        CityEnterScene::enter();
        entered();
    });
}
// Unlike `enterCityDefence`, this does nothing while no battle is on.
void enterCityBattle(Hud hud) {
    if (isCityBattleOn()) reEnterCityBattle(hud, nullptr);
}
void menuCityBattleEnter(Hud hud) { enterCityDefence(hud); }
void menuCityBattleReward(Hud hud) {
    // Only result 0 brings up a box; any other result passes without a word here. The text takes
    // `value2` before `value1`.
    const auto told = [&hud] {
        const auto& reward = G::s_cityBattleTakeRewardRes;
        if (reward.result == 0)
            hud.tell(game_str("cities.battle.text142", reward.value2, reward.value1), WrappedInBox, 55);
    };
    hud.request(Packet_C2S_CityDefenseBattleTakeReward(), {S_2_C_CITY_DEFENSE_BATTLE_TAKE_REWARD_RES}, told);
}

// Asks the server whether the player may join the battle between servers. `menuGZCallback` asks before and after it
// downloads the pictures.
static void attend(Hud hud, void (*accepted)(Hud)) {
    const auto answered = [&hud, accepted] {
        using Response = Packet_S2C_CrossServerBattleAttendResponse;
        // There are three outcomes: accepted, refused, and anything else, which gets a text of its
        // own.
        const uint8_t result = G::s_csAttendResponse.result;
        if (result == Response::Accepted)
            accepted(hud);
        else
            hud.tell(game_str(result == Response::Refused ? "cs.battle.text49" : "cs.battle.text18"), WrappedInBox, 55);
    };
    // Both flags are reset before the request goes out, so one that is true later has been set
    // after this point.
    G::s2c_msg[S_2_C_DRAFT_RES] = G::s2c_msg[S_2_C_UPDATE_GENARALINFO] = false;
    hud.request(Packet_C2S_CrossServerBattleAttend(), {S_2_C_CROSS_SERVER_BATTLE_ATTEND_RESPONSE}, answered);
}
// The way in has two rounds. The first acceptance only starts the loading of the pictures. After
// that, the player leaves and asks again, and the second acceptance enters the scene.
void menuGZCallback(Hud hud) {
    if (G::mainLevel() < 100) return hud.tell(game_str("cs.battle.text0_1"), WrappedInBox, 55);
    attend(hud, [](Hud hud) {
        // The entry rests on an answer given after the download, not on the first one. If the
        // server no longer accepts the player, `attend` tells him so, and the scene doesn't open.
        const auto comeAgain = [&hud] {
            send(Packet_C2S_CrossServerBattleLeave());
            attend(hud, [](Hud) { CSBattleEnterScene::enter(); });
        };
        withPictures(hud,
                     {"UI/a/a{508,509}.png", "UI/{b38,b40,xx3,xx4}.png", "Image/CityBattle/GZ{001-009}.plist",
                      "Image/CityBattle/citybattle_zd.plist",
                      "Image/CrossBattle/{armyRun,gateArrow,ship,taskGood,observe,skillTX,GZSmallBgPic}.plist"},
                     comeAgain);
    });
}

// The war for the cities of the world
static void enterWorldFightWith(Hud hud, const char* effects) {
    // The scene is made inside the callback, so it isn't built before its pictures are there.
    // `effects` is the one entry in which the two callers differ.
    withPictures(
        hud,
        {"Image/WorldFight/{warFightCity,WorldFightEffects,WorldFightPlunder,WorldFightFastMove}.plist",
         "Image/WorldFight/WorldFightHealth.plist", "Image/WorldFight/SSZC_{1-4}.jpg", effects},
        [] { enterScene(make<WarFightScene>()); }, SayIt);
}
// Goes in without the countdown checks of `menuWarFight`, and without the two animal sheets.
void enterWorldFight(Hud hud) { enterWorldFightWith(hud, "Image/WorldFight/WorldFightUIEffect.plist"); }
// The preparation is tested first, so its text wins if both countdowns are still running.
void menuWarFight(Hud hud) {
    if (G::s_worldCityPrepare.start.left() > 0)
        hud.tell(game_str("worldfight.label.text338"), OneLine, 50);
    else if (G::s_worldCityIsStart.start.left() > 0)
        hud.tell(game_str("worldfight.label.text339"), OneLine, 50);
    else
        enterWorldFightWith(hud, "Image/WorldFight/{WorldFightUIEffect,worldFightAnimal1,worldFightAnimal2}.plist");
}

// Returns the text for a reward of the war for the world. Contribution and silver are 0 if `value` is below 49.
static std::string leagueReward(int rank, int value) {
    // The rows must stay in ascending order of `lastRank`, because the first row that reaches the
    // rank counts. The last row falls with the rank: rank 51 gets 217 contribution and 11860
    // silver, rank 100 gets 70 and 5000.
    const struct {
        int lastRank, contribution, silver;
    } steps[] = {{3, 300, 20000},
                 {10, 285, 18500},
                 {20, 260, 17000},
                 {30, 250, 15500},
                 {40, 240, 14000},
                 {50, 230, 13000},
                 {100, 370 - 3 * rank, 19000 - 140 * rank}};
    // These values stay for a rank below 1 or above 100. They equal what the last row gives for
    // rank 100, so there is no jump at the end of the table.
    int contribution = 70, silver = 5000;
    for (const auto& step : steps)
        if (rank >= 1 && rank <= step.lastRank) {
            contribution = step.contribution, silver = step.silver;
            // Without this, later rows would overwrite the match: rank 2 would end with the last
            // row's 364 and 18720.
            break;
        }
    // The factor is 0 up to a value of 48, and 1 from 49 on. So the player gets everything or nothing.
    const int factor = std::min((value + 1) / 50, 1);
    return game_str("worldfight.label.text327", factor * contribution, factor * silver);
}
static std::string nameOfWar(uint32_t type) { return CCDataTools::getWorldFightType(int(type)).text("name"); }

void menuWarFightReward(Hud hud, int kind) {
    // `kind` is the index into this array, so it must be 0, 1 or 2. It also selects the text
    // below, and goes to the server with the claim.
    Packet_S2C_WorldCityRewardIndex* const rewards[] = {&G::s_worldCityLHReward, &G::s_worldCityTYReward,
                                                        &G::s_worldCitySLReward};
    auto& reward = *rewards[kind];
    const int rank = int(reward.rank);
    // For kind 2, rank 1 brings 1500 and 10000, rank 100 brings 312 and 2080, and no rank 300 and
    // 2000. For kind 1, the amount runs from 4000 down to 1030, and is 1000 without a rank.
    const bool isRanked = rank >= 1 && rank <= 100;
    const std::string war = nameOfWar(G::s_worldCityPrepare.warType);
    std::string text;
    if (kind == 0)
        text = leagueReward(rank, int(reward.value));
    else if (kind == 2)
        text = game_str("worldfight.label.text328", war, nameOfWar(reward.warType), isRanked ? 1512 - 12 * rank : 300,
                        isRanked ? 10080 - 80 * rank : 2000);
    else if (isRanked)
        text = game_str("worldfight.label.text326", war, rank, 4030 - 30 * rank);
    else
        text = game_str("worldfight.label.text325", war, 1000);
    // Runs as the callback of the box, after this function has returned. `reward` may still be
    // captured by reference, because it refers to one of the globals and not to the local array.
    const auto claim = [&hud, &reward, kind] {
        // The reward is marked before the request goes out, without waiting for the server's
        // answer.
        reward.kind = -1;
        hud.request(Packet_C2S_WorldCityRewardGain{uint32_t(kind)}, {S_2_C_WORLD_CITY_REWARD_GAIN},
                    [] { toast(game_str("worldfight.label.text351"), Yellow); });
    };
    hud.tell(text, OneLine, 55, claim);
}
}  // namespace Openers
