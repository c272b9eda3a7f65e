#include "features/towers/CCMilleniumPrisonLayer.h"

#include "config/lookups/campaigns.h"
#include "features/towers/CCMilleniumPrisonArmyFightLayer.h"
#include "features/towers/CCMilleniumPrisonBossGoodsLayer.h"
#include "features/towers/Towers.h"
#include "login/road/CCSocketErrorLayer.h"
#include "net/messages/character.h"
#include "net/Until.h"
#include "scenes/maps/CWorldScene.h"
#include "state/chat.h"
#include "state/towers_prison.h"
#include "ui/keepText.h"
#include "ui/withIcon.h"
#include "web/CCResourceDownload.h"

using namespace Protocol;

static const Opens<CCMilleniumPrisonScene> NAMELESS{[] {
    G::KnightTowerNumInfo.bossId = 1;
    CCDirector::shared().replaceScene(make<CCMilleniumPrisonScene>());
}};

static const Until NAMELESS(AnotherRole, CCMilleniumPrisonLayer::preBossIdent);

namespace {
enum PrisonButton { PreviousBoss = 1, NextBoss, BossGoods, AttackBoss };
}

CCMilleniumPrisonScene::CCMilleniumPrisonScene() {
    addChild(make<CCSocketErrorLayer>());
    addChild(make<CCMilleniumPrisonLayer>(this));
}

uint32_t CCMilleniumPrisonLayer::invitedBoss() {
    return uint32_t(std::strtoll(G::m_chatAutoJoinTeamStr[1].c_str(), nullptr, 10));
}
uint64_t CCMilleniumPrisonLayer::invitedTeam() {
    return uint64_t(int32_t(std::strtoull(G::m_chatAutoJoinTeamStr[3].c_str(), nullptr, 10)));
}

CCMilleniumPrisonLayer::CCMilleniumPrisonLayer(CCScene* scene)
    : m_bossCount(CCDataTools::getKnightTowerBossNum(G::mainLevel())) {
    Towers::addQuitKey(this);
    CCResourceDownload::need({"UI/a/a462.png", "UI/a/a464.png", Sheet}, {this, &CCMilleniumPrisonLayer::build}, scene);
}

void CCMilleniumPrisonLayer::build(bool hasPictures) {
    if (!hasPictures) {
        G::m_chatAutoJoinTeam = false;
        return CWorldScene::enter();
    }
    m_sheet.emplace(Sheet);
    CCNode* back = addSprite(this, "UI/a/a462.png", {400, 240});
    addPlate(this, "d759.png", {400, 435}, game_str("milleniumprison.toplib"), Cream);
    addSpriteFrame(back, "d840_1.png", {178, 270});
    addSpriteFrame(back, "d840_2.png", {622, 270});
    m_bossPicture = addSpriteFrame(back, "knighttower1.png", {390, 320});
    CCNode* panel = addSprite(back, "UI/a/a464.png", {400, 85});
    const CCPoint top{middle(panel).x, panel->getContentSize().height};
    m_nameLabel = addLabel(panel, "", top - CCPoint{0, 25}, Straw, 18);
    m_costLabel = keepText(addLabel(panel, "", top - CCPoint{0, 52}, Green, 18), [] {
        return game_str("milleniumprison.costpei") + ":" + to_str(int64_t(G::KnightTowerNumInfo.attacks) + 1);
    });
    m_armyLabel = addLabel(panel, "", top - CCPoint{0, 77}, {0, 255, 204}, 18);

    auto* menu = add(this, make<MyMenu>());
    CCMenuItem* previous = withIcon(addTextBtn(menu, {PreviousBoss, "c261", "", {165, 270}}), "d724.png");
    CCMenuItem* next = withIcon(addTextBtn(menu, {NextBoss, "c261", "", {635, 270}}), "d725.png");
    CCMenuItem* goods = addTextBtn(menu, {BossGoods, "c47", "milleniumprison.cheakgoods", {400, 188}});
    CCMenuItem* attack = addTextBtn(menu, {AttackBoss, "c235", "milleniumprison.attack", {400, 42}, Cream});
    Towers::addChatAndExit(*this, menu, Towers::leavePrison);

    if (G::mainLevel() >= 100) {
        showBoss();
    } else {
        for (CCMenuItem* button : {previous, next, attack}) button->setEnabled(false);
        for (CCNode* part : std::initializer_list<CCNode*>{m_bossPicture, goods, m_nameLabel, m_costLabel, m_armyLabel})
            part->setVisible(false);
    }
    scheduleOnce(&CCMilleniumPrisonLayer::begin);
}
// Runs after this scene has started. Otherwise the wait indicator would appear on the previous scene.
void CCMilleniumPrisonLayer::begin(float) {
    if (G::keepInvitation(InvitationTo::PrisonTeam)) {
        // The lobby shows this boss, even if the player's level is too low to see the bosses here.
        preBossIdent = int(invitedBoss());
        askForTeams(invitedBoss());
    } else if (preBossIdent != 0) {
        askAbout(preBossIdent);
    }
}

void CCMilleniumPrisonLayer::OnClick(int tag) {
    if (tag == PreviousBoss && preBossIdent > 1) askAbout(preBossIdent - 1);
    if (tag == NextBoss && preBossIdent < m_bossCount) askAbout(preBossIdent + 1);
    if (tag == BossGoods) addToScene(make<CCMilleniumPrisonBossGoodsLayer>(), 0);
    if (tag != AttackBoss) return;
    if (G::KnightTowerNumInfo.attacks >= G::charInfo.orders) return refuse("milleniumprison.militoryOrderlack");
    askForTeams(uint32_t(preBossIdent));
}

void CCMilleniumPrisonLayer::askAbout(int boss) {
    request(Packet_C2S_KnightTowerTeamNum{uint32_t(boss)}, {S_2_C_KNIGHT_TOWER_TEAM_NUM},
            &CCMilleniumPrisonLayer::showBoss);
}
void CCMilleniumPrisonLayer::showBoss() {
    const auto& state = G::KnightTowerNumInfo;
    preBossIdent = int(state.bossId);
    const CCXMLData boss = CCDataTools::getKingTowerBossXML(preBossIdent);
    m_nameLabel->setString(boss ? boss.text("name") + "Lv" + to_str(boss.number("lvLimit")) : "");
    m_armyLabel->setString(game_str("milleniumprison.armynum") + ":" + to_str(state.teams));
    if (CCSpriteFrame* frame = SpriteFrameCache::shared().find(bossFrame())) m_bossPicture->setDisplayFrame(frame);
}

void CCMilleniumPrisonLayer::askForTeams(uint32_t boss) {
    G::knightTowerTeamVec.clear();
    request(Packet_C2S_KnightTowerTeamNumInfo{boss}, {S_2_C_KNIGHT_TOWER_TEAM_INFO},
            &CCMilleniumPrisonLayer::openLobby);
}
void CCMilleniumPrisonLayer::openLobby() {
    const auto& teams = G::knightTowerTeamVec;
    if (G::m_chatAutoJoinTeam && std::ranges::count(teams, invitedTeam(), &NpcMutiBattleTeamInfo::teamId) == 0) {
        G::m_chatAutoJoinTeam = false;
        refuse("lk.campass.text6");
        if (teams.empty()) return askAbout(preBossIdent);
    }
    G::isFirstInConnectKnightTower = true;
    addToScene(make<CCMilleniumPrisonArmyFightLayer>(), 0)->takeOver(this);
}
