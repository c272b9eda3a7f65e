#include "state/CCDataUitls.h"

#include <algorithm>

#include "config/game_str.h"
#include "net/messages/character.h"
#include "state/arena.h"
#include "state/nation.h"
#include "state/PlayerQueries.h"

namespace {

// Ids of the entries in the group "MaxLimit" of Types.xml.
enum Limit {
    CoinBase = 1,
    CoinPerLevel = 2,
    PromotionExperience = 11,
    PromotionMerit = 12,
    GeneralExperience = 13,
    FoodPerLevel = 16,
    ArmyPerLevel = 17,
    VaultCoin = 19,
    VaultFood = 20
};
int32_t limit(Limit which) { return CCDataTools::getType("MaxLimit", which).number("value", -1); }

// Returns how many of the steps `value` has reached. The steps must be in ascending order.
int32_t tier(int32_t value, std::initializer_list<int32_t> steps) {
    return int32_t(std::upper_bound(steps.begin(), steps.end(), value) - steps.begin());
}

template <class... Values>
std::string print(const char* format, Values... values) {
    char text[64];
    return {text, size_t(std::snprintf(text, sizeof text, format, values...))};
}

}  // namespace

int32_t CCDataUitls::getGeneralLvlUpExp(int32_t level) { return level * level * limit(GeneralExperience); }
int32_t CCDataUitls::StrideNeedExploit(int32_t rank) { return rank * limit(PromotionMerit); }
int32_t CCDataUitls::StrideGainExperience(int32_t rank) { return rank * limit(PromotionExperience); }

// Each of the first ten levels adds the same amount, each of the next ten adds twice as much, and so on.
int32_t CCDataUitls::getMaxCoin(int32_t level) {
    const int32_t tens = level / 10, step = limit(CoinPerLevel);
    return limit(CoinBase) + 10 * step * (tens * (tens + 1) / 2) + step * (tens + 1) * (level % 10) +
           G::buildingLevel(Building::Vault) * limit(VaultCoin);
}
int32_t CCDataUitls::getMaxArmyCount(int32_t level) { return limit(ArmyPerLevel) * (level + 1); }
int32_t CCDataUitls::getMaxFood(int32_t level) {
    return level * limit(FoodPerLevel) + G::buildingLevel(Building::Vault) * limit(VaultFood);
}
int32_t CCDataUitls::getMaxDraft(uint32_t soldiers, uint32_t food) {
    constexpr int64_t soldiersPerFood = 4;
    const int64_t room = soldierLimit() - int64_t(soldiers);
    return int32_t(std::clamp<int64_t>(room, 0, soldiersPerFood * food));
}
int32_t CCDataUitls::getEnlargeStoreCost(int32_t size) {
    return int32_t(std::min<int64_t>(5 * int64_t(size) - 45, 50));
}

int32_t CCDataUitls::getRecruitNums(int32_t value) {
    const int32_t reached = tier(value, {-1, 0, 100, 12000, 36000, 90000, 300000, 480000, 640000});
    return reached ? reached + 1 : 0;
}
int32_t CCDataUitls::getGeneralLimit() {
    const auto& player = G::charInfo;
    return player.extraGenerals ? player.extraGenerals : getRecruitNums(int32_t(player.prestige));
}
int32_t CCDataUitls::getVassalNums(int32_t value) {
    const int32_t reached = tier(value, {-1, 0, 3000, 28000, 120000, 360000});
    return std::max(0, reached - 1);
}
int32_t CCDataUitls::getFieldNums(int32_t value) { return tier(value, {0, 68000}); }
int32_t CCDataUitls::getOreNums(int32_t value) { return tier(value, {0, 180000}); }
int32_t CCDataUitls::getVipBuildTeamNum(int32_t vipLevel) {
    constexpr int32_t teams[] = {3, 4, 4, 5, 5, 6, 6, 7, 7, 8, 8};
    return vipLevel < 0 ? 0 : teams[std::min<size_t>(vipLevel, std::size(teams) - 1)];
}
int32_t CCDataUitls::killCDGold(int32_t coolDownType, int32_t seconds) {
    const int32_t minutesPerGold = std::max(1, CCDataTools::getType("CDGold", coolDownType).number("value"));
    const int64_t block = 60 * int64_t(minutesPerGold);
    return int32_t((std::max(0, seconds) + block - 1) / block);
}

int64_t CCDataUitls::serverTime() { return Arrived::now() + G::s_serverTimeDeltaT; }
tm CCDataUitls::localDate(int64_t time) {
    const time_t seconds = time;
    tm date{};
    localtime_r(&seconds, &date);
    return date;
}
std::string CCDataUitls::getTimeYearStr(int32_t time) {
    const tm date = localDate(time);
    return print("%d-%d-%d %02d:%02d", date.tm_year + 1900, date.tm_mon + 1, date.tm_mday, date.tm_hour, date.tm_min);
}
std::string CCDataUitls::getTimeDayStr(int32_t seconds) {
    const struct {
        int32_t value;
        const char* unit;
    } parts[] = {{seconds / 86400, "dialog.activity.activityleft.day"},
                 {seconds % 86400 / 3600, "dialog.activity.activityleft.hour"},
                 {seconds % 3600 / 60, "dialog.activity.activityleft.minute"},
                 {seconds % 60, "dialog.activity.activityleft.second"}};
    std::string text;
    for (const auto& [value, unit] : parts) text += std::to_string(value) + CCDataTools::getGameString(unit);
    return text;
}
std::string CCDataUitls::getTimeHourStr(int32_t seconds, bool withSeconds) {
    const int32_t hours = seconds / 3600, minutes = seconds % 3600 / 60;
    return withSeconds ? print("%02d:%02d:%02d", hours, minutes, seconds % 60) : print("%02d:%02d", hours, minutes);
}
std::string CCDataUitls::getSeasonStr(uint32_t season) {
    static constexpr const char* names[] = {"playerinfo.year.season0", "playerinfo.year.season1",
                                            "playerinfo.year.season2", "playerinfo.year.season3"};
    return season < std::size(names) ? CCDataTools::getGameString(names[season]) : "";
}
std::string CCDataUitls::getLargessStr() {
    const auto& amounts = G::largessBenifit.amounts;
    const auto part = [&](const char* key, int which) { return game_str(key) + "*" + std::to_string(amounts[which]); };
    return game_str("politics.common.text3") + part("politics.common.text4", 1) + "," +
           part("politics.common.text5", 0) + "," + part("politics.common.text6", 2) + "," +
           part("politics.common.text7", 3);
}
std::string CCDataUitls::getTimeMiniteStr(int32_t seconds) { return print("%02d:%02d", seconds / 60, seconds % 60); }
int32_t CCDataUitls::getTimeStampByDay(int year, int month, int day, int hour, int minute, int second) {
    tm date{};
    date.tm_year = year, date.tm_mon = month, date.tm_mday = day;
    date.tm_hour = hour, date.tm_min = minute, date.tm_sec = second;
    date.tm_isdst = -1;  // let the system decide whether that day has summer time
    return int32_t(mktime(&date));
}

std::string CCDataUitls::convertReportIdToStr(uint64_t id) {
    const auto byte = [&](int place) { return unsigned(id >> 8 * place & 0xff); };
    return print("%02u%02x%02u%02u%02u%02u%u", byte(7), byte(6), byte(5), byte(4), byte(3), byte(2),
                 unsigned(id & 0xffff));
}
bool CCDataUitls::isLocalArena() {
    const auto& [own, across] = G::s_athleticsStatus;
    return (own.kind == 1 && own.flag == 0) || across.kind != 0 || across.flag != 0;
}
