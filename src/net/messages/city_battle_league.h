// The league, in which the player is matched with an opponent.
#pragma once
#include "net/CoolDown.h"
#include "net/ReportHost.h"

namespace Protocol {

// A text whose length is signed. A negative length means an empty text.
template <size_t N>
struct TournamentText : Text<N, int16_t> {
    using Text<N, int16_t>::Text;
    std::string str() const { return this->length > 0 ? Text<N, int16_t>::str() : ""; }
};

struct Packet_S2C_TournamentLoad {
    enum State { Idle, Matching, Matched };
    CoolDown secondsLeft;  // until the league stops matching players
    int16_t state{};
    int32_t waitLeft{};  // above 0 if the matched battle hasn't begun yet
    int16_t rank{};
    int32_t points{};
    int32_t bandPoints{};  // these points decide the player's class, its rewards, and the limit of `gained`
    // Merit from the league that counts towards the player's limit.
    int32_t gained{};
};
static_assert(wireSize<Packet_S2C_TournamentLoad> == 24);

// In the following replies, a `result` of 0 means success.
struct Packet_S2C_TournamentEnterMatch {
    uint8_t result{};
    uint32_t value{};
};
struct PackeT_S2C_TournamentCancelMatch {
    int16_t result{};
};
struct Packet_S2C_TournamentSaveFormation {
    int16_t result{};
};
struct Packt_S2C_TournamentUpdateFormation {
    int16_t result{};
};
struct Packet_S2C_TournamentStateNotify {
    uint32_t state{};
};

struct TournamentGeneral {
    uint32_t generalId{};
    uint16_t value16{};
    int16_t quality{};
};
struct Packet_S2C_TournamentMatchNotify {
    // Not 0 if the opponent's generals are hidden. The player can then move his own generals to other places, but not
    // replace them.
    int16_t hidden{};
    SecondsLeft<int16_t> countdown;  // until the battle
    TournamentText<30> text30;
    TournamentText<48> serverId;
    uint64_t key64{};
    TournamentText<36> name;
    int16_t level{}, country{};
    int32_t fightForce{};
    uint16_t headKind{};  // 3 to 5: `headId` is a lord's portrait; otherwise it is a general
    uint32_t headId{}, value32{};
    List<TournamentGeneral, int16_t> generals;
};
struct Packet_S2C_TournamentBattleResult {
    int16_t value16{};
    TournamentText<30> text30;
    uint64_t reportId{};
    ReportHost reportHost;  // empty for the host of the player's own server
};

struct TournamentBattleResultGeneral {
    uint32_t generalId{};
    int16_t position{};               // place in the formation, 1 to 9
    std::array<uint64_t, 9> items{};  // the lower half of each number is the item's unique id
};
static_assert(wireSize<TournamentBattleResultGeneral> == 78);
struct Packet_S2C_TournamentMyFormation {
    uint32_t formationId{};  // 0 if the player hasn't saved a formation
    List<TournamentBattleResultGeneral, int16_t, 5> generals;
};

struct TournamentPlayer {
    int16_t rank{};
    int32_t points{};
    TournamentText<30> text30;
    TournamentText<48> serverId;
    uint64_t key64{};
    TournamentText<36> name;
    int16_t level{}, country{};
    int32_t fightForce{};
};
static_assert(wireSize<TournamentPlayer> == 142);
// A part of the ranking. The handler collects all parts in one list, sorted by rank.
struct Packet_S2C_TournamentLoadRank {
    List<TournamentPlayer, int16_t, 10> players;
};
struct Packet_S2C_TournamentLoadRankEnd {
    int16_t ownRank{};
    int32_t ownFightForce{};
};

struct TournamentLog {
    TournamentText<48> server;
    uint64_t key64{};
    TournamentText<36> name;
    int16_t detail{};  // 0 if the player has lost
    int32_t amount1{}, amount2{};
    TournamentText<48> text48;
    int16_t mark{};  // chooses the picture beside the battle
    uint64_t reportId{};
    int32_t battleTime{};
    ReportHost reportHost;  // empty for the host of the player's own server
};
static_assert(wireSize<TournamentLog> == 232);
struct Packet_S2C_TournamentLoadLog {
    List<TournamentLog, int16_t, 10> logs;  // the handler sorts them, the latest battle first
};

struct Packet_C2S_TournamentLoad {
    static constexpr uint32_t cmdId = C_2_S_TOURNAMENT_LOAD;
};
struct Packet_C2S_TournamentEnterMatch {
    static constexpr uint32_t cmdId = C_2_S_TOURNAMENT_ENTER_MATCH;
    uint32_t formationId{};
};
struct Packet_C2S_TournamentMyFormation {
    static constexpr uint32_t cmdId = C_2_S_TOURNAMENT_MY_FORMATION;
};
struct Packet_C2S_TournamentUpdateFormation {
    static constexpr uint32_t cmdId = C_2_S_TOURNAMENT_UPDATE_FORMATION;
    uint32_t formationId{};
    std::array<TournamentBattleResultGeneral, 5> generals{};
};
struct Packet_C2S_TournamentCancelMatch {
    static constexpr uint32_t cmdId = C_2_S_TOURNAMENT_CANCEL_MATCH;
};
struct Packet_C2S_TournamentSaveFormation {
    static constexpr uint32_t cmdId = C_2_S_TOURNAMENT_SAVE_FORMATION;
    uint32_t formationId{};
};
struct Packet_C2S_TournamentLoadRank {
    static constexpr uint32_t cmdId = C_2_S_TOURNAMENT_LOAD_RANK;
};
struct Packet_C2S_TournamentLoadLog {
    static constexpr uint32_t cmdId = C_2_S_TOURNAMENT_LOAD_LOG;
};
struct Packet_C2S_TournamentReadyNotift {
    static constexpr uint32_t cmdId = C_2_S_TOURNAMENT_READY_NOTIFY;
};

}  // namespace Protocol
