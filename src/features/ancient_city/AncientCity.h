// Functions and constants that the screens of the ancient city share, for runs by hand and for automatic ones.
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

// Asks the player to pay `gold`. If he ticks "don't ask again" in this box but can't pay, the tick is dropped.
CCOKDialog* askToPay(Widgets* screen, CostNotice kind, int gold, const char* lackKey, Callback<> paid);

// All messages that the server may send as the answer to a step of the run.
Awaited meetings();
// Forgets which answers have arrived, and requests the next step of the run.
void sendMove();
// Opens `encounter` above `run`, the dialog in which the player explores the city. If `run` closes, `encounter` closes
// too.
void meet(CCNode* run, Dialog* encounter, int z);
// `battle` returns the server's possible answers to an attack. Call `afterBattle` when one has arrived: it calls
// `fought` as soon as both the battle's report and its outcome are known. If the server has refused the battle,
// `afterBattle` tells the player why instead.
Awaited battle();
void afterBattle(Widgets* screen, Callback<> fought);
// Attacks the other player whom `board` announces, shows the battle and empties `board`. Then it waits until the server
// has sent the gain or loss, but at most a second, and calls `fought`. If `board` is gone when the answer to the attack
// arrives, the run has gone on without the fight. In this case the battle isn't shown, and `fought` isn't called.
void challenge(Widgets* screen, CCNode* board, Callback<> fought);
// True if the fight has brought spoils, or cost a jade, that no screen has shown yet. True only once, because the call
// clears the mark.
bool takeSpoils();
bool takeJadeLoss();

// A button whose caption has the colour of these screens.
CCMenuItem* addButton(Widgets* screen, CCMenu* menu, const Frames& frames, const char* key, float size, CCPoint at,
                      Callback<CCObject*> pressed);
CCSprite* addHeading(CCNode* panel, CCPoint at, const char* frame);
CCSprite* addRewardItem(Widgets* screen, CCNode* panel, const Protocol::AncientCityReward& reward, int rate, CCPoint at,
                        float textWidth);
// Create the boards for a challenger and for a secret room. The caller adds them to the screen.
CCSprite* makeChallenger(Widgets* screen, int cityId, Callback<CCObject*> challenged, Callback<CCObject*> refused);
CCSprite* makeSecretRoom(Widgets* screen, Callback<CCObject*> repair, Callback<CCObject*> leave);

}  // namespace AncientCity
