// The player's actions in his city, like upgrading buildings, collecting levies and drafting soldiers.
#pragma once
#include "net/messages/character.h"

namespace Protocol {

// The city and its buildings
struct Packet_C2S_CityLvlUp {
    static constexpr uint32_t cmdId = C_2_S_CITY_LVLUP;
    uint32_t building{};
};
// Asks the server to lock or unlock the city. If a change is already pending, cancels it.
struct Packet_C2S_MainCityLock {
    static constexpr uint32_t cmdId = C_2_S_MAIN_CITY_LOCK;
};
struct Packet_C2S_AreaMoveCity {
    static constexpr uint32_t cmdId = C_2_S_AREA_MOVECITY;
    uint32_t worldId{};  // the area where the city is now
    uint32_t cityId{};   // the area to which the city moves
};

// Ends a cool-down. The player pays gold for it.
struct Packet_C2S_DeleteCDTime {
    static constexpr uint32_t cmdId = C_2_S_DELETE_CD_TIME;
    enum Kind : uint8_t { Building, Levy, Technology = 5, Battle };
    uint8_t kind{}, builder{};
};
struct Packet_S2C_DeleteCDTime {
    uint8_t result{}, kind{}, builder{};
};

// Levies
struct Packet_C2S_Collection {
    static constexpr uint32_t cmdId = C_2_S_COLLECTION;
};
struct Packet_C2S_ForceCollection {
    static constexpr uint32_t cmdId = C_2_S_FORCE_COLLECTION;
};
struct CollectionResult {
    uint8_t trust{}, taxes{};
    uint8_t lacksGold{}, lacksDevotion{};  // 0 if the levy has also brought gold or devotion
};
struct Packet_S2C_Collection : CollectionResult {
    uint32_t coolDown{}, eventId{}, unknown6{};
    constexpr void walk(auto& io) { io(static_cast<CollectionResult&>(*this), coolDown, eventId, unknown6); }
};
struct Packet_S2C_ForceCollection : CollectionResult {
    uint32_t price{}, eventId{}, unknown6{}, unknown7{};
    constexpr void walk(auto& io) { io(static_cast<CollectionResult&>(*this), price, eventId, unknown6, unknown7); }
};
static_assert(wireSize<Packet_S2C_Collection> == 16 && wireSize<Packet_S2C_ForceCollection> == 20);
struct Packet_C2S_EventSelect {
    static constexpr uint32_t cmdId = C_2_S_EVENT_SELECT;
    uint8_t option{};     // the player's decision, 1 or 2
    uint32_t position{};  // index among the events that the player has not answered yet
};

// The farm
struct Packet_C2S_FramHarvest {
    static constexpr uint32_t cmdId = C_2_S_FRAM_HARVEST;
};
struct Packet_S2C_FramHarvest {
    uint8_t result{};
    uint32_t amount{}, coolDown{};
};

// The barracks
struct Packet_C2S_Draft {
    static constexpr uint32_t cmdId = C_2_S_DRAFT;
    uint8_t isFree{};
    uint32_t amount{}, unknown2{};
};
struct Packet_S2C_DraftRes {
    uint32_t soldiers{}, food{};
    uint8_t unknown2{};
};
// Tells the server that the player has drafted soldiers during the battle between servers.
struct Packet_C2S_CrossServerBattleDraftNOTICE {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_BATTLE_DRAFT_NOTICE;
};
struct Packet_S2C_DraftInfo {
    uint8_t freeDrafts{};
    uint32_t unknown1{};
};
struct Packet_S2C_DraftFreeSoldierRes {
    uint8_t freeDrafts{};
    uint32_t soldiers{}, coolDown{};
};

// A purse that lies in the city. `time` identifies it, and is the server time from which the player can take it.
struct Wallet {
    uint32_t time{};
    uint8_t isTaken{};
};
struct Packet_S2C_LoadWalletInfo {
    uint32_t serverTime{};
    List<Wallet> wallets;
};
struct Packet_C2S_GetWalletReward {
    static constexpr uint32_t cmdId = C_2_S_GET_WALLET_REWARD;
    uint32_t time{};
};
struct Packet_S2C_GetWalletReward {
    uint32_t time{}, rewardType{}, rewardValue{}, unknown3{};
};

// People who walk through the city
struct Packet_C2S_PartolNpcReward {
    static constexpr uint32_t cmdId = C_2_S_PATROL_NPC_REWARD;
    uint32_t npcId{}, choice{};
};
struct Packet_S2C_PatrolReward {
    struct Reward {
        uint32_t type{}, value{}, unknown2{};
    };
    List<Reward, uint32_t, 5> rewards;
};
// Requests the bids in the auction between servers.
struct Packet_C2S_CrossServerShopAuctionInfo {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_SHOP_AUCTION_INFO;
};

struct Packet_C2S_IncomeFind {
    static constexpr uint32_t cmdId = C_2_S_INCOME_FIND;
    enum Type { Levy = 1, Harvest, Workshop, Tavern, Jars, AncientCity = 8 };
    uint32_t type{};
};
struct Packet_C2S_FollowerInfo {
    static constexpr uint32_t cmdId = C_2_S_FOLLOWER_INFO;
    PlayerName name;
};

}  // namespace Protocol
