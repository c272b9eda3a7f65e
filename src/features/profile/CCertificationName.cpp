/*
 * Sends the name and the number that the player types, then waits for a verdict in
 * `G::s_certificationNameState`. `OnClick` checks the input, raises `m_isAsking` and starts the
 * query. `poll` runs on every frame, reads the shared state and reports acceptance, refusal or a
 * missing answer. The state lives outside the dialog, so a value set before it opened counts from
 * the first poll.
 */
#include "features/profile/CCertificationName.h"

#include "state/web.h"
#include "ui/TextFieldTTFDefaultTest.h"
#include "web/CCGameHttp.h"

namespace CertificationState {
// `Certified` is 0 and `Wanted` is 1. `poll` treats a value other than `Certified` and `Refused`
// as no verdict yet.
enum { Certified, Wanted, Refused = 500 };
}

// Scripts can open this dialog by its name. Pretend that the login has asked for the player's real name. Otherwise the
// dialog would report at once that the name has been accepted.
static const Opens<CCertificationName> NAMELESS{[] {
    G::s_certificationNameState = CertificationState::Wanted;
    CCertificationName::addDialogToScene();
}};

void CCertificationName::OnInit() {
    buildWith({"UI/a/a{320-323}.png", "UI/a/a416_2.png"}, {this, &CCertificationName::enterCertification},
              [this] { Close(); });
}

void CCertificationName::enterCertification() {
    constexpr ccColor3B bright{255, 255, 128}, plain{220, 204, 163}, hint{130, 162, 149};
    static constexpr Caption paragraphs[] = {{"certification.name.text02", {120, 393}, bright},
                                             {"certification.name.text03", {120, 369}, plain},
                                             {"certification.name.text04", {120, 295}, bright},
                                             {"certification.name.text05", {120, 268}, plain},
                                             {"certification.name.text06", {120, 188}, plain}};
    static constexpr Caption captions[] = {{"certification.name.text08", {100, 80}, bright},
                                           {"certification.name.text09", {360, 80}, bright},
                                           {"certification.name.text11", {180, 50}, hint},
                                           {"certification.name.text12", {510, 50}, hint}};
    CCSprite* panel = addSprite(this, "UI/a/a416_2.png", {400, 240});
    const auto [width, height] = panel->getContentSize();
    addLabel(panel, game_str("certification.name.text01"), {width / 2, height - 57}, bright, 30);
    for (const float y : {385.f, 361.f, 260.f, 180.f}) addSpriteFrame(panel, "d610.png", {90, y});
    for (const Caption& one : paragraphs)
        addMultiLineLabel(panel, game_str(one.key), {550, 0}, one.at, one.color, AlignLeft, 14, TopLeft);
    addSprite(panel, "UI/a/a322.png", {400, 130});
    addCaptions(panel, captions);
    // `x` is the middle of the box and `touchX` the left edge of its touch area, which is 250
    // wide. The name takes touches from 110 to 360 and the number from 410 to 660, so the areas
    // don't overlap.
    const auto addInput = [&](const char* box, float x, float touchX, bool digitsOnly) {
        addSprite(panel, box, {x, 80});
        auto* field = addTextField(panel, {.at = {x, 80},
                                           .touchArea = {touchX, 60, 250, 70},
                                           .placeholder = game_str("area.input.prompt"),
                                           .size = 24,
                                           .digitsOnly = digitsOnly});
        field->getField()->setColor(Cream);
        return field;
    };
    m_name = addInput("UI/a/a320.png", 180, 110, false);
    m_number = addInput("UI/a/a321.png", 510, 410, true);
    auto* menu = add(this, make<MyMenu>());
    addTextBtn(menu, {Leave, "c52", "", {width - 50, height - 50}});
    m_submit = addTextBtn(menu, {Submit, "c47", "certification.name.text10", {width - 70, 80}, bright, 16});
    // Start this last: `poll` uses both fields and the button, which are null until this method
    // has set them.
    schedule(&CCertificationName::poll);
}

void CCertificationName::OnClick(int tag) {
    if (tag == Leave) return Close();
    // Allows one query at a time. Leaving is handled above, so it works during a query too.
    if (m_isAsking) return;
    const std::string &name = m_name->getText(), &number = m_number->getText();
    // Doesn't return yet, so that a player who left the name empty also hears about a wrong
    // number. With no name and 10 digits he sees both messages; with no name and 18 digits, just
    // this one.
    if (name.empty()) toast(game_str("certification.name.text13"));
    if (number.size() != 18 && number.size() != 15) return toast(game_str("certification.name.text14"));
    if (name.empty()) return;
    m_isAsking = true;
    CCGameHttp::sharedGameHttp()->certificationNameCardId(name, number);
}

void CCertificationName::poll(float) {
    using namespace CertificationState;
    // A reference, because a refusal must be written back to the shared state.
    int32_t& state = G::s_certificationNameState;
    // Clears the personal data from the fields, and stops the timer so that the message isn't
    // repeated on the next frame.
    if (state == Certified) {
        toast(game_str("certification.name.text15"));
        m_submit->setEnabled(false);
        m_name->setText("");
        m_number->setText("");
        unschedule(&CCertificationName::poll);
    } else if (state == Refused) {
        // Without this reset, the refusal would be reported again on every frame. The player can
        // now correct his input and submit it again.
        state = Wanted;
        m_isAsking = false;
        toast(game_str("certification.name.text16"));
    } else if (m_isAsking && !CCGameHttp::isBusy()) {
        m_isAsking = false;
        toast("Server not responding", Red);
    }
}
