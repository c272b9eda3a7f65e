// The travel board, which is a game with dice: throws, squares, inns and the casino.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct TravelHotelInfo {
    uint32_t squareId{}, endTime{}, benefit{};
    uint16_t buyTimes{};  // each purchase doubles the price of the inn
    Text<36> ownerName;
};
static_assert(wireSize<TravelHotelInfo> == 52);
struct Packet_C2S_EnterTravelWorld {
    static constexpr uint32_t cmdId = C_2_S_ENTER_TRAVEL_WORLD;
};
struct Packet_S2C_EnterTravelWorld {
    int16_t stepIndex{};
    int32_t buffState{};  // lowest four bits: kind of the buff; the others: steps since it began
    int16_t leftTimes{};
    int32_t buyDiceTimes{}, forceDiceTimes{};
    uint8_t squareDone{};
    uint32_t bankerDice{}, playerDice{};  // dice of an unfinished casino game, one in each of the three lower bytes
    int32_t gambleCash{};
    uint8_t isGambling{}, terminalPending{};
    std::vector<TravelHotelInfo> hotelList;  // only inns that have had an owner

    // In the message, other fields lie between the number of inns and the inns. A `List` can't read this, because it
    // expects the inns right after their number.
    template <class IO>
    constexpr void walk(IO& io) {
        uint16_t count = uint16_t(hotelList.size());
        io(stepIndex, buffState, leftTimes, count, buyDiceTimes, forceDiceTimes, squareDone);
        io(bankerDice, playerDice, gambleCash, isGambling, terminalPending);
        if constexpr (reads<IO>) hotelList.resize(std::min<size_t>(count, io.in.left() / wireSize<TravelHotelInfo>));
        for (TravelHotelInfo& hotel : hotelList) io(hotel);
        if constexpr (reads<IO>)
            if (hotelList.size() < count) io.in.fallShort();
    }
};

// Throws
struct Packet_C2S_PlayDice {
    static constexpr uint32_t cmdId = C_2_S_PLAY_DICE;
};
struct Packet_S2C_PlayDice {
    uint8_t diceNumber{};
    uint32_t unknown2{};
};
struct Packet_C2S_ForceForward {
    static constexpr uint32_t cmdId = C_2_S_FORCE_FORWARD;
    uint8_t diceNumber{};
};
struct Packet_S2C_ForceFoward {
    uint8_t diceNumber{};
};
struct Packet_C2S_TravelBuyTimes {
    static constexpr uint32_t cmdId = C_2_S_TRAVEL_BUY_TIMES;
};
struct Packet_S2C_TravelBuyTimes {
    uint8_t buyResult{};  // 1 if the player has got another throw
};

// Squares
struct Packet_C2S_GetTravelResult {
    static constexpr uint32_t cmdId = C_2_S_GET_TRAVEL_RESULT;
};
struct Packet_C2S_GetTerminalReward {
    static constexpr uint32_t cmdId = C_2_S_GET_TERMINAL_REWARD;
};
struct TravelRewardInfo {
    int32_t rewardKind{}, rewardAmount{};
};
using AnimalRewardInfo = TravelRewardInfo;
struct Packet_S2C_MeetTreasure {
    TravelRewardInfo reward;
};
struct Packet_S2C_ArriveTerminal {
    List<TravelRewardInfo> rewards;
};
struct Packet_S2C_ArriveStage {
    int32_t extraThrows{};
};
struct Packet_S2C_MeetBuff {
    uint8_t buffKind{};
};
struct Packet_S2C_MeetAdventrue {
    int32_t npcId{};
};
struct Packet_S2C_MeetRewardOrder {
    int32_t rewardAmount{};
};
struct Packet_C2S_TravelBattle {
    static constexpr uint32_t cmdId = C_2_S_TRAVEL_BATTLE;
    uint8_t squareKind{};
};
struct Packet_S2C_GetAnimalReward {
    List<AnimalRewardInfo> rewards;
};

// Inns
struct Packet_S2C_PayTaxes {
    uint8_t taxKind{};  // 0 for an inn, 1 for a black inn, which players fight for
    uint32_t squareId{};
    int32_t buyTimes{}, taxMoney{};
    Text<36> name;
};
static_assert(wireSize<Packet_S2C_PayTaxes> == 51);
struct Packet_C2S_BuyHotel {
    static constexpr uint32_t cmdId = C_2_S_BUY_HOTEL;
};
struct Packet_S2C_BuyHotel {
    uint8_t buyResult{};  // 1 if the player has bought the inn
};
struct Packet_S2C_TravelChangeOwner {
    uint32_t squareId{};
    Text<36> ownerName;  // empty if the inn no longer has an owner
};
struct Packet_C2S_BlackShopMsg {
    static constexpr uint32_t cmdId = C_2_S_BLACK_SHOP_MSG;
};
struct BlackShopMsgInfo {
    Text<36> rivalName;
    uint8_t isDefender{}, isLost{};
    uint32_t lostAmount{};
    uint64_t battleReportId{};
};
static_assert(wireSize<BlackShopMsgInfo> == 52);
struct Packet_S2C_TravelBlackShopMsg {
    List<BlackShopMsgInfo> battles;
};

// The casino
enum GambleSide : uint8_t { BankerThrows, PlayerThrows };
struct Packet_C2S_Gamble {
    static constexpr uint32_t cmdId = C_2_S_GAMBLE;
    uint8_t thrower{};
};
struct Packet_S2C_Gamble {
    uint8_t thrower{};
    std::array<uint8_t, 3> dice{};
    uint32_t unknown3{};
};
struct Packet_C2S_GetCambleCash {
    static constexpr uint32_t cmdId = C_2_S_GET_GAMBLE_CASH;
};
struct Packet_S2C_WinGamble {
    uint8_t resultKind{};    // 0 for an ordinary result, 1 if three equal dice win a special prize
    int32_t gambleAmount{};  // 0 if the server hasn't told the amount; `CTravelLayer` then calculates it
};

}  // namespace Protocol
