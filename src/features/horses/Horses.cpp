/*
 * Works out the numbers and texts of the stable from the configuration tables and the player's
 * state in G: star progress, unlock conditions, training places, rushes left and the training
 * rate. Apart from Stars, which keeps the values it was built with, the results are worked out
 * anew on each call, so a caller must ask again after the state changes. The last two functions
 * are helpers that start frame animations on a dialog.
 */
#include "features/horses/Horses.h"

#include <algorithm>

#include "config/lookups/entries.h"
#include "config/lookups/horses.h"
#include "config/numberedKey.h"
#include "engine/CCAction.h"
#include "net/messages/character.h"
#include "state/horses.h"
#include "ui/FrameAnimation.h"

namespace Horses {
using namespace CCDataTools;

static int experienceOf(int horseId) {
    const Protocol::HorseInfo* own = getHorseInfoByIdent(horseId);
    return own ? int32_t(own->exp) : 0;
}
Stars::Stars(int horseId) : Stars(getHorseCfgByIdent(horseId), experienceOf(horseId)) {}
// The members are set in the order of their declaration, and the later ones read the earlier ones:
// `lit` needs `most` and `perStar`, and isFull() needs `lit`. With 5 stars of 100 experience each,
// 250 experience gives 2 lit stars and 50 gathered, and 700 gives 5 lit stars and a full 100. The
// lower limit of 1 for `perStar` prevents a division by zero here and in fill().
Stars::Stars(CCXMLData horse, int experience)
    : most(std::max(horse.number("star"), 0)),
      perStar(std::max(horse.number("starExp"), 1)),
      lit(std::clamp(experience / perStar, 0, most)),
      gathered(isFull() ? perStar : std::max(experience, 0) % perStar),
      hasNext(horse.number("nextID") != 0) {}

std::string effectName(size_t row) {
    // Both groups of six rows number their texts from 1, so row 7 uses text02 of the percentage
    // names.
    const int number = int(row % 6) + 1;
    if (!isPercentage(row)) return game_str(numberedKey("horse.attribute1.text%02d", number));
    return game_str(numberedKey("horse.attribute3.text%02d", number)) + game_str("horse.attribute3.text07");
}
std::string effectText(size_t row, int value) { return "+" + to_str(value) + (isPercentage(row) ? "%" : ""); }
std::string attributeName(size_t row) { return game_str(numberedKey("horse.attribute2.text%02d", int(row) + 1)); }

std::vector<CCXMLData> shownBloods() {
    std::vector<CCXMLData> bloods = getHorseBloodCfg().children("Blood");
    std::erase_if(bloods, [](const CCXMLData& blood) { return blood.number("canShow") == 0; });
    return bloods;
}
ccColor3B colorOf(CCXMLData blood) { return getColorCCC3(getHorseQuality(blood.number("qualityType"), "color")); }
int gethorseInspire(int blood) { return getHorseBloodCfgByIdent(blood).number("buffParam"); }

// The conditions are checked in order and all must hold, except that a higher level of a required
// horse settles the answer early. A horse without conditions is unlocked.
bool isUnlockHorse(int horseId) {
    enum { MainBuilding, OtherHorse };
    for (const CCXMLData& condition : getHorseCfgByIdent(horseId).child("UnlockCondition").children("Condition")) {
        const int type = condition.number("type"), value = condition.number("value");
        if (type == MainBuilding && G::mainLevel() >= value) continue;
        // A building condition that isn't met also gets here and fails, as does a condition of an
        // unknown type.
        if (type != OtherHorse) return false;

        const int other = condition.number("contentId");
        const Protocol::HorseInfo* own = getHorseInfoByIdent(other);
        if (!own) {
            // A horse gets a higher id with each level. So the player also meets this condition if he has the same
            // horse at a higher level. In this case, return true at once, and ignore the conditions after this one.
            const int kin = getHorseIdentByBlood(getHorseBloodByIdent(other));
            return isHaveHorse(kin) && kin > other;
        }
        const int perStar = getHorseCfgByIdent(other).number("starExp");
        // Counts the stars without the upper limit that Stars applies. With 100 per star, 250
        // experience makes 2 stars, which fails a condition that asks for 3.
        if (perStar <= 0 || int64_t(own->exp) / perStar < value) return false;
    }
    return true;
}
bool isTrainHorse(int horseId) {
    const Protocol::HorseInfo* own = getHorseInfoByIdent(horseId);
    return own && own->isTraining;
}
int getHorseTrainNum() { return int(std::ranges::count_if(G::s_horseInfo.horses, &Protocol::HorseInfo::isTraining)); }
bool IsHaveHorseTrain(int horseId) {
    const int level = G::mainLevel();
    const uint32_t bought = G::s_horseInfo.buyTrainNum;
    // Each extra place needs both the level and the purchase. At level 180 with 2 bought places,
    // the horse gets 1 + 1 + 0 = 2 places in total to compete for.
    const int places = 1 + (level >= 170 && bought >= 1) + (level >= 190 && bought >= 2);
    return isTrainHorse(horseId) || getHorseTrainNum() < places;
}
// The result is negative if more rushes were used than the VIP level allows, so callers that need
// an amount must limit it to 0.
int rushesLeft() { return int(getTrainNumByVIPLevel(G::accinfo.vipLevel) - int64_t(G::s_horseInfo.trainNum)); }
// Above VIP level 9 a fixed text replaces the number, though rushesLeft() still counts.
std::string rushesText(int left) { return G::accinfo.vipLevel > 9 ? game_str("horse.info.text59") : to_str(left); }

// Returns the experience per hour from achievement points. Each of the first 3000 points gives 0.01 per minute, each of
// the next 2000 gives 0.02, and each further point gives 0.05.
int64_t getAchieveNum() {
    const int64_t points = int32_t(G::s_horseInfo.achieveNum);
    const int64_t hundredths = points <= 3000   ? points
                               : points <= 5000 ? 3000 + 2 * (points - 3000)
                                                : 7000 + 5 * (points - 5000);
    // 6000 points give 7000 + 5 * 1000 = 12000 hundredths per minute, which is 7200 per hour. The
    // division drops fractions, so a single point gives 0.
    return hundredths * 60 / 100;
}
std::string trainingRateText() {
    const CCXMLData training = getHorseTrainingCfg();
    if (!training) return "";
    float cityBonus = 0;
    for (const CCXMLData& step : training.child("MainCityAdds").children("Type")) {
        // The last step that the main building has reached decides the bonus. The steps must be
        // sorted by rising level, because the loop stops at the first one that is too high.
        if (step.number("level") > G::mainLevel()) break;
        cityBonus = float(step.decimal("percentage"));
    }
    const auto hourly = [&](const char* attribute) { return float(training.decimal(attribute)) * 60; };
    const float limit = hourly("commonExpAddLimit");
    const float byRushes = std::min(float(G::s_horseInfo.rushNum) * hourly("perRushAddsCommonExp"), limit);
    // The bonus is a fraction: 10 experience per minute with a bonus of 0.5 shows 900 per hour.
    // The part from rushes is capped separately and marked "Max" once it reaches its limit.
    return game_str("horse.info.text04", int(hourly("commonExp") * (cityBonus + 1.0)),
                    to_str(double(byRushes)) + (byRushes >= limit ? "Max" : ""));
}

// Shows the first frame at once and repeats the animation until the caller removes the sprite.
CCSprite* addLoop(CCNode* parent, const std::string& prefix, int frames, CCPoint at, float seconds) {
    CCSprite* effect = addSpriteFrame(parent, prefix + "0001.png", at);
    effect->runAction(Do::forever(playFrames4(prefix, frames, seconds)));
    return effect;
}
// The sprite removes itself after the last frame, so a caller must not keep the returned pointer
// for longer than that.
CCSprite* addBurst(CCNode* parent, const std::string& prefix, int frames, CCPoint at, float seconds, int z) {
    CCSprite* effect = addSpriteFrame(parent, prefix + "0001.png", at, Middle, z);
    effect->runAction(Do::sequence({playFrames4(prefix, frames, seconds), Do::remove()}));
    return effect;
}

}  // namespace Horses
