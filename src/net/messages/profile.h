// The player's portraits and titles, the rankings, and gift codes.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_C2S_MasterTitleInfo {
    static constexpr uint32_t cmdId = C_2_S_MASTER_TITLE_INFO;
};
struct Packet_C2S_MasterTitleSelect {
    static constexpr uint32_t cmdId = C_2_S_MASTER_TITLE_SELECT;
    uint32_t kind{};
};
struct Packet_S2C_MasterTitleInfo {
    uint32_t selected{};                    // the kind of title that the player wears
    uint32_t level1{}, level2{}, grade3{};  // the player's title of each kind; 0 if he has none
};

struct Packet_C2S_MasterLoadHeadPortrait {
    static constexpr uint32_t cmdId = C_2_S_MASTER_LOAD_HEAD_PORTRAIT;
};
struct Packet_S2C_LoadMasterHeadPortrait {
    List<uint16_t, int16_t> specialTypes;
};
struct Packet_S2C_MasterImgBuyList {
    List<uint32_t, int32_t> ids;
};
struct Packet_C2S_SetMasterHeadPortrait {
    static constexpr uint32_t cmdId = C_2_S_MASTER_SET_HEAD_PORTRAIT;
    uint16_t type{}, id{};
};
struct Packet_C2S_MasterBuyHeadPortrait {
    static constexpr uint32_t cmdId = C_2_S_MASTER_BUY_HEAD_PORTRAIT;
    uint32_t id{};
};
struct Packet_S2C_MasterImgBuy {
    uint32_t answer{};
};
struct Packet_S2C_SendMasterImg {  // the portrait that the player uses now
    uint16_t kind{}, id{};
};

struct Packet_C2S_LoadRankInfo {
    static constexpr uint32_t cmdId = C_2_S_LOAD_RANK_INFO;
    enum Type : uint8_t { Victories, Level, Force, Prestige = 4 };
    uint8_t type{}, page{};  // the first page is 1
};
struct Packet_S2C_LoadRankInfo {
    struct Entry {
        Text<36> name;
        uint32_t country{};
        int32_t value{};
    };
    uint8_t type{};
    uint32_t total{};
    List<Entry> entries;  // players on the requested page
};
struct Packet_S2C_RankSelfInfo {
    int32_t first{}, second{};
};

struct Packet_C2S_ExternalAccountGiftPay {
    static constexpr uint32_t cmdId = C_2_S_EXTERNAL_ACCOUNT_GIFT_PAY;
    std::array<char, 50> code{};
};
struct Packet_S2C_ExternalAccountGiftPay {
    uint8_t result{};
    std::array<uint32_t, 19> amounts{};  // one amount for each type of reward that a gift code can bring
};

}  // namespace Protocol
