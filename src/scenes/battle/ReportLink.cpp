/*
 * Takes a link to a battle report apart and opens the scene that replays it. The constructor
 * decides once whether the link is well formed, and `play` does nothing if it isn't. Both `play`
 * and `replayBattle` must call `chooseReport` before they open a scene, because the scene is given
 * neither the number nor the host.
 */
#include "scenes/battle/ReportLink.h"

#include <algorithm>
#include <cctype>
#include <cstring>

#include "config/CCDataTools.h"
#include "features/campaign_battles/CChallengeBattleSence.h"
#include "features/campaign_battles/group_viewer/CCGroupBattleSence.h"
#include "net/ReportHost.h"
#include "scenes/battle/CCPersonerBattleScene.h"
#include "state/chooseReport.h"

ReportLink::ReportLink(const std::string& address) {
    const std::vector<std::string> parts = CCDataTools::mySplitStr(address, "/BattleReport/");
    const auto isWord = [](const std::string& text, const char* others) {
        return !text.empty() &&
               std::ranges::all_of(text, [&](unsigned char c) { return std::isalnum(c) || std::strchr(others, c); });
    };
    // `starts_with` counts as 0 or 1 here, so this drops one leading slash, if there is one.
    id = parts.back().substr(parts.back().starts_with('/'));
    const bool isAddress = parts.size() == 2 && parts[0].starts_with("http://");
    // Only use hosts that the server has named. For any other, the player's own server is asked.
    if (isAddress && ReportHost::isNamed(parts[0].substr(7))) host = parts[0].substr(7);
    const bool isHostFine = isAddress ? parts[0].size() == 7 || isWord(parts[0].substr(7), ".:-") : parts.size() == 1;
    isValid = id.size() < 30 && isWord(id, "") && isHostFine;
}

void ReportLink::play(int kind) const {
    if (!isValid) return;
    chooseReport(id, host);
    // A kind without a case opens nothing.
    switch (kind) {
        case ReportKind::Battle: return CCDirector::shared().pushScene(make<CCPersonerBattleScene>());
        case ReportKind::GroupBattle:
            return CCDirector::shared().pushScene(make<CCGroupBattleSence>(true), CCGroupBattleSence::Fade);
        case ReportKind::Duel: return CChallengeBattleSence::openChallengeBattleLayer("", "", "", "");
        case ReportKind::NewerGroupBattle:
            return CCDirector::shared().pushScene(make<CCGroupBattleSenceNew>(true), CCGroupBattleSence::Fade);
    }
}

void replayBattle(uint64_t reportId, const std::string& host) {
    chooseReport(reportId, host);
    CCDirector::shared().pushScene(make<CCPersonerBattleScene>());
}
