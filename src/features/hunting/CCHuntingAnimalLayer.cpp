/*
 * Brings the waiting animals of G::animalIds onto the field one at a time and turns touches into
 * shots. The first animal comes after half a second, then one every 1.5 seconds. Each shot costs
 * the dialog a point, whether it hits or not.
 */
#include "features/hunting/CCHuntingAnimalLayer.h"

#include "config/lookups/entries.h"
#include "engine/CCAction.h"
#include "features/hunting/CCAnimalSprite.h"
#include "features/hunting/CCHuntingDialog.h"
#include "state/hunting.h"
#include "ui/CDialogButtonWidget.h"

CCHuntingAnimalLayer::CCHuntingAnimalLayer(CCHuntingDialog* dialog)
    : m_dialog(dialog), m_sight(addSpriteFrame(this, "DL_sj_1.png", {400, 240}, TopMiddle, 1000)) {
    m_sight->setScale(0.9f);
    scheduleOnce(&CCHuntingAnimalLayer::beginHunting, 0.5f);
}
void CCHuntingAnimalLayer::beginHunting(float) {
    addAnimal();
    schedule(&CCHuntingAnimalLayer::addAnimal, 1.5f);
}
void CCHuntingAnimalLayer::addAnimal(float) {
    auto& waiting = G::animalIds;
    // The timer goes on while the list is empty, so ids that arrive later still get their turn.
    if (waiting.empty()) return;
    const uint32_t id = waiting.front();
    waiting.erase(waiting.begin());
    // The id has already left the list, so an id that the table doesn't know is skipped and can't
    // block the others.
    if (CCDataTools::getHuntingAnimal(int(id))) addChild(make<CCAnimalSprite>(id, m_dialog));
}

void CCHuntingAnimalLayer::shoot(CCPoint at) {
    if (!m_sight->isVisible()) return;
    constexpr float seconds = 0.15f;
    const CCPoint sight = at + CCPoint{0, 30};
    CCSprite* shot = CDialogButtonWidget::playAnimal(this, sight, 5, "DL_sj_2_", seconds);
    shot->setAnchorPoint(TopMiddle);
    shot->setScale(0.9f);
    m_sight->setPosition(sight);
    m_sight->setVisible(false);
    m_sight->runAction(Do::sequence({Do::wait(seconds), Do::show()}));
    m_dialog->reduceJS(1);

    const auto& nodes = getChildren();
    // Goes through the children from the top one down, so that of several overlapping animals only
    // the one in front is hit.
    for (auto node = nodes.rbegin(); node != nodes.rend(); ++node)
        if (auto* animal = dynamic_cast<CCAnimalSprite*>(*node); animal && animal->boundingBox().contains(at))
            return animal->hit();
}
