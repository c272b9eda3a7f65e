/*
 * Spends rewards on the selected general and shows his level, experience and troops. A tap or a
 * long press reaches `OnClick`, and `eatProp` checks level and stock before it sends the request.
 * The answer updates the labels through `waitRewardGeneral`, and then `goOn` spends the next
 * reward while the button is held. `m_level` and `m_generalId` link these steps: they decide
 * whether an answer still concerns the general shown and whether he has risen a level.
 */
#include "features/general_training/GeneralAwardPanel.h"

#include <algorithm>

#include "config/lookups/campaigns.h"
#include "config/lookups/entries.h"
#include "features/general_training/GeneralAwardExplain.h"
#include "features/mini_games/CCPlayJarDialog.h"
#include "net/messages/character.h"
#include "state/decompose.h"
#include "state/general_training.h"
#include "state/items.h"
#include "ui/CCOKDialog.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/colorOfQuality.h"
#include "ui/FetchedPictures.h"
#include "ui/tellForceChange.h"
#include "web/CCResourceDownload.h"

using namespace Protocol;

// The tags of the buttons. The first five must keep the order of `props` and `Stocks`, because
// `tag - Buns` is the index of the reward, also in the request to the server.
enum { Buns = 1, Meat, Wine, Silver, RewardItem, Help };

static constexpr const char* LevelUpSheet = "Image/ChildTrain/jyt.plist";
// For each reward, the index in `m_stockLabels`. Silver has no such label.
static constexpr int Stocks[] = {0, 1, 2, -1, 3};

GeneralAwardPanel::GeneralAwardPanel(Callback<> close) : m_close(std::move(close)) {
    addSized(this, "UI/a/a533.png", {645, 375}, {145, 61}, BottomLeft);
    addSized(this, "UI/a/a535.png", {130, 25}, {380, 247});
    m_frame = addSprite(this, "UI/a/a113.png", {380, 326});
    addLabel(this, game_str("dialog.award.text1"), {445, 427}, Straw);
    m_nameLabel = addLabel(this, "", {380, 247}, {51, 204, 255}, 18);

    m_bar = addSpriteFrame(this, "b31.png", {380, 200}, Middle, 1);
    m_fill = addSpriteFrame(m_bar, "b30.png", {25, middle(m_bar).y}, LeftMiddle);
    m_expLabel = addLabel(m_bar, "-/-", middle(m_bar), Sand, 18);

    m_menu = add(this, make<MyMenuLongPress>());
    m_menu->setNeedLong(true);
    m_menu->setIsNeedRelseaseLong(true);
    static constexpr struct {
        const char *icon, *key;
        float x;
    } props[] = {{"d784_1.png", "allactivity.baozi", 210},
                 {"d784_2.png", "allactivity.rou", 305},
                 {"d784_3.png", "allactivity.jiu", 400},
                 {"d784_4.png", "allactivity.yinliang", 495},
                 {"d784_5.png", "dialog.award.reward", 580}};
    for (int i = 0; i < int(std::size(props)); ++i) {
        const auto& [icon, key, x] = props[i];
        CCMenuItem* button = addTextBtn(m_menu, {Buns + i, "c243", "", {x, 130}});
        addSpriteFrame(button, icon, middle(button) + CCPoint{0, 10});
        addLabel(button, game_str(key), {middle(button).x, 20}, Straw);
        if (Stocks[i] < 0) continue;
        // The labels stand 125 apart by their index in `m_stockLabels`, not by reward, so silver
        // leaves no gap: the reward item has index 3 and stands at 545.
        const CCPoint at{170 + 125 * float(Stocks[i]), 30};
        addSpriteFrame(this, icon, at)->setScale(0.5f);
        CCLabel* stock = addLabel(this, "", at + CCPoint{20, 0}, i < 2 ? Lime : ccColor3B{30, 140, 251}, 13);
        stock->setAnchorPoint(LeftMiddle);
        m_stockLabels[size_t(Stocks[i])] = stock;
    }
    addLabel(this, game_str("dialog.epiphqny.text8"), {380, 75}, Straw);
    addTextBtn(m_menu, {Help, "c47", "cities.battle.text129", {710, 30}});

    CCNode* side = addSized(this, "UI/a/a534.png", {155, 232}, {615, 130}, BottomLeft);
    const auto addNumber = [&](const char* key, CCPoint at, ccColor3B captionColor, ccColor3B color) {
        const CCLabel* caption = addLabel(side, game_str(key), at, captionColor, 21);
        // The caption is centred on `at`, so half its width leads to its right edge, where the
        // number begins.
        CCLabel* number = addLabel(side, "", at + CCPoint{caption->getContentSize().width / 2, 0}, color, 21);
        number->setAnchorPoint(LeftMiddle);
        return number;
    };
    constexpr ccColor3B pale{243, 243, 218}, blue{102, 255, 255};
    m_levelLabel = addNumber("dialog.award.text2", {66, 187}, pale, Lime);
    addLabel(side, game_str("dialog.award.text3"), {76, 152}, pale, 21);
    m_troopsLabel = addNumber("dialog.award.text5", {50, 120}, Yellow, Yellow);
    addLabel(side, game_str("dialog.award.text4"), {76, 87}, pale, 21);
    m_nextTroopsLabel = addNumber("dialog.award.text5", {50, 55}, blue, blue);
    request(Packet_C2S_LoadRewardResourceInfo{}, {S_2_C_LOAD_REWARD_GENERAL_RESOURCE_INFO},
            &GeneralAwardPanel::waitResInfo, EachTime);
}

