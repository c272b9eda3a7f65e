// The player trains his generals for the sea.

#include "config/lookups/entries.h"
#include "features/general_panels/CCGeneralShowArea.h"
#include "features/general_training/CCGeneralsPanel.h"
#include "features/general_training/TrainingPanel.h"
#include "net/messages/character.h"
#include "net/messages/general_training.h"
#include "net/messages/generals.h"
#include "state/CCDataUitls.h"
#include "state/ownGeneral.h"
#include "ui/CCDialogBase1.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/colorOfQuality.h"
#include "ui/Numbers.h"

using namespace Protocol;

// Supplies the kind of training and the positions of the controls; the training itself is handled
// by `TrainingPanel`.
class CSeaTrainInfoPanel : public TrainingPanel {
public:
    CSeaTrainInfoPanel()
        : TrainingPanel(SeaTraining, {.time = {60, 220},
                                      .timeCost = {125, 130},
                                      .intensity = {60, 175},
                                      .intensityCost = {125, 85},
                                      .timeLeft = {125, 35},
                                      .start = {280, 50},
                                      .oneKey = {280, 100},
                                      .captionGap = 65}) {}

private:
    void noFreeSlot() override { refuse("error.train.error8"); }
};

// A selection in the column leads to `showGeneral`, which fills the panels for that general.
// `trainTimer` then keeps the training states, the experience and the price up to date every
// second. Both use `updateExp`, so the displayed price follows the same formula that `OnClick`
// checks.
class CCSeaTrainDialog : public CCDialogBase1 {
public:
    CCSeaTrainDialog() {
        m_column = add(this, make<CCGeneralsPanel>(CCPoint{12, 11}), {12, 11});
        m_column->updateSeaTrainNums();
        addPanel("UI/a/a446.png", {142, 11}, "train.titlelabel", 10);
        m_training = add(this, make<CSeaTrainInfoPanel>(), {142, 11});

        CCNode* flight = addPanel("UI/a/a447.png", {479, 11}, "train.tufei.titlelabel", 12);
        // The first amounts depend only on the building level. They are replaced by the chosen
        // general's own values as soon as `updateExp` runs.
        const auto addAmount = [&](const char* key, float y, ccColor3B color, int first) {
            addSprite(flight, "UI/a/a223.png", {125, y});
            addLabel(flight, game_str(key), {60, y}, Cream, 14);
            CCLabelBMFont* amount = addNumber(flight, {160, y}, Middle, color);
            amount->setString(to_str(first));
            return amount;
        };
        m_cost = addAmount("train.tufei.zgcost", 220, Leaf,
                           CCDataUitls::StrideNeedExploit(G::buildingLevel(Building::DrillGround)));
        m_gain = addAmount("train.tufei.tufeiexp", 170, White,
                           CCDataUitls::StrideGainExperience(G::buildingLevel(Building::DrillGround)) / 10);
        addTextBtn(add(flight, make<MyMenu>()), {2, "c47", "train.tufei.labeltufei", {80, 50}});

        CCNode* info = addPanel("UI/a/a445.png", {142, 293}, "general.info", 10);
        // The row object is local, but its sprite stays alive as a child of `info`, and the
        // returned label with it.
        const auto addProperty = [&](const char* key, float y, int z) {
            CDialogProPertyWidget row;
            row.setSprite("UI/a/a334.png", 18, 140, 50);
            row.setPropertyName(game_str(key));
            row.getPropertyName()->setColor(Cream);
            add(info, row.getSprite(), {200, y}, z);
            return row.getPropertyValue();
        };
        m_name = addProperty("general.info.label1", 107, 10);
        m_level = addProperty("general.info.label10", 75, 11);
        m_exp = addProperty("dialog.hunting.text11", 43, 12);
        // This row is cut to 150 so that the rate fits beside it; the sprite added below uses a 40
        // wide piece of the same picture as a background.
        static_cast<CCSprite*>(m_level->getParent())->setTextureRect({0, 0, 150, 26});
        m_level->setPosition(150, m_level->getPosition().y);
        addSprite(info, "UI/a/a334.png", {350, 75}, TopLeft, 10)->setTextureRect({357, 0, 40, 26});
        m_rate = addLabel(info, game_str("general.info.label50"), {410, 77}, ccColor3B{255, 51, 51}, 18);
        m_rate->setAnchorPoint(TopLeft);
        info->reorderChild(m_rate, 11);
        m_frame = addSprite(info, "UI/a/a113.png", {120, 62}, Middle, 30);
        m_frame->setScale(1.1f);
        m_showArea = add(info, make<CCGeneralShowArea>(), {55, -225}, 30);
        m_showArea->setVisible(false);
        m_share =
            addTextBtn(add(info, make<MyMenuNotPass>(), {}, 31), {1, "c223", "eq9", {120, 15}, Yellow, 16}, [this] {
                // The button opens the area for the selected general and closes it when tapped
                // again.
                m_showArea->isVisible() ? m_showArea->setVisible(false) : m_showArea->showItem(m_column->getSelected());
            });
        m_share->setVisible(false);

        m_column->follow({this, &CCSeaTrainDialog::showGeneral});
        // The timer starts only after the generals have loaded. The direct call fills the display
        // at once instead of a second later.
        m_column->loadGenerals([this] {
            trainTimer(0);
            schedule(&CCSeaTrainDialog::trainTimer, 1);
        });
    }

private:
    static int32_t expOfLevel(const SGeneralInfo& general) {
        return 5 * CCDataUitls::getGeneralLvlUpExp(general.seaLevel);
    }
    // One merit point covers 12 points of missing experience, rounded down: with 5000 needed and
    // 200 gained, the price is 4800 / 12 = 400.
    static int32_t meritFor(const SGeneralInfo& general) { return (expOfLevel(general) - general.seaExp) / 12; }
    // Packs the level into the upper 32 bits and the experience into the lower ones, so that a
    // change of either gives another number. Without the general the result is 0.
    static int64_t progressOf(uint32_t id) {
        const SGeneralInfo* general = ownGeneral(id);
        return general ? int64_t(general->seaLevel) << 32 | uint32_t(general->seaExp) : 0;
    }
    // Null if the selected id is not among the player's generals; callers must check.
    SGeneralInfo* chosen() const { return ownGeneral(m_column->getSelected()); }
    CCNode* addPanel(const char* picture, CCPoint at, const char* title, float belowTop) {
        CCSprite* back = addPicture(this, picture, {.at = at, .placeholder = ""});
        back->setAnchorPoint(BottomLeft);
        addLabel(back, game_str(title), {middle(back).x, back->getContentSize().height - belowTop}, Straw, 14);
        return back;
    }
    // The open area is hidden first, because it still shows the previous general. If the general
    // or his configuration row is missing, the function returns early and the name, picture and
    // experience stay as they were.
    void showGeneral(uint32_t id) {
        m_showArea->setVisible(false);
        m_share->setVisible(chosen());
        m_training->updateInfo(id);
        const CCXMLData row = CCDataTools::getGeneralInfo(int(id));
        if (!row || !chosen()) return;
        m_frame->removeAllChildren();
        addPicture(m_frame, "Image/" + row.text("icon"), {.scale = 0.9f});
        m_name->setString(row.text("name") + to_str(chosen()->level) + game_str("eq.lvl"));
        m_name->setColor(colorOfQuality(row));
        updateExp(*chosen());
    }
    void updateExp(const SGeneralInfo& general) {
        // Counts in tenths of a percent to avoid fractions. Up to level 100 each level adds 1%, so
        // 45 gives "45.0%"; above that each adds 0.2%, so 103 gives 1006 and "100.6%".
        const int level = general.seaLevel, tenths = level <= 100 ? 10 * level : 1000 + 2 * (level - 100);
        m_level->setString(to_str(level) + game_str("eq.lvl"));
        m_rate->setString(game_str("general.info.label50") + to_str(tenths / 10) + "." + to_str(tenths % 10) + "%");
        m_exp->setString(outOf(general.seaExp, expOfLevel(general)));
        m_cost->setString(to_str(meritFor(general)));
        // The gain is exactly the experience missing for the next level.
        m_gain->setString(to_str(expOfLevel(general) - general.seaExp));
    }
    void trainTimer(float) {
        // The count is rebuilt from zero on each run, so generals whose training has ended drop
        // out. It must be complete before the column refreshes its numbers.
        G::charInfo.seaTrainCount = 0;
        for (SGeneralInfo* general : G::generalList) {
            const bool isTraining = trainingOf(*general, SeaTraining).timeLeft.left() > 0;
            G::charInfo.seaTrainCount += isTraining;
            m_column->setGeneralStatus(general->generalId, isTraining);
        }
        m_column->updateSeaTrainNums();
        m_training->updateTrainTime();
        if (chosen()) updateExp(*chosen());
    }
    // The player pays merit to raise the general's sea level by one at once.
    void OnClick(int) override {
        SGeneralInfo* general = chosen();
        if (!general) return;
        // Only a general who is in sea training at this moment can be raised.
        if (!trainingOf(*general, SeaTraining).timeLeft.left()) return refuse("error.train.error4");
        // The sea level cannot be bought beyond the player's main level.
        if (general->seaLevel >= G::mainLevel()) return refuse("error.seatrain.error1");
        if (int64_t(G::charInfo.merit) < meritFor(*general)) return refuse("error.train.error5");
        // Show the new price as soon as the new level arrives. Otherwise the player could tap again while he still sees
        // the old one.
        request(Packet_C2S_SuddenFlight{general->generalId, SeaTraining, 0}, {S_2_C_SUDDLEN_RES},
                [this, id = general->generalId, before = progressOf(general->generalId)] {
                    // The answer does not have to contain the new level, so this waits until the
                    // general's data differs from the values captured when the request was made.
                    whenChanged([id] { return progressOf(id); }, before, [this] { trainTimer(0); });
                });
    }

    CCGeneralsPanel* m_column;
    TrainingPanel* m_training;
    CCGeneralShowArea* m_showArea;
    CCNode *m_frame, *m_share;
    CCLabel *m_name, *m_level, *m_exp, *m_rate;
    CCLabelBMFont *m_cost, *m_gain;
};

static const DialogTab<CCSeaTrainDialog> NAMELESS{Tab::SeaTraining};
