#include "features/general_soul/SoulModel.h"

#include <algorithm>
#include <cstdlib>

#include "config/game_str.h"
#include "config/lookups/generals.h"
#include "state/CCDataUitls.h"
#include "state/general_soul.h"
#include "state/GlobelValue.h"

using SoulInfo = Protocol::Packet_S2C_GeneralSoulInfo;

// The numbers of the texts and pictures don't follow the order of the beasts.
const std::array<SoulBeast, 5> SoulBeasts{{
    {&SoulInfo::dragon, "generalsoul.text8", "xwh001_1.png", "xwh001_2.png", {468, 303}, 18, "+", true},
    {&SoulInfo::tiger, "generalsoul.text10", "xwh003_1.png", "xwh003_2.png", {692, 303}, 20, "+", false},
    {&SoulInfo::suzaku, "generalsoul.text9", "xwh002_1.png", "xwh002_2.png", {580, 393}, 21, "+", false},
    {&SoulInfo::basaltic, "generalsoul.text11", "xwh004_1.png", "xwh004_2.png", {510, 187}, 19, "-", true},
    {&SoulInfo::kunpeng, "generalsoul.text23", "xwh005_1.png", "xwh005_2.png", {650, 187}, 54, "+", false},
}};

static std::string soulBonusOf(const CCXMLData& level, bool isPercent) {
    std::string value = level.text("value");
    std::erase(value, ' ');
    return isPercent ? to_str(std::atof(value.c_str()) * 100) : value;
}

void SoulModel::parseSoulInfo() {
    const SoulInfo& info = G::generalSoulInfo;
    lockTimestamp = info.lockTimestamp;
    countDown();

    const auto rows = CCDataTools::getNewGeneralSoulItems();
    for (size_t i = 0; i < beasts.size(); ++i) {
        Beast& beast = beasts[i];
        beast.exp = info.*SoulBeasts[i].exp;
        beast.lastLevel = std::exchange(beast.level, 0);
        beast.bonus = "0";
        bool hasNext = false;
        for (const CCXMLData& row : rows) {
            if (row.number("ident") != int(i) + 1) continue;
            beast.desc = row.text("desc");
            for (const CCXMLData& level : row.children("Level")) {
                beast.maxLevel = level.number("ident");
                if (beast.exp >= level.number("exp")) {
                    beast.level = beast.maxLevel;
                    beast.bonus = soulBonusOf(level, SoulBeasts[i].isPercent);
                } else if (!std::exchange(hasNext, true)) {
                    beast.nextExp = level.number("exp");
                    beast.nextBonus = soulBonusOf(level, SoulBeasts[i].isPercent);
                }
            }
        }
    }
}
void SoulModel::countDown() { lockLeftTime = lockTimestamp - CCDataUitls::serverTime(); }
bool SoulModel::isAllMaxLvl() const {
    return std::ranges::all_of(beasts, [](const Beast& beast) { return beast.level == beast.maxLevel; });
}
