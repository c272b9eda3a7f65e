/*
 * Checks which general's details appear when a finger touches a troop on the battlefield. The
 * fixture places three troops, two of them with overlapping touch areas, and the tests send
 * touches and compare the texts on the screen.
 */
#include "net/BattleRecords.h"
#include "scenes/battle/CCPersonerBattleLayer.h"
#include "support/PlayerTest.h"
#include "ui/Widgets.h"

namespace {

struct BattleGenerals : PlayerTest {
    // The second value packs two numbers: for the bandit, 4 in the lower 16 bits and 2 in the
    // upper ones.
    const GeneralInfo hero{5, 1, 42, "Zhao the Bold", 4, 3, 1000, 1000}, bandit{2, 4 + (2 << 16), 7, "", 1, 1, 0, 0},
        nobody{1, 999, 1, "", 1, 1, 10, 10};
    CCPersonerBattleLayer* layer = make<CCPersonerBattleLayer>(std::make_shared<PersonalBattleData>(), stage.scene());

    BattleGenerals() : PlayerTest("newcomer", {800, 480}) {  // the touched areas are in pixels
        add(stage.scene(), layer);
        stand(true, 5, hero, 1000, 150, 100);
        stand(false, 2, bandit, 5, -3, 150);
        stand(false, 3, nobody, 5, 0, 500);
        layer->setTouchEnabled(true);
    }
    void stand(bool isAttacker, int pos, const GeneralInfo& general, int soldiers, int morale, float x) {
        BattleTroop& troop = layer->troop(isAttacker, pos);
        troop.general = &general;
        troop.soldiers = soldiers;
        troop.morale = morale;
        troop.touchArea = {{x, 200}, {80, 80}};
    }
};

TEST_F(BattleGenerals, TouchingATroopShowsItsGeneralUntilAFingerLifts) {
    // The hero's area covers x from 100 to 180 and the bandit's from 150 to 230, so 160 hits both.
    stage.touchDown({160, 240});  // two troops share this point; the attacker's general is shown
    expect({"Zhao the Bold", "LV42", "Spear Storm LV3", "1000/1000", "150/100"});
    layer->troop(true, 5).soldiers = 640;
    layer->infoPanel->update(0);
    expect({"640/1000"});
    // This second finger lands on the bandit alone, yet the first general stays. Lifting it closes
    // the panel although the first finger is still down.
    stage.touchDown({220, 240}, 1);
    expect({"Zhao the Bold"});
    stage.touchUp({220, 240}, 1);
    EXPECT_FALSE(stage.shows("Zhao the Bold"));
    stage.touchUp({160, 240});

    stage.touchDown({220, 240});
    expect({"Han Duo", "5/0", "-3/100"});
    stage.touchUp({220, 240});
}

TEST_F(BattleGenerals, TouchingABeatenTroopDoesNotShowItsGeneral) {
    layer->troop(true, 5).soldiers = 0;
    stage.touchDown({110, 240});
    EXPECT_FALSE(layer->infoPanel);
    stage.touchUp({110, 240});
}

}  // namespace
