// Formulas for limits and prices, and functions that write times as text.
#pragma once
#include <cstdint>
#include <ctime>
#include <string>

namespace CCDataUitls {
// Limits, costs and rewards. If a function takes a `value`, pass the player's prestige.
int32_t getGeneralLvlUpExp(int32_t level);
int32_t StrideNeedExploit(int32_t rank);
int32_t StrideGainExperience(int32_t rank);
int32_t getMaxCoin(int32_t level);
int32_t getMaxArmyCount(int32_t level);
int32_t getMaxFood(int32_t level);
int32_t getMaxDraft(uint32_t soldiers, uint32_t food);  // limited by the free places in the barracks and by the food
int32_t getEnlargeStoreCost(int32_t size);
int32_t getRecruitNums(int32_t value);
int32_t getGeneralLimit();  // how many generals the player may lead
int32_t getVassalNums(int32_t value);
int32_t getFieldNums(int32_t value);
int32_t getOreNums(int32_t value);
int32_t getVipBuildTeamNum(int32_t vipLevel);
int32_t killCDGold(int32_t coolDownType, int32_t seconds);

int64_t serverTime();        // seconds since 1970 on the server's clock
tm localDate(int64_t time);  // `time` is in seconds since 1970
// getTimeHourStr() can show more than 23 hours, and getTimeMiniteStr() more than 59 minutes.
std::string getTimeYearStr(int32_t time);  // a local date and time; `time` is in seconds since 1970
std::string getTimeDayStr(int32_t seconds);
std::string getTimeHourStr(int32_t seconds, bool withSeconds = true);
std::string getTimeMiniteStr(int32_t seconds);
std::string getSeasonStr(uint32_t season);  // 0 is spring
std::string getLargessStr();                // the resources that the king has given to the player
// Seconds since 1970 of a local date; years count from 1900 and months from 0.
int32_t getTimeStampByDay(int year, int month, int day, int hour, int minute, int second);

// The name of a battle report's file on the report server, without its ending.
std::string convertReportIdToStr(uint64_t id);
// True if the game uses the arena of the player's own server, false for the one across servers.
bool isLocalArena();
}  // namespace CCDataUitls
