#include "features/general_training/CCAKeyTrainDialog.h"

#include "features/general_training/TrainingChoice.h"
#include "ui/CheckBox.h"

enum { Confirm = 1, Cancel };

CCAKeyTrainDialog::CCAKeyTrainDialog(Protocol::TrainKind kind, Train train) : m_kind(kind), m_train(std::move(train)) {
    buildWith({"UI/a/a520.png", "UI/a/a136.png", "UI/a/a223.png", "UI/a/a222.png"},
              {this, &CCAKeyTrainDialog::loadRes});
}
void CCAKeyTrainDialog::loadRes() {
    CCSprite* back = addSprite(this, "UI/a/a136.png", {400, 240}, Middle, 1);
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 2);
    const float width = back->getContentSize().width;
    addLabel(back, game_str("train.auto.train.text1"), {width / 2, 420}, Cream);
    m_time = add(back, make<TrainingChoice>(TrainingChoice::Time, CCPoint{140, 379}, CCPoint{505, 380}, menu,
                                            CCPoint{303, 400}));
    m_intensity = add(back, make<TrainingChoice>(TrainingChoice::Intensity, CCPoint{140, 339}, CCPoint{505, 340}, menu,
                                                 CCPoint{303, 355}));
    m_time->chooseNext();
    m_intensity->chooseNext();
    CCSprite* line = addSprite(back, "UI/a/a520.png", {width / 2, 290}, Middle, 1);
    line->setScaleX((width - 20) / line->getContentSize().width);

    const auto addBox = [&](const std::string& name, uint32_t id, CCPoint at) {
        CCMenuItem* box = addCheckBox(*this, menu, {int(id), {"c206_1.png", "c206_1.png"}, "", at},
                                      {this, &CCAKeyTrainDialog::selectHeroCallBack});
        addLabel(box, name, {box->getContentSize().width + 30, middle(box).y}, Yellow, 14);
        return box;
    };
    addBox(game_str("train.auto.train.allHero"), 0, {120, 309});
    for (Protocol::SGeneralInfo* general : G::generalList) {
        const Protocol::Training training = trainingOf(*general, m_kind);
        if (training.timeLeft.left() || training.level >= G::mainLevel()) continue;
        const size_t place = m_heroItems.size();
        const CCPoint at{120 + 100 * float(place % 6), 259 - 50 * float(place / 6)};
        m_heroItems.push_back(addBox(general->name.str(), general->generalId, at));
    }
    addTextBtn(menu, {Confirm, {"c47", 3}, "wifeandson.onekeysendgift.text4", {300, 310}, Sand});
    addTextBtn(menu, {Cancel, "c47", "wifeandson.onekeysendgift.text5", {500, 310}, Sand});
}

void CCAKeyTrainDialog::selectHeroCallBack(CCObject* sender) {
    const auto* box = static_cast<CCMenuItem*>(sender);
    tick(box, !isTicked(box));
    if (box->getTag() != 0) return;
    for (const CCMenuItem* one : m_heroItems) tick(one, isTicked(box));
}

void CCAKeyTrainDialog::OnClick(int tag) {
    if (tag == Cancel) return menuCloseCallback();
    std::vector<uint32_t> chosen;
    for (const CCMenuItem* box : m_heroItems)
        if (isTicked(box)) chosen.push_back(uint32_t(box->getTag()));
    if (chosen.empty()) return refuse("train.auto.train.plaseSelectHero");
    ask(game_str("train.auto.train.text2", m_time->entry().text("name"), m_intensity->entry().text("name")),
        [this, chosen] {
            const Ref<CCAKeyTrainDialog> alive = this;
            menuCloseCallback();
            m_train(chosen, m_time->getType(), m_intensity->getType());
        });
}
