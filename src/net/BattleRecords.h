// Recorded battles, as the report servers keep them in files.
#pragma once
#include <map>
#include <memory>

#include "net/Message.h"

// A fight of one side's generals against the other's.

struct GeneralInfo {
    uint8_t pos{};         // 1 to 9
    uint32_t generalId{};  // in the low 16 bits; the high ones may name a skill
    uint16_t level{};
    TextLine generalName;  // empty where he has no name of his own
    int16_t soldierType{};
    uint16_t skillLevel{};
    uint32_t maxSoldiers{}, soldiers{};
};
struct BattleSide {
    TextLine name;
    uint16_t level{}, strategyId{};
    uint8_t flag{};
    std::vector<GeneralInfo> generals;
};
struct BattleSingleRound {
    enum Kind { ByAttacker = 1, ByDefender, BeginsRound = 5, End = 99 };
    enum Action { Skill = 1, Hit, Buff, Morale, Loss, HiddenBuff };
    struct Target {
        uint8_t pos{};
        int32_t loss{};  // of soldiers, negative for a gain
    };
    struct MoraleEntry {
        uint8_t pos{};
        int16_t morale{};  // of 100
    };
    uint8_t isEndRound{}, stepKind{};
    uint8_t actionType{};                          // or the number of the round that begins
    uint8_t launchPos{}, launchStyle{};            // of a skill
    uint32_t skillId{};                            //
    List<Target, uint8_t, 5> targets;              // of a hit
    uint8_t buffType{}, buffOn{};                  // of a buff
    List<uint8_t, uint8_t, 41> effectPos;          //
    List<MoraleEntry, uint8_t, 10> moraleEntries;  // of morale
    uint8_t soldierPos{};                          // of a loss
    uint32_t soldierLoss{};                        //

    void walk(auto& io) {
        io(stepKind);
        if (stepKind == ByAttacker || stepKind == ByDefender || stepKind == BeginsRound) io(actionType);
        if (stepKind != ByAttacker && stepKind != ByDefender) return;
        if (actionType == Skill) io(launchPos, skillId, launchStyle);
        if (actionType == Hit) io(targets);
        if (actionType == Buff || actionType == HiddenBuff) io(buffType, buffOn, effectPos);
        if (actionType == Morale) io(moraleEntries);
        if (actionType == Loss) io(soldierPos, soldierLoss);
    }
};
struct PersonalBattleData {
    struct materialsStr {
        uint8_t materialKind{};
        uint16_t materialId{};  // 0 for kinds that have none
        uint32_t materialCount{};
    };
    std::string reportId, reportHost;
    uint8_t format{}, type{};
    uint32_t targetId{}, secondId{};
    uint16_t areaId{}, hasRounds{};
    BattleSide attacker, defender;
    std::vector<BattleSingleRound> rounds;
    uint8_t result{};  // 3 the attacker has won, 4 he has lost, 5 nobody
    uint32_t attackerLoss{}, defenderLoss{};
    uint8_t backNum{};
    uint8_t rewardKind{};
    uint32_t rewardValue{};
    std::vector<materialsStr> materials;
    uint8_t canShare{};
    uint32_t bonusValue{};
    uint8_t source{};  // 1 a campaign, 2 and 3 an area

    // True if the game can show it. A file that was cut off lacks its result, and so it would look like a defeat.
    bool isAccepted() const;
    void read(Reader& io);
};

// The battle of two groups of teams, fight by fight.

struct TeamInfo {
    TextLine name;  // of its player, and perhaps more after a comma
    uint8_t fightCount{}, unknown2{}, unknown3{};
};
struct TeamInfoNew {
    TextLine name;
    uint8_t fightCount{}, firstInspiration{}, secondInspiration{};
    int8_t slot{};
};
// What a team has won.
struct BattleReward {
    struct Gain {
        uint8_t type{};
        int32_t amount{};
    };
    uint8_t first{};
    std::vector<Gain> gains;
    uint16_t itemId{}, extraAmount{};  // 0 for none
};
struct BattleReport {
    uint8_t attackerTeam{}, defenderTeam{};  // places in the lists of teams
    uint64_t reportId{};
    std::shared_ptr<PersonalBattleData> record;  // null where it could not be had
};
struct BattleReportNew {
    int8_t attackerTeam{}, defenderTeam{};  // slots
    uint8_t isSwapped{};                    // the attacker of the record is the defender here
    uint64_t reportId{};
    std::shared_ptr<PersonalBattleData> record;
};
struct GroupBattleData {
    std::string reportId, reportHost;
    uint8_t kind{};
    TextLine attackerName;
    List<TeamInfo, uint8_t> attackerTeams;
    TextLine defenderName;
    List<TeamInfo, uint8_t> defenderTeams;
    std::vector<BattleReport> fights;
    uint8_t result{};                   // as of a single fight
    std::vector<BattleReward> rewards;  // of the attackers' teams, then of the defenders'

    bool isAccepted() const { return kind >= 1 && kind <= 4 && result != 0; }
    void read(Reader& io);
};
struct GroupBattleDataNew {
    using Teams = std::map<int8_t, TeamInfoNew>;  // by slot

    std::string reportId, reportHost;
    uint8_t kind{};
    uint8_t attackerCountry{}, defenderCountry{};
    TextLine attackerName, defenderName;
    Teams attackerTeams, defenderTeams;
    std::vector<BattleReportNew> fights;
    uint8_t result{};
    std::vector<BattleReward> rewards;

    bool isAccepted() const { return kind == 5 && result != 0; }
    void read(Reader& io);
};

// A duel. The attacker strikes first, then they take turns.

struct BattleAction {
    uint8_t kind{};
    uint32_t value{};
};
struct ChallengeBattle {
    struct Fighter {
        TextLine name;
        uint32_t level{}, generalId{};
        uint16_t generalLevel{};
        TextLine generalName;  // empty where he has no name of his own
        uint32_t strength{};
        int32_t health{};
    };
    std::string reportId, reportHost;
    Fighter attacker, defender;
    std::vector<BattleAction> actions;
    uint8_t result{};
    bool isWhole{};

    bool isAccepted() const { return isWhole; }
    void read(Reader& io);
};
