#include "ui/Naming.h"

#include "ui/CCOKDialog.h"

// Besides empty names and some special characters, this function refuses "--". If it accepted a name like "Zhao--2",
// the game would think that a merge of servers has changed the name, and ask the player for a new one.
bool refusesNewName(Widgets& screen, TextFieldTTFDefaultTest* field) {
    const std::string& name = field->getText();
    if (name.empty()) {
        screen.ask(nullptr, 160)->setStr(game_str("newlogin.kepexittext"));
    } else if (name.find("--") != name.npos) {
        screen.tell(game_str("player.role.named.error"), OneLine, 160);
    } else if (name.find_first_of("<>&'\" ,") != name.npos) {
        screen.tell(game_str("player.role.named.error"), WrappedInBox, 160);
        field->setText("");
    } else {
        return false;
    }
    return true;
}

Callback<> suggestion(TextFieldTTFDefaultTest* field, const Text<36>& name) {
    return [field, &name, before = field->getText()] {
        if (field->getText() == before) field->setText(name.str());
    };
}
