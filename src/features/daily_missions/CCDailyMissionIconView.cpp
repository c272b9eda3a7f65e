/*
 * Shows the icons of the daily activities and starts the one that the player taps. HubIcons drives
 * both halves: OnInit builds a button from each entry, and OnClick finds the entry again by the
 * button's tag. Two of the icons carry countdowns, which showTimes refreshes ten times a second.
 * Some activities close the hub at once, others only when they are ready to open, and the rest
 * leave that to their own code.
 */
#include "features/daily_missions/CCDailyMissionIconView.h"

#include "engine/CCLabelBMFont.h"
#include "features/challenge_cup/CCChallengeCupDialog.h"
#include "features/city_battle/CityBattleFightScene.h"
#include "features/city_battle_league/NewCityBattle.h"
#include "features/daily_missions/CCDailyMissionIcon.h"
#include "features/world_boss/WorldBossBattle.h"
#include "hud/openers/Entries.h"
#include "hud/openers/Pictures.h"
#include "net/messages/city_battle_league.h"
#include "state/ancient_battle.h"
#include "state/CCDataUitls.h"
#include "state/city_battle.h"
#include "state/world_boss.h"
#include "ui/Countdown.h"

using namespace Protocol;

namespace {
using Grid = CCDailyMissionIconView;

// Shared by the icon's lock and by showTimes, so that the countdown starts at the same level as
// the activity.
constexpr int AncientBattleLevel = 150;
// The icons fill two rows, column by column.
constexpr struct HubIcon {
    // Also the tag of the button, so it must be unique in the table and have a case in OnClick.
    int activity;
    const char *picture, *title;
    // The lowest main level at which the icon is unlocked.
    int level;
} HubIcons[] = {
    {Grid::ChallengeCup, "c340.png", "d1019.png", 60},
    {Grid::CityBattle, "c338.png", "d1017.png", 81},
    {Grid::League, "c364.png", "d1058.png", 150},
    {Grid::WorldBoss, "c359.png", "d1048.png", 125},
    {Grid::AncientCity, "c339.png", "d1018.png", 140},
    {Grid::AncientBattle, "c343.png", "d1020.png", AncientBattleLevel},
    {Grid::SuperCampaign, "c342.png", "d1022.png", 170},
};

// The negative y puts the label just below the bottom edge of the icon.
CCLabelBMFont* createLeftTimeLable(CCNode* icon) {
    auto* label = add(icon, make<CCLabelBMFont>("", "fonts/Arial_Yellow.fnt"), {middle(icon).x, -9});
    label->setScale(0.5f);
    return label;
}
}  // namespace

CCSize CCDailyMissionIconView::OnInit() {
    CCMenu* menu = add(m_content, make<MyMenu>());
    float column = 0;
    for (size_t i = 0; i < std::size(HubIcons); ++i) {
        const auto& [activity, picture, title, level] = HubIcons[i];
        // Integer division pairs the icons: 4 and 5 both get column 2, so x = 150 + 420 = 570,
        // with the even one in the upper row.
        column = float(i / 2);
        CCMenuItem* icon =
            addTextBtn(menu, {activity, {picture, picture}, "", {150 + 210 * column, i % 2 ? -260.f : -90.f}});
        const CCPoint centre = middle(icon);
        addSprite(icon, "UI/a/a808.png", {centre.x, 40});
        addSpriteFrame(icon, title, {centre.x, 40});
        // Create the time labels before the level check, because its `continue` skips the rest for
        // an unlocked icon, and showTimes uses the city battle label at every level.
        if (activity == CityBattle) m_cityBattleTimeLabel = createLeftTimeLable(icon);
        if (activity == AncientBattle) m_ancientBattleTimeLabel = createLeftTimeLable(icon);
        if (G::mainLevel() >= level) continue;
        icon->setEnabled(false);
        addSpriteFrame(icon, "c336_1.png", centre + CCPoint{0, 30})->setScale(0.8f);
        addLabel(icon, to_str(level) + game_str("dailyMission.text1"), centre - CCPoint{0, 10}, {2, 255, 136});
    }
    schedule(&CCDailyMissionIconView::showTimes, 0.1f);
    // `column` still holds the last icon's column. Seven icons end in column 3, which makes the
    // content 220 * 4 = 880 wide.
    return {220 * (column + 1), 0};
}

