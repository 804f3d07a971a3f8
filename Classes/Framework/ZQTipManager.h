#pragma once

#include "Base/StringManager.h"
#include "engine/base/callback.h"
#include "engine/base/geometry.h"
#include "Extensions/ButtonFile.h"

#include <atomic>
#include <deque>
#include <optional>
#include <string>

namespace engine {
class Label;
class Node;
}
class ModalDialog;
class ZQCCBNode;
class ZQTipBox;
class ZQView;

enum DIALOG_TEXT_TYPE {
    kPlainText,
    kRichText, // ZQText.h
    kSystemText, // rich text from the server: its links may open web pages and send commands
};

// A press closes the dialog, then runs the action, or else the command (DialogCommands.h) of a left or right button.
struct DialogButton {
    DisplayText text = ""; // none: no button
    engine::Callback<void()> action = {};
    std::string command = {};
    // By default: slate for a button that only cancels or exits, gold for the first of the others, jade for the second.
    std::optional<ButtonLook> look = {};
};

//     ZQTipManager::Instance()->ShowDialog({
//         .text = kTextConnectionLost,
//         .left = { kTextReconnect, Callback(this, &NetworkScene::DoNetReconnect) },
//         .right = { kTextTitleScreen, Callback(this, &NetworkScene::DoReturnLogin) } });
struct Dialog {
    static const STR_CONST kUsualTitle;
    DisplayText title = kUsualTitle;
    DisplayText text = "";
    DIALOG_TEXT_TYPE type = kPlainText;
    // The centre one is only shown without the other two. If there is none at all, the dialog gets one that closes it.
    DialogButton left = {}, center = {}, right = {};
    int value = 0; // for the caller, see ZQTipManager::dialogValue
    bool outlastsScene = false; // stays until it's answered or the title screen opens, whatever happens behind it
};

// Shows all short messages to the player: tips, effects with a text, the one modal dialog, and the layer that covers
// the screen while the game waits for the server.
class ZQTipManager : public engine::Object {
public: // nothing in the game uses CloseCenterTip or SetDialogPosition
    static ZQTipManager* Instance();

    // A small panel for some seconds, but at least as long as it takes to read.
    void ShowCenterTip(const DisplayText& text, float seconds);
    void CloseCenterTip();
    void DoShowLastCenterTip(); // the newest one, at once
    // A line that runs through a strip at the top; others wait for their turn. It runs `clipWidth` further than its own
    // length; 0: the usual distance.
    void ShowTopTip(const std::string& text, int clipWidth = 0, bool rich = false);
    void CloseTopTip(); // also drops the tips that wait
    void SetTickerPosition(engine::Point position);
    void SetBlockTipShow(bool block) { m_blocked = block; } // true: all tips wait

    // A title with a line of content that flash up.
    void ShowAwardEffect(const DisplayText& title, const std::string& content, std::optional<engine::Point> place = {},
        float seconds = 1);
    void ShowHighlightTip(ZQView* view = nullptr); // the server's last headline; notifies the view when it has ended
    void ResetEffectCallbackView() { m_highlightView = nullptr; }
    void showCustomAwardTip(engine::Node* awards); // shows an AwardView in the middle of the screen

    // A bubble with a text; closes at the next touch. No size: as large as the text.
    ZQTipBox* ShowTipAdapt(const std::string& text, engine::Point position, bool rich, engine::Point anchor,
        std::optional<engine::Size> dimensions = {});
    ZQTipBox* getTipBox() const; // the open bubble, or null
    void ShowShuXin(); // help on the five elements
    void ShowJianbaoTip(); // help on appraising treasures
    static const std::string& GetLoadingTip();

    // The modal dialog. A new one replaces an open one.
    void ShowDialog(const Dialog& dialog);
    void CloseDialog();
    ModalDialog* getDialog() const { return m_dialog; } // the open one, or null
    void SetDialogText(const std::string& text, DIALOG_TEXT_TYPE type);
    void SetDialogPosition(engine::Point position);
    int dialogValue = 0; // the last dialog's `value`; stays until it's changed

    void ShowConfrimDialog(
        const DisplayText& text, DIALOG_TEXT_TYPE type = kPlainText, const engine::Callback<void()>& action = {});
    void ShowKickOffConfirmDialog(const std::string& text); // its button leads back to the title screen
    // For the resource update; `parts` is the number of parts to download.
    void ShowUpdateDialog(int parts, const engine::Callback<void()>& update, const engine::Callback<void()>& cancel);
    void ShowNoStorangeError(int parts);
    void ShowUpdateError(const DisplayText& text, const engine::Callback<void()>& retry);
    void ShowDownLoadNewClient(const std::string& address);

    // The waiting layer stays until each call has been matched by a CloseWaitingLayer. After 30 s without a new call
    // the player may connect again, or is logged out.
    void ShowWaitingLayer();
    void ShowLoginWaitingLayer(); // covers the whole screen, and shows a hint
    void CloseWaitingLayer(); // any thread
    void StopWaiting() { m_pending = 0; } // no reply will come any more
    bool isWaiting() const { return m_pending > 0; }

    // The logic tick
    void Update();
    void UpdateWaitingLayer();

private:
    struct TopTip {
        std::string text;
        int clipWidth;
        bool rich;
    };

    void startTopTip();
    void topTipFinished();
    bool showCenterTip(const std::string& text);
    void highlightEnded(ZQCCBNode*, const std::string&);
    void showHelp(const char* file, std::initializer_list<const char*> closeButtons);
    void closeHelp(engine::Object*, int);
    void pressed(engine::Object* button, int);
    void wait(const char* file);

    std::deque<TopTip> m_topTips; // the first one is running
    std::deque<std::string> m_centerTips;
    engine::Point m_tickerPosition;
    float m_centerTipTime = 0;
    double m_centerTurnEnds = 0; // the next centre tip waits until then
    bool m_blocked = false;

    // Nodes on stage, which belong to their parents
    engine::WeakRef<ZQCCBNode> m_topTip, m_centerTip, m_award, m_highlight;
    engine::WeakRef<ZQTipBox> m_tipBox;
    engine::WeakRef<engine::Node> m_help;
    engine::WeakRef<ModalDialog> m_dialog;
    engine::WeakRef<ZQView> m_highlightView;

    std::atomic<int> m_pending { 0 }; // requests that wait for their replies
    int64_t m_waitingSince = 0; // when the last request was made
    bool m_waiting = false;
};
