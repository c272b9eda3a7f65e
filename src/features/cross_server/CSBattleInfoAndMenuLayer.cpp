#include "features/cross_server/CSBattleInfoAndMenuLayer.h"

#include "engine/CCProgressBar.h"
#include "features/chat/CCChatDialog.h"
#include "features/cross_server/CSBattleFightLayer.h"
#include "features/cross_server/CSBattlePanels.h"
#include "features/tile_war/CCBattleHangUpLayer.h"
#include "features/tile_war/WarWidgets.h"
#include "state/cross_server.h"
#include "state/PlayerQueries.h"
#include "ui/CCDialogBase1.h"
#include "ui/CCOKDialog.h"
#include "ui/FetchedPictures.h"
#include "ui/keepText.h"
#include "ui/Numbers.h"
#include "ui/withIcon.h"

using namespace Protocol;
using namespace CSBattle;

namespace {
constexpr ccColor3B ClockCyan{0, 255, 255};

struct SkillLook {
    Frames button;
    const char *unowned, *name, *unownedName;
};
constexpr SkillLook SkillLooks[] = {{{"c267_1.png", "c267_2.png"}, "c267_3.png", "d876_5.png", "d876_5_b.png"},
                                    {{"c266_1.png", "c266_2.png"}, "c266_3.png", "d876_4.png", "d876_4_b.png"},
                                    {{"c268_1.png", "c268_2.png"}, "c268_3.png", "d876_3.png", "d876_3_b.png"},
                                    {{"c269_1.png", "c269_2.png"}, "c269_3.png", "d876_2.png", "d876_2_b.png"},
                                    {{"c270_1.png", "c270_2.png"}, "c270_3.png", "d876_1.png", "d876_1_b.png"}};

void changeFrame(CCSprite* sprite, const char* name) {
    if (auto* frame = SpriteFrameCache::shared().find(name)) sprite->setDisplayFrame(frame);
}
CCPoint rightOf(const CCNode* node, float gap = 0) {
    return node->getPosition() + CCPoint{node->getContentSize().width + gap, 0};
}
}  // namespace

CSBattleInfoAndMenuLayer::CSBattleInfoAndMenuLayer(CSBattleFightLayer* fightLayer) : m_fightLayer(fightLayer) {
    scaleToScreen(this);
    m_menu = add(this, make<MyMenuNotPass>(), {}, 100);
    addStatus();
    addPanel();
    addBottomBar();

    showPanel(true);
    closeInspireAtTop();
    updateSkillStatus();
    updateCountryCredit();
    updateClocks();
    schedule(&CSBattleInfoAndMenuLayer::updateClocks, 0.1f);
    const auto showMaps = [this] {
        updateWarLifeNum(m_fightLayer->field().mapNo);
        updateCityIcon();
    };
    showMaps();
    const auto fieldBegun = [this, showMaps] {
        showMaps();
        updateBuffLevel();
    };
    await({S_2_C_CROSS_SERVER_BATTLE_FIELD_BEGIN}, fieldBegun, EachTime);
}

void CSBattleInfoAndMenuLayer::addStatus() {
    const auto addCaption = [this](const std::string& text, CCPoint at) {
        return addLabel(this, text, at, Straw, AlignLeft, 18);
    };
    addSpriteFrame(this, "d868.png", {100, 462});
    addCaption(game_str("cs.battle.text1"), {8, 462});
    m_countryCreditLabel = addNumber(this, {145, 462});
    addTextBtn(m_menu, {Draft, {"c65", 3}, "dialog.pvp.text10", {45, 395}});
    m_draftLabel =
        addNumber(this, rightOf(addCaption(game_str("cities.battle.text68"), {90, 395}), 10), LeftMiddle, ClockCyan);
    keepText(addCaption("", rightOf(addSpriteFrame(this, "d391.png", {10, 435}, LeftMiddle))),
             [] { return game_str("cities.battle.text69", G::s_csAttendResponse.attackLevel); });
    keepText(addCaption("", rightOf(addSpriteFrame(this, "d392.png", {90, 435}, LeftMiddle))),
             [] { return game_str("cities.battle.text70", G::s_csAttendResponse.defenceLevel); });
    m_buffLevelLabel = addCaption(game_str("cs.battle.text60", 2 * G::s_csAttendResponse.buffLevel),
                                  rightOf(addSpriteFrame(this, "d877.png", {170, 435}, LeftMiddle)));
    addInspireButtons(*this, m_menu, PrestigeInspire, GoldInspire);
    const CCPoint rest = rightOf(addCaption(game_str("cities.battle.text65"), {10, 290}));
    m_moveCdLabel = addNumber(this, rest, LeftMiddle, ClockCyan);
    m_moveReadyLabel = addCaption(game_str("cs.battle.text29"), rest);
}

