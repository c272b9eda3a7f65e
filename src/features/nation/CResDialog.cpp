/*
 * Shows one farmland or silver mine: its yield, owner and times, and the actions open to the
 * player. The constructor notes which field was chosen, hides the buttons and asks for the owner's
 * data; told stores the answer and showOwner decides which buttons appear. Occupying passes
 * several checks before march sends the attack, while plunder has its own two. Both use
 * awaitBattle, which leads to fought and the battle scene, or to a refusal. The remaining actions
 * serve a field that the player owns.
 */
#include "features/nation/CResDialog.h"

#include "config/lookups/worldMap.h"
#include "engine/CCAction.h"
#include "features/area/CCBattleFailedGuide.h"
#include "features/city/BeforeBattle.h"
#include "features/city/CFeudatoryInfoDialog.h"
#include "features/nation/Nation.h"
#include "net/messages/battles.h"
#include "net/messages/character.h"
#include "scenes/battle/CCPersonerBattleScene.h"
#include "state/area.h"
#include "state/CCDataUitls.h"
#include "state/fields.h"
#include "state/isPlayer.h"
#include "state/nation_politics.h"
#include "state/Season.h"
#include "state/world.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CCOKDialog.h"
#include "ui/disableUntilAnswered.h"
#include "ui/keepText.h"
#include "web/CCReourceManager.h"

using namespace Protocol;

static const Opens<CResDialog> NAMELESS;

static constexpr int Farmland = 2, SilverMine = 3, MostPlunders = 10;
static int64_t secondsToPlunder() { return G::charTimeInfo[Packet_S2C_CharTimeInfo::Plunder].left(); }

CResDialog::CResDialog()
    : m_place{uint32_t(G::currWorldId), uint32_t(G::resourcePage), uint8_t(G::resIndex)},
      m_yield(G::getResYield(G::resIndex)) {
    constexpr const char* names[] = {"resource.yield", "resource.occupyTime", "resource.plunderProtect",
                                     "resource.owner"};
    addSprite(this, "UI/a/a159.png", {82, 407}, TopLeft, 11);
    CCSprite* note = addSprite(this, "UI/a/a160.png", {82, 148}, TopLeft, 12);
    const CCSize size = note->getContentSize();
    addMultiLineLabel(note, game_str("resource.msg"), {size.width - 10, 0}, {size.width / 2, size.height - 43}, White,
                      AlignLeft, 18);
    for (size_t i = 0; i < m_rows.size(); ++i) {
        m_rows[i].setSprite("UI/a/a169.png");
        m_rows[i].setPropertyName(game_str(names[i]));
        m_rows[i].getPropertyName()->setColor({204, 255, 153});
        add(this, m_rows[i].getSprite(), {117, 385 - 60 * float(i)}, 20 + int(i));
    }
    const auto addCountdown = [](CCSprite* row) {
        CCLabelBMFont* label = addNumber(row, middle(row) + CCPoint{45, 0}, Middle, Nation::Ice);
        label->setScale(1.2f);
        return label;
    };
    m_occupation = addCountdown(m_rows[1].getSprite());
    m_protection = addCountdown(m_rows[2].getSprite());
    m_menu = add(this, make<MyMenuNotPass>(), {}, 50);
    m_occupy = Nation::addCornerButton(m_menu, {"c57_1.png", "c57_2.png", "c72_3.png"}, "resource.occupy", {583, 408},
                                       {this, &CResDialog::occupy});
    m_abandon =
        Nation::addCornerButton(m_menu, {"c72", 3}, "resource.abandon", {583, 329}, {this, &CResDialog::abandon});
    m_double =
        Nation::addCornerButton(m_menu, {"c72", 3}, "resource.double", {583, 249}, {this, &CResDialog::doubleYield});
    m_patrol = Nation::addCornerButton(m_menu, {"c72", 3}, "resource.patrol", {583, 170}, {this, &CResDialog::patrol});
    // Shares its position with the abandon button. showOwner never shows both, as one needs an own
    // field and the other a foreign one.
    m_plunder =
        Nation::addCornerButton(m_menu, {"c72", 3}, "resource.plunder", {583, 329}, {this, &CResDialog::plunder});
    m_moreTime = addTextBtn(m_menu, {0, "c233", "", {500, 310}}, {this, &CResDialog::buyTime});
    m_moreTime->setScale(0.6f);
    // Nothing can be tapped until the server has told who owns the field.
    for (CCNode* button : m_menu->getChildren()) button->setVisible(false);
    add(this, make<CoolDownLine>("resource.time.plunderTime", 70.f, secondsToPlunder), {}, 5);
    keepText(addLabel(this, "", {633, 100}, Nation::Ice, 15), [] {
        // Shows what is left, not what is used: 3 plunders used give 7 out of 10.
        return game_str("resource.plunderNums") + outOf(MostPlunders - int64_t(G::charInfo.plundersUsed), MostPlunders);
    });
    m_notices = add(this, make<CCNoticeLayer>(), {}, 100);

    // Stays active after the first answer, so the reload that buyTime sends also ends up in told.
    request(Packet_C2S_ResOwnerInfo{m_place}, {S_2_C_RES_OWNER_INFO}, &CResDialog::told, EachTime);
}

