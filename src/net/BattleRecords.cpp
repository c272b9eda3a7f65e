/*
 * Turns the bytes of a record into the structures of the header. The fields are read in file
 * order, so the order of the reads is the file format, and early values such as the format, the
 * kind and the counts decide which later fields are read. Loops that read entries also stop when
 * the input ends; `isAccepted` then tells whether the result is usable.
 */
#include "net/BattleRecords.h"

// Looks at the next byte without consuming it, so that `readSteps` can recognise a result and
// leave it for `PersonalBattleData::read`.
static uint8_t next(Reader& io) {
    uint8_t byte = 0;
    io.in.get(&byte, 0, 1);
    return byte;
}
static uint8_t take(Reader& io) {
    uint8_t byte{};
    io(byte);
    return byte;
}

// The level is in the upper 16 bits, or in the lower ones if the upper ones are 0.
static uint16_t levelOf(uint32_t halves) { return uint16_t(halves >> 16 ? halves >> 16 : halves); }

static GeneralInfo readGeneral(Reader& io, bool hasShortId) {
    GeneralInfo general;
    uint16_t shortId{};
    uint32_t halves{};
    io(general.pos);
    if (hasShortId)
        io(shortId), general.generalId = shortId;
    else
        io(general.generalId);
    io(halves, general.generalName, general.soldierType, general.skillLevel, general.maxSoldiers, general.soldiers);
    // For example, 0x00050000 gives level 5, and 0x00000007 gives level 7.
    general.level = levelOf(halves);
    return general;
}

static BattleSide readSide(Reader& io, uint8_t format) {
    const bool isExtended = format == 100 || format == 101;
    BattleSide side;
    io(side.name);
    if (isExtended)
        io(side.level);
    else
        side.level = take(io);
    if (format == 101) io(side.strategyId);
    if (isExtended) io(side.flag);
    // The check of `left` keeps a cut-off file from adding empty generals up to the stated count.
    for (int count = take(io); count && io.in.left(); --count) side.generals.push_back(readGeneral(io, isExtended));
    return side;
}

// The game reads at most this number of steps. Otherwise each byte of a damaged file could become a step, and a step
// needs much more memory than a byte.
static constexpr size_t mostSteps = 20'000;

// Reads the steps of a battle, until an end mark or the battle's result follows. But in a battle with rounds, the
// number of `Draw` begins a round.
static std::vector<BattleSingleRound> readSteps(Reader& io, bool hasRounds, bool hasEndMark) {
    std::vector<BattleSingleRound> steps;
    const auto isResult = [&] {
        return next(io) == PersonalBattleData::AttackerWon || next(io) == PersonalBattleData::DefenderWon;
    };
    // A byte of 5 is ambiguous: with rounds it is read as a `BeginsRound` step, without them it is
    // the result `Draw` and ends the loop.
    while (steps.size() < mostSteps && io.in.left() && !isResult() &&
           (hasRounds || next(io) != PersonalBattleData::Draw)) {
        BattleSingleRound step;
        if (next(io) == 0) {
            io.in.consume(1);
            // A 0 directly before the result adds no step: the bytes 0, 3 just end the loop, while
            // 0, 1 add a step with `isEndRound` and then go on with an attacker's step.
            if (isResult()) break;
            step.isEndRound = 1;
        } else {
            io(step);
            // The end mark is consumed but not stored, so the result is next in the input.
            if (hasEndMark && step.stepKind == step.End) break;
        }
        steps.push_back(std::move(step));
    }
    return steps;
}

static auto readMaterials(Reader& io) {
    std::vector<PersonalBattleData::materialsStr> materials;
    while (io.in.left()) {
        PersonalBattleData::materialsStr material;
        io(material.materialKind);
        // 255 ends the list and belongs to no reward.
        if (material.materialKind == 255) break;
        // Only these kinds have an id in the file. Reading one for another kind would take bytes
        // that belong to its count.
        for (const int withId : {6, 24, 25, 34, 42, 50})
            if (material.materialKind == withId) io(material.materialId);
        io(material.materialCount);
        materials.push_back(material);
    }
    return materials;
}

