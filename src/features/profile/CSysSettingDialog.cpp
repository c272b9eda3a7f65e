/*
 * Shows the sliders and check boxes for the game's settings and puts changes into effect at three
 * different moments. A volume changes while its knob moves, the switches for reports and push
 * messages act on the click, and the one for mobile downloads waits until the dialog leaves the
 * scene. `onExit` also hands the volumes to the platform, so this happens whichever way the dialog
 * is closed.
 */
#include "features/profile/CSysSettingDialog.h"

#include "app/CCGameSysTools.h"
#include "engine/Sound.h"
#include "features/city/CCDefaltSettingsDialog.h"
#include "state/battles.h"
#include "state/web.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/CheckBox.h"
#include "ui/Slider.h"

static const Opens<CSysSettingDialog> NAMELESS;

CSysSettingDialog::CSysSettingDialog() : SystemPage(make<MyMenu>(), 20), m_mayDownload(G::isAllowedDownload) {
    constexpr ccColor3B note{204, 204, 153};
    static constexpr Caption captions[] = {{"sysset.voice", {130, 350}, Straw, AlignLeft, 20},
                                           {"sysset.voice.effect", {130, 270}, Straw, AlignLeft, 20},
                                           {"sysset.battle.report", {130, 190}, Straw, AlignLeft, 20},
                                           {"sysset.3G", {130, 135}, Straw, AlignLeft, 20},
                                           {"sysset.notice.text5", {130, 30}, Straw, AlignLeft, 20},
                                           {"sysset.notice.battle", {300, 190}, note, AlignLeft},
                                           {"sysset.notice.3G", {300, 135}, note, AlignLeft},
                                           {"sysset.notice.text4", {310, 80}, note, AlignLeft},
                                           {"sysset.notice.text6", {300, 30}, note, AlignLeft}};
    addSpriteFrame(this, "d670.png", {400, 424}, Middle, 1);
    addCaptions(this, captions);
    addVolume(375, 354, 380, G::backSoundVoice, Sound::setMusicVolume);
    addVolume(293, 274, 300, G::effecSoundVoice, Sound::setEffectVolume);
    // This box is inverted: a tick means that `G::isSeeReport` is false.
    tick(addCheckBox(*this, m_menu, {Reports, "c206", "", {280, 190}}), !G::isSeeReport);
    tick(addCheckBox(*this, m_menu, {Downloads, "c206", "", {280, 135}}), m_mayDownload);
    // The stored value is inverted as well: 0 means that push messages are on.
    tick(addCheckBox(*this, m_menu, {Push, "c206", "", {280, 30}}), CCGameSysTools::jniGetValue("MsgPushSetting") == 0);
    addLabelBtn(m_menu, Defaults, game_str("sysset.notice.text1"), {130, 80}, Straw, 20)->setAnchorPoint(LeftMiddle);
}

// `volume` is captured by reference and used long after this method returns. Pass a variable that
// outlives the slider, such as the globals in `G`, and never a local.
void CSysSettingDialog::addVolume(float barY, float fillY, float knobY, float& volume, void (*apply)(float)) {
    addSpriteFrame(this, "b03.png", {250, barY}, TopLeft, 8);
    CCSprite* fill = addSpriteFrame(this, "b13.png", {288, fillY}, TopLeft, 9);
    CCNode* knob =
        add(m_menu, CDialogButtonWidget::getButtonItem({"c221_1.png", "c221_2.png", "c221_2.png"}, "", 0, 0, 22),
            {279, knobY});
    addSlider(this, {.knob = knob, .fill = fill, .from = 279, .to = 576, .cutOff = 343}, [&volume, apply](float share) {
        apply(volume = share);
    })->setShare(volume);
}

void CSysSettingDialog::OnClick(int tag) {
    // This is a button and not a box, so it must leave before the code below toggles a tick.
    if (tag == Defaults) {
        addToScene(make<CCDefaltSettingsDialog>());
        return removeFromParent();
    }
    const CCNode* box = m_menu->getChildByTag(tag);
    // The new state, the opposite of what the box shows now.
    const bool isOn = !isTicked(box);
    tick(box, isOn);
    if (tag == Reports) G::isSeeReport = !isOn;
    if (tag == Downloads) m_mayDownload = isOn;
    if (tag == Push) {
        // Stores 0 for on, to match the test in the constructor. The call that follows carries no
        // value, so store the setting first.
        CCGameSysTools::jniSetValue("MsgPushSetting", !isOn);
        CCGameSysTools::callFunctionReturnVoid("Kep_Vorn", "setMsgPush");
    }
}

// Goes back to the system menu instead of just closing. The removal comes last, since it can
// destroy this dialog.
void CSysSettingDialog::menuCloseCallback(CCObject*) {
    addToScene(make<CCSysDialog>());
    removeFromParent();
}

void CSysSettingDialog::onExit() {
    SystemPage::onExit();
    // Compares the new choice with the old one, so it must come before the assignment. The flag is
    // raised just when downloads change from forbidden to allowed.
    if (m_mayDownload && !G::isAllowedDownload) G::isShowDownloadComfirm = true;
    G::isAllowedDownload = m_mayDownload;
    for (const auto& [setter, volume] :
         {std::pair{"setEffectSound", G::effecSoundVoice}, {"setBackSound", G::backSoundVoice}}) {
        char text[48];
        // Sends two decimals, so 0.756 becomes "0.76". Even the largest float needs fewer than 48
        // characters in this format.
        snprintf(text, sizeof text, "%1.2f", double(volume));
        CCGameSysTools::setInfo(setter, text);
    }
}
