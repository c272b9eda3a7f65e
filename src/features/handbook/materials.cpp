#include "features/handbook/materials.h"

#include "config/lookups/presentation.h"
#include "config/lookups/rewards.h"
#include "ui/RewardIcon.h"

std::vector<std::string> addMaterial(Widgets& screen, CCNode* parent, CCPoint at, int materialId) {
    const int64_t owned = CCDataTools::getEpiphanyMaterialNumById(materialId);
    if (owned < 0) return {};
    const auto texts = CCDataTools::getRewardIconPathAndNameAndCount(materialId, int(owned), false);
    if (texts[0].empty()) return texts;
    addRewardIcon(parent, texts[0], at);
    if (!texts[1].empty()) screen.addPlate(parent, "d1024.png", at - CCPoint{0, 55}, texts[1], Wheat, 16);
    screen.addLabel(parent, "*" + texts[2], at - CCPoint{0, 25}, White, 20);
    return texts;
}
