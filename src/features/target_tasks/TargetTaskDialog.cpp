/*
 * Offers up to three tasks as buttons and handles the chosen one. An open task leads through
 * chooseTask to its explanation and from there to chooseDoTask, while a finished one leads through
 * chooseGift to a request and, after the reply, to giftArrived. Titles, texts and rewards are
 * looked up in the configuration by task id.
 */
#include "features/target_tasks/TargetTaskDialog.h"

#include "app/DebugLog.h"
#include "config/lookups/entries.h"
#include "config/lookups/names.h"
#include "config/lookups/types.h"
#include "net/messages/character.h"
#include "net/messages/newbie_guides.h"
#include "state/event_states.h"
#include "state/PlayerQueries.h"
#include "state/rewards.h"

using namespace Protocol;

static const Opens<TargetTaskDialog> NAMELESS{TargetTaskDialog::open};

static std::string titleOf(int taskId) { return CCDataTools::getTaskInfo(taskId).child("Title").text("TextValue"); }

void TargetTaskDialog::open() { addToScene(make<TargetTaskDialog>(G::targetTask.tasks), 55)->setTag(Tag); }

TargetTaskDialog::TargetTaskDialog(const std::vector<Packet_S2C_LoadNewTask::Task>& tasks) {
    m_frame = addSprite(this, "UI/a/a340.png", {400, 240}, Middle, 2);
    addTextBtn(add(this, make<MyMenuNotPass>(), {}, 10), {0, "c52", "", {660, 380}}, [this] { menuCloseCallback(); });
    const CCSize size = m_frame->getContentSize();
    m_headLabel = addLabel(m_frame, game_str("targettask.head"), {size.width / 2, size.height - 30}, White, 18);
    m_frame->reorderChild(m_headLabel, 11);
    m_taskMenu = add(m_frame, make<CCMenu>(), {}, 10);

    const std::pair<float, const char*> places[] = {
        {100, "d808_2.png"}, {size.width / 2, "d808_1.png"}, {size.width - 100, "d808_3.png"}};
    // Stops at whichever ends first: with five tasks the last two get no button, and with two the
    // right place stays empty.
    for (size_t i = 0; i < tasks.size() && i < std::size(places); ++i) {
        const int id = tasks[i].taskId;
        const bool isFinished = tasks[i].status == 1;
        // The handler keeps copies of the id and the status, so it doesn't depend on the list,
        // which may be replaced while the dialog is open.
        CCNode* button = addTextBtn(m_taskMenu, {id, "c55", "", {places[i].first, 150}},
                                    [this, id, isFinished] { isFinished ? chooseGift(id) : chooseTask(id); });
        addSpriteFrame(button, isFinished ? "d808_4.png" : places[i].second, {50, 50}, Middle, 11);
        button->reorderChild(addLabel(button, isFinished ? game_str("targettask.getgift") : titleOf(id), {50, 0}), 11);
    }
}

void TargetTaskDialog::chooseTask(int taskId) {
    m_headLabel->setString(titleOf(taskId));
    // Id 0 only changes the heading and leaves the task buttons in place.
    if (taskId == 0) return;
    m_taskMenu->setVisible(false);
    const CCXMLData task = CCDataTools::getTaskInfo(taskId);
    std::string text;
    for (const CCXMLData& piece : CCDataTools::getTaskTextInfo(task.child("Content").text("ident")).children("String"))
        text += piece.text("TextValue");
    CCSprite* panel = addSprite(m_frame, "UI/a/a326.png", {middle(m_frame).x, 150}, Middle, 55);
    addMultiLineLabel(panel, text, {350, 0}, middle(panel), White, AlignLeft);

    const int type = task.number("taskType");
    auto* goThere = makeButton("c68", CCDataTools::getTaskType(type).text("name"), White, 18, {},
                               [this, type] { chooseDoTask(type); });
    // The button needs a menu of its own, because m_taskMenu is hidden by now and would hide it
    // too.
    add(add(m_frame, make<CCMenu>(), {}, 10), goThere, {middle(m_frame).x, 40}, 10);
}

void TargetTaskDialog::chooseGift(int taskId) {
    // Refuses another press while an earlier claim still waits for its reply.
    if (isAsking(S_2_C_DRAW_NEW_TASK_REWARD)) return toast(game_str("targettask.text"));
    for (const CCXMLData& reward : CCDataTools::getTaskInfo(taskId).children("Reward")) {
        const int type = reward.number("costType");
        const int64_t amount = reward.number("value");
        // An amount equal to the free room passes. With room for 400, a reward of 500 stops the
        // claim before anything is sent.
        if (type == Reward::Silver && amount > silverRoom()) return refuse("dialog.intensify.error3");
        if (type == Reward::Food && amount > foodRoom()) return refuse("world.reachFoodMax");
    }
    debugLog("target task %d is claimed", taskId);
    request(
        Packet_C2S_DrawNewTaskReward{uint16_t(taskId)}, {S_2_C_DRAW_NEW_TASK_REWARD},
        [this, taskId] { giftArrived(taskId); }, Quietly);
}

void TargetTaskDialog::giftArrived(int taskId) {
    std::string text;
    for (const CCXMLData& reward : CCDataTools::getTaskInfo(taskId).children("Reward")) {
        const int type = reward.number("costType");
        if (!text.empty()) text += ",";
        // For an item, the value is its id and the count is fixed at 1. For other types the value
        // is the amount, so 500 gives a name followed by "*500".
        text += type == Reward::Item ? CCDataTools::getItemInfo(reward.number("value")).text("name") + "*1"
                                     : CCDataTools::getRewardInfo(type).text("name") + "*" + reward.text("value");
    }
    // The text is complete and held in a local variable before the dialog closes, so the toast
    // doesn't need the dialog's members.
    menuCloseCallback();
    debugLog("success tips over !!!!!!!!");
    toast(text);
}