// Shows the server's data about the field. Ignores a late answer about a field that the player looked at before.
void CResDialog::told() {
    if (G::resOwnerInfo.field != m_place) return;
    // A copy, because the shared answer is overwritten when data about another field arrives.
    m_field = G::resOwnerInfo;
    showOwner();
}
void CResDialog::showOwner() {
    constexpr int doubledFlag = 1, patrolledFlag = 2;
    const Packet_S2C_ResOwnerInfo& field = m_field;
    setTitle(game_str(G::getResType(m_place.slot) == Farmland ? "resource.farmland" : "resource.silver"));
    // Only the text changes in autumn; m_yield itself is not doubled here.
    m_rows[0].setPropertyValue(to_str(m_yield) + (G::gameTime.season == Season::Autumn ? " X 2" : ""));
    showTimes();
    schedule(&CResDialog::showTimes, 1);

    const bool isOwn = hasOwner() && isPlayer(field.owner), isAtHome = G::currWorldId == G::charInfo.worldId;
    const int mostLevel = CCDataTools::getCountryMaxLvl(G::currWorldId);
    m_occupy->setVisible(true);
    // Occupying is possible only in the player's own city, and not for a field he already has. The
    // button stays visible but disabled otherwise.
    m_occupy->setEnabled(isAtHome && !isOwn);
    show(m_moreTime, isOwn && field.extraTime == 0);
    show(m_abandon, isOwn);
    // Offered only while neither flag is set, so a field that is already doubled doesn't show it
    // again.
    show(m_double, isOwn && field.occupation.value > 10200 && mostLevel > 59 && field.flags == 0);
    // True only when the field is doubled but not yet patrolled: flags of 1 show the button, while
    // 0 and 3 hide it.
    show(m_patrol, isOwn && (field.flags & (doubledFlag | patrolledFlag)) == doubledFlag);
    // Plundering needs another player's field in another city, with some flag set, and both cities
    // must have the same highest level.
    m_plunder->setVisible(hasOwner() && !isOwn && !isAtHome && field.flags != 0 &&
                          mostLevel == CCDataTools::getCountryMaxLvl(G::charInfo.worldId));

    // The label button is made anew each time, because its text, callback and state all depend on
    // the owner.
    discard(m_owner);
    m_owner = addLabelBtn(m_menu, 0,
                          hasOwner() ? field.owner.str() + " Lv" + to_str(field.level) : game_str("resource.local"),
                          {372, 187}, Straw, 18);
    // The name is captured by value, so the callback doesn't depend on m_field, which the next
    // answer replaces.
    m_owner->setCallback([name = field.owner] { addToScene(make<CFeudatoryInfoDialog>(name), 100); });
    m_owner->setEnabled(hasOwner());
}
void CResDialog::showTimes(float) {
    m_occupation->setString(Nation::clock(m_field.occupation.left()));
    m_protection->setString(Nation::clock(m_field.protection.left()));
    // Runs each second, so without the isAsking test it would enable the button again while a
    // plunder is still unanswered.
    m_plunder->setEnabled(m_field.protection.left() == 0 && !isAsking(S_2_C_PLUNDER_RES));
}
void CResDialog::refuse(const char* key, const char* color) { m_notices->showMsg(key, color, {400, 240}); }

