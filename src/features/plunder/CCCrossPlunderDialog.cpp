#include "features/plunder/CCCrossPlunderDialog.h"

#include "features/plunder/CCCrossPlunderBattlefieldDialog.h"
#include "features/plunder/CCCrossPlunderResultDialog.h"
#include "net/messages/character.h"
#include "net/messages/events.h"
#include "state/CCDataUitls.h"
#include "state/plunder.h"
#include "ui/CCDialogBase1.h"
#include "ui/HelpText.h"

using namespace Protocol;

namespace {

using WarStatus = Packet_S2C_CrossServerPlunderWarStatus;
enum LobbyTag { SignUpTag = 2, LastResultTag, ShopTag, RulesTag, CloseLobbyTag, WeekTag };
// If the player raises the reward of the last battle from the lobby, the server gets this number instead of the
// battle's id.
constexpr uint32_t LastBattleId = 30;

}  // namespace

class CCCrossPlunderInstructionDialog : public CCDialogUiExt<CCCrossPlunderInstructionDialog> {
    void OnInit() override {
        PauseOpener();
        addHelp(*this, {.titleKey = "crossplunder.instruction1"},
                {.paragraphs = {game_str("crossplunder.instruction2")}});
    }
};

// Shows the ten players who have earned the most defence points this week.
class CCCrossPlunderJunXunDialog : public CCDialogUiExt<CCCrossPlunderJunXunDialog> {
    void OnInit() override {
        PauseOpener();
        await(
            {S_2_C_CROSS_SERVER_PLUNDER_WAR_WEEK_CREDIT_RANK}, [this] { Refresh(); }, EachTime);
        CrossPlunder::addWeekButton(*this, add(this, make<MyMenuNotPass>(), {}, 50), 1, "d358.png");
        CCSprite* panel = addSprite(this, "UI/a/a711.png", {617, 202});
        const auto row = [&](float y, ccColor3B color, const std::array<std::string, 4>& cells) {
            static constexpr float columns[] = {35, 90, 200, 320};
            for (size_t i = 0; i < cells.size(); ++i) addLabel(panel, cells[i], {columns[i], y}, color);
        };
        const float top = panel->getContentSize().height - 18;
        row(top, White,
            {game_str("crossplunder.rank2"), game_str("crossplunder.rank3"), game_str("crossplunder.rank4"),
             game_str("crossplunder.rank5")});
        const auto& week = G::s_crossServerPlunderWarWeekCreditRank;
        for (int rank = 1; rank <= 10; ++rank) {
            std::array<std::string, 4> cells{to_str(rank), "0"};
            for (const PlunderWarRank& lord : week.rows)
                if (lord.rank == rank)
                    cells = {to_str(rank), to_str(lord.credit), lord.name.str(), getCountryName(lord.country)};
            row(top - 29 - 28.6f * float(rank - 1), CrossPlunder::colorOfRank(rank), cells);
        }
        row(18, Sand,
            {week.myRank ? to_str(week.myRank) : game_str("crossplunder.rank6"),
             week.myRank ? to_str(week.myCredit) : "", G::accinfo.roleName.str(), getCountryName(G::charInfo.country)});
    }
    void OnClick(int) override { Close(); }

    static std::string getCountryName(int country) {
        static constexpr const char* keys[] = {"crossplunder.rank6", "world.selectCountry.su", "world.selectCountry.wu",
                                               "world.selectCountry.wei"};
        return game_str(keys[country <= 3 ? country : 0]);
    }
};

static const Opens<CCCrossPlunderDialog> NAMELESS{[] { CCCrossPlunderDialog::addDialogToScene(); }};

int CCCrossPlunderDialog::getMyBattleType() { return G::mainLevel() <= 160 ? 1 : 2; }

