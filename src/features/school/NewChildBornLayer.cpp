/*
 * Puts up a picture and, through an action, a separate card in the scene. Closing the card
 * refreshes the list of children if a birth is still marked as new, then closes the related
 * dialogs and opens the school.
 */
#include "features/school/NewChildBornLayer.h"

#include "features/harem/BeautyPages.h"
#include "features/harem/CellaDialog.h"
#include "features/school/SchoolDialog.h"
#include "state/family.h"
#include "ui/Overlay.h"

class showChildLayer : public Dialog {
public:
    static constexpr int Tag = 911;

    showChildLayer() {
        const Harem::SpeechPanel speech(*this, game_str("wifeandson.congratuation"));
        addPicture(speech.frame, "Image/General/SJ012.jpg", {.scale = 0.8f});
        Harem::addCloseButton(*this, this, speech.panel, {0, 10}, [this] { closeCallback(); });
    }

private:
    void closeCallback() {
        // Only the value 1 makes the school wait for a fresh list of children.
        if (G::isHasNewChild != 1) return goToSchool();
        request(Protocol::Packet_C2S_GeneralSchoolChildrenInfo(), {S_2_C_GENERAL_SCHOOL_CHILDREN_INFO}, goToSchool);
    }
    static void goToSchool() {
        // Closes this card too, which is why the function is static and uses no members.
        for (const int tag : {Tag, IntimateDialog::Tag, CellaDialog::Tag, SchoolDialog::Tag}) closeOverlay(tag);
        G::isHasNewChild = 0;
        SchoolDialog::open();
    }
};

// The card opens as soon as this layer is part of the scene.
NewChildBornLayer::NewChildBornLayer() {
    addPicture(this, "UI/a/SJ012.png", {.at = CCPoint{520, 240}, .z = 3})->setScale(0.84f, 0.82f);
    runAction(Do::call([] {
        // Removes an earlier card, so that two never share the tag.
        closeOverlay(showChildLayer::Tag);
        addToScene(make<showChildLayer>(), 56)->setTag(showChildLayer::Tag);
    }));
}
