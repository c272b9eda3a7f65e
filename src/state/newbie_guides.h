#pragma once
#include <cstdint>
#include <list>
#include <map>
#include <string>
#include <vector>

namespace GlobelValue {

inline int32_t g_sJniGuideId = 0;
inline int32_t g_sJniLessonId = 0;
inline std::vector<std::string> g_vGroupsInfo;
inline int32_t lessonSize = 0;
inline std::list<int32_t> newPlayerGuideList;
inline std::map<int32_t, int32_t> tutorialMap;
inline bool s_isZozuDariFirstPlay = false;

}  // namespace GlobelValue
