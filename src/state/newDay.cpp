#include "state/newDay.h"

#include "engine/CCDirector.h"
#include "net/Until.h"
#include "state/CCDataUitls.h"

int gameDay(int64_t time) {
    constexpr int dawn = 4 * 3600, wholeDay = 24 * 3600;
    tm date = CCDataUitls::localDate(time);
    // Calculate with the local date. Otherwise the change to summer time would shift the beginning of the day.
    return int((timegm(&date) - dawn) / wholeDay);
}
bool CCDataTools::getStateIsHaveOneDay(int64_t time) { return gameDay(time) == gameDay(CCDataUitls::serverTime()); }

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
