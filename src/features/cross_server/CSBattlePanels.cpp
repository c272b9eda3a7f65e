#include "features/cross_server/CSBattlePanels.h"

#include "config/lookups/battleMaps.h"
#include "engine/CCProgressBar.h"
#include "features/tile_war/WarWidgets.h"
#include "state/cross_server.h"
#include "state/isPlayer.h"
#include "state/PlayerQueries.h"
#include "state/rewards.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/FetchedPictures.h"
#include "ui/Overlay.h"
#include "ui/PromptReader.h"

using namespace Protocol;

// The ranking
static constexpr int KillPanelTag = 1004325;

void CSBattleKillPanel::openCSBattleKillPanel() {
    closeCSBattleKillPanel();
    openOverlay<CSBattleKillPanel>(KillPanelTag, 50, nullptr);
}
void CSBattleKillPanel::closeCSBattleKillPanel() { closeOverlay(KillPanelTag); }

CSBattleKillPanel::CSBattleKillPanel() {
    scaleToScreen(this);
    setPosition(360 * G::scaleX, 113 * G::scaleY);
    m_background = addSized(this, "UI/a/a493.png", {289, 324}, {}, BottomLeft);
    auto* menu = add(this, make<MyMenuNotPass>());
    constexpr Frames tab{"c264_1.png", "c264_2.png", "c264_2.png"};
    m_tabs[Credit] = addTextBtn(menu, {Credit, tab, "cs.battle.text5", {70, 338}, Cream, 14});
    m_tabs[Beat] = addTextBtn(menu, {Beat, tab, "cs.battle.text6", {160, 338}, Cream, 14});
    OnClick(Credit);
    await(
        {S_2_C_CROSS_SERVER_BATTLE_RANK_RESPONSE}, [this] { OnClick(m_tabs[Credit]->isEnabled() ? Beat : Credit); },
        EachTime);
    send(Packet_C2S_CrossServerBattleRank());
}
void CSBattleKillPanel::OnClick(int tab) {
    m_tabs[Credit]->setEnabled(tab != Credit);
    m_tabs[Beat]->setEnabled(tab != Beat);
    m_background->removeAllChildren();
    const auto& all = G::s_csRankResponse;
    const auto& ranking = tab == Credit ? all.creditRank : all.beatRank;
    std::vector<RankLine> lines;
    for (const auto& place : std::span(ranking.places).first(std::min<size_t>(ranking.count, ranking.places.size())))
        lines.push_back({to_str(std::max(0, place.value)), place.accountName.str(), place.countryId});
    addRankLines(*this, m_background, lines, tab == Credit ? all.myCreditRank : all.myBeatRank,
                 to_str(std::max(0, tab == Credit ? all.credit : all.beatNumber)));
}

// The fights
static std::vector<FightLine> ownFights() {
    std::vector<FightLine> lines;
    for (const auto& fight : G::s_csMyBattlesReport) {
        lines.push_back({CSBattle::describe(fight, isPlayer(fight.attackerName)), fight.reportId,
                         hostOfServer(fight.attackerServerID.str())});
    }
    return lines;
}
CSBattleFightReportList::CSBattleFightReportList() { showFights(this, ownFights); }

// The result
CSBattleResultLayer::CSBattleResultLayer() {
    addSized(this, "UI/a/a495.png", {552, 294}, {400, 240});
    static constexpr const char* emblems[] = {"d773_1.png", "d773_3.png", "d773_4.png"};
    if (const int country = G::charInfo.country; country >= 1 && country <= 3)
        addSpriteFrame(this, emblems[country - 1], {319, 327});
    addSpriteFrame(this,
                   G::s_csResult == 2   ? "d778_2.png"
                   : G::s_csResult == 3 ? "d778_3.png"
                                        : "d778_1.png",
                   {435, 336});
    addTextBtn(add(this, make<MyMenuNotPass>(), {}, 103), {0, "c208", "cs.battle.text17", {401, 86}, White},
               [] { CSBattle::leave(); });
    const auto addFigure = [this](const std::string& caption, int32_t value, float y) {
        add(this, CCMutableLabel::create({{caption, "0xffffcc"}, {to_str(value), "0xffcc00"}}), {326, y});
    };
    const auto& gains = G::s_csFinalReward.gains;
    const std::string behindRank = game_str("cs.battle.text13");
    addFigure(game_str("cs.battle.text11"), gains.countryCredit, 269);
    addFigure(game_str("cs.battle.text12") + to_str(gains.creditRank) + behindRank, gains.playerCredit, 244);
    addFigure(game_str("cs.battle.text14") + to_str(gains.beatRank) + behindRank, gains.winningNumber, 214);
    addFigure(game_str("cs.battle.text15"), gains.soul, 184);
    addFigure(game_str("cs.battle.text16"), gains.politicalAchievement, 154);
    addFigure(game_str("cs.battle.text61"), gains.bonus, 124);
}

