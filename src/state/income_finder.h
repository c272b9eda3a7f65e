#pragma once
#include <cstdint>

namespace GlobelValue {

// The activities with a daily limit, of which `CCFindSysDialog` sells more. These are indices of the lists below. In
// `Packet_C2S_IncomeFind` and the content table `FindType`, each number is one higher.
struct Findable {
    enum Index {
        Levy,
        Harvest,
        Workshop,
        Tavern,
        Jars,
        SeaTrade,
        BeautyTalks,
        AncientCity,
        CityBattle,
        WorldWarPlots,
        DailyTask,
        EliteMaps,
        SecondEliteMap  // has no offer of its own
    };
};
// Some activities, like harvests, have a daily limit. An entry is 1 after the server has sent how much of this limit
// the player has used. The index is a `Findable::Index`.
inline int32_t s_findInfoState[Findable::SecondEliteMap + 1] = {};
// True if the player has used up the daily limit of an activity, like his harvests. `CCFindSysDialog` then sells him
// more. The index is a `Findable::Index`.
inline bool s_findInfoShowState[Findable::EliteMaps + 1] = {};

bool getInComeFindState(int32_t entry);
void setInComeFindState(int32_t entry);
bool getInComeFindNeedShow();

}  // namespace GlobelValue
