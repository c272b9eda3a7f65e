#include "state/activities.h"

#include "state/CCDataUitls.h"
#include "state/event_details.h"

int CCDataTools::getRedEnvelopeRewardInfoByIndex(int round) {
    for (const auto& reward : GlobelValue::s_redPacketsRewardInfo.rewards)
        if (int(reward.round) == round) return int(reward.amount);
    return 0;
}
int CCDataTools::getRedEnvelopeInfoNumByIndex(int round) {
    const auto& rounds = GlobelValue::s_redPacketsInfo.rounds;
    return round >= 0 && round < int(rounds.size()) ? int(rounds[size_t(round)].taken) : 0;
}
std::vector<int> CCDataTools::getRedEnvelopeConfigByIndex(int round) {
    const auto& rounds = GlobelValue::s_redPacketsConfigInfo;
    if (round < 0 || round >= int(rounds.size())) return {};
    const auto& [begin, settings] = *std::next(rounds.begin(), round);
    std::vector<int> all(settings.begin(), settings.end());
    all.resize(3);
    all.push_back(int(begin - CCDataUitls::serverTime()));
    return all;
}
CCDataTools::RedEnvelopeState CCDataTools::getRedEnvelopeState(int& round) {
    using enum RedEnvelopeState;
    constexpr int duration = 600, soon = 120;
    const int rounds = int(GlobelValue::s_redPacketsConfigInfo.size());
    if (rounds == 0) return NoRounds;
    bool hasHis = false;  // true if the previous round is still open and the player has an envelope of it
    for (round = 0; round < rounds; ++round) {
        const auto settings = getRedEnvelopeConfigByIndex(round);
        const int number = settings[2], wait = settings[3];
        if (wait > 0) {
            // If the player has an envelope of the previous round, return that round until it ends. But in the last two
            // minutes before the next round begins, return the next round.
            if (!hasHis || wait <= soon) return Coming;
            --round;
            return Received;
        }
        const bool isOpen = wait > -duration;
        hasHis = isOpen && getRedEnvelopeRewardInfoByIndex(round);
        if (isOpen && !hasHis && getRedEnvelopeInfoNumByIndex(round) < number) return Open;
    }
    round = -1;
    return Over;
}
