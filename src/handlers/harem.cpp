/*
 * Keeps the state of the confidants, the marriage and the children at school. Most messages are
 * simply stored, while a few also update records that other messages have filled, such as
 * happiness levels or a child's place at school. The confidants' levels and experience arrive as
 * one text, which is split into two maps. A divorce also runs the fight force calculation again.
 */
#include "state/harem.h"

#include <cstdlib>

#include "config/CCDataTools.h"
#include "config/lookups/harem.h"
#include "net/Handlers.h"
#include "state/family.h"
#include "state/fightForce.h"

using namespace Protocol;

namespace {

void bosom_friend_talk(const Packet_S2C_BosomFriendTalk& message) {
    int32_t& happiness = G::s_NpcIdAndHappyLv[int32_t(message.womanId)];
    // Must come before the new level is stored. A change from 3 to 4 sets the flag, and an equal
    // or lower level clears it.
    G::s_happyLevelUp = happiness < int32_t(message.happyLevel);
    happiness = int32_t(message.happyLevel);
}

void bosom_friend_npc_info(const Packet_S2C_BosomFriendNpcInfo& message) {
    // The stored copy is cut to `Most` characters, but the loop below parses the whole text.
    G::bosomFriendNpcInfo.npcText = message.npcText.substr(0, message.Most);
    for (const std::string& record : CCDataTools::mySplit(message.npcText, ';')) {
        const auto fields = CCDataTools::mySplit(record, ',');
        // Records look like `id,value` and are separated by semicolons. One with fewer than two
        // fields, or with an id that has no girl in the configuration, is skipped.
        if (fields.size() < 2 || !CCDataTools::getGirlProperty(fields[0])) continue;
        const auto value = int32_t(std::strtol(fields[1].c_str(), nullptr, 10));
        // The number packs two values: the low 8 bits are the level and the rest is the
        // experience. For example, 1283 is 5 * 256 + 3, which gives level 3 and experience 5.
        G::g_idAndLel[fields[0]] = value & 255;
        G::g_idAndExp[fields[0]] = value >> 8;
    }
}

// This handler and the next one store the change even if the player has left the screen meanwhile.
void bosom_friend_divorce(uint32_t, Rorize::Buffer&) {
    // Cleared before the call below, so that the calculation no longer finds a wife.
    G::bosomFriendSysInfo.wifeId = 0;
    CCDataTools::bosomFriendAboutForce();
}
void general_school_child_head(const Packet_S2C_GeneralSchoolChildHead& message) {
    constexpr uint32_t specializing = 4;
    G::generalSchoolChildHead = message;
    auto& children = G::generalSchoolChildren.children;
    // A `headId` of 0 names no general, and the index may lie beyond the children loaded so far.
    // The message itself has been stored by then.
    if (!message.headId || message.childIndex >= children.size()) return;
    GeneralSchoolChild& child = children[message.childIndex];
    // A repeated message must not set the child's stage and progress back.
    if (child.generalId == message.headId) return;
    child.generalId = message.headId;
    child.stage = specializing;
    child.progress = 0;
}

const Handlers NAMELESS{
    keep<&G::bosomFriendNpcReward>(S_2_C_BOSOM_FRIEND_NPC_REWARD),
    keep<&G::bosomFriendFamousInfo>(S_2_C_BOSOM_FRIEND_FAMOUS_INFO),
    keep<&G::bosomFriendDearWith>(S_2_C_BOSOM_FRIEND_FAMOUS_DEAL_WITH),
    keep<&G::bosomFriendTalk, bosom_friend_talk>(S_2_C_BOSOM_FRIEND_TALK),
    keep<&G::bosomFriendMarry>(S_2_C_BOSOM_FRIEND_MARRY),
    mark(S_2_C_BOSOM_FRIEND_PREGNANCY),
    keep<&G::bosomFriendMarryPromise>(S_2_C_BOSOM_FRIEND_MARRY_PROMISE),
    take<bosom_friend_npc_info>(S_2_C_BOSOM_FRIEND_NPC_INFO),
    takeBytes<bosom_friend_divorce>(S_2_C_BOSOM_FRIEND_DIVORCE),
    take<general_school_child_head>(S_2_C_GENERAL_SCHOOL_CHILD_HEAD),
};
const Until NAMELESS(EachLogin, G::s_confidantConfig, G::oneKeyFindStatus);
const Until NAMELESS(AnotherRole, G::g_idAndLel, G::g_idAndExp, G::s_NpcIdAndHappyLv, G::bosomFriendNpcInfo,
                     G::generalSchoolChildHead, G::s_happyLevelUp, G::isPregnancy, G::isHasNewChild);

}  // namespace