// Taking and plundering

void CResDialog::occupy() {
    // In winter only a field without an owner can be taken.
    if (hasOwner() && G::gameTime.season == Season::Winter) return refuse("area.talk.canNotBattle", "0x00ff00");
    if (refusesAnotherField()) return;
    if (G::charTimeInfo[Packet_S2C_CharTimeInfo::Battle].left() > 0 && !CCReourceManager::getIsCanBattle())
        return tell(game_str("sysset.notice.text17"), OneLine, 60);
    // The last step of the chain: once cool-down and order are settled, the soldiers are checked,
    // and then march sends the attack.
    const Callback<> withOrder([this] { BeforeBattle::checkSoldiers(this, false, {this, &CResDialog::march}); });
    BeforeBattle::endCoolDown(this, [=, this] {
        const int type = G::getResType(m_place.slot);
        // Someone who has an order goes straight on, and so does anyone at a field that is neither
        // farmland nor silver mine. Only the rest must buy an order first.
        if (int32_t(G::charInfo.orders) > 0 || (type != Farmland && type != SilverMine)) return withOrder();
        BeforeBattle::buyOrder(this, false, withOrder);
    });
}
// Compares the number of fields of this type with the limit that the prestige gives. Other types
// have no limit here. When it returns true, the player has already been told why, so the caller
// just stops.
bool CResDialog::refusesAnotherField() {
    const int type = G::getResType(m_place.slot), prestige = int(G::charInfo.prestige);
    const bool isFull = type == Farmland
                            ? G::updateResNums.farms == CCDataUitls::getFieldNums(prestige)
                            : type == SilverMine && G::updateResNums.silverMines == CCDataUitls::getOreNums(prestige);
    if (isFull) refuse(type == Farmland ? "resource.occupyFarmdisable" : "resource.occupySilverdisable", "0x00ff00");
    return isFull;
}
// Any of these three answers settles the request. An attack can end in a battle, a refusal or a
// plunder result, so march and plunder both wait for all of them.
static const Awaited FieldBattle = oneOf({S_2_C_BATTLE_RES, S_2_C_BATTLE_FAILED, S_2_C_PLUNDER_RES});

void CResDialog::march() {
    // The waits are set up before the request goes out, so no answer can arrive without a handler.
    awaitBattle();
    request(Packet_C2S_OccupyRes{m_place}, FieldBattle);
    disableUntilAnswered(m_occupy, S_2_C_BATTLE_RES);
}
void CResDialog::plunder() {
    // Both limits are checked before anything is sent: first the time since the last plunder, then
    // the number used.
    if (secondsToPlunder() > 0) return refuse("resource.cool.plunderTime", "0xff0000");
    if (G::charInfo.plundersUsed == MostPlunders) return refuse("resource.over.plunderNums", "0xff0000");
    awaitBattle();
    request(Packet_C2S_PlunderRes{m_place}, FieldBattle);
    disableUntilAnswered(m_plunder, S_2_C_BATTLE_RES);
}
// Waits for the result of an attack on the field. Sets `G::plunderRes.result` to a failure first. Otherwise the 0 of an
// earlier success would close the dialog at once.
void CResDialog::awaitBattle() {
    G::plunderRes.result = 10;
    await({S_2_C_BATTLE_RES}, &CResDialog::fought, Quietly);
    when([] { return G::plunderRes.result == 0; },
         [this] {
             // Another path, such as the end of a battle, may have closed the dialog already.
             // Without a parent there is nothing left to close.
             if (getParent()) menuCloseCallback();
         },
         Quietly);
    await(
        {S_2_C_BATTLE_FAILED},
        [this] {
            BeforeBattle::tellRefusal(this);
            // The attack didn't take place, so the dialog stays open and its buttons are set again
            // from the stored data.
            showOwner();
        },
        Quietly);
}
void CResDialog::fought() {
    constexpr int won = 3;
    stopWaiting();
    CCReourceManager::s_waitBattleTime = 0;
    CCBattleFailedGuide::prepare();
    // Shared by both ways out of this method: it closes the dialog, and an outcome of 3 also
    // brings the victory message.
    const auto ended = [this](int outcome) {
        menuCloseCallback();
        if (outcome == won) toast(game_str("area.battle.win"));
    };
    // From level 160 on, a field without an owner counts as won at once, with no battle scene.
    if (G::mainLevel() > 159 && !hasOwner()) return ended(won);
    auto* battle = make<CCPersonerBattleScene>();
    // The dialog may be gone by the time the battle ends, so the callback holds it weakly. The
    // action runs on the dialog itself, so `ended` uses `this` only while the dialog exists.
    battle->setResultCallback([dialog = Weak<CResDialog>(this), ended](int outcome) {
        if (dialog) dialog->runAction(Do::sequence({Do::wait(0.1f), Do::call([=] { ended(outcome); })}));
    });
    CCDirector::shared().pushScene(battle);
}

