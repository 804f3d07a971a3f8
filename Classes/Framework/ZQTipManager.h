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
    kRichText, // with the markup of ZQText.h
    kSystemText, // rich text from the server, whose links may open web pages and send commands
};

// A press closes the dialog and calls the action. A left or right button without an action runs its command
// (DialogCommands.h).
struct DialogButton {
    DisplayText text = ""; // an empty text means no button
    engine::Callback<void()> action = {};
    std::string command = {};
    // By default, a button that only cancels or exits is slate. Among a dialog's other buttons, the first is gold and
    // the second is jade.
    std::optional<ButtonLook> look = {};
};

// The content of the modal dialog. For example:
//
//     ZQTipManager::Instance()->ShowDialog({
//         .text = kTextConnectionLost,
//         .left = { kTextReconnect, Callback(this, &NetworkScene::DoNetReconnect) },
//         .right = { kTextTitleScreen, Callback(this, &NetworkScene::DoReturnLogin) } });
struct Dialog {
    static const STR_CONST kUsualTitle;
    DisplayText title = kUsualTitle;
    DisplayText text = "";
    DIALOG_TEXT_TYPE type = kPlainText;
    // The centre button is hidden if there's a left or a right button. A dialog without any button gets an "OK" button.
    DialogButton left = {}, center = {}, right = {};
    int value = 0; // any value that the caller needs; ZQTipManager::dialogValue returns it
    bool outlastsScene = false; // stays open when the scene changes, until the player answers or the title screen opens
};

// Shows all short messages to the player: tips, the modal dialog, and the layer that covers the screen while the game
// waits for the server.
class ZQTipManager : public engine::Object {
public:
    static ZQTipManager* Instance();

    // Shows a tip in a small panel. It stays for at least as long as it takes to read.
    void ShowCenterTip(const DisplayText& text, float seconds);
    void CloseCenterTip();
    void DoShowLastCenterTip(); // shows the newest waiting tip at once
    // Shows a line of text that runs once through a strip at the top, after any earlier lines. `clipWidth` is the width
    // of the area that the text crosses; 0 means the whole strip.
    void ShowTopTip(const std::string& text, int clipWidth = 0, bool rich = false);
    void CloseTopTip(); // also drops the lines that haven't been shown yet
    void SetTickerPosition(engine::Point position);
    void SetBlockTipShow(bool block) { m_blocked = block; } // `true` holds back all tips until a call with `false`

    // Flashes up a title and a line below it.
    void ShowAwardEffect(const DisplayText& title, const std::string& content, std::optional<engine::Point> place = {},
        float seconds = 1);
    // Flashes up the text that the server has sent with its last highlight tip, then calls the view's
    // effectCallBackFunc.
    void ShowHighlightTip(ZQView* view = nullptr);
    void ResetEffectCallbackView() { m_highlightView = nullptr; }
    void showCustomAwardTip(engine::Node* awards); // shows an AwardView in the middle of the screen

    // Shows a bubble with a text, which closes at the next touch. Without dimensions it's as large as the text.
    ZQTipBox* ShowTipAdapt(const std::string& text, engine::Point position, bool rich, engine::Point anchor,
        std::optional<engine::Size> dimensions = {});
    ZQTipBox* getTipBox() const; // the open bubble, or null
    void ShowShuXin(); // explains the five elements
    void ShowJianbaoTip(); // explains how to appraise treasures
    static const std::string& GetLoadingTip();

    // The modal dialog. A new dialog replaces an open one.
    void ShowDialog(const Dialog& dialog);
    void CloseDialog();
    ModalDialog* getDialog() const { return m_dialog; } // null if no dialog is open
    void SetDialogText(const std::string& text, DIALOG_TEXT_TYPE type);
    void SetDialogPosition(engine::Point position);
    int dialogValue = 0; // the `value` of the last dialog; stays when the dialog closes

    void ShowConfrimDialog(
        const DisplayText& text, DIALOG_TEXT_TYPE type = kPlainText, const engine::Callback<void()>& action = {});
    // For a player whom the server has kicked; the button leads to the title screen.
    void ShowKickOffConfirmDialog(const std::string& text);
    // For the download of updates. `parts` is the number of parts to download.
    void ShowUpdateDialog(int parts, const engine::Callback<void()>& update, const engine::Callback<void()>& cancel);
    void ShowNoStorangeError(int parts);
    void ShowUpdateError(const DisplayText& text, const engine::Callback<void()>& retry);
    void ShowDownLoadNewClient(const std::string& address);

    // Covers the screen until CloseWaitingLayer has been called as often as this function. If the screen is still
    // covered 30 s after the last call, the player is offered to reconnect, or is logged out.
    void ShowWaitingLayer();
    void ShowLoginWaitingLayer(); // covers the whole screen, and shows a hint
    void CloseWaitingLayer(); // may be called from any thread
    void StopWaiting() { m_pending = 0; } // for when no reply can come any more
    bool isWaiting() const { return m_pending > 0; }

    // Called at each logic tick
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
    double m_centerTurnEnds = 0; // when the next centre tip may be shown
    bool m_blocked = false;

    // Nodes on stage, owned by their parents
    engine::WeakRef<ZQCCBNode> m_topTip, m_centerTip, m_award, m_highlight;
    engine::WeakRef<ZQTipBox> m_tipBox;
    engine::WeakRef<engine::Node> m_help;
    engine::WeakRef<ModalDialog> m_dialog;
    engine::WeakRef<ZQView> m_highlightView;

    std::atomic<int> m_pending { 0 }; // the number of requests that wait for a reply
    double m_waitingSince = 0; // when the last request was sent
    bool m_waiting = false;
};
