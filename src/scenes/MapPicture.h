// What a map or a battlefield is seen on. Its picture exists twice: a small one is there before the place opens, the
// full one is fetched meanwhile, if the connection or the player allows it, and then takes its place.
#pragma once
#include <string>
#include <vector>

#include "engine/CCLayer.h"
#include "ui/CCOKDialog.h"

class MapPicture : public CCNode, public OnOk {
public:
    MapPicture(std::string fullSheet, std::string smallSheet, std::string frame, CCSize size);
    // The sheets lie in "Image/WarBg" and, the small ones, in "Image/WarBg2"; they and the picture have the same name.
    MapPicture(const std::string& folder, const std::string& name, CCSize size)
        : MapPicture(folder + "/" + name + ".plist", folder + "2/" + name + ".plist", name + ".png", size) {}
    ~MapPicture() override;

    // Delivered pictures are there at once; the others are fetched first, together with further sheets of the place.
    void prepare(bool isDelivered, CCScene* scene, std::vector<std::string> furtherSheets, Callback<bool> prepared);
    // Fetches the full picture. Where the player has not said yet whether he wants that, he may be asked.
    void improve(bool mayAsk = false);
    CCSize naturalSize() const { return m_naturalSize; }  // of the picture that is shown
    bool stretchesFetched = true;                         // else the picture that arrives meanwhile keeps its own size

private:
    const std::string& sheet(bool isFull) const { return isFull ? m_full : m_small; }
    bool hasFull() const;
    void checked(bool isThere);
    void show(bool isFull, bool isStretched = true);
    void ask(float);
    void fetch();
    void onOk(bool) override { fetch(); }
    void downloadListener(float);

    const std::string m_full, m_small, m_frame;
    const CCSize m_size;
    CCSize m_naturalSize;
    std::string m_shown;  // its sheet
    Callback<bool> m_prepared;
};
