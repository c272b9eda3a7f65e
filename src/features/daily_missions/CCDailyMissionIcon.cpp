/*
 * Builds the frame of the hub, with its background, banner and close button, and leaves the icons
 * to a CCDailyMissionIconView in a horizontal scroll view. Opening it also requests the state of
 * the world boss, which that view checks when its icon is tapped.
 */
#include "features/daily_missions/CCDailyMissionIcon.h"

#include "features/daily_missions/CCDailyMissionIconView.h"
#include "net/messages/city_battle_league.h"
#include "net/messages/world_boss.h"

static const Opens<CCDailyMissionIcon> NAMELESS{[] { CCDailyMissionIcon::addDialogToScene(); }};

// open() gives the dialog a parent of its own, so it has to be detached before it can join
// `scene`. Passing false keeps its scheduled callbacks and actions alive during the move.
void CCDailyMissionIcon::openOn(CCNode* scene) {
    open();
    removeFromParent(false);
    scene->addChild(this, 50);
}

void CCDailyMissionIcon::OnInit() {
    CCSprite* back = addSprite(this, "UI/a/a807.png", {400, 240});
    const auto [width, height] = back->getContentSize();
    CCSprite* banner = addSprite(back, "UI/a/a546_2.png", {width / 2, height - 50});
    addSpriteFrame(banner, "d1023.png", middle(banner) - CCPoint{15, 0});
    add(back, make<CCLayerColor>(ccColor4B{0, 0, 0, 100}, width, 360.f), {0, 30});
    addTextBtn(add(this, make<MyMenuNotPass>()), {120, "c272", "", {width - 30, height - 30}});

    AddCmdIdObserver({S_2_C_TOURNAMENT_LOAD});
    G::s2c_msg[S_2_C_CROSS_SERVER_WORLD_BOSS_STATUS] = false;
    Protocol::send(Protocol::Packet_C2S_CrossServerWorldBossLoad());
}
void CCDailyMissionIcon::OnInitScrollView(std::vector<InitViewStu>& views) {
    views.push_back({make<CCDailyMissionIconView>(this), {50, 30}, {670, 360}, 0, CCScrollView::Horizontal});
}
bool CCDailyMissionIcon::OnCmdIdObserver(int id) {
    G::s2c_msg[uint32_t(id)] = false;
    return true;
}
