// Downloads recorded battles. Each function loads the record whose id is in `G::reportId`, and stores it in
// `GlobelValue`. If this fails, `done` gets null.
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
// `began` runs when the teams are known, `done` when the downloads of their fights have ended.
void getGroupBattle(Got<GroupBattleData> began, Got<GroupBattleData> done);
void getGroupBattleNew(Got<GroupBattleDataNew> began, Got<GroupBattleDataNew> done);
}  // namespace CCMyCurlTools
