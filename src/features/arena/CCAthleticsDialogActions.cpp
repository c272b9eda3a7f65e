// The part of CCAthleticsDialog that handles the player's actions.
#include "features/arena/CCAthleticsDialog.h"
#include "net/messages/character.h"
#include "state/arena.h"
#include "state/formations.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CCOKDialog.h"

using namespace Protocol;

static constexpr int CoolDownPrice = 10;

// Runs the checks before a challenge, beginning with number `check`. Each may ask the player a question. If he agrees
// to a question about his defence, the next check follows.
void CCAthleticsDialog::checkChallenge(int check, const AthleticsPlayer& target) {
    const auto goOn = [this, target](int next) { return [=, this] { checkChallenge(next, target); }; };
    const bool isSaved = m_defenceGeneralId == s_info.defenceGeneralId && !G::s_isAthleticsNeedSave;
    if (check <= 1 && !isSaved) {
        ask(goOn(2))->setStr(game_str("athletics.res.text32"));
    } else if (check <= 2 && s_info.defenceGeneralId <= 0) {
        ask(game_str("athletics.res.text28"), goOn(3));
    } else if (s_info.usedTimes >= 5) {
        askToBuyTimes();
    } else if (isCooling()) {
        askToClearCoolDown([this, target] { startChallenge(target); });
    } else {
        startChallenge(target);
    }
}

void CCAthleticsDialog::startChallenge(const AthleticsPlayer& target) {
    static const AthleticsBattleInfo& battle = G::s_AthleticsBattleData.battle;
    const auto answered = [this, used = s_info.usedTimes, before = battle.battleTime] {
        const auto& answer = G::s_athleticsChallengePlayer;
        // The server raises `usedTimes` for each battle. The battle's data arrives before or after this answer. If the
        // data gets lost, `loadAgain` still updates the rank.
        if (answer.usedTimes != used) {
            const auto isTold = [before] { return battle.battleTime != before; };
            if (!isTold()) scheduleOnce(&CCAthleticsDialog::loadAgain, 2);
            return when(isTold, &CCAthleticsDialog::replayChallenge, Quietly);
        }
        const char* reason = answer.failureKind == 1 ? "athletics.res.text41" : "athletics.res.text42";
        ask({this, &CCAthleticsDialog::enterFirstRequest})->setStr(game_str(reason));
    };
    Arena::request(this, Packet_C2S_AthleticsChallengePlayer{target}, S_2_C_ATHLETICS_CHALLENGE_PLAYER, answered);
}
void CCAthleticsDialog::replayChallenge() {
    const AthleticsBattleInfo& battle = G::s_AthleticsBattleData.battle;
    const int duel = battle.hasDuel ? battle.duelCode : 5;
    if (duel < 3 || duel > 5) return;
    const std::string result = duel == 3 ? game_str("athletics.res.text38", battle.duelValue)
                                         : game_str(duel == 4 ? "athletics.res.text39" : "athletics.res.text40");
    Arena::replay(this, battle.duelReportId, battle.battleReportId, result);
}

// If no answer comes, the server may still have charged the player. So load the current numbers again.
template <class Request>
void CCAthleticsDialog::pay(const Request& message, uint32_t reply, Callback<> paid) {
    Arena::request(this, message, reply, paid);
    whenLost(reply, [this] { load(Quietly); });
}

void CCAthleticsDialog::askToBuyTimes() {
    const int cost = std::min(10 * (s_info.boughtTimes + 1), 50);
    askOnce(CostNotice::ArenaAttempts, [this, cost] { buyTimes(cost); }, {.checkBox = nullptr})
        ->setStr2(game_str("athletics.res.text33", cost, s_info.boughtTimes))
        ->whilePriced([] { return s_info.boughtTimes; }, {this, &CCAthleticsDialog::askToBuyTimes})
        ->withdrawWhen([] { return s_info.usedTimes < 5; });  // for example when a new day begins
}
void CCAthleticsDialog::buyTimes(int cost) {
    // The number of challenges that a player can buy per day, by VIP level.
    static constexpr int allowed[] = {0, 1, 3, 3, 6, 6, 6, 10};
    if (int64_t(G::charInfo.gold) < cost) return refuse("athletics.res.text30");
    if (s_info.boughtTimes >= allowed[std::min<int>(G::charInfo.vipLevel, 7)]) return refuse("athletics.res.text31");
    pay(Packet_C2S_AthleticsBuyTimes(), S_2_C_ATHLETICS_BUY_TIMES, [this, used = s_info.usedTimes] {
        s_info.coolDownEnd = G::s_AthleticsBuyTimes.coolDownEnd;
        s_info.usedTimes = G::s_AthleticsBuyTimes.usedTimes;
        if (s_info.usedTimes < used) toast(game_str("athletics.res.text34"));
        refreshRemainChallengeTimes();
    });
}