void CSBattleInfoAndMenuLayer::addPanel() {
    constexpr Frames open{"d865_1.png", "d865_1.png"}, close{"d865_2.png", "d865_2.png"};
    addTextBtn(m_menu, {OpenRank, open, "", {629, 457}});
    m_rankTitleStrip = addSpriteFrame(this, "d832.png", {506, 438}, BottomLeft);
    addLabel(m_rankTitleStrip, game_str("cs.battle.text3"), {13, 18}, White, AlignLeft, 18);
    m_rankWideStrip = addSpriteFrame(this, "d832.png", {342, 437}, BottomLeft);
    withIcon(addTextBtn(m_menu, {CloseRank, "c65", "", {620, 456}}), "d865_2.png");

    m_smallMapPanel = addSprite(this, "UI/a/a508.png", {727, 379}, Middle, 99);
    m_cityNameLabel = addLabel(m_smallMapPanel, "", {40, 183}, Straw, AlignLeft, 18);
    static constexpr struct {
        int mapNo;
        const char* picture;
        CCPoint at;
    } cities[] = {{2, "d880_1.png", {727, 434}}, {4, "d880_4.png", {684, 402}}, {7, "d880_4.png", {727, 386}},
                  {5, "d880_4.png", {776, 404}}, {1, "d880_2.png", {681, 349}}, {6, "d880_4.png", {726, 350}},
                  {3, "d880_3.png", {774, 352}}};
    for (const auto& [mapNo, picture, at] : cities) {
        CCNode* button = addTextBtn(m_menu, {mapNo, {picture, picture}, "", at});
        m_cityIcons[mapNo - 1] = addSpriteFrame(button, "d880_1.png", middle(button));
        addLabel(button, mapName(mapNo), middle(button), White, 18);
    }
    CCSprite* track = addSized(m_smallMapPanel, "UI/b37.png", {146, 33}, {75, 25});
    m_cityLifeBar = add(track, make<CCProgressBar>(makeSprite("UI/b38.png")), {5, middle(track).y});
    m_cityLifeBar->setAnchorPoint(LeftMiddle);
    m_cityLifeLabel = addNumber(track, middle(track));
    addTextBtn(m_menu, {ShowPanel, open, "", {777, 464}})->setScale(1.5f);
    addTextBtn(m_menu, {HidePanel, close, "", {777, 464}})->setScale(1.5f);
}

void CSBattleInfoAndMenuLayer::addBottomBar() {
    withIcon(addTextBtn(m_menu, {Chat, "c210", "", {60, 40}}), "d668.png");
    for (int i = 0; i < 5; ++i) {
        CCNode* button =
            addTextBtn(m_menu, {BeforeSkills + 1 + i, SkillLooks[i].button, "", {float(486 + 70 * i), 93}});
        m_skillCoverSprites[i] = addSpriteFrame(button, SkillLooks[i].unowned, middle(button));
        m_skillNameSprites[i] =
            addSpriteFrame(m_skillCoverSprites[i], SkillLooks[i].unownedName, middle(button) - CCPoint{0, 20});
    }
    addSprite(this, "UI/a/a509.png", {236, 23});
    CCNode* caption = addLabel(this, game_str("cities.battle.text67"), {98, 18}, Straw, AlignLeft, 18);
    m_battleTimeLabel = addNumber(this, rightOf(caption, 8), LeftMiddle, ClockCyan);
    static constexpr Button buttons[] = {{Tasks, "c208", "cs.battle.text7", {630, 23}, White},
                                         {Generals, "c208", "cs.battle.text10", {515, 23}, White},
                                         {Reports, "c208", "cs.battle.text58", {400, 23}, White},
                                         {Leave, "c208", "cs.battle.text4", {745, 23}, White},
                                         {Automatic, "c208", "citybattle.hangup.text19", {400, 76}}};
    addTextBtns(m_menu, buttons);
}

