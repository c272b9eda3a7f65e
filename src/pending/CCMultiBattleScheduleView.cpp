/*
 * Adds no content and returns a default size to its caller.
 */
#include "features/team_battle/CCMultiBattleScheduleView.h"

CCSize CCMultiBattleScheduleView::OnInit() { return {}; }
