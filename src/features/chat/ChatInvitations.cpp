// Joins a team through an invitation in the chat. The next screen reads the link from `G::m_chatAutoJoinTeamStr`.
#include "config/CCGameEntityManager.h"
#include "config/lookups/campaigns.h"
#include "config/lookups/entries.h"
#include "features/chat/CCChatDialog.h"
#include "features/city_battle/CityEnterScene.h"
#include "features/towers/CCMilleniumPrisonLayer.h"
#include "scenes/CCGameCampainSence.h"
#include "state/campaign.h"
#include "state/chat.h"
#include "state/npc_team.h"
#include "state/towers_prison.h"
#include "web/CCResourceDownload.h"

static uint64_t field(size_t place) { return std::strtoull(G::m_chatAutoJoinTeamStr[place].c_str(), nullptr, 10); }

void CCChatDialog::followInvitation(const Fields& fields) {
    static const struct {
        const char* kind;
        size_t fields;
        void (CCChatDialog::*join)();
    } kinds[] = {{InvitationTo::CampaignTeam, 8, &CCChatDialog::askForCampaignTeam},
                 {InvitationTo::PrisonTeam, 4, &CCChatDialog::joinPrisonTeam},
                 {InvitationTo::CityBattle, 1, &CCChatDialog::joinCityBattleTeam}};
    for (const auto& [kind, count, join] : kinds) {
        if (fields[0] != kind || fields.size() < count) continue;
        G::m_chatAutoJoinTeam = false;  // otherwise an earlier invitation would lead to this team
        G::m_chatAutoJoinTeamStr = fields;
        return (this->*join)();
    }
}

// Fields of the link: kind, campaign, server, team, army, two fields that aren't used here, and a last field, which is
// 0 for an ordinary campaign.
void CCChatDialog::askForCampaignTeam() {
    if (G::createId != 0) return refuse("dialog.af.error1");
    request(
        Protocol::Packet_C2S_QueryMutiNpcBattle{uint32_t(field(4)), uint32_t(field(1)), field(3),
                                                G::m_chatAutoJoinTeamStr[2]},
        {S_2_C_MUTI_NPC_BATTLE_QUERY},
        [this, invitation = G::m_chatAutoJoinTeamStr] {
            G::m_chatAutoJoinTeamStr = invitation;  // the player may have tapped another invitation meanwhile
            joinCampaignTeam();
        },
        Quietly);
}
void CCChatDialog::joinCampaignTeam() {
    const auto& [status, playerCount] = G::m_queryNpcMutiBattle;
    if (status == 2) return refuse("lk.campass.text4");
    if (status == 0) return refuse("lk.campass.text5");
    const int campaign = int(field(1));
    if (!CCDataTools::getCampaginCfg(campaign)) return refuse("lk.campass.text6");
    const CCXMLData army = CCGameEntityManager::getCampaignMap(campaign).object(int(field(4)));
    if (playerCount >= army.child("Legion").number("maxPlayer")) return refuse("lk.campass.text5");
    G::m_chatAutoJoinTeam = true;
    CCGameCampainSence::enter(campaign, field(7) != 0 ? 3 : 1);
}

// Fields of the link: kind, boss, server, team.
void CCChatDialog::joinPrisonTeam() {
    constexpr int prison = 19;
    const CCXMLData boss = CCDataTools::getKingTowerBossXML(int(field(1)));
    if (!G::isPassInstance(prison)) return refuse("lk.campass.text8");
    if (!boss || G::mainLevel() < boss.number("lvLimit")) return refuse("lk.campass.text4");
    G::m_chatAutoJoinTeamStr[3] = to_str(field(3));
    G::m_chatAutoJoinTeam = true;
    G::knightTowerTeamVec.clear();
    G::KnightTowerNumInfo.bossId = uint32_t(field(1));
    CCDirector::shared().replaceScene(make<CCMilleniumPrisonScene>());
}

void CCChatDialog::joinCityBattleTeam() {
    constexpr int neededLevel = 81;
    if (G::mainLevel() < neededLevel) return refuse("lk.campass.text7");
    CCResourceDownload::need({"UI/a/a{506,491,493}.png"}, [](bool areThere) {
        if (!areThere) return;
        G::m_chatAutoJoinTeam = true;
        CityEnterScene::enter();
    });
}
