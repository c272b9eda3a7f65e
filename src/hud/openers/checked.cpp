// Openers that first download pictures, request data from the server, or do both.
#include "features/activities/CCCumulativeChargeDialog.h"
#include "features/ancient_battle/CCAncientBattleDialog.h"
#include "features/ancient_battle/CCEnterAncientBattleDialog.h"
#include "features/ancient_city/CCAncientCityDialog.h"
#include "features/arena/CCAthleticsDialog.h"
#include "features/cup_tournament/CCCompetitionDialog.h"
#include "features/daily_missions/CCDailyMissionIcon.h"
#include "features/general_growth/CCFightForceDialog.h"
#include "features/nation/CCPoliticsBackLayer.h"
#include "features/plunder/CCCrossPlunderDialog.h"
#include "features/red_envelopes/RedEnvelope.h"
#include "features/rewards/CCCorpsBattlesGiftDialog.h"
#include "features/rewards/CCEveryStep.h"
#include "features/rewards/CCPlayerBackDialog.h"
#include "features/sea_trade/CCKjhdScene.h"
#include "features/shops/CCDiscountShopDialog.h"
#include "features/shops/CCInvestmentDialog.h"
#include "features/shops/gifts/CCLoginRewardDialog.h"
#include "features/tavern/CCTarvernDialog.h"
#include "features/team_battle/CCMultiBattleDialog.h"
#include "features/towers/CRiderLayer.h"
#include "features/travel_board/CTravelScene.h"
#include "features/world_boss/WorldBossBattle.h"
#include "hud/CCGamePublicWidget.h"
#include "hud/KjhdLayer.h"
#include "hud/openers/Entries.h"
#include "hud/openers/Openers.h"
#include "hud/openers/Pictures.h"
#include "net/Mark.h"
#include "net/messages/ancient_city.h"
#include "net/messages/generals.h"
#include "net/messages/goal_rewards.h"
#include "net/messages/items.h"
#include "net/messages/travel_board.h"
#include "scenes/CCGameCampainSence.h"
#include "state/Activity.h"
#include "state/ancient_battle.h"
#include "state/CCDataUitls.h"
#include "state/event_details.h"
#include "state/events.h"
#include "state/nation.h"
#include "state/sea_trade.h"
#include "state/world_boss.h"

using namespace Protocol;

