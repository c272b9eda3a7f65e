// The rooms of the player's family, with his wife and his children.
#pragma once
#include "features/harem/Harem.h"

class CellaDialog : public Dialog {
public:
    static constexpr int Tag = 909;

    static void open();
    CellaDialog();

private:
    void build();
    void addSonsList();
    void goToSchool();
    void outMarriedCallback(bool keepsLevel);
    void divorced(const Harem::Woman& wife, int level);
};