// Displayed values and panels
void CSBattleInfoAndMenuLayer::updateClocks(float) {
    m_battleTimeLabel->setString(CCDataUitls::getTimeHourStr(int32_t(G::s_csFieldBegin.battleLeftTime.left())));
    const int rest = moveCoolDownLeft();
    m_moveReadyLabel->setVisible(rest == 0);
    m_moveCdLabel->setVisible(rest > 0);
    m_moveCdLabel->setString(CCDataUitls::getTimeMiniteStr(rest));
    m_draftLabel->setString(outOf(G::charInfo.soldiers, soldierLimit()));
}
void CSBattleInfoAndMenuLayer::updateSkillStatus() {
    for (int i = 0; i < 5; ++i) {
        const SkillLook& look = SkillLooks[i];
        changeFrame(m_skillCoverSprites[i], owns(Skills[i]) ? look.button.normal : look.unowned);
        changeFrame(m_skillNameSprites[i], owns(Skills[i]) ? look.name : look.unownedName);
    }
}
void CSBattleInfoAndMenuLayer::updateCountryCredit() {
    m_countryCreditLabel->setString(to_str(G::s_csSelfCountryCredit));
}
void CSBattleInfoAndMenuLayer::updateBuffLevel() {
    int owned = 0;
    for (int mapNo = 1; mapNo <= Maps; ++mapNo) owned += isOwnMap(mapNo);
    m_buffLevelLabel->setString(game_str("cs.battle.text60", 2 * (owned - 1)));
}
void CSBattleInfoAndMenuLayer::updateWarLifeNum(int mapNo) {
    const int life = G::s_csCityLifeNumMap[mapNo], full = fullLife(mapNo);
    m_cityNameLabel->setString("[" + mapName(mapNo) + "]");
    m_cityLifeBar->setPercentage(life >= full || full <= 0 ? 100 : float(100.0 * life / full));
    m_cityLifeLabel->setString(outOf(life, full));
}
void CSBattleInfoAndMenuLayer::updateCityIcon() {
    static constexpr const char* icons[] = {"d880_4.png", "d880_2.png", "d880_3.png", "d880_1.png"};
    for (int mapNo = 1; mapNo <= Maps; ++mapNo) {
        const int owner = G::s_csMapIdAndBelongToCountryId[mapNo];
        changeFrame(m_cityIcons[mapNo - 1], icons[owner >= 1 && owner <= 3 ? owner : 0]);
    }
}
void CSBattleInfoAndMenuLayer::showPanel(bool isShown, bool withRanking) {
    const auto showButton = [this](int tag, bool on) {
        show(static_cast<CCMenuItem*>(m_menu->getChildByTag(tag)), on);
    };
    for (int mapNo = 1; mapNo <= Maps; ++mapNo) showButton(mapNo, isShown);
    showButton(HidePanel, isShown);
    showButton(ShowPanel, !isShown);
    showButton(OpenRank, isShown && !withRanking);
    showButton(CloseRank, withRanking);
    m_smallMapPanel->setVisible(isShown);
    m_rankTitleStrip->setVisible(isShown);
    m_rankWideStrip->setVisible(withRanking);
}

// Buttons
void CSBattleInfoAndMenuLayer::OnClick(int tag) {
    switch (tag) {
        case OpenRank: showPanel(true, true); return CSBattleKillPanel::openCSBattleKillPanel();
        case CloseRank:
        case ShowPanel:
        case HidePanel: showPanel(tag != HidePanel); return CSBattleKillPanel::closeCSBattleKillPanel();
        case Draft: return draft();
        case PrestigeInspire:
        case GoldInspire: return inspire(tag == GoldInspire);
        case Generals: closeRanking(); return CCDialogBase1::openTab(Tab::Generals, 0);
        case Tasks:
            return request(
                Packet_C2S_CrossServerBattleLoadTask(), {S_2_C_CROSS_SERVER_BATTLE_TASKS},
                [] { addToScene(make<CSBattleTaskPanel>(), 56); }, Quietly);
        case Reports: addToScene(make<CSBattleFightReportList>()); return;
        case Chat: addToScene(make<CCChatDialog>(false), 55); return;
        case Leave: ask(Callback<>(leave), 50)->setStr1(game_str("cs.battle.text38")); return;
        case Automatic: addToScene(make<CCBattleHangUpLayer>(CCBattleHangUpLayer::CrossServer)); return;
        default: tag <= Maps ? updateWarLifeNum(tag) : menuItemSkillCallback(Skill(tag - BeforeSkills));
    }
}

void CSBattleInfoAndMenuLayer::menuItemSkillCallback(Skill skill) {
    if (!m_fightLayer->isTileGridReady()) return;
    if (owns(skill)) return m_fightLayer->chooseSkill(skill);
    askOnce(CostNotice::BattleSkill, [this, skill] { m_fightLayer->buySkill(skill); }, {.z = 50})
        ->setStr(game_str("cs.battle.text32"));
}

// Call this before a dialog opens at a low z-order. Otherwise the ranking would cover it.
void CSBattleInfoAndMenuLayer::closeRanking() {
    if (m_rankWideStrip->isVisible()) OnClick(CloseRank);
}
void CSBattleInfoAndMenuLayer::draft() {
    if (!m_fightLayer->field().isOwnCamp(m_fightLayer->selfTile())) return refuse("cs.battle.text23");
    closeRanking();
    CCDialogBase1::openTab(Tab::Draft, {Tab::Draft, Tab::Technology}, 0);
}

bool CSBattleInfoAndMenuLayer::closeInspireAtTop() {
    if (G::s_csAttendResponse.attackLevel <= 4 || G::s_csAttendResponse.defenceLevel <= 4) return false;
    for (int tag : {PrestigeInspire, GoldInspire})
        static_cast<CCMenuItem*>(m_menu->getChildByTag(tag))->setEnabled(false);
    return true;
}
void CSBattleInfoAndMenuLayer::inspire(bool isByGold) {
    if (closeInspireAtTop()) return;
    if (!isByGold && G::charInfo.prestige < 800000) return refuse("cs.battle.text25");
    if (isByGold && G::charInfo.gold == 0) return refuse("cs.battle.text26");
    request(Packet_C2S_CrossServerBattleInspire{isByGold}, {S_2_C_CROSS_SERVER_BATTLE_INSPIRE_RESPONSE}, [this] {
        if (G::s_csInspireRet != 0) return refuse("cs.battle.text28");
        toast(game_str("cs.battle.text27"));
    });
}
