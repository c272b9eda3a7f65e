// Formulas that many screens share, texts of times, and the lines that the game itself adds to the chat.
#pragma once
#include <cstdint>
#include <ctime>
#include <string>

namespace Protocol {
struct Packet_S2C_AthleticsBattleResult;
struct Packet_S2C_ChatMsg;
}  // namespace Protocol

namespace CCDataUitls {
// What a level or a rank allows, costs and gives.
int32_t getGeneralLvlUpExp(int32_t level);
int32_t StrideNeedExploit(int32_t rank);
int32_t StrideGainExperience(int32_t rank);
int32_t getMaxCoin(int32_t level);
int32_t getMaxArmyCount(int32_t level);
int32_t getMaxFood(int32_t level);
int32_t getMaxDraft(uint32_t soldiers, uint32_t food);  // as the barracks have room and the food lasts
int32_t getEnlargeStoreCost(int32_t size);
int32_t getRecruitNums(int32_t value);
int32_t getGeneralLimit();  // how many generals the player may lead
int32_t getVassalNums(int32_t value);
int32_t getFieldNums(int32_t value);
int32_t getOreNums(int32_t value);
int32_t getVipBuildTeamNum(int32_t vipLevel);
int32_t killCDGold(int32_t coolDownType, int32_t seconds);

int64_t serverTime();        // seconds since 1970 by the server's clock
tm localDate(int64_t time);  // of seconds since 1970
// Seconds as texts. Hours and minutes that lead are not cut at 24 and 60.
std::string getTimeYearStr(int32_t time);  // local date and time of seconds since 1970
std::string getTimeDayStr(int32_t seconds);
std::string getTimeHourStr(int32_t seconds, bool withSeconds = true);
std::string getTimeMiniteStr(int32_t seconds);
std::string getSeasonStr(uint32_t season);  // 0 is spring
std::string getLargessStr();                // what the king has given the player
// Seconds since 1970 of a local date; years count from 1900 and months from 0.
int32_t getTimeStampByDay(int year, int month, int day, int hour, int minute, int second);

// The name of a battle record on the report server.
std::string convertReportIdToStr(uint64_t id);
// Whether the arena is held on the own server, and not across servers.
bool isLocalArena();

// Keeps a line, received or made here, and tells the chat. The newest 25 stay.
void addChatMsg(const Protocol::Packet_S2C_ChatMsg& line);
void addSystemChatMsg(const std::string& text, uint8_t channel = 0);
void addSelfBattleReport(int32_t type, const std::string& reportId, const std::string& name1, const std::string& name2);
void addAthleticsChatMsg(const Protocol::Packet_S2C_AthleticsBattleResult& result);
// Shows a report to others on a channel of the chat.
void sendReportChat(int32_t channel, int32_t type, const std::string& reportId, std::string name1, std::string name2);
}  // namespace CCDataUitls
