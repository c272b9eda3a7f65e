/*
 * Takes a player from the server's answer to the login up to the loaded role. A refusal stops
 * everything, and otherwise the number of characters decides whether the game asks for a list of
 * accounts, asks for the one character, or goes on without any. When the server reports that the
 * role's data is complete, a burst of requests fetches the rest. Code elsewhere can follow the
 * progress through the flags in `G::s2c_msg`, so they are cleared or set here by hand at certain
 * points.
 */
#include "state/login.h"

#include "config/CCDataTools.h"
#include "engine/Log.h"
#include "net/CCCmdManager.h"
#include "net/Handlers.h"
#include "net/messages/activities.h"
#include "net/messages/ancient_city.h"
#include "net/messages/campaign.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/daily_tasks.h"
#include "net/messages/elite_campaign.h"
#include "net/messages/family.h"
#include "net/messages/generals.h"
#include "net/messages/items.h"
#include "net/messages/mail.h"
#include "net/messages/mini_games.h"
#include "net/MyThread.h"
#include "state/chat.h"
#include "state/city_battle.h"
#include "state/GlobelValue.h"
#include "state/newDay.h"

using namespace Protocol;

namespace {

void login_result(const Packet_S2C_LoginResult& login) {
    // Any result but 0 is a refusal. The function then returns before it enters a role or sends a
    // request.
    G::isLoginRefused = login.result != 0;
    if (G::isLoginRefused)
        return logLine(
            "the game server has refused the login with the result %d. Are the settings login_digits and signing_text "
            "right?",
            login.result);
    // With 0 characters the role enters and no request follows. With 1, `LoadCharInfo` is sent.
    // With 2, the function returns before `roleEnters`, because no role has been chosen yet.
    constexpr uint8_t none = 0, several = 2;
    if (login.characters == several) return send(Packet_C2S_LoadMultiAccount());
    roleEnters(MyThread::username, MyThread::SERVER_ID);
    if (login.characters != none) return send(Packet_C2S_LoadCharInfo());
    Until::reached(AnotherRole);  // clear the last role's data, because the role may have been deleted
    // Only an account without characters gets this far, so this flag stays untouched on the other
    // paths. The handler is registered as `unmarked` for this reason.
    G::s2c_msg[S_2_C_LOGIN_RESULT] = true;
}

// Swaps campaign 32 with campaign 29, 30 or 31: 5, 30, 8, 32 becomes 5, 32, 8, 30. The first entry never moves.
void reorderCampaigns(std::vector<uint16_t>& passed) {
    // Index 0 can mean "not found yet" because the search starts at 1. Empty lists and lists with
    // one entry stay as they are.
    size_t extra = 0, regular = 0;
    for (size_t i = 1; i < passed.size(); ++i) {
        if (passed[i] == 32) extra = i;
        if (passed[i] >= 29 && passed[i] <= 31) regular = i;
        // Stops at the first complete pair. A second call on the same list would swap the two
        // back, so call this once for each list received.
        if (extra && regular) return std::swap(passed[extra], passed[regular]);
    }
}

// The server has sent the role's data. Requests what the screens will need next.
void char_load_end(uint32_t, Rorize::Buffer&) {
    reorderCampaigns(G::charInfo.campaigns);
    countFromNow();
    // Clear these flags before sending the requests below. Otherwise a flag left from an earlier
    // reply would look like the answer to the new request.
    for (const uint32_t asked :
         {S_2_C_DRAFT_INFO, S_2_C_LOAD_COLLECTION_INFO, S_2_C_VITALITY_INFO, S_2_C_LOAD_PLAYER_ACTIVITY_INFO})
        G::s2c_msg[asked] = false;
    send(Packet_C2S_LoadAppointInfo());
    send(Packet_C2S_DraftInfo());
    send(Packet_C2S_LoadCollectionInfo());
    send(Packet_C2S_MailInfo());
    send(Packet_C2S_LoadVitality());
    CCDataUitls::addSystemChatMsg(CCDataTools::getGameString("sys.welcome.server") + MyThread::SERVER_NAME);
    send(Packet_C2S_GeneralSchoolChildrenInfo());
    send(Packet_C2S_BosomFriendInfo());
    send(Packet_C2S_PlayJarInfo());
    send(Packet_C2S_AncientCityEnter());
    send(Packet_C2S_CityDefenseBattleLoadChallengeNum());
    send(Packet_C2S_LoadDayTask());
    for (uint32_t map = 1; map <= 3; ++map) send(Packet_C2S_EliteInstanceInfo{map});
    if (!G::isLoadItems) send(Packet_C2S_EquipmentLoadAll());
    if (!G::isloadFormationInfo) send(Packet_C2S_AllFormationInfo());
    send(Packet_C2S_LoadPlayerActivityInfo());
    send(Packet_C2S_Show_jades_num());
    send(Packet_C2S_LoadRewardResourceInfo());
    // Forget the old status first, so that it can't pass for the current one while the reply is on
    // its way.
    G::s_cityDefenseBattleStatus.state = Packet_S2C_CityDefenseBattleStatus::Unknown;
    send(Packet_C2S_CityDefenseBattleLoadStatus());
    send(Packet_C2S_RedPacketsInfo());
}

const Handlers NAMELESS{
    unmarked(take<login_result>(S_2_C_LOGIN_RESULT)),
    keep<&G::s_modifyAccountName>(S_2_C_MODITY_ACCOUNT_NAME),
    keep<&G::s_modifyAccountNameCost>(S_2_C_MODITY_ACCNAME_COST),
    keep<&G::createNameResult>(S_2_C_ACCOUNT_CREATENAME),
    keep<&G::createResult>(S_2_C_ACCOUNT_CREATE),
    keep<&G::randName>(S_2_C_RAND_NAME),
    ofAllRoles(keep<&G::multiInfo>(S_2_C_ACCOUNT_MULTI_INFO)),
    keep<&G::changeNameInfo>(S_2_C_ACCOUNT_CHANGENAME),
    keep<&G::enterGameInfo>(S_2_C_ENTER_GAME),
    keep<&G::updateAccount>(S_2_C_UPDATE_DEFAULT_ACCOUNT),
    takeBytes<char_load_end>(S_2_C_CHAR_LOAD_END),
};
const Until NAMELESS(EachLogin, G::s_isFirstInGame);

}  // namespace
