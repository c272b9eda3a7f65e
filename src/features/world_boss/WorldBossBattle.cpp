#include "features/world_boss/WorldBossBattle.h"

#include "config/lookups/contests.h"
#include "features/chat/CCChatDialog.h"
#include "features/world_boss/BossField.h"
#include "features/world_boss/WorldBossAcheieveReward.h"
#include "hud/openers/Pictures.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "scenes/battle/ReportLink.h"
#include "state/formations.h"
#include "state/world_boss.h"
#include "ui/CCDialogBase1.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/HelpText.h"
#include "ui/Lists.h"
#include "ui/withIcon.h"

using namespace Protocol;

static const Opens<WorldBossBattle> NAMELESS{[] { WorldBossBattle::addDialogToScene(); }};

class WorldBossBattleHelp : public CCDialogUiExt<WorldBossBattleHelp> {
    void OnInit() override {
        addHelp(*this,
                {.panel = "UI/a/a158.png",
                 .titleKey = "world.boss.battle.help.text01",
                 .titleDrop = 20,
                 .titleColor = {250, 251, 163},
                 .close = {595, 380},
                 .closeOrigin = HelpFrame::OnPanel},
                {.view = {110, 60, 580, 340},
                 .paragraphs = {game_str("world.boss.battle.help.text02")},
                 .at = {110, 10},
                 .width = 705,
                 .color = {255, 254, 210},
                 .size = 14});
    }
};

class WorldBossBattleRankListView : public CCDialogViewUiExt {
    CCSize OnInit() override {
        int rank = 0;
        for (const WorldBossRankInfo& lord : G::s_crossServerWorldBossRankInfo.rows) {
            const bool leads = ++rank <= 3;
            const ccColor3B color = leads ? ccColor3B{254, 255, 159} : ccColor3B{244, 241, 220};
            const CCPoint at{107, float(10 - 21 * (rank - 1))};
            CCSprite* row = addSpriteFrame(m_content, "d1044_" + to_str(leads ? rank : 1) + ".png", at);
            const float y = middle(row).y;
            if (leads)
                addSpriteFrame(row, "d1045_" + to_str(rank) + ".png", {15, y});
            else
                addLabel(row, to_str(rank), {15, y}, color);
            addLabel(row, "[" + lord.prefix.str() + "]" + lord.name.str(), {90, y}, color, 12);
            addLabel(row, to_str(lord.damage), {180, y}, color, 12);
        }
        return {0, float(22 * rank)};
    }
};

namespace {

enum BossButton {
    LeaveBoss = 200,
    BossChat,
    BossHelp,
    AttackBoss,
    OpenRanks = 207,
    CloseRanks,
    BossFormation,
    SaveFormation,
    Achievements = 212,
    AutoAttack,
    BuyAttacks,
    BossSkill
};
enum BossState { BossAsleep = 0, BossLeaving = 3 };
constexpr ccColor3B RankGreen{24, 255, 0};
constexpr ccColor4B BossShade{0, 0, 0, 115};

int64_t bossAttacksLeft() {
    const auto& player = G::s_crossServerWorldBossPlayerInfo;
    return 5 * (int64_t(player.timesBought) + 1) - player.attacksUsed;
}

}  // namespace

void WorldBossBattle::withPictures(Widgets& opener, Callback<> then) {
    Openers::withPictures(opener,
                          {"UI/a/worldboss.png", "UI/a/a{158,498,554,855,855_2,881-887}.png",
                           "Image/WorldBoss/boss_{attack1,attack2,die,wait,skill1,skill2}.plist",
                           "Image/WorldBoss/{wanjia,bing1,bing2}.plist"},
                          std::move(then));
}

void WorldBossBattle::OnInit() {
    G::s_crossServerWorldBossNeedShowTip = false;  // the player is already here and needs no reminder
    m_bg = addSprite(this, "UI/a/worldboss.png", {400, 240});
    m_field = add(this, make<BossField>(m_bg));
    m_menu = add(this, make<MyMenu>());
    addRankPanel();
    addTopBar();
    addActions();

    // The callback is empty, because `OnCmdIdObserver` shows the replies. But with a callback, the wait indicator
    // appears.
    request(Packet_C2S_CrossServerWorldBossLoad(), {S_2_C_CROSS_SERVER_WORLD_BOSS_STATUS}, [] {});
    AddCmdIdObserver({S_2_C_CROSS_SERVER_WORLD_BOSS_STATUS, S_2_C_CROSS_SERVER_WORLD_BOSS_INFO,
                      S_2_C_CROSS_SERVER_WORLD_BOSS_BATTLE, S_2_C_CROSS_SERVER_WORLD_BOSS_RANK_INFO,
                      S_2_C_CROSS_SERVER_WORLD_BOSS_SAVE, S_2_C_CROSS_SERVER_WORLD_BOSS_PLAYER_INFO,
                      S_2_C_CROSS_SERVER_WORLD_BOSS_BUY_TIMES, S_2_C_CROSS_SERVER_WORLD_BOSS_AUTO_ATTACK});
    schedule(&WorldBossBattle::updateUI, 1);
}

