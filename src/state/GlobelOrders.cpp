/*
 * Decides which of two records comes first in a sorted list. Several functions use a local `rank`
 * that turns a record into a number, pair or tuple; applying the same `rank` to both sides keeps
 * the order strict. Records with equal ranks count as equivalent, and `std::sort` may leave them
 * in any sequence. The team orders also read `charInfo` and `createId` or `myCreateKnightId`,
 * which must not change during a sort.
 */
#include <tuple>

#include "config/CCDataTools.h"
#include "net/messages/campaign.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "net/messages/items.h"
#include "net/messages/nation.h"
#include "net/messages/server.h"
#include "state/daily_tasks.h"
#include "state/GlobelValue.h"
#include "state/handbook.h"
#include "state/isOwnServer.h"
#include "state/medals.h"
#include "state/nation_politics.h"
#include "state/npc_team.h"
#include "state/towers_prison.h"

// Each function must be a strict order, whatever the server has sent. Otherwise std::sort could crash.

bool G::taskCmp(const Protocol::TaskInfo& a, const Protocol::TaskInfo& b) {
    // Finished accepted tasks come first, then those in state 1, then unfinished accepted ones.
    // Any other combination gets 3, so state 2 with `finished` 5 goes last.
    const auto rank = [](const Protocol::TaskInfo& task) {
        const bool accepted = task.state == 2;
        return accepted && task.finished == 1 ? 0 : task.state == 1 ? 1 : accepted && task.finished == 0 ? 2 : 3;
    };
    return rank(a) < rank(b);
}

bool G::generalCmpExt(const Protocol::GeneralUsedInfo& a, const Protocol::GeneralUsedInfo& b) {
    return a.usedCount > b.usedCount;
}
bool G::generalEvaluateCmp(const Protocol::GeneralEvaluateInfo& a, const Protocol::GeneralEvaluateInfo& b) {
    return a.count > b.count;
}

bool G::medalComp(const Protocol::MedalInfo& a, const Protocol::MedalInfo& b) {
    // False sorts before true, and the level outweighs the slot: level 2 in slot 255 gives (false,
    // true) and precedes level 0 in slot 4 with (true, false).
    const auto rank = [](const Protocol::MedalInfo& medal) { return std::pair(medal.level == 0, medal.slot == 255); };
    return rank(a) < rank(b);
}

bool G::supmerMenberComp(const Protocol::SuperMember& a, const Protocol::SuperMember& b) {
    return a.officer < b.officer;
}

bool G::battleTeamComp(const Protocol::NpcMutiBattleTeamInfo& a, const Protocol::NpcMutiBattleTeamInfo& b) {
    const auto rank = [](const Protocol::NpcMutiBattleTeamInfo& team) {
        // A `createId` of 0 matches no team, not even one whose id is 0.
        if (createId != 0 && team.teamId == uint64_t(int64_t(createId))) return 0;
        if (team.legionId == charInfo.legionId) return 1;
        return isOwnServer(team.serverId.str()) ? 2 : 3;
    };
    return rank(a) < rank(b);
}
// Among the teams of the player's legion, those of his own server come first. battleTeamComp() ignores the server of
// these teams.
bool G::KnightTeamComp(const Protocol::NpcMutiBattleTeamInfo& a, const Protocol::NpcMutiBattleTeamInfo& b) {
    // The tests are negated because false sorts first. A legion team from another server, (true,
    // false, true), still precedes a foreign legion's team from the own server, (true, true,
    // false).
    const auto rank = [](const Protocol::NpcMutiBattleTeamInfo& team) {
        return std::tuple(myCreateKnightId == 0 || team.teamId != uint64_t(myCreateKnightId),
                          team.legionId != charInfo.legionId, !isOwnServer(team.serverId.str()));
    };
    return rank(a) < rank(b);
}

bool G::generalHealthCmp(const Protocol::SGeneralInfo* a, const Protocol::SGeneralInfo* b) {
    return a->warWound < b->warWound;
}

// Sorts by quality, type and required level, in descending order.
bool G::eqComp(const ItemData* a, const ItemData* b) {
    const auto rank = [](const ItemData* item) {
        const CCXMLData row = CCDataTools::getEntry(XML_NAME::Items, "Item", item->itemId);
        return std::tuple(row.number("qualityType"), row.number("type"), row.number("needLevel"));
    };
    return rank(a) > rank(b);
}
bool G::generalCmp(const Protocol::SGeneralInfo* a, const Protocol::SGeneralInfo* b) {
    // The higher id breaks ties in quality: with quality 5, id 12 comes before id 7.
    const auto rank = [](const Protocol::SGeneralInfo* general) {
        return std::pair(
            CCDataTools::getEntry(XML_NAME::General, "General", int(general->generalId)).number("qualityType"),
            general->generalId);
    };
    return rank(a) > rank(b);
}
bool G::generalXMLCmp(CCXMLData a, CCXMLData b) {
    // Spellings ascend, but equal ones put the higher `ident` first, so 9 comes before 4.
    const int spelling = a.text("nameSpell").compare(b.text("nameSpell"));
    return spelling ? spelling < 0 : a.number("ident") > b.number("ident");
}
