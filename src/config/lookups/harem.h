// Looks up beauties, what they say, and how they strengthen the player's generals.
#pragma once
#include <string>
#include <vector>

#include "config/CCXMLData.h"

namespace CCDataTools {
CCXMLData getGirlProperty(const std::string& ident);
std::vector<int> getYellowGirlIds();
CCXMLData getFamousProperty(int famousId);

float getWifeEffectFloat(int level, int levelType);                // in percent
std::vector<std::string> getWifeEffect(int level, int levelType);  // like "+5%", for this level and the next one
std::string getExpByLvl(int level, int levelType);
// Adds up the experience of all rows in the table, up to the row of this level. Rows of other level types count, too.
std::string getTotalExpByLvl(int level, int levelType);
std::string getWifeTalkContent(int dear, int functionType, int sendTo);  // one of several texts, at random
CCXMLData talkWithNormalMan(int womanId, int eventId);  // a meeting, which contains a "Talk" and a "Reward"
std::string getTalkContent(int dear, int functionType, int talkType, int temperaType);

int getIntimacyScoreById(int type);
std::string getPlaceIconById(int sceneId);
std::vector<std::string> getPlaceUrlById(int sceneId);  // icon and name
std::string getEffectById(const std::string& ident);    // the name of an effect

// Returns the id of the first grade of love, like "Friend", whose "rank" is at least this intimacy. If there is none,
// it returns the number of grades.
int getDearByLvl(int intimacy);
// Returns the present grade of love and the next one: first their names, then their ids. At the highest grade, it
// returns only the names of the grades 4 and 5 or, if `topAtFour` is true, of 3 and 4.
std::vector<std::string> getLoveLvlByRank(int intimacy, bool topAtFour);

}  // namespace CCDataTools
