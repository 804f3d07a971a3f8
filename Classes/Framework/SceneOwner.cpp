/*
 * Connects a node with its scene file, the buttons in it and the server's messages. Actions are
 * bound to the owning node before they are stored. Messages take one path: `listen` records an
 * interest, the node registers as a handler while it is running, and `HandelDataReceive` runs the
 * actions whose commands match. Debounced listeners use the same path, but put off their action
 * through the main queue.
 */
#include "Framework/SceneOwner.h"

#include "engine/app/main_queue.h"
#include "engine/base/log.h"
#include "Extensions/ZQEditBox.h"
#include "Framework/Screen.h"
#include "network/commands/DataPacketHandler.h"

#include <algorithm>

using namespace engine;

SceneOwnerBase::SceneOwnerBase(Node& self)
    : m_self(self)
    , m_scene(make<ZQCCBNode>())
{
}

bool SceneOwnerBase::addScene(const std::string& path)
{
    bool loaded = m_scene->initWithFile(path);
    auto size = m_scene->getContentSize();
    m_scene->setPosition(size.width / 2, size.height / 2);
    // The node is added even if loading failed, so the caller must check the result.
    m_self.addChild(m_scene);
    return loaded;
}

void SceneOwnerBase::bindInput(const std::string& box, int longest, const UiAction<const std::string&>& typed)
{
    m_scene->with<ZQEditBox>(box, [&](ZQEditBox& input) {
        input.setMaxLength(longest);
        input.onReturn(typed.on(&m_self));
    });
}

ZQCCBNode& SceneOwnerBase::place(
    const std::string& holder, const std::string& file, std::initializer_list<Handler> handlers)
{
    auto& placed = m_placed[holder];
    // The file is loaded anew if the holder was never used, if the earlier node has lost its
    // parent, or if another file is wanted.
    if (!placed || !placed->getParent() || placed->getFilePath() != file) {
        if (placed)
            placed->removeFromParent();
        placed = make<ZQCCBNode>();
        placed->initWithFile(file);
        node(holder).addChild(placed);
    }
    // A kept node is bound again too, so that its buttons get the actions of the latest call.
    placed->bind(&m_self, handlers);
    return *placed;
}

ZQCCBNode& SceneOwnerBase::placeButton(const std::string& holder, const ButtonFile& file, const DisplayText& caption,
    const Handler::OnPress& action, ButtonLook look)
{
    auto& button = place(holder, file.path, { { file.button, action } });
    setLook(button, file, look);
    setCaption(button, file, caption);
    return button;
}

void SceneOwnerBase::reloadList(const std::string& table)
{
    m_scene->with<TableView>(table, [](TableView& list) { list.reloadInPlace(); });
}

void SceneOwnerBase::reloadListFromStart(const std::string& table)
{
    m_scene->with<TableView>(table, [](TableView& list) { list.reloadData(); });
}

void SceneOwnerBase::tip(const DisplayText& text)
{
    ZQTipManager::Instance()->ShowCenterTip(text, 3);
}

// Messages from the server

void SceneOwnerBase::listen(std::initializer_list<ServerCommand> commands, const UiAction<unsigned>& action, Line line)
{
    // An entry counts as the same only if file, line and commands all match. One line that listens
    // to a different command on each pass of a loop therefore adds an entry per command.
    auto said = std::ranges::find_if(m_interests, [&](auto& old) {
        return old.line.line() == line.line() && std::string_view(old.line.file_name()) == line.file_name()
            && std::ranges::equal(old.commands, commands);
    });
    if (said == m_interests.end())
        m_interests.push_back({ commands, action.on(&m_self), line });
    else
        said->heard = action.on(&m_self);
    // `onEnter` has already run if the node is on stage, so a listener added now must start
    // listening here.
    if (m_self.isRunning())
        startListening();
}

void SceneOwnerBase::listenDebounced(std::initializer_list<ServerCommand> commands, const UiAction<>& action, Line line)
{
    // The copies of this lambda share `due`. If three messages arrive before the queued function
    // runs, the first one queues it and the other two return early.
    auto gather = [owner = WeakRef(&m_self), act = action.on(&m_self), due = std::make_shared<bool>()] {
        if (std::exchange(*due, true))
            return;
        runOnMain([=] {
            *due = false;
            // The node may have left the stage or been destroyed while the call was queued.
            if (owner && owner->isRunning())
                act();
        });
    };
    listen(commands, gather, line);
}

int SceneOwnerBase::HandelDataReceive(unsigned command)
{
    // Keeps the node alive until the loop ends, even if an action removes it from its parent.
    Ref keep(&m_self);
    bool heard = false;
    for (size_t i = 0; i < m_interests.size() && m_self.isRunning(); ++i) // an action may close its screen
        if (std::ranges::count(m_interests[i].commands, command)) {
            heard = true;
            m_interests[i].heard(command);
        }
    return heard;
}

void SceneOwnerBase::startListening()
{
    // Nodes without listeners, such as simple list rows, never register.
    if (!m_interests.empty() && m_self.isRunning())
        DataPacketHandler::Instance()->SetDataReceiveHandler(this);
}

void SceneOwnerBase::stopListening()
{
    if (!m_interests.empty())
        DataPacketHandler::Instance()->RemoveDataReceiveHandler(this);
}
