/*
 * Builds rewards from a bare type, a table row or a text such as "3x1x500", which gives type,
 * value and amount. Names and pictures come from `CCDataTools`.
 */
#include "state/Reward.h"

#include <algorithm>
#include <cstdlib>

#include "config/CCDataTools.h"
#include "state/presentation.h"
#include "state/rewards.h"

Reward Reward::ofType(int type, int64_t amount) {
    return {type, 0, CCDataTools::getRewardInfo(type).text("icon1"), CCDataTools::getRewardInfoName(type), amount};
}
Reward Reward::of(const CCXMLData& row) {
    const int type = row.number("costType");
    // A thing is counted by `num`, at least 1, while for other types `value` is itself the amount.
    // Its fraction is kept until the growth is applied: 2.5 with a growth of 3 gives 7.
    const double one = isThing(type) ? std::max(row.number("num"), 1) : row.decimal("value");
    return CCDataTools::getRewardIconPathAndNameAndCount(type, row.number("value"),
                                                         int64_t(one * double(CCDataTools::growthOfReward(row))));
}

std::optional<Reward> Reward::read(const std::string& text, Growth growth) {
    const std::vector<std::string> fields = CCDataTools::mySplitStr(text, "x");
    if (fields.size() != 3) return {};
    const int type = std::atoi(fields[0].c_str()), value = std::atoi(fields[1].c_str());
    // Things never grow, nor do amounts whose middle field isn't 1.
    const bool grows = growth == OfAmounts && value == 1 && !isThing(type);
    return CCDataTools::getRewardIconPathAndNameAndCount(
        type, value, grows ? CCDataTools::getRewardCanXLvlExt(fields[0], fields[2]) : std::atoll(fields[2].c_str()));
}
std::vector<Reward> Reward::readAll(const std::string& text) {
    std::vector<Reward> rewards;
    // Pieces without exactly three fields are skipped, so the result can be shorter than the list.
    for (const std::string& piece : CCDataTools::mySplitStr(text, ","))
        if (auto reward = read(piece)) rewards.push_back(std::move(*reward));
    return rewards;
}
