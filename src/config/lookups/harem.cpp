/*
 * Looks up women, the effects and experience of their levels, their lines of talk, and the grades
 * of love. Rows that need two matching columns are found by `levelOf`, and lines are filtered in
 * steps that start with `talks`. Several functions depend on the order of rows: the next effect,
 * the total experience and the grades all follow from it.
 */
#include "config/lookups/harem.h"

#include "config/game_str.h"
#include "engine/Clock.h"

namespace CCDataTools {

CCXMLData getGirlProperty(const std::string& ident) {
    return getXMLRootData(XML_NAME::Women).child("Woman", "ident", ident);
}
std::vector<int> getYellowGirlIds() {
    std::vector<int> ids;
    for (const CCXMLData& woman : getXMLRootData(XML_NAME::Women).children("Woman", "type", 1))
        if (woman.number("iconType") == 1) ids.push_back(woman.number("ident"));
    return ids;
}
CCXMLData getFamousProperty(int famousId) { return getEntry(XML_NAME::Famous, "Famous", famousId); }

// The level alone isn't enough, because rows of several level types share one table.
static CCXMLData levelOf(XML_NAME table, int level, int levelType) {
    return getXMLRootData(table).child("Effect", [&](const CCXMLData& one) {
        return one.number("level") == level && one.number("levelType") == levelType;
    });
}
float getWifeEffectFloat(int level, int levelType) {
    return float(levelOf(XML_NAME::WifeEffect, level, levelType).decimal("effect")) * 100;
}
std::vector<std::string> getWifeEffect(int level, int levelType) {
    std::vector<std::string> effects;
    // Once the row of this level is in the list, its size is 1, and the next row of the same type
    // is added as the next level. The rows of a type must therefore ascend. The highest level
    // gives one text, and an unknown level gives none.
    for (const CCXMLData& one : getXMLRootData(XML_NAME::WifeEffect).children("Effect", "levelType", levelType))
        if (one.number("level") == level || effects.size() == 1)
            effects.push_back("+" + to_str(float(one.decimal("effect")) * 100) + "%");
    return effects;
}
std::string getExpByLvl(int level, int levelType) {
    return levelOf(XML_NAME::WomanLevel, level, levelType).text("exp");
}
std::string getTotalExpByLvl(int level, int levelType) {
    // This row marks where the sum stops. If the rows have 10, 20 and 30 experience and the third
    // is the wanted one, the result is "60". If no row equals it, the result is empty.
    const CCXMLData last = levelOf(XML_NAME::WomanLevel, level, levelType);
    int sum = 0;
    for (const CCXMLData& one : getXMLRootData(XML_NAME::WomanLevel).children("Effect")) {
        sum += one.number("exp");
        if (one == last) return to_str(sum);
    }
    return "";
}

static std::vector<CCXMLData> talks(int dear, int functionType) {
    auto talks = getXMLRootData(XML_NAME::WomenTalk).children("Talk", "dear", dear);
    std::erase_if(talks, [&](const CCXMLData& talk) { return talk.number("functionType") != functionType; });
    return talks;
}
static std::string line(const CCXMLData& talk) { return talk.child("Content").text("TextValue"); }
std::string getWifeTalkContent(int dear, int functionType, int sendTo) {
    auto fitting = talks(dear, functionType);
    std::erase_if(fitting, [&](const CCXMLData& talk) { return talk.number("sendTo") != sendTo; });
    // The check for an empty list must come first, because there would be no valid index to draw.
    return fitting.empty() ? "" : line(fitting[size_t(Chance::below(int(fitting.size())))]);
}
std::string getTalkContent(int dear, int functionType, int talkType, int temperaType) {
    // If several talks fit, the first one in the table wins. Nothing is random here, unlike in
    // `getWifeTalkContent`.
    for (const CCXMLData& talk : talks(dear, functionType))
        if (talk.number("talkType") == talkType && talk.number("temperaType") == temperaType) return line(talk);
    return "";
}

CCXMLData talkWithNormalMan(int womanId, int eventId) {
    // The event is searched inside this woman's row, so its id only has to be unique there.
    return getXMLRootData(XML_NAME::Women).child("Woman", "ident", womanId).child("Event", "ident", eventId);
}

int getIntimacyScoreById(int type) { return getType("IntimacyType", type).number("score"); }
std::string getPlaceIconById(int sceneId) { return getType("ConfidantScene", sceneId).text("icon"); }
std::vector<std::string> getPlaceUrlById(int sceneId) {
    const CCXMLData scene = getType("ConfidantScene", sceneId);
    // An unknown scene gives an empty list, not two empty texts, so check the size before reading
    // it.
    if (!scene) return {};
    return {scene.text("icon"), scene.text("name")};
}
std::string getEffectById(const std::string& ident) {
    return getXMLRootData(XML_NAME::Types).child("Effect").child("Type", "ident", ident).text("name");
}

int getDearByLvl(int intimacy) {
    const auto levels = getTypes("DearType");
    // A rank that is met exactly still belongs to its own grade. With ranks of 0, 100 and 300, an
    // intimacy of 100 gives the second grade and 101 the third.
    for (const CCXMLData& level : levels)
        if (level.number("rank") >= intimacy) return level.number("ident");
    return int(levels.size());
}
std::vector<std::string> getLoveLvlByRank(int intimacy, bool topAtFour) {
    const auto levels = getTypes("DearType");
    // Counts the grades whose rank has been reached, so `next` is the index of the first one that
    // hasn't. With ranks of 0, 100 and 300, an intimacy of 150 gives 2: the present grade is at
    // index 1, the next at index 2.
    size_t next = 0;
    while (next < levels.size() && levels[next].number("rank") <= intimacy) ++next;
    const bool isTop = next == levels.size();
    // These are indexes that start at 0, so 3 selects the third and fourth grade, and 4 the fourth
    // and fifth.
    if (isTop) next = topAtFour ? 3 : 4;
    // Below the first rank there is no present grade. The comparisons with the size matter because
    // the fixed 3 or 4 can lie beyond a short table.
    const CCXMLData before = next && next <= levels.size() ? levels[next - 1] : CCXMLData(),
                    after = next < levels.size() ? levels[next] : CCXMLData();
    // Two texts mean the highest grade and four mean any other, so callers must check the size
    // before they read the ids.
    if (isTop) return {before.text("name"), after.text("name")};
    return {before.text("name"), after.text("name"), before.text("ident"), after.text("ident")};
}

}  // namespace CCDataTools
