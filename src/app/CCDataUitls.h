// Formulas for limits and prices, functions that write times as text, and functions for chat lines and battle reports.
#pragma once
#include <cstdint>
#include <ctime>
#include <string>

namespace Protocol {
struct Packet_S2C_AthleticsBattleResult;
struct Packet_S2C_ChatMsg;
}  // namespace Protocol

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

// Adds a line to the chat. `G::chatMsgs` keeps only the newest 25 lines.
void addChatMsg(const Protocol::Packet_S2C_ChatMsg& line);
void addSystemChatMsg(const std::string& text, uint8_t channel = 0);
void addSelfBattleReport(int32_t type, const std::string& reportId, const std::string& name1, const std::string& name2);
void addAthleticsChatMsg(const Protocol::Packet_S2C_AthleticsBattleResult& result);
// Posts a link to a battle report on a chat channel.
void sendReportChat(int32_t channel, int32_t type, const std::string& reportId, std::string name1, std::string name2);
}  // namespace CCDataUitls
