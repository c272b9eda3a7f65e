#include "features/city_battle_league/League.h"

#include "app/CCDataUitls.h"
#include "config/lookups/presentation.h"
#include "engine/CCDirector.h"
#include "net/MyThread.h"
#include "scenes/battle/CCPersonerBattleScene.h"

int64_t League::now() { return Arrived::now() + GlobelValue::s_athleticsFixServerTimeDelta; }

void League::replay(uint64_t reportId, const std::string& host) {
    MyThread::REPORT_SEA_IP = host;
    GlobelValue::reportId = CCDataUitls::convertReportIdToStr(reportId);
    CCDirector::shared().pushScene(make<CCPersonerBattleScene>());
}

League::Reward::Reward(const CCXMLData& row) {
    auto texts = CCDataTools::getRewardIconPathAndNameAndCount(row.number("costType"), row.number("value"), false);
    texts.resize(3);
    icon = texts[0], name = texts[1], count = texts[2];
}
