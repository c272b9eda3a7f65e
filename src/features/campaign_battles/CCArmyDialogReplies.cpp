// How far the player is with the army, and how his battles against it end.
#include "app/GlobelValue.h"
#include "config/lookups/entries.h"
#include "config/lookups/rewards.h"
#include "config/lookups/skills.h"
#include "config/lookups/types.h"
#include "config/numberedKey.h"
#include "engine/CCDirector.h"
#include "features/campaign_battles/CCArmyDialog.h"
#include "net/BattleRecords.h"
#include "net/messages/campaign.h"
#include "net/messages/character.h"
#include "scenes/battle/CCPersonerBattleScene.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CCOKDialog.h"
#include "ui/CCProgress.h"
#include "web/CCMyCurlTools.h"

using namespace Protocol;
using G = GlobelValue;

enum Status { Passed = 2, Open, Next };
enum Gain { Merit = 3, Item = 6, Good = 15, OtherGood = 16, Material = 24, Gift = 42 };
static constexpr int Gate = 4, Won = 3;

void CCArmyDialog::onEnter() {
    CCDialogBase2::onEnter();
    showStage();
}

// The server counts the attacks on all but the weakest.
void CCArmyDialog::showStage() {
    const int status = G::army.number("passStatus"), type = G::army.number("type");
    const bool isCounted = (status == Open || status == Passed) && (type >= 2 || m_mode == Hard);
    const bool canSkipBattle =
        m_mode != Hard &&
        (status == Passed ? type >= 1 : status == Open && type < 2 && G::s_eliteInstanceInfo.unlocked != 0);
    show(m_seeReportToggle, canSkipBattle);
    m_seeReportLabel->setVisible(canSkipBattle);
    m_attackButton->setEnabled(status != Next && !isCounted);
    if (m_strategyButton && status == Next) m_strategyButton->setEnabled(false);
    if (isCounted) askForNumbers();
}
void CCArmyDialog::askForNumbers() {
    const uint32_t campaign = m_campaignId ? uint32_t(m_campaignId) : G::charInfo.campaignId;
    request(Packet_C2S_LookUpInstanceNpcInfo{campaign, uint32_t(G::army.number("ident"))}, {2318},
            &CCArmyDialog::loadStep, Quietly);
}

void CCArmyDialog::loadStep() {
    const int left = G::npcInfo.attacksLeft;
    const bool isLimited = G::npcInfo.limitFlag != 0;
    m_attacksLabel->setString(to_str(left) + "/" + to_str(G::army.number("qtyLimit")));
    if (!isLimited || G::army.number("type") == Gate) show(m_attackButton, true);
    if (m_mode != Hard) return show(m_paidButton, !m_attackButton->isEnabled());

    const bool goesOn = m_isSweeping && left > 0;
    if (!goesOn) stopAutoBattle();
    show(m_sweepButton, !isLimited);
    show(m_attackButton, left > 0);
    show(m_resetButton, left == 0);
    if (goesOn) startSweep();
}

void CCArmyDialog::refused() {
    tell(game_str(numberedKey("battle.failed.text%d", G::battleFailed.reason)));
    stopAutoBattle();
    (m_attack == Paid ? m_paidButton : m_attackButton)->setEnabled(true);
}

// Who loses at a low level is shown what would make him stronger.
static void offerGuide() {
    if (G::buildingLevel(0) < G::battleFailedGuideLvl && G::isNeedToShowBattleFailedGuide)
        G::showBattleFailedGuide = true;
}
void CCArmyDialog::fought() {
    if (!G::isSeeReport) {
        CCProgress::openProgress();
        return CCMyCurlTools::getPersonalBattleData({this, &CCArmyDialog::reported});
    }
    // The first battle against an army is seen to its end.
    G::s_isHasResItem = G::army.number("passStatus") != Open;
    offerGuide();
    removeFromParent();
    CCDirector::shared().pushScene(make<CCPersonerBattleScene>());
}
void CCArmyDialog::replay() {
    offerGuide();
    removeFromParent();
    CCDirector::shared().pushScene(make<CCPersonerBattleScene>(G::data, true));
}

