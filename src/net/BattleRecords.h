// Recorded battles. The game downloads them as files (web/CCMyCurlTools.h) and replays them.
#pragma once
#include <map>
#include <memory>

#include "net/Message.h"

// Battles between the generals of two sides.

struct GeneralInfo {
    uint8_t pos{};         // place in the formation, 1 to 9
    uint32_t generalId{};  // the low 16 bits are the general's id; the high ones can be the id of his skill
    uint16_t level{};
    TextLine generalName;  // empty: show the name from the table of generals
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
        int32_t loss{};  // soldiers that the general loses; negative if he gains some
    };
    struct MoraleEntry {
        uint8_t pos{};
        int16_t morale{};  // change of the general's morale (100 is full); the first step can have initial values
    };
    uint8_t isEndRound{}, stepKind{};
    uint8_t actionType{};  // an `Action`; for BeginsRound, the index of the round
    // For a `Skill`: place of the general who uses it, and the flash that is shown.
    uint8_t launchPos{}, launchStyle{};
    uint32_t skillId{};
    List<Target, uint8_t, 5> targets;              // for the action `Hit`
    uint8_t buffType{}, buffOn{};                  // for the actions `Buff` and `HiddenBuff`
    List<uint8_t, uint8_t, 41> effectPos;          // for `Buff` and `HiddenBuff`: places of the affected generals
    List<MoraleEntry, uint8_t, 10> moraleEntries;  // for the action `Morale`
    uint8_t soldierPos{};                          // for the action `Loss`: place of the general whose soldiers change
    uint32_t soldierLoss{};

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
    // The server has more types, but nothing tells what they mean. `Usual` and the types 7 and 8 have a `source`.
    enum Type : uint8_t { Usual = 1, Area, Tower, EliteCampaign = 10 };
    enum Source : uint8_t { InCampaign = 1, InArea, InAreaToo };
    enum Result : uint8_t { AttackerWon = 3, DefenderWon, Draw };
    struct materialsStr {
        uint8_t materialKind{};
        uint16_t materialId{};  // 0 for kinds of rewards that have no id
        uint32_t materialCount{};
    };
    std::string reportId, reportHost;
    uint8_t format{};
    uint8_t type{};  // a `Type`
    uint32_t targetId{}, secondId{};
    uint16_t areaId{}, hasRounds{};
    BattleSide attacker, defender;
    std::vector<BattleSingleRound> rounds;
    uint8_t result{};  // a `Result`
    uint32_t attackerLoss{}, defenderLoss{};
    uint8_t backNum{};
    uint8_t rewardKind{};
    uint32_t rewardValue{};
    std::vector<materialsStr> materials;
    uint8_t canShare{};
    uint32_t bonusValue{};
    uint8_t source{};  // a `Source`

    // True if the game can show this battle. A file that was cut off before the result isn't accepted, because the
    // battle would look like a defeat.
    bool isAccepted() const;
    void read(Reader& io);
};

// The records of group battles follow. In such a battle, two groups of teams meet, and single teams fight each other.

struct TeamInfo {
    TextLine name;  // the name of the team's player; more text can follow after a comma
    uint8_t fightCount{}, unknown2{}, unknown3{};
};
struct TeamInfoNew {
    TextLine name;
    uint8_t fightCount{}, firstInspiration{}, secondInspiration{};
    int8_t slot{};
};
// The reward of one team.
struct BattleReward {
    struct Gain {
        uint8_t type{};
        int32_t amount{};
    };
    uint8_t first{};
    std::vector<Gain> gains;
    uint16_t itemId{}, extraAmount{};  // an item, and an amount of merit; 0 for none
};
struct BattleReport {
    uint8_t attackerTeam{}, defenderTeam{};  // indexes in `attackerTeams` and `defenderTeams`
    uint64_t reportId{};
    std::shared_ptr<PersonalBattleData> record;  // null if the game has not loaded it
};
struct BattleReportNew {
    int8_t attackerTeam{}, defenderTeam{};  // the teams' slots
    uint8_t isSwapped{};                    // 1 if the record's attacker belongs to the defending side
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
    uint8_t result{};  // 3 if the attackers have won, 4 if the defenders have won, 5 for a draw
    // One for each team: first the attackers, then the defenders. But a record can leave out the last ones, or all.
    std::vector<BattleReward> rewards;

    bool isAccepted() const { return kind >= 1 && kind <= 4 && result != 0; }
    void read(Reader& io);
};
struct GroupBattleDataNew {
    using Teams = std::map<int8_t, TeamInfoNew>;  // the key is the team's `slot`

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

// A duel between two generals. They strike in turns, and the attacker begins.

struct BattleAction {
    uint8_t kind{};
    uint32_t value{};
};
struct ChallengeBattle {
    struct Fighter {
        TextLine name;
        uint32_t level{}, generalId{};
        uint16_t generalLevel{};
        TextLine generalName;  // empty: show the name from the table of generals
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
