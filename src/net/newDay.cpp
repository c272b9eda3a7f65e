#include "net/newDay.h"

#include "app/gameDay.h"
#include "engine/CCDirector.h"
#include "state/Until.h"

static int s_day = 0;  // 0 until the player has logged in

// Start the new day five seconds late. Otherwise the game could request the limits before the server resets them.
static int today() {
    constexpr int moment = 5;
    return gameDay(CCDataUitls::serverTime() - moment);
}

int countedDay() { return s_day; }
void countFromNow() { s_day = today(); }

static void watchDay() {
    if (s_day == 0 || s_day == today()) return;
    countFromNow();
    Until::reached(NewDay);
}
static const bool isWatching = (CCDirector::shared().onFrameStart(watchDay), true);
static const Until NAMELESS(AnotherRole, s_day);
