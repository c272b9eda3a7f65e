/*
 * Lays out the name field and three buttons, and leaves their work to the derived class.
 */
#include "ui/RenameDialog.h"

#include "ui/TextFieldTTFDefaultTest.h"

RenameDialog::RenameDialog() {
    CCSprite* panel = addPicture(this, "UI/a/a537.png", {.at = CCPoint{400, 240}, .z = 1, .placeholder = ""});
    addLabel(panel, game_str("createAccount.notice.changeName"), {middle(panel).x, 200}, Cream);
    addPicture(panel, "UI/a/a536.png", {.at = middle(panel) - CCPoint{25, 0}, .z = 2, .placeholder = ""});
    CCMenu* menu = add(panel, make<MyMenuNotPass>(), {}, 2);
    // The buttons call virtual functions only when pressed. During this constructor, the derived
    // versions can't be reached yet.
    addTextBtn(menu, {0, "f179", "", {350, 120}}, [this] { menuRandomCallBack(); });
    addTextBtn(menu, {1, "c48", "wifeandson.onekeysendgift.text4", {130, 50}, Sand}, [this] { menuOKCallBack(); });
    addTextBtn(menu, {2, "c47", "wifeandson.onekeysendgift.text5", {260, 50}, Sand}, [this] { menuCloseCallback(); });
    // The field lies on the dialog, not on the panel, so its position doesn't depend on the
    // panel's size.
    m_name =
        addTextField(this, {.at = {353, 238}, .touchArea = {205, 217, 281, 46}, .size = 25, .most = 8}, nullptr, 5);
}
