/*
 * Looks a reward up in the config tables and puts its picture at x 40 and its text from x 80. Both
 * functions return before adding anything if the row is missing, so an unknown id leaves the slot
 * as it was.
 */
#include "ui/RewardSlot.h"

#include "config/lookups/entries.h"
#include "state/rewards.h"
#include "ui/colorOfQuality.h"

CCLabel* RewardSlot::showItem(CCNode* slot, int itemId) {
    const CCXMLData item = CCDataTools::getItemInfo(itemId);
    if (!item) return nullptr;
    addPicture(slot, "Image/" + item.text("icon"), {.scale = 0.65f, .at = CCPoint{40, middle(slot).y}});
    return Widgets().addLabel(slot, item.text("name"), {80, 60}, colorOfQuality(item), AlignLeft);
}
void RewardSlot::showAmount(CCNode* slot, int type, int64_t amount) {
    const CCXMLData kind = CCDataTools::getRewardInfo(type);
    if (!kind) return;
    const bool isJade = type == Reward::PurpleJade || type == Reward::OrangeJade;
    const float y = middle(slot).y;
    // A kind without an icon still gets its label. Jade icons need the folder in front and keep
    // their full size.
    if (const std::string icon = kind.text("icon"); !icon.empty())
        addPicture(slot, isJade ? "Image/" + icon : icon, {.scale = isJade ? 1 : 0.65f, .at = CCPoint{40, y}});
    Widgets().addLabel(slot, kind.text("name") + "*" + to_str(amount), {80, y},
                       CCDataTools::getColorCCC3(kind.text("color")), AlignLeft);
}
