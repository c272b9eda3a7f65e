// Recorded battles, fetched from the server that keeps them: MyThread::REPORT_SEA_IP, or the chosen server's own where
// that is empty. All of them take the record that G::reportId names, leave it in GlobelValue too, and call
// back with null where it cannot be had.
#pragma once
#include <memory>

#include "engine/Callback.h"

struct PersonalBattleData;
struct GroupBattleData;
struct GroupBattleDataNew;
struct ChallengeBattle;

namespace CCMyCurlTools {
template <class Record>
using Got = Callback<std::shared_ptr<Record>>;

void getPersonalBattleData(Got<PersonalBattleData> done);
void getChallengeBattle(Got<ChallengeBattle> done);
// `began` is called as soon as the teams are known, `done` when all of their fights are there.
void getGroupBattle(Got<GroupBattleData> began, Got<GroupBattleData> done);
void getGroupBattleNew(Got<GroupBattleDataNew> began, Got<GroupBattleDataNew> done);
}  // namespace CCMyCurlTools
