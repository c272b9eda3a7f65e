// Letters and reports in the mail box.
#pragma once
#include "net/Message.h"

namespace Protocol {

// An entry in the list of letters, without the letter's contents.
struct MailIdTypes {
    uint64_t id{};
    uint32_t unknown8{};
    uint8_t kind{}, unknown13{};
    uint8_t rewardDone{};  // 1 if the player has no attachments to take
};
static_assert(wireSize<MailIdTypes> == 15);

struct MailInfo {
    enum Kind : uint8_t { Player, System, Battle, News };

    uint64_t id{};
    std::string sender;
    uint8_t readFlag{}, get_state{};  // `get_state` is 1 if the player has taken the attachments
    uint8_t kind{};
    std::string title, content;
    std::string reward;  // the attachments as JSON; empty if there are none
    uint32_t year{};
    uint8_t season{};
    uint32_t sendTime{};             // time of the day, in seconds
    std::vector<std::string> links;  // the handler fills it with the links in `content`

    bool stillHolds() const { return !reward.empty() && !get_state; }

    constexpr void walk(auto& io) {
        io(id, sender, readFlag, get_state, kind, title, content, reward, year, season, sendTime);
    }
};

struct Packet_C2S_SendMail {
    static constexpr uint32_t cmdId = C_2_S_SEND_MAIL;
    PlayerName recipient;
    Text<135> title;
    Text<1365> content;
};
static_assert(4 + wireSize<Packet_C2S_SendMail> == 1546);
// Requests the contents of up to five letters.
struct Packet_C2S_RecvMail {
    static constexpr uint32_t cmdId = C_2_S_RECV_MAIL;
    uint8_t count{};
    std::array<uint64_t, 5> ids{};
};
struct Packet_C2S_DelMail {
    static constexpr uint32_t cmdId = C_2_S_DEL_MAIL;
    uint64_t mailId{};
};
struct Packet_C2S_DelAllMail {
    static constexpr uint32_t cmdId = C_2_S_DEL_ALLMAIL;
    int8_t kind{};  // -1 for all kinds
};
struct Packet_C2S_ReadMail {
    static constexpr uint32_t cmdId = C_2_S_READL_MAIL;
    uint64_t mailId{};
};
struct Packet_C2S_MailInfo {
    static constexpr uint32_t cmdId = C_2_S_MAIL_INFO;
};
struct Packet_C2S_MailReward {
    static constexpr uint32_t cmdId = C_2_S_MAIL_REWARD;
    uint64_t mailId{};
};

struct Packet_S2C_MailListIds {
    List<MailIdTypes, uint8_t, 50> mails;
};
struct Packet_S2C_MailInfo {
    Block<MailInfo> mails;
};
struct Packet_S2C_NewMail {
    uint64_t mailId{};
    uint8_t kind{};
};
struct Packet_S2C_DelMailRes {
    enum Result : uint8_t { One, All, Failed };
    uint8_t result{};
    uint64_t mailId{};
};
struct Packet_S2C_GetRewardReply {
    uint64_t mailId{};
    uint8_t result{};  // 1 if the player has got the attachments
};

}  // namespace Protocol
