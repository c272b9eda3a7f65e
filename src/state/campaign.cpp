#include "state/campaign.h"

#include <algorithm>

#include "app/DebugLog.h"
#include "config/CCDataTools.h"
#include "config/lookups/campaigns.h"
#include "net/messages/character.h"
#include "state/GlobelValue.h"

// An open campaign counts as passed after enough won battles, or as soon as the next campaign or its own hard version
// is open. Campaigns behind portals don't matter for this. An open hard campaign always counts as passed.
bool G::isPassInstance(int32_t campaignId) {
    const auto row = [](int32_t id) { return CCDataTools::getEntry(XML_NAME::CampaignCfg, "Campaign", id); };
    const auto& reached = charInfo.campaigns;
    const auto follows = [&](uint16_t id) {
        const CCXMLData campaign = row(id);
        return campaign && campaign.number("parentId") == campaignId && campaign.number("bindObjectId") == 0;
    };
    const auto said = isPassCampagin.find(campaignId);
    const bool passed =
        std::find(reached.begin(), reached.end(), campaignId) != reached.end() &&
        ((said != isPassCampagin.end() && said->second) || row(campaignId).number("type") == CampaignType::Hard ||
         std::any_of(reached.begin(), reached.end(), follows));
    debugLog(passed ? "Campagin Id %d is Passed" : "Campagin Id %d is Not Passed", campaignId);
    return passed;
}

int CCDataTools::getCurMaxLvl() {
    static constexpr struct {
        int campaign, limit;
    } steps[] = {{1, 10}, {2, 20}, {4, 40}, {9, 60}, {13, 800}, {32, 100}};
    for (const auto& step : steps)
        if (!G::isPassInstance(step.campaign)) return step.limit;
    const auto limits = getXMLRootData(XML_NAME::LevelLimit).children("Limit");
    const auto open = std::ranges::find_if(
        limits, [](const CCXMLData& limit) { return !G::isPassInstance(limit.number("campaignId")); });
    return open == limits.end() || open - limits.begin() < 2 ? 0 : open[-1].number("level");
}
