/*
 * Draws a material's icon, name and owned count, and returns the record so that the caller can
 * calculate with it.
 */
#include "features/handbook/materials.h"

#include "state/presentation.h"
#include "state/rewards.h"
#include "ui/RewardIcon.h"

Reward addMaterial(Widgets& screen, CCNode* parent, CCPoint at, int materialId) {
    const int64_t owned = CCDataTools::getEpiphanyMaterialNumById(materialId);
    // A negative count means that this is not a special material: nothing is drawn and the result
    // is empty.
    if (owned < 0) return {};
    const Reward material = CCDataTools::getRewardIconPathAndNameAndCount(materialId, 0, owned);
    if (material.icon.empty()) return material;
    addRewardIcon(parent, material.icon, at);
    if (!material.name.empty()) screen.addPlate(parent, "d1024.png", at - CCPoint{0, 55}, material.name, Wheat, 16);
    screen.addLabel(parent, "*" + to_str(material.count), at - CCPoint{0, 25}, White, 20);
    return material;
}