bool PersonalBattleData::isAccepted() const {
    return type >= 1 && type <= 21 && type != 5 && type != 6 && type != 13 && type != 17 && result != 0;
}

void PersonalBattleData::read(Reader& io) {
    io(format);
    const bool isExtended = format == 100 || format == 101;
    // Outside formats 100 and 101, the first byte is itself the type: a file that starts with 2
    // has type 2, and so has one that starts with 100, 2.
    type = isExtended ? take(io) : format;
    io(targetId, secondId, areaId, hasRounds);
    attacker = readSide(io, format);
    defender = readSide(io, format);
    rounds = readSteps(io, hasRounds, isExtended);
    io(result, attackerLoss, defenderLoss, backNum);
    if (isExtended) {
        materials = readMaterials(io);
        // Fills the fields that the other formats read directly, using the first material; without
        // materials they stay 0.
        if (!materials.empty()) rewardKind = materials[0].materialKind, rewardValue = materials[0].materialCount;
        io(canShare);
    } else {
        io(rewardKind, rewardValue, bonusValue);
    }
    io(source);
}

static std::vector<BattleReward> readRewards(Reader& io, bool hasCount) {
    std::vector<BattleReward> rewards;
    // No count precedes the rewards. They run to the end of the input, so nothing can be read
    // after them.
    while (io.in.left()) {
        BattleReward& reward = rewards.emplace_back();
        io(reward.first);
        // With a count, a reward can have several gains or none; otherwise it has exactly one.
        for (int count = hasCount ? take(io) : 1; count && io.in.left(); --count) io(reward.gains.emplace_back());
        io(reward.itemId, reward.extraAmount);
    }
    return rewards;
}

void GroupBattleData::read(Reader& io) {
    // The count comes before the teams, but the fights themselves come after them.
    const uint8_t fightCount = take(io);
    io(kind, attackerName, attackerTeams, defenderName, defenderTeams);
    for (int i = 0; i < fightCount && io.in.left(); ++i) {
        BattleReport& fight = fights.emplace_back();
        io(fight.attackerTeam, fight.defenderTeam, fight.reportId);
    }
    io(result);
    rewards = readRewards(io, kind == 3 || kind == 4);
}

void GroupBattleDataNew::read(Reader& io) {
    const auto readTeams = [&](Teams& teams) {
        List<TeamInfoNew, uint8_t> list;
        io(list);
        // If two teams have the same slot, the first one stays.
        for (TeamInfoNew& team : list) teams.try_emplace(team.slot, std::move(team));
    };
    const uint8_t fightCount = take(io);
    io(kind, attackerCountry, attackerName);
    readTeams(attackerTeams);
    io(defenderCountry, defenderName);
    readTeams(defenderTeams);
    for (int i = 0; i < fightCount && io.in.left(); ++i) {
        BattleReportNew& fight = fights.emplace_back();
        io(fight.attackerTeam, fight.defenderTeam, fight.isSwapped, fight.reportId);
    }
    io(result);
    rewards = readRewards(io, false);
}

static ChallengeBattle::Fighter readFighter(Reader& io) {
    ChallengeBattle::Fighter fighter;
    uint32_t level{};
    io(fighter.name, fighter.level, fighter.generalId, level);
    // The lower 16 bits are the level, and a nonzero upper half says that a name follows:
    // 0x00010014 is level 20 with a name, 0x00000014 is level 20 without one.
    fighter.generalLevel = uint16_t(level);
    if (level >> 16) io(fighter.generalName);
    io(fighter.strength, fighter.health);
    return fighter;
}

void ChallengeBattle::read(Reader& io) {
    attacker = readFighter(io);
    defender = readFighter(io);
    while (io.in.left() >= 2) io(actions.emplace_back());
    // The actions have no count. Their loop stops when fewer than two bytes are left, so a single
    // last byte remains for the result.
    io(result);
    // Asked last, so that it covers the read of the result too.
    isWhole = !io.in.wasShort();
}
