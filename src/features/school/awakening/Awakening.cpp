/*
 * Turns rows of the game's tables into what several awakening screens show: the text of a reward,
 * and an entry in a list of skills.
 */
#include "features/school/awakening/Awakening.h"

#include "state/presentation.h"

namespace Awakening {

std::string goodsOf(CCXMLData hit) {
    const CCXMLData reward = hit.child("Reward");
    if (!reward) return "";
    return CCDataTools::getRewardIconPathAndNameAndCount(reward.number("costType"), reward.number("minValue"))
        .caption();
}

void addSkill(Harem::List* list, int skillId, CCPoint at, Callback<> chosen) {
    const CCXMLData skill = CCDataTools::getSkillInfo(skillId);
    if (!skill) return;
    // Without a callback the entry keeps the same picture when tapped, so it doesn't look
    // selected.
    CCSprite* chosenLook = makeSprite(chosen ? "c318_2.png" : "c318_1.png");
    if (chosen) chosenLook->setOpacity(100);
    CCMenuItem* item = list->addChoice(makeSprite("c318_1.png"), chosenLook, at, chosen);
    list->addLabel(item, skill.text("name"), middle(item), White, 20);
}

}  // namespace Awakening