// The tasks
static CCXMLData battleTask(size_t row) {
    const auto tasks = CCDataTools::getCSBattleTask();
    return row < tasks.size() ? tasks[row] : CCXMLData();
}

CSBattleTaskPanel::CSBattleTaskPanel() {
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 102);
    addTextBtn(menu, {0, "c52", "", {700, 449}}, {this, &CSBattleTaskPanel::menuCloseCallback});
    addSized(this, "UI/a/a507.png", {692, 480}, {400, 240});
    addLabel(this, game_str("cs.battle.text7"), {370, 455}, Straw, AlignLeft, 18);
    for (size_t i = 0; i < m_rows.size(); ++i) {
        const WarTaskInfo progress = i < G::s_csTask.tasks.size() ? G::s_csTask.tasks[i] : WarTaskInfo{};
        const CCXMLData task = battleTask(i);
        const float down = 100 * float(i);
        Row& row = m_rows[i];
        addSized(this, "UI/a/a510_" + to_str(i + 1) + ".png", {131, 92}, {207, 390 - down});
        row.openMark = addSpriteFrame(this, "d881.png", {162, 411 - down});
        addSized(this, "UI/a/a511.png", {411, 97}, {483, 386 - down});
        CCSprite* track = add(this, CCReourceManager::spriteWithFile("UI/b39.png"), {489, 418 - down});
        auto* bar = add(track, make<CCProgressBar>(makeSprite("UI/b40.png")), {0, middle(track).y});
        bar->setAnchorPoint(LeftMiddle);
        bar->setPercentage(progress.percent);
        addPercent(progress.percent, 418 - down);
        row.statusFrame = addSpriteFrame(this, "d878.png", {616, 373 - down});
        row.statusCaption = addLabel(row.statusFrame, game_str("cs.battle.text8"), middle(row.statusFrame), White, 18);
        row.finishedMark = addSpriteFrame(this, "d879.png", {270, 386 - down});
        row.rewardItem = addTextBtn(menu, {int(i + 1), "c235", "cs.battle.text9", {620, 374 - down}, White});
        row.rewardItem->setScale(0.8f);
        addLabel(this, task.text("name"), {287, 418 - down}, Straw, AlignLeft, 18);
        addMultiLineLabel(this, task.text("desc"), {260, 60}, {305, 370 - down}, White, AlignLeft, 14, LeftMiddle);
        row.showState(progress.percent == 100, progress.rewardTaken);
    }
    G::s2c_msg[S_2_C_CROSS_SERVER_BATTLE_TAKE_TASK_REWARD_RESPONSE] = false;
    add(this, make<PromptReader>())
        ->hear(S_2_C_CROSS_SERVER_BATTLE_TAKE_TASK_REWARD_RESPONSE, {this, &CSBattleTaskPanel::updateTaskPanel});
}
void CSBattleTaskPanel::addPercent(int percent, float y) {
    float x = 629;
    do {
        addSpriteFrame(this, "d740_" + to_str(percent % 10 ? percent % 10 : 10) + ".png", {x, y});
        x -= 21;
    } while (percent /= 10);
    addSpriteFrame(this, "d740_11.png", {650, y});
}
void CSBattleTaskPanel::Row::showState(bool isFinished, bool isTaken) const {
    openMark->setVisible(!isFinished);
    statusCaption->setVisible(!isFinished);
    finishedMark->setVisible(isFinished);
    statusFrame->setVisible(!isFinished || isTaken);
    show(rewardItem, isFinished && !isTaken);
}

void CSBattleTaskPanel::OnClick(int taskNumber) {
    request(Packet_C2S_CrossServerBattleTakeTaskReward{uint8_t(taskNumber)},
            {S_2_C_CROSS_SERVER_BATTLE_TAKE_TASK_REWARD_RESPONSE});
}
void CSBattleTaskPanel::updateTaskPanel() {
    const size_t row = G::taskRewardResponse.taskId - 1u;
    if (G::taskRewardResponse.ret != 0 || row >= m_rows.size() || !m_rows[row].rewardItem->isVisible()) return;
    m_rows[row].showState(true, true);
    std::string gains;
    for (const CCXMLData& reward : battleTask(row).children("Reward"))
        if (const CCXMLData kind = CCDataTools::getRewardInfo(reward.number("costType")))
            gains += (gains.empty() ? "" : ",") + kind.text("name") + "*" + reward.text("value");
    if (!gains.empty()) toast(game_str("cs.battle.text62", gains));
}
