/*
 * Keeps a daily count of seconds for the current character in a record on the device. It runs at
 * construction and then every minute. Each run reads the record, adds the time since it was saved,
 * writes it back and publishes the sum in `G::dayOnlineTime`.
 */
#include "hud/DayOnlineTime.h"

#include "app/CCGameSysTools.h"
#include "app/DebugLog.h"
#include "config/CCDataTools.h"
#include "net/messages/character.h"
#include "state/CCDataUitls.h"
#include "state/GlobelValue.h"
#include "state/web.h"

static bool isSameDay(int64_t one, int64_t other) {
    const tm a = CCDataUitls::localDate(one), b = CCDataUitls::localDate(other);
    // The day of the year alone would match the same day of another year.
    return a.tm_year == b.tm_year && a.tm_yday == b.tm_yday;
}

DayOnlineTime::DayOnlineTime() {
    setDayOnlieTime();
    schedule(&DayOnlineTime::setDayOnlieTime, 60);
}

// The device stores a text like "bvonline:<character id>:<time of saving>:<seconds online>".
void DayOnlineTime::setDayOnlieTime(float) {
    const int64_t now = CCDataUitls::serverTime();
    if (G::onlineTime == 0) G::onlineTime = int32_t(now);
    const std::string key = std::to_string(G::charInfo.characterId);
    const std::string record = CCGameSysTools::jniGetValueByClassNameKey("getDayOnelieTime", key);
    const std::vector<std::string> fields = CCDataTools::mySplitStr(record, ":");

    // This start value stays if there is no record of this character from today.
    int64_t seconds = now - G::onlineTime;
    if (fields.size() >= 4 && fields[1] == key)
        if (const int64_t savedAt = std::atoll(fields[2].c_str()); isSameDay(savedAt, now))
            seconds = std::atoll(fields[3].c_str()) + now - savedAt;
    const std::string next = "bvonline:" + key + ":" + std::to_string(now) + ":" + std::to_string(seconds);
    debugLog("%s -> %s", record.c_str(), next.c_str());
    CCGameSysTools::jniSetValueByClassNameKeyValue("setDayOnelieTime", key, next);
    G::dayOnlineTime = int32_t(seconds);
}
