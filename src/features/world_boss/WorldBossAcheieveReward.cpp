#include "features/world_boss/WorldBossAcheieveReward.h"

#include "config/lookups/contests.h"
#include "net/Until.h"
#include "state/presentation.h"
#include "state/world_boss.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/CheckBox.h"
#include "ui/disableUntilAnswered.h"
#include "ui/keepText.h"

using namespace Protocol;

static const Opens<WorldBossAcheieveReward> NAMELESS{[] { WorldBossAcheieveReward::addDialogToScene(); }};
static const Until NAMELESS(AnotherRole, WorldBossAcheieveReward::sel_double);

namespace {

enum AchievementButton { CloseAchievements = 520, DoubleRewards };
constexpr ccColor3B AchievementYellow{252, 255, 83};

int64_t achievementAmount(const CCXMLData& achievement, const char* base) {
    return int64_t(
        std::clamp((G::s_crossServerWorldBossInfo.bossLevel - 100.0) * 1.05 * achievement.number(base), -1e15, 1e15));
}
int64_t achievementThreshold(const CCXMLData& achievement) {
    return int64_t(G::s_crossServerWorldBossInfo.bossLevel) * 20'000 * achievement.number("achieveValue");
}

}  // namespace

class WorldBossAchieveRewardListView : public CCDialogViewUiExt {
    CCSize OnInit() override {
        float height = 0;
        for (const CCXMLData& achievement :
             CCDataTools::getWorldBossAchieveRewadByIdent(-1).children("AchieveReward")) {
            addAchievement(addSprite(m_content, "UI/a/a885.png", {376, -height}), achievement);
            height += 81;
        }
        return {0, height};
    }

    void addAchievement(CCNode* row, const CCXMLData& achievement) {
        const float y = middle(row).y;
        const int ident = achievement.number("ident");
        const int64_t threshold = achievementThreshold(achievement);
        const bool isTaken = CCDataTools::judgeIsGetAchieveRewardByIdent(ident);
        addLabel(row, game_str("world.boss.battle.text67", threshold), {370, y}, AchievementYellow, AlignLeft);
        addReward(row, {220, y}, "Image/jl002.jpg", 35.f / 48, achievementAmount(achievement, "coinBasic"));
        addReward(row, {290, y}, "Image/meiri02.png", 0.875f, achievementAmount(achievement, "generalSoulBasic"));
        const char* key = isTaken ? "world.boss.battle.text66" : "world.boss.battle.text57";
        addTextBtn(add(row, make<MyMenu>()), {ident, {"c281", 3}, key, {540, y}, AchievementYellow, 16})
            ->setEnabled(!isTaken && threshold <= G::s_crossServerWorldBossPlayerInfo.damage);
    }

    void addReward(CCNode* row, CCPoint at, const char* icon, float scale, int64_t amount) {
        CCSprite* frame = addSprite(row, "UI/a/a887.png", at);
        addPicture(frame, icon, {.scale = scale, .placeholder = ""});
        addLabel(frame, to_str(amount), {middle(frame).x, 7});
    }

    // Claims a reward. The reply rebuilds the list.
    void menuBtnCallback(CCObject* sender) override {
        if (!isTouchInView()) return;
        auto* button = static_cast<CCMenuItem*>(sender);
        request(Packet_C2S_WorldBossAchieveReward{uint32_t(button->getTag()), WorldBossAcheieveReward::sel_double},
                {S_2_C_CROSS_SERVER_WORLD_BOSS_ACHIEVE_REWARD});
        disableUntilAnswered(button, S_2_C_CROSS_SERVER_WORLD_BOSS_ACHIEVE_REWARD);
    }
};

void WorldBossAcheieveReward::OnInit() {
    constexpr ccColor3B Total{252, 255, 85}, Heading{216, 213, 219};
    CCSprite* back = addSprite(this, "UI/a/a882.png", {400, 240});
    const auto [width, height] = back->getContentSize();
    addSprite(back, "UI/a/a886.png", {100, 250});
    addPlate(back, "UI/a/a883.png", {width / 2 + 100, 290}, game_str("world.boss.battle.text46"), {252, 251, 164}, 16);
    addLabel(back, game_str("world.boss.battle.text45"), {width / 2 + 180, height - 45}, Total);
    keepText(addLabel(back, "", {width / 2 + 245, height - 45}, Total),
             [] { return " :" + to_str(G::s_crossServerWorldBossPlayerInfo.damage); });
    CCSprite* panel = addSprite(back, "UI/a/a884.png", {width / 2, height / 2 - 63});
    const float headings = panel->getContentSize().height - 14;
    addLabel(panel, game_str("world.boss.battle.text47"), {75, headings}, Heading);
    addLabel(panel, game_str("world.boss.battle.text48"), {280, headings}, Heading);
    addLabel(panel, game_str("world.boss.battle.text49"), {540, headings}, Heading);
    CCMenu* menu = add(back, make<MyMenu>());
    addTextBtn(menu, {CloseAchievements, "c272", "", {width - 5, height - 5}});
    m_double = addCheckBox(*this, menu, {DoubleRewards, {"c206_3.png", "c206_4.png"}, "", {width - 200, 20}});
    addLabel(m_double, game_str("world.boss.battle.text69"), {110, middle(m_double).y}, AchievementYellow);
    tick(m_double, sel_double);
    AddCmdIdObserver({S_2_C_CROSS_SERVER_WORLD_BOSS_ACHIEVE_REWARD, S_2_C_CROSS_SERVER_WORLD_BOSS_STATUS});
}

void WorldBossAcheieveReward::OnInitScrollView(std::vector<InitViewStu>& views) {
    const auto* former = viewOf(0);
    views.push_back({.view = make<WorldBossAchieveRewardListView>(),
                     .at = {90, 82},
                     .size = {620, 170},
                     .fromTop = !former,
                     .offset = former ? former->getContentOffset() : CCPoint{}});
}

void WorldBossAcheieveReward::OnClick(int tag) {
    if (tag == CloseAchievements) return Close();
    tick(m_double, sel_double = !sel_double);
}

bool WorldBossAcheieveReward::OnCmdIdObserverImmediately(int id) {
    if (id == S_2_C_CROSS_SERVER_WORLD_BOSS_ACHIEVE_REWARD) claimed();
    RefreshView(0);
    return true;
}

void WorldBossAcheieveReward::claimed() {
    const auto& claim = G::s_crossServerWorldBossAchieveReward;
    send(Packet_C2S_CrossServerWorldBossLoad());
    const CCXMLData achievement = CCDataTools::getWorldBossAchieveRewadByIdent(int(claim.ident));
    if (!achievement) return;
    toast(game_str("world.boss.battle.text68"), Leaf);
    for (const auto& [type, base] : {std::pair{Reward::Silver, "coinBasic"}, {Reward::Souls, "generalSoulBasic"}}) {
        const int64_t amount = achievementAmount(achievement, base) * (claim.doubled ? 2 : 1);
        toast(CCDataTools::getRewardIconPathAndNameAndCount(type, 0, amount).caption(), Leaf);
    }
}
