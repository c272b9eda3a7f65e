/*
 * Draws one stage as a row of enemy cards with attack buttons below, and turns a press into a
 * request to the server. OnInit builds the cards first, because CreateEnemyitem finds the player's
 * own card and stores its state in m_ownState, which then decides the buttons. An attack runs from
 * OnClick through checkGenerals to attack; a purchase goes through offerAttack. The answers come
 * back in OnCmdIdObserver, which closes the dialog, since m_stage is a copy taken at construction
 * and wouldn't show the new state.
 */
#include "features/ancient_battle/CCAncientBattleItemDialog.h"

#include "config/lookups/entries.h"
#include "config/lookups/skills.h"
#include "features/ancient_battle/CCAncientBattleHeroInfoDialog.h"
#include "features/city/BeforeBattle.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "scenes/battle/ReportLink.h"
#include "state/generals.h"
#include "state/isPlayer.h"
#include "state/PlayerQueries.h"
#include "ui/CCDialogBase1.h"
#include "ui/withIcon.h"
#include "web/CCReourceManager.h"

using namespace Protocol;
using namespace AncientBattle;

void CCAncientBattleItemDialog::OnInit() {
    AddCmdIdObserver({S_2_C_CROSS_INSTANCE_BATTLE_RESULT, S_2_C_CROSS_INSTANCE_BUY_TIMES});
    m_backSprite = addSprite(this, "UI/a/a889.png", {400, 240});
    m_menu = add(this, make<MyMenuNotPass>(), {}, 8);
    const auto [width, height] = m_backSprite->getContentSize();
    addSpriteFrame(m_backSprite, "d980_1.png", {width / 2 - 40, height - 20});
    addSpriteFrame(m_backSprite, "d980_2.png", {width / 2 + 40, height - 20});
    // stageIndex counts from 0 and the picture from 1, so index 2 shows a 3. An index out of range
    // leaves the number out.
    if (m_stage.stageIndex >= 0 && m_stage.stageIndex < Stages)
        addSpriteFrame(m_backSprite, numberFrame(m_stage.stageIndex + 1), {width / 2, height - 20});
    for (int i = 0; i < TeamSize && i < std::ssize(m_stage.enemies); ++i) CreateEnemyitem(i);

    addTextBtn(m_menu, {Back, "c272", "", {width + 10, height + 30}});
    if (m_ownState == NotFought) {
        addAction(FirstAttack, "c47", 230, "d981.png");
        addAction(SecondAttack, "c48", 560, "d982.png");
    }
    // After a loss the button needs the stage the team is at: with clearedStages 2, that is index
    // 2. Before the first fight the button is there too, but offerAttack answers it with a text.
    if (m_ownState == NotFought || (m_ownState == Lost && team().clearedStages == m_stage.stageIndex))
        addAction(Buy, "c48", 395, "d1072.png");
}

void CCAncientBattleItemDialog::addAction(Tag tag, const char* frames, float x, const char* caption) {
    withIcon(addTextBtn(m_menu, {tag, frames, "", {x, 90}}), caption);
}

static std::string portraitOf(const CrossInsEnemy& enemy) {
    // If the table has no row, an id of 0 gets a fixed picture. Another id gives an empty string,
    // and CreateEnemyitem then leaves out the portrait.
    const CCXMLData row = enemy.portraitKind <= 2 ? CCDataTools::getGeneralInfo(enemy.portraitId)
                                                  : CCDataTools::getMasterHeadById(enemy.portraitId);
    if (row) return "Image/" + row.text("icon");
    return enemy.portraitId == 0 ? "Image/General/XB007.jpg" : "";
}

void CCAncientBattleItemDialog::CreateEnemyitem(int index) {
    const CrossInsEnemy& enemy = m_stage.enemies[size_t(index)];
    const bool isOwn = isPlayer(enemy.playerId, enemy.serverId);
    // If no card is the player's own, m_ownState stays NotFought.
    if (isOwn) m_ownState = enemy.enemyState;
    const float shift = 225 * float(index);
    CCSprite* card = addSprite(m_backSprite, isOwn ? "UI/a/a890_2.png" : "UI/a/a890_1.png",
                               {150 + shift, middle(m_backSprite).y + 10});
    const CCPoint centre = middle(card);
    createTagSprite(card, isOwn, index + 1, {centre.x, 200})->setScale(0.8f);
    if (index < std::ssize(team().players))
        addLabel(card, team().players[size_t(index)].name.str(), {centre.x, 225}, Cream);
    addLabel(card, enemy.playerName.str(), {centre.x, 35}, Cream);
    if (enemy.enemyState == Won || enemy.enemyState == Lost)
        addSpriteFrame(card, enemy.enemyState == Won ? "d978.png" : "d979.png", {185, centre.y});

    const std::string file = portraitOf(enemy);
    if (file.empty()) return;
    // The menu item needs two sprites, normal and selected. A node can have one parent, so each
    // call makes a new sprite.
    const auto picture = [&] { return CCReourceManager::spriteWithFile(file, "d756.png"); };
    auto* portrait = make<CCMenuItemSprite>(picture(), picture(),
                                            Callback<CCObject*>(this, &CCAncientBattleItemDialog::menuBtnCallback));
    // The tag carries the index: 102 is enemy 2, and OnClick subtracts FirstPortrait again. The
    // other tags must stay below 100.
    portrait->setTag(FirstPortrait + index);
    // A menu item gets touches from the menu that holds it, so the portrait is a child of m_menu,
    // not of the card, and is placed in the menu's coordinates.
    add(m_menu, portrait, {170 + shift, 240}, 10)->setScale(0.8f);
}

