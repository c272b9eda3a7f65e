#include "hud/openers/Pictures.h"

#include "hud/CCGamePublicWidget.h"
#include "web/CCResourceDownload.h"

void Openers::withPictures(CCGamePublicWidget& hud, std::initializer_list<const char*> names, Callback<> open,
                           IfMissing ifMissing) {
    CCResourceDownload::need(names, [overlay = Weak<CCGamePublicWidget>(&hud), open, ifMissing](bool areThere) {
        if (!overlay) return;
        if (areThere || ifMissing == OpenAnyway)
            open();
        else if (ifMissing == SayIt)
            overlay->tell(game_str("download.texttext1"), OneLine, 100);
    });
}
