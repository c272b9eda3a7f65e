#include "features/newbie_guides/GuideProgress.h"

#include <algorithm>
#include <cstdlib>

#include "app/CCGameSysTools.h"
#include "state/GlobelValue.h"
#include "state/newbie_guides.h"

namespace Guides {

int stageOf(int guide) { return CCGameSysTools::jniGetValue(std::to_string(guide)); }
void setStage(int guide, int stage) { CCGameSysTools::jniSetValue(std::to_string(guide), stage); }

Place chainPlace() { return {CCGameSysTools::jniGetValue("guideIding"), CCGameSysTools::jniGetValue("lessonIding")}; }
void setChainPlace(Place place) {
    CCGameSysTools::jniSetValue("guideIding", place.guide);
    CCGameSysTools::jniSetValue("lessonIding", place.lesson);
}
bool isOfChain(int guide) {
    return std::ranges::any_of(G::g_vGroupsInfo,
                               [guide](const std::string& ident) { return std::atoi(ident.c_str()) == guide; });
}

void skipChain() {
    constexpr int last = 7;
    setStage(0, 1);
    int guide = std::max(chainPlace().guide, 0);
    for (; guide < last; ++guide) setStage(guide, 1);
    setStage(guide, 1);
    setChainPlace({guide, 0});
}

}  // namespace Guides
