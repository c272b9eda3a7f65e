/*
 * Takes in the server's messages about bosom friends and children and stores them for the screens.
 * News about the friends ends in a call of `bosomFriendAboutForce`, made after the new values are
 * stored. Children also pass through `writeIntoTable`, so that the table of generals agrees with
 * them. A new day requests friends and children again, and the answers come back through the same
 * handlers.
 */
#include "state/family.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <utility>

#include "config/lookups/entries.h"
#include "net/Handlers.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "net/messages/school.h"
#include "net/send.h"
#include "state/fightForce.h"
#include "state/GlobelValue.h"
#include "state/harem.h"
#include "state/income_finder.h"

using namespace Protocol;

namespace {

void bosom_personal_info(const Packet_S2C_BosomFriendPersonalInfo& message) {
    const auto woman = int32_t(message.womanId);
    G::s_NpcIdAndHappyLv[woman] = int32_t(message.happyLevel);
    // Stored twice: under the woman's id and as the latest message received.
    G::s_idBosomFriendPersonalInfo[woman] = G::bosomFriendPersonalInfo = message;
    G::s_refreshFriendPersonalInfo = true;
    CCDataTools::bosomFriendAboutForce();
}

bool isFamilyKnown = false;
void bosom_friend_sys_info(const Packet_S2C_BosomFriendSysInfo& message) {
    // Only a change from an already known count is news. The first message merely sets the
    // starting point, so a player who has 2 children isn't told of a new one, while a later change
    // to 3 sets `isHasNewChild`. The former count is read here, so the message may be stored only
    // afterwards.
    if (isFamilyKnown && message.childCount != G::bosomFriendSysInfo.childCount) {
        G::isHasNewChild = 1;
        G::isPregnancy = 0;
    }
    isFamilyKnown = true;
    G::bosomFriendSysInfo = message;
    CCDataTools::bosomFriendAboutForce();
}

// A child can become a general. Copies the child's name and abilities into the table of generals.
void writeIntoTable(const GeneralSchoolChild& child) {
    const CCXMLData row = CCDataTools::getGeneralInfo(int(child.generalId));
    const auto cut = [](double value) {  // keeps one decimal place
        char text[32];
        // Cuts instead of rounding: 12.37 becomes 123 tenths and then 12.3, where the format alone
        // would give 12.4. The clamp limits the text to 13 characters, as in -1000000000.0, so it
        // fits into `text` and the result of `snprintf` is its real length.
        const double tenths = std::trunc(std::clamp(value, -1e9, 1e9) * 10);
        return std::string(text, size_t(std::snprintf(text, sizeof text, "%.1f", tenths / 10)));
    };
    row.overwrite("name", child.name.str());
    row.overwrite("leader", cut(child.leader));
    row.overwrite("strength", cut(child.strength));
    row.overwrite("intellect", cut(child.intellect));
    row.overwrite("leaderIncrease", cut(child.leaderIncrease));
    row.overwrite("strengthIncrease", cut(child.strengthIncrease));
    row.overwrite("intellectIncrease", cut(child.intellectIncrease));
    row.overwrite("occupationType", std::to_string(int32_t(child.occupationType)));
    if (const auto general = G::generalMap.find(child.generalId); general != G::generalMap.end())
        general->second.name = child.name;
}
void general_school_children_info(const Packet_S2C_GeneralSchoolChildren& message) {
    G::generalSchoolChildren = message;
    for (const GeneralSchoolChild& child : message.children) writeIntoTable(child);
}
void general_school_child_info(const Packet_S2C_GeneralSchoolChildInfo& message) {
    writeIntoTable(message.child);
    auto& children = G::generalSchoolChildren.children;
    // A child missing from the stored list isn't added, though its row in the table has been
    // written.
    const auto kept = std::ranges::find(children, message.child.childNo, &GeneralSchoolChild::childNo);
    if (kept != children.end()) *kept = message.child;
}

void bosom_friend_info(const Packet_S2C_BosomFriendInfo& message) {
    G::charTimeInfo[Packet_S2C_CharTimeInfo::FindPerson].start(message.searchCoolDown);
    // Women missing from the message keep their former levels.
    for (const auto& woman : message.friends) G::s_NpcIdAndHappyLv[woman.womanId] = woman.happyLevel;
    G::s_findInfoState[G::Findable::BeautyTalks] = 1;
    CCDataTools::bosomFriendAboutForce();
}

const Handlers NAMELESS{
    keep<&G::bosomFriendInfo, bosom_friend_info>(S_2_C_BOSOM_FRIEND_INFO),
    take<bosom_personal_info>(S_2_C_BOSOM_FRIEND_PERSONAL_INFO),
    take<bosom_friend_sys_info>(S_2_C_BOSOM_FRIEND_SYS_INFO),
    take<general_school_children_info>(S_2_C_GENERAL_SCHOOL_CHILDREN_INFO),
    keep<&G::generalSchollChildInfo, general_school_child_info>(S_2_C_GENERAL_SCHOOL_CHILD_INFO),
};
const Until NAMELESS(EachLogin, G::s_idBosomFriendPersonalInfo, G::s_refreshFriendPersonalInfo);
const Until NAMELESS(AnotherRole, G::bosomFriendPersonalInfo, G::bosomFriendSysInfo, G::generalSchoolChildren,
                     isFamilyKnown);
const Until NAMELESS(NewDay, [] {
    send(Packet_C2S_BosomFriendInfo());
    send(Packet_C2S_GeneralSchoolChildrenInfo());
});

}  // namespace
