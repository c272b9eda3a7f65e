// Legions, which are alliances of players: their members, applicants, technologies and wars.
#pragma once
#include "net/CoolDown.h"

namespace Protocol {

// The list of legions, and founding a legion

struct CropsIdName {
    uint32_t id{};
    Text<30> name;
};
struct CropsInfo {
    uint32_t id{};
    Text<36> leader;
    uint32_t level{}, country{}, rank{}, members{}, mostMembers{};
    Text<108> declaration;
    Text<135> notice;
};
// A list that begins with the length of its rows in bytes, not with their number.
template <class Row>
struct CropsRows : std::vector<Row> {
    // Reads the byte length first, then as many whole rows as fit. A length of 100 with 36-byte
    // CropsIdName rows (4 for the id, 2 + 30 for the name) gives two rows, and the last 28 bytes
    // stay unread. It takes a Reader only, so such a list can be received but not sent.
    void walk(Reader& io) {
        uint32_t size = 0;
        io(size);
        // The smallest of the three values counts, so a wrong length can't cause a huge allocation
        // or rows beyond the input. left() must come after the length has been read, or it would
        // count those four bytes too. The base class depends on Row, so resize is found only
        // through this.
        this->resize(std::min<size_t>({size, 1800, io.in.left()}) / wireSize<Row>);
        for (Row& row : *this) io(row);
    }
};
using Packet_S2C_LoadAllCropsIdName = CropsRows<CropsIdName>;
using Packet_S2C_LoadCropsInfoPerPage = CropsRows<CropsInfo>;
struct Packet_C2S_LoadCrops {
    static constexpr uint32_t cmdId = C_2_S_LOAD_CROPS_INFO;
};
struct Packet_C2S_LoadCropsInfoPerPage {
    static constexpr uint32_t cmdId = C_2_S_LOAD_CROPS_INFO_PER_PAGE;
    // One reply yields at most five legions, because a CropsInfo row takes 309 bytes and CropsRows
    // stops at 1800. Larger requests would lose rows.
    List<uint32_t, uint32_t> legionIds;
};
struct Packet_C2S_CreateCrops {
    static constexpr uint32_t cmdId = C_2_S_CREATE_CROPS;
    Text<30> name;
    Text<108> declaration;
};
struct Packet_S2C_CreateCrops {
    uint32_t unknown1{};
    Text<30> name;
    uint32_t id{};
    Text<36> leader;
    uint32_t level{}, country{}, rank{}, members{}, mostMembers{};
    // Unlike in CropsInfo, both texts here have uint32_t as a second template argument, so a
    // CropsInfo can't replace these fields.
    Text<108, uint32_t> declaration;
    Text<135, uint32_t> notice;
};
struct Packet_S2C_DisbandCrops {
    uint32_t legionId{};
};

// Joining, leaving and disbanding a legion

struct Packet_S2C_LoadCropsPersonInfo {
    enum State { None, Applying, Member };
    // Check the state before the post: both start at 0, which means None for the state but leader
    // for the post.
    uint8_t state{}, post{};  // the leader's post is 0; higher numbers are lower posts
    uint32_t level{};         // the legion's level
};
struct Packet_C2S_ApplyJoinCrops {
    static constexpr uint32_t cmdId = C_2_S_APPLY_JOIN_CROPS;
    uint32_t legionId{};
};
struct Packet_C2S_ApplyExitCrops {  // withdraws the player's application
    static constexpr uint32_t cmdId = C_2_S_APPLY_EXIT_CROPS;
};
struct Packet_S2C_ApplyExitCrops {
    // The result comes first here, but second in Packet_S2C_ExitCrops. Both fields are bytes, so a
    // mix-up compiles without an error.
    uint8_t result{}, kind{};
    uint64_t memberId{};
};
struct Packet_C2S_ExitCrops {
    static constexpr uint32_t cmdId = C_2_S_EXIT_CROPS;
};
struct Packet_S2C_ExitCrops {
    uint8_t kind{}, result{};
    uint32_t rejoinSeconds{};
};
struct Packet_C2S_CancelDisbadnCrops {
    static constexpr uint32_t cmdId = C_2_S_CANCLE_DISBAND_CROPS;
};
struct Packet_S2C_UpdateDisbandInfo {
    uint8_t unknown1{}, unknown2{};
    CoolDown countdown;
};

// The player's legion

struct CropsMemberInfo {
    // The same struct is a row of the member pages and the end of Packet_S2C_ConfirmApply, so a
    // changed field alters both messages.
    uint64_t id{};
    Text<36> name;
    uint8_t post{};
    uint32_t level{}, contribution{}, rank{}, unknown4{}, worldId{}, area{}, unknown7{};
};
struct Packet_C2S_LoadAllCropsMemberId {
    static constexpr uint32_t cmdId = C_2_S_LOAD_CROPS_MEMBER_ID;
};
struct Packet_S2C_LoadAllCropsMemberId {
    uint64_t ownId{};
    List<uint64_t, uint32_t> memberIds;  // the handler moves the player to the front
};
struct Packet_C2S_LoadCropsMemberInfoPerPage {
    static constexpr uint32_t cmdId = C_2_S_LOAD_CROPS_MEMBER_INFO_PER_PAGE;
    List<uint64_t, uint32_t> memberIds;
};
struct Packet_S2C_LoadCropsMemberInfoPerPage {
    uint32_t unknown1{};
    List<CropsMemberInfo, uint32_t> members;
};
struct Packet_C2S_AdvancePosition {
    static constexpr uint32_t cmdId = C_2_S_ADVANCE_POSITION;
    uint32_t legionId{};
    uint64_t memberId{};
};
struct CropsPost {
    uint64_t memberId{};
    uint8_t post{};
};
struct Packet_S2C_AdvancePosition {
    // Two entries with no count in front, 2 * 9 = 18 bytes. The smaller post number is the higher
    // post.
    std::array<CropsPost, 2> changes;
};
struct Packet_C2S_TransferCropsPosition {
    static constexpr uint32_t cmdId = C_2_S_TRANSFER_CROPS_POSITION;
    uint64_t memberId{};
};
struct Packet_S2C_TransferCropsPosition {
    // The new leader needs no post in this message, since the leader's post is 0.
    uint64_t formerLeaderId{}, leaderId{};
    uint8_t post{};  // the former leader's new post
};
struct Packet_C2S_FireMember {
    static constexpr uint32_t cmdId = C_2_S_FIRE_MEMBER;
    uint64_t memberId{};
};
struct Packet_C2S_DeclareMessage {
    static constexpr uint32_t cmdId = C_2_S_DECLARE_MESSAGE;
    Text<108> text;
};
struct Packet_C2S_UpdateBoardMessage {
    static constexpr uint32_t cmdId = C_2_S_UPDATE_BOARD_MESSAGE;
    Text<135> text;
};

// Applicants

struct CropsApplyMemberInfo {
    uint64_t id{};
    Text<36> name;
    uint32_t level{}, prestige{}, contribution{}, worldId{}, area{};
};
struct Packet_C2S_LoadAllCropsApplyMemberId {
    static constexpr uint32_t cmdId = C_2_S_LOAD_CROPS_APPLY_MEMBER_ID;
};
// Only ids arrive here. Names and levels follow through
// Packet_C2S_LoadCropsApplyMemberInfoPerPage, which takes a list of the same type.
struct Packet_S2C_LoadAllCropsApplyMemberId {
    List<uint64_t, uint32_t> ids;
};
struct Packet_C2S_LoadCropsApplyMemberInfoPerPage {
    static constexpr uint32_t cmdId = C_2_S_LOAD_CROPS_APPLY_MEMBER_INFO_PER_PAGE;
    List<uint64_t, uint32_t> ids;
};
struct Packet_S2C_LoadCropsApplyMemberInfoPerPage {
    List<CropsApplyMemberInfo, uint32_t> applicants;
};
struct Packet_C2S_ConfirmApply {
    static constexpr uint32_t cmdId = C_2_S_CONFIRM_APPLY;
    uint64_t applicantId{};
};
struct Packet_S2C_ConfirmApply {  // the server sends it to the new member, and to the officer who has accepted him
    uint32_t unknown1{}, legionId{}, unknown3{};
    // The id in here is the new member's. A receiver with another id is the officer.
    CropsMemberInfo member;
};
struct Packet_C2S_RefuseApply {
    static constexpr uint32_t cmdId = C_2_S_REFUSE_APPLY;
    uint64_t applicantId{};
};
struct Packet_C2S_CropsAutoJionSetting {
    static constexpr uint32_t cmdId = C_2_S_CROPS_AUTO_JION_SETTING;
    // "20,5000" makes the server accept each applicant who has reached level 20 and a contribution of 5000. "-1,-1"
    // switches this off. An empty text only requests the setting.
    Text<210> setting;
};
struct Packet_S2C_CropsAutoJionSetting {
    // Unlike the request's text, this one has no fixed capacity of 210.
    std::string setting;
};

// Technologies

struct CropsTechnology {
    uint32_t id{}, level{}, progress{};
};
struct Packet_C2S_LoadCropsTechnology {
    static constexpr uint32_t cmdId = C_2_S_LOAD_CROPS_TECHNOLOGY;
    uint32_t legionId{};
};
struct Packet_S2C_LoadCropsTechnology {
    uint32_t defaultId{};
    List<CropsTechnology, uint32_t> technologies;
};
struct Packet_C2S_DefaultContribute {
    static constexpr uint32_t cmdId = C_2_S_DEFAULT_CONTRIBUTE;
    uint32_t techId{};
};
struct Packet_C2S_Contribute {
    static constexpr uint32_t cmdId = C_2_S_CONTRIBUTE;
    uint32_t techId{}, level{}, amount{};
};
struct Packet_C2S_GoldContribute {
    static constexpr uint32_t cmdId = C_2_S_GOLD_CONTRIBUTE;
    uint32_t techId{}, gold{};
};
struct Packet_C2S_PerDayContribute {
    static constexpr uint32_t cmdId = C_2_S_PER_DAY_CONTRIBUTE;
};
struct Packet_S2C_PerDayContribute {
    // These are totals for the day, so a new message replaces the old values and must not be added
    // to them.
    uint32_t donated{}, gold{};  // silver and gold that the player has donated today
};

// Wars

struct CropsWarSlot {
    // Takes 10 bytes on the wire, but usually 12 in memory because of padding, so use wireSize and
    // not sizeof.
    uint32_t legionId{}, worldId{};
    uint8_t hour{}, minute{};
    // Compares all four fields: 20:00 and 20:30 are different slots for the same legion and world.
    // A slot has no date, so the same time on another day compares equal.
    bool operator==(const CropsWarSlot&) const = default;
};
struct PlayerInfo_T {
    // The post stands before the name here, but after it in CropsMemberInfo.
    uint64_t id{};
    uint8_t post{};
    Text<36> name;
    uint8_t unknown4{};
};
struct Packet_C2S_GetCropsName {
    static constexpr uint32_t cmdId = C_2_S_GET_CROPS_NAME;
};
struct Packet_C2S_LoadAllMemberInfoFromMutilBattle {
    static constexpr uint32_t cmdId = C_2_S_LOAD_ALL_MEMBER_INFO_FROM_MUTI_BATTLE;
    CropsWarSlot slot;
};
struct Packet_S2C_LoadMemberInfoFromMutilBattle {
    uint16_t unknown1{};
    uint32_t unknown2{};
    uint8_t unknown3{}, unknown4{};
    // Uses the default template arguments of List, while the other lists of legion messages pass
    // uint32_t. Adding it here could change the layout.
    List<PlayerInfo_T> members;
};
struct Packet_C2S_LoadSingleMemberFromMutilBattle {
    static constexpr uint32_t cmdId = C_2_S_LOAD_SINGLE_MEMBER_FROM_MUTI_BATTLE;
    uint64_t memberId{};
    CropsWarSlot slot;
};
struct Packet_S2C_LoadSingleMemberFromMutiBattle {
    uint32_t unknown1{};
    uint64_t id{};
    Text<36> name;
    uint8_t post{};
    uint32_t level{}, contribution{}, rank{}, worldId{}, area{}, unknown10{};
};
struct Packet_C2S_HasJoinedMutiBattle {
    static constexpr uint32_t cmdId = C_2_S_HAS_JOINED_MUTI_BATTLE;
    CropsWarSlot slot;
};
struct Packet_C2S_RequestJoinOrQuitMutilBattle {
    static constexpr uint32_t cmdId = C_2_S_REQUEST_JOIN_OR_QUIT_MUTI_BATTLE;
    enum Action { Join = 1, Quit = 255 };
    // Must stay unsigned: an int8_t would hold 255 as -1 and never equal Quit. The initial 0 is
    // neither action, so the sender has to set it.
    uint8_t action{};
    CropsWarSlot slot;
};
struct Packet_S2C_HandleJoinOrQuitRes {
    // Compare the kind with Join to tell the replies apart. Quit is no reliable test, as the value
    // for a withdrawal isn't fixed.
    uint8_t kind{}, result{};  // `kind` is 1 in the reply to a sign-up, and another value in the reply to a withdrawal
};
struct Packet_S2C_AddMemberMutilBattle {
    uint32_t unknown1{};
    uint8_t post{}, unknown3{}, unknown4{};
    uint64_t id{};
    Text<36> name;
};
struct Packet_C2S_RemoveMemberFromMutilBattle {
    static constexpr uint32_t cmdId = C_2_S_REMOVE_MEMBER_FROM_MUTI_BATTLE;
    uint64_t memberId{};
    CropsWarSlot slot;
};
struct Packet_S2C_DelMemberMutiBattle {
    uint64_t memberId{};
    uint32_t unknown2{};
    uint8_t unknown3{}, unknown4{};
};
struct Packet_C2S_GetMutiBattleLimit {
    static constexpr uint32_t cmdId = C_2_S_GET_MUTI_BATTLE_LIMIT;
    uint32_t legionId{};
};
struct Packet_S2C_GetMutiBattleLimit {
    uint32_t level{};
    // The largest post number that is admitted, because higher numbers are lower posts. With 3,
    // posts 0 to 3 qualify; with 0, only the leader does.
    uint8_t lowestPost{};
};
struct Packet_C2S_SetMutilBattleLimit {
    static constexpr uint32_t cmdId = C_2_S_SET_MUTI_BATTLE_LIMIT;
    // The lowest post takes four bytes here but one byte in Packet_S2C_GetMutiBattleLimit, so the
    // two messages can't share a struct.
    uint32_t legionId{}, level{}, lowestPost{};
};

}  // namespace Protocol
