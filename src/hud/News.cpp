#include "hud/News.h"

#include <cstdio>

#include "app/AnimationMaker.h"
#include "app/CCGameSysTools.h"
#include "config/lookups/activities.h"
#include "config/lookups/entries.h"
#include "config/lookups/types.h"
#include "engine/CCAction.h"
#include "engine/Screen.h"
#include "features/newbie_guides/NewBieGuideLayer.h"
#include "features/war_fight/WarFightReward.h"
#include "hud/CCGamePublicWidget.h"
#include "hud/CCMedalGetNotice.h"
#include "hud/EventIcons.h"
#include "hud/openers/Openers.h"
#include "net/Mark.h"
#include "net/messages/character.h"
#include "net/Until.h"
#include "scenes/CCMainCtiyScene.h"
#include "state/activities.h"
#include "state/campaign.h"
#include "state/CCDataUitls.h"
#include "state/event_details.h"
#include "state/medals.h"
#include "state/overlay.h"
#include "state/plunder.h"
#include "state/presentation.h"
#include "state/recruiting.h"
#include "state/war_fight.h"
#include "ui/CCNoticeLayer.h"
#include "ui/FetchedPictures.h"

static bool isOpen(const std::string& dialog) { return Screen::find(dialog).node; }

template <uint32_t id>
void News::hear(void (News::*tell)()) {
    when([] { return takeMark(id); }, tell, EachTime);
}

static bool s_isOfferDue = false;  // true until the game has offered the gifts for large recharges
static const Until NAMELESS(AnotherRole, s_isOfferDue);

News::News(CCGamePublicWidget& hud) : m_hud(hud) {
    G::s2c_msg[S_2_C_LARGESS_BENIFIT] = false;  // the chat has already shown this gift
    // Ignore a message that arrived before this map opened, because its war may be over. `startEntryTasks` checks
    // whether that war goes on.
    G::s2c_msg[S_2_C_CROSS_SERVER_PLUNDER_WAR_BATTLE_START] = false;
    hear<S_2_C_ACTIVITY_BROADCAST>(&News::showGifts);
    hear<S_2_C_DRAW_VIP_REWARD>(&News::showVipGifts);
    hear<S_2_C_GlOBAL_COMPENSATION_DRAW>(&News::showCompensation);

    // Everything below opens a dialog, so it waits until no guide is open.
    when([this] { return !NewBieGuideLayer::isAnyOpen() && !G::newMedals.empty() && !m_medal; }, &News::showMedal,
         EachTime);
    when([] { return !NewBieGuideLayer::isAnyOpen() && takeMark(S_2_C_WORLD_CITY_OVER); }, &News::showWarReward,
         EachTime);
    const auto mayPlunder = [this] {
        return !NewBieGuideLayer::isAnyOpen() && G::s2c_msg[S_2_C_CROSS_SERVER_PLUNDER_WAR_BATTLE_START] &&
               G::s_crossServerPlunderNeedShowTip && dynamic_cast<CCMainCtiyScene*>(m_hud.getParent()) &&
               !isOpen("CCCrossPlunderDialog");
    };
    when(mayPlunder, &News::offerPlunder, EachTime);
    // If the game already knows the event with gifts for large recharges, its icon is enough. Otherwise offer the gifts
    // when the details of the event have arrived, or on a later map if a guide keeps the player busy on this one.
    s_isOfferDue |= !G::s_supperFirstPay.type;
    if (s_isOfferDue)
        when([] { return !NewBieGuideLayer::isAnyOpen() && G::s_supperFirstPayInfo.text.length > 0; },
             &News::offerSuperFirstPay, Quietly);
}
// The king's gifts, the guide after a defeat, and the notice about new generals appear only after the map has faded in.
void News::onEnterTransitionDidFinish() {
    CCNode::onEnterTransitionDidFinish();
    hear<S_2_C_LARGESS_BENIFIT>(&News::showLargess);
    when([] { return std::exchange(G::isBattleFailed, false); }, &News::guideAfterDefeat, EachTime);
    hear<S_2_C_ADD_GENARAL_CRUITED>(&News::showRecruit);
}

