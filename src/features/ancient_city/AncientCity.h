// What the screens of the ancient city share, whether the player explores it by hand or automatically.
#pragma once
#include "net/messages/ancient_city.h"
#include "ui/Dialog.h"

namespace AncientCity {

using Rewards = std::vector<Protocol::AncientCityReward>;
inline constexpr ccColor3B Citron{255, 247, 28};
inline constexpr int LastStage = 7, RepairCost = 5;

int stage();
bool hasGold(int64_t gold);
std::string nameOf(int rewardId);
void tellGain(int rewardId, int64_t count);
void tellGains(const Rewards& rewards);
void tellLoss();

// The player is only spared this question in future if he has the gold when he agrees.
CCOKDialog* askToPay(Widgets* screen, CostNotice kind, int gold, const char* lackKey, Callback<> paid);

// Whatever a step may meet.
Awaited meetings();
// Sends a step, and forgets what the last one has met.
void sendMove();
// Opens whom the run has met. The player may leave the run by a box that is open meanwhile: the encounter goes with it.
void meet(CCNode* run, Dialog* encounter, int z);
// What an attack is answered with. Then `fought` is called once the battle's report and its outcome are both there, or
// the player is told why there is none.
Awaited battle();
void afterBattle(Widgets* screen, Callback<> fought);
// Fights the player who was met, and plays the battle. `fought` is called when the player is back from it and what he
// has won or lost is known; the board, on which he has decided, is empty by then. If it has gone, he has passed by
// meanwhile.
void challenge(Widgets* screen, CCNode* board, Callback<> fought);
bool hasWonSpoils();
bool hasLostJade();

// A button with its caption in the colour of these screens.
CCMenuItem* addButton(Widgets* screen, CCMenu* menu, const Frames& frames, const char* key, float size, CCPoint at,
                      Callback<CCObject*> pressed);
CCSprite* addHeading(CCNode* panel, CCPoint at, const char* frame);
CCSprite* addRewardItem(Widgets* screen, CCNode* panel, const Protocol::AncientCityReward& reward, int rate, CCPoint at,
                        float textWidth);
// The boards of two encounters, for their screens to place.
CCSprite* makeChallenger(Widgets* screen, int cityId, Callback<CCObject*> challenged, Callback<CCObject*> refused);
CCSprite* makeSecretRoom(Widgets* screen, Callback<CCObject*> repair, Callback<CCObject*> leave);

}  // namespace AncientCity
