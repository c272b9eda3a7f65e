#include "state/newDay.h"

#include <cstdio>
#include <optional>

#include "app/Settings.h"
#include "engine/CCDirector.h"
#include "engine/Log.h"
#include "net/Until.h"
#include "state/CCDataUitls.h"

// Returns when the server's day begins, in seconds after midnight (UTC), or nothing if the settings don't tell.
static std::optional<int> dawnOfServer() {
    const std::string& setting = Settings::get("day_begins");
    if (setting.empty()) return {};
    unsigned hour = 0, minute = 0;
    int length = 0;
    std::sscanf(setting.c_str(), "%2u:%2u%n", &hour, &minute, &length);
    if (length == int(setting.size()) && hour < 24 && minute < 60) return int(3600 * hour + 60 * minute);
    if (noteState("day_begins", setting)) logLine("the setting day_begins is no time like 20:00: %s", setting.c_str());
    return {};
}

int gameDay(int64_t time) {
    constexpr int dawn = 4 * 3600, wholeDay = 24 * 3600;
    if (const auto begins = dawnOfServer()) return int((time - *begins) / wholeDay);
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