void GeneralAwardPanel::updateGeneralInfo(uint32_t generalId) {
    // Clears the values only if the general has changed. A repeated call for the same general
    // keeps them visible until the answer arrives.
    if (std::exchange(m_generalId, generalId) != generalId) forgetLevel();
    const CCXMLData general = CCDataTools::getGeneralInfo(int(generalId));
    discard(m_portrait);
    m_portrait = addPicture(m_frame, "Image/" + general.text("icon"), Fit{});
    m_nameLabel->setString(general.text("name"));
    m_nameLabel->setColor(colorOfQuality(general));
    request(Packet_C2S_LoadRewardGeneralInfo{generalId}, {S_2_C_LOAD_REWARD_GENERAL_INFO},
            &GeneralAwardPanel::waitGeneralInfo, Quietly);
}
// Clears the values until the server sends new ones. Otherwise those of the previous general would stay visible.
void GeneralAwardPanel::forgetLevel() {
    // With an unknown level, the next values can't be taken for a rise from the previous general's
    // level.
    m_level = Unknown;
    for (CCLabel* label : {m_levelLabel, m_troopsLabel, m_nextTroopsLabel}) label->setString("");
    m_expLabel->setString("-/-");
    m_fill->setScaleX(0);
}
void GeneralAwardPanel::waitResInfo() {
    // The server's counts have the same order as the labels: buns, meat, wine, reward item.
    for (size_t i = 0; i < m_stockLabels.size(); ++i)
        m_stockLabels[i]->setString(to_str(G::g_RewardGeneralResourceInfo.counts[i]));
}
void GeneralAwardPanel::waitGeneralInfo() {
    // Set the level before the update, so that `updateGeneralAwardInfo` finds no difference.
    // Loading a general must not play the level-up effect.
    m_level = int(G::g_RewardGeneralInfo.level);
    updateGeneralAwardInfo(m_level, G::g_RewardGeneralInfo.exp);
}
void GeneralAwardPanel::updateGeneralAwardInfo(int level, int32_t exp) {
    const CCXMLData here = CCDataTools::getArmiesLevelXml(level);
    const bool isTop = level >= ms_topArmiesLevel;
    // At the top level, the panel shows the level instead of the experience: 200/200.
    const int needed = isTop ? ms_topArmiesLevel : here.number("exp");
    m_levelLabel->setString(to_str(level));
    m_troopsLabel->setString(here.text("troop"));
    m_nextTroopsLabel->setString(isTop ? "" : CCDataTools::getArmiesLevelXml(level + 1).text("troop"));
    m_expLabel->setString(to_str(isTop ? needed : exp) + "/" + to_str(needed));
    // The full bar has a scale of 1.19, so 50 of 200 points give about 0.3. The lower limit of 1
    // for the divisor avoids a division by zero, and the clamp keeps surplus experience inside the
    // bar.
    m_fill->setScaleX(1.19f * (isTop ? 1 : std::clamp(float(exp) / float(std::max(needed, 1)), 0.f, 1.f)));
    const int before = std::exchange(m_level, level);
    // Only a rise from a known level plays the effect.
    if (before == Unknown || before >= level) return;
    // The download may take longer than the panel exists, hence the weak pointer. The id is kept
    // because the player may select another general meanwhile.
    CCResourceDownload::need({LevelUpSheet}, [panel = Weak<GeneralAwardPanel>(this), id = m_generalId](bool isThere) {
        if (panel) panel->playAwardUpLevelEffect(id, isThere);
    });
}
void GeneralAwardPanel::playAwardUpLevelEffect(uint32_t generalId, bool isThere) {
    if (!isThere) return tell(game_str("download.texttext1"), OneLine, 100);
    // The effect belongs to the general who has risen, so it is dropped if another one is shown by
    // now.
    if (generalId != m_generalId) return;
    SpriteFrameCache::shared().addSheet(LevelUpSheet);
    const CCPoint above{middle(m_bar).x - 5, m_bar->getContentSize().height + 20};
    CDialogButtonWidget::playAnimal(m_bar, above, 12, "JYT_", 1.2f, 10);
}

