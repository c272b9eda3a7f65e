// Functions and data that the screens of the school share.
#pragma once
#include "config/lookups/entries.h"
#include "config/lookups/school.h"
#include "features/harem/Harem.h"
#include "net/messages/character.h"
#include "net/messages/school.h"

namespace School {
using Child = Protocol::GeneralSchoolChild;
enum Stage : uint32_t {
    Newborn,
    Unnamed,
    Learning,
    Faceless,
    Specializing,
    Trained,
    Graduated,
    Awakening,
    ChoosingSkill,
    Awakened
};
constexpr int Lessons = 120, AllLessons = 168, FreeLessons = 30;

// Returns null if there is no such child. Don't keep the pointer, because the next message may delete the record.
Child* find(uint32_t index);
inline bool exists(uint32_t index) { return find(index); }
// Returns an empty record if there is no such child.
const Child& child(uint32_t index);

std::string titleOf(const Child& child);  // a text like "First son"
std::string portraitOf(const Child& child);
std::string sexOf(const Child& child);
std::string hobbyOf(const Child& child);
std::string temperOf(const Child& child);
std::string occupationName(uint32_t type);
std::string skillName(uint32_t skillId);
ccColor3B colorOfGeneral(uint32_t generalId);

// One of a child's attributes: leadership, strength or intellect.
struct Talent {
    const char* key;
    double value, growth;
};
template <class Record>
std::array<Talent, 3> talentsOf(const Record& record) {
    return {{{"general.info.label2", record.leader, record.leaderIncrease},
             {"general.info.label3", record.strength, record.strengthIncrease},
             {"general.info.label4", record.intellect, record.intellectIncrease}}};
}
// `whole` cuts off all decimals, `tenths` all but the first.
int whole(double value);
float tenths(double value);

inline int64_t price(Discount of, int64_t gold) { return G::s_getDiscountedValue(of, gold); }
// The price of a lesson or study after the free ones of the day, without discounts. It rises after every 12 paid ones,
// up to 50 gold.
inline int64_t risingPrice(int64_t paidToday) { return std::min<int64_t>(20 + 10 * (paidToday / 12), 50); }
// Requests all generals again. Call it after a request that makes a child a general, removes it from the generals, or
// changes its skill.
void reloadGenerals();

CCSprite* addPortrait(CCNode* parent, const std::string& file, CCPoint at, float scale, int z = 2);
// Adds the child's portrait in a frame. Returns the frame.
CCSprite* addFramedPortrait(CCNode* parent, const Child& child, CCPoint at, bool showsQuality);
// Adds the data of a trained child, but leaves the place of its skill empty. `origin` is the lower left corner of the
// table.
void addTalentTable(Widgets& screen, CCNode* parent, const Child& child, CCPoint origin);
// Plays an animation once. Its last frame stays visible.
CCSprite* play(CCNode* parent, const char* sheet, const std::string& prefix, int frames, CCPoint at,
               Callback<> then = nullptr);
}  // namespace School
