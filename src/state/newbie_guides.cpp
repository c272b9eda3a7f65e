/*
 * Finds a guide by its id in the configuration, then takes the steps from one of its lessons.
 */
#include "state/newbie_guides.h"

#include "config/CCDataTools.h"

std::vector<CCXMLData> CCDataTools::getStepXmlInfo(const std::string& guideId, int lesson) {
    const CCXMLData guide = getXMLRootData(XML_NAME::NewbieGuide).child("Guide", "ident", guideId);
    if (!guide) return {};
    // An unknown guide leaves the earlier count here unchanged.
    GlobelValue::lessonSize = int(guide.children("Lesson").size());
    const CCXMLData found = guide.childAt("Lesson", lesson);
    return found ? found.children("Step") : std::vector{CCXMLData()};
}
