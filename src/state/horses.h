#pragma once
#include <map>

#include "net/messages/horses.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_HorseBuyTrainNum s_horseBuyTrainNum;  // never read
inline Protocol::Packet_S2C_HorseSingleInfo s_horseSingleInfo;    // never read
inline Protocol::Packet_S2C_HorseUnLock s_horseUnLock;            // never read
// One of the player's horses can make all others train faster for an hour. This is that horse, and the time at which
// the effect ends.
inline Protocol::Packet_S2C_HorseInspire s_horseInspire;
// Reply when one of the player's horses reaches the next level: its new id. A horse has another id on each level.
inline Protocol::Packet_S2C_HorseLevelUp s_horseLevelUp;
// Reply when the player begins or ends the training of a horse: 1 in `result` if it is in training now.
inline Protocol::Packet_S2C_HorseTrain s_horseTrain;
// Reply when the player pays gold for an extra training of a horse: the horse's new experience.
inline Protocol::Packet_S2C_HorseTrainRush s_horseTrainRush;
inline int32_t s_horseId = 0;  // id of the horse that is selected in the stable
// All of the player's horses raise the attributes of his generals. These are the total bonuses, one for each attribute.
inline int32_t s_horseSumAttrs[6] = {};
// Total of the other bonuses that the player's horses give him, by effect type.
inline std::map<int32_t, int32_t> s_horseSumEffect;
// The player's horses and their experience, and how many extra trainings he has paid for today.
inline Protocol::Packet_S2C_HorseInfo s_horseInfo;

}  // namespace GlobelValue

namespace CCDataTools {
int getHorseIdentByBlood(int blood);  // the player's horse of this bloodline, otherwise the first one in the table
const Protocol::HorseInfo* getHorseInfoByIdent(int horseId);  // null if the player doesn't have this horse
bool isHaveHorse(int horseId);
// Adds up the bonuses of all the player's horses, and stores the sums in G::s_horseSumAttrs and G::s_horseSumEffect.
void setHorseEffectValue();
}  // namespace CCDataTools
