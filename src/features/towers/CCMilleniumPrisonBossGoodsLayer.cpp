#include "features/towers/CCMilleniumPrisonBossGoodsLayer.h"

#include "config/lookups/campaigns.h"
#include "engine/CCScrollView.h"
#include "features/towers/CCMilleniumPrisonLayer.h"
#include "state/presentation.h"
#include "state/rewards.h"

namespace {
class CCMilleniumPrisonGoodsScrollLayer : public CCScrollView, Widgets {
public:
    CCMilleniumPrisonGoodsScrollLayer() {
        const float sx = G::scaleX, sy = G::scaleY;
        const std::vector<CCXMLData> goods = CCDataTools::getKnightTowerBossGoods(CCMilleniumPrisonLayer::preBossIdent);
        const float height = 80 * float((goods.size() + 1) / 2);
        setDirection(Vertical);
        setAnchorPoint(BottomLeft);
        setPosition({120 * sx, 65 * sy});
        setViewSize({530 * sx, 315 * sy});
        setDivisors(sx, sy);
        setContentSize({530 * sx, height * sy});
        setContentOffset(minOffset());
        for (size_t i = 0; i < goods.size(); ++i)
            addCell(goods[i],
                    {(i % 2 ? 293.f : 40.f) - (sx - 1) * 125, height - 79 * float(i / 2) - 78 - (sy - 1) * 70});
    }

private:
    void addCell(const CCXMLData& row, CCPoint at) {
        static constexpr int small[] = {Reward::Souls, Reward::PurpleJade, Reward::OrangeJade,
                                        Reward::Bun,   Reward::Meat,       Reward::Wine};
        const int type = row.number("costType"), value = row.number("value");
        const Reward reward = CCDataTools::getRewardIconPathAndNameAndCount(
            type, type == Reward::Merit ? CCDataTools::getBuildRewardValue(type, value) : value);
        CCNode* cell = addSprite(this, "UI/a/a341.png", at, BottomLeft);
        addPicture(cell, reward.icon,
                   {.scale = std::ranges::count(small, type) ? 0.84f : 0.7f, .at = CCPoint{40, middle(cell).y}});
        addLabel(cell, reward.count == 1 ? reward.name : reward.caption(), {90, 25}, Straw, 19)
            ->setAnchorPoint(BottomLeft);
    }
};
}  // namespace

CCMilleniumPrisonBossGoodsLayer::CCMilleniumPrisonBossGoodsLayer() {
    buildWith({"UI/a/a158.png"}, {this, &CCMilleniumPrisonBossGoodsLayer::build});
}
void CCMilleniumPrisonBossGoodsLayer::build() {
    CCNode* back = addSprite(this, "UI/a/a158.png", {400, 240});
    const std::string boss = CCDataTools::getKingTowerBossXML(CCMilleniumPrisonLayer::preBossIdent).text("name");
    addLabel(back, boss + game_str("milleniumprison.bossreward"), {middle(back).x, back->getContentSize().height - 20},
             Straw, 20);
    addTextBtn(add(this, make<MyMenu>()), {0, "c52", "", CCPoint{392, 232} + middle(back)});
    addChild(make<CCMilleniumPrisonGoodsScrollLayer>());
}
