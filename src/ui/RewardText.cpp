/*
 * Turns rewards from the server's text, a table row or bare numbers into one struct that is ready
 * to show. Each path settles the count and takes icon and name from the same lookup, so showing
 * the reward needs no further one.
 */
#include "ui/RewardText.h"

#include <algorithm>
#include <cstdlib>

#include "config/lookups/presentation.h"
#include "config/lookups/rewards.h"
#include "ui/CCNoticeLayer.h"

static RewardText lookUpReward(int type, int value, int lookedUpBy, std::string count) {
    const auto shown = CCDataTools::getRewardIconPathAndNameAndCount(type, lookedUpBy, false);
    return {type, value, shown[0], shown[1], std::move(count)};
}

std::optional<RewardText> RewardText::read(const std::string& text, Growth growth) {
    const auto fields = CCDataTools::mySplitStr(text, "x");
    if (fields.size() != 3) return std::nullopt;
    const int value = std::atoi(fields[1].c_str());
    // The value is compared as text, so only exactly "1" makes the count grow; "01" doesn't.
    const bool grows = growth == OfAmounts && fields[1] == "1";
    return lookUpReward(std::atoi(fields[0].c_str()), value, value,
                        grows ? to_str(CCDataTools::getRewardCanXLvlExt(fields[0], fields[2])) : fields[2]);
}
std::vector<RewardText> RewardText::readAll(const std::string& text, Growth growth) {
    std::vector<RewardText> rewards;
    for (const std::string& piece : CCDataTools::mySplitStr(text, ","))
        if (auto reward = read(piece, growth)) rewards.push_back(std::move(*reward));
    return rewards;
}
RewardText RewardText::of(const CCXMLData& reward) {
    const int value = reward.number("value");
    return lookUpReward(reward.number("costType"), value, value, to_str(CCDataTools::amountOfReward(reward)));
}
// Types 6 and 29 to 32 are looked up by value, the others by count. At main level 12, (3, 1, 100)
// is looked up by 100 and gets the count 1200. A level below 1 counts as 1, so that it can't turn
// the amount into zero.
RewardText RewardText::of(int type, int value, int count) {
    const bool isThing = type == 6 || (type >= 29 && type <= 32);
    return lookUpReward(type, value, isThing ? value : count,
                        to_str(int64_t(count) * (value == 1 ? std::max(G::mainLevel(), 1) : 1)));
}

void RewardText::announce(const std::vector<RewardText>& rewards, const std::string& wording, CCPoint at,
                          CCNoticeLayer* layer) {
    if (!layer) layer = CCNoticeLayer::sharedNoticeLayer();
    for (const RewardText& reward : rewards) layer->showMsgCont(fillText(wording, {reward.caption()}), "0x00ff00", at);
}