// Runs when the dialog opens, and again after a replay, to load the new damage and ranks.
void WorldBossBattle::onEnter() {
    CCDialogUiExt::onEnter();
    send(Packet_C2S_CrossServerWorldBossLoad());
}

void WorldBossBattle::addRankPanel() {
    const auto [width, height] = m_bg->getContentSize();
    m_rankOpenBtn = addTextBtn(m_menu, {OpenRanks, "c358", "", {width - 19, height / 2}});
    m_rankCloseBtn = addTextBtn(m_menu, {CloseRanks, "c357", "", {width - 248, height / 2}});
    m_rankPanel = addSprite(m_bg, "UI/a/a855_2.png", {width - 120, 260});
    const float centre = middle(m_rankPanel).x, top = m_rankPanel->getContentSize().height;
    CCSprite* title = addSpriteFrame(m_rankPanel, "d1041.png", {centre, top - 32});
    addLabel(title, game_str("world.boss.battle.text41"), middle(title) + CCPoint{-13, 0}, RankGreen, 14);
    CCSprite* header = addSpriteFrame(m_rankPanel, "d1040.png", {centre, top - 58});
    addSpriteFrame(header, "d1046.png", middle(header));
    CCSprite* footer = addSpriteFrame(m_rankPanel, "d1042.png", {centre, 20});
    m_myRankLabel = addLabel(footer, "--", {30, middle(footer).y}, RankGreen, 17);
    addLabel(footer, game_str("world.boss.battle.text06"), {95, middle(footer).y}, RankGreen, 17);
    m_myDamageLabel = addLabel(footer, "0", {180, middle(footer).y}, RankGreen, 17);
    showRanks();
    unfoldRanks(false);
}

void WorldBossBattle::addTopBar() {
    CCSprite* bar = addSprite(m_bg, "UI/a/a881.png", {0, middle(m_bg).x - 10}, BottomLeft, 50);
    const float y = middle(bar).y;
    const std::string caption = game_str("world.boss.battle.text42");
    addSpriteFrame(bar, "d1043_3.png", {50, y});
    m_bossNameLabel = addLabel(bar, caption + " LV:0", {452, y + 10}, {255, 47, 19}, AlignLeft);
    addLabel(bar, caption, {125, y - 15}, {255, 251, 164});
    // The link keeps the size of this placeholder, so that the names of all skills begin at the same place.
    const CCMenuItemLabel* link =
        addLabelBtn(m_menu, BossSkill, "[XXXXXXX]", {200, m_bg->getContentSize().height - 63}, RankGreen);
    m_bossLinkLabel = static_cast<CCLabel*>(link->getLabel());
    m_tipLayer = add(bar, make<CCLayerColor>(BossShade, 270, 60), {130, -70});
    m_tipLabel = addMultiLineLabel(m_tipLayer, "", {260, 0}, {1, 50}, Cream, AlignLeft, 16, TopLeft);
    m_tipLayer->setVisible(false);
}

