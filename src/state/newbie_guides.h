#pragma once
#include <cstdint>
#include <list>
#include <map>
#include <string>
#include <vector>

#include "config/CCXMLData.h"

namespace GlobelValue {

inline int32_t g_sJniGuideId = 0;               // unused
inline int32_t g_sJniLessonId = 0;              // unused
inline std::vector<std::string> g_vGroupsInfo;  // ids of the guides that lead a new player through his first levels
inline int32_t lessonSize = 0;  // number of lessons in the guide (tutorial) that the game has opened last
inline std::list<int32_t> newPlayerGuideList;  // unused
// The player's progress in the guides (tutorials): the lesson that he has reached, by guide id; -1 if he has finished
// the guide. The entry with the key -1 is different: it contains the id of the guide that he has played last.
inline std::map<int32_t, int32_t> tutorialMap;
// True if the player hasn't skipped the guides that explain the war for the world.
inline bool s_isZozuDariFirstPlay = false;

}  // namespace GlobelValue

namespace CCDataTools {
// Returns the steps of a lesson. The first lesson is 0. For a lesson after the last one, it returns one empty element.
// It also stores the number of lessons in G::lessonSize.
std::vector<CCXMLData> getStepXmlInfo(const std::string& guideId, int lesson);
}  // namespace CCDataTools
