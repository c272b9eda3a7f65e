// What the screens of the school share.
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

// Null where the list is shorter. Good until the next message arrives.
Child* find(uint32_t index);
inline bool exists(uint32_t index) { return find(index); }
// To look at: a blank one where there is none.
const Child& child(uint32_t index);

std::string titleOf(const Child& child);  // "First son"
std::string portraitOf(const Child& child);
std::string sexOf(const Child& child);
std::string hobbyOf(const Child& child);
std::string temperOf(const Child& child);
std::string occupationName(uint32_t type);
std::string skillName(uint32_t skillId);
ccColor3B colorOfGeneral(uint32_t generalId);

// Leadership, strength and intellect.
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
// Both cut off what is left.
int whole(double value);
float tenths(double value);

inline int64_t price(int id, int64_t gold) { return G::s_getDiscountedValue(id, gold); }
// Of a lesson or a study, once the free ones of the day are used up.
inline int64_t risingPrice(int64_t paidToday) { return std::min<int64_t>(20 + 10 * (paidToday / 12), 50); }
// A child joins the generals, leaves them or changes. Sent behind the request for it, this tells what came of that.
void reloadGenerals();

CCSprite* addPortrait(CCNode* parent, const std::string& file, CCPoint at, float scale, int z = 2);
// In its frame. Answers the frame.
CCSprite* addFramedPortrait(CCNode* parent, const Child& child, CCPoint at, bool showsQuality);
// The card of a trained child, up to the caption of its skill. `origin` is the lower left corner of its table.
void addTalentTable(Widgets& screen, CCNode* parent, const Child& child, CCPoint origin);
// Plays frames of a sheet once and rests on the last.
CCSprite* play(CCNode* parent, const char* sheet, const std::string& prefix, int frames, CCPoint at,
               Callback<> then = nullptr);
}  // namespace School
