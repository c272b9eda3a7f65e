// What a map or a battlefield is seen on. Its picture exists twice: a small one is there before the place opens, the
// full one is fetched meanwhile, if the connection or the player allows it, and then takes its place.
#pragma once
#include <string>
#include <vector>

#include "engine/CCLayer.h"
#include "ui/CCOKDialog.h"

class MapPicture : public CCNode, public OnOk {
public:
    // The sheets lie in "Image/WarBg" and, the small ones, in "Image/WarBg2"; they and the picture have the same name.
    MapPicture(std::string folder, std::string name, CCSize size);
    ~MapPicture() override;

    // Delivered pictures are there at once; the others are fetched first, together with further sheets of the place.
    void prepare(bool isDelivered, CCScene* scene, std::vector<std::string> furtherSheets, Callback<bool> prepared);
    // Fetches the full picture. Where the player has not said yet whether he wants that, he may be asked.
    void improve(bool mayAsk = false);

private:
    std::string sheet(bool isFull) const { return m_folder + (isFull ? "/" : "2/") + m_name + ".plist"; }
    bool hasFull() const;
    void checked(bool isThere, int32_t);
    void show(bool isFull);
    void ask(float);
    void fetch();
    void onOk(bool) override { fetch(); }
    void downloadListener(float);

    const std::string m_folder, m_name;
    const CCSize m_size;
    std::string m_shown;  // its sheet
    Callback<bool> m_prepared;
};
