// Beauties and confidants: who they are, what they say, how much they love and what they add to the army.
#pragma once
#include <string>
#include <vector>

#include "config/CCXMLData.h"

namespace CCDataTools {
CCXMLData getGirlProperty(const std::string& ident);
std::vector<int> getYellowGirlIds();
CCXMLData getFamousProperty(int famousId);

float getWifeEffectFloat(int level, int levelType);                // percent
std::vector<std::string> getWifeEffect(int level, int levelType);  // "+5%", and the same of the next level
std::string getExpByLvl(int level, int levelType);
std::string getTotalExpByLvl(int level, int levelType);                  // with all entries before it
std::string getWifeTalkContent(int dear, int functionType, int sendTo);  // one of several, by chance
CCXMLData talkWithNormalMan(int womanId, int eventId);  // a meeting, with its "Talk" and its "Reward"
std::string getTalkContent(int dear, int functionType, int talkType, int temperaType);

int getIntimacyScoreById(int type);
std::string getPlaceIconById(int sceneId);
std::vector<std::string> getPlaceUrlById(int sceneId);  // icon and name
std::string getEffectById(const std::string& ident);    // its name

int getDearByLvl(int intimacy);  // the level of love
// The names of this level of love and the next, then their numbers. At the top there are only two names: those of the
// levels 3 and 4, or of 4 and 5.
std::vector<std::string> getLoveLvlByRank(int intimacy, bool topAtFour);

int resetForceBosomFriendVal();      // what all confidants add to the attributes
double resetForceBosomFriendRate();  // and the wife to the fight force
}  // namespace CCDataTools