void CCAthleticsDialog::askToClearCoolDown(Callback<> then) {
    askOnce(CostNotice::ArenaCoolDown, [this, then] {
        clearCoolDown(then);
    })->buyNotice("athletics.res.text29", CoolDownPrice);
}
void CCAthleticsDialog::clearCoolDown(Callback<> then) {
    if (!isCooling()) {  // the cool-down has ended before the player agreed
        if (then) then();
        return;
    }
    if (G::charInfo.gold < CoolDownPrice) return refuse("athletics.res.text30");
    pay(Packet_C2S_AthleticsCoolDown(), S_2_C_ATHLETICS_COOL_DOWN, [then] {
        s_info.coolDownEnd = G::s_athleticsCoolDown.coolDownEnd;
        if (then) then();
    });
}

void CCAthleticsDialog::changeChallengers() {
    Arena::request(this, Packet_C2S_AthleticsChangePlayer(), S_2_C_ATHLETICS_CHANGE_PLAYER, [this] {
        s_info.players = G::s_athleticsChangePlayer.players;
        showThreeChallangers();
    });
}

void CCAthleticsDialog::saveDefence() {
    const int id = m_defenceGeneralId;
    Arena::request(this, Packet_C2S_AthleticsSave{uint32_t(id)}, S_2_C_ATHLETICS_SAVE, [id] {
        if (G::s_athleticsSave.generalId != id) return;
        s_info.defenceGeneralId = id;
        G::s_isAthleticsNeedSave = false;
        toast(game_str("athletics.res.text36"));
    });
}

void CCAthleticsDialog::viewReward() {
    Arena::request(this, Packet_C2S_AthleticsViewReward(), S_2_C_ATHLETICS_VIEW_REWARD, [this] {
        m_rewards = readRewards(G::s_athleticsViewReward.rewards.str());
        show(m_rewardButton, m_rewards.empty());
        show(m_claimButton, !m_rewards.empty());
    });
}
// Reads the rewards that the player can claim. "3,200:1,50,0;2,10,1#4,100:5,1,0" contains two rewards, separated by
// "#". Each has a rank and points, then its items: type, value, and 1 if the value is multiplied by the level of the
// main building.
std::vector<CCAthleticsDialog::PendingReward> CCAthleticsDialog::readRewards(const std::string& text) {
    using CCDataTools::mySplit;
    const auto numbers = [](const std::string& list) {
        std::array<int, 3> all{};
        const auto parts = mySplit(list, ',');
        for (size_t i = 0; i < std::min(all.size(), parts.size()); ++i) all[i] = std::atoi(parts[i].c_str());
        return all;
    };
    std::vector<PendingReward> rewards;
    for (const std::string& record : mySplit(text, '#')) {
        const auto parts = mySplit(record, ':');
        if (parts.size() < 2) continue;
        const auto head = numbers(parts[0]);
        PendingReward reward{head[0], head[1], {}};
        for (const std::string& item : mySplit(parts[1], ';')) {
            const auto [type, value, perLevel] = numbers(item);
            reward.items.push_back(Arena::reward(type, value, perLevel != 0));
        }
        rewards.push_back(reward);
    }
    return rewards;
}

void CCAthleticsDialog::askToClaim() {
    if (m_rewards.empty()) return;
    const PendingReward& reward = m_rewards.front();
    std::string items;
    for (const Reward& item : reward.items) items += (items.empty() ? "" : ",") + item.caption();
    ask([this, reward] {
        claim(reward);
    })->setStr(game_str("athletics.res.text25", reward.number, items, reward.points));
}
void CCAthleticsDialog::claim(const PendingReward& reward) {
    Arena::request(this, Packet_C2S_AthleticsDrawReward(), S_2_C_ATHLETICS_DRAW_REWARD, [this, reward] {
        viewReward();  // also after a refusal: the reward may no longer exist
        if (!G::s_drawReward.result) return;
        const auto got = [](int64_t amount, const std::string& name) {
            CCNoticeLayer::sharedNoticeLayer()->showRoundMsg2(game_str("athletics.res.text26"), "*" + to_str(amount),
                                                              name, "0x00ff00", "0xffffff", {400, 240});
        };
        got(reward.points, game_str("athletics.res.text27"));
        for (const Reward& item : reward.items) got(item.count, item.name);
    });
    loadPoints();
}
void CCAthleticsDialog::loadPoints() {
    request(Packet_C2S_AthleticsGetIntegral(), {S_2_C_ATHLETICS_GET_INTEGRAL},
            [] { s_info.points = G::s_athleticsGetIntegral.points; });
}
