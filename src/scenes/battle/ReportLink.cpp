#include "scenes/battle/ReportLink.h"

#include <algorithm>
#include <cctype>
#include <cstring>

#include "app/CCDataUitls.h"
#include "app/GlobelValue.h"
#include "config/CCDataTools.h"
#include "features/campaign_battles/CChallengeBattleSence.h"
#include "features/campaign_battles/group_viewer/CCGroupBattleSence.h"
#include "net/MyThread.h"
#include "scenes/battle/CCPersonerBattleScene.h"
#include "state/battles.h"
#include "ui/Openable.h"

ReportLink::ReportLink(const std::string& address) {
    const std::vector<std::string> parts = CCDataTools::mySplitStr(address, "/BattleReport/");
    const auto isWord = [](const std::string& text, const char* others) {
        return !text.empty() &&
               std::ranges::all_of(text, [&](unsigned char c) { return std::isalnum(c) || std::strchr(others, c); });
    };
    id = parts.back().substr(parts.back().starts_with('/'));
    isAddress = parts.size() == 2 && parts[0].starts_with("http://");
    if (isAddress) host = parts[0].substr(7);
    const bool isHostFine = isAddress ? host.empty() || isWord(host, ".:-") : parts.size() == 1;
    isValid = id.size() < 30 && isWord(id, "") && isHostFine;
}

void ReportLink::play(int kind) const {
    if (!isValid) return;
    if (isAddress) MyThread::REPORT_SEA_IP = host;
    GlobelValue::reportId = id;
    switch (kind) {
        case Battle: return CCDirector::shared().pushScene(make<CCPersonerBattleScene>());
        case GroupBattle:
            return CCDirector::shared().pushScene(make<CCGroupBattleSence>(true), CCGroupBattleSence::Fade);
        case Duel: return CChallengeBattleSence::openChallengeBattleLayer("", "", "", "");
        case NewerGroupBattle:
            return CCDirector::shared().pushScene(make<CCGroupBattleSenceNew>(true), CCGroupBattleSence::Fade);
    }
}

void replayBattle(uint64_t reportId, const std::string& host) {
    MyThread::REPORT_SEA_IP = host;
    GlobelValue::reportId = CCDataUitls::convertReportIdToStr(reportId);
    CCDirector::shared().pushScene(make<CCPersonerBattleScene>());
}
std::string hostOfServer(const std::string& serverId) {
    const auto known = GlobelValue::gameServerAddress.find(serverId);
    return known == GlobelValue::gameServerAddress.end() ? "" : known->second;
}
