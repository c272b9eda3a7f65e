/*
 * Turns the six rates of a soldier type into grades and writes their names and colours into labels
 * that the owner has put in place through operator[]. All six labels must be set before show() is
 * called.
 */
#include "features/general_training/SoldierGrades.h"

#include "config/CCDataTools.h"
#include "config/lookups/types.h"

void SoldierGrades::show(const CCXMLData& soldier) {
    static constexpr const char* rates[Count] = {"leaderAtkRate",   "leaderDefRate",    "strengthAtkRate",
                                                 "strengthDefRate", "intellectAtkRate", "intellectDefRate"};
    // Even places are attack, odd ones defence. Place 3 is strengthDefRate, so its grade comes
    // from getRecoveryQuotiety().
    for (int i = 0; i < Count; ++i) {
        const float rate = float(soldier.decimal(rates[i]));
        const CCXMLData grade = !soldier     ? CCXMLData()
                                : i % 2 == 0 ? CCDataTools::getAttackQuotiety(rate)
                                             : CCDataTools::getRecoveryQuotiety(rate);
        m_labels[size_t(i)]->setColor(CCDataTools::getColorCCC3(grade.text("color")));
        m_labels[size_t(i)]->setString(grade.text("name"));
    }
}

// Returns the path of the soldiers' picture. For the file "ZC1100" in the table, the picture is bz1100.png.
std::string SoldierGrades::pictureOf(const CCXMLData& soldier) {
    // substr() throws if it starts behind the end, hence the limit: an empty name gives "bz.png".
    const std::string file = soldier.text("file");
    return "Image/Soldier/bz" + file.substr(std::min<size_t>(2, file.size())) + ".png";
}
