/*
 * Stores the master's level, experience and skills, and raises flags for the screens when
 * experience arrives or the level rises.
 */
#include "state/general_growth.h"

#include <algorithm>

#include "net/Handlers.h"

using namespace Protocol;

// Changes the player's skills in `s_loadMasterInfo`, where other screens read them.
static void master_alloc_skill(const Packet_S2C_AllocMasterSkill& message) {
    auto& known = G::s_loadMasterInfo;
    // Branches count from 1 but `pointsLeft` from 0, so branch 3 uses `pointsLeft[2]`. Branches
    // outside the range are ignored.
    if (message.branch < 1 || message.branch > known.pointsLeft.size()) return;
    known.pointsLeft[message.branch - 1u] = uint16_t(message.pointsLeft);
    const auto id = uint16_t(message.skillId);
    auto skill = std::ranges::find_if(
        known.skills, [&](const auto& one) { return one.branch == message.branch && one.skillId == id; });
    // A skill without an entry gets one here. `insert` returns the new entry, whose points are set
    // below.
    if (skill == known.skills.end()) skill = known.skills.insert(skill, {message.branch, id});
    skill->points = uint16_t(message.points);
}

static void master_load_exp(const Packet_S2C_LoadMasterExp& master) {
    const bool isFirst = std::exchange(G::s_isFirstGetInfo, false);
    // The first message has nothing to be compared with, so it shows no tip. After that, going
    // from level 4 to 5 does, which is why the message may be stored only below.
    if (!isFirst && master.level > G::s_loadMasterExp.level) G::s_isNeedShowTip = true;
    G::s_isNeedUpdateExp = true;
    G::s_loadMasterExp = master;
}

static const Handlers NAMELESS{
    keep<&G::s_allocMasterSkill, master_alloc_skill>(S_2_C_MASTER_ALLOC_SKILL),
    keep<&G::s_resetSkill>(S_2_C_MASTER_RESET_SKILL),
    keep<&G::s_loadMasterOtherSkill>(S_2_C_MASTER_LOAD_OTHER_SKILL),
    keep<&G::s_allocTaolvSkill>(S_2_C_MASTER_SELECT_TAOLUE_SKILL),
    keep<&G::rankPowerProress>(S_2_C_RANK_POWER_PROGRESS),
    keep<&G::s_loadMasterInfo>(S_2_C_MASTER_LOAD_ALL_INFO),
    take<master_load_exp>(S_2_C_MASTER_LOAD_EXP),
};
static const Until NAMELESS(EachLogin, G::s_isNeedShowTip, G::s_isNeedUpdateExp);
static const Until NAMELESS(AnotherRole, G::s_loadMasterExp, G::s_isFirstGetInfo);
static const Until NAMELESS(AnotherRole, G::s_isSelectBosmReset, G::s_isSelectChildIdReset);
