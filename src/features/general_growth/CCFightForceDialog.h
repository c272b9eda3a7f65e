// Shows the player's progress in areas that make him stronger.
#pragma once
#include "ui/Dialog.h"

class CCFightForceDialog : public Dialog {
public:
    // The keys of the areas' texts contain these numbers.
    enum Area {
        Training = 2,
        Equipment,
        Formation,
        Recasting,
        Generals,
        Technology,
        Gifts,
        SeaTraining,
        Friends,
        Wife,
        Medals,
        Souls,
        Horses,
        Skills,
        AreasEnd
    };

    CCFightForceDialog();
    int percentOf(int area) const;
    void goTo(int area);

private:
    // The dialog loads the needed data in the order of these functions, and then shows the list.
    void loadGenerals();
    void loadFormations();
    void loadItems();
    void loadTechs();
    void loadGifts(size_t general);
    void loadMedals();
    void loadSouls();
    void loadFriends();
    void loadWife();
    void createFightForceList();
    template <class Message>
    void askIf(bool isNeeded, const Message& message, uint32_t reply, Callback<> next);
    template <class Message, class Flag>
    void loadOnce(const Flag& isLoaded, const Message& message, Callback<> next);

    float rateOf(int area) const;

    const int m_level;
    CCSprite* m_background;
    std::vector<uint32_t> m_formationGenerals;
    bool m_wearsItems = false;
    float m_giftLevels = 0;
};
