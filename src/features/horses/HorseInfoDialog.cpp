/*
 * Adds up what the player's horses give and shows it in three columns, with a line of counts
 * below. OnInit draws the frame and sends a request, and initUI fills in the figures when the
 * reply comes. The sums are read from shared state in G, sorted into rows of name and value, and
 * drawn by addColumn.
 */
#include "features/horses/HorseInfoDialog.h"

#include "config/lookups/horses.h"
#include "features/horses/Horses.h"
#include "state/horses.h"

static const Opens<HorseInfoDialog> NAMELESS{[] { HorseInfoDialog::addDialogToScene(); }};

static constexpr ccColor3B SumNameColor{255, 235, 193};

void HorseInfoDialog::OnInit() {
    m_panel = addSprite(this, "UI/a/a782.png", {400, 240});
    const auto [width, height] = m_panel->getContentSize();
    addSprite(m_panel, "UI/a/a546_2.png", {width / 2, height - 45});
    addSpriteFrame(m_panel, "d999.png", {width / 2, height - 45});
    addTextBtn(add(this, make<MyMenu>()), {Horses::CloseTag, "c272", "", {width + 30, height + 20}});
    addLabel(m_panel, game_str("horse.info.text60"), {width / 2, 26}, {228, 227, 4});
    // The request names the bloodline of the horse selected in the stable. Until the reply
    // arrives, only the frame, the title and the close button are on show.
    request(Protocol::Packet_C2S_HorseSingleInfo{uint32_t(CCDataTools::getHorseBloodByIdent(G::s_horseId))},
            {S_2_C_HORSE_SINGLE_INFO}, &HorseInfoDialog::initUI, Quietly);
}

void HorseInfoDialog::initUI() {
    // Comes before the loops because they read the shared sums.
    CCDataTools::setHorseEffectValue();
    Rows attributes, amounts, percentages;
    for (size_t row = 0; row < std::size(G::s_horseSumAttrs); ++row)
        attributes.emplace_back(Horses::attributeName(row), "+" + to_str(G::s_horseSumAttrs[row]));
    for (size_t row = 0; row < Horses::EffectTypes.size(); ++row) {
        // Effects without a sum are left out, so a column may be shorter than the list of types.
        // Going through EffectTypes and not the map keeps the rows in a fixed order.
        const auto sum = G::s_horseSumEffect.find(Horses::EffectTypes[row]);
        if (sum == G::s_horseSumEffect.end()) continue;
        Rows& rows = Horses::isPercentage(row) ? percentages : amounts;
        rows.emplace_back(Horses::effectName(row), Horses::effectText(row, sum->second));
    }
    addColumn(140, "horse.info.text14", attributes, "UI/a/a784_1.png", 20, 110);
    addColumn(330, "horse.info.text15", amounts, "UI/a/a784_1.png", 20, 110);
    addColumn(520, "horse.info.text16", percentages, "UI/a/a784_2.png", 55, 130);

    const auto addCount = [this](float x, const char* key, int64_t count) {
        CCSprite* cell = addSprite(m_panel, "UI/a/a784_3.png", {x, 50});
        addLabel(cell, game_str(key), {40, middle(cell).y}, SumNameColor);
        addLabel(cell, to_str(count), {110, middle(cell).y}, {8, 244, 108});
    };
    // Converted to a signed number for the subtraction below. With 3 horses owned and 20
    // bloodlines configured, the second count is 17.
    const int owned = int(G::s_horseInfo.horses.size());
    addCount(140, "horse.info.text19", owned);
    addCount(325, "horse.info.text20", CCDataTools::getHorseCountBloodCfg() - owned);
    // One training place comes without buying, so 2 bought places are shown as 3.
    addCount(510, "horse.info.text21", G::s_horseInfo.buyTrainNum + 1);
}

// Each row's labels are children of its strip, so nameX and valueX count from the strip's left
// edge. They differ between the columns because the strips do.
void HorseInfoDialog::addColumn(float x, const char* titleKey, const Rows& rows, const char* strip, float nameX,
                                float valueX) {
    CCSprite* column = addSprite(m_panel, "UI/a/a783.png", {x, 190});
    addLabel(column, game_str(titleKey), {middle(column).x, 200}, {249, 253, 179});
    // Rows go down by 30, at 169, 139, 109 and so on. Nothing limits their number here, so the
    // caller's lists have to fit the column.
    float y = 169;
    for (const auto& [name, value] : rows) {
        CCSprite* row = addSprite(column, strip, {middle(column).x, y});
        addLabel(row, name, {nameX, middle(row).y}, SumNameColor);
        addLabel(row, value, {valueX, middle(row).y}, {255, 189, 75});
        y -= 30;
    }
}
