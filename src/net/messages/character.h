// The player's own data, and his cool-downs.
#pragma once
#include "net/CoolDown.h"

namespace Protocol {

struct Packet_S2C_AccountInfo {
    Text<36> roleName;
    uint32_t rechargeTotal{};
    uint8_t vipLevel{};
    uint32_t extInfoValue{};
};
static_assert(wireSize<Packet_S2C_AccountInfo> == 47);

struct CharIdentity {
    uint64_t characterId{};
    uint8_t country{}, worldId{};
    uint16_t areaPage{};
    uint32_t unknown12{};
    uint8_t unknown16{};
    uint32_t generalId{};      // the general who represents the player
    uint32_t campaignId{};     // the player's current campaign on land
    uint32_t seaCampaignId{};  // the player's current campaign at sea
    uint32_t legionId{};       // 0 or -1 if the player has no legion
    uint8_t legionState{};     // 2 if the player is a member
    uint64_t unknown34{};
};
struct CharStocks {
    uint32_t silver{}, gold{}, food{}, soldiers{}, merit{}, prestige{}, souls{}, orders{}, ordersBought{},
        towerOrders{};
};
struct CharCounters {
    uint8_t unknown82{}, vipLevel{};
    uint32_t unknown84{};
    uint16_t unknown88{};
    uint32_t levelGift{};
    uint32_t storageSize{}, storageUsed{};
    uint8_t trainSlots{}, landTrainCount{}, seaTrainCount{}, harvestCount{}, tavernCount{}, tavernState{};
    uint32_t tavernValue{};
    uint32_t plundersUsed{};
    uint8_t unknown116{}, extraGenerals{};
    uint32_t unknown118{};
};
struct Packet_S2C_CharInfo : CharIdentity, CharStocks, CharCounters {
    struct GuideStep {
        uint8_t value{}, guideId{};
    };
    std::array<GuideStep, 100> guides;
    std::array<uint8_t, 6> extraOrders{};
    // Unique ids of the player's utensils, which help all his generals. 0 means an empty place. The first two places
    // are for utensils that he wants to combine, the others for those in use.
    std::array<uint32_t, 5> wornItems{};
    uint32_t feats{};
    uint32_t incomeFind{};
    uint8_t battleReward{};
    uint32_t stock33{};  // the player's stock of `Reward::DefencePoints`, which have the type 33
    uint32_t investment{};
    uint32_t unknown365{};
    List<uint16_t> campaigns;  // ids of the campaigns that are open to the player

    constexpr void walk(auto& io) {
        io(static_cast<CharIdentity&>(*this), static_cast<CharStocks&>(*this), static_cast<CharCounters&>(*this));
        io(guides, extraOrders, wornItems, feats, incomeFind, battleReward, stock33, investment, unknown365, campaigns);
    }
};
static_assert(wireSize<CharIdentity> == 42 && wireSize<CharStocks> == 40 && wireSize<CharCounters> == 40);
static_assert(wireSize<Packet_S2C_CharInfo> == 371);

struct Packet_S2C_CharTimeInfo {
    enum Timer {
        Battle,
        Levy,
        Technology,
        SuddenTraining,
        Strengthening,
        Appointment,
        Workshop,
        CityMove,
        LegionRejoin,
        FreeDraft,
        PrestigeExchange = 11,
        Harvest,
        Investment,
        Plunder = 15,
        CountryWar = 18,
        SeaRob,
        SeaProtection,
        SeaAcceleration,
        FindPerson = 24,
        LegionWarApplication,
        Dice
    };
    std::array<MarkedCoolDown, 27> timers;
    MarkedCoolDown& operator[](Timer which) { return timers[which]; }
};
static_assert(wireSize<Packet_S2C_CharTimeInfo> == 27 * 4);

struct Packet_S2C_GameTimeUpdate {
    uint32_t year{};
    uint8_t season{};  // 0 is spring
};

struct Packet_S2C_UpdateChallengerCDTime {
    uint8_t kind{};  // 0 for the challenge cup, 1 for the king's cup
    uint8_t key{};
    CoolDown coolDown;
};

struct PatrolNpcInfo {
    uint32_t npcId{}, value{}, choice{};
};
struct Packet_S2C_PatrolNPCInfo {
    List<PatrolNpcInfo, uint32_t, 4> npcs;
};
struct Packet_S2C_PatrolNPCChoose {
    uint32_t npcId{}, choice{};
};

// The player's resources after a change.
struct Packet_S2C_UpdateBenefit {
    uint32_t silver{}, gold{}, merit{}, prestige{}, orders{}, food{}, soldiers{}, towerOrders{}, souls{}, feats{},
        investment{}, unknown11{};
};
static_assert(wireSize<Packet_S2C_UpdateBenefit> == 12 * 4);
struct Packet_C2S_BuyMilitryOrders {
    static constexpr uint32_t cmdId = C_2_S_BUY_MILITARY_ORDERS;
};
struct Packet_S2C_BuyMilityOrderRes {
    uint8_t result{};
    uint32_t unknown1{};
};
static_assert(4 + wireSize<Packet_S2C_BuyMilityOrderRes> == 9);
struct Packet_S2C_PromptInfo {
    // Fields separated by ";". The first one is the VIP level that was last announced to the player. If his level is
    // higher now, the game announces it.
    std::string items;
};

struct Packet_S2C_IncomeFind {
    // Bit 0 is set if the income finder is on, which sells extra harvests and the like. Each offer has a number n. Once
    // the player has bought it, bit n is set until the next day.
    uint32_t seen{};
};

}  // namespace Protocol