void WorldBossBattle::addActions() {
    const auto [width, height] = m_bg->getContentSize();
    const auto addRound = [this](int tag, CCPoint at, const char* icon) {
        withIcon(addTextBtn(m_menu, {tag, "c209", "", at}), icon);
    };
    addRound(BossChat, {50, 50}, "d668.png");
    addRound(BossHelp, {width - 150, 50}, "d668_1.png");
    addRound(LeaveBoss, {width - 50, 50}, "d667.png");

    CCNode* strip = add(m_bg, make<CCLayerColor>(BossShade, 172, 23), {0, height / 2 + 30});
    addLabel(strip, game_str("world.boss.battle.text44"), {55, 12}, Cream);
    m_attacksLeftLabel = addLabel(strip, "", {130, 12}, Cream);
    addTextBtn(m_menu, {BuyAttacks, "c375", "", {170, height / 2 + 43}});

    m_attackBtn = addTextBtn(m_menu, {AttackBoss, "c361", "", {width / 2 + 35, 120}});
    addLabel(m_attackBtn, game_str("world.boss.battle.text01"), {middle(m_attackBtn).x, 17}, {252, 255, 83});
    const auto addSmall = [this](int tag, const char* frames, float x, const char* name) {
        CCNode* button = addTextBtn(m_menu, {tag, frames, "", {x, 50}});
        button->setScale(0.8f);
        addSpriteFrame(button, name, {54, 20}, BottomMiddle);
    };
    addSmall(BossFormation, "c286", width / 2 - 40, "d900.png");
    addSmall(SaveFormation, "c290", width / 2 + 35, "d904.png");
    addSmall(Achievements, "c376", width / 2 + 110, "d905.png");
    m_autoBtn = addTextBtn(m_menu, {AutoAttack, "c374", "", {50, height / 2 - 10}});
    addLabel(m_autoBtn, game_str("world.boss.battle.text40"), {middle(m_autoBtn).x, 15}, {252, 251, 164});
}

void WorldBossBattle::updateUI(float) {
    if (CCDataTools::getWorldBossState() == BossAsleep) {
        toast(game_str("world.boss.battle.text39"), Red);
        return Close();
    }
    const auto& ranks = G::s_crossServerWorldBossRankInfo;
    m_myRankLabel->setString(ranks.myRank > 0 ? to_str(ranks.myRank) : game_str("world.boss.battle.text09"));
    m_myDamageLabel->setString(to_str(ranks.myDamage));
    m_attacksLeftLabel->setString(to_str(bossAttacksLeft()));
    if (G::s_crossServerWorldBossPlayerInfo.autoAttackDone) m_autoBtn->setEnabled(false);
}

void WorldBossBattle::showBoss() {
    const CCXMLData boss = CCDataTools::getWorldBossCfByIdent(G::s_crossServerWorldBossInfo.bossId);
    if (!boss) return;
    m_tipLabel->setString(boss.text("desc"));
    const auto [width, height] = m_tipLabel->getContentSize();
    m_tipLabel->setPosition(1, height + 8);
    m_tipLayer->setContentSize({width + 10, height + 10});
    m_tipLayer->setPosition(130, -height);
    m_bossLinkLabel->setString(game_str("world.boss.battle.text43", boss.text("skillName")));
    m_bossNameLabel->setString(boss.text("name") + " LV:" + to_str(G::s_crossServerWorldBossInfo.bossLevel));
}

// Rebuilds the list of ranks, and keeps its scroll position.
void WorldBossBattle::showRanks() {
    CCScrollView* former =
        std::exchange(m_rankList, addListTo(m_rankPanel, make<WorldBossBattleRankListView>(), {570, 150}, {230, 210}));
    if (!former) return;
    const float scrolled = former->getContentOffset().y - former->minOffset().y;
    m_rankList->setContentOffset({0, m_rankList->minOffset().y + scrolled});
    m_rankPanel->removeChild(former);
}

void WorldBossBattle::unfoldRanks(bool isOpen) {
    m_rankPanel->setVisible(isOpen);
    show(m_rankOpenBtn, !isOpen);
    show(m_rankCloseBtn, isOpen);
}

void WorldBossBattle::OnClick(int tag) {
    switch (tag) {
        case LeaveBoss: return Close();
        case BossChat: addToScene(make<CCChatDialog>(false), 55); return;
        case BossHelp: WorldBossBattleHelp::addDialogToScene(); return;
        case AttackBoss: return attack();
        case OpenRanks:
        case CloseRanks: return unfoldRanks(tag == OpenRanks);
        case BossFormation: return CCDialogBase1::openTab(Tab::Formations, 60);
        case SaveFormation:
            ask([] { send(Packet_C2S_CrossServerWorldBossSava()); }, 50)->setStr(game_str("world.boss.battle.text27"));
            return;
        case Achievements: WorldBossAcheieveReward::addDialogToScene(); return;
        case AutoAttack: return attackAutomatically();
        case BuyAttacks: return buyAttacks();
        case BossSkill: return m_tipLayer->setVisible(!m_tipLayer->isVisible());
    }
}

