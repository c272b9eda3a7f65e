// Data about the five soul beasts and their lock, for CCNewGeneralSoulDialog.
#pragma once
#include <array>
#include <string>

#include "engine/CCNode.h"
#include "net/messages/general_soul.h"

struct SoulBeast {
    int32_t Protocol::Packet_S2C_GeneralSoulInfo::*exp;
    const char *nameKey, *emblem, *highlight;
    CCPoint at;
    int resetType;
    const char* sign;
    bool isPercent;

    std::string bonus(const std::string& value) const { return sign + value + (isPercent ? "%" : ""); }
};
// The beasts, sorted by their idents in the table `Souls`. The numbers of their pictures and the fields of
// `Packet_S2C_GeneralSoulInfo` have other orders.
extern const std::array<SoulBeast, 5> SoulBeasts;

struct SoulModel {
    static constexpr int NoReset = -1, ResetAll = 0, NoEnd = -1, SoulsEach = 5;
    struct Beast {
        int exp = 0, level = 0, lastLevel = 0, maxLevel = 0, nextExp = 0;
        std::string desc, bonus, nextBonus;
    };

    // Updates the data from `G::generalSoulInfo` and the table `Souls`.
    void parseSoulInfo();
    void countDown();
    bool isAllMaxLvl() const;
    bool isLocked() const { return lockTimestamp == NoEnd || lockLeftTime > 0; }

    std::array<Beast, 5> beasts;
    int32_t lockTimestamp = NoEnd;
    int64_t lockLeftTime = 0;
    int lastInjected = 0, lastResetOption = 0;
    int resetToShow = NoReset;  // type of the last reset, until the dialog has shown the new levels
};
