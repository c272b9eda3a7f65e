// Lists up to five players of one country who have beaten an opponent. A tap on a row replays the battle.
#pragma once
#include <array>

#include "net/messages/walkthroughs.h"
#include "ui/CCDialogBase2.h"

class WalkthroughDialog : public CCDialogBase2 {
protected:
    WalkthroughDialog(const std::string& title, int country);
    // Requests the players of the selected country, and lists them. Later replies update the list, too. But until this
    // request is answered, `load` ignores other replies: they could be about the country that was selected before.
    template <class Message>
    void load(const Message& message, uint32_t reply, const std::vector<Protocol::AncientCityGuide>& guides) {
        const auto show = [this, &guides] { showGuides(guides); };
        const auto loaded = [this, reply, show] {
            show();
            await({reply}, show, EachTime);
        };
        request(message, {reply}, loaded, Quietly);
    }

    virtual void openFor(int country) = 0;  // opens a new dialog for this country; the caller closes the old one
    virtual void replay(uint64_t reportKey);

private:
    void showGuides(const std::vector<Protocol::AncientCityGuide>& guides);

    std::array<CCMenuItem*, 5> m_rows{};
    std::array<uint64_t, 5> m_reportKeys{};
};
