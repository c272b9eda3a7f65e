#include "features/city_battle/CityBattleReportDialog.h"

#include "features/city_battle/CityBattle.h"
#include "features/tile_war/WarWidgets.h"
#include "state/city_battle.h"

static std::vector<FightLine> ownCityFights() {
    std::vector<FightLine> lines;
    for (const auto& fight : G::s_cityBattleMyBattles)
        lines.push_back({CityBattle::describe(fight), fight.reportKey, G::s_cityDefenseBattleState.reportHost.str()});
    return lines;
}
CityBattleReportDialog::CityBattleReportDialog() { showFights(this, ownCityFights); }