bool WorldBossBattle::OnCmdIdObserver(int id) {
    switch (id) {
        case S_2_C_CROSS_SERVER_WORLD_BOSS_BATTLE: attacked(); break;
        // If the server refuses an attack, it sends this status instead of the battle. But the status can also arrive
        // for another reason, while the battle or the reply to a purchase is still on its way.
        case S_2_C_CROSS_SERVER_WORLD_BOSS_STATUS:
            if (isAsking(S_2_C_CROSS_SERVER_WORLD_BOSS_BATTLE) &&
                (!G::s_crossServerWorldBossStatus.canBeFought() || bossAttacksLeft() <= 0))
                stopWaiting();
            break;
        case S_2_C_CROSS_SERVER_WORLD_BOSS_INFO: showBoss(); break;
        case S_2_C_CROSS_SERVER_WORLD_BOSS_RANK_INFO: showRanks(); break;
        case S_2_C_CROSS_SERVER_WORLD_BOSS_AUTO_ATTACK: toast(game_str("world.boss.battle.text59"), Leaf); break;
        case S_2_C_CROSS_SERVER_WORLD_BOSS_SAVE: toast(game_str("world.boss.battle.text28"), Leaf); [[fallthrough]];
        case S_2_C_CROSS_SERVER_WORLD_BOSS_BUY_TIMES: toast(game_str("world.boss.battle.text58"), Leaf); updateUI(0);
    }
    return true;
}

void WorldBossBattle::attack() {
    if (CCDataTools::getWorldBossState() == BossLeaving) return refuse("world.boss.battle.text38");
    if (bossAttacksLeft() <= 0) {
        refuse("world.boss.battle.text64");
        return toast(game_str("world.boss.battle.text52"), Leaf);
    }
    const auto formation = G::formations.find(G::allFormationInfo.activeId);
    if (formation != G::formations.end() && formation->second->places.empty())
        return tell(game_str("battle.failed.text1"), OneLine, 100);
    if (isAsking(S_2_C_CROSS_SERVER_WORLD_BOSS_BATTLE)) return;
    m_field->charge();
    // The callback is empty, because `OnCmdIdObserver` shows the battle, even if it arrives very late.
    request(Packet_C2S_CrossServerWorldBossAttack(), {S_2_C_CROSS_SERVER_WORLD_BOSS_BATTLE}, [] {});
    scheduleOnce(&WorldBossBattle::reset5SBattleSoldier, 10);
    m_attackBtn->setEnabled(false);
}
// Keeps the button disabled until the replay opens. Otherwise an impatient tap could attack again.
void WorldBossBattle::attacked() {
    unschedule(&WorldBossBattle::reset5SBattleSoldier);
    m_attackBtn->setEnabled(false);
    scheduleOnce(&WorldBossBattle::playBattleAction, 2);
    scheduleOnce(&WorldBossBattle::resetWanjia, 2.5f);
}
void WorldBossBattle::playBattleAction(float) { m_field->strikeBack(); }
void WorldBossBattle::resetWanjia(float) {
    reset5SBattleSoldier(0);
    replayBattle(G::s_crossServerWorldBossBattle.reportId);
}
void WorldBossBattle::reset5SBattleSoldier(float) {
    unschedule(&WorldBossBattle::reset5SBattleSoldier);
    m_attackBtn->setEnabled(true);
    m_field->comeHome();
}

void WorldBossBattle::attackAutomatically() {
    const auto& player = G::s_crossServerWorldBossPlayerInfo;
    if (G::charInfo.vipLevel < 5) return refuse("world.boss.battle.text60");
    if (player.autoAttackAllowed <= 0) return refuse("world.boss.battle.text61");
    if (player.autoAttackDone) {
        toast(game_str("world.boss.battle.text50"), Leaf);
        return refuse("world.boss.battle.text62");
    }
    request(Packet_C2S_CrossServerWorldBossAutoAttack(), {S_2_C_CROSS_SERVER_WORLD_BOSS_AUTO_ATTACK});
}

void WorldBossBattle::buyAttacks() {
    const auto bought = [] { return G::s_crossServerWorldBossPlayerInfo.timesBought; };
    if (bought() > 1) return refuse("world.boss.battle.text53");
    const auto price = [bought] { return bought() == 1 ? 50u : 20u; };
    const auto buy = [this, price] {
        if (G::charInfo.gold < price()) return refuse("world.boss.battle.text65");
        request(Packet_C2S_CrossServerWorldBossBuyTimes(), {S_2_C_CROSS_SERVER_WORLD_BOSS_BUY_TIMES});
    };
    ask(buy, 50)
        ->setStr2(game_str("world.boss.battle.text51", price()))
        ->whilePriced(bought, {this, &WorldBossBattle::buyAttacks});
}
