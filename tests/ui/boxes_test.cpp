#include <gtest/gtest.h>

#include "config/CCDataTools.h"
#include "engine/Clock.h"
#include "support/Stage.h"
#include "ui/CCComfirmDialog.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CCOKDialog.h"
#include "ui/CCProgress.h"

namespace {

struct Asker : CCNode, OnOk, OnCancel, OnComfirm {
    std::string heard;
    void onOk(bool ticked) override { heard += ticked ? "ok+ " : "ok "; }
    void onCancel() override { heard += "cancel "; }
    void onComfirm() override { heard += "read "; }
};

// Buttons have no pictures here, so they are given a size to be tapped.
void giveSizes(CCNode* node) {
    for (CCNode* child : node->getChildren()) {
        if (dynamic_cast<CCMenuItem*>(child)) child->setContentSize({90, 40});
        giveSizes(child);
    }
}
struct Boxes : testing::Test {
    Stage stage;
    Asker* asker = make<Asker>();
    Boxes() { stage.scene()->addChild(asker); }
    void open(BoxLayer* box) {
        addToScene(box, 100);
        giveSizes(box);
    }
    size_t shown() { return stage.scene()->getChildren().size() - 1; }
};

TEST_F(Boxes, TheLatestBoxAnswersFirstAndOnlyClosesItself) {
    open(make<CCOKDialog>(asker, false)->setOnCancel(asker));
    open(make<CCComfirmDialog>(asker));
    stage.tap({500, 155});  // where the box below has its button
    EXPECT_EQ(asker->heard, "");
    stage.tap({400, 170});
    EXPECT_EQ(asker->heard, "read ");
    EXPECT_EQ(shown(), 1u);
    stage.tap({500, 155});
    EXPECT_EQ(asker->heard, "read cancel ");
    EXPECT_EQ(shown(), 0u);
}

}  // namespace
