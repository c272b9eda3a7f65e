// Rules and effects that the dialogs of the stable share.
#pragma once
#include <array>
#include <string>

#include "config/CCXMLData.h"
#include "ui/Widgets.h"

namespace Horses {

inline constexpr int CloseTag = 200;
inline constexpr int BloodTag = 520;  // the tag of a bloodline's button is this number plus its id

// The progress of a horse on its current level.
struct Stars {
    explicit Stars(int horseId);  // with the experience of the player's horse, or 0 if he doesn't have it
    Stars(CCXMLData horse, int experience);

    bool isFull() const { return lit >= most; }
    bool isTop() const { return isFull() && !hasNext; }
    float fill() const { return float(gathered) / float(perStar); }

    int most, perStar, lit;
    int gathered;  // experience towards the next star, or `perStar` if all stars are lit
    bool hasNext;
};

// The effect types in the order of their rows: six amounts, then six percentages.
inline constexpr std::array<int, 12> EffectTypes{8, 9, 10, 27, 28, 29, 11, 12, 13, 14, 15, 16};
inline bool isPercentage(size_t row) { return row >= 6; }
std::string effectName(size_t row);
std::string effectText(size_t row, int value);
std::string attributeName(size_t row);

std::vector<CCXMLData> shownBloods();
ccColor3B colorOf(CCXMLData blood);
// How much an inspiration of this bloodline speeds up the training, in hundredths of a percent.
int gethorseInspire(int blood);

bool isUnlockHorse(int horseId);
bool isTrainHorse(int horseId);
int getHorseTrainNum();
bool IsHaveHorseTrain(int horseId);  // true if the horse has a training place, or if one is free
int rushesLeft();
std::string rushesText(int left);
int64_t getAchieveNum();
std::string trainingRateText();

CCSprite* addLoop(CCNode* parent, const std::string& prefix, int frames, CCPoint at, float seconds = 2);
// Plays an animation once, then removes it.
CCSprite* addBurst(CCNode* parent, const std::string& prefix, int frames, CCPoint at, float seconds, int z = 0);

}  // namespace Horses
