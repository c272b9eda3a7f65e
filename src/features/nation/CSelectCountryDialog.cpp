/*
 * Offers four choices on a map, three countries and one that leaves it open, and ends by moving
 * the player's city. A tap runs choose, which keeps the choice in m_country. Confirming sends it;
 * chosen then reads the answer from G::selectCountryRes and goes on to Nation::moveCity. The
 * progress cover opened on confirming stays up across both requests, so chosen closes it on a
 * refusal and moveCity closes it on its own answer.
 */
#include "features/nation/CSelectCountryDialog.h"

#include "config/numberedKey.h"
#include "features/nation/Nation.h"
#include "state/nation.h"
#include "state/Reward.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CCProgress.h"

using namespace Protocol;

static const Opens<CSelectCountryDialog> NAMELESS;

// The index is the country number that goes to the server, so reordering the entries would change
// what a tap means.
static constexpr struct {
    const char *name, *picture;
    CCPoint pictureAt;
    Frames button;
    CCPoint at;
} countryChoices[] = {{"world.selectCountry.x", "d349.png", {468, 220}, "c38", {548, 265}},
                      {"world.selectCountry.su", "d346.png", {325, 280}, "c35", {405, 340}},
                      {"world.selectCountry.wu", "d348.png", {605, 280}, "c37", {685, 340}},
                      {"world.selectCountry.wei", "d347.png", {468, 350}, "c36", {548, 405}}};

CSelectCountryDialog::CSelectCountryDialog() : Dialog(0, 10) {
    constexpr ccColor3B Apricot{255, 168, 89}, Stone{202, 195, 169};
    const CCPoint half = middle(addSprite(this, "UI/a/a94.png", {400, 240}, Middle, 1));
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 30);
    addTextBtn(menu, {0, "c52", "", half + CCPoint{385, 225}}, {this, &Dialog::menuCloseCallback});
    m_choices = add(this, make<MyRadioMenu>(), {}, 30);
    int z = 2;
    // z rises from 2 to 5 in this order, so a later picture covers an earlier one where they
    // overlap, and 6 is left for the confirm button.
    for (const int country : {1, 3, 2, 0}) {
        const auto& choice = countryChoices[country];
        addSpriteFrame(this, choice.picture, choice.pictureAt, TopLeft, z);
        m_buttons[size_t(country)] = Nation::addCornerButton(
            m_choices, choice.button, "", choice.at, [this, country] { choose(country); }, z++);
    }
    Nation::addCornerButton(
        menu, {"c72", 3}, "comfirm", {120, 160},
        [this] {
            // Block the screen while the server stores the country and moves the city.
            CCProgress::openProgress();
            // If an earlier tap has chosen the country, but the move has failed, only move the city.
            if (G::charInfo.country != 0) return Nation::moveCity(this);
            // Captures the choice as it was when sent, because m_country could change before the
            // answer arrives.
            request(
                Packet_C2S_SelectCountry{uint8_t(m_country)}, {S_2_C_SELECT_RES},
                [this, asked = m_country] { chosen(asked); }, Quietly);
        },
        z);
    addLabel(this, game_str("world.selectCountry.msg1"), {548, 120}, Apricot);
    addLabel(this, game_str("world.selectCountry.msg2"), {550, 100}, Apricot);
    addLabel(this, game_str("world.selectCountry.choose"), {190, 290}, {254, 255, 0}, 20);
    addLabel(this, game_str("world.selectCountry.notice1"), {190, 203}, Stone);
    addLabel(this, game_str("world.selectCountry.notice2"), {190, 183}, Stone);
    m_name = addLabel(this, "", {185, 245}, {70, 199, 72}, 35);
    // Comes last because choose uses the buttons and m_name.
    choose(0);
}
void CSelectCountryDialog::choose(int country) {
    m_country = country;
    for (CCMenuItem* button : m_buttons) button->unselected();
    m_buttons[size_t(country)]->selected();
    m_choices->setOnSelectItem(m_buttons[size_t(country)]);
    m_name->setString(game_str(countryChoices[country].name));
}
void CSelectCountryDialog::chosen(int asked) {
    const auto [result, country] = G::selectCountryRes;
    if (result != 0) return CCProgress::closeProgress();
    if (country >= 1 && country <= 3)
        toast(game_str(numberedKey("world.selectCountry.notice%d", country + 2)), Leaf, {400, 320});
    // Depends on what was asked, not on the country received, so a player who named a country sees
    // no reward notice.
    if (asked == 0) CCNoticeLayer::sharedNoticeLayer()->showReward(Reward::Gold, 280, {400, 320});
    Nation::moveCity(this);
}