// What the player has won: its name and its colour, both empty where the tables lack it.
using Named = std::pair<std::string, std::string>;
static Named named(int kind, int id) {
    if (kind == Item) {
        const CCXMLData item = CCDataTools::getItemInfo(id);
        return {item.text("name"), CCDataTools::getQualityTypeInfo(item.number("qualityType")).text("color")};
    }
    if (kind == Material || kind == Gift) return {CCDataTools::getMaterialInfo(id).text("name"), "0xffffff"};
    const CCXMLData good = CCDataTools::getRewardInfo(kind);
    return {good.text("name"), good.text("color")};
}
// A further gain goes on with the same line.
static void showGain(std::string& line, const char* key, const Named& gain) {
    const auto& [name, color] = gain;
    if (!name.empty()) line += "," + game_str(key);
    CCNoticeLayer::sharedNoticeLayer()->showBattleReward(line, "", name.empty() ? "" : "[" + name + "]", "0x33cc00",
                                                         color, {400, 320});
}

void CCArmyDialog::reported(std::shared_ptr<PersonalBattleData> record) {
    CCProgress::closeProgress();
    if (!record) {
        toast(game_str("notice.fighting.text4"), Red, {400, 320});
        return showStage();
    }
    if (record->result != Won) {
        ask({this, &CCArmyDialog::replay})
            ->setOnCancel({this, &CCArmyDialog::showStage})
            ->setStr(game_str("notice.fighting.text3") + "[" + record->defender.name + "]" +
                     game_str("notice.fighting.text6"));
        return;
    }
    removeFromParent();
    Named gain;
    if (!record->materials.empty()) {
        const auto& first = record->materials.front();
        const int kind = first.materialKind;
        if (kind == Item || kind == Good || kind == OtherGood || kind == Material || kind == Gift)
            gain = named(kind, first.materialId);
    }
    std::string line = game_str("notice.fighting.text1") + to_str(record->rewardValue);
    showGain(line, "notice.fighting.text2", gain);
}

static bool isDoubled(int kind) { return CCDataTools::getBuildRewardValue(kind, 1) > 1; }
static void showDrop(const Packet_S2C_BattleDropedInfo& drop, bool isHard) {
    const CCXMLData material = drop.rewardType ? CCXMLData() : CCDataTools::getMaterialInfo(drop.materialId);
    Named gain;
    if (drop.rewardType) {
        gain = named(drop.rewardType, 0);
        const int times = (isHard ? 3 : 1) * (isDoubled(Good) ? 2 : 1);
        if (times > 1 && !gain.first.empty()) gain.first += "*" + to_str(times);
    } else if (drop.materialId) {
        gain = {material.text("name"), "0x33cc00"};
    } else if (drop.itemId) {
        gain = named(Item, drop.itemId);
    }
    std::string line = game_str("notice.fighting.text1") + to_str(drop.merit * (isDoubled(Merit) && !material ? 2 : 1));
    const std::string before = line;
    showGain(line, material ? "notice.fighting.text11" : "notice.fighting.text2", gain);
    if (material && isDoubled(Material)) showGain(line = before, "notice.fighting.text11", gain);
    if (const CCXMLData card = CCDataTools::getSkillCardInfoById(drop.skillCardId))
        showGain(line, "notice.fighting.text11", {card.text("name") + "*" + to_str(drop.skillCardCount), "0xff6600"});
}

// All that has come since the last time, the oldest first.
void CCArmyDialog::dropped() {
    for (const Packet_S2C_BattleDropedInfo& drop : std::exchange(G::battleDropedInfo, {})) {
        const bool isWon = drop.outcome == drop.Won;
        if (isWon)
            showDrop(drop, m_mode == Hard);
        else
            toast(game_str("notice.fighting.text10", G::army.text("name")), Yellow);
        if (!isWon) stopAutoBattle();
        if (!m_isSweeping) removeFromParent();
    }
    if (m_isSweeping) scheduleOnce(&CCArmyDialog::autoBattle, 1.5f);
}
