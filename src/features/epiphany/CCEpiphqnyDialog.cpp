// The simple form of `EpiphanyDialog`, without automatic feeding.
#include "config/lookups/entries.h"
#include "features/epiphany/EpiphanyDialog.h"
#include "state/ownGeneral.h"

// Passes quality 1 to the base class and offers only the first three kinds of food.
class CCEpiphqnyDialog : public EpiphanyDialog {
public:
    CCEpiphqnyDialog(uint32_t generalId, bool isOwned, CCGeneralsPanel* column)
        : EpiphanyDialog(generalId, isOwned, column, 1) {
        // Must stay static: the build callback uses the table without capturing it, and the table
        // has to exist whenever that callback runs.
        static constexpr Table table{365,
                                     325,
                                     40,
                                     398,
                                     {460, 515, 690, 745},
                                     {458, 513, 691, 746},
                                     {485, 717},
                                     {CCRect{{365, 150}, {170, 35}}, CCRect{{595, 150}, {170, 35}}}};
        // Set before `buildWith`, so that it already holds when the build callback runs.
        m_isFirstStage = true;
        buildWith(
            {"UI/a/a401.png"}, [this] { build("UI/a/a401.png", table); }, [this] { giveUp(100); });
    }

private:
    void addSkill(const CCXMLData& general, bool isNext) override {
        addLabel(this, CCDataTools::getSkillInfo(general.number("skillId")).text("name"), {isNext ? 717.f : 485.f, 165},
                 Straw, 18);
    }
    void placeTip(CCLabel* tip, CCSprite* back) override {
        const float width = tip->getContentSize().width;
        // Centres the tip at 550 unless its right edge would pass 800. Then that edge is put at
        // 790: a width of 600 would reach 850, so the centre moves to 490. A width of 500 reaches
        // exactly 800 and stays.
        const CCPoint at{550 + width / 2 > 800 ? 790 - width / 2 : 550, 100};
        tip->setPosition(at);
        back->setAnchorPoint(Middle);
        back->setPosition(at);
        // Stretches the background to the width of the text, so the tip needs its final text
        // before this runs.
        back->setScaleX(width / back->getContentSize().width);
    }
    void addFoods() override {
        static constexpr const char* fills[] = {"b17.png", "b18.png", "b19.png"};
        static constexpr float stockX[] = {87, 205, 343};
        for (size_t kind = 0; kind < 3; ++kind) {
            // The bars lie 40 apart, at heights 290, 250 and 210. `kind` is also the index into
            // `fills` and `stockX`, so a further food needs an entry in both.
            addFood(kind, "b16.png", fills[kind], {185, 290 - 40 * float(kind)}, 75 + 95 * float(kind));
            addStock(kind, {stockX[kind], 39});
        }
        addActions("dialog.epiphqny.text8", {170, 75}, 170);
    }
};
static const Opens<CCEpiphqnyDialog> NAMELESS{
    [] { addToScene(make<CCEpiphqnyDialog>(11, ownGeneral(11), nullptr), 100); }};
