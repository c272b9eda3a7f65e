// The jar game: the player breaks jars for the prizes inside.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_S2C_PlayJarInfo {
    int32_t freeHits{}, paidHits{};
    uint32_t jarBrokenMask{}, jarWonMask{};
    uint32_t highBrokenMask{}, highWonMask{};  // the same masks for the second jar game, which has "high" jars
    uint32_t pricePercent{};
};

struct Packet_C2S_PlayJarInfo {
    static constexpr uint32_t cmdId = C_2_S_PLAY_JAR_INFO;
};
struct Packet_C2S_PlayJarLeave {
    static constexpr uint32_t cmdId = C_2_S_PLAY_JAR_LEAVE;
};

// `gameType` is 0 for the usual jars, 1 for the "high" ones.
struct Packet_C2S_PlayJarHit {
    static constexpr uint32_t cmdId = C_2_S_PLAY_JAR_HIT;
    uint32_t jarIndex{}, gameType{};
};
struct Packet_S2C_PlayJarHit {
    uint32_t prizeIndex{}, jarIndex{}, gameType{};
};
struct Packet_C2S_PlayJarbomb {
    static constexpr uint32_t cmdId = C_2_S_PLAY_JAR_BOMB;
    uint32_t gameType{};
};
struct Packet_S2C_PlayJarBomb {
    uint32_t value{};
};
struct Packet_C2S_PlayJarReset {
    static constexpr uint32_t cmdId = C_2_S_PLAY_JAR_RESET;
    uint32_t gameType{};
};
struct Packet_S2C_PlayJarReset {
    uint32_t value{};
};

struct PlayJarRecord {
    Text<36> name;
    uint32_t costType{}, value{};

    bool operator==(const PlayJarRecord&) const = default;
};
struct Packet_S2C_PlayJarRecord {
    List<PlayJarRecord, uint32_t, 20> records;
};

}  // namespace Protocol
