/*
 * Adds the rewards of a battle to three running tallies and shows them. `showRewards` picks the
 * entries from the config by the main level and the stage, and hands each group to `showReward`
 * with its tally. There the amounts are settled, announced and added up, and `createRewardSprite`
 * briefly shows a picture. The tallies live in the shared state and not in the dialog. `SetReward`
 * reads them when the player opens the reward panel.
 */
#include "config/lookups/campaigns.h"
#include "engine/CCAction.h"
#include "features/ancient_battle/CCAncientBattleDialog.h"
#include "state/ancient_battle.h"

void CCAncientBattleDialog::showRewards(const Notice& notice) {
    const CCXMLData stage = CCDataTools::getRewardByLvlAndNum(G::mainLevel(), notice.stageIndex);
    if (notice.personalFlag > 0) {
        toast(game_str("dialog.ancientBattle.text23"));
        showReward(stage.children("PersonalReward"), G::s_crossInstancePersonalReward);
    }
    if (notice.teamFlag > 0) {
        toast(game_str("dialog.ancientBattle.text24"));
        showReward(stage.children("TeamReward"), G::s_crossInstanceTeamReward);
    } else if (notice.personalFlag > 0) {
        toast(game_str("dialog.ancientBattle.text26"));
    }
    const auto specials = CCDataTools::getAncientBattleSpecialRewardInfo();
    // The cast turns a negative index into a huge number, so this one comparison rejects negative
    // indexes as well as those past the end.
    if (size_t(notice.specialIndex) < specials.size())
        showReward({specials[size_t(notice.specialIndex)]}, G::s_crossInstanceSpecialReward);
}

void CCAncientBattleDialog::showReward(const std::vector<CCXMLData>& entries, AncientBattle::Tally& tally) {
    for (const CCXMLData& entry : entries) {
        Reward reward = Reward::of(entry);
        // In most tables, "num" is only used for things like items, as their count. In this table, it can also be an
        // amount of something like silver. It then replaces "value".
        if (const int count = entry.number("num")) reward.count = count;
        // Items, and things without a "num", count as one and aren't multiplied. For other
        // rewards, an amount of 100 becomes 200 at VIP level 7.
        const bool isOne = reward.type == Reward::Item || (Reward::isThing(reward.type) && !entry.number("num"));
        reward.count = isOne ? 1 : reward.count * AncientBattle::vipMultiplier();
        toast(game_str("dialog.ancientBattle.text12") + reward.caption());
        tally[reward.name] += int32_t(reward.count);
        createRewardSprite(reward);
    }
}

void CCAncientBattleDialog::createRewardSprite(const Reward& reward) {
    // Only these rewards show their picture: things up to the type `FamousPerson`, and the types 22 and 23, which have
    // no name in `Reward::Type`.
    const bool isPictured =
        reward.type == 22 || reward.type == 23 || (Reward::isThing(reward.type) && reward.type <= Reward::FamousPerson);
    if (reward.icon.empty() || !isPictured) return;
    addAnimation(this, RewardSheet, "QT158_00", 11, {400, 340}, 5, false, 100);
    addPicture(this, reward.icon, {.size = {70, 70}, .at = CCPoint{400, 340}, .z = 666})
        ->runAction(Do::sequence({Do::fadeIn(1), Do::fadeOut(1), Do::remove()}));
}

void CCAncientBattleDialog::SetReward() {
    m_rewardPanel->removeAllChildren();
    const size_t specials = G::s_crossInstanceSpecialReward.size();
    // Only the special rewards make the panel taller: two of them add 25 + 2 * 20 = 65, for a
    // height of 289. The panel hangs from its top edge and grows downwards. `y` counts from the
    // bottom and starts 65 higher too, which keeps the first title 79 below the top.
    const float extra = specials ? 25 + 20 * float(specials) : 0;
    m_rewardPanel->setContentSize({169, 224 + extra});
    float y = 145 + extra;
    const auto addSection = [&](const AncientBattle::Tally& tally, const char* title, const char* between) {
        if (tally.empty()) return;
        addLabel(m_rewardPanel, game_str(title), {365, y}, Cream, AlignLeft);
        y -= 25;
        for (const auto& [name, amount] : tally) {
            addLabel(m_rewardPanel, name + between + to_str(amount), {395, y}, White, AlignLeft);
            y -= 20;
        }
        y -= 8;
    };
    addSection(G::s_crossInstancePersonalReward, "dialog.ancientBattle.text27", "*");
    addSection(G::s_crossInstanceTeamReward, "dialog.ancientBattle.text28", "*");
    addSection(G::s_crossInstanceSpecialReward, "dialog.ancientBattle.text29", ": ");
}