void CCDailyMissionIconView::showTimes(float) {
    const bool isDefending = G::s_cityDefenseBattleStatus.state == Packet_S2C_CityDefenseBattleStatus::InBattle;
    // The end time only counts while the defence is in battle. In other states a zero is passed
    // instead of the time left.
    showCountdown(m_cityBattleTimeLabel, isDefending ? G::s_cityBattleField.end.left() : 0);
    if (G::mainLevel() >= AncientBattleLevel)
        showCountdown(m_ancientBattleTimeLabel, G::s_crossInstanceInfo.endTime - int64_t(CCDataUitls::serverTime()));
}

void CCDailyMissionIconView::OnClick(int tag) {
    const auto icon = std::ranges::find(HubIcons, tag, &HubIcon::activity);
    if (icon == std::end(HubIcons)) return;
    if (G::mainLevel() < icon->level) return refuse(tag, icon->level);
    // If the player taps another icon, stop waiting for the previous one. Otherwise both activities could open.
    if (std::exchange(m_choice, tag) != tag) {
        // A second tap on the same icon leaves its wait running. The very first tap also gets
        // here, as m_choice starts at 0, which is no activity's tag.
        stopWaiting();
        CityBattleFightScene::stopWaiting(*this);
    }
    switch (tag) {
        case ChallengeCup:
            addToScene(make<CCChallengeCupDialog>(CCChallengeCupDialog::Ring));
            return m_dailyMissionIcon->Close();
        case CityBattle: return Openers::enterCityDefence(*this);
        case AncientCity: return Openers::enterAncientCity(*this);
        // The hub is closed from the callback, so it stays open until enterAncientBattle calls
        // back.
        case AncientBattle: return Openers::enterAncientBattle(*this, [this] { m_dailyMissionIcon->Close(); });
        case SuperCampaign: Openers::enterSuperCampaign(*this); return m_dailyMissionIcon->Close();
        case WorldBoss: return enterWorldBoss();
        case League: return enterLeague();
    }
}
// Only the default text includes the required level; the other three activities have texts of
// their own.
void CCDailyMissionIconView::refuse(int activity, int level) {
    switch (activity) {
        case WorldBoss: return toast(game_str("world.boss.battle.text11"), Red);
        case League: return toast(game_str("new.city.battle.error.text01"), Red);
        case ChallengeCup: return tell(game_str("dialog.challenge.error4"), OneLine, 60);
        default: return tell(game_str("dailyMission.text", level), OneLine, 60);
    }
}

void CCDailyMissionIconView::enterWorldBoss() {
    if (CCDataTools::getWorldBossState() == 0) return toast(game_str("world.boss.battle.text10"), Red);
    // Both steps wait for the pictures, so the hub stays on the screen until the battle dialog can
    // replace it.
    WorldBossBattle::withPictures(*this, [this] {
        WorldBossBattle::addDialogToScene();
        m_dailyMissionIcon->Close();
    });
}
void CCDailyMissionIconView::enterLeague() {
    Openers::withPictures(*this,
                          {"UI/a/a{113,210,571,626,661-664,864-866}.png", "UI/a/a864_{1-5}.png",
                           "UI/a/a{865_1,865_2,866_1,866_2}.png", "Image/Anim/182_{1-6}.plist"},
                          [] { NewCityBattle::addDialogToScene(); });
    // The request goes out in the same call, without waiting for the dialog to open.
    send(Packet_C2S_TournamentLoad());
    G::s2c_msg[S_2_C_TOURNAMENT_LOAD] = false;
}
