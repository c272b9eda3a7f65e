// Lists the twenty most popular generals.
#pragma once
#include "features/handbook/HandBookList.h"

class CCHotLineView : public HandBookList {
    CCSize OnInit() override;
    void chosen(int generalId) override;
    void addRank(CCXMLData general, int rank);
    static Piece getCountryNameByType(int camp);
};