namespace Openers {
using Hud = CCGamePublicWidget&;

// Builds a callback that sends `message` when it runs and calls `open` once `reply` has arrived.
// Nothing is sent while the callback is being built, so it can serve as the last step of
// `withPictures` or `withDetails`. The message is copied into it, but `screen` is only referenced
// and must still exist when it runs; `withPictures` checks that for its own screen first.
template <class Message>
static Callback<> asking(Widgets& screen, const Message& message, uint32_t reply, Callback<> open) {
    return [&screen, message, reply, open] { screen.request(message, {reply}, open, Quietly); };
}

// Returns a callback that opens a screen when the details of its event have arrived. The callback requests the details
// if they are missing or out of date.
static Callback<> withDetails(Hud hud, uint32_t type, Callback<> open) {
    // `details` refers to the shared entry for this event and is not a copy, so clearing it below
    // changes what other code reads as well.
    return [&hud, &details = G::detailsOf(int(type)), type, open] {
        // Keep expired details while an investment dialog is about to open, because it reads them.
        if (details.endTime <= CCDataUitls::serverTime() && !hud.isAsking(S_2_C_INVESTMENT_INFO)) details = {};
        // `hud.when` tests this after the callback has returned, so it must look at the shared
        // entry itself. A copy would never show that the reply has come.
        const auto isThere = [&details, type] { return details.type == type; };
        if (isThere()) return open();
        // The wait is for the entry's type, not for the next reply. The same message asks about
        // several events, and a reply about another one must not open this dialog.
        send(Packet_C2S_ActivityInfo{type});
        hud.when(isThere, open);
    };
}

void menuFightForceCallback(Hud hud) {
    // If the download fails, the player gets a message. With the default, `StayClosed`, the button
    // would seem to do nothing.
    withPictures(
        hud, {"UI/a/a{136,635}.png"}, [] { addToScene(make<CCFightForceDialog>()); }, SayIt);
}
void loadArenaRes(Hud hud) {
    // Both requests go out before the download, and nothing here waits for their replies. The
    // dialog can therefore open before the items and formations are there.
    if (!G::isLoadItems) send(Packet_C2S_EquipmentLoadAll());
    if (!G::isloadFormationInfo) send(Packet_C2S_AllFormationInfo());
    withPictures(hud, {"UI/a/a{113,505,542_01,571,626,644-663,667}.png", "Image/Anim/QT125.plist"},
                 [] { addToScene(make<CCAthleticsDialog>()); });
}
void loadCropsBattleGiftRes(Hud hud) {
    withPictures(hud, {"UI/a/a{410,413,626,725-728}.png"}, [] { addToScene(make<CCCorpsBattlesGiftDialog>(), 58); });
}
void loadTavernRes(Hud hud) { enterTavern(hud); }
void enterTavern(Widgets& screen, Callback<> entered, int z) {
    // The dialog is added first and `entered` runs after it, so a caller that closes its own
    // screen in `entered` does so with the tavern already open. If the pictures are missing,
    // neither happens.
    withPictures(screen,
                 {"UI/a/a{556,566,570_1,571,582-587,588_1,588_2,588_3,617-620,628}.png", "UI/a/a621_{01-04}.png",
                  "Image/travernAnimal.plist"},
                 [entered, z] { addToScene(make<CCTarvernDialog>(), z), entered(); });
}
void loadNewEveryStepRes(Hud hud) {
    // `withDetails` only builds a callback here. Whether the details have expired is decided after
    // the download, so a slow download can't lead to a check against an old time.
    withPictures(hud, {"UI/a/a{410,413,579,729,730,742}.png"},
                 withDetails(hud, Activity::NewEveryStep, [] { addToScene(make<CCNewEveryStep>(), 58); }));
}
void loadEveryStepRes(Hud hud) {
    withPictures(hud, {"UI/a/a{413,577-579}.png", "Image/Anim/QT093QT094.plist"},
                 withDetails(hud, Activity::EveryStep, [] { addToScene(make<CCEveryStep>(), 58); }));
}
void menuHaveDailyActivityIcon(Hud hud) { enterDailyHub(hud); }
void enterDailyHub(Widgets& screen) {
    // The list of pictures belongs to the icon's class, so a change there also applies to this
    // entry.
    withPictures(screen, {CCDailyMissionIcon::Pictures}, [] { CCDailyMissionIcon::addDialogToScene(); });
}
void menuRedEnvelope(Hud hud) {
    withPictures(hud, {"UI/a/a{626,761-766}.png"}, [] { RedEnvelope::addDialogToScene(); });
}
void loadCrossPlunderRes(Hud hud) {
    withPictures(hud,
                 {"UI/a/a{491,498,654,709_1,709_2,710-716}.png", "Image/PlunderCross/JN{001-004}.jpg",
                  "Image/PlunderWar/LD_{BLUE,BLUE_2,CSZ,DCR_1,DCR_2,GREEN,GREEN_2,JT,RED,RED_2,TJ_01,TJ_02}.plist",
                  "Image/PlunderWar/{KFLD_01,crossPlunderWar}.plist"},
                 [] { CCCrossPlunderDialog::addDialogToScene(); });
}
void loadMultiBattleRes(Hud hud) {
    withPictures(hud,
                 {"UI/a/a{572,626,636,654,684,685,686_1,686_2,686_3,687,688,689_1,689_2,690-699}.png",
                  "Image/Soldier/{TZWJ_1_0001,QZ001}.png", "Image/WarBg/{TDZX,TDZBS}.plist",
                  "Image/GroupBattle/GroupBattle.plist"},
                 [] { CCMultiBattleDialog::addDialogToScene(); });
}
void loadCompetitionRes(Hud hud) {
    withPictures(hud, {"UI/a/a{152,558,559_1,559_2,560-563,564_1,564_2,565-569,570_1,570_2,570_3,571,572}.png"},
                 [] { addToScene(make<CCCompetitionDialog>()); });
}
void loadContinuityPayRes(Hud hud) {
    // The dialog opens even if the download fails, so it must cope with missing pictures. The same
    // holds for `loadPlayerBackRes`.
    withPictures(
        hud, {"UI/a/a{413,727,788-792,793_1,793_2,798,799}.png"}, [] { CCCumulativeChargeDialog::addDialogToScene(); },
        OpenAnyway);
}
void loadPlayerBackRes(Hud hud) {
    withPictures(
        hud, {"UI/a/a{793_1,793_2,793_3,794,795,796_1,796_2,797}.png"}, [] { CCPlayerBackDialog::addDialogToScene(); },
        OpenAnyway);
}
void enterWorldBossBattle(Hud hud) {
    // This is the battle's own `withPictures`, not the one in `Openers`, so the list of files and
    // the handling of failures are decided there.
    WorldBossBattle::withPictures(hud, [] { WorldBossBattle::addDialogToScene(); });
}

void menuLoginRewardCallback(Hud hud) {
    // The last pair of parentheses runs the callback at once, because no download comes first. If
    // the details are there and still valid, the dialog opens within this call.
    withDetails(hud, Activity::NewLogin, [] { addToScene(make<CCLoginRewardDialog>()); })();
}
void menuDiscountShopCallback(Hud hud) {
    withDetails(hud, Activity::DiscountShop, [] { addToScene(make<CCDiscountShopDialog>()); })();
}
// Runs three steps in order: pictures, details of the event, then the investment data, whose reply
// opens the dialog. The nested calls are written in that order, but each step starts only when the
// one before has succeeded. `kind` is used three times, as the event's type, in the request and
// for the dialog, so the values of `Gold` and `Silver` must also be valid event types.
static void invest(Hud hud, uint8_t kind) {
    const auto open = [kind] { addToScene(make<CCInvestmentDialog>(kind), 57); };
    // While the request for the investment data is pending, `withDetails` sees it through
    // `isAsking` and leaves expired details alone. Another press during that time therefore
    // doesn't clear them before the dialog opens.
    withPictures(hud, {"UI/a/tz{1-5}.png", "UI/a/a{145,573-575}.png"},
                 withDetails(hud, kind, asking(hud, Packet_C2S_Investment_Info{kind}, S_2_C_INVESTMENT_INFO, open)));
}
void loadInvestmentRes(Hud hud) { invest(hud, Packet_C2S_Investment_Info::Gold); }
void loadSilverInvestmentRes(Hud hud) { invest(hud, Packet_C2S_Investment_Info::Silver); }

void loadAncientCityRes(Hud hud) { enterAncientCity(hud); }
void enterAncientCity(Widgets& screen, Callback<> entered) {
    // The server is asked to let the player in only after the download, so a failed download
    // doesn't send the request. `entered` runs last, when the dialog is in the scene.
    withPictures(screen,
                 {"UI/a/a{113,131,340,412,555,556,614,615}.png", "UI/a/a552_{1-6,8_1,8_2,8_3,8_4,9-16}.png",
                  "Image/AncientCity/{enterSence,secretBox,itemSprite,secretRoom}.plist"},
                 asking(screen, Packet_C2S_AncientCityEnter(), S_2_C_ANCIENT_CITY_ENTER,
                        [entered] { addToScene(make<CCAncientCityDialog>(0)), entered(); }));
}
void loadAncientBattleRes(Hud hud) { enterAncientBattle(hud); }
// There are two outcomes after the download. A running battle that accepts the player leads to
// `resume`; a battle that is closed or refuses him leads to `CCEnterAncientBattleDialog`, and
// `resumed` is not called.
void enterAncientBattle(Widgets& screen, Callback<> resumed) {
    const auto resume = [resumed] {
        CCAncientBattleDialog::addDialogToScene();
        resumed();
    };
    // If the server refuses, open the dialog in which the player can look for another battle.
    const auto answered = [resume] {
        // Either reply ends the request, so the marks tell which of them came. This one means that
        // the player has been let in.
        if (takeMark(S_2_C_CROSS_INSTANCE_PLAYER_INFO)) return resume();
        // Removes the mark of the refusal, so that it can't be taken for the answer to a later
        // attempt.
        takeMark(S_2_C_CROSS_INSTANCE_ENTER_ERROR);
        CCEnterAncientBattleDialog::addDialogToScene();
    };
    // Reads the state of the battle after the download, which may take long enough for the battle
    // to end.
    const auto open = [&screen, answered] {
        const Packet_S2C_CrossInstanceInfo& battle = G::s_crossInstanceInfo;
        // The end time itself no longer counts as running: with `endTime` 1000, the battle can be
        // entered at 999 but not at 1000. In that case no request is sent.
        if (battle.isReady < 1 || battle.endTime <= CCDataUitls::serverTime())
            return void(CCEnterAncientBattleDialog::addDialogToScene());
        screen.request(Packet_C2S_CrossInstanceEnter(),
                       oneOf({S_2_C_CROSS_INSTANCE_PLAYER_INFO, S_2_C_CROSS_INSTANCE_ENTER_ERROR}), answered, Quietly);
    };
    withPictures(screen,
                 {"UI/a/a{114,550,652,654,659,705,731,743-752,755-757,888,889,890_1,890_2}.png",
                  "Image/Anim/{ancientBattleAnimal,ancientBattleAnimal1}.plist"},
                 open);
}
void loadRiderRes(Hud hud) {
    // The request follows the download, so without the pictures the server isn't asked and no
    // dialog opens.
    withPictures(hud, {"UI/a/a{538,539,539_1}.png", "Image/Anim/{PlayJar1,riderAnimalNew}.plist"},
                 asking(hud, Packet_C2S_LOAD_ACTIVITY_SHAKE_INFO(), S_2_C_LOAD_ACTIVITY_SHAKE_INFO,
                        [] { addToScene(make<CRiderLayer>(), 58); }));
}
void loadTravelRes(Hud hud) { enterTravelBoard(hud); }
void enterTravelBoard(Widgets& screen, Callback<> entered) {
    const auto open = [entered] {
        // `enterEvent` does nothing while this flag is set. If it stayed true after a campaign,
        // event campaigns could not be entered from the overlay.
        CCGameCampainSence::isInActivity = false;
        // Pushing keeps the present scene on the director's stack, so the player can come back to
        // it by popping this one.
        CCDirector::shared().pushScene(make<CTravelScene>());
        entered();
    };
    withPictures(screen,
                 {"UI/a/a{129,144,145,327,355,358,463}.png",
                  "Image/RichMan/{travelSmallImg,travelHeroMove,richManItems,sj123456,sy123456}.plist",
                  "Image/RichMan/{QT026027,QT028029}.plist", "Image/RichMan/QT030-033.plist",
                  "Image/RichMan/QT034-037.plist", "Image/RichMan/QT038-041.plist"},
                 asking(screen, Packet_C2S_EnterTravelWorld(), S_2_C_ENTER_TRAVEL_WORLD, open));
}

void menuPoliticsCallback(Hud hud) {
    const auto open = [&hud] {
        // `standing` is the index into this table: 2 gives "politics.lackking", while 4 or more
        // lies beyond the end and gives "politics.kingfail". `May` is tested first, so it never
        // reaches the table. A new refusal must be added at the position of its number.
        const char* const refusals[] = {"", "politics.lacklevel", "politics.lackking", "politics.notinpolitics"};
        const uint8_t standing = G::loadmainInfo.standing;
        if (standing == Packet_S2C_LoadMainInfo::May)
            addToScene(make<CCPoliticsBackLayer>());
        else
            hud.tell(game_str(standing < std::size(refusals) ? refusals[standing] : "politics.kingfail"), OneLine, 55);
    };
    // Asks each time, because the player's standing may have changed since the last visit.
    hud.request(Packet_C2S_LoadMainInfo(), {S_2_C_LOAD_MAIN_INFO}, open, Quietly);
}

// Opens the battle against the pirates, unless it is over. While the player can still prepare for it, opens the choice
// of an automatic defence instead.
void menuKjhdCallback(Hud hud) { enterPirateDefence(hud); }
void enterPirateDefence(Widgets& screen, Callback<> entered) {
    const auto open = [&screen, entered] {
        constexpr uint8_t isPrepared = 2;
        // The state is a set of bits, so this tests a single one and ignores the others. Comparing
        // with `==` would miss the end of the battle when further bits are set.
        if (G::hangUpInfo.pirate_aggression_state & Packet_S2C_SeaAggressionHangUpInfo::IsOver)
            screen.tell(game_str("kjhd.text11"), OneLine, 55);
        else if (G::seaAggressionState.state == isPrepared)
            addToScene(make<KjhdLayer>(), 100), entered();
        else
            enterScene(make<CCKjhdScene>());
    };
    screen.request(Packet_C2S_SeaAggressionHangUpInfo(), {S_2_C_SEA_AGGRESSION_HANG_UP_INFO}, open, Quietly);
}
}  // namespace Openers