void News::showGifts() {
    std::string line = game_str("lucydial.newseven.text4");
    for (const auto& [type, value, count] : G::s_activityBroadCast.rewards) {
        toast(line + CCDataTools::getRewardIconPathAndNameAndCount1(type, value, count).caption(), Leaf);
        line.clear();
    }
}
void News::showLargess() {
    m_hud.m_noticeLayer->showMsg("politics.common.text2", "0x33cc00", {400, 240});
    m_hud.m_noticeLayer->showMsgCont(CCDataUitls::getLargessStr(), "0x33cc00", {400, 240});
}
void News::showCompensation() {
    G::s_globalCompensationInfo.until = 0;
    int kind = 0;
    for (const int32_t amount : G::s_globalCompensationDraw.amounts) {
        if (++kind == 20) ++kind;  // skip text 20, which begins each line
        if (amount <= 0) continue;
        char name[40];
        std::snprintf(name, sizeof name, "golbale.reward.text%d", kind);
        toast(game_str("golbale.reward.text20") + game_str(name) + "*" + std::to_string(amount));
    }
}
void News::showMedal() { m_medal = addToScene(make<CCMedalGetNotice>(G::newMedals.front())); }
// Shows the gifts for all VIP levels that the player has reached since his last gift.
void News::showVipGifts() {
    toast(game_str("lvl.gift.text3"));
    uint32_t& taken = G::charInfo.levelGift;
    while (taken < G::charInfo.vipLevel)
        for (const CCXMLData& reward : CCDataTools::getVipGiftInfo(int(++taken)).children("Reward"))
            toast(game_str("lvl.gift.text4") + Reward::of(reward).caption());
}
void News::offerPlunder() {
    G::s2c_msg[S_2_C_CROSS_SERVER_PLUNDER_WAR_BATTLE_START] = false;
    m_hud.pose(m_hud.CrossPlunder);
}
void News::offerSuperFirstPay() {
    s_isOfferDue = false;
    if (int32_t(G::s_supperFirstPay.status) >= 0 && superFirstPayIsOpen())
        Openers::menuSupperFirstPayRewardCallback(m_hud);
}
void News::showWarReward() {
    if (G::s_worldCityPlayerInfo.lordId) addToScene(make<WarFightReward>());
}
void News::guideAfterDefeat() { Openers::openBattleGuide(G::battleFailedGuideType); }

void News::switchRecruitNotice(bool on) {
    m_showsRecruits = on;
    if (!on) closeRecuriteNotice();
}
void News::showRecruit() {
    if (!m_showsRecruits) return;
    closeRecuriteNotice();
    CCSprite* notice = makeSprite("UI/a/a326.png");
    const CCPoint centre = middle(notice);
    m_recruitNotice = notice;
    addToScene(notice, 55);
    notice->setPosition(400 * G::scaleX, 240 * G::scaleY);
    notice->setScale(G::scaleX, G::scaleY);
    const auto play = [](CCNode* parent, const char* frames, int count, CCPoint at) {
        const std::string prefix = std::string(frames) + "_";
        CCAnimation* animation = AnimationMaker::getAnimationByFrame4(prefix, frames, count, 0.2f);
        addSpriteFrame(parent, prefix + "0000.png", at)->runAction(Do::forever(Do::animate(animation, 2)));
    };
    play(notice, "QT180", 21, {centre.x, centre.y + 100});
    m_recruitLabel = addMultiLineLabel(notice, "", {330, 0}, {centre.x, centre.y - 72}, Cream, AlignCentre);

    CCSprite* frame = addSprite(notice, "UI/a/a113.png", centre);
    frame->setScale(1.1f);
    play(frame, "QT177", 13, middle(frame));
    play(frame, "QT179", 11, middle(frame));
    const CCXMLData general = CCDataTools::getGeneralInfo(int(G::addres.generalId & 0xffff));
    const std::string name = general.text("name");
    if (general) {
        auto* portrait = add(frame, makeIcon(general), middle(frame));
        portrait->setScale(0.8f);
        const std::string color = CCDataTools::getQualityColor(general.number("qualityType"));
        addLabel(portrait, name, {0, 2}, CCDataTools::getColorCCC3(color), AlignLeft)->setAnchorPoint(BottomLeft);
    }
    m_recruitText = game_str("notice.fighting.text7") + "[" + name + "]";
    m_recruitTextShown = 0;

    const CCPoint corner = centre * 2;
    addTextBtn(add(notice, make<CCMenu>()), {0, "c212", "", {corner.x - 25, corner.y - 25}},
               {this, &News::closeRecuriteNotice});
    notice->setOpacity(0);
    notice->runAction(Do::fadeIn(0.4f));
    schedule(&News::recruitTx, 0.05f);
}
void News::recruitTx(float) {
    const std::string shown = CCGameSysTools::subStr(m_recruitText, 0, ++m_recruitTextShown);
    if (m_recruitNotice) m_recruitLabel->setString(shown);
    if (!m_recruitNotice || shown == m_recruitText) unschedule(&News::recruitTx);
}
void News::closeRecuriteNotice() { discard(m_recruitNotice); }
