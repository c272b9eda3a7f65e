/*
 * Holds the steps of a run that several screens use: moving on, meeting someone, fighting, and
 * building the boards. The functions keep no state of their own. They work on the marks in
 * G::s2c_msg, which tell what has arrived, and on the latest packets stored in G. A request is
 * therefore preceded by clearing the marks of its answers, and a mark is cleared when its news is
 * used. A fight goes from challenge through afterBattle to the caller's `fought`, where takeSpoils
 * and takeJadeLoss can tell how it ended.
 */
#include "features/ancient_city/AncientCity.h"

#include "config/lookups/campaigns.h"
#include "config/lookups/entries.h"
#include "config/numberedKey.h"
#include "engine/CCDirector.h"
#include "engine/Clock.h"
#include "features/city/BeforeBattle.h"
#include "net/Mark.h"
#include "net/messages/character.h"
#include "scenes/battle/CCPersonerBattleScene.h"
#include "state/ancient_city.h"
#include "state/rewards.h"

using namespace Protocol;

namespace AncientCity {

int stage() { return G::s_enterAncientCityScene.stage; }
bool hasGold(int64_t gold) { return int64_t(G::charInfo.gold) >= gold; }
std::string nameOf(int rewardId) { return CCDataTools::getRewardInfo(rewardId).text("name"); }
void tellGain(int rewardId, int64_t count) { toast(game_str("dialog.ancientCity.text47", nameOf(rewardId), count)); }
void tellGains(const Rewards& rewards) {
    for (const AncientCityReward& reward : rewards) tellGain(reward.id, reward.count);
}
void tellLoss() { toast(game_str("dialog.ancientCity.text64", nameOf(G::s_getLoseJade.rewardId), 1), Red); }

CCOKDialog* askToPay(Widgets* screen, CostNotice kind, int gold, const char* lackKey, Callback<> paid) {
    // wasSpared is read when the lambda is created, before the player can tick the box. If it was
    // false and he ticks but lacks the gold, the flag goes back to false, so he is asked again
    // next time.
    const auto agreed = [=, wasSpared = bool(G::isHasCostNotice[kind])] {
        if (hasGold(gold)) return paid();
        G::isHasCostNotice[kind] = wasSpared;
        refuse(lackKey);
    };
    return screen->askOnce(kind, agreed, {.z = 2048});
}

Awaited meetings() {
    return oneOf({S_2_C_ANCIENT_CITY_MOVE, S_2_C_ANCIENT_CITY_MEET_NPC, S_2_C_ANCIENT_CITY_MEET_PLAYER,
                  S_2_C_ANCIENT_CITY_MEET_MERCHANT, S_2_C_ANCIENT_CITY_MEET_GOLD_MERCHANT,
                  S_2_C_ANCIENT_CITY_MEET_TREASURE, S_2_C_ANCIENT_CITY_MEET_SECRET_ROOM,
                  S_2_C_ANCIENT_CITY_GET_REWARD});
}
void sendMove() {
    // Must happen before the request. A mark left from the previous step would pass for the answer
    // to this one.
    for (const uint32_t id : meetings().ids) G::s2c_msg[id] = false;
    // This message isn't among meetings(), so the loop doesn't clear it.
    G::s2c_msg[S_2_C_ANCIENT_CITY_GET_LOSE_JADE] = false;
    send(Packet_C2S_AncientCityMove{G::s_isHasSecretRoom});
}

void meet(CCNode* run, Dialog* encounter, int z) {
    addToScene(encounter, z);
    // The condition holds `run` weakly, so the watch doesn't keep the dialog alive, and the
    // pointer becomes empty when `run` is destroyed.
    encounter->when([run = Weak<CCNode>(run)] { return !run; }, [encounter] { encounter->menuCloseCallback(); },
                    Quietly);
}
Awaited battle() { return oneOf({S_2_C_BATTLE_RES, S_2_C_ANCIENT_CITY_BATTLE_RES, S_2_C_BATTLE_FAILED}); }
void afterBattle(Widgets* screen, Callback<> fought) {
    // Taking the mark also clears it, so an old refusal can't be reported again after the next
    // fight.
    if (takeMark(S_2_C_BATTLE_FAILED)) return BeforeBattle::tellRefusal(screen);
    // battle() is satisfied by one message, but the report and the outcome arrive separately. This
    // waits for the second, whichever it is.
    const auto isTold = [] { return G::s2c_msg[S_2_C_BATTLE_RES] && G::s2c_msg[S_2_C_ANCIENT_CITY_BATTLE_RES]; };
    const auto go = [fought] {
        // Cleared before `fought` runs, so that a new fight doesn't start with both marks still
        // set.
        G::s2c_msg[S_2_C_BATTLE_RES] = G::s2c_msg[S_2_C_ANCIENT_CITY_BATTLE_RES] = false;
        fought();
    };
    screen->when(isTold, go);
}
void challenge(Widgets* screen, CCNode* board, Callback<> fought) {
    // Cleared before the attack is sent, not when the battle is shown, because the gain or loss
    // may arrive before that and would then be wiped out.
    G::s2c_msg[S_2_C_ANCIENT_CITY_GET_LOSE_JADE] = G::s2c_msg[S_2_C_ANCIENT_CITY_GET_REWARD] = false;
    const auto play = [=, board = Weak<CCNode>(board)] {
        if (!board) return;
        CCDirector::shared().pushScene(make<CCPersonerBattleScene>());
        // Only the content goes; the board itself stays, and so do pointers to it.
        board->removeAllChildren();
        // One of the two messages is enough, a loss or a gain.
        const auto isTold = [] {
            return G::s2c_msg[S_2_C_ANCIENT_CITY_GET_LOSE_JADE] || G::s2c_msg[S_2_C_ANCIENT_CITY_GET_REWARD];
        };
        screen->whenChanged(isTold, false, fought);
    };
    // `play` is handed to afterBattle as its `fought`, so the battle scene opens when the report
    // and the outcome are both there. The caller's own `fought` follows later, from within `play`.
    screen->request(Packet_C2S_AncientCityChallenge{1}, battle(), [=] { afterBattle(screen, play); });
}
// takeMark must stay the last condition, since it clears the mark. If the reward has another
// source, the mark remains for the screen that handles it.
bool takeSpoils() {
    const auto [opponent, outcome] = G::s_ancientCityBattleRes;
    return opponent == Packet_S2C_AncientCityBattleRes::Player && outcome == 1 &&
           G::s_ancientCityGetReward.source == Packet_S2C_AncientCityGetReward::Spoils &&
           takeMark(S_2_C_ANCIENT_CITY_GET_REWARD);
}
// An outcome other than 1 counts as not won. Here too the mark is taken last, so a won fight
// leaves it untouched.
bool takeJadeLoss() { return G::s_ancientCityBattleRes.outcome != 1 && takeMark(S_2_C_ANCIENT_CITY_GET_LOSE_JADE); }

CCMenuItem* addButton(Widgets* screen, CCMenu* menu, const Frames& frames, const char* key, float size, CCPoint at,
                      Callback<CCObject*> pressed) {
    return screen->addTextBtn(menu, {0, frames, key, at, Citron, size}, std::move(pressed));
}
CCSprite* addHeading(CCNode* panel, CCPoint at, const char* frame) {
    CCSprite* heading = addSprite(panel, "UI/a/a552_9.png", at, Middle, 1);
    addSpriteFrame(heading, frame, {100, 23});
    return heading;
}
// Shows the count multiplied by `rate`: 3 at a rate of 2 shows 6. The count is widened before the
// multiplication, so large products don't overflow an int. A reward without an icon keeps its
// frame, name and count.
CCSprite* addRewardItem(Widgets* screen, CCNode* panel, const AncientCityReward& reward, int rate, CCPoint at,
                        float textWidth) {
    CCSprite* frame = addSpriteFrame(panel, "d856_1.png", at);
    const std::string icon = CCDataTools::getRewardInfo(reward.id).text("icon1");
    if (!icon.empty()) addPicture(frame, icon, {.size = {76, 76}, .at = {{53, 100}}, .z = 100, .placeholder = ""});
    screen->addMultiLineLabel(frame, nameOf(reward.id), {textWidth, 20}, {53, 50}, Citron, AlignCentre, 18);
    screen->addMultiLineLabel(frame, to_str(int64_t(reward.count) * rate), {textWidth, 20}, {53, 28}, Citron,
                              AlignCentre, 18);
    return frame;
}

// Describes the player in the last meeting message, so that message must have arrived before the
// call. The spoils come from the city's configuration and show the maxValue of each reward, not
// what a victory will bring.
CCSprite* makeChallenger(Widgets* screen, int cityId, Callback<CCObject*> challenged, Callback<CCObject*> refused) {
    const Packet_S2C_AncientCityMeetPlayer& met = G::s_ancientCityMeetPlayer;
    const std::string name = game_str("dialog.ancientCity.text37", met.name.str());
    std::string spoils;
    for (const CCXMLData& reward :
         CCDataTools::getAncientCityInfoByCityId(cityId).child("Challenger").children("Reward"))
        spoils += nameOf(reward.number("costType")) + "*" + reward.text("maxValue") + " ";

    CCSprite* board = makeSprite("UI/a/a340.png");
    const auto addLine = [&](const std::string& text, CCPoint at, float size = 20, ccColor3B color = White) {
        screen->addMultiLineLabel(board, text, {400, 25}, at, color, AlignLeft, size);
    };
    addPicture(addSprite(board, "UI/a/a113.png", {70, 190}),
               "Image/" + CCDataTools::getGeneralInfo(int(met.generalId)).text("icon"),
               {.size = {76, 76}, .at = {{50, 50}}});
    addLine(game_str("dialog.ancientCity.text9"), {390, 280}, 23);
    addLine(name + " " + game_str("dialog.ancientCity.text26") + to_str(met.level) + " " +
                game_str("dialog.ancientCity.text27") + to_str(met.force),
            {320, 210});
    // Picks one of the texts 76 to 81 for the challenger. More variants need consecutive numbers
    // and a larger range here.
    screen->addMultiLineLabel(board, name + game_str(numberedKey("dialog.ancientCity.text%d", 76 + Chance::below(6))),
                              {400, 0}, {320, 170}, White, AlignLeft, 20);
    addLine(game_str("dialog.ancientCity.text18"), {320, 130});
    screen->addMultiLineLabel(board, spoils, {500, 0}, {260, 110}, Green, AlignCentre, 20);
    addLine(game_str("dialog.ancientCity.text57"), {300, 80}, 20, Red);
    auto* menu = add(board, make<MyMenuNotPass>());
    addButton(screen, menu, "c69", "dialog.ancientCity.text19", 20, {160, 45}, std::move(challenged));
    addButton(screen, menu, "c69", "dialog.ancientCity.text20", 20, {370, 45}, std::move(refused));
    return board;
}
CCSprite* makeSecretRoom(Widgets* screen, Callback<CCObject*> repair, Callback<CCObject*> leave) {
    CCSprite* panel = makeSprite("UI/a/a552_10.png");
    CCSprite* board = addSprite(panel, "UI/a/a552_11.png", {180, 220}, Middle, 2);
    addHeading(board, {180, 210}, "d891_1.png");
    screen->addMultiLineLabel(addSprite(board, "UI/a/a131.png", {180, 90}, Middle, 1),
                              game_str("dialog.ancientCity.text24", RepairCost), {300, 75}, {160, 45}, White, AlignLeft,
                              18);
    auto* menu = add(board, make<MyMenuNotPass>());
    // The buttons belong to the inner board, and their negative y puts them below its lower edge,
    // on the surrounding panel.
    addButton(screen, menu, "c281", "dialog.ancientCity.text22", 15, {100, -60}, std::move(repair));
    addButton(screen, menu, "c281", "dialog.ancientCity.text92", 15, {260, -60}, std::move(leave));
    return panel;
}

}  // namespace AncientCity
