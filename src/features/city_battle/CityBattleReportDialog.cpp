#include "features/city_battle/CityBattleReportDialog.h"

#include "app/CCDataUitls.h"
#include "engine/CCDirector.h"
#include "features/city_battle/CityBattle.h"
#include "net/MyThread.h"
#include "scenes/battle/CCPersonerBattleScene.h"
#include "ui/MyMenu.h"

using G = GlobelValue;

static void watchFight(uint64_t reportKey) {
    G::reportId = CCDataUitls::convertReportIdToStr(reportKey);
    MyThread::REPORT_SEA_IP = G::s_cityDefenseBattleState.reportHost.str();
    CCDirector::shared().pushScene(make<CCPersonerBattleScene>());
}

CityBattleReportDialog::CityBattleReportDialog() {
    addSprite(this, "UI/a/a151.png", {400, 240});
    auto* menu = add(this, make<MyMenuNotPass>());
    menu->reorderChild(addTextBtn(menu, {0, "c52", "", {719, 412}}, {this, &CityBattleReportDialog::menuCloseCallback}),
                       100);
    addLabel(this, game_str("cities.battle.text125"), {400, 416}, Straw, 18);
    int place = 0;
    for (const auto& fight : G::s_cityBattleMyBattles) {
        const char* plate = place % 2 ? "d701.png" : "d700.png";
        CCNode* row = addTextBtn(menu, {place, {plate, plate}, "", {400, float(365 - 55 * place)}},
                                 [key = fight.reportKey] { watchFight(key); });
        addLabel(row, game_str("cities.battle.text126"), {450, middle(row).y}, Yellow, AlignLeft, 18);
        addLabel(row, CityBattle::describe(fight), {50, middle(row).y}, Green, AlignLeft, 18);
        ++place;
    }
}
