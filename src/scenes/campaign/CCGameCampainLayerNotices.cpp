// The notices on a campaign's map, such as the reward for beating it.
#include <algorithm>

#include "config/lookups/campaigns.h"
#include "config/lookups/entries.h"
#include "config/lookups/types.h"
#include "engine/CCAction.h"
#include "features/battle_activities/elite_campaign/CCCardDialog.h"
#include "net/messages/events.h"
#include "scenes/campaign/CCGameCampainLayer.h"
#include "scenes/CCGameCampainSence.h"
#include "state/campaign.h"
#include "state/event_states.h"
#include "state/rewards.h"

using Scene = CCGameCampainSence;

// Fades in an empty notice in the middle of the screen within `seconds`, runs the action `then` on it, and removes it.
CCSprite* CCGameCampainLayer::addNotice(float scaleX, float seconds, CCAction* then) {
    CCSprite* notice = makeSprite("UI/a/a326.png");
    getParent()->addChild(notice);
    // The notice is a child of the parent, so moving or zooming the map doesn't affect it.
    notice->setPosition(getContentSize().width / 2, getContentSize().height / 2);
    notice->setScale(G::scaleX * scaleX, G::scaleY * 0.6f);
    notice->setOpacity(0);
    // `then` must come to an end by itself, since the notice is removed after it. An endless
    // action would leave it on the screen.
    notice->runAction(Do::sequence({Do::fadeIn(seconds), then, Do::remove()}));
    return notice;
}

void CCGameCampainLayer::showEntering() {
    const bool isElite = m_mode == Scene::Elite;
    const CCXMLData campaign =
        isElite ? CCDataTools::getEliteCfg(m_campaignId) : CCDataTools::getCampaginCfg(m_campaignId);
    if (!campaign) return;
    const size_t passed = isElite                  ? G::s_eliteInstacenProcess.passed
                          : m_mode == Scene::Event ? G::activity_cam_info.passed.size()
                                                   : G::instanceinfo.passed.size();
    // At least 1, because the count is the divisor below. With 3 of 8 beaten, 37.5 is rounded to
    // 38%.
    const int all = std::max(1, m_info.getNpcCounts(isElite));
    const std::string percent = std::to_string(std::lround(100 * double(passed) / all));
    CCSprite* notice = addNotice(0.6f, 1, Do::fadeOut(1));
    CCLabel* label =
        addLabel(notice, campaign.text("name") + "  " + percent + "%", middle(notice), {255, 153, 0}, AlignCentre, 20);
    // The notice is scaled by 0.6, and 0.6 * 1.66 is about 1, so the text keeps its normal size.
    label->setScale(1.66f);
    label->setOpacity(0);
    // The label fades by its own action. Its times must match those of the notice, 1 second in and
    // 1 second out.
    label->runAction(Do::sequence({Do::fadeIn(1), Do::fadeOut(1)}));
}

void CCGameCampainLayer::eliteFought() {
    // This number is fixed, while `showEntering` takes the count from the map's table.
    constexpr uint32_t all = 10;
    updateCampagin();
    if (G::s_eliteInstacenProcess.passed == all) addToScene(make<CCCardDialog>(false, -1), 60);
}
void CCGameCampainLayer::stagePassed() {
    // Ask for the event's new progress. The answer comes later and updates the map through the
    // handler set in `loadArmy`, so the update below still works with the data at hand.
    if (m_mode == Scene::Event) askForProgress();
    updateCampagin();
    auto objects = m_info.objects();
    // Leave out the portals, because one may follow the last army.
    std::erase_if(objects,
                  [](const CCXMLData& object) { return object.number("type") == GameCampaginMapInfo::Portal; });
    const auto ident = [](const CCXMLData& object) { return object.number("ident"); };
    // The last army is the one with the highest `ident`, wherever it stands in the table. With
    // armies 11, 12 and 13, beating 13 brings the reward.
    const bool isLast = !objects.empty() && ident(std::ranges::max(objects, {}, ident)) == int(G::passNpcId.stageId);
    // The message names its campaign too, and a stage of another one must not show this map's
    // reward.
    if (isLast && m_campaignId == int(G::passNpcId.campaignId)) showReward();
}

// The reward's name in its colour. Empty if this type of reward isn't announced.
static Widgets::Piece nameOf(const CCXMLData& reward) {
    const int type = reward.number("costType"), value = reward.number("value");
    const std::string counted = "[" + Reward::of(reward).caption() + "]";
    if (type == Reward::Item) {
        const CCXMLData item = CCDataTools::getItemInfo(value);
        const std::string color = CCDataTools::getQualityColor(item.number("qualityType"));
        // An item that isn't in the table matches none of the types below either, so it ends up
        // unannounced.
        if (item) return {"[" + item.text("name") + "]", CCDataTools::getColorCCC3(color)};
    }
    if (type == Reward::PurpleJade || type == Reward::OrangeJade)
        return {counted, CCDataTools::getColorCCC3(CCDataTools::getRewardInfo(type).text("color"))};
    if (type == Reward::SkillCard) return {counted, {255, 102, 0}};
    return {};
}
void CCGameCampainLayer::showReward() {
    const CCXMLData reward = CCDataTools::getCampaginCfg(m_campaignId).child("Reward");
    const Piece name = nameOf(reward);
    if (name.first.empty()) return;
    // The notice takes 2 seconds to fade in and stays for 2 more.
    CCSprite* notice = addNotice(0.8f, 2, Do::wait(2));
    auto* line = add(notice, make<CCNode>(), middle(notice));
    // Undoes the scale of the notice: 0.8 * 1.25 = 1 across, and 0.6 * 1.66 is about 1 in height.
    // If the scale in `addNotice` changes, this must follow.
    line->setScale(1.25f, 1.66f);
    addRow(line, {{game_str("lk.campass.text1"), Leaf}, name, {game_str("lk.campass.text2"), Leaf}}, {},
           reward.number("costType") == Reward::SkillCard ? 18 : 20);
}