void CCCrossPlunderDialog::OnInit() {
    m_countdownLabel = nullptr;
    m_countLabels = {};
    AddCmdIdObserver({S_2_C_CROSS_SERVER_PLUNDER_WAR_STATUS, S_2_C_CROSS_SERVER_PLUNDER_WAR_LOAD_CHALLENGE_NUM,
                      S_2_C_CROSS_SERVER_PLUNDER_WAR_WEEK_CREDIT_RANK, S_2_C_CROSS_SERVER_PLUNDER_WAR_APPLY_RES,
                      S_2_C_CROSS_SERVER_PLUNDER_WAR_CANCEL_APPLY, S_2_C_CROSS_SERVER_PLUNDER_WAR_BATTLE_START});
    unschedule(&CCCrossPlunderDialog::tickTimeLoadChallengeNum);
    m_backdrop->setVisible(false);
    if (!m_status) {
        send(Packet_C2S_CrossServerPlunderWarLoadStatus());
        send(Packet_C2S_CrossServerPlunderWarLoadChallengeNum());
        send(Packet_C2S_CrossServerPlunderWarWeekCreditRank());
        when([this] { return m_status.has_value(); }, [] {});  // shows the wait indicator until the status has arrived
        return scheduleOnce(&CCCrossPlunderDialog::leaveUnanswered, CrossPlunder::Patience);
    }
    if (m_status == WarStatus::Fighting) return enterField();

    addSprite(this, "UI/a/a716.png", {400, 240});
    CCSprite* banner = addSprite(this, "UI/a/a491.png", {400, 448});
    addSpriteFrame(banner, "d952.png", middle(banner) + CCPoint{0, 7});
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 50);
    addGroup(1, "UI/a/a709_1.png", "d949_1.png", "crossplunder.text3", 225);
    addGroup(2, "UI/a/a709_2.png", "d949_2.png", "crossplunder.text4", 575);
    showCounts();
    if (m_status == WarStatus::Closed) {
        addLabel(this, game_str("crossplunder.text10"), {400, 410}, Lime);
    } else {
        m_countdownLabel = addLabel(this, "", {400, 410}, Lime);
        const bool isOpen = m_status == WarStatus::SignUp;
        addTextBtn(menu, {isOpen ? SignUpTag : LastResultTag,
                          "c207",
                          isOpen ? "crossplunder.text5" : "crossplunder.text9",
                          {400, 105},
                          Yellow,
                          16});
    }
    addTextBtn(menu, {ShopTag, "c208", "crossplunder.text6", {500, 25}, Sand, 16});
    addTextBtn(menu, {RulesTag, "c208", "crossplunder.text7", {615, 25}, Sand, 16});
    addTextBtn(menu, {CloseLobbyTag, "c48", "crossplunder.text8", {730, 32}, Sand, 16});
    CrossPlunder::addWeekButton(*this, menu, WeekTag, "d359.png");
    schedule(&CCCrossPlunderDialog::tickTimeLoadChallengeNum, 5);
}
void CCCrossPlunderDialog::addGroup(int group, const char* panelFile, const char* pictureFrame, const char* key,
                                    float x) {
    CCSprite* panel = addSprite(this, panelFile, {x, 260});
    m_countLabels[size_t(group - 1)] = addLabel(panel, "", {middle(panel).x, 197}, Green);
    CCSprite* picture = addSpriteFrame(panel, pictureFrame, middle(panel));
    addLabel(panel, game_str(key), {middle(panel).x, 17}, Sand);
    if (group == getMyBattleType()) return;
    for (CCSprite* other : {panel, picture}) other->setColor({128, 128, 128});
}

void CCCrossPlunderDialog::showCounts() {
    for (size_t i = 0; i < m_counts.size(); ++i)
        if (m_countLabels[i]) m_countLabels[i]->setString(game_str("crossplunder.text2", m_counts[i]));
}
void CCCrossPlunderDialog::OnTick() {
    if (!m_countdownLabel || m_status == WarStatus::Fighting) return;
    const auto left = int32_t(G::s_crossServerPlunderWarStatus.signupLeft.left());
    m_countdownLabel->setString(game_str("crossplunder.text1", CCDataUitls::getTimeHourStr(left)));
}
void CCCrossPlunderDialog::tickTimeLoadChallengeNum(float) { send(Packet_C2S_CrossServerPlunderWarLoadChallengeNum()); }
void CCCrossPlunderDialog::leaveUnanswered(float) {
    if (!m_status) Close();
}

