#include "features/school/awakening/Awakening.h"

#include "config/lookups/presentation.h"

namespace Awakening {

std::string goodsOf(CCXMLData hit) {
    const CCXMLData reward = hit.child("Reward");
    const auto goods =
        CCDataTools::getRewardIconPathAndNameAndCount(reward.number("costType"), reward.number("minValue"), false);
    return reward && goods.size() == 3 ? goods[1] + "*" + goods[2] : "";
}

void addSkill(Harem::List* list, int skillId, CCPoint at, Callback<> chosen) {
    const CCXMLData skill = CCDataTools::getSkillInfo(skillId);
    if (!skill) return;
    CCSprite* chosenLook = makeSprite(chosen ? "c318_2.png" : "c318_1.png");
    if (chosen) chosenLook->setOpacity(100);
    CCMenuItem* item = list->addChoice(makeSprite("c318_1.png"), chosenLook, at, chosen);
    list->addLabel(item, skill.text("name"), middle(item), White, 20);
}

}  // namespace Awakening