void CCAncientBattleItemDialog::OnClick(int tag) {
    if (tag == Back) return Close();
    if (tag >= FirstPortrait) {
        make<CCAncientBattleHeroInfoDialog>(m_stage.enemies[size_t(tag - FirstPortrait)])->open(this);
        return;
    }
    // Stops a second request while an answer is due. Back and the portraits are handled above, so
    // they still work.
    if (isAsking(S_2_C_CROSS_INSTANCE_BATTLE_RESULT, S_2_C_CROSS_INSTANCE_BUY_TIMES)) return;
    if (tag == Buy) return offerAttack();
    // The first attack is measured against the team's progress, the second against the player's
    // own. Index 3 needs a count of at least 3.
    if (m_stage.stageIndex > (tag == FirstAttack ? team().clearedStages : m_ownClearedStages))
        return refuse("dialog.ancientBattle.text20");
    if (tag == SecondAttack && G::mainLevel() > 15 && G::charInfo.soldiers == 0)
        return ask(game_str("lk.attack.error4"), [this] { attack(1); });
    // The comparison becomes the mode: 0 for the first attack, 1 for the second.
    checkGenerals(tag == SecondAttack);
}

void CCAncientBattleItemDialog::checkGenerals(uint32_t mode) {
    const Formation_Info* formation = CCDataTools::getFormationInUse();
    if (!formation || formation->places.empty()) return ask(game_str("dialog.ancientBattle.text30"), [] {});
    if (!BeforeBattle::lacksEquipment()) return attack(mode);
    const auto equip = [this] {
        Close();
        CCDialogBase1::openTab(Tab::Equipment);
    };
    // Missing equipment doesn't prevent the attack: cancelling the box attacks anyway, and
    // confirming leads to the equipment tab.
    ask(equip)->setOnCancel([this, mode] { attack(mode); })->setStr2(game_str("dialog.af.error8"));
}

// The error message counts as an answer too, so a refusal also ends the wait.
static Awaited orRefusal(uint32_t reply) { return oneOf({reply, S_2_C_CROSS_INSTANCE_ENTER_ERROR}); }
void CCAncientBattleItemDialog::attack(uint32_t mode) {
    request(Packet_C2S_CrossInstanceAttack{mode}, orRefusal(S_2_C_CROSS_INSTANCE_BATTLE_RESULT));
}

void CCAncientBattleItemDialog::offerAttack() {
    if (m_ownState == NotFought) return refuse("dialog.ancientBattle.text37");
    if (std::ranges::count(m_stage.enemies, Won, &CrossInsEnemy::enemyState))
        return refuse("dialog.ancientBattle.text33");
    // A function, not a number, so that the text and the check on confirming each use the current
    // count: 20 for the first attack, 60 after two purchases.
    const auto price = [] { return 20 * (int64_t(team().boughtTimes) + 1); };  // rises when a team-mate buys an attack
    ask([this, price] {
        if (price() > G::charInfo.gold) return refuse("dialog.ancientBattle.text35");
        request(Packet_C2S_CrossInstanceBuyTimes(), orRefusal(S_2_C_CROSS_INSTANCE_BUY_TIMES));
    })
        ->setStr2(game_str("dialog.ancientBattle.text34", price()))
        ->whilePriced(price, {this, &CCAncientBattleItemDialog::offerAttack});
}

void CCAncientBattleItemDialog::replay() {
    const auto& result = G::s_crossInstanceBattleResult;
    replayBattle(result.reportId, hostOfServer(result.reportServerId.str()));
}

// OnInit registers two ids, so the second branch means a purchase. A third id would need a branch
// of its own.
bool CCAncientBattleItemDialog::OnCmdIdObserver(int id) {
    if (id == S_2_C_CROSS_INSTANCE_BATTLE_RESULT)
        replay();
    else
        toast(game_str("dialog.ancientBattle.text36"));
    Close();
    return true;
}