void CCCrossPlunderDialog::OnClick(int tag) {
    switch (tag) {
        case SignUpTag: return send(Packet_C2S_CrossServerPlunderWarApplyBattle{1, uint8_t(getMyBattleType())});
        case LastResultTag:
            if (G::s_crossServerPlunderWarFightResult.alliance == 0) return refuse("report.nodata");
            return CCCrossPlunderResultDialog::showResult(this, LastBattleId);
        case ShopTag: return CCDialogBase1::openTab(Tab::ExchangeEquipment);
        case RulesTag: CCCrossPlunderInstructionDialog::addDialogToScene(this); return;
        case CloseLobbyTag: return Close();
        case WeekTag: CCCrossPlunderJunXunDialog::addDialogToScene(this);
    }
}

// Handle these replies at once. After a double tap, the server accepts the first request and refuses the second. Only
// the last reply is stored, so the acceptance would be overlooked.
bool CCCrossPlunderDialog::OnCmdIdObserverImmediately(int id) {
    if (id == S_2_C_CROSS_SERVER_PLUNDER_WAR_APPLY_RES && G::s_crossServerPlunderWarApplyRes.result == 1)
        changeSignUp(WarStatus::SignUp, WarStatus::SignedUp, 1);
    if (id == S_2_C_CROSS_SERVER_PLUNDER_WAR_CANCEL_APPLY && G::s_crossServerPlunderWarCancelApply.result == 1)
        changeSignUp(WarStatus::SignedUp, WarStatus::SignUp, -1);
    return false;
}
bool CCCrossPlunderDialog::OnCmdIdObserver(int id) {
    switch (id) {
        case S_2_C_CROSS_SERVER_PLUNDER_WAR_STATUS:
            m_status = G::s_crossServerPlunderWarStatus.status;
            // The question whether to join the war is now outdated.
            discard(m_call);
            break;
        case S_2_C_CROSS_SERVER_PLUNDER_WAR_LOAD_CHALLENGE_NUM:
            m_counts = {G::s_crossServerPlunderWarLoadChallengeNum.seniorNum,
                        G::s_crossServerPlunderWarLoadChallengeNum.principalNum};
            showCounts();
            return true;
        case S_2_C_CROSS_SERVER_PLUNDER_WAR_BATTLE_START:
            if (m_status != WarStatus::Fighting && !m_call)
                m_call = addOkDialogToScene(1, game_str("crossplunder.warn1"));
    }
    if (m_status == WarStatus::Fighting)
        enterField();
    else if (m_status)
        Refresh();
    return true;
}
void CCCrossPlunderDialog::enterField() {
    for (CCDialogUiExtBase* reading :
         std::initializer_list<CCDialogUiExtBase*>{CCCrossPlunderResultDialog::pThis, CCCrossPlunderJunXunDialog::pThis,
                                                   CCCrossPlunderInstructionDialog::pThis})
        if (reading) reading->Close();
    CCCrossPlunderBattlefieldDialog::addDialogToScene(this);
}
void CCCrossPlunderDialog::changeSignUp(uint8_t from, uint8_t to, int change) {
    uint8_t& stored = G::s_crossServerPlunderWarStatus.status;
    if (stored != from) return;
    m_status = stored = to;
    int& count = m_counts[size_t(getMyBattleType() - 1)];
    if (change > 0 || count > 0) count += change;
}
void CCCrossPlunderDialog::OnOKDialog(int, bool, bool cancelled) {
    G::s_crossServerPlunderNeedShowTip = false;  // otherwise the map below would ask the same question
    if (cancelled) return Close();
    // The war may be over by now. The reply opens the battlefield, or shows that the war has ended.
    request(Packet_C2S_CrossServerPlunderWarLoadStatus(), {S_2_C_CROSS_SERVER_PLUNDER_WAR_STATUS});
}