// The player's own field

void CResDialog::doubleYield() {
    const int level = G::mainLevel();
    // Level 60 pays 15000, level 61 pays 20000 and level 81 pays 25000. The texts below are chosen
    // by the same two limits, so change both together.
    const uint32_t price = level > 80 ? 25000 : level > 60 ? 20000 : 15000;
    ask(
        [this, price] {
            // Checked when the player agrees, not when the question opens, since his silver may
            // change in between.
            if (G::charInfo.silver < price) return tell(game_str("resource.notice.text1"), OneLine, 150);
            request(Packet_C2S_DoubleResProduct{m_place}, {S_2_C_DOUBLE_RES_PRODUCT}, &CResDialog::doubled, Quietly);
        },
        150)
        ->setStr1(game_str(level > 80   ? "resource.notice.double"
                           : level > 60 ? "resource.notice.double1"
                                        : "resource.notice.double2"));
}
// Result 0 is success and 1 has a message of its own; other results end silently. On success the
// two buttons are switched by hand, because m_field still holds the flags from before.
void CResDialog::doubled() {
    if (G::doubleResProduct.result == 1) tell(game_str("resource.notice.double.error"), OneLine, 150);
    if (G::doubleResProduct.result != 0) return;
    m_notices->showMsg("resource.open.double", "0x00ff00", {400, 240});
    show(m_double, false);
    show(m_patrol, true);
}
void CResDialog::patrol() {
    const auto sendPatrol = [this] {
        // The button disappears on result 0 and stays for another try on any other.
        request(
            Packet_C2S_PatrolRes{m_place}, {S_2_C_PATROL_RES}, [this] { show(m_patrol, G::patrolRes.result != 0); },
            Quietly);
    };
    // From VIP level 3 on there is no question and no check of the gold. Others must confirm and
    // hold at least 10 gold; exactly 10 is enough.
    if (G::charInfo.vipLevel > 2) return sendPatrol();
    ask([=, this] { G::charInfo.gold < 10 ? tell(game_str("resource.notice.text2"), OneLine, 150) : sendPatrol(); },
        150)
        ->setStr1(game_str("resource.notice.patrol"));
}
void CResDialog::buyTime() {
    askOnce(CostNotice::FieldTime, [this] {
        request(Packet_C2S_PLunderResTimeAdd{m_place}, {S_2_C_PLUNDER_RES_TIME_ADD}, [this] {
            // Without added time the button stays. Otherwise the field's data is loaded again, and
            // told then shows the new times.
            if (G::s_plunderResTimeAdd.added <= 0) return;
            show(m_moreTime, false);
            send(Packet_C2S_ResOwnerInfo{m_place});
        });
    })->setStr(game_str("resource.notice.text3"));
}
void CResDialog::abandon() {
    ask(
        game_str("resource.notice.text4"),
        [this] {
            // The dialog closes without waiting for the server's answer.
            send(Packet_C2S_AbandonRes{m_place});
            menuCloseCallback();
        },
        150);
}