// If the player holds a button, this runs after a second, and again when he lifts his finger.
void GeneralAwardPanel::OnClick(int tag) {
    if (tag == Help) {
        // A long press has already opened the explanation when the finger lifts, so the release
        // must not open it again.
        if (!m_menu->getIsReleaseLong()) addToScene(make<GeneralAwardExplain>(), 100);
        return;
    }
    m_held = m_menu->getIsLong() ? tag : 0;
    // The release after a long press only ends the repetition. It must not spend one more reward.
    if (!m_menu->getIsReleaseLong()) eatProp(tag);
}
void GeneralAwardPanel::eatProp(int tag) {
    // Each refusal also clears `m_held`, which ends the repetition. Otherwise a held button could
    // continue after the message.
    const auto stop = [this](const char* key, CCPoint at) {
        m_held = 0;
        toast(game_str(key), Red, at);
    };
    const auto& counts = G::g_RewardGeneralResourceInfo.counts;
    if (m_level >= ms_topArmiesLevel) return stop("dialog.award.error1", {400, 240});
    if (tag == Silver && G::charInfo.silver < ms_costSilver) return stop("dialog.award.text9", {400, 240});
    // The reward item is the fifth button but has count 3, because silver isn't among the counts.
    if (tag == RewardItem && counts[3] < ms_costReward) return stop("dialog.award.text10", {400, 320});
    static constexpr struct {
        uint32_t cost;
        const char* key;
    } wonInJars[] = {
        {ms_costBaozi, "dialog.award.text6"}, {ms_costMeat, "dialog.award.text7"}, {ms_costWine, "dialog.award.text8"}};
    // Only the first three tags have an entry in `wonInJars`. The check of `tag` comes first and
    // keeps the index between 0 and 2.
    if (tag <= Wine && counts[size_t(tag - Buns)] < wonInJars[tag - Buns].cost) {
        m_held = 0;
        // Captures a copy of `m_close` instead of `this`, so that nothing of the panel is needed
        // once it has closed.
        const auto playForMore = [close = m_close] {
            close();
            addToScene(make<CCPlayJarDialog>());
        };
        return ask(game_str(wonInJars[tag - Buns].key), playForMore, 50);
    }
    const auto silver = [] { return int64_t(G::charInfo.silver); };
    // `before` holds the silver from before the request. The new amount may arrive apart from the
    // answer, so after a silver reward the repetition waits until it has changed. Otherwise
    // `eatProp` would check the price against the old amount.
    const auto rewarded = [this, tag, silver, before = silver()] {
        waitRewardGeneral();
        tag == Silver ? whenChanged(silver, before, {this, &GeneralAwardPanel::goOn}) : goOn();
    };
    request(Packet_C2S_RewardGeneral{m_generalId, uint32_t(tag - Buns)}, {S_2_C_REWARD_GENERAL}, rewarded, Quietly);
    tellForceChange();
}
void GeneralAwardPanel::waitRewardGeneral() {
    waitResInfo();
    const auto& reply = G::g_RewardGeneral;
    // The stock is always updated, but the level only if the answer concerns the general who is
    // still selected.
    if (reply.generalId == m_generalId) updateGeneralAwardInfo(int(reply.level), reply.exp);
}
// Runs after the answer to a reward, so that a held button spends the next one with updated level
// and stock.
void GeneralAwardPanel::goOn() {
    // `OnClick` clears `m_held` when the finger lifts, but it doesn't run if the touch is cancelled. So also check that
    // the button is still pressed.
    if (m_held && m_menu->getIsLong() && m_menu->getOnSelectItem()) eatProp(m_held);
}
