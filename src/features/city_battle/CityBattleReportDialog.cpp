#include "features/city_battle/CityBattleReportDialog.h"

#include "features/city_battle/CityBattle.h"
#include "features/tile_war/WarWidgets.h"
#include "state/city_battle.h"

CityBattleReportDialog::CityBattleReportDialog() {
    std::vector<FightLine> lines;
    for (const auto& fight : GlobelValue::s_cityBattleMyBattles)
        lines.push_back(
            {CityBattle::describe(fight), fight.reportKey, GlobelValue::s_cityDefenseBattleState.reportHost.str()});
    addFightList(*this, lines);
}
