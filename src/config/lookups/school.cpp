/*
 * Answers questions about children's training, skills, awakening and events from the tables.
 * Skills live in two tables, one for trained and one for awakened skills, and their "seriesId"
 * means different things: a training series in the first, a main series in the second. The
 * functions that name or check a skill's main series convert the first kind. Event chains are
 * matched against the events so far to find what may come next.
 */
#include "config/lookups/school.h"

#include "config/CCDataTools.h"

namespace CCDataTools {

CCXMLData getHobbyById(int hobbyId) { return getEntry(XML_NAME::Hobby, "Hobby", hobbyId); }
std::string getTemperaById(int type) { return getType("TemperaType", type).text("name"); }
CCXMLData getChildTrainById(int id) { return getType("ChildTrain", id); }
std::string getEffectNameById(int effectType) { return getType("Effect", effectType).text("name"); }
std::string getIncreaseByValue(float growth) { return getTypeAround("ThreeGrowUp", growth).text("name"); }
std::string getBaseByValue(int value) { return getTypeAround("ThreeValue", float(value)).text("name"); }

CCXMLData getSeriesNameById(int seriesId) { return getType("Series", seriesId); }
std::string getDetailSeriesNameById(int detailId) { return getType("DetailSeries", detailId).text("name"); }
std::vector<CCXMLData> getDetailSeriesById(int seriesId) {
    auto trainings = getXMLRootData(XML_NAME::ChildTrainSeries).children("Type");
    std::erase_if(trainings, [&](const CCXMLData& training) {
        // The series is not in the training's own row but in the DetailSeries entry with the same
        // ident. The default of -1 keeps a training without such an entry from matching series 0.
        return getType("DetailSeries", training.number("ident")).number("seriesId", -1) != seriesId;
    });
    return trainings;
}
std::vector<std::string> getDetailSeriesVectorById(int detailId) {
    const CCXMLData training = getEntry(XML_NAME::ChildTrainSeries, "Type", detailId);
    if (!training) return {};
    return {training.child("Before").text("TextValue"), training.child("After").text("TextValue")};
}

// A skill is identified by skill and country together, so a row that matches only one of them is
// passed over.
static CCXMLData skillOf(XML_NAME table, int countryId, int skillId) {
    return getXMLRootData(table).child("Skill", [&](const CCXMLData& skill) {
        return skill.number("skillId") == skillId && skill.number("countryId") == countryId;
    });
}
std::vector<CCXMLData> getTrainSkill(int countryId, int detailId) {
    auto skills = getXMLRootData(XML_NAME::ChildSkill).children("Skill", "seriesId", detailId);
    std::erase_if(skills, [&](const CCXMLData& skill) { return skill.number("countryId") != countryId; });
    return skills;
}
int getTranTypeById(int countryId, int skillId) {
    // The awakened table is asked first, by skill id alone and without the country. Its series is
    // already a main series and can be returned as it is, while a trained skill needs the extra
    // step through DetailSeries.
    const int awakened = getChildAwakeSkillInfoBySkillId(skillId).number("seriesId");
    if (awakened) return awakened;
    const CCXMLData skill = skillOf(XML_NAME::ChildSkill, countryId, skillId);
    return skill ? getType("DetailSeries", skill.number("seriesId")).number("seriesId") : 0;
}

// Here the trained table comes first, and the awakened one is read only if the skill is not in it.
// A skill found in neither gives series 0, which matches none of the four checks below.
static bool isOfSeries(int series, int skillId, int countryId) {
    if (const CCXMLData trained = skillOf(XML_NAME::ChildSkill, countryId, skillId))
        return (trained.number("seriesId") + 3) / 4 == series;
    return skillOf(XML_NAME::ChildAwakeSkill, countryId, skillId).number("seriesId") == series;
}
bool checkSkillTypeById(int skillId, int countryId) { return isOfSeries(1, skillId, countryId); }
bool checkPhysicsSkillTypeById(int skillId, int countryId) { return isOfSeries(2, skillId, countryId); }
bool checkAttackSkillTypeById(int skillId, int countryId) { return isOfSeries(3, skillId, countryId); }
bool checkMentalSkillTypeById(int skillId, int countryId) { return isOfSeries(4, skillId, countryId); }

CCXMLData getChildAwakeSkillInfoBySkillId(int skillId) {
    return getEntry(XML_NAME::ChildAwakeSkill, "Skill", skillId, "skillId");
}
CCXMLData getAwakenInfoById(int awakenId) { return getEntry(XML_NAME::Awake, "Awake", awakenId); }
// The search goes by the "skill2" attribute and not by the row's ident.
CCXMLData getInheritInfoBySkillId(int skillId) { return getEntry(XML_NAME::Inherit, "Inherit", skillId, "skill2"); }
CCXMLData getSpecialEvtInfoById(int eventId) { return getEntry(XML_NAME::SpecialEvt, "SpecialEvt", eventId); }
CCXMLData getEventInfo(int eventType) { return getType("EventType", eventType); }
CCXMLData getEventRewardInfo(int eventType) { return getType("EventTypeReward", eventType); }
std::vector<CCXMLData> getEventHitInfo() { return getXMLRootData(XML_NAME::EventHit).children("EventHit"); }
std::vector<int> getEventIds(const std::vector<int>& events) {
    constexpr size_t most = 5;
    std::vector<int> next;
    // Without events there is nothing to continue, and after five there is no further event
    // attribute to read.
    if (events.empty() || events.size() >= most) return next;
    const auto event = [](const CCXMLData& chain, size_t place) {
        // Places count from 0 but the attributes from "event1", hence the 1 added.
        return chain.number("event" + std::to_string(place + 1));
    };
    for (const CCXMLData& chain : getEventHitInfo()) {
        size_t place = 0;
        while (place < events.size() && event(chain, place) == events[place]) ++place;
        // A chain qualifies only if it begins with all the events in their order: after 3 and 7, a
        // chain of 3, 7, 9 adds 9. Two chains that continue alike add the same event twice.
        if (place == events.size()) next.push_back(event(chain, place));
    }
    return next;
}

}  // namespace CCDataTools
