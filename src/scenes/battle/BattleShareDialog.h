// Posts a battle to the players' forum, together with a text that the player types.
#pragma once
#include <map>
#include <memory>
#include <string>

#include "ui/Dialog.h"

class TextFieldTTFDefaultTest;
struct PersonalBattleData;

class BattleShareDialog : public Dialog {
public:
    // Calls `sent` when the post is on its way.
    BattleShareDialog(std::shared_ptr<const PersonalBattleData> battle, Callback<> sent);

private:
    void menuShareCallback();
    void answered();
    std::map<std::string, std::string> summary() const;
    std::string formation() const;

    const std::shared_ptr<const PersonalBattleData> m_battleData;
    const Callback<> m_sent;
    TextFieldTTFDefaultTest* m_message;
    CCMenuItem* m_shareItem;
};
